/*
 * Takes one problem from its record to a verdict. Init builds a new room from chessbookInfo; a
 * dropped stone passes through CheckPutStoneResult to ProblemJudge, and the result either lets
 * play go on or ends in Conclude, which calls the virtual AnswerRight or AnswerWrong. The move
 * history outlives the room, so taking back means building a new room and judging the earlier
 * moves again. Trying and looking at the answer work on the same room and are left by starting
 * over. The answer itself takes two requests, one for the price and one to pay, each matched to
 * its reply by eid.
 */
#include "problems/view/board/ui_lad_do_exercise_base.h"

#include <QKeyEvent>
#include <QWheelEvent>

#include <cmath>
#include <utility>

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/tools/res_paths.h"
#include "game/talk.h"
#include "net/gateway/reply_table.h"
#include "problems/library/game_ldvs_record_service.h"
#include "problems/library/grinder_question_bank_data.h"
#include "problems/library/on_answer_card_service.h"
#include "problems/messages/answer_card.pb.h"
#include "problems/view/board/ui_lad_answer_card_comfirm.h"
#include "ui/kit/sounds/share_sounds.h"

void UILadDoExerciseBase::Create() {
  Try->Hide();
  BtnPreStep->Hide();
  Text_DesBottom->Hide();
  using Self = UILadDoExerciseBase;
  // These point to virtual methods, so a button runs the derived screen's override where there is
  // one.
  const std::pair<UIButton*, void (Self::*)()> buttons[] = {{BtnLookAnswer, &Self::OnLookAnswer},
                                                            {BtnLookReAnswer, &Self::OnReAnswer},
                                                            {BtnLookTry, &Self::OnTry},
                                                            {BtnNext, &Self::OnNext},
                                                            {BtnPre, &Self::OnPrevious},
                                                            {BtnLast, &Self::OnNextFive},
                                                            {BtnFirst, &Self::OnFirst},
                                                            {BtnPreStep, &Self::OnLadRegret},
                                                            {BtnEndTry, &Self::OnBtnEndTry},
                                                            {BtnPreQuestion, &Self::OnPreQuestion},
                                                            {BtnNextQuestion, &Self::OnNextQuestion}};
  for (const auto& [button, action] : buttons) button->OnClick(this, action);
  connect(chessBoard, &ChessBoardBase::wheelTurned, this, &Self::OnWheel);
  UIProblemBoardBase::Create();
}

void UILadDoExerciseBase::RegEvents() {
  UIProblemBoardBase::RegEvents();
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(eEventType::SETTING_ITEM_CHANGED, u"SetLadShowType"_s, this, [this](const Args&) { SetTitle(); });
  msgs.Reg(eEventType::GRINDER_QUESTION_GAMING_SEE_ANSWER, this, &UILadDoExerciseBase::OnSeeAnswerRsp);
  msgs.Register(EventName(eEventType::GRINDER_QUESTION_CHECK_SEE_ANSWER_COST), this,
                &UILadDoExerciseBase::CheckCost);
}

// --- Starting ---

void UILadDoExerciseBase::OnShow(const Args& args, bool isResume) {
  UIProblemBoardBase::OnShow(args, isResume);
  Init(args);
}

// The data must come first: the texts and the new room are made from eid and chessbookInfo.
void UILadDoExerciseBase::Init(const Args& args) {
  SetQuestionData(args);
  InitOtherUI();
  Init();
}

void UILadDoExerciseBase::InitOtherUI() {
  SetBottomText();
  SetQuestionInfoText();
  SetTitle();
  SetTopButtons();
}

// Leaves historyPieceList alone. OnLadRegret relies on that to replay it; whoever wants a clean
// start clears it first, as OnReAnswer does.
void UILadDoExerciseBase::Init() {
  GameLdvsRecordCommand::Inst().GetRemainViewAnswerCountRequest();
  SetTitle();
  if (chessbookInfo.isEmpty()) Log::Error(u"QuestionStudying Init chessbook is null"_s);
  isWrong = isCheckAnwser = isLookAnswer = isTry = false;
  curRoom = std::make_unique<GrinderRoom>(chessbookInfo);
  isBroken = !ProblemJudge::CanBeSolved(*curRoom->ladRoom);
  Common->SetVisible(!isBroken);
  Try->Hide();
  BtnPreStep->Hide();
  Text_Verdict->Hide();
  SetUpBoard();
  if (isBroken) OfferWayOn();
}

