/*
 * Draws the players' pages in a window and checks what can be seen, running each ScreensTest once
 * as a phone and once as a desktop. A test fills UserInfoData or answers through a fake gateway,
 * shows a page and calls Look(), which judges the visible texts and fails on QML warnings gathered
 * since SetUp(). HiddenRecords stands apart: it needs no window and reads the texts from the view
 * itself.
 */
#include <gtest/gtest.h>

#include <QtQml/qqmlextensionplugin.h>
#include <QElapsedTimer>
#include <QQuickWindow>

#include <ctime>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "platform/profile.h"
#include "players/messages/friends.pb.h"
#include "players/players_services.h"
#include "players/view/friends/ui_concern_view.h"
#include "players/view/ui_invite_game_view.h"
#include "players/view/ui_register_view.h"
#include "players/view/ui_user_info_view.h"
#include "state/user_info_data.h"
#include "ui/kit/theme/theme.h"
#include "ui/ui_manager.h"
#include "ui/ui_root.h"

// These plugins are linked statically and have to be imported by name, or the QML engine would not
// find their types.
Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)
Q_IMPORT_QML_PLUGIN(Client_PlayersPlugin)

namespace {

// A name full of markup. It must appear letter for letter; as rich text it would turn bold and ask
// for an image.
constexpr char kHostile[] = "<img src=\"http://127.0.0.1:9/x\"><b>林</b>&amp;";

// HiddenRecords relies on these numbers: 8 won and 4 lost make 12 recent games, and 312 wins of
// 599 are 52%.
UserPtr Player(quint32 uid, const QString& name) {
  auto user = std::make_shared<User>();
  user->uid = uid;
  user->userName = name;
  user->grade_old = 22;
  user->hide_game_record = false;
  user->totalwin = 312;
  user->totallost = 287;
  user->recent = "++-+--++++-+";
  user->recentwin = 8;
  user->recentlose = 4;
  user->nCondition = {0, 6, 8, 0};
  user->signature = "落子无悔，慢慢来。";
  user->avatarid = 7;
  user->occupation = 3;
  user->vespMoney = 12480;
  user->diamond = 60;
  user->country = 86;
  user->fansnum = 12;
  return user;
}

TEST(Profile, HiddenRecords) {
  UserInfoData& players = UserInfoData::Inst();
  // Records are hidden when either of the two players hides his own, except on one's own page and
  // from a moderator.
  const struct {
    bool self, moderator, selfHides, otherHides, hidden;
  } cases[] = {{true, false, true, true, false},
               {false, false, false, false, false},
               {false, false, true, false, true},
               {false, false, false, true, true},
               {false, true, true, true, false}};
  for (const auto& c : cases) {
    players.Self = Player(5, "me");
    players.Self->IsGM = c.moderator;
    players.Self->hide_game_record = c.selfHides;
    // On one's own page both names point to one object, so otherHides has no say there.
    players.Another = c.self ? players.Self : Player(9, "nine");
    if (!c.self) players.Another->hide_game_record = c.otherHides;
    UIUserInfoView view;
    // No UIManager shows this view, so its life is begun and ended by hand.
    view.BeginLife();
    view.OnShow();
    EXPECT_EQ(view.textTotalWin->Text(), c.hidden ? "--胜" : "312胜");
    EXPECT_EQ(view.textRecent->Text(), c.hidden ? "近--场（升降级）" : "近12场（升降级）");
    EXPECT_EQ(view.textTotalWinRate->Text(), c.hidden ? "--" : "52%");
    EXPECT_EQ(view.btnConcern->Visible(), !c.self);
    view.EndLife();
  }
  Services::DropAll();
}

// An invisible item ends the search below it, so texts inside hidden parts are not judged. The
// class is asked for by name because QQuickText is not part of Qt's public headers.
void CollectTexts(const QQuickItem* item, std::vector<const QQuickItem*>* texts) {
  if (!item->isVisible()) return;
  if (item->inherits("QQuickText")) texts->push_back(item);
  for (const QQuickItem* child : item->childItems()) CollectTexts(child, texts);
}

// Global because Qt takes a plain function as message handler, which cannot capture the fixture.
QStringList warnings;

class ScreensTest : public testing::TestWithParam<bool> {
 protected:
  void SetUp() override {
    // The parameter decides both the profile and the window size below; true is the phone.
    AppRoot::SetProfile(GetParam() ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    warnings.clear();
    previous_ = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext&, const QString& text) {
      // Only warnings that mention a .qml file count. The handler passes nothing on, so other
      // messages vanish while a test runs.
      if (type >= QtWarningMsg && text.contains(".qml")) warnings << text;
    });
    ASSERT_TRUE(UiRoot::Show(GetParam() ? QSize(375, 667) : QSize(1280, 800)));
    Session::Inst().SignIn(5, {}, "sign");
    UserInfoData::Inst().Self = Player(5, "林间一石");
    StartPlayersServices();
  }
  void TearDown() override {
    UiRoot::Close();
    Services::DropAll();
    qInstallMessageHandler(previous_);
    // The profile outlasts the fixture, so the desktop is put back for whatever test comes next.
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }

