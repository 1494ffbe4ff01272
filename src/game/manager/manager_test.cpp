/*
 * Plays the game-server manager's part: each test feeds messages through a fake gateway and checks
 * what the client does in return. What counts is the requests sent, the events fired, the tip
 * shown and the place stored in GameSvrMgr. The cases cover the login with its lock, repeated
 * logins, the numbers of people per field, entering a room, and invitations with their answers.
 * Much of it turns on order, such as a withdrawal before the room notice or an acceptance before
 * the server's reply.
 */
#include "foundation/config/game_config_mgr.h"
#include "game/game_hooks.h"
#include "game/invitations/invite_data.h"
#include "game/manager/game_svr_mgr_command.h"
#include "game/test_session.h"
#include "net/messages/error.pb.h"
#include "state/game_svr_mgr.h"

using namespace proto::room;

namespace {

class Manager : public SessionTest {
 protected:
  void From(int id, const google::protobuf::MessageLite& message) {
    // Emptied first, so that a test sees just the requests which this one message caused.
    gateway->sent.clear();
    gateway->Reply(ConstCfg::GAME_SVR_MGR, id, message);
  }
  // Hides the tip after reading it, or the next case of a loop would find it again.
  QString TakeTip() {
    const QString tip = LastTip();
    UIManager::Inst().HideAllCommonTip();
    return tip;
  }
};

TEST_F(Manager, TheLoginResumesAGameThatStillRuns) {
  struct Case {
    std::optional<int> result, serverType;
    std::vector<int> sent;  // before the fields' numbers are asked for
    const char* event;
    int versusRoom = 0;
  };
  int versusRoom = 0;
  // Packs both arguments into one number, so a swap would show: room 77 on server 5 gives 7705.
  GameHooks::Inst().enterVersusRoom = [&](int room, int server) { versusRoom = room * 100 + server; };
  Heard heard({"OnQueryGameSvrMgrLock"});
  for (const Case& c :
       {Case{std::nullopt, std::nullopt, {}, "OnQueryGameSvrMgrLock 107004"},
        Case{107004, std::nullopt, {}, "OnQueryGameSvrMgrLock 107004"},
        Case{0, 31000, {501}, "OnQueryGameSvrMgrLock 0"}, Case{0, 20031, {}, "OnQueryGameSvrMgrLock 0", 7705},
        Case{0, 10000, {}, "OnQueryGameSvrMgrLock 0"},
        Case{0, std::nullopt, {}, "OnQueryGameSvrMgrLock 0"}}) {
    // The place outlives a case, so it is cleared; otherwise the 77 of the third case would show
    // up in those after it.
    GameSvrMgr::Inst().SetGameInfo(0, 0, 0);
    versusRoom = 0;
    LoginGameSvrMgrResponse reply;
    reply.set_result(0);
    // A case without a result has no lock in the reply at all, and the event is still expected to
    // carry 107004.
    if (c.result) {
      auto* lock = reply.mutable_lock_response();
      lock->set_result(*c.result);
      if (c.serverType) lock->set_server_type(*c.serverType);
      lock->set_server_id(5);
      lock->set_room_id(77);
    }
    From(RM_LOGIN_GAME_SVR_MGR_REQUEST, reply);
    std::vector<int> sent = c.sent;
    sent.push_back(RM_FETCH_ALL_FIELD_INFO_REQUEST);
    EXPECT_EQ(gateway->Ids(), sent);
    EXPECT_EQ(heard.Take(), QStringList({c.event}));
    EXPECT_EQ(versusRoom, c.versusRoom);
    // The place is stored only where the game server is asked for the game. The versus room goes
    // through its hook and leaves 0 here.
    EXPECT_EQ(GameSvrMgr::Inst().Room_id, c.sent.empty() ? 0 : 77);
    if (!c.sent.empty()) {
      EXPECT_EQ(gateway->sent[0].serverType, 31000);
      EXPECT_EQ(gateway->sent[0].serverId, 5);
    }
  }
}

TEST_F(Manager, AnErrorLogsInAgainButNotInALoop) {
  proto::game::GameRoomOpErrorCode error;
  // The code is unset and reads as 0, so no login follows.
  From(RM_OP_ERROR, error);
  EXPECT_TRUE(gateway->sent.empty());
  error.set_error_code(5);
  // Uses Reply and not From, which would empty the list of sent requests each time. Of the ten
  // errors the first logs in at once, the second puts a login on the clock, and the other eight
  // find it waiting and add nothing.
  for (int i = 0; i < 10; ++i) gateway->Reply(ConstCfg::GAME_SVR_MGR, RM_OP_ERROR, error);
  EXPECT_EQ(gateway->Count(RM_LOGIN_GAME_SVR_MGR_REQUEST), 1);
  // Just over the second that Paced keeps between tries, so the waiting login runs.
  FrameLoop::Inst().TickSeconds(1.1);
  EXPECT_EQ(gateway->Count(RM_LOGIN_GAME_SVR_MGR_REQUEST), 2);
  // The request is compared byte for byte, so another field set at login shows up here.
  EXPECT_EQ(NetMessage::EncodeProto(gateway->Last<LoginGameSvrMgrRequest>(RM_LOGIN_GAME_SVR_MGR_REQUEST)),
            QByteArray("\x10\x01"));
}

TEST_F(Manager, TheFieldsPeopleAreCountedInEveryList) {
  GameConfigMgr& config = GameConfigMgr::Inst();
  // Both lists hold the same two fields, so that field 101 has to be updated twice.
  for (int i = 0; i < 2; ++i) {
    auto group = std::make_shared<PlayTypeItem::SceneTypeInfos>();
    for (const int field : {100, 101}) {
      group->Add(std::make_shared<PlayTypeItem::PlayTypeInfo>());
      group->typeInfos.back()->SceneID = field;
    }
    config.GameChoiceConfigList.push_back(group);
  }
  Heard heard({"NEW_HALL_ALL_FIELD_INFO_NETWORK_RSP", "Update_PlayChoiceScene_List"});
  FetchAllFieldInfoResponse reply;
  reply.add_field_infos()->set_people_num(9);  // of no field
  reply.add_field_infos()->set_field_id(101);
  reply.mutable_field_infos(1)->set_people_num(4);
  From(RM_FETCH_ALL_FIELD_INFO_REQUEST, reply);
  for (const auto& group : config.GameChoiceConfigList) {
    EXPECT_EQ(group->typeInfos[0]->OnlineNum, 0);
    EXPECT_EQ(group->typeInfos[1]->OnlineNum, 4);
  }
  EXPECT_EQ(heard.Take().size(), 2);
  // A failed answer brings 8, but the entry has to stay at 4, while both events are fired as
  // before.
  reply.set_result(3);
  reply.mutable_field_infos(1)->set_people_num(8);
  From(RM_FETCH_ALL_FIELD_INFO_REQUEST, reply);
  EXPECT_EQ(config.GameChoiceConfigList[0]->typeInfos[1]->OnlineNum, 4);
  EXPECT_EQ(heard.Take().size(), 2);
  From(RM_FETCH_ALL_FIELD_INFO_REQUEST, FetchAllFieldInfoResponse());
  EXPECT_TRUE(heard.Take().isEmpty()) << "an answer without a word";
}

TEST_F(Manager, EnteringARoom) {
  Heard heard({"RM_ENTER_ROOM_NOTIFY", "NOTFIY_GAME_START_FAILED"});
  // A notice without a result is dropped before any event.
  From(RM_ENTER_ROOM_NOTIFY, EnterRoomNotify());
  EXPECT_TRUE(heard.Take().isEmpty());
  struct Case {
    int result;
    const char* tip;
  };
  // Success stands last, since it stores room 12 and the failures expect the place to be still 0.
  // The check after the loop also reads the request that this last case sent.
  for (const Case& c :
       {Case{10104, "您或者对手已在PC端登陆,请退出后再在移动端对弈"},
        Case{108002, "正在对局中，无法开始对局匹配 "}, Case{5, "进房错误： 5"}, Case{0, ""}}) {
    EnterRoomNotify notify;
    notify.set_result(c.result);
    notify.set_server_type(31000);
    notify.set_server_id(7);
    notify.set_room_id(12);
    From(RM_ENTER_ROOM_NOTIFY, notify);
    EXPECT_EQ(TakeTip(), c.tip);
    // A failure fires the notice and the failed start, a success the notice alone.
    EXPECT_EQ(heard.Take().size(), c.result ? 2 : 1);
    EXPECT_EQ(GameSvrMgr::Inst().Room_id, c.result ? 0 : 12);
    EXPECT_EQ(gateway->Ids(), c.result ? std::vector<int>() : std::vector<int>{105});
  }
  EXPECT_EQ(gateway->sent[0].serverId, 7);
}

TEST_F(Manager, AGameOpensOnlyWhereItsPlaceIsKnown) {
  EnterRoomNotify notify;
  // Entry succeeds, but no server type is given, so the client logs in again and doesn't get ready
  // on an unknown server.
  notify.set_result(0);
  From(RM_ENTER_ROOM_NOTIFY, notify);
  EXPECT_EQ(gateway->Ids(), std::vector<int>{RM_LOGIN_GAME_SVR_MGR_REQUEST}) << "which brings it again";

  // With no place stored, fetching the game has to ask for the lock first and must not send the
  // request itself.
  GameSvrMgr::Inst().SetGameInfo(0, 0, 0);
  GameSvrCommand::Inst().FetchGameEnvRequset();
  EXPECT_EQ(gateway->Count(RM_QUERY_GAME_LOCK_REQUEST), 1);
  EXPECT_EQ(gateway->Count(proto::game::GC_FETCH_GAME_ENV_REQUEST), 0);
}

TEST_F(Manager, WhoHasLeftTheSearchIsNotCalledToItsGame) {
  GameSvrMgrCommand& command = GameSvrMgrCommand::Inst();
  EnterRoomNotify notify;
  notify.set_result(0);
  notify.set_server_type(31000);
  notify.set_invite_type(proto::game::IT_AUTO);
  command.ReqAutoMatching(100);
  From(RM_ENTER_ROOM_NOTIFY, notify);
  EXPECT_EQ(gateway->Ids(), std::vector<int>{proto::game::GC_READY_REQUEST});
  command.ReqExitMatching();
  // From drops the cancel sent by ReqExitMatching, so the one found below is a second, sent in
  // answer to the notice.
  From(RM_ENTER_ROOM_NOTIFY, notify);
  EXPECT_EQ(gateway->Ids(), std::vector<int>{RM_AUTO_INVITE_CANCEL_REQUEST});
}

TEST_F(Manager, AWithdrawnInvitationLeadsIntoNoGame) {
  InviteData& invitation = InviteData::Inst();
  EnterRoomNotify notify;
  notify.set_result(0);
  notify.set_server_type(31000);
  notify.set_invite_type(proto::game::IT_MANUAL);
  // The ready request is the sign that the client follows the notice into the game.
  const auto isEntered = [&] {
    From(RM_ENTER_ROOM_NOTIFY, notify);
    return gateway->Count(proto::game::GC_READY_REQUEST) == 1;
  };
  invitation.Begin({});
  EXPECT_TRUE(isEntered());
  invitation.Withdraw();
  EXPECT_FALSE(isEntered());
  // The confirmed cancel lifts the bar that the first withdrawal raised.
  From(RM_INVITE_PLAYER_CANCEL_REQUEST, InvitePlayerCancelResponse());
  invitation.Withdraw();  // a race has closed the form, and nobody was invited
  EXPECT_TRUE(isEntered()) << "somebody has followed a link";

  invitation.Begin({});
  // Another player's invitation is accepted while our own is open, so withdrawing ours must not
  // keep us out of his game.
  GameSvrMgrCommand::Inst().GameRuleAnswerRequest(true, 5);
  invitation.Withdraw();
  EXPECT_TRUE(isEntered()) << "another's";

  invitation.Begin({});
  GameSvrMgrCommand::Inst().MakeRuleRequest({}, {});
  // The invitation runs out of time before a session number came. It has to be cancelled without
  // one, and a room notice that still arrives must be ignored.
  gateway->Answer(ConstCfg::GAME_SVR_MGR, RM_INVITE_PLAYER_REQUEST, InvitePlayerResponse(),
                  FgwNetEvents::OverTime);
  EXPECT_EQ(gateway->Count(RM_INVITE_PLAYER_CANCEL_REQUEST), 1);
  EXPECT_FALSE(isEntered()) << "the player was told that it failed";
}

TEST_F(Manager, AnInvitationAndItsAnswers) {
  qint64& session = InviteData::Inst().InviteSession;
  struct Case {
    int result;
    qint64 before, after;
    const char* tip;
  };
  // An accepted invitation replaces the session number by 42, and so does 108125, one already
  // under way. Each refusal keeps the 7 and adds the defeat event; 108001 has no text of its own
  // and shows its number.
  for (const Case& c :
       {Case{0, 1, 42, ""}, Case{108125, 7, 42, ""}, Case{108087, 7, 7, "对方不在线，无法邀请对局"},
        Case{108088, 7, 7, "对方正在对局中，无法接受对局邀请 "},
        Case{108085, 7, 7, "被邀请玩家客户端不支持此对弈规则"},
        Case{108094, 7, 7, "邀请对局失败，非9段用户不能邀请9段用户对局"},
        Case{108090, 7, 7, "正在对局中，无法发送对局邀请"},
        Case{108095, 7, 7, "邀请对局失败，非职业用户不能邀请金银冠用户对局"},
        Case{108001, 7, 7, "无法邀请对局，未知原因：108001"}}) {
    SCOPED_TRACE(c.result);
    Heard heard({"OpenWaiting", "RM_INVITE_DEFEAT"});
    session = c.before;
    InvitePlayerResponse reply;
    reply.set_result(c.result);
    reply.set_session_id(42);
    From(RM_INVITE_PLAYER_REQUEST, reply);
    EXPECT_EQ(session, c.after);
    EXPECT_EQ(TakeTip(), c.tip);
    EXPECT_EQ(heard.Take().join(' '), c.after == 42 ? "OpenWaiting 10" : "OpenWaiting 10 RM_INVITE_DEFEAT");
  }

  Heard heard({"Notify_Invite_Gaming_Or_Watching", "RM_INVITE_PLAYER_NOTIFY", "INVALID_GAME_SHOW_MAIN_PAGE"});
  GameRuleConfirmNotify invitation;
  invitation.set_requester_uid(kMe);
  From(GC_GAME_RULE_CONFIRM_NOTIFY, invitation);
  EXPECT_TRUE(heard.Take().isEmpty()) << "our own";
  invitation.set_requester_uid(kOther);
  From(GC_GAME_RULE_CONFIRM_NOTIFY, invitation);
  EXPECT_EQ(heard.Take().size(), 1);

  InvitePlayerNotify answer;
  answer.set_result(0);
  // The ring is up as it would be while the invitation waits, and the acceptance alone has to take
  // it down.
  InviteData::Inst().Begin({});
  UIManager::Inst().ShowLoadRing(10, [] {});
  From(RM_INVITE_PLAYER_NOTIFY, answer);
  EXPECT_FALSE(UIManager::Inst().LoadRing()->IsShown()) << "he accepted before the server's reply came";
  EXPECT_EQ(LastTip(), "");
  answer.set_result(108081);
  From(RM_INVITE_PLAYER_NOTIFY, answer);
  EXPECT_EQ(LastTip(), "您的对局邀请被拒绝，请稍后再试");
  AnswerTip(true);
  // The main page comes last, after the refusal's tip has been answered.
  EXPECT_EQ(heard.Take(), QStringList({"RM_INVITE_PLAYER_NOTIFY 0", "RM_INVITE_PLAYER_NOTIFY 108081",
                                       "INVALID_GAME_SHOW_MAIN_PAGE"}));
}

TEST_F(Manager, OnlyTheInviterHearsThatNobodyAccepted) {
  // The notices differ in the inviter alone, so the tip can depend on nothing else.
  for (const int inviter : {kOther, kMe}) {
    AutoInviteTimeOutNotify notify;
    notify.set_result(108076);
    notify.set_inviter_uid(inviter);
    From(RM_AUTO_INVITE_TIMEOUT_NOTIFY, notify);
    EXPECT_EQ(TakeTip(), inviter == kMe ? "请求对弈超时，请重新申请对局" : "");
  }
}

}  // namespace
