#pragma once

#include <QString>

#include "engine/singleton.h"

// Requests to the match server of the battles. Those about an invite room take its rule or key from
// LADInviteData; the replies reach LADSvrService, with that key as their context.
class LADSvrCommand : public SingletonBase<LADSvrCommand> {
 public:
  void QueryStatuesRequest();
  void FecthGameConfig();  // the fields
  void AutoMatchRequest(int id);
  void CancelAutoMatchRequest();
  void CreateInviteRoomRequest();
  void EnterInviteRoomRequest();
  void ExitInviteRoomRequest();
  void ExitInviteRoomRequest(const QString& key);
  void StartInviteRoomRequest();
};
