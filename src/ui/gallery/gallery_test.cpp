/*
 * Drives the gallery page in a window with mouse, touch and key events and checks what gets
 * through. The tests are instantiated for desktop and for phone, each with its own window. One
 * fixture opens the page and gathers QML warnings; the other builds on it and lays a button over
 * the page that counts the presses it takes. Many tests first wait until PressGuard takes an item,
 * because a press on something that has just appeared, changed its meaning or been uncovered is
 * expected to be dropped. Where that wait is left out, the missing time is often the point of the
 * test.
 */
#include <gmock/gmock.h>

#include <QtQml/qqmlextensionplugin.h>
#include <QQmlApplicationEngine>
#include <QQmlComponent>
#include <QQuickWindow>
#include <QStyleHints>
#include <QTest>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "platform/profile.h"
#include "ui/gallery/ui_gallery_view.h"
#include "ui/shell/press_guard.h"
#include "ui/shell/ui_pc_window_view.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"
#include "ui/ui_root.h"

Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)

namespace {

// At namespace scope because the message handler is a plain function pointer, so its lambda cannot
// capture the fixture.
QStringList warnings;

// Every text item on show below `item`.
void CollectTexts(const QQuickItem* item, std::vector<const QQuickItem*>* texts) {
  // isVisible() is false below a hidden ancestor too, so the whole branch can be left out here.
  if (!item->isVisible()) return;
  // The class is asked for by name, since QQuickText is not in Qt's public headers.
  if (item->inherits("QQuickText")) texts->push_back(item);
  for (const QQuickItem* child : item->childItems()) CollectTexts(child, texts);
}

class Gallery : public testing::TestWithParam<bool> {
 protected:
  // The profile is set before the window is opened, and the handler goes in before it too, so that
  // warnings from loading are caught. A failed ASSERT leaves this function, and gtest then skips
  // the test body.
  void SetUp() override {
    AppRoot::SetProfile(GetParam() ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    warnings.clear();
    previous_ = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext&, const QString& text) {
      // Qt numbers info messages after fatal ones, so they pass this comparison as well. Messages
      // without .qml in them are swallowed while the handler is in place.
      if (type >= QtWarningMsg && text.contains(".qml")) warnings << text;
    });
    ASSERT_TRUE(UiRoot::Show(GetParam() ? QSize(375, 667) : QSize(1024, 728)));
    view_ = UIManager::Inst().ShowUI<UIGalleryView>("UIGallery");
    ASSERT_TRUE(view_);
  }
  // The handler is restored after the window and the services are gone, so what they report on the
  // way out still goes to it. The desktop profile is put back for whatever runs next.
  void TearDown() override {
    UiRoot::Close();
    Services::DropAll();
    qInstallMessageHandler(previous_);
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  // Searches depth first, the item itself before its children, and gives the first match or null.
  // An item without the property yields an invalid variant, which equals no text; hidden items are
  // not passed over.
  static QQuickItem* FindButton(QQuickItem* item, const char* property, const QString& value) {
    if (item->property(property) == value) return item;
    for (QQuickItem* child : item->childItems())
      if (QQuickItem* found = FindButton(child, property, value)) return found;
    return nullptr;
  }
  // Aims at the middle of the item, whatever lies on top there, and does not wait for the item to
  // settle; that is left to the caller.
  void Press(const QQuickItem* item, bool finger = false) {
    const QPoint place = item->mapToScene(item->boundingRect().center()).toPoint();
    QQuickWindow* window = UiRoot::Window();
    if (!finger) return QTest::mouseClick(window, Qt::LeftButton, {}, place);
    // Each temporary sequence sends itself when it is destroyed at the end of its statement, so
    // press and release come as two events.
    QTest::touchEvent(window, touch_).press(0, place, window);
    QTest::touchEvent(window, touch_).release(0, place, window);
  }

  UIGalleryView* view_ = nullptr;
  QtMessageHandler previous_ = nullptr;
  QPointingDevice* const touch_ = QTest::createTouchDevice();
};
// Bool() gives false and true, which SetUp reads as desktop and phone.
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
      // 0 is Text.PlainText; the default, AutoText, would guess at the markup and could render it.
      EXPECT_EQ(text->property("textFormat").toInt(), 0) << "plain text";
    }
    const bool namesSomebody = QByteArray(sample) == "询问" || QByteArray(sample) == "浮动提示";
    // These two samples put the marked-up name in their own text, so at least one must be found;
    // for the others any count will do.
    EXPECT_GE(names, namesSomebody ? 1 : 0);
    for (const QQuickItem* text : texts) {
      const QRectF place = text->mapRectToScene(text->boundingRect());
      // Left and right edges are compared with a pixel of slack: in a window 375 wide a text may
      // reach from -1 to 376.
      EXPECT_TRUE(place.left() >= -1 && place.right() <= bounds.right() + 1)
          << sample << ": " << text->property("text").toString().toStdString();
    }
    // Tips, popup and menu are closed between samples, so that they do not pile up under the next
    // one.
    UIManager::Inst().HideAllCommonTip();
    UIManager::Inst().HideAllFloatOnTip();
    UIManager::Inst().HideUI("UIGalleryPopup");
    view_->quickMenu->HideMenu();
  }
  EXPECT_TRUE(warnings.isEmpty()) << warnings.join('\n').toStdString();
}

