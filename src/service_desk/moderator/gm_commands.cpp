/*
 * Turns each moderator action, and a player's call for one, into a protobuf message and hands it
 * to the gateway channel for the moderator server. The functions return nothing and don't wait; a
 * caller learns the outcome from the answer that arrives later. Nearly everything passes through
 * PCGMCommand::SendMsgToGameSvr, including what GMsvrCommand sends; the two requests that need a
 * time-out of their own call ChannelMgr directly. Nothing is kept between calls: the moderator's
 * own uid, the room and the player's name are read from the session and game singletons when a
 * request is built.
 */
#include "service_desk/moderator/gm_commands.h"

#include "analysis/messages/kairo.pb.h"
#include "chat/messages/system_notice.pb.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "game/session/player_mgr.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "players/messages/userinfo.pb.h"
#include "state/game_svr_mgr.h"
#include "state/user_info_data.h"

namespace gm = proto::gm;

namespace {

// Works for messages whose fields are called uid, duration and reason; others have to be filled by
// hand. The compiler doesn't check that id belongs to Request, so the two must be kept in step at
// each call.
template <class Request>
void SendForbid(int id, const QString& reason, int time, qint64 uid) {
  Request request;
  request.set_uid(uid);
  request.set_duration(time);
  request.set_reason(reason.toStdString());
  PCGMCommand::Inst().SendMsgToGameSvr(id, request);
}

// The counterpart for requests that carry a uid and nothing else: lifting a ban, or asking for
// permissions. Here too id and Request have to match.
template <class Request>
void SendAbout(int id, qint64 uid) {
  Request request;
  request.set_uid(uid);
  PCGMCommand::Inst().SendMsgToGameSvr(id, request);
}

// Copies just the fields that differ from their "unchanged" values. Calling mutable_base_info() or
// mutable_game_info() already makes that part present, so the calls stay inside the conditions:
// the caller takes presence as the sign that there is something to send. A dto with nothing but
// grade 20 gives a request with game_info and without base_info.
proto::userinfo::ModifyUserInfoByUidRequest ProfileChanges(const ModifyUserInfoDto& dto) {
  constexpr int kSame = ModifyUserInfoDto::kSame;
  proto::userinfo::ModifyUserInfoByUidRequest request;
  request.set_requester(dto.gmuid);
  request.set_uid(dto.playeruid);
  // An empty name counts as unchanged, so a player can't be left without one.
  if (dto.Name && !dto.Name->isEmpty()) {
    request.mutable_base_info()->set_globalname(dto.Name->toStdString());
    request.mutable_base_info()->set_nickname(dto.Name->toStdString());
  }
  // 0 is a real value for these four and is sent; -1 alone means unchanged.
  if (dto.gender != kSame) request.mutable_base_info()->set_gender(dto.gender);
  if (dto.IsAI != kSame) request.mutable_base_info()->set_ai(dto.IsAI);
  if (dto.Occupation != kSame) request.mutable_base_info()->set_occupation(dto.Occupation);
  if (dto.Za6 != kSame) request.mutable_base_info()->set_qu6(dto.Za6);
  // Unlike the name, an empty text is sent here, for a player may have no recent results.
  if (dto.recent) request.mutable_game_info()->set_last_perf(dto.recent->toStdString());
  // Grades have a sentinel of their own, -99, because -1 is a grade that can be chosen.
  if (dto.grade != ModifyUserInfoDto::kSameGrade) request.mutable_game_info()->set_grade(dto.grade);
  return request;
}

}  // namespace

QString GMsvrCommand::ReasonLabel(int inform_reason) {
  static const QStringList kLabels = {u"对手不数子"_s, u"对手骂人"_s, u"对手填子"_s,
                                      u"对手多次申请数子耍赖"_s};
  // Reason 1 is entry 0. QStringList::value returns an empty string for an index outside the list,
  // so kAdvertisement, which gives index -2, needs no check.
  return kLabels.value(inform_reason - 1);
}

