// The news and notice pages, and how much of them is unread.
#include "service/handlers.h"

namespace {

void AddPages(Service& service) {
  const struct {
    const char *path, *title, *text;
  } pages[] = {
      {"/vivoreriv/", "资讯",
       "欢迎来到本地服务。在主页选一个场次，几秒钟内没有对手时，会有一位陪练棋手与你对局；人机对弈随时可以开"
       "始。"},
      {"/m/zg/app/new/", "活动", "本地服务没有进行中的活动。"},
  };
  for (const auto& page : pages)
    service.Web(page.path, [page](const WebRequest&) { return WebReply::Page(page.title, page.text); });
  service.Web("/mobile/childinforead/uid/",
              [](const WebRequest&) { return WebReply("0", "text/plain"); });  // tips
  service.Web("/jxgame/jxzg/terminal/client/", [](const WebRequest&) {  // the review switch, for any version
    return Json::MakeMap({{"sennetlogin", "0"}, {"anti-addiction", "0"}});
  });
  const struct {
    const char *unread, *flag, *read;
  } marks[] = {{"/cgi/FetchNewsUnread", "news", "/cgi/ReadLatestNews"},
               {"/cgi/FetchNoticeUnread", "unread", "/cgi/ReadNotice"}};
  service.store().Define("pages_read (uid INTEGER, page TEXT, PRIMARY KEY (uid, page))");
  for (const auto& mark : marks) {
    service.Web(QString::fromLatin1(mark.unread), [&service, mark](const WebRequest& request) {
      const bool isRead = service.store().Number("SELECT COUNT(*) FROM pages_read WHERE uid = ? AND page = ?",
                                                 {request.Field("uid").toLongLong(), mark.flag});
      return Json::MakeMap({{"result", 0}, {mark.flag, !isRead}});
    });
    service.Web(QString::fromLatin1(mark.read), [&service, mark](const WebRequest& request) {
      const Player* player = service.players().Find(request.Field("uid").toLongLong());
      if (player)
        service.store().Run("INSERT OR IGNORE INTO pages_read VALUES (?, ?)", {player->uid, mark.flag});
      return Json::MakeMap({{"result", 0}});
    });
  }
}

}  // namespace

void AddHall(Service& service) {
  AddPages(service);
}
