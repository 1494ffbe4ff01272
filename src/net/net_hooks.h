#pragma once

#include <QByteArray>
#include <QString>

#include <array>
#include <functional>
#include <utility>
#include <vector>

#include "engine/singleton.h"
#include "engine/slot.h"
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

// What the links need from features and screens, which rest on them.
struct NetHooks : SingletonBase<NetHooks> {
  using Action = Slot<void()>;
  using Query = std::vector<std::pair<QString, QString>>;
  using Reply = std::function<void(const QByteArray&)>;  // called once; with nothing when the request failed

  std::array<Action, static_cast<size_t>(AfterLogin::Count)> afterLogin{
      Action("AfterLogin::PresenceLogin"),    Action("AfterLogin::GradeWithDevice"),
      Action("AfterLogin::PrivateChatLogin"), Action("AfterLogin::VersusStatus"),
      Action("AfterLogin::VersusConfig"),     Action("AfterLogin::ActivityPopup"),
      Action("AfterLogin::OnlineState")};
  void SetAfterLogin(AfterLogin step, std::function<void()> action) {
    afterLogin[static_cast<size_t>(step)] = std::move(action);
  }

  Slot<void(const QString& url, const Query& query, Reply reply)> webGet{"NetHooks::webGet"};
  Slot<void(const QString& url, const QByteArray& json, Reply reply)> webPostJson{"NetHooks::webPostJson"};

  Action reportPresence{"NetHooks::reportPresence"};  // once a minute while signed in
  // The player was signed in elsewhere: the running game's clocks are no longer ours.
  Action freeGameClocks{"NetHooks::freeGameClocks"};
  Slot<void(qint64 seconds)> serverTime{"NetHooks::serverTime"};  // with every heartbeat

  Slot<void(int opCode, const QString& failure)> loginTraced{"NetHooks::loginTraced"};
  Action connectionLostTraced{"NetHooks::connectionLostTraced"};
  Slot<void(const StatisticsHttp::OfflineRecord&)> recordOffline{"NetHooks::recordOffline"};

  Slot<void(int logicalId, const QByteArray& body)> transitMessage{"NetHooks::transitMessage"};  // bets
  Slot<void(double seconds)> showLoadRing{"NetHooks::showLoadRing"};
  Action closeMessageBox{"NetHooks::closeMessageBox"};
};
