/*
 * Turns a player's grade into the promotion and relegation texts of the page: the grade selects a
 * rule, and the rule's counts become lines such as 胜5场.
 */
#include "players/view/ui_up_down_rule_view.h"

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"

void UIUpDownRuleView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  if (const auto user = Arg<UserPtr>(args, 0)) SetUpOrDownTxt(*user);
}

void UIUpDownRuleView::SetUpOrDownTxt(const User& user) {
  constexpr int kNinthDan = 26;
  // The occupation counts only at grade 26 and above 0; otherwise the grade alone selects the
  // rule.
  const bool certified = user.grade_old == kNinthDan && user.occupation > 0;
  const auto rule = certified ? UIHelper::GetGradeConditon(user.grade_old, user.occupation)
                              : UIHelper::GetGradeConditon(user.grade_old);
  const auto games = [](const QString& result, int number) {
    // A count of 0 shows as a dash: 胜-场.
    return result + (number == 0 ? u"-"_s : QString::number(number)) + u"场"_s;
  };
  const QString won = u"胜"_s, lost = u"负"_s;
  textCurGrade->SetText(u"当前等级 "_s + UIHelper::GetGradeString(user.grade_old));
  textExplain->SetText(
      u"近%1场比赛结果将决定段位升降,\r\n当达到升降级条件后，进行等级结算"_s.arg(rule.basic));
  textUp1->SetText(games(won, rule.up2));
  textUp2->SetText(games(won, rule.up1));
  textDown1->SetText(games(lost, rule.down2));
  textDown2->SetText(games(lost, rule.down1));
}
