// How the recorder asks the AI about the viewed position. An answer is paid for once, and kept on the device.
#include "analysis/figures.h"
#include "analysis/kairo_data.h"
#include "analysis/kairo_mgr_command.h"
#include "board/formats/csgf.h"
#include "board/rooms/live_room.h"
#include "engine/frame_loop.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"
#include "records/view/keeping/ui_gaming_record_book_view.h"
#include "state/user.h"
#include "ui/ui_manager.h"

static const QString kAskingTheAi = u"AskingTheAi"_s, kAiIsBusy = u"系统繁忙，请稍后重试"_s;

bool UIGamingRecordBookView::ShowTuijian() const {
  const GameRule& rule = curLiveRoom->Game().rule();
  return rule.handicap() <= 1 && rule.boardSize() == BS_19;
}

void UIGamingRecordBookView::KairoBtnInit() {
  constexpr int kPack = 20;
  const KairoData& data = KairoData::Inst();
  const int used = data.NotationRemainNum == 0 && data.NotationUseNum == kPack ? 0 : data.NotationUseNum;
  const QString count = u"%1/%2"_s.arg(used).arg(data.NotationRemainNum + used);
  btnKairoTuiJian->SetText(
      FillPlaceholders(LanguageManager::Inst().GetText("KairoTuJian_Count"), MakeArgs(count)));
  btnKairoTuiJian->SetVisible(ShowTuijian() && !isTry);
  textKairoVarGraph->SetVisible(ShowTuijian() && !isTry);
  textKairoVarGraph2->SetVisible(isTry);
}

SetPieceBranch UIGamingRecordBookView::ViewedMoves() const {
  SetPieceBranch moves;
  curLiveRoom->GetChessData().setPieceData().GetSetPieceSequence(moves);
  return moves;
}

// --- Asking ---

void UIGamingRecordBookView::onKairoTJClick() {
  if (KairoData::Inst().notationState.ChickisInit(ViewedMoves())) return;
  if (_Reqing) return UIManager::Inst().ShowCommonTipSmall(u"正在请求澄弈推荐，稍后再试"_s);
  GetKaiRoStoneReq();
}

void UIGamingRecordBookView::GetKaiRoStoneReq() {
  _Reqing = true;
  isRemain0Req = KairoData::Inst().NotationRemainNum == 0;
  asked_ = ViewedMoves();
  RefreshKairoVarGraphText();
  ChessData position;
  curLiveRoom->GetChessData().Clone(position);
  position.setPieceData().RevertToViewRound();
  const QString sgf = CSGF::ChessData2SGF_UTF8(position, curLiveRoom->Game());

  auto request = KairoMgrCommand::OwnRequest<proto::kairo::Man_RecommendReq>();
  request.set_reqseq(sgf.toStdString());
  request.set_hand(ViewRound());
  request.set_clienttype(User::clientType());
  request.set_ciphertext(KairoMgrCommand::Ticket());
  request.set_type(0);
  request.set_qipu_id(curLiveRoom->Game().createtime);
  Log::Info(u"GetKaiRoStoneReq uid=%1Req.handNum=%2 req.reqSeq : %4Req.qipu_id%3"_s.arg(request.uid())
                .arg(request.hand())
                .arg(request.qipu_id())
                .arg(sgf));
  KairoMgrCommand::Inst().Request(proto::kairo::MTID_CS_MAN_RECOMMEND, request,
                                  proto::kairo::MTID_SC_MAN_RECOMMEND, this,
                                  &UIGamingRecordBookView::GetKaiRoStoneRsp);
  const auto giveUp = [this] {
    _Reqing = false;
    RefreshKairoVarGraphText();
    UIManager::Inst().ShowFloatOnTip(kAiIsBusy);
  };
  FrameLoop::Inst().After(this, 2 * KairoMgrCommand::kTimeOut, giveUp, kAskingTheAi);
}

void UIGamingRecordBookView::GetKaiRoStoneRsp(const QByteArray& body) {
  const auto reply = KairoReply<proto::kairo::Man_RecommendResp>(body);
  // One that comes after its time is still paid for and kept, unless another position has been asked about
  // since.
  if (reply && reply->errcode() == 0 && reply->has_hand() && reply->hand() != asked_.size() + 1) return;
  _Reqing = false;
  FrameLoop::Inst().Cancel(this, kAskingTheAi);
  KairoMgrCommand::StopHearing(proto::kairo::MTID_SC_MAN_RECOMMEND, this);
  RefreshKairoVarGraphText();
  if (!reply) return UIManager::Inst().ShowFloatOnTip(kAiIsBusy);
  Log::Info(u"GetKaiRoStoneRsp errorcode=%1"_s.arg(reply->errcode()));
  if (reply->errcode() != 0) return ShowCurveStatusTip(reply->errcode());
  const auto advice = KairoRecommendRspInfo::Read(QString::fromStdString(reply->result()));
  if (advice.result != 0) return UIManager::Inst().ShowFloatOnTip(kAiIsBusy);

  KairoData& data = KairoData::Inst();
  data.notationState.AddHandState(
      asked_, {advice.winratelist.toFloat(), advice.scorelist.toFloat(), advice.refpiclist});
  data.notationState.SaveState();
  data.NotationRemainNum = reply->rec_lefttimes();
  data.NotationUseNum = reply->rec_usetimes();
  if (isRemain0Req)
    UIManager::Inst().ShowFloatOnTip(u"提示:已扣除%1澄弈积分获得20次澄弈推荐"_s.arg(KairoData::Price()));
  RefreshKairoVarGraphText();
  KairoBtnInit();
}

// --- Showing ---

QString UIGamingRecordBookView::RecommendationText() const {
  const SetPieceBranch moves = ViewedMoves();
  const NotationState state = KairoData::Inst().notationState.GetNotationState(moves);
  const bool isWhites = !moves.empty() && moves[moves.size() - 1]->side == StoneColor::SC_BLACK;
  return (isWhites ? u"白方胜率:"_s : u"黑方胜率:"_s) + QString::number(state.Rate, 'f', 1) + u'%' +
         CommonTool::GetTryKaiRoScore(true, state.Score);
}

void UIGamingRecordBookView::RefreshKairoVarGraphText() {
  const bool isKnown = !isTry && KairoData::Inst().notationState.ChickisInit(ViewedMoves());
  textKairoVarGraph->SetInteractable(isKnown);
  textKairoVarGraph->SetText(isKnown   ? u"[澄弈变化图]>>"_s + RecommendationText()
                             : _Reqing ? u"正在请求澄弈推荐……"_s
                                       : u"“澄弈推荐”可申请查看澄弈变化图和胜率"_s);
}

void UIGamingRecordBookView::ShowKairoTry() {
  const SetPieceBranchPtr line =
      KairoData::Inst().notationState.GetNotationState(ViewedMoves()).branch->Clone();
  if (line->empty()) return;
  textKairoVarGraph2->SetText(u"澄弈推荐，"_s + RecommendationText());
  line->_branchRound = ViewRound();
  OnStartTry();
  curLiveRoom->StartTry(*line, 0);
  _chessBookPlayer->OnStartTry(curLiveRoom->GetBoardOpStatus()._startRound);
  _chessBookPlayer->ChangeTryMaxHand(ViewRound());
  _chessBookPlayer->ChangeTryShowHand(ViewRound());
  RefreshBoard();
  KairoBtnInit();
}
