/*
 * Checks the reading and writing of game records, problem records and the lesson, often by
 * comparing trees flattened to one line of text. Tree makes such a line from moves, comments,
 * marks and variations; Line, Play and Fill build records; Reading parses a text and keeps record,
 * header and success together. The last tests feed damaged and oversized texts through the same
 * readers and the problem room, where the board must still match its moves. Clock and LADEngine
 * are shared by the whole process, so what a test sets there outlasts it unless undone.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include <map>
#include <random>

#include "board/formats/csgf.h"
#include "board/formats/lad_engine.h"
#include "board/legacy/board_state.h"
#include "board/problems/lad_room.h"
#include "board/rooms/operate_array.h"
#include "engine/clock.h"
#include "engine/literals.h"
#include "game/messages/game.pb.h"

namespace {

using enum StoneColor;

// A line with everything that a text can carry.
std::string Tree(const SetPieces& moves) {
  // A black stone at (3, 3) with the comment x and a triangle at (4, 4) becomes `
  // b3,3"x"<3:4,4,0>`: the mark's type, its point and its character code.
  std::string text;
  for (const SetPiecePtr& move : moves) {
    text += move->side == SC_BLACK ? " b" : " w";
    text += std::to_string(move->x) + "," + std::to_string(move->y);
    if (!move->comment.isEmpty()) text += "\"" + move->comment.toStdString() + "\"";
    for (const ReferencePoint& mark : move->referencePoints)
      text += "<" + std::to_string(static_cast<int>(mark.type)) + ":" + std::to_string(mark.x) + "," +
              std::to_string(mark.y) + "," + std::to_string(mark.character) + ">";
  }
  return text;
}

// Declared ahead because Variations and this overload call each other. Without it Variations would
// choose the overload for SetPieces and lose the variations within variations.
std::string Tree(const SetPieceBranch& line);

std::string Variations(const SetPieceBranches& all) {
  // Sorted by round, so that the text doesn't depend on the order in which the container hands out
  // its entries.
  std::map<int, SetPieceBranchArrayPtr> sorted;
  for (const auto& [round, variations] : all) sorted[round] = variations;
  std::string text;
  for (const auto& [round, variations] : sorted)
    for (const SetPieceBranchPtr& variation : *variations)
      text +=
          " {" + std::to_string(round) + " '" + variation->desc.toStdString() + "'" + Tree(*variation) + "}";
  return text;
}

std::string Tree(const SetPieceBranch& line) {
  // The cast picks the overload for plain moves; without it the function would call itself without
  // end.
  return Tree(static_cast<const SetPieces&>(line)) + Variations(line._branches);
}

std::string Tree(const ChessData& record) {
  const SetPieceData& tree = record.setPieceData();
  return "setup" + Tree(*tree._initBranch) + " main" + Tree(*tree._mainBranch) + Variations(tree._branches);
}

SetPieceBranchPtr Line(std::initializer_list<SetPiece> moves, const QString& desc = {}) {
  auto line = std::make_shared<SetPieceBranch>();
  // Each move gets an object of its own, which a test can change afterwards. An empty {} gives a
  // default piece, used below to carry a mark without a stone.
  for (const SetPiece& move : moves) line->push_back(std::make_shared<SetPiece>(move));
  line->desc = desc;
  return line;
}

void Play(ChessData& record, std::initializer_list<std::pair<int, int>> points) {
  StoneColor stone;
  int taken;
  for (const auto& [x, y] : points) record.PutStone(x, y, stone, taken);
}

// Five moves with an alternative to the third and two to the fifth.
void Fill(ChessData& record) {
  Play(record, {{16, 2}, {2, 16}, {16, 16}, {3, 2}, {10, 2}});
  // The writer of game records leaves brackets out, so the tests expect 看这里 in the text and after
  // reading it back.
  record.setPieceData()._mainBranch->back()->comment = u"看[这里]"_s;
  // Variations are filed under the number of the move they replace: this one starts with black's
  // (2, 5) in place of the third move, (16, 16).
  record.AddBranch(3, Line({{2, 5, SC_BLACK}, {5, 2, SC_WHITE}}, u"first"_s), BRANCH_COMMENT, 0);
  record.AddBranch(5, Line({{9, 9, SC_BLACK}}), BRANCH_COMMENT, 0);
  record.AddBranch(5, Line({{9, 10, SC_BLACK}, {1, 1, SC_WHITE}}), BRANCH_COMMENT, 0);
}

struct Reading {
  ChessData record;
  Game header;
  // Must stay the last member: its initializer fills `record` and `header`, which have to be
  // constructed by then.
  bool whole;
  explicit Reading(const QString& text, int type = CSGF::GAME_RECORD)
      : whole(type == CSGF::PROBLEM ? CSGF::SGF2LDChessData(text, record, header)
                                    : CSGF().SGF2ChessData(text, record, header)) {}
  // The qualifier is needed because the member's own name hides the free functions.
  std::string Tree() const { return ::Tree(record); }
};

TEST(GameRecord, IsWrittenWithTheInnermostForkFirst) {
  Clock::Inst().SetNow([] { return qint64{1'700'000'000'000}; });
  // The set moment is 22:13 in UTC; in a zone two hours ahead DT would show the next day.
  Clock::Inst().SetZone(QTimeZone::utc());
  ChessData record;
  record.Init(19, 0, nullptr, 650, false);
  Fill(record);
  Game header;
  header.GetBlackPlayer()->set_nickname("x[y](z)");
  header.GetBlackPlayer()->set_grade(21);
  header.SetStatus(GameStatus::GS_END);
  header.SetResult(SC_WHITE, 350);
  // The main line's later fork, at move five, is closed before the one at move three. The name
  // loses its brackets and parentheses, grade 21 is 17 + 4 and so 4段, and komi stands in
  // hundredths while the result stands in points.
  EXPECT_EQ(CSGF::ChessData2SGF_UTF8(record, header).toStdString(),
            "(;GM[1]FF[4]SZ[19]GN[GNU Go 3.8]DT[2023-11-14]PB[xyz]PW[]BR[4段]WR[18级]KM[650]HA[0]RU[Japanese]"
            "AP[GNU Go:3.8]RE[W+3.5]TM[0]TC[0]TT[0];B[qc];W[cq]\r\n(;B[qq];W[dc]\r\n(;B[kc]C[看这里])"
            "\r\n(;B[jj])\r\n(;B[jk];W[bb]))\r\n(;B[cf]C[first];W[fc]))");
  // While a variation is shown, its line from the first move on.
  record.SwitchToBranch(3, 0, BRANCH_COMMENT);
  EXPECT_TRUE(CSGF::ChessData2SGF(record, header).endsWith(u"TT[0];B[qc];W[cq];B[cf];W[fc])"));
  // Undoes the settings for the tests that follow. The checks above are EXPECTs, which don't leave
  // the function, so a failure can't skip this.
  Clock::Inst().SetNow({});
  Clock::Inst().SetZone({});
}

TEST(GameRecord, MovesUnderTheHeaderThatWasRead) {
  const QString header = u"(;AP[vespra]EV[cup]HA[2]"_s;
  CSGF sgf;
  ChessData record;
  Game game;
  ASSERT_TRUE(sgf.SGF2ChessData(header + u";W[aa](;B[bb]C[x](;W[cc])(;W[dd]))(;B[ee]))"_s, record, game));
  // ChessToSGF gets no Game, so the header must come from what the same `sgf` object kept while
  // reading.
  const QString text = sgf.ChessToSGF(record);
  EXPECT_TRUE(text.startsWith(header + u";W[aa]"_s));
  EXPECT_EQ(::Reading(text).Tree(), "setup main w0,0 b1,1\"x\" w2,2 {2 '' b4,4} {3 '' w3,3}");
}

TEST(GameRecord, SavedFilesReadBackToTheSameTree) {
  QTemporaryDir folder;
  const QString file = folder.filePath(u"game.sgf"_s);
  // A komi of 0 is paired with a handicap because an even game would read it back as 650. The 50
  // is half a point, which survives because the file bears this client's name.
  const struct {
    int size, handicap, komi;
    bool setup;
  } starts[] = {
      {19, 0, 650, false}, {19, 5, 0, false}, {19, 0, 750, true}, {19, 2, 375, true}, {19, 2, 50, false}};
  for (const auto& start : starts) {
    ChessData record;
    auto setup = std::make_shared<SetPieces>();
    if (start.setup) setup->append(*Line({{4, 4, SC_BLACK}, {4, 5, SC_WHITE}, {0, 18, SC_BLACK}}));
    record.Init(start.size, start.handicap, setup, start.komi, true);
    Fill(record);
    Game header;
    header.SetStatus(GameStatus::GS_END);
    // Minus one hundredth stands for a win by resignation.
    header.SetResult(SC_BLACK, -1);
    ASSERT_TRUE(CSGF::SaveSGF(file, record, header));
    ChessData read;
    Game readHeader;
    ASSERT_TRUE(CSGF().LoadSGF(file, read, readHeader, CSGF::GAME_RECORD));
    // Brings the original in line with the file, where the comment has lost its brackets, before
    // the trees are compared.
    record.setPieceData()._mainBranch->back()->comment = u"看这里"_s;
    EXPECT_EQ(Tree(read), Tree(record));
    EXPECT_EQ(BoardState(read.boardData()), BoardState(record.boardData()));
    EXPECT_EQ(read.boardData().komi(), start.komi);
    EXPECT_TRUE(readHeader.rule().chineseRule());
    StoneColor winner;
    int points;
    EXPECT_TRUE(readHeader.GetResult(winner, points) && winner == SC_BLACK && points == -1);
  }
}

TEST(GameRecord, EveryGradeReadsBack) {
  for (int grade = -8; grade <= 202; ++grade) {
    const QString text = CSGF::GradeString(grade);
    // Grades without a name of their own come back as 0; the others must have distinct names to
    // return to the same number.
    EXPECT_EQ(CSGF::StringGrade(text), text == u"--" || text == u"段" ? 0 : grade) << text.toStdString();
  }
  // Spellings that GradeString doesn't give: the P in different places, a grade below the table, a
  // number without its unit and a unit without a number.
  const std::pair<QString, int> others[] = {{u"P9段"_s, 108}, {u"9P段"_s, 108}, {u"9段P"_s, 108},
                                            {u"30级"_s, -12}, {u"5"_s, 0},      {u"x级"_s, 0}};
  for (const auto& [text, grade] : others) EXPECT_EQ(CSGF::StringGrade(text), grade) << text.toStdString();
}

TEST(GameRecord, HeaderValues) {
  const auto komi = [](const char* text) { return Reading(QString::fromUtf8(text)).header.rule().komi(); };
  // An even game without komi gets 650, a handicap game 0. KM[50] is already outside the range for
  // points, and up to 100 such values give 0, as negative ones do.
  const std::pair<const char*, int> komis[] = {{"(;KM[0])", 650},    {"(;KM[6.5])", 650}, {"(;KM[650])", 650},
                                               {"(;KM[75])", 0},     {"(;KM[-1])", 0},    {"(;HA[2])", 0},
                                               {"(;KM[3.75])", 375}, {"(;KM[50])", 0}};
  for (const auto& [text, value] : komis) EXPECT_EQ(komi(text), value) << text;

  const struct {
    const char* text;
    int winner, points;
  } results[] = {{"B+R", 1, -1}, {"W+3.5", 2, 350}, {"W + 8.2", 2, 820}, {"draw", 0, 0}, {"", 0, 0}};
  for (const auto& [text, winner, points] : results) {
    const Reading read(u"(;RE[%1])"_s.arg(QString::fromUtf8(text)));
    EXPECT_TRUE(read.whole);
    EXPECT_EQ(static_cast<int>(read.header.Winner()), winner) << text;
    EXPECT_EQ(read.header.WonPoints(), points) << text;
  }

  // Words in place of numbers are no error. 九段 can't be read by arithmetic, since its digit isn't
  // one that toUShort knows, so it must come from the table of names.
  const Reading odd(u"(;SZ[BS_13]TM[30:00(5x1:00)]PB[甲]BR[九段]RL[1]SE[w])"_s);
  EXPECT_TRUE(odd.whole);
  EXPECT_EQ(odd.record.boardData().Size(), 13);
  EXPECT_EQ(odd.header.rule().totalTime(), 30);
  EXPECT_EQ(odd.header.GetBlackPlayer()->nickname(), "甲");
  EXPECT_EQ(odd.header.GetBlackPlayer()->grade(), 108);
  EXPECT_TRUE(odd.header.isYiziqianjin);
  EXPECT_EQ(odd.header.Stone, SC_WHITE);
  // The first two have no semicolon, 99 is too large a size, and the others hold values that
  // aren't usable numbers.
  for (const char* text : {"", "no record", "(;SZ[99])", "(;SZ[x])", "(;RE[?])", "(;KM[nan])"})
    EXPECT_FALSE(Reading(QString::fromUtf8(text)).whole) << text;
}

TEST(GameRecord, Reading) {
  // The first two cases differ in the AP mark alone, and the coordinates change places. In the
  // long one the alternative to the first move is dropped, and the variation from dd goes on with
  // ab while ac is lost.
  const std::pair<const char*, const char*> cases[] = {
      {"(;AP[vespra];B[pd])", "setup main b15,3"},
      {"(;SZ[19];B[pd])", "setup main b3,15"},  // unmarked: the line first
      {"(;AP[vespra]AB[cc]C[root];AB[aa][bb];B[pd]C[one];W[dp])", "setup b0,0 main b15,3\"one\" w3,15"},
      {"(;AP[vespra];B[pd];W[];B[dd])", "setup main b15,3 b3,3"},  // a pass
      {"(;AP[vespra];B[pd];W[tt];B[dd])", "setup main b15,3 b3,3"},
      {R"((;AP[vespra];B[pd]C[[3k\]: hi :) \\];C[early]W[dd]))",
       R"(setup main b15,3"[3k]: hi :) \" w3,3"early")"},
      // No alternatives to the first move; a variation goes on through its own first fork.
      {"(;AP[vespra](;B[aa];W[bb](;B[cc])(;B[dd]TR[ee]C[x](;W[ab])(;W[ac])))(;B[ff]))",
       "setup main b0,0 w1,1 b2,2 {3 'x' b3,3<3:4,4,0> w0,1}"},
      {"(;AP[vespra];B[aa];W[bb](;B[cc])(;B[dd]))(;B[ee])", "setup main b0,0 w1,1 b2,2 {3 '' b3,3}"},
      {"(;AP[vespra];B[aa]C[cut off", "setup main b0,0\"cut off\""},
  };
  for (const auto& [text, tree] : cases) {
    const ::Reading read(QString::fromUtf8(text));
    EXPECT_EQ(read.Tree(), tree) << text;
    EXPECT_TRUE(read.whole) << text;
    // Reading leaves the record at its last move, not at the start.
    EXPECT_TRUE(read.record.IsLastRound());
  }
  // A text that breaks off inside a move isn't whole, though the moves before it stay; one that
  // breaks off inside a comment, as above, still counts as whole.
  const ::Reading cut(u"(;AP[vespra];B[aa];W[b"_s);
  EXPECT_FALSE(cut.whole);
  EXPECT_EQ(cut.Tree(), "setup main b0,0");
  // The pass isn't in the tree, but it does hand the turn back to black.
  EXPECT_EQ(::Reading(u"(;AP[vespra];B[aa];W[])"_s).record.currStone(), SC_BLACK);
}

TEST(GameRecord, KeepsWhoseTurnItIsAndBackslashes) {
  // A closing pass can be written again only from whose turn it is, as the tree doesn't hold it.
  // In the third text the comment is a colon and one backslash, doubled in writing.
  for (const char* moves : {";B[pd];W[])", ";B[])", R"(;B[pd]C[:\\];W[dd]))"}) {
    const ::Reading read(u"(;AP[vespra]"_s + QString::fromUtf8(moves));
    EXPECT_TRUE(CSGF::ChessData2SGF(read.record, read.header).endsWith(u"TT[0]"_s + QString::fromUtf8(moves)))
        << moves;
  }
}

TEST(GameRecord, AMarkInASharedVariationIsNoMove) {
  // The middle piece has no stone, just the triangle set below, and must neither be written nor
  // change whose turn it is.
  const SetPieceBranchPtr shared = Line({{3, 3, SC_BLACK}, {}, {4, 4, SC_WHITE}});
  (*shared)[1]->referencePoints = {{5, 5, ReferencePointType::RPT_TRIANGLE}};
  shared->currStone = SC_BLACK;
  ChessData merged, beside;
  for (ChessData* record : {&merged, &beside}) record->Init(19, 0, nullptr, 0, false);
  merged.MergedToMainBranch(*shared);
  beside.AddBranch(1, shared, BRANCH_CHAT, 0);
  beside.SwitchToBranch(1, 0, BRANCH_CHAT);
  for (const ChessData* record : {&merged, &beside})
    EXPECT_TRUE(CSGF::ChessData2SGF(*record, Game()).endsWith(u"TT[0];B[dd];W[ee])"));
  // Back to the second piece, the mark: black's stone was the last real move, so white is to play
  // and the next stone is written as W[gg].
  beside.Backward(2, 0);
  EXPECT_EQ(beside.boardData().GetCurrStone(), SC_WHITE);
  Play(beside, {{6, 6}});
  EXPECT_TRUE(CSGF::ChessData2SGF(beside, Game()).endsWith(u"TT[0];B[dd];W[gg])"));
}

TEST(ProblemRecord, Reading) {
  // Here alternatives to the first move are kept, and the column comes first without an AP mark:
  // dq is (3, 16). An empty C[] doesn't wipe out an earlier comment, a pass becomes a piece at
  // (-1, -1), and a comment behind a reply in the same node becomes the variation's description.
  // 81 is the code of Q. Rounds inside a variation count from its own first move, hence {2 ...}
  // within {4 ...}.
  const std::pair<const char*, const char*> cases[] = {
      {"(;SZ[19]SE[B]AB[aa][bb]AW[cc]C[黑先; AB]TR[dd]\r\n(;B[aa];W[bb]C[正解])\r\n(;B[cc]))",
       "setup b0,0 b1,1 w2,2\"黑先; AB\"<3:3,3,0> main {1 '' b0,0 w1,1\"正解\"} {1 '' b2,2}"},
      {"(;AB[aa](;B[bb]C[good];C[RIGHT])(;B[cc]C[lives];W[]C[RIGHT])(;B[dd];C[RIGHT]W[dq]C[closing]))",
       "setup b0,0 main {1 '' b1,1\"RIGHT\"} {1 '' b2,2\"lives\" w-1,-1\"RIGHT\"} {1 'closing' b3,3 "
       "w3,16\"RIGHT\"}"},
      {"(;C[first]AB[aa];AB[cc][dd];W[ee]LB[ff:Q](;B[gg](;W[hh]C[x]C[])(;W[ii])))",
       "setup b0,0\"first\" main b2,2 b3,3 w4,4<1:5,5,81> {4 '' b6,6 {2 '' w7,7\"x\"} {2 '' w8,8}}"},
  };
  for (const auto& [text, tree] : cases) {
    const ::Reading read(QString::fromUtf8(text), CSGF::PROBLEM);
    EXPECT_EQ(read.Tree(), tree) << text;
    EXPECT_TRUE(read.whole) << text;
  }
}

TEST(ProblemRecord, ReadsBackWhatIsWritten) {
  using enum ReferencePointType;
  ChessData record;
  record.Init(13, 0, nullptr, 0, false);
  SetPieceData& tree = record.setPieceData();
  tree._initBranch->append(*Line({{1, 1, SC_BLACK}, {2, 1, SC_BLACK}, {3, 1, SC_WHITE}}));
  tree._initBranch->back()->comment = u"白先"_s;
  tree._initBranch->back()->referencePoints = {
      {5, 5, RPT_CIRCLE}, {6, 5, RPT_CIRCLE}, {7, 5, RPT_ALPHABET, u'Z'}};
  const SetPieceBranchPtr right = Line({{0, 0, SC_WHITE}, {0, 1, SC_BLACK}, {0, 2, SC_WHITE}});
  right->back()->comment = u"正解"_s;
  right->back()->referencePoints = {{1, 2, RPT_X}, {3, 4, RPT_TRIANGLE}, {5, 6, RPT_SQUARE}};
  // Replaces the third move of this variation, (0, 2), and so tests a fork within a fork.
  right->AddBranch(3, Line({{8, 8, SC_WHITE}}), false);
  // Added before `right`, and therefore expected first in the text: W[jj] ahead of W[aa].
  tree._mainBranch->AddBranch(1, Line({{9, 9, SC_WHITE}}), false);
  tree._mainBranch->AddBranch(1, right, false);
  Game header;
  header.Stone = SC_WHITE;
  const QString text = CSGF::LadToString(record, header);
  EXPECT_TRUE(text.startsWith(
      u"(;CA[gb2312]SZ[13]SE[W]AB[bb][cb]AW[db]CR[ff][gf]LB[hf:Z]C[白先]\r\n(;W[jj]C[])\r\n(;W[aa]"_s));
  const ::Reading read(text, CSGF::PROBLEM);
  EXPECT_TRUE(read.whole);
  EXPECT_EQ(read.Tree(), Tree(record));
  EXPECT_EQ(read.header.Stone, SC_WHITE);
  // A letter that the board gave isn't stored: it is written by its place.
  right->back()->referencePoints = {{1, 2, RPT_ALPHABET}, {1, 3, RPT_ALPHABET}};
  // The bracket would end the value early, so the writer drops it.
  right->back()->comment = u"正]解"_s;
  EXPECT_TRUE(CSGF::LadToString(record, header).contains(u"LB[bc:A][bd:B]C[正解]"));
}

TEST(ProblemRecord, MakeBranchReadsThePartOfAText) {
  const QString text = u"x(;B[dd];W[ee](;B[ff]))rest"_s;
  // Index 2 is the semicolon behind the opening parenthesis. The call moves `at` past the matching
  // closing one, to "rest".
  int at = 2;
  EXPECT_EQ(Tree(*CSGF::MakeBranch(text, at)), " b3,3 w4,4 {3 '' b5,5}");
  EXPECT_EQ(text.mid(at), u"rest");
  // The range from 2 up to 10 covers [ab] and [cd]; the bracket of [ef] stands at 10 and is
  // outside.
  EXPECT_EQ(Tree(SetPieces(CSGF::TransMultSetpiece(u"AB[ab][cd][ef]"_s, 2, 10, SC_BLACK))), " b0,1 b2,3");
  // Index 26 is the last character of the text, too late for a pair of letters.
  EXPECT_FALSE(CSGF::TransSetpiece(text, 26, SC_BLACK));
}

TEST(Lesson, HasTwelveProblems) {
  LADEngine& engine = LADEngine::GetInstance();
  engine.InitEngineWithQuickBoot();
  ASSERT_EQ(engine.GetMAXLADIndex(), 11);
  ASSERT_TRUE(engine.GetCurrentLAD());
  EXPECT_EQ(engine.m_LADType, LADType::LAD_AQ);
  EXPECT_EQ(engine.m_sente, SC_WHITE);
  EXPECT_EQ(Tree(engine.m_listSetPiece), " b2,6");
  EXPECT_EQ(engine.m_listExplainPoint[0].context, u"Teach_Tip_Exist_Piece");
  ASSERT_TRUE(engine.GetNextLAD());
  EXPECT_EQ(engine.m_LADType, LADType::LAD_COMMENT);
  EXPECT_EQ(engine.m_listReferencePoint.size(), 14);
  ASSERT_TRUE(engine.GetLADByIndex(5));
  EXPECT_EQ(engine.m_listReferencePoint[0].character, u' ');
  EXPECT_TRUE(engine.m_listExplainPoint.empty());
  ASSERT_TRUE(engine.GetLADByIndex(8));
  EXPECT_EQ(engine.m_listExplainPoint[0].context, u" Teach_Tip_Right_2");
  EXPECT_TRUE(engine.IsCorrect(u" "_s));
  int problems = 0;
  // From -1 the first step lands on problem 0. The loop ends when there is no further problem.
  for (engine.m_CurrentLAD = -1; engine.GetNextLAD();) ++problems;
  EXPECT_EQ(problems, 12);
  EXPECT_TRUE(engine.IsStepOverMax());
  EXPECT_FALSE(engine.GetLADByIndex(12));
  ASSERT_TRUE(engine.PaserLAD(u"SZ[9]SQ[aa]EX[bb:one:two]"_s));
  EXPECT_TRUE(engine.m_listReferencePoint.empty());
  EXPECT_EQ(engine.m_listExplainPoint[0].context, u"one");
  // A size beyond the board and a missing size are both refused, whereas a game's header takes 19
  // for a missing one.
  EXPECT_FALSE(engine.PaserLAD(u"SZ[30]AB[aa]"_s));
  EXPECT_FALSE(engine.PaserLAD(u"AB[aa]"_s));
}

// Whatever a text does, the record stays one that can be shown, solved and written.
void Use(const QString& text) {
  // Whether the text was whole doesn't matter here: the partial record must be usable either way.
  Reading game(text);
  // The board kept while reading must equal the one got by replaying the record's moves. A failure
  // leaves this function alone, so the caller has to look for it.
  ASSERT_EQ(BoardState(game.record.boardData()), ReplayedState(game.record));
  game.record.Backward(0, 0);
  CSGF::ChessData2SGF(game.record, game.header);
  game.record.ParseMainBranchRichCommentFromJsonUTF8(text);

  LADRoom room;
  CSGF::SGF2LDChessData(text, room.GetChessData(), room.Game());
  room.Init();
  int correct = 0;
  // Stops when the room reports 2 in `correct`, and after ten moves at the latest, as a damaged
  // tree need not lead there.
  for (int i = 0; i < 10 && correct != 2; ++i) room.GetNextMove(correct);
  room.GetCorrectPath();
  CSGF::LadToString(room.GetChessData(), room.Game());

  LADEngine::Inst().PaserLAD(text);
  int64_t uid;
  proto::game::RoomKey key;
  OperateArray().FromJson(text, uid, key);
}

TEST(HostileText, EndsInAnErrorOrAPartialTree) {
  ChessData record;
  record.Init(19, 0, nullptr, 0, false);
  Fill(record);
  const QString seeds[] = {
      CSGF::ChessData2SGF(record, Game()),
      u"(;SZ[19]SE[W]AB[qa][rb][pc]AW[qb][pa]C[a]TR[aa](;W[ra]LB[sa:A];B[sb](;W[sa]C[正解])(;W[sc]))(;W[sb]))"_s,
      uR"({"allcomment":[{"round":2,"richcomment":[)"
      uR"({"type":1,"comment":"x","user":{"id":7,"namegradetxt":"n"}}]}]})"_s,
      uR"({"uid":1,"localseq":2,"operatecount":1,)"
      uR"("0":{"type":"1","branchround":"1","set_piece":"1025"}})"_s,
  };
  // A fixed seed gives the same series of numbers on each run, so a failure can be repeated.
  std::mt19937 random(7);
  const auto pick = [&](qsizetype below) {
    // Gives 0 to below - 1, and 0 for an empty text, where the remainder would otherwise divide by
    // zero.
    return static_cast<qsizetype>(random() % std::max<qsizetype>(below, 1));
  };
  // The literal's length includes the zero character in its middle, which matters because the
  // scanner ends a text there.
  const QString parts = u"[]();:{}\"BWACTRLZ0-9.as\\\0\uffff"_s;
  for (int round = 0; round < 30'000; ++round) {
    QString text = seeds[round % std::size(seeds)];
    // One to four changes, as pick(4) gives 0 to 3 and the loop includes 0.
    for (int change = pick(4); change >= 0; --change) {
      const qsizetype at = pick(text.size());
      switch (pick(5)) {
        case 0:
          text.truncate(at);
          break;
        case 1:
          text.insert(at, parts[pick(parts.size())]);
          break;
        case 2:
          text.remove(at, pick(12));
          break;
        case 3:
          text.insert(pick(text.size()), text.mid(at, pick(60)));
          break;
        case 4:
          if (!text.isEmpty()) text[at] = parts[pick(parts.size())];
      }
    }
    Use(text);
    // Ends the test at the first bad text and prints it, instead of going on through the remaining
    // rounds.
    if (HasFatalFailure()) FAIL() << text.toStdString();
  }
}

TEST(HostileText, IsLimited) {
  // About 700,000 characters, well under kMaxRecordLength, so it is not the length that makes this
  // deep nesting fail.
  EXPECT_FALSE(Reading(u"(;SZ[19]"_s + u"(;B[aa]"_s.repeated(100'000), CSGF::PROBLEM).whole);
  Use(u"(;SZ[19]"_s + u"(;B[aa]"_s.repeated(10'000));
  Use(u"(;SZ[19];B[aa]"_s + u"("_s.repeated(10'000) + u")"_s.repeated(10'000));
  // Six characters a million times exceed the limit of four million, so not even the first move is
  // read.
  const Reading large(u"(;SZ[9]"_s + u";B[aa]"_s.repeated(1'000'000));
  EXPECT_FALSE(large.whole);
  EXPECT_EQ(large.Tree(), "setup main");
}

}  // namespace
