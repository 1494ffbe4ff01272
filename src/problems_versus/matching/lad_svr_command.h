#pragma once

#include <set>

#include "engine/singleton.h"
#include "net/gateway/request_context.h"

// Requests to the match server of the battles. Those about an invite room take its rule or key from
// LADInviteData; the replies reach LADSvrService.
class LADSvrCommand : public SingletonBase<LADSvrCommand> {
 public:
  void QueryStatuesRequest(RequestContext context = nullptr);
  void FecthGameConfig();  // the fields
  void AutoMatchRequest(int id);
  void CancelAutoMatchRequest();
  void CreateInviteRoomRequest();
  void EnterInviteRoomRequest();
  void ExitInviteRoomRequest();
  void StartInviteRoomRequest();

  // The player has called his search off, or left his invite room, whatever the server knows.
  bool HasWithdrawn(int matchType) const { return withdrawn_.contains(matchType); }
  bool HasWithdrawnFrom(int matchType, int battleRoom) const;  // before he was there
  void ForgetWithdrawals() { withdrawn_.clear(); }

 private:
  std::set<int> withdrawn_;  // match types
};
