#pragma once

#include "engine/args.h"
#include "ui/kit/controls.h"

// A decoration that steps aside while a popup with an effect of its own (`isShowFire`) is open.
class PopupShowFire : public UIPart {
  Q_OBJECT
  QML_ELEMENT

 public:
  explicit PopupShowFire(QObject* parent = nullptr);

 private:
  void OnPopup(const Args& args, bool shown);
};
