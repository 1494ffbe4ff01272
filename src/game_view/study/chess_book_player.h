#pragma once

#include <QPointer>

#include "game_view/board/chess_board_base.h"
#include "game_view/study/i_book_player.h"
#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

// The bar that steps through a record: slider, buttons, arrow keys, and the wheel over the board. It counts
// in rounds: 1 is the empty board. Drawn by PlaybackBar { part: view.bookPlayer }.
class ChessBookPlayer : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UISlider, sliderPlayer)
  UI_PART(UIButton, btnPrevious)
  UI_PART(UIButton, btnNext)
  UI_PART(UIButton, btnToFirst)  // five moves back
  UI_PART(UIButton, btnToLast)   // five on
  UI_PART(UIButton, btnDownLoad)
  UI_PART(UIButton, btnSendTrend)
  UI_PART(UIButton, btnEndTry)
  UI_PART(UIToggle, toggleTrend)
  UI_PART(UIToggle, toggleFuncBtns)  // drawn when the template gives the bar further functions
  UI_PART(UIPart, goFuncBtns)

 public:
  explicit ChessBookPlayer(QObject* parent);

  int curShowHand = 1, curMaxHand = 1, curStartHand = 1;

  void InitModule(IBookPlayer* player, ChessBoardBase* board);
  void SetInitHands();                    // reads the three rounds from the room
  void SetSliderValue(bool setCurValue);  // gives them to the slider
  UI_HEAR(AddSliderAction, sliderChangeAction)

  void ChangeSliderValue(double value) { sliderPlayer->SetValue(value); }
  double GetCurValue() const { return sliderPlayer->Value(); }
  bool IsMaxValueEqualCurValue() const { return GetCurValue() == sliderPlayer->MaxValue(); }
  void ChangeHand(int delta);
  void ChangeShowHand(int hand);

  void OnStartTry(int startRound);
  void OnEndTry();
  void ClickEndTry();
  void ChangeTryShowHand(int hand);
  void ChangeTryMaxHand(int maxHand) { curMaxHand = maxHand; }

  static QString DownloadName(const ChessBookDownloadInfo& info);

 signals:
  void sliderChangeAction(int hand);  // the board shows it already

 protected:
  void OnEnable() override;
  void OnDisable() override;
  bool eventFilter(QObject* receiver, QEvent* event) override;

 private:
  void OnSliderChanged(double value);
  void ToHand(int hand);
  void OnHideTrend();
  void OnWheel(double notches);
  bool OnKey(int key);
  void ShowTryControls(bool trying);
  bool ShowDownload() const;
  void OnDownloadClick();

  IBookPlayer* bookPlayer = nullptr;
  QPointer<ChessBoardBase> chessBoard;
  double mouseScroll = 0;  // notches that haven't become a step yet
};