// A button over the whole page, and a finger or a pointer that presses in the middle of things.
class Presses : public Gallery {
 protected:
  // The part is handed over as an initial property, so the button has it from its creation. The
  // view owns the item through setParent; setParentItem is what puts it on the page, and only then
  // does anchors.fill have something to fill.
  void SetUp() override {
    Gallery::SetUp();
    QQmlComponent component(UiRoot::Engine());
    component.setData("import Client.Kit; AppButton { anchors.fill: parent; z: 99 }", {});
    below_ = qobject_cast<QQuickItem*>(
        component.createWithInitialProperties({{"part", QVariant::fromValue(&btnBelow_)}}));
    below_->setParent(view_);
    below_->setParentItem(view_);
    // Some tests add listeners of their own with OnClick; this one stays beside them and goes on
    // counting.
    btnBelow_.OnClick(&btnBelow_, [this] { ++presses_; });
  }
  QQuickItem* PopupButton() {
    view_->Open("弹窗");
    QCoreApplication::processEvents();
    return FindButton(UIManager::Inst().GetExistUIView("UIGalleryPopup"), "shownText", "知道了");
  }
  // qWaitFor runs the event loop while it polls, for up to five seconds by default, and gives
  // false if the item has not taken to presses by then.
  static bool Settles(const QQuickItem* item) {
    return QTest::qWaitFor([item] { return PressGuard::Takes(item); });
  }

  UIButton btnBelow_;
  QQuickItem* below_ = nullptr;
  int presses_ = 0;
};
INSTANTIATE_TEST_SUITE_P(Layouts, Presses, testing::Bool(),
                         [](const auto& info) { return info.param ? "Phone" : "Tabbed"; });

TEST_P(Presses, TheSecondHalfOfADoubleClickMeetsNobodyNew) {
  for (const bool finger : {false, true}) {
    SCOPED_TRACE(finger ? "finger" : "pointer");
    QQuickItem* done = PopupButton();
    ASSERT_TRUE(done);
    Press(done, finger);
    EXPECT_TRUE(UIManager::Inst().GetExistUIView("UIGalleryPopup")) << "it has just appeared";
    ASSERT_TRUE(Settles(done));
    // Worked out before the press, because the popup closes with it and its button can no longer
    // be asked for its place.
    const QPoint place = done->mapToScene(done->boundingRect().center()).toPoint();
    Press(done, finger);
    EXPECT_FALSE(UIManager::Inst().GetExistUIView("UIGalleryPopup"));
    // The button below has just been uncovered. A click at the same spot and one that slips by 9
    // and 5 pixels must both be lost; after a while it takes presses again by itself.
    EXPECT_FALSE(PressGuard::Takes(below_));
    for (const QPoint& slip : {QPoint(), QPoint(9, 5)})
      QTest::mouseClick(UiRoot::Window(), Qt::LeftButton, {}, place + slip);
    EXPECT_EQ(presses_, 0) << "it was uncovered by the first half";
    ASSERT_TRUE(Settles(below_));
  }
  // A click and a tap follow each other without a wait and both count: the guard holds back what
  // is new, not what is quick.
  Press(below_);
  Press(below_, true);
  EXPECT_EQ(presses_, 2);
}

