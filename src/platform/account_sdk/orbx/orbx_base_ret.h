#pragma once

#include "platform/account_sdk/sdk_record.h"

namespace Nimbo::ORBX {

// What every result of the account SDK begins with.
struct ORBXBaseRet : JsonSerializable {
  int MethodNameId = 0;  // an ORBXMethodNameID
  int RetCode = 0;       // an ORBXError
  QString RetMsg;
  int ThirdCode = 0;  // the platform's own code and message
  QString ThirdMsg, ExtraJson;
  SDK_RECORD(ORBXBaseRet, JsonSerializable, PROP(MethodNameId, "methodNameID"), PROP(RetCode, "retCode"),
             PROP(RetMsg, "retMsg"), PROP(ThirdCode, "ret"), PROP(ThirdMsg, "msg"),
             PROP(ExtraJson, "extraJson"))
};

}  // namespace Nimbo::ORBX
