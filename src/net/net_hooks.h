#pragma once

#include <QByteArray>
#include <QString>

#include <array>
#include <functional>
#include <utility>
#include <vector>

#include "engine/singleton.h"
#include "telemetry/messages/statisticshttp.pb.h"

// Requests that follow every successful gateway login, sent in this order.
enum class AfterLogin {
  PresenceLogin,  // its success ends the player's login
  GradeWithDevice,
  PrivateChatLogin,
  VersusStatus,
  VersusConfig,
  ActivityPopup,
  OnlineState,
  Count
};

// What the links need from features and screens, which rest on them. src/client fills it at start-up;
// whatever is left out does nothing.
struct NetHooks : SingletonBase<NetHooks> {
  using Action = std::function<void()>;
  using Query = std::vector<std::pair<QString, QString>>;
  using Reply = std::function<void(const QByteArray&)>;  // called once; with nothing when the request failed

  std::array<Action, static_cast<size_t>(AfterLogin::Count)> afterLogin;
  void SetAfterLogin(AfterLogin step, Action action) {
    afterLogin[static_cast<size_t>(step)] = std::move(action);
  }

  std::function<void(const QString& url, const Query& query, Reply reply)> webGet =
      [](const QString&, const Query&, const Reply&) {};
  std::function<void(const QString& url, const QByteArray& json, Reply reply)> webPostJson =
      [](const QString&, const QByteArray&, const Reply&) {};

  Action reportPresence = [] {};  // once a minute while signed in
  Action freeGameClocks = [] {
  };  // the player was signed in elsewhere: the running game's clocks are no longer ours
  std::function<void(qint64 seconds)> serverTime = [](qint64) {};  // with every heartbeat

  std::function<void(int opCode, const QString& failure)> loginTraced = [](int, const QString&) {};
  Action connectionLostTraced = [] {};
  std::function<void(const StatisticsHttp::OfflineRecord&)> recordOffline = [](const auto&) {};

  std::function<void(int logicalId, const QByteArray& body)> transitMessage = [](int, const QByteArray&) {
  };  // bets
  std::function<void(double seconds)> showLoadRing = [](double) {};
  Action closeMessageBox = [] {};
};
