#include "login/view/ui_user_service_view.h"

#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/tools/utility_tools.h"
#include "login/update/version_control_mgr.h"
#include "platform/profile.h"
#include "ui/common/ui_browser_view.h"
#include "ui/ui_manager.h"

void UIUserServiceView::Create() {
  UIBase::Create();
  const std::pair<UIButton*, QString GameUrlConfigManager::*> links[] = {
      {btnUserAgreement, &GameUrlConfigManager::AgreementUrl},
      {btnPrivate_1, &GameUrlConfigManager::IntimateZgUrl},
      {btnPrivate_2, &GameUrlConfigManager::IntimateZgUrl},
      {btnChildPrivate, &GameUrlConfigManager::ChildIntimateUrl},
      {btnThirdPartyShare_1, &GameUrlConfigManager::ShareAboutUrl},
      {btnThirdPartyShare_2, &GameUrlConfigManager::ShareAboutUrl},
  };
  for (const auto& [button, url] : links)
    button->OnClick(this, [url = url] { UIBrowserView::OpenURL(GameUrlConfigManager::Inst().*url); });
  btnAgree->OnClick(this, &UIUserServiceView::OnBtnAgreeClick);
  btnRefuse->OnClick(this, [] { AppRoot::QuitApp(); });
}

void UIUserServiceView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  isFirstStart_ = !args.isEmpty() && Arg<bool>(args, 0);
}

void UIUserServiceView::OnBtnAgreeClick() {
  const auto action = agreeAction_;
  const bool isFirstStart = isFirstStart_;
  UIManager::Inst().HideUI(this);  // first: what follows may open a dialog of its own
  if (isFirstStart) {
    PersistedKeys::SetString(u"PermissionScene"_s, UtilityTools::CurVersion());
    VersionControlMgr::Inst().CheckVersionUpdate();
    return;
  }
  PersistedKeys::SetInt(u"PrivateServiceRead"_s, 1);
  if (action) action();
}
