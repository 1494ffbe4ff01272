#pragma once

#include <QObject>

#include "engine/singleton.h"
#include "net/gateway/request_context.h"

// Hears the battle room: keeps GrinderQuestionData, the end's data and the cards up to date, and tells the
// battle's screen by events. The server decides all that matters to the race.
class GrinderQuestionGameSvrService : public QObject, public SingletonBase<GrinderQuestionGameSvrService> {
 public:
  // The first argument of GRINDER_QUESTION_GAMING_UPDATE_ANSWER_STATUS; then come seconds and a text.
  enum Verdict : int { Right = 1, NotRight = 2 };

  int Process(int result, int msgID, const QByteArray& bytes, const RequestContext& context = {});
};
