/*
 * Takes in what the match server says and turns it into pages, tips and requests.
 * LADSvrServiceProcess logs each message and hands it to a table that picks a handler by message
 * id. The invite handlers copy the room into LADInviteData and open or close its view, while a
 * match result puts the battle room's address into GrinderQuestionData and asks to enter it. Room
 * statuses and match results are first held against the withdrawals kept by LADSvrCommand, because
 * the server may speak before it has heard that the player is gone. A create or enter request
 * without an answer leads to a status query, repeated until one succeeds or the player is in a
 * race.
 */
#include "problems_versus/matching/lad_svr_service.h"

#include "foundation/log.h"
#include "game/first_hearer.h"
#include "game/talk.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "problems/library/lad_choice_data.h"
#include "problems/waiting.h"
#include "problems_versus/battle/grinder_question_game_svr_service.h"
#include "problems_versus/battle/grinder_qustion_game_svr_command.h"
#include "problems_versus/battle/lad_end_result_data.h"
#include "problems_versus/matching/game_ldvs_mgr_service.h"
#include "problems_versus/matching/lad_invite_data.h"
#include "problems_versus/matching/lad_svr_command.h"
#include "state/user_info_data.h"
#include "ui/shell/awaited_page.h"
#include "ui/tips/tidy_up.h"

