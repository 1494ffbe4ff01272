#pragma once

#include <functional>

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

enum class JudgeType { None, MiddleWin, Count, OverTime, Judge, Draw };

struct UIJudgeWinnerCallBackDto {
  JudgeType judgeType = JudgeType::None;
  int winner = 0;     // 1 black, 2 white, 0 nobody
  double points = 0;  // Count: black's stones
};

// Lets whoever decides a game's result enter it: the recorder of a game, or a moderator.
class UIJudgeWinnerView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIDropDown, dropType)  // the kind of decision; only for recorders
  UI_PART(UIToggle, togBlack)
  UI_PART(UIToggle, togWhite)
  UI_PART(UIToggle, togDraw)
  UI_PART(UIPart, goCount)
  UI_PART(UIInput, inputCount)
  UI_PART(UIText, textWrong)
  UI_PART(UIButton, btnConfirm)

 public:
  using UIBase::UIBase;
  using UIJudgeWinnerViewCallBack = std::function<void(const UIJudgeWinnerCallBackDto&)>;

  // judger: 0 a recorder, 1 a moderator. Guard the callback: it is kept until the dialog closes.
  static void ShowUI(int judger, UIJudgeWinnerViewCallBack callBack);

  void Create() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override { CallBack = nullptr; }

 private:
  void ChooseType(int index);
  void Confirm();

  static inline UIJudgeWinnerViewCallBack CallBack;
  UIToggleGroup group_;
  JudgeType curJudgeType_ = JudgeType::MiddleWin;
};
