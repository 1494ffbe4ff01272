// The library's screens, without templates, against the real service.

#include <QProcess>
#include <QStandardPaths>

#include "analysis/analysis_services.h"
#include "board/rooms/room_manage.h"
#include "engine/frame_loop.h"
#include "foundation/config/game_url_config_manager.h"
#include "net/gateway/channel_mgr.h"
#include "players/with_service/client_with_service.h"
#include "records/library/pc_chess_book_manager.h"
#include "records/library/record_web.h"
#include "records/view/library/ui_chess_book_other_view.h"
#include "records/view/library/ui_chess_book_view.h"
#include "records/view/record/ui_gaming_chessbook_view.h"
#include "records/view/search/ui_search_panel_view.h"
#include "service/analysis/test_lost_group.h"
#include "service/records/pro_games.h"
#include "service/records/record_store.h"
#include "service/test_player.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {

// Signs one client in as "moon" against the service in this process. The tests put games straight
// into the service's store with Keep, open a view through UIManager and then look at its rows and
// tips. Answers arrive over the event loop, so whatever depends on one has to be awaited with
// Until, Loaded or TakeTip before it is checked.
class RecordLibrary : public ClientWithService<testing::Test> {
 protected:
  // The base comes first, since it sets up what the rest needs. The views have to be registered
  // before a test calls ShowUI for their types, and the wait for the channel lets each test start
  // with a finished sign-in.
  void SetUp() override {
    ClientWithService::SetUp();
    StartAnalysisServices();
    UIManager& ui = UIManager::Inst();
    ui.RegisterView<UIChessBookView>(UIType::UIChessBook);
    ui.RegisterView<UIChessBookOtherView>(UIType::UIChessBookOther);
    ui.RegisterView<UISearchPanelView>(UIType::UISearchPage);
    ui.RegisterView<UIGamingChessbookView>(UIType::UIGamingChessbook);
    BeginSignIn("moon");
    ASSERT_TRUE(Until([] { return ChannelMgr::Inst().FGWChannelIsConnected(); }));
  }

  // Polls holds while driving the frame loop by the clock, as no window does it here. The tick
  // count lives outside the lambda, so a slow poll is made up for: at 60 ticks a second, 500 ms
  // after the start call for 30 ticks in all, however many polls there were. Returns false when ms
  // run out.
  static bool Until(const std::function<bool()>& holds, int ms = 20'000) {
    QElapsedTimer time;
    time.start();
    qint64 ticks = 0;
    return TestPlayer::Until(
        [&] {
          for (; ticks < time.elapsed() * FrameLoop::kTicksPerSecond / 1000; ++ticks)
            FrameLoop::Inst().Tick();
          return holds();
        },
        ms);
  }
  // Waits for a tip in use and returns the last such one in the manager's list, or null after the
  // time-out. It leaves the tip open, so its buttons can still be pressed.
  static UICommonTipView* Tip() {
    UICommonTipView* found = nullptr;
    Until([&found] {
      for (UICommonTipView* tip : UIManager::Inst().CommonTips())
        if (tip->IsUsing) found = tip;
      return found;
    });
    return found;
  }
  // Copies the text before hiding the tips, and hides them so that the next call can't read the
  // same one again. Empty when no tip came in time.
  static QString TakeTip() {
    const UICommonTipView* tip = Tip();
    const QString text = tip ? tip->curTipData.content : QString();
    UIManager::Inst().HideAllCommonTip();
    return text;
  }
  // A list that is still loading at the time-out fails the test but doesn't end it; the rows it
  // has by then are counted.
  static int Loaded(UIRows* list) {
    EXPECT_TRUE(Until([list] { return !list->Loading(); }));
    return list->Count();
  }
  static UIChessBookView& Library(UIChessBookView::ChessBookPageType page) {
    return *UIManager::Inst().ShowUI<UIChessBookView>(UIType::UIChessBook, MakeArgs(int(page)));
  }

  // The openId has to be one the service already knows, as the result is dereferenced unchecked.
  // It is a reference into the service, so a change to name or hideRecords takes effect there at
  // once.
  Player& Account(const char* openId) { return *service_.players().FindByOpenId(openId); }
  // Adds a finished game between two accounts and returns its id. With a recorder the game becomes
  // one kept by hand by that uid; with 0 it keeps the type that GameWithALostGroup gave it.
  qint64 Keep(const char* black, const char* white, qint64 recorder = 0) {
    GameRecord game = GameWithALostGroup();
    game.black = GameRecord::Side::Of(Account(black));
    game.white = GameRecord::Side::Of(Account(white));
    if ((game.recorder = recorder)) game.type = GameRecord::KeptByHand;
    return records_.Add(game);
  }

