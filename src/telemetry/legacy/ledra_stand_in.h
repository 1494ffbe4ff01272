#pragma once

#include <QByteArray>
#include <QVariant>

#include <deque>
#include <map>
#include <set>

#include "engine/singleton.h"

// What stands behind ledra_library.h here. It sends nothing anywhere: it keeps the settings and the latest
// records in memory, and takes them only between ralk_initialize and ralk_release_instance.
struct LedraStandIn : SingletonBase<LedraStandIn> {
  struct Record {
    int source = 0;
    QByteArray name, data;
  };
  static constexpr int kNotStarted = 1;

  bool started = false;
  QByteArray sessionId;
  std::map<QByteArray, QVariant> settings, deviceInfo;
  std::set<QByteArray> uncollected;  // keys of deviceInfo
  std::deque<Record> records;
  std::deque<QByteArray> uploadResults;
};
