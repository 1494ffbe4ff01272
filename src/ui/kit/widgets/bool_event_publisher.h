#pragma once

#include <QQuickItem>

#include "foundation/msgs.h"
#include "ui/kit/ui_part.h"

// Tells the event bus when the item that it is put into is shown (true) and hidden (false).
class BoolEventPublisher : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(QString, mainEvent, MainEvent, {})
  UI_VALUE(QString, subEvent, SubEvent, {})

 public:
  using QQuickItem::QQuickItem;
  void TrueEvent() { Fire(true); }
  void FalseEvent() { Fire(false); }

 protected:
  void itemChange(ItemChange change, const ItemChangeData& data) override {
    QQuickItem::itemChange(change, data);
    if (change == ItemVisibleHasChanged) Fire(data.boolValue);
  }
  void componentComplete() override {
    QQuickItem::componentComplete();
    if (isVisible()) TrueEvent();
  }

 private:
  void Fire(bool shown) {
    if (!MainEvent().isEmpty()) Msgs::Inst().Fire(MainEvent() + SubEvent(), {shown});
  }
};
