#pragma once

#include "engine/literals.h"
#include "http/downloads/multi_download.h"
#include "login/update/version_control_mgr.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Offers a new version (argument: VersionAnswerPtr), downloads its package and hands it to the installer, or
// opens its address in the browser. Closing the view ends the download.
class UIVersionCheckView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnCheck)
  UI_PART(UIButton, btnUpdate)
  UI_PART(UIButton, btnManualUpdate)
  UI_PART(UIButton, btnCancel)
  UI_PART(UIButton, btnConfirmUpdate)
  UI_PART(UIButton, btnCancelTwo)
  UI_PART(UIButton, btnReturnLogin)
  UI_PART(UIButton, btnReconnect)
  UI_PART(UIButton, btnManualUpdateFail)
  UI_PART(UIButton, btnClose)
  UI_PART(UIButton, btnQuit)  // the way out of an update that can't be passed by
  UI_PART(UIText, textProgress)
  UI_PART(UIText, textDes)
  UI_PART(UIText, textTitle)
  UI_PART(UIPart, goUpdateFail)
  UI_PART(UIPart, backdrop)                // at the start no page is open behind the dialog
  UI_VALUE(double, progress, Progress, 0)  // of the download, 0 to 1

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args, bool isResume) override;
  void OnKeyEsc() override;
  void Destroy() override;

  // Where a package is kept; empty when the address names no file.
  static QString PackageFile(const QString& url);

 private:
  void VersionUpdatLabelShow(const FetchVersionUpdateResponse& answer);
  void OnCheckButtonClick();
  void OnBtnUpdateClick();
  void OnVersionUpdate();
  void OnCancelButton();
  void OnBtnReturnToLoginClick();
  void OnBtnReconnectClick();
  void UpdateFailTipManualMethod();
  void OnDownloadPackageTotalSize(qint64 size);
  void OnDownloadCurSize(qint64 size);
  void OnDownloadSuccessEvent();
  void OnDownloadFailedEvent(const QString& reason);
  void Install();
  void Install_apk(const QString& url);
  void SetUpdateButtons(bool usable);
  void StopDownload();
  void ShowProgress();

  QString packageUrl_, speed_ = u"0.0KB"_s, done_ = u"0.0KB"_s;
  qint64 totalSize_ = 0, curSize_ = 0;
  bool isDownloaded_ = false;
  MultiDownload* download_ = nullptr;
};
