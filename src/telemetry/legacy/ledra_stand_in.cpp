/*
 * Answers the calls of the library's C interface from memory, with all state in the one
 * LedraStandIn. Reports end in KeepRecord; uploads through the zobs functions go through
 * KeepUpload, which also queues a result for the caller to fetch. Device facts are written by
 * SetDeviceFact and read by DeviceFact, which hides them while collection is off. Nothing here
 * locks, so the calls belong on one thread.
 */
#include "telemetry/legacy/ledra_stand_in.h"

#include <QUuid>

#include <cstdlib>
#include <cstring>

#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "platform/device.h"
#include "telemetry/legacy/ledra_library.h"

namespace {

// A setting that was never made is an invalid QVariant, which doesn't equal false, so everything
// counts as on until it is switched off.
bool IsSwitchedOff(const char* setting) {
  return LedraStandIn::Inst().settings[setting] == QVariant(false);
}

// Gives 0 when the record was kept, and kNotStarted also when reporting is switched off. The 101st
// record pushes out the oldest.
int32_t KeepRecord(int32_t source, const char* name, const QByteArray& data) {
  constexpr size_t kMostRecords = 100;
  LedraStandIn& library = LedraStandIn::Inst();
  if (!library.started || IsSwitchedOff("report")) return LedraStandIn::kNotStarted;
  library.records.push_back({source, name, data});
  if (library.records.size() > kMostRecords) library.records.pop_front();
  return 0;
}

// A refused record returns before a result is queued, so a caller that gets nonzero has no result
// to wait for.
int32_t KeepUpload(int32_t source, const char* event, const char* name, const QByteArray& data) {
  if (const int32_t refusal = KeepRecord(source, name, data)) return refusal;
  // Source, event and file name go back with the result, since they are what LedraOberverManager
  // has to find the upload by.
  const Json result = Json::MakeMap(
      {{"ralk_result", 0}, {"ralk_srcID", source}, {"ralk_eventName", event}, {"ralk_fileName", name}});
  LedraStandIn::Inst().uploadResults.push_back(result.Write());
  return 0;
}

// A hidden or unknown fact is an invalid QVariant, which the getters turn into an empty text, 0 or
// false.
QVariant DeviceFact(const char* key) {
  LedraStandIn& library = LedraStandIn::Inst();
  return IsSwitchedOff("device_info") || library.uncollected.contains(key) ? QVariant()
                                                                           : library.deviceInfo[key];
}
int32_t SetDeviceFact(const char* key, const QVariant& value) {
  LedraStandIn::Inst().deviceInfo[key] = value;
  return 0;
}
void SetLibrarySetting(const char* name, const QVariant& value) {
  LedraStandIn::Inst().settings[name] = value;
}

}  // namespace

// clang-format off
int32_t ralk_initialize(const char* appId, const char*, int32_t) {
  LedraStandIn& library = LedraStandIn::Inst();
  // Each initialization begins a new session, named by 32 hex digits without braces or dashes.
  library.sessionId = QUuid::createUuid().toByteArray(QUuid::Id128);
  // Assigns and returns at once: an empty appId gives 0 and leaves the library stopped, even if it
  // was running before. The first character is read, so appId must not be null.
  return library.started = *appId != '\0';
}
// Settings, records and waiting results outlast the release and are there again after the next
// ralk_initialize.
void ralk_release_instance() { LedraStandIn::Inst().started = false; }
void ralk_enable_report(int32_t enable) { SetLibrarySetting("report", enable != 0); }
void ralk_enable_device_info(int32_t enable) { SetLibrarySetting("device_info", enable != 0); }
void ralk_enable_http_proxy(int32_t enable) { SetLibrarySetting("http_proxy", enable != 0); }
void ralk_set_log(int32_t level) { SetLibrarySetting("log", level); }
void ralk_set_router_address(int32_t test, const char* address) {
  SetLibrarySetting(test ? "test_router" : "router", QByteArray(address));
}
// The fixed seed keeps Qt's per-process hash seed out of the id. The shift clears the top bit, so
// the signed result is never negative.
intptr_t ralk_get_uid() { return static_cast<intptr_t>(qHash(Device::UniqueId(), 0) >> 1); }
// Copied with strdup because the caller releases the text with free().
char* ralk_get_session_id() { return ::strdup(LedraStandIn::Inst().sessionId.constData()); }
char* ralk_get_sdk_version() { return ::strdup(qUtf8Printable(Device::Version())); }

void ralk_report_event(int32_t source, const char* event, const char* data, int32_t length, int32_t) {
  KeepRecord(source, event, {data, length});
}
int32_t ralk_real_time_report_kv_event(int32_t source, const char* event, const char* data, int32_t length, int32_t) {
  return KeepRecord(source, event, {data, length});
}
int32_t ralk_real_time_report_bin_event(int32_t source, const char* event, const char* data, int32_t length, int32_t) {
  return KeepRecord(source, event, {data, length});
}
void ralk_report_apple_asa_event() { KeepRecord(0, "asa", {}); }
void ralk_report_login(int32_t platform, const char*) { KeepRecord(platform, "login", {}); }
// The platform is kept as the record's source; the openId isn't kept.
void ralk_report_loginV2(int32_t platform, const char*, const char* data, int32_t length) {
  KeepRecord(platform, "login", {data, length});
}

// Kept under the file's name rather than the event's, and without a result to fetch.
void ralk_upload_file(int32_t source, const char*, const char* data, int32_t length, const char* name, int32_t) {
  KeepRecord(source, name, {data, length});
}
int32_t ralk_upload_file_by_zobs(int32_t source, const char* event, const char* name, const char* path) {
  return KeepUpload(source, event, name, ReadWholeFile(QString::fromUtf8(path)));
}
int32_t ralk_upload_binary_by_zobs(int32_t source, const char* event, const char* name, const char* data, int64_t length) {
  return KeepUpload(source, event, name, {data, static_cast<qsizetype>(length)});
}
RalkUploadResult* ralk_get_upload_file_result() {
  auto& results = LedraStandIn::Inst().uploadResults;
  if (results.empty()) return nullptr;
  // qstrdup allocates with new[], which matches the delete[] in ralk_free_upload_file_result;
  // strdup would not.
  auto* result = new RalkUploadResult{static_cast<int32_t>(results.front().size()), qstrdup(results.front().constData())};
  results.pop_front();
  return result;
}
void ralk_free_upload_file_result(RalkUploadResult* result) {
  delete[] result->json;
  delete result;
}

char* ralk_get_string_device_info(const char* key) { return ::strdup(DeviceFact(key).toByteArray().constData()); }
int64_t ralk_get_long_device_info(const char* key) { return DeviceFact(key).toLongLong(); }
int32_t ralk_get_bool_device_info(const char* key) { return DeviceFact(key).toBool(); }
int32_t ralk_set_string_device_info(const char* key, const char* value) { return SetDeviceFact(key, QByteArray(value)); }
int32_t ralk_set_long_device_info(const char* key, int64_t value) { return SetDeviceFact(key, qint64(value)); }
int32_t ralk_set_bool_device_info(const char* key, int32_t value) { return SetDeviceFact(key, value != 0); }
int32_t ralk_set_user_agent_info(const char* value) { return SetDeviceFact("user_agent", QByteArray(value)); }
int32_t ralk_enable_device_info_collect(const char* key, int32_t enable) {
  auto& uncollected = LedraStandIn::Inst().uncollected;
  // Switching a key off only hides its value, which shows again once the key is switched on. The
  // void casts give both branches the same type.
  enable ? void(uncollected.erase(key)) : void(uncollected.insert(key));
  return 0;
}
// clang-format on
