#pragma once

#include <QPointer>
#include <QQuickItem>

#include <vector>

#include "board/model/board_types.h"
#include "ui/kit/controls.h"

// Something shown above a point of the board: a ghost stone, the ban mark, the finger …
class BoardMarker : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(int, column, Column, 0)
  UI_VALUE(int, row, Row, 0)
  UI_VALUE(bool, black, Black, true)

 public:
  explicit BoardMarker(QObject* parent = nullptr) : UIPart(parent) { Hide(); }
  void ShowAt(int x, int y) { SetColumn(x), SetRow(y), Show(); }
  void ShowAt(int x, int y, StoneColor color) { SetBlack(color == StoneColor::SC_BLACK), ShowAt(x, y); }
  QPoint Point() const { return {Column(), Row()}; }
};

// Hides some parts of a screen while something else is shown in their place.
class ShowOtherStateChange {
 public:
  void Init(const std::vector<UIPart*>& list);
  void ChangeInfluenceGoState(bool show);
  void RecoverInitState();  // as the parts were at Init
  void SetEnabled(bool enabled) { enabled_ = enabled; }
  void OnShown(bool shown) {
    if (enabled_) ChangeInfluenceGoState(!shown);
  }

 private:
  struct Influenced {
    QPointer<UIPart> part;
    bool wasVisible;
  };
  std::vector<Influenced> influenceGoList_;
  bool enabled_ = true;
};

// The panel that confirms a stone from below the board: a button, and four arrows to move the stone.
class BottomConfirm : public UIPart {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnConfirm)
  UI_PART(UIButton, btnLeft)
  UI_PART(UIButton, btnRight)
  UI_PART(UIButton, btnUp)
  UI_PART(UIButton, btnDown)
  Q_PROPERTY(QQuickItem* item MEMBER item)

 public:
  explicit BottomConfirm(QObject* parent = nullptr);
  QPointer<QQuickItem> item;  // what the template draws it with
  ShowOtherStateChange others;
};
