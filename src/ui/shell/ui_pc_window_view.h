#pragma once

#include "ui/elements/game_object_pool.h"
#include "ui/kit/controls.h"
#include "ui/shell/device_state.h"
#include "ui/shell/ui_page_tab_item.h"
#include "ui/ui_base.h"

// The frame of the tabbed layout: the row of tabs, the window's own buttons and its title bar.
class UIPCWindowView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIToggle, togBig)  // maximised
  UI_PART(UIButton, btnMinimize)
  UI_PART(UIButton, btnClose)
  UI_PART(UIButton, btnSetting)
  UI_PART(UIButton, btnShare)
  UI_PART(UIButton, btnFeedback)
  UI_PART(UIPart, windowButtons)
  UI_PART(UIPageTabItem, homeTab)
  UI_PART(UIText, detailName)  // the hover box with a tab's full title
  UI_PART(DeviceState, deviceState)
  UI_VALUE(bool, covered, Covered, false)  // a popup is open: only the window itself can be used
  UI_VALUE(double, detailX, DetailX, 0)    // its middle, in the row of tabs
  Q_PROPERTY(GameObjectPool* itemPool MEMBER itemPool CONSTANT)
  Q_PROPERTY(double tabSpacing READ TabSpacing CONSTANT)

 public:
  static constexpr double kMinTabWidth = 112, kMaxTabWidth = 220, kTabSpacing = 4;
  static double TabWidth(double contentWidth, int tabs, double spacing);

  explicit UIPCWindowView(QQuickItem* parent = nullptr);

  void Create() override;
  void Start() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void RegEvents() override;
  void OnScreenSizeChanged(bool isInitShow = false) override;

  // The template reports what the window does: the row's width, and the pointer on the empty part of the
  // title bar.
  Q_INVOKABLE void SetRowWidth(double width);
  Q_INVOKABLE void SetStripHeight(double height);
  Q_INVOKABLE void ClickTitle() { ++clickTimes_; }
  Q_INVOKABLE void BeginDrag(QPointF pointer);
  Q_INVOKABLE void Drag(QPointF pointer) { pointer_ = pointer; }
  Q_INVOKABLE void EndDrag();

  // In either layout: what closing the window does, and the question before whatever ends the client or the
  // session. A game against the AI ends with them, and its page says so first.
  static void AskToQuit();
  static QString QuestionOfLeaving(const QString& leave);

  double TabSpacing() const { return kTabSpacing; }
  std::vector<UIPageTabItem*> Tabs() const;  // those on show, without the home tab
  GameObjectPool* const itemPool;

 protected:
  void Update() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnPageInit(const Args& args);
  void OnPageClose(const Args& args);
  void OnShareBtn(const Args& args);
  void OnShowFullName(const Args& args);
  void OnImmerse(const Args& args);
  void ResetAllTabSize();
  void ShowHomeTab(bool show);
  void ShowDetailName(UIPageTabItem* tab, bool show);
  void MoveDetailTo(UIPageTabItem* tab);
  void CountClicks();
  void DragWindow();

  UIToggleGroup* const toggleGroup_;
  double rowWidth_ = 0, stripHeight_ = 0;
  bool detailNameIsShow_ = false, inTabRegion_ = false;
  int clickTimes_ = 0;
  double clickIntervalTime_ = 0;
  bool inTouchMove_ = false;
  int limitFrameCount_ = 0;
  QPointF initialClickPos_, pointer_;
  QRect initialRect_;
};
