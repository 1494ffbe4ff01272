/*
 * Offers login and account management to the unified layer on top of the lower ORBXLogin and
 * ORBXAccount. Requests go down either by plain forwarding or through methods that adapt the
 * arguments, and their results come back through the event members once Instance has been called.
 * The getters convert a result that the library holds at that moment. Operations that the channel
 * lacks keep their place in the interface: those with an event answer through it, the others just
 * report NotSupported.
 */
#pragma once

#include "platform/account_sdk/orbx/orbx_login.h"
#include "platform/account_sdk/tarn/service_base.h"

namespace TARN::ORBX {

// The account service of the unified layer. Results come through its events; the getters ask the library
// anew.
class ORBXAccountService {
 public:
  using Text = const QString&;
  using Lower = Nimbo::ORBX::ORBXLogin;
  using Accounts = Nimbo::ORBX::ORBXAccount;
  // Call this before sending requests whose results matter: the first call connects the events,
  // and the static methods below don't trigger it.
  static ORBXAccountService& Instance();

  // The two share a type but have separate sources, so a handler for logins doesn't see connect
  // results.
  ResultEvent<TARNLoginResult> LoginResultEvents, ConnectRetEvents;
  // For login operations whose answer carries no account data beyond the base result.
  ResultEvent<TARNBaseResult> LoginBaseResultEvents;
  ResultEvent<TARNAccountResult> AccountEvents;
  // QueryIDToken below answers here with its refusal.
  ResultEvent<TARNIDTokenResult> IDTokenEvents;
  ResultEvent<TARNQrCodeResult> QrCodeRetEvents;

  // These operations have the same name in both layers. One whose name or parameters differ is
  // written out as a method of its own, as LaunchAccountUI is for LoginUI.
  SDK_FORWARD(Login, Lower)   // channel, permissions, subChannel, extraJson
  SDK_FORWARD(Logout, Lower)  // channel, subChannel, channelOnly
  SDK_FORWARD(Bind, Lower)
  SDK_FORWARD(AutoLogin, Lower)
  SDK_FORWARD(SwitchUser, Lower)
  SDK_FORWARD(QueryUserInfo, Lower)
  SDK_FORWARD(LoginWithConfirmCode, Lower)
  SDK_FORWARD(ResetGuest, Lower)
  SDK_FORWARD(CanBind, Lower)
  SDK_FORWARD(Connect, Lower)
  SDK_FORWARD(Unconnect, Lower)
  SDK_FORWARD(BindUI, Lower)
  SDK_FORWARD(Check, Lower)
  SDK_FORWARD(CheckLogin, Lower)
  SDK_FORWARD(BindWithConfirmCode, Lower)
  SDK_FORWARD(CheckUniversalLink, Lower)
  SDK_FORWARD(ChannelPermissionAuth, Lower)
  static void LaunchAccountUI(int, Text extraJson) { Lower::LoginUI(extraJson); }
  // Concerns the result that GetWakeUpAccountRet reads, not the login or connect result.
  static void ClearWakeUpAccountRet() { Lower::ClearWakeUpLoginRet(); }

  // None when the library holds no such result.
  static std::optional<TARNLoginResult> GetAccountResult() {
    // An absent result goes through the converter's std::optional overload, which returns nothing
    // without touching the record conversion. Each call converts afresh, so the caller owns the
    // returned record and may change it.
    return DataConverter::ConvertToTARN(Lower::GetLoginRet());
  }
  static std::optional<TARNLoginResult> GetConnectRet() {
    return DataConverter::ConvertToTARN(Lower::GetConnectRet());
  }
  static std::optional<TARNLoginResult> GetWakeUpAccountRet() {
    return DataConverter::ConvertToTARN(Lower::GetWakeUpLoginRet());
  }

  // Accounts by e-mail address or phone number. A verification code that is no number throws SdkFailure.
  static int GetAccountType(Text account) { return account.contains(u'@') ? 1 : 2; }
  // The code is parsed before the library is called, so a malformed one reaches the caller as an
  // exception and not as an event.
  static void QueryVerifyCodeStatus(Text account, Text verifyCode, int codeType, Text areaCode,
                                    Text extraJson, Text channel, Text langType);
  // Takes no code and so doesn't throw for one; the account may be an address or a number, as the
  // type is worked out from its text.
  static void QueryRegisterStatus(Text account, Text areaCode, Text extraJson, Text channel, Text langType);
  static void QueryReceiveEmail(Text account, Text areaCode, Text extraJson, Text channel, Text langType);
  // The old account is proved by its password, the new one by a code sent to it. The two area
  // codes belong to different accounts and aren't interchangeable.
  static void ModifyAccountWithPassword(Text oldAccount, Text oldPhoneAreaCode, Text password,
                                        Text newAccount, Text newAccountVerifyCode, Text newPhoneAreaCode,
                                        Text channel, Text langType, Text extraJson);
  // Needs a code for each of the two accounts, and both must be numbers.
  static void ModifyAccountWithVerifyCode(Text oldAccount, Text oldAccountVerifyCode, Text oldPhoneAreaCode,
                                          Text newAccount, Text newAccountVerifyCode, Text newPhoneAreaCode,
                                          Text channel, Text langType, Text extraJson);
  // codeType is handed on unchanged; QueryVerifyCodeStatus takes a codeType as well, for checking
  // a code.
  static void RequestVerifyCode(Text account, int codeType, Text areaCode, Text extraJson, Text channel,
                                Text langType);
  // No code is involved, so this variant doesn't throw SdkFailure over one.
  static void ResetPasswordWithOldPassword(Text account, Text oldPassword, Text phoneAreaCode,
                                           Text newPassword, Text channel, Text langType, Text extraJson);
  // Parses the code before calling the library, unlike the variant with the old password.
  static void ResetPasswordWithVerifyCode(Text account, Text verifyCode, Text phoneAreaCode, Text newPassword,
                                          Text channel, Text langType, Text extraJson);

