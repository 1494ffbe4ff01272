/*
 * Checks the frame of a game screen: how many moves the board shows, whose seconds it reads, the
 * phone's function bar and a view that closes by itself. The fixture gives each test a screen with
 * an empty 19-line board, and the tests move time on by ticking the FrameLoop, so no delay is
 * really waited for. GameScreen writes its draw and count operations into a string, which shows
 * which presses arrived and in what order.
 */
#include <gtest/gtest.h>

#include "board/rooms/local_room.h"
#include "engine/frame_loop.h"
#include "engine/singleton.h"
#include "game_view/frame/gaming_func_btns.h"
#include "game_view/frame/ui_gaming_view_base.h"
#include "game_view/frame/ui_show_fly_view.h"
#include "platform/profile.h"
#include "ui/ui_manager.h"

namespace {

class GameScreen : public UIGamingViewBase {
 public:
  Room* GetCurRoom() override { return &room; }
  using UIGamingViewBase::OnTrendJudge;
  void OnDraw() override { called += "draw "; }
  void OnApplyCount() override { called += "count "; }
  LocalRoom room;
  QString called;
};

class Frame : public testing::Test {
 protected:
  void SetUp() override {
    screen.room.Game().rule().setBoardSize(19);
    screen.room.GetChessData().Init(19, 0, nullptr, 650, true);
    screen.BeginLife();
    screen.chessBoard->InitBoard(ModuleUsage::Game, &screen);
  }
  void TearDown() override {
    screen.EndLife();
    Services::DropAll();
    // FunctionBarOnPhones changes the profile for the whole process; putting it back here keeps
    // that from reaching the next test.
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  void Play(int x, int y) {
    StoneColor stone;
    int taken;
    // A failed ASSERT leaves only this helper. The test goes on, one stone short.
    ASSERT_EQ(screen.room.GetChessData().PutStone(x, y, stone, taken), PutStoneResult::PUTSTONE_SUCCESS);
  }
  int Stones() const {
    const auto& points = screen.chessBoard->Picture().points;
    return std::count_if(points.begin(), points.end(),
                         [](const auto& p) { return p.stone != StoneColor::SC_NONE; });
  }
  GameScreen screen;
};

TEST_F(Frame, ShowsTheRoomAsFarAsItIsViewed) {
  for (int n = 0; n < 5; ++n) Play(n, n);
  screen.RefreshBoard();
  EXPECT_EQ(Stones(), 5);
  screen.RefreshBoard(3);
  EXPECT_EQ(Stones(), 2) << "the moves before the third";
  screen.RefreshBoard(99);
  EXPECT_EQ(Stones(), 5);
  screen.room.GetBoardOpStatus()._startRound = 4;
  screen.RefreshBoard(2);
  // The try starts at 4, so the 2 asked for is raised to 4, and three moves lie before the fourth.
  EXPECT_EQ(Stones(), 3) << "never less than where a try starts";
}

TEST_F(Frame, ReadsSecondsOfWhoIsToMove) {
  Play(3, 3);
  screen.RefreshBoard();
  GameTimeData& clocks = screen.room.GetGameTime();
  clocks.SetPlayerUid(1, 2);
  clocks.SynGameTime(1, 0, 4, 3, 180);
  clocks.SynGameTime(2, 0, 7, 3, 180);
  screen.ChessBoardReadSecond();
  // One stone has been played, so player 2 is to move and its 7 is read, not the 4 of player 1.
  EXPECT_EQ(screen.chessBoard->Picture().countdown, 7);
  clocks.SetOffLinePlayerUid(1);
  screen.ChessBoardReadSecond();
  EXPECT_FALSE(screen.chessBoard->Picture().countdown);
}

TEST_F(Frame, FunctionBarOnPhones) {
  AppRoot::SetProfile(PlatformProfile::Phone());
  GamingFuncBtns bar;
  bar.BeginLife();
  // Two columns push Regret and ShieldInfo, third and fourth in the list, into the overflow.
  bar.SetMaxColumn(2);
  using F = GamingFuncType;
  bar.InitFunc({F::Draw, F::ApplyCount, F::Regret, F::ShieldInfo}, &screen);
  const auto seen = [&bar] {
    QString text;
    for (int i = 0; i < bar.buttons->Count(); ++i)
      if (const auto* button = bar.buttons->Object<GamingFuncButton>(i); button->Visible())
        text += button->Text() + " ";
    return text.toStdString();
  };
  EXPECT_EQ(seen(), "和棋 申请数子 ");
  bar.togManage->Press();
  EXPECT_EQ(seen(), "和棋 申请数子 悔棋 屏蔽信息 ");
  bar.PointerWentUp();
  // Letting go has booked the closing for 0.3 s later, so after 0.2 s the toggle must still be on.
  FrameLoop::Inst().TickSeconds(0.2);
  EXPECT_TRUE(bar.togManage->IsOn());
  bar.GetFuncBtnGo(F::Draw)->Press();
  FrameLoop::Inst().TickSeconds(0.15);
  EXPECT_EQ(seen(), "和棋 申请数子 ");

  bar.SetButtonState(F::Draw, false, {});
  // The button is disabled by now, so this press must add nothing: the record below holds a single
  // "draw".
  bar.GetFuncBtnGo(F::Draw)->Press();
  // The empty first value leaves the button disabled and changes its visibility alone.
  bar.SetButtonState(F::Draw, {}, false);
  EXPECT_EQ(seen(), "申请数子 ");
  bar.SetButtonText(F::ShieldInfo, true);
  EXPECT_EQ(bar.GetFuncBtnGo(F::ShieldInfo)->Text(), "取消屏蔽");
  bar.GetFuncBtnGo(F::ApplyCount)->Press();
  EXPECT_TRUE(UIManager::Inst().LoadRing()->IsShown());
  EXPECT_EQ(screen.called, "draw count ");
  bar.SetButtonState(F::CallGM, true, true);  // not in the list
  bar.EndLife();
}

TEST_F(Frame, TheKnifeClosesByItself) {
  auto& ui = UIManager::Inst();
  ui.RegisterView<UIShowFlyView>(UIType::UIShowFly);
  const auto isOpen = [&ui] { return ui.GetExistUIView(UIType::UIShowFly) != nullptr; };
  using Type = UIShowFlyView::ShowFlyAniType;
  auto* view = ui.ShowUI<UIShowFlyView>(UIType::UIShowFly, MakeArgs(int(Type::Left)));
  EXPECT_TRUE(view->_leftAni->Visible());
  EXPECT_FALSE(view->_rightAni->Visible());
  FrameLoop::Inst().TickSeconds(1.4);
  EXPECT_TRUE(isOpen());
  FrameLoop::Inst().TickSeconds(0.2);
  EXPECT_FALSE(isOpen());
  ui.ShowUI(UIType::UIShowFly, MakeArgs(int(Type::Win20)));
  FrameLoop::Inst().Tick(2);
  // This type is gone within two frames, while Left above stays between 1.4 and 1.6 s.
  EXPECT_FALSE(isOpen());
}

}  // namespace
