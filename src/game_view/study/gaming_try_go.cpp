/*
 * Lets a player who tries out moves ask the AI about the position reached, then marks the advised
 * move and opens its line on a click. OnShow sets the room and clears what an earlier visit left,
 * so it must precede any request. SendChessInfoReq remembers the board it asks about in
 * _tempBoard, and the reply fills _mapInfo. OnSliderChange compares the board on view with these
 * two and shows the mark only where the advice applies.
 */
#include "game_view/study/gaming_try_go.h"

#include "analysis/kairo_mgr_command.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "analysis/review.h"
#include "board/formats/csgf.h"
#include "engine/literals.h"
#include "foundation/tools/common_tool.h"
#include "ui/ui_manager.h"

GamingTryGo::GamingTryGo(QObject* parent) : UIControllerBase(parent) {
  btnKairoTuiJian->OnClick(this, &GamingTryGo::OnTuijianClick);
  btnKairoHelp->OnClick(this, [] { KairoTaskAndScoreNetManager::Inst().ShowKairoRuleDes(); });
  // While an answer is awaited the board takes no clicks, so no move is added by clicking in the
  // meantime. The board may not be set yet, hence the test.
  connect(&advisor_, &FreeRecommendation::waitingChanged, this, [this](bool isWaiting) {
    SetRequesting(isWaiting);
    if (chessBoard) chessBoard->SetBoardCanClick(!isWaiting);
  });
  textNormalTry->SetText(u"试下中"_s);
  ShowType(Plain);
  ShowKaiRoBtn();
  SetShown(false);
}

// Emptying _mapInfo also protects OnSliderChange, which looks at the room only when there is a
// branch.
void GamingTryGo::OnShow(int face, std::shared_ptr<ChessbookRoom> bookRoom) {
  room = std::move(bookRoom);
  _tempBoard.clear();
  _mapInfo = {};
  tuiJianPointPool->RecycleAllGo();
  ShowType(face);
  SetUI();
}

void GamingTryGo::OnDisable() {
  if (IsShown()) return;  // only another page was chosen
  advisor_.Forget();
  tuiJianPointPool->RecycleAllGo();
}

// --- What it shows ---

void GamingTryGo::ShowType(int face) {
  textNormalTry->SetVisible(face == Plain);
  textKairoTry->SetVisible(face != Plain);
}

void GamingTryGo::SetUI() {
  ShowKaiRoBtn();
  SetKairoBtnDes();
}

void GamingTryGo::ShowKaiRoBtn() {
  // The AI is offered only for a record that has a review type and can be reviewed.
  const bool offered = room && room->fuPanData->fuPanType >= 0 && CanBeReviewed(*room);
  btnKairoTuiJian->SetVisible(offered);
  btnKairoHelp->SetVisible(offered);
}

void GamingTryGo::SetKairoBtnDes() {
  if (room) btnKairoTuiJian->SetText(RecommendationCountText(*room->fuPanData));
}

void GamingTryGo::SetKairoDes(const QString& text) {
  ShowType(Ai);
  textKairoTry->SetText(text);
}

// The rate belongs to side, while the text speaks for color. With checkSelf, a user who played in
// this game sees his own colour instead. A rate of 0.40 for White reads as 60% when Black is
// shown.
void GamingTryGo::RefreshKairoVarGraphText(StoneColor side, float rate, float score, bool checkSelf,
                                           StoneColor color) {
  if (checkSelf && room) {
    const StoneColor own = room->Game().GetPlayerColor(KairoMgrCommand::OwnUid());
    if (ChessUtil::IsStone(own)) color = own;
  }
  const bool forBlack = color == StoneColor::SC_BLACK, same = forBlack == (side == StoneColor::SC_BLACK);
  const bool isPass = _mapInfo.branch && AdviceMarks::IsPass(*(*_mapInfo.branch)[0]);
  SetKairoDes((isPass ? u"澄弈推荐停一手，"_s : u"澄弈推荐，"_s) +
              (forBlack ? u"黑方胜率:"_s : u"白方胜率:"_s) + PercentText(same ? rate : 1 - rate) + u'%' +
              GetTryKaiRoScore(same, score));
}

