/*
 * Checks the row list and the loop view built on it by comparing plain ids: RowsOf turns ids into
 * rows and Ids reads them back. Mirror keeps its own copy of the ids and changes it only when a
 * row signal says so, which shows whether the signals alone keep a view right. The loop view test
 * that waits for data moves time on by hand through FrameLoop.
 */
#include "ui/kit/ui_rows.h"

#include <gtest/gtest.h>

#include <QCoreApplication>

#include <random>

#include "engine/frame_loop.h"
#include "engine/singleton.h"
#include "ui/kit/legacy/loop_list_helper.h"
#include "ui/kit/lists/ui_loop_view_plus.h"

static std::vector<QVariantMap> RowsOf(const std::vector<int>& ids, int version = 0) {
  std::vector<QVariantMap> rows;
  for (int id : ids) rows.push_back({{"id", id}, {"version", version}});
  return rows;
}

static std::vector<int> Ids(const UIRows& rows) {
  std::vector<int> ids;
  for (int i = 0; i < rows.Count(); ++i) ids.push_back(rows.Value(i, "id").toInt());
  return ids;
}

// A list view that only believes the row signals.
class Mirror : public QObject {
 public:
  explicit Mirror(UIRows* rows) : ids(Ids(*rows)) {
    connect(rows, &UIRows::modelReset, this, [this] { ++resets; });
    connect(rows, &UIRows::rowsInserted, this, [=, this](const QModelIndex&, int first, int last) {
      // Going upwards puts each id straight at its final place. The values are read from the list,
      // so the new rows must be in it before the signal goes out.
      for (int i = first; i <= last; ++i) ids.insert(ids.begin() + i, rows->Value(i, "id").toInt());
    });
    connect(rows, &UIRows::rowsRemoved, this, [this](const QModelIndex&, int first, int last) {
      ids.erase(ids.begin() + first, ids.begin() + last + 1);
    });
    connect(rows, &UIRows::rowsMoved, this,
            [this](const QModelIndex&, int from, int, const QModelIndex&, int to) {
              const int id = ids[from];
              ids.erase(ids.begin() + from);
              // Qt counts `to` before the row is taken out. Moving row 0 of {a, b, c, d} with `to`
              // 3 puts it back at 2, which gives {b, c, a, d}.
              ids.insert(ids.begin() + (to > from ? to - 1 : to), id);
            });
  }
  std::vector<int> ids;
  int resets = 0;
};

TEST(UIRows, FillTellsTheViewOnlyWhatChanged) {
  std::mt19937 random(5);
  UIRows rows;
  rows.SetKey("id");
  Mirror mirror(&rows);
  for (int round = 0; round < 300; ++round) {
    std::vector<int> ids(12);
    std::iota(ids.begin(), ids.end(), 0);
    std::shuffle(ids.begin(), ids.end(), random);
    // Cut after the shuffle, to between 0 and 12 ids, so that the members can change as well as
    // their order.
    ids.resize(random() % 13);
    rows.Fill(RowsOf(ids, round));
    ASSERT_EQ(Ids(rows), ids);
    ASSERT_EQ(mirror.ids, ids) << "round " << round;
    // Rows kept by their key must still take the new values.
    for (int i = 0; i < rows.Count(); ++i) ASSERT_EQ(rows.Value(i, "version"), round);
  }
  EXPECT_EQ(mirror.resets, 0);
}

TEST(UIRows, EqualKeysLoseNoRow) {
  UIRows rows;
  rows.SetKey("id");
  rows.Fill(RowsOf({1, 2}));
  // The second 1 and the second 2 meet a key that is already taken and must become rows of their
  // own.
  rows.Fill(RowsOf({1, 1, 2, 2, 3}));
  EXPECT_EQ(Ids(rows), (std::vector{1, 1, 2, 2, 3}));
}

TEST(UIRows, ObjectsThatStayAreKeptTheOthersDeleted) {
  UIRows rows;
  auto* first = new QObject;
  QPointer<QObject> second = new QObject;
  rows.Fill(std::vector<QObject*>{first, second});
  rows.Fill(std::vector<QObject*>{new QObject, first});
  // Deferred deletes wait for an event loop and none runs here, so they are delivered by hand; the
  // QPointer then reads null.
  QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
  EXPECT_EQ(rows.ObjectAt(1), first);
  EXPECT_FALSE(second);
}

TEST(UIRows, OnDemandRowsAreFilledWhenSeen) {
  UIRows rows;
  int filled = 0;
  rows.FillOnDemand(10000, [&](int index, QVariantMap& row) { ++filled, row["id"] = index; });
  EXPECT_EQ(filled, 0);
  EXPECT_EQ(rows.Value(7000, "id"), 7000);
  rows.Value(7000, "id");
  EXPECT_EQ(filled, 1);
}

TEST(UIRows, OutOfRangeDoesNothing) {
  UIRows rows;
  rows.Add({{"id", 1}});
  rows.Remove(5);
  rows.Remove(-1);
  rows.Move(0, 3);
  rows.Set(2, {});
  rows.SetValue(-1, "id", 2);
  // A count past the end is cut to the rows there are.
  rows.Remove(0, 9);
  EXPECT_EQ(rows.Count(), 0);
  EXPECT_EQ(rows.Value(0, "id"), QVariant());
}

TEST(LoopView, LoadsMoreOnceAndStaysWhereItIs) {
  UILoopViewPlus list;
  const auto fill = [](int index, QVariantMap& row) { row["id"] = index; };
  EXPECT_EQ(list.GetCurFirstItemIndex(), -1);
  list.Init(20, fill);
  int scrolls = 0, asked = 0;
  QObject::connect(&list, &UIRows::scrollRequested, [&] { ++scrolls; });
  list.SetDragDataAction(0, nullptr, [&] { ++asked, list.AddItems(20); });
  list.ReachEnd();
  // Loading is set by now, and ReachEnd stays silent while it is, so the data are asked for once.
  list.ReachEnd();
  EXPECT_TRUE(list.Loading());
  FrameLoop::Inst().TickSeconds(0.15);
  EXPECT_EQ(asked, 0);  // never sooner than 200 ms
  FrameLoop::Inst().TickSeconds(0.1);
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(list.Count(), 40);
  EXPECT_EQ(list.Value(39, "id"), 39);
  EXPECT_EQ(scrolls, 0);
  list.AddItems(-100);
  EXPECT_EQ(list.Count(), 0);
  Services::DropAll();
}

TEST(LoopView, RedrawnInPlaceItShowsTheNewData) {
  UILoopViewPlus list;
  std::vector<int> data;
  const auto fill = [&](int index, QVariantMap& row) {
    row = LoopListHelper::OnGetItemByIndex(index, data, {}, [](QVariantMap& row, int id) { row["id"] = id; });
  };
  for (const std::vector<int>& ids : {std::vector{1, 2, 3}, {1, 3}, {9, 1, 3}}) {
    data = ids;
    // In the second round a row left over from the first would show 2 at index 1, where the data
    // now hold 3.
    list.Init(static_cast<int>(data.size()), fill, true);
    EXPECT_EQ(Ids(list), ids);
  }
  list.AddItems(1);
  EXPECT_EQ(list.Row(3), QVariantMap()) << "the data have no such element";
}
