#pragma once

#include <QtQml/qqmlregistration.h>
#include <QObject>

#include "ui/dialogs/folder_browser_helper.h"
#include "ui/kit/controls.h"
#include "ui/tips/common_load_ring.h"
#include "ui/tips/float_on_tips.h"

// What the window draws above the views, and what it reports.
class RootState : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made with the window")
  Q_PROPERTY(FloatOnTips* tips MEMBER tips CONSTANT)
  Q_PROPERTY(CommonLoadRing* ring MEMBER ring CONSTANT)
  Q_PROPERTY(UIRows* dialogs MEMBER dialogs CONSTANT)
  Q_PROPERTY(QObject* chooser MEMBER chooser CONSTANT)
  Q_PROPERTY(bool tabbed MEMBER tabbed CONSTANT)
  UI_VALUE(bool, covered, Covered, false)  // by a plain background

 public:
  explicit RootState(QObject* parent = nullptr);

  Q_INVOKABLE void PressEsc();
  Q_INVOKABLE void Resize(int edges);  // Qt::Edges
  Q_INVOKABLE void Close();            // the system asks the window to close

  FloatOnTips* tips;
  CommonLoadRing* ring;
  UIRows* dialogs;
  QObject* chooser;
  bool tabbed;
};