TEST_P(Presses, WhatAnotherPlayerAsksIsNotAnsweredByWhatWasOnItsWay) {
  QQuickWindow* window = UiRoot::Window();
  // Without an active window no item has active focus, and the keys below would not reach one.
  window->requestActivate();
  ASSERT_TRUE(QTest::qWaitForWindowActive(window));
  const auto tips = [] { return UIManager::Inst().CommonTips(); };
  // Each way looks up the tip when it runs, so the same lambda can answer once too early and once
  // in time. Space first goes by Tab onto a button; which of the two it is does not matter, since
  // only the closing is checked.
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"press",
       [&] { Press(FindButton(tips()[0], "shownText", tips()[0]->buttonCommit->Text()), GetParam()); }},
      {"space", [&] { QTest::keyClick(window, Qt::Key_Tab), QTest::keyClick(window, Qt::Key_Space); }},
      {"escape", [&] { QTest::keyClick(window, Qt::Key_Escape), FrameLoop::Inst().Tick(); }}};
  for (const auto& [name, answer] : ways) {
    SCOPED_TRACE(name);
    UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel, .isSurprise = true});
    // Even after a whole double click's time the answer is still refused: a question marked
    // isSurprise holds out until IsSettled().
    QTest::qWait(QGuiApplication::styleHints()->mouseDoubleClickInterval() + 20);
    answer();
    ASSERT_EQ(tips().size(), 1u);
    ASSERT_TRUE(QTest::qWaitFor([&] { return tips()[0]->IsSettled(); }));
    answer();
    EXPECT_TRUE(tips().empty());
  }
}

TEST_P(Presses, WhatClosesByItselfKeepsNobodyWaiting) {
  ASSERT_TRUE(Settles(below_));
  ASSERT_TRUE(PopupButton());
  // Closed by code and not by a press, so no second half of a click can be on its way, and the
  // button takes the next press at once.
  UIManager::Inst().HideUI("UIGalleryPopup");
  Press(below_);
  EXPECT_EQ(presses_, 1);

  // But a question may just be answered; unless it left the page free.
  for (const QRectF& clear : {QRectF(0, 0, 9, 9), QRectF()}) {
    // The first round keeps a 9 by 9 area clear and the press counts, from 1 to 2. The second
    // clears nothing, so the press right after the question is dropped and the total stays 2.
    view_->Open("询问");
    UIManager::Inst().CommonTips().at(0)->SetKeepClear(clear);
    UIManager::Inst().HideAllCommonTip();
    Press(below_);
    EXPECT_EQ(presses_, 2);
  }
}

TEST_P(Presses, ADoubleClickInADropDownListChoosesOnce) {
  QQmlComponent component(UiRoot::Engine());
  component.setData("import Client.Kit; AppDropDown { z: 100; y: 60 }", {});
  // Declared before its item, so that the item, which was given a pointer to it, is destroyed
  // first.
  UIDropDown list;
  list.SetOptions({u"黑"_s, u"白"_s, u"猜先"_s});
  const std::unique_ptr<QQuickItem> item(qobject_cast<QQuickItem*>(
      component.createWithInitialProperties({{"part", QVariant::fromValue(&list)}})));
  item->setParentItem(view_);
  ASSERT_TRUE(Settles(item.get()));
  const QPoint button = item->mapToScene(item->boundingRect().center()).toPoint();
  const auto click = [](const QPoint& place) {
    QTest::mouseClick(UiRoot::Window(), Qt::LeftButton, {}, place);
    QTest::qWait(20);
  };
  // The first click opens the list. The second comes within a double click's time and lands on a
  // choice, but must neither choose it nor close the list.
  click(button);
  click(button + QPoint(0, 30));  // slips onto the first choice
  EXPECT_TRUE(list.Open());
  // The second choice lies further down on a phone: 90 pixels below the middle of the button
  // instead of 75.
  const QPoint second = button + QPoint(0, GetParam() ? 90 : 75);
  click(second);
  EXPECT_EQ(list.CurIndex(), 1);
  EXPECT_FALSE(list.Open());
  click(second + QPoint(8, 0));
  EXPECT_EQ(presses_, 0) << "it lay below the list";
  ASSERT_TRUE(Settles(below_));
  Press(below_);
  EXPECT_EQ(presses_, 1);
}

// A slider takes the place of the button that was pressed.
TEST_P(Presses, WhatRefusesAPressHearsNothingOfItsEnd) {
  QQmlComponent component(UiRoot::Engine());
  // At z 98 the slider lies just under the button at 99, so it is what the second press meets once
  // the first has hidden the button.
  component.setData("import Client.Kit; AppSlider { anchors.fill: parent; z: 98 }", {});
  UISlider slider;
  const std::unique_ptr<QQuickItem> item(qobject_cast<QQuickItem*>(
      component.createWithInitialProperties({{"part", QVariant::fromValue(&slider)}})));
  item->setParentItem(view_);
  btnBelow_.OnClick(view_, [this] { btnBelow_.Hide(); });
  ASSERT_TRUE(Settles(below_));
  // The slider is new to the pointer and refuses the second press. A value that stays 0 shows that
  // neither the press nor its release moved it.
  for (int i = 0; i < 2; ++i) Press(below_);
  EXPECT_EQ(presses_, 1);
  EXPECT_EQ(slider.Value(), 0);
}

