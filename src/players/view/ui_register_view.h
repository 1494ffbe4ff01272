#pragma once

#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Asks a player who signed in for the first time for a nickname and a grade. The grade is set first: once the
// name is, there is no way back here. Then the player is signed in anew, also when no answer came, which
// shows whether the account exists. Giving up signs out.
class UIRegisterView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIButton, btnConfirm)
  UI_PART(UIButton, btnCancel)
  UI_PART(UIButton, btnRandom)
  UI_PART(UIInput, inputName)
  UI_PART(UIText, textInputNum)
  UI_PART(UIText, textNameTip)
  UI_PART(UIImage, imgPlayerHead)
  UI_PART(UIToggle, togNameTip)  // on: the tip is a warning
  UI_PART(UIDropDown, dpLevelChoice)

 public:
  using UIBase::UIBase;
  void Create() override;
  void OnShow(const Args& args, bool isResume) override;
  void RegEvents() override;

  void OnBtnConfirmClick();
  void OnBtnCancelClick();
  void OnBtnRandomClick();

 private:
  QString Name() const;
  void ShowCounter(const QString& name);
  void ShowTip(const QString& text, bool warning);
  bool NickNameLengthCheck();
  void CheckRegisterName(const QString& name);
  void SetGrade();
  void OnGradeSet(const Args& args);
  void RegisterPlayerInfo(const QString& name);
  void OnRegisterPlayerInfoRsp(const Args& args);
  void OnLoginProgress(const Args& args);
  void End(const QString& fault, bool isNameAtFault = false);

  enum class Step { None, Grade, Name, SignIn };
  Step step_ = Step::None;
  int curGrade_ = -1;  // never learned; else 0 is 18 kyu
  bool isGradeSent_ = false;
  QString registerNameCache_;
};