  // Every text lies inside the window, and names show as typed. With PICTURES set, what is seen goes there.
  static void Look(const char* name) {
    // Gives the page some frames to settle before it is judged.
    FrameLoop::Inst().TickSeconds(0.3);
    ASSERT_FALSE(UiRoot::Picture().isNull());
    if (const QString folder = qEnvironmentVariable("PICTURES"); !folder.isEmpty())
      UiRoot::SavePicture(u"%1/%2%3.png"_s.arg(folder, name, GetParam() ? "_phone" : ""));
    std::vector<const QQuickItem*> texts;
    CollectTexts(UiRoot::Window()->contentItem(), &texts);
    for (const QQuickItem* text : texts) {
      const QRectF place = text->mapRectToScene(text->boundingRect());
      const QString shown = text->property("text").toString();
      // Only the left and right edges are checked, with one pixel to spare.
      EXPECT_TRUE(place.left() >= -1 && place.right() <= UiRoot::Window()->width() + 1)
          << name << ": " << shown.toStdString();
      // Format 0 is plain text. Only texts that contain the tag are held to it.
      EXPECT_TRUE(!shown.contains("<img") || text->property("textFormat").toInt() == 0) << "not plain";
    }
    EXPECT_TRUE(warnings.isEmpty()) << warnings.join('\n').toStdString();
  }

