// The controls as they are drawn: pointer, keys, markup and long lists, on the pages of the gallery.

#include <gtest/gtest.h>
#include <algorithm>

#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickView>
#include <QTest>
#include <QtQml/QQmlExtensionPlugin>

#include "engine/frame_loop.h"
#include "engine/singleton.h"
#include "foundation/msgs.h"
#include "platform/device.h"
#include "ui/kit/gallery/gallery.h"
#include "ui/kit/lists/ui_loop_view_plus.h"
#include "ui/kit/theme/theme.h"

// The pages import Client.Kit from a statically linked plugin; naming it here makes the linker
// keep it.
Q_IMPORT_QML_PLUGIN(Client_KitPlugin)

static QStringList warnings;
// Qt takes a plain function as message handler, so the texts go to a static list. Only warnings
// and worse that mention a qrc: address are kept; debug and info output and messages from
// elsewhere don't fail a test.
static void Remember(QtMsgType type, const QMessageLogContext&, const QString& text) {
  if (type != QtDebugMsg && type != QtInfoMsg && text.contains("qrc:")) warnings += text;
}

// Gives each test its own window and Gallery, and fails the test in TearDown if QML complained at
// any moment from SetUp to the unloading of the page.
class Drawn : public testing::Test {
 protected:
  void SetUp() override {
    warnings.clear();
    before_ = qInstallMessageHandler(Remember);
    view_.engine()->addImportPath("qrc:/qml");
    view_.setResizeMode(QQuickView::SizeRootObjectToView);
    view_.resize(1280, 800);
  }
  void TearDown() override {
    // Unloads the page while gallery_ still lives: members die in reverse order, so the gallery
    // would otherwise go before the items bound to it. The handler is still installed here, so
    // complaints made while unloading count too.
    view_.setSource({});
    qInstallMessageHandler(before_);
    EXPECT_EQ(warnings, QStringList());
    Services::DropAll();
  }
  void Open(const QString& page) {
    // Must come before setSource, which creates the root object with these properties; set later,
    // the page's bindings would first run without a view.
    view_.setInitialProperties({{"view", QVariant::fromValue(&gallery_)}});
    view_.setSource(QUrl("qrc:/gallery/" + page));
    view_.show();
    ASSERT_TRUE(QTest::qWaitForWindowExposed(&view_));
  }
  // Finds by objectName and gives null for an unknown name. Middle doesn't check for that, so a
  // name passed to it or to Click must exist on the open page.
  QQuickItem* Item(const char* name) { return view_.rootObject()->findChild<QQuickItem*>(name); }
  QPoint Middle(const char* name) {
    const QQuickItem* item = Item(name);
    return item->mapToScene(QPointF(item->width() / 2, item->height() / 2)).toPoint();
  }
  void Click(const char* name, Qt::MouseButton button = Qt::LeftButton) {
    QTest::mouseClick(&view_, button, {}, Middle(name));
  }

  QQuickView view_;
  Gallery gallery_;
  QtMessageHandler before_ = nullptr;
};

TEST_F(Drawn, PointerAndKeysPressButtons) {
  Open("Gallery.qml");
  int clicks = 0, rights = 0;
  gallery_.btnPlain->OnClick(&gallery_, [&] { ++clicks; });
  gallery_.btnPlain->OnRightClick(&gallery_, [&] { ++rights; });
  Click("plain");
  // Keys go to the item with focus, which the click before has given to the button. One click,
  // Return and Space make the 3 expected below, and the right click adds nothing to them.
  QTest::keyClick(&view_, Qt::Key_Return);
  QTest::keyClick(&view_, Qt::Key_Space);
  Click("plain", Qt::RightButton);
  EXPECT_EQ(clicks, 3);
  EXPECT_EQ(rights, 1);
  gallery_.btnPlain->SetInteractable(false);
  Click("plain");
  EXPECT_EQ(clicks, 3);
}

TEST_F(Drawn, TabReachesEveryKindOfControl) {
  Open("Gallery.qml");
  Click("plain");
  QSet<QString> reached;
  // More steps than the page should need, so the order of the controls may change without breaking
  // the test.
  for (int i = 0; i < 60; ++i) {
    QTest::keyClick(&view_, Qt::Key_Tab);
    // The focus may sit on an inner item of a control, so its ancestors are noted as well. QML
    // appends a suffix to the class name of a type: "AppButton_QMLTYPE_7" is cut down to
    // "AppButton".
    for (QQuickItem* item = view_.activeFocusItem(); item; item = item->parentItem())
      reached += QString(item->metaObject()->className()).section("_QML", 0, 0);
  }
  for (const char* kind : {"AppButton", "AppToggle", "AppCheck", "AppInput", "AppTextArea", "AppDropDown",
                           "AppSlider", "AppList"})
    EXPECT_TRUE(reached.contains(kind)) << kind;
}

