// Two clients, one of each layout, talk through their screens.
#include <gtest/gtest.h>

#include <QDeadlineTimer>
#include <QTemporaryDir>
#include <QTimer>

#include "service/chat/chat_gate.h"
#include "service/chat/chat_rooms.h"
#include "service/chat/notices.h"
#include "service/game/game_server.h"
#include "service/live/broadcasts.h"
#include "service/records/pro_games.h"
#include "tests/driven_client.h"

namespace {

const QString kLobby = u"UIChatMainPage.LobbyChat."_s, kNames = u"UIChatMainPage.PrivateChat.names."_s,
              kTalk = u"UIChatMainPage.PrivateChat.talk."_s, kRoom = u"UIGamingNormal._GamingChat."_s;

// The parameter decides which of the two clients is the phone: with true it is snow, with false
// moon. The other has the desktop layout.
class Chat : public testing::TestWithParam<bool> {
 protected:
  void SetUp() override {
    StartService();
    // Both are started and signed in before either is waited for, so they get ready side by side.
    for (const auto& [client, account] : {std::pair(&moon_, "moon"), std::pair(&snow_, "snow")}) {
      Start(*client, account);
      (*client)->SignIn(account);
    }
    for (auto* client : {moon_.get(), snow_.get()}) client->Wait("UIMainPage");
  }
  // Can be called again in a test to restart the service on the same folder, which keeps what was
  // stored. The clients hold on to the service they were made with, so they have to quit before
  // that.
  void StartService() {
    // The old service must be gone before the new one opens the folder; the assignment alone would
    // build the new one first.
    service_.reset();
    service_ = std::make_unique<Service>(ServiceOptions{0, 0, 0, folder_.filePath("service"), 0});
    ASSERT_TRUE(service_->Listen());
  }
  bool IsPhone(const std::unique_ptr<DrivenClient>& client) const {
    // Compares the address of the member, not the client in it. So it works while the pointer is
    // still empty, but needs to be given moon_ or snow_ itself.
    return (&client == &snow_) == GetParam();
  }
  // The device names the client's folder. A client started again under the same name finds what it
  // had saved, such as who was signed in.
  void Start(std::unique_ptr<DrivenClient>& client, const QString& device) {
    client = std::make_unique<DrivenClient>(*service_, folder_.filePath(device),
                                            QStringList{"--layout", IsPhone(client) ? "phone" : "desktop"});
  }
  qint64 Uid(const QString& account) { return service_->players().FindByOpenId(account)->uid; }

  static QString Door(const QString& name) { return u"UIMainPage.funcBtns[objectName=%1]"_s.arg(name); }
  // The lobby is entered anew on the page's first tick; what its player says comes back only after that.
  static void OpenLobby(DrivenClient& client) {
    client.PressDoor("BtnChat");
    // Greets until a line comes back, which proves that the lobby has been entered. The number
    // keeps the greetings apart.
    for (int i = 0; i < 50 && client.Get(kLobby + "mLoopListView.count") == u"0"; ++i) {
      client.Say(kLobby, u"大家好%1"_s.arg(i));
      Until([&] { return client.Get(kLobby + "mLoopListView.count") != u"0"; }, 1);
    }
  }
  // Gives the row's index.
  static QString WaitFor(DrivenClient& client, const QString& chat, const QString& text) {
    // Looks at the last row alone: with 3 rows that is index 2. A text followed by another line
    // before it is seen would be missed.
    int last = 0;
    const auto isThere = [&] {
      last = client.Get(chat + "mLoopListView.count").toInt() - 1;
      return last >= 0 && client.Get(chat + u"mLoopListView[%1].text"_s.arg(last)) == text;
    };
    EXPECT_TRUE(Until(isThere, 15)) << text.toStdString();
    return QString::number(last);
  }
  void Play() {
    // Both have to ask before either is waited for, because each is the other's opponent.
    for (auto* client : {moon_.get(), snow_.get()}) client->AskForGame();
    for (auto* client : {moon_.get(), snow_.get()}) client->Wait("UIGamingNormal.visible", "true");
    // Without a first move of each the game would end while they talk.
    for (const int x : {2, 6}) Move(x, 2);
  }
  // Plays for whoever is to move, as the service sees it, so callers needn't know who has which
  // colour.
  void Move(int x, int y) {
    const auto game = GameServer::Of(*service_).RoomOf(Uid("moon"));
    DrivenClient& mover = game->ToMove().uid == Uid("moon") ? *moon_ : *snow_;
    // The sequence tells that the service has taken the move, which the look of the board wouldn't
    // prove.
    const int before = game->Sequence();
    for (int i = 0; i < 20 && game->Sequence() == before; ++i) {  // a tap soon after the last is ignored
      mover.PutStone("UIGamingNormal", x, y);
      Until([&] { return game->Sequence() > before; }, 0.5);
    }
  }