  FakeGateway gateway_;
  QtMessageHandler previous_ = nullptr;
};
INSTANTIATE_TEST_SUITE_P(Layouts, ScreensTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Phone" : "Tabbed"; });

TEST_P(ScreensTest, Registration) {
  auto* view = UIManager::Inst().ShowUI<UIRegisterView>(UIType::UIRegister);
  ASSERT_TRUE(view);
  Look("register_empty");
  // A long name, to see that it still fits the narrow window.
  view->inputName->Submit("很长很长的名字");
  Look("register");
}

TEST_P(ScreensTest, OwnProfile) {
  UserInfoData::Inst().Another = UserInfoData::Inst().Self;
  ASSERT_TRUE(UIManager::Inst().ShowUI(UIType::UIUserInfo));
  Look("profile_self");
  UIManager::Inst().ShowUI(UIType::UIUpDownGradeRule, MakeArgs(UserInfoData::Inst().Self));
  Look("grade_rule");
}

TEST_P(ScreensTest, AnothersProfile) {
  for (const auto& [file, name] : {std::pair{"profile", "听雨"}, {"profile_hostile", kHostile}}) {
    UserInfoData::Inst().Another = Player(9, name);
    ASSERT_TRUE(UIManager::Inst().ShowUI(UIType::UIUserInfo));
    Look(file);
  }
  Theme::Inst().SetDark(true);
  Look("profile_dark");
  // The theme is shared by all tests, so it must not stay dark.
  Theme::Inst().SetDark(false);
}

// Also the benchmark: from the server's list to the drawn page.
TEST_P(ScreensTest, FiveHundredFollowedPlayers) {
  FakeGateway gateway;
  proto::friends::FetchFollowUidListStateResponse list;
  std::array<proto::userinfo::FetchUserBaseInfoListByUidResponse, 5> records;
  // The players come in five batches of 100: number 237 gets uid 337 in the follow list and its
  // record in batch 2. Both sides must use the same uid, or state and record would not meet.
  for (int i = 0; i < 500; ++i) {
    list.add_follow()->set_uid(100 + i);
    // The first two players get state 2, the next three 1 and the rest 0.
    list.mutable_follow(i)->set_state(i < 2 ? 2 : i < 5);
    records[i / 100].set_result(0);
    records[i / 100].set_idx(i / 100);
    auto* player = records[i / 100].add_simple_info();
    player->set_grade(i % 27);
    player->mutable_base_info()->set_uid(100 + i);
    player->mutable_base_info()->set_avatar(i % 49 + 1);
    player->mutable_base_info()->set_occupation(i < 6 ? i : 0);
    // The name with markup goes to the fourth player, near the top of the list.
    player->mutable_base_info()->set_nickname(i == 3 ? kHostile : "棋手" + std::to_string(i));
  }
  // Timed twice, as the first round may also pay for things that are loaded only once.
  for (const char* time : {"first", "again"}) {
    if (UIBase* open = UIManager::Inst().GetExistUIView(UIType::UIConcern)) open->Close();
    QElapsedTimer timer;
    timer.start();
    // Processor time is taken beside the elapsed time, so that waiting can be told from work.
    const std::clock_t before = std::clock();
    auto* view = UIManager::Inst().ShowUI<UIConcernView>(UIType::UIConcern);
    // The answer must carry the context of the request it belongs to, so that is taken from what
    // the page has just sent.
    const FakeGateway::Sent request = gateway.sent.back();
    FgwNetEvents::Inst().onReceiveFgwMessage(
        {0, request.serverType, request.messageId, 0, NetMessage::EncodeProto(list), request.context});
    for (const auto& batch : records) gateway.Reply(ConstCfg::USERINFO_SVR, 4011, batch);
    UiRoot::Window()->grabWindow();  // UiRoot::Picture() would wait for animations first
    printf("a follow list of 500, %s: %lld ms, %ld ms of processor time\n", time, timer.elapsed(),
           (std::clock() - before) * 1000 / CLOCKS_PER_SEC);
    EXPECT_EQ(view->loopView->Count(), 500);
    EXPECT_GT(view->findChildren<ConcernItem*>().size(), 5) << "the time includes the rows";
    EXPECT_LT(view->findChildren<ConcernItem*>().size(), 60) << "only the rows in sight are made";
  }
  Look("follow_500");
}

TEST_P(ScreensTest, Invitation) {
  auto* view = UIManager::Inst().ShowUI<UIInviteGameView>(
      UIType::UIInviteGame, MakeArgs(InviteData::FriendInvitType::InnerGame, Player(9, kHostile)));
  ASSERT_TRUE(view);
  Look("invite_form");
  view->btnSend->Press();
  // Nobody answers the request here, so the load ring is removed by hand and the event alone
  // brings up the waiting state, with 10 seconds.
  UIManager::Inst().HideLoadRing();
  Msgs::Inst().Fire(eEventType::OpenWaiting, MakeArgs(10));
  Look("invite_waiting");
  // Hidden first, so that the form opens anew for the other kind of invitation, which is given no
  // player.
  UIManager::Inst().HideUI(view);
  UIManager::Inst().ShowUI(UIType::UIInviteGame, MakeArgs(InviteData::FriendInvitType::LADGame));
  Look("invite_versus");
}

TEST_P(ScreensTest, Confirmation) {
  // Notice and player are handed straight to ShowPanel(), so this page needs neither the gateway
  // nor a profile from the web.
  auto notice = std::make_shared<proto::room::GameRuleConfirmNotify>();
  notice->set_timeout_sec(30);
  notice->mutable_rule()->set_boardsize(19);
  notice->mutable_rule()->set_playing_type(2);
  notice->mutable_rule()->set_black_uid(-1);
  notice->mutable_rule()->set_handicap(0);
  notice->mutable_rule()->set_jushi_time(600);
  notice->mutable_rule()->set_dumiao_num(3);
  notice->mutable_rule()->set_dumiao_time(30);
  InviteData::ShowPanel(notice, Player(9, kHostile));
  Look("invited");
}

}  // namespace
