#include "service_desk/support/support_outbox.h"

#include "chat/lost_lines.h"
#include "foundation/session.h"
#include "net/gateway/fgw_net_events.h"
#include "service_desk/moderator/gm_commands.h"

QString SupportOutbox::PlaceOf(qint64 session) {
  return u"support %1"_s.arg(session);
}

void SupportOutbox::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] { letters_.clear(); });
}

void SupportOutbox::Send(qint64 session, const QString& content, int type, Done done) {
  letters_.push_back({session, content, type, std::move(done)});
  if (letters_.size() == 1) SendFirst();
}

void SupportOutbox::SendFirst() {
  const Letter& letter = letters_.front();
  PCGMCommand::Inst().SendGmMessage(letter.session, letter.content, letter.type);
}

// After a silence all that wait have failed, or each would wait as long and tell of it.
void SupportOutbox::OnAnswered(int result) {
  const size_t count = result == FgwNetEvents::OverTime ? letters_.size() : 1;
  for (size_t i = 0; i < count && !letters_.empty(); ++i) {
    const Letter letter = std::move(letters_.front());
    letters_.pop_front();
    letter.done(result == 0);
    if (result != 0 && letter.type == 0) LostLines::Inst().Keep({PlaceOf(letter.session), letter.content});
  }
  if (!letters_.empty()) SendFirst();
}
