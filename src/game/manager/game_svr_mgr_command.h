#pragma once

#include <QObject>

#include <functional>

#include "engine/singleton.h"
#include "game/messages/room.pb.h"

// What the client asks the game-server manager: matching, invitations, the running game's place.
class GameSvrMgrCommand : public QObject, public SingletonBase<GameSvrMgrCommand> {
  Q_OBJECT
 public:
  void InitGameSvrMgr();  // after the login; a game that the account still plays is resumed
  void QueryLockInfo();
  void SendHearBeatToGameSvrMgr();
  void FetchAllScenePlayerNum();
  bool LooksForGame() const;  // it isn't known yet whether the account still plays one

  void ReqAutoMatching(int fieldId);
  void ReqExitMatching();
  bool IsMatching() const { return isMatching_; }  // as the player has it, whatever the server knows

  void MakeRuleRequest(const proto::room::ClientNegotiationInfo& negotiation,
                       const proto::game::GameRule& rule);
  void InvitePlayerCancelRequest(qint64 sessionId);
  void CancelLostInvitation(std::function<bool()> isMoot);  // whose number never came
  void GameRuleAnswerRequest(bool accept, qint64 sessionId);

  void GetChessbookId(const proto::game::RoomKey&) {}  // the manager has no such request

  void SendMsgToGameSvrMgr(int messageId);
  void SendMsgToGameSvrMgr(int messageId, const google::protobuf::MessageLite& request);

 private:
  bool isMatching_ = false;
  int search_ = 0;  // counts them
};
