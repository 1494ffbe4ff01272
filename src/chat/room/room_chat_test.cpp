/*
 * Drives ChatManage without a window: how rooms are joined, kept alive and left, where incoming
 * lines and links end up, and what becomes of advertisements and finished games. The tests call
 * ChatManage directly or play the servers through the fake gateway, then compare the requests sent
 * or the events fired. Joining a room takes two answers in a fixed order: the manager names the
 * room's chat server, then that server confirms the entry. The fixture's helpers give both.
 */
#include "chat/chat_slots.h"
#include "chat/room/check_illigal_word.h"
#include "chat/test_chat.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"

namespace {

class RoomChat : public ChatTest {
 protected:
  // Plays both answers of a join: the manager's, which names the server, then the entry, which
  // that server confirms.
  void GiveServer(const proto::game::RoomKey& room, int server) {
    proto::chat_mgr::GetChatSvrInfoByRoomKeyResponse reply;
    reply.set_result(0);
    *reply.mutable_room_key() = room;
    reply.mutable_svr_info()->set_server_id(server);
    gateway->Reply(ConstCfg::CHAT_SVR_MGR, 100, reply);
    LetIn(room);
  }
  // Confirms the entry alone, for a room whose server the manager has not named.
  void LetIn(const proto::game::RoomKey& room) {
    proto::chat::EnterRoomResponse entered;
    entered.set_result(0);
    *entered.mutable_room_key() = room;
    gateway->Reply(ConstCfg::CHAT_SVR, proto::chat::ENTER_ROOM, entered);
  }
  // What was sent since the last call: "M100" to the manager, "7:103" to chat server 7.
  QString Requests() {
    QStringList requests;
    for (const auto& sent : std::exchange(gateway->sent, {}))
      if (sent.serverType == ConstCfg::CHAT_SVR_MGR || sent.serverType == ConstCfg::CHAT_SVR)
        requests += (sent.serverType == ConstCfg::CHAT_SVR_MGR ? QString("M")
                                                               : QString::number(sent.serverId) + ':') +
                    QString::number(sent.messageId);
    return requests.join(' ');
  }
};

TEST_F(RoomChat, JoinsBeatsAndFollowsAServerThatMoves) {
  ChatManage& chat = ChatManage::Inst();
  // Each room is answered before the next one logs in, so the expected requests alternate between
  // manager and server 7.
  for (const int room : {1, 2}) chat.LoginNewChat(Room(room)), GiveServer(Room(room), 7);
  chat.HeartBeat();
  // Both rooms live on server 7, so a single heartbeat, 7:103, serves them.
  EXPECT_EQ(Requests(), "M100 7:100 M100 7:100 7:103");

  // Logging in to a room that was already entered leaves it first, hence 7:101 before the new
  // question to the manager.
  chat.LoginNewChat(Room(1));
  GiveServer(Room(1), 7);
  EXPECT_EQ(Requests(), "7:101 M100 7:100");

  // A heartbeat without an answer makes both rooms ask the manager again, and from then on server
  // 8 gets the entries and the beat.
  gateway->TimeOut(ConstCfg::CHAT_SVR, 103);
  for (const int room : {1, 2}) GiveServer(Room(room), 8);
  chat.HeartBeat();
  EXPECT_EQ(Requests(), "M100 M100 8:100 8:100 8:103");

  chat.LoginNewChat(Room(3));
  chat.LogoutNewChat(Room(3));
  GiveServer(Room(3), 9);
  // The leave request goes to server 0 because no server was known yet.
  EXPECT_EQ(Requests(), "M100 0:101") << "a room that was left before the answer isn't entered";

  Msgs::Inst().Fire(eEventType::OnFGWChannelConnected);
  EXPECT_EQ(Requests(), "M100 M100");
  GiveServer(Room(1), 8);
  chat.HeartBeat();
  EXPECT_EQ(Requests(), "8:100 8:103 M100") << "the way into the other room is asked for until it is known";
  Session::Inst().LogOut();
  chat.HeartBeat();
  EXPECT_EQ(Requests(), "");
}

// The line is written before the manager has answered, so entry and line go out with server 0. The
// confirmed entry doesn't end the search: the next heartbeat still asks the manager.
TEST_F(RoomChat, AfterALineItsServerIsStillLookedFor) {
  ChatManage& chat = ChatManage::Inst();
  chat.LoginNewChat(Room(1));
  chat.SendChatInfo("大家好", Room(1));
  LetIn(Room(1));
  EXPECT_EQ(Requests(), "M100 0:100 0:104");
  chat.HeartBeat();
  EXPECT_EQ(Requests(), "M100");
}

TEST_F(RoomChat, LinesFindTheirChat) {
  QObject listener;
  QString heard;
  Msgs::Inst().Reg(ChatItemMsg::ADD_CHAT_to_List, &listener,
                   [&](const Args& args) { heard += Arg<bool>(args, 1) ? "everywhere " : "room "; });
  Msgs::Inst().Reg(ChatItemMsg::ADD_LOBBY_CHAT_to_List, &listener, [&](const Args&) { heard += "lobby "; });
  // Without its create time the lobby's key matches no chat, so its line is announced nowhere.
  auto halfAKey = ChatManage::LobbyKey();
  halfAKey.clear_create_time();
  auto withoutGrade = Line(Room(1), 9, "x");
  withoutGrade.mutable_chat_info()->clear_user_grade();
  const std::pair<std::function<void()>, const char*> cases[] = {
      {[&] { Push(Line(Room(1), 9, "x")); }, "room "},
      {[&] { Push(Line(ChatManage::LobbyKey(), 9, "x")); }, "lobby "},
      {[&] { Push(Line(halfAKey, 9, "x")); }, ""},
      {[&] { Push(withoutGrade); }, ""},
      {[&] { Announce(Room(1), proto::chat::AT_WARNING, "x"); }, "room "},
      {[&] { Announce({}, proto::chat::AT_BROADCAST, "x"); }, "everywhere lobby "},
      {[&] { Announce({}, proto::chat::AT_POP_UP, "维护"); }, ""},
  };
  for (const auto& [happen, expected] : cases) {
    heard.clear();
    happen();
    EXPECT_EQ(heard, expected);
  }
  EXPECT_EQ(TakeTip(), "维护");
}

// A room link needs four numbers, which come back joined by underscores; with three it is plain
// text, as is an unknown scheme.
TEST_F(RoomChat, OnlyWellFormedLinksLeadSomewhere) {
  const struct {
    const char* text;
    ChatAnnounceType kind;
    const char* target;
  } cases[] = {{"<link=\"news:123\">看</link>", ChatAnnounceType::News, "123"},
               {"<link=\"https://a.example:8/x\">", ChatAnnounceType::Link, "https://a.example:8/x"},
               {"<link=\"room://31000:1:7:99\">", ChatAnnounceType::Room, "31000_1_7_99"},
               {"<link=\"room:1:2:3\">", ChatAnnounceType::Text, ""},
               {"<link=\"file:///etc/passwd\">", ChatAnnounceType::Text, ""},
               {"<link=>", ChatAnnounceType::Text, ""},
               {"\"news:1\"", ChatAnnounceType::Text, ""}};
  for (const auto& c : cases) {
    QString target;
    EXPECT_EQ(ChatManage::GetChatMsgAT(c.text, target), c.kind) << c.text;
    EXPECT_EQ(target, c.target);
  }
  // The second target has a letter in place of the room id and must not reach watchRoom.
  std::vector<int> watched;
  ChatSlots::Inst().watchRoom = [&](const auto& room) { watched.push_back(room.room_id()); };
  for (const char* target : {"31000_1_7_99", "31000_1_x_99"})
    Msgs::Inst().Fire(ChatManage::kLinkClicked, MakeArgs(ChatAnnounceType::Room, target));
  EXPECT_EQ(watched, std::vector{7});
}

TEST_F(RoomChat, AnAdvertisementIsReportedOnceAndStillSent) {
  QStringList complaints;
  ChatSlots::Inst().complainOfAdvertisement = [&](const QString& text) { complaints += text; };
  CheckIlligalWord::Inst().jsonObjects = QStringList{"ad"};
  for (const char* text : {"an ad", "hello"}) ChatManage::Inst().SendChatInfo(text, Room(1));
  EXPECT_EQ(complaints, QStringList{"an ad"});
  EXPECT_EQ(gateway->Count(proto::chat::SEND_MESSAGE), 2);
}

// Of 35 lines the last 20 are kept, indexes 15 to 34. Asking for another room takes nothing away,
// while the first successful call empties the record.
TEST_F(RoomChat, AFinishedGameHandsOverItsLastTwentyLinesOnce) {
  ChatManage& chat = ChatManage::Inst();
  ChatLines lines;
  for (int i = 0; i < 35; ++i) lines.push_back(chat.GetSystemChatInfoByRoomKey(Room(1), QString::number(i)));
  chat.AddGameToLiveChatRecord(Room(1), lines);
  EXPECT_TRUE(chat.GetRecordChatInfo(Room(2)).empty());
  EXPECT_EQ(chat.GetRecordChatInfo(Room(1)), ChatLines(lines.begin() + 15, lines.end()));
  EXPECT_TRUE(chat.GetRecordChatInfo(Room(1)).empty());
}

}  // namespace
