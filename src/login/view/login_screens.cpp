#include "login/view/login_screens.h"

#include "engine/literals.h"
#include "login/view/ui_account_chooser_view.h"
#include "ui/ui_manager.h"

void StartLoginScreens() {
  AccountStandIn::SetChooser([](const AccountStandIn::Question& question) {
    const auto shared = std::make_shared<const AccountStandIn::Question>(question);
    if (!UIManager::Inst().ShowUI(UIAccountChooserView::kType, MakeArgs(AccountQuestionPtr(shared))))
      question.done({});
  });
  AccountStandIn::SetShareNotice(
      [](const QString&) { UIManager::Inst().ShowFloatOnTip(u"已复制，可以粘贴给好友"_s); });
}
