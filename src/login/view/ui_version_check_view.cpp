#include "login/view/ui_version_check_view.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/tools/file_manager.h"
#include "foundation/tools/utility_tools.h"
#include "login/login_event.h"
#include "platform/native_utils_wrapper.h"
#include "platform/profile.h"
#include "ui/ui_manager.h"

namespace {

constexpr qint64 kKilo = 1024, kMega = kKilo * kKilo;

QString Number(double value) {
  return QString::number(value, 'f', 1);
}

}  // namespace

void UIVersionCheckView::Create() {
  UIBase::Create();
  for (UIPart* part : std::initializer_list<UIPart*>{btnUpdate, btnManualUpdate, btnCancel, btnConfirmUpdate,
                                                     btnCancelTwo, btnQuit, goUpdateFail, textProgress})
    part->Hide();
  btnCheck->OnClick(this, &UIVersionCheckView::OnCheckButtonClick);
  for (UIButton* button : {btnCancel, btnCancelTwo, btnClose})
    button->OnClick(this, &UIVersionCheckView::OnCancelButton);
  for (UIButton* button : {btnConfirmUpdate, btnUpdate})
    button->OnClick(this, &UIVersionCheckView::OnBtnUpdateClick);
  for (UIButton* button : {btnManualUpdate, btnManualUpdateFail})
    button->OnClick(this, &UIVersionCheckView::UpdateFailTipManualMethod);
  btnReconnect->OnClick(this, &UIVersionCheckView::OnBtnReconnectClick);
  btnReturnLogin->OnClick(this, &UIVersionCheckView::OnBtnReturnToLoginClick);
  btnQuit->OnClick(this, [] { AppRoot::QuitApp(); });
}

void UIVersionCheckView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  backdrop->SetVisible(!UIManager::Inst().GetCurLogicCanvasActiveUI());
  if (const auto answer = Arg<VersionAnswerPtr>(args, 0)) VersionUpdatLabelShow(*answer);
}

void UIVersionCheckView::VersionUpdatLabelShow(const FetchVersionUpdateResponse& answer) {
  textDes->SetText(answer.update_content.isEmpty() ? u"检测到有新版本可以升级"_s
                                                   : QString(answer.update_content).replace("\\n", "\n"));
  packageUrl_ = answer.install_url;
  if (answer.update_type == VersionControlMgr::OptionalUpdate) OnCheckButtonClick();
  if (answer.update_type != VersionControlMgr::ForceUpdate) return;
  textTitle->SetText(u"版本升级"_s);
  btnCheck->Hide();
  btnClose->Hide();
  for (UIButton* button : {btnConfirmUpdate, btnManualUpdate, btnQuit}) button->Show();
}

void UIVersionCheckView::OnCheckButtonClick() {
  textTitle->SetText(u"版本升级"_s);
  for (UIButton* button : {btnConfirmUpdate, btnCheck, btnCancelTwo}) button->Hide();
  for (UIButton* button : {btnCancel, btnUpdate, btnManualUpdate}) button->Show();
}

void UIVersionCheckView::OnKeyEsc() {
  if (btnClose->Visible()) OnCancelButton();  // a version that must be updated can't be passed by
}

// --- Download ---

QString UIVersionCheckView::PackageFile(const QString& url) {
  const QString name = url.section(u'#', 0, 0).section(u'?', 0, 0).section(u'/', -1);
  if (name.isEmpty() || name == u"." || name == u".." || name.contains(u'\\')) return {};
  return FileManager::GetDownloadFilePath(name);
}

void UIVersionCheckView::SetUpdateButtons(bool usable) {
  btnUpdate->SetInteractable(usable);
  btnConfirmUpdate->SetInteractable(usable);
}

void UIVersionCheckView::OnBtnUpdateClick() {
  if (isDownloaded_) return Install();
  SetUpdateButtons(false);  // at once: two downloads would write into the same file
  FrameLoop::Inst().After(
      this, 0.5, [this] { OnVersionUpdate(); }, u"update"_s);
}

