/*
 * Tests the small interface elements without a window. The pool tests follow which element is
 * handed out next and whether row moves are announced correctly; the others check the red point's
 * text, and the quick menu's placement and entries.
 */
#include <gmock/gmock.h>

#include <QAbstractItemModelTester>

#include "engine/singleton.h"
#include "ui/elements/game_object_pool.h"
#include "ui/elements/quick_menu.h"
#include "ui/elements/red_point.h"

using testing::ElementsAre;

TEST(GameObjectPool, HandsOutFreeElementsInOrder) {
  GameObjectPool pool("Item", [] { return new PoolElement; });
  auto *a = pool.GetGameObj(true), *b = pool.GetGameObj(true), *c = pool.GetGameObj(true);
  EXPECT_EQ(a->objectName(), "Item(Clone)");
  b->setObjectName("Other");
  // "Item(Clone)" doesn't contain "Tab", so this call changes nothing.
  pool.RecycleGameObj(a, "Tab");
  EXPECT_TRUE(a->IsActive());
  pool.RecycleGameObj(a);
  pool.RecycleGameObj(a);  // a late second call
  EXPECT_EQ(pool.GetGameObj(true), a);
  EXPECT_EQ(pool.rowCount(), 3);
  // Rebuilds the queue from the elements that still carry the template's name. That leaves a and c
  // in row order, so the third request below has to make a new element.
  pool.RecycleAllGo();
  EXPECT_EQ(pool.ActiveCount(), 1) << "one was renamed";
  EXPECT_EQ(pool.GetGameObj(), a);
  EXPECT_EQ(pool.GetGameObj(), c);
  EXPECT_NE(pool.GetGameObj(), b);
}

TEST(GameObjectPool, MovesItsRows) {
  GameObjectPool pool("Item", [] { return new PoolElement; });
  // Watches the model's signals and aborts when rows change without matching announcements.
  QAbstractItemModelTester tester(&pool, QAbstractItemModelTester::FailureReportingMode::Fatal);
  auto *a = pool.GetGameObj(), *b = pool.GetGameObj(), *c = pool.GetGameObj();
  pool.SetAsLast(a);
  EXPECT_THAT(pool.Elements(), ElementsAre(b, c, a));
  pool.Move(2, 0);
  EXPECT_THAT(pool.Elements(), ElementsAre(a, b, c));
  pool.DestroyAllGo();
  EXPECT_EQ(pool.rowCount(), 0);
}

TEST(RedPoint, ShowsItsCount) {
  RedPoint point;
  // Above 99 the text is capped, and zero shows no number.
  const std::pair<int, const char*> cases[] = {{100, "99+"}, {99, "99"}, {0, ""}};
  for (const auto& [count, text] : cases) {
    point.SetRedPoint(true, count);
    EXPECT_EQ(point.Text(), text);
  }
  point.SetRedPoint(true, "abc");
  EXPECT_EQ(point.Text(), "");
  // The count is kept even though the point is hidden.
  point.SetRedPoint(false, 5);
  EXPECT_FALSE(point.Visible());
  EXPECT_EQ(point.Num(), 5);
}

TEST(QuickMenu, StaysInsideItsBounds) {
  const QSizeF menu(100, 60), bounds(400, 300);
  // Half the menu is 50 by 30, so its centre may lie from 50 to 350 across and from 30 to 270
  // down.
  EXPECT_EQ(QuickMenu::KeepInside({390, 150}, menu, bounds), QPointF(350, 150));
  EXPECT_EQ(QuickMenu::KeepInside({10, 299}, menu, bounds), QPointF(50, 270));
  EXPECT_EQ(QuickMenu::KeepInside({200, 150}, {500, 60}, bounds), QPointF(250, 150))
      << "too wide: its start shows";
}

TEST(QuickMenu, ReplacesItsEntries) {
  QuickMenu menu;
  QStringList done;
  // The offset's y is subtracted: 10 - (-50) gives 60, while x adds up to 120.
  menu.InitMenuItem({{"a", {}}, {"b", [&] { done << "b"; }}}, {10, 10}, {110, -50});
  EXPECT_EQ(menu.Centre(), QPointF(120, 60));
  // An entry without an action only closes the menu. Pressing the next one works regardless, since
  // a press doesn't ask whether the menu is visible.
  menu.Items()->Press(0);
  menu.Items()->Press(1);
  EXPECT_THAT(done, ElementsAre("b"));
  EXPECT_FALSE(menu.Visible()) << "a choice closes it";
  menu.InitMenuItem({}, {});
  EXPECT_TRUE(menu.Items()->Empty());
  EXPECT_FALSE(menu.Visible()) << "nothing to show";
}
