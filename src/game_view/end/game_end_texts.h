#pragma once

#include "board/rooms/room.h"
#include "game/game_end_dto.h"

// How the end of a game is told.
namespace GameEndTexts {

QString TopReason(const GameEndDto& end, const Room& room);  // why it ended: "对局结束，…"
QString Result(const GameEndDto& end, const Room& room);     // who won, with names and margin
QString InOneLine(const QString& result, const QString& topReason);

// Without names. margin: what follows "胜 : ", such as "3.5目"; used when the game was counted (point > 0).
QString ShortResult(int winnerColor, int reason, double point, const QString& margin);

QString Plain(double number);  // the shortest form

}  // namespace GameEndTexts
