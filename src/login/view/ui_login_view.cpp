/*
 * Drives the login page from the first frame to a running login. Start shows the buttons and fires
 * AUTO_LOGIN; a pressed button goes through AskConsent and ShowConsent, and agreeing there calls
 * Login with the type kept in curLoginType_. SET_LOGIN_PROGRESS then switches the page between its
 * buttons and the progress bar.
 */
#include "login/view/ui_login_view.h"

#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"
#include "login/download_config_service.h"
#include "login/login_event.h"
#include "login/update/game_halt_manager.h"
#include "login/view/ui_user_service_view.h"
#include "net/transit/network_manager.h"
#include "platform/profile.h"
#include "telemetry/quality_report_control.h"
#include "ui/ui_manager.h"

using LoginType = AccountService::LoginType;
using Phase = QualityReportEnum::QualityyEventType;

namespace {

void Report(Phase phase, int event, bool isStart) {
  QualityReportControl::SetQualityReportInfo(phase, event, 0, {}, {}, {}, isStart);
}

// Stores 1 or 0. VersionControlMgr::ShowStand looks only at whether the key exists, so a 0 counts
// there as well.
void RememberConsent(bool given) {
  PersistedKeys::SetInt(u"PrivateServiceRead"_s, given);
}

}  // namespace

void UILoginView::Create() {
  UIBase::Create();
  imgProgressGo->Hide();
  ShowButtons(false);  // the automatic login comes first, and would drop one that was begun by hand
  btnParloLogin->OnClick(this, [this] { AskConsent(LoginType::Parlo); });
  btnXJLogin->OnClick(this, [this] { AskConsent(LoginType::Sennet); });
  btnGuestLogin->OnClick(this, [this] { AskConsent(LoginType::Guest); });
  btnTwelveTip->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UITwelveTip); });
  btnFeedback->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UIFeedback); });
  hideAction = [] { AppRoot::QuitApp(); };
  // HasInst avoids creating a network manager just to reset it.
  if (NetworkManager::HasInst()) NetworkManager::Inst().Reset();
}

void UILoginView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  if (!args.isEmpty() && Arg<bool>(args, 0)) {
    // The player is out already: a page that asked whether to close would stay open for the next one.
    UIManager::Inst().HideAllUIExcept(PageId(), true, true);
    UIManager::Inst().HideAllCommonTip();
  }
  btnFeedback->SetVisible(!AppRoot::IsPCUI() && UIManager::Inst().HasView(UIType::UIFeedback));
}

void UILoginView::Start() {
  Log::Info(u"UILoginView Start"_s);
  AppData::Inst().logoutState = false;
  // The buttons appear before the event is fired, so that progress reported during it can hide
  // them again.
  ShowButtons(true);
  Msgs::Inst().Fire(LoginEvent::AUTO_LOGIN);
}

void UILoginView::ShowButtons(bool show) {
  for (UIButton* button : {btnParloLogin, btnXJLogin, btnGuestLogin}) button->SetVisible(show);
}

void UILoginView::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(LoginEvent::SET_LOGIN_PROGRESS, this, &UILoginView::OnLoginLoadingStateSuccess);
}

void UILoginView::AskConsent(LoginType type) {
  GameHaltManager& halt = GameHaltManager::Inst();
  if (!halt.IsLoginBlocked()) return ShowConsent(type);
  // The halt may be over by now. While it isn't, the configuration brings its notice in place of an answer.
  halt.AccreditSceneLimit = 0;
  // The answer may come after the page has closed, hence the QPointer. The block is tested again
  // because the fetched configuration may have lifted it.
  DownloadConfigService::Inst().FetchCommonInfoConfig([this, self = QPointer(this), type](bool) {
    if (!self) return;
    GameHaltManager::Inst().IsLoginBlocked() ? GameHaltManager::Inst().ShowHaltNotify() : ShowConsent(type);
  });
}

void UILoginView::ShowConsent(LoginType type) {
  // Login takes no argument and reads this field when the player agrees.
  curLoginType_ = type;
  auto* consent = UIManager::Inst().ShowUI<UIUserServiceView>(UIType::UIUserService, MakeArgs(false));
  if (consent) consent->SetAgreeAction(Guarded(this, [this] { Login(); }));
}

void UILoginView::OnTogAgreeValueChanged(bool agreed) {
  RememberConsent(agreed);
}

void UILoginView::Login() {
  Msgs::Inst().Fire(LoginEvent::GAME_LOGIN, MakeArgs(curLoginType_));
  // With None the event has still been fired, but no login is reported and no consent stored.
  if (curLoginType_ == LoginType::None) return;
  Report(Phase::Login, QualityReportEnum::LoginEventStar, true);
  if (curLoginType_ == LoginType::Sennet)
    Report(Phase::Authorize, QualityReportEnum::AuthorizePlatformAuthorizeStar, false);
  else
    Report(Phase::Authorize, QualityReportEnum::AuthorizeEventStar, true);
  RememberConsent(true);
}

void UILoginView::OnLoginLoadingStateSuccess(const Args& args) {
  const double progress = Arg<double>(args, 0);
  const bool isRunning = progress != 0;
  ShowButtons(!isRunning);
  imgProgressGo->SetVisible(isRunning);
  imgProgressFill->SetFillAmount(progress);
  // The small addition makes up for rounding in doubles: 0.29 * 100 is 28.999999999999996 and
  // would be cut to 28%. At progress 0 the old text stays, as the bar is hidden.
  if (isRunning) textProgressFill->SetText(u"%1%"_s.arg(static_cast<int>(progress * 100 + 1e-6)));
  RememberConsent(isRunning);
}
