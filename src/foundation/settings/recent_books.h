#pragma once

#include <QString>

#include "foundation/settings/pc_chess_book.h"

// One entry of the stored list of recently opened records: 21 fields joined by "|", the last three of which
// older entries lack.
QString WriteRecentBook(const PCChessBook& book);
PCChessBookPtr ReadRecentBook(const QString& entry);  // none when it can't be read
