// The game screens as they are drawn, in both layouts and styles. With PICTURES=folder in the environment
// each state is kept as a picture, to be looked at.
#include <QtQml/qqmlextensionplugin.h>
#include <QQuickWindow>

#include "engine/literals.h"
#include "foundation/settings/xml_setting.h"
#include "game/messages/game_counting.pb.h"
#include "game/messages/game_judgement.pb.h"
#include "game/messages/game_result.pb.h"
#include "game/messages/kobachess.pb.h"
#include "game_view/ai/ui_ai_gaming_view_pc.h"
#include "game_view/dialogs/ui_judge_winner_view.h"
#include "game_view/end/ui_gaming_end_normal_view.h"
#include "game_view/screens/test_game.h"
#include "game_view/test_pictures.h"
#include "platform/profile.h"

using namespace proto::game;

namespace {

struct Look {
  bool phone, dark;
};

// Moves are pairs of letters, column then row, counted from a = 0: gd is (6, 3). Tests below take
// the games by index, so 13 has to stay at [1] and 19 at [2].
constexpr struct {
  int size;
  const char* moves;
} kGames[] = {
    {9, "gdccecggcfddeghehddbhfhggefbhbfhehbebffffggigfhhedafagaebhcedeebgb"},
    {13,
     "kdddjkdjckcjdkjijfhichgcbjcfgkjjkkbibkbhcibgejecichbikjblbjckhidkjgfdieggihhghhgehfgdgdfkbhjcgifjeiejgk"
     "iliaifhhkhlgjglfj"},
    {19,
     "pdcpppdcepeqfqdqfpcnjpcejcqnqlonnpmnlppfndqdqcqercqjqormpknkgcpoqpcjnfffflphfjehsfrhknngklliebdlendbjif"
     "bgbecfrerlghfgirorpspsq"
     "sorrgahafajemgmfofhcrffdedoopnnnnmnosemmmllmllkkoeodfsgseshrlhkgfcomrlnlmjpjqkokfenimiqmpipmrnojrdsceig"
     "dekfkghhhhg"},
};

// Runs its tests once for each layout and style. Inside the class the name Look means the method,
// which hides the struct, so parameters are read through GetParam().
class GamePictures : public TestGame, public testing::WithParamInterface<Look> {
 protected:
  void SetUp() override {
    // The profile comes before the base's set-up, so that whatever is built there already sees the
    // layout.
    AppRoot::SetProfile(GetParam().phone ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    TestGame::SetUp();
    UserInfoData::Inst().Self->totalwin = 5;
    XmlSetting::Inst().m_CurrentBackground = GetParam().dark ? "bg_zhengshi" : "bg_2";
    window.Open(GetParam().phone);
  }
  void TearDown() override {
    window.Close();
    TestGame::TearDown();
    // The profile outlives the test, and a fixture that sets none, such as WindowSizes, counts on
    // finding the desktop one.
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  void Look(const QString& name) {
    // The name running-19 on a dark phone gives running-19-phone-dark. All three arguments go into
    // one arg() call, so a %1 inside the name would not be filled in again.
    window.Look(
        u"%1-%2-%3"_s.arg(name, GetParam().phone ? "phone" : "desktop", GetParam().dark ? "dark" : "light"));
  }
  // Fills the member list with seven users by one page from the list server. The page has to bear
  // the room's key and order 1, which the list starts with; a page of another order is dropped.
  void Watchers() {
    proto::user_list_room::FetchRoomListResponse page;
    page.set_result(0);
    page.set_rule_type(1);
    page.set_page(1);
    page.mutable_room_key()->set_svr_type(ConstCfg::GAME_SVR);
    page.mutable_room_key()->set_room_id(7);
    page.mutable_room_key()->set_create_time(1);
    const char* const names[] = {"林间一石", "听雨", "石渡", "青衫", "云中客", "半目胜负的人生名字很长",
                                 "老周"};
    for (int i = 0; i < 7; ++i) {
      auto* entry = page.add_user_list();
      entry->set_id(i + 1);
      entry->set_nickname(names[i]);
      entry->set_username(names[i]);
      entry->set_grade(22 - i);
      entry->set_total_won(120 - 7 * i);
      entry->set_total_lost(80 + i);
    }
    page.set_total_user_cnt(7);
    gateway->Reply(ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR, proto::user_list_room::FETCH_ROOM_LIST, page);
  }

  TestPictures window;
};
INSTANTIATE_TEST_SUITE_P(Looks, GamePictures,
                         testing::Values(Look{false, false}, Look{false, true}, Look{true, false},
                                         Look{true, true}),
                         [](const auto& info) {
                           // gtest wants test names that are unique and made of letters, digits
                           // and underscores; the four looks give DesktopLight, DesktopDark,
                           // PhoneLight and PhoneDark.
                           return std::string(info.param.phone ? "Phone" : "Desktop") +
                                  (info.param.dark ? "Dark" : "Light");
                         });

// Black owns the left half of the board.
QString Territory(int size) {
  // Rows are 19 apart whatever the size, and points off a smaller board stay 0. At size 9, size /
  // 2 is 4: columns 0 to 3 are black's, 4 is nobody's, 5 to 8 are white's, and point (5, 2) sits
  // at 2 * 19 + 5 = 43.
  QString territory(361, u'0');
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) territory[y * 19 + x] = x < size / 2 ? u'1' : x > size / 2 ? u'2' : u'0';
  return territory;
}

TEST_P(GamePictures, AGameAgainstAPerson) {
  for (const auto& [size, moves] : kGames) {
    // When no pictures are kept, the smaller boards are left out and the 19 board alone is played
    // through.
    if (size != 19 && !TestPictures::AreKept()) continue;
    const QString name = QString::number(size);
    StartGame({.size = size});
    Watchers();
    FrameLoop::Inst().TickSeconds(0.6);
    if (size == 19) Look("start");
    FrameLoop::Inst().TickSeconds(1);
    Clocks(768, 571);
    Play(moves);
    FrameLoop::Inst().TickSeconds(1);
    Look("running-" + name);
    // The point is free in all three games, (9, 18) on the 19 board, so the tap can bring up the
    // question whether to play there. That has to be hidden again or it would stay in the later
    // pictures.
    Screen().chessBoard->Tap(size / 2, size - 1);
    if (size == 19) Look("confirm");
    Screen().chessBoard->HideAllTipUI();
    if (size == 19) {
      // Each panel or mode is closed before the next is opened, because Look takes the window as
      // it stands.
      Screen()._playerInfo->btnRule->Press();
      Look("rule");
      Screen()._playerInfo->goRule->Hide();
      Screen()._immerseMode->EnterImmerseMode(false);  // the window keeps its size
      FrameLoop::Inst().Tick();
      Look("immersed");
      Screen()._immerseMode->ExitImmerseMode(false);
      Screen()._funcBtns->togManage->Press();
      Look("more");
      Screen()._funcBtns->HideFuncBtns();
    }

    // The request must come first and no move may follow it: a judgement is shown only on the
    // board it was asked for.
    Screen().chessBoard->OnTrendJudgeRequest();
    JudgmentFormsResultNotify forms;
    forms.set_result(0);
    forms.set_china_position_judge(Territory(size).toStdString());
    forms.mutable_judge()->set_komi("3.75");
    forms.mutable_judge()->set_black_points("60");
    forms.mutable_judge()->set_white_points("52");
    forms.mutable_judge()->set_black_capture(4);
    forms.mutable_judge()->set_white_capture(7);
    FromGame(GC_JUDGMENT_FORMS_RESULT_NOTIFY, forms);
    Look("judged-" + name);

    CalculateConfirmNotify count;
    count.set_result(0);
    count.set_type(CPT_RESULT);
    // Dividing by 2.0f keeps the half: 361 / 2 + 8 is 188.5 stones, and the 9 board gets 48.5.
    count.set_black_shuzi(size * size / 2.0f + 8);
    count.set_china_position_judge(Territory(size).toStdString());
    FromGame(GC_CALCULATE_CONFIRM_NOTIFY, count);
    Look("counting-" + name);
    AnswerTip(true);

    SetGameResultNotify end;
    end.set_result(0);
    end.set_winner(1);
    end.set_points(425);
    end.set_reason(KOBAChess::EER_CALCULATE_END);
    FromGame(GC_SET_GAME_RESULT_NOTIFY, end);
    Look("end-" + name);
    UIManager::Inst().HideUI(UIType::UIGamingEnd);
    Look("over-" + name);
  }
}

// Whatever the window, the board takes most of it and everything else finds its place: the chat as a sheet,
// if need be.
class WindowSizes : public TestGame, public testing::WithParamInterface<QSize> {};
INSTANTIATE_TEST_SUITE_P(Desktop, WindowSizes,
                         testing::Values(QSize(1920, 1080), QSize(1024, 728), QSize(900, 480),
                                         QSize(820, 1180)));

TEST_P(WindowSizes, TheBoardComesFirst) {
  TestPictures window;
  const QSize size = GetParam();
  window.Open(false, size);
  StartGame({});
  Play(kGames[2].moves);
  window.Look(u"size-%1x%2"_s.arg(size.width()).arg(size.height()));
  // The board is measured against the shorter side of the window: at 900 x 480 it must be wider
  // than 278.4, at 820 x 1180 wider than 475.6.
  const double side = Screen().chessBoard->Geometry().Wood().width();
  EXPECT_GT(side, 0.58 * std::min(size.width(), size.height()));
  // Either the chat is in sight or the button that opens it is, not both and not neither. The
  // press follows in every size, so where the chat already has its place the press must not hide
  // it.
  EXPECT_NE(Screen()._GamingChat->InSight(), Screen().togSheet->Visible());
  Screen().togSheet->Press();
  EXPECT_TRUE(Screen()._GamingChat->InSight());
  window.Look(u"size-%1x%2-chat"_s.arg(size.width()).arg(size.height()));
  window.Close();
}

// The lowest phones have hardly more room than the board takes.
class LowPhone : public TestGame {
 protected:
  void SetUp() override {
    AppRoot::SetProfile(PlatformProfile::Phone());
    TestGame::SetUp();
    window.Open(true, {320, 480});
  }
  void TearDown() override {
    window.Close();
    TestGame::TearDown();
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  TestPictures window;
};

TEST_F(LowPhone, NothingLiesOverAClockInImmersiveMode) {
  StartGame({});
  Screen()._immerseMode->EnterImmerseMode(false);
  FrameLoop::Inst().Tick();
  window.Look(u"immersed-low"_s);
  // Rectangles in scene coordinates, so that panels with different parents can be compared. Each
  // is drawn in by 1 on every side, so an overlap of less than 2 does not count.
  std::vector<QRectF> places;
  for (const MovablePanel* part : Screen().findChildren<MovablePanel*>())
    if (part->IsAway())
      places.push_back(part->Panel()->mapRectToScene(part->Panel()->boundingRect()).adjusted(1, 1, -1, -1));
  // Checked first, as the loop below would pass on an empty list. Four places make six pairs.
  EXPECT_EQ(places.size(), 4u) << "the board, two players, and whose turn it is";
  for (size_t i = 0; i < places.size(); ++i)
    for (size_t j = 0; j < i; ++j) EXPECT_FALSE(places[i].intersects(places[j])) << i << " and " << j;
}

// --- Against the AI ---

TEST_P(GamePictures, AGameAgainstTheAI) {
  UIManager& ui = UIManager::Inst();
  ui.ShowUI(UIType::UIAISetting);
  Look("ai-setting");
  ui.HideUI(UIType::UIAISetting);
  UserInfoData::Inst().Self->userName = "林间一石";
  UserInfoData::Inst().Self->grade_old = 20;
  auto* view = ui.ShowUI<UIAIGamingView_PC>(UIType::UIGamingAI,
                                            MakeArgs(AIGameInitDto{.ai_level = 2, .board_size = 13}));
  ASSERT_TRUE(view);
  FrameLoop::Inst().TickSeconds(2);
  Msgs::Inst().Send(AIGameMsgID::VC_SET_PIECE, 9, 3, 1);
  FrameLoop::Inst().TickSeconds(2.5);
  Look("ai-running");
  Msgs::Inst().Fire(AIGameMsgID::VC_SURRENDER);
  Look("ai-end");
}

// --- What comes after a game ---

TEST_P(GamePictures, Dialogs) {
  UIManager& ui = UIManager::Inst();
  UserInfoData::Inst().Self->userName = "林间一石";
  UserInfoData::Inst().Self->grade_old = 20;
  ui.ShowUI(UIType::UIGameUpDownGrade, MakeArgs(1));
  Look("dialog-grade");
  ui.HideUI(UIType::UIGameUpDownGrade);
  UIJudgeWinnerView::ShowUI(0, {});
  ui.GetExistUIView<UIJudgeWinnerView>(UIType::UIJudgeWinner)->dropType->Select(1);
  Look("dialog-judge");
  ui.HideUI(UIType::UIJudgeWinner);
  ui.ShowUI(UIType::UIRefBranch, MakeArgs(QPointer<UIBase>()));
  Look("dialog-branch");
  ui.HideUI(UIType::UIRefBranch);

  // The end view needs a game: the data of both players and the shared room come from the one
  // started here, so this has to happen before GameEndDto is filled.
  StartGame({.size = 13});
  Play(kGames[1].moves);
  GameEndDto end{.leftPlayer = PlayerMgr::Inst().SelfUserInfo(),
                 .rightPlayer = PlayerMgr::Inst().OpponentUserInfo(),
                 .winnerColor = 2,
                 .point = 425,
                 .reason = KOBAChess::EER_AI_JUDGE,
                 .des = {}};
  ui.ShowUI(UIType::UIGamingEndNormal, MakeArgs(end, std::shared_ptr<Room>(Screen().curRoom), ShareData()));
  Look("dialog-endboard");
}

}  // namespace
