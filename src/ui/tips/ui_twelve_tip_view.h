#pragma once

#include "ui/ui_base.h"

// Says from what age the client is meant to be used.
class UITwelveTipView : public UIBase {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UIBase::UIBase;
};
