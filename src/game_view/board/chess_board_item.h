#pragma once

#include <QPointer>
#include <QQuickPaintedItem>

#include "game_view/board/board_painter.h"
#include "game_view/board/chess_board_base.h"

// Draws a ChessBoardBase and hands it the pointer, the wheel and the arrow keys. The board's panel takes its
// part in a screen only when it can be seen, so one without a view lives as long as its item.
class ChessBoardItem : public QQuickPaintedItem {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(ChessBoardBase* part READ Part WRITE SetPart NOTIFY partChanged)

 public:
  explicit ChessBoardItem(QQuickItem* parent = nullptr);
  ChessBoardBase* Part() const { return board_; }
  void SetPart(ChessBoardBase* board);
  void paint(QPainter* painter) override;

 signals:
  void partChanged();

 protected:
  void geometryChange(const QRectF& now, const QRectF& old) override;
  void itemChange(ItemChange change, const ItemChangeData& data) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override;
  void mouseUngrabEvent() override;
  void hoverEnterEvent(QHoverEvent* event) override;
  void hoverMoveEvent(QHoverEvent* event) override;
  void hoverLeaveEvent(QHoverEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  void keyPressEvent(QKeyEvent* event) override;
  bool eventFilter(QObject* object, QEvent* event) override;

 private:
  void TellArea();
  bool BringsToFront() const;

  QPointer<ChessBoardBase> board_;
  QPointer<QQuickWindow> window_;
  BoardPainter painter_;
  bool pressed_ = false;
  double inFrontSince_ = -1000, deafUntil_ = -1000;
};
