// What the lobby, room and game servers tell about the session.
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/app_data.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/vuz_log.h"
#include "game_records/game_messages.h"
#include "http/cgi/cgi_maker.h"
#include "net/native/nexa_send.h"
#include "net/native/nexa_service.h"
#include "net/native/notification.h"
#include "ui/tips/message_box.h"

using namespace NEXAMessage;

namespace {
// The same numbers serve in both directions: OnRoomEntered compares the record's nSelfStatus with
// them, and the handlers below report them through the PlayerStatus duty.
enum PlayerStatus { kIdle = 2, kInGame = 3, kReady = 5 };

// Keeps nothing itself: whoever has the duty receives the status as an int. The parameter is wider
// because a record's Int gives 64 bits, and a status from a record is passed on without a check
// against PlayerStatus.
void SetPlayerStatus(int64_t status) {
  Charge(NEXADuty::PlayerStatus, int(status));
}

// Raises no event: the key is simply in Session from here on. The log line gives a count of bytes
// in place of the key, and should stay that way.
void OnLoginSuccess(const NativeRecord& record) {
  Session::Inst().szWebsKey = record.Text("szWebsKey");
  Log::Info(u"WebsKey :  %1 bytes"_s.arg(record.Count("szWebsKey")));
}

// The duty comes first, then the event with the whole record, from which listeners can read
// failedStage. The bridge's test expects this order, "D2 E2".
void OnLoginFailed(const NativeRecord& record) {
  Charge(NEXADuty::TraceLoginFailed, u"NEXA登陆失败"_s);
  Tell(NEXAMessageEvnet::OnNEXALoginFailed, QVariant::fromValue(record));
}

// Needs nothing from the record; loginUin is only logged through the table. The success event goes
// out before the loading bar moves to 65.
void OnLoginInfo(const NativeRecord&) {
  Tell(NEXAMessageEvnet::OnGetLoginInfoSuccess);
  Tell(NEXAMessageEvnet::OnloginLoadingInfo, 65);  // per cent of the loading bar
  Log::Info(u"OnLoginLoadingInfo: NotifyLoginInfo 65"_s);
}

// Asks the game server for the state of the running game. The answer isn't awaited here: it
// arrives as a notification in a later frame.
void SynchroniseGame() {
  Record request(BrisaGameSo::ReqMsgTV);
  request.Int("iType") = BrisaGameSo::CMD_REQUEST_SYNGAMESTATUS;
  // The union has to be switched to the same command as iType before its field can be set, since
  // the command decides which member stValue holds. Change both together.
  request.Union("stValue").select(BrisaGameSo::CMD_REQUEST_SYNGAMESTATUS)->Int("iSynType") = 1;
  NEXASend::SendGameMessage(request);
}

// Reports the status in any case, then decides whether a game has to be caught up with. AIState
// starts as false in each room and turns true again only when a handler made by WithAI runs.
void OnRoomEntered(const NativeRecord& record) {
  const int64_t status = record.Int("nSelfStatus");
  SetPlayerStatus(status);
  AppData::Inst().AIState = false;
  // Goes on for a player in a game or a room marked as locked. Status 3 with lock 0 and status 2
  // with lock 1 both ask for the state; status 2 with lock 0 ends here.
  if (status != kInGame && AppData::Inst().RoomLockedState != 1) return;
  Log::Info(u"NotifyEnterRoomSuccess room is lock, player not in gaming "_s);
  SynchroniseGame();
  Log::Info(u"NotifyEnterRoomSuccess SynGameStatusCommandRsp Execute nStartSeqID  "_s);
}

// For a stage other than 1 or 2, no server holds the player any more, so the stored in-game flag
// is cleared. The event follows in both cases, after the flag is settled, so listeners have to
// look at lockStage themselves.
void OnRoomLocked(const NativeRecord& record) {
  const int64_t stage = record.Int("lockStage");  // 1 and 2: a server still holds the player in a room
  if (stage == 1 || stage == 2)
    Log::Info(stage == 1 ? u"req QuickSvr"_s : u"req LoginMainSvr"_s);
  else
    XmlSetting::Inst().SetInGame(false, true);
  Tell(NEXAMessageEvnet::OnNEXARoomLocked, QVariant::fromValue(record));
}

// Taking a seat leads straight to being ready: a result of 0 stores the table and sends ReqReady
// without waiting for the player. With another result neither happens and no event is raised, so a
// refusal shows only in the log.
void OnSatDown(const NativeRecord& record) {
  if (record.Int("dwResultID") != 0) return;
  AppData::Inst().FriendRoomTableID = int(record.Int("nTableID"));
  const int result =
      ::OnNEXAMessage(NativeRecord(T2UMsgReadyMessage).Set("cmdId", int(VantaToNEXA::ReqReady)));
  Log::Info(u"OnSitDownResult ReqReady! nResult： %1"_s.arg(result));
}

// The lock is lifted only when leaving succeeded. If it stayed at 1 after that, OnRoomEntered
// would ask for a game's state in the next room. The event goes out for failures too, so listeners
// must check dwResultID.
void OnRoomLeft(const NativeRecord& record) {
  if (record.Int("dwResultID") == 0) AppData::Inst().RoomLockedState = 0;
  Tell(NEXAMessageEvnet::OnNEXALeaveRoom, QVariant::fromValue(record));
}

// Fills two of the three FriendRoom values; the table's comes from OnSatDown. No event tells of
// the change, so users read AppData.
void OnFriendRoom(const NativeRecord& record) {
  AppData::Inst().FriendRoomSvrID = int(record.Int("SvrID"));
  AppData::Inst().FriendRoomRoomID = int(record.Int("RoomID"));
}

// Goes over the Msgs bus and not through the dispatcher, so a listener of NEXAMessageEvnet won't
// notice it. A demand to log in again is presented as a login that ended with result 3.
void OnRestartLogin(const NativeRecord&) {
  constexpr int kLoginCanceled = 3;
  Msgs::Inst().Fire(eEventType::ORBXLoginFailedResult, MakeArgs(kLoginCanceled));
}

// The event carries just the player's id as an int, unlike most here, which carry the whole
// record. Listeners must therefore ask for an int.
void OnUserReady(const NativeRecord& record) {
  SetPlayerStatus(kReady);
  Log::Info(u"NotifyUserReady SetPlayerStatus: E_PS_READY"_s);
  Tell(NEXAMessageEvnet::OnNEXAUserReady, int(record.Int("playerId")));
}

// The counterpart of OnGameEnded, but without an event of its own: the start shows in the
// PlayerStatus duty and the in-game flag.
void OnGameStarted(const NativeRecord&) {
  SetPlayerStatus(kInGame);
  Log::Info(u"NotifyStartGame SetPlayerStatus: E_PS_INGAME"_s);
  XmlSetting::Inst().SetInGame(true, true);
}

// Status and flag are set back before the event, so a listener that looks at either finds the game
// already over.
void OnGameEnded(const NativeRecord&) {
  SetPlayerStatus(kIdle);
  Log::Info(u"NotifyEndGame SetPlayerStatus: E_PS_IDLE"_s);
  XmlSetting::Inst().SetInGame(false, true);
  Tell(NEXAMessageEvnet::OnNEXAEndGame);
}

void OnOffLine(const NativeRecord& record) {
  Charge(NEXADuty::CountOffline, 10'000);
  Tell(NEXAMessageEvnet::OnNEXAUserOffline, QVariant::fromValue(record));
}

// Passes on one kind of error, recognised by cmdId and not by resultID: 100 raises the event,
// while 99 would only appear in the log.
void OnOtherError(const NativeRecord& record) {
  constexpr int kTooFewBeans = 100;
  if (record.Int("cmdId") == kTooFewBeans)
    Tell(NEXAMessageEvnet::OnNEXABeanLack, QVariant::fromValue(record));
}

// Unpacks the body for the log alone; listeners get nothing. The size limits how far unpack may
// read, and `error` in the log line tells whether the type and number beside it can be relied on.
void OnGameMessage(const NativeRecord& record) {
  const QByteArray body = record.Bytes("messageBody");
  Record notify(BrisaGameSo::SoNotifyMsgTV);
  int used = 0;
  const ErrorType error = notify.unpack({body.constData(), size_t(body.size())}, int(body.size()), used, 0);
  Log::Info(u"NotifyGameMessage type: %1 error: %2 unpack: %3"_s.arg(notify.Int("iType"))
                .arg(notify.Int("iEno"))
                .arg(int(error)));
}

// The adapter sends points and captures apart, but listeners expect the sum: 10.5 points and 3
// black captures become 13.5. The capture counts stay in the payload, so a listener must not add
// them again.
void OnJudgement(const NativeRecord& record) {
  CGIJudgeSituation judgement;
  CGIMaker::ParerJudgeSituation(record, judgement);
  judgement.fBlackPoints += float(judgement.iBlackCapture);
  judgement.fWhitePoints += float(judgement.iWhiteCapture);
  Tell(NEXAMessageEvnet::OnNEXACGIJudgeSituation, QVariant::fromValue(judgement));
}

// Builds a handler that marks the session as a game against the AI before it raises the event, so
// listeners already see AIState as true. The event is captured by value because the handler lives
// on in the table after this call returns.
Notification::Handler WithAI(NEXAMessageEvnet event) {
  return [event](const NativeRecord& record) {
    AppData::Inst().AIState = true;
    Tell(event, QVariant::fromValue(record));
  };
}

// Lets a move through only while ReconnectState is 2; in other states it is logged and dropped.
// Unlike the handlers from WithAI it leaves AIState alone.
void OnAIMove(const NativeRecord& record) {
  constexpr int kReconnected = 2;
  if (AppData::Inst().ReconnectState == kReconnected)
    Tell(NEXAMessageEvnet::OnNEXAAIPlayerMove, QVariant::fromValue(record));
}

// The count of players means something only with result 0, so other results stop before it is
// used. Two players bring up the message that the room is full, none the one that the other side
// has left; a single player brings up no message.
void OnDateQueried(const NativeRecord& record) {
  const int64_t result = record.Int("nResultID"), players = record.Int("iPlayerNum");
  VuzLog::ShowLog(u"SC_Marlo_QueryDateByDateStr msg.nResultID=%1"_s.arg(result));
  if (result != 0) return;
  VuzLog::ShowLog(u"SC_Marlo_QueryDateByDateStr msg.iPlayerNum=%1"_s.arg(players));
  if (players == 2) MessageBox::ShowBox(u"房间已满"_s);
  if (players == 0) MessageBox::ShowBox(u"对方已经离开"_s);
}
}  // namespace

// Lists the session's notifications with their record types, handlers and log fields. The
// enumerators that `using enum` brings in hide a handler of the same name, which then has to be
// written with `::`, as OnJudgement is.
std::span<const Notification> SessionNotifications() {
  using enum NEXAMessageEvnet;
  // Static, because the returned span only points to the array and would dangle otherwise. An
  // entry with nullptr as its type comes without a record, so its handler must not read one.
  // Handlers and log fields name record fields by strings that the compiler can't check; the
  // bridge's test runs each entry and fails on a name that its type lacks.
  static const Notification all[] = {
      {NOTIFICATION(RspGameLoginSuccess), &T2UMsgGameLoginSuccess, OnLoginSuccess},
      {NOTIFICATION(RspGameLoginFailed),
       &T2UMsgLoginNEXAFailed,
       OnLoginFailed,
       {{" failedStage: ", "failedStage"}}},
      {NOTIFICATION(NotifyLoginInfo), &T2UMsgSetLoginInfo, OnLoginInfo, {{" loginUin: ", "loginUin"}}},
      {NOTIFICATION(NotifySelfInfo), &T2UMsgSelfInfo,
       [](const NativeRecord& record) { Charge(NEXADuty::SelfInfo, QVariant::fromValue(record)); }},
      {NOTIFICATION(NotifyEnterRoomSuccess),
       &T2UMsgEnterRoomSuccess,
       OnRoomEntered,
       {{"OnNEXAMsgCallBack::NotifyEnterRoomSuccess, isReconnet is false, success.nSelfStatus: ",
         "nSelfStatus"}}},
      {NOTIFICATION(NotifyEnterRoomFailed),
       &T2UMsgEnterRoomFail,
       Raise(OnNEXARoomSitFailed),
       {{" dwResultID: ", "dwResultID"}}},
      {NOTIFICATION(NotifyEnterRoomLocked),
       &T2UMsgRoomLockedInfo,
       OnRoomLocked,
       {{" lockStage: ", "lockStage"},
        {" scene: ", "m_unLockedSceneId"},
        {" server: ", "m_shLockedSvrId"},
        {" room: ", "m_shLockedRoomId"}}},
      {NOTIFICATION(OnSitDownResult),
       &TCMD_ResponseSitDownHGPara,
       OnSatDown,
       {{" result: ", "dwResultID"},
        {" room: ", "nRoomID"},
        {" table: ", "nTableID"},
        {" players: ", "nCurPlayerNum"},
        {" TLV: ", "nTLVNum"}}},
      {NOTIFICATION(NotifyNetworkChg), &T2UNetworkChanged, Raise(OnNEXANetworkChg)},
      {NOTIFICATION(NotifyLeaveRoom),
       &T2UMsgLeaveRoom,
       OnRoomLeft,
       {{" result: ", "dwResultID"}, {" reason: ", "nReason"}}},
      {NOTIFICATION(NotifyFriendRoomInfo),
       &FriendRoomInfo,
       OnFriendRoom,
       {{" server: ", "SvrID"}, {" room: ", "RoomID"}}},
      {NOTIFICATION(NotifyVersion), &T2UMsgGetVersion, Raise(OnNEXAGetVersion)},
      {NOTIFICATION(NotifyGameOnlineNumber), &T2UMsgGameOnlineNum, Raise(OnGameOnlineNumberRsp)},
      {NOTIFICATION(NotifyRestartLogin), nullptr, OnRestartLogin},
      {NOTIFICATION(NotifyDownloadCfgIni),
       &T2UMsgDownloadCfg,
       Raise(OnNEXADownLoadCfg),
       {{" shuffID: ", "nShuffId"}}},
      {NOTIFICATION(NotifyPunish), &T2UMsgPunish, Raise(OnNEXAPunish)},
      {NOTIFICATION(NotifyNetworkPingtime),
       &T2UMsgNetworkPingtime,
       Raise(OnNEXANetworkPingtime),
       {{" NetworkStatus: ", "nNetworkStatus"}, {" ping: ", "unTime"}}},
      {NOTIFICATION(NotifyEnterPrivateRoom), nullptr},
      {NOTIFICATION(NotifyQueryDateInfo), &T2UMsgQueryDateInfo},
      {NOTIFICATION(NotifyUserReady),
       &T2UMsgUserReady,
       OnUserReady,
       {{"OnNEXAMsgCallBack::NotifyUserReady playerId: ", "playerId"}}},
      {NOTIFICATION(NotifyChangeMoney), &T2UMsgChangeMoney, Raise(OnNEXABeanNumberChg)},
      {NOTIFICATION(NotifyStartGame), nullptr, OnGameStarted},
      {NOTIFICATION(NotifyEndGame), nullptr, OnGameEnded},
      {NOTIFICATION(NotifyReconnStatus), nullptr},
      {NOTIFICATION(NotifyLogoutMainsvr),
       &T2UMsgLogoutMainsvr,
       Raise(OnNEXALogoutMainsvr),
       {{"OnNEXAMsgCallBack::NotifyLogoutMainsvr iResutId: ", "nReason"}}},
      {NOTIFICATION(NotifyOffLine),
       &T2UMsgUserOffLine,
       OnOffLine,
       {{"OnNEXAMsgCallBack::NotifyOffLine playerId: ", "playerId"}}},
      {NOTIFICATION(NotifyRelogin),
       &T2UMsgUserRelogin,
       Raise(OnNEXAUserRelogin),
       {{"OnNEXAMsgCallBack::NotifyRelogin playerId: ", "playerId"}}},
      {NOTIFICATION(NoyifyCallPlayer), nullptr},
      {NOTIFICATION(NotifyOtherError),
       &T2UMsgOtherError,
       OnOtherError,
       {{"OnNEXAMsgCallBack::NotifyOtherError cmdId: ", "cmdId"}, {" resultID: ", "resultID"}}},
      {NOTIFICATION(NotifyGameMessage), &T2UMsgGameMessage, OnGameMessage},
      {NOTIFICATION(NotifyChatMessage), &T2UMsgChatMessage, Raise(OnNEXAChatFace)},
      {NOTIFICATION(OnJudgement),
       &T2UMsgJudgement,
       ::OnJudgement,
       {{" size: ", "iBoardSize"}, {" captures: ", "iBlackCapture"}, {" ", "iWhiteCapture"}}},
      {NOTIFICATION(OnAIServerInit),
       &T2UMsgAIServerInit,
       WithAI(OnNEXAAIServerInit),
       {{" iEno: ", "iEno"}, {" dwUin: ", "dwUin"}, {" iGameTag: ", "iGameTag"}}},
      {NOTIFICATION(OnAIPlayerMove),
       &T2UMsgAIPlayerMove,
       OnAIMove,
       {{" iEno: ", "iEno"},
        {" iGameTag: ", "iGameTag"},
        {" iRound: ", "iRound"},
        {" chColor: ", "chColor"},
        {" X: ", "X"},
        {" Y: ", "Y"},
        {" chFlag: ", "chFlag"}}},
      {NOTIFICATION(OnAISetGameInfo),
       &T2UMsgAISetGameInfo,
       WithAI(OnNEXAAISetGameInfo),
       {{" iEno: ", "iEno"}, {" dwUin: ", "dwUin"}, {" iGameTag: ", "iGameTag"}}},
      {NOTIFICATION(OnClientExe), &T2UMsgClientExe, Raise(NEXAMessageEvnet::OnClientExe)},
      {NOTIFICATION(RSP_OnChatMsgResponse), &T2URSP_ChatMsg, Raise(OnChatMsgResponse)},
      {NOTIFICATION(NotifyCallPlayer),
       &T2UMsgNotifyCallPlayer,
       Raise(OnNotifyCallPlayer),
       {{"OnNEXAMsgCallBack::NotifyCallPlayer type: ", "type"}}},
      {NOTIFICATION(SC_Marlo_QueryDateByDateStr), &TCMD_RspQueryDateByDateStr, OnDateQueried},
  };
  return all;
}
