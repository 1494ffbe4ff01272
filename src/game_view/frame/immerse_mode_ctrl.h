#pragma once

#include <optional>

#include "foundation/timers.h"
#include "game_view/frame/immerse_ui_trans_config.h"
#include "game_view/judge/gaming_cur_score_view.h"
#include "ui/kit/controls.h"
#include "ui/shell/pc_screen_manager.h"
#include "ui/ui_controller_base.h"

class UIGamingViewBase;

// Shows a game with the board as large as the screen allows. The screen's ImmerseUITransConfig panels move
// into the strips beside the board, everything else is covered; leaving puts each back. The template draws
// the layer with ImmerseLayer { part: view._immerseMode }.
class ImmerseModeCtrl : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIButton, btnExitImmerse)
  UI_PART(UIToggle, togPosJudge)
  UI_PART(GamingCurScoreView, curScoreView)  // shown when a judgement arrives in the mode
  Q_PROPERTY(bool isOn READ IsImmerseMode NOTIFY isOnChanged)
  Q_PROPERTY(QQuickItem* goImmerse READ Layer WRITE SetLayer)
  Q_PROPERTY(double footRoom MEMBER footRoom)
  Q_PROPERTY(QRectF scoreStrip READ ScoreStrip NOTIFY isOnChanged)
  Q_PROPERTY(double scoreTop READ ScoreTop NOTIFY isOnChanged)

 public:
  explicit ImmerseModeCtrl(QObject* parent);
  ~ImmerseModeCtrl() override;

  bool IsImmerseMode() const { return on_; }
  void EnterImmerseMode(bool isEnter);  // isEnter: the window or canvas changes, too
  void ExitImmerseMode(bool isEnter);
  void OnScreenSizeChanged(bool initShow);
  void SetScoreInfo(const ScoreViewInfo& info) { scoreInfo_ = info; }
  void SetCurScoreViewShow(bool show);
  void OnTrendStateChange(bool isShow) { togPosJudge->SetIsOnSilently(isShow); }
  Q_INVOKABLE void OnClickRegion();  // a tap beside the board, or on it

  QQuickItem* Layer() const { return layer_; }
  void SetLayer(QQuickItem* layer);
  QRectF ScoreStrip() const;  // where the score line shows in the middle
  double ScoreTop() const;    // but not above this, where the players stand
  const ImmerseLayout& Layout() const { return layout_; }
  double footRoom = 0;        // for the buttons at the foot of a tall window
  double hideInterval = 0.5;  // seconds in which the exit button fades

 signals:
  void isOnChanged();

 protected:
  void Create() override;
  void Update() override;
  void OnDisable() override;
  void RegEvent() override;

 private:
  void ShowExitButton();
  void OnPosJudge(bool isOn);
  void OnImmersePosJudgeSettingChanged(const Args& args);
  void OnConfirmModeShow(const Args& args);
  void SetOtherMatchScriptState(bool enable);
  void UIMatchScreen();
  void RecoverUI();
  QSizeF ScreenSize() const;
  const QQuickItem* ScoreRegion() const;
  UIGamingViewBase* GamingView() const;

  QPointer<QQuickItem> layer_;
  QQuickItem* const remainRegion1_;
  QQuickItem* const remainRegion2_;
  std::vector<QPointer<ImmerseUITransConfig>> uiTransList_;
  ScoreViewInfo scoreInfo_;
  std::optional<PCScreenType> originScreenType_;  // of the window when the mode was entered
  ImmerseLayout layout_;
  QSizeF laidOut_;
  MyTimer timer_{3};
  double fade_ = -1;  // seconds since the exit button began to fade
  bool on_ = false, isBtnShow_ = false, changing_ = false;
};
