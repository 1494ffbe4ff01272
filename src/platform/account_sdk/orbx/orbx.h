#pragma once

#include "platform/account_sdk/orbx/delivery.h"
#include "platform/account_sdk/orbx/orbx_base_ret.h"

namespace Nimbo::ORBX {

// The lower binding's own state.
class ORBX {
 public:
  static constexpr char LibName[] = "ORBXBridgeAdapter";
  inline static bool isDebug = true;  // the SDK log shows everything; else only errors
  inline static ResultEvent<ORBXBaseRet> InitRetEvent;

  // Sets the log's level, takes the library's results and starts the crash reporters.
  static void Init();
  static void OnInitRet(const QString& json);
};

}  // namespace Nimbo::ORBX
