/*
 * Plays the private-chat server through a fake gateway and checks what ShortMessageData holds
 * afterwards. The tests keep the requests that were sent, then answer them late, out of order or
 * not at all. They cover answers for a partner who is no longer current, pages older than a
 * notice, lost answers, the time a deletion holds, and log-out.
 */
#include "chat/private/short_message_data.h"
#include "chat/test_chat.h"
#include "engine/clock.h"
#include "foundation/settings/xml_setting.h"

namespace {

using PrivateChat = ChatTest;
constexpr qint64 kAnn = 7, kBob = 9;

TEST_F(PrivateChat, LateAnswersStayWithThePartnerTheyWereAskedAbout) {
  using namespace proto::privatechat;
  ShortMessageData& store = ShortMessageData::Inst();
  GivePartners({kAnn, kBob});
  store.curChatid = kAnn;
  store.ShowChatlist();
  store.DeletePrivateUser();
  // Takes both requests out, the history at index 0 and the deletion at index 1, so that the
  // counts below start from none.
  const auto asked = std::exchange(gateway->sent, {});
  store.curChatid = kBob;

  GetChatResponse history;
  history.mutable_target_info()->set_uid(kAnn);
  *history.add_chat_info() = Letter(1, kAnn, kSelf, "秘密");
  Answer(asked[0], history);
  SendChatResponse sent;
  *sent.mutable_chat_info() = Letter(200, kSelf, kAnn, "好");
  gateway->Reply(ConstCfg::SVR_TYPE_PRIVATECHAT, MTID_SEND_PRIVATECHAT, sent);
  EXPECT_EQ(store.dicChatPlayers[kAnn].size(), 2u);
  EXPECT_EQ(store.Find(kAnn)->last_chat().content(), "好");
  // Nothing is marked as read, since Bob is current by the time Ann's history comes.
  EXPECT_EQ(gateway->Count(MTID_ALREADY_READ), 0);

  Answer(asked[1], DelChatResponse());
  EXPECT_FALSE(store.Find(kAnn));
  ASSERT_TRUE(store.Find(kBob));
  EXPECT_EQ(store.Find(kBob)->unread_count(), 1);
  // Null rather than empty: Bob's history was never loaded.
  EXPECT_FALSE(store.curPlayerChatlist());
  Session::Inst().LogOut();
}

TEST_F(PrivateChat, AFirstLineOvertakesThePagesThatDoNotHaveItYet) {
  using namespace proto::privatechat;
  ShortMessageData& store = ShortMessageData::Inst();
  User ann;
  ann.uid = kAnn;
  store.SaveNew(ShortMessageData::ChangeType(ann));
  PrivateChatCommand::GetChatUserRequest();
  store.GetShorMessages();
  const auto asked = std::exchange(gateway->sent, {});
  ChatNotify notify;
  notify.mutable_sender_info()->set_uid(kAnn);
  *notify.mutable_chat_info() = Letter(1, kAnn, kSelf, "初次见面");
  // The notice comes before both answers, so they describe a time when message 1 didn't exist.
  // Neither the list without Ann nor her empty history may remove it.
  gateway->Reply(ConstCfg::SVR_TYPE_PRIVATECHAT, MTID_SEND_CHATNOTIFY, notify);
  Answer(asked[0], GetChatUserResponse());
  GetChatResponse history;
  history.mutable_target_info()->set_uid(kAnn);
  Answer(asked[1], history);
  ASSERT_TRUE(store.Find(kAnn));
  EXPECT_EQ(store.Find(kAnn)->last_chat().content(), "初次见面");
  EXPECT_EQ(store.dicChatPlayers[kAnn].size(), 1u);

  // This page is asked for when message 1 is known. An empty answer now means that it is gone,
  // whereas the same answer above did not.
  store.GetShorMessages();
  Answer(FakeGateway::Sent(gateway->sent.back()), history);
  EXPECT_TRUE(store.dicChatPlayers[kAnn].empty()) << "it was deleted on another device";
  GivePartners({});
  EXPECT_FALSE(store.Find(kAnn));
}

TEST_F(PrivateChat, WhatIsReadOrDeletedStaysSoWhenNoAnswerComes) {
  using namespace proto::privatechat;
  ShortMessageData& store = ShortMessageData::Inst();
  store.curChatid = kAnn;
  // Creates an empty loaded history, without which MarkRead returns before it sends anything.
  store.dicChatPlayers[kAnn];
  store.MarkRead(kAnn);
  Lose(FakeGateway::Sent(gateway->sent.back()));
  EXPECT_EQ(gateway->Count(MTID_ALREADY_READ), 2);
  store.DeletePrivateUser();
  Lose(FakeGateway::Sent(gateway->sent.back()));
  EXPECT_EQ(gateway->Count(MTID_DELCHAT), 1) << "something new may have come from him";
  for (const int look : {MTID_GET_CHATUSER, MTID_GET_UNREAD_COUNT}) EXPECT_EQ(gateway->Count(look), 1);
}

TEST_F(PrivateChat, ADeletedPartnerCountsAgainAfterThreeMinutes) {
  ShortMessageData& store = ShortMessageData::Inst();
  qint64 now = 100;
  Clock::Inst().SetNow([&now] { return now * 1000; });
  store.curChatid = kAnn;
  store.DeletePrivateUser();
  EXPECT_EQ(XmlSetting::Inst().deletePrivateList, "0+0|7+100");
  proto::privatechat::GetUnreadCountResponse unread;
  unread.add_unread_list()->set_uid(kAnn);
  unread.mutable_unread_list(0)->set_unread_count(2);
  // The deletion was at second 100. At 280 it is exactly 180 seconds old and still holds, so the
  // total is 0; at 281 it has expired and both unread lines count.
  for (const auto& [time, total] : {std::pair(280, 0), std::pair(281, 2)}) {
    now = time;
    gateway->Reply(ConstCfg::SVR_TYPE_PRIVATECHAT, proto::privatechat::MTID_GET_UNREAD_COUNT, unread);
    EXPECT_EQ(store.TotalPrivateNum, total);
  }
  EXPECT_EQ(XmlSetting::Inst().deletePrivateList, "0+0");
  // The function refers to the local variable now, so it must be gone before the test ends.
  Clock::Inst().SetNow(nullptr);
}

TEST_F(PrivateChat, AConversationFromAProfileIsListedOnceAndGoesWithItsAccount) {
  ShortMessageData& store = ShortMessageData::Inst();
  User bob;
  bob.uid = kBob;
  store.SaveNew(ShortMessageData::ChangeType(bob));
  GivePartners({kAnn});
  // Bob is still unknown to the server, and such partners go before the server's list.
  EXPECT_EQ(store.listChatInfos[0].target_info().uid(), kBob);
  GivePartners({kAnn, kBob});
  EXPECT_EQ(store.listChatInfos.size(), 2u);

  bob.uid = 11;
  store.SaveNew(ShortMessageData::ChangeType(bob));
  store.UpadateMessageList(Letter(200, kAnn, kSelf, "x"), false);
  Session::Inst().LogOut();
  // An empty list from the server would still show a partner who was left in listChatInfos_New.
  GivePartners({});
  EXPECT_TRUE(store.listChatInfos.empty());
  EXPECT_EQ(store.UnreadPartners(), 0);
}

}  // namespace
