/*
 * Tracks the last invitation that this player sent and brings incoming ones to the confirm panel.
 * For sending, Begin opens a new count, HearerOfAnswer then ties the reply to that count, and
 * Withdraw cancels at once or leaves the cancelling to the hearer. A link is parsed into a record
 * and turned into the same notice that the server would send, then fired as the same event, so
 * both ways share the check for expiry and the check for a refusal. InviteSession, isWithdrawn and
 * waits_ together describe only the latest invitation.
 */
#include "game/invitations/invite_data.h"

#include "board/rooms/room_manage.h"
#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/outside_facts.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/app_data.h"
#include "foundation/settings/xml_setting.h"
#include "game/game_hooks.h"
#include "game/manager/game_svr_mgr_command.h"
#include "login/update/share_service.h"
#include "net/codec/net_message.h"
#include "platform/profile.h"
#include "players/profile/profile_service.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

namespace {

// Whether the moment, in 100 ns since year 1 of the local clock, lies on the current day.
bool IsToday(const QString& ticks) {
  // The ticks between year 1 and 1970, and the ticks in a millisecond. A value of kTicksTo1970 +
  // 864000000000 gives 86400000 ms, which is 2 January 1970. The stamp already counts local time,
  // so it is read as UTC to keep the zone from being added a second time.
  constexpr qint64 kTicksTo1970 = 621355968000000000, kTicksPerMs = 10000;
  if (ticks.isEmpty()) return false;
  const qint64 localMs = (ticks.toLongLong() - kTicksTo1970) / kTicksPerMs;
  return QDateTime::fromMSecsSinceEpoch(localMs, Qt::UTC).date() == Clock::Inst().Now().date();
}

const QString kByLink = u"by link"_s;

}  // namespace

void InviteData::Init() {
  Msgs::Inst().Reg(eEventType::Notify_Invite_Gaming_Or_Watching, this, &InviteData::OnInvitation);
  Msgs::Inst().Reg(eEventType::RM_INVITE_PLAYER_NOTIFY, this, [this](const Args&) {
    if (std::exchange(waits_, false))
      UIManager::Inst().HideLoadRing();  // the player was faster than the server
  });
  // The pending retry of GameInvite is cancelled too, or a link opened for one player could come
  // up for the next. sent_ keeps its value: an answer that arrives after the logout finds waits_
  // false, and its session is cancelled.
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] {
    InviteSession = 0;
    isWithdrawn = hasAccepted = waits_ = false;
    FrameLoop::Inst().Cancel(this, kByLink);
  });
}

// Call this before HearerOfAnswer, which captures the sent_ counted up here. Until the server's
// number is known, InviteSession only says whether the invitation is to be shared on a platform.
void InviteData::Begin(const QString& sharePlatform) {
  platform = sharePlatform;
  InviteSession = sharePlatform.isEmpty() ? 0 : kPlatformShare;
  isWithdrawn = hasAccepted = false;
  waits_ = true;
  ++sent_;
}

// While the number is still awaited, only the flag is set, and the hearer cancels once the answer
// brings the number. With a number at hand the cancel request leaves now. With neither, nothing is
// sent and isWithdrawn stays as it was.
void InviteData::Withdraw() {
  const qint64 session = std::exchange(InviteSession, 0);
  isWithdrawn |= waits_ || session != 0;
  if (!std::exchange(waits_, false) && session != 0)
    GameSvrMgrCommand::Inst().InvitePlayerCancelRequest(session);
}

