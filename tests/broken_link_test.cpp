// A link that breaks in the middle of a request: nothing is lost, done twice, or passed over in silence.
#include <gtest/gtest.h>

#include <QRegularExpression>
#include <QTemporaryDir>

#include <stdexcept>

#include "service/analysis/points.h"
#include "service/analysis/test_lost_group.h"
#include "service/chat/chat_rooms.h"
#include "service/core/store.h"
#include "service/records/record_store.h"
#include "tests/driven_client.h"

namespace {

// Most of these end in a dot, for the name of a control to follow. kKept has none, as it also
// serves as the name of the page itself.
const QString kLobby = u"UIChatMainPage.LobbyChat."_s, kTalk = u"UIChatMainPage.PrivateChat.talk."_s,
              kSupport = u"UICallGMByUser.chat."_s, kReview = u"UIGamingChessbook.kairoFupan."_s,
              kKept = u"UIGamingRecordBook"_s, kEditor = u"UIGMAlterPlayerInfo."_s;
constexpr int kRenameCard = 1;
const QString kLine = u"明晚八点见"_s, kNoNetwork = u"网络错误，请稍后重试"_s;

// The parameter says what gets lost. With true the service does what was asked and its answer is
// lost; with false the request itself is lost. Either way the errand has to be done exactly once
// in the end, and the player has to be told what happened.
struct BrokenLink : testing::TestWithParam<bool> {
  // One thing to ask of the service, as steps that the test calls in this order: open, ask, hear,
  // askAgain if the request was lost, and see. In between, done is read again and again, so it
  // must only look and change nothing.
  struct Errand {
    // An empty page means that the first client has nothing to close afterwards.
    const char *name, *page;
    std::function<void()> open, ask;
    std::function<qint64()> done;    // how often the service has done it
    std::function<void()> hear;      // what is said when no answer came
    std::function<void()> askAgain;  // none where the client does it by itself
    std::function<void()> see;       // that the page shows it as done
  };

  void SetUp() override {
    ASSERT_TRUE(service_.Listen());
    Player& snow = *service_.players().FindByOpenId("snow");
    GameRecord game = GameWithALostGroup();
    game.black = GameRecord::Side::Of(Moon());
    game.white = GameRecord::Side::Of(snow);
    game.winner = 2;
    game.points = GameRecord::ByResignation;
    record_ = RecordStore(service_).Add(game);
    // Written straight into the store, this gives the private talk one line to begin with. It is a
    // received line, with sent = 0, so PrivateLine's count of sent ones leaves it out.
    service_.store().Run(
        "INSERT INTO private_messages (owner, partner, sent, unread, content, time) VALUES (?, ?, 0, 1, ?, "
        "1)",
        {Moon().uid, snow.uid, u"什么时候下棋"_s});
    // Two cards, so that a second use by mistake would be possible and would show.
    service_.players().AddItems(Moon().uid, kRenameCard, 2);
    ChatRooms& rooms = ChatRooms::Of(service_);
    // The earlier handler is copied into the new one before it is replaced, and is still called,
    // so whatever relied on it goes on working.
    rooms.onSaid = [this, before = rooms.onSaid](const auto& room, const Player& speaker,
                                                 const QString& line) {
      // Other lines are passed on but not counted.
      said_ += line == kLine;
      if (before) before(room, speaker, line);
    };
    for (const auto& [client, account] : {std::pair(&moon_, "moon"), std::pair(&moderator_, "moderator")}) {
      client->SignIn(account);
      client->Wait("UIMainPage");
    }
  }
  Player& Moon() { return *service_.players().FindByOpenId("moon"); }
  // The text is put behind FROM as it stands, so it may carry a condition, as in "private_messages
  // WHERE sent".
  qint64 Count(const QByteArray& rows) { return service_.store().Number("SELECT COUNT(*) FROM " + rows); }
  // The doors are on the main page, which an earlier errand may have left behind another one.
  void OpenDoor(const QString& door) {
    moon_.Ask({"show", "UIMainPage"});
    moon_.PressDoor(door);
  }
  // Waits for words that are new: what was told before the errand has to come first, taken
  // literally, and the text somewhere after it. toldBefore_ is read when the returned function
  // runs, not when it is made, because the errand is built before that text is taken.
  std::function<void()> Hears(const QString& text) {
    return [this, text] {
      moon_.Wait("window.told", QRegularExpression::escape(toldBefore_) + u".*%1.*"_s.arg(text));
    };
  }

