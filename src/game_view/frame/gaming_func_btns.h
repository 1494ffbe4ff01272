#pragma once

#include <optional>
#include <vector>

#include "game_view/frame/i_gaming.h"
#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

enum class GamingFuncType {
  None = 0,
  Surrender = 1,
  ApplyCount = 2,
  SmartJudge = 3,
  TrendJudge = 4,
  Draw = 5,
  Regret = 6,
  PauseOneHand = 7,
  ForceCount = 8,
  CallGM = 9,
  ShieldInfo = 10,
  DeletePiece = 11,
  JudgeWinner = 12,
  ModifyGameInfo = 13,
  ImmerseMode = 14,
};

class GamingFuncButton : public UIButton {
  Q_OBJECT
  QML_ELEMENT
  UI_VALUE(int, style, Style, 2)  // 1 in the overflow, 2 in the first row, 3 switched on

 public:
  GamingFuncButton(GamingFuncType type, QObject* parent) : UIButton(parent), type(type) {}
  const GamingFuncType type;
};

// The row of function buttons of a game screen. Each press goes to the screen's operation of that function.
// On phones what doesn't fit the first row waits behind a toggle, which goes off 0.3 s after the next touch
// anywhere.
class GamingFuncBtns : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIRows, buttons)      // of GamingFuncButton
  UI_PART(UIToggle, togManage)  // shown while there is an overflow
  Q_PROPERTY(int columns READ MaxColumn WRITE SetMaxColumn NOTIFY columnsChanged)

 public:
  explicit GamingFuncBtns(QObject* parent = nullptr);

  void InitFunc(const std::vector<GamingFuncType>& typeList, IGamingFuncButtons* view);
  GamingFuncButton* GetFuncBtnGo(GamingFuncType type) const;  // none when the list lacks the type
  void SetButtonState(GamingFuncType type, std::optional<bool> able, std::optional<bool> visable = {});
  void ChangeBtnShowType(GamingFuncType type, int style);
  void SetButtonText(GamingFuncType type, bool cancel);  // the text that takes the function back, or its own
  void SetButtonText(GamingFuncType type, const QString& key);
  void SetButtonText(GamingFuncType type, const char* key) = delete;  // it would pass for a bool
  void ShowTrendState(bool shown);  // the judgement's button asks for one, or takes it away
  void HideFuncBtns() { togManage->SetIsOn(false); }

  int MaxColumn() const { return columns_; }
  void SetMaxColumn(int columns);  // how many buttons fit a row; the template tells

  void PointerWentUp();  // anywhere in the window

 signals:
  void columnsChanged();

 protected:
  void OnEnable() override;
  void OnDisable() override;
  bool eventFilter(QObject* object, QEvent* event) override;

 private:
  void Click(GamingFuncType type);
  void ShowOverflow();

  IGamingFuncButtons* gamingView_ = nullptr;
  std::vector<bool> wanted_;  // by position: whether the screen wants the button seen
  int columns_ = 5;
  bool wasOpen_ = false;  // the further ones, when the pointer went down
};
