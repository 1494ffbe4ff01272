/*
 * Fills the rules popup from arguments in the order ShowUI packs them: lines, key flag, title,
 * size. A missing size becomes 22.
 */
#include "ui/common/ui_rule_des_normal_view.h"

#include "foundation/language/language_manager.h"

void UIRuleDesNormalView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const bool keys = Arg<bool>(args, 1);
  textTitle->SetText(Arg<QString>(args, 2));
  SetSize(Arg<int>(args, 3, 22));
  std::vector<QVariantMap> rows;
  for (const QString& line : Arg<QStringList>(args, 0))
    rows.push_back({{"text", keys ? LanguageManager::Inst().GetText(line) : line}});
  lines->Fill(rows);
}
