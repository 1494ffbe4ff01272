/*
 * Turns the players of a battle into the values of list rows. FillBattleRanks builds one map for
 * each player, in the order given, and AnswerMarks packs his answers into one string for it.
 */
#include "problems_versus/view/battle_ranks.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "state/user_info_data.h"
#include "ui/kit/ui_rows.h"

// A digit for each question: 0 still ahead, 1 right, 2 wrong, 3 timed out, 4 the one that the player is at.
static QString AnswerMarks(const ldvs::PlayerStatus& player, int questionCount) {
  constexpr int kMostMarks = 50;
  QString marks;
  for (int i = 0; i < std::min(questionCount, kMostMarks); ++i) {
    // The number of answers is also the index of the current question. Of 8 questions with right,
    // wrong, right answered, the marks are 12140000.
    int mark = i == player.answered_status_size() ? ldvs::E_ART_ANSWERING : ldvs::E_ART_UNKNOWN;
    if (i < player.answered_status_size()) mark = player.answered_status(i).answer_result();
    // An unknown result becomes 0, so that each question keeps exactly one character.
    marks += QString::number(mark >= 0 && mark <= ldvs::E_ART_ANSWERING ? mark : 0);
  }
  return marks;
}

void FillBattleRanks(UIRows& rows, const GrinderQuestionData::Players& players, int questionCount,
                     bool ended) {
  std::vector<QVariantMap> filled;
  // A missing rank gives an empty text, not 0, and a player without a uid is never taken for the
  // user himself.
  for (const ldvs::PlayerStatus& player : players)
    filled.push_back({
        {u"TextName"_s,
         UIHelper::GetNickOrUserName(player.country(), QString::fromStdString(player.username()),
                                     QString::fromStdString(player.nickname()))},
        {u"TextRank"_s, player.has_rank() ? QString::number(player.rank()) : QString()},
        {u"TextGrade"_s, UIHelper::GetGradeString(int{player.grade()})},
        {u"TextRightNum"_s, GrinderQuestionData::GetPlayerRightAnswerCount(player.answered_status())},
        {u"isSelf"_s, player.has_uid() && player.uid() == UserInfoData::Inst().Self->uid},
        {u"ImageOffline"_s, !ended && player.online_status() != ldvs::E_POT_Online},
        {u"TogContinue"_s, ended && player.status() == ldvs::E_PST_Restart},
        {u"AnswerDetail"_s, AnswerMarks(player, questionCount)},
    });
  rows.Fill(filled);
}
