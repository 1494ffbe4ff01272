/*
 * A list model whose rows are either maps of values or objects that the list owns. Changes funnel
 * into InsertValues, Remove, Move and Set, which send the model signals that views rely on, so
 * code that touches rows_ directly must announce it itself. A row may also be an invalid QVariant,
 * meaning not filled yet; At fills it when it is first read. Fill replaces the whole content but
 * keeps matching rows, so that a view redraws little.
 */
#include "ui/kit/ui_rows.h"

#include <QHash>
#include <QQmlEngine>

#include <algorithm>

static QObject* AsObject(const QVariant& row) {
  return row.value<QObject*>();
}

static QVariant FromObject(QObject* row) {
  return QVariant::fromValue(row);
}

UIRows::UIRows(QObject* parent) : QAbstractListModel(parent) {
  tips->Init([this](int direction) {
    tips->ResetLoadingTipStatus();  // from here on `loading` tells
    direction == LoopViewLoadingTipsCtrl::kRefresh ? PullDown() : ReachEnd();
  });
}

QVariant UIRows::data(const QModelIndex& index, int role) const {
  return role == Qt::UserRole && index.row() >= 0 && index.row() < Count() ? At(index.row()) : QVariant();
}

// The index must be in range; callers check it. What `fill` leaves is stored even if it is an
// empty map, which is a valid QVariant, so a row is asked for once. The action is copied so that
// it survives if fill_ is replaced while it runs.
const QVariant& UIRows::At(int index) const {
  QVariant& row = rows_[index];
  if (!row.isValid()) {
    QVariantMap values;
    if (const auto fill = fill_) fill(index, values);
    row = values;
  }
  return row;
}

void UIRows::FillOnDemand(int count, FillAction fill) {
  count = std::max(count, 0);
  fill_ = std::move(fill);
  // Going from five rows to three blanks rows 0 to 2 and turns 3 and 4 into empty maps, which
  // Remove then takes away. Objects are released here, and Remove finds none left to release
  // again.
  for (int i = 0; i < Count(); ++i) {
    Release(rows_[i]);
    rows_[i] = i < count ? QVariant() : QVariantMap();  // `fill` is never asked for a row that goes
  }
  Remove(count, Count() - count);
  if (!Empty()) Q_EMIT dataChanged(createIndex(0, 0), createIndex(Count() - 1, 0));
  // After the removal Count() is at most `count`, so the difference can't be negative.
  InsertValues(Count(), std::vector<QVariant>(count - Count()));
}

// Deleted later and not at once, because a row may be removed from within its own click handler.
// Maps need nothing.
void UIRows::Release(const QVariant& row) {
  if (QObject* object = AsObject(row)) object->deleteLater();
}

// --- Rows of values ---

void UIRows::InsertValues(int index, std::vector<QVariant> rows) {
  // An empty range would have its last row before its first, which the model's signals don't
  // allow.
  if (rows.empty()) return;
  // An index beyond the end appends, and a negative one puts the rows first.
  index = std::clamp(index, 0, Count());
  beginInsertRows({}, index, index + static_cast<int>(rows.size()) - 1);
  rows_.insert(rows_.begin() + index, std::make_move_iterator(rows.begin()),
               std::make_move_iterator(rows.end()));
  endInsertRows();
  Q_EMIT countChanged();
}

void UIRows::Insert(int index, const QVariantMap& row) {
  InsertValues(index, {QVariant(row)});
}

void UIRows::InsertAll(int index, const std::vector<QVariantMap>& rows) {
  InsertValues(index, std::vector<QVariant>(rows.begin(), rows.end()));
}

void UIRows::Set(int index, const QVariantMap& row) {
  if (index < 0 || index >= Count() || rows_[index] == QVariant(row)) return;
  Release(rows_[index]);
  rows_[index] = row;
  Changed(index);
}

void UIRows::SetValue(int index, const QString& name, const QVariant& value) {
  if (index < 0 || index >= Count()) return;
  // An object announces its own property changes, so the model sends nothing.
  if (QObject* object = ObjectAt(index)) {
    object->setProperty(name.toUtf8().constData(), value);
    return;
  }
  // Changes a copy and hands it to Set, which compares it with the old row and signals only a
  // difference.
  QVariantMap row = Row(index);
  row[name] = value;
  Set(index, row);
}

QVariantMap UIRows::Row(int index) const {
  return index >= 0 && index < Count() ? At(index).toMap() : QVariantMap();
}

QVariant UIRows::Value(int index, const QString& name) const {
  if (const QObject* object = ObjectAt(index)) return object->property(name.toUtf8().constData());
  return Row(index).value(name);
}

// Reads through At, so a search fills rows on demand up to the first match.
int UIRows::IndexOf(const QString& name, const QVariant& value) const {
  for (int i = 0; i < Count(); ++i)
    if (Value(i, name) == value) return i;
  return -1;
}

// --- Rows that are objects ---

QObject* UIRows::ObjectAt(int index) const {
  // Reads rows_ directly, so that asking for an object doesn't fill a row.
  return index >= 0 && index < Count() ? AsObject(rows_[index]) : nullptr;
}

