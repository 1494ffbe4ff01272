#pragma once

#include <QObject>

#include <vector>

#include "chat/messages/system_notice.pb.h"
#include "engine/singleton.h"

// The signed-in player's system notices, as the server last listed them. SYSTEM_NOTICE_LIST_REFRESH tells of
// every change.
class SystemNoticesData : public QObject, public SingletonBase<SystemNoticesData> {
 public:
  using Notice = proto::system_notice::Notice;
  using Ids = std::vector<qint64>;
  enum State { kUnread, kRead };  // a notice without a state is neither

  void Init();

  const std::vector<Notice>& NoticeList() const { return noticeList; }
  void SetNoticeList(std::vector<Notice> notices);
  static bool Is(const Notice& notice, State state) { return notice.has_state() && notice.state() == state; }
  Ids UnReadNoticeIdList() const { return IdsIn(kUnread); }
  Ids GetAllReadIdList() const { return IdsIn(kRead); }
  int GetUnReadCount() const { return static_cast<int>(UnReadNoticeIdList().size()); }

  // What the server has confirmed
  void SetReadSucc(const Ids& ids);
  void SetDelSucc(const Ids& ids);

 private:
  Ids IdsIn(State state) const;

  std::vector<Notice> noticeList;
};
