#pragma once

#include "login/account_service.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// The login page: a button for each platform, or the progress of a login that is under way. Every new one
// begins with an automatic login. Argument: whether it follows a log-out; everything else then closes,
// without a question.
class UILoginView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnParloLogin)
  UI_PART(UIButton, btnXJLogin)
  UI_PART(UIButton, btnGuestLogin)
  UI_PART(UIButton, btnTwelveTip)
  UI_PART(UIButton, btnFeedback)
  UI_PART(UIImage, imgProgressFill)
  UI_PART(UIText, textProgressFill)
  UI_PART(UIPart, imgProgressGo)  // the progress bar with its text

 public:
  using UIBase::UIBase;
  Q_INVOKABLE void OnTogAgreeValueChanged(bool agreed);  // for a template with an agreement toggle

  void Create() override;
  void OnShow(const Args& args, bool isResume) override;
  void RegEvents() override;
  void SetXJLoginActive(bool active) { btnXJLogin->SetVisible(active); }

 protected:
  void Start() override;

 private:
  void AskConsent(AccountService::LoginType type);
  void ShowConsent(AccountService::LoginType type);
  void Login();
  void ShowButtons(bool show);
  void OnLoginLoadingStateSuccess(const Args& args);

  AccountService::LoginType curLoginType_ = AccountService::LoginType::None;
};
