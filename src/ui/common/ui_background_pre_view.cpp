/*
 * Shows the background named in the arguments and makes it the player's choice when the button is
 * pressed.
 */
#include "ui/common/ui_background_pre_view.h"

#include "engine/literals.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/tools/res_paths.h"
#include "ui/kit/assets/pictures.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_type.h"

void UIBackgroundPreView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageBackgroundPre);
}

void UIBackgroundPreView::Create() {
  UIBase::Create();
  btnUse->OnClick(this, [this] {
    XmlSetting::Inst().SetBackground(name_);
    Close();
  });
}

void UIBackgroundPreView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  name_ = args.isEmpty() ? u"bg_1"_s : Arg<QString>(args, 0);
  const QString picture = VnuiGameResPath::GameBackgroundPath() + name_;
  // The background already in use can't be chosen again, so its button is hidden.
  btnUse->SetVisible(name_ != XmlSetting::Inst().m_CurrentBackground);
  // Without a picture file the image keeps what it showed before, while name_ has already changed.
  if (!Pictures::File(picture).isEmpty()) imageBg->SetSprite(picture);
}