TEST_F(Drawn, InputAndPartStayInStep) {
  Open("Gallery.qml");
  // With a limit of 4 the fifth letter typed below is dropped, so "hello" is submitted as "hell".
  gallery_.input->SetCharacterLimit(4);
  QString submitted;
  gallery_.input->OnSubmit(&gallery_, [&](const QString& text) { submitted = text; });
  Click("input");
  for (char letter : {'h', 'e', 'l', 'l', 'o'}) QTest::keyClick(&view_, letter);
  QTest::keyClick(&view_, Qt::Key_Return);
  EXPECT_EQ(submitted, "hell");
  // A silent change from C++ must still reach the field on the page.
  gallery_.input->SetTextSilently("x");
  EXPECT_EQ(Item("input")->property("text"), "x");
}

TEST_F(Drawn, DropDownOpensAndChooses) {
  Open("Gallery.qml");
  Click("dropDown");
  EXPECT_TRUE(gallery_.dropDown->Open());
  // Lets the event loop run, so that the opened list is there to take the keys.
  QTest::qWait(50);
  QTest::keyClick(&view_, Qt::Key_Down);
  QTest::keyClick(&view_, Qt::Key_Return);
  // The gallery starts with choice 1, so one step down lands on 2. Return both chooses and closes.
  EXPECT_EQ(gallery_.dropDown->CurIndex(), 2);
  EXPECT_FALSE(gallery_.dropDown->Open());
}

// Walks the visual tree rather than the QObject tree, because items that a view creates needn't be
// QObject children of it. The item itself isn't included.
static QList<QQuickItem*> AllBelow(QQuickItem* item) {
  QList<QQuickItem*> all = item->childItems();
  for (QQuickItem* child : item->childItems()) all += AllBelow(child);
  return all;
}

// A player's name may be anything; Qt's own controls would fetch what it names.
TEST_F(Drawn, MarkupShowsAsTyped) {
  Open("Gallery.qml");
  gallery_.dropDown->SetOpen(true);
  QTest::qWait(50);
  int found = 0;
  // Starts at the window's content item, not at the page's root, so that an open list drawn
  // outside the page is searched too.
  for (const QQuickItem* item : AllBelow(view_.contentItem())) {
    if (!item->inherits("QQuickText")) continue;
    const QVariant drawn = item->property("drawn");  // AppText keeps what it was given in `text`
    const QString text = (drawn.isValid() ? drawn : item->property("text")).toString();
    if (text.contains("<img")) {
      ++found;
      // Any other format could let Qt interpret the tags, and an img tag would make it load the
      // address inside.
      EXPECT_EQ(item->property("textFormat").toInt(), Qt::PlainText) << qPrintable(text);
    }
  }
  EXPECT_GE(found, 3);  // a text, a row of the list, a choice
}

TEST_F(Drawn, TextsFollowTheLanguageAndTheStyle) {
  QQmlComponent component(view_.engine());
  component.setData(
      "import Client.Kit; AppText { rich: true; text: Kit.text('CommonTip_Title_2') + '<color=red>' }", {});
  const std::unique_ptr<QObject> text(component.create());
  ASSERT_TRUE(text) << qPrintable(component.errorString());
  // Reads the property anew at each call, so every check below sees what the bindings made of the
  // latest change.
  const auto shown = [&] { return text->property("drawn").toString(); };
  Msgs::Inst().Fire(eEventType::ChangeLanguageType, MakeArgs(int(Device::ChineseSimplified)));
  EXPECT_TRUE(shown().startsWith("温馨")) << qPrintable(shown());
  Msgs::Inst().Fire(eEventType::ChangeLanguageType, MakeArgs(int(Device::ChineseTraditional)));
  EXPECT_TRUE(shown().startsWith("溫馨")) << qPrintable(shown());
  Theme::Inst().SetDark(true);
  // Taken while the dark style is on. The last check relies on the light style having another red:
  // once it is back, the dark one must be gone from the markup.
  const QString red = Theme::Inst().Color("red").name();
  EXPECT_TRUE(shown().contains(red)) << qPrintable(shown());
  Theme::Inst().SetDark(false);
  EXPECT_FALSE(shown().contains(red));
}