// Empty without a score or in a handicap game, so the text then ends with the win rate.
QString GamingTryGo::GetTryKaiRoScore(bool sameSign, float score) const {
  if (score == kNoFigure || (room && room->Game().rule().handicap() >= 1)) return {};
  return CommonTool::GetTryKaiRoScore(sameSign, score);
}

// The round alone is not enough, for other tried moves can reach the same number. The stones must
// also match those the advice was given for.
void GamingTryGo::OnSliderChange(int hand) {
  const bool there =
      _mapInfo.branch && hand == _mapInfo.branch->_branchRound && room->GetBoardPiecesStr() == _tempBoard;
  tuiJianPointPool->SetVisible(there);
  if (there)
    RefreshKairoVarGraphText(_mapInfo.FirstSide(), _mapInfo.KaiRorate, _mapInfo.KaiRoscore, true,
                             StoneColor::SC_BLACK);
}

// --- Asking the AI ---

void GamingTryGo::OnTuijianClick() {
  // Advice for this position is already on the board, so no new request is spent on it. A mark
  // hidden by OnSliderChange does not count.
  if (!tuiJianPointPool->Empty() && tuiJianPointPool->Visible())
    return UIManager::Inst().ShowCommonTipSmall(u"【点击J查看变化图】"_s);
  if (advisor_.MayAsk()) SendChessInfoReq();
}

void GamingTryGo::SendChessInfoReq() {
  const ChessData& tried = room->GetTryChessData();
  const int hand = tried.setPieceData().GetViewRound();
  // Taken at the moment of asking, as the reference for OnSliderChange.
  _tempBoard = tried.boardData().GetCurBoardCellData();

  auto request =
      FreeRecommendation::About(proto::kairo::CLINET_TYPE_FREE_RECOMMAND,
                                CSGF::ChessData2SGF_UTF8(tried, room->Game()), hand, room->chessbook->id);
  request.set_board_size(BS_19);
  request.set_handicap(room->Game().rule().handicap());
  request.set_komi(room->Game().rule().komi());
  // The round is bound in now, so the reply is filed under the position asked about, even if
  // another is on view when it comes.
  advisor_.Ask(request, std::bind_front(&GamingTryGo::GetKaiRoStoneRsp, this, hand));
}

// A reply without a line changes neither the allowance nor the earlier advice.
void GamingTryGo::GetKaiRoStoneRsp(int hand, const FreeRecommendation::Reply& reply) {
  const HandState advice = ParseData(QString::fromStdString(reply.result()), StoneColor::SC_NONE);
  if (!advice.branch) return FreeRecommendation::TellBusy();

  advice.branch->_branchRound = hand;
  // A reviewed record has an allowance of its own; other requests draw on the general one. The
  // button's text is renewed after either.
  if (isReviewed())
    TakeAllowance(*room->fuPanData, reply.rec_lefttimes(), reply.rec_usetimes());
  else
    FreeRecommendation::TakeAllowance(reply);
  SetKairoBtnDes();
  _mapInfo = {advice.branch, 0, ChangeMapInfo::AiLine, advice.winRate, advice.score};
  SetJPos(_mapInfo);
  // Run once by hand, since the slider need not move after a reply. If another position is on view
  // by now, this hides the new mark.
  OnSliderChange(room->GetTryChessData().setPieceData().GetViewRound());
}

// The click handler keeps its own copy of the advice, so it does not depend on later changes of
// _mapInfo. The branch must have at least one move.
void GamingTryGo::SetJPos(const ChangeMapInfo& info) {
  tuiJianPointPool->RecycleAllGo();
  tuiJianPointPool->Place(*(*info.branch)[0], AdviceMarks::Recommended, [this, info] {
    tuiJianPointPool->RecycleAllGo();
    ChessChangeMap::OpenAiLine(room->chessbook->id, info.branch,
                               room->GetTryChessData().setPieceData().GetViewRound(), info.KaiRorate,
                               info.KaiRoscore);
  });
}
