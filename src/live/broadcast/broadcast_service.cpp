/*
 * Receives the answers and notices of the broadcast servers and turns them into events, pages and
 * messages to the player. For the manager and the room servers, a table maps message ids to
 * handlers, and the visit that belongs to the request stands in answeredVisit while a handler
 * runs. A found room leads to an entry request; a successful entry stores the room's operations,
 * starts its heartbeat and opens its page. IsGMEnterLive is used up by the next look-up's outcome
 * and IsGMView by the next entry's, so each must be set for one request at a time.
 */
#include "live/broadcast/broadcast_service.h"

#include "board/rooms/room_manage.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "game/room/heartbeat_manager.h"
#include "game/talk.h"
#include "live/broadcast/broadcast_command.h"
#include "live/broadcast/live_events.h"
#include "live/messages/broadcast_svr.pb.h"
#include "live/sync/room_brocast_seq_mgr.h"
#include "net/gateway/reply_table.h"
#include "ui/tips/failure.h"
#include "ui/tips/reply_ring.h"
#include "ui/ui_type.h"

namespace manager = proto::broadcast_svr_mgr;
namespace server = proto::broadcast_svr;

namespace {

constexpr int kRoomNotFound = 110101;

void LogResult(const char* words, int result) {
  Log::Info(MT::Live, QLatin1String(words) + QString::number(result));
}

// For a request whose failure only the log hears of.
auto LogsFailure(const char* line) {
  // Captures the pointer, not the text, so the line must live as long as the reply table; string
  // literals do.
  return [line] { Log::Error(MT::Live, QString::fromLatin1(line)); };
}

// Logs a result other than 0 and returns true for it. Handlers that have nothing else to do with
// the reply call it for the log line alone.
template <class Reply>
bool IsRefused(const Reply& reply, const char* request) {
  if (reply.result() != 0)
    Log::Error(MT::Live, u"%1 error, errorcode:%2"_s.arg(QLatin1String(request)).arg(reply.result()));
  return reply.result() != 0;
}

// --- the manager ---

bool IsPressed() {
  const auto& visit = BroadcastService::Inst().answeredVisit;
  // False as well when the request was sent without a visit.
  return visit && visit->isPressed;
}

// The player has begun a game of his own since he asked for the room.
bool IsOvertaken() {
  const auto& visit = BroadcastService::Inst().answeredVisit;
  // Without a visit there is nothing to overtake, so such replies are handled as usual.
  if (!visit || visit->page.MayOpen()) return false;
  // The ring was put up for a press, so a visit that wasn't pressed leaves it alone.
  if (visit->isPressed) UIManager::Inst().HideLoadRing();
  return true;
}

void OnRoomFound(const manager::GetBroadCastSvrInfoByShareResponse& reply) {
  // Listeners hear of each answer, a refused or overtaken one too, before the flag and the visit
  // are looked at.
  Msgs::Inst().Fire(eEventType::LIVE_SVR_GET_SVR_INFO_BY_SHARE_INFO, Shared(reply));
  // The exchange comes first, so the flag is cleared whatever follows. A moderator's look-up ends
  // here: what happens next is up to the listeners of the event above.
  if (std::exchange(BroadcastService::Inst().IsGMEnterLive, false) || IsOvertaken()) return;
  if (reply.result() == 0) return BroadcastCommand::Inst().EnterBroadcastRoom(reply, false);
  // A refused look-up that nobody pressed for passes without a message.
  if (IsPressed()) BroadcastService::TellCannotEnter();
}

// Nobody has asked for the room of his own finished game: its page simply stays.
void OnLookUpFailed() {
  // Cleared here too, or the next look-up would be taken for a moderator's.
  const bool isModerator = std::exchange(BroadcastService::Inst().IsGMEnterLive, false);
  if (isModerator || IsPressed()) EndRingInSilence();
}

void OnWatcherCount(const manager::GetOBCountResponse& reply) {
  if (IsRefused(reply, "BroadcastSvrMgrProcess.GET_OB_PLAYER_COUNT")) return;
  Msgs::Inst().Fire(RoomEvent(eEventType::LIVE_PB_GET_OB_PLAYER_COUNT_RSP, reply.room_key()), Shared(reply));
}

// Serves the home list and the list by type, since both replies carry a fetch_room_result. A reply
// without one fires nothing.
template <class Reply>
void OnRoomList(const Reply& reply) {
  LogResult("GET_ROOM_LIST_BY_TYPE respone result: ", reply.result());
  if (IsRefused(reply, "BroadcastSvrMgrProcess.GET_ROOM_LIST_BY_TYPE") || !reply.has_fetch_room_result())
    return;
  Msgs::Inst().Fire(eEventType::NEW_HALL_ROOMLIST_NETWORK_RSP, Shared(reply.fetch_room_result()));
}

void OnServerOfRoom(const manager::GetBroadCastSvrInfoResponse& reply) {
  LogResult("GET_BROADCAST_SVR_INFO respone result: ", reply.result());
  IsRefused(reply, "BroadcastSvrMgrProcess.GET_BROADCAST_SVR_INFO");
}

void OnRoomsOfPlayersFailed() {
  // The same event reports success and failure, so whoever asked hears either way. Its first
  // argument tells which, and the reply follows only after true.
  Msgs::Inst().Fire(u"GET_ROOM_LIST_BY_UID"_s, MakeArgs(false));
}

void OnRoomsOfPlayers(const manager::GetRoomListByUidResponse& reply) {
  if (IsRefused(reply, "BroadcastSvrMgrProcess.GET_ROOM_LIST_BY_UID")) return OnRoomsOfPlayersFailed();
  Msgs::Inst().Fire(u"GET_ROOM_LIST_BY_UID"_s, MakeArgs(true) + Shared(reply));
}

ReplyTable ManagerReplies() {
  ReplyTable table;
  table.On(manager::GET_BROADCAST_SVR_INFO_BY_SHARE_INFO, OnRoomFound);
  table.On(manager::GET_OB_PLAYER_COUNT, OnWatcherCount);
  table.On(manager::GET_HOME_ROOM_LIST, OnRoomList<manager::GetHomeRoomListResponse>);
  table.On(manager::GET_ROOM_LIST_BY_TYPE, OnRoomList<manager::GetRoomListByTypeResponse>);
  table.On(manager::GET_BROADCAST_SVR_INFO, OnServerOfRoom);
  table.On(manager::GET_ROOM_LIST_BY_UID, OnRoomsOfPlayers);
  // These two requests act on a time-out; the others of the manager have no handler for it.
  table.OnTimeOut(manager::GET_BROADCAST_SVR_INFO_BY_SHARE_INFO, OnLookUpFailed);
  table.OnTimeOut(manager::GET_ROOM_LIST_BY_UID, OnRoomsOfPlayersFailed);
  return table;
}

// --- a room ---

void LeaveUnlessFollowed(const proto::game::RoomKey& room) {
  // Leaves only when the count of followers is zero, so a room that is still followed isn't closed
  // for them.
  if (RoomBrocastSeqMgr::Inst().GetRoomBrocastSeq(room).followers == 0)
    BroadcastCommand::Inst().LeaveRoomRequest(room);
}

void OnRoomEntered(const server::EnterRoomResponse& reply) {
  UIManager& ui = UIManager::Inst();
  // Read and cleared before the first return, so a refused or overtaken entry can't pass the flag
  // on to the next room.
  const bool isGMView = std::exchange(BroadcastService::Inst().IsGMView, false);
  LogResult("ENTER_ROOM respone result: ", reply.result());
  // Comes before the check of the result, so a player in his own game sees no message about this
  // room. answeredVisit isn't null here, because IsOvertaken is true only with a visit.
  if (IsOvertaken()) return LeaveUnlessFollowed(BroadcastService::Inst().answeredVisit->room);
  if (IsRefused(reply, "BroadCastSvrMgrMessageID.ENTER_ROOM")) return BroadcastService::TellCannotEnter();
  const proto::game::RoomKey& key = reply.room_detail().room_key();
  const auto& operations = reply.room_detail().op_list().opt_list();
  // Without operations there is nothing to show: the player gets a message, and neither the
  // heartbeat nor the page is started.
  if (operations.empty()) {
    ui.HideLoadRing();
    return ui.ShowCommonTipSmall(LanguageManager::Inst().GetText("Watch_EnterRoom_Fail_3"));
  }
  // Stored before the page opens, so the operations are in place when it does.
  RoomManage::Inst().GetLiveRoom(key)->SetOperationList({operations.begin(), operations.end()});
  // The beat goes on until OnRoomLeft removes the key.
  HeartbeatManager::Inst().AddRoomKey(key);
  if (isGMView)
    ui.ShowUI(UIType::UIGMLiveView, Shared(key), {}, QString::number(key.room_id()));
  else
    ui.ShowUI(UIType::UIGamingLive, Shared(key), {}, CommonTool::GetRoomKeyString(key));
}

// Tries again by itself when nobody pressed, no moderator asked and the page may still open. The
// counter stands last in the condition, so an attempt is used up only when the rest holds. With
// attempts at 3, the first two time-outs send again (3 to 2, 2 to 1), and the third gives up (1 to
// 0).
void OnEntryUnanswered() {
  const bool isModerator = std::exchange(BroadcastService::Inst().IsGMView, false);
  const std::shared_ptr<RoomVisit> visit = BroadcastService::Inst().answeredVisit;
  Log::Error(MT::Live, u"BroadCastSvrMgrMessageID.ENTER_ROOM out of time"_s);
  // The page of the player's finished game has made way for this room already.
  if (visit && !visit->isPressed && !isModerator && visit->page.MayOpen() && --visit->attempts > 0)
    return BroadcastCommand::Inst().EnterAgain(visit);
  if (visit) LeaveUnlessFollowed(visit->room);  // the server may have let him in
  // A visit that wasn't pressed ends without a sign to the player, unless it was a moderator's.
  if (!visit || visit->isPressed || isModerator) EndRingInSilence();
}

void OnRoomLeft(const server::LeaveRoomResponse& reply) {
  LogResult("LEAVE_ROOM LeaveRoomResponse result: ", reply.result());
  // After a refused leave the heartbeat keeps running, since the key is removed only on success.
  if (reply.result() != 0) return LogResult("LEAVE_ROOM failed, result: ", reply.result());
  Log::Info(MT::Live, u"LEAVE_ROOM  success! "_s);
  // The player may have come back while the leave was on its way; removing the key then would stop
  // the beat of a room in use.
  if (RoomBrocastSeqMgr::Inst().GetRoomBrocastSeq(reply.room_key()).followers == 0)  // else entered again
    HeartbeatManager::Inst().RemoveRoomKey(reply.room_key());
}

// Fires two events for the room: first the one named by the caller, then LIVE_BROADCAST, whose
// arguments are 0, the message id and the same message. A listener can thus follow one kind of
// message or the whole stream.
template <class Message>
void PassOn(const char* event, int messageId, const proto::game::RoomKey& key, const Message& message) {
  const Args shared = Shared(message);
  Msgs::Inst().Fire(RoomEvent(event, key), shared);
  Msgs::Inst().Fire(RoomEvent(eEventType::LIVE_BROADCAST, key), MakeArgs(0, messageId) + shared);
}

void OnRoomDetails(const server::GetRoomInfoResponse& reply) {
  LogResult("GET_ROOM_INFO result: ", reply.result());
  if (reply.result() != 0) return;
  // Set before the events, so a listener that asks for the watcher count without a key already
  // gets this room.
  BroadcastCommand::Inst().CurBrocastRoomKey = reply.room_detail().room_key();
  PassOn(LiveMsgID::SC_GET_ROOM_INFO, server::GET_ROOM_INFO, reply.room_detail().room_key(), reply);
}

void OnOperation(const server::OperationNotify& notify) {
  // The room's key sits inside the operation here, not in the notice itself.
  PassOn(LiveMsgID::SC_OPERATION_NOTIFY, server::OPERATION_NOTIFY, notify.opt().room_key(), notify);
}

void OnAllOperations(const server::AllOperationNotify& notify) {
  PassOn(LiveMsgID::SC_RESET_NOTIFY, server::RESET_NOTIFY, notify.room_key(), notify);
}

void OnEnvironment(const server::EnvInfoNotify& notify) {
  PassOn(LiveMsgID::SC_ENV_INFO_NOTIFY, server::ENV_INFO_NOTIFY, notify.room_key(), notify);
}

void OnBroadcastClosed(const server::CloseRoomNotify& notify) {
  // The event's name is built from the key, so a notice without one has no listener to go to and
  // is dropped.
  if (notify.has_room_key())
    Msgs::Inst().Fire(RoomEvent(LiveMsgID::CLOSE_NOTIFY, notify.room_key()), Shared(notify.room_key()));
}

void OnCacheCleared(const server::ClearCacheNotify& notify) {
  Log::Info(MT::Live, u"CLEAR_CACHE_NOTIFY "_s + CommonTool::GetRoomKeyString(notify.room_key()));
}

void OnBroadcastBeat(const server::HeartBeatResponse& reply) {
  // A refused beat is only logged; the room stays in the heartbeat's list.
  IsRefused(reply, "BroadCastSvrMgrMessageID.HEART_BEAT");
}

ReplyTable RoomReplies() {
  ReplyTable table;
  table.On(server::ENTER_ROOM, OnRoomEntered);
  table.On(server::LEAVE_ROOM, OnRoomLeft);
  table.On(server::GET_ROOM_INFO, OnRoomDetails);
  table.On(server::OPERATION_NOTIFY, OnOperation);
  table.On(server::RESET_NOTIFY, OnAllOperations);
  table.On(server::ENV_INFO_NOTIFY, OnEnvironment);
  table.On(server::CLOSE_NOTIFY, OnBroadcastClosed);
  table.On(server::CLEAR_CACHE_NOTIFY, OnCacheCleared);
  table.On(server::HEART_BEAT, OnBroadcastBeat);
  table.OnTimeOut(server::ENTER_ROOM, OnEntryUnanswered);
  table.OnTimeOut(server::GET_ROOM_INFO, LogsFailure("GET_ROOM_INFO out of time"));
  table.OnTimeOut(server::HEART_BEAT, LogsFailure("BroadCastSvrMgrMessageID.HEART_BEAT out of time"));
  return table;
}

}  // namespace

