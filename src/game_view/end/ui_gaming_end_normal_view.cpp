#include "game_view/end/ui_gaming_end_normal_view.h"

#include <cmath>

#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/display/ui_helper.h"
#include "game/session/game_result_data.h"
#include "game/talk.h"
#include "game_view/judge/pos_judge_service.h"
#include "hall/share/share_panel.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/http_request.h"
#include "platform/profile.h"
#include "records/library/chess_book_header.h"
#include "records/library/pc_chess_book_manager.h"
#include "state/user_info_data.h"
#include "ui/shell/ui_pc_window_manager.h"

static constexpr int kBettingField = 111;

void UIGamingEndNormalView::Create() {
  UIBase::Create();
  btnShare->OnClick(this, [] { Fire(eEventType::SHARE_VIEW_GET_SHARE_URL); });
}

void UIGamingEndNormalView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageNormalEnd);
}

void UIGamingEndNormalView::ResetTabName() {
  if (!pcPage || !endDto_.leftPlayer || !endDto_.rightPlayer) return;
  pcPage->ResetPageName(QString::fromStdString(endDto_.leftPlayer->nickname()) + u" VS "_s +
                        QString::fromStdString(endDto_.rightPlayer->nickname()) + u" - 对局"_s);
}

void UIGamingEndNormalView::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(eEventType::SHARE_VIEW_GET_SHARE_URL, this, &UIGamingEndNormalView::OnShare);
}

bool UIGamingEndNormalView::IsFeiDaoMode() const {
  return gameRoom_ && gameRoom_->Game().rule().AdditionRuleType() == AdditionalRuleType::EN_ADDI_FLY_CUTTER;
}

// --- The result ---

void UIGamingEndNormalView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  endDto_ = Arg<GameEndDto>(args, 0);
  gameRoom_ = Arg<std::shared_ptr<Room>>(args, 1);
  shareData_ = Arg<ShareData>(args, 2);
  if (!gameRoom_) return;
  rematch->Reset();
  const GameRule& rule = gameRoom_->Game().rule();
  result->OnShow(endDto_.leftPlayer, endDto_.rightPlayer, endDto_.winnerColor, endDto_.point, endDto_.reason,
                 rule.chineseRule());
  const QString margin = rule.chineseRule() ? UIHelper::GetChineseKomi(endDto_.point / 100)
                                            : GameEndTexts::Plain(endDto_.point) + GameText("Gaming_Rule_Mu");
  result->textResult->SetText(
      GameEndTexts::ShortResult(endDto_.winnerColor, endDto_.reason, endDto_.point, margin));
  result->SetLeaveBetShow(GameResultData::Inst().SceneId == kBettingField);
  result->SetContinuBtnState(true, [this] { rematch->btnContinue->Press(); });
  result->SetChessBookBtnState(rule.GameType() != GameType::GT_AI, [this] { OpenRecord(); });
  btnShare->SetVisible(AppRoot::IsMobilePlat());
  ShowBoard();
}

void UIGamingEndNormalView::ShowBoard() {
  const ChessData& record = gameRoom_->GetCurChessData();
  endChessBoard->InitBoard(ModuleUsage::Game, this);
  endChessBoard->RefreshBoard(record.boardData().GetCells(), gameRoom_->GetBoardOpStatus()._startRound,
                              record.setPieceData()._viewRound);
  result->SetChessBoard(endChessBoard);
}

void UIGamingEndNormalView::OnTrendJudge(const QString& boardData, int boardSize, StoneColor,
                                         const QString& komi, int blackCapture, int whiteCapture) {
  PosJudgeService::Inst().TrendRequest(
      boardSize, blackCapture, whiteCapture, boardData, gameRoom_->Game()._gameCode, this,
      [this](const PosJudegeRespone& reply) { endChessBoard->ShowJudgeTrend(reply.JudgeResultString); },
      static_cast<float>(std::lround(komi.toDouble() * 100)));
}

// --- Record and sharing ---

// The last game in the player's list is the one that has just ended.
void UIGamingEndNormalView::OpenRecord() {
  const quint32 self = UserInfoData::Inst().Self->uid;
  const QString url =
      GameUrlConfigManager::GetInstance().CGI_QPRootUrl + u"/cgi-bin/CommonMobileCGI/KOBAFetchChessList"_s;
  HttpRequest::Inst().Request(
      HttpRequest::Get, url,
      Json::MakeMap({{"type", 1}, {"fetchnum", 1}, {"srcuid", self}, {"dstuid", self}}), this,
      [](const QString& text) {
        const Json reply = CGIMaker::ReadObject(text);
        Json list = reply["chesslist"];
        if (list.IsText()) list = Json::Parse(list.ToText().toUtf8());
        if (reply.Has("result") && reply["result"].ToInt(-1) == 0 && list.Size() > 0)
          return PCChessBookManager::Inst().OpenNewChessBook(
              GetChessBookByDic(list.At(list.Size() - 1), false), false);
        InfoTip(u"拉取棋谱列表失败，请稍后重试"_s);
      });
}

void UIGamingEndNormalView::OnShare(const Args&) {
  if (!IsActiveNow()) return;
  SharePanel::OpenShareChessBookPanel(AppRoot::IsMobilePlat() ? u"【网棋棋谱】"_s : shareData_.title,
                                      shareData_.desc, shareData_.url);
}
