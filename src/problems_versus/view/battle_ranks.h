#pragma once

#include "problems_versus/battle/grinder_question_data.h"

class UIRows;

// Fills a list that RankList draws: a row for each player, with a mark for each question. `ended`: the rows
// tell who agrees to go on, in place of who is offline.
void FillBattleRanks(UIRows& rows, const GrinderQuestionData::Players& players, int questionCount,
                     bool ended);
