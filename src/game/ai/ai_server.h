/*
 * Gives the AI game one shared object for starting, asking for moves and leaving, with answers
 * coming back as AIGameMsgID events.
 */
#pragma once

#include <google/protobuf/message_lite.h>

#include <QByteArray>

#include "engine/singleton.h"
#include "game/ai/ai_game.h"

// The link to the AI opponent's server.
class AIServer : public SingletonBase<AIServer> {
 public:
  void AI_INIT(const AIGameInitDto& game);  // SC_GAME_INIT answers
  // SC_NEXT_MOVE answers, also after a failure.
  void AI_GET_NEXT_MOVE(const AIGetNextMoveDto& position);
  void AI_LEAVE();
  void SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request);
  void Process(int result, int messageId, const QByteArray& body);
};