void GMsvrCommand::CallWebMasterRequst(int roomid, qint64 uid, qint64, int inform_reason,
                                       const QString& reportText) {
  gm::UserComplaintRequest request;
  request.set_uid(uid);
  *request.mutable_room_key() = GameSvrMgr::Inst().GetRoomKey();
  // The rest of the key names the server the player is on; the room number comes from the caller.
  // It is set after the copy, which would otherwise overwrite it.
  request.mutable_room_key()->set_room_id(roomid);
  // Number, label and the player's own words form one text: reason 2 gives "2对手骂人" followed by
  // reportText, and an advertisement gives "-1" and the text.
  request.set_reason(
      (QString::number(inform_reason) + ReasonLabel(inform_reason) + reportText).toStdString());
  // Outside a game there may be no seat; the name then comes from the player's own profile.
  const auto seat = PlayerMgr::Inst().SelfUserInfo();
  request.set_user_name(seat ? seat->nickname() : UserInfoData::Inst().Self->userName.toStdString());
  request.set_compaint_type(inform_reason == kAdvertisement ? gm::ComplaintType_Report
                                                            : gm::ComplaintType_Call_GM);
  SendMsgToGMSvr(gm::MTID_GM_USER_COMPLAINT_REQUEST, request);
  // The three values go into a single arg call, which fills all places in one pass. With chained
  // calls, a "%2" typed by the player would be taken for a place to fill.
  Log::Info(u"CallWebMasterRequst Succeed%1req.user_name%2reason%3"_s.arg(
      QString::number(uid), QString::fromStdString(request.user_name()),
      QString::fromStdString(request.reason())));
}

void GMsvrCommand::SendMsgToGMSvr(int msgID, const google::protobuf::MessageLite& request) {
  PCGMCommand::Inst().SendMsgToGameSvr(msgID, request);
}

// The common way out, with the channel's default time-out. Whatever should hold for ordinary
// moderator requests belongs here.
void PCGMCommand::SendMsgToGameSvr(int msgID, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(msgID, request, ConstCfg::GM_SVR);
}

// For requests that consist of their id alone.
void PCGMCommand::SendMsgToGameSvr(int msgID) {
  ChannelMgr::Inst().SendFGWChannelMsg(msgID, ConstCfg::GM_SVR);
}

void PCGMCommand::GetPermissionRequest() {
  // Reads the uid at the moment of the call, so it has to follow the sign-in.
  GetPermissionRequest(Session::Inst().uid);
}

void PCGMCommand::GetPermissionRequest(qint64 uid) {
  SendAbout<gm::GmGetPermissionRequest>(gm::MTID_GM_GET_PERMISSION, uid);
}

// --- Punishments ---

void PCGMCommand::JINYANRequest(const QString& jinyanReason, int time, qint64 uid, Room roomKey) {
  gm::GmPunishJinYanRequest request;
  request.set_pn_uid(uid);
  request.set_pn_time_sec(time);
  request.set_reason(jinyanReason.toStdString());
  // Without a room the field stays absent, which the receiver can tell from a key with empty
  // values.
  if (roomKey) *request.mutable_room_key() = *roomKey;
  SendMsgToGameSvr(gm::MTID_GM_JINYAN, request);
}

void PCGMCommand::PunishRelieveJinYanRequest(qint64 uid) {
  gm::GmPunishRelieveJinYanRequest request;
  request.set_pn_uid(uid);
  SendMsgToGameSvr(gm::MTID_GM_RELIEVE_JINYAN, request);
}

void PCGMCommand::ForbidLoginRequest(const QString& forbidReason, int time, qint64 uid, Room roomKey) {
  gm::GmForbidLoginRequest request;
  // The same kind of content as for a mute, but this message has field names of its own, so
  // SendForbid can't fill it.
  request.set_forbid_uid(uid);
  request.set_forbid_time_s(time);
  request.set_reason(forbidReason.toStdString());
  if (roomKey) *request.mutable_room_key() = *roomKey;
  SendMsgToGameSvr(gm::MTID_GM_FORBID_LOGIN, request);
}

void PCGMCommand::UnForbidLoginRequest(qint64 uid) {
  gm::GmUnforbidLoginRequest request;
  request.set_unforbid_uid(uid);
  SendMsgToGameSvr(gm::MTID_GM_UNFORBID_LOGIN, request);
}

// Room is left unnamed because the request has no place for it; the parameter lets the timed
// punishments be called alike. The same goes for avatars and calls below.
void PCGMCommand::ForbidModifySignatureRequest(const QString& forbidReason, int time, qint64 uid, Room) {
  SendForbid<gm::GmForbidModifySignatureRequest>(gm::MTID_GM_FORBID_MODIFY_SIGNATURE, forbidReason, time,
                                                 uid);
}

void PCGMCommand::UnModifySignatureRequest(qint64 uid) {
  // The id and the message type for lifting differ from those for forbidding; a zero duration
  // isn't used for it.
  SendAbout<gm::GmUnForbidModifySignatureRequest>(gm::MTID_GM_UNFORBID_MODIFY_SIGNATURE, uid);
}

void PCGMCommand::ForbidModifyAvatarRequest(const QString& forbidReason, int time, qint64 uid, Room) {
  SendForbid<gm::GmForbidModifyAvatarRequest>(gm::MTID_GM_FORBID_MODIFY_AVATAR, forbidReason, time, uid);
}

