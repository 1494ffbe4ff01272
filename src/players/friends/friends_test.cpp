/*
 * Drives the friend and user info services through a FakeGateway. A test sends a command, picks
 * the request out of gateway_.sent and feeds an answer to the handlers that StartPlayersServices
 * has registered. SetUp signs in player 7, whose uid is that of Self in these tests, and shown_
 * counts the ShowFriendList events.
 */
#include <gtest/gtest.h>

#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "players/friends/friend_data_manager.h"
#include "players/friends/friend_svr.h"
#include "players/players_services.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

namespace {

class Friends : public testing::Test {
 protected:
  void SetUp() override {
    UserInfoData::Inst();
    Session::Inst().SignIn(7, {}, "sign");
    StartPlayersServices();
    Msgs::Inst().Reg("ShowFriendList", &owner_, [this](const Args&) { ++shown_; });
  }
  void TearDown() override { Services::DropAll(); }

  // Players 1 to `count`; every hundredth is in a game.
  static void AnswerList(FakeGateway::Sent request, int count) {
    // The request is taken by value: handling the answer can append to gateway_.sent, which may
    // move its elements.
    proto::friends::FetchFollowUidListStateResponse list;
    for (int uid = 1; uid <= count; ++uid) {
      list.add_follow()->set_uid(uid);
      list.mutable_follow(uid - 1)->set_state(uid % 100 == 0 ? proto::friends::INGAME
                                                             : proto::friends::OFFLINE);
    }
    // The context of the request goes back with the answer, since Process learns from it what the
    // list was asked for.
    FgwNetEvents::Inst().onReceiveFgwMessage(
        {0, request.serverType, request.messageId, 0, NetMessage::EncodeProto(list), request.context});
  }
  // Player 5 is a professional, 6 a world champion, 9 the strongest of the rest.
  void AnswerRecords(FakeGateway::Sent sent) {
    const auto request =
        NetMessage::DecodeProto<proto::userinfo::FetchUserBaseInfoListByUidRequest>(sent.body);
    proto::userinfo::FetchUserBaseInfoListByUidResponse reply;
    reply.set_result(0);
    // The index is repeated so that the store can tell which piece of the fetch has been answered.
    reply.set_idx(request->idx());
    for (const qint64 uid : request->uid()) {
      auto* record = reply.add_simple_info();
      record->mutable_base_info()->set_uid(uid);
      record->mutable_base_info()->set_occupation(uid == 5 ? 1 : uid == 6 ? 2 : 0);
      record->set_grade(uid == 9 ? 20 : 0);
    }
    gateway_.Reply(sent.serverType, sent.messageId, reply);
  }

