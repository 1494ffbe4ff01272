/*
 * Turns what the game-server manager sends into the client's next step. GameSvrMgrProcess looks
 * the message's id up in the table that Init fills, and the handler found there stores a game's
 * place, sends a follow-up request, fires events or shows a tip. A game is entered in a fixed
 * order: its place goes into GameSvrMgr first, then the game server is asked. A room notice
 * without a game server, an error code or a login that timed out leads to LoginAgain, whose answer
 * can bring the lock of a running game and with it the place.
 */
#include "game/manager/game_svr_mgr_service.h"

#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/log.h"
#include "foundation/settings/app_data.h"
#include "game/game_hooks.h"
#include "game/invitations/invite_data.h"
#include "game/manager/game_svr_mgr_command.h"
#include "game/quality.h"
#include "game/session/game_result_data.h"
#include "game/session/game_svr_command.h"
#include "game/talk.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "net/messages/error.pb.h"
#include "state/game_svr_mgr.h"
#include "state/user_info_data.h"
#include "ui/tips/tidy_up.h"
#include "ui/ui_manager.h"

using namespace proto::room;
using namespace proto::error;

namespace {

constexpr int kLockedElsewhere = 10104;  // the lock service's own code

struct CodeText {
  int code;
  const char16_t* text;
};
template <size_t N>
QString TextOf(const CodeText (&texts)[N], int code, const QString& fallback) {
  // The first match wins. A code without a row, such as 5 in OnEnterRoom, gets the caller's
  // fallback, which shows the number itself.
  for (const CodeText& entry : texts)
    if (entry.code == code) return QString::fromUtf16(entry.text);
  return fallback;
}

template <class M>
void GoTo(const M& place) {
  // Serves lock answers and room notices alike, as both have these three getters. It has to run
  // before any request to the game server, which is addressed by the place kept here.
  GameSvrMgr::Inst().SetGameInfo(place.server_type(), place.server_id(), place.room_id());
}

// --- login and lock ---

// Leads the player back into a game that still runs. The answer ends the quality trace when there is nothing
// to do here.
QString Resume(const QueryGameLockResponse& lock) {
  const QString prefix = u"RM_LOGIN_GAME_SVR_MGR_REQUEST lockRsp.server_type "_s;
  if (!lock.has_server_type()) return prefix + u"E_MOBLIE_GAMESVR"_s;
  switch (lock.server_type()) {
    case ConstCfg::GAME_SVR:
      GoTo(lock);
      GameSvrCommand::Inst().FetchGameEnvRequset();
      return {};
    case ConstCfg::SVR_TYPE_GAME_LDVS:
      GameHooks::Inst().enterVersusRoom(lock.room_id(), lock.server_id());
      return prefix + u"SVR_TYPE_GAME_LDVS "_s;
    case ConstCfg::SVR_TYPE_PC_LOBBYSVR:
      return prefix + u"E_PC_LOBBYSVR"_s;
    // A type not named above resumes nothing, yet its empty answer leaves the quality traces open.
    default:
      return {};
  }
}

QString OnLoginAccepted(const LoginGameSvrMgrResponse& reply) {
  const QueryGameLockResponse& lock = reply.lock_response();
  const QString codeMsg = Succeeded(lock) ? Resume(lock) : QString();
  // A login answer without a lock result is reported as a lock that doesn't exist, so listeners
  // get a definite code and not a default 0, which would read as success.
  Fire(eEventType::OnQueryGameSvrMgrLock,
       MakeArgs(lock.has_result() ? int(lock.result()) : int(NEC_LOCK_NOT_EXIST_ERR)));
  // Asked for whatever the lock said, and after the request for the running game, so that one goes
  // out first.
  GameSvrMgrCommand::Inst().FetchAllScenePlayerNum();
  return codeMsg;
}

QString OnLoginRefused(const LoginGameSvrMgrResponse& reply) {
  Fire(eEventType::Update_PlayChoiceScene_List);
  UIDialogTip::Show(u"登陆游戏管理服系统繁忙: %1 请稍后重试"_s.arg(ResultText(reply)), 4);
  return u"RoomMessageID.RM_LOGIN_GAME_SVR_MGR_REQUEST error, errorcode:%1 will not connect New FGWServer"_s
      .arg(ResultText(reply));
}

void OnLogin(const LoginGameSvrMgrResponse& reply) {
  const QString codeMsg = Succeeded(reply) ? OnLoginAccepted(reply) : OnLoginRefused(reply);
  Quality::Mark({{Quality::Room,
                  Quality::RoomLoginGameManageEnd,
                  Quality::EndsOnFailure,
                  {{"costTime", Quality::SinceLastEvent}}},
                 {Quality::Matching,
                  Quality::MatchLoginGameManageEnd,
                  Quality::EndsOnFailure,
                  {{"costTime", Quality::SinceLastEvent}}}},
                0, codeMsg);
}

void OnLock(const QueryGameLockResponse& lock) {
  // All three parts must be present, or GoTo would store defaults as a place. The event below is
  // fired in either case.
  if (Succeeded(lock) && lock.has_server_type() && lock.has_server_id() && lock.has_room_id()) {
    GoTo(lock);
    GameSvrCommand::Inst().FetchGameEnvRequset();
  }
  Fire(eEventType::OnQueryGameSvrMgrLock, MakeArgs(int(lock.result())));
}

void OnRefused(const proto::game::GameRoomOpErrorCode& notify) {
  Log::Error(MT::Game, u"RM_OP_ERROR %1"_s.arg(notify.error_code()));
  // Errors can come in a burst; LoginAgain spreads the logins they cause. Code 0, which is also
  // what an unset field reads as, is just logged.
  if (notify.error_code() != 0) GameSvrMgrService::Inst().LoginAgain();
}

void OnFields(const FetchAllFieldInfoResponse& reply) {
  if (reply.ByteSizeLong() == 0) return;  // an answer without a word
  if (reply.result() == 0) {
    // There is no early exit, because a field may stand in several groups and each entry has its
    // own number. A field without an id is skipped, since its default id could match an entry by
    // chance.
    for (const FieldInfo& field : reply.field_infos())
      for (const auto& group : GameConfigMgr::Inst().GameChoiceConfigList)
        for (const auto& entry : group->typeInfos)
          if (field.has_field_id() && entry->SceneID == field.field_id())
            entry->UpdateOnlineNum(field.people_num());
  }
  // Fired after a failed answer too; the lists then keep their former numbers.
  Fire(eEventType::NEW_HALL_ALL_FIELD_INFO_NETWORK_RSP);
  Fire(eEventType::Update_PlayChoiceScene_List);
}

// --- matching ---

void OnMatching(const AutoInviteResponse& reply) {
  Fire(eEventType::AutoInviteResponse, Shared(reply));
}

void OnMatchingTimeOut(const AutoInviteTimeOutNotify& notify) {
  // Either code means that nobody accepted. Only the inviter is told, and a notice that doesn't
  // name him stays silent.
  const bool nobodyAccepted = notify.result() == NEC_INVITE_TARGET_ACCEPT_TIME_OUT ||
                              notify.result() == NEC_INVITE_AUTO_TARGET_ACCEPT_TIME_OUT;
  if (nobodyAccepted && notify.has_inviter_uid() && notify.inviter_uid() == UserInfoData::Inst().Self->uid)
    InfoTip(u"请求对弈超时，请重新申请对局"_s);
}

void OnEnterRoom(const EnterRoomNotify& notify) {
  // An unset result would read as 0 and pass for a successful entry.
  if (!notify.has_result()) return;
  const int result = notify.result();
  if (result == 0 && notify.server_type() != ConstCfg::GAME_SVR)
    return GameSvrMgrService::Inst().LoginAgain();  // it calls again
  // He may have thought better of it before the server heard of that.
  const bool isMatched = notify.invite_type() == proto::game::IT_AUTO;
  // The cancel is sent once more, because this notice shows that the server matched the player all
  // the same. The search is judged by isMatching_, so the check applies to matched games alone;
  // invitations have their own below.
  if (result == 0 && isMatched && !GameSvrMgrCommand::Inst().IsMatching())
    return GameSvrMgrCommand::Inst().ReqExitMatching();
  if (result == 0 && !isMatched && InviteData::Inst().IsCalledInVain()) return;
  QString codeMsg;
  if (!UIManager::Inst().GetExistUIView(UIType::UIMatchGame))
    GameResultData::Inst().Reset();  // not matched: no field
  Fire(eEventType::RM_ENTER_ROOM_NOTIFY, MakeArgs(result));
  if (result == 0) {
    Quality::Mark({{Quality::Opening, Quality::OpeneEventStar, Quality::Starts}});
    // The place comes before ReqReady, which is sent to the server named here.
    GoTo(notify);
    GameSvrCommand::Inst().ReqReady();
  } else {
    static constexpr CodeText kTexts[] = {
        {kLockedElsewhere, u"您或者对手已在PC端登陆,请退出后再在移动端对弈"},
        {NEC_PLAYER_ALREADY_IN_GAME, u"正在对局中，无法开始对局匹配 "},
    };
    Fire(eEventType::NOTFIY_GAME_START_FAILED);
    InfoTip(TextOf(kTexts, result, u"进房错误： %1"_s.arg(result)));
    codeMsg = u"RoomMessageID.RM_INVITE_PLAYER_NOTIFY error, errorcode:%1"_s.arg(result);
  }
  // A failure's text ends the Room trace. The Matching trace ends either way: MatchEnd is marked
  // while it is still open, and MatchEventEnd then closes it with the time since its start.
  Quality::Mark(
      {{Quality::Room,
        Quality::RoomMatchingEnd,
        Quality::EndsOnFailure,
        {{"costTime", Quality::SinceLastEvent}}},
       {Quality::Matching, Quality::MatchEnd},
       {Quality::Matching, Quality::MatchEventEnd, Quality::Ends, {{"costTime", Quality::SinceStart}}}},
      result, codeMsg);
}

// --- invitations ---

void OnInvited(const InvitePlayerResponse& reply) {
  static constexpr CodeText kTexts[] = {
      {NEC_INVITE_TARGET_OFFLINE, u"对方不在线，无法邀请对局"},
      {NEC_INVITE_TARGET_IN_GAME, u"对方正在对局中，无法接受对局邀请 "},
      {NEC_INVALID_INVITE_GAME_RULE, u"被邀请玩家客户端不支持此对弈规则"},
      {NEC_INVITE_GRADE_LIMIT, u"邀请对局失败，非9段用户不能邀请9段用户对局"},
      {NEC_INVITE_IN_GAME, u"正在对局中，无法发送对局邀请"},
      {NEC_INVITE_OCCUPATION_LIMIT, u"邀请对局失败，非职业用户不能邀请金银冠用户对局"},
  };
  Fire(eEventType::OpenWaiting, MakeArgs(10));
  // An invitation that is already under way counts as a success: its session number is taken over
  // below just like that of a new one.
  if (!Succeeded(reply) && reply.result() != NEC_INVITE_SESSION_UNDERWAY) {
    InfoTip(TextOf(kTexts, reply.result(), u"无法邀请对局，未知原因："_s + ResultText(reply)));
    return Fire(eEventType::RM_INVITE_DEFEAT);
  }
  AppData::Inst().SetAIState(false);
  // The new number is stored before the old value is compared, so SendPlatInvt already finds the
  // session in InviteData. After an ordinary invitation the old value differs and nothing more is
  // sent.
  if (std::exchange(InviteData::Inst().InviteSession, reply.session_id()) == InviteData::kPlatformShare)
    InviteData::Inst().SendPlatInvt();
}

void OnInvitationWithdrawn(const InvitePlayerCancelNotify& notify) {
  Fire(eEventType::RM_INVITE_PLAYER_CANCEL_NOTIFY, MakeArgs(qint64(notify.session_id())));
}

void OnInvitationAnswered(const InvitePlayerNotify& notify) {
  static constexpr CodeText kTexts[] = {
      {NEC_INVITE_DENIED, u"您的对局邀请被拒绝，请稍后再试"},
      {NEC_MAKE_RULE_FAILED, u"您的对局邀请被拒绝，请稍后再试"},
  };
  const int result = notify.result();
  // Listeners hear every answer, also an acceptance or one that comes after the withdrawal; the
  // tip below is for refusals of an invitation that still stands.
  Fire(eEventType::RM_INVITE_PLAYER_NOTIFY, MakeArgs(result));
  if (result == 0 || InviteData::Inst().isWithdrawn) return;
  // The way back to the main page is handed to the tip as its tidy-up, not fired at once, and it
  // does something for this one code alone.
  InfoTip(TextOf(kTexts, result, u"匹配错误： %1"_s.arg(result)), TidyUp{[result] {
            if (result == NEC_MAKE_RULE_FAILED) Fire(eEventType::INVALID_GAME_SHOW_MAIN_PAGE);
          }});
}

void OnInvitation(const GameRuleConfirmNotify& notify) {
  // The requester gets the notice as well and must not be asked to accept his own invitation. One
  // without a requester is passed on.
  if (notify.has_requester_uid() && notify.requester_uid() == UserInfoData::Inst().Self->uid) return;
  Fire(eEventType::Notify_Invite_Gaming_Or_Watching, Shared(notify));
}

void OnAnswered(const GameRuleAnswerResponse& reply) {
  // Any other result, success included, passes without a tip.
  if (reply.result() == NEC_INVALID_RULE_CONTEXT_ID) InfoTip(u"邀请你的好友已开始对局"_s);
  if (reply.result() == NEC_MAKE_RULE_FAILED) InfoTip(u"房间已关闭"_s);
}

// Messages that are only worth a line in the log.
constexpr int kLoggedOnly[] = {RM_HEART_BEAT_REQUEST,
                               RM_AUTO_INVITE_PLAYER_CONFIRM_NOTIFY,
                               RM_AUTO_INVITE_PLAYER_ANSWER_REQUEST,
                               RM_AUTO_INVITE_CANCEL_REQUEST,
                               RM_AUTO_INVITE_CANCEL_NOTIFY,
                               GC_CHANGE_GAME_RULE_REQUEST,
                               RM_PLAYER_GAME_INFO_CHANGE_NOTIFY};

}  // namespace