TEST_P(Presses, TwoQuickOnesAreTwo) {
  ASSERT_TRUE(Settles(below_));
  Press(below_, true);
  Press(below_, true);
  EXPECT_EQ(presses_, 2) << "finger";
  // mouseDClick sends two full clicks, which takes the count from 2 to 4.
  QTest::mouseDClick(UiRoot::Window(), Qt::LeftButton, {},
                     below_->mapToScene(below_->boundingRect().center()).toPoint());
  EXPECT_EQ(presses_, 4) << "pointer";
}

TEST_P(Presses, InAScrolledListTwoQuickOnesAreTwoAndTwoFlicksNone) {
  QQmlComponent component(UiRoot::Engine());
  component.setData("import QtQuick; Flickable { z: 99; contentHeight: 20 * height }", {});
  const std::unique_ptr<QQuickItem> list(qobject_cast<QQuickItem*>(component.create()));
  list->setParentItem(view_);
  list->setSize(view_->size());
  // Anchored to the content item, the button now covers all 20 heights, so a press on the list
  // meets it wherever the list is scrolled. The view still owns it.
  below_->setParentItem(list->property("contentItem").value<QQuickItem*>());
  const auto flick = [&](bool finger) {
    QQuickWindow* window = UiRoot::Window();
    QPoint place = list->mapToScene(list->boundingRect().center()).toPoint();
    // The cast to void gives both branches one type, and the temporary touch sequence is sent as
    // it is destroyed.
    finger ? void(QTest::touchEvent(window, touch_).press(0, place, window))
           : QTest::mousePress(window, Qt::LeftButton, {}, place);
    // Six moves of 20 pixels take the pointer up by 120, in steps spread over time so that the
    // list sees a drag with speed and flicks on after the release.
    for (int i = 0; i < 6; ++i) {
      place.ry() -= 20;
      finger ? void(QTest::touchEvent(window, touch_).move(0, place, window))
             : QTest::mouseMove(window, place);
      QTest::qWait(10);  // moves are told once a frame
    }
    finger ? void(QTest::touchEvent(window, touch_).release(0, place, window))
           : QTest::mouseRelease(window, Qt::LeftButton, {}, place);
  };
  for (const bool finger : {true, false}) {
    SCOPED_TRACE(finger ? "finger" : "pointer");
    ASSERT_TRUE(Settles(below_));
    presses_ = 0;
    for (int i = 0; i < 2; ++i) Press(list.get(), finger);
    EXPECT_EQ(presses_, 2);
    ASSERT_TRUE(Settles(below_));
    for (int i = 0; i < 2; ++i) flick(finger);
    EXPECT_EQ(presses_, 2);
    EXPECT_GT(list->property("contentY").toDouble(), 0);
    // The list must still be flicking, or the last press would be an ordinary one. The wait that
    // follows rules out that this press is lost merely as the second half of a double click.
    ASSERT_TRUE(list->property("flicking").toBool());
    QTest::qWait(QGuiApplication::styleHints()->mouseDoubleClickInterval());
    Press(list.get(), finger);
    EXPECT_EQ(presses_, 2) << "it only stops the list";
    EXPECT_FALSE(list->property("moving").toBool());
    EXPECT_FALSE(below_->property("pressed").toBool());
  }
}