namespace {

LADInviteData& Invitation() {
  return LADInviteData::Inst();
}

// Logs a failure. Some replies may leave their result out.
template <class Reply>
bool MatchFailed(const Reply& reply, bool needsResult = true) {
  // A result of 0 is not enough by itself, since an absent field reads as its default. An empty
  // reply therefore fails with needsResult and passes without it.
  if (reply.result() == 0 && (reply.has_result() || !needsResult)) return false;
  Log::Error(QString::fromStdString(Reply::descriptor()->name()) + u" error, errorcode:"_s +
             ResultText(reply));
  return true;
}

// Both halves matter: for a status without room info, protobuf hands out a default room instead of
// failing, and the callers would take that for a real one.
bool IsInviteRoom(const gms::MatchStatus& status) {
  return status.match_type() == gms::E_MatchType_LDVS_MANUAL && status.has_room_info();
}

// The server is still to hear of it.
bool HasLeftInviteRoom() {
  return LADSvrCommand::Inst().HasWithdrawn(gms::E_MatchType_LDVS_MANUAL);
}

// The time left is cut to whole seconds by integer division: 5999 ms gives 5.
void TakeInviteRoom(const gms::MatchStatus& status) {
  Invitation().SetLADInviteInfo(status.room_info(), status.time_out_ms() / 1000);
}

// Brings the client in line with the server's account. It answers the query after login as well as
// later ones, so it must bear being run again while the room's view is already open.
void OnMatchStatus(const gms::QueryStatuesResponse& reply) {
  if (MatchFailed(reply)) return;
  if (!reply.has_match_status()) {
    // It may have led to a race while the link was down: then the player enters that any moment.
    if (Invitation().IsViewOnTop() && Invitation().IsInInviteRoom)
      UIManager::Inst().ShowCommonTipSmall(
          {.content = u"房间已关闭。"_s,
           .actionCommit = TidyUp{LADInviteData::CloseView},
           .closeEvent = EventName(eEventType::GRINDER_QUESTION_GAMING_INIT_MARTIX_BOARD)});
    // Cleared only after the check above, which needs the old value, and cleared even when no tip
    // was due.
    Invitation().IsInInviteRoom = false;
    return;
  }
  const gms::MatchStatus& status = reply.match_status();
  // Harmless without a room, where it is only a default value: each branch that uses it also asks
  // for has_room_info().
  const gms::MatchRoomStatus state = status.room_info().status();
  if (IsInviteRoom(status) && HasLeftInviteRoom()) return;
  if (IsInviteRoom(status) && state == gms::E_MRS_Matching) {
    // The main page closes what lies above it, and closing the room's view would leave the room.
    const bool isOpen =
        UIManager::Inst().GetExistUIView(UIType::UIFriendlyInvite) && Invitation().IsInInviteRoom;
    // With the view already open only the room's data is refreshed. Otherwise the main page comes
    // first and the invite view last, so that it ends up on top.
    if (!isOpen) {
      Fire(eEventType::OpenWaiting, MakeArgs(3));  // the form may not have heard that the room is there
      UIManager::Inst().ShowUI(UIType::UIMainPage);
    }
    TakeInviteRoom(status);
    if (!isOpen) Invitation().TurnToInviteView();
  } else if (IsInviteRoom(status) && state == gms::E_MRS_Cancel) {
    InfoTip(u"邀请房超时已取消。"_s, TidyUp{LADInviteData::CloseView});
  } else if (status.match_type() == gms::E_MatchType_LDVS_AUTO && status.has_room_info()) {
    // A status names one match type, so an automatic match means that the player is in no invite
    // room any more.
    Invitation().IsInInviteRoom = false;
    if (state == gms::E_MRS_Cancel) LADInviteData::CloseView();
  }
}

// The list is replaced whole, so a repeated answer adds no duplicates. After a failure the old
// list stays and no player counts are asked for.
void OnVersusFields(const gms::FetchFieldCfgResponse& reply) {
  if (MatchFailed(reply)) return;
  LADChoiceData::Inst().mLADSceneList = {reply.fields().begin(), reply.fields().end()};
  GameLdvsMgrCommand::Inst().GetPlayerCountRequest();
}

// Success is silent, as the match itself comes later through OnMatched. Only a failure tells the
// player why and fires MatchBreakOff.
void OnAutoMatchStarted(const gms::StartAutoMatchResponse& reply) {
  if (!MatchFailed(reply)) return;
  InfoTip(reply.result() == ConstCfg::NEC_GMS_PLAYER_IS_GAMING
              ? u"正在对局中，无法开始对局匹配"_s
              : u"系统繁忙 (\"%1 \")请稍后再试"_s.arg(ResultText(reply)));
  Fire(eEventType::MatchBreakOff);
}

void OnAutoMatchStopped(const gms::StopAutoMatchResponse& reply) {
  if (!MatchFailed(reply)) Log::Info(u"GMS_STOP_AUTO_MATCH_REQUEST DONE"_s);
}

void OnInviteRoomCreated(const gms::CreateInviteRoomResponse& reply) {
  // Fired before the result is judged, so that a failed creation gets it too.
  Fire(eEventType::OpenWaiting, MakeArgs(3));
  if (MatchFailed(reply)) return InfoTip(u"创建邀请房失败，请稍后重试"_s + ResultText(reply));
  if (!IsInviteRoom(reply.match_status())) return;
  TakeInviteRoom(reply.match_status());
  Invitation().TurnToInviteView();
}

void OnInviteRoomEntered(const gms::EnterInviteRoomResponse& reply) {
  // A missing result passes here, unlike in the reply to a creation. Whether there is a room to
  // show is then decided by IsInviteRoom.
  if (MatchFailed(reply, false))
    return InfoTip(reply.result() == ConstCfg::NEC_GMS_PLAYER_IS_GAMING ? u"正在对局中，无法进入房间"_s
                                                                        : u"进房失败"_s);
  if (!IsInviteRoom(reply.match_status())) return;
  TakeInviteRoom(reply.match_status());
  if (!Invitation().IsInInviteRoom) Invitation().TurnToInviteView();
}

void OnInviteRoomLeft(const gms::QuitInviteRoomResponse& reply) {
  MatchFailed(reply);  // no more: by now the player may be in another room
}

void OnInviteRoomStarted(const gms::StartInviteRoomResponse& reply) {
  if (!MatchFailed(reply)) {
    // The flag goes down before the view closes, since closing the view of a room that he is still
    // in would leave that room.
    Invitation().IsInInviteRoom = false;  // he goes on into the race
    return LADInviteData::CloseView();
  }
  // The guests' own countdowns start it too.
  const bool isHost = Invitation().HostOrGuest == LADInviteData::Host;
  // A guest's failed start is only logged. For the host the list of players picks the text: with 2
  // in the room the friend must be busy, with 1 nobody has come.
  if (isHost && reply.result() == ConstCfg::NEC_GMS_PLAYER_COUNT_NOT_ENOUGH)
    InfoTip(Invitation().RoomPlayerInfoList.size() > 1 ? u"好友正在其他对局中，暂时无法开始比赛"_s
                                                       : u"房间人数不足无法开始比赛"_s);
}

// The room may be open all the same, or have led to a race by now.
void LookForRoom() {
  // A failed query is asked again, and a successful one without a status, or with a body that
  // cannot be decoded, tells the player that there is no room. When there is a status nothing is
  // said here, since OnMatchStatus deals with it. A player who is in a race by now hears nothing.
  const auto tellEnd = [](const FgwReply& reply) {
    const auto status = NetMessage::DecodeProto<gms::QueryStatuesResponse>(reply.body);
    if (!AwaitedPage::IsPlaying()) {
      if (reply.result != 0)
        LookForRoom();
      else if (!status || !status->has_match_status())
        TellFailure(u"没有进入房间，请重试"_s);
    }
    return reply.result == 0;
  };
  // The lambda copies tellEnd because LookForRoom may have returned before the link is up. The
  // owner is one whose callbacks ForgetBattles cancels at logout.
  OnceLinked(&GrinderQuestionGameSvrService::Inst(),
             [=] { LADSvrCommand::Inst().QueryStatuesRequest(HeardBy(tellEnd)); });
}

// Silence is no refusal, so the room's state is asked for instead of the request being sent again.
// The waiting ends in any case, even for a player who is in a race.
void OnRoomRequestUnanswered() {
  EndWaiting();
  if (AwaitedPage::IsPlaying()) return;
  TellFailure(u"网络不太顺畅，正在确认房间~"_s);
  LookForRoom();
}

void OnMatchStatusChanged(const gms::MatchStatusChangeNotify& notify) {
  const gms::InviteRoomInfo& room = notify.match_status().room_info();
  Log::Info(
      u"MatchStatusChangeNotify match_type: %1 status: %2"_s.arg(int{notify.match_status().match_type()})
          .arg(int{room.status()}));
  // Notices about other kinds of match go no further than the log.
  if (!IsInviteRoom(notify.match_status()) || HasLeftInviteRoom()) return;
  if (room.status() == gms::E_MRS_Matching) Invitation().TurnToInviteView();
  // The owner is left out: the response to a cancelled room is for his guests.
  if (room.status() == gms::E_MRS_Cancel && room.owner_uid() != UserInfoData::Inst().Self->uid)
    Invitation().CancelResponse();
  TakeInviteRoom(notify.match_status());
}

void OnMatched(const gms::MatchResultNotify& notify) {
  if (MatchFailed(notify, false)) return;
  Log::Info(
      u"MatchResultNotify server_type: %1 room_id: %2 match_type: %3 players: %4"_s.arg(notify.server_type())
          .arg(notify.room_id())
          .arg(int{notify.match_type()})
          .arg(notify.players_size()));
  GrinderQuestionData& battle = GrinderQuestionData::Inst();
  // Stored before the withdrawal check, because leaving the room needs its address as much as
  // entering does.
  battle.SvrType = notify.server_type();
  battle.RoomID = notify.room_id();
  battle.SvrID = notify.server_id();
  const bool invited = notify.match_type() == gms::E_MatchType_LDVS_MANUAL;
  const bool hasWithdrawn = LADSvrCommand::Inst().HasWithdrawnFrom(notify.match_type(), battle.RoomID);
  // Remembered so that ResumeBattle also turns down a later call back into this room. Any other
  // match resets it to 0, or a room that he does want could be refused.
  battle.leftRoom = hasWithdrawn ? battle.RoomID : 0;
  // The server has already given him a place in the room, so it is told to let him out; merely
  // ignoring the match would leave it waiting.
  if (hasWithdrawn) return GrinderQustionGameSvrCommand::Inst().ExitRoomRequest(battle.RoomID, battle.SvrID);
  if (notify.match_type() == gms::E_MatchType_Unknown) return;
  LADEndResultData::Inst().GameType = invited ? LADEndResultData::Invited : LADEndResultData::Matched;
  // The level belongs to the invitation, so an automatic match leaves it untouched.
  if (invited) LADEndResultData::Inst().Level = Invitation().curLevel;
  GrinderQustionGameSvrCommand::Inst().EnterRoomRequest(battle.RoomID, battle.SvrID);
}

ReplyTable MatchReplies() {
  ReplyTable table;
  table.On(gms::GMS_QUERY_STATUES_REQUEST, OnMatchStatus);
  table.On(gms::GMS_FETCH_FIELD_CFG_REQUEST, OnVersusFields);
  table.On(gms::GMS_START_AUTO_MATCH_REQUEST, OnAutoMatchStarted);
  table.On(gms::GMS_STOP_AUTO_MATCH_REQUEST, OnAutoMatchStopped);
  table.On(gms::GMS_CREATE_INVITE_ROOM_REQUEST, OnInviteRoomCreated);
  table.On(gms::GMS_ENTER_INVITE_ROOM_REQUEST, OnInviteRoomEntered);
  table.On(gms::GMS_QUIT_INVITE_ROOM_REQUEST, OnInviteRoomLeft);
  table.On(gms::GMS_START_INVITE_ROOM_REQUEST, OnInviteRoomStarted);
  table.On(gms::GMS_MATCH_STATUS_CHANGE_NOTIFY, OnMatchStatusChanged);
  table.On(gms::GMS_MATCH_RESULT_NOTIFY, OnMatched);
  // Only these two leave the player waiting for a room that may exist without his knowing it.
  for (const int id : {gms::GMS_CREATE_INVITE_ROOM_REQUEST, gms::GMS_ENTER_INVITE_ROOM_REQUEST})
    table.OnTimeOut(id, OnRoomRequestUnanswered);
  return table;
}

}  // namespace

void LADSvrService::LADSvrServiceProcess(int result, int msgID, const QByteArray& body) {
  static const ReplyTable kReplies = MatchReplies();
  Log::WriteLog(result == 0 ? LogLevel::Info : LogLevel::Error, MT::GrinderGaming,
                u"LADSvrServiceProcess msgID: %1 result: %2"_s.arg(msgID).arg(result));
  // Only a failed status notice stops here. Other failures go on to the table with their result,
  // and each handler judges its own reply.
  if (result != 0 && msgID == gms::GMS_MATCH_STATUS_CHANGE_NOTIFY)
    return Log::Error(u"MatchStatusChangeNotify error, errorcode:%1"_s.arg(result));
  kReplies.Handle(result, msgID, body);
}

void OnAdvSvrService::OnAdvSvrServiceProcess(int result, int msgID, const QByteArray&) {
  Log::Info(MT::AD, u"OnAdvSvrServiceProcess msgID: %1 result: %2"_s.arg(msgID).arg(result));
}