void UILadDoExerciseBase::OfferWayOn() {
  chessBoard->SetBoardCanClick(false);
  // Asked once, so that the button's text and what it does agree even if the next button changes
  // meanwhile.
  const bool goesOn = HasNextQuestion();
  UIManager::Inst().ShowCommonTipSmall(
      {.content = u"这道题的内容有误，无法作答。"_s,
       .contentCommit = goesOn ? u"下一题"_s : u"返回"_s,
       .actionCommit = Guarded(this, [this, goesOn] { goesOn ? OnNextQuestion() : Close(); })});
}

void UILadDoExerciseBase::ShowProblemNumber() {
  Text_DesBottom->Show();
  Text_DesBottom->SetText(u"题目编号：%1"_s.arg(eid));
}

void UILadDoExerciseBase::OnReAnswer() {
  historyPieceList.clear();
  Init();
}

// --- The board's questions ---

Room* UILadDoExerciseBase::GetCurRoom() {
  return curRoom ? curRoom->GetCurRoom().get() : nullptr;
}

// A try allows any turn. Otherwise black must be to move and the view must stand at the end of the
// line, so no stone goes in while an earlier position is shown.
bool UILadDoExerciseBase::NowCanDropPiece() {
  if (!curRoom || isTry) return isTry;
  const SetPieceBranch& line = *curRoom->ladRoom->m_editBranch;
  return line.currStone == StoneColor::SC_BLACK && line.GetLastViewRound() == line.size();
}

bool UILadDoExerciseBase::CanPutStone(int row, int col) {
  return curRoom && curRoom->IsExistStoneInThePos(row, col);
}

// --- Judging ---

void UILadDoExerciseBase::DoDropPiece(int x, int y, StoneColor color) {
  // The board speaks of x and y, the judge of row and column: x 3, y 15 becomes row 15, column 3.
  CheckPutStoneResult(y, x, color);
}

ESiHuoQiPutStoneResult UILadDoExerciseBase::GetGrinderPutStoneResult(int row, int col, StoneColor color,
                                                                     bool byPlayer) {
  using enum ESiHuoQiPutStoneResult;
  // In a replay the callback does nothing, and RePlayToHand draws the board once at the end.
  const auto result = ProblemJudge::Judge(*curRoom, row, col, color, [&] {
    if (!byPlayer) return;
    isInit = false;
    RefreshBoard();
  });
  Log::Info(u"ESiHuoQiPutStoneResult: "_s + ProblemJudge::NameOf(result));
  // Stored as x, y, so column first; RePlayToHand turns them round again. Refused stones and free
  // tries are left out, since a replay has to repeat the judged moves only.
  if (result != PUTSTONE_OCCUPIED && result != TRY_PUTSTONE_SUCCESS) RecordHistory({col, row, color});
  return result;
}

void UILadDoExerciseBase::CheckPutStoneResult(int row, int col, StoneColor color) {
  using enum ESiHuoQiPutStoneResult;
  constexpr double kPause = 0.3, kPauseBeforeFailing = 0.4;
  const auto result = GetGrinderPutStoneResult(row, col, color, true);
  // Stays set after a right move that goes on, until Conclude or Init clears it.
  isCheckAnwser = result != PUTSTONE_OCCUPIED && result != TRY_PUTSTONE_SUCCESS;
  // Closed before the pause, or the player could drop another stone while the verdict is on its
  // way.
  if (ProblemJudge::IsSolved(result) || ProblemJudge::IsFailed(result)) chessBoard->SetBoardCanClick(false);
  switch (result) {
    case PUTSTONE_NOT_FIND_STONE_IN_BRANCH:
      return Conclude(false);
    case PUTSTONE_SUCCESS_GO_NEXT_ROUND:
      return Later(kPause, [this] {
        RefreshBoard();
        if (XmlSetting::Inst().m_bSoundLad) ShareSounds::Inst().PlaySound(GameResPath::StoneSoundRes);
      });
    case PUTSTONE_SUCCESS_FINISHED:
      return Later(kPause, [this] { Conclude(true); });
    case PUTSTONE_FAIL_FINISHED:
      return Later(kPauseBeforeFailing, [this] { RefreshBoard(), Conclude(false); });
    case PUTSTONE_SUCCESS_WHITE_FINISHED:
      return Later(kPause, [this] { RefreshBoard(), Conclude(true); });
    case PUTSTONE_OCCUPIED:
    case TRY_PUTSTONE_SUCCESS:
      return;
  }
}

