/*
 * Turns a stone put on a problem's board into a verdict for the screens. Both Judge methods lead
 * to JudgeOnTree unless the room is in try mode, where the stone is placed without a verdict on
 * the problem. JudgeOnTree places the stone, lets the caller draw it, and only then plays the
 * reply and reads the outcome from the position reached. Comments in the tree mark the right
 * endings, and CanBeSolved searches for the same words.
 */
#include "problems/problem_judge.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/log.h"

// The words may stand anywhere in the comment. Case counts, hence the three spellings of the
// English one.
static bool SaysRight(const QString& comment) {
  static const QString kWords[] = {u"正确"_s, u"正解"_s, u"Right"_s, u"RIGHT"_s, u"right"_s};
  return std::ranges::any_of(kWords, [&](const QString& word) { return comment.contains(word); });
}

static void LogPlacement(const QString& heading, PutStoneResult result, int correct) {
  // Indexed by the enum's value, so the names must keep the order of PutStoneResult and cover all
  // its values.
  static const char* const kNames[] = {"PUTSTONE_SUCCESS",         "PUTSTONE_INVALID", "PUTSTONE_OCCUPIED",
                                       "PUTSTONE_TRY_PUT_SUCCESS", "PUTSTONE_RIGHT",   "PUTSTONE_WRONG"};
  Log::Info(u"%1:  %2 correct: %3"_s.arg(heading)
                .arg(QLatin1String(kNames[static_cast<int>(result)]))
                .arg(correct));
}

static ProblemJudge::Result JudgeOnTree(const QString& logHeading, LADRoom& room, int row, int col,
                                        StoneColor color, const std::function<void()>& placed) {
  using Result = ProblemJudge::Result;
  int correct = 0;
  // This room takes the column first, while GrinderRoom::PutStone below takes the row first.
  const PutStoneResult put = room.PutStone(col, row, color, correct);
  LogPlacement(logHeading, put, correct);
  // Called for refused stones too, since the result is examined only afterwards.
  if (placed) placed();
  if (put == PutStoneResult::PUTSTONE_INVALID) return Result::PUTSTONE_NOT_FIND_STONE_IN_BRANCH;
  if (put == PutStoneResult::PUTSTONE_OCCUPIED) return Result::PUTSTONE_OCCUPIED;
  if (correct == 1) return Result::PUTSTONE_SUCCESS_FINISHED;

  room.GetNextMove(correct);
  // Must come before the test for the last round: a right line also ends, and would otherwise
  // count as failed.
  if (SaysRight(room.GetCurrentComment())) return Result::PUTSTONE_SUCCESS_WHITE_FINISHED;
  return room.IsLastRound() ? Result::PUTSTONE_FAIL_FINISHED : Result::PUTSTONE_SUCCESS_GO_NEXT_ROUND;
}

ProblemJudge::Result ProblemJudge::Judge(LADRoom& room, int row, int col, StoneColor color,
                                         const std::function<void()>& placed) {
  return JudgeOnTree(u"PutStoneView putStoneResult"_s, room, row, col, color, placed);
}

ProblemJudge::Result ProblemJudge::Judge(GrinderRoom& room, int row, int col, StoneColor color,
                                         const std::function<void()>& placed) {
  const QString logHeading = u"eSiHuoQiPutStoneResult SiHuoQiPutStone"_s;
  if (!room.IsTry) return JudgeOnTree(logHeading, *room.ladRoom, row, col, color, placed);
  int correct = 0;
  const PutStoneResult put = room.PutStone(row, col, color, correct);
  LogPlacement(logHeading, put, correct);
  if (placed) placed();
  // Whatever else the try board answers is reported as an occupied point; `correct` is only logged
  // here.
  return put == PutStoneResult::PUTSTONE_TRY_PUT_SUCCESS ? Result::TRY_PUTSTONE_SUCCESS
                                                         : Result::PUTSTONE_OCCUPIED;
}

// Searches depth first, the line's own moves before its variations, and stops at the first right
// comment.
static bool HasRightMove(const SetPieceBranch& line) {
  for (const SetPiecePtr& move : line)
    if (SaysRight(move->comment)) return true;
  for (const auto& [round, variations] : line._branches)
    for (const SetPieceBranchPtr& variation : *variations)
      if (HasRightMove(*variation)) return true;
  return false;
}

bool ProblemJudge::CanBeSolved(LADRoom& room) {
  // The colour is tested first, which spares the search through the tree when white is to play.
  return room.m_editBranch->currStone == StoneColor::SC_BLACK &&
         HasRightMove(*room.GetChessData().setPieceData()._mainBranch);
}

QString ProblemJudge::NameOf(Result result) {
  static const char* const kNames[] = {"PUTSTONE_NOT_FIND_STONE_IN_BRANCH",
                                       "PUTSTONE_OCCUPIED",
                                       "PUTSTONE_SUCCESS_GO_NEXT_ROUND",
                                       "PUTSTONE_SUCCESS_FINISHED",
                                       "PUTSTONE_FAIL_FINISHED",
                                       "PUTSTONE_SUCCESS_WHITE_FINISHED",
                                       "TRY_PUTSTONE_SUCCESS"};
  // The results start at -2, so subtracting that makes -2 the index 0 and TRY_PUTSTONE_SUCCESS, 4,
  // the index 6.
  constexpr int kFirst = static_cast<int>(Result::PUTSTONE_NOT_FIND_STONE_IN_BRANCH);
  return QLatin1String(kNames[static_cast<int>(result) - kFirst]);
}
