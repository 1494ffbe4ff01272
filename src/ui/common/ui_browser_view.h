#pragma once

#include <QVariantMap>

#include "ui/kit/controls.h"
#include "ui/ui_manager.h"

namespace TARN {
struct TARNWebViewRet;
}

// Stands in the client for a page that is open in the browser: it says so, or that no browser was found, and
// closes with the page.
class UIBrowserView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textNote)
  UI_PART(UIButton, btnClose)
  UI_PART(UIButton, btnOpenAgain)
  UI_PART(UIButton, mask)  // the area around it

 public:
  using UIBase::UIBase;
  using CallBack = std::function<void(const QVariantMap&)>;

  // `onLoad` hears the data that the page sends. Without `onClose` the view just goes.
  // The browser decides on the page's place and size.
  static void OpenURL(const QString& url, CallBack onLoad = nullptr, std::function<void()> onClose = nullptr,
                      bool fullScreen = true);
  static void OpenWebViewJson(const QString& jsonJsParam);  // for the script of the open page
  void OpenUrl(const QString& url, bool fullScreen = true);

  void Create() override;
  void Destroy() override;
  void OnHide() override;

 protected:
  void OnApplicationPause(bool paused) override;

 private:
  void OnResult(const TARN::TARNWebViewRet& result);
  void Tell(bool opened);
  void Close();

  QString url_;
  CallBack onLoadCallBack_;
  std::function<void()> closeAct_;
};