void UILadDoExerciseBase::Conclude(bool right) {
  // Cleared before the handlers run, so one that switches to another problem is not held back by
  // the flag.
  isCheckAnwser = false;
  right ? AnswerRight() : AnswerWrong();
}

void UILadDoExerciseBase::AnswerRight() {
  Text_Verdict->Show();
  Text_Verdict->SetText(GameText("LAD_Result_Right"));
  ShowResultTip(MakeArgs(int(kRightTip)));
  BtnPreStep->Show();
}

void UILadDoExerciseBase::SetWrong() {
  isWrong = true;
  Text_Verdict->Show();
  Text_Verdict->SetText(GameText("LAD_Result_Wrong") +
                        (BtnLookAnswer->Usable() ? u"，可以试下或看答案"_s : u"，可以重做或试下"_s));
}

void UILadDoExerciseBase::AnswerWrong() {
  SetWrong();
  ShowResultTip(MakeArgs(int(kWrongTip)));
  BtnPreStep->Show();
}

void UILadDoExerciseBase::ShowResultTip(const Args& args) {
  // A missing argument becomes -1, and a number that is no ResultTip, such as 2, shows nothing.
  const int tip = Arg<int>(args, 0, -1);
  const char* key = tip == kRightTip   ? "LAD_Result_Right"
                    : tip == kWrongTip ? "LAD_Result_Wrong"
                    : tip == kWaitTip  ? "LAD_Result_Wait"
                                       : nullptr;
  if (!key) return;
  const auto style = tip == kWrongTip ? FloatOnTips::BackStyle::Gray : FloatOnTips::BackStyle::Green;
  UIManager::Inst().ShowFloatOnTip(GameText(key), style, FloatOnTips::Centre, 1, true, false, {}, true);
}

// --- Taking back ---

void UILadDoExerciseBase::OnLadRegret() {
  Init();
  RePlayToHand(1);
  BtnPreStep->Show();
}

void UILadDoExerciseBase::RePlayToHand(int dropped) {
  // The list is emptied first because judging records each move anew; otherwise every replayed
  // move would be in it twice.
  const std::vector<RecordSetPiece> moves = std::exchange(historyPieceList, {});
  if (isBroken) return;
  // The size is signed here: an empty history less one dropped move gives -1, and the loop does
  // not run.
  for (int i = 0; i < std::ssize(moves) - dropped; ++i) {
    const auto result = GetGrinderPutStoneResult(moves[i].y, moves[i].x, moves[i].color, false);
    if (result != ESiHuoQiPutStoneResult::PUTSTONE_SUCCESS_GO_NEXT_ROUND) return OnReAnswer();
  }
  isInit = false;
  RefreshBoard();
}

// --- Trying ---

void UILadDoExerciseBase::ShowTryPanel(const char* textKey) {
  Try->Show();
  Common->Hide();
  Text_Verdict->Hide();
  Text_TryOrAnswer->SetText(GameText(textKey));
}

void UILadDoExerciseBase::OnTry() {
  if (!curRoom) return;
  ShowTryPanel("Gaming_Trying");
  OnStartTry();
}

void UILadDoExerciseBase::OnStartTry() {
  UIProblemBoardBase::OnStartTry();
  curRoom->StartTryInSeeAnswerStatusByHand(0);  // goes on from the moves on the board
  chessBoard->SetIsTry(true);
  chessBoard->SetBoardCanClick(true);
  RefreshBoard();
  chessBoard->HideLastRoundMark();
}

