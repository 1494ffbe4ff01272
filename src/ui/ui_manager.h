#pragma once

#include <QQmlEngine>
#include <QQuickItem>

#include <functional>
#include <map>
#include <vector>

#include "engine/args.h"
#include "engine/life_cycle.h"
#include "engine/literals.h"
#include "engine/singleton.h"
#include "ui/tips/common_load_ring.h"
#include "ui/tips/float_on_tips.h"
#include "ui/tips/tip_data.h"
#include "ui/ui_base.h"
#include "ui/ui_type.h"

class UICommonTipView;
class UIPCWindowManager;

// A tip's or ring's action that is silent once its owner is gone.
template <class F>
std::function<void()> Guarded(QObject* owner, F action) {
  return [guard = QPointer<QObject>(owner), action = std::move(action)] {
    if (guard) action();
  };
}

// Opens, stacks, refreshes, hides and destroys every screen and popup, and shows tips and the load ring.
//
// A view type finds its template by its file name: "UIMatchGame_PC" is UIMatchGame_PC.qml of any module below
// qrc:/qml/Client. Without a window (in most tests) there are no templates, and the class that RegisterView
// named is created instead. In the tabbed layout a view whose fixInfo is set opens as a tab; on phones one
// instance of a type is open at a time.
class UIManager : public QObject, public LifeCycle, public SingletonBase<UIManager> {
  Q_OBJECT

 public:
  using Action = std::function<void()>;
  using Factory = std::function<UIBase*()>;
  inline static const QString kSubId = u"-1"_s;

  UIManager();
  ~UIManager() override;
  void Init();
  void BeforeDrop();

  // --- Templates ---
  void RegisterView(const QString& uiType, const QUrl& templateUrl);
  void RegisterView(const QString& uiType, Factory factory);
  template <class View>
  void RegisterView(const QString& uiType) {
    RegisterView(uiType, Factory([] { return new View; }));
  }

  // Whether a view of the type can be opened; a button to one that can't is hidden.
  bool HasView(const QString& uiType) const {
    return (engine_ && templates_.contains(uiType)) || factories_.contains(uiType);
  }

  // --- Views ---
  // Shows a view, or refreshes it when isResume; null when there is none or it was refused.
  UIBase* ShowUI(const QString& uiType, const Args& args = {}, const QString& tabName = {},
                 const QString& subId = kSubId, bool isResume = false);
  template <class T>
  T* ShowUI(const QString& uiType, const Args& args = {}, const QString& tabName = {},
            const QString& subId = kSubId, bool isResume = false) {
    return qobject_cast<T*>(ShowUI(uiType, args, tabName, subId, isResume));
  }
  UIBase* ShowUI(const QString& uiType, const QString& tabName) { return ShowUI(uiType, Args(), tabName); }
  // Shows showType, then hides hideType without asking.
  UIBase* ShowUI(const QString& showType, const QString& hideType, const Args& args,
                 const QString& tabName = {}, const QString& subId = kSubId, bool isResume = false);
  UIBase* GetUI(const QString& uiType, const QString& subId = kSubId);  // found or made, not shown
  UIBase* GetExistUIView(const QString& uiType, const QString& subId = kSubId) const;
  template <class T>
  T* GetExistUIView(const QString& uiType, const QString& subId = kSubId) const {
    return qobject_cast<T*>(GetExistUIView(uiType, subId));
  }
  void HideUI(UIBase* ui, bool remove = true, bool useUISelfHideAction = false, Action hideAct = {},
              bool isAllExceptOne = false, bool forceClose = false);
  void HideUI(const QString& uiType, bool remove = true, bool useUISelfHideAction = false,
              const QString& subId = kSubId, Action hideAct = {}, bool forceClose = false);
  void HideUI(const char* uiType) { HideUI(QString::fromUtf8(uiType)); }
  void HideAllUIExcept(const QString& remainPageId, bool removeOther, bool forceClose = false);
  void RemoveUI(const QString& uiType, const QString& subId = kSubId);
  QString GetCurrentActivePageId() const;
  UIBase* GetCurrentActiveUI() const;
  UIBase* InFront() const;  // the same, or a tip above it
  UIBase* GetCurLogicCanvasActiveUI() const;
  QQuickItem* GetCanvas(CanvasType type) const;

