/*
 * Feeds notices of the broadcast server through a fake gateway into the live services and checks
 * what comes of them: the model of a room, the requests sent, the pages opened. The first tests
 * build numbered operations, push them singly or answer with a whole list, and then count moves
 * and requests on a RoomFollower. Later ones let the player's own game begin at different moments
 * of a request and check that it keeps the other page away, or have a controller put results into
 * words. Services are started before each test and dropped after it.
 */
#include "live/sync/room_follower.h"

#include <gtest/gtest.h>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "game/messages/game_clocks.pb.h"
#include "game/messages/game_result.pb.h"
#include "game/room/heartbeat_manager.h"
#include "live/broadcast/broadcast_command.h"
#include "live/broadcast/live_events.h"
#include "live/broadcast/live_info_mgr.h"
#include "live/live_services.h"
#include "live/messages/broadcast_svr.pb.h"
#include "live/record_chess/live_commands.h"
#include "live/record_chess/live_net_events.h"
#include "live/sync/live_controller_base.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {

using proto::broadcast::Operation;
namespace svr = proto::broadcast_svr;

// gateway_ is a member, so it exists before SetUp starts the services and goes after TearDown has
// dropped them. Followers are locals of a test body and go earlier still, while the services are
// running.
class Following : public testing::Test {
 protected:
  void SetUp() override { StartLiveServices(); }
  void TearDown() override { Services::DropAll(); }

  static proto::game::RoomKey Key(int room = 5) {
    proto::game::RoomKey key;
    key.set_room_id(room);
    return key;
  }
  // The partial form of serializing leaves out the check for required fields, so a test may fill
  // in just what it is about. Nothing ties `type` to the message given: the caller has to match
  // them.
  static Operation Op(int seq, int type, const google::protobuf::MessageLite& notice) {
    Operation operation;
    *operation.mutable_room_key() = Key();
    operation.set_seq(seq);
    operation.set_op_type(type);
    operation.set_data(notice.SerializePartialAsString());
    return operation;
  }
  // Player 1 is black; with a handicap, two stones stand on the first line.
  static Operation Start(int seq, int handicap = 0) {
    proto::game::StartSetPieceNotify start;
    proto::game::GameRule& rule = *start.mutable_rule();
    // RoomFollower::GetRule throws when a value is missing, so the rule's numbers are filled in
    // even where no test looks at them.
    for (const auto set : {&proto::game::GameRule::set_playing_type, &proto::game::GameRule::set_chess_rule,
                           &proto::game::GameRule::set_komi, &proto::game::GameRule::set_jushi_time,
                           &proto::game::GameRule::set_dumiao_time, &proto::game::GameRule::set_dumiao_num})
      (rule.*set)(1);
    rule.set_boardsize(9);
    rule.set_handicap(handicap);
    rule.set_allow_judge_situation(true);
    rule.set_allow_retract(true);
    rule.set_allow_draw(true);
    for (const int color : {1, 2}) {
      start.add_game_users()->set_uid(color);
      start.mutable_game_users(color - 1)->set_stone_color(color);
    }
    // y is left unset and reads as 0. With a handicap of 2 the stones stand at (0, 0) and (1, 0),
    // out of the way of Move, which plays on y = 4.
    for (int x = 0; x < handicap; ++x) {
      proto::game::StoneMove* stone = start.add_stone_moves();
      stone->set_flag(proto::game::E_HANDICAP);
      stone->set_x(x);
      stone->set_color(static_cast<proto::game::StoneColor>(1));
    }
    return Op(seq, proto::game::GC_START_SET_PIECE_NOTIFY, start);
  }
  // `x` picks the point and the colour at once: an even x is played with colour 1, an odd one with
  // colour 2, so x = 0, 1, 2 gives an alternating game. The last x on this board is 8.
  static Operation Move(int seq, int x) {
    proto::game::SetPieceNotify move;
    move.set_x(x);
    move.set_y(4);
    move.set_color(static_cast<proto::game::StoneColor>(x % 2 + 1));
    return Op(seq, proto::game::GC_SET_PIECE_NOTIFY, move);
  }

