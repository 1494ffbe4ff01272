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

// --- The open question ---

// It stays open when its page no longer wants the answer: another page's question would get it.
class OpenQuestion : public QObject, public SingletonBase<OpenQuestion> {
 public:
  void Init() {
    Msgs::Inst().OnRegister(KairoMgrCommand::Key(proto::kairo::MTID_SC_MAN_RECOMMEND), this,
                            &OpenQuestion::OnReply);
    // The answer went with the old link, and asking again would cost again.
    Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, this, [this](const Args&) {
      if (isOpen_) OnSilence();
    });
  }

  bool IsOpen() const { return isOpen_; }
  void Ask(const FreeRecommendation::Request& request, FreeRecommendation* asker) {
    constexpr double kPatience = 2 * KairoMgrCommand::kTimeOut;
    asker_ = asker;
    hand_ = request.hand();
    isOpen_ = true;
    FrameLoop::Inst().After(this, kPatience, [this] { OnSilence(); });
    KairoMgrCommand::Inst().Request(proto::kairo::MTID_CS_MAN_RECOMMEND, request);
  }
  void Forget(const FreeRecommendation* asker) {
    if (asker_ == asker) asker_.clear();
  }

 private:
  void Close() {
    isOpen_ = false;
    FrameLoop::Inst().CancelAll(this);
  }
  void OnSilence() {
    Close();
    if (asker_) asker_->OnSilence();
  }
  void OnReply(const QByteArray& body) {
    const auto reply = KairoReply<FreeRecommendation::Reply>(body);
    if (reply && reply->has_hand() && reply->hand() != hand_) return;  // to an earlier question
    Close();
    if (asker_) std::exchange(asker_, nullptr)->OnReply(reply);
  }

  QPointer<FreeRecommendation> asker_;
  int hand_ = 0;
  bool isOpen_ = false;
};

bool FreeRecommendation::MayAsk() {
  if (!OpenQuestion::Inst().IsOpen()) return true;
  UIManager::Inst().ShowCommonTipSmall(u"正在请求澄弈推荐，稍后再试"_s);
  return false;
}

void FreeRecommendation::Ask(const Request& request, std::function<void(const Reply&)> granted) {
  Log::Info(u"GetKaiRoStoneReq uid=%1Req.handNum=%2 req.reqSeq : %4Req.qipu_id%3"_s.arg(request.uid())
                .arg(request.hand())
                .arg(request.qipu_id())
                .arg(QString::fromStdString(request.reqseq())));
  granted_ = std::move(granted);
  SetWaiting(true);
  OpenQuestion::Inst().Ask(request, this);
}

void FreeRecommendation::Forget() {
  if (OpenQuestion::HasInst()) OpenQuestion::Inst().Forget(this);
  SetWaiting(false);
}

void FreeRecommendation::SetWaiting(bool isWaiting) {
  if (std::exchange(isWaiting_, isWaiting) != isWaiting) emit waitingChanged(isWaiting);
}

void FreeRecommendation::OnSilence() {
  SetWaiting(false);
  TellBusy();
}

void FreeRecommendation::OnReply(const std::optional<Reply>& reply) {
  SetWaiting(false);
  if (!reply) return TellBusy();
  Log::Info(u"GetKaiRoStoneRsp errorcode=%1"_s.arg(reply->errcode()));
  if (reply->errcode() == 0) return std::exchange(granted_, nullptr)(*reply);
  Log::Info(u"logicalResponse.errcode=%1"_s.arg(reply->errcode()));
  ShowCurveStatusTip(reply->errcode());
}

void FreeRecommendation::TellBusy() {
  TellFailure(u"系统繁忙，请稍后重试"_s);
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