  // The client finds out by itself how the purchase ended. Once the link is back it says whether
  // it went through, and only after a failure does the player buy again.
  Errand Purchase() {
    const auto buy = [this] {
      moon_.PressRow("UIShop.diamondView", "TextName", "1万金币", "buy");
      moon_.Press("UIExchange.btnExchange");
    };
    return {"purchase",
            "UIShop",
            [this] { OpenDoor("BtnExchange"), moon_.Wait("UIShop.textDiamond.text", "600"); },
            buy,
            [this] { return Count("purchases"); },
            [this] {
              // The timeout is told first; the dialog that follows depends on whether the service
              // had done the purchase.
              Hears(u"连接超时，请检查您的网络。"_s)();
              moon_.AnswerTip(GetParam() ? "兑换成功" : "兑换没有成功，请重试");
            },
            [this, buy] { buy(), moon_.AnswerTip("兑换成功"); },
            [this] { moon_.Wait("UIShop.textDiamond.text", QString::number(Moon().diamonds)); }};
  }
  // What is done is counted by the cards that are gone: 2 - 2 = 0 before, 2 - 1 = 1 after one use,
  // and 2 if both were taken.
  Errand RenameCard() {
    const auto use = [this] { moon_.Press("UIModifyName.btnConfirm"); };
    return {"rename card", "UIShop",
            [this] {
              OpenDoor("BtnExchange");
              moon_.Press("UIShop.switchPage.toggles[1]");
              moon_.PressRow("UIShop.backpackView", "TextName", "改名卡");
              moon_.Type("UIModifyName.inputName", "新月");
              // The check of the name is a matter of its own and has to be over while the link is
              // still good, or the loss could hit it instead of the card.
              moon_.Wait("UIModifyName.textTip.text", "用户名可用");
            },
            use, [this] { return 2 - service_.players().ItemCount(Moon().uid, kRenameCard); },
            Hears("没有收到答复，正在确认是否已使用"),
            // No other card is taken before the backpack has shown whether the first one was.
            [this, use] { Hears(kNoNetwork)(), use(); },
            [this] {
              moon_.AnswerTip("修改昵称成功");
              moon_.Wait("UIShop.backpackView[0].TextCount", ".*>1<.*");
            }};
  }
  // The page is closed as soon as the line is sent, so the failure has to be told outside the
  // chat, and the unsent line has to be back in the input when the page is opened again.
  Errand LobbyLine() {
    return {"line in the lobby",
            "UIChatMainPage",
            [this] { OpenDoor("BtnChat"), moon_.Wait(kLobby + "mLoopListView"); },
            [this] { moon_.Say(kLobby, kLine), moon_.Close("UIChatMainPage"); },
            [this] { return said_; },
            Hears(kNoNetwork),
            [this] {
              OpenDoor("BtnChat");
              moon_.Wait(kLobby + "inputField.text", kLine);
              moon_.Press(kLobby + "btnSend");
            },
            [this] { OpenDoor("BtnChat"); }};  // nobody learns what was said while he was away
  }
  // The line stays in the input after a failure, so a press on the button is enough to send it
  // again.
  Errand PrivateLine() {
    return {"private line",
            "UIChatMainPage",
            [this] {
              OpenDoor("BtnChat");
              moon_.Press("UIChatMainPage.switchPage.toggles[1]");
              moon_.PressRow("UIChatMainPage.PrivateChat.names.loopView", "name", "听雪");
              moon_.Wait(kTalk + "mLoopListView.count", "1");
            },
            [this] { moon_.Say(kTalk, kLine); },
            [this] { return Count("private_messages WHERE sent"); },
            Hears("网络错误，发给听雪的消息请稍后重试"),
            [this] { moon_.Press(kTalk + "btnSend"); },
            [this] {
              // The line from SetUp and the new one make 2; a line shown twice would make 3. The
              // empty input shows that it isn't held for another sending.
              moon_.Wait(kTalk + "mLoopListView.count", "2");
              moon_.Wait(kTalk + "inputField.text", "");
            }};
  }
  // Here the line is written anew for the second try. What counts at the end is the last row,
  // index -1, which must not be marked as failed.
  Errand SupportLine() {
    const auto say = [this] { moon_.Say(kSupport, kLine); };
    return {"line to the support",
            "UICallGMByUser",
            [this] { OpenDoor("BtnCallGM"), moon_.Wait("UICallGMByUser"); },
            say,
            [this] { return Count("support_messages"); },
            Hears("网管服务没有响应"),
            say,
            [this] { moon_.Wait(kSupport + "mLoopListView[-1].failed", "false"); }};
  }
  // The flag becomes 0 or 1, so the count tells whether the records are hidden but not how often
  // that was asked. A switch turned back by a second request would give 0.
  Errand RecordsSwitch() {
    const auto hide = [this] {
      moon_.Press("UISetting.togShowMyRecord");
      moon_.AnswerTip("取消展示战绩信息将无法查看他人战绩信息");
    };
    return {"switch of the records",
            "UISetting",
            [this] {
              OpenDoor("BtnSetting");
              moon_.Press("UISetting.pageSwitchs.toggles[4]");
            },
            hide,
            [this] { return Moon().hideRecords; },
            Hears(kNoNetwork),
            hide,
            [this] { moon_.Wait("UISetting.togShowMyRecord.isOn", "false"); }};
  }
  // Nothing is said of the loss and nobody asks again: the client repeats the request by itself.
  // The service is asked whether it has noted a review of this very record for the player.
  Errand Review() {
    return {
        "review by the AI",
        "UIGamingChessbook",
        [this] {
          // The one row is the game that SetUp has stored.
          OpenDoor("BtnChessBook");
          moon_.Wait("UIChessBook.loopView.count", "1");
          moon_.Ask({"do", "UIChessBook.loopView", "Press", "0", "open"});
          moon_.Wait(kReview + "btnFuPan.visible", "true");
        },
        [this] { moon_.Press(kReview + "btnFuPan"); },
        [this] { return AnalysisPoints::Of(service_).Has(Moon().uid, AnalysisPoints::Use::Review, record_); },
        [] {},
        nullptr,
        [this] {
          // The result takes longer than a page does, hence the longer limit.
          moon_.Wait("tip.textContent.text", ".*胜率曲线申请成功.*", 55);
          moon_.Press("tip.buttonClose");
        }};
  }
  // A game noted down by hand, given names and one stone, and then judged. Judging it stores a
  // record, so the number of records kept by the player, none at first, tells how often it was
  // done.
  Errand KeptResult() {
    const auto judge = [this] {
      moon_.PressFunction(kKept, "判定胜负");
      moon_.Press("UIJudgeWinner.btnConfirm");
      moon_.AnswerTip("判定胜负后.*");
    };
    return {"result of a kept game",
            "UIGamingRecordBook",
            [this] {
              OpenDoor("BtnJiPu");
              for (const auto& [field, text] :
                   {std::pair("GameName", "周末练习赛"), {"BlackName", "小林"}, {"WhiteName", "老周"}})
                moon_.Type(u"UIRecordSetting.input%1"_s.arg(QLatin1String(field)), text);
              moon_.Press("UIRecordSetting.btnConfirm");
              moon_.AnswerTip("请及时记谱.*");
              moon_.Wait(kKept + ".visible", "true");
              // The page may not take the first tap, so taps go on until a stone is there.
              moon_.PutStoneUntil(kKept, 3, 3,
                                  [this] { return moon_.Is(kKept + ".chessBoard.stones", ".*1.*"); });
            },
            judge,
            [this] { return std::ssize(RecordStore(service_).KeptBy(Moon().uid, {})); },
            Hears("连接记谱服务超时，请稍后重试"),
            judge,
            [this] {
              // If the game was stored before the link broke, the client learns in a dialog that
              // it has ended. Otherwise the second judging leaves its result as the last message.
              if (GetParam()) return moon_.AnswerTip("这盘棋已经结束.*");
              moon_.Wait(kKept + ".JiPuMessage[-1].text", "胜负已判定.*");
            }};
  }
  // The moderator sets a sum and doesn't add to one: from 1000 coins the field gets 1500, and done
  // gives (1500 - 1000) / 500 = 1. The sum is worked out when the errand is made, so it has to be
  // made after the purchase.
  Errand CoinsEdit() {
    const QString sum = QString::number(Moon().money + 500);
    const auto give = [this, sum] {
      moderator_.Type(kEditor + "_Input_Gold", sum);
      moderator_.Press(kEditor + "_Button_Save");
      moderator_.AnswerTip("确定要修改.*");
    };
    return {"coins from a moderator",
            "",
            [this] {
              moderator_.PressDoor("BtnGM");
              moderator_.EditPlayer(Moon());
            },
            give,
            [this, before = Moon().money] { return (Moon().money - before) / 500; },
            [this] { moderator_.AnswerTip("没有收到修改结果.*"); },
            [this, give] { give(), moderator_.AnswerTip("操作成功"); },
            [this, sum] { moderator_.Wait(kEditor + "_Input_Gold.text", sum); }};
  }

