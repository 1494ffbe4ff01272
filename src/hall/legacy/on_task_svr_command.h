#pragma once

#include <QtGlobal>

#include "engine/singleton.h"
#include "hall/messages/task.pb.h"

// The requests to the server of tasks and awards. It also keeps the tree that a player plants and that
// ripens into coins.
class OnTaskSvrCommand : public SingletonBase<OnTaskSvrCommand> {
 public:
  // These two send nothing, and say false, for a uid that doesn't fit their 31 bits.
  bool OnSendTaskStatusList(qint64 taskId);
  bool OnAdWatchClearLoseRecord();

  void OnTaskAward();  // the AI points for the day's advert
  int FetchAppOnlineTreeStatusRequest(proto::task::AppOnlineTreeType treeType);
  int GetAppOnlineTreeAwardRequest(proto::task::AppOnlineTreeType treeType);
  int ConsumePropSendMsgToShopSvr(int itemId);  // plants a tree
  void OnSendAnswerTaskCard();

  void SendMsgToTaskSvr(int messageId, const google::protobuf::MessageLite& request);
  void SendMsgToSvr(int messageId, const google::protobuf::MessageLite& request, int serverType);
  void SendMsgToSvr(int messageId, int serverType);  // without a body
};
