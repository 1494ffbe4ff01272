/*
 * Sends requests for players' records and writes the answers into UserInfoData, or passes them to
 * FriendDataManager. UserInfoSvrService::Process logs a reply, checks that its message id is known
 * and hands it to the ReplyTable, whose handlers do the rest. A whole profile fills Self or
 * Another, depending on its uid, while a change notice is taken for Self alone. A failed change of
 * the head makes ProfileService request the own record again.
 */
#include "players/friends/user_info_svr.h"

#include <algorithm>
#include <map>

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "players/friends/friend_data_manager.h"
#include "players/messages/user_list_mgr.pb.h"
#include "players/messages/userinfo.pb.h"
#include "players/profile/profile_service.h"
#include "state/user_info_data.h"
#include "ui/tips/failure.h"
#include "ui/ui_manager.h"

namespace userinfo = proto::userinfo;

void UserInfoSvrCommand::ReqPersonInfo(qint64 uid) {
  userinfo::FetchUserInfoByUidRequest request;
  request.set_uid(uid);
  request.set_fetch_base_info(true);
  request.set_fetch_account_info(true);
  request.set_fetch_game_info(true);
  SendMsgToUserInfoSvr(userinfo::MTID_CS_FETCH_USERINFO_BY_UID, request);
}

void UserInfoSvrCommand::UpdateAvatarRequest(qint64 uid, int avatar_id) {
  userinfo::UpdateAvatarRequest request;
  request.set_uid(uid);
  request.set_avatar_id(avatar_id);
  SendMsgToUserInfoSvr(userinfo::MTID_CS_UPDATE_AVATAR_BY_UID, request);
}

// The index goes out as idx and returns with the answer, where OnBaseRecords hands it to
// SetUserInfoList; that is how a piece of a longer fetch is recognised.
void UserInfoSvrCommand::FetchUserInfoList(const std::vector<qint64>& uidList, int index) {
  userinfo::FetchUserBaseInfoListByUidRequest request;
  request.mutable_uid()->Assign(uidList.begin(), uidList.end());
  request.set_idx(index);
  SendMsgToUserInfoSvr(userinfo::MTID_CS_FETCH_USERINFO_LIST_BY_UID, request);
}

// Goes to another server than the requests above, so its answer does not come to
// UserInfoSvrService.
void UserInfoSvrCommand::FetchUserState(qint64 uid) {
  proto::user_list_mgr::FetchUserStatusRequest request;
  request.set_player_id(uid);
  SendMsgToUserListMgr(proto::user_list_mgr::FETCH_USER_STATUS, request);
}

void UserInfoSvrCommand::SendMsgToUserInfoSvr(int msgid, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(msgid, request, ConstCfg::USERINFO_SVR);
}

void UserInfoSvrCommand::SendMsgToUserInfoSvr(int msgid) {
  ChannelMgr::Inst().SendFGWChannelMsg(msgid, ConstCfg::USERINFO_SVR);
}

void UserInfoSvrCommand::SendMsgToUserListMgr(int msgID, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(msgID, request, ConstCfg::SVR_TYPE_USER_LIST_MGR_SVR);
}

