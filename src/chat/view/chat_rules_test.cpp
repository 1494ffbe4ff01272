// The chats without a window: what may be sent, and what is listed.
#include <numeric>

#include "chat/private/short_message_data.h"
#include "chat/test_chat.h"
#include "chat/view/talks/ui_chat_main_page_view.h"
#include "chat/view/test_chat_screen.h"
#include "foundation/msgs.h"
#include "net/messages/error.pb.h"
#include "protocol/transit/messages/transit.pb.h"

namespace {

// Three faces are the most a line may hold, so the second text is one over.
const QString kThreeFaces = "<sprite=0><sprite=1><sprite=0>", kFourFaces = kThreeFaces + "<sprite=1>";

class ChatRules : public ChatTest {
 protected:
  struct Attempt {
    double after;  // seconds
    QString text;
    QString outcome;  // what is sent, or "!" and why not
    // Whether the text remains in the field afterwards; if not, the field must be empty.
    bool stays = false;
  };
  // Plays the attempts in order on one panel, so each depends on the time and the lines before it.
  // The list of requests is emptied every time, so that an earlier line can't pass for this one.
  void Try(ChatPanel& chat, const std::vector<Attempt>& attempts) {
    for (const Attempt& attempt : attempts) {
      FrameLoop::Inst().TickSeconds(attempt.after);
      gateway->sent.clear();
      const int rows = chat.mLoopListView->Count();
      chat.inputField->SetText(attempt.text);
      chat.btnSend->Press();
      // At most one of the two contents is filled, as the panel speaks either to a room or to a
      // partner.
      QString outcome = QString::fromStdString(
          gateway->Last<proto::chat::SendMessageRequest>(proto::chat::SEND_MESSAGE).chat_info().content() +
          gateway->Last<proto::privatechat::SendChatRequest>(proto::privatechat::MTID_SEND_PRIVATECHAT)
              .content());
      // A refusal shows up as a tip or as a new row, whose index is the number of rows before the
      // press. Taking the tip also confirms it, so it isn't left over for the next attempt.
      if (outcome.isEmpty()) outcome = "!" + TakeTip() + chat.mLoopListView->Value(rows, "text").toString();
      EXPECT_EQ(outcome.toStdString(), attempt.outcome.toStdString());
      EXPECT_EQ(chat.inputField->Text(), attempt.stays ? attempt.text : QString()) << outcome.toStdString();
      FrameLoop::Inst().Tick();
    }
  }
  static QStringList Texts(const UIRows* rows) {
    QStringList texts;
    for (int i = 0; i < rows->Count(); ++i) texts += rows->Value(i, "text").toString();
    return texts;
  }
};

// Two seconds must lie between lines: 1.9 is too early, and 0.1 more is enough, so a refusal for
// haste doesn't restart the wait. A refused repetition does: 别的 follows it at once and is too
// early, although the last line sent is two seconds old. Haste and too many faces leave the text
// in the field, while a repetition clears it.
TEST_F(ChatRules, SendingInARoom) {
  TestChatPage room(Room(1), false);
  Try(room.page, {{0, "", "!不能发送空白消息"},
                  {0, "  ", "  "},
                  {1.9, "好", "!请不要频繁发言", true},
                  {0.1, "好", "好"},
                  {2, "好", "!请不要重复发言"},
                  {0, "别的", "!请不要频繁发言", true},
                  {2, kFourFaces, "!最多输入3个表情", true},
                  {2, kThreeFaces, "/微笑/大笑/微笑"}});
  UserInfoData::Inst().Self->IsGM = true;
  // The same three faces were just sent, and with IsGM set the repetition is accepted.
  Try(room.page, {{2, kThreeFaces, "/微笑/大笑/微笑"}});
  room.page.isRoomClosed = true;
  Try(room.page, {{2, "还在吗", "!房间已关闭"}});
}

// The first quick word is sent, and the second follows without a pause and is refused. What the
// player had typed in between must survive that.
TEST_F(ChatRules, ARefusedQuickWordLeavesWhatWasWritten) {
  TestChatPage room(Room(1), false);
  room.page.btnQuickWord->quickView->pool->Press(0);
  room.page.inputField->SetText("我觉得");
  room.page.btnQuickWord->quickView->pool->Press(1);
  EXPECT_EQ(TakeTip(), "请不要频繁发言");
  EXPECT_EQ(room.page.inputField->Text(), "我觉得");
  EXPECT_EQ(gateway->Count(proto::chat::SEND_MESSAGE), 1);
}

// The lobby takes 50 characters and a conversation 500. In the lobby a trailing space counts
// towards the limit but is cut off when sending, so 好 after "好 " is a repetition; in private,
// repeating is allowed. Neither asks for a pause, which is why every wait here is 0.
TEST_F(ChatRules, SendingInTheLobbyAndInPrivate) {
  UIChatMainPageView view;
  // The view is made here and not by UIManager, so the test itself has to begin and end its life.
  view.BeginLife();
  const QString full(50, u'棋'), huge(200'000, u'x');
  Try(*view.LobbyChat, {{0, " ", "!不能发送空白消息", true},
                        {0, full + ' ', "!您输入的字数已超限！", true},
                        {0, huge, "!您输入的字数已超限！", true},
                        {0, full, full},
                        {0, "好 ", "好"},
                        {0, "好", "!不能重复发言", true},
                        {0, kFourFaces, "!最多输入3个表情", true}});
  User partner;
  partner.uid = 9;
  // Showing the page with a user opens the conversation with him at once.
  view.OnShow(MakeArgs(ShortMessageData::ChangeType(partner)));
  Try(*view.PrivateChat->talk, {{0, "  ", "!不能发送空白消息"},
                                {0, huge.left(500), huge.left(500)},
                                {0, huge.left(501), "!您输入的字数已超限！", true},
                                {0, kFourFaces, "!最多输入3个表情", true},
                                {0, "好", "好"},
                                {0, "好", "好"}});
  view.EndLife();
}

// Each of the three chats loses two lines while something else stands in its field. That text is
// not overwritten; once the field is empty the lost lines return, the older one first, and sending
// it makes room for the next. The fields of the other chats stay empty throughout.
TEST_F(ChatRules, LostLinesComeBackToTheirChatOneAfterTheOther) {
  auto room = std::make_unique<TestChatPage>(Room(1), false);
  UIChatMainPageView view;
  view.BeginLife();
  User partner;
  partner.uid = 9;
  view.OnShow(MakeArgs(ShortMessageData::ChangeType(partner)));
  const QString lines[] = {"好棋<sprite=0>", "再见"};
  const auto say = [this](ChatPanel& chat, const QString& text) {
    FrameLoop::Inst().TickSeconds(2);
    chat.inputField->SetText(text);
    chat.btnSend->Press();
    return gateway->sent.back();
  };
  ChatPanel* const chats[] = {&room->page, view.LobbyChat, view.PrivateChat->talk};
  for (ChatPanel* chat : chats) {
    const FakeGateway::Sent sent[] = {say(*chat, lines[0]), say(*chat, lines[1])};
    chat->inputField->SetText("等等");
    for (const FakeGateway::Sent& line : sent) Lose(line);
    EXPECT_EQ(chat->inputField->Text(), "等等");
    chat->inputField->SetText({});
    for (const QString& line : lines) {
      // A room refuses lines less than two seconds apart, so each returned line waits before it is
      // sent.
      FrameLoop::Inst().TickSeconds(2);
      for (const ChatPanel* other : chats) EXPECT_EQ(other->inputField->Text(), other == chat ? line : "");
      chat->btnSend->Press();
    }
    FrameLoop::Inst().Tick();
    EXPECT_EQ(chat->inputField->Text(), "");
  }
  // The page is gone when its line is lost, so the line has to be kept by room and not by page: a
  // new page for the same room finds it in its field.
  const FakeGateway::Sent line = say(room->page, lines[0]);
  room.reset();
  Lose(line);
  room = std::make_unique<TestChatPage>(Room(1), false);
  EXPECT_EQ(room->page.inputField->Text(), lines[0]);
  view.EndLife();
}

// A timeout doesn't prove that a line was lost. If the server still delivers it under the player's
// own uid, it is taken out of the field; the same words from player 9 change nothing.
TEST_F(ChatRules, ALineThatArrivesAfterAllDoesNotWaitToBeSaidAgain) {
  TestChatPage room(Room(1), false);
  UIChatMainPageView view;
  view.BeginLife();
  for (const auto& [chat, key] : {std::pair<ChatPanel*, proto::game::RoomKey>{&room.page, Room(1)},
                                  {view.LobbyChat, ChatManage::LobbyKey()}}) {
    chat->inputField->SetText("好棋<sprite=0>");
    chat->btnSend->Press();
    // The echo is built from what was sent and not from the field, because faces travel as codes
    // such as /微笑.
    const auto sent = gateway->Last<proto::chat::SendMessageRequest>(proto::chat::SEND_MESSAGE);
    Lose(gateway->sent.back());
    Push(Line(key, 9, QString::fromStdString(sent.chat_info().content())));
    EXPECT_EQ(chat->inputField->Text(), "好棋<sprite=0>");
    Push(Line(key, kSelf, QString::fromStdString(sent.chat_info().content())));
    EXPECT_EQ(chat->inputField->Text(), "");

    FrameLoop::Inst().TickSeconds(2);
    chat->inputField->SetText("再见");
    chat->btnSend->Press();
    const FakeGateway::Sent line = gateway->sent.back();
    // The other order: the line is seen first and its request times out afterwards, so nothing may
    // come back.
    Push(Line(key, kSelf, "再见"));
    Lose(line);
    EXPECT_EQ(chat->inputField->Text(), "") << "it stands there, and only the answer is late";
  }
  view.EndLife();
}

TEST_F(ChatRules, ALineThatIsRefusedIsSentAgainFromInsideTheRoomOrComesBack) {
  using namespace proto::chat;
  TestChatPage room(Room(1), false);
  room.page.inputField->SetText("好棋");
  room.page.btnSend->Press();
  SendMessageResponse refusal;
  refusal.set_result(proto::error::NEC_CHAT_ROOM_NOT_FOUND);
  // The request is copied, since answering it appends new ones to the vector it lies in.
  Answer(FakeGateway::Sent(gateway->sent.back()), refusal);
  ASSERT_GE(gateway->sent.size(), 2u);
  // The last two requests are the entry and then the line once more; the order matters, as the
  // server had just said it doesn't know the room.
  EXPECT_EQ((gateway->sent.end() - 2)->messageId, ENTER_ROOM);
  EXPECT_EQ(gateway->Count(SEND_MESSAGE), 2);
  EXPECT_EQ(room.page.inputField->Text(), "");
  // A second refusal gives the line back to the player and doesn't start another round.
  Answer(FakeGateway::Sent(gateway->sent.back()), refusal);
  EXPECT_EQ(room.page.inputField->Text(), "好棋");

  FrameLoop::Inst().TickSeconds(2);
  // The text is changed and then restored, so it equals the refused line. It must not count as a
  // repetition.
  room.page.inputField->Type("好棋！");
  room.page.inputField->Type("好棋");
  room.page.btnSend->Press();
  EXPECT_EQ(gateway->Count(SEND_MESSAGE), 3) << "nobody has heard it yet";
  // A line refused for muting isn't sent again by itself: the count goes from 3 to 4 through the
  // player's own press.
  refusal.set_result(proto::error::NEC_CHAT_MUTED);
  Answer(FakeGateway::Sent(gateway->sent.back()), refusal);
  FrameLoop::Inst().TickSeconds(2);
  room.page.inputField->Type("好棋");
  room.page.btnSend->Press();
  EXPECT_EQ(gateway->Count(SEND_MESSAGE), 4) << "it can be said when he may speak again";
}

// A variation has no place in the input field, so losing one raises a question instead. Its
// arrival closes the question, and confirming sends it again to the same room.
TEST_F(ChatRules, AVariationThatIsLostIsOfferedAgain) {
  using proto::chat::SendMessageRequest;
  const QString question = "网络错误，变化图可能没有发出，是否重新发送？";
  TestChatPage room(Room(1), true);
  proto::SetPieceBranch variation;
  variation.set_desc("这样如何");
  room.page.OnBtnSendTrendClick(variation);
  Lose(gateway->sent.back());
  EXPECT_EQ(OpenTips().size(), 1u);
  auto arrived = Line(Room(1), kSelf, "");
  arrived.mutable_chat_info()->set_chat_type(proto::chat::TYPE_REF_BRANCH);
  arrived.mutable_chat_info()->mutable_set_piece_branch()->set_desc("这样如何");
  Push(arrived);
  EXPECT_TRUE(OpenTips().empty()) << "only its answer was lost";

  room.page.OnBtnSendTrendClick(variation);
  Lose(gateway->sent.back());
  // Emptied so that the next check can't find the lost request in place of the repeated one.
  gateway->sent.clear();
  EXPECT_EQ(TakeTip(), question);
  const auto again = gateway->Last<SendMessageRequest>(proto::chat::SEND_MESSAGE);
  EXPECT_EQ(again.chat_info().set_piece_branch().desc(), "这样如何");
  EXPECT_EQ(again.room_key().room_id(), 1);

  // Kept as a copy, because its timeout is to come after the gateway and its list are gone.
  const FakeGateway::Sent sent = gateway->sent.back();
  gateway.reset();  // the link is down
  room.page.OnBtnSendTrendClick(variation);
  // Without a gateway the variation can't go out, so confirming leads straight back to the same
  // question.
  EXPECT_EQ(TakeTip(), question);
  EXPECT_EQ(TakeTip(), question) << "until it is sent, or not wanted";
  room.page.LeaveRoom();
  Lose(sent);
  EXPECT_EQ(OpenTips().size(), 1u) << "nobody is there to say it any more";
}

// A lost private line belongs to its partner: it stays out of the field while another conversation
// is open and returns whenever the player turns back. It is dropped once the history shows it
// arrived, or once the player empties the field.
TEST_F(ChatRules, ALostPrivateLineWaitsForItsPartner) {
  using namespace proto::privatechat;
  constexpr qint64 kAnn = 7, kBob = 9;
  UIChatMainPageView view;
  view.BeginLife();
  view.OnShow();
  GivePartners({kAnn, kBob});
  view.switchPage->Toggle(1)->Press();
  PrivateUserChatPanel& talk = *view.PrivateChat->talk;
  UIRows& names = *view.PrivateChat->names->loopView;
  const auto turnTo = [&](qint64 uid) { names.Press(names.IndexOf("uid", QString::number(uid)), "open"); };
  const auto arrive = [&](qint64 id) {
    GetChatResponse history;
    history.mutable_target_info()->set_uid(kAnn);
    *history.add_chat_info() = Letter(id, kSelf, kAnn, "八点见");
    gateway->Reply(ConstCfg::SVR_TYPE_PRIVATECHAT, MTID_GET_CHAT, history);
  };
  turnTo(kAnn);
  // An older letter with the same words, id 1, is known before the line is sent, so finding it
  // later proves nothing. Letter 2 is new and does.
  arrive(1);  // the same was said before
  talk.inputField->Type("八点见");
  talk.btnSend->Press();
  const FakeGateway::Sent line = gateway->sent.back();
  turnTo(kBob);
  Lose(line);
  EXPECT_EQ(talk.inputField->Text(), "");
  for (int i = 0; i < 2; ++i) {
    turnTo(kAnn);
    EXPECT_EQ(talk.inputField->Text(), "八点见");
    turnTo(kBob);
    EXPECT_EQ(talk.inputField->Text(), "");
  }
  turnTo(kAnn);
  arrive(2);
  EXPECT_EQ(talk.inputField->Text(), "") << "only its answer was lost";
  talk.inputField->Type("九点见");
  talk.btnSend->Press();
  Lose(gateway->sent.back());
  EXPECT_EQ(talk.inputField->Text(), "九点见");
  talk.inputField->Type("");
  turnTo(kBob);
  turnTo(kAnn);
  EXPECT_EQ(talk.inputField->Text(), "") << "it wasn't wanted";
  view.EndLife();
}

TEST_F(ChatRules, APrivateLineIsLookedForBeforeItIsSentAgain) {
  using namespace proto::privatechat;
  UIChatMainPageView view;
  view.BeginLife();
  view.OnShow();
  GivePartners({7, 9});
  view.switchPage->Toggle(1)->Press();
  PrivateUserChatPanel& talk = *view.PrivateChat->talk;
  // Lets just the line time out. Unlike Lose(), it leaves the lookup that follows open, so that
  // show() can answer it.
  const auto timeOut = [&] {  // only this one
    const FakeGateway::Sent sent = gateway->sent.back();
    FgwNetEvents::Inst().onReceiveFgwMessage({.result = FgwNetEvents::OverTime,
                                              .serverType = sent.serverType,
                                              .messageId = sent.messageId,
                                              .context = sent.context});
  };
  // Answers the latest request for the history with this many equal lines, newest first: for 2,
  // the ids 202 and 201. Such a request must have been made before.
  const auto show = [&](int lines) {
    GetChatResponse history;
    history.mutable_target_info()->set_uid(7);
    for (int id = 200 + lines; id > 200; --id) *history.add_chat_info() = Letter(id, kSelf, 7, "在吗");
    const auto asked = std::find_if(gateway->sent.rbegin(), gateway->sent.rend(),
                                    [](const auto& sent) { return sent.messageId == MTID_GET_CHAT; });
    Answer(FakeGateway::Sent(*asked), history);
  };
  show(1);  // it was said before
  gateway->sent.clear();
  const auto count = [&] { return gateway->Count(MTID_SEND_PRIVATECHAT); };
  talk.inputField->Type("在吗");
  talk.btnSend->Press();
  timeOut();
  // One equal line was known before sending and there is still one, so the line never arrived.
  show(1);
  EXPECT_EQ(count(), 2) << "it isn't there, so it is sent again by itself";
  timeOut();
  EXPECT_EQ(talk.inputField->Text(), "在吗");
  FrameLoop::Inst().Tick();
  // The text ends up as it was, so it still counts as the returned line. Pressing send doesn't
  // repeat it yet, because the second lookup has no answer.
  for (const char* text : {"在吗？", "在吗"}) talk.inputField->Type(text);
  talk.btnSend->Press();
  EXPECT_EQ(count(), 2);
  // Two equal lines where there was one mean that an attempt got through, so nothing more is sent
  // and the field is emptied.
  show(2);
  EXPECT_EQ(count(), 2) << "the last one had arrived";
  EXPECT_EQ(talk.mLoopListView->Count(), 2);
  EXPECT_EQ(talk.inputField->Text(), "");
  view.EndLife();
}

TEST_F(ChatRules, AHistoryGrowsAtItsTopUntilItIsWhole) {
  using namespace proto::privatechat;
  UIChatMainPageView view;
  view.BeginLife();
  view.OnShow();
  GivePartners({7});
  view.switchPage->Toggle(1)->Press();
  PrivateUserChatPanel& talk = *view.PrivateChat->talk;
  // Answers the latest request with the letters from first to last, newest first. A late answer
  // carries no context, so nothing ties it to the request.
  const auto answer = [&](int first, int last, bool isLate = false) {
    GetChatResponse history;
    history.mutable_target_info()->set_uid(7);
    for (int id = last; id >= first; --id)
      *history.add_chat_info() = Letter(id, 7, kSelf, std::to_string(id));
    const auto asked = std::find_if(gateway->sent.rbegin(), gateway->sent.rend(),
                                    [](const auto& sent) { return sent.messageId == MTID_GET_CHAT; });
    FakeGateway::Sent sent = *asked;
    if (isLate) sent.context = {};
    Answer(sent, history);
  };
  answer(111, 160);
  talk.mLoopListView->PullDown();
  // The oldest letter loaded is 111, and the next page is asked for from there.
  EXPECT_EQ(gateway->Last<GetChatRequest>(MTID_GET_CHAT).last_chat_id(), 111);
  talk.mLoopListView->SetScrolledUp(true);
  // The same ten letters come three times and must be added once: 50 + 10 make the 60 counted
  // below.
  for (const bool isLate : {true, true, false}) answer(101, 110, isLate);  // it was asked for again
  ShortMessageData::Inst().GetShorMessages();
  answer(111, 160);
  EXPECT_EQ(talk.mLoopListView->Count(), 60);
  EXPECT_EQ(Texts(talk.mLoopListView).front(), "101");
  EXPECT_FALSE(talk.btnEarlier->Visible());
  ShortMessageData::Inst().GetShorMessages();
  // Letters 112 to 160 are already listed, so the page adds just 161. The older ones stay, because
  // the new page overlaps them.
  answer(112, 161);
  EXPECT_EQ(talk.mLoopListView->Count(), 61) << "what was loaded stays where the newest page joins it";
  EXPECT_TRUE(talk.mLoopListView->ScrolledUp()) << "he reads on";
  for (const int page : {0, 1}) view.switchPage->Toggle(page)->Press();
  EXPECT_FALSE(talk.mLoopListView->ScrolledUp()) << "what has come meanwhile counts as read now";
  talk.mLoopListView->SetScrolledUp(true);
  ShortMessageData::Inst().GetShorMessages();
  // With first above last the loop adds nothing, which gives an empty history.
  answer(1, 0);
  EXPECT_EQ(talk.mLoopListView->Count(), 0) << "it was deleted, and only the answer to that got lost";
  EXPECT_FALSE(talk.mLoopListView->ScrolledUp());
  view.EndLife();
}

TEST_F(ChatRules, APageListsItsOwnRoomAndCanMoveOn) {
  TestChatPage room(Room(1), false);
  PageGamingChat& page = room.page;
  Push(Line(Room(2), 9, "别处"));
  Announce(Room(2), proto::chat::AT_TOP, "别处的");
  Announce({}, proto::chat::AT_REMIND, "大家");
  Push(Line(Room(1), 9, "<size=99>a b/微笑"));
  // The brackets are dropped so that the text can't act as markup, the space becomes a
  // non-breaking one, and the code for a face becomes its sprite.
  EXPECT_EQ(Texts(page.mLoopListView), QStringList({"大家", "size=99a\u00a0b<sprite=Faces/0>"}));
  EXPECT_FALSE(page.topMsg->Visible());
  for (int i = 0; i < 100; ++i) Push(Line(Room(1), 9, QString::number(i)));
  // 102 lines were listed and the oldest are dropped. The check after it makes sure that the rows
  // and the data behind them lose the same ones.
  EXPECT_EQ(page.mLoopListView->Count(), 81);
  EXPECT_EQ(page.CurChatInfoList().front()->msg_content, Texts(page.mLoopListView).front());

  // The page leaves its old room before it is given the new one, and from then on lines of room 1
  // no longer reach it.
  page.LeaveRoom();
  page.InitParam(Room(2), &room, false);
  Push(Line(Room(1), 9, "旧的"));
  Push(Line(Room(2), 9, "新的"));
  EXPECT_EQ(Texts(page.mLoopListView), QStringList{"新的"});
  // Shielding empties the list of other players' lines and keeps out new ones, but not the
  // player's own. Lifting it doesn't bring the hidden ones back.
  page.SetIsShieldInfo(true);
  Push(Line(Room(2), 9, "新的"));
  EXPECT_TRUE(page.mLoopListView->Empty());
  Push(Line(Room(2), kSelf, "我的"));
  page.SetIsShieldInfo(false);
  EXPECT_EQ(Texts(page.mLoopListView), QStringList{"我的"});
}

// Two pages share one room, and the server is told when the last one goes. The broadcast page
// joins again and is then destroyed without leaving; that must count as leaving, or the final
// count would stay 0.
TEST_F(ChatRules, TheLastPageOfARoomLeavesIt) {
  TestChatPage game(Room(1), false);
  const auto left = [this] { return gateway->Count(proto::chat::LEAVE_ROOM); };
  {
    TestChatPage broadcast(Room(1), true);
    broadcast.page.LeaveRoom();
    EXPECT_EQ(left(), 0);
    broadcast.page.InitParam(Room(1), &broadcast, true);
  }
  game.page.LeaveRoom();
  EXPECT_EQ(left(), 1);
}

TEST_F(ChatRules, TheLiveShieldCountsWhatItHides) {
  TestChatPage room(Room(1), true);
  UIPart tab;
  room.page.textPageToggle = &tab;
  const auto shield = [](int type, int grade) {
    Msgs::Inst().Fire(eEventType::SETTING_ITEM_CHANGED, "SetLiveSheildType", MakeArgs(type, grade));
  };
  // Type 2 hides lines below the given grade, so 19 is hidden and 20 is shown. Type 1, used next,
  // hides even grade 30 but not the player's own line.
  shield(2, 20);
  for (const int grade : {19, 20}) Push(Line(Room(1), 9, QString::number(grade), "x", grade));
  shield(1, -8);
  Push(Line(Room(1), kSelf, "我"));
  for (int i = 0; i < 99; ++i) Push(Line(Room(1), 9, "x", "x", 30));
  EXPECT_EQ(Texts(room.page.mLoopListView), QStringList({"20", "我"}));
  // One line hidden by grade and 99 hidden by the second shield make 100, so changing the shield
  // doesn't restart the count. The next one turns it into 99+, and type 0 clears it.
  EXPECT_EQ(tab.Text(), "聊天(100)");
  Push(Line(Room(1), 9, "x"));
  EXPECT_EQ(tab.Text(), "聊天(99+)");
  shield(0, -8);
  EXPECT_EQ(tab.Text(), "聊天");
}

TEST_F(ChatRules, ANewcomerDoesNotTakeOverTheOpenConversation) {
  using namespace proto::privatechat;
  UIChatMainPageView view;
  view.BeginLife();
  view.OnShow();
  GivePartners({7});
  // The histories are fetched when the private page is opened, not while the lobby is in front.
  EXPECT_EQ(gateway->Count(MTID_GET_CHAT), 0) << "nothing is read behind the lobby";
  view.switchPage->Toggle(1)->Press();
  PrivateUserChatPanel& talk = *view.PrivateChat->talk;
  talk.inputField->Type("只给你");

  ChatNotify notify;
  notify.mutable_sender_info()->set_uid(9);
  *notify.mutable_chat_info() = Letter(200, 9, kSelf, "你好");
  gateway->Reply(ConstCfg::SVR_TYPE_PRIVATECHAT, MTID_SEND_CHATNOTIFY, notify);
  // The newcomer is listed first, yet the open conversation and the text begun in it still belong
  // to 7.
  EXPECT_EQ(Texts(view.PrivateChat->names->loopView), QStringList({"你好", "在吗"}));
  talk.inputField->Submit();
  EXPECT_EQ(gateway->Last<SendChatRequest>(MTID_SEND_PRIVATECHAT).target_uid(), 7);

  // Nor does he get what was begun when somebody turns to him, or when the server's list leaves the other
  // out.
  UIRows& names = *view.PrivateChat->names->loopView;
  // What was begun is kept for its partner: the field is empty for 9 and filled again for 7.
  talk.inputField->Type("还没写完");
  names.Press(names.IndexOf("uid", "9"), "open");
  EXPECT_EQ(talk.inputField->Text(), "");
  names.Press(names.IndexOf("uid", "7"), "open");
  EXPECT_EQ(talk.inputField->Text(), "还没写完");
  // Fifty partners, uids 20 to 69, without 7 among them. A list this long may simply have left him
  // out, so his conversation stays open; the list with one name that follows means he is gone, and
  // the page turns to 9.
  std::vector<qint64> latest(50);
  std::iota(latest.begin(), latest.end(), 20);
  GivePartners(latest);
  EXPECT_EQ(talk.curChatPlayer.uid(), 7);
  GivePartners({9});
  EXPECT_EQ(talk.curChatPlayer.uid(), 9) << "he was deleted elsewhere";
  EXPECT_EQ(talk.inputField->Text(), "");
  view.EndLife();
}

}  // namespace
