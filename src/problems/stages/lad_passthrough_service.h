#pragma once

#include <QObject>

#include "engine/singleton.h"
#include "net/gateway/request_context.h"
#include "problems/counted_answers.h"
#include "problems/stages/lad_passthrough_data.h"

// The client of the stage challenge's server. Replies go into LadPassthroughData::CurTerm(), on to the term's
// pages as LadPassthroughMsg events, or open the problem screens.
class LadPassthroughService : public QObject, public SingletonBase<LadPassthroughService> {
  Q_OBJECT

 public:
  // An event, with the reply, the stage, the problem's index, and whether the answer was right. The player
  // may be at another stage by then.
  inline static const QString kAnswered = QStringLiteral("GAME_PASSTOUGH_ANSWER");

  void GetInfo();
  void GetStageInfo(int term, int stage);
  void GetHistoryStageInfo(int term, int stage);
  void GetQuestion(int term, int stage);
  void GetHistoryQuestion(int term, int stage);
  void AnswerRequest(int term, int stage, int index, bool right);
  void GetHistory(int start, int count);
  void GetHelp();
  void Process(int result, int messageId, const QByteArray& body, const RequestContext& context = {});
  void Clear();

 signals:
  void TermInfoCame();
  void TermEnded();  // the one whose pages are open, before the news of the next
  void AnswerRefused(int stage, int index);

 private:
  friend struct LadPassthroughData;
  using Answer = CountedAnswers::Answer;
  void SendAnswer(Answer& answer);
  void LookHowItStands();
  void OnAnswer(const proto::game_ld_passthough::AnswerResponse& reply);
  void OnLooked();
  void TellVerdict(const proto::game_ld_passthough::AnswerResponse& reply, const Answer& answer);

  CountedAnswers answers_{[this](Answer& answer) { SendAnswer(answer); }, [this] { LookHowItStands(); }};
  const LadTermPtr curTerm_ = std::make_shared<LadPassthroughData>();
  QStringList help_;
};
