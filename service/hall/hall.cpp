// What the hall asks at its start: the switches of this version, and whether news and notices are unread.
#include "service/handlers.h"

namespace {

void AddSwitches(Service& service) {
  service.Web("/mobile/childinforead/uid/",
              [](const WebRequest&) { return WebReply("0", "text/plain"); });  // tips
  service.Web("/jxgame/jxzg/terminal/client/", [](const WebRequest&) {  // the review switch, for any version
    return Json::MakeMap({{"sennetlogin", "0"}, {"anti-addiction", "1"}});
  });
}

// These requests carry nothing but the uid, so a mark can be set for anybody; it only hides a red point.
void AddReadMarks(Service& service) {
  static constexpr char kNews[] = "news";
  service.store().Define("pages_read (uid INTEGER, page TEXT, PRIMARY KEY (uid, page))");
  service.Web(u"/cgi/FetchNewsUnread"_s, [&service](const WebRequest& request) {
    const bool isRead = service.store().Number("SELECT COUNT(*) FROM pages_read WHERE uid = ? AND page = ?",
                                               {request.Field("uid").toLongLong(), kNews});
    return Json::MakeMap({{"result", 0}, {kNews, !isRead}});
  });
  service.Web(u"/cgi/ReadLatestNews"_s, [&service](const WebRequest& request) {
    const Player* player = service.players().Find(request.Field("uid").toLongLong());
    if (player) service.store().Run("INSERT OR IGNORE INTO pages_read VALUES (?, ?)", {player->uid, kNews});
    return Json::MakeMap({{"result", 0}});
  });
  // No activity is running, so there is none to read.
  service.Web(u"/cgi/FetchNoticeUnread"_s, [](const WebRequest&) {
    return Json::MakeMap({{"result", 0}, {"unread", false}});
  });
  service.Web(u"/cgi/ReadNotice"_s, [](const WebRequest&) { return Json::MakeMap({{"result", 0}}); });
}

}  // namespace

void AddHall(Service& service) {
  AddSwitches(service);
  AddReadMarks(service);
}