void PCGMCommand::UnForbidModifyAvatarRequest(qint64 uid) {
  SendAbout<gm::GmUnForbidModifyAvatarRequest>(gm::MTID_GM_UNFORBID_MODIFY_AVATAR, uid);
}

void PCGMCommand::ForbidCallRequest(const QString& forbidReason, int time, qint64 uid, Room) {
  SendForbid<gm::GmForbidCallGmRequest>(gm::MTID_GM_FORBID_CALL_GM, forbidReason, time, uid);
}

void PCGMCommand::UnForbidCallRequest(qint64 uid) {
  SendAbout<gm::GmUnForbidCallGmRequest>(gm::MTID_GM_UNFORBID_CALL_GM, uid);
}

// Announces a punishment and doesn't impose one; that takes a request of its own. The room is
// required here, not optional, and the moderator named is the one signed in.
void PCGMCommand::PunishNotifyRequest(gm::GmPunishType type, qint64 uid, int time, const RoomKey& roomKey,
                                      const QString& name) {
  gm::PunishNotifyRequest request;
  *request.mutable_room_key() = roomKey;
  gm::PunishNotify& notify = *request.mutable_notify();
  notify.set_gm_uid(Session::Inst().uid);
  notify.set_punish_type(type);
  notify.set_punish_uid(uid);
  notify.set_punish_name(name.toStdString());
  notify.set_punish_time_s(time);
  SendMsgToGameSvr(gm::MTID_GM_PUNISH_NOTIFY_REQUEST, request);
}

void PCGMCommand::RecordSearch(bool isGM, qint64 uid, qint64 startTime, qint64 endTime, int index) {
  gm::GmGetOpLogRequest request;
  request.set_start_time(startTime);
  request.set_end_time(endTime);
  // One uid serves two kinds of search: what a moderator has done, or what was done to a player.
  // Exactly one of the two fields is set.
  if (isGM) request.set_gm_uid(uid);
  if (!isGM) request.set_player_uid(uid);
  // Restricts the log to the five punishments; other operations have to be added here to be
  // listed.
  for (const int op : {gm::GM_OP_MUTE, gm::GM_OP_BAN, gm::GM_OP_FORBID_AVATAR, gm::GM_OP_FORBID_SIGNATURE,
                       gm::GM_OP_FORBID_CALL_GM})
    request.add_op(op);
  // index goes out as it stands and isn't multiplied by the count, so a caller who turns pages has
  // to do that sum.
  request.set_start(index);
  request.set_count(512);
  SendMsgToGameSvr(gm::MTID_GM_GET_OP_LOG, request);
}

// --- Complaints and their rooms ---

void PCGMCommand::PanQiRequest() {
  SendMsgToGameSvr(gm::MTID_GM_GET_COMPLAINT_LIST);
}

void PCGMCommand::DelComplaint(const std::vector<qint64>& id) {
  gm::GmDelComplaintRequest request;
  // All ids travel in one request. An empty vector still sends one, without ids.
  request.mutable_id()->Add(id.begin(), id.end());
  SendMsgToGameSvr(gm::MTID_GM_DEL_COMPLAINT, request);
}

void PCGMCommand::GetRoomLog(const RoomKey& room_key, std::optional<int> max_size, std::optional<int> start) {
  gm::GmGetRoomLogRequest request;
  *request.mutable_room_key() = room_key;
  // An absent limit or start is left out and not sent as 0, which leaves the choice to the server.
  if (max_size) request.set_max_size(*max_size);
  if (start) request.set_start(*start);
  // Calls the channel directly to set its own time-out; kAnyServer is there because that argument
  // comes before it.
  ChannelMgr::Inst().SendFGWChannelMsg(gm::MTID_GM_GET_ROOM_LOG_REQUEST, request, ConstCfg::GM_SVR,
                                       ChannelMgr::kAnyServer, kRoomLogTimeOut);
}

void PCGMCommand::JudgeGame(const RoomKey& room_key, std::optional<int> win_color,
                            std::optional<float> win_count, std::optional<qint64> lose_uid, int reason) {
  gm::JudgeGameRequest request;
  *request.mutable_room_key() = room_key;
  request.set_reason(reason);
  // The three are independent, and a given 0 is sent like any other value; std::nullopt alone
  // leaves a field out.
  if (win_color) request.set_win_color(*win_color);
  if (win_count) request.set_win_count(*win_count);
  if (lose_uid) request.set_lose_uid(*lose_uid);
  SendMsgToGameSvr(gm::MTID_GM_JUDGE_GAME, request);
}

// --- Edits of a player ---

