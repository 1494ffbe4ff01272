// The chats in a window, in both layouts. With PICTURES=folder in the environment the pictures are kept.
#include <QClipboard>
#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QStyleHints>
#include <QTest>

#include "chat/test_chat.h"
#include "chat/view/talks/ui_chat_main_page_view.h"
#include "chat/view/test_chat_screen.h"
#include "game_view/test_pictures.h"
#include "platform/profile.h"

namespace {

// Markup and right-to-left text serve both as names and as lines, the two places where a
// stranger's text is drawn.
const QString kMarkup = "<img src=\"http://127.0.0.1:9/x\"><b>林</b>&amp;", kArabic = "مرحبا بالعالم";

// The parameter picks the layout: true is the phone, false the desktop.
class ChatDrawn : public ChatTest, public testing::WithParamInterface<bool> {
 protected:
  // The profile is chosen before the services start. The window must be active, since the tests
  // send it keys and rely on focus.
  void SetUp() override {
    AppRoot::SetProfile(GetParam() ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    pictures_.Open(GetParam());
    ChatTest::SetUp();
    UserInfoData::Inst().Self->avatarid = 3;
    UiRoot::Window()->requestActivate();
    ASSERT_TRUE(QTest::qWaitForWindowActive(UiRoot::Window()));
  }
  // The profile outlives the test, so the desktop one is put back for whatever runs next.
  void TearDown() override {
    pictures_.Close();
    ChatTest::TearDown();
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  // Each round runs the frame loop, then Qt's events, then a painting; repeating it lets work that
  // one of them leaves to another come to rest.
  static void Settle() {
    for (int i = 0; i < 3; ++i) {
      FrameLoop::Inst().Tick();
      QTest::qWait(20);
      UiRoot::Picture();
    }
  }
  // The layout is part of the name, so the two runs of a test don't share a picture.
  void Look(const QString& name) {
    Settle();
    if (TestPictures::AreKept()) QTest::qWait(300);
    pictures_.Look(name + (GetParam() ? "-phone" : "-desktop"));
  }
  // Searches depth first for a visible item. An invisible one ends its branch, so a list or editor
  // on a hidden page is not found.
  static QQuickItem* Find(QQuickItem* item, const char* type) {
    if (!item->isVisible() || item->inherits(type)) return item->isVisible() ? item : nullptr;
    for (QQuickItem* child : item->childItems())
      if (QQuickItem* found = Find(child, type)) return found;
    return nullptr;
  }
  // Adds five rows to a list. The announcement of type AT_TOP is not among them, so in an empty
  // room the next line becomes row 5.
  void Talk(const proto::game::RoomKey& room) {
    Announce(room, proto::chat::AT_TOP, "今晚八点直播名人战决赛<link=\"news:7\">详情</link>");
    Push(Line(room, 9, "请多指教/微笑"));
    Push(Line(room, kSelf, "右下这块棋有意思/大笑，黑棋先手收官的话应该是细棋，白棋还有劫材吗/得意",
              "林间一石"));
    Announce(room, proto::chat::AT_BROADCAST, "周末有<color=red>让子赛</color>，欢迎报名");
    // The first 30 characters end inside the img tag, before its closing quote, so the name is a
    // tag that never closes.
    auto member = Line(room, 10, kMarkup, kMarkup.left(30));
    member.mutable_chat_info()->set_vip_level(2);
    member.mutable_chat_info()->set_gender(1);
    Push(member);
    Push(Line(room, 11, kArabic + " 123", kArabic));
  }

  TestPictures pictures_;
};

TEST_P(ChatDrawn, TheFieldTakesCompositionsFacesAndNoMoreThanFits) {
  TestChatPage room(Room(1), false);
  room.Draw({351, 420});
  UIFaceInput& field = *room.page.inputField;
  field.Focus();
  QQuickItem* editor = Find(room.item.get(), "QQuickTextEdit");
  // Plays an input method: the first text is still being composed, the second is committed to the
  // field.
  const auto compose = [&](const QString& pending, const QString& done) {
    QInputMethodEvent event(pending, {});
    event.setCommitString(done);
    QCoreApplication::sendEvent(editor, &event);
  };
  compose({}, "好");
  compose("qi", {});
  // Return is pressed while "qi" is pending, so it must not send the 好 that is already in the
  // field.
  QTest::keyClick(UiRoot::Window(), Qt::Key_Return);
  compose({}, "棋");
  EXPECT_EQ(gateway->Count(proto::chat::SEND_MESSAGE), 0) << "that enter belonged to the input method";

  room.page.faceView->pool->Press(1);
  QTest::keyClick(UiRoot::Window(), 'a');
  EXPECT_EQ(field.Text(), "好棋<sprite=1>a");
  EXPECT_EQ(editor->property("length"), 4) << "the face is one picture";
  QTest::keyClick(UiRoot::Window(), Qt::Key_Home);
  QGuiApplication::clipboard()->setText("<b>\n" + QString(200'000, u'x'));
  QTest::keyClick(UiRoot::Window(), Qt::Key_V, Qt::ControlModifier);
  // The newline turns into a space and the tag stays plain text. The paste is cut so that the
  // whole comes to 60 characters, 4 + 43 + 2 + 10 + 1, where the face counts with the ten
  // characters of its tag.
  EXPECT_EQ(field.Text(), "<b> " + QString(43, u'x') + "好棋<sprite=1>a");

  field.SetText("好棋<sprite=1><sprite=2>");
  // One backspace removes the whole second face, which is why 好棋/大笑 is sent further down.
  QTest::keyClick(UiRoot::Window(), Qt::Key_Backspace);
  Talk(Room(1));
  auto variation = Line(Room(1), 9, {});
  variation.mutable_chat_info()->set_chat_type(proto::chat::TYPE_REF_BRANCH);
  variation.mutable_chat_info()->set_branch_num(2);
  variation.mutable_chat_info()->mutable_set_piece_branch()->set_start_round(31);
  variation.mutable_chat_info()->mutable_set_piece_branch()->set_desc("这样如何");
  // This page is opened after Talk(), so the variation is its row 0, while in the game's page it
  // is row 5.
  const TestChatPage broadcast(Room(1), true);
  Push(variation);
  // The label shows the start round less one, then the branch number: round 31 and branch 2 give
  // 30-2.
  EXPECT_EQ(broadcast.page.mLoopListView->Value(0, "trend"), "[变化图30-2]>>");
  EXPECT_EQ(room.page.mLoopListView->Value(5, "trend"), "") << "nobody shows it in a game";
  EXPECT_EQ(room.page.mLoopListView->Value(5, "text"), "这样如何[变化图30-2]");
  Look("room");
  room.page.btnFace->Press();
  Look("faces");
  room.page.btnQuickWord->btnQuickWord->Press();
  Look("words");
  QTest::keyClick(UiRoot::Window(), Qt::Key_Enter);
  EXPECT_EQ(gateway->Last<proto::chat::SendMessageRequest>(104).chat_info().content(), "好棋/大笑");
  EXPECT_EQ(editor->property("length"), 0);

  // Two seconds must pass between lines in a room, or the next one is refused as too frequent.
  FrameLoop::Inst().TickSeconds(2);
  room.item->setParentItem(UIManager::Inst().GetCanvas(CanvasType::CanvasGameLogicPage));
  QTest::qWait(2 * QGuiApplication::styleHints()->mouseDoubleClickInterval());
  field.SetText("再见");
  const QPointF send = room.item->mapToScene({room.item->width() - 30, room.item->height() - 18});
  // The first click sends the line and empties the field. The second one then finds it empty,
  // which would otherwise raise the tip about blank messages.
  for (int i = 0; i < 2; ++i) {
    QTest::mouseClick(UiRoot::Window(), Qt::LeftButton, {}, send.toPoint());
    FrameLoop::Inst().Tick();
  }
  EXPECT_EQ(gateway->Last<proto::chat::SendMessageRequest>(104).chat_info().content(), "再见");
  EXPECT_TRUE(OpenTips().empty()) << "the second half of a double click says nothing";
}

TEST_P(ChatDrawn, FacesAreCutAndPastedAndAPasteIsTakenBackAsAWhole) {
  TestChatPage room(Room(1), false);
  room.Draw({351, 420});
  UIFaceInput& field = *room.page.inputField;
  field.Focus();
  const auto control = [](int key) { QTest::keyClick(UiRoot::Window(), Qt::Key(key), Qt::ControlModifier); };
  field.SetText("好<sprite=1>棋");
  control(Qt::Key_A);
  control(Qt::Key_X);
  EXPECT_EQ(field.Text(), "");
  control(Qt::Key_V);
  control(Qt::Key_V);
  EXPECT_EQ(field.Text(), "好<sprite=1>棋好<sprite=1>棋");
  EXPECT_EQ(Find(room.item.get(), "QQuickTextEdit")->property("length"), 6) << "each face is one picture";
  control(Qt::Key_Z);
  // Two pastes were made and one undo removes the later one entirely, its face included.
  EXPECT_EQ(field.Text(), "好<sprite=1>棋");
  QGuiApplication::clipboard()->setText("一\n二" + QString(100, u'x'));
  control(Qt::Key_V);
  // The pasted text is shortened to the limit, and one undo still takes back all of it.
  EXPECT_EQ(field.Text().size(), ChatPanel::kPlayersLimit);
  control(Qt::Key_Z);
  EXPECT_EQ(field.Text(), "好<sprite=1>棋");
}

TEST_P(ChatDrawn, WhatIsBeingComposedStaysInSight) {
  TestChatPage room(Room(1), false);
  room.Draw({351, 420});
  room.page.inputField->SetText(QString(20, u'棋'));
  room.page.inputField->Focus();
  Settle();
  QQuickItem* editor = Find(room.item.get(), "QQuickTextEdit");
  const double before = editor->x();
  // With the composition's cursor at its start, following the cursor alone would leave the
  // composed text beyond the edge; the editor has to move left by more than 50.
  QInputMethodEvent event("xia ci zai lai", {{QInputMethodEvent::Cursor, 0, 1}});  // the cursor before it
  QCoreApplication::sendEvent(editor, &event);
  Settle();
  EXPECT_LT(editor->x(), before - 50);
}

TEST_P(ChatDrawn, TheLobbyStaysAtItsEndUnlessTheReaderHasScrolledUp) {
  auto* view = UIManager::Inst().ShowUI<UIChatMainPageView>(UIType::UIChatMainPage);
  ASSERT_TRUE(view);
  const auto lobby = ChatManage::LobbyKey();
  Look("lobby-empty");
  // The lengths run from 1 to 49 characters, so rows differ in height and the end of the list
  // can't be found from a fixed one.
  for (int i = 0; i < 100; ++i) Push(Line(lobby, 9, QString(i % 7 * 8 + 1, u'棋')));
  Push(Line(lobby, 9, QString(200'000, u'长')));
  EXPECT_LT(view->LobbyChat->mLoopListView->Value(79, "text").toString().size(), 5000);
  Talk(lobby);
  Look("lobby");
  QQuickItem* list = Find(view, "QQuickListView");
  EXPECT_TRUE(list->property("atYEnd").toBool());

  list->forceActiveFocus();
  for (int i = 0; i < 5; ++i) QTest::keyClick(UiRoot::Window(), Qt::Key_Up);
  // Three new lines push three old ones out at the top, so the row being read keeps its place on
  // screen while its index drops by three.
  const int seen = view->LobbyChat->mLoopListView->FirstSeen();
  for (int i = 0; i < 3; ++i) Push(Line(lobby, 9, "又来了"));
  Look("lobby-unread");
  EXPECT_EQ(view->LobbyChat->mLoopListView->FirstSeen(), seen - 3)
      << "the same line, with three older ones gone";
  EXPECT_EQ(view->LobbyChat->ButtonUnRead->Text(), "3条消息");
  // The player's own line brings the list to its end and clears the count of unread ones, even
  // though he had scrolled up.
  Push(Line(lobby, kSelf, "我也说"));
  Settle();
  EXPECT_TRUE(list->property("atYEnd").toBool());
  EXPECT_FALSE(view->LobbyChat->ButtonUnRead->Visible());

  ChatRows& rows = *view->LobbyChat->mLoopListView;
  rows.ToEarliest();
  rows.InsertAll(0, std::vector(20, rows.Row(0)));
  Settle();
  // The former first row is now row 20. Seeing 19 means the view moved along with it; a view that
  // stayed at the top would report 0.
  EXPECT_EQ(rows.FirstSeen(), 19) << "earlier lines come in above what is being read";

  rows.ToEarliest();
  QTest::keyClick(UiRoot::Window(), Qt::Key_Down);
  const auto pull = [&](int from, int to) {
    for (int y = from; y < to; y += 20)
      QTest::mouseMove(UiRoot::Window(), list->mapToScene({list->width() / 2, double(y)}).toPoint(), 10);
  };
  QTest::mousePress(UiRoot::Window(), Qt::LeftButton, {},
                    list->mapToScene({list->width() / 2, 20}).toPoint());
  pull(40, 160);
  // The rows go in halfway through the drag, and the pull then continues from the same point, so
  // the list must not jump back to where the drag began.
  rows.InsertAll(0, std::vector(20, rows.Row(0)));
  Settle();
  pull(160, 300);
  QTest::mouseRelease(UiRoot::Window(), Qt::LeftButton);
  Settle();
  EXPECT_EQ(rows.FirstSeen(), 19) << "also while a finger still pulls";
}

// The lobby's field had the focus before the switch. On the desktop the conversation receives the
// key and sends the line; on the phone it goes nowhere.
TEST_P(ChatDrawn, WhatIsTypedInAConversationNeverReachesTheLobby) {
  auto* view = UIManager::Inst().ShowUI<UIChatMainPageView>(UIType::UIChatMainPage);
  Settle();
  view->LobbyChat->inputField->Focus();
  GivePartners({9});
  view->switchPage->ToToggle(UIChatMainPageView::kPrivate);
  Settle();
  QTest::keyClick(UiRoot::Window(), 'a');
  QTest::keyClick(UiRoot::Window(), Qt::Key_Return);
  EXPECT_EQ(gateway->Count(proto::chat::SEND_MESSAGE), 0);
  EXPECT_EQ(gateway->Count(proto::privatechat::MTID_SEND_PRIVATECHAT), GetParam() ? 0 : 1);
}

// Uid 7 starts on top. When 8 writes, he moves up, yet a click made before the next frame means 7.
// After that 8 is on top, and the newcomer 9 must not take his click: in both rounds the right
// answer is writer - 1.
TEST_P(ChatDrawn, APressIsForWhoStoodThereBeforeTheListMoved) {
  using namespace proto::privatechat;
  auto* view = UIManager::Inst().ShowUI<UIChatMainPageView>(UIType::UIChatMainPage);
  GivePartners({7, 8});
  view->switchPage->ToToggle(UIChatMainPageView::kPrivate);
  for (const qint64 writer : {8, 9}) {  // from below, and for the first time
    if (GetParam()) view->PrivateChat->talk->Leave();
    Settle();
    // Keeps the click of this round from joining the previous one into a double click.
    QTest::qWait(2 * QGuiApplication::styleHints()->mouseDoubleClickInterval());
    ChatNotify notify;
    notify.mutable_sender_info()->set_uid(writer);
    *notify.mutable_chat_info() = Letter(200 + writer, writer, kSelf, "你好");
    gateway->Reply(ConstCfg::SVR_TYPE_PRIVATECHAT, MTID_SEND_CHATNOTIFY, notify);
    const QPointF top = Find(view, "QQuickListView")->mapToScene({150, 30});
    QTest::mouseClick(UiRoot::Window(), Qt::LeftButton, {}, top.toPoint());
    EXPECT_EQ(view->PrivateChat->talk->curChatPlayer.uid(), writer - 1);
  }
}

TEST_P(ChatDrawn, ARefusalThatWasClearedAwayDoesNotSilenceTheChat) {
  auto* view = UIManager::Inst().ShowUI<UIChatMainPageView>(UIType::UIChatMainPage);
  view->LobbyChat->OnWordInput(" ");
  // Hides the tip without confirming it; the next line must still go out.
  UIManager::Inst().HideAllCommonTip();
  view->LobbyChat->OnWordInput("好");
  EXPECT_EQ(gateway->Count(proto::chat::SEND_MESSAGE), 1);
}

// Runs each test twice, first with false for the desktop and then with true for the phone.
INSTANTIATE_TEST_SUITE_P(BothLayouts, ChatDrawn, testing::Bool());

}  // namespace