  // Built on service_, which belongs to the base class and therefore outlives it.
  RecordStore records_{service_};
};

// The game of pine and snow must not be counted, for moon doesn't play in it: 75 of the 76 games
// are his.
TEST_F(RecordLibrary, PagesFollowEachOtherAndALeftPageIsNotHeard) {
  for (int game = 0; game < 75; ++game) Keep("moon", "snow");
  Keep("pine", "snow");
  // These two pages are left before their answers can arrive. If one were still heard, its rows
  // would end up in the list of the third page and spoil the counts below.
  Library(UIChessBookView::KairoFupan);
  Library(UIChessBookView::BookProf);
  UIRows* list = Library(UIChessBookView::MyZhanNei).loopView;
  EXPECT_EQ(Loaded(list), 70);
  // The first time brings the 5 games beyond the page of 70. The second finds nothing more and
  // must neither repeat rows nor leave the list loading.
  for (int time = 0; time < 2; ++time) {
    list->ReachEnd();
    EXPECT_EQ(Loaded(list), 75);
  }
}

// Coming back to the tab has to add the new game at row 0 and leave the loaded rows in place. A
// list that was emptied and filled again would lose the reader's position.
TEST_F(RecordLibrary, WhoComesBackFindsHisPlaceAndTheNewestGameInFront) {
  for (int game = 0; game < 75; ++game) Keep("moon", "snow");
  for (const auto page : {UIChessBookView::MyZhanNei, UIChessBookView::KairoFupan}) {
    UIChessBookView& library = Library(page);
    UIRows* list = library.loopView;
    const int before = Loaded(list);
    int removed = 0;
    QObject::connect(list, &UIRows::rowsRemoved, &service_, [&removed] { ++removed; });
    const qint64 newest = Keep("pine", "moon");
    library.OnResumeTab();
    EXPECT_TRUE(Until([&] { return list->Value(0, "id").toLongLong() == newest; })) << page;
    EXPECT_EQ(list->Count(), before + 1);
    // Together with the count this tells an insertion from a reload: a reload would have removed
    // rows on its way to the same total.
    EXPECT_EQ(removed, 0);
  }
}

TEST_F(RecordLibrary, EachFavouriteGetsItsOwnAnswerAndADeletedRecordLeavesThem) {
  const qint64 self = Account("moon").uid;
  // Starts at 1 to leave exactly one place free: with a limit of 50, 49 favourites are there
  // before the first press.
  for (int game = 1; game < RecordStore::kMostFavourites; ++game)
    records_.AddFavourite(self, Keep("pine", "snow"));
  Keep("pine", "snow", self), Keep("pine", "snow", self);
  UIRows* list = Library(UIChessBookView::MyRecord).loopView;
  ASSERT_EQ(Loaded(list), 2);
  // Both presses go out before either is answered. Only one place is free, so the first is
  // accepted as the 50th and the second refused, and each row must show the outcome of its own
  // request.
  list->Press(0, "collect");
  list->Press(1, "collect");
  QString tips = TakeTip();
  // Two tips may come, one for each press. If the first one taken isn't about the limit, the next
  // one must be.
  if (!tips.contains("50")) tips = TakeTip();
  EXPECT_EQ(tips, "最多收藏 50 份棋谱，请先取消一些");
  EXPECT_TRUE(list->Value(0, "Toggle_Collect").toBool());
  EXPECT_FALSE(list->Value(1, "Toggle_Collect").toBool());

  const qint64 deleted = list->Value(0, "id").toLongLong();
  // Pine plays in this game but didn't record it, so the store refuses him and the record is still
  // there for its recorder to delete below.
  EXPECT_FALSE(records_.Remove(deleted, Account("pine").uid));
  list->Press(0, "delete");
  // Deleting asks first; the row goes after the commit button of that question is pressed.
  Tip()->buttonCommit->Press();
  EXPECT_EQ(TakeTip(), "棋谱已删除");
  EXPECT_EQ(list->Count(), 1);
  std::optional<int> again;  // as after an answer that got lost
  RecordWeb::Inst().Delete(deleted, &service_, [&again](int result) { again = result; });
  EXPECT_TRUE(Until([&again] { return again.has_value(); }));
  // Deleting what is already gone counts as success, so a repeat after a lost answer does no harm.
  EXPECT_EQ(again, 0);
  // 49 from the loop and 1 from the accepted press make 50; the deleted record took its favourite
  // with it.
  EXPECT_EQ(Loaded(Library(UIChessBookView::MyCollect).loopView), 49);
}