  void Push(const Operation& operation) {
    svr::OperationNotify notify;
    *notify.mutable_opt() = operation;
    gateway_.Reply(ConstCfg::BROADCAST_SVR, svr::OPERATION_NOTIFY, notify);
  }
  void Answer(const std::vector<Operation>& list, bool isLate = false) {
    svr::GetRoomInfoResponse reply;
    reply.set_result(0);
    *reply.mutable_room_detail()->mutable_room_key() = Key();
    reply.mutable_room_detail()->mutable_op_list()->mutable_opt_list()->Add(list.begin(), list.end());
    isLate ? gateway_.ReplyLate(ConstCfg::BROADCAST_SVR, svr::GET_ROOM_INFO, reply)
           : gateway_.Reply(ConstCfg::BROADCAST_SVR, svr::GET_ROOM_INFO, reply);
  }
  int Requests() const { return gateway_.Count(svr::GET_ROOM_INFO); }

  FakeGateway gateway_;
};

TEST_F(Following, WhateverBreaksTheStreamCostsOneRequest) {
  Operation noMessage = Move(3, 1);
  noMessage.set_data("\xff\xff\xff");
  // Operations 1 and 2 are applied before each case, so 3 is due. The first case skips it, the
  // second brings it twice, the third plays beyond the last x, the fourth plays on the point that
  // move 2 has taken, and the last has bytes that can't be parsed. What comes after the break
  // arrives while the list is awaited and must not cost a second request.
  const std::pair<const char*, std::vector<Operation>> cases[] = {
      {"lost", {Move(4, 2), Move(5, 3)}},          {"doubled", {Move(3, 1), Move(3, 1), Move(4, 2)}},
      {"off the board", {Move(3, 9), Move(4, 2)}}, {"on a stone", {Move(3, 0)}},
      {"unreadable", {noMessage, noMessage}},
  };
  for (const auto& [name, pushed] : cases) {
    SCOPED_TRACE(name);
    RoomFollower follower(Key(), RoomFollower::Reader::Watcher, nullptr);
    follower.ExtractAllOperationList({Start(1), Move(2, 0)});
    gateway_.sent.clear();
    for (const Operation& operation : pushed) Push(operation);
    Answer({Start(1), Move(2, 0), Move(3, 1), Move(4, 2), Move(5, 3)});
    // An unknown type must still use up its number: if 6 were not counted, 7 would look like a gap
    // and cost another request. The 5 moves expected below are operations 2, 3, 4, 5 and 7.
    Push(Op(6, 606, Key()));  // of a kind that nobody knows
    Push(Move(7, 4));
    EXPECT_EQ(Requests(), 1);
    EXPECT_FALSE(follower.IsWaiting());
    EXPECT_EQ(follower.Room()->GetMainTotalRound(), 5);
  }
}

TEST_F(Following, AListThatIsLongOnItsWayCostsNoMove) {
  RoomFollower follower(Key(), RoomFollower::Reader::Watcher, nullptr);
  const auto answerLate = [this](const std::vector<Operation>& list) { Answer(list, true); };
  follower.AskForAll();
  // Both come while the list is awaited and are held back. The list reaches to 3, so only 4 is
  // added to it: moves 2, 3 and 4 make the 3 expected.
  Push(Move(3, 1));
  Push(Move(4, 2));
  answerLate({Start(1), Move(2, 0), Move(3, 1)});
  EXPECT_EQ(follower.Room()->GetMainTotalRound(), 3);
  // This list ends at 2 while the model stands at 4; taking it would set the room back to one
  // move.
  answerLate({Start(1), Move(2, 0)});  // to an earlier request
  EXPECT_EQ(follower.Room()->GetMainTotalRound(), 3);
  EXPECT_EQ(Requests(), 1);
  Msgs::Inst().Fire(eEventType::OnFGWChannelConnected);
  EXPECT_EQ(Requests(), 2) << "moves may be missing, and the clocks have run on";
  // Held back again, as the second request is still open. The closing ends the wait, and the move
  // is then applied to the model as it was.
  Push(Move(5, 3));
  Msgs::Inst().Fire(RoomEvent(LiveMsgID::CLOSE_NOTIFY, Key()));
  EXPECT_EQ(follower.Room()->GetMainTotalRound(), 4) << "no list will come any more";
}

TEST_F(Following, TheClocksStandFromAPauseToTheResumption) {
  RoomFollower follower(Key(), RoomFollower::Reader::Watcher, nullptr);
  proto::game::GamePauseNotify pause;
  pause.add_countdowns()->set_uid(2);
  pause.mutable_countdowns(0)->set_remaining_jushi_time(7);
  follower.ExtractAllOperationList({Start(1), Op(2, proto::game::GC_GAME_PAUSE_NOTIFY, pause)});
  const GameTimeData& clocks = follower.Room()->GetGameTime();
  EXPECT_EQ(clocks.GetCurLeftTime(2), 7);
  EXPECT_FALSE(clocks.IsTimerActiver()) << "also for who comes in meanwhile";
  // The message is empty: its type alone has to set the clocks going.
  Push(Op(3, proto::game::GC_GAME_RESUME_NOTIFY, proto::game::GameResumeNotify()));
  EXPECT_TRUE(clocks.IsTimerActiver());
}