void UIVersionCheckView::OnVersionUpdate() {
  StopDownload();
  SetUpdateButtons(false);
  const QString file = PackageFile(packageUrl_);
  if (file.isEmpty()) return OnDownloadFailedEvent(u"the address names no package"_s);
  download_ = new MultiDownload(3, packageUrl_, file, 20, this);
  connect(download_, &MultiDownload::DownloadPackageTotalSize, this,
          &UIVersionCheckView::OnDownloadPackageTotalSize);
  connect(download_, &MultiDownload::DownloadCurSize, this, &UIVersionCheckView::OnDownloadCurSize);
  connect(download_, &MultiDownload::DownloadSuccessEvent, this, &UIVersionCheckView::OnDownloadSuccessEvent);
  connect(download_, &MultiDownload::DownloadFailedEvent, this, &UIVersionCheckView::OnDownloadFailedEvent);
  download_->Start();
}

void UIVersionCheckView::StopDownload() {
  FrameLoop::Inst().Cancel(this, u"update"_s);
  MultiDownload* const download = std::exchange(download_, nullptr);
  if (!download) return;
  disconnect(download, nullptr, this, nullptr);
  download->deleteLater();  // it may be the one that is calling
}

void UIVersionCheckView::ShowProgress() {
  const QString total = Number(double(totalSize_ / kKilo) / kKilo) + u"MB"_s;
  textProgress->SetText(u"下载速度:%1 已下载:%2/%3"_s.arg(speed_, done_, total));
  textProgress->Show();
  SetProgress(totalSize_ > 0 ? double(curSize_) / totalSize_ : 0);
}

void UIVersionCheckView::OnDownloadPackageTotalSize(qint64 size) {
  totalSize_ = size;
  curSize_ = 0;
  ShowProgress();
}

void UIVersionCheckView::OnDownloadCurSize(qint64 size) {
  const bool isLarge = size >= kMega;
  const qint64 unit = isLarge ? kMega : kKilo;
  const QString name = isLarge ? u"MB"_s : u"KB"_s;
  done_ = Number(isLarge ? double(size / kKilo) / kKilo : double(size) / kKilo) + name;
  speed_ = Number(double((size - curSize_) / unit)) + name;
  curSize_ = size;
  ShowProgress();
}

void UIVersionCheckView::OnDownloadSuccessEvent() {
  isDownloaded_ = true;
  curSize_ = totalSize_;
  done_ = Number(double(totalSize_ / kKilo) / kKilo);
  ShowProgress();
  SetUpdateButtons(true);
  Install();
}

void UIVersionCheckView::OnDownloadFailedEvent(const QString& reason) {
  Log::Error(MT::VersionControl, "OnDownloadFailedEvent " + reason);
  StopDownload();
  SetUpdateButtons(true);
  goUpdateFail->Show();
}

// --- Installing and leaving ---

void UIVersionCheckView::Install() {
  UIManager::Inst().ShowCommonTipSmall({.content = u"您已经下载了最新版本,请确定安装！"_s,
                                        .actionCommit = Guarded(this, [this] { Install_apk(packageUrl_); })});
}

void UIVersionCheckView::Install_apk(const QString& url) {
  if (url.isEmpty()) return;
  if (UtilityTools::InstallApp(PackageFile(url))) return;
  UIManager::Inst().ShowCommonTipSmall(
      {.content = u"安装包已保存，请退出后手动安装：\n"_s + PackageFile(url)});
}

void UIVersionCheckView::UpdateFailTipManualMethod() {
  const QString page = Endpoints::Text(Endpoint::DownloadHost) + u"/client.html"_s;
  const QString url = packageUrl_.isEmpty() ? page : packageUrl_;
  Log::Info(MT::VersionControl, "manual update " + url);
  if (!NativeUtilsWrapper::OpenURLWithExteralExplore(url))
    UIManager::Inst().ShowCommonTipSmall({.content = u"网页无法打开，请检查系统的默认浏览器：\n"_s + url});
}

void UIVersionCheckView::OnBtnReconnectClick() {
  goUpdateFail->Hide();
  OnVersionUpdate();
}

void UIVersionCheckView::OnCancelButton() {
  StopDownload();
  UIManager::Inst().HideUI(this);
  Msgs::Inst().Fire(eEventType::HIDE_VERSION_UPDATE_UI_DIALOG);
}

void UIVersionCheckView::OnBtnReturnToLoginClick() {
  OnCancelButton();
  Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT);
}

void UIVersionCheckView::Destroy() {
  StopDownload();
  UIBase::Destroy();
}
