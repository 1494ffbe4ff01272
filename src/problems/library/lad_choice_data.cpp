/*
 * Supplies the hall's fixed entries and adds up or looks up the numbers of players in
 * fieldInfoList.
 */
#include "problems/library/lad_choice_data.h"

#include "engine/literals.h"

void LADChoiceData::SetLocalLADFieldCfgs() {
  mLADLocalSceneList = {{LADChoiceType::Random, u"做一题"_s, {}, 0},
                        {LADChoiceType::Bank, u"专项训练"_s, {}, 0},
                        {LADChoiceType::Passthrough, u"死活题闯关"_s, {}, 0},
                        {LADChoiceType::FriendInvite, u"好友约战"_s, {}, 0},
                        {LADChoiceType::MyLibrary, u"我的题库"_s, u"icon_my_LAD_lib"_s, 1}};
}

// Without an id, this finds the first entry that has no field_id either; an unknown id gives 0.
int LADChoiceData::GetNumBySceneid(std::optional<int> fieldId) const {
  for (const auto& field : fieldInfoList)
    if (field.has_field_id() ? fieldId == field.field_id() : !fieldId) return field.people_num();
  return 0;
}

int LADChoiceData::GetLADTotalNum() const {
  // Summed unsigned, because overflow of a signed int would be undefined.
  unsigned total = 0;
  for (const auto& field : fieldInfoList) total += static_cast<unsigned>(field.people_num());
  return static_cast<int>(total);
}
