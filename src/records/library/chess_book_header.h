#pragma once

#include <vector>

#include "engine/text/json.h"
#include "foundation/settings/pc_chess_book.h"

namespace proto::kairo {
class EssenceItem;
}

// Reads the header of a record as the services list it; what is missing is 0 or empty. With the flag, the end
// is told as the day and its half.
PCChessBookPtr GetChessBookByDic(const Json& record, bool needTransferDateTimeToAMPM);
void SetJingJieData(PCChessBook& book, const proto::kairo::EssenceItem& item);

QString GetTitleByType(PCChessBookType type);
QString ChessBookTitle(const PCChessBook& book);           // its own, or that of its kind of game
QString GetReason(const PCChessBook& book, bool asWhite);  // how it ended for one of the players: "中盘胜"

using ChessBooks = std::vector<PCChessBookPtr>;
bool AppendNewBook(ChessBooks& books, PCChessBookPtr book);  // false when its id is listed already
