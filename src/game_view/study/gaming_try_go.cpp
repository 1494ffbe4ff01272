#include "game_view/study/gaming_try_go.h"

#include "analysis/kairo_mgr_command.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "analysis/review.h"
#include "board/formats/csgf.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"
#include "state/user.h"
#include "ui/ui_manager.h"

GamingTryGo::GamingTryGo(QObject* parent) : UIControllerBase(parent) {
  btnKairoTuiJian->OnClick(this, &GamingTryGo::OnTuijianClick);
  btnKairoHelp->OnClick(this, [] { KairoTaskAndScoreNetManager::Inst().ShowKairoRuleDes(); });
  textNormalTry->SetText(u"试下中"_s);
  ShowType(Plain);
  ShowKaiRoBtn();
  SetShown(false);
}

void GamingTryGo::OnShow(int face, std::shared_ptr<ChessbookRoom> bookRoom) {
  room = std::move(bookRoom);
  _tempBoard.clear();
  _mapInfo = {};
  tuiJianPointPool->RecycleAllGo();
  ShowType(face);
  SetUI();
}

void GamingTryGo::OnDisable() {
  KairoMgrCommand::StopHearing(proto::kairo::MTID_SC_MAN_RECOMMEND, this);
  StopWaiting();
  if (!IsShown()) tuiJianPointPool->RecycleAllGo();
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

void GamingTryGo::RefreshKairoVarGraphText(StoneColor side, float rate, float score, bool checkSelf,
                                           StoneColor color) {
  if (checkSelf && room) {
    const StoneColor own = room->Game().GetPlayerColor(KairoMgrCommand::OwnUid());
    if (ChessUtil::IsStone(own)) color = own;
  }
  const bool forBlack = color == StoneColor::SC_BLACK, same = forBlack == (side == StoneColor::SC_BLACK);
  SetKairoDes(u"澄弈推荐，"_s + (forBlack ? u"黑方胜率:"_s : u"白方胜率:"_s) +
              PercentText(same ? rate : 1 - rate) + u'%' + GetTryKaiRoScore(same, score));
}

QString GamingTryGo::GetTryKaiRoScore(bool sameSign, float score) const {
  if (score == kNoFigure || (room && room->Game().rule().handicap() >= 1)) return {};
  return CommonTool::GetTryKaiRoScore(sameSign, score);
}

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
  if (!tuiJianPointPool->Empty() && tuiJianPointPool->Visible())
    return UIManager::Inst().ShowCommonTipSmall(u"【点击J查看变化图】"_s);
  if (Requesting()) return UIManager::Inst().ShowCommonTipSmall(u"正在请求澄弈推荐，稍后再试"_s);
  SendChessInfoReq();
}

void GamingTryGo::SendChessInfoReq() {
  using namespace proto::kairo;
  const ChessData& tried = room->GetTryChessData();
  const GameRule& rule = room->Game().rule();
  const QString sgf = CSGF::ChessData2SGF_UTF8(tried, room->Game());
  askedHand_ = tried.setPieceData().GetViewRound();
  _tempBoard = tried.boardData().GetCurBoardCellData();

  auto request = KairoMgrCommand::OwnRequest<Man_RecommendReq>();
  request.set_reqseq(sgf.toStdString());
  request.set_hand(askedHand_);
  request.set_clienttype(User::clientType());
  request.set_ciphertext(KairoMgrCommand::Ticket());
  request.set_type(CLINET_TYPE_FREE_RECOMMAND);
  request.set_qipu_id(room->chessbook->id);
  request.set_board_size(BS_19);
  request.set_handicap(rule.handicap());
  request.set_komi(rule.komi());
  Log::Info(u"Man_RecommendReq uid=%1 hand=%2 id=%3 handicap=%4 sgf=%5"_s.arg(request.uid())
                .arg(askedHand_)
                .arg(request.qipu_id())
                .arg(rule.handicap())
                .arg(sgf));

  SetRequesting(true);
  if (chessBoard) chessBoard->SetBoardCanClick(false);
  FrameLoop::Inst().After(
      this, KairoMgrCommand::kTimeOut, [this] { StopWaiting(); }, u"wait"_s);
  KairoMgrCommand::Inst().Request(MTID_CS_MAN_RECOMMEND, request, MTID_SC_MAN_RECOMMEND, this,
                                  &GamingTryGo::GetKaiRoStoneRsp);
}

void GamingTryGo::StopWaiting() {
  if (!Requesting()) return;
  SetRequesting(false);
  if (chessBoard) chessBoard->SetBoardCanClick(true);
}

// A reply that comes after the wait has ended still counts: it was paid for.
void GamingTryGo::GetKaiRoStoneRsp(const QByteArray& body) {
  const int hand = std::exchange(askedHand_, 0);
  if (hand == 0) return;
  StopWaiting();
  const auto reply = KairoReply<proto::kairo::Man_RecommendResp>(body);
  if (!reply) return;
  Log::Info(u"GetKaiRoStoneRsp errorcode=%1"_s.arg(reply->errcode()));
  if (reply->errcode() != 0) return ShowCurveStatusTip(reply->errcode());
  const HandState advice = ParseData(QString::fromStdString(reply->result()), StoneColor::SC_NONE);
  if (!advice.branch) return UIManager::Inst().ShowFloatOnTip(u"系统繁忙，请稍后重试"_s);

  advice.branch->_branchRound = hand;
  room->fuPanData->recUsedCount = reply->rec_usetimes();
  room->fuPanData->recRemainCount = reply->rec_lefttimes();
  SetKairoBtnDes();
  _mapInfo = {advice.branch, 0, ChangeMapInfo::AiLine, advice.winRate, advice.score};
  SetJPos(_mapInfo);
  OnSliderChange(room->GetTryChessData().setPieceData().GetViewRound());
}

void GamingTryGo::SetJPos(const ChangeMapInfo& info) {
  tuiJianPointPool->RecycleAllGo();
  tuiJianPointPool->Place(*(*info.branch)[0], AdviceMarks::Recommended, [this, info] {
    tuiJianPointPool->RecycleAllGo();
    ChessChangeMap::OpenAiLine(room->chessbook->id, info.branch,
                               room->GetTryChessData().setPieceData().GetViewRound(), info.KaiRorate,
                               info.KaiRoscore);
  });
}
