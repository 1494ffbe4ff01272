/*
 * Declares the friend, extend, crash, notice, push, report, tools and web view services. A call is
 * forwarded unchanged where both layers agree, and otherwise has its arguments converted or
 * reordered first. Results come back through the ResultEvent members, which are connected when a
 * service's Instance is first called. What the channel lacks returns a fixed value, answers
 * through an event or just reports NotSupported. The aliases at the end give the services the
 * names under which the rest of the program can use them.
 */
#pragma once

#include "engine/literals.h"
#include "platform/account_sdk/orbx/orbx_crash.h"
#include "platform/account_sdk/orbx/orbx_friend.h"
#include "platform/account_sdk/orbx/orbx_notice.h"
#include "platform/account_sdk/orbx/orbx_push.h"
#include "platform/account_sdk/orbx/orbx_report.h"
#include "platform/account_sdk/orbx/orbx_tools.h"
#include "platform/account_sdk/orbx/orbx_web_view.h"
#include "platform/account_sdk/tarn/service_base.h"

// The smaller services of the unified layer, each on top of the lower binding of its name.
namespace TARN::ORBX {

// Friend requests are converted record by record in With, so the three senders differ only in the
// lower method they call.
class ORBXFriendService {
 public:
  using Lower = Nimbo::ORBX::ORBXFriend;
  static ORBXFriendService& Instance();
  ResultEvent<TARNBaseResult> FriendBaseEvents;
  ResultEvent<TARNFriendResult> QuereyFriendEvents;

  // info may be null, and the lower method then receives a null request. The lambda captures by
  // reference, which is enough because With runs it before returning.
  static void SendMessage(const TARNFriendReqInfo* info, const QString& channel) {
    With(info, [&](auto* request) { Lower::SendMessage(request, channel); });
  }
  static void Share(const TARNFriendReqInfo* info, const QString& channel) {
    With(info, [&](auto* request) { Lower::Share(request, channel); });
  }
  static void AddFriend(const TARNFriendReqInfo* info, const QString& channel) {
    With(info, [&](auto* request) { Lower::AddFriend(request, channel); });
  }
  SDK_FORWARD(QueryFriends, Lower)  // page, count, isInGame, channel, subChannel, extraJson

 private:
  ORBXFriendService();
  // Converts the request, if there is one, and calls send exactly once with a pointer to the lower
  // record.
  template <class F>
  static void With(const TARNFriendReqInfo* info, F send) {
    // The cast gives the null pointer a type: the lambdas take auto*, which can't be deduced from
    // a bare nullptr.
    if (!info) return send(static_cast<const Nimbo::ORBX::ORBXFriendReqInfo*>(nullptr));
    // This local record ends with the call, so the pointer handed to send is valid only until send
    // returns.
    const Nimbo::ORBX::ORBXFriendReqInfo request = DataConverter::ConvertToORBX(*info);
    send(&request);
  }
};

// Its one operation names the wanted method by text, so all answers arrive through the single
// event.
class ORBXExtendService {
 public:
  static ORBXExtendService& Instance();
  ResultEvent<TARNExtendResult> ExtendRetEvents;
  SDK_FORWARD(Invoke, Nimbo::ORBX::ORBXExtend)  // channel, extendMethodName, paramsJson

 private:
  ORBXExtendService();
};

class ORBXCrashService {
 public:
  using Lower = Nimbo::ORBX::ORBXCrash;
  static ORBXCrashService& Instance();
  // Unlike the other events it returns a value, so the handler's text goes straight back to the
  // lower layer.
  ResultEvent<TARNBaseResult, QString> CrashBaseRetEvents;  // gives the extra text for the report
  static void LogInfo(int level, const QString& tag, const QString& log) {
    // Levels 1 to 5 pass through and anything else becomes 0: 3 stays 3, while 7 and -1 both give
    // 0.
    Lower::LogInfo(DataConverter::getLevel(level), tag, log);
  }
  SDK_FORWARD(SetUserValue, Lower)
  SDK_FORWARD(SetUserId, Lower)
  SDK_FORWARD(SetCrashCallback, Lower)
  SDK_FORWARD(InitCrash, Lower)
  SDK_FORWARD(SetAutoReportLogLevel, Lower)
  SDK_FORWARD(ReportException, Lower)
  SDK_FORWARD(CloseCrashReport, Lower)

 private:
  ORBXCrashService();
};

class ORBXNoticeService {
 public:
  static ORBXNoticeService& Instance();
  // A notice result arrives here complete, with its texts and pictures already converted.
  ResultEvent<TARNNoticeRet> NoticeResultEvents;
  // Throws SdkFailure when the region is no number.
  static QString LoadNoticeData(const QString& noticeGroup, const QString& language, const QString& region,
                                const QString& partition, const QString& extraJson) {
    // The lower call wants the region as an int: " 12 " becomes 12. The conversion comes first, so
    // a bad region throws without anything being loaded.
    return Nimbo::ORBX::ORBXNotice::LoadNoticeData(noticeGroup, language, sdk::ToNumber<int>(Json(region)),
                                                   partition, extraJson);
  }

