#pragma once

#include "platform/account_sdk/method_ids.h"
#include "platform/account_sdk/orbx/orbx_account_records.h"
#include "platform/account_sdk/orbx/orbx_service_records.h"
#include "platform/account_sdk/tarn/tarn_records.h"

namespace TARN::ORBX {

// Turns the records of the lower binding into those of the account layer, and two requests the other way.
// What can't be converted, such as a friend result without its list, throws SdkFailure.
class DataConverter {
 public:
  static TARNMethodID ConvertToTARN(int methodNameId);  // METHODID_UNDEFINE for those without an upper one

  static TARNBaseResult ConvertToTARN(const Nimbo::ORBX::ORBXBaseRet& ret);
  static TARNLoginResult ConvertToTARN(const Nimbo::ORBX::ORBXLoginRet& ret);
  static TARNAccountResult ConvertToTARN(const Nimbo::ORBX::ORBXAccountRet& ret);
  static TARNExtendResult ConvertToTARN(const Nimbo::ORBX::ORBXExtendRet& ret);
  static TARNFriendResult ConvertToTARN(const Nimbo::ORBX::ORBXFriendRet& ret);
  static TARNNoticeRet ConvertToTARN(const Nimbo::ORBX::ORBXNoticeRet& ret);
  static TARNNoticeInfo ConvertToTARN(const Nimbo::ORBX::ORBXNoticeInfo& info);
  static TARNNoticeTextInfo ConvertToTARN(const Nimbo::ORBX::ORBXNoticeTextInfo& info);
  static TARNNoticePictureInfo ConvertToTARN(const Nimbo::ORBX::ORBXNoticePictureInfo& info);
  static TARNPushResult ConvertToTARN(const Nimbo::ORBX::ORBXPushRet& ret);
  static TARNToolsResult ConvertToTARN(const Nimbo::ORBX::ORBXToolsRet& ret);
  static TARNToolsFreeFlowInfo ConvertToTARN(const Nimbo::ORBX::ORBXToolsFreeFlowInfo& info);
  static TARNToolsFreeFlowResult ConvertToTARN(const Nimbo::ORBX::ORBXToolsFreeFlowRet& ret);
  static TARNWebViewRet ConvertToTARN(const Nimbo::ORBX::ORBXWebViewRet& ret);
  static TARNFriendReqInfo ConvertToTARN(const Nimbo::ORBX::ORBXFriendReqInfo& info);
  static TARNLocalNotification ConvertToTARN(const Nimbo::ORBX::ORBXLocalNotification& notification);

  static Nimbo::ORBX::ORBXFriendReqInfo ConvertToORBX(const TARNFriendReqInfo& info);
  static Nimbo::ORBX::ORBXLocalNotification ConvertToORBX(const TARNLocalNotification& notification);
  static Nimbo::ORBX::ORBXWebViewOrientation ConvertToORBX(int type);  // Auto for what it doesn't know
  static int getLevel(int level) { return level >= 1 && level <= 5 ? level : 0; }

  // Absent stays absent.
  template <class T>
  static auto ConvertToTARN(const std::optional<T>& ret) -> std::optional<decltype(ConvertToTARN(*ret))> {
    if (!ret) return {};
    return ConvertToTARN(*ret);
  }
};

}  // namespace TARN::ORBX
