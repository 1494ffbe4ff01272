#include "problems_versus/matching/lad_invite_data.h"

#include <QHash>

#include <algorithm>

#include "foundation/config/game_url_config_manager.h"
#include "foundation/settings/app_data.h"
#include "foundation/tools/common_tool.h"
#include "game/invitations/invite_data.h"
#include "game/invitations/invite_link.h"
#include "game/talk.h"
#include "platform/profile.h"
#include "problems_versus/battle/grinder_qustion_game_svr_command.h"
#include "problems_versus/battle/lad_end_result_data.h"
#include "problems_versus/matching/lad_svr_command.h"
#include "state/user_info_data.h"
#include "ui/shell/awaited_page.h"

// --- the room ---

int LADInviteData::GetCurLevel(int lev) {
  return lev >= ldvs::E_Algorithm_Rumen && lev <= ldvs::E_Algorithm_Chuji ? lev : ldvs::E_Algorithm_Duanwei;
}

void LADInviteData::SetLADInviteRule(const ldvs::GameRule& reported) {
  static const QHash<int, QString> LevelDic = {{ldvs::E_Algorithm_Rumen, u"入门题"_s},
                                               {ldvs::E_Algorithm_Jiwei, u"级位题"_s},
                                               {ldvs::E_Algorithm_Duanwei, u"段位题"_s},
                                               {ldvs::E_Algorithm_Gaoduan, u"高段题"_s},
                                               {ldvs::E_Algorithm_Chuji, u"初级题"_s}};
  rule = reported;
  if (rule.has_each_time_s()) curTime = rule.each_time_s();
  curLevel = rule.algorithm();
  strLevel = LevelDic.value(GetCurLevel(curLevel));
  strTime = GrinderQuestionData::TimeText(curTime);
}

const ldvs::GameRule& LADInviteData::GetLADInviteRule() {
  rule.set_each_time_s(curTime);
  rule.set_question_num(8);
  rule.set_category(ldvs::E_Category_LIFE_DEATH);
  rule.set_algorithm(GetCurLevel(curLevel));
  return rule;
}

void LADInviteData::SetLADInviteInfo(const gms::InviteRoomInfo& roomInfo, int seconds) {
  RoomKey = QString::fromStdString(roomInfo.match_key());
  RoomLeftTime = seconds;
  SetLADInviteRule(roomInfo.rule());
  RoomPlayerInfoList = roomInfo.players();
  const auto owner = std::ranges::find(RoomPlayerInfoList, roomInfo.owner_uid(), &gms::UserInfo::uid);
  if (owner != RoomPlayerInfoList.end()) HostName = QString::fromStdString(owner->nickname());
  const bool own = roomInfo.has_owner_uid() && roomInfo.owner_uid() == UserInfoData::Inst().Self->uid;
  HostOrGuest = own ? Host : Guest;
  Fire(eEventType::LADInviteRefresh);
}

// --- its view ---

bool LADInviteData::IsViewOnTop() const {
  return !UIViewPageId.isEmpty() && UIManager::Inst().GetCurrentActivePageId() == UIViewPageId;
}

void LADInviteData::TurnToInviteView() {
  if (IsViewOnTop()) return Fire(eEventType::LADInviteRefresh);
  IsInInviteRoom = true;
  UIManager::Inst().ShowUI(UIType::UIFriendlyInvite,
                           MakeArgs(InviteData::FriendInvitType::LADGame, strLevel, strTime));
}

void LADInviteData::CloseView() {
  if (UIBase* view = UIManager::Inst().GetExistUIView(UIType::UIFriendlyInvite))
    UIManager::Inst().HideUI(view);
}

void LADInviteData::CancelResponse() {
  const bool seen = IsViewOnTop(), wasInside = IsInInviteRoom;
  if (IsInInviteRoom) CloseView();
  // Who plays elsewhere hears it in passing. The race may also have begun without him.
  if (wasInside && AwaitedPage::IsPlaying()) return Toast(u"死活题对战房间已关闭"_s);
  if (seen) InfoTip(HostName + u" 已取消死活题对战邀请"_s);
}

// --- the invitation ---

QString LADInviteData::GetInviteJson(int version) const {
  constexpr int kShowsBattle = 20;
  const User& self = *UserInfoData::Inst().Self;
  InviteLink::Record record;
  record.version = version;
  record.showtype = kShowsBattle;
  record.nickname = self.userName;
  record.grade = self.grade_old;
  record.typedesc = RoomKey;
  record.time = curTime;
  record.limit = curLevel;
  record.dwSrcUin = self.uid;
  record.dateid = InviteLink::DateId(InviteSession).left(sizeof(qint32));
  return InviteLink::Text(record);
}

QString LADInviteData::GetInviteUrlEncode() const {
  return InviteLink::Encoded(GetInviteJson(InviteLink::kBattleVersion));
}

QString LADInviteData::MakeLADInviteUrl() const {
  constexpr int kShareType = 10;
  const AppData& app = AppData::Inst();
  return InviteLink::Address(
      GameUrlConfigManager::Inst().NewInviteH5ShareURL,
      {QString::number(InviteSession), QString::number(app.FriendRoomRoundID), u"【死活题对战】"_s,
       QString::number(UserInfoData::Inst().Self->gameuin), u"0"_s, app.FriendRoomChessID, u"0"_s,
       GetInviteJson(InviteLink::kBattleVersion), QString::number(kShareType),
       QString::number(AppRoot::ClientTypeNumber()), RoomKey, CommonTool::GetChannelID()});
}

void LADInviteData::OpenLADInviteTip(const NEXAMessage::MsgCGIInvite& msg) {
  cgimsg = msg;
  const User& self = *UserInfoData::Inst().Self;
  if (msg.dwSrcUin == self.gameuin || msg.dwSrcUin == self.uid) return;
  if (GrinderQuestionData::Inst().GamingIsEnd)
    GrinderQustionGameSvrCommand::Inst().ExitRoomRequest(LADEndResultData::Inst().room_id, 0);
  RoomKey = msg.typedesc;
  LADSvrCommand::Inst().EnterInviteRoomRequest();
}
