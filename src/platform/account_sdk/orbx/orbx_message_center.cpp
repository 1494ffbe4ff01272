#include "platform/account_sdk/orbx/orbx_message_center.h"

#include <cstring>

#include "engine/literals.h"
#include "platform/account_sdk/method_ids.h"
#include "platform/account_sdk/orbx/orbx.h"
#include "platform/account_sdk/orbx/orbx_crash.h"
#include "platform/account_sdk/orbx/orbx_friend.h"
#include "platform/account_sdk/orbx/orbx_login.h"
#include "platform/account_sdk/orbx/orbx_notice.h"
#include "platform/account_sdk/orbx/orbx_places.h"
#include "platform/account_sdk/orbx/orbx_push.h"
#include "platform/account_sdk/orbx/orbx_tools.h"
#include "platform/account_sdk/orbx/orbx_web_view.h"

namespace Nimbo::ORBX {
namespace {

// Which feature takes which results. What isn't named here has no taker.
struct Route {
  int first, last;
  void (*handler)(const QString& json);
};
constexpr Route kRoutes[] = {
    {ORBX_INIT, ORBX_INIT, ORBX::OnInitRet},
    {ORBX_LOGIN_AUTOLOGIN, ORBX_LOGIN_QUERYUSERINFO, ORBXLogin::OnLoginRet},
    {ORBX_LOGIN_LOGOUT, ORBX_LOGIN_LOGOUT, ORBXLogin::OnLoginBaseRet},
    {ORBX_LOGIN_LOGINWITHCONFIRMCODE, ORBX_LOGIN_LOGINWITHCONFIRMCODE, ORBXLogin::OnLoginRet},
    {ORBX_LOGIN_WAKEUP, ORBX_LOGIN_RESETGUEST, ORBXLogin::OnLoginBaseRet},
    {ORBX_LOGIN_LOGINUI, ORBX_LOGIN_LOGINUI, ORBXLogin::OnLoginRet},
    {ORBX_LOGIN_CONNECT, ORBX_LOGIN_CONNECT, ORBXLogin::OnConnectRet},
    {ORBX_LOGIN_GETCONNECTRESULT, ORBX_LOGIN_GETCONNECTRESULT, ORBXLogin::OnConnectRet},
    {ORBX_LOGIN_BINDUI, ORBX_LOGIN_BINDUI, ORBXLogin::OnLoginRet},
    {ORBX_LOGIN_CANBIND, ORBX_LOGIN_CANBIND, ORBXLogin::OnLoginBaseRet},
    {ORBX_LOGIN_CHECK_UL, ORBX_LOGIN_CHECK_UL, ORBXLogin::OnLoginBaseRet},
    {ORBX_LOGIN_CHECK_AND_LOGIN, ORBX_LOGIN_BIND_WITH_CONFIRMCODE, ORBXLogin::OnLoginRet},
    {ORBX_PERMISSION_AUTH, ORBX_PERMISSION_AUTH, ORBXLogin::OnLoginRet},
    {ORBX_CHANNEL_PERMISSION_AUTH, ORBX_CHANNEL_PERMISSION_AUTH, ORBXLogin::OnLoginBaseRet},
    {ORBX_FRIEND_SHARE, ORBX_FRIEND_SEND_MESSAGE, ORBXFriend::OnFriendMessage},
    {ORBX_FRIEND_QUERY_FRIEND, ORBX_FRIEND_QUERY_FRIEND, ORBXFriend::OnFriendQueryFriend},
    {ORBX_FRIEND_ADD_FRIEND, ORBX_FRIEND_ADD_FRIEND, ORBXFriend::OnFriendMessage},
    {ORBX_GROUP_CREATE, ORBX_GROUP_GET_GROUP_RELATION, ORBXGroup::OnGroupRet},
    {ORBX_WEBVIEW_CLOSE, ORBX_EMBEDDED_WEBVIEW_PROGRESS, ORBXWebView::OnWebViewRet},
    {ORBX_PUSH_REGISTER_PUSH, ORBX_PUSH_DELETE_TAG, ORBXPush::OnPushBaseRet},
    {ORBX_PUSH_ADD_LOCAL_NOTIFICATION, ORBX_PUSH_NOTIFICATION_CLICK, ORBXPush::OnPushRet},
    {ORBX_PUSH_SET_ACCOUNT, ORBX_PUSH_DELETE_ACCOUNT, ORBXPush::OnPushBaseRet},
    {ORBX_NOTICE_LOAD_DATA, ORBX_NOTICE_LOAD_DATA, ORBXNotice::OnNoticeRet},
    {ORBX_GAME_SETUP, ORBX_GAME_UNLOCK_ACHIEVE, ORBXGame::OnGameRet},
    {ORBX_TOOLS_OPEN_DEEPLINK, ORBX_TOOLS_CONVERT_SHORT_URL, ORBXTools::OnToolsRet},
    {ORBX_TOOLS_FREE_FLOW, ORBX_TOOLS_FREE_FLOW, ORBXTools::OnToolsFreeFlowRet},
    {ORBX_TOOLS_RECOVER_GUEST, ORBX_TOOLS_RECOVER_GUEST, ORBXTools::OnToolsRet},
    {ORBX_EXTEND, ORBX_EXTEND, ORBXExtend::OnExtendRet},
    {ORBX_LBS_GETLOCATION, ORBX_LBS_GETLOCATION, ORBXLBS::OnLBSLocationRet},
    {ORBX_LBS_CLEARLOCATION, ORBX_LBS_CLEARLOCATION, ORBXLBS::OnLBSBaseRet},
    {ORBX_LBS_GETNEARBY, ORBX_LBS_GETNEARBY, ORBXLBS::OnLBSRelationRet},
    {ORBX_LBS_GETIPINFO, ORBX_LBS_GETIPINFO, ORBXLBS::OnLBSIPInfoRet},
    {ORBX_ACCOUNT_VERIFY_CODE, ORBX_ACCOUNT_MODIFY, ORBXAccount::OnAccountRet},
    {ORBX_ACCOUNT_REGISTER_STATUS, ORBX_ACCOUNT_VERIFY_PASSWORD, ORBXAccount::OnAccountRet},
    {ORBX_PXVIEW_ADDED, ORBX_PXVIEW_SETVISIBILITY, ORBXPxView::OnPxViewRet},
};

char* CallBack(int32_t methodId, const char* json) {
  const QByteArray answer = ORBXMessageCenter::OnORBXRet(methodId, QString::fromUtf8(json)).toUtf8();
  return ::strdup(answer.constData());
}

const QString kSeparator = u"@&@"_s;

}  // namespace

void ORBXMessageCenter::Init() {
  SingletonMono::Init();
  OrbxBridgeAdapter().Call({"setVantaCallback", "setVantaCallback"}, &CallBack);
  ORBXLog::Log(u"ORBX Init, set vanta callback"_s);
}

void ORBXMessageCenter::BeforeDrop() {
  OrbxBridgeAdapter().Call({"setVantaCallback", "setVantaCallback"},
                           static_cast<decltype(&CallBack)>(nullptr));
  const std::lock_guard lock(lock_);
  resultQueue_.clear();
  wakeUpLoginRet_.clear();
  SingletonMono::BeforeDrop();
}

QString ORBXMessageCenter::OnORBXRet(int methodId, const QString& ret) {
  const RetArgsWrapper result{methodId, ret};
  QString answer = u""_s;
  Guarded([&] {
    ORBXLog::Log(u"OnORBXRet, the methodId is ( %1 )  ret=\n "_s.arg(methodId) + ret);
    switch (methodId) {
      case ORBX_CRASH_CALLBACK_EXTRA_DATA:
      case ORBX_CRASH_CALLBACK_EXTRA_MESSAGE:
        answer = SynchronousDelegate(result);
        return;
      case ORBX_TOOLS_CONVERT_SHORT_URL:
        return ParaseDelegate(result);
      case ORBX_LOGIN_GETLOGINRESULT:
        return ORBXLog::LogError(u"ORBX_LOGIN_GETLOGINRESULT"_s);
    }
    const std::lock_guard lock(lock_);
    if (methodId == ORBX_LOGIN_WAKEUP) wakeUpLoginRet_ = ret;
    resultQueue_.push_back(result);
  });
  return answer;
}

void ORBXMessageCenter::Update() {
  std::optional<RetArgsWrapper> next;
  {
    const std::lock_guard lock(lock_);
    if (resultQueue_.empty()) return;
    next = std::move(resultQueue_.front());
    resultQueue_.pop_front();
  }
  Guarded([&] { ParaseDelegate(*next); });
}

void ORBXMessageCenter::ParaseDelegate(const RetArgsWrapper& result) {
  ORBXLog::Log(u"the methodId is ( %1 ) and json=\n "_s.arg(result.MethodId) + result.RetJson);
  for (const Route& route : kRoutes)
    if (result.MethodId >= route.first && result.MethodId <= route.last) return route.handler(result.RetJson);
}

QString ORBXMessageCenter::SynchronousDelegate(const RetArgsWrapper& result) {
  ORBXLog::Log(u"the methodId is ( %1 ) and json=\n "_s.arg(result.MethodId) + result.RetJson);
  return result.MethodId == ORBX_CRASH_CALLBACK_EXTRA_DATA
             ? ORBXCrash::OnCrashCallbackData(result.RetJson)
             : ORBXCrash::OnCrashCallbackMessage(result.RetJson);
}

void ORBXMessageCenter::Split(const QString& text) {
  const qsizetype at = text.indexOf(kSeparator);
  if (at < 0) return ORBXLog::LogError(u"Error Result, resultJson="_s + text);
  bool isNumber = false;
  const int methodId = text.left(at).toInt(&isNumber);
  if (isNumber) OnORBXRet(methodId, text.mid(at + kSeparator.size()));
}

void ORBXMessageCenter::OnWakeLogin(const QString& result) {
  ORBXLog::Log(u"OnWakeLogin, result= "_s + result);
  Split(result);
}

void ORBXMessageCenter::OnORBXMessage(const QString& result) {
  const QString text = QString::fromUtf8(QByteArray::fromBase64(result.toLatin1()));
  ORBXLog::Log(u"OnORBXMessage, result= "_s + text);
  Split(text);
}

std::optional<ORBXLoginRet> ORBXMessageCenter::GetWakeUpLoginRet() const {
  QString text;
  {
    const std::lock_guard lock(lock_);
    text = wakeUpLoginRet_;
  }
  ORBXLog::Log(u"GetWakeUpLoginRet, wakeUpLoginRet= "_s + text);
  if (text.isEmpty()) return {};
  std::optional<ORBXLoginRet> ret;
  Guarded([&] { ret = RecordFrom<ORBXLoginRet>(text); });
  return ret;
}

void ORBXMessageCenter::ClearWakeUpLoginRet() {
  const std::lock_guard lock(lock_);
  wakeUpLoginRet_ = u""_s;
}

}  // namespace Nimbo::ORBX
