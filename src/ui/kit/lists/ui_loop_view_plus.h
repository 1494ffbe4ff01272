#pragma once

#include "ui/kit/ui_rows.h"

// A long list or grid whose rows are worked out when they come into sight, and which loads more when it is
// scrolled past an end. AppList draws it, or AppGrid with `numPerColOrRow` columns.
//   list->Init(books.size(), [this](int index, QVariantMap& row) { row["name"] = books[index].name; });
//   list->SetDragDataAction(800, nullptr, [this] { AskForMore(); });   // past its lower end
//   list->AddItems(20);                                               // when they have come
class UILoopViewPlus : public UIRows {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(int, numPerColOrRow, NumPerColOrRow, 1)
  UI_VALUE(bool, refreshes, Refreshes, false)  // past its upper end
  UI_VALUE(bool, loadsMore, LoadsMore, false)  // past its lower end

 public:
  explicit UILoopViewPlus(QObject* parent = nullptr);
  using Action = std::function<void()>;

  // Every row is filled anew. `addData`: it stays where it is scrolled to.
  void Init(int totalCount, FillAction fill, bool addData = false);
  void AddItems(int addCount, FillAction fill = nullptr);
  void SetTotalCount(int newCount);
  // The actions run `dragTime` milliseconds (at least 200) after the list was pulled past its upper (maxDrag)
  // or lower end (minDrag); until then the list shows that it is loading.
  void SetDragDataAction(int dragTime = 800, Action maxDrag = nullptr, Action minDrag = nullptr);
  void ResetArrCount(int newArr);  // back to the top

  // Glides there in `time` seconds; with 0 it is there at once.
  void MoveContentTo(int index, double time = 0.3);
  void MoveContentTo(const QPointF& position, double time = 0.3) { Q_EMIT moveRequested(position, time); }
  void MoveContentToArr(int line, double time = 0.3) { MoveContentTo(line * NumPerColOrRow(), time); }
  int GetCurFirstItemIndex() { return Empty() ? -1 : FirstSeen(); }
  int GetCurLastItemIndex() { return Empty() ? -1 : LastSeen(); }

 private:
  void Drag(const Action& action);

  FillAction fill_;
  Action maxDrag_, minDrag_;
  int dragTime_ = 500;
};
