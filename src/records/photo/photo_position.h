#pragma once

#include <QString>

#include "board/model/set_piece.h"

// A position as the photo service writes it: column after column, '1' black, '2' white, anything else empty.
namespace PhotoPosition {

// Every point, the empty ones too, row after row. None when the text isn't size × size characters long.
SetPiecesPtr Setup(const QString& text, int size);

// The stones of a board of 19 lines as moves after which it is `next`'s turn, as far as their numbers allow:
// first those that one side has too many, then the sides in turn.
SetPieces AsMoves(const QString& text, StoneColor next);

}  // namespace PhotoPosition
