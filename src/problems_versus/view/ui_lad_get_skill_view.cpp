/*
 * Fills the panel from the SkillAddInfo it is opened with: the enum name of the skill picks both
 * texts, and the number given follows the name, as in *3.
 */
#include "problems_versus/view/ui_lad_get_skill_view.h"

#include "foundation/language/language_manager.h"
#include "problems_versus/skills/skill_manager_data.h"

void UILADGetSkillView::Create() {
  btnConfirm->OnClick(this, [this] { Close(); });
  UIBase::Create();
}

void UILADGetSkillView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const auto gift = Arg<SkillAddInfo>(args, 0);
  // Zero and numbers outside the enum have no name to look up, so the panel closes before it sets
  // anything.
  if (gift.type == 0 || !proto::game_skill::EnSkillType_IsValid(gift.type)) return Close();
  const QString name = QString::fromStdString(proto::game_skill::EnSkillType_Name(gift.type));
  textName->SetText(LanguageManager::Inst().GetText(u"Skill_"_s + name) + u"*%1"_s.arg(gift.addCount));
  textDes->SetText(LanguageManager::Inst().GetText(u"Skill_Des_"_s + name));
  SetSkill(gift.type);
}