// One without an answer may stand all the same, and nobody waits for it any more.
FirstHearer InviteData::HearerOfAnswer() {
  // The captured number tells this answer from those of later invitations. If number 4 is answered
  // after Begin has made sent_ 5, isLast is false: waits_ stays true for 5, and the session of 4
  // is cancelled.
  return [this, number = sent_](const FgwReply& reply) {
    const bool isLast = number == sent_, isWanted = isLast && waits_;
    if (isLast) waits_ = false;
    // After a failure the server may hold the invitation all the same, so a wanted one now counts
    // as withdrawn. The predicate turns true as soon as Begin clears isWithdrawn for a new
    // invitation. The service hears of the failure only if somebody still waited.
    if (reply.result != 0) {
      isWithdrawn |= isWanted;
      if (isWithdrawn) GameSvrMgrCommand::Inst().CancelLostInvitation([this] { return !isWithdrawn; });
      return isWanted;
    }
    const auto answer = NetMessage::DecodeProto<proto::room::InvitePlayerResponse>(reply.body);
    // An answer that nobody wants is the first place where its number is known, so the cancel has
    // to be sent from here. Session 0 means there is nothing to cancel.
    if (!isWanted && answer && answer->session_id() != 0)
      GameSvrMgrCommand::Inst().InvitePlayerCancelRequest(answer->session_id());
    return isWanted;
  };
}

// Drops notices without a sender and those past their time: one stamped 1000 with a timeout of 30
// is shown up to second 1030 and not after it.
void InviteData::OnInvitation(const Args& args) {
  const auto notice = Arg<InviteNotice>(args, 0);
  if (!notice || notice->requester_uid() == 0) return;
  if (notice->timestamp() >= Clock::Inst().NowSeconds() - notice->timeout_sec())
    ShowFriendGameInviteTip(notice);
}

void InviteData::ShowFriendGameInviteTip(const InviteNotice& notice) {
  const QString inviter = QString::number(notice->negotiation_info().inviter_uid());
  // The refusal is stored per inviter as a moment and holds only for the day it falls on. A notice
  // without a session is dropped silently, as there is no number to answer to.
  if (IsToday(XmlSetting::GetInstance().ReadRefuseInvite(inviter))) {
    if (notice->session_id() != 0)
      GameSvrMgrCommand::Inst().GameRuleAnswerRequest(false, notice->session_id());
    return;
  }
  // The lambda holds its own share of the notice, which keeps it alive until the profile arrives.
  ProfileService::Inst().GetUserInfo(inviter, DstEnum::uid, this, [notice](int, const QString& reply) {
    ShowPanel(notice, ProfileService::ReadUserInfo(reply));
  });
}

void InviteData::ShowPanel(const InviteNotice& notice, const UserPtr& inviter) {
  UIManager::Inst().ShowUI(UIType::UIInvitedConfirm, MakeArgs(notice, inviter));
}

// --- by link ---

void InviteData::SendPlatInvt() {
  if (!AppRoot::IsMobilePlat()) return;
  ShareService::Inst().SendToGameInvite(u"【好友约战】"_s, MakeShareDesc(), NewInviterFriendURLMaker(),
                                        GetInviteUrlEncode(), platform);
}

QString InviteData::MakeShareDesc() const {
  const User& self = *UserInfoData::Inst().Self;
  return u"%1[%2] 邀你来战！"_s.arg(self.userName, UIHelper::GetGradeString(self.grade_old));
}

// The place in the list is the number in the address form: {0} is the session, {7} the JSON record
// and {11} the channel. Adding or moving a value shifts all that follow. InviteSession must
// already hold the server's number, since it goes into both {0} and the record.
QString InviteData::NewInviterFriendURLMaker() const {
  const AppData& app = AppData::Inst();
  return InviteLink::Address(
      GameUrlConfigManager::Inst().NewInviteH5ShareURL,
      {QString::number(InviteSession), QString::number(app.FriendRoomRoundID), u"【好友约战】"_s,
       QString::number(UserInfoData::Inst().Self->gameuin), u"0"_s, app.FriendRoomChessID, u"0"_s,
       GetInviteJson(InviteLink::kGameVersion), u"5"_s, QString::number(AppRoot::ClientTypeNumber()),
       QString(), OutsideFacts::Inst().channelId()});
}

