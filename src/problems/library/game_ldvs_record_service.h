#pragma once

#include <QByteArray>
#include <QString>

#include "engine/singleton.h"
#include "net/gateway/request_context.h"
#include "problems/messages/game_ldvs_record.pb.h"

// The requests to the server that keeps each player's library of problems.
class GameLdvsRecordCommand : public SingletonBase<GameLdvsRecordCommand> {
 public:
  void GetLADRecordInfoRequest();
  void FetchQuestionRequest(int listType, int page);  // page 0: the list from its start
  void CollectQuestion(qint64 eid, proto::game_ldvs_record::FavoriteType favorite);
  void DoQuestionResultRequest(bool correct, qint64 eid);
  void GetRemainViewAnswerCountRequest();
};

// Puts that server's replies into GrinderQuestionBankData and LADChoiceData, and tells the screens.
class GameLdvsRecordService : public SingletonBase<GameLdvsRecordService> {
 public:
  // An event without arguments: a problem that was answered rightly has left the list of wrong ones.
  inline static const QString kAnswered = QStringLiteral("LDVS_ANSWER");

  void GameLdvsRecordServiceProcess(int result, int messageId, const QByteArray& body,
                                    const RequestContext& context = {});
};
