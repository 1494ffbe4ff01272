/*
 * Has a position judged by PosJudgeService and puts the outcome on the board and in the score
 * panel. A finished and counted game under the Chinese rule, seen at its last round outside a try,
 * is sent for a count; every other position is sent for an estimate. Both replies pass the same
 * isAwaited check, fill the panel in their own format and end in ShowJudgement(). GetCurRoom()
 * must give a room before any of this runs, as it is dereferenced unchecked.
 */
#include "game_view/study/ui_book_player_view_base.h"

#include "board/rooms/room.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "game_view/judge/pos_judge_service.h"

UIBookPlayerViewBase::UIBookPlayerViewBase(QQuickItem* parent) : UIGamingViewBase(parent) {
  _curScoreView->SetShown(false);
}

QString UIBookPlayerViewBase::ChessId() {
  return GetCurRoom()->Game()._gameCode;
}

bool UIBookPlayerViewBase::IsCounted(const Game& game) const {
  return game.IsGameEnd() && game.IsChinaShuZiEnd();
}

void UIBookPlayerViewBase::OnTrendJudge(const QString& boardData, int boardSize, StoneColor curColor,
                                        const QString& komi, int blackCapture, int whiteCapture) {
  Room& room = *GetCurRoom();
  const Game& game = room.Game();
  PosJudgeService& judge = PosJudgeService::Inst();
  // Of several only the judgement asked for last is waited for.
  const auto isAwaited = [this, boardData, number = ++judgements_] {
    // The number is copied into the lambda while judgements_ goes on counting: after requests 1
    // and 2 the member is 2, so reply 1 fails here and reply 2 passes. The board is asked as well,
    // since a reply describes only the position that was sent.
    return number == judgements_ && chessBoard->IsStill(boardData);
  };
  if (!game.rule().chineseRule() || isTry || !room.GetChessData().IsLastRound() || !IsCounted(game)) {
    const auto judged = [this, isAwaited](const PosJudegeRespone& judgement) {
      if (!isAwaited()) return;
      _curScoreView->SetScoreInfo(judgement);
      ShowJudgement(judgement.JudgeResultString);
    };
    // The komi goes out in whole hundredths, so "3.75" becomes 375. Text that is no number turns
    // into 0.
    return judge.TrendRequest(boardSize, blackCapture, whiteCapture, boardData, ChessId(), this, judged,
                              static_cast<float>(qRound(komi.toDouble() * 100)));
  }

  Log::Info(u"使用中国规则的形式判断"_s);
  // Here the komi travels as text and doubled, so "3.75" is sent as "7.5", unlike the hundredths
  // of the estimate.
  const ChinaPosJudgeReqStruct request{.uid = static_cast<quint32>(Session::Inst().uid),
                                       .cur_stone_color = static_cast<int>(curColor),
                                       .status = boardData,
                                       .board_size = boardSize,
                                       .komi = QString::number(komi.toDouble() * 2),  // a stone is two points
                                       .black_capture = blackCapture,
                                       .white_capture = whiteCapture,
                                       .handicap = game.rule().handicap()};
  judge.TrendRequestChinaRule(request, this, [this, isAwaited](const ChinaPosJudgeRspStruct& count) {
    if (!isAwaited()) return;
    _curScoreView->SetScoreInfoChinaRule(count);
    ShowJudgement(count.status);
  });
}

// Callers fill the panel first, so it never appears with the figures of an earlier judgement.
void UIBookPlayerViewBase::ShowJudgement(const QString& territory) {
  chessBoard->ShowJudgeTrend(territory);
  _curScoreView->SetShown(true);
}

void UIBookPlayerViewBase::HideTrend() {
  UIGamingViewBase::HideTrend();
  _curScoreView->SetShown(false);
}
