/*
 * Gives the application one static front for the SDK. UnionAdapterAPI sends start, debug and
 * storage calls to SDKService and hands out the services as references to shared instances, which
 * callers don't own. The debug flag has to be set before Init, since SetDebug merely stores it for
 * the lower binding.
 */
#pragma once

#include "engine/singleton.h"
#include "platform/account_sdk/tarn/orbx_account_service.h"
#include "platform/account_sdk/tarn/orbx_services.h"

namespace TARN {

// Starts the SDK once, and gives its services.
class SDKService : public SingletonBase<SDKService> {
 public:
  void Init();
  static bool IsDebug();
  static void SetDebug(bool isDebug);  // before the start
  static void UnInstall() {}
  // With no result event to answer, this and the two storage setters only write a log line; the
  // directory passed in is dropped.
  static void UpdateSDK() { ORBX::NotSupported(); }
  static void SetDefaultUserStorage(const QString&) { ORBX::NotSupported(); }
  static void SetDefaultSharedStorage(const QString&) { ORBX::NotSupported(); }
};

// The application's way to the SDK.
class UnionAdapterAPI {
 public:
  // Fetches the singleton without calling SDKService::Init itself, so the start relies on
  // SingletonBase running Init when it makes the instance.
  static void Init() { SDKService::Inst(); }
  static bool IsDebug() { return SDKService::IsDebug(); }
  static void SetDebug(bool isDebug) { SDKService::SetDebug(isDebug); }

  static IAccountService& GetAccountService() { return IAccountService::Instance(); }
  static IFriendService& GetFriendService() { return IFriendService::Instance(); }
  static IExtendService& GetExtendService() { return IExtendService::Instance(); }
  static ICrashService& GetCrashService() { return ICrashService::Instance(); }
  static INoticeService& GetNoticeService() { return INoticeService::Instance(); }
  static IPushService& GetPushService() { return IPushService::Instance(); }
  static IReportService& GetReportService() { return IReportService::Instance(); }
  static IToolsService& GetToolsService() { return IToolsService::Instance(); }
  static IWebViewService& GetWebViewService() { return IWebViewService::Instance(); }

  static void UnInstall() { SDKService::UnInstall(); }
  static void UpdateSDK() { SDKService::UpdateSDK(); }
  static void SetDefaultUserStorage(const QString& dir) { SDKService::SetDefaultUserStorage(dir); }
  static void SetDefaultSharedStorage(const QString& dir) { SDKService::SetDefaultSharedStorage(dir); }
};

}  // namespace TARN
