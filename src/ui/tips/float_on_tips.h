/*
 * Declares the floating tip and the object that hands tips out. QML draws the items of the pool
 * and refreshes their text, style and place on one shared signal, while masked sums up the active
 * items' backMask.
 */
#pragma once

#include <QtQml/qqmlregistration.h>
#include <QObject>

#include "engine/args.h"
#include "ui/elements/game_object_pool.h"

// One floating tip: a short notice above everything.
class FloatOnTipItem : public PoolElement {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by FloatOnTips")
  Q_PROPERTY(QString text READ Text NOTIFY changed)
  Q_PROPERTY(int backStyle READ BackStyle NOTIFY changed)  // of FloatOnTips
  Q_PROPERTY(int posType READ PosType NOTIFY changed)

 public:
  using PoolElement::PoolElement;

  void Init(int style, const QString& content, int posType, double showSec, bool showTimeAtText,
            const QString& closeEvent);
  void RefreshTimerText();
  void ClearItemInfo() override;

  QString Text() const { return text_; }
  int BackStyle() const { return style_; }
  int PosType() const { return posType_; }

  bool backMask = false;  // nothing below the tips takes input while it shows

 signals:
  void changed();

 private:
  void OnCloseEvent(const Args&);

  // The countdown builds text_ from originContent_ at each tick, so that the numbers don't pile
  // up.
  QString text_, originContent_, autoCloseEvent_;
  // Seconds left, counted down only for a tip that shows its time.
  double time_ = 0;
  // The place 1 is Centre in FloatOnTips::Position.
  int style_ = 0, posType_ = 1;
};

// The floating tips of the window; reached through UIManager::ShowFloatOnTip.
class FloatOnTips : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("belongs to UIManager")
  Q_PROPERTY(GameObjectPool* itemPool READ ItemPool CONSTANT)
  Q_PROPERTY(bool masked READ IsMasked NOTIFY maskedChanged)

 public:
  enum class BackStyle { Gray, Green, BlackHalfTrans };
  Q_ENUM(BackStyle)
  enum Position { Bottom, Centre, Top };
  Q_ENUM(Position)

  explicit FloatOnTips(QObject* parent = nullptr);

  // A showSec of 0 sets no timer, and the tip stays until its close event or HideAllTips. The
  // returned item belongs to the pool and may show another tip later, so a caller shouldn't hold
  // on to it.
  FloatOnTipItem* ShowATip(BackStyle style = BackStyle::Green, const QString& content = {},
                           int posType = Centre, double showSec = 0, bool showTimeAtText = false,
                           const QString& closeEvent = {}, bool backMask = false);
  void HideAllTips();
  void ShowTextTimer() {}
  GameObjectPool* ItemPool() const { return itemPool_; }
  bool IsMasked() const;

 signals:
  void maskedChanged();

 private:
  void DelayHide(double seconds, FloatOnTipItem* item);

  GameObjectPool* itemPool_;
};