  // Destroyed in reverse order: the clients first, then the service, then the folder they use.
  QTemporaryDir folder_;
  std::unique_ptr<Service> service_;
  std::unique_ptr<DrivenClient> moon_, snow_;
};

TEST_P(Chat, FromTheLobbyToAPrivateMessageThatWaits) {
  // Either number will do, since the other player may not have been counted yet.
  snow_->Wait("UIMainPage.viewList.textWatchCount.text", "[12]");
  OpenLobby(*moon_);
  OpenLobby(*snow_);
  moon_->Say(kLobby, "有人下一盘吗");
  snow_->Ask({"do", kLobby + "mLoopListView", "Press", WaitFor(*snow_, kLobby, "有人下一盘吗"), "name"});
  snow_->Wait("UIUserInfo.textNick.text", "山间明月");
  snow_->Close("UIUserInfo");
  snow_->Say(kLobby, "我明天来");
  const QString line = WaitFor(*moon_, kLobby, "我明天来");
  // With snow away, the message that follows can't be read at once and has to wait in the service.
  snow_->Quit();

  moon_->Ask({"do", kLobby + "mLoopListView", "Press", line, "name"});
  moon_->Wait("UIUserInfo.textNick.text", "听雪");
  moon_->Press("UIUserInfo.btnSendMsg");
  moon_->Say(kTalk, "明晚八点见<sprite=0>");
  // The face is written by its number and comes back as the path of its picture.
  WaitFor(*moon_, kTalk, "明晚八点见<sprite=Faces/0>");
  moon_->Quit();

  // The message has to outlast the service as well, so it can come only from what is stored.
  StartService();
  Start(snow_, "snow");
  // No sign-in here: the client still knows its account from its folder.
  snow_->Wait("UIMainPage");
  snow_->Wait(Door("BtnChat") + ".unread", "1");
  // Another account on the same device must see neither the mark nor the talks of the one before.
  snow_->Ask({"fire", "GAME_LOGOUT"});
  snow_->WaitGone("UIMainPage");
  snow_->SignIn("pine");
  snow_->Wait("UIMainPage.textPlayerName.text", "松下问棋");
  EXPECT_EQ(snow_->Get(Door("BtnChat") + ".redPoint"), "false");
  snow_->PressDoor("BtnChat");
  snow_->Press("UIChatMainPage.switchPage.toggles[1]");
  EXPECT_EQ(snow_->Get(kNames + "loopView.count"), "0");

  snow_->Ask({"fire", "GAME_LOGOUT"});
  snow_->WaitGone("UIMainPage");
  snow_->SignIn("snow");
  snow_->Wait("UIMainPage.textPlayerName.text", "听雪");
  snow_->PressDoor("BtnChat");
  snow_->Wait("UIChatMainPage.redPointPrivate.text", "1");
  snow_->Press("UIChatMainPage.switchPage.toggles[1]");
  snow_->Wait(kNames + "loopView[0].name", "山间明月");
  snow_->PressRow(kNames + "loopView", "name", "山间明月");
  WaitFor(*snow_, kTalk, "明晚八点见<sprite=Faces/0>");
  // Opening the talk counts as reading it, so the mark goes out.
  snow_->Wait("UIChatMainPage.redPointPrivate.visible", "false");

  Start(moon_, "moon");
  moon_->Wait("UIMainPage");
  snow_->Say(kTalk, "好，一言为定");
  // The client has been started but its chat is closed, so the answer shows as unread on the door.
  moon_->Wait(Door("BtnChat") + ".unread", "1");
  WaitFor(*snow_, kTalk, "好，一言为定");

  if (GetParam()) {  // one way round only: the link takes its time to come back
    // The row is put into the store behind the service's back, so nobody is notified of it. It can
    // appear only if the client asks for what it missed once its link is back.
    service_->CutOff(Uid("snow"));
    service_->store().Run(
        "INSERT INTO private_messages (owner, partner, sent, unread, content, time) VALUES (?, ?, 0, 1, ?, "
        "1)",
        {Uid("snow"), Uid("moon"), u"断线时写的"_s});
    WaitFor(*snow_, kTalk, "断线时写的");
  }

  // A phone shows the talk in place of the list, which has to be returned to first.
  if (IsPhone(snow_)) snow_->Press("UIChatMainPage.btnReturn");
  snow_->Ask({"do", kNames + "loopView", "Press", "0", "hold"});
  snow_->PressRow(kNames + "QMenu.items", "name", "删除");
  snow_->Press("tip.buttonCommit");
  snow_->Wait(kNames + "loopView.count", "0");
}

// Both layouts take part in this, and it doesn't matter which is which.
class ChatOfTwo : public Chat {};

TEST_P(ChatOfTwo, InAGame) {
  Play();
  const ChatRooms::RoomKey room = GameServer::Of(*service_).RoomOf(Uid("moon"))->Key();
  const auto bothAreIn = [&] { return ChatRooms::Of(*service_).Members(room).size() == 2; };
  // A line said before both have entered the room could miss one of them.
  ASSERT_TRUE(Until(bothAreIn, 15));
  // Text and face are put into one line, to see that choosing a face keeps what was typed.
  moon_->Type(kRoom + "inputField", "请多指教");
  moon_->Press(kRoom + "btnFace");
  moon_->PressRow(kRoom + "faceView.pool", "name", "大笑");
  moon_->Press(kRoom + "btnSend");
  WaitFor(*snow_, kRoom, "请多指教<sprite=Faces/1>");
  const QDeadlineTimer pause(2500);         // that is kept between two lines
  snow_->Press("UIGamingNormal.togSheet");  // on phones the chat lies behind the board
  snow_->Wait("UIGamingNormal.togSheet.isOn", "true");
  snow_->Press(kRoom + "btnQuickWord.btnQuickWord");
  snow_->PressRow(kRoom + "btnQuickWord.quickView.pool", "text", "很高兴认识你，请多多指教。");
  WaitFor(*moon_, kRoom, "很高兴认识你，请多多指教。");

  snow_->Ask({"do", "window.state", "PressEsc"});  // back to the board

  service_->CutOff(Uid("snow"));
  moon_->Wait(kRoom + "mLoopListView[3].text", "听雪.*已回来.*", 30);
  ASSERT_TRUE(Until(bothAreIn, 15)) << "the chat comes back with the link";

  // A flood, as in a crowded room, doesn't keep a move from its board.
  int lines = 0;
  QTimer flood;
  // The timer fires while Until waits, so the flood goes on beside the steps below.
  flood.callOnTimeout(
      [&] { ChatRooms::Of(*service_).Announce(room, proto::chat::AT_REMIND, QString::number(++lines)); });
  flood.start(10);
  ASSERT_TRUE(Until([&] { return lines > 100; }, 30));
  Move(4, 4);
  // The stones are one text, row after row, so 4 * BS_MAX + 4 characters stand before the point
  // (4, 4). Both clients must show the stone while lines are still coming.
  for (auto* client : {moon_.get(), snow_.get()})
    client->Wait("UIGamingNormal.chessBoard.stones", u".{%1}[12].*"_s.arg(4 * BS_MAX + 4));
  flood.stop();
  // The flood is stopped first, so that the number is final. Finding it in the last row shows that
  // the chat has caught up.
  WaitFor(*moon_, kRoom, QString::number(lines));

  // The account is ignored, so everybody is muted.
  ChatGate::Of(*service_).muteOf = [](qint64) { return ChatGate::Mute{4102444800, "广告"}; };
  // Once the pause is over, a refusal can come only from the mute and not from speaking too soon.
  Until([&] { return pause.hasExpired(); });
  moon_->Say(kRoom, "还能说吗");
  moon_->Wait("tip.textContent.text", "您已被封言至.*封言原因：广告");
  snow_->PressFunction("UIGamingNormal", "屏蔽信息");
  EXPECT_EQ(snow_->Get(kRoom + "mLoopListView.count"), "0");
}

// Takes two notices through reading and deleting, and then a dialog whose confirmation logs the
// player out.
TEST_P(Chat, NoticesAndAPushedDialog) {
  PostNotice(*service_, Uid("snow"), proto::system_notice::GOLD_ARRIVAL, "系统赠送您500金币");
  snow_->Wait(Door("BtnNotify") + ".unread", "2");  // with the welcome
  snow_->PressDoor("BtnNotify");
  snow_->PressRow("UISystemMsgList.itemPool", "title", "金币到账");
  snow_->Wait("UISystemMessage.textContent.text", "系统赠送您500金币");
  snow_->Wait(Door("BtnNotify") + ".unread", "1");
  snow_->Press("UISystemMessage.btnDelete");
  snow_->Wait("UISystemMsgList.itemPool.count", "1");
  // The welcome is still unread, and the next button removes read ones, so it has to be marked
  // first.
  snow_->Press("UISystemMsgList.btnReadAll");
  snow_->Wait("UISystemMsgList.itemPool[0].unread", "false");
  snow_->Press("UISystemMsgList.btnDeleteRead");
  snow_->Wait("UISystemMsgList.itemPool.count", "0");

  PushDialog(*service_, Uid("snow"), {"您的账号需要重新登录", PushedDialog::kConfirmAndLogOut});
  snow_->AnswerTip("您的账号需要重新登录");
  snow_->WaitGone("UIMainPage");
}

TEST_P(Chat, ALinkInABroadcastLeadsToItsRoom) {
  if (pro_games::All().empty()) GTEST_SKIP() << "the professional games are not installed";
  // The lobby has to be entered before the line is announced, or the client might miss it.
  OpenLobby(*snow_);
  const ChatRooms::RoomKey room = Broadcasts::Of(*service_).Listed().at(0)->Key();
  // The empty key stands for the lobby. The link carries the four parts of the room's key, from
  // which the client has to find the room.
  ChatRooms::Of(*service_).Announce({}, proto::chat::AT_BROADCAST,
                                    u"<link=\"room://%1:%2:%3:%4\">来看棋</link>"_s.arg(room.server_type())
                                        .arg(room.server_id())
                                        .arg(room.room_id())
                                        .arg(room.create_time()));
  snow_->Ask({"do", kLobby + "mLoopListView", "Press", WaitFor(*snow_, kLobby, "来看棋"), "link"});
  snow_->Wait("UIGamingLive.visible", "true");
  // The page alone could open without its chat, so the service is asked whether the player is in
  // that very room.
  EXPECT_TRUE(Until([&] { return ChatRooms::Of(*service_).Members(room).contains(Uid("snow")); }));
}

INSTANTIATE_TEST_SUITE_P(BothWays, Chat, testing::Bool());
// The derived class lets the long game run once, while the tests of Chat run with both values.
INSTANTIATE_TEST_SUITE_P(OneWay, ChatOfTwo, testing::Values(true));

}  // namespace
