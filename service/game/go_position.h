#pragma once

#include <QByteArray>
#include <QString>

#include <vector>

#include "board/model/board_data.h"

// A stone or, off the board, a pass.
struct GoMove {
  int x = -1, y = -1;
  StoneColor color = StoneColor::SC_NONE;
  bool IsPass() const { return x < 0; }
  static GoMove Pass(StoneColor color) { return {-1, -1, color}; }

  static constexpr QStringView kColumns = u"ABCDEFGHJKLMNOPQRST";  // there is no column I
  QString PointName(int size = BS_19) const { return kColumns[x] + QString::number(size - y); }  // "Q16"
};

inline QString SideName(StoneColor color) {
  return color == StoneColor::SC_BLACK ? QStringLiteral("黑") : QStringLiteral("白");
}

// A game as it is put before an engine: setup stones first, then the moves in order.
struct GoPosition {
  static constexpr size_t kMostMoves = 2000;  // that are taken from outside
  int size = BS_19;
  double komi = 0;  // points
  std::vector<GoMove> moves;
  StoneColor next = StoneColor::SC_BLACK;

  static GoPosition FromCells(const QString& cells, int size, StoneColor next);  // '1' black, '2' white
  // The board with `next` to move. False when the rules refuse one of the moves.
  bool Replay(BoardData* board) const;
};

// Who owns which point, in the form that travels: 361 characters, row by row, '1' black, '2' white, '0'
// nobody.
using Owners = QByteArray;
inline char OwnerAt(const Owners& owners, int x, int y) {
  return owners[y * BS_MAX + x];
}

Owners LivingStones(const BoardData& board);  // every stone owns its point, and nothing else has an owner
// Gives the points without an owner to the colour that alone borders them. What both border stays nobody's; a
// stone marked kUncertain borders as both.
constexpr char kUncertain = '3';
Owners WithTerritory(Owners stones, int boardSize);

// What the owners give each side.
struct GoScore {
  struct Side {
    double area = 0;    // stones and surrounded points; of neutral points half
    int territory = 0;  // surrounded points, dead stones in them twice, and the stones captured in play
    int captured = 0;   // of these, the ones captured in play
  } black, white;
  GoScore(const BoardData& board, const Owners& owners);
  // While a game is open, points count in part: the figures then differ by black's lead in territory.
  GoScore(const BoardData& board, const Owners& owners, double lead);
  int Lead() const { return black.territory - white.territory; }
};

// What stands in where no engine is installed.
namespace plain_go {

GoMove Move(const BoardData& board);   // a capture, else any legal move that fills no eye, else a pass
Owners Judge(const BoardData& board);  // every stone lives, and owns what it alone surrounds

}  // namespace plain_go
