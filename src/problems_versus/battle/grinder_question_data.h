#pragma once

#include <QString>

#include <optional>

#include "engine/singleton.h"
#include "problems_versus/messages/game_ldvs.pb.h"

namespace ldvs = proto::game_ldvs;

// The client's mirror of the battle room. Each entry overwrites what the last battle left.
//
// The shown question and the counted one differ only in the rest after a wrong answer: the next question has
// arrived then, but cards still name the one that was failed.
class GrinderQuestionData : public SingletonBase<GrinderQuestionData> {
 public:
  enum class AnswerStatus { UnDo, Right, Wrong, OutOfTime };
  using Players = google::protobuf::RepeatedPtrField<ldvs::PlayerStatus>;
  using Answers = google::protobuf::RepeatedPtrField<ldvs::QuestionAnswerStatus>;

  int SvrType = 0, SvrID = 0, RoomID = 0;
  ldvs::EnterRoomResponse EnterRoomResponse;
  ldvs::QuestionInfo CurQuestion;                // shown
  ldvs::QuestionInfo IgnoreHideTimeCurQuestion;  // counted
  int CurIndex = 0;                              // of the counted one
  AnswerStatus CurAnswerStatus = AnswerStatus::UnDo;
  Players PlayerStatusList;
  bool GamingIsEnd = false;  // for this player
  int openCard = 0;          // the message id of a card without an answer yet
  int leftRoom = 0;          // he has gone, but the server may not know it
  int lateBy = 0;            // seconds, of the reply that is being handled
  std::optional<ldvs::ReportAnswerResultRequest> openReport;  // the server hasn't answered it

  void SetCurQuestion(const ldvs::QuestionInfo& info, bool ignoreHideTime);
  void InitNextIgnoreHideTimeCurQuestion() { SetCurQuestion(CurQuestion, true); }
  void ClearAnswer() { CurQuestion.Clear(); }
  bool IsReported(const ldvs::Question& question) const;  // as the shown one, but without an answer
  void SetCurIndexAnswerResult(AnswerStatus status) { CurAnswerStatus = status; }
  int GetQuestionTime() const;  // seconds to answer the shown question
  QString GetCurTitleText() const;
  QString GetCurAnswerTime() const { return TimeText(EnterRoomResponse.game_rule().each_time_s()); }
  static QString TimeText(int seconds);

  void UpdatePlayerStatus(const ldvs::PlayerStatus& player);
  void UpdatePlayerOnlineStatus(const ldvs::PlayerOnlineStatus& online);
  void CleanPlayerAnswerStatus();
  bool HasAnsweredAll(qint64 uid) const;
  static int GetPlayerRightAnswerCount(const Answers& statuses);
};