TEST_F(Drawn, AListThatIsTooShortToScrollLoadsMore) {
  Open("Pictures.qml");
  // Declared before the list that is bound to it, so that it is destroyed after it.
  UILoopViewPlus books;
  // Two rows leave nothing to scroll in a list 300 high, so a turn of the wheel can't move the
  // content and loading mustn't depend on such a move.
  books.Init(2, [](int, QVariantMap&) {});
  QQmlComponent component(view_.engine());
  component.setData("import Client.Kit; AppList { width: 300; height: 300; z: 9; delegate: AppRow {} }", {});
  const std::unique_ptr<QObject> list(
      component.createWithInitialProperties({{"part", QVariant::fromValue(&books)}}));
  // Sets only the visual parent, which puts the list into the window; the unique_ptr remains its
  // owner.
  qobject_cast<QQuickItem*>(list.get())->setParentItem(view_.rootObject());
  // Drawing a frame makes the list lay out its rows before any input arrives.
  view_.grabWindow();
  int loads = 0;
  const auto turnWheel = [&] {
    const QPointF at(150, 150);
    // An angle of -120 is one notch of an ordinary wheel, turned downwards.
    QWheelEvent down(at, view_.mapToGlobal(at), {}, {0, -120}, Qt::NoButton, Qt::NoModifier,
                     Qt::NoScrollPhase, false);
    QCoreApplication::sendEvent(&view_, &down);
    FrameLoop::Inst().TickSeconds(0.5);
  };
  // With no action set yet, the same turn must do nothing.
  turnWheel();
  EXPECT_EQ(loads, 0);
  books.SetDragDataAction(200, nullptr, [&] { ++loads; });
  turnWheel();
  EXPECT_EQ(loads, 1);
}

TEST_F(Drawn, ListsAndGridsRefreshGlideAndRest) {
  Open("Pictures.qml");
  for (const QByteArray kind : {"AppList", "AppGrid"}) {
    SCOPED_TRACE(kind.constData());
    UILoopViewPlus books;
    books.Init(100, [](int, QVariantMap&) {});
    int refreshed = 0;
    books.SetDragDataAction(200, [&] { ++refreshed; });
    QQmlComponent component(view_.engine());
    component.setData(
        "import Client.Kit; " + kind + " { width: 300; height: 300; z: 9; delegate: AppRow {} }", {});
    const std::unique_ptr<QObject> list(
        component.createWithInitialProperties({{"part", QVariant::fromValue(&books)}}));
    qobject_cast<QQuickItem*>(list.get())->setParentItem(view_.rootObject());
    view_.grabWindow();

    QTest::mousePress(&view_, Qt::LeftButton, {}, {150, 20});
    // The pointer goes from 20 to 280 in steps of 20 with pauses, because a single jump wouldn't
    // be taken for a drag by hand.
    for (int y = 40; y < 300; y += 20) QTest::mouseMove(&view_, {150, y}, 10);
    // Pulling far enough only arms the refresh; it runs once, after the release and a tick of the
    // frame loop.
    EXPECT_EQ(books.tips->Status(), LoadingTipStatus::WaitRelease);
    QTest::mouseRelease(&view_, Qt::LeftButton, {}, {150, 280});
    FrameLoop::Inst().TickSeconds(0.5);
    EXPECT_EQ(refreshed, 1);
    // The list must have come to rest, or the rest of its movement would mix with the glide tested
    // next.
    ASSERT_TRUE(QTest::qWaitFor([&] { return !list->property("moving").toBool(); }));

    books.MoveContentTo(50);
    // Right after the call the list is still on its way, which tells a glide from a jump; the next
    // line waits for the arrival.
    EXPECT_LT(books.FirstSeen(), 50);
    EXPECT_TRUE(QTest::qWaitFor([&] { return books.FirstSeen() == 50; }));
    // The animator classes are private to Qt, so they are recognised by name. One left running
    // would keep the window redrawing while the list rests.
    const auto isTurning = [](const QObject* object) {
      return object->inherits("QQuickAnimator") && object->property("running").toBool();
    };
    EXPECT_TRUE(std::ranges::none_of(list->findChildren<QObject*>(), isTurning))
        << "a spinner that nobody sees";
  }
}

