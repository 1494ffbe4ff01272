#pragma once

#include <QObject>

#include "engine/singleton.h"
#include "problems/stages/lad_passthrough_data.h"

// The client of the stage challenge's server. Replies go into LadPassthroughData::CurTerm(), on to the term's
// pages as LadPassthroughMsg events, or open the problem screens.
class LadPassthroughService : public QObject, public SingletonBase<LadPassthroughService> {
  Q_OBJECT

 public:
  inline static const QString kAnswered =
      QStringLiteral("GAME_PASSTOUGH_ANSWER");  // an event, with the reply

  void GetInfo();
  void GetStageInfo(int term, int stage);
  void GetHistoryStageInfo(int term, int stage);
  void GetQuestion(int term, int stage);
  void GetHistoryQuestion(int term, int stage);
  void AnswerRequest(int term, int stage, int index, bool right);
  void GetHistory(int start, int count);
  void GetHelp();
  void Process(int result, int messageId, const QByteArray& body);

 signals:
  void TermInfoCame();
  void TermEnded();     // the one whose pages are open, before the news of the next
  void AnswerFailed();  // refused, or lost on its way

 private:
  friend struct LadPassthroughData;
  const LadTermPtr curTerm_ = std::make_shared<LadPassthroughData>();
  QStringList help_;
};
