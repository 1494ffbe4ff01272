#pragma once

#include <functional>
#include <vector>

#include "board/model/set_piece.h"
#include "ui/kit/ui_rows.h"

// Marks on the board that can be pressed: where the AI would play, and where the game went.
// Drawn inside a GoBoard by AdviceMarksLayer { board: view.chessBoard; part: … }.
class AdviceMarks : public UIRows {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("part of a panel")

 public:
  enum Kind { Recommended, Played, Both };
  Q_ENUM(Kind)

  explicit AdviceMarks(QObject* parent);

  static bool IsPass(const SetPiece& advice);  // it has no mark, and is told in words
  void Place(const SetPiece& stone, Kind kind, std::function<void()> pressed);
  void RecycleAllGo();

 private:
  std::vector<std::function<void()>> actions_;
};
