/*
 * Sends a position to the AI service and hands a granted answer to the caller's callback, while
 * refusals and silence are told to the player. Ask runs two clocks, a short one for the waiting
 * state and a long one for the answer itself, and gives the question a number by which a stale
 * answer is recognised. OnReply ends the waiting and sorts the outcome. The allowance lives in
 * KairoData, so all instances share it.
 */
#include "analysis/free_recommendation.h"

#include <QPointer>

#include "analysis/kairo_data.h"
#include "analysis/kairo_mgr_command.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "state/user.h"
#include "ui/tips/failure.h"
#include "ui/ui_manager.h"

static const QString kStopWaiting = u"stop waiting"_s;

FreeRecommendation::Request FreeRecommendation::About(proto::kairo::ClientManRecommendType type,
                                                      const QString& sgf, int hand, qint64 id) {
  auto request = KairoMgrCommand::OwnRequest<Request>();
  request.set_reqseq(sgf.toStdString());
  request.set_hand(hand);
  request.set_clienttype(User::clientType());
  request.set_ciphertext(KairoMgrCommand::Ticket());
  request.set_type(type);
  request.set_qipu_id(id);
  return request;
}

// --- Asking ---

bool FreeRecommendation::MayAsk() const {
  if (isWaiting_) UIManager::Inst().ShowCommonTipSmall(u"正在请求澄弈推荐，稍后再试"_s);
  return !isWaiting_;
}

void FreeRecommendation::Ask(const Request& request, std::function<void(const Reply&)> granted) {
  constexpr double kWait = 12, kPatience = 90;  // the player's, and that for an answer that is paid for
  // arg() fills the lowest marker left, so values go in by number: the id takes %3 though %4
  // stands before it. The reqseq goes last, so a percent sign in it can't be taken for a marker.
  Log::Info(u"GetKaiRoStoneReq uid=%1Req.handNum=%2 req.reqSeq : %4Req.qipu_id%3"_s.arg(request.uid())
                .arg(request.hand())
                .arg(request.qipu_id())
                .arg(QString::fromStdString(request.reqseq())));
  SetWaiting(true);
  FrameLoop::Inst().After(
      this, kWait, [this] { StopWaiting(); }, kStopWaiting);
  // The number is raised here, so a later Ask or Forget makes this answer stale. StopWaiting
  // doesn't raise it: an answer at 20 seconds, after the tip at 12, still reaches granted.
  const auto answered = [self = QPointer(this), question = ++question_,
                         granted = std::move(granted)](const QByteArray* body) {
    if (!self || self->question_ != question) return;  // something else is wanted by now
    if (!body) return self->StopWaiting();
    self->OnReply(KairoReply<Reply>(*body), granted);
  };
  KairoMgrCommand::Inst().Ask(proto::kairo::MTID_CS_MAN_RECOMMEND, request, kPatience, answered);
}

void FreeRecommendation::Forget() {
  ++question_;
  SetWaiting(false);
}

void FreeRecommendation::SetWaiting(bool isWaiting) {
  if (std::exchange(isWaiting_, isWaiting) != isWaiting) emit waitingChanged(isWaiting);
}

void FreeRecommendation::StopWaiting() {
  // After the tip at 12 seconds, a failure at 90 seconds ends here, so the player isn't told
  // twice.
  if (!isWaiting_) return;
  SetWaiting(false);
  TellBusy();
}

void FreeRecommendation::OnReply(const std::optional<Reply>& reply,
                                 const std::function<void(const Reply&)>& granted) {
  SetWaiting(false);
  if (!reply) return TellBusy();
  Log::Info(u"GetKaiRoStoneRsp errorcode=%1"_s.arg(reply->errcode()));
  if (reply->errcode() == 0) return granted(*reply);
  Log::Info(u"logicalResponse.errcode=%1"_s.arg(reply->errcode()));
  ShowCurveStatusTip(reply->errcode());
}

void FreeRecommendation::TellBusy() {
  TellFailure(u"系统繁忙，请稍后重试"_s);
}

// --- The allowance ---

void FreeRecommendation::TellPurchase() {
  UIManager::Inst().ShowFloatOnTip(u"提示:已扣除%1澄弈积分获得20次澄弈推荐"_s.arg(KairoData::Price()));
}

void FreeRecommendation::TakeAllowance(const Reply& reply) {
  KairoData& data = KairoData::Inst();
  // Read before the counts are overwritten below. With 0 left and 20 used, a reply with 19 left
  // means that a new pack was bought.
  const bool isUsedUp = data.NotationUseNum > 0 && data.NotationRemainNum == 0;
  if (isUsedUp && reply.rec_lefttimes() > 0) TellPurchase();  // asking again is free
  if (reply.has_rec_lefttimes()) data.NotationRemainNum = reply.rec_lefttimes();
  if (reply.has_rec_usetimes()) data.NotationUseNum = reply.rec_usetimes();
  Log::Info(u"rec_lefttimes=%1 rec_usetimes=%2"_s.arg(data.NotationRemainNum).arg(data.NotationUseNum));
}

QString FreeRecommendation::AllowanceText() {
  constexpr int kPack = 20;
  const KairoData& data = KairoData::Inst();
  const qint64 used = data.NotationRemainNum == 0 && data.NotationUseNum == kPack ? 0 : data.NotationUseNum;
  return u"%1/%2"_s.arg(used).arg(data.NotationRemainNum + used);
}
