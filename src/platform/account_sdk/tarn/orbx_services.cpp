/*
 * Creates the smaller services on first use and connects their lower events to the events of the
 * unified layer. Most constructors do this with PassOn. The crash service installs its own
 * handler, because its event has to hand a text back to the library. The report service has
 * nothing to connect.
 */
#include "platform/account_sdk/tarn/orbx_services.h"

#include "engine/literals.h"

namespace TARN::ORBX {

// Each lives for the whole run, from its first use.
#define SERVICE_INSTANCE(Service) \
  Service& Service::Instance() {  \
    static Service service;       \
    return service;               \
  }
// Whoever wants a service's events must have called its Instance once, since the constructor makes
// the connections. Being a member, Instance can reach the private constructor.
SERVICE_INSTANCE(ORBXFriendService)
SERVICE_INSTANCE(ORBXExtendService)
SERVICE_INSTANCE(ORBXCrashService)
SERVICE_INSTANCE(ORBXNoticeService)
SERVICE_INSTANCE(ORBXPushService)
SERVICE_INSTANCE(ORBXReportService)
SERVICE_INSTANCE(ORBXToolsService)
SERVICE_INSTANCE(ORBXWebViewService)

ORBXFriendService::ORBXFriendService() {
  PassOn(Lower::FriendRetEvent, FriendBaseEvents,
         "OnTARNFriendMessage json= ", "No callback for TARNFriendRetEvent !");
  // Query answers carry a friend list and therefore have an event of their own; converting one
  // without its list throws SdkFailure.
  PassOn(Lower::QuereyFriendEvent, QuereyFriendEvents,
         "OnTARNFriendQueryFriend json= ", "No callback for TARNQuereyFriendEvent !");
}

ORBXExtendService::ORBXExtendService() {
  PassOn(Nimbo::ORBX::ORBXExtend::ExtendRetEvent, ExtendRetEvents,
         "OnTARNExtendRet json= ", "No callback for TARNExtendRetEvent !");
}

ORBXCrashService::ORBXCrashService() {
  // The lambda uses this object's event later on, which holds because the service is a static
  // object.
  Lower::CrashBaseRetEvent.Add(this, [this](const Nimbo::ORBX::ORBXBaseRet& ret) {
    const TARNBaseResult result = DataConverter::ConvertToTARN(ret);
    // Two kinds of callback arrive through this one event; the converted method id tells them
    // apart for the log.
    const QString name = result.MethodId == TARN_ANALYTICS_CRASH_EXTRA_DATA ? u"OnTARNCrashCallbackData"_s
                                                                            : u"OnTARNCrashCallbackMessage"_s;
    // Logged before the handler runs, so the entry exists even if there is no handler or it fails.
    ORBXLog::Log(name + u"  json= "_s + result.ToString());
    // This value goes back to the library unless a handler supplies another: a handler that throws
    // leaves the assignment undone.
    QString answer = u""_s;
    if (CrashBaseRetEvents.IsEmpty())
      ORBXLog::LogError(u"No callback for %1 !"_s.arg(name));
    else
      Nimbo::ORBX::Guarded([&] { answer = CrashBaseRetEvents(result); });
    return answer;
  });
}

ORBXNoticeService::ORBXNoticeService() {
  PassOn(Nimbo::ORBX::ORBXNotice::NoticeRetEvent, NoticeResultEvents,
         "OnTARNNoticeRet json= ", "No callback for TARNNoticeRetEvent !");
}

ORBXPushService::ORBXPushService() {
  // Answers to push requests and received notifications have different result types, hence two
  // connections.
  PassOn(Lower::PushBaseRetEvent, PushBaseResultEvents,
         "OnTARNPushBaseRet json= ", "No callback for TARNPushBaseRetEvent !");
  PassOn(Lower::PushNotificationEvent, PushNotificationEvents,
         "OnTARNPushRet json= ", "No callback for TARNPushNotificationEvent !");
}

ORBXToolsService::ORBXToolsService() {
  PassOn(Lower::ToolsRetEvent, ToolsResultEvents,
         "OnTARNToolsRet  json= ", "No callback for OnTARNToolsRet !");
  PassOn(Lower::ToolsFreeFlowRetEvent, ToolsFreeFlowResultEvents,
         "OnTARNToolsFreeFlowRet  json= ", "No callback for OnTARNToolsFreeFlowRet !");
}

ORBXWebViewService::ORBXWebViewService() {
  PassOn(Lower::WebViewRetEvent, WebViewRetEvents,
         "OnTARNWebViewRet json= ", "No callback for TARNWebViewRetEvent !");
}

}  // namespace TARN::ORBX