  // --- Tips and rings ---
  void ShowCommonTip(const TipData& tipData);
  void ShowCommonTipSmall(TipData tipData);
  void ShowCommonTipSmall(const QString& content = {}, const QString& title = u"CommonTip_Title_1"_s,
                          TipData::TipType type = TipData::TipType::Commit,
                          const QString& commit = u"CommonTip_Btn_2"_s,
                          const QString& cancel = u"CommonTip_Btn_1"_s, bool hideOnCommit = true,
                          bool showClose = false,
                          TipData::ButtonStyle cmtStyle = TipData::ButtonStyle::Highlight,
                          TipData::ButtonStyle celStyle = TipData::ButtonStyle::Highlight, Action cmtAct = {},
                          Action celAct = {}, bool hideAll = false, QPointF pos = {}, double timer = -1,
                          const QString& closeEvent = {});
  void HideCommonTip(UICommonTipView* tipView);
  void HideAllCommonTip();
  const std::vector<UICommonTipView*>& CommonTips() const { return tipViewList_; }  // oldest first
  void ShowFloatOnTip(const QString& content = {},
                      FloatOnTips::BackStyle style = FloatOnTips::BackStyle::Green,
                      int posType = FloatOnTips::Centre, double showTime = 2, bool hideOtherTip = true,
                      bool showTimeAtText = false, const QString& closeEvent = {}, bool backMask = false);
  void HideAllFloatOnTip();
  void ShowLoadRing(double maxTime = 5, Action act = {});
  void HideLoadRing();

  // --- Layout ---
  bool IsImmerseMode = false;  // the page fills the window; set it, then call SetCanvasScalers
  void SetCanvasScalers();
  void ResetAllPopupMask();
  void SetIOSBackGroundVisable(bool Visable);
  UIPCWindowManager* UiWindowManager() const { return uiWindowManager_; }  // null on phones

  // --- For buttons that any window may offer; the gallery has them ---
  void OnBtnRegClick() { ShowUI(UIType::UIRegister); }
  void OnBtnPermissionClick() { ShowUI(UIType::UIUserService); }
  void OnBtnUpgradeClick() { ShowUI(UIType::UIVersionCheck); }
  void OnBtn4_3Click();
  void OnBtn16_9Click();
  void OnSimChineseClick();
  void OnTraChineseClick();

  // --- The window (UiRoot) ---
  void SetEngine(QQmlEngine* engine);  // from now on views come from their templates
  void DestroyAllViews();              // at the end, or when the window goes
  QQuickItem* Root() const { return root_; }
  FloatOnTips* FloatTips() const { return floatOnTip_; }
  CommonLoadRing* LoadRing() const { return goRing_; }
  void SetTopInset(double height);  // what the tab strip takes from the pages
  double TopInset() const { return topInset_; }
  void PressEsc() { escPressed_ = true; }

 signals:
  void backgroundShownChanged(bool shown);

 protected:
  void FixedUpdate() override;

 private:
  using SubViews = std::map<QString, UIBase*>;

  UIBase* MakeView(const QString& uiType);
  UIBase* FromTemplate(const QString& uiType);
  void ShowControllers(UIBase* view, const Args& args);
  bool IsRegistered(const UIBase* view) const;
  void ConfirmHideUI(UIBase* ui, bool remove, bool useUISelfHideAction, const Action& hideAct,
                     bool isAllExceptOne, bool realHide);
  void UncoverPageBelow(const QString& hiddenPageId);
  void RefreshShareBtn();
  void PutOn(UIBase* view);
  void Bury(UIBase* view);
  void LayCanvases();
  UICommonTipView* FreeTipView();

  QQuickItem* root_;
  QQuickItem* grave_;  // holds removed views until the end of the tick
  std::map<CanvasType, QQuickItem*> canvasDict_;
  std::map<QString, SubViews> uiDicts_;
  std::map<QString, QUrl> templates_;
  std::map<QString, Factory> factories_;
  std::vector<UICommonTipView*> tipViewList_;
  QPointer<QQmlEngine> engine_;
  FloatOnTips* floatOnTip_;
  CommonLoadRing* goRing_;
  UIPCWindowManager* uiWindowManager_ = nullptr;
  double topInset_ = 0;
  bool escPressed_ = false;
};
