#pragma once

#include <QPointF>
#include <QSizeF>

#include "problems/stages/lad_passthrough_data.h"
#include "ui/kit/controls.h"

// One stage on the map; pressed, it asks what there is to know about the stage.
class LadStageItem : public UIButton {
  Q_OBJECT
  UI_VALUE(int, kind, Kind, kAhead)
  UI_VALUE(QPointF, pos, Pos, {})
  UI_VALUE(QPointF, from, From, {})  // where the way to it begins

 public:
  enum StageKind { kPassed = 0, kAhead = 1, kCurrent = 2 };

  LadStageItem();
  void Init(int term, int stage, StageKind kind, const QPointF& position);

 private:
  int term_ = 0, stage_ = 0;
};

// The map of a term: its stages along a way that winds upwards. Places are in the map's own units, with y
// counted up from its foot.
class LadMainPageScrollView : public QObject {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIRows, stages)  // of LadStageItem
  UI_VALUE(QSizeF, size, Size, QSizeF(kDefaultWidth, 0))
  UI_VALUE(double, target, Target, 0)  // the height that is to be at the lower edge of what is seen

 public:
  static constexpr double kDefaultWidth = 657, kDefaultHeigth = 1354;
  static constexpr int kDefaultCount = 30;  // stages in one such piece; the pieces repeat

  using QObject::QObject;
  void LoadStageCount(const LadPassthroughData& term);
  static QPointF GetPosFormIndex(int place);  // from 0
};
