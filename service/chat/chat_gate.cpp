/*
 * Checks the mute first, then refuses a line that's empty or too long.
 */
#include "service/chat/chat_gate.h"

#include "net/messages/error.pb.h"

int ChatGate::Refusal(qint64 uid, const std::string& content, int ifMalformed) const {
  if (MuteOf(uid)) return proto::error::NEC_CHAT_MUTED;
  return content.empty() || content.size() > kMostBytes ? ifMalformed : 0;
}
