// How the recorder asks the AI about the viewed position. An answer is paid for once, and kept on the device.
#include "analysis/figures.h"
#include "analysis/kairo_data.h"
#include "board/formats/csgf.h"
#include "board/rooms/live_room.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"
#include "records/view/keeping/ui_gaming_record_book_view.h"
#include "ui/ui_manager.h"

// Recommendations are offered only on a 19-line board with a handicap of at most 1.
bool UIGamingRecordBookView::ShowTuijian() const {
  const GameRule& rule = curLiveRoom->Game().rule();
  return rule.handicap() <= 1 && rule.boardSize() == BS_19;
}

// Must run whenever isTry or the allowance changes. The button and the link belong to the record,
// the second text to trying, so the link and the second text are never shown together.
void UIGamingRecordBookView::KairoBtnInit() {
  btnKairoTuiJian->SetText(
      LanguageManager::Inst().GetText(u"KairoTuJian_Count"_s, MakeArgs(FreeRecommendation::AllowanceText())));
  btnKairoTuiJian->SetVisible(ShowTuijian() && !isTry);
  textKairoVarGraph->SetVisible(ShowTuijian() && !isTry);
  textKairoVarGraph2->SetVisible(isTry);
}

// This sequence is the key under which answers are stored and looked up. Asking, showing and
// trying must all build it here, or a paid answer would not be found again.
SetPieceBranch UIGamingRecordBookView::ViewedMoves() const {
  SetPieceBranch moves;
  curLiveRoom->GetChessData().setPieceData().GetSetPieceSequence(moves);
  return moves;
}

// --- Asking ---

void UIGamingRecordBookView::onKairoTJClick() {
  // A position with a stored answer is not asked about again, so a second click costs nothing.
  if (KairoData::Inst().notationState.ChickisInit(ViewedMoves())) return;
  if (advisor_.MayAsk()) GetKaiRoStoneReq();
}

void UIGamingRecordBookView::GetKaiRoStoneReq() {
  // Later moves are dropped on a copy, so that asking from the middle of a game leaves the record
  // whole.
  ChessData position;
  curLiveRoom->GetChessData().Clone(position);
  position.setPieceData().RevertToViewRound();
  const Game& game = curLiveRoom->Game();
  // ViewedMoves is evaluated now and bound to the callback. The answer is then filed under the
  // position that was asked about, even if the user has moved on before it arrives.
  advisor_.Ask(
      FreeRecommendation::About(proto::kairo::CLIENT_TYPE_MANRECOMMAND,
                                CSGF::ChessData2SGF_UTF8(position, game), ViewRound(), game.createtime),
      std::bind_front(&UIGamingRecordBookView::GetKaiRoStoneRsp, this, ViewedMoves()));
}

void UIGamingRecordBookView::GetKaiRoStoneRsp(const SetPieceBranch& asked,
                                              const FreeRecommendation::Reply& reply) {
  const auto advice = KairoRecommendRspInfo::Read(QString::fromStdString(reply.result()));
  // An error leaves before anything is stored or the allowance is taken, so a failed question is
  // not charged.
  if (advice.result != 0) {
    Log::Error(u"GetKaiRoStoneRsp rsp.errcode%1"_s.arg(advice.result));
    return FreeRecommendation::TellBusy();
  }
  NotationHandState& known = KairoData::Inst().notationState;
  // The answer is stored first, because the text refreshed below looks it up by the viewed moves.
  // The button comes last, since its label shows the allowance that has just been taken.
  known.AddHandState(asked, {advice.winratelist.toFloat(), advice.scorelist.toFloat(), advice.refpiclist});
  known.SaveState();
  FreeRecommendation::TakeAllowance(reply);
  RefreshKairoVarGraphText();
  KairoBtnInit();
}

// --- Showing ---

QString UIGamingRecordBookView::RecommendationText() const {
  const SetPieceBranch moves = ViewedMoves();
  const NotationState state = KairoData::Inst().notationState.GetNotationState(moves);
  // The line knows who is to move also after a pass.
  const bool isWhites = !state.branch->empty()
                            ? (*state.branch)[0]->side == StoneColor::SC_WHITE
                            : !moves.empty() && moves[moves.size() - 1]->side == StoneColor::SC_BLACK;
  return (isWhites ? u"白方胜率:"_s : u"黑方胜率:"_s) + QString::number(state.Rate, 'f', 1) + u'%' +
         CommonTool::GetTryKaiRoScore(true, state.Score);
}

void UIGamingRecordBookView::RefreshKairoVarGraphText() {
  // While trying, the position counts as unknown and the link is dead. Otherwise the text has
  // three states: a stored answer with its rate, a question under way, or the invitation to ask.
  const bool isKnown = !isTry && KairoData::Inst().notationState.ChickisInit(ViewedMoves());
  textKairoVarGraph->SetInteractable(isKnown);
  textKairoVarGraph->SetText(isKnown                ? u"[澄弈变化图]>>"_s + RecommendationText()
                             : advisor_.IsWaiting() ? u"正在请求澄弈推荐……"_s
                                                    : u"“澄弈推荐”可申请查看澄弈变化图和胜率"_s);
}

void UIGamingRecordBookView::ShowKairoTry() {
  // A clone, because the branch round is written into it below and the stored answer must stay as
  // it was.
  const SetPieceBranchPtr line =
      KairoData::Inst().notationState.GetNotationState(ViewedMoves()).branch->Clone();
  if (line->empty()) return;
  textKairoVarGraph2->SetText(u"澄弈推荐，"_s + RecommendationText());
  // The line branches off at the viewed move, so this is read before the try starts and moves the
  // view.
  line->_branchRound = ViewRound();
  OnStartTry();
  curLiveRoom->StartTry(*line, 0);
  // The player takes its start from the room's board status, so the room must have started the try
  // first.
  _chessBookPlayer->OnStartTry(curLiveRoom->GetBoardOpStatus()._startRound);
  _chessBookPlayer->ChangeTryMaxHand(ViewRound());
  _chessBookPlayer->ChangeTryShowHand(ViewRound());
  RefreshBoard();
  KairoBtnInit();
}
