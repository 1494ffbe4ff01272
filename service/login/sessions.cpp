// Renews session tokens, and takes the reports that nobody reads here.
#include "engine/literals.h"
#include "service/handlers.h"

void AddSessions(Service& service) {
  const auto renew = [&service](const WebRequest& request) {
    const qint64 uid = service.players().UidOfSign(request.Field(u"token"_s));
    // The test for 0 is needed beside the comparison: a missing or unreadable uid field also
    // converts to 0 and would otherwise match a token that belongs to nobody. Only the token's own
    // player gets a new one.
    if (!uid || uid != request.Field(u"uid"_s).toLongLong()) return Json::MakeMap({{"result", 1}});
    return Json::MakeMap({{"result", 0}, {"sign", service.players().NewSign(uid)}});
  };
  for (const char* path :
       {"/cgi-bin/CommonMobileCGI/KOBA_UpdateToken", "/brisaapp/cgi-bin/CommonMobileCGI/KOBA_UpdateToken"})
    service.Web(QString::fromLatin1(path), renew);
  service.Web(u"/cgi/ReportLag"_s, [](const WebRequest&) { return Json::MakeMap({{"result", 0}}); });
}