int UIRows::IndexOf(const QObject* row) const {
  const auto found =
      std::find_if(rows_.begin(), rows_.end(), [row](const QVariant& at) { return AsObject(at) == row; });
  return found == rows_.end() ? -1 : static_cast<int>(found - rows_.begin());
}

void UIRows::Insert(int index, QObject* row) {
  if (!row) return;
  // The list becomes the owner in C++ terms, and the next line keeps QML's garbage collector away
  // from the object.
  row->setParent(this);
  QQmlEngine::setObjectOwnership(row, QQmlEngine::CppOwnership);
  InsertValues(index, {FromObject(row)});
}

// --- Whole lists ---

// Turns the list into `wanted` by removing, inserting, moving and replacing single rows.
void UIRows::Sync(const std::vector<QVariant>& wanted, const std::function<QVariant(const QVariant&)>& key) {
  // Takes A B C D to C A X like this: the first pass removes D and B and leaves A C as known; the
  // second moves C to the front, finds A in place and inserts X.
  QSet<QString> stays;
  for (const QVariant& row : wanted) stays.insert(key(row).toString());
  QSet<QString> known;
  // Going backwards, a removal doesn't shift the rows still to be looked at.
  for (int end = Count(); end > 0;) {  // whole runs at once, from the end
    int begin = end;
    while (begin > 0 && !stays.contains(key(At(begin - 1)).toString())) --begin;
    if (begin < end)
      Remove(begin, end - begin);
    else
      known.insert(key(At(--begin)).toString());
    end = begin;
  }
  const int target = static_cast<int>(wanted.size());
  for (int i = 0; i < target; ++i) {
    const QString id = key(wanted[i]).toString();
    if (!known.contains(id)) {
      // Neighbouring new rows go in with one signal. The loop's own ++i then lands on `end`.
      int end = i + 1;
      while (end < target && !known.contains(key(wanted[end]).toString())) ++end;
      InsertValues(i, {wanted.begin() + i, wanted.begin() + end});
      i = end - 1;
      continue;
    }
    // Rows before i are already settled, so the search starts at i.
    int from = i;
    while (from < Count() && key(At(from)).toString() != id) ++from;
    if (from == Count()) {  // the same key twice
      InsertValues(i, {wanted[i]});
      continue;
    }
    if (from != i) Move(from, i);
    // The same key with other content: the row is replaced where it stands.
    if (rows_[i] != wanted[i]) {
      rows_[i] = wanted[i];
      Changed(i);
    }
  }
  // Rows can be left over when the old list held one key more often than the new one does.
  if (Count() > target) Remove(target, Count() - target);
}

void UIRows::Fill(const std::vector<QVariantMap>& rows) {
  // Dropped first, so the old source isn't asked for rows while the new ones come in.
  fill_ = nullptr;
  if (!key_.isEmpty() && !rows_.empty())
    return Sync({rows.begin(), rows.end()}, [this](const QVariant& row) { return row.toMap().value(key_); });
  // Without a key, rows are matched by position: from five rows to three, three are compared and
  // set, and two removed.
  const int both = std::min(Count(), static_cast<int>(rows.size()));
  for (int i = 0; i < both; ++i) Set(i, rows[i]);
  if (Count() > both) Remove(both, Count() - both);
  InsertAll(both, {rows.begin() + both, rows.end()});
}

void UIRows::Fill(const std::vector<QObject*>& rows) {
  std::vector<QVariant> wanted;
  for (QObject* row : rows) {
    if (!row) continue;
    row->setParent(this);
    QQmlEngine::setObjectOwnership(row, QQmlEngine::CppOwnership);
    wanted.push_back(FromObject(row));
  }
  // The address serves as the key, so an object in both the old and new lists keeps its row and
  // state, and those no longer wanted are released by Remove.
  Sync(wanted, [](const QVariant& row) { return QVariant(reinterpret_cast<qulonglong>(AsObject(row))); });
}

void UIRows::Remove(int index, int count) {
  if (index < 0 || count <= 0 || index >= Count()) return;
  // With five rows, removing ten from index 3 removes two.
  count = std::min(count, Count() - index);
  beginRemoveRows({}, index, index + count - 1);
  for (int i = index; i < index + count; ++i) Release(rows_[i]);
  rows_.erase(rows_.begin() + index, rows_.begin() + index + count);
  endRemoveRows();
  Q_EMIT countChanged();
}

void UIRows::Move(int from, int to) {
  if (from == to || from < 0 || to < 0 || from >= Count() || to >= Count()) return;
  // Qt wants the row before which the moved one lands, counted before the move. Taking row 0 to 2
  // in A B C D therefore passes 3 and gives B C A D.
  beginMoveRows({}, from, from, {}, to > from ? to + 1 : to);
  const auto begin = rows_.begin();
  if (from < to)
    std::rotate(begin + from, begin + from + 1, begin + to + 1);
  else
    std::rotate(begin + to, begin + from, begin + from + 1);
  endMoveRows();
}

void UIRows::Press(int index, const QString& what) {
  if (index < 0 || index >= Count()) return;
  // Lives until the directly connected listeners have returned, so all they do counts as the
  // person's act.
  const PersonsAct act;
  Q_EMIT pressed(index, what);
}
