/*
 * Drives the heartbeat schedule and the member-list messages through a fake gateway, by ticking
 * frames or handing in replies, and checks what was sent or heard. Messages to the servers are
 * counted in the gateway, while broadcast and observer beats go through hooks that write into a
 * list of strings. The expected counts follow from frames divided by interval.
 */
#include "chat/room/chat_manage.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "game/game_hooks.h"
#include "game/room/heartbeat_manager.h"
#include "game/room/member_list_req_command.h"
#include "game/room/member_list_rsp_service.h"
#include "game/test_session.h"
#include "state/game_svr_mgr.h"

using namespace proto::user_list_room;

namespace {

// Leaves server id and create time unset, which a test below relies on.
proto::game::RoomKey Key(int room) {
  proto::game::RoomKey key;
  key.set_server_type(30017);
  key.set_room_id(room);
  return key;
}

class Heartbeats : public SessionTest {
 protected:
  // Ends one frame past a multiple of 3600, so that ticking 3600 frames from there meets each
  // interval's multiples a whole number of times. What was sent on the way is forgotten.
  void SetUp() override {
    SessionTest::SetUp();
    GameHooks& hooks = GameHooks::Inst();
    hooks.beatBroadcast = [this](const auto& key) { others += u"live%1"_s.arg(key.room_id()); };
    hooks.beatObserver = [this](const auto& key) { others += u"seen%1"_s.arg(key.room_id()); };
    while (FrameLoop::Inst().FrameCount() % 3600 != 1) FrameLoop::Inst().Tick();
    Forget();
  }
  void Forget() {
    gateway->sent.clear();
    others.clear();
  }
  QStringList others;
};

TEST_F(Heartbeats, AMinuteWithAndWithoutAGame) {
  for (const int gap : {60, 0}) {  // an unusable gap is the usual one
    GameConfigMgr::Inst().GameSvrHeartBeatGapFrame = gap;
    OurClocks().SetGameState(RoomGameStatus::RGS_READY);
    Forget();
    FrameLoop::Inst().Tick(3600);
    // Without a game only the manager's beat and then the friends' beat go out, in the order in
    // which Update calls them.
    EXPECT_EQ(gateway->Ids(), std::vector<int>({100010, 2100}));

    OurRoom().roomKey = std::make_shared<proto::game::RoomKey>(Key(5));
    GameSvrMgr::Inst().SetGameInfo(31000, 3, 5);
    OurClocks().SetGameState(RoomGameStatus::RGS_PLAY);
    Forget();
    FrameLoop::Inst().Tick(3600);
    // In 3600 frames a gap of 60 gives 60 game beats, the member list at ten gaps gives 3600 / 600
    // = 6, and the observer beat below gives 3600 / 240 = 15.
    EXPECT_EQ(gateway->Count(200), 60);
    EXPECT_EQ(gateway->Count(HEART_BEAT), 6);
    EXPECT_EQ(gateway->Count(100010), 1);
    EXPECT_EQ(others.count("seen5"), 15);
  }
  EXPECT_EQ(gateway->sent[0].serverId, 3);
  EXPECT_EQ(gateway->sent[0].timeOut, 4);
}

TEST_F(Heartbeats, AChatServerGetsOneEveryFiveSeconds) {
  // One entry is enough for the chat to have a server to beat to: 900 / 300 = 3 beats.
  ChatManage::Inst().SvrInfoHeartBeatDict[{}] = 0;
  FrameLoop::Inst().Tick(900);
  EXPECT_EQ(gateway->Count(proto::chat::HEART_BEAT), 3);
}

TEST_F(Heartbeats, WatchedRoomsBeatTogetherAndAtOnceAfterAReconnection) {
  HeartbeatManager& beats = HeartbeatManager::Inst();
  // The second 1 is a duplicate and must not appear in the beats.
  for (const int room : {1, 2, 1}) beats.AddRoomKey(Key(room));
  // No frame is ticked here, so what follows comes from the reconnection alone.
  Msgs::Inst().Fire(eEventType::OnFGWChannelConnected);
  EXPECT_EQ(others, QStringList({"live1", "seen1", "live2", "seen2"}));
  EXPECT_EQ(gateway->Ids(), std::vector<int>({HEART_BEAT, 100010}));
  const auto beat = gateway->Last<HeartBeatRequest>(HEART_BEAT);
  ASSERT_EQ(beat.room_key_size(), 2);
  EXPECT_EQ(beat.room_key(1).room_id(), 2);
  EXPECT_FALSE(beat.room_key(1).has_svr_id());
  // Passes a newly built key, since rooms are matched by the text of the key and not by object.
  beats.RemoveRoomKey(Key(1));
  EXPECT_EQ(beats.LiveRoomKeys().size(), 1u);
}

TEST_F(Heartbeats, EachRoomHearsItsOwnMembers) {
  using Service = MemberListRspService;
  // Listens for room 1 only. The loop below sends the same four messages for rooms 1 and 2, and of
  // these eight just three may be heard: room 1's accepted subscription, its page and its count.
  Heard heard({Service::Key(SUBSCRIBE_ROOM, Key(1)), Service::Key(FETCH_ROOM_LIST, Key(1)),
               Service::Key(ROOM_USER_COUNT_NOTIFY, Key(1))});
  const auto from = [this](int id, const google::protobuf::MessageLite& message) {
    gateway->Reply(ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR, id, message);
  };
  for (const int room : {1, 2}) {
    SubscribeRoomResponse members;
    members.mutable_room_key()->set_svr_type(30017);
    members.mutable_room_key()->set_room_id(room);
    from(SUBSCRIBE_ROOM, members);  // without a result it failed
    members.set_result(0);
    from(SUBSCRIBE_ROOM, members);
    FetchRoomListResponse page;
    *page.mutable_room_key() = members.room_key();
    from(FETCH_ROOM_LIST, page);  // here it did not
    RoomUserCountNotify count;
    *count.mutable_room_key() = members.room_key();
    count.set_total_user_cnt(9);
    from(ROOM_USER_COUNT_NOTIFY, count);
  }
  EXPECT_EQ(heard.Take(), QStringList({"SUBSCRIBE_ROOM_30017_0_1_0", "FETCH_ROOM_LIST_30017_0_1_0",
                                       "ROOM_USER_COUNT_NOTIFY_30017_0_1_0 9"}));
  // A page that times out stays silent, while a failed subscription shows a tip.
  gateway->TimeOut(ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR, FETCH_ROOM_LIST);
  EXPECT_EQ(LastTip(), "");
  gateway->TimeOut(ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR, SUBSCRIBE_ROOM);
  EXPECT_EQ(LastTip(), "成员列表请求错误，请稍后再试~");
}

}  // namespace