TEST_F(RecordLibrary, AnAnswerToWhoHasSignedOutSettlesNothingElse) {
  auto book = std::make_shared<PCChessBook>();
  book->id = Keep("moon", "snow");
  service_.Misbehave("late=500");
  // Signing out follows at once, so the answer belongs to a session that has ended. The callback
  // fails the test if it is called at all.
  RecordWeb::Inst().SetFavorite(book, true, &service_, [](int) { ADD_FAILURE(); });
  Session::Inst().LogOut();
  std::optional<int> deleted;
  // Unlike the favourite, this request is made after signing out and does get its callback, with a
  // result other than 0. Waiting for it also keeps the event loop running, which gives the late
  // answer above a chance to show up.
  RecordWeb::Inst().Delete(book->id, &service_, [&deleted](int result) { deleted = result; });
  EXPECT_TRUE(Until([&deleted] { return deleted.has_value(); }));
  EXPECT_NE(deleted, 0);
}

TEST_F(RecordLibrary, HiddenRecordsAreNeitherListedNorFoundNorOpened) {
  auto book = std::make_shared<PCChessBook>();
  book->id = Keep("pine", "snow");
  auto snow = std::make_shared<User>();
  snow->userName = Account("snow").name;
  // The first pass, with nothing hidden, proves that the game can be found at all; otherwise the
  // empty lists of the second would prove nothing.
  for (const bool hidden : {false, true}) {
    Account("pine").hideRecords = hidden;  // one of the two is enough
    // The count is compared with a bool: 1 row while the game is open to others, 0 once pine hides
    // his records, although the list asked for is snow's.
    EXPECT_EQ(Loaded(UIManager::Inst()
                         .ShowUI<UIChessBookOtherView>(UIType::UIChessBookOther, MakeArgs(snow))
                         ->loopView),
              !hidden);
    auto* search =
        UIManager::Inst().ShowUI<UISearchPanelView>(UIType::UISearchPage, MakeArgs(snow->userName));
    ASSERT_TRUE(Until([search] { return !search->control->IsSearching(); }));
    EXPECT_EQ(search->RecentManualList->Count(), !hidden);
    // Without a game to show, the panel has to move on to the tab of players, where snow is still
    // found by name.
    EXPECT_EQ(search->toggleSwitch->CurIndex(), hidden ? SearchedPlayer : RecentManual);
  }
  // The id is known here without any list, so opening the game directly has to be refused as well.
  PCChessBookManager::Inst().OpenNewChessBook(book, false);
  EXPECT_EQ(TakeTip(), "棋谱读取失败");

  std::optional<Json> claimed;  // to be the owner, who sees them
  // Moon is signed in but names snow's uid as both the asking and the asked player. The service
  // must go by the session and not by srcuid.
  const qint64 owner = Account("snow").uid;
  RecordWeb::FetchList(RecordWeb::ListForm("1").Set("srcuid", owner).Set("dstuid", owner), &service_,
                       [&claimed](const Json& reply) { claimed = reply; });
  ASSERT_TRUE(Until([&claimed] { return claimed.has_value(); }));
  EXPECT_EQ((*claimed)["chesslist"].Size(), 0);
  Keep("moon", "snow");
  Account("moon").hideRecords = true;
  // Hiding doesn't apply to the player himself: moon sees his own game although he hides his
  // records. The game of pine and snow isn't his, hence 1.
  EXPECT_EQ(Loaded(Library(UIChessBookView::MyZhanNei).loopView), 1);
}

