/*
 * Opens a page through the account SDK's web view service and shows a view in the client while it
 * is open. The service answers through WebViewRetEvents, where OnResult tells data from the page
 * apart from its closing. The two callbacks belong to one showing and are dropped when the view
 * hides.
 */
#include "ui/common/ui_browser_view.h"

#include <QJsonDocument>
#include <QJsonObject>

#include "engine/literals.h"
#include "foundation/log.h"
#include "platform/account_sdk/method_ids.h"
#include "platform/account_sdk/tarn/union_adapter_api.h"

using TARN::UnionAdapterAPI;

void UIBrowserView::OpenURL(const QString& url, CallBack onLoad, std::function<void()> onClose,
                            bool fullScreen) {
  auto* view = UIManager::Inst().ShowUI<UIBrowserView>(UIType::UIBrowser);
  if (!view) return;
  // Both callbacks are set before the page is opened, so that a result that comes at once finds
  // them.
  view->onLoadCallBack_ = std::move(onLoad);
  view->closeAct_ = onClose ? std::move(onClose) : [] { UIManager::Inst().HideUI(UIType::UIBrowser); };
  view->OpenUrl(url, fullScreen);
}

void UIBrowserView::OpenWebViewJson(const QString& jsonJsParam) {
  UnionAdapterAPI::GetWebViewService().CallJS(jsonJsParam);
}

void UIBrowserView::OpenUrl(const QString& url, bool fullScreen) {
  url_ = url;
  // Success is assumed first; a result with an error code replaces the text later.
  Tell(true);
  const QString extraJson = uR"({"isEmbedWebView":false,"WEBVIEW_TOOL_BAR_ENABLE":false})"_s;
  UnionAdapterAPI::GetWebViewService().OpenUrl(url, 1, fullScreen, true, false, extraJson);
}

void UIBrowserView::Tell(bool opened) {
  textTitle->SetText(opened ? u"网页已打开"_s : u"网页无法打开"_s);
  textNote->SetText(opened ? u"网页已在浏览器中打开。看完后回到这里继续。"_s
                           : u"没有找到可用的浏览器。请检查系统的默认浏览器后重试。"_s);
}

void UIBrowserView::Create() {
  UIBase::Create();
  UnionAdapterAPI::GetWebViewService().WebViewRetEvents.Add(this,
                                                            [this](const auto& result) { OnResult(result); });
  btnClose->OnClick(this, &UIBrowserView::Close);
  btnOpenAgain->OnClick(this, [this] { OpenUrl(url_); });
  // Hides the view directly, so unlike the close button it doesn't run closeAct_.
  mask->OnClick(this, [this] { UIManager::Inst().HideUI(this); });
}

void UIBrowserView::Destroy() {
  UnionAdapterAPI::GetWebViewService().WebViewRetEvents.Remove(this);
  UIBase::Destroy();
}

void UIBrowserView::Close() {
  // Works on a copy: the action usually hides the view, and OnHide clears closeAct_ while the
  // function is still running. After that a second Close does nothing.
  if (const auto close = closeAct_) close();
}

void UIBrowserView::OnResult(const TARN::TARNWebViewRet& result) {
  // A code other than 0 means that the page didn't open. The view then stays, so that the player
  // can try again.
  if (result.MethodId == TARN::TARN_WEBVIEW_CLOSE_URL) return result.RetCode == 0 ? Close() : Tell(false);
  if (result.MethodId != TARN::TARN_WEBVIEW_JS_CALL) return;
  const QJsonDocument data = QJsonDocument::fromJson(result.MsgJsonData.toUtf8());
  if (!data.isObject()) return Log::Error(u"网页数据无法读取"_s);
  if (const auto load = onLoadCallBack_) load(data.object().toVariantMap());
}

void UIBrowserView::OnHide() {
  onLoadCallBack_ = nullptr;
  closeAct_ = nullptr;
  UIBase::OnHide();
}

// Coming back to the client counts as having finished with the page.
void UIBrowserView::OnApplicationPause(bool paused) {
  if (!paused) Close();
}