  // The order matters: members are destroyed from the last to the first, so the clients go before
  // the service they talk to, and the folder goes when nobody uses it any longer.
  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.filePath("service"), 0}};
  DrivenClient moon_{service_, folder_.filePath("moon"), {"--layout", "desktop"}};
  DrivenClient moderator_{service_, folder_.filePath("moderator"), {"--layout", "desktop"}};
  QString toldBefore_;
  qint64 record_ = 0, said_ = 0;
};

TEST_P(BrokenLink, EachErrandIsDoneOnce) {
  const bool isDoneBefore = GetParam();  // then only the answer is lost
  // Coins are edited last: what he has bought is in the sum.
  for (Errand (BrokenLink::*make)() :
       {&BrokenLink::Purchase, &BrokenLink::RenameCard, &BrokenLink::LobbyLine, &BrokenLink::PrivateLine,
        &BrokenLink::SupportLine, &BrokenLink::RecordsSwitch, &BrokenLink::Review, &BrokenLink::KeptResult,
        &BrokenLink::CoinsEdit}) {
    // Made one by one and not all beforehand, since CoinsEdit reads the player's coins while it is
    // built.
    const Errand errand = (this->*make)();
    SCOPED_TRACE(errand.name);
    errand.open();
    // Taken after the page is open, so that nothing said on the way there passes for news of the
    // loss.
    toldBefore_ = moon_.Get("window.told");
    // The long delay lets the service do its work while the answer is held back; "drop" loses the
    // request before anything is done.
    service_.Misbehave(isDoneBefore ? "delay=60000" : "drop");
    errand.ask();
    // The link may be broken only after the work is done, or the case would turn into the other
    // one. With a dropped request there is nothing to wait for.
    ASSERT_TRUE(!isDoneBefore || Until([&] { return errand.done() == 1; }));
    service_.Misbehave("restart=1");
    errand.hear();
    // Both clients lose their link, whichever of them has the errand, and the steps that follow
    // need them back.
    for (const char* account : {"moon", "moderator"}) {
      const qint64 uid = service_.players().FindByOpenId(account)->uid;
      ASSERT_TRUE(Until([&] { return service_.IsOnline(uid); }, 30));
    }
    // If only the answer was lost, the player must not have to ask again: the client has to find
    // out by itself.
    if (!isDoneBefore && errand.askAgain) errand.askAgain();
    EXPECT_TRUE(Until([&] { return errand.done() == 1; }, 30));
    errand.see();
    // Looked at once more after the page has shown its result, to catch a second doing that came
    // late.
    EXPECT_EQ(errand.done(), 1);
    if (*errand.page) moon_.Close(errand.page);
  }
}

// Names the two runs "answer" and "request" after what is lost, in place of numbers.
INSTANTIATE_TEST_SUITE_P(Lost, BrokenLink, testing::Bool(),
                         [](const auto& info) { return std::string(info.param ? "answer" : "request"); });

}  // namespace