 private:
  ORBXNoticeService();
};

class ORBXPushService {
 public:
  using Lower = Nimbo::ORBX::ORBXPush;
  static ORBXPushService& Instance();
  ResultEvent<TARNBaseResult> PushBaseResultEvents;
  ResultEvent<TARNPushResult> PushNotificationEvents;
  SDK_FORWARD(RegisterPush, Lower)
  SDK_FORWARD(UnregisterPush, Lower)
  SDK_FORWARD(SetTag, Lower)
  SDK_FORWARD(DeleteTag, Lower)
  static void AddLocalNotification(const QString& channel, const TARNLocalNotification& notification) {
    // The conversion moves the single action parameter into the field that the action type
    // selects. The record lives on the stack and its address is valid only during the lower call.
    const auto lower = DataConverter::ConvertToORBX(notification);
    Lower::AddLocalNotification(channel, &lower);
  }
  SDK_FORWARD(ClearLocalNotifications, Lower)
  SDK_FORWARD(SetAccount, Lower)
  SDK_FORWARD(DeleteAccount, Lower)

 private:
  ORBXPushService();
};

// Forwards the few reporting calls that the lower binding has and keeps the others as
// placeholders, so code written against the whole interface still compiles.
class ORBXReportService {
 public:
  using Text = const QString&;
  using Lower = Nimbo::ORBX::ORBXReport;
  static ORBXReportService& Instance();
  // Its answers come from QueryDeviceLevel below, not from a lower event.
  ResultEvent<TARNDeviceLevelResult> DeviceLevelResultEvents;
  // Written out because the lower method has another name, Init.
  static bool InitReport(Text channel) { return Lower::Init(channel); }
  SDK_FORWARD(ReportEvent, Lower)
  SDK_FORWARD(SetPushToken, Lower)
  SDK_FORWARD(GetInstanceID, Lower)

  void QueryDeviceLevel() const {
    // The refusal reaches handlers as a TARNDeviceLevelResult, so this method needs the object and
    // isn't static.
    NotSupported(DeviceLevelResultEvents, TARN_ANALYTICS_QUERY_DEVICE_LEVEL,
                 "IReportService.QueryDeviceLevel");
  }
  // Reports first and then returns 0, so callers must not take 0 for a measured level.
  static int GetDeviceLevel() { return NotSupported(), 0; }
  static QString StopTraceRoute() { return NotSupported(), u""_s; }
  static QString GetDeviceInfo(Text) { return NotSupported(), u""_s; }
// Unlike the account service's macro of this name, it makes static methods and takes no event or
// id. Both headers undefine theirs after use, so the two don't clash.
#define NO_SUPPORT(name, ...)     \
  static void name(__VA_ARGS__) { \
    NotSupported();               \
  }
  NO_SUPPORT(ReportRevenue, Text, const Json&, Text, Text, Text, Text)
  NO_SUPPORT(ReportBinary, Text, Text, int, Text)
  NO_SUPPORT(FlushEvents)
  NO_SUPPORT(StartTraceRoute, Text)
  NO_SUPPORT(MarkSessionLoad, Text, Text)
  NO_SUPPORT(SetSessionExtraParam, Text)
  NO_SUPPORT(MarkSessionClosed)
  NO_SUPPORT(PostNetworkLatencyInSession, int)
  NO_SUPPORT(ReportCustomEventStep, Text, unsigned, Text, int, int, Text)
  NO_SUPPORT(ReportLoginStep, unsigned, Text, int, int, Text)
  NO_SUPPORT(ReportPayStep, unsigned, Text, int, int, Text)
  NO_SUPPORT(SetDeviceLevel, int)
  NO_SUPPORT(RequestTrackingAuthorization)
  NO_SUPPORT(CollectionStop)
  NO_SUPPORT(CollectionResume)
  NO_SUPPORT(RestartAnalytics)
  NO_SUPPORT(StopAnalytics)
  NO_SUPPORT(ReportFunnel, Text, int)
  NO_SUPPORT(ReportFunnelCustomEvent, Text, Text, int)
#undef NO_SUPPORT

 private:
  // There is no lower event to connect, so the default constructor is enough.
  ORBXReportService() = default;
};

class ORBXToolsService {
 public:
  using Text = const QString&;
  using Lower = Nimbo::ORBX::ORBXTools;
  static ORBXToolsService& Instance();
  ResultEvent<TARNToolsResult> ToolsResultEvents;
  ResultEvent<TARNToolsFreeFlowResult> ToolsFreeFlowResultEvents;
  // This event and the two after it get their answers from the NotSupported methods at the end of
  // the class.
  ResultEvent<TARNDetectNetworkResult> DetectNetWortResultEvents;
  ResultEvent<TARNCutoutInfo> CutoutResultEvents;
  ResultEvent<TARNDNSResult> DNSResultEvents;
  ResultEvent<TARNBaseResult> DeepLinkResultEvent;  // never: deep links answer through ToolsResultEvents