QString InviteData::GetInviteJson(int version) const {
  const User& self = *UserInfoData::Inst().Self;
  const proto::game::GameRule& rule = confirmNotInfo.rule();
  InviteLink::Record record;
  record.version = version;
  record.BoardSize = rule.boardsize();
  record.showtype = 10;
  record.nickname = self.userName;
  record.grade = self.grade_old;
  // The record carries whole minutes: 600 seconds become 10, and OpenInviteTip multiplies them by
  // 60 again.
  record.time = rule.jushi_time() / 60;
  record.readtime = rule.dumiao_time();
  record.limit = rule.dumiao_num();
  record.type = rule.playing_type();
  record.color = static_cast<qint32>(rule.black_uid());
  record.hand = rule.handicap();
  record.dwSrcUin = self.uid;
  record.additionRule = rule.additional_rule();
  record.dateid = InviteLink::DateId(InviteSession);
  return InviteLink::Text(record);
}

// Refuses while a game or a problem battle is on. While the search for a running game lasts, it
// tries again every 0.1 seconds from the top, so a game found meanwhile still leads to the
// refusal. The kByLink tag is what lets the logout stop these tries.
void InviteData::GameInvite(const QString& extraJson) {
  UIManager& ui = UIManager::Inst();
  if (RoomManage::Inst().IsPlayerInNormalGame())
    return ui.ShowCommonTipSmall(u"正在对局中，无法接受对局邀请"_s);
  if (GameHooks::Inst().isInVersusInviteRoom())
    return ui.ShowCommonTipSmall(u"正在死活题对局中，无法接受邀请"_s);
  if (GameSvrMgrCommand::Inst().LooksForGame())  // right after the login
    return FrameLoop::Inst().After(
        this, 0.1, [this, extraJson] { GameInvite(extraJson); }, kByLink);
  ClassInvite(extraJson);
}

// Records of a version other than these two are ignored without a message.
void InviteData::ClassInvite(const QString& extraJson) {
  const auto record = InviteLink::PaserInviteCgi(extraJson);
  if (!record) return;
  if (record->version == InviteLink::kGameVersion) OpenInviteTip(*record);
  if (record->version == InviteLink::kBattleVersion) GameHooks::Inst().openVersusInvite(*record);
}

void InviteData::OpenInviteTip(const InviteLink::Record& record) {
  constexpr int kSecondsToAnswer = 30;
  const User& self = *UserInfoData::Inst().Self;
  cgimsg = record;
  // The player's own link opens nothing. Both of his numbers are compared, as GetInviteJson writes
  // the uid while the address carries the gameuin.
  if (record.dwSrcUin == self.gameuin || record.dwSrcUin == self.uid) return;
  Log::Info(u"PLAT_INVITE InviterNickname : %1Invitergrade : %2"_s.arg(record.nickname,
                                                                       QString::number(record.grade)));
  const auto notice = std::make_shared<proto::room::GameRuleConfirmNotify>();
  notice->set_session_id(InviteLink::SessionOf(record));
  notice->set_requester_uid(record.dwSrcUin);
  notice->mutable_negotiation_info()->set_inviter_uid(record.dwSrcUin);
  notice->set_timeout_sec(kSecondsToAnswer);
  // The time runs from the opening of the link, not from its sending, so the notice passes the
  // expiry check in OnInvitation.
  notice->set_timestamp(Clock::Inst().NowSeconds());
  proto::game::GameRule& rule = *notice->mutable_rule();
  rule.set_boardsize(record.BoardSize);
  rule.set_jushi_time(record.time * 60);
  rule.set_dumiao_time(record.readtime);
  rule.set_dumiao_num(record.limit);
  rule.set_playing_type(record.type);
  rule.set_black_uid(record.color == 0 ? qint64(self.uid) : record.color);  // 0: whoever takes the link
  rule.set_handicap(record.hand);
  // Older clients write 1 for the flying knife.
  const bool withKnife = record.additionRule == 1 || record.additionRule == proto::game::EN_ADDI_FLY_CUTTER;
  // Any other additional rule in the link falls back to the basic one.
  rule.set_additional_rule(withKnife ? proto::game::EN_ADDI_FLY_CUTTER : proto::game::EN_ADDI_BASIC);
  Msgs::Inst().Fire(eEventType::Notify_Invite_Gaming_Or_Watching, MakeArgs(InviteNotice(notice)));
}