TEST_F(RecordLibrary, AProfessionalsNameIsSharedAndATournamentIsFoundWhole) {
  if (pro_games::All().empty()) GTEST_SKIP() << "goban-original-games isn't installed";
  const auto count = [](auto has) { return static_cast<int>(std::ranges::count_if(pro_games::All(), has)); };
  const QString name = u"林海峰"_s, title = u"本因坊战"_s;
  // An account now bears the same name as a professional, so a search by name alone has to return
  // the games of both.
  Account("snow").name = name;
  const qint64 own = Keep("pine", "snow");
  auto player = std::make_shared<User>();
  player->userName = name;
  UIRows* list =
      UIManager::Inst().ShowUI<UIChessBookOtherView>(UIType::UIChessBookOther, MakeArgs(player))->loopView;
  // The 1 is the account's own game; the rest are the professional's, with either colour.
  const int all =
      1 + count([&](const GameRecord& game) { return game.black.name == name || game.white.name == name; });
  // Turns pages until one adds nothing. With 70 rows, then 100, listed goes 0, 70, 100, and the
  // next Loaded gives 100 again, which ends the loop.
  for (int listed = 0; Loaded(list) > listed;) listed = list->Count(), list->ReachEnd();
  EXPECT_EQ(list->Count(), all);
  EXPECT_EQ(list->Value(0, "id").toLongLong(), own);

  auto* search = UIManager::Inst().ShowUI<UISearchPanelView>(UIType::UISearchPage, MakeArgs(title));
  ASSERT_TRUE(Until([search] { return !search->control->IsSearching(); }));
  // No ReachEnd here: the games of a tournament have to be in the list as soon as the search is
  // over.
  EXPECT_EQ(search->MatchManualList->Count(),
            count([&](const GameRecord& game) { return game.Mentions(title); }));
  EXPECT_TRUE(std::ranges::any_of(
      pro_games::All(), [&](const GameRecord& game) { return game.Mentions(name + u' ' + title); }));
}

TEST_F(RecordLibrary, WhatIsNoWholeRecordIsToldAndLeavesNoRing) {
  const auto withText = [](const char* sgf) {
    return Json::MakeMap({{"result", 0}, {"chess", sgf}}).Write();
  };
  // In turn: cut off inside a move, an outer tree left unclosed, an empty text, a text that is no
  // record, an answer without "chess", one that isn't JSON, and an empty one. All must end in the
  // same tip.
  for (const QByteArray& body :
       {withText("(;SZ[19];B[pd];W[d"), withText("(;SZ[19];B[pd](;W[dd])"), withText(""),
        withText("no record (at all)"), QByteArray(R"({"result":0})"), QByteArray("<html>"), QByteArray()}) {
    service_.Web("/brisaapp/cgi-bin/CommonMobileCGI/KOBAFetchChess",
                 [body](const auto&) { return WebReply(body, "text/plain"); });
    // The book keeps its default id, which is why room "0" is looked for below. A failed read must
    // leave no such room behind, nor the loading ring.
    PCChessBookManager::Inst().OpenNewChessBook(std::make_shared<PCChessBook>(), false);
    EXPECT_EQ(TakeTip(), "棋谱读取失败") << body.toStdString();
    EXPECT_FALSE(UIManager::Inst().LoadRing()->IsShown());
    EXPECT_FALSE(RoomManage::Inst().HasBookRoom("0"));
  }
}

TEST_F(RecordLibrary, AHandicapGameWithPassesAndOddNamesComesThroughWhole) {
  GameRecord game;
  game.handicap = 2;
  game.chineseRule = true;
  // Unless the writer escapes the bracket and the backslash, this name would end its own property
  // and smuggle a black move into the record.
  game.black.name = "a];B[aa]\\";
  BoardData board;
  board.Init(BS_19, 2, nullptr, 0, true);
  // The handicap stones are taken from a board set up with 2 of them, so the record and the
  // expected position start from the same points.
  game.setup = GoPosition::FromCells(board.GetCurBoardCellData(), BS_19, {}).moves;
  game.moves = {
      {2, 5, StoneColor::SC_WHITE}, GoMove::Pass(StoneColor::SC_BLACK), {16, 9, StoneColor::SC_WHITE}};
  const GameRecord kept = *records_.Find(records_.Add(game));
  // Goes the way of a real download: the header as the list delivers it, and the moves as SGF
  // text. The pass in the middle has to survive both writing and reading.
  const auto room = PCChessBookManager::MakeRoom(GetChessBookByDic(kept.Header(), true), false, kept.Sgf());
  game.Position().Replay(&board);
  EXPECT_EQ(room->GetBoardPiecesStr(), board.GetCurBoardCellData());
  EXPECT_TRUE(room->Game().rule().IsChinaRule());
}

