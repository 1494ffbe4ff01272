#pragma once

#include <QString>

#include <vector>

#include "board/model/board_types.h"
#include "foundation/settings/setting_type.h"

class Room;
class UIPart;

// What a board is used for.
enum class ModuleUsage {
  None = 0,  // lessons: nine lines, no room
  Game = 1,
  Live = 2,
  ChessBook = 3,
  SiHuoTi = 4,  // problems
  SiHuoTiStudy = 5,
  JiPu = 6,  // record keeping
};

// What the board widget asks the screen that owns it.
class IBoard {
 public:
  virtual ~IBoard() = default;
  virtual Room* GetCurRoom() = 0;
  // Asks for a judgement of the position (361 characters, row by row). The answer goes to the board's
  // ShowJudgeTrend.
  virtual void OnTrendJudge(const QString& boardData, int boardSize, StoneColor curColor, const QString& komi,
                            int blackCapture, int whiteCapture) = 0;
  virtual bool IsActiving() = 0;                   // input is read only then
  virtual bool NowCanDropPiece() = 0;              // whose turn it is, the state of the game …
  virtual bool CanPutStone(int row, int col) = 0;  // by the rules, for the colour to move
  virtual void DoDropPiece(int x, int y, StoneColor color) = 0;
  virtual void HideTrend() = 0;
  virtual bool ShowLastHandMark() = 0;
  virtual SettingType UseSettingMode() = 0;  // whose settings the board obeys
  virtual bool ShowConfirmDrop() = 0;
  virtual std::vector<UIPart*> GetInfluenceList() = 0;  // hidden while the bottom confirm panel is open
};
