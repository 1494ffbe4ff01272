#pragma once

#include <QString>

#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "engine/singleton.h"
#include "game/messages/game.pb.h"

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

// What the game session asks of the features beside it. src/client fills it; what is left out does nothing.
struct GameHooks : SingletonBase<GameHooks> {
  using Action = std::function<void()>;
  using RoomAction = std::function<void(const proto::game::RoomKey&)>;

  std::function<void(const QualityMark&)> markQuality = [](const QualityMark&) {};
  std::function<std::optional<QualityPhase>(int phase)> qualityPhase = [](int) {
    return std::nullopt;
  };  // if open
  std::function<void(int type, int subType, const QString&, const QString&)> reportSnsFlow =
      [](int, int, const QString&, const QString&) {};

  // Problem battles
  std::function<void(int roomId, int serverId)> enterVersusRoom = [](int, int) {};
  std::function<void(int fieldId)> matchVersus = [](int) {};
  Action cancelVersusMatch = [] {};

  // The inviter's pending invitation: 1 while one through a messenger waits for its number, then the number.
  std::function<qint64&()> inviteSession = [own = std::make_shared<qint64>()]() -> qint64& { return *own; };
  Action sendPlatformInvite = [] {};

  // Heartbeats of other features' servers
  RoomAction beatBroadcast = [](const auto&) {}, beatObserver = [](const auto&) {};
  Action beatFriends = [] {}, beatChats = [] {};
};