  FakeGateway gateway_;
  QObject owner_;
  int shown_ = 0;
};

TEST_F(Friends, ALongListIsShownOnceWhateverTheOrderOfItsPieces) {
  FriendReqCommand::Inst().FetchFollowStateList(FollowStateReqType::ConcernList);
  // With 100 players in one request, 250 make three pieces of 100, 100 and 50; with the request
  // for the list itself, four are sent.
  AnswerList(gateway_.sent[0], 250);
  ASSERT_EQ(gateway_.sent.size(), 4u);
  // Three answers arrive, but piece 1 comes twice. A mere count of replies would take the fetch
  // for complete here.
  for (const int piece : {3, 1, 1}) AnswerRecords(gateway_.sent[piece]);
  EXPECT_EQ(shown_, 0);
  AnswerRecords(gateway_.sent[2]);
  EXPECT_EQ(shown_, 1);

  const auto& records = FriendDataManager::Inst().FriendInfoList();
  ASSERT_EQ(records.size(), 250u);
  std::vector<qint64> first;
  for (int i = 0; i < 7; ++i) first.push_back(records[i].base_info().uid());
  // Players 100 and 200 lead because they are in a game. Among the rest, 6 comes before 5 by
  // certification, then 9 by grade.
  EXPECT_EQ(first, (std::vector<qint64>{100, 200, 6, 5, 9, 1, 2}));

  AnswerList(gateway_.sent[0], 250);
  EXPECT_EQ(gateway_.sent.size(), 4u) << "the same list again";
  Session::Inst().LogOut();
  // The reference was taken before the logout, so this looks at the very list that the store held.
  EXPECT_TRUE(records.empty());
}

TEST_F(Friends, TwoScreensThatAskAtOnceBothGetTheirAnswer) {
  int roomLists = 0;
  Msgs::Inst().Reg("MTID_FETCH_FOLLOW_LIST", &owner_, [&](const Args&) { ++roomLists; });
  // An answer with no players equals the empty list in the store, and would be skipped without
  // this flag.
  FriendDataManager::Inst().IsForceReq = true;
  FriendReqCommand::Inst().FetchFollowStateList(FollowStateReqType::ConcernList);
  FriendReqCommand::Inst().FetchFollowStateList(FollowStateReqType::ConcernRoomList);
  for (const int request : {0, 1}) AnswerList(gateway_.sent[request], 0);
  EXPECT_EQ(shown_, 1);
  EXPECT_EQ(roomLists, 1);
}

TEST_F(Friends, WithoutAnAnswerTheListTellsWhetherSomebodyIsFollowed) {
  using namespace proto::friends;
  int followed = 0;
  Msgs::Inst().Reg("MTID_SC_ADD_FRIEND", &owner_, [&](const Args&) { ++followed; });
  FriendReqCommand::Inst().AddFollow(5);
  // The first look at the list gets lost too, with a link that is made anew.
  for (const int id : {MTID_ADD_FOLLOW, MTID_FETCH_FOLLOW_LIST}) {
    // The add runs out of time at first, then the look that it led to. That first look may wait at
    // most 12 seconds; the second starts 5 seconds later under the same deadline and has about 7
    // at most.
    gateway_.Answer(ConstCfg::SVR_TYPE_FRIEND_SVR, id, AddFollowResponse(), FgwNetEvents::OverTime);
    FrameLoop::Inst().TickSeconds(5);
  }
  ASSERT_EQ(gateway_.Count(MTID_FETCH_FOLLOW_LIST), 2);
  EXPECT_LT(gateway_.sent[2].timeOut, gateway_.sent[1].timeOut) << "it would never be told to have failed";
  EXPECT_FALSE(UIManager::Inst().LoadRing()->IsShown()) << "a game may be going on";
  EXPECT_EQ(followed, 0);
  // Players 1 to 5 are listed, so 5 is followed and the add counts as made.
  AnswerList(gateway_.sent.back(), 5);
  EXPECT_EQ(followed, 1);
}

TEST_F(Friends, NothingAboutAnotherPlayerReachesTheOwnRecord) {
  UserInfoData& players = UserInfoData::Inst();
  players.Another = players.Self;  // as after a look at the own profile
  // The uid is left unset and reads as 0, which is not 7, so the notice must be dropped.
  proto::userinfo::UserInfoUpdateNotify notify;
  notify.set_money(5);
  gateway_.Reply(ConstCfg::USERINFO_SVR, proto::userinfo::MTID_SC_USER_INFO_UPDATE_NOTIFY, notify);
  proto::userinfo::FetchUserInfoByUidResponse profile;
  profile.set_result(0);
  // The profile of player 8 has to give Another a record of its own, as it still shares that of
  // Self.
  profile.mutable_base_info()->set_uid(8);
  profile.mutable_game_info()->set_money(6);
  gateway_.Reply(ConstCfg::USERINFO_SVR, proto::userinfo::MTID_CS_FETCH_USERINFO_BY_UID, profile);
  EXPECT_EQ(players.Self->uid, 7u);
  EXPECT_EQ(players.Self->money, 0);
  EXPECT_EQ(players.Another->money, 6);

  notify.set_uid(7);
  gateway_.Reply(ConstCfg::USERINFO_SVR, proto::userinfo::MTID_SC_USER_INFO_UPDATE_NOTIFY, notify);
  EXPECT_EQ(players.Self->money, 5);
}

}  // namespace
