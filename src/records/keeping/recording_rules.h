#pragma once

#include <QPoint>
#include <QString>

#include "board/model/set_piece.h"
#include "records/camera/rurovezu_records.h"

// The small sums and tables of keeping a real game's record.
namespace recording {

// Black's lead in stones when he has counted that many, on 19 lines.
double CalChineseNum(double blackStones, int handicap);

// On a phone the library counts from the board's side, as the sensor lies. Our pictures come upright, so the
// corners take the same quarter turn as the points, and the record shows the board as the picture does.
RURovezuSDK::Quad ToLibrary(RURovezuSDK::Quad corners, bool onPhone);
RURovezuSDK::Quad FromLibrary(RURovezuSDK::Quad corners, bool onPhone);
QPoint ToLibrary(QPoint point, bool onPhone);
QPoint FromLibrary(QPoint point, bool onPhone);
// What lies on the board before the camera starts: the handicap stones, then the moves.
std::vector<RURovezuSDK::RURovezuMove> History(int handicap, const SetPieces& moves, bool onPhone);

// What the recorder is told of the library's codes.
QString InitializeFailureText(int code);
QString DetectFailureText(int code);

}  // namespace recording
