/*
 * Puts together the addresses of the news page and the notice page from configured hosts, the
 * session and the device. Both are built anew at each call, since the session and the time in them
 * change.
 */
#include "hall/main_page/web_pages.h"

#include <QUrl>

#include "foundation/config/common_info_url_manager.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/endpoints.h"
#include "foundation/session.h"
#include "foundation/tools/utility_tools.h"
#include "http/cgi/cgi_maker.h"
#include "platform/device.h"
#include "platform/profile.h"

// The signature tells the news service that the address was made by a client, and when.
QString WebPages::News() {
  const Session& session = Session::Inst();
  // The time is taken once, because the same text must appear in the signature and in the
  // parameter t.
  const QString uid = QString::number(session.uid), time = UtilityTools::GetTimeStampString();
  const QString host = CommonInfoUrlManager::Inst().GetCommonInfoXmlUrl("//Root/GameUrl/NewContextUrl",
                                                                        Endpoints::Text(Endpoint::NewsHost));
  // The parts are joined without a separator and in this order: uid 12 at time 1700 hashes
  // "121700" followed by the salt. Another order gives another signature.
  const QString signature = UtilityTools::MD5_32(uid + time + Endpoints::Text(Endpoint::NewsSalt));
  // The session's signature is percent-encoded, as a bare & or + in it would change the query.
  return host + "/vivoreriv/?uid=" + uid + "&t=" + time + "&knit=" + signature +
         "&secretkey=" + QUrl::toPercentEncoding(session.sign) + "&systemversion=" + Device::Version();
}

QString WebPages::Notice() {
  if (!AppRoot::IsPCUI()) {
    const QString page = GameUrlConfigManager::Inst().ActivityCenterUrl;
    // A configured page that already ends in a question mark doesn't get a second one.
    return page + (page.endsWith('?') ? "" : "?") + CGIMaker::ActivityCgiMake();
  }
  const QString page = Endpoints::Text(Endpoint::BrandPortalHost) + "/m/zg/app/new/index_pc.html";
  // This page gets no session values; on a mobile platform the system version is added.
  return AppRoot::IsMobilePlat() ? page + "?systemversion=" + Device::Version() : page;
}