void PCGMCommand::ModifyUserInfoRequest(const ModifyUserInfoDto& dto) {
  // Both uids have to be known. Otherwise none of the three requests goes out, not even those for
  // score and money.
  if (dto.playeruid == 0 || dto.gmuid == 0) return;
  // Most edits touch one kind, so the profile request is sent only if ProfileChanges put something
  // into it; the two uids alone don't count.
  if (const auto request = ProfileChanges(dto); request.has_base_info() || request.has_game_info())
    SendMsgToGameSvr(gm::MTID_GM_MODIFY_USER_INFO, request);
  // A difference, not a new total: from 100 to 130 points sends 30, and a negative value takes
  // points away. Sending the same dto twice would therefore apply it twice.
  if (dto.score != 0) {
    proto::kairo::UpdateKairoScoreRequest request;
    request.set_uid(dto.playeruid);
    request.set_change_score(dto.score);
    SendMsgToGameSvr(gm::MTID_GM_ADD_KAIRO_SCORE, request);
  }
  // Money is a difference too and has its own request, so it may succeed or fail apart from the
  // profile and the score.
  if (dto.money != 0) {
    proto::system_notice::SysPresentMoneyMsgRequest request;
    request.set_uid(dto.playeruid);
    request.set_money_amount(dto.money);
    // The text tells the player of a gift, so a deduction goes without one.
    if (dto.money > 0) request.set_content(u"系统赠送您%1金币"_s.arg(dto.money).toStdString());
    SendMsgToGameSvr(gm::MTID_GM_ADD_MONEY, request);
  }
}

void PCGMCommand::GMModifyAvatar(qint64 uid, int avatarId) {
  gm::GmModifyAvatarRequest request;
  request.set_uid(uid);
  request.set_avatar_id(avatarId);
  SendMsgToGameSvr(gm::MTID_GM_MODIFY_AVATAR, request);
}

void PCGMCommand::GMModifySign(qint64 uid, const QString& sign) {
  gm::GmModifySignRequest request;
  request.set_uid(uid);
  // An empty signature is sent as it is; there is no "unchanged" here as in ProfileChanges.
  request.set_sign(sign.toStdString());
  SendMsgToGameSvr(gm::MTID_GM_MODIFY_SIGN, request);
}

// --- The support chat ---

void PCGMCommand::CheckHaveGMMessage() {
  SendMsgToGameSvr(gm::MTID_GM_CHAT_LOGIN);
}

void PCGMCommand::SendGmMessage(qint64 session_uid, const QString& content, int type) {
  gm::GmChatSendMessageRequest request;
  request.set_session_uid(session_uid);
  request.set_content(content.toStdString());
  request.set_msg_type(type);
  SendMsgToGameSvr(gm::MTID_GM_CHAT_SEND_MESSAGE, request);
}

void PCGMCommand::GetUnreadMessage(qint64 session_uid) {
  gm::GmChatGetUnreadMessageRequest request;
  request.set_session_uid(session_uid);
  SendMsgToGameSvr(gm::MTID_GM_GET_UNREAD_MESSAGE, request);
}

// Shared by the two functions below, so that a page for reading and a look for a sent line ask in
// the same way.
static gm::GmChatGetHistoryRequest HistoryPage(qint64 session, int start, int count) {
  gm::GmChatGetHistoryRequest request;
  request.set_session_uid(session);
  request.set_start(start);
  request.set_count(count);
  return request;
}

void PCGMCommand::GetHistoryMessage(qint64 session_uid, int start, int count) {
  SendMsgToGameSvr(gm::MTID_GM_CHAT_GET_HISTORY, HistoryPage(session_uid, start, count));
}

void PCGMCommand::LookForGmMessage(qint64 session_uid) {
  // How far back a sent line is looked for. One that has already been followed by 20 others isn't
  // found.
  constexpr int kNewest = 20;
  // Uses the same id as GetHistoryMessage, so the answer alone wouldn't show who asked. The fresh
  // pointer does: its address belongs to this request, and the int in it has no meaning. The
  // time-out is twice the usual one.
  ChannelMgr::Inst().SendFGWChannelMsg(gm::MTID_GM_CHAT_GET_HISTORY, HistoryPage(session_uid, 0, kNewest),
                                       ConstCfg::GM_SVR, ChannelMgr::kAnyServer, 2 * ChannelMgr::kTimeOut,
                                       std::make_shared<int>());  // by which its answer is known
}

void PCGMCommand::CheckReadGMMessage(qint64 session_uid, qint64 seq) {
  gm::GmChatReadRequest request;
  request.set_session_uid(session_uid);
  request.set_seq(seq);
  SendMsgToGameSvr(gm::MTID_GM_CHAT_READ, request);
}
