/*
 * Holds the state of a battle room and answers questions about it: the problem shown, the problem
 * counted, the time left and how each player stands. SetCurQuestion always replaces the shown
 * problem and, if told so, the counted one too. The title mixes both, with its number from the
 * counted problem and its description from the shown one.
 */
#include "problems_versus/battle/grinder_question_data.h"

#include <algorithm>

#include "engine/literals.h"

void GrinderQuestionData::SetCurQuestion(const ldvs::QuestionInfo& info, bool ignoreHideTime) {
  CurQuestion = info;
  // The player's clock has gone on since the server wrote this.
  if (lateBy > 0 && info.question_time().has_time_left_ms()) {
    ldvs::QuestionTime& time = *CurQuestion.mutable_question_time();
    // With a reply 3 seconds late, 20000 ms become 17000, and a penalty of 2000 ms ends at 0
    // instead of going negative.
    time.set_time_left_ms(std::max(0, time.time_left_ms() - lateBy * 1000));
    time.set_punish_time_ms(std::max(0, time.punish_time_ms() - lateBy * 1000));
  }
  if (!ignoreHideTime) return;
  IgnoreHideTimeCurQuestion = CurQuestion;
  CurIndex = info.question().idx();
}

bool GrinderQuestionData::IsReported(const ldvs::Question& question) const {
  // The index alone could match a report from another room, and the counted problem may differ
  // from the shown one, so room and eid are compared too.
  return openReport && openReport->room_id() == RoomID &&
         openReport->answer_result().idx() == question.idx() &&
         CurQuestion.question().eid() == question.eid();
}

int GrinderQuestionData::GetQuestionTime() const {
  const ldvs::QuestionTime& time = CurQuestion.question_time();
  if (!time.has_time_left_ms()) return EnterRoomResponse.game_rule().each_time_s();
  // The penalty comes off the time left, and part seconds are dropped: 17500 ms less 5000 give 12
  // seconds. The subtraction is done in 64 bits so it can't overflow.
  return static_cast<int>((qint64{time.time_left_ms()} - time.punish_time_ms()) / 1000);
}

QString GrinderQuestionData::GetCurTitleText() const {
  const ldvs::GameRule& rule = EnterRoomResponse.game_rule();
  // CurIndex counts from 0. Passing all the strings in one call keeps a percent sign with a digit
  // in the description from being taken for a placeholder.
  return u"第%1/%2题 %3 "_s.arg(QString::number(qint64{CurIndex} + 1),
                                rule.has_question_num() ? QString::number(rule.question_num()) : QString(),
                                QString::fromStdString(CurQuestion.question().knowledge_desc()));
}

QString GrinderQuestionData::TimeText(int seconds) {
  // Whole minutes only: 59 stays in seconds, while 90 becomes 1 minute.
  return seconds < 60 ? u"%1秒"_s.arg(seconds) : u"%1分钟"_s.arg(seconds / 60);
}

void GrinderQuestionData::UpdatePlayerStatus(const ldvs::PlayerStatus& player) {
  for (ldvs::PlayerStatus& entry : PlayerStatusList) {
    // An entry without a uid would read as 0, so it is skipped before comparing. A player who
    // isn't listed is not added.
    if (!entry.has_uid() || entry.uid() != player.uid()) continue;
    entry.set_rank(player.rank());
    entry.set_online_status(player.online_status());
    entry.set_status(player.status());
    entry.set_grade(player.grade());
    *entry.mutable_answered_status() = player.answered_status();
  }
}

void GrinderQuestionData::UpdatePlayerOnlineStatus(const ldvs::PlayerOnlineStatus& online) {
  for (ldvs::PlayerStatus& entry : PlayerStatusList)
    if (entry.uid() == online.uid()) entry.set_online_status(online.online_status());
}

void GrinderQuestionData::CleanPlayerAnswerStatus() {
  for (ldvs::PlayerStatus& entry : PlayerStatusList) entry.clear_answered_status();
}

bool GrinderQuestionData::HasAnsweredAll(qint64 uid) const {
  const int count = EnterRoomResponse.question_count();
  // The test for a positive count matters: with a count of 0, a listed player without answers
  // would pass as finished. Right and wrong answers count alike.
  return count > 0 && std::ranges::any_of(PlayerStatusList, [&](const ldvs::PlayerStatus& entry) {
           return entry.uid() == uid && entry.answered_status_size() >= count;
         });
}

int GrinderQuestionData::GetPlayerRightAnswerCount(const Answers& statuses) {
  return static_cast<int>(
      std::ranges::count(statuses, ldvs::E_ART_CORRECT, &ldvs::QuestionAnswerStatus::answer_result));
}