TEST_F(Following, SeveralFollowOneRoomAndTheLastOneLeavesIt) {
  const auto follow = [] {
    return std::make_unique<RoomFollower>(Key(), RoomFollower::Reader::Watcher, nullptr);
  };
  std::unique_ptr<RoomFollower> followers[] = {follow(), follow()};
  HeartbeatManager::Inst().AddRoomKey(Key());
  std::vector<Operation> list{Start(1)};
  // Adds the next operation to the stream and to `list` alike, so that a later Answer(list) agrees
  // with what was pushed. The start is operation 1, hence the size before the push is the number
  // of moves after it: with the start alone, operation 2 is pushed at x = 1 and 1 is returned.
  const auto play = [&] {
    const int moves = static_cast<int>(list.size());
    Push(list.emplace_back(Move(moves + 1, moves)));
    return moves;
  };
  Answer(list);
  for (int i = 0; i < 2; ++i) {  // each of them is the first to go once
    const int moves = play();
    for (const auto& follower : followers) EXPECT_EQ(follower->Room()->GetMainTotalRound(), moves);
    // The follower that is left must go on hearing the stream, and the client may neither leave
    // the room nor end its heartbeat.
    followers[i].reset();
    play();
    EXPECT_EQ(followers[1 - i]->Room()->GetMainTotalRound(), moves + 1);
    EXPECT_EQ(gateway_.Count(svr::LEAVE_ROOM), 0);
    EXPECT_EQ(HeartbeatManager::Inst().LiveRoomKeys().size(), 1u);
    followers[i] = follow();
    // The new follower needs the list. The other is in step already, gets it as well and must come
    // out with the same moves.
    Answer(list);
  }
  EXPECT_EQ(Requests(), 0);
  for (auto& follower : followers) follower.reset();
  EXPECT_EQ(gateway_.Count(svr::LEAVE_ROOM), 1);
  EXPECT_TRUE(HeartbeatManager::Inst().LiveRoomKeys().empty());
}

TEST_F(Following, AClosedRoomIsAskedForNoMore) {
  const RoomFollower follower(Key(), RoomFollower::Reader::Watcher, nullptr);
  HeartbeatManager::Inst().AddRoomKey(Key());
  Msgs::Inst().Fire(RoomEvent(LiveMsgID::CLOSE_NOTIFY, Key()));
  EXPECT_TRUE(HeartbeatManager::Inst().LiveRoomKeys().empty());
}

TEST_F(Following, AListWithGapsIsTakenAsItIsAndALostOneAskedForAgain) {
  RoomFollower follower(Key(), RoomFollower::Reader::Watcher, nullptr);
  follower.AskForAll();
  // Eight seconds without an answer must bring exactly one more request; the twenty seconds after
  // the answer would show one that still repeats.
  FrameLoop::Inst().TickSeconds(8);
  EXPECT_EQ(Requests(), 2);
  // The jump from 3 to 7 and the impossible x = 77 are in the whole list itself, so asking again
  // would bring nothing better. The follower goes on from 9, which lets 10 fit; the moves that
  // count are 7, 9 and 10.
  Answer({Start(3), Move(7, 0), Move(8, 77), Move(9, 1)});
  Push(Move(10, 2));
  FrameLoop::Inst().TickSeconds(20);
  EXPECT_EQ(Requests(), 2);
  EXPECT_EQ(follower.Room()->GetMainTotalRound(), 3);
}

