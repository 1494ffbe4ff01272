/*
 * Reuses elements instead of making new ones. `elements_` holds the pool's elements in row order,
 * and `free_` queues those waiting for reuse. GetGameObj takes the front of the queue or adds a
 * row, and RecycleGameObj clears an element, queues it and makes it inactive. Its row stays in
 * place, so recycling changes the active count but not the model's rows.
 */
#include "ui/elements/game_object_pool.h"

#include <algorithm>

#include "engine/literals.h"

void PoolElement::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  emit activeChanged();
}

GameObjectPool::GameObjectPool(const QString& templateName, Factory showPre, QObject* parent)
    : QAbstractListModel(parent), templateName_(templateName), showPre_(std::move(showPre)) {}

// An existing pool is returned as it is; the name and factory passed here then have no effect.
GameObjectPool* GameObjectPool::GetAPool(QObject* target, const QString& templateName, Factory showPre) {
  if (auto* pool = target->findChild<GameObjectPool*>({}, Qt::FindDirectChildrenOnly)) return pool;
  return new GameObjectPool(templateName, std::move(showPre), target);
}

PoolElement* GameObjectPool::GetGameObj(bool activeGo) {
  PoolElement* element = nullptr;
  if (!free_.empty()) {
    element = free_.front();
    free_.pop_front();
  } else {
    element = showPre_();
    // The pool becomes the owner, so elements are deleted with it at the latest.
    element->setParent(this);
    element->setObjectName(templateName_ + u"(Clone)"_s);
    connect(element, &PoolElement::activeChanged, this, &GameObjectPool::activeCountChanged);
    const int row = rowCount();
    beginInsertRows({}, row, row);
    elements_.push_back(element);
    endInsertRows();
  }
  element->free_ = false;
  ++element->use_;
  // Without `activeGo` a reused element stays inactive, as recycling left it, until the caller
  // activates it.
  if (activeGo) element->SetActive(true);
  return element;
}

// One that is free already stays as it is: a late call must not queue it twice.
void GameObjectPool::RecycleGameObj(PoolElement* element, const QString& containName) {
  // An empty `containName` is contained in any name and so lets the element through.
  if (!element || element->free_ || !element->objectName().contains(containName)) return;
  element->ClearItemInfo();
  element->free_ = true;
  free_.push_back(element);
  // Comes last because it emits a signal: a handler that recycles the element again finds it
  // marked free and is turned away.
  element->SetActive(false);
}

// Empties the queue and refills it with the matching elements in row order, so that later requests
// follow the rows and not the order in which elements came back.
template <class Test>
void GameObjectPool::RecycleWhere(Test test) {
  free_.clear();
  // Works on a copy, as handlers run by recycling could change the rows.
  const auto elements = elements_;
  for (PoolElement* element : elements) {
    if (!test(element->objectName())) continue;
    // Lifts the mark so that an element that was free already gets past the guard and into the new
    // queue.
    element->free_ = false;
    RecycleGameObj(element);
  }
}

void GameObjectPool::RecycleAllGo(bool checkName) {
  // The name is taken by value because remove() changes it: "Item(Clone)" is compared as "Item".
  RecycleWhere([&](QString name) { return !checkName || name.remove(u"(Clone)"_s) == templateName_; });
}

void GameObjectPool::RecycleAllGoWithName(const QString& name, bool contain) {
  RecycleWhere([&](const QString& own) { return contain ? own.contains(name) : own == name; });
}

void GameObjectPool::DestroyAllGo() {
  beginResetModel();
  free_.clear();
  const auto elements = std::exchange(elements_, {});
  endResetModel();
  // Deletion waits for the event loop, so an element can be destroyed from within its own handler.
  for (auto element = elements.rbegin(); element != elements.rend(); ++element) (*element)->deleteLater();
  emit activeCountChanged();
}

void GameObjectPool::SetAsLast(PoolElement* element) {
  const auto place = std::find(elements_.begin(), elements_.end(), element);
  if (place != elements_.end()) Move(static_cast<int>(place - elements_.begin()), rowCount() - 1);
}

void GameObjectPool::Move(int from, int to) {
  // Qt counts the target before the row is taken out, so moving row 0 to 2 is announced as 3. It
  // refuses rows out of range, and nothing moves then.
  if (from == to || !beginMoveRows({}, from, from, {}, to > from ? to + 1 : to)) return;
  const auto first = elements_.begin() + from, last = elements_.begin() + to;
  // Shifts the rows between by one: from a, b, c, Move(0, 2) makes b, c, a, and Move(2, 0) turns
  // that back.
  from < to ? std::rotate(first, first + 1, last + 1) : std::rotate(last, first, first + 1);
  endMoveRows();
}

int GameObjectPool::ActiveCount() const {
  return static_cast<int>(
      std::count_if(elements_.begin(), elements_.end(), [](auto* e) { return e->IsActive(); }));
}

QVariant GameObjectPool::data(const QModelIndex& index, int role) const {
  if (!checkIndex(index, CheckIndexOption::IndexIsValid) || role != Qt::UserRole) return {};
  return QVariant::fromValue<QObject*>(elements_[index.row()]);
}

QHash<int, QByteArray> GameObjectPool::roleNames() const {
  return {{Qt::UserRole, "element"}};
}
