#pragma once

#include <QVariantMap>

#include "engine/singleton.h"
#include "ui/kit/controls.h"
#include "ui/ui_manager.h"

// Shows web pages. There is no web view inside the client: a page opens in the user's browser, which sends
// nothing back. What a page would report is handed in through Report().
class WebViewService : public QObject, public SingletonBase<WebViewService> {
  Q_OBJECT

 public:
  enum Method { kClose = 10301, kData = 10303 };
  bool OpenUrl(const QString& url);  // http and https only; false when no browser takes it
  void Report(int methodId, const QByteArray& json = {}) { Q_EMIT resulted(methodId, json); }

 Q_SIGNALS:
  void resulted(int methodId, const QByteArray& json);
};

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
  static void OpenURL(const QString& url, CallBack onLoad = nullptr, std::function<void()> onClose = nullptr);
  void OpenUrl(const QString& url);

  void Create() override;
  void OnHide() override;

 protected:
  void OnApplicationPause(bool paused) override;

 private:
  void OnResult(int methodId, const QByteArray& json);
  void Close();

  QString url_;
  CallBack onLoadCallBack_;
  std::function<void()> closeAct_;
};