TEST_P(Presses, APressElsewhereClosesAPopOut) {
  QQmlComponent component(UiRoot::Engine());
  // The alias brings the inner part out to the root item, where an initial property can reach it.
  component.setData(
      "import QtQuick; import Client.Kit; Item { property alias part: closer.part; width: 9; height: 9; "
      "HideOnClickOutside { id: closer } }",
      {});
  UIButton panel;
  const std::unique_ptr<QQuickItem> popOut(qobject_cast<QQuickItem*>(
      component.createWithInitialProperties({{"part", QVariant::fromValue<UIPart*>(&panel)}})));
  ASSERT_TRUE(popOut);
  popOut->setParentItem(view_);
  for (const bool finger : {false, true}) {
    panel.SetVisible(true);
    // The button at z 99 covers this 9 by 9 item, so the place of the press decides and not who
    // takes it.
    Press(popOut.get(), finger);
    EXPECT_TRUE(panel.Visible());
    Press(below_, finger);
    EXPECT_FALSE(panel.Visible()) << (finger ? "finger" : "pointer");
  }
  panel.SetVisible(true);
  // A named sequence goes out at each commit(). The first finger rests inside while the second
  // lands outside, and that must be enough to close the panel. Both are lifted at the end, so that
  // no touch is left hanging.
  auto fingers = QTest::touchEvent(UiRoot::Window(), touch_);
  fingers.press(0, popOut->mapToScene({4, 4}).toPoint(), UiRoot::Window()).commit();
  fingers.stationary(0).press(1, below_->mapToScene({99, 99}).toPoint(), UiRoot::Window()).commit();
  EXPECT_FALSE(panel.Visible()) << "second finger";
  fingers.release(0, {}, UiRoot::Window()).release(1, {}, UiRoot::Window()).commit();
}

TEST_P(Presses, AButtonThatChangesItsMeaningOrWaitsTakesNone) {
  btnBelow_.SetText("关注");
  ASSERT_TRUE(Settles(below_));
  // The press itself gives the button a new meaning, so the second press, sent at once, is refused
  // and the count stays 1.
  btnBelow_.OnClick(view_, [this] { btnBelow_.SetText("取消关注"); });
  Press(below_);
  Press(below_);
  EXPECT_EQ(presses_, 1);
  ASSERT_TRUE(Settles(below_));

  btnBelow_.SetText("取消关注 (28)");  // a countdown
  // While the button waits, neither a press by pointer nor Press() from code counts. Ticking 7
  // seconds takes it past the 6.
  btnBelow_.Await(6);
  EXPECT_FALSE(PressGuard::Takes(below_));
  Press(below_);
  btnBelow_.Press();
  EXPECT_EQ(presses_, 1);
  FrameLoop::Inst().TickSeconds(7);
  ASSERT_TRUE(Settles(below_));
  // Only the number in the brackets differs, 27 after 28, and the press is taken at once: a
  // countdown's step is not a new meaning that has to settle.
  btnBelow_.SetText("取消关注 (27)");
  Press(below_);
  EXPECT_EQ(presses_, 2);
}

// Qt leaves the keyboard with whatever was clicked last.
TEST_P(Presses, AKeyMeetsOnlyWhatCanBeSeenAndUsed) {
  QQuickWindow* window = UiRoot::Window();
  window->requestActivate();
  ASSERT_TRUE(QTest::qWaitForWindowActive(window));
  // Sends Space as a press and a release and gives the count for this stroke alone, since presses_
  // is reset first. The event is built by hand so that it can be marked as a repeat.
  const auto key = [&](bool isRepeated = false) {
    presses_ = 0;
    for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
      QKeyEvent event(type, Qt::Key_Space, {}, u" "_s, isRepeated);
      QCoreApplication::sendEvent(window, &event);
    }
    return presses_;
  };
  // ASSERT needs a function without a result, and on failure it leaves just this lambda. The click
  // is what gives the button the keyboard.
  const auto click = [&] {
    ASSERT_TRUE(Settles(below_));
    Press(below_);
  };
  click();
  EXPECT_EQ(key(), 1);
  EXPECT_EQ(key(true), 0) << "held";
  UIManager::Inst().ShowLoadRing();
  EXPECT_EQ(key(), 0) << "under the load ring";
  UIManager::Inst().HideLoadRing();
  EXPECT_EQ(key(), 1);
  btnBelow_.Hide();
  EXPECT_EQ(key(), 0) << "hidden";
  btnBelow_.Show();
  click();
  view_->Open("弹窗");
  EXPECT_EQ(key(), 0) << "below a popup";
  UIManager::Inst().HideUI("UIGalleryPopup");

  QQmlComponent component(UiRoot::Engine());
  component.setData(
      "import QtQuick; Flickable { z: 99; contentHeight: 20 * height; Item { width: 99; height: 99 } }", {});
  const std::unique_ptr<QQuickItem> area(qobject_cast<QQuickItem*>(component.create()));
  area->setParentItem(view_);
  area->setSize(view_->size());
  // The button now fills the 99 by 99 item at the top of the content, so scrolling by five heights
  // puts it out of sight. The first key brings it back and is spent on that; the second presses
  // it.
  below_->setParentItem(area->property("contentItem").value<QQuickItem*>()->childItems().at(0));
  click();
  area->setProperty("contentY", 5 * area->height());
  EXPECT_EQ(key(), 0) << "scrolled away";
  EXPECT_EQ(key(), 1) << "and back by the first key";
  // Taken out of the area before the area and the item it hung in are destroyed at the end of the
  // test.
  below_->setParentItem(view_);
}

