#pragma once

#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/orbx/delivery.h"
#include "platform/account_sdk/orbx/orbx_account_records.h"

namespace Nimbo::ORBX {

// Signing in through the account SDK. Everything but the getters answers later, through an event.
class ORBXLogin {
 public:
  using Text = const QString&;
  inline static ResultEvent<ORBXBaseRet> LoginBaseRetEvent;
  inline static ResultEvent<ORBXLoginRet> LoginRetEvent, ConnectRetEvent;

  static void Login(Text channel, Text permissions, Text subChannel, Text extraJson) {
    Lib().Call({"loginAdapter", "Login", "login channel= %1 permissions=%2 subChannel=%3 extraJson=%4"},
               channel, permissions, subChannel, extraJson);
  }
  static void ChannelPermissionAuth(Text channel, Text permissions, Text subChannel, Text extraJson) {
    Lib().Call({"channelPermissionAuthAdapter", "VideoChannelAuth",
                "channelPermissionAuth channel= %1 permissions=%2 subChannel=%3 extraJson=%4"},
               channel, permissions, subChannel, extraJson);
  }
  static void CheckUniversalLink(Text channel, Text subChannel, Text extraJson) {
    Lib().Call({"checkUniversalLinkAdapter", "CheckUniversalLink",
                "CheckUniversalLink channel= %1 subChannel=%2 extraJson=%3"},
               channel, subChannel, extraJson);
  }
  static void Logout(Text channel, Text subChannel, bool channelOnly) {
    Lib().Call({"logoutAdapter", "Logout", "Logout channel=%1 subChannel=%2 channelOnly=%3"}, channel,
               subChannel, channelOnly);
  }
  static void Bind(Text channel, Text permissions, Text subChannel, Text extraJson) {
    Lib().Call({"bindAdapter", "Bind", "Bind channel=%1 permissions=%2 subChannel=%3 extraJson=%4"}, channel,
               permissions, subChannel, extraJson);
  }
  static void CanBind(Text channel, Text channelInfo, Text extraJson) {
    Lib().Call({"canBindAdapter", "CanBind", "CanBind channel=%1 channelInfo=%2 extraJson=%3"}, channel,
               channelInfo, extraJson);
  }
  static void Connect(Text channel, Text permissions, Text subChannel, Text extraJson) {
    Lib().Call({"connectAdapter", "Connect", "connect channel= %1 permissions=%2 subChannel=%3 extraJson=%4"},
               channel, permissions, subChannel, extraJson);
  }
  static void Unconnect(Text channel) {
    Lib().Call({"unconnectAdapter", "unconnect", "unconnect channel= %1"}, channel);
  }
  static void AutoLogin() { Lib().Call({"autoLoginAdapter", "AutoLogin", "AutoLogin"}); }
  static bool SwitchUser(bool useLaunchUser) {
    return Lib().Ask(false, {"switchUserAdapter", "SwitchUser", "SwitchUser useLaunchUser=%1"},
                     useLaunchUser);
  }
  static void QueryUserInfo() { Lib().Call({"queryUserInfoAdapter", "QueryUserInfo", "QueryUserInfo"}); }
  static void LoginWithConfirmCode(int actionType, Text confirmcode, Text extraJson) {
    Lib().Call({"loginWithConfirmcodeAdapter", "LoginWithConfirmCode",
                "LoginWithConfirmCode confirmcode= %2 actionType%1 extraJson%3"},
               actionType, native::Secret{confirmcode}, extraJson);
  }
  static void ResetGuest() { Lib().Call({"resetGuestAdapter", "ResetGuest", "ResetGuest Account"}); }
  static void LoginUI(Text extraJson) { Lib().Call({"loginUIAdapter", "LoginUI", "LoginUI"}, extraJson); }
  static void BindUI(Text extraJson) { Lib().Call({"bindUIAdapter", "BindUI", "BindUI"}, extraJson); }
  static void Check(Text channel, Text permissions, Text subChannel, Text extraJson) {
    Lib().Call({"checkAdapter", "Check", "Check"}, channel, permissions, subChannel, extraJson);
  }
  static void CheckLogin(Text channel, Text permissions, Text subChannel, Text extraJson) {
    Lib().Call({"checkLoginAdapter", "CheckLogin", "CheckLogin"}, channel, permissions, subChannel,
               extraJson);
  }
  static void BindWithConfirmCode(Text confirmCode, int channelID, Text extraJson) {
    Lib().Call({"bindWithConfirmCodeAdapter", "BindWithConfirmCode", "BindWithConfirmCode"},
               native::Secret{confirmCode}, channelID, extraJson);
  }