namespace {

// Overwrites the uid along with the rest, so the caller must have made sure that the record has
// one and belongs to this user.
void TakeBaseInfo(const userinfo::UserBaseInfo& info, User& user) {
  user.uid = static_cast<quint32>(info.uid());
  user.nickName = QString::fromStdString(info.nickname());
  user.VespTong_gender = info.gender();
  user.area = info.area();
  user.role = info.role();
  user.role_level = info.role_level();
  user.organization = QString::fromStdString(info.organization());
  user.member_level = info.member_level();
  user.deadline = info.deadline();
  user.avatar = info.avatar();
}

void TakeGameInfo(const userinfo::UserGameInfo& info, User& user) {
  user.money = info.money();
  user.grade = info.grade();
  user.total_win = info.total_win();
  user.total_lost = info.total_lost();
  user.grade_win = info.grade_win();
  user.grade_lost = info.grade_lost();
  user.promotion_win = info.promotion_win();
  user.promotion_lost = info.promotion_lost();
  user.friendly_win = info.friendly_win();
  user.friendly_lost = info.friendly_lost();
  user.match_win = info.match_win();
  user.match_lost = info.match_lost();
  user.last_perf = QString::fromStdString(info.last_perf());
  // These two are counted from the text already in the record, not taken from the reply. A plus or
  // a 1 is a win and any other character a loss: "+-10" gives 2 and 2, an empty text 0 and 0.
  user.recentwin = static_cast<int>(user.recent.count(u'+') + user.recent.count(u'1'));
  user.recentlose = static_cast<int>(user.recent.size()) - user.recentwin;
}

void OnWholeProfile(const userinfo::FetchUserInfoByUidResponse& reply) {
  if (!Succeeded(reply))
    return Log::Error(u"MTID_SC_FETCH_USERINFO_BY_UID error, errorcode:"_s + ResultText(reply));
  // Without a uid it cannot be told whose profile this is.
  if (!reply.base_info().has_uid()) return;
  UserInfoData& players = UserInfoData::Inst();
  const bool isSelf = reply.base_info().uid() == players.Self->uid;
  // Both pointers may share one record after a look at the own profile. Filling it with another
  // player's data would change Self, and with it the uid of later requests.
  if (!isSelf && players.Another == players.Self) players.Another = std::make_shared<User>();
  User& user = isSelf ? *players.Self : *players.Another;
  TakeBaseInfo(reply.base_info(), user);
  // A reply without game info leaves the earlier numbers as they are instead of setting them to
  // zero.
  if (reply.has_game_info()) TakeGameInfo(reply.game_info(), user);
}

// Handles answers that did arrive; a missing one is dealt with by the OnTimeOut entry in
// UserInfoReplies.
void OnHeadChangeReply(const userinfo::UpdateAvatarResponse& reply) {
  constexpr int kNoPrivilege = 112101;
  UIManager::Inst().ShowCommonTipSmall({.content = Succeeded(reply) ? u"更改头像成功"_s
                                                   : reply.result() == kNoPrivilege
                                                       ? u"图片不可用，请换一个吧"_s
                                                       : u"更改头像失败，请稍后重试"_s});
  if (Succeeded(reply)) return Msgs::Inst().Send(WEventType::UPDATE_HEAD_IMAGE);
  ProfileService::Inst().RequestUpdateSelfInfo();  // which holds the new head already
}

// A failed piece is not passed on, so the store does not take it for an answer.
void OnBaseRecords(const userinfo::FetchUserBaseInfoListByUidResponse& reply) {
  if (Succeeded(reply)) FriendDataManager::Inst().SetUserInfoList(reply.simple_info(), reply.idx());
}

// Every later request is sent under the uid of Self, so no notice may change it.
void OnOwnRecordChanged(const userinfo::UserInfoUpdateNotify& notify) {
  User& self = *UserInfoData::Inst().Self;
  // A notice with no uid reads as 0 and is dropped here as well.
  if (notify.uid() != self.uid) return;
  self.money = notify.money();
  self.nickName = QString::fromStdString(notify.nickname());
  self.avatarid = notify.avatar();
  // Fired after the fields are written, so that a listener who reads Self finds the new values.
  Msgs::Inst().Fire(eEventType::UpdateUserInfo);
}

ReplyTable UserInfoReplies() {
  ReplyTable table;
  table.On(userinfo::MTID_CS_FETCH_USERINFO_BY_UID, OnWholeProfile);
  table.On(userinfo::MTID_CS_UPDATE_AVATAR_BY_UID, OnHeadChangeReply);
  // Without an answer it is unknown which head the server holds. The failure is told, the record
  // is requested again, and the screens are told to refresh the head.
  table.OnTimeOut(userinfo::MTID_CS_UPDATE_AVATAR_BY_UID, [] {
    TellFailure();
    ProfileService::Inst().RequestUpdateSelfInfo();  // it may have been changed all the same
    Msgs::Inst().Send(WEventType::UPDATE_HEAD_IMAGE);
  });
  table.On(userinfo::MTID_CS_FETCH_USERINFO_LIST_BY_UID, OnBaseRecords);
  table.On(userinfo::MTID_SC_USER_INFO_UPDATE_NOTIFY, OnOwnRecordChanged);
  return table;
}

}  // namespace

void UserInfoSvrService::Process(int result, int msgID, const QByteArray& body) {
  static const ReplyTable table = UserInfoReplies();
  // Used for the log alone. Its keys must match the ids in UserInfoReplies: names.at throws for an
  // id that is known to the table but absent here.
  static const std::map<int, QString> names = {
      {userinfo::MTID_CS_FETCH_USERINFO_BY_UID, u"MTID_SC_FETCH_USERINFO_BY_UID"_s},
      {userinfo::MTID_CS_UPDATE_AVATAR_BY_UID, u"MTID_CS_UPDATE_AVATAR_BY_UID"_s},
      {userinfo::MTID_CS_FETCH_USERINFO_LIST_BY_UID, u"TID_CS_FETCH_USERINFO_BY_UID_MULT"_s},
      {userinfo::MTID_SC_USER_INFO_UPDATE_NOTIFY, u"MTID_SC_USER_INFO_UPDATE_NOTIFY"_s},
  };
  Log::Info(u"onReceiveFgwMessage, message_id: %1, result: %2 "_s.arg(msgID).arg(result));
  // Has to come before names.at, which an unknown id would make throw.
  if (!table.Knows(msgID)) return Log::Error(u"UserInfo  Svr Unhandle msgID: %1"_s.arg(msgID));
  // A failure is logged but still goes to the table, because a time-out may have its own handler
  // there.
  if (result != 0) Log::Error(u"UserInfoSvrService %1 result: %2"_s.arg(names.at(msgID)).arg(result));
  table.Handle(result, msgID, body);
}