void UILadDoExerciseBase::OnBtnEndTry() {
  OnEndTry();
}

// Ending a try also drops the moves made before it, as OnReAnswer clears the history.
void UILadDoExerciseBase::OnEndTry() {
  UIProblemBoardBase::OnEndTry();
  OnReAnswer();
}

// --- Looking at the answer ---

void UILadDoExerciseBase::OnLookAnswer() {
  isLookAnswer = true;
  // Noted before the request goes out, so that CheckCost can recognise the reply.
  priceAskedFor_ = eid;
  OnAnswerCardCommand::Inst().CheckIsNeedCost(eid);
}

void UILadDoExerciseBase::CheckCost(int answerType) {
  // Reading the note clears it, so one request accepts one reply. If the player asked at problem 7
  // and is now at 9, the ids differ and nothing is paid.
  if (std::exchange(priceAskedFor_, std::nullopt) != eid || !IsActiveNow()) return;
  // The question comes up only for a price in gold, and only until the player has chosen not to be
  // asked.
  if (answerType != proto::answer_card::EVAT_GOLD || GrinderQuestionBankData::Inst().AnswerCardCostCheck)
    return PayForAnswer();
  UILADAnswerCardComfirm::ShowPanel(Guarded(this, [this] { PayForAnswer(); }));
}

void UILadDoExerciseBase::PayForAnswer() {
  paidFor_ = eid;
  OnAnswerCardCommand::Inst().OnSendViewAnswer(static_cast<int>(eid));
}

void UILadDoExerciseBase::OnSeeAnswerRsp(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::answer_card::ViewAnswerResponse>>(args, 0);
  if (std::exchange(paidFor_, std::nullopt) != eid || !IsActiveNow() || !reply || !curRoom) return;
  if (!Succeeded(*reply)) return InfoTip(u"金币不足"_s);
  isLookAnswer = true;
  isTry = isInit = false;
  // The player may have begun a try while the reply was on its way, so that ends first, in the
  // room and then on the board.
  curRoom->StopTry();
  curRoom->SeeAnswer();
  chessBoard->SetIsTry(false);
  chessBoard->SetBoardCanClick(false);
  ShowTryPanel("LAD_Right_View");
  RefreshBoard();
}

// --- Stepping through moves ---

void UILadDoExerciseBase::ChangeHand(int direction, bool toEnd) {
  if (!curRoom) return;
  const int steps = toEnd ? 0 : 1;
  bool moved = false;
  if (direction == -1) moved = curRoom->Backward(steps);
  if (direction == 1) moved = curRoom->Forward(steps);
  if (direction == 5)
    for (int i = 0; i < direction; ++i) moved |= curRoom->Forward(1);
  if (moved) RefreshBoard();
}

void UILadDoExerciseBase::keyPressEvent(QKeyEvent* event) {
  // Ignored keys go on to the parent item, so the arrows stay free for others while a problem is
  // being solved.
  if (!isTry && !isLookAnswer) return event->ignore();
  switch (event->key()) {
    case Qt::Key_Left:
      return OnPrevious();
    case Qt::Key_Right:
      return OnNext();
    case Qt::Key_Up:
      return OnFirst();
    case Qt::Key_Down:
      return OnNextFive();
    default:
      event->ignore();
  }
}

void UILadDoExerciseBase::wheelEvent(QWheelEvent* event) {
  // Qt counts a wheel notch as 120.
  OnWheel(event->angleDelta().y() / 120.0);
}

void UILadDoExerciseBase::OnWheel(double notches) {
  if (!isTry && !isLookAnswer) return;
  // Fine-grained wheels and touchpads send parts of a notch, which add up here. Three turns of 0.4
  // reach 1.2 and make one step back; the sum then starts again from 0, and the 0.2 left over is
  // dropped.
  mouseScroll += notches;
  if (std::abs(mouseScroll) >= 1) ChangeHand(static_cast<int>(-std::exchange(mouseScroll, 0)));
}
