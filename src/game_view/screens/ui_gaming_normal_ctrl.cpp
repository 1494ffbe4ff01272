#include "game_view/screens/ui_gaming_normal_ctrl.h"

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "game/session/game_result_data.h"
#include "game/talk.h"

int UIGamingNormalCtrl::GetLeftColor() const {
  return leftPlayerInfo && leftPlayerInfo->has_stone_color() ? leftPlayerInfo->stone_color() : 1;
}

QString UIGamingNormalCtrl::GetGameType(const GameRule& rule) {
  if (rule.IsPromotion()) return GameText("Gaming_Start_Duan");
  if (rule.GameType() == GameType::GT_FRIENDLY) {
    const auto& field = GameResultData::Inst().PlayTypeInfo;
    const bool isKnifeField = rule.AdditionRuleType() == AdditionalRuleType::EN_ADDI_FLY_CUTTER &&
                              rule.InviteType() != InviteType::IT_MANUAL && field;
    return isKnifeField ? field->TitleDes : GameText("Gaming_Start_Friend");
  }
  return GameText(rule.IsChiZiRule() ? "Gaming_Start_Chizi" : "Gaming_Start_Game",
                  MakeArgs(rule.boardSize()));
}

QString UIGamingNormalCtrl::Versus() const {
  const auto one = [](const GameUserInfoPtr& player) {
    if (!player) return QString();
    return u"%1[%2]"_s.arg(QString::fromStdString(player->nickname()),
                           UIHelper::GetGradeString(player->grade()));
  };
  return one(leftPlayerInfo) + u" VS "_s + one(rightPlayerInfo);
}
