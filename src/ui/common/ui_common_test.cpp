/*
 * Shows the common views through UIManager and checks what they display and how they react.
 * Addresses that would go to the system's browser are caught by a handler that only notes them, so
 * no page is opened. The rules view and the browser view are registered for every test, the
 * background view just by the test that needs it.
 */
#include <gtest/gtest.h>

#include <QDesktopServices>
#include <QtQml/QQmlExtensionPlugin>

#include "engine/frame_loop.h"
#include "foundation/msgs.h"
#include "platform/account_sdk/method_ids.h"
#include "platform/account_sdk/tarn/union_adapter_api.h"
#include "ui/common/page_actions.h"
#include "ui/common/ui_background_pre_view.h"
#include "ui/common/ui_browser_view.h"
#include "ui/common/ui_rule_des_normal_view.h"
#include "ui/ui_root.h"

// The QML modules are linked in statically, and Qt knows their types only if the plugins are
// imported by name.
Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)
Q_IMPORT_QML_PLUGIN(Client_CommonPlugin)

// Takes the pages in place of a browser.
class Browser : public QObject {
  Q_OBJECT
 public:
  // Qt calls the handler by its name, "Open", so it has to be invokable and to keep that name.
  Q_INVOKABLE void Open(const QUrl& url) { opened += url.toString(); }
  QStringList opened;
};

class CommonViews : public testing::Test {
 protected:
  void SetUp() override {
    UIManager::Inst().RegisterView<UIRuleDesNormalView>(UIType::UIRuleDesNormal);
    UIManager::Inst().RegisterView<UIBrowserView>(UIType::UIBrowser);
    for (const char* scheme : kSchemes) QDesktopServices::setUrlHandler(scheme, &browser_, "Open");
  }
  // Qt holds a plain pointer to browser_, so the handlers must be taken back before the fixture
  // goes.
  void TearDown() override {
    for (const char* scheme : kSchemes) QDesktopServices::unsetUrlHandler(scheme);
    Services::DropAll();
  }
  static constexpr const char* kSchemes[] = {"https", "file", "javascript", "ssh"};
  Browser browser_;
};

// The second call reuses the open view: `view` stays valid and its three lines are replaced by
// two. A known key is shown as its text, while "二" isn't a key and appears as it is. Without a
// size argument the size is 22.
TEST_F(CommonViews, RulesAreRedrawnFromTheNewestLines) {
  UIRuleDesNormalView::ShowUI({"FeiDao_Help_1", "FeiDao_Help_2", "FeiDao_Help_3"}, true, "飞刀规则");
  auto* view = UIManager::Inst().GetExistUIView<UIRuleDesNormalView>(UIType::UIRuleDesNormal);
  ASSERT_TRUE(view);
  EXPECT_EQ(view->lines->Count(), 3);
  EXPECT_NE(view->lines->Value(0, "text"), "FeiDao_Help_1");
  EXPECT_EQ(view->Size(), 22);
  UIRuleDesNormalView::ShowUI({"一", "二"}, false, "规则", 20);
  EXPECT_EQ(view->lines->Count(), 2);
  EXPECT_EQ(view->lines->Value(1, "text"), "二");
}

TEST_F(CommonViews, WebPageReportsDataAndCloses) {
  QVariantMap data;
  UIBrowserView::OpenURL("https://127.0.0.1/a", [&](const QVariantMap& map) { data = map; });
  EXPECT_EQ(browser_.opened, QStringList("https://127.0.0.1/a"));
  // Plays the part of the SDK by firing its event by hand.
  const auto report = [](int method, const QString& json = {}) {
    TARN::TARNWebViewRet result;
    result.MethodId = method;
    result.MsgJsonData = json;
    TARN::UnionAdapterAPI::GetWebViewService().WebViewRetEvents(result);
  };
  // Data that can't be parsed never reaches the callback, so the map stays empty; the valid object
  // after it does arrive.
  report(TARN::TARN_WEBVIEW_JS_CALL, "{broken");
  EXPECT_TRUE(data.isEmpty());
  report(TARN::TARN_WEBVIEW_JS_CALL, R"({"uid":7})");
  EXPECT_EQ(data["uid"], 7);
  report(TARN::TARN_WEBVIEW_CLOSE_URL);
  // The view is looked for only after a frame has run.
  FrameLoop::Inst().Tick();
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIBrowser));
}

// No file belongs to "nowhere", so the picture of the first call must remain in the same view.
TEST_F(CommonViews, ABackgroundWithoutAPictureChangesNothing) {
  auto& ui = UIManager::Inst();
  ui.RegisterView<UIBackgroundPreView>(UIType::UIBackgroundPre);
  auto* view = ui.ShowUI<UIBackgroundPreView>(UIType::UIBackgroundPre, MakeArgs("bg_zhengshi"));
  ASSERT_TRUE(view);
  EXPECT_EQ(view->imageBg->Sprite(), "Texture/GameBackground/LandScape/bg_zhengshi");
  ui.ShowUI(UIType::UIBackgroundPre, MakeArgs("nowhere"));
  EXPECT_EQ(view->imageBg->Sprite(), "Texture/GameBackground/LandScape/bg_zhengshi");
}

// Child items show that a view was filled from its QML template and isn't just the bare C++
// object.
TEST_F(CommonViews, TemplatesOpen) {
  UiRoot::Show();
  UIManager::Inst().ShowUI(UIType::UIBackgroundPre, MakeArgs("bg_2"));
  EXPECT_GT(UIManager::Inst().GetExistUIView(UIType::UIBackgroundPre)->childItems().size(), 0);
  UIRuleDesNormalView::ShowUI({"FeiDao_Help_1", "FeiDao_Help_2", "FeiDao_Help_3", "FeiDao_Help_4"}, true,
                              "飞刀规则");
  EXPECT_GT(UIManager::Inst().GetExistUIView(UIType::UIRuleDesNormal)->childItems().size(), 0);
  UIBrowserView::OpenURL("https://127.0.0.1/a");
  EXPECT_GT(UIManager::Inst().GetExistUIView(UIType::UIBrowser)->childItems().size(), 0);
  UiRoot::Close();
}

TEST_F(CommonViews, OnlySafeWebAddressesLeaveTheClient) {
  for (const char* url :
       {"file:///etc/passwd", "javascript:alert(1)", "ssh://x", "", "http://example.org/?token=1"})
    UIBrowserView::OpenURL(url);
  EXPECT_TRUE(browser_.opened.isEmpty());
}

#include "ui_common_test.moc"