// Takes the ring down first, so the message doesn't appear under a wait that has ended. Also
// called by BroadcastCommand when a found room has no server.
void BroadcastService::TellCannotEnter() {
  UIManager::Inst().HideLoadRing();
  UIManager::Inst().ShowCommonTipSmall(
      LanguageManager::Inst().GetText("Watch_EnterRoom_Fail_1", MakeArgs(kRoomNotFound)));
}

void BroadcastService::BroadcastSvrMgrProcess(int result, int msgID, const QByteArray& bytes,
                                              const Context& visit) {
  // Built on the first call and then kept for the rest of the run.
  static const ReplyTable table = ManagerReplies();
  if (result != 0)
    Log::Error(MT::Live, u"BroadcastSvrMgrProcess  %1 respone result: %2"_s
                             .arg(QString::fromStdString(manager::BroadCastSvrMgrMessageID_Name(msgID)))
                             .arg(result));
  // Handlers get the message but no visit, so it is left here for them and must be set before
  // Handle.
  answeredVisit = visit.As<RoomVisit>();
  table.Handle(result, msgID, bytes);
  // Cleared at once, or a room chosen later from a list would go on with this visit instead of
  // getting its own in EnterBroadcastRequest.
  answeredVisit.reset();
}

void BroadcastService::BroadcastSvrProcess(int result, int msgID, const QByteArray& bytes,
                                           const Context& visit) {
  static const ReplyTable table = RoomReplies();
  const QString line = u"BoradcastService BroadcastSvrProcess msgID: %1 proto: %2 result: %3"_s.arg(msgID)
                           .arg(QString::fromStdString(server::BroadCastSvrMessageID_Name(msgID)))
                           .arg(result);
  // Successful messages go to the debug log, failed ones to the error log.
  result == 0 ? Log::Debug(MT::Live, line) : Log::Error(MT::Live, line);
  answeredVisit = visit.As<RoomVisit>();
  table.Handle(result, msgID, bytes);
  answeredVisit.reset();
}

void BroadcastService::BroadcastWinRateProcess(int result, int msgID, const QByteArray& bytes) {
  // Uses no table, as this is the one id it handles.
  if (msgID != proto::broadcast::GET_WINRATE) return;
  if (result != 0) {
    Log::Error(MT::Live, u"GET_WINRATE result: %1"_s.arg(result));
    // Each new move asks, also while the player is in a game of his own: its questions must stay in sight.
    const UIBase* page = UIManager::Inst().GetCurLogicCanvasActiveUI();
    // The failure is told only while the live page is the active one; elsewhere the log line has
    // to do.
    if (page && page->selfUIType == UIType::UIGamingLive) TellFailure(u"请求超时，走势数据请求失败"_s);
    return;
  }
  // Bytes that can't be decoded and replies with a result other than 0 are dropped without an
  // event, so listeners get usable data or nothing.
  const auto reply = NetMessage::DecodeProto<proto::broadcast::GetWinRateResponse>(bytes);
  if (reply && reply->result() == 0)
    Msgs::Inst().Fire(RoomEvent(LiveMsgID::GET_WINRATE, reply->room_key()), Shared(*reply));
}
