#pragma once

#include <QByteArray>
#include <QString>

#include <vector>

#include "engine/singleton.h"
#include "net/gateway/request_context.h"
#include "problems/counted_answers.h"
#include "problems/messages/game_ld_random.pb.h"

// Random problems, one at a time: the server picks the player's current problem by the difficulty that he has
// set, counts his tries at it, and keeps his figures day by day.
class LadDoOneRandomService : public SingletonBase<LadDoOneRandomService> {
 public:
  // Events
  inline static const QString kAnswered = QStringLiteral("GAME_LD_RANDOM_ANSWER");  // also when refused
  inline static const QString kRefreshed = QStringLiteral("GAME_LD_RANDOM_REFRESH");
  inline static const QString kRecords = QStringLiteral("GAME_LD_RANDOM_RECORD");         // with recordsList
  inline static const QString kConfig = QStringLiteral("GAME_LD_RANDOM_GET_SET_CONFIG");  // with the reply

  using Records = std::vector<proto::game_ld_random::Record>;

  int LevelHard = 0;      // a key of GameSettingData::LadDoOneHardList()
  int MaxRetryCount = 0;  // tries at each problem; 0 until the server has told both
  proto::game_ld_random::GameLdRandomGetConfigResponse KeptConfig;  // both as the server has them
  proto::game_ld_random::Question CurQuestion;
  proto::game_ld_random::GameState CurState;  // today's figures, and how the current problem stands
  Records recordsList;                        // the days before today, newest first
  bool isTodayRecord = false;                 // the last request for records was for today's only

  bool QuestionReady() const { return CurQuestion.has_eid(); }
  void ClearData();

  void GetCurrrentQuestion();
  void SetAnswerResult(bool right);
  void RefreshQuestion();  // once the server has taken the answer to the current one
  void GetGameRecord(int start, bool todayOnly);
  void GetLdRandomConfig();
  void SetLdRandomConfig(int tries, int level);
  void Process(int result, int messageId, const QByteArray& body, const RequestContext& context = {});

 private:
  using Answer = CountedAnswers::Answer;
  void SendOpen(bool isLook);
  void SendAnswer(const Answer& answer);
  void OnOpen(const proto::game_ld_random::GameLdRandomOpenResponse& reply, bool isLook);
  void OnAnswer(const proto::game_ld_random::GameLdRandomAnswerResponse& reply);
  void OnAnswerTaken(const Answer& answer);
  void OnRefresh(const proto::game_ld_random::GameLdRandomRefreshResponse& reply);

  CountedAnswers answers_{[this](const Answer& answer) { SendAnswer(answer); }, [this] { SendOpen(true); }};
  bool wantsNext_ = false;  // with the answer
  bool isNextOnItsWay_ = false;
};
