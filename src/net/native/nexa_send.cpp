/*
 * Turns a game request into one adapter message: the check is written into the request, which is
 * packed into a buffer and wrapped in a record with its length. SendMessage then hands that
 * record, or one that a caller has built, to the adapter.
 */
#include "net/native/nexa_send.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "platform/adapter/nexa_adapter.h"
#include "platform/adapter/nexa_ids.h"
#include "platform/adapter/nexa_records.h"

using namespace NEXAMessage;

void NEXASend::SendGameMessage(Record& request, const TagCheckSyn& check) {
  const int64_t type = request.Int("iType");
  Log::Info(u"NEXASend::SendGameMessage: msgType: %1"_s.arg(type));
  // A type without a body, or a body without stCheckSyn, is packed unchanged.
  if (::Record* body = request.Union("stValue").select(type); body && body->Has("stCheckSyn")) {
    ::Record& sync = body->Part("stCheckSyn");
    sync.Int("nSynStatus") = check.status;
    sync.Int("iSynSeqID") = check.sequenceId;
    sync.Int("iCheckSum") = check.checksum;
  }

  // As large as the messageBody field, so whatever packs also fits there; msgBodyLen tells how
  // much of it counts.
  QByteArray body(U2TMsgGameMessage.Find("messageBody")->elements, '\0');
  int used = 0;
  const ErrorType error = request.pack({body.data(), size_t(body.size())}, int(body.size()), used, 0);
  // The caller isn't told of the failure; only the log is.
  if (error) return Log::Error(u"NEXASend::SendGameMessage: %1"_s.arg(PdxError::getErrorString(error)));
  SendMessage(NativeRecord(U2TMsgGameMessage)
                  .Set("cmdId", int(VantaToNEXA::SendGameMessage))
                  .Set("msgBodyLen", used)
                  .SetBytes("messageBody", body));
  Log::Info(u"NEXASend::SendGameMessage END "_s);
}

void NEXASend::SendMessage(const NativeRecord& record) {
  Log::Info(u"NEXASend::SendGameMessage SendMessage start "_s);
  ::OnNEXAMessage(record);
  Log::Info(u"NEXASend::SendGameMessage SendMessage end "_s);
}