  // What this channel doesn't offer: the event's answer comes before the call returns.
#define NO_SUPPORT(name, event, id, ...)               \
  void name(__VA_ARGS__) const {                       \
    NotSupported(event, id, "IAccountService." #name); \
  }
  // The methods aren't static because they answer through an event of the object. The event
  // decides the result type a handler sees, and the name passed on is built from the macro's first
  // argument, here "IAccountService.QueryCanBind". LoginWithPassword and LoginWithVerifyCode share
  // the id TARN_ACCOUNT_LOGIN, so the id alone doesn't tell them apart.
  NO_SUPPORT(QueryCanBind, AccountEvents, TARN_ACCOUNT_QUERY_CAN_BIND, int, int, Text, Text, Text)
  NO_SUPPORT(QueryBindInfo, AccountEvents, TARN_ACCOUNT_QUERY_BIND_INFO)
  NO_SUPPORT(QueryAccountProfile, AccountEvents, TARN_ACCOUNT_QUERY_ACCOUNT_PROFILE)
  NO_SUPPORT(Register, LoginResultEvents, TARN_ACCOUNT_REGISTER, Text, Text, Text, Text,
             const TARNAccountProfile&, Text)
  NO_SUPPORT(ModifyProfile, AccountEvents, TARN_ACCOUNT_MODIFY_PROFILE, const TARNAccountProfile&)
  NO_SUPPORT(QueryDataProtectionAcceptance, AccountEvents, TARN_ACCOUNT_QUERY_DATA_PROTECTION_ACCEPTANCE)
  NO_SUPPORT(ModifyDataProtectionAcceptance, AccountEvents, TARN_ACCOUNT_MODIFY_DATA_PROTECTION_ACCEPTANCE,
             Text, Text)
  NO_SUPPORT(QueryIDToken, IDTokenEvents, TARN_ACCOUNT_QUERY_TOKEN_ID)
  NO_SUPPORT(QueryUserNameStatus, AccountEvents, TARN_ACCOUNT_QUERY_USER_NAME_STATUS, Text)
  NO_SUPPORT(LoginWithMappedChannel, LoginResultEvents, TARN_ACCOUNT_LOGIN_WITH_MAPPED_CHANNEL, Text, Text,
             Text)
  NO_SUPPORT(BuildMapWithLoggedinChannel, LoginResultEvents, TARN_ACCOUNT_BUILD_MAP_WITH_LOGIN_CHANNEL)
  NO_SUPPORT(QueryLegalDocumentsAcceptedVersion, LoginResultEvents, TARN_ACCOUNT_QUERY_LEGAL_DOCUMENTS)
  NO_SUPPORT(ModifyLegalDocumentsAcceptedVersion, LoginBaseResultEvents, TARN_ACCOUNT_MODIFY_LEGAL_DOCUMENTS,
             Text)
  NO_SUPPORT(Unbind, LoginBaseResultEvents, TARN_ACCOUNT_UNBIND, int, Text, Text)
  NO_SUPPORT(LoginWithPassword, LoginResultEvents, TARN_ACCOUNT_LOGIN, Text, Text, Text, Text, Text, int, int,
             Text, Text)
  NO_SUPPORT(LoginWithVerifyCode, LoginResultEvents, TARN_ACCOUNT_LOGIN, Text, Text, Text, Text, Text, Text)
  NO_SUPPORT(CancelAccountDeletion, LoginBaseResultEvents, TARN_ACCOUNT_CANCEL_ACCOUNT_DELETION)
  NO_SUPPORT(ModifyAccountWithLoginState, AccountEvents, TARN_ACCOUNT_MODIFY_ACCOUNT, Text, Text, Text, Text,
             Text)
  NO_SUPPORT(GenerateTransferCode, LoginResultEvents, TARN_ACCOUNT_GENERATE_TRANSFER_CODE, Text)
  NO_SUPPORT(QueryTransferCode, LoginResultEvents, TARN_ACCOUNT_QUERY_TRANSFER_CODE)
  NO_SUPPORT(TransferAccount, LoginBaseResultEvents, TARN_ACCOUNT_TRANSFER_ACCOUNT, Text, Text)
#undef NO_SUPPORT
  static void SetAccountInfo(Text, int, Text, int, Text) {
    // Without arguments NotSupported is given no event, so a caller must not wait for an answer
    // from this method or from those that follow.
    NotSupported();
  }
  static void RevokeChannelToken() {
    NotSupported();
  }
  static void LoginWithConfirmCodeForMail(Text, Text, Text) {
    NotSupported();
  }
  static void RequestAccountInfo(Text) {
    NotSupported();
  }
  static void RequestBindDataForAccount(Text, Text, Text) {
    NotSupported();
  }
  static void RequestGetRecentLoginDays(Text, Text) {
    NotSupported();
  }
  static std::optional<TARNIDTokenResult> GetIDTokenResult() {
    // The comma operator makes the report first and then yields the absent result.
    return NotSupported(), std::nullopt;
  }
  // Does nothing at all, without even the NotSupported report of the methods above, and so does
  // UnInstall.
  static void SetInstallChannel(Text) {}
  static void UnInstall() {}

 private:
  // Private, so that outside code goes through Instance and can't make the connections a second
  // time.
  ORBXAccountService();
};

}  // namespace TARN::ORBX

namespace TARN {
using IAccountService = ORBX::ORBXAccountService;
}