TEST_F(Following, HandicapStonesAreNoMovesAndHeadsFollowTheirPlayers) {
  // The list of rooms has player 1 as white, the start has him as black, and operation 2 makes him
  // white again. His avatar must be found by uid and not by seat. The start brings no avatar, so
  // the moderator sees 0.
  auto& listed = LiveInfoMgr::Inst().GetLiveInfo(Key()).whitePlayer.emplace();  // before they changed colours
  listed.set_uid(1);
  listed.set_avatar(7);
  for (const auto reader : {RoomFollower::Reader::Moderator, RoomFollower::Reader::Watcher}) {
    RoomFollower follower(Key(), reader, nullptr);
    follower.ExtractAllOperationList(
        {Start(1, 2), Op(2, proto::game::GC_EXCHANGE_BLACK_WHITE_NOTIFY, Key())});
    LiveRoom& room = *follower.Room();
    EXPECT_EQ(room.GetMainTotalRound(), 0);
    EXPECT_EQ(room.GetBoardPiecesStr().count('1'), 4) << "the rule's two, and the two that were sent";
    EXPECT_TRUE(room.GetBoardPiecesStr().startsWith("11"));
    EXPECT_EQ(room.GetChessData().currStone(), StoneColor::SC_WHITE);
    EXPECT_EQ(room.Game().GetWhitePlayer()->uid(), 1);
    EXPECT_EQ(room.Game().GetWhitePlayer()->avatar(), reader == RoomFollower::Reader::Watcher ? 7 : 0);
  }
}

TEST_F(Following, EachRoomIsSpokenToOnItsOwnServer) {
  BroadcastCommand& command = BroadcastCommand::Inst();
  for (const int room : {1, 2}) {
    // Room 1 is set to server 11 and then room 2 to server 12. The heartbeat of room 1 must still
    // go to 11, not to the target set last.
    command.SetBroadcastSvrTagert(ConstCfg::BROADCAST_SVR, 10 + room);
    command.EnterBroadcastRequest(Key(room));
  }
  command.HeartBeatRequest(0, Key(1));
  EXPECT_EQ(gateway_.sent.back().serverId, 11);
}

// The player's own game, as far as other pages ask about it.
class RunningGame : public UIBase {
 public:
  bool NeedTipWhenClose(CloseQuestion&) override { return true; }
};

TEST_F(Following, ARoomThatWasAskedForBeforeOnesGameBeganStaysAway) {
  UIManager& ui = UIManager::Inst();
  ui.RegisterView<UIBase>(UIType::UIGamingLive);
  ui.RegisterView<RunningGame>(UIType::UIGamingNormal);
  // Answers the request sent last by taking over its message id and context, so it has to be
  // called before anything else is sent.
  const auto answer = [this](int serverType, const auto& message) {
    const FakeGateway::Sent asked = gateway_.sent.back();
    FgwNetEvents::Inst().onReceiveFgwMessage({.serverType = serverType,
                                              .messageId = asked.messageId,
                                              .body = NetMessage::EncodeProto(message),
                                              .context = asked.context});
  };
  proto::game::RoomKey key = Key();
  key.set_server_type(1);
  key.set_server_id(1);
  proto::broadcast_svr_mgr::GetBroadCastSvrInfoByShareResponse found;
  found.set_result(0);
  found.add_server_info();
  *found.mutable_room_brief_info()->mutable_room_key() = key;
  svr::EnterRoomResponse entered;
  entered.set_result(0);
  *entered.mutable_room_detail()->mutable_room_key() = key;
  *entered.mutable_room_detail()->mutable_op_list()->add_opt_list() = Start(1);

  enum { DuringLookUp, DuringEntry, Before };
  // `Before` has to come last: its live page is not removed, and the other two cases expect none.
  // A game that begins during the look-up must stop the entry from being sent; one that begins
  // during the entry can't, so the room must be left again when the answer comes.
  for (const int begins : {DuringLookUp, DuringEntry, Before}) {
    SCOPED_TRACE(begins);
    gateway_.sent.clear();
    if (begins == Before) ui.ShowUI(UIType::UIGamingNormal);  // he looks at other games all the same
    BroadcastCommand::Inst().WatchRoom(key);
    if (begins == DuringLookUp) ui.ShowUI(UIType::UIGamingNormal);
    answer(ConstCfg::BROADCAST_SVR_MGR, found);
    EXPECT_EQ(gateway_.Count(svr::ENTER_ROOM), begins != DuringLookUp);
    if (begins == DuringEntry) ui.ShowUI(UIType::UIGamingNormal);
    if (begins != DuringLookUp) answer(ConstCfg::BROADCAST_SVR, entered);
    EXPECT_EQ(gateway_.Count(svr::LEAVE_ROOM), begins == DuringEntry);
    EXPECT_EQ(ui.GetExistUIView(UIType::UIGamingLive, CommonTool::GetRoomKeyString(key)) != nullptr,
              begins == Before);
    EXPECT_EQ(ui.LoadRing()->IsShown(), begins == Before) << "the page itself ends it";
    ui.HideLoadRing();
    ui.RemoveUI(UIType::UIGamingNormal);
  }
}

