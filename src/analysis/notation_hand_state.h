#pragma once

#include <QString>

#include <map>

#include "board/model/set_piece_branch.h"

// A recommendation for a position, as the side to move sees it.
struct NotationState {
  float Rate = 0;  // percent
  float Score = 0;
  SetPieceBranchPtr branch = std::make_shared<SetPieceBranch>();
};

// The recommendations that were paid for, by the moves that lead to their positions, and their file.
class NotationHandState {
 public:
  bool ChickisInit(const SetPieceBranch& moves) const { return states_.contains(Notation(moves)); }
  SetPieceBranchPtr ChickisInitRe(const SetPieceBranch& moves) const;  // the equal key, or none
  NotationState GetNotationState(const SetPieceBranch& moves) const;   // an empty one when there is none
  float GetNotationStateRate(const SetPieceBranch& moves, float& score) const;
  SetPiecePtr GetNotationStateFirstSetpiece(const SetPieceBranch& moves) const;
  void AddHandState(const SetPieceBranch& moves, const NotationState& state);  // the first one stays
  void Clear() { states_.clear(); }

  bool SaveState() const;
  bool LoadState();  // false, and empty, when the file is missing or can't be read
  QString NotaState2Json() const;
  bool Json2NotaState(const QString& text);

 private:
  static QString Notation(const SetPieceBranch& moves);  // ";B[pd];W[dd]"
  static SetPieceBranchPtr ReadNotation(const QString& text);
  static QString FilePath();

  std::map<QString, NotationState> states_;
};