  SDK_FORWARD(IsAppInstalled, Lower)
  SDK_FORWARD(OpenDeepLink, Lower)
  SDK_FORWARD(ConvertShortUrl, Lower)
  SDK_FORWARD(GetFreeFlowInfo, Lower)
  SDK_FORWARD(OpenIlvarWebView, Lower)
  SDK_FORWARD(ReportIlvar, Lower)
  SDK_FORWARD(ShowRatingAlert, Lower)
  SDK_FORWARD(GetConfigChannel, Lower)
  static bool UpdateConfig(const Json& configs, Text = {}) { return Lower::UpdateConfig(configs); }
  // The default value's type decides what is returned: a default of 5 gives an int. A string
  // literal doesn't compile, since T would be an array, so pass a QString. The last text is
  // accepted but ignored.
  template <class T>
  static T GetConfig(Text key, const T& defValue, Text = {}) {
    return Lower::GetConfig(key, defValue);
  }

  // Returns at once with no address; QueryIpByHost is the variant that answers through an event.
  static QString GetIpByHost(Text) { return NotSupported(), u""_s; }
  static QString GetSDKVersion() { return NotSupported(), u""_s; }
  static void RemoveHostCache(Text) { NotSupported(); }
  static void SetDNSRegion(Text) { NotSupported(); }
  void QueryIpByHost(Text) const {
    // The event, the id and the name must belong together, as handlers recognise the refused
    // request by them.
    NotSupported(DNSResultEvents, TARN_TOOLS_DNS_QUERY_IP_BY_HOST, "IToolsService.QueryIpByHost");
  }
  void LoadCutoutData() const {
    NotSupported(CutoutResultEvents, TARN_TOOLS_CUTOUT_INFO, "IToolsService.LoadCutoutData");
  }
  void StartDetectNetwork(Text) const {
    NotSupported(DetectNetWortResultEvents, TARN_TOOLS_DETECT_NETWORK, "IToolsService.StartDetectNetwork");
  }

 private:
  ORBXToolsService();
};

class ORBXWebViewService {
 public:
  using Text = const QString&;
  using Lower = Nimbo::ORBX::ORBXWebView;
  static ORBXWebViewService& Instance();
  ResultEvent<TARNWebViewRet> WebViewRetEvents;

  // screenType is a plain number here and goes through Screen, as it does in the three methods
  // below.
  static void OpenUrl(Text url, int screenType, bool fullScreenEnable, bool encryptEnable,
                      bool systemBrowserEnable, Text extraJson) {
    // systemBrowserEnable moves behind extraJson in the lower call. The flags are all bool, so a
    // mistake in their order would still compile.
    Lower::OpenUrl(url, Screen(screenType), fullScreenEnable, encryptEnable, extraJson, systemBrowserEnable);
  }
  static void OpenEvraCenter(Text gameName, Text actChannelId, Text zoneId, Text platformId, Text partitionId,
                             Text roleId, int screenType, Text extraJson) {
    Lower::OpenEvraCenter(gameName, actChannelId, zoneId, platformId, partitionId, roleId, Screen(screenType),
                          extraJson);
  }
  static void OpenGameDataAuthCenter(Text url, int screenType, bool isFullScreen, Text extraJson) {
    Lower::OpenGameDataAuthCenter(url, Screen(screenType), isFullScreen, extraJson);
  }
  static void OpenDeleteAccountUrl(Text url, int screenType, bool isFullScreen, Text extraJson) {
    Lower::OpenDeleteAccountUrl(url, Screen(screenType), isFullScreen, extraJson);
  }
  SDK_FORWARD(GetEncodeUrl, Lower)
  SDK_FORWARD(CallJS, Lower)
  SDK_FORWARD(Close, Lower)

 private:
  ORBXWebViewService();
  // The int argument selects the orientation overload of ConvertToORBX: 2 and 3 are kept, and
  // other numbers become Auto.
  static Lower::Orientation Screen(int type) { return DataConverter::ConvertToORBX(type); }
};

}  // namespace TARN::ORBX

namespace TARN {
using IFriendService = ORBX::ORBXFriendService;
using IExtendService = ORBX::ORBXExtendService;
using ICrashService = ORBX::ORBXCrashService;
using INoticeService = ORBX::ORBXNoticeService;
using IPushService = ORBX::ORBXPushService;
using IReportService = ORBX::ORBXReportService;
using IToolsService = ORBX::ORBXToolsService;
using IWebViewService = ORBX::ORBXWebViewService;
}  // namespace TARN
