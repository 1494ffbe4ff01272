#pragma once

#include <QDeadlineTimer>
#include <QPointer>
#include <QQuickItem>
#include <QUrl>

#include <functional>
#include <memory>

#include "engine/args.h"
#include "engine/life_cycle.h"
#include "engine/literals.h"
#include "foundation/settings/setting_type.h"

class UIControllerBase;
class UIPCPage;
struct PCPageFixInfo;

// What UIManager asks the user before it hides a view.
struct CloseQuestion {
  QString content = u"确定要关闭吗？"_s;
  QString autoCloseEvent;  // an event of the loose table; the question closes by itself when it fires
  bool realClose = true;   // false: confirming runs the hide hooks and leaves the view open
};

// The base of every screen and popup: a QML template starts with a class derived from it, UIManager creates,
// shows, hides and destroys it. Never call the hooks yourself; in a test, BeginLife() and EndLife() run them.
// An override calls its base first.
class UIBase : public QQuickItem, public LifeCycle {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString selfUIType MEMBER selfUIType)
  Q_PROPERTY(QString subKey MEMBER subKey)
  Q_PROPERTY(CanvasType canvasType MEMBER canvasType)
  Q_PROPERTY(BGMType bgmType MEMBER bgmType)
  Q_PROPERTY(bool isPermanent MEMBER isPermanent)
  Q_PROPERTY(bool isMatchBackground MEMBER isMatchBackground)
  Q_PROPERTY(bool isShowFire MEMBER isShowFire)
  Q_PROPERTY(bool useBgChange MEMBER useBgChange)
  Q_PROPERTY(double scaleAtPortrait MEMBER scaleAtPortrait)
  Q_PROPERTY(QUrl background READ Background NOTIFY backgroundChanged)
  Q_PROPERTY(QString mobileName READ MobileName NOTIFY mobileNameChanged)
  Q_PROPERTY(bool shareBtnShown READ ShareBtnShown NOTIFY shareBtnShownChanged)
  Q_PROPERTY(bool phone READ IsPhone CONSTANT)

 public:
  // The layers of the window, lowest first; a view names the one that it is created on.
  enum class CanvasType {
    CanvasLogin = 0,
    CanvasGameLogicPage = 10,    // pages: one is seen at a time
    CanvasWindow_PC = 50,        // the tab strip
    CanvasGameLogicPopup = 100,  // popups: they pile up, the top one dims the rest
    CanvasFloatTip = 160,
  };
  Q_ENUM(CanvasType)
  enum class BGMType { None, Hall, Gaming };  // background music that starts with the view
  Q_ENUM(BGMType)

  explicit UIBase(QQuickItem* parent = nullptr);
  ~UIBase() override;

  QString selfUIType;  // the view type (UIType) under which it is registered; UIManager fills it when empty
  QString subKey = u"-1"_s;
  bool isActive = false;  // the view shown or refreshed last
  bool isPermanent = false;
  BGMType bgmType = BGMType::None;
  double scaleAtPortrait = 1;  // of popups on phones; sizes are device-independent, so rarely needed
  SettingType settingType = SettingType::All;  // the tab at which the settings page opens from here
  bool isMatchBackground = false;
  CanvasType canvasType = CanvasType::CanvasGameLogicPage;
  std::function<void()> hideAction;
  std::shared_ptr<UIPCPage> pcPage;  // its tab, in the tabbed layout
  bool isShowFire = false;
  std::shared_ptr<PCPageFixInfo> fixInfo;  // set in InitPCPageInfo: the view opens as a tab
  bool useBgChange = false;                // `background` follows the user's choice

  QString PageId() const { return selfUIType + QLatin1Char('^') + subKey; }
  bool UsePage() const { return fixInfo != nullptr; }
  bool IsPhone() const;

  // --- Hooks ---
  virtual void OnShow(const Args& args = {}, bool isResume = false);
  virtual void OnKeyEsc();
  virtual QQuickItem* KeyRoom();  // keeps the keyboard in it; none for a page, which leaves the tabs in reach
  virtual void OnHide() {}
  virtual void InitController() {}
  virtual bool IsShareBtnShow() { return false; }
  virtual void RefreshPanel(const Args& args = {});
  virtual void InitUI() {}
  virtual void ResetInitState() {}
  virtual void PlayBGMOnEnter();
  void Create() override;           // controllers, event handlers, tab settings
  virtual void InitPCPageInfo() {}  // sets fixInfo; only in the tabbed layout
  virtual bool NeedTipWhenClose(CloseQuestion& question) { return false; }  // true: ask first
  virtual void ResetTabName() {}
  void Start() override {}
  void Destroy() override;
  virtual void RegEvents();
  virtual void UnRegEvents();
  virtual void OnScreenSizeChanged(bool isInitShow = false) {}
  virtual void OnFGWReconnectSuccess(const Args& args) {}
  virtual void OnFGWReconnectDisconect(const Args& args) {}
  virtual void OnOpenTab() {}
  virtual void OnResumeTab() {}
  virtual void IphoneAdapt() {}

  // What the close and back buttons of the templates do.
  Q_INVOKABLE void Close(bool remove = true, bool useHideAction = true);
  void UpdateTabShareBtn();
  void ResetMobileName(const QString& name);  // the page's title on phones (`mobileName`)
  void SetBackground();

  QUrl Background() const { return background_; }
  QString MobileName() const { return mobileName_; }
  bool ShareBtnShown() const { return shareBtnShown_; }

  // As in LifeCycle, and the sub-controllers go along.
  void BeginLife(bool active = true);
  void SetActive(bool active);
  void EndLife();
  std::vector<UIControllerBase*> Controllers() const;  // the whole tree, parents first

  // What has just come or has been filled anew takes no press for the time of a double click (PressGuard).
  void Settle();
  bool IsSettled() const { return settled_.hasExpired() && !IsSurprise(); }
  // What another player asks, and nobody expects, can't be answered for a second, by press or key.
  void Surprise() { surprise_.setRemainingTime(1000); }
  bool IsSurprise() const { return !surprise_.hasExpired(); }

  void SetMask(double opacity);  // how much it dims what lies below it
  double Mask() const { return mask_; }
  bool contains(const QPointF& point) const override;  // a popup leaves the tab strip to the window

 signals:
  void backgroundChanged();
  void mobileNameChanged();
  void shareBtnShownChanged();

 protected:
  void OnSetActivePage(const Args& args);
  void OnBackGroundChanged(const Args& args);
  QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;
  void mousePressEvent(QMouseEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;

 private:
  QUrl background_;
  QString mobileName_;
  bool shareBtnShown_ = false;
  double mask_ = 0;
  QDeadlineTimer settled_, surprise_;
};

using CanvasType = UIBase::CanvasType;
