#include <gmock/gmock.h>

#include <QtQml/qqmlextensionplugin.h>
#include <QQuickWindow>
#include <QTest>

#include "engine/frame_loop.h"
#include "platform/profile.h"
#include "ui/gallery/ui_gallery_view.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"
#include "ui/ui_root.h"

Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)

namespace {

QStringList warnings;

// Every text item on show below `item`.
void CollectTexts(const QQuickItem* item, std::vector<const QQuickItem*>* texts) {
  if (!item->isVisible()) return;
  if (item->inherits("QQuickText")) texts->push_back(item);
  for (const QQuickItem* child : item->childItems()) CollectTexts(child, texts);
}

class Gallery : public testing::TestWithParam<bool> {
 protected:
  void SetUp() override {
    AppRoot::SetProfile(GetParam() ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    warnings.clear();
    previous_ = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext&, const QString& text) {
      if (type >= QtWarningMsg && text.contains(".qml")) warnings << text;
    });
    ASSERT_TRUE(UiRoot::Show(GetParam() ? QSize(375, 667) : QSize(1024, 728)));
    view_ = UIManager::Inst().ShowUI<UIGalleryView>("UIGallery");
    ASSERT_TRUE(view_);
  }
  void TearDown() override {
    UiRoot::Close();
    Services::DropAll();
    qInstallMessageHandler(previous_);
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  UIGalleryView* view_ = nullptr;
  QtMessageHandler previous_ = nullptr;
};
INSTANTIATE_TEST_SUITE_P(Layouts, Gallery, testing::Bool(),
                         [](const auto& info) { return info.param ? "Phone" : "Tabbed"; });

// A player's name full of markup is shown as typed, wherever it turns up, and nothing lies outside the
// window.
TEST_P(Gallery, TipsShowNamesAsTypedAndFit) {
  const QRectF bounds(QPointF(), QSizeF(UiRoot::Window()->size()));
  for (const char* sample :
       {"询问", "浮动提示", "长文", "弹窗", "三种浮动提示", "倒计时", "短讯", "快捷菜单"}) {
    view_->Open(sample);
    EXPECT_FALSE(UiRoot::Picture().isNull());
    std::vector<const QQuickItem*> texts;
    CollectTexts(UiRoot::Window()->contentItem(), &texts);
    int names = 0;
    for (const QQuickItem* text : texts) {
      if (!text->property("text").toString().contains("<img")) continue;
      ++names;
      EXPECT_EQ(text->property("textFormat").toInt(), 0) << "plain text";
    }
    const bool namesSomebody = QByteArray(sample) == "询问" || QByteArray(sample) == "浮动提示";
    EXPECT_GE(names, namesSomebody ? 1 : 0);
    for (const QQuickItem* text : texts) {
      const QRectF place = text->mapRectToScene(text->boundingRect());
      EXPECT_TRUE(place.left() >= -1 && place.right() <= bounds.right() + 1)
          << sample << ": " << text->property("text").toString().toStdString();
    }
    UIManager::Inst().HideAllCommonTip();
    UIManager::Inst().HideAllFloatOnTip();
    UIManager::Inst().HideUI("UIGalleryPopup");
    view_->quickMenu->HideMenu();
  }
  EXPECT_TRUE(warnings.isEmpty()) << warnings.join('\n').toStdString();
}

TEST_P(Gallery, EscapeClosesTheMenuAndThePopupButNoQuestion) {
  QQuickWindow* window = UiRoot::Window();
  window->requestActivate();
  ASSERT_TRUE(QTest::qWaitForWindowActive(window));
  const auto escape = [window] {
    QTest::keyClick(window, Qt::Key_Escape);
    FrameLoop::Inst().Tick();
  };
  auto& ui = UIManager::Inst();
  view_->Open("快捷菜单");
  escape();
  EXPECT_FALSE(view_->quickMenu->Visible());

  view_->Open("弹窗");
  view_->Open("询问");
  escape();
  EXPECT_EQ(ui.CommonTips().size(), 1u);
  EXPECT_TRUE(ui.GetExistUIView("UIGalleryPopup"));
  ui.HideAllCommonTip();
  escape();
  EXPECT_FALSE(ui.GetExistUIView("UIGalleryPopup"));
  EXPECT_TRUE(ui.GetExistUIView("UIGallery"));
}

TEST_P(Gallery, TheKeyboardStaysInThePopupOnTop) {
  view_->Open("询问");
  QQuickWindow* window = UiRoot::Window();
  window->requestActivate();
  ASSERT_TRUE(QTest::qWaitForWindowActive(window));
  const UICommonTipView* tip = UIManager::Inst().CommonTips().at(0);
  std::set<const QQuickItem*> reached;
  for (int i = 0; i < 6; ++i) {
    QTest::keyClick(window, Qt::Key_Tab);
    ASSERT_TRUE(tip->isAncestorOf(window->activeFocusItem()));
    reached.insert(window->activeFocusItem());
  }
  EXPECT_EQ(reached.size(), 2u) << "cancel and commit";
}

}  // namespace
