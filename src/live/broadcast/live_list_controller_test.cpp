/*
 * Runs the fetch of followed players' rooms against a fake gateway, from the list of uids to the
 * ranked result. The answers are chosen so that each room's place shows one rule of the ranking or
 * the filter. The last batch times out, which must not lose the rooms of the first two.
 */
#include "live/broadcast/live_list_controller.h"

#include <gtest/gtest.h>

#include "foundation/msgs.h"
#include "live/live_services.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "players/messages/friends.pb.h"
#include "state/user_info_data.h"

TEST(LiveList, TheRoomsOfFollowedPlayersComeInBatchesOfWhichOneFails) {
  using namespace proto::broadcast_svr_mgr;
  struct Listed {
    int room, watchers, state, attestation, grade, uid = 1, server = ConstCfg::GAME_SVR;
  };
  const auto answer = [](FakeGateway& gateway, std::initializer_list<Listed> rooms) {
    GetRoomListByUidResponse reply;
    for (const Listed& listed : rooms) {
      auto* room = reply.add_broad_room_info()->mutable_room_info();
      room->mutable_room_key()->set_room_id(listed.room);
      room->mutable_room_key()->set_server_type(listed.server);
      room->set_ob_count(listed.watchers);
      room->set_state(listed.state);
      auto* player = room->add_game_users();
      player->set_uid(listed.uid);
      player->set_attestation(listed.attestation);
      player->set_grade(listed.grade);
    }
    gateway.Reply(ConstCfg::BROADCAST_SVR_MGR, GET_ROOM_LIST_BY_UID, reply);
  };
  {
    FakeGateway gateway;
    StartLiveServices();
    // Makes room 8 below the user's own, as its player has uid 7.
    UserInfoData::Inst().Self->uid = 7;
    LiveListController lists(nullptr);
    auto followed = std::make_shared<proto::friends::FetchFollowUidListStateResponse>();
    for (int uid = 0; uid < 1200; ++uid) followed->add_follow()->set_uid(uid);
    Msgs::Inst().Fire(
        "MTID_FETCH_FOLLOW_LIST",
        MakeArgs(std::shared_ptr<const proto::friends::FetchFollowUidListStateResponse>(followed)));
    EXPECT_EQ(gateway.Count(GET_ROOM_LIST_BY_UID), 3);

    answer(gateway,
           {{1, 49, 4, 0, 0}, {2, 45, 2, 0, 9}, {3, 45, 2, 0, 20}, {4, 45, 2, 3, 0}, {7, 0, 4, 0, 0}});
    // Room 7 comes a second time and so counts two followed players. Rooms 8 and 9 would rank high
    // with 99 watchers, but one is the user's own and the other is on the record server.
    answer(gateway, {{5, 45, 2, 1, 0},
                     {6, 50, 4, 0, 0},
                     {7, 0, 4, 0, 0},
                     {8, 99, 2, 0, 0, 7},
                     {9, 99, 2, 0, 0, 1, ConstCfg::RECORD_CHESS_SVR}});
    // Two of three batches are answered, so nothing is listed yet.
    EXPECT_TRUE(lists.GetRoomlistByType(LiveListController::kFollowed).empty());
    gateway.TimeOut(ConstCfg::BROADCAST_SVR_MGR, GET_ROOM_LIST_BY_UID);
    std::vector<int> order;
    for (const auto& entry : lists.GetRoomlistByType(LiveListController::kFollowed))
      order.push_back(entry.room_info().room_key().room_id());
    // Room 7 leads with two followed players, then 6 with five tens of watchers against four.
    // Attestation 1 puts 5 before 4, and grade 20 puts 3 before 2.
    EXPECT_EQ(order, (std::vector{7, 6, 5, 4, 3, 2, 1}));
  }
  // The block above has ended, so the controller and the gateway are gone before the services are
  // dropped.
  Services::DropAll();
}
