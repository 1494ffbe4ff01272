/*
 * Works through a queue in which only the first letter is under way, so a bare result can be
 * matched to it. After a timeout the letter is looked for in its conversation: OnSeen marks it if
 * it is listed, and OnLookedUp then settles it or sends it again. Settle takes letters off, tells
 * their senders and starts the next.
 */
#include "service_desk/support/support_outbox.h"

#include "chat/lost_lines.h"
#include "foundation/session.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_net_events.h"
#include "service_desk/moderator/gm_commands.h"
#include "ui/tips/failure.h"

QString SupportOutbox::PlaceOf(qint64 session) {
  return u"support %1"_s.arg(session);
}

void SupportOutbox::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] { letters_.clear(); });
}

void SupportOutbox::Send(qint64 session, const QString& content, int type, Done done) {
  letters_.push_back({session, content, type, std::move(done)});
  // A text that failed here before may have arrived all the same, so it begins with a look-up.
  letters_.back().isDoubtful = LostLines::Inst().Has(PlaceOf(session), content);
  if (letters_.size() == 1) SendFirst();
}

void SupportOutbox::SendFirst() {
  const Letter& letter = letters_.front();
  if (letter.isDoubtful) return PCGMCommand::Inst().LookForGmMessage(letter.session);
  PCGMCommand::Inst().SendGmMessage(letter.session, letter.content, letter.type);
}

void SupportOutbox::OnAnswered(int result) {
  if (letters_.empty()) return;
  Letter& letter = letters_.front();
  // Only a first silence on a standing connection is worth a look-up. Any other result is final.
  if (result != FgwNetEvents::OverTime || letter.isRepeated || !ChannelMgr::Inst().FGWChannelIsConnected())
    return Settle(result);
  letter.isDoubtful = letter.isRepeated = true;
  SendFirst();
}

void SupportOutbox::OnLookedUp(int result) {
  if (letters_.empty() || !letters_.front().isDoubtful) return;
  if (result != 0) return Settle(result);
  if (letters_.front().isSeen) return Settle(0);
  letters_.front().isDoubtful = false;
  SendFirst();
}

void SupportOutbox::OnSeen(qint64 session, const QString& content) {
  if (letters_.empty()) return;
  Letter& letter = letters_.front();
  letter.isSeen |= letter.session == session && letter.content == content;
}

// After a silence all that wait have failed, or each would wait as long and tell of it.
void SupportOutbox::Settle(int result) {
  // A letter found in the conversation has arrived, whatever its answer says.
  if (letters_.front().isSeen) result = 0;
  const bool isSilence = result == FgwNetEvents::OverTime;
  if (isSilence) TellFailure(u"网管服务没有响应，请稍后重试"_s);
  // Counted before the loop, so letters that a done adds are not failed along with the old ones.
  const size_t count = isSilence ? letters_.size() : 1;
  for (size_t i = 0; i < count && !letters_.empty(); ++i) {
    const Letter letter = std::move(letters_.front());
    letters_.pop_front();
    letter.done(result == 0);
    // Only texts are kept, which have type 0; a file's content is JSON.
    if (result != 0 && letter.type == 0) LostLines::Inst().Keep({PlaceOf(letter.session), letter.content});
  }
  if (!letters_.empty()) SendFirst();
}
