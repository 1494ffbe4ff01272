/*
 * Wraps the native ralk_ functions for Qt callers: it turns texts into UTF-8, encodes report data
 * into bytes and frees what the library hands over. An upload by ZOBS registers its observer first
 * and then starts; the result comes back later as JSON, which LedraOberverManager polls for once a
 * second through the frame loop. Source, event name and file name together find the waiting
 * observer, which is told once and dropped. Polling starts with a registration and ends after a
 * minute without results if nothing is waiting.
 */
#include "telemetry/legacy/ledra.h"

#include <QFileInfo>

#include <algorithm>
#include <cstdlib>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/text/json.h"
#include "foundation/log.h"
#include "telemetry/legacy/ledra_library.h"

namespace RALK {
namespace {

constexpr int kGoOffline = 1;

// Takes ownership of the library's text and releases it with free once the copy is made; a null
// text gives an empty string.
QString TakeText(char* text) {
  const std::unique_ptr<char, decltype(&std::free)> owned(text, std::free);
  return QString::fromUtf8(text);
}
int32_t LengthOf(const QByteArray& bytes) {
  return static_cast<int32_t>(bytes.size());
}
bool NamesAnUpload(int srcID, const QString& eventName, const QString& fileName) {
  return srcID >= 1 && !eventName.isEmpty() && !fileName.isEmpty();
}

// Returns 0 once the library has accepted the upload, else -1. The observer is registered before
// start runs, so that even an immediate result would find it. A refusal uses up the entry at once:
// the observer gets the library's own code, the caller just -1.
template <class Start>
int Upload(int srcID, const QString& eventName, const QString& fileName, LedraObserverPtr observer,
           Start start) {
  if (!NamesAnUpload(srcID, eventName, fileName)) return -1;
  LedraOberverManager::Inst().Add(srcID, eventName, fileName, std::move(observer));
  const int result = start(qUtf8Printable(eventName), qUtf8Printable(fileName));
  if (result == 0) return 0;
  LedraOberverManager::Inst().NotifyUploadResult(srcID, eventName, fileName, result);
  return -1;
}

}  // namespace

void UserInfo::WriteTo(TBufferWriter& writer) const {
  // The order of the fields is the format itself, so ReadFrom must name the same ones in the same
  // order.
  [&](const auto&... values) { (writer.Write(values), ...); }(UserID, NickName, Region, AccountType, Gender,
                                                              Age, Level);
}
void UserInfo::ReadFrom(TBufferReader& reader) {
  [&](auto&... values) { (reader.Read(values), ...); }(UserID, NickName, Region, AccountType, Gender, Age,
                                                       Level);
}

// --- Settings ---

// clang-format off
bool Ledra::Initialize(const QString& appId, const QString& channel, bool test) {
  return ralk_initialize(qUtf8Printable(appId), qUtf8Printable(channel), test);
}
void Ledra::ReleaseInstance() { ralk_release_instance(); }
void Ledra::EnableReport(bool enable) { ralk_enable_report(enable); }
void Ledra::EnableDeviceInfo(bool enable) { ralk_enable_device_info(enable); }
void Ledra::EnableHTTPProxy(bool enable) { ralk_enable_http_proxy(enable); }
void Ledra::SetLogLevel(int level) { ralk_set_log(logLevel_ = level); }
void Ledra::SetRouterAddress(bool test, const QString& address) { ralk_set_router_address(test, qUtf8Printable(address)); }
QString Ledra::GetRALKUID() { return QString::number(ralk_get_uid()); }
QString Ledra::GetSessionID() { return TakeText(ralk_get_session_id()); }
QString Ledra::GetSDKVersion() { return TakeText(ralk_get_sdk_version()); }

QString Ledra::GetStringDeviceInfo(const QString& key) { return TakeText(ralk_get_string_device_info(qUtf8Printable(key))); }
qint64 Ledra::GetLongDeviceInfo(const QString& key) { return ralk_get_long_device_info(qUtf8Printable(key)); }
bool Ledra::GetBoolDeviceInfo(const QString& key) { return ralk_get_bool_device_info(qUtf8Printable(key)); }
// clang-format on
int Ledra::SetStringDeviceInfo(const QString& key, const QString& value) {
  return ralk_set_string_device_info(qUtf8Printable(key), qUtf8Printable(value));
}
int Ledra::SetStringDeviceInfo(const QString& key, qint64 value) {
  return ralk_set_long_device_info(qUtf8Printable(key), value);
}
int Ledra::SetStringDeviceInfo(const QString& key, bool value) {
  return ralk_set_bool_device_info(qUtf8Printable(key), value);
}
int Ledra::SetUserAgentInfo(const QString& value) {
  return ralk_set_user_agent_info(qUtf8Printable(value));
}
int Ledra::EnableDeviceInfoCollect(const QString& key, bool enable) {
  return ralk_enable_device_info_collect(qUtf8Printable(key), enable);
}

// --- Reports ---

QByteArray Ledra::Encoded(TBufferBase* data) {
  // One writer serves all reports, so what the last one left has to go first. An empty result
  // means no data or a failed encoding, and callers then send nothing. A CustomInfo without pairs
  // is not such a case: it gives the four bytes of its count.
  mWriter.Clear();
  return data && data->Encode(&mWriter) ? mWriter.GetBufferData() : QByteArray();
}

void Ledra::ReportEvent(int srcID, const QString& eventName, TBufferBase* data) {
  if (const QByteArray bytes = Encoded(data); !bytes.isEmpty())
    ralk_report_event(srcID, qUtf8Printable(eventName), bytes.data(), LengthOf(bytes), false);
}

// The last argument is ignored; the library is given kGoOffline whatever the caller passes.
int Ledra::RealTimeReportEvent(int srcID, const QString& eventName, TBufferBase* data, bool) {
  const QByteArray bytes = Encoded(data);
  if (bytes.isEmpty()) return -1;
  return ralk_real_time_report_kv_event(srcID, qUtf8Printable(eventName), bytes.data(), LengthOf(bytes),
                                        kGoOffline);
}

void Ledra::ReportBinary(int srcID, const QString& eventName, const QByteArray& bytes) {
  // The test is for null, not for empty: an array of length 0 that isn't null is still reported.
  if (!bytes.isNull())
    ralk_report_event(srcID, qUtf8Printable(eventName), bytes.data(), LengthOf(bytes), true);
}

int Ledra::RealTimeReportBinary(int srcID, const QString& eventName, const QByteArray& bytes, bool) {
  if (bytes.isNull()) return -1;
  return ralk_real_time_report_bin_event(srcID, qUtf8Printable(eventName), bytes.data(), LengthOf(bytes),
                                         kGoOffline);
}

void Ledra::ReportAppleASAEvent() {
  ralk_report_apple_asa_event();
}

void Ledra::ReportLogin(int platform, const QString& openId) {
  ralk_report_login(platform, qUtf8Printable(openId));
}

void Ledra::ReportLoginV2(int platform, const QString& openId, TBufferBase* data) {
  // Without data this is a plain login report; data that fails to encode sends no report at all.
  if (!data) return ReportLogin(platform, openId);
  if (const QByteArray bytes = Encoded(data); !bytes.isEmpty())
    ralk_report_loginV2(platform, qUtf8Printable(openId), bytes.data(), LengthOf(bytes));
}

// --- Uploads ---

void Ledra::UploadFile(int srcID, const QString& eventName, const QByteArray& bytes, const QString& name,
                       bool force) {
  if (bytes.isNull()) return;
  ralk_upload_file(srcID, qUtf8Printable(eventName), bytes.data(), LengthOf(bytes), qUtf8Printable(name),
                   force);
}

int Ledra::UploadFileByZOBS(int srcID, const QString& eventName, const QString& fileName,
                            const QString& filePath, LedraObserverPtr observer) {
  // A path that is no file is turned down before the observer is registered, so the observer isn't
  // told.
  if (!QFileInfo(filePath).isFile()) return -1;
  return Upload(srcID, eventName, fileName, std::move(observer), [&](const char* event, const char* name) {
    return ralk_upload_file_by_zobs(srcID, event, name, qUtf8Printable(filePath));
  });
}

int Ledra::UploadBinaryByZOBS(int srcID, const QString& eventName, const QString& fileName,
                              const QByteArray& bytes, LedraObserverPtr observer) {
  if (bytes.isEmpty()) return -1;
  return Upload(srcID, eventName, fileName, std::move(observer), [&](const char* event, const char* name) {
    return ralk_upload_binary_by_zobs(srcID, event, name, bytes.data(), bytes.size());
  });
}

std::optional<QString> Ledra::GetUploadFileResult() {
  const std::unique_ptr<RalkUploadResult, void (*)(RalkUploadResult*)> result(ralk_get_upload_file_result(),
                                                                              ralk_free_upload_file_result);
  if (!result || result->length <= 0) return {};
  return QString::fromUtf8(result->json, result->length);
}

void LedraOberverManager::Add(int srcID, const QString& eventName, const QString& fileName,
                              LedraObserverPtr observer) {
  constexpr size_t kMostPending = 1001;
  // With 1001 uploads waiting, a new one is not registered: it still starts, but its observer will
  // not hear of the result.
  if (mObserverSet.size() >= kMostPending || !NamesAnUpload(srcID, eventName, fileName)) return;
  mObserverSet.push_back({srcID, eventName, fileName, std::move(observer)});
  // The exchange sets the flag and yields its old value, so the timer is set up just once while
  // polling runs.
  if (std::exchange(mIsRunning, true)) return;
  idlePolls_ = 0;
  FrameLoop::Inst().Every(
      this, 1, [this] { DoRun(); }, u"DoRun"_s);
}

void LedraOberverManager::DoRun() {
  constexpr int kMostAtOnce = 1000, kMostIdlePolls = 60;
  ++idlePolls_;
  for (int taken = 0; taken < kMostAtOnce; ++taken) {
    const auto result = Ledra::GetUploadFileResult();
    if (!result) break;
    idlePolls_ = 0;
    PostNotifyUploadResult(*result);
  }
  // Waiting uploads keep the polling alive however long they take. With none waiting, the 60th
  // poll in a row without a result stops it, and the next Add sets it up again.
  mIsRunning = idlePolls_ < kMostIdlePolls || !mObserverSet.empty();
  if (!mIsRunning) FrameLoop::Inst().Cancel(this, u"DoRun"_s);
}

void LedraOberverManager::PostNotifyUploadResult(const QString& json) {
  const Json data = Json::Parse(json.toUtf8());
  if (!data.IsMap()) return Log::Error(u"json serila error, no object"_s);
  // The fallback of -1 for the source matches no entry, since Add takes only sources from 1 up.
  NotifyUploadResult(data["ralk_srcID"].ToInt(-1), data["ralk_eventName"].ToText(),
                     data["ralk_fileName"].ToText(), data["ralk_result"].ToInt(-1));
}

// Returns -1 when nobody waits for this upload. Two uploads with the same three values are told
// one per result, the earlier first.
int LedraOberverManager::NotifyUploadResult(int srcID, const QString& eventName, const QString& fileName,
                                            int result) {
  const auto pending = std::ranges::find_if(mObserverSet, [&](const ZOBSFileData& upload) {
    return upload.mSrcID == srcID && upload.mEventName == eventName && upload.mFileName == fileName;
  });
  if (pending == mObserverSet.end()) return -1;
  // The observer is copied and its entry erased before the call, because the callback may start
  // another upload and so change mObserverSet; a repeated notice for the same upload then finds
  // nothing.
  const LedraObserverPtr observer = pending->mCallback;
  mObserverSet.erase(pending);
  if (observer) observer->OnFileNotify(srcID, eventName, fileName, result);
  return 0;
}

}  // namespace RALK
