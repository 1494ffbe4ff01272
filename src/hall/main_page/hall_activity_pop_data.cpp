/*
 * Fetches the list of activities and keeps it as a stack, whose top is the end of the vector.
 * RequestWebUrl() empties the stack and sends the request, GetData() appends what the reply holds,
 * and the two stack methods hand out copies. A reply that fails a check is logged and adds nothing
 * further.
 */
#include "hall/main_page/hall_activity_pop_data.h"

#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "http/core/http_request.h"

void HallActivityPopData::RequestWebUrl() {
  // Cleared before the request, so after a failed one the stack is empty and holds no entries of
  // an earlier login.
  Init();
  HttpRequest::Inst().RequestJsonInfo(GameUrlConfigManager::Inst().FetchHallPopUpCfgUrl, this,
                                      [this](const Args& data) { GetData(data); });
}

void HallActivityPopData::GetData(const Args& data) {
  if (data.isEmpty()) Log::Error(u"SerchInvtot data is null"_s);
  // value(0) also works on an empty list: it gives an invalid QVariant, not a read out of range.
  const Json reply = data.value(0).value<Json>();
  if (!reply.IsMap()) return Log::Error(u"SerchInvtot Exception: the reply is no object"_s);
  if (const int result = reply["result"].ToInt(); result != 0)
    return Log::Error(u"SerchInvtot reslut: %1"_s.arg(result));
  const Json entries = reply["info"];
  for (const Json& entry : entries.Items()) {
    // Ends the reading but keeps what was read: if the third of three entries is malformed, the
    // first two stay on the stack.
    if (!entry.IsMap()) return Log::Error(u"SerchInvtot Exception: an entry is no object"_s);
    // The enum casts check no range, so a number without an enumerator is kept as it is and equals
    // none of the named values.
    PopStack.push_back({.id = entry["id"].ToInt(),
                        .title = entry["title"].ToText(),
                        .thumbnail = entry["thumbnail"].ToText(),
                        .redirectType = HallPopUpInfo::redirect_type(entry["redirect_type"].ToInt()),
                        .redirect_goto = entry["redirect_goto"].ToText(),
                        .count = entry["count"].ToInt(),
                        .offline_time = entry["offline_time"].ToLong(),
                        ._sort = HallPopUpInfo::sort(entry["sort"].ToInt()),
                        ._status = HallPopUpInfo::status(entry["status"].ToInt())});
    IsShow = true;
  }
}

std::optional<HallPopUpInfo> HallActivityPopData::PickFromStack() const {
  if (PopStack.empty()) return {};
  return PopStack.back();
}

std::optional<HallPopUpInfo> HallActivityPopData::PopFromStack() {
  // With A, B, C on the stack this removes C and returns B, so PickFromStack() must be called
  // first to see C. Removing the last entry, or calling on an empty stack, returns nothing.
  if (!PopStack.empty()) PopStack.pop_back();
  return PickFromStack();
}
