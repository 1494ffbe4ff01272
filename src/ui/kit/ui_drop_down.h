#pragma once

#include <functional>
#include <vector>

#include "engine/args.h"
#include "ui/kit/ui_part.h"
#include "ui/kit/ui_rows.h"

// One choice of a drop-down list. A click runs `action`, then makes it the current choice, then fires the
// event `mes_Name` with `args`.
class UIDropDownItem : public QObject {
  Q_OBJECT
  QML_ANONYMOUS
  UI_VALUE(QString, des, Des, {})
  UI_VALUE(QString, sprite, Sprite, {})

 public:
  struct DropDownItemData {
    QString des = {};
    QString sprite = {};
    std::function<void()> action = {};
    QString mes_Name = {};
    Args args = {};
    std::function<void(int)> intAction0 = {};
    int intArg0 = 0;

    QString ToString() const { return des + "::" + (sprite.isEmpty() ? "True" : "False"); }
  };

  using QObject::QObject;
  void Init(const DropDownItemData& data);
  void ClearItemInfo() { itemData = {}; }
  Q_INVOKABLE void OnItemClick();

  DropDownItemData itemData;
};

// A drop-down list. Plain screens use SetOptions and OnChange; those whose choices carry their own actions or
// events use SetItems.
class UIDropDown : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int curIndex READ CurIndex NOTIFY currentChanged)
  Q_PROPERTY(UIRows* items READ Items CONSTANT)
  UI_VALUE(bool, open, Open, false)

 public:
  using ItemData = UIDropDownItem::DropDownItemData;
  explicit UIDropDown(QObject* parent = nullptr) : UIPart(parent) {}

  void SetOptions(const QStringList& texts, int cur = 0);
  void SetValue(int index);  // reports when it changes
  void SetValueSilently(int index);
  Q_INVOKABLE void Select(int index);  // as a person does
  UI_HEAR(OnChange, valueChanged)

  int CurIndex() const { return curIndex_; }
  QString GetCurContent() const { return Text(); }
  void SetItems(const std::vector<ItemData>& datas, int cur = 0);
  void SetItems(const QStringList& desList, const QString& mesName, const QStringList& mesArgs);
  void AddItem(const QString& des, const QString& mesName, const Args& args, bool autoChange = false);
  void SetCurItemShow(int index);
  void ClickItem(int index);
  void Clear();
  void EnableDropDown() { SetInteractable(true); }
  void DisableDropDown() { SetInteractable(false), SetOpen(false); }
  UIRows* Items() const { return items_; }

 Q_SIGNALS:
  void currentChanged();         // for the template
  void valueChanged(int index);  // for listeners

 private:
  void AddRow(const ItemData& data);
  int curIndex_ = 0;
  UIRows* const items_ = new UIRows(this);
};
