#pragma once

#include <QObject>

#include <map>
#include <vector>

#include "analysis/messages/kairo.pb.h"
#include "engine/singleton.h"

using KairoTasks = std::vector<proto::kairo::ItemStatus>;
using KairoUseTimes = std::map<int, std::vector<qint64>>;  // by KaiRoRecordItem::Type

// The signed-in player's points and tasks.
struct KairoTaskState {
  KairoTasks taskList;
  bool canGetAll = false;
  int totalNum = 0;
  bool isInit = false;
  int initscore = 0;
  int isfilli_invitor = 0;
  qint64 invitorUid = 0;
  QString latest_time;
  KairoUseTimes useDetailDic;
};

// Keeps them for the AI hub, and tells its events. KairoTaskAndScoreNetManager fills it.
class KairoTaskAndScoreData : public QObject,
                              public KairoTaskState,
                              public SingletonBase<KairoTaskAndScoreData> {
 public:
  void Init();

  bool CheckCanGetAll();
  void UpdateTaskList(KairoTasks tasks);  // without those that this installation doesn't offer
  void UpdateTaskListItem(const proto::kairo::ItemStatus& task);
  void AddScore(int points) { totalNum += points; }
  KairoTaskState GetInitData();

  void RefreshTaskList() const;
  void RefreshScore();
};