TEST_P(Gallery, TheKeysGoOnWhereThePointerLeftOff) {
  QQuickWindow* window = UiRoot::Window();
  window->requestActivate();
  ASSERT_TRUE(QTest::qWaitForWindowActive(window));
  // A list that drops down leaves nobody with the keyboard.
  QQuickItem* choice = FindButton(view_, "label", "19 路");
  ASSERT_TRUE(choice && QTest::qWaitFor([&] { return PressGuard::Takes(choice); }));
  choice->forceActiveFocus();
  if (GetParam()) QTest::keyClick(window, Qt::Key_Space);  // it lies further down, and is shown first
  // From entry 0, Space opens the list, Down goes to 1 and Return chooses it; the last Down then
  // steps the closed list on to 2, which works only if it still has the keyboard.
  for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Down, Qt::Key_Return, Qt::Key_Down}) {
    QTest::keyClick(window, key);
    QTest::qWait(50);
  }
  EXPECT_EQ(view_->dropDown->CurIndex(), 2);

  QQmlComponent component(UiRoot::Engine());
  component.setData(
      "import Client.Kit; AppList { anchors.fill: parent; z: 99; id: list; property var pressed: []\n"
      "model: 99; delegate: AppRow { required property int index; onClicked: list.pressed.push(index) } }",
      {});
  const std::unique_ptr<QQuickItem> list(qobject_cast<QQuickItem*>(component.create()));
  list->setParentItem(view_);
  QTest::qWait(20);
  QQuickItem* row = nullptr;
  // itemAtIndex gives null for a row without a delegate, hence the wait before it and the check
  // after it.
  QMetaObject::invokeMethod(list.get(), "itemAtIndex", Q_RETURN_ARG(QQuickItem*, row), Q_ARG(int, 4));
  ASSERT_TRUE(row && QTest::qWaitFor([&] { return PressGuard::Takes(row); }));
  Press(row);
  // The click logs 4, Return logs 4 again, Down moves on and the last Return logs 5.
  for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Down, Qt::Key_Return}) QTest::keyClick(window, key);
  EXPECT_EQ(list->property("pressed").toList(), QVariantList({4, 4, 5}));

  // A row that is scrolled away stays in use, and is shown before it is pressed.
  Press(row);
  for (const int away : {300, 3000}) {
    list->setProperty("contentY", away);
    QTest::qWait(20);
  }
  // The click above added a 4. Of the two Returns the first just brings the row back into view,
  // and the second adds the last 4.
  for (int i = 0; i < 2; ++i) QTest::keyClick(window, Qt::Key_Return);
  EXPECT_EQ(list->property("pressed").toList(), QVariantList({4, 4, 5, 4, 4}));

  // The rows that the list keeps for later are passed by.
  for (int i = 0; i < 30 && list->hasActiveFocus(); ++i) {
    // The loop stops after 30 tabs, so a list that led through its 99 rows one by one ends in a
    // failed check.
    QTest::keyClick(window, Qt::Key_Tab);
    QTest::qWait(1);
  }
  EXPECT_FALSE(list->hasActiveFocus());
}

TEST_P(Gallery, APressedRowStaysUnderThePointerAndCountsOnlyThere) {
  QQmlComponent component(UiRoot::Engine());
  component.setData(
      "import Client.Kit; AppList { anchors.fill: parent; z: 99; id: list; property int presses: 0\n"
      "model: 99; delegate: AppRow { required property int index; onClicked: ++list.presses } }",
      {});
  const std::unique_ptr<QQuickItem> list(qobject_cast<QQuickItem*>(component.create()));
  list->setParentItem(view_);
  // A list that has just appeared would refuse the first click, so this waits out the double click
  // time and a little more.
  QTest::qWait(QGuiApplication::styleHints()->mouseDoubleClickInterval() + 50);
  list->setProperty("contentY", 30);
  const QPoint top = list->mapToScene({50, 5}).toPoint();
  QTest::mouseClick(UiRoot::Window(), Qt::LeftButton, {}, top);
  EXPECT_EQ(list->property("contentY"), 30) << "it is partly cut off";
  EXPECT_EQ(list->property("presses"), 1);
  QTest::mousePress(UiRoot::Window(), Qt::LeftButton, {}, top);
  // The scroll comes between press and release, so the pointer is let go over another row, and
  // neither row may count it.
  list->setProperty("contentY", 300);  // by the wheel
  QTest::mouseRelease(UiRoot::Window(), Qt::LeftButton, {}, top);
  EXPECT_EQ(list->property("presses"), 1);
}

