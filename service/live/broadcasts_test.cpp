/*
 * Exercises the broadcast server from the watcher's side: test players connect to a running
 * service, enter a room by its key and read the operations that the room sends them. One test
 * drives a room directly and times how long its moves take to reach a crowd. The other lets the
 * replays open their rooms, watches one of them and compares the comments that arrive with the
 * estimates kept in the room.
 */
#include "service/live/broadcasts.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "game/messages/game_comments.pb.h"
#include "live/messages/broadcast_svr.pb.h"
#include "live/messages/broadcast_svr_mgr.pb.h"
#include "service/records/pro_games.h"
#include "service/test_player.h"

namespace {

namespace svr = proto::broadcast_svr;

class BroadcastServer : public testing::Test {
 protected:
  void SetUp() override { ASSERT_TRUE(service_.Listen()); }
  // Returns only after the server has answered the request to enter, so whatever a test adds to
  // the room afterwards is meant for this watcher too. The checks are EXPECT because ASSERT can't
  // be used in a function that returns a value.
  std::unique_ptr<TestPlayer> Watcher(const proto::game::RoomKey& key) {
    auto watcher = std::make_unique<TestPlayer>(service_, service_.players().Add(NewPlayer()).uid);
    EXPECT_TRUE(watcher->Connect());
    svr::EnterRoomRequest enter;
    *enter.mutable_room_key() = key;
    EXPECT_EQ(watcher->Ask<svr::EnterRoomResponse>(ConstCfg::BROADCAST_SVR, svr::ENTER_ROOM, enter).result(),
              0);
    return watcher;
  }
  Player NewPlayer() {
    Player player;
    // The number of players so far becomes the open id, so each added player differs from the last
    // as long as none is removed.
    player.openId = player.name = QString::number(service_.players().All().size());
    return player;
  }

  // The order of these three matters: the service takes its path from the folder and the rooms
  // belong to the service, and destruction runs the other way round.
  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.path()}};
  Broadcasts& rooms_ = Broadcasts::Of(service_);
};

// Also the benchmark: from a move to the last watcher's having it.
TEST_F(BroadcastServer, TwoHundredWatchersHaveEveryMove) {
  Broadcast& room = rooms_.Open({}, proto::broadcast::ROOM_TYPE_NORMAL, {}, {});
  std::vector<std::unique_ptr<TestPlayer>> watchers;
  for (int i = 0; i < 200; ++i) watchers.push_back(Watcher(room.Key()));
  EXPECT_EQ(room.Brief().ob_count(), 200);
  qint64 slowest = 0;
  // Notices are numbered from 1 and the start is the first, so the ten moves carry 2 to 11.
  for (int seq = 2; seq < 12; ++seq) {
    QElapsedTimer timer;
    timer.start();
    room.Add(proto::game::GC_SET_PIECE_NOTIFY, proto::game::SetPieceNotify());
    for (const auto& watcher : watchers)
      ASSERT_EQ(
          watcher->Next<svr::OperationNotify>(ConstCfg::BROADCAST_SVR, svr::OPERATION_NOTIFY).opt().seq(),
          seq);
    slowest = std::max(slowest, timer.elapsed());
  }
  printf("the slowest of ten moves reached 200 watchers in %lld ms\n", slowest);
}

TEST_F(BroadcastServer, OnlyAWatchedReplayGetsEstimates) {
  if (pro_games::All().empty()) GTEST_SKIP() << "the professional games are not installed";
  TestPlayer visitor(service_, service_.players().Add(NewPlayer()).uid);
  ASSERT_TRUE(visitor.Connect());
  // Asking for the list is what opens the replay rooms, so this has to come before Listed() is
  // used.
  proto::broadcast_svr_mgr::GetHomeRoomListRequest request;
  request.set_count(50);
  const auto list = visitor.Ask<proto::broadcast_svr_mgr::GetHomeRoomListResponse>(
      ConstCfg::BROADCAST_SVR_MGR, proto::broadcast_svr_mgr::GET_HOME_ROOM_LIST, request);
  ASSERT_GE(list.fetch_room_result().sort_rooms_size(), 2);
  // The room with the fewest stones leaves the engine the least to catch up with.
  const Broadcast* watched = std::ranges::min(rooms_.Listed(), {}, &Broadcast::Stones);
  const auto watcher = Watcher(watched->Key());
  // A replay begins with one blank entry for the empty board, so only a second one shows that the
  // engine has answered.
  const auto isEstimated = [](const Broadcast* room) { return room->estimates.size() > 1; };
  EXPECT_TRUE(TestPlayer::Until([&] { return isEstimated(watched); }, 120000));
  for (const Broadcast* room : rooms_.Listed()) EXPECT_EQ(isEstimated(room), room == watched);

  // The commentary quotes the curve, and finds no fault with an opening.
  for (int stone = 1; stone < std::ssize(watched->estimates); ++stone) {
    proto::broadcast::Operation operation;
    // The replay plays on meanwhile, so moves may stand between the comments and are read past.
    do operation = watcher->Next<svr::OperationNotify>(ConstCfg::BROADCAST_SVR, svr::OPERATION_NOTIFY).opt();
    while (operation.op_type() == proto::game::GC_SET_PIECE_NOTIFY);
    const auto comment =
        NetMessage::DecodeProto<proto::game::AddCommentNotify>(QByteArray::fromStdString(operation.data()));
    ASSERT_TRUE(comment);
    EXPECT_EQ(comment->round(), stone);
    const QString words = QString::fromStdString(comment->comment());
    // blackRate counts in 1/10000: 4737 gives 47.37 and is expected as 47%.
    EXPECT_TRUE(words.endsWith(u"黑棋胜率%1%。"_qs.arg(qRound(watched->estimates[stone].blackRate / 100.0))));
    EXPECT_FALSE(stone <= 30 && words.contains(u"差了"_qs)) << words.toStdString();
  }
}

}  // namespace
