// In a battle the client decides whether a problem is solved, and reports that once.
#include "board/formats/csgf.h"
#include "board/rooms/room_manage.h"
#include "foundation/log.h"
#include "game/talk.h"
#include "problems_versus/battle/grinder_qustion_game_svr_command.h"
#include "problems_versus/skills/skill_manager_data.h"
#include "problems_versus/view/ui_gaming_lad_view.h"

// An empty text is logged but not refused. curLADRoom is replaced in either case, and Init then
// finds out through CanBeSolved whether to offer a skip.
void UIGamingLADView::LoadSGFInfo(const QString& text) {
  if (text.isEmpty()) Log::Error(u"Question LoadSGFInfo sgf is null"_s);
  curLADRoom = RoomManage::Inst().GetNewLADRoom();
  CSGF::SGF2LDChessData(text, curLADRoom->GetChessData(), curLADRoom->Game());
  curLADRoom->Init();
}

// Only an answer, or the end of its time, brings the next question.
void UIGamingLADView::OfferToSkip() {
  chessBoard->SetBoardCanClick(false);
  // The room is remembered so that a confirmation given after another problem has been loaded does
  // not mark that one as wrong.
  const auto skip = [this, room = curLADRoom] {
    if (room == curLADRoom) AnswerWrong();
  };
  UIManager::Inst().ShowCommonTipSmall(
      {.content = u"这道题无法显示，跳过后继续下一题。"_s,
       .actionCommit = Guarded(this, skip),
       .closeEvent = EventName(eEventType::GRINDER_QUESTION_GAMING_UPDATE_ANSWER_STATUS)});
}

ESiHuoQiPutStoneResult UIGamingLADView::SiHuoQiPutStone(int row, int col, StoneColor color) {
  return ProblemJudge::Judge(*curLADRoom, row, col, color, [this] {
    isInit = false;
    RefreshBoard();
  });
}

void UIGamingLADView::PutStoneCheckInStoneList(int row, int col, StoneColor color) {
  using enum ESiHuoQiPutStoneResult;
  // openIndex_ is -1 while no problem takes answers, so a stone that comes late is neither judged
  // nor reported.
  if (openIndex_ < 0) return;
  const ESiHuoQiPutStoneResult result = SiHuoQiPutStone(row, col, color);
  Log::Info(u"ESiHuoQiPutStoneResult: "_s + ProblemJudge::NameOf(result));
  // Locked at once, because the report or the redraw may come later and another stone would be
  // judged in between.
  if (ProblemJudge::IsSolved(result) || ProblemJudge::IsFailed(result)) chessBoard->SetBoardCanClick(false);
  switch (result) {
    case PUTSTONE_SUCCESS_GO_NEXT_ROUND:
      Later(0.3, [this] { RefreshBoard(); });
      break;
    case PUTSTONE_SUCCESS_FINISHED:
      AnswerRight();
      break;
    case PUTSTONE_SUCCESS_WHITE_FINISHED:
      // Redraws after 0.3 seconds and reports after 0.5, so the final position is seen before the
      // report closes the problem.
      Later(0.3, [this] { RefreshBoard(); });
      ReportSoon(true);
      break;
    case PUTSTONE_FAIL_FINISHED:
      ReportSoon(false);
      Later(1, [this] { RefreshBoard(); });
      break;
    case PUTSTONE_NOT_FIND_STONE_IN_BRANCH:
      AnswerWrong();
      break;
    default:
      return;
  }
  RefreshSkills();
}

// outcome_ holds the verdict until it is sent. RefreshSkills reads it to choose the cards, and
// UseSkill may send it sooner; after that openIndex_ is -1 and Report returns without sending
// again.
void UIGamingLADView::ReportSoon(bool right) {
  outcome_ = right;
  Later(0.5, [this, right] { Report(right); });
}

void UIGamingLADView::Report(bool right) {
  using Status = GrinderQuestionData::AnswerStatus;
  GrinderQuestionData& battle = GrinderQuestionData::Inst();
  if (openIndex_ < 0) return;
  Log::Info(right ? u"AnswerRight"_s : u"AnswerWrong"_s);
  ldvs::ReportAnswerResultRequest request;
  request.set_room_id(battle.RoomID);
  request.mutable_answer_result()->set_idx(openIndex_);
  request.mutable_answer_result()->set_eid(0);
  request.mutable_answer_result()->set_answer_result(right ? ldvs::E_ART_CORRECT : ldvs::E_ART_WRONG);
  // Only after openIndex_ has been copied into the request, since this sets it to -1.
  CloseProblem();
  // While this is set, Init opens no problem, so a reload before the server's answer shows a
  // locked board.
  battle.openReport = request;
  battle.SetCurIndexAnswerResult(right ? Status::Right : Status::Wrong);
  RefreshSkills();
  GrinderQustionGameSvrCommand::Inst().ReportAnswerResultRequest(request);
}

// No more stones, and no report that still waits for its moment.
void UIGamingLADView::CloseProblem() {
  openIndex_ = -1;
  outcome_.reset();
  chessBoard->SetBoardCanClick(false);
  chessBoard->HideAllTipUI();
}

// The move is looked up when it is played: the player may have gone on meanwhile.
void UIGamingLADView::AutoPutStone() {
  SkillControl::PlayQiShenFuTi();
  Later(1, [this] {
    const SetPiecePtr move = chessBoard->BoardCanClick() ? curLADRoom->NextRightMove() : nullptr;
    if (!move) return;
    chessBoard->HideAllTipUI();
    // The row is y and the column x, hence the order. The move takes the same way as one played by
    // hand, so it can finish the problem and report it.
    PutStoneCheckInStoneList(move->y, move->x, move->side);
  });
}
