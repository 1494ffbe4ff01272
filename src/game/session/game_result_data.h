#pragma once

#include "engine/singleton.h"
#include "foundation/config/play_type_item.h"
#include "game/messages/game.pb.h"

// The field that the game was matched on, and how the last game ended.
class GameResultData : public SingletonBase<GameResultData> {
 public:
  struct GameResult {
    int winColor = 0;  // 1 black, 2 white
    int gameEndReason = 0;
    QString desc;
    float winPoint = 0;  // as sent: hundredths
    float GoldChanged = 0, QiLiChanged = 0;
    int GradeChanged = 0;
  };

  std::shared_ptr<PlayTypeItem::PlayTypeInfo> PlayTypeInfo;
  int PlayingType = 0;
  int SceneId = -1;
  proto::game::FieldCfg FieldCfg;
  GameResult PlayerGameResult;  // emptied when a game starts
  quint64 ToldGame = 0;         // whose result the player has seen

  void Reset() { SceneId = -1; }
  bool IsMatched() const { return SceneId != -1; }
};
