#include "analysis/free_recommendation.h"

#include "analysis/kairo_data.h"
#include "analysis/kairo_mgr_command.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "state/user.h"
#include "ui/ui_manager.h"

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

void FreeRecommendation::Ask(const Request& request, std::function<void(const Reply&)> granted) {
  constexpr double kPatience = 2 * KairoMgrCommand::kTimeOut;
  Log::Info(u"GetKaiRoStoneReq uid=%1Req.handNum=%2 req.reqSeq : %4Req.qipu_id%3"_s.arg(request.uid())
                .arg(request.hand())
                .arg(request.qipu_id())
                .arg(QString::fromStdString(request.reqseq())));
  granted_ = std::move(granted);
  askedHand_ = request.hand();
  SetWaiting(true);
  FrameLoop::Inst().After(this, kPatience, [this] {
    SetWaiting(false);
    TellBusy();
  });
  KairoMgrCommand::Inst().Request(proto::kairo::MTID_CS_MAN_RECOMMEND, request,
                                  proto::kairo::MTID_SC_MAN_RECOMMEND, this, &FreeRecommendation::OnReply);
}

void FreeRecommendation::Forget() {
  KairoMgrCommand::StopHearing(proto::kairo::MTID_SC_MAN_RECOMMEND, this);
  SetWaiting(false);
}

void FreeRecommendation::SetWaiting(bool isWaiting) {
  FrameLoop::Inst().CancelAll(this);
  if (std::exchange(isWaiting_, isWaiting) != isWaiting) emit waitingChanged(isWaiting);
}

void FreeRecommendation::OnReply(const QByteArray& body) {
  const auto reply = KairoReply<Reply>(body);
  if (reply && reply->has_hand() && reply->hand() != askedHand_)
    return;  // to an earlier or another's question
  Forget();
  if (!reply) return TellBusy();
  Log::Info(u"GetKaiRoStoneRsp errorcode=%1"_s.arg(reply->errcode()));
  if (reply->errcode() == 0) return std::exchange(granted_, nullptr)(*reply);
  Log::Info(u"logicalResponse.errcode=%1"_s.arg(reply->errcode()));
  ShowCurveStatusTip(reply->errcode());
}

void FreeRecommendation::TellBusy() {
  UIManager::Inst().ShowFloatOnTip(u"系统繁忙，请稍后重试"_s);
}

// --- The allowance ---

void FreeRecommendation::TakeAllowance(const Reply& reply) {
  KairoData& data = KairoData::Inst();
  if (data.NotationRemainNum == 0)
    UIManager::Inst().ShowFloatOnTip(u"提示:已扣除%1澄弈积分获得20次澄弈推荐"_s.arg(KairoData::Price()));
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
