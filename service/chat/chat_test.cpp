/*
 * Runs the room chat, the private chat and the system notices against one Service on loopback,
 * asked by two connected test players. The fixture is built anew for each test, so rooms, letters
 * and notices begin empty. A test sends requests with Ask and judges the answers, then looks with
 * Next or Has at what was pushed. The expected counts follow from the order of the calls, so steps
 * within a test cannot be swapped freely.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "chat/messages/chat_mgr.pb.h"
#include "chat/messages/privatechat.pb.h"
#include "net/messages/error.pb.h"
#include "service/chat/chat_gate.h"
#include "service/chat/chat_rooms.h"
#include "service/chat/notices.h"
#include "service/test_player.h"

namespace {

class ChatService : public testing::Test {
 protected:
  void SetUp() override { ASSERT_TRUE(service.Listen() && ann.Connect() && bob.Connect()); }
  qint64 Account(const char* name) {
    Player player;
    player.openId = player.name = name;
    return service.players().Add(player).uid;
  }
  int Write(TestPlayer& from, qint64 to, const std::string& text) {
    proto::privatechat::SendChatRequest request;
    request.set_target_uid(to);
    request.set_content(text);
    return from.Ask<proto::privatechat::SendChatResponse>(ConstCfg::SVR_TYPE_PRIVATECHAT, 1001, request)
        .err_code();
  }

  // The order of these members matters: the service stores into the folder and the players connect
  // to the service, so each is built after what it needs and destroyed before it.
  QTemporaryDir folder;
  Service service{ServiceOptions{0, 0, 0, folder.path(), 0}};
  TestPlayer ann{service, Account("ann")}, bob{service, Account("bob")};
};

TEST_F(ChatService, ALineReachesTheRoomUnderItsSendersRealNameOrIsRefused) {
  using namespace proto::chat;
  EnterRoomRequest enter;
  enter.mutable_room_key()->set_room_id(3);
  // The text is pinned before anybody is in the room, so she can only learn it from the answer to
  // her entering.
  ChatRooms::Of(service).Announce(enter.room_key(), AT_TOP, "欢迎");
  EXPECT_EQ(ann.Ask<EnterRoomResponse>(ConstCfg::CHAT_SVR, ENTER_ROOM, enter).top_msg(), "欢迎");
  const auto say = [&](TestPlayer& player, const std::string& text) {
    SendMessageRequest request;
    *request.mutable_room_key() = enter.room_key();
    request.mutable_chat_info()->set_content(text);
    // The request claims another sender, a flag and a picture; the line passed on must carry none
    // of these claims.
    request.mutable_chat_info()->set_sender_uid(bob.uid);
    request.mutable_chat_info()->set_is_gm_visible(true);
    request.mutable_chat_info()->set_avatar_url("http://elsewhere.example/");
    return player.Ask<SendMessageResponse>(ConstCfg::CHAT_SVR, SEND_MESSAGE, request).result();
  };
  EXPECT_EQ(say(bob, "not in it"), proto::error::NEC_CHAT_ROOM_NOT_FOUND);
  EXPECT_NE(say(ann, std::string(ChatGate::kMostBytes + 1, 'x')), 0);
  EXPECT_EQ(say(ann, "你好"), 0);
  const auto line = ann.Next<MessageNotify>(ConstCfg::CHAT_SVR, MESSAGE_NOTIFY).chat_info();
  EXPECT_EQ(line.content(), "你好");
  EXPECT_EQ(line.sender_uid(), ann.uid);
  EXPECT_FALSE(line.is_gm_visible() || !line.avatar_url().empty());
  EXPECT_FALSE(bob.Has(ConstCfg::CHAT_SVR, MESSAGE_NOTIFY));

  // One hook silences both ways of talking, since rooms and letters ask the same gate.
  ChatGate::Of(service).muteOf = [](qint64) { return ChatGate::Mute{99, "广告"}; };
  EXPECT_EQ(say(ann, "再说"), proto::error::NEC_CHAT_MUTED);
  EXPECT_EQ(Write(ann, bob.uid, "再说"), proto::error::NEC_CHAT_MUTED);
}

TEST_F(ChatService, EachSideDeletesOnlyItsOwnConversation) {
  using namespace proto::privatechat;
  constexpr int kServer = ConstCfg::SVR_TYPE_PRIVATECHAT;
  // Neither a letter to oneself nor one to an unknown account is filed.
  EXPECT_NE(Write(ann, ann.uid, "x"), 0);
  EXPECT_NE(Write(ann, 4242, "x"), 0);
  for (const char* text : {"一", "二"}) EXPECT_EQ(Write(ann, bob.uid, text), 0);
  DelChatRequest remove;
  remove.add_other_uid(bob.uid);
  ann.Ask<DelChatResponse>(kServer, MTID_DELCHAT, remove);
  AlreadyReadRequest read;
  read.set_other_uid(ann.uid);
  // His first notification carries the id of the first letter, so marking up to it leaves one of
  // two unread.
  read.set_max_chat_id(bob.Next<ChatNotify>(kServer, MTID_SEND_CHATNOTIFY).chat_info().chat_id());
  bob.Ask<AlreadyReadResponse>(kServer, MTID_ALREADY_READ, read);

  EXPECT_TRUE(
      ann.Ask<GetChatUserResponse>(kServer, MTID_GET_CHATUSER, GetChatUserRequest()).user_info().empty());
  const auto partners = bob.Ask<GetChatUserResponse>(kServer, MTID_GET_CHATUSER, GetChatUserRequest());
  ASSERT_EQ(partners.user_info_size(), 1);
  EXPECT_EQ(partners.user_info(0).last_chat().content(), "二");
  EXPECT_EQ(partners.user_info(0).unread_count(), 1);
}

TEST_F(ChatService, TheLatestThirtyNoticesAreKeptFromEverybodyElse) {
  using namespace proto::system_notice;
  constexpr int kServer = ConstCfg::SVR_TYPE_SYSTEM_NOTICE;
  const auto list = [&] {
    return ann.Ask<GetSystemNoticeFlatListResponse>(kServer, MTID_GET_SYSTEM_NOTICE_FLAT_LIST,
                                                    GetSystemNoticeFlatListRequest());
  };
  EXPECT_EQ(list().notice_size(), 1) << "the welcome";
  // With the welcome that makes 32 notices, of which 2 to 31 remain.
  for (int i = 1; i <= 31; ++i) PostNotice(service, ann.uid, NOTICE, QString::number(i));
  DelSystemNoticeRequest remove;
  // Naming her uid does not help him: the deletion goes by the caller, so all 30 stay.
  remove.set_uid(ann.uid);
  remove.add_notice_id(list().notice(0).notice_id());
  bob.Ask<DelSystemNoticeResponse>(kServer, MTID_DEL_SYSTEM_NOTICE, remove);
  ASSERT_EQ(list().notice_size(), 30);
  EXPECT_EQ(list().notice(0).notice_content(), "31");
}

}  // namespace
