// How the photo screen asks the AI for a way to go on, and shows it.
#include "analysis/figures.h"
#include "board/formats/csgf.h"
#include "board/rooms/local_room.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"
#include "records/view/photo/ui_result_photo.h"
#include "ui/ui_manager.h"

void UIResultPhoto::OnKairoTJClick() {
  // Clears the judgement first, so that it doesn't lie over the moves to be shown.
  trendToggle->SetIsOn(false);
  IsClickedKaiRoTuiJian = true;
  // If nobody has been chosen to begin, the flag set above leads ChooseFirst back to the request
  // once the player has answered.
  curPuthands == StoneColor::SC_NONE ? chooseFirstPanel->Show() : GetKaiRoStoneReq();
}

void UIResultPhoto::GetKaiRoStoneReq() {
  if (!advisor_.MayAsk()) return;
  const SetPieces& stones = curPuthands == StoneColor::SC_WHITE ? setPieces_W : setPieces_B;
  const SetPieceData& shown = _room->GetCurChessData().setPieceData();
  askedRound_ = shown.GetViewRound();
  SetPieceBranch tried;
  // Takes the tried moves on show, which are sent after the photograph's stones.
  shown.GetSetPieceSequence(tried);
  ChessData record;
  record.Init(BS_19, 0, shown._initBranch, 0, true);
  // The stones go in as moves, in the order that suits the first player, and the tried moves
  // follow them: the advice is for the position on show.
  for (const SetPiecePtr& move : stones) record.setPieceData()._mainBranch->push_back(move);
  for (const SetPiecePtr& move : tried) record.setPieceData()._mainBranch->push_back(move);
  // The recommendation goes on from the tried moves, also when it is shown again after the try has ended.
  if (IsTry()) _room->GetTryChessData().Clone(_room->GetChessData());

  // The hand number counts the stones as moves too: 120 stones and round 3 give 123. The board's
  // present text is bound to the callback, which tells by it whether the position has changed
  // meanwhile.
  advisor_.Ask(FreeRecommendation::About(proto::kairo::CLIENT_TYPE_PHOTO,
                                         CSGF::ChessData2SGF_UTF8(record, _room->Game()),
                                         static_cast<int>(stones.size()) + askedRound_, PhotoQipuCreateTime),
               std::bind_front(&UIResultPhoto::GetKaiRoStoneRsp, this, _room->GetBoardPiecesStr()));
}

void UIResultPhoto::GetKaiRoStoneRsp(const QString& asked, const FreeRecommendation::Reply& reply) {
  constexpr int kMostMoves = 10;
  const auto advice = KairoRecommendRspInfo::Read(QString::fromStdString(reply.result()));
  // Returns before _state and the allowance are touched, so an earlier recommendation can still be
  // shown.
  if (advice.result != 0) {
    Log::Error(u"recommendation result=%1"_s.arg(advice.result), MT::PHOTO_RECOGNITION);
    return UIManager::Inst().ShowCommonTipSmall(u"系统错误: %1 请稍后重试!"_s.arg(advice.result));
  }
  bool hasRate = false, hasScore = false;
  NotationState state{advice.winratelist.toFloat(&hasRate), advice.scorelist.toFloat(&hasScore)};
  // An empty list has to stop here, because RecommendationText reads the first move.
  if (!hasRate || !hasScore || advice.refpiclist->empty())
    return Log::Error(u"exception: the recommendation is incomplete"_s);
  for (const SetPiecePtr& move : *advice.refpiclist) {
    // The line is cut after ten moves; currStone then names the opponent of the last move kept.
    if (state.branch->size() == kMostMoves) break;
    state.branch->push_back(move);
    state.branch->currStone = ChessUtil::GetOpponentStone(move->side);
  }
  // Ties the line to the round it was asked at, not to the one shown when the answer comes.
  state.branch->_branchRound = askedRound_;
  _state = state;

  FreeRecommendation::TakeAllowance(reply);
  RefreshKairoCount();
  kairoLabel->SetText(RecommendationText());
  // A board that still reads as when asked shows the line at once; otherwise it waits in _state
  // for checkChangeButton.
  if (_room->GetBoardPiecesStr() == asked) return ShowRecommendation();
  // What he has tried meanwhile stays.
  UIManager::Inst().ShowFloatOnTip(u"澄弈推荐已收到，结束试下后可以查看"_s);
}

void UIResultPhoto::ShowRecommendation() {
  constexpr int kMergedIntoTheLine = 3;
  // StartTry then begins from that record, and the recommended branch is laid on top of it.
  _room->EndTry();  // the moves that had been tried when it was asked for are in the record
  StartTry();
  kairoObj->Show();
  _room->StartTry(*_state->branch, kMergedIntoTheLine);
  _room->StartTryRound(1);
  ShowTriedMoves();
}

QString UIResultPhoto::RecommendationText() const {
  // The rate is taken as that of the side making the first recommended move, which after an odd
  // number of tried moves is the other one. A rate of 62 for White then reads as 38.0% for Black.
  const bool theirs = (*_state->branch)[0]->side != curPuthands;
  return u"澄弈推荐-%1胜率：%2%"_s.arg(curPuthands == StoneColor::SC_BLACK ? u"黑方" : u"白方")
             .arg(theirs ? 100 - _state->Rate : _state->Rate, 0, 'f', 1) +
         CommonTool::GetTryKaiRoScore(!theirs, _state->Score);
}

void UIResultPhoto::RefreshKairoCount() {
  kairoCountLabel->SetText(u"澄弈推荐 <color=#fffcaf>%1</color>"_s.arg(FreeRecommendation::AllowanceText()));
}