TEST_F(RecordLibrary, TheMoveThatGivesUpAGroupIsAmongTheBlunders) {
  auto book = std::make_shared<PCChessBook>();
  book->id = Keep("moon", "snow");
  PCChessBookManager::Inst().OpenNewChessBook(book, true);
  // Looks the room up anew at each call, under the id for a game with analysis, which differs from
  // the plain book's by the flag.
  const auto explanation = [&book] {
    return RoomManage::Inst().GetChessbookRoom(PCChessBookManager::BookId(book->id, true))->kairoData;
  };
  // The whole game is analysed here, hence far more time than the usual 20 seconds.
  ASSERT_TRUE(Until([&] { return explanation()->HasJingJieData(); }, 100'000));
  KaiRoJingJieData& game = *explanation();
  ASSERT_FALSE(game.MiseryList.empty());
  // The lowest Rate in the list has to belong to the move that loses the group. The list was
  // checked for being empty because min needs at least one element.
  EXPECT_EQ(std::ranges::min(game.MiseryList, {}, &Miserab::Rate).Round, kLosingMove);
  // Entry kLosingMove - 1 is the position before the mistake. If bRate was 0.50 there, it has to
  // be under 0.35 at the end.
  EXPECT_LT(game.jingJieDict[game.allRound].bRate, game.jingJieDict[kLosingMove - 1].bRate - 0.15);
  EXPECT_GT(game.jingJieDict[kLosingMove - 1].dicRecbranch[0]->size(), 1) << "what to play in its place";
}

TEST_F(RecordLibrary, EveryProfessionalGameEndsAsItDoesForGnuGo) {
  // The given folders replace the default search, so PATH is passed along explicitly, with
  // /usr/games added, where some systems install it.
  const QString program =
      QStandardPaths::findExecutable("gnugo", qEnvironmentVariable("PATH").split(':') << "/usr/games");
  if (pro_games::All().empty() || program.isEmpty())
    GTEST_SKIP() << "goban-original-games or gnugo isn't installed";
  QProcess engine;
  engine.start(program, {"--mode", "gtp", "--quiet"});
  // All commands are written before any answer is read: three for each game, and so three answers
  // for each game in the same order.
  for (const GameRecord& game : pro_games::All())
    engine.write("loadsgf " + pro_games::FileOf(game.id).toUtf8() +
                 "\nlist_stones black\nlist_stones white\n");
  // The end of its input makes the program quit, without which waitForFinished would run into its
  // time-out.
  engine.closeWriteChannel();
  ASSERT_TRUE(engine.waitForFinished(100'000));
  // GTP ends each answer with an empty line, which makes it the separator here.
  QStringList answers = QString::fromLatin1(engine.readAllStandardOutput()).split("\n\n");

  for (const GameRecord& game : pro_games::All()) {
    // An answer to loadsgf that doesn't begin with "=" is an error; going on would compare the
    // stones of another position.
    ASSERT_TRUE(answers.takeFirst().startsWith('='));
    QString stones(BS_CELLS_MAX, '0');
    // Black is '1' and white '2', in the order in which the two lists were asked for. An answer
    // such as "= D4 Q16" loses its "=" and gives two points, each written at y * BS_MAX + x.
    for (const char color : {'1', '2'})
      for (const QString& vertex : answers.takeFirst().mid(1).split(' ', Qt::SkipEmptyParts))
        if (const auto point = ChangeSgfVec(vertex))
          stones[point->y() * BS_MAX + point->x()] = QLatin1Char(color);
    const auto room = PCChessBookManager::MakeRoom(GetChessBookByDic(game.Header(), true), false, game.Sgf());
    ASSERT_TRUE(room);
    EXPECT_TRUE(room->GetBoardPiecesStr() == stones) << pro_games::FileOf(game.id).toStdString();
    EXPECT_EQ(room->GetTotalRound(), game.Stones());
    // Takes the room away again, so that rooms don't pile up over the whole collection.
    RoomManage::Inst().RemoveBookRoom(QString::number(game.id));
  }
  RecordProperty("games", static_cast<int>(pro_games::All().size()));
}

}  // namespace
