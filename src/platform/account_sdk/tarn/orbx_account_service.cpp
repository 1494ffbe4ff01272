/*
 * Connects the lower login and account events to those of the unified layer and sends account
 * requests down to the library. The constructor makes the connections once, when Instance is first
 * called. The request methods hold no state: they work out the account type, turn verification
 * codes into numbers and put the arguments into the order that the lower call takes.
 */
#include "platform/account_sdk/tarn/orbx_account_service.h"

#include "engine/literals.h"

namespace TARN::ORBX {
namespace {

// The first two tell Modify and ResetPassword how the user proves ownership of the account;
// kNoCode fills the code's place when a password does so.
constexpr int kByCode = 1, kByPassword = 2, kNoCode = -1;

// Surrounding blanks are dropped, and leading zeros are lost: " 0123 " becomes 123. Text such as
// "12a", or a number too large for int, throws while the arguments are being evaluated, so the
// library isn't called at all.
int Code(const QString& text) {
  return sdk::ToNumber<int>(Json(text));
}

}  // namespace

// The static methods work without this object, but the connections below exist only after the
// first call here.
ORBXAccountService& ORBXAccountService::Instance() {
  static ORBXAccountService service;
  return service;
}

ORBXAccountService::ORBXAccountService() {
  // Each lower event needs an upper one whose result type DataConverter can produce from it.
  PassOn(Lower::LoginBaseRetEvent, LoginBaseResultEvents,
         "OnTARNLoginBaseRet json= ", "No callback for TARNLoginBaseRetEvent !");
  PassOn(Lower::LoginRetEvent, LoginResultEvents,
         "OnTARNLoginRet json= ", "No callback for TARNLoginRetEvent !");
  PassOn(Lower::ConnectRetEvent, ConnectRetEvents,
         "nTARNConnectRet json= ", "No callback for TARNConnectRetEvent !");
  PassOn(Accounts::AccountEvent, AccountEvents,
         "OnTARNAccountRet json = ", "No callback for TARNAccountEvent!");
}

void ORBXAccountService::QueryVerifyCodeStatus(Text account, Text verifyCode, int codeType, Text areaCode,
                                               Text extraJson, Text channel, Text langType) {
  // The account type is derived from the text: "a@b" gives 1, digits alone give 2. Most parameters
  // are texts, so the compiler won't notice two that are swapped.
  Accounts::GetVerifyCodeStatus(channel, account, GetAccountType(account), Code(verifyCode), codeType,
                                langType, areaCode, extraJson);
}

void ORBXAccountService::QueryRegisterStatus(Text account, Text areaCode, Text extraJson, Text channel,
                                             Text langType) {
  Accounts::GetRegisterStatus(channel, account, GetAccountType(account), langType, areaCode, extraJson);
}

void ORBXAccountService::QueryReceiveEmail(Text account, Text areaCode, Text extraJson, Text channel,
                                           Text langType) {
  Accounts::GetReceiveEmail(channel, account, GetAccountType(account), langType, areaCode, extraJson);
}

void ORBXAccountService::ModifyAccountWithPassword(Text oldAccount, Text oldPhoneAreaCode, Text password,
                                                   Text newAccount, Text newAccountVerifyCode,
                                                   Text newPhoneAreaCode, Text channel, Text langType,
                                                   Text extraJson) {
  // The old account's code is replaced by kNoCode, but the new account must still be confirmed, so
  // its code has to be a number here too.
  Accounts::Modify(channel, kByPassword, oldAccount, GetAccountType(oldAccount), kNoCode,
                   Code(newAccountVerifyCode), password, newAccount, GetAccountType(newAccount),
                   newPhoneAreaCode, langType, oldPhoneAreaCode, extraJson);
}

void ORBXAccountService::ModifyAccountWithVerifyCode(Text oldAccount, Text oldAccountVerifyCode,
                                                     Text oldPhoneAreaCode, Text newAccount,
                                                     Text newAccountVerifyCode, Text newPhoneAreaCode,
                                                     Text channel, Text langType, Text extraJson) {
  // Both codes are converted, and either one can throw.
  Accounts::Modify(channel, kByCode, oldAccount, GetAccountType(oldAccount), Code(oldAccountVerifyCode),
                   Code(newAccountVerifyCode), u""_s, newAccount, GetAccountType(newAccount),
                   newPhoneAreaCode, langType, oldPhoneAreaCode, extraJson);
}

void ORBXAccountService::RequestVerifyCode(Text account, int codeType, Text areaCode, Text extraJson,
                                           Text channel, Text langType) {
  // Here codeType comes before the account type, while GetVerifyCodeStatus takes them the other
  // way round; both are int.
  Accounts::RequestVerifyCode(channel, account, codeType, GetAccountType(account), langType, areaCode,
                              extraJson);
}

void ORBXAccountService::ResetPasswordWithOldPassword(Text account, Text oldPassword, Text phoneAreaCode,
                                                      Text newPassword, Text channel, Text langType,
                                                      Text extraJson) {
  // The lower call takes the new password before the old one, unlike this method's own parameters.
  Accounts::ResetPassword(channel, kByPassword, account, newPassword, oldPassword, GetAccountType(account),
                          kNoCode, langType, phoneAreaCode, extraJson);
}

void ORBXAccountService::ResetPasswordWithVerifyCode(Text account, Text verifyCode, Text phoneAreaCode,
                                                     Text newPassword, Text channel, Text langType,
                                                     Text extraJson) {
  // The old password's place gets an empty text, as the code takes over its role.
  Accounts::ResetPassword(channel, kByCode, account, newPassword, u""_s, GetAccountType(account),
                          Code(verifyCode), langType, phoneAreaCode, extraJson);
}

}  // namespace TARN::ORBX
