/*
 * Holds the notices in server order and lets confirmed ids mark or remove them. Init() ties the
 * list to the session, so that one player's notices do not outlast the logout.
 */
#include "chat/notices/system_notices_data.h"

#include <algorithm>

#include "foundation/msgs.h"
#include "foundation/session.h"

void SystemNoticesData::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] { noticeList.clear(); });
}

void SystemNoticesData::SetNoticeList(std::vector<Notice> notices) {
  noticeList = std::move(notices);
  Msgs::Inst().Fire(eEventType::SYSTEM_NOTICE_LIST_REFRESH);
}

SystemNoticesData::Ids SystemNoticesData::IdsIn(State state) const {
  Ids ids;
  for (const Notice& notice : noticeList)
    if (Is(notice, state)) ids.push_back(notice.notice_id());
  return ids;
}

void SystemNoticesData::SetReadSucc(const Ids& ids) {
  // An id that a newer list no longer contains is skipped.
  for (const qint64 id : ids)
    if (const auto notice = std::ranges::find(noticeList, id, &Notice::notice_id); notice != noticeList.end())
      notice->set_state(kRead);
  Msgs::Inst().Fire(eEventType::SYSTEM_NOTICE_LIST_REFRESH);
}

void SystemNoticesData::SetDelSucc(const Ids& ids) {
  // Ids without a notice remove nothing, and the event is fired all the same.
  std::erase_if(noticeList,
                [&](const Notice& notice) { return std::ranges::count(ids, notice.notice_id()) > 0; });
  Msgs::Inst().Fire(eEventType::SYSTEM_NOTICE_LIST_REFRESH);
}
