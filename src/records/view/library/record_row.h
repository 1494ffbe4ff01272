#pragma once

#include <QVariantMap>

#include "foundation/settings/pc_chess_book.h"

// What a RecordCard shows of a record: id, Text_MatchName, Text_Date, Text_Rounds, and the players `left` and
// `right` with name, grade, black, badge and flag. `state` is how it ended for the left one.
enum RecordRowState { kRowDrawn = 0, kRowWon = 1, kRowLost = 2 };
QVariantMap RecordRow(const PCChessBook& book, bool blackIsLeft);
