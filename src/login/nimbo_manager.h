#pragma once

#include <QString>

#include "engine/singleton.h"
#include "platform/account_sdk/orbx/orbx_base_ret.h"

// Sets up the account SDK and what rests on it; the start-up calls it once.
class NimboManager : public SingletonBase<NimboManager> {
 public:
  void Init();
  void BeforeDrop();

 private:
  static void ORBX_InitRetEvent(const Nimbo::ORBX::ORBXBaseRet&);
};

// What the SDK knows about this installation.
class NimboCommon {
 public:
  static bool IsXJInstalled();     // the chat app
  static bool IsParloInstalled();  // the messenger
  static QString GetChannelID();   // the distribution channel; asked until it is known

 private:
  friend class NimboManager;
  inline static QString channelId_;
};
