/*
 * Tests the record screen from the outside: they open a record, press its controls, feed replies
 * through the fake gateway and check the stones, texts and requests that follow. RecordScreen runs
 * without a window and moves time on with FrameLoop's TickSeconds; DrawnRecord opens a real window
 * per layout for keys, mouse and pictures. Positions are mostly checked by counting stones. The
 * slider is one ahead of the move number, so ChangeSliderValue(5) shows the position after move 4.
 */
#include <gtest/gtest.h>

#include <QTest>

#include "analysis/kairo_data.h"
#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "game_view/charts/chart_item.h"
#include "game_view/test_pictures.h"
#include "platform/profile.h"
#include "records/view/library/ui_kai_ro_jing_jie_list_view.h"
#include "records/view/record/test_record_screen.h"
#include "ui/dialogs/folder_browser_helper.h"
#include "ui/shell/press_guard.h"
#include "ui/tips/ui_common_tip_view.h"

using namespace proto::kairo;

namespace {

// The advice is a line of two stones, white and then black, with the figures given for white. It
// therefore suits hands with an even number, which are white's in Sgf.
constexpr char kWhiteAdvice[] =
    R"({"result":0,"winratelist":"62","scorelist":"3.4","refpiclist":[{"c":2,"x":9,"y":9},{"c":1,"x":10,"y":9}]})";

// Equals the move number in records from Sgf, since their two sides fill the board from opposite
// edges and capture nothing at the lengths used here.
int StonesOn(const ChessBoardBase& board) {
  return static_cast<int>(std::ranges::count_if(
      board.Picture().points, [](auto& point) { return point.stone != StoneColor::SC_NONE; }));
}

// Gives the text of the last tip in use, or an empty one, and hides them all. Tests also call it
// just to clear the way, so that the next call sees only newer tips.
QString TakeTip() {
  QString text;
  for (UICommonTipView* tip : UIManager::Inst().CommonTips())
    if (tip->IsUsing) text = tip->curTipData.content;
  UIManager::Inst().HideAllCommonTip();
  return text;
}

// Builds the same advice for either kind of request. 3 used and 7 left give the "3/10" that the
// button shows. The game's id is set only in RecommendResp, and if constexpr keeps that call from
// being compiled for the other type.
template <class Reply>
Reply Advice(int hand) {
  Reply reply;
  reply.set_errcode(0);
  reply.set_hand(hand);
  reply.set_result(kWhiteAdvice);
  reply.set_rec_usetimes(3);
  reply.set_rec_lefttimes(7);
  if constexpr (std::is_same_v<Reply, RecommendResp>) reply.set_qipu_id(TestRecordScreen::kId);
  return reply;
}

class RecordScreen : public testing::Test, public TestRecordScreen {};

// Four stones and the tried one make five, so the advice is asked for hand 6. The reply is sent
// after the board has been released again, and must still be shown.
TEST_F(RecordScreen, ATriedPositionIsAskedAboutAndItsMarkStaysWithIt) {
  UIGamingChessbookView& view = Open(Sgf(10));
  GamingTryGo& strip = *view.gamingTry;
  view.bookPlayer->ChangeSliderValue(5);
  view.chessBoard->Tap(3, 9);
  ASSERT_TRUE(view.IsTry());

  strip.btnKairoTuiJian->Press();
  EXPECT_EQ(gateway->Last<Man_RecommendReq>(MTID_CS_MAN_RECOMMEND).hand(), 6);
  EXPECT_FALSE(view.chessBoard->BoardCanClick());
  FrameLoop::Inst().TickSeconds(13);
  EXPECT_TRUE(view.chessBoard->BoardCanClick()) << "no reply must not lock the board for good";
  gateway->Answer(ConstCfg::SVR_TYPE_KAIRO, MTID_CS_MAN_RECOMMEND, Advice<Man_RecommendResp>(6));
  EXPECT_EQ(strip.textKairoTry->Text(), "澄弈推荐，白方胜率:62.0%(+3.4目)");
  EXPECT_EQ(strip.btnKairoTuiJian->Text(), "澄弈推荐 3/10");
  EXPECT_EQ(KairoData::Inst().NotationRemainNum, 7) << "without a review it costs one for free positions";

  // The first press takes back the tried stone, from 5 to 4; the other two must change nothing.
  // The mark belongs to the position with 5 stones, so it is hidden at 4 and returns with btnNext.
  for (int step = 0; step < 3; ++step) view.bookPlayer->btnPrevious->Press();
  EXPECT_EQ(StonesOn(*view.chessBoard), 4) << "not further back than the try began";
  EXPECT_FALSE(strip.tuiJianPointPool->Visible());
  view.bookPlayer->btnNext->Press();
  ASSERT_TRUE(strip.tuiJianPointPool->Visible());
  strip.tuiJianPointPool->Press(0);
  // Pressing the mark plays the whole line of two: 5 + 2 = 7.
  EXPECT_EQ(StonesOn(*view.chessBoard), 7);

  view.bookPlayer->btnEndTry->Press();
  EXPECT_EQ(StonesOn(*view.chessBoard), 4);
  // A hand beyond the end is held to the last move, 10 here.
  view.bookPlayer->ChangeHand(100);
  EXPECT_EQ(StonesOn(*view.chessBoard), 10);
}

// The free count is 0, yet the request goes out because a review has been ordered, though its
// curve hasn't come. The reply's 7 left must then not end up in NotationRemainNum, as it does in
// the test above.
TEST_F(RecordScreen, ARecommendationCountsWithTheReviewThatIsOnItsWay) {
  KairoData& free = KairoData::Inst();
  free.NotationRemainNum = 0, free.NotationUseNum = 20;
  UIGamingChessbookView& view = Open(Sgf(50));
  view.kairoFupan->btnFuPan->Press();
  view.bookPlayer->ChangeSliderValue(5);
  view.chessBoard->Tap(3, 9);
  view.gamingTry->btnKairoTuiJian->Press();
  gateway->Answer(ConstCfg::SVR_TYPE_KAIRO, MTID_CS_MAN_RECOMMEND, Advice<Man_RecommendResp>(6));
  EXPECT_EQ(view.gamingTry->btnKairoTuiJian->Text(), "澄弈推荐 3/10");
  EXPECT_EQ(free.NotationRemainNum, 0) << "and buys nothing";
}

// The summary says that a curve exists and that hand 30 had a recommendation. Slider 30 puts 29
// stones on the board, so hand 30 is the next move there.
TEST_F(RecordScreen, AnEarlierReviewComesBackWithItsRecommendations) {
  UIGamingChessbookView& view = Open(Sgf(50));
  GamingKairoFuPan& review = *view.kairoFupan;
  view.bookPlayer->ChangeSliderValue(30);
  KairoSummaryResp summary;
  summary.set_errcode(0);
  summary.set_qipu_id(kId);
  summary.set_existcurve(1);
  summary.add_hand(30);
  Reply(MTID_SC_QUERYKAIROSUMMARY, summary);
  // A curve with another game's id must be ignored; the same curve with kId then brings the review
  // up.
  ReplyCurve(50, kId + 1);
  EXPECT_FALSE(review.goFuPanShow->Visible());
  ReplyCurve(50);
  EXPECT_EQ(TakeTip(), "");
  EXPECT_EQ(StonesOn(*view.chessBoard), 29) << "the curve doesn't move the board";

  // No button has been pressed: the recommendation for the hand at the board is fetched by itself.
  EXPECT_EQ(gateway->Last<RecommendReq>(MTID_CS_RECOMMEND).hand(), 30);
  Reply(MTID_SC_RECOMMEND, Advice<RecommendResp>(30));
  // What was played is judged by the position after it.
  EXPECT_EQ(review.textHandDes->Text(), "白方实战胜率 46.6%(-0.7目)，推荐胜率 62.0%(+3.4目)");
  EXPECT_FALSE(review.btnLargestDrop->Visible()) << "white, the player's own side, made none";
  review.chartWinRate->togBlack->Press();
  EXPECT_EQ(review.textHandDes->Text(), "黑方实战胜率 53.4%(+0.7目)，推荐胜率 38.0%(-3.4目)");
  // Move 41 takes black from 54.8% to 15.3%. The fall at move 21 is only about 25.6%, so 41 is the
  // largest.
  EXPECT_EQ(review.btnLargestDrop->Hint(), "黑方胜率 -39.5%");
  ASSERT_EQ(review.tuiJianPointPool->Count(), 2);
  review.tuiJianPointPool->Press(1);  // the move that was played
  EXPECT_EQ(StonesOn(*view.chessBoard), 30);
  EXPECT_TRUE(review.tuiJianPointPool->Empty());
  // The reviewed point leads back to the position before the move, from 30 stones to 29.
  review.fuPanPointPool->Press(0);
  EXPECT_EQ(StonesOn(*view.chessBoard), 29);

  // The largest mistake is looked at from before it, with the move marked.
  const int mistake = review.LargestDropMove();
  review.btnLargestDrop->Press();
  EXPECT_EQ(StonesOn(*view.chessBoard), mistake - 1);
  ASSERT_EQ(review.tuiJianPointPool->Count(), 1);
  review.tuiJianPointPool->Press(0);
  EXPECT_EQ(StonesOn(*view.chessBoard), mistake);

  auto pass = Advice<RecommendResp>(mistake + 1);
  // Coordinates on the board run from 0 to 18, so 19, 19 lies outside it and must be read as a
  // pass.
  pass.set_result(
      R"({"result":0,"winratelist":"62","scorelist":"3.4","refpiclist":[{"c":2,"x":19,"y":19}]})");
  Reply(MTID_SC_RECOMMEND, pass);
  EXPECT_TRUE(review.textHandDes->Text().startsWith("推荐停一手。"));
}

// A new connection must repeat exactly what is still unanswered, once each: the summary, the
// curve, the recommendation and the parts of an explanation.
TEST_F(RecordScreen, WhatTheAiWasAskedIsAskedAgainOverANewLink) {
  const auto expectOneMore = [this](int request) {
    const int before = gateway->Count(request);
    Msgs::Inst().Fire(eEventType::OnFGWChannelConnected);
    EXPECT_EQ(gateway->Count(request), before + 1);
  };
  GamingKairoFuPan& review = *Open(Sgf(50)).kairoFupan;
  expectOneMore(MTID_CS_QUERYKAIROSUMMARY);
  review.btnFuPan->Press();
  FrameLoop::Inst().TickSeconds(20);
  expectOneMore(MTID_CS_WINRATE);
  // The review is still waited for 40 seconds after it was ordered; giving up earlier would lose
  // it.
  FrameLoop::Inst().TickSeconds(20);
  EXPECT_TRUE(review.Requesting());
  ReplyCurve(50);
  TakeTip();
  review.btnKairoRecommend->Press();
  expectOneMore(MTID_CS_RECOMMEND);
  // The record opens at its end, 50 stones, so the recommendation is for hand 51. With curve and
  // advice answered, a further connection must ask for neither.
  Reply(MTID_SC_RECOMMEND, Advice<RecommendResp>(51));
  gateway->sent.clear();
  Msgs::Inst().Fire(eEventType::OnFGWChannelConnected);
  EXPECT_EQ(gateway->Count(MTID_CS_WINRATE) + gateway->Count(MTID_CS_RECOMMEND), 0);

  UIGamingChessbookView& explained = Open(Sgf(50), true);
  // One part of three isn't an answer yet, so the request is repeated. Part 0 then comes a second
  // time, and the explanation must still complete.
  ReplyExplanationPart(50, 0);
  expectOneMore(MTID_CS_ESSENCE_DATA);
  for (const int part : {0, 1, 2}) ReplyExplanationPart(50, part);
  EXPECT_FALSE(explained.Explaining());
}

// The game in the list has chessid 42, the same as kId. Opening it sends one request and 21
// seconds of silence a second; a refusal for that game ends the asking, so the count stays at 2.
TEST_F(RecordScreen, AnExplanationThatIsPromisedIsAskedForUntilItComes) {
  UIManager::Inst().RegisterView<UIKaiRoJingJieListView>(UIType::UIKairoJingJieList);
  auto* list = UIManager::Inst().ShowUI<UIKaiRoJingJieListView>(UIType::UIKairoJingJieList);
  EssenceMenuResp games;
  games.set_errcode(0);
  games.add_item()->set_content("{\"chessid\":42}");
  Reply(MTID_SC_ESSENCE_MENU, games);
  list->loopView->Press(0, "open");
  FrameLoop::Inst().TickSeconds(21);
  EXPECT_EQ(gateway->Count(MTID_CS_ESSENCE_DATA), 2);
  EssenceDataResp refusal;
  refusal.set_errcode(1);
  refusal.set_qipu(kId);
  Reply(MTID_SC_ESSENCE_DATA, refusal);
  FrameLoop::Inst().TickSeconds(21);
  EXPECT_EQ(gateway->Count(MTID_CS_ESSENCE_DATA), 2);
}

TEST_F(RecordScreen, AnExplanationIsJoinedFromPartsThatComeMixedAndTwice) {
  UIGamingChessbookView& view = Open(Sgf(50), true);
  // Four replies have come but only two different parts, so it must still be waiting. Counting
  // replies instead of parts would finish too early.
  for (const int part : {2, 0, 2, 0}) ReplyExplanationPart(50, part);
  EXPECT_TRUE(view.Explaining());
  ReplyExplanationPart(50, 1);

  GamingChartDeclineMuch& drops = *view.declineMuch;
  // The first drop is move 21: 21 stones on the board, and 22 on the chart's slider.
  drops.Point(0);
  EXPECT_EQ(StonesOn(*view.chessBoard), 21);
  EXPECT_EQ(view.chartWinRate->GetSliderValue(), 22);
  view.bookPlayer->ChangeSliderValue(31);
  EXPECT_TRUE(drops.textDes->Text().startsWith("第 30 手"));
  // The handle is already at 0 while the board is at move 30. Pointing there again must move the
  // board although the handle's value doesn't change.
  drops.Point(0);
  EXPECT_EQ(StonesOn(*view.chessBoard), 21) << "also where its handle has stayed";
  view.bookPlayer->ChangeSliderValue(42);
  EXPECT_EQ(drops.sliderPlayer->Value(), 2);

  GamingKairoRecommend& candidates = *view.kairoRecommend;
  // The main board is at move 41, but the candidates are those for choosing that move, so their
  // board has 40 stones.
  EXPECT_EQ(StonesOn(*candidates._chessBoard), 40);
  candidates.togMore->Press();
  // Candidate 1 is D10 in ReplyExplanationPart, which is (3, 9) counted from the top left. It is
  // black's because move 41 is, and btnToFirst returns to the 40 stones from which the line
  // starts.
  candidates.recTogsInMore->Press(1);
  candidates.btnBoard->Press();
  EXPECT_EQ(view.chessBoard->Picture().At(3, 9).stone, StoneColor::SC_BLACK);
  view.bookPlayer->btnToFirst->Press();
  EXPECT_EQ(StonesOn(*view.chessBoard), 40);
}

// Slider 2 stands after B[pd], where the record forks. The second branch, W[cc], is the variation
// on offer; cc is (2, 2), and the figures in its comment must appear in the form of a
// recommendation.
TEST_F(RecordScreen, CommentaryOpensItsVariationsAndTakesNoTagsFromItsAuthors) {
  UIGamingChessbookView& view =
      Open("(;SZ[19]AP[vespra];B[pd]C[<size=99>好](;W[dd];B[pp])(;W[cc]C[白 65.3% | +2.5目];B[dd]))");
  view.bookPlayer->ChangeSliderValue(2);
  EXPECT_FALSE(view.narrate->textContent->Text().contains("<size"));
  ASSERT_EQ(view.narrate->varPool->Value(0, "TextVar"), "[变化图-1-1]>>");
  view.narrate->varPool->Press(0);
  EXPECT_EQ(view.chessBoard->Picture().At(2, 2).stone, StoneColor::SC_WHITE);
  EXPECT_EQ(view.gamingTry->textKairoTry->Text(), "澄弈推荐，白方胜率:65.3%(+2.5目)");
}

TEST_F(RecordScreen, SavingTellsWhetherItWorked) {
  UIGamingChessbookView& view = Open(Sgf(4));
  // The order matters: the first round creates a.sgf as a file, so a.sgf/b.sgf can't be written in
  // the second. The failed attempt must leave the first file as it was.
  for (const auto& [file, tip] : {std::pair("a.sgf", "保存成功"), {"a.sgf/b.sgf", "保存失败"}}) {
    FileChooser::Inst().SetDialog(
        [&, file = file](const FileChooser::Request& request, const FileChooser::Done& done) {
          EXPECT_TRUE(request.path.endsWith("[林间一石]黑vs[听雨]白42"));
          done(folder.filePath(file));
        });
    view.bookPlayer->btnDownLoad->Press();
    EXPECT_TRUE(TakeTip().startsWith(tip));
  }
  EXPECT_EQ(QString::fromUtf8(ReadWholeFile(folder.filePath("a.sgf"))), Sgf(4));
}

TEST_F(RecordScreen, ASavedRecordCountsInPointsAsOtherProgramsDo) {
  const QString header = u"(;SZ[19]AP[vespra]KM[%1]RU[%2]RE[B+%3];B[pd])"_s;
  FileChooser::Inst().SetDialog(
      [&](const auto&, const FileChooser::Done& done) { done(folder.filePath("a.sgf")); });
  // The Chinese record has its komi and margin doubled, 3.75 to 7.5 and 0.75 to 1.5; the Japanese
  // one is already in points and stays as it is.
  for (const auto& [sgf, saved] :
       {std::pair(header.arg("3.75", "Chinese", "0.75"), header.arg("7.5", "Chinese", "1.5")),
        {header.arg("6.5", "Japanese", "2.5"), header.arg("6.5", "Japanese", "2.5")}}) {
    // Without the removal, a second save that did nothing would leave the first round's file to be
    // read.
    QFile::remove(folder.filePath("a.sgf"));
    Open(sgf).bookPlayer->btnDownLoad->Press();
    TakeTip();
    EXPECT_EQ(QString::fromUtf8(ReadWholeFile(folder.filePath("a.sgf"))), saved);
  }
}

// Rates come in hundredths of a percent for black: 7500 is a height of 0.75. Move 4 has no figure
// yet, so it repeats the 0.25 of move 3 and its text shows dashes.
TEST_F(RecordScreen, TheLiveCurveGoesOnLevelUntilAFigureComes) {
  GamingChartWinRate chart(nullptr);
  const auto heights = [&chart] {
    std::vector<double> list;
    for (const QPointF& point : chart.Picture().rate) list.push_back(point.y());
    return list;
  };
  chart.SetHandInfo(5, true);
  chart.SetLiveChartInfo(1, {5000, 7500, 2500}, {0, 150, -10000}, true);
  chart.AddFakeWinRate(4);
  EXPECT_EQ(heights(), std::vector({0.5, 0.5, 0.75, 0.25, 0.25}));
  EXPECT_TRUE(chart.textDes->Text().contains("--%"));
  // The new figures start at move 3. The -1 stands for no figure and leaves that point out, so
  // four points remain. Seen from white they are turned over: 0.75 becomes 0.25, and 10000 becomes
  // 0.
  chart.SetLiveChartInfo(3, {-1, 10000}, {}, true);
  chart.togWhite->Press();
  EXPECT_EQ(heights(), std::vector({0.5, 0.5, 0.25, 0.0}));
  // Half of a curve that reaches move 4 is move 2. Its score of 150 for black reads as -1.5 points
  // for white.
  chart.Point(0.5);
  EXPECT_EQ(chart.textDes->Text(), "第 2 手　白方胜率 25.0% (-1.5目)");
}

// --- In a window ---

struct RecordLook {
  bool phone, dark;
};

class DrawnRecord : public testing::TestWithParam<RecordLook> {
 protected:
  // The profile is set before the screen and the window are made, which is why screen is a pointer
  // and not built with the fixture. TearDown goes the other way and restores the desktop profile,
  // so that later tests don't inherit the phone's.
  void SetUp() override {
    AppRoot::SetProfile(GetParam().phone ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    screen = std::make_unique<TestRecordScreen>();
    XmlSetting::Inst().m_CurrentBackground = GetParam().dark ? "bg_zhengshi" : "bg_2";
    window.Open(GetParam().phone);
  }
  void TearDown() override {
    window.Close();
    screen.reset();
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  void Look(const QString& name) {
    window.Look("record-" + name + (GetParam().phone ? "-phone" : "-desktop") +
                (GetParam().dark ? "-dark" : ""));
  }
  // Searches depth first for the first visible Item with an area, and gives its place in the
  // window's coordinates. Hidden branches are skipped whole; an empty rectangle means that nothing
  // was found.
  template <class Item>
  static QRectF PlaceOf(QQuickItem* item) {
    if (!item->isVisible()) return {};
    if (qobject_cast<Item*>(item)) return item->mapRectToScene(item->boundingRect());
    for (QQuickItem* child : item->childItems())
      if (const QRectF place = PlaceOf<Item>(child); !place.isEmpty()) return place;
    return {};
  }

  std::unique_ptr<TestRecordScreen> screen;
  TestPictures window;
};

TEST_P(DrawnRecord, KeysWheelSliderAndChartMoveOnePosition) {
  UIGamingChessbookView& view = TestRecordScreen::Open(TestRecordScreen::Sgf(100));
  Look("unreviewed");
  screen->ReplyCurve(100);
  TakeTip();
  Look("reviewed");
  const auto expectMove = [&view](int move) {
    EXPECT_EQ(StonesOn(*view.chessBoard), move);
    EXPECT_EQ(view.bookPlayer->GetCurValue(), move + 1);
    EXPECT_DOUBLE_EQ(view.kairoFupan->chartWinRate->Handle(), move / 100.0);
  };
  QQuickWindow* root = UiRoot::Window();
  // The two keys together take the board from the last move, 100, to 96.
  QTest::keyClick(root, Qt::Key_Up);
  QTest::keyClick(root, Qt::Key_Right);
  expectMove(96);

  const QRectF board = PlaceOf<MovablePanel>(&view), chart = PlaceOf<ChartItem>(&view);
  EXPECT_GT(board.height(), 1.8 * chart.height());
  QTest::mouseMove(root, board.center().toPoint());
  // An angle of 240 is two notches of 120, and each goes back one move: 96 to 94.
  QWheelEvent wheel(board.center(), board.center(), {}, {0, 240}, {}, {}, Qt::NoScrollPhase, false);
  QCoreApplication::sendEvent(root, &wheel);
  expectMove(94);

  const auto at = [&chart](double share) {
    return QPointF(chart.left() + share * chart.width(), chart.center().y()).toPoint();
  };
  // A press sent before PressGuard lets the view have it would be lost, so the test waits for
  // that.
  ASSERT_TRUE(QTest::qWaitFor([&view] { return PressGuard::Takes(&view); }));
  // The chart spans 100 moves, so a fifth of its width is move 20. The press alone must move the
  // board, and dragging on must carry it to 60.
  QTest::mousePress(root, Qt::LeftButton, {}, at(0.2));
  expectMove(20);
  QTest::mouseMove(root, at(0.6));
  QTest::mouseRelease(root, Qt::LeftButton, {}, at(0.6));
  expectMove(60);
  // Slider 41 is move 40, and btnNext makes it 41. The advice for hand 42 then fits the position.
  view.bookPlayer->sliderPlayer->Drag(41);
  view.bookPlayer->btnNext->Press();
  expectMove(41);

  view.kairoFupan->btnKairoRecommend->Press();
  screen->Reply(MTID_SC_RECOMMEND, Advice<RecommendResp>(42));
  Look("advice");
  view.kairoFupan->tuiJianPointPool->Press(0);
  EXPECT_TRUE(view.IsTry());
  Look("try");
}

TEST_P(DrawnRecord, ShowsEveryPageOfAnExplainedGame) {
  UIGamingChessbookView& view = TestRecordScreen::Open(TestRecordScreen::Sgf(120), true);
  for (const int part : {0, 1, 2}) screen->ReplyExplanationPart(120, part);
  // Move 41 is one of the two large falls, which gives the pages a drop to show.
  view.bookPlayer->ChangeSliderValue(42);
  view.kairoRecommend->togMore->Press();
  for (int tab = UIGamingChessbookView::Candidates; tab <= UIGamingChessbookView::Peaks; ++tab) {
    view.toggleSwitchPage->Toggle(tab)->Press();
    Look("explained" + QString::number(tab));
  }
}

// The dark background is drawn on the desktop only.
INSTANTIATE_TEST_SUITE_P(Layouts, DrawnRecord,
                         testing::Values(RecordLook{false, false}, RecordLook{false, true},
                                         RecordLook{true, false}));

}  // namespace