TEST_P(Gallery, EscapeClosesWhatIsOnTopButNoQuestionThatHasJustCome) {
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
  // Too early for the question, and the popup under it must not take the key in its stead; the
  // checks below find both still open.
  escape();
  ASSERT_EQ(ui.CommonTips().size(), 1u);
  ASSERT_TRUE(QTest::qWaitFor([&] { return ui.CommonTips()[0]->IsSettled(); }));
  escape();
  EXPECT_EQ(ui.CommonTips().size(), 0u);
  EXPECT_TRUE(ui.GetExistUIView("UIGalleryPopup"));
  ui.ShowLoadRing();
  escape();
  EXPECT_TRUE(ui.GetExistUIView("UIGalleryPopup")) << "what it asked for is under way";
  ui.HideLoadRing();
  escape();
  EXPECT_FALSE(ui.GetExistUIView("UIGalleryPopup"));
  EXPECT_TRUE(ui.GetExistUIView("UIGallery"));
}

TEST_P(Gallery, TheKeyboardStaysInThePopupOnTop) {
  QQuickWindow* window = UiRoot::Window();
  window->requestActivate();
  ASSERT_TRUE(QTest::qWaitForWindowActive(window));
  QQuickItem* used = FindButton(view_, "label", "悔棋");
  ASSERT_TRUE(used);
  // The page gets a focus of its own first, to see at the end that closing the question hands it
  // back.
  used->forceActiveFocus();
  view_->Open("询问");
  const UICommonTipView* tip = UIManager::Inst().CommonTips().at(0);
  std::set<const QQuickItem*> reached;
  // Six tabs are more than the two buttons need, so the focus has to go round, and each stop must
  // lie inside the tip.
  for (int i = 0; i < 6; ++i) {
    QTest::keyClick(window, Qt::Key_Tab);
    ASSERT_TRUE(tip->isAncestorOf(window->activeFocusItem()));
    reached.insert(window->activeFocusItem());
  }
  EXPECT_EQ(reached.size(), 2u) << "cancel and commit";
  // With two buttons each step back must land on the other one, so the way round holds in this
  // direction too.
  for (int i = 0; i < 2; ++i) {
    const QQuickItem* before = window->activeFocusItem();
    QTest::keyClick(window, Qt::Key_Backtab);
    EXPECT_TRUE(tip->isAncestorOf(window->activeFocusItem()));
    EXPECT_NE(window->activeFocusItem(), before);
  }
  UIManager::Inst().HideAllCommonTip();
  EXPECT_EQ(window->activeFocusItem(), used) << "the page still knows its own";
}

TEST_P(Gallery, WhoeverIsWritingGoesOnAndAnswersNothingUnseen) {
  QQuickWindow* window = UiRoot::Window();
  window->requestActivate();
  ASSERT_TRUE(QTest::qWaitForWindowActive(window));
  auto& ui = UIManager::Inst();
  const auto type = [window](std::initializer_list<Qt::Key> keys) {
    for (const Qt::Key key : keys) QTest::keyClick(window, key);
    QTest::qWait(20);
  };
  // The field keeps the keyboard when the question opens: Space and B are written into it, and
  // Return does not answer. Tab is what moves over into the question.
  view_->input->Focus();
  type({Qt::Key_A});
  view_->Open("询问");
  type({Qt::Key_Space, Qt::Key_B, Qt::Key_Return});
  EXPECT_EQ(view_->input->Text(), "a b");
  EXPECT_EQ(ui.CommonTips().size(), 1u);
  type({Qt::Key_Tab});
  EXPECT_TRUE(ui.CommonTips()[0]->isAncestorOf(window->activeFocusItem()));
  ui.HideAllCommonTip();
  type({Qt::Key_C});
  EXPECT_EQ(view_->input->Text(), "a bc");

  // In a popup, and the message answers the line that was sent.
  view_->Open("弹窗");
  QQmlComponent component(UiRoot::Engine());
  component.setData("import Client.Kit; AppInput {}", {});
  UIInput line;
  const std::unique_ptr<QObject> field(
      component.createWithInitialProperties({{"part", QVariant::fromValue(&line)}}));
  qobject_cast<QQuickItem*>(field.get())->setParentItem(ui.GetExistUIView("UIGalleryPopup"));
  line.OnSubmit(view_, [this] { view_->Open("提示"); });
  line.Focus();
  // Return submits the line, which opens the message; the next Return closes it, and B lands in
  // the field again, which makes ab.
  type({Qt::Key_A, Qt::Key_Return});
  EXPECT_EQ(ui.CommonTips().size(), 1u);
  type({Qt::Key_Return});
  EXPECT_EQ(ui.CommonTips().size(), 0u);
  type({Qt::Key_B});
  EXPECT_EQ(line.Text(), "ab");
}