TEST_F(Following, AGameThatBeginsKeepsOneFromTheRoomOfARecord) {
  using namespace proto::record_chess;
  UIManager& ui = UIManager::Inst();
  ui.RegisterView<UIBase>(UIType::UIGamingRecordBook);
  ui.RegisterView<RunningGame>(UIType::UIGamingNormal);
  int lists = 0;
  Msgs::Inst().Reg(RecordChessMsg::RECORD_CHESS_GET_ROOM, &ui, [&](const Args&) { ++lists; });
  int failures = 0;
  Msgs::Inst().Reg(RecordChessMsg::RECORD_CHESS_CREATE_ROOM, &ui, [&](const Args&) { ++failures; });
  EnterRecordChessRoomResponse entered;
  entered.set_error_code(0);
  // The round with a game goes first because the counters are not reset: they must stay 0 through
  // it and reach 1 in the round without one. The record page opened in that second round is left
  // standing too.
  for (const bool begins : {true, false}) {
    LiveCommands::Inst().CreateLiveRoomEx(1, {});
    if (begins) ui.ShowUI(UIType::UIGamingNormal);
    gateway_.TimeOut(ConstCfg::RECORD_CHESS_SVR, RECORD_CHESS_CREATE_ROOM);
    EXPECT_EQ(failures, !begins) << "its page would look for the room, and enter it";
    ui.RemoveUI(UIType::UIGamingNormal);
    LiveCommands::Inst().GetRoomList(1);
    if (begins) ui.ShowUI(UIType::UIGamingNormal);
    gateway_.Answer(ConstCfg::RECORD_CHESS_SVR, RECORD_CHESS_GET_ROOM, GetRecordChessRoomResponse());
    EXPECT_EQ(lists, !begins) << "it leads into a room, or to the settings of a new one";
    LiveCommands::Inst().EnterRoom(1, Key());
    gateway_.Answer(ConstCfg::RECORD_CHESS_SVR, RECORD_CHESS_ENTER_ROOM, entered);
    EXPECT_EQ(ui.GetExistUIView(UIType::UIGamingRecordBook) != nullptr, !begins);
    ui.RemoveUI(UIType::UIGamingNormal);
  }
}

TEST_F(Following, AMissingCurveLeavesTheQuestionsOfAGameOpen) {
  UIManager::Inst().ShowCommonTipSmall(u"确定要认输吗？"_s);
  gateway_.TimeOut(ConstCfg::PC_BROADCAST_ADAPTOR, proto::broadcast::GET_WINRATE);
  ASSERT_EQ(UIManager::Inst().CommonTips().size(), 1u);
  EXPECT_TRUE(UIManager::Inst().CommonTips()[0]->IsUsing);
  UIManager::Inst().HideAllCommonTip();
}

TEST_F(Following, AControllerTellsItsViewTheResult) {
  UILiveViewControl control(nullptr);
  QString told;
  Msgs::Inst().Reg(RoomEvent(LiveMsgID::CV_SET_LIVE_RESULT, Key()), &control,
                   [&](const Args& args) { told = Arg<LiveResult>(args, 0).des; });
  control.Init(MakeArgs(std::make_shared<const proto::game::RoomKey>(Key())));
  EXPECT_EQ(Requests(), 1);
  // Points come in hundredths, so 750 reads as 7.5, and a win for reason 1 without points is
  // worded as one by resignation. The last two rows differ: reason 20 must send an empty text,
  // while winner 3 must send nothing, so that the value set before the answer remains.
  const struct {
    int winner, reason, points;
    const char* text;
  } cases[] = {{0, 3, 0, "[b]和棋"},  {0, 8, 0, "本局无效"}, {1, 1, 750, "黑胜7.5子"}, {2, 2, 0, "黑超时负"},
               {1, 1, 0, "黑中盘胜"}, {1, 20, 0, ""},        {3, 3, 0, "nothing"}};
  for (const auto& c : cases) {
    proto::game::SetGameResultNotify result;
    result.set_winner(c.winner);
    result.set_reason(c.reason);
    result.set_points(c.points);
    told = "nothing";
    Answer({Start(1), Op(2, proto::game::GC_SET_GAME_RESULT_NOTIFY, result)});
    EXPECT_EQ(told, c.text);
  }
}

}  // namespace
