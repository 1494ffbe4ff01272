/*
 * Looks up card definitions and updates what is known of each kind of card. GetSkillInfo gives
 * pointers into skillInfoDetails, which the next list of definitions makes invalid, so they must
 * not be kept.
 */
#include "problems_versus/skills/skill_manager_data.h"

#include <algorithm>

const SkillInfoDetail* SkillManagerData::GetSkillInfo(int skillID) const {
  const auto found = std::ranges::find(skillInfoDetails, skillID, &SkillInfoDetail::skill_type);
  return found == skillInfoDetails.end() ? nullptr : &*found;
}

const SkillInfoDetail* SkillManagerData::GetSkillInfo(const QString& skill_name) const {
  const auto found = std::ranges::find(skillInfoDetails, skill_name, &SkillInfoDetail::skill_name);
  return found == skillInfoDetails.end() ? nullptr : &*found;
}

void SkillManagerData::SetSkillCurGameState(const List<proto::game_skill::SkillDefine>& definitions) {
  skillInfoDetails.clear();
  for (const auto& define : definitions)
    skillInfoDetails.push_back({define.skill_type(), QString::fromStdString(define.skill_name()),
                                QString::fromStdString(define.skill_head_url()), define.limit()});
}

// Touches only the right to use a card, not its count or definition.
void SkillManagerData::SetSkillCurGameState(const RoomCards& cards) {
  for (const auto& card : cards) isCanUseDic[card.skill_type()] = card.is_valid_count();
}

void SkillManagerData::GetSkillGift(const proto::game_skill::SkillCardNotify& notify) {
  // Takes the server's new total instead of adding the change: 3 cards and a gift of 2 arrive as
  // 5, and a repeated notice does no harm.
  if (notify.change_skill_count() >= 1) leftNumDic[notify.skill_type()] = notify.new_skill_count();
}