TEST_F(Drawn, TheEndOfAListIsWholeBehindAVeryTallRow) {
  Open("Pictures.qml");
  UILoopViewPlus lines;
  lines.Init(6, [](int, QVariantMap&) {});
  QQmlComponent component(view_.engine());
  // Leaving spacing aside, rows 0 to 2 end at 210, row 3 at 2510 and row 5 at 2650. The last 300
  // therefore begin at 2350, inside row 3, so that is the first row seen at the end.
  component.setData(
      "import QtQuick; import Client.Kit; AppList { width: 300; height: 300; z: 9; delegate: Item {"
      " required property int index; width: 100; height: index === 3 ? 2300 : 70 } }",
      {});
  const std::unique_ptr<QObject> list(
      component.createWithInitialProperties({{"part", QVariant::fromValue(&lines)}}));
  qobject_cast<QQuickItem*>(list.get())->setParentItem(view_.rootObject());
  view_.grabWindow();
  lines.ScrollToEnd();
  EXPECT_TRUE(QTest::qWaitFor([&] { return lines.FirstSeen() == 3; })) << lines.FirstSeen();
}

// As a hand does it: the pointer moves a little while the button is down.
TEST_F(Drawn, AClickIntoAScrolledListPressesItsRowAndScrollsNothing) {
  Open("Pictures.qml");
  for (const QByteArray kind : {"AppList", "AppGrid"}) {
    SCOPED_TRACE(kind.constData());
    UILoopViewPlus books;
    books.Init(100, [](int, QVariantMap&) {});
    std::vector<int> pressed;
    books.OnPress(&books, [&](int index) { pressed.push_back(index); });
    QQmlComponent component(view_.engine());
    component.setData("import Client.Kit; " + kind +
                          " { id: list; width: 300; height: 300; z: 9; delegate: AppRow {"
                          " required property int index; width: 100; onClicked: list.part.Press(index) } }",
                      {});
    const std::unique_ptr<QObject> list(
        component.createWithInitialProperties({{"part", QVariant::fromValue(&books)}}));
    qobject_cast<QQuickItem*>(list.get())->setParentItem(view_.rootObject());
    view_.grabWindow();
    // Brings row 40 to the top edge, so the click at (50, 20) falls on it in the list and in the
    // grid alike.
    books.ScrollTo(40, true);
    const double place = list->property("contentY").toDouble();
    // If nothing had scrolled, the later comparison of places would prove nothing.
    ASSERT_GT(place, 0);

    QTest::mousePress(&view_, Qt::LeftButton, {}, {50, 20});
    QTest::mouseMove(&view_, {51, 20}, 20);
    QTest::mouseRelease(&view_, Qt::LeftButton, {}, {51, 20}, 20);
    EXPECT_EQ(pressed, std::vector{40});
    // Gives a late glide the time to show itself before the place is compared.
    QTest::qWait(Theme::Inst().slow());
    EXPECT_EQ(list->property("contentY").toDouble(), place);
    QTest::keyClick(&view_, Qt::Key_Down);
    EXPECT_GE(list->property("currentIndex").toInt(), 40) << "the keys go on from what is in sight";
  }
}

TEST_F(Drawn, LongListKeepsOnlyRowsInSight) {
  Open("Gallery.qml");
  gallery_.players->FillOnDemand(10000, [](int index, QVariantMap& row) {
    row = {{"name", QString::number(index)}, {"grade", "1段"}, {"free", false}};
  });
  QQuickItem* list = Item("players");
  const auto* content = list->property("contentItem").value<QQuickItem*>();
  // The middle, the very end and a jump all the way back.
  for (int to : {5000, 9999, 0}) {
    gallery_.players->ScrollTo(to);
    view_.grabWindow();
    EXPECT_LE(gallery_.players->FirstSeen(), to);
    EXPECT_GE(gallery_.players->LastSeen(), to);
    EXPECT_LE(gallery_.players->LastSeen() - gallery_.players->FirstSeen(), 8);
    // The number of items must follow the height of the list, not the 10000 rows: a list 260 high
    // may hold 2 * 260 / 52 + 4 = 14.
    EXPECT_LE(content->childItems().size(), 2 * list->height() / 52 + 4);
  }
  const double at = list->property("contentY").toDouble();
  // Changing one row and adding another must leave the reader's place alone, as a list rebuilt
  // from its start wouldn't.
  gallery_.players->SetValue(3, "name", "x");
  gallery_.players->Add({{"name", "new"}, {"grade", ""}, {"free", true}});
  EXPECT_EQ(list->property("contentY").toDouble(), at);
}

// Needs no checks of its own: Open fails if the window doesn't appear, and TearDown if the page
// raised a QML warning.
TEST_F(Drawn, PicturesPage) {
  Open("Pictures.qml");
}
