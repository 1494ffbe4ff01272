#include "ui/common/ui_browser_view.h"

#include <QJsonDocument>
#include <QJsonObject>

#include "engine/literals.h"
#include "foundation/log.h"
#include "platform/device.h"

bool WebViewService::OpenUrl(const QString& url) {
  const bool opened = Device::OpenInBrowser(url);
  if (!opened) Log::Error(u"网页无法打开"_s);
  return opened;
}

void UIBrowserView::OpenURL(const QString& url, CallBack onLoad, std::function<void()> onClose) {
  auto* view = UIManager::Inst().ShowUI<UIBrowserView>(UIType::UIBrowser);
  if (!view) return;
  view->onLoadCallBack_ = std::move(onLoad);
  view->closeAct_ = onClose ? std::move(onClose) : [] { UIManager::Inst().HideUI(UIType::UIBrowser); };
  view->OpenUrl(url);
}

void UIBrowserView::OpenUrl(const QString& url) {
  url_ = url;
  const bool opened = WebViewService::Inst().OpenUrl(url);
  textTitle->SetText(opened ? u"网页已打开"_s : u"网页无法打开"_s);
  textNote->SetText(opened ? u"网页已在浏览器中打开。看完后回到这里继续。"_s
                           : u"没有找到可用的浏览器。请检查系统的默认浏览器后重试。"_s);
}

void UIBrowserView::Create() {
  UIBase::Create();
  connect(&WebViewService::Inst(), &WebViewService::resulted, this, &UIBrowserView::OnResult);
  btnClose->OnClick(this, &UIBrowserView::Close);
  btnOpenAgain->OnClick(this, [this] { OpenUrl(url_); });
  mask->OnClick(this, [this] { UIManager::Inst().HideUI(this); });
}

void UIBrowserView::Close() {
  if (const auto close = closeAct_) close();
}

void UIBrowserView::OnResult(int methodId, const QByteArray& json) {
  if (methodId == WebViewService::kClose) return Close();
  if (methodId != WebViewService::kData) return;
  const QJsonDocument data = QJsonDocument::fromJson(json);
  if (!data.isObject()) return Log::Error(u"网页数据无法读取"_s);
  if (const auto load = onLoadCallBack_) load(data.object().toVariantMap());
}

void UIBrowserView::OnHide() {
  onLoadCallBack_ = nullptr;
  closeAct_ = nullptr;
  UIBase::OnHide();
}

void UIBrowserView::OnApplicationPause(bool paused) {
  if (!paused) Close();
}
