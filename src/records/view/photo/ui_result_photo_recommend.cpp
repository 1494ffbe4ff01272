// How the photo screen asks the AI for a way to go on, and shows it.
#include "analysis/figures.h"
#include "analysis/kairo_data.h"
#include "analysis/kairo_mgr_command.h"
#include "board/formats/csgf.h"
#include "board/rooms/local_room.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"
#include "records/view/photo/ui_result_photo.h"
#include "state/user.h"
#include "ui/ui_manager.h"

static const QString kRecommendationTimeOut = u"Recommendation"_s;

void UIResultPhoto::OnKairoTJClick() {
  trendToggle->SetIsOn(false);
  IsClickedKaiRoTuiJian = true;
  curPuthands == StoneColor::SC_NONE ? chooseFirstPanel->Show() : GetKaiRoStoneReq();
}

void UIResultPhoto::GetKaiRoStoneReq() {
  if (IsReqing()) return;
  SetIsReqing(true);
  const SetPieces& stones = curPuthands == StoneColor::SC_WHITE ? setPieces_W : setPieces_B;
  const SetPieceData& shown = _room->GetCurChessData().setPieceData();
  askedRound_ = shown.GetViewRound();
  SetPieceBranch tried;
  shown.GetSetPieceSequence(tried);
  ChessData record;
  record.Init(BS_19, 0, shown._initBranch, 0, true);
  for (const SetPiecePtr& move : stones) record.setPieceData()._mainBranch->push_back(move);
  for (const SetPiecePtr& move : tried) record.setPieceData()._mainBranch->push_back(move);
  // The recommendation goes on from the tried moves, also when it is shown again after the try has ended.
  if (IsTry()) _room->GetTryChessData().Clone(_room->GetChessData());

  auto request = KairoMgrCommand::OwnRequest<proto::kairo::Man_RecommendReq>();
  const QString sgf = CSGF::ChessData2SGF_UTF8(record, _room->Game());
  request.set_reqseq(sgf.toStdString());
  request.set_hand(stones.size() + askedRound_);
  request.set_clienttype(User::clientType());
  request.set_ciphertext(KairoMgrCommand::Ticket());
  request.set_type(proto::kairo::CLIENT_TYPE_PHOTO);
  request.set_qipu_id(PhotoQipuCreateTime);
  Log::Info(
      u"uid=%1 hand=%2 qipu_id=%3 reqSeq="_s.arg(request.uid()).arg(request.hand()).arg(request.qipu_id()) +
          sgf,
      MT::PHOTO_RECOGNITION);
  KairoMgrCommand::Inst().Request(proto::kairo::MTID_CS_MAN_RECOMMEND, request,
                                  proto::kairo::MTID_SC_MAN_RECOMMEND, this,
                                  &UIResultPhoto::GetKaiRoStoneRsp);
  // A reply that comes later still is paid for, and is shown.
  FrameLoop::Inst().After(
      this, 2 * KairoMgrCommand::kTimeOut,
      [this] {
        SetIsReqing(false);
        UIManager::Inst().ShowFloatOnTip(u"系统繁忙，请稍后重试"_s);
      },
      kRecommendationTimeOut);
}

void UIResultPhoto::EndRequest() {
  SetIsReqing(false);
  FrameLoop::Inst().Cancel(this, kRecommendationTimeOut);
  KairoMgrCommand::StopHearing(proto::kairo::MTID_SC_MAN_RECOMMEND, this);
}

void UIResultPhoto::GetKaiRoStoneRsp(const QByteArray& body) {
  constexpr int kMostMoves = 10;
  EndRequest();
  const auto reply = KairoReply<proto::kairo::Man_RecommendResp>(body);
  if (reply && reply->errcode() != 0) {
    Log::Info(u"logicalResponse.errcode=%1"_s.arg(reply->errcode()), MT::PHOTO_RECOGNITION);
    return ShowCurveStatusTip(reply->errcode());
  }
  if (!reply || !reply->has_hand()) return Log::Error(u"exception: the recommendation can't be read"_s);
  const auto advice = KairoRecommendRspInfo::Read(QString::fromStdString(reply->result()));
  if (advice.result != 0) {
    Log::Error(u"recommendation result=%1"_s.arg(advice.result), MT::PHOTO_RECOGNITION);
    return UIManager::Inst().ShowCommonTipSmall(u"系统错误: %1 请稍后重试!"_s.arg(advice.result));
  }
  bool hasRate = false, hasScore = false;
  NotationState state{advice.winratelist.toFloat(&hasRate), advice.scorelist.toFloat(&hasScore)};
  if (!hasRate || !hasScore || advice.refpiclist->empty())
    return Log::Error(u"exception: the recommendation is incomplete"_s);
  for (const SetPiecePtr& move : *advice.refpiclist) {
    if (state.branch->size() == kMostMoves) break;
    state.branch->push_back(move);
    state.branch->currStone = ChessUtil::GetOpponentStone(move->side);
  }
  state.branch->_branchRound = askedRound_;
  _state = state;

  KairoData& data = KairoData::Inst();
  if (data.NotationRemainNum == 0)
    UIManager::Inst().ShowFloatOnTip(u"提示:已扣除%1澄弈积分获得20次澄弈推荐"_s.arg(KairoData::Price()));
  if (reply->has_rec_lefttimes()) data.NotationRemainNum = reply->rec_lefttimes();
  if (reply->has_rec_usetimes()) data.NotationUseNum = reply->rec_usetimes();
  Log::Info(u"rec_lefttimes=%1 rec_usetimes=%2"_s.arg(data.NotationRemainNum).arg(data.NotationUseNum),
            MT::PHOTO_RECOGNITION);
  ShowRecommendation();
  RefreshKairoCount();
}

void UIResultPhoto::ShowRecommendation() {
  constexpr int kMergedIntoTheLine = 3;
  // Stones that were put while the answer was on its way aren't part of what was asked.
  _room->EndTry();
  StartTry();
  kairoLabel->SetText(RecommendationText());
  kairoObj->Show();
  _room->StartTry(*_state->branch, kMergedIntoTheLine);
  _room->StartTryRound(1);
  ShowTriedMoves();
}

QString UIResultPhoto::RecommendationText() const {
  const bool theirs = (*_state->branch)[0]->side != curPuthands;
  return u"澄弈推荐-%1胜率：%2%"_s.arg(curPuthands == StoneColor::SC_BLACK ? u"黑方" : u"白方")
             .arg(theirs ? 100 - _state->Rate : _state->Rate, 0, 'f', 1) +
         CommonTool::GetTryKaiRoScore(!theirs, _state->Score);
}

void UIResultPhoto::RefreshKairoCount() {
  constexpr int kPack = 20;
  const KairoData& data = KairoData::Inst();
  const int used = data.NotationRemainNum == 0 && data.NotationUseNum == kPack ? 0 : data.NotationUseNum;
  kairoCountLabel->SetText(
      u"澄弈推荐 <color=#fffcaf>%1/%2</color>"_s.arg(used).arg(data.NotationRemainNum + used));
}
