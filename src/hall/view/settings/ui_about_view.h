/*
 * Defines the about page, which writes the device's version into its text each time it opens, and
 * a help page whose class adds no behaviour.
 */
#pragma once

#include "engine/literals.h"
#include "platform/device.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

class UIAboutView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textVersion)

 public:
  using UIBase::UIBase;
  void OnShow(const Args& args = {}, bool isResume = false) override {
    UIBase::OnShow(args, isResume);
    textVersion->SetText(u"版本: "_s + Device::Version());
  }
};

// All of the help stands in the template.
class UIHelpView : public UIBase {
  Q_OBJECT
  QML_ELEMENT

 public:
  using UIBase::UIBase;
};
