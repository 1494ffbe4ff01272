#pragma once

#include "board/model/board_types.h"
#include "board/model/clone_object.h"

// What a tap on the board does. Up to BOT_ALL_BLACK it puts stones, beyond that marks.
enum class BoardOpTypes : int {
  BOT_NAV = 0,
  BOT_TRY = 1,
  BOT_WHITE_FIRST = 2,
  BOT_BLACK_FIRST = 3,
  BOT_ALL_WHITE = 4,
  BOT_ALL_BLACK = 5,
  BOT_RP_ALPHABET = 6,
  BOT_RP_NUMBER = 7,
  BOT_RP_TRIANGLE = 8,
  BOT_RP_CIRCLE = 9,
  BOT_EXPLAIN_PUT_FIRST = 1,
  BOT_EXPLAIN_PUT_LAST = 5,
  BOT_EXPLAIN_RP_FIRST = 6,
  BOT_EXPLAIN_RP_LAST = 9,
};

class BoardOpStatus : public CloneObject<BoardOpStatus> {
 public:
  bool _active = false;
  BoardOpTypes _opType = BoardOpTypes::BOT_NAV;
  bool _isExplicitTrying = false;  // started by a command, not by a stone
  int _startRound = 1;             // the first round of the try or explanation
  int _remoteRound = -1;
  StoneColor _currStone = StoneColor::SC_NONE;  // the colour forced for the next stone

  void reset() { *this = {}; }
  bool isNaving() const { return _opType == BoardOpTypes::BOT_NAV; }
  bool isTrying() const { return _opType == BoardOpTypes::BOT_TRY; }
  bool isExplainPuting() const { return Between(BoardOpTypes::BOT_TRY, BoardOpTypes::BOT_ALL_BLACK); }
  bool isExplainRping() const { return Between(BoardOpTypes::BOT_RP_ALPHABET, BoardOpTypes::BOT_RP_CIRCLE); }
  bool isExplaining() const { return !isNaving(); }
  int getExplainTypeIndex() const { return static_cast<int>(_opType) - 2; }
  void setExplainTypeIndex(int index);
  bool explainNeedSwapStone() const {
    return _opType != BoardOpTypes::BOT_ALL_WHITE && _opType != BoardOpTypes::BOT_ALL_BLACK;
  }
  ReferencePointType getExplainRefPoint() const;
  bool needSyncData() const { return _active && isNaving(); }

 private:
  bool Between(BoardOpTypes first, BoardOpTypes last) const { return _opType >= first && _opType <= last; }
};

enum class SHOW_ROUND_TYPE : int { NO_ROUND = 0, ALL_ROUND = 1, LAST_ROUND = 2 };

// How the board panel shows move numbers.
struct ChessboardPanelData {
  bool bShowBoardIndex = false;
  bool bShowActionPanel = false;
  SHOW_ROUND_TYPE bShowRound = SHOW_ROUND_TYPE::NO_ROUND;
  int nInitShownRound = 0;  // the first round whose number is shown
  bool bIsPlayer = false;
  bool bShowExplainPanel = false;

  ChessboardPanelData() = default;
  ChessboardPanelData(bool showIndex, SHOW_ROUND_TYPE showRound, int initShownRound, bool showActionPanel)
      : bShowBoardIndex(showIndex),
        bShowActionPanel(showActionPanel),
        bShowRound(showRound),
        nInitShownRound(initShownRound),
        bIsPlayer(true),
        bShowExplainPanel(true) {}
  void SetShowRound(SHOW_ROUND_TYPE type, int round) { bShowRound = type, nInitShownRound = round; }
  void SetShowRound(int round) { nInitShownRound = round; }
  void ResetShowRound() { SetShowRound(SHOW_ROUND_TYPE::NO_ROUND, 1); }
  void ShowRoundSwitch() {
    bShowRound = static_cast<SHOW_ROUND_TYPE>((static_cast<int>(bShowRound) + 1) % 3);
  }
};
