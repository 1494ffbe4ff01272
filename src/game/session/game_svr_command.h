#pragma once

#include <QObject>

#include <optional>

#include "engine/singleton.h"
#include "game/messages/game.pb.h"
#include "game/messages/game_counting.pb.h"
#include "game/messages/game_judgement.pb.h"
#include "game/paced.h"
#include "net/gateway/request_context.h"

// What the client asks the server of the running game (GameSvrMgr says where that is). Answers come as
// events; see GameSvrService.
class GameSvrCommand : public QObject, public SingletonBase<GameSvrCommand> {
  Q_OBJECT
 public:
  // Start and rebuilding
  void ReqReady();
  void FetchGameEnvRequset();
  void FetchGameAgain();  // repeated at once, it waits a second
  void ReconnectGameEnvRequest();
  void RecoverReadyRequest();  // likewise
  void ReqSynGameTime();
  void HeartBeatRequest();

  // The rule, while it is still open
  void GameRuleRequest(std::optional<qint64> sessionId, const proto::game::GameRule& rule);
  void MakeRuleRequest(const proto::game::GameRule& rule) { GameRuleRequest({}, rule); }
  void GameRuleAnswerRequest(bool accept);  // the message has no room for the answer

  // Moves. The board changes only when the server says so.
  void GameSetPieceRequest(int x, int y, int color);
  void GameSkipSetPieceRequest();
  void GameUndoSetPieceRequest();
  void UndoSetPieceAnswerRequest(bool accept);

  // Talks between the players
  void CalculateRequest();
  void CalculateAnswerRequest(bool accept, proto::game::CalculateProcessType type);
  void ForceCalculateRequest();
  void AIJudgeRequest();
  void AIJudgePBTest(const proto::game::AiJudgeParam& request);
  void Resign();
  void DrawRequest();
  void AnswerDrawRequset(bool accept);
  void PosJudgeRequst(const QString& status, int boardSize, int curStoneColor, const QString& komi,
                      int blackCapture, int whiteCapture);
  void XuZhanRequest();  // a rematch
  void OnXuZhanInvitedRequest(bool accept);
  void CancelXuZhanRequest();

  void CallWebMasterRequst(int roomId, qint64 uid, qint64 opponentUid, int reason, const QString& text);

  // A slow answer is worth waiting for; a link that is lost answers at once.
  static constexpr double kTimeOut = 10;
  void SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request,
                        double timeOut = kTimeOut, RequestContext context = nullptr);
  void SendMsgToGameSvr(int messageId);  // without a body

 private:
  template <class Reply>
  void AskForGame(int messageId);

  Paced recover_, fetch_;
  int rematch_ = 0;  // counts the requests for one
};
