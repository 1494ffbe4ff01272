/*
 * Holds the bean and diamond balances, a session state and the friend-ranking state as plain
 * public fields of one singleton, with no logic and no notice of changes.
 */
#pragma once

#include <QDateTime>

#include "engine/singleton.h"
#include "engine/text/json.h"

struct BeanDiamandInfo {
  qint64 beanNumber = 0;
  int diamondNumber = 0;
};

enum class ORBXSessionState { None, Sending, Finish, Fail };

// Values that the commands of all contexts share.
class GlobalModel : public SingletonBase<GlobalModel> {
 public:
  BeanDiamandInfo beanDiamandInfo;
  ORBXSessionState NetState = ORBXSessionState::None;
  int MyFriendRank = -1, TotalFriends = 0, FriendRankReqLen = 30, FriendMyRankReqFor = 3, ActiveRank = -1;
  bool StartCmp = false, EndCmp = false;
  QDateTime FirstTime;
  Json FriendRankList, CacheFriendRankList;
};
