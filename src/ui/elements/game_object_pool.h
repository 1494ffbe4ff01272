#pragma once

#include <QtQml/qqmlregistration.h>
#include <QAbstractListModel>

#include <deque>
#include <functional>
#include <vector>

// What holds state for one use; the pool clears it when the element comes back.
struct IClearItemInfo {
  virtual ~IClearItemInfo() = default;
  virtual void ClearItemInfo() = 0;
};

// An element of a GameObjectPool: drawn while it is active. Its objectName is the template's name and
// "(Clone)".
class PoolElement : public QObject, public IClearItemInfo {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its pool")
  Q_PROPERTY(bool active READ IsActive WRITE SetActive NOTIFY activeChanged)

 public:
  using QObject::QObject;
  bool IsActive() const { return active_; }
  void SetActive(bool active);
  void ClearItemInfo() override {}
  // Counts up each time it is handed out: a late call can tell whose turn it is.
  int Use() const { return use_; }

 signals:
  void activeChanged();

 private:
  friend class GameObjectPool;
  bool active_ = false, free_ = false;
  int use_ = 0;
};

// Hands out elements and takes them back for reuse. As a model (role `element`) it has all its elements in
// order, so that a Repeater draws the active ones.
class GameObjectPool : public QAbstractListModel {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its owner")
  Q_PROPERTY(int activeCount READ ActiveCount NOTIFY activeCountChanged)

 public:
  using Factory = std::function<PoolElement*()>;
  GameObjectPool(const QString& templateName, Factory showPre, QObject* parent = nullptr);

  PoolElement* GetGameObj(bool activeGo = false);
  template <class T>
  T* Get() {
    return qobject_cast<T*>(GetGameObj(true));
  }
  void RecycleGameObj(PoolElement* element, const QString& containName = {});
  void RecycleAllGo(bool checkName = true);
  void RecycleAllGoWithName(const QString& name, bool contain = true);
  void DestroyAllGo();
  // The pool of `target`, made with `showPre` when it has none.
  static GameObjectPool* GetAPool(QObject* target, const QString& templateName, Factory showPre);

  void SetAsLast(PoolElement* element);
  void Move(int from, int to);
  const std::vector<PoolElement*>& Elements() const { return elements_; }
  int ActiveCount() const;

  int rowCount(const QModelIndex& = {}) const override { return static_cast<int>(elements_.size()); }
  QVariant data(const QModelIndex& index, int role) const override;
  QHash<int, QByteArray> roleNames() const override;

 signals:
  void activeCountChanged();

 private:
  template <class Test>
  void RecycleWhere(Test test);

  QString templateName_;
  Factory showPre_;
  std::vector<PoolElement*> elements_;
  std::deque<PoolElement*> free_;
};
