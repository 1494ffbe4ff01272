#pragma once

#include <QDateTime>
#include <QStringList>

#include <memory>
#include <vector>

#include "problems/messages/game_ld_passthough.pb.h"

// One term of the stage challenge, as it stands for the player. Stages count from 1, a stage's problems
// from 0.
struct LadPassthroughData {
  using Question = proto::game_ld_passthough::Question;

  int Term = 0;
  QDateTime StartTime, EndTime;
  int TotalStage = 0;
  int CurStage = 0;  // the next to play
  int PassStage = 0;
  int PlayerCount = 0;
  int Rank = 0;        // 0: none
  int StartStage = 0;  // where a player who has not joined yet begins
  bool IsEnRoll = false;
  bool IsHistory = false;
  bool IsNewTerm = false;  // the last news were of another term than the one held before
  int RetryTimes = 0;      // wrong answers left for today

  // The stage being played
  int gameTerm = 0, gameStage = 0;
  std::vector<int> Finished;  // the `index` of each problem that is done

  // The running term. Its pages hold this very object and so see every change at once.
  static const std::shared_ptr<LadPassthroughData>& CurTerm();
  static QStringList& Help();
  static std::shared_ptr<LadPassthroughData> OfPastTerm(const proto::game_ld_passthough::TermInfo& term);

  const std::vector<Question>& CurQuestions() const { return curQuestions; }  // by `index`
  void AddQuestions(std::vector<Question> questions);
  void ClearQuestions() { curQuestions.clear(); }
  bool QuestionReady() const { return !curQuestions.empty(); }
  bool IsAllPassed() const { return IsEnRoll && PassStage == TotalStage; }

 private:
  std::vector<Question> curQuestions;
};
using LadTermPtr = std::shared_ptr<LadPassthroughData>;

// The typed events between the service, a term's controller and its pages (VC: from a view, SC: from the
// service).
enum class LadPassthroughMsg {
  VC_GET_STAGEINFO,         // term, stage
  SC_GET_STAGEINFO,         // GetStageInfoResponse
  VC_START_GAME,            //
  VC_START_GAME_FOR_STAGE,  // term, stage
  SC_GET_HISTORY,           // GetHistoryResponse; the only one that belongs to no term
  SC_REFRESHDATA,           // LadTermPtr
  VC_REFRESHDATA,           // LadTermPtr
};
QString EventName(LadPassthroughMsg event);
QString EventName(LadPassthroughMsg event, int term);
