#include "game/session/answers.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/session.h"
#include "game/first_hearer.h"
#include "net/messages/constcfg.pb.h"
#include "ui/tips/talk.h"

static constexpr double kPatience = 30;  // seconds; no question stays open for longer

void Answers::TellTooLate() {
  InfoTip(u"网络连接超时，请稍后再试。"_s);
}

void Answers::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] { FrameLoop::Inst().CancelAll(this); });
}

void Answers::Send(const AnswerPtr& answer) {
  if (!answer->isRepeated) answer->givenAt = FrameLoop::Inst().Time();
  answer->send(HeardBy([this, answer](const FgwReply& reply) { return Hear(answer, reply); }));
}

bool Answers::Hear(const AnswerPtr& answer, const FgwReply& reply) {
  if (answer->isMoot()) return false;
  if (reply.result != 0) {
    answer->isRepeated = true;
    SendAgain(answer, reply);
    return false;
  }
  // The manager of the games tells a refusal in its own words.
  const bool isTold = reply.serverType == ConstCfg::GAME_SVR_MGR;
  if (answer->isYes && answer->isRepeated && !isTold && !answer->isTaken(reply.body)) TellTooLate();
  return true;
}

void Answers::SendAgain(const AnswerPtr& answer, const FgwReply& timeOut) {
  if (answer->isMoot()) return;
  if (answer->isTaken && FrameLoop::Inst().Time() - answer->givenAt > kPatience) {
    if (answer->isYes) TellTooLate();
    FgwReply final = timeOut;
    final.context = nullptr;
    return FgwNetEvents::Inst().onReceiveFgwMessage(final);
  }
  if (ChannelMgr::Inst().FGWChannelIsConnected()) return Send(answer);
  FrameLoop::Inst().After(this, 0.2, [this, answer, timeOut] { SendAgain(answer, timeOut); });
}
