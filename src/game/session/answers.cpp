/*
 * Sends an answer and repeats it after a failure until it is heard, moot or past its end. While
 * the link is down it looks again every 0.2 seconds.
 */
#include "game/session/answers.h"

#include "engine/literals.h"
#include "foundation/session.h"
#include "game/first_hearer.h"
#include "ui/tips/talk.h"

void Answers::TellTooLate() {
  InfoTip(u"网络连接超时，请稍后再试。"_s);
}

void Answers::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] { FrameLoop::Inst().CancelAll(this); });
}

void Answers::Send(const AnswerPtr& answer) {
  answer->send(HeardBy([this, answer](const FgwReply& reply) {
    if (reply.result != 0) SendAgain(answer, reply);
    return reply.result == 0 && !answer->isMoot();
  }));
}

void Answers::SendAgain(const AnswerPtr& answer, const FgwReply& timeOut) {
  if (answer->isMoot()) return;
  // A withdrawal has an infinite end, so this branch is only for answers given by Give.
  if (FrameLoop::Inst().Time() > answer->end) {
    if (answer->isYes) TellTooLate();
    FgwReply final = timeOut;
    final.context = nullptr;
    return FgwNetEvents::Inst().onReceiveFgwMessage(final);
  }
  if (ChannelMgr::Inst().FGWChannelIsConnected()) return Send(answer);
  FrameLoop::Inst().After(this, 0.2, [this, answer, timeOut] { SendAgain(answer, timeOut); });
}