void GameSvrMgrService::Init() {
  replies_.On(RM_OP_ERROR, OnRefused);
  replies_.On(RM_LOGIN_GAME_SVR_MGR_REQUEST, OnLogin);
  replies_.On(RM_QUERY_GAME_LOCK_REQUEST, OnLock);
  replies_.On(RM_FETCH_ALL_FIELD_INFO_REQUEST, OnFields);
  replies_.On(RM_AUTO_INVITE_REQUEST, OnMatching);
  replies_.On(RM_AUTO_INVITE_TIMEOUT_NOTIFY, OnMatchingTimeOut);
  replies_.On(RM_ENTER_ROOM_NOTIFY, OnEnterRoom);
  replies_.On(RM_INVITE_PLAYER_REQUEST, OnInvited);
  // The server has confirmed the cancel, so a later room notice can't belong to the withdrawn
  // invitation and is let through again.
  replies_.On(RM_INVITE_PLAYER_CANCEL_REQUEST, [] { InviteData::Inst().isWithdrawn = false; });
  replies_.On(RM_INVITE_PLAYER_CANCEL_NOTIFY, OnInvitationWithdrawn);
  replies_.On(RM_INVITE_PLAYER_NOTIFY, OnInvitationAnswered);
  replies_.On(GC_GAME_RULE_CONFIRM_NOTIFY, OnInvitation);
  replies_.On(GC_GAME_RULE_ANSWER_REQUEST, OnAnswered);
  // The empty handlers make these ids known to the table; without them GameSvrMgrProcess would log
  // each as an unhandled error.
  for (const int id : kLoggedOnly) replies_.On(id, [] {});
  replies_.OnTimeOut(RM_AUTO_INVITE_REQUEST, [] { Fire(eEventType::Update_PlayChoiceScene_List); });
  // A login that timed out is repeated only while the channel is up.
  replies_.OnTimeOut(RM_LOGIN_GAME_SVR_MGR_REQUEST, [] {
    Fire(eEventType::Update_PlayChoiceScene_List);
    // Only the answer leads back into a running game.
    if (ChannelMgr::Inst().FGWChannelIsConnected()) GameSvrMgrService::Inst().LoginAgain();
  });
  replies_.OnTimeOut(RM_INVITE_PLAYER_REQUEST, [] {
    UIManager::Inst().HideLoadRing();
    InfoTip(u"网络连接超时，请稍后再试。"_s);
    Fire(eEventType::RM_INVITE_DEFEAT);
  });
}

void GameSvrMgrService::GameSvrMgrProcess(int result, int messageId, const QByteArray& body) {
  // An id outside the enum has an empty name, so the line carries the number too.
  const QString name = QString::fromStdString(RoomMessageID_Name(static_cast<RoomMessageID>(messageId)));
  Log::Info(MT::Game, u"GameSvrMgrProcess %1 %2 result: %3"_s.arg(messageId).arg(name).arg(result));
  if (!replies_.Knows(messageId))
    return Log::Error(MT::Game, u"GameSvrMgrProcess Unhandle transition_id: %1"_s.arg(messageId));
  replies_.Handle(result, messageId, body);
}

void GameSvrMgrService::LoginAgain() {
  // One login at most waits under this name, and further calls meanwhile are dropped. If the last
  // one ran at 5.0 and the next call comes at 5.3, it waits 0.7 seconds. Only logins made through
  // here are counted; a direct InitGameSvrMgr leaves login_ untouched.
  login_.Run(this, u"login"_s, [] { GameSvrMgrCommand::Inst().InitGameSvrMgr(); });
}
