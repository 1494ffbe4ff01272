#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

// One of the three panes of the photo screen, of which one is shown at a time.
class PhotoPane : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")

 public:
  explicit PhotoPane(QObject* parent) : UIControllerBase(parent) { SetShown(false); }

 signals:
  void retakeAsked();

 protected:
  void LeaveToMainPage();
};
