#pragma once

#include <QString>

#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "engine/singleton.h"
#include "engine/slot.h"
#include "game/messages/game.pb.h"

namespace NEXAMessage {
struct MsgCGIInvite;
}

// One step of a phase of the quality trace; `phase` and `event` are the reporter's numbers.
struct QualityMark {
  int phase = 0, event = 0, code = 0;
  QString codeMsg = {};
  std::vector<std::pair<QString, QString>> arguments = {};
  bool isStart = false, isEnd = false;
};
struct QualityPhase {
  qint64 startTime = 0, lastTime = 0;  // milliseconds
  int lastSubtype = 0;
};

// What the game session asks of the features that rest on it.
struct GameHooks : SingletonBase<GameHooks> {
  Slot<void(const QualityMark&)> markQuality{"GameHooks::markQuality"};
  Slot<std::optional<QualityPhase>(int phase)> qualityPhase{"GameHooks::qualityPhase"};  // if open
  Slot<void(int type, int subType, const QString&, const QString&)> reportSnsFlow{"GameHooks::reportSnsFlow"};

  // Problem battles
  Slot<void(int roomId, int serverId)> enterVersusRoom{"GameHooks::enterVersusRoom"};
  Slot<void(int fieldId)> matchVersus{"GameHooks::matchVersus"};
  Slot<void()> cancelVersusMatch{"GameHooks::cancelVersusMatch"};
  Slot<bool()> isInVersusInviteRoom{"GameHooks::isInVersusInviteRoom"};
  Slot<void(const NEXAMessage::MsgCGIInvite&)> openVersusInvite{
      "GameHooks::openVersusInvite"};  // from a link

  // Heartbeats of other features' servers
  Slot<void(const proto::game::RoomKey&)> beatBroadcast{"GameHooks::beatBroadcast"};
  Slot<void(const proto::game::RoomKey&)> beatObserver{"GameHooks::beatObserver"};
};
