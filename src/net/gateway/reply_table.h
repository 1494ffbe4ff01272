#pragma once

#include <map>

#include "engine/gaps.h"
#include "engine/literals.h"
#include "net/codec/net_message.h"

// What a service does with its server's messages, by message id: one reaction to the message and, for a
// request, one to the answer that never came.
class ReplyTable {
 public:
  template <class M>
  void On(int id, void (*handler)(const M&)) {
    entries_[id].reply = [handler](const QByteArray& body) {
      if (const auto message = NetMessage::DecodeProto<M>(body)) handler(*message);
    };
  }
  void On(int id, void (*handler)()) {  // the body says nothing
    entries_[id].reply = [handler](const QByteArray&) { handler(); };
  }
  void OnTimeOut(int id, std::function<void()> reaction) { entries_[id].timedOut = std::move(reaction); }

  bool Knows(int id) const { return entries_.contains(id); }
  void Handle(int result, int id, const QByteArray& body) const {
    const auto found = entries_.find(id);
    if (result == 0 && (found == entries_.end() || !found->second.reply))
      gaps::NoHandler(u"message %1"_s.arg(id));
    if (found == entries_.end()) return;
    if (result == 0 && found->second.reply) found->second.reply(body);
    if (result != 0 && found->second.timedOut) found->second.timedOut();
  }

 private:
  struct Entry {
    std::function<void(const QByteArray&)> reply;
    std::function<void()> timedOut;
  };
  std::map<int, Entry> entries_;
};

// A reply succeeds only when its result is there and 0.
template <class M>
bool Succeeded(const M& message) {
  return message.has_result() && message.result() == 0;
}
// The code as a sentence ends with it; nothing when the server gave none.
template <class M>
QString ResultText(const M& message) {
  return message.has_result() ? QString::number(message.result()) : QString();
}
