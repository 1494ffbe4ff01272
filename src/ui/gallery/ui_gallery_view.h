#pragma once

#include "ui/elements/quick_menu.h"
#include "ui/elements/red_point.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Every shared control, tip and dialog on one page, to look at while working on them.
class UIGalleryView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIRows, samples)  // what can be opened from here
  UI_PART(UIToggle, togDark)
  UI_PART(UIToggle, togLeft)
  UI_PART(UIToggle, togRight)
  UI_PART(UIInput, input)
  UI_PART(UIDropDown, dropDown)
  UI_PART(UISlider, slider)
  UI_PART(UIRows, players)
  UI_PART(RedPoint, redPoint)
  UI_PART(RedPoint, redCount)
  UI_PART(QuickMenu, quickMenu)

 public:
  using UIBase::UIBase;
  void Create() override;
  void InitPCPageInfo() override;
  void Open(const QString& sample);  // by its name

 private:
  struct Sample {
    QString name;
    std::function<void()> open;
  };
  std::vector<Sample> Samples();
  std::vector<Sample> samples_;
};

// A popup with a title, content and buttons.
class UIGalleryPopupView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnDone)

 public:
  using UIBase::UIBase;
  void Create() override;
};
