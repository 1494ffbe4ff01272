/*
 * Shows the present gender on two toggles and posts the chosen one through PostProfileEdit.
 */
#include "players/view/edits/ui_modify_gender_view.h"

#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "players/view/edits/profile_edit.h"
#include "state/user_info_data.h"

void UIModifyGenderView::RegEvents() {
  UIBase::RegEvents();
  // The group keeps the toggles exclusive, so OnShow need only switch one on and the confirm
  // handler need only read togMale.
  auto* genders = new UIToggleGroup(this);
  genders->Add(togMale);
  genders->Add(togFemale);
  btnConfirm->OnClick(this, &UIModifyGenderView::OnBtnComfirmClick);
}

void UIModifyGenderView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  (Arg<int>(args, 0) != 0 ? togFemale : togMale)->SetIsOn(true);
}

void UIModifyGenderView::OnBtnComfirmClick() {
  // Stops a second post while the first is under way. PostProfileEdit closes the view on any
  // answer.
  btnConfirm->SetInteractable(false);
  PostProfileEdit(
      this, GameUrlConfigManager::Inst().UpdateGender,
      Json::MakeMap({{"uid", UserInfoData::Inst().Self->uid}, {"gender", togMale->IsOn() ? 0 : 1}}),
      [](int result) { return result == 0 ? u"更改成功"_s : u"更换失败，错误码：  %1"_s.arg(result); });
}
