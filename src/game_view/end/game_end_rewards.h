#pragma once

#include "ui/kit/controls.h"

// What a game brought the signed-in player, as every end view shows it.
namespace GameEndRewards {

// record: 1 a win, -1 a loss, 0 neither. A first win is worth a word of its own.
void ShowRecord(UIText* text, int record);
void ShowCoins(UIText* text, double change);  // hidden for 0
void ShowGradeChangeLater();  // the dialog, when there was a change; once, however soon the result is put
                              // away

}  // namespace GameEndRewards
