#include "ui/common/ui_background_pre_view.h"

#include "engine/literals.h"
#include "foundation/tools/res_paths.h"
#include "ui/kit/assets/pictures.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_type.h"

void UIBackgroundPreView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageBackgroundPre);
}

void UIBackgroundPreView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const QString name = args.isEmpty() ? u"bg_1"_s : Arg<QString>(args, 0);
  const QString picture = VnuiGameResPath::GameBackgroundPath() + name;
  if (!Pictures::File(picture).isEmpty()) imageBg->SetSprite(picture);
}