// The answer to what was pressed comes later, by itself, and has only one way out.
TEST_P(Gallery, TheNextEnterClosesAMessage) {
  QQuickWindow* window = UiRoot::Window();
  window->requestActivate();
  ASSERT_TRUE(QTest::qWaitForWindowActive(window));
  const auto& tips = UIManager::Inst().CommonTips();
  view_->Open("提示");
  QTest::keyClick(window, Qt::Key_Return);  // it was meant for something else
  ASSERT_EQ(tips.size(), 1u);
  // Waits until the focus is no longer on the tip item itself. The Return sent before this was
  // lost; the one after it closes the message.
  ASSERT_TRUE(QTest::qWaitFor([&] { return window->activeFocusItem() != tips[0]; }));
  QTest::keyClick(window, Qt::Key_Return);
  EXPECT_EQ(tips.size(), 0u);
}

TEST_P(Presses, EnterTwiceOnAMessagePressesNothingElse) {
  QQuickWindow* window = UiRoot::Window();
  window->requestActivate();
  ASSERT_TRUE(QTest::qWaitForWindowActive(window));
  btnBelow_.OnClick(view_, [this] { view_->Open("提示"); });
  ASSERT_TRUE(Settles(below_));
  Press(below_);
  const auto& tips = UIManager::Inst().CommonTips();
  ASSERT_TRUE(QTest::qWaitFor([&] { return window->activeFocusItem() != tips.at(0); }));
  // The first Return closes the message. The second falls within the double click time and must
  // not press the button, which has the keyboard again; once that time is over a Return does press
  // it, which makes 2.
  for (int i = 0; i < 2; ++i) QTest::keyClick(window, Qt::Key_Return);
  EXPECT_EQ(tips.size(), 0u);
  EXPECT_EQ(presses_, 1);
  QTest::qWait(QGuiApplication::styleHints()->mouseDoubleClickInterval());
  QTest::keyClick(window, Qt::Key_Return);
  EXPECT_EQ(presses_, 2);
}

TEST_P(Gallery, ClosingTheWindowAsksOnce) {
  // The first close() brings up a question instead of ending the test, and the second must not add
  // another.
  for (int i = 0; i < 2; ++i) UiRoot::Window()->close();
  const auto& tips = UIManager::Inst().CommonTips();
  ASSERT_EQ(tips.size(), 1u);
  EXPECT_EQ(tips[0]->textContent->Text(), "是否退出应用？");
}

// Only the window itself can be used while a popup is open: its own buttons and the free part of its title.
TEST_P(Gallery, APopupLeavesTheWindowItsTitle) {
  if (GetParam()) GTEST_SKIP() << "the system draws the title";
  auto* frame = UIManager::Inst().GetExistUIView<UIPCWindowView>(UIType::UIPCWindow);
  int titles = 0, settings = 0;
  // The listeners the window came with are taken off, so that the press minimises nothing and
  // moves only the counter.
  frame->btnMinimize->RemoveAllListeners();
  frame->btnMinimize->OnClick(view_, [&] { ++titles; });
  frame->btnFeedback->RemoveAllListeners();
  frame->btnFeedback->OnClick(view_, [&] { ++settings; });
  frame->btnFeedback->Show();
  view_->Open("弹窗");
  UiRoot::Picture();
  const auto press = [&](const char* hint) {
    QQuickItem* button = FindButton(frame, "hint", hint);
    ASSERT_TRUE(button);
    // Both buttons must be ready for presses first, so a count of 0 means that the press was kept
    // from the button, not that it came too soon.
    ASSERT_TRUE(QTest::qWaitFor([&] { return PressGuard::Takes(button); }));
    Press(button);
  };
  press("最小化");
  press("意见反馈");
  EXPECT_EQ(titles, 1);
  EXPECT_EQ(settings, 0);
  EXPECT_TRUE(UIManager::Inst().GetExistUIView("UIGalleryPopup"));
}

}  // namespace
