#include "game_view/end/gaming_end_normal.h"

#include "board/rooms/room.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "game/messages/kobachess.pb.h"
#include "game/session/game_result_data.h"
#include "game_view/end/game_end_rewards.h"
#include "game_view/end/game_end_texts.h"
#include "http/pictures/image_loader.h"
#include "ui/ui_base.h"

using namespace KOBAChess;

void EndFace::Show(const GameUserInfoPtr& player) {
  if (!player) return;
  textName->SetText(QString::fromStdString(player->nickname()));
  textGrade->SetText(player->has_grade() ? UIHelper::GetGradeString(player->grade()) : QString());
  SetStone(player->has_stone_color() && player->stone_color() == 1 ? 1 : 2);
  ImageLoader::GetSingleton().SetPlayerHead(*player, imageHead);
}

bool GamingEndNormal::IsDecidedOffBoard(int endReason) {
  return endReason == EER_OPP_OVERTIME || endReason == EER_OPP_RESIGN || endReason == EER_OPP_OFFLINE_TIMEOUT;
}

void GamingEndNormal::OnShow(const GameUserInfoPtr& leftPlayer, const GameUserInfoPtr& rightPlayer,
                             int winnerColor, double winPoint, int endReason, bool isChessRule) {
  SetShown(true);
  endReason_ = endReason;
  left->Show(leftPlayer);
  right->Show(rightPlayer);

  const bool won = leftPlayer && leftPlayer->has_stone_color() && leftPlayer->stone_color() == winnerColor;
  const bool isDraw = winnerColor == 0, isVoid = IsVoidGame(winnerColor, endReason);
  imageResultWin->SetVisible(won);
  imageResultLose->SetVisible(!won && !isDraw);
  imageResultDraw->SetVisible(isDraw && !isVoid);
  const QString unit = LanguageManager::Inst().GetText(isChessRule ? "Gaming_Rule_Zi" : "Gaming_Rule_Mu");
  const QString margin = GameEndTexts::Plain(isChessRule ? winPoint / 100 : winPoint) + unit;
  textResult->SetText(isVoid   ? u"本局无效"_s
                      : isDraw ? QString()
                               : GameEndTexts::ShortResult(winnerColor, endReason, winPoint, margin));

  auto* screen = dynamic_cast<IBoard*>(View());
  const Room* room = screen ? screen->GetCurRoom() : nullptr;
  const GameRule rule = room ? room->Game().rule() : GameRule();
  GameEndRewards::ShowRecord(textReward, isDraw || !rule.IsPromotion() ? 0 : won ? 1 : -1);
  GameEndRewards::ShowCoins(textRewardNum, GameResultData::Inst().PlayerGameResult.GoldChanged);
  if (rule.AdditionRuleType() == AdditionalRuleType::EN_ADDI_FLY_CUTTER) textRewardNum->Hide();
  GameEndRewards::ShowGradeChangeLater();
  AIJudgeTitle->SetVisible(endReason == EER_AI_JUDGE);
}

void GamingEndNormal::SetChessBoard(ChessBoardBase* board) {
  board->SetBoardCanClick(false);
  board->HideAllTrend();  // a request would only take away what is shown
  if (!IsDecidedOffBoard(endReason_)) board->OnTrendJudgeRequest();
}

void GamingEndNormal::Offer(UIButton* button, bool visible, std::function<void()> action) {
  button->SetVisible(visible);
  button->RemoveAllListeners();
  if (action) button->OnClick(this, std::move(action));
}
