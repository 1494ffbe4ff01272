#pragma once

#include "engine/singleton.h"

// Requests to the match server of the battles. Those about an invite room take its rule or key from
// LADInviteData; the replies reach LADSvrService.
class LADSvrCommand : public SingletonBase<LADSvrCommand> {
 public:
  void QueryStatuesRequest();
  void FecthGameConfig();  // the fields
  void AutoMatchRequest(int id);
  void CancelAutoMatchRequest();
  void CreateInviteRoomRequest();
  void EnterInviteRoomRequest();
  void ExitInviteRoomRequest();
  void StartInviteRoomRequest();

  bool IsMatching() const { return isMatching_; }  // as the player has it, whatever the server knows

 private:
  bool isMatching_ = false;
};
