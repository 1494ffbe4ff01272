/*
 * Passes settings, events, uploads and device facts to the analytics library as plain C types,
 * with payloads given as a pointer and a length. An upload through the zobs functions ends later:
 * its result waits in the library until ralk_get_upload_file_result fetches it. Reports are taken
 * only between ralk_initialize and ralk_release_instance.
 */
#pragma once

#include <cstdint>

// The C interface of the analytics library. Flags are 0 or 1; a text that it gives is released with free().
extern "C" {

#pragma pack(push, 1)
// Packed, so json follows length directly: with 8-byte pointers it stands at offset 4 and the
// struct takes 12 bytes instead of 16. Both sides must be built with the same packing.
struct RalkUploadResult {
  int32_t length;
  const char* json;
};
#pragma pack(pop)

// Nonzero means started, whereas the reporting calls give 0 for success.
int32_t ralk_initialize(const char* appId, const char* channel, int32_t test);
void ralk_release_instance();
void ralk_enable_report(int32_t enable);
void ralk_enable_device_info(int32_t enable);
void ralk_enable_http_proxy(int32_t enable);
void ralk_set_log(int32_t level);
void ralk_set_router_address(int32_t test, const char* address);
intptr_t ralk_get_uid();
char* ralk_get_session_id();
char* ralk_get_sdk_version();

void ralk_report_event(int32_t source, const char* event, const char* data, int32_t length, int32_t binary);
int32_t ralk_real_time_report_kv_event(int32_t source, const char* event, const char* data, int32_t length,
                                       int32_t goOffline);
int32_t ralk_real_time_report_bin_event(int32_t source, const char* event, const char* data, int32_t length,
                                        int32_t goOffline);
void ralk_report_apple_asa_event();
void ralk_report_login(int32_t platform, const char* openId);
void ralk_report_loginV2(int32_t platform, const char* openId, const char* data, int32_t length);

void ralk_upload_file(int32_t source, const char* event, const char* data, int32_t length, const char* name,
                      int32_t force);
// 0: under way, and a result will follow.
int32_t ralk_upload_file_by_zobs(int32_t source, const char* event, const char* name, const char* path);
int32_t ralk_upload_binary_by_zobs(int32_t source, const char* event, const char* name, const char* data,
                                   int64_t length);
// The caller hands the result back through ralk_free_upload_file_result, which releases the json
// too; free() is only for the char* texts.
RalkUploadResult* ralk_get_upload_file_result();  // null when none waits
void ralk_free_upload_file_result(RalkUploadResult* result);

char* ralk_get_string_device_info(const char* key);
int64_t ralk_get_long_device_info(const char* key);
int32_t ralk_get_bool_device_info(const char* key);
int32_t ralk_set_string_device_info(const char* key, const char* value);
int32_t ralk_set_long_device_info(const char* key, int64_t value);
int32_t ralk_set_bool_device_info(const char* key, int32_t value);
int32_t ralk_set_user_agent_info(const char* value);
int32_t ralk_enable_device_info_collect(const char* key, int32_t enable);
}
