#pragma once

#include <QAbstractListModel>
#include <QPointF>
#include <QVariantMap>

#include <algorithm>
#include <functional>
#include <vector>

#include "ui/kit/lists/loop_view_loading_tips_ctrl.h"
#include "ui/kit/ui_part.h"

// The rows of a list. A row is a map of named values, or an object of a row class of the view's own (with
// UI_VALUE and UI_PART), which the list then owns. The template reads both as `row`:
//   AppList {
//     part: view.players
//     delegate: AppRow { required property var row; required property int index
//                        AppText { text: row.name }
//                        onClicked: view.players.Press(index, "open") }
//   }
// Changes go out as row changes, so the list stays where it is scrolled to.
class UIRows : public QAbstractListModel {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int count READ Count NOTIFY countChanged)
  UI_VALUE(bool, visible, Visible, true)
  UI_VALUE(QString, emptyText, EmptyText, {})  // shown in place of rows when there are none
  UI_VALUE(bool, loading, Loading, false)      // more rows are on their way
  UI_VALUE(bool, followEnd, FollowEnd, false)  // new rows at the end stay in sight while the end is (chat)
  UI_PART(LoopViewLoadingTipsCtrl, tips)       // how far it is pulled past an end

 public:
  explicit UIRows(QObject* parent = nullptr);

  int Count() const { return static_cast<int>(rows_.size()); }
  bool Empty() const { return rows_.empty(); }

  // Makes the list hold exactly these rows. With a key, rows that stay are recognised by its value and keep
  // their place; without one, by their position.
  void Fill(const std::vector<QVariantMap>& rows);
  void SetKey(const QString& key) { key_ = key; }

  void Add(const QVariantMap& row) { Insert(Count(), row); }
  void Insert(int index, const QVariantMap& row);
  void Append(const std::vector<QVariantMap>& rows) { InsertAll(Count(), rows); }
  void InsertAll(int index, const std::vector<QVariantMap>& rows);
  void Set(int index, const QVariantMap& row);                           // replaces the row
  void SetValue(int index, const QString& name, const QVariant& value);  // changes one value
  QVariantMap Row(int index) const;                                      // empty when there is none
  Q_INVOKABLE QVariant Value(int index, const QString& name) const;
  int IndexOf(const QString& name, const QVariant& value) const;  // -1 when there is none

  // Rows whose values are worked out when they are first seen, by `fill`. For long lists. Every call forgets
  // the rows filled so far; the list stays where it is scrolled to.
  using FillAction = std::function<void(int index, QVariantMap& row)>;
  void FillOnDemand(int count, FillAction fill);

  // Rows that are objects. The list becomes their parent and deletes them later.
  void Add(QObject* row) { Insert(Count(), row); }
  void Insert(int index, QObject* row);
  void Fill(const std::vector<QObject*>& rows);  // objects that stay are kept, the others deleted
  template <class T>
  T* Object(int index) const {
    return qobject_cast<T*>(ObjectAt(index));
  }
  QObject* ObjectAt(int index) const;
  int IndexOf(const QObject* row) const;

  void Remove(int index, int count = 1);
  void Move(int from, int to);
  void Clear() { Remove(0, Count()); }

  // Brings a row into sight, at the top when `atTop`; -1 is the last row. With seconds it glides there.
  void ScrollTo(int index, bool atTop = false, double seconds = 0) {
    Q_EMIT scrollRequested(index, atTop, seconds);
  }
  void ScrollToEnd() { ScrollTo(-1); }

  // The rows in sight; all of them while no list draws them.
  int FirstSeen() { return Seen().first; }
  int LastSeen() { return Seen().second; }
  Q_INVOKABLE void SetSeen(int first, int last) { seen_ = {first, last}; }  // the answer to seenAsked

  // What a person does to a row, named by the template: "open", "follow" … `OnPress` hears it with the index.
  Q_INVOKABLE void Press(int index, const QString& what = {});
  UI_HEAR(OnPress, pressed)

  // The person scrolled to the last row, or pulled the list down at its top.
  Q_INVOKABLE void ReachEnd() {
    if (!Loading()) Q_EMIT endReached();
  }
  Q_INVOKABLE void PullDown() {
    if (!Loading()) Q_EMIT pulledDown();
  }
  UI_HEAR(OnEndReached, endReached)
  UI_HEAR(OnPullDown, pulledDown)

  int rowCount(const QModelIndex& parent = {}) const override { return parent.isValid() ? 0 : Count(); }
  QVariant data(const QModelIndex& index, int role) const override;
  QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "row"}}; }

 Q_SIGNALS:
  void countChanged();
  void pressed(int index, const QString& what);
  void scrollRequested(int index, bool atTop, double seconds);
  void moveRequested(const QPointF& position, double seconds);
  void seenAsked();
  void endReached();
  void pulledDown();

 private:
  std::pair<int, int> Seen() {
    seen_ = {0, Count() - 1};
    Q_EMIT seenAsked();
    return seen_;
  }
  const QVariant& At(int index) const;
  static void Release(const QVariant& row);
  void InsertValues(int index, std::vector<QVariant> rows);
  void Sync(const std::vector<QVariant>& rows, const std::function<QVariant(const QVariant&)>& key);
  void Changed(int index) { Q_EMIT dataChanged(createIndex(index, 0), createIndex(index, 0)); }

  mutable std::vector<QVariant> rows_;  // an invalid one is filled when it is asked for
  FillAction fill_;
  std::pair<int, int> seen_;
  QString key_;
};