  // The library's last result; none when there is none.
  static std::optional<ORBXLoginRet> GetLoginRet() { return Kept("getLoginRetAdapter", "GetLoginRet"); }
  static std::optional<ORBXLoginRet> GetConnectRet() { return Kept("getConnectRetAdapter", "GetConnectRet"); }
  static std::optional<ORBXLoginRet> GetWakeUpLoginRet();
  static void ClearWakeUpLoginRet();

  static void OnLoginRet(Text json) {
    Deliver("OnLoginRet json= ", "No callback for LoginRetEvent !", LoginRetEvent, json);
  }
  static void OnLoginBaseRet(Text json) {
    Deliver("OnLoginBaseRet json= ", "No callback for LoginBaseRetEvent !", LoginBaseRetEvent, json);
  }
  static void OnConnectRet(Text json) {
    Deliver("OnConnectRet json= ", "No callback for ConnectRetEvent !", ConnectRetEvent, json);
  }

 private:
  static NativeLibrary& Lib() { return OrbxBridgeAdapter(); }
  static std::optional<ORBXLoginRet> Kept(const char* entry, const char* name);
};

// Operations on accounts named by e-mail address or phone number. Account type 1 is an address, 2 a number;
// verify type 1 checks a code, 2 a password.
class ORBXAccount {
 public:
  using Text = const QString&;
  inline static ResultEvent<ORBXAccountRet> AccountEvent;

  static void GetVerifyCodeStatus(Text channel, Text account, int accountType, int verifyCode, int codeType,
                                  Text langType, Text areaCode, Text extraJson) {
    Call("getVerifyCodeStatusAdapter", "GetVerifyCodeStatusAdapter", "GetVerifyCodeStatusAdapter channel= %1",
         channel, account, accountType, verifyCode, codeType, langType, areaCode, extraJson);
  }
  static void GetRegisterStatus(Text channel, Text account, int accountType, Text langType, Text areaCode,
                                Text extraJson) {
    Call("getRegisterStatusAdapter", "GetRegisterStatus", "GetRegisterStatus channel= %1", channel, account,
         accountType, langType, areaCode, extraJson);
  }
  static void GetReceiveEmail(Text channel, Text account, int accountType, Text langType, Text areaCode,
                              Text extraJson) {
    Call("getReceiveEmailAdapter", "GetReceiveEmail", "GetReceiveEmail channel= %1", channel, account,
         accountType, langType, areaCode, extraJson);
  }
  static void Modify(Text channel, int verifyType, Text account, int accountType, int verifyCode,
                     int verifyCodeModify, Text password, Text accountModify, int accountTypeModify,
                     Text areaCodeModify, Text langType, Text areaCode, Text extraJson) {
    Call("modifyAdapter", "Modify", "Modify channel= %1", channel, verifyType, account, accountType,
         verifyCode, verifyCodeModify, password, accountModify, accountTypeModify, areaCodeModify, langType,
         areaCode, extraJson);
  }
  static void RequestVerifyCode(Text channel, Text account, int codeType, int accountType, Text langType,
                                Text areaCode, Text extraJson) {
    Call("requestVerifyCodeAdapter", "RequestVerifyCode", "RequestVerifyCode channel= %1", channel, account,
         codeType, accountType, langType, areaCode, extraJson);
  }
  static void ResetPassword(Text channel, int verifyType, Text account, Text password, Text oldPassword,
                            int accountType, int verifyCode, Text langType, Text areaCode, Text extraJson) {
    Call("resetPasswordAdapter", "ResetPassword", "ResetPassword channel= %1", channel, verifyType, account,
         password, oldPassword, accountType, verifyCode, langType, areaCode, extraJson);
  }
  static void VerifyPassword(Text channel, Text account, Text password, int accountType, Text langType,
                             Text areaCode, Text extraJson) {
    Call("verifyPasswordAdapter", "VerifyPassword", "VerifyPassword channel= %1", channel, account, password,
         accountType, langType, areaCode, extraJson);
  }

  static void OnAccountRet(Text json) {
    Deliver("OnAccountRet json= ", "No callback for AccountEvent!", AccountEvent, json);
  }

 private:
  template <class... A>
  static void Call(const char* entry, const char* name, const char* label, const A&... args) {
    OrbxBridgeAdapter().Call({entry, name, label}, args...);  // only the channel is logged
  }
};

}  // namespace Nimbo::ORBX
