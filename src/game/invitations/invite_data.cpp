#include "game/invitations/invite_data.h"

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "foundation/config/xml_setting.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "game/manager/game_svr_mgr_command.h"
#include "net/gateway/channel_mgr.h"
#include "players/profile/profile_service.h"
#include "ui/ui_manager.h"

namespace {

// Whether the moment, in 100 ns since year 1 of the local clock, lies on the current day.
bool IsToday(const QString& ticks) {
  constexpr qint64 kTicksTo1970 = 621355968000000000, kTicksPerMs = 10000;
  if (ticks.isEmpty()) return false;
  const qint64 localMs = (ticks.toLongLong() - kTicksTo1970) / kTicksPerMs;
  return QDateTime::fromMSecsSinceEpoch(localMs, Qt::UTC).date() == Clock::Inst().Now().date();
}

}  // namespace

void InviteData::Init() {
  Msgs::Inst().Reg(eEventType::Notify_Invite_Gaming_Or_Watching, this, &InviteData::OnInvitation);
  Msgs::Inst().Reg(eEventType::RM_INVITE_DEFEAT, this, &InviteData::OnRefused);
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] {
    InviteSession = 0;
    waits_ = false;
    withdrawn_ = 0;
  });
}

void InviteData::Begin(const QString& sharePlatform) {
  platform = sharePlatform;
  InviteSession = sharePlatform.isEmpty() ? 0 : kPlatformShare;
  waits_ = true;
}

void InviteData::Withdraw() {
  const qint64 session = std::exchange(InviteSession, 0);
  if (!std::exchange(waits_, false)) {
    if (session != 0) GameSvrMgrCommand::Inst().InvitePlayerCancelRequest(session);
    return;
  }
  ++withdrawn_;
  FrameLoop::Inst().After(
      this, ChannelMgr::kTimeOut, [this] { withdrawn_ = 0; }, "withdrawn");
}

// The server answers invitations in the order in which they were sent.
qint64& InviteData::SessionOfAnswer() {
  if (withdrawn_ == 0) {
    waits_ = false;
    return InviteSession;
  }
  --withdrawn_;
  const auto session = std::make_shared<qint64>(0);
  FrameLoop::Inst().NextTick(this, [session] {
    if (*session != 0) GameSvrMgrCommand::Inst().InvitePlayerCancelRequest(*session);
  });
  return *session;
}

void InviteData::OnRefused(const Args&) {
  if (withdrawn_ > 0)
    --withdrawn_;
  else
    waits_ = false;
}

void InviteData::OnInvitation(const Args& args) {
  const auto notice = Arg<InviteNotice>(args, 0);
  if (!notice || notice->requester_uid() == 0) return;
  if (notice->timestamp() >= Clock::Inst().NowSeconds() - notice->timeout_sec())
    ShowFriendGameInviteTip(notice);
}

void InviteData::ShowFriendGameInviteTip(const InviteNotice& notice) {
  const QString inviter = QString::number(notice->negotiation_info().inviter_uid());
  if (IsToday(XmlSetting::GetInstance().ReadRefuseInvite(inviter))) {
    if (notice->session_id() != 0)
      GameSvrMgrCommand::Inst().GameRuleAnswerRequest(false, notice->session_id());
    return;
  }
  ProfileService::Inst().GetUserInfo(inviter, DstEnum::uid, this, [notice](int, const QString& reply) {
    ShowPanel(notice, ProfileService::ReadUserInfo(reply));
  });
}

void InviteData::ShowPanel(const InviteNotice& notice, const UserPtr& inviter) {
  UIManager::Inst().ShowUI(UIType::UIInvitedConfirm, MakeArgs(notice, inviter));
}
