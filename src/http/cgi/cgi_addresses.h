#pragma once

#include "foundation/endpoints.h"

// Addresses of the web services for which the catalogue has no request of its own. {0}, {1} … are filled by
// cgi::Fill.
namespace cgi {

inline constexpr char s_urlQueryDiamond[] = "/cgi-bin/CommonMobileCGI/MobilePay_QueryDiamond";
inline constexpr char s_SelectDan[] =
    "/cgi-bin/CommonMobileCGI/KOBA_SelectDan?uin={0}&accounttype={1}&clienttype={2}&gameid={3}&dan={4}"
    "&dropselect={5}&neverlearned={6}";
inline constexpr char halfRegisterurl[] = "&accounttype={0}&clienttype={1}&rsatype={2}&version={3}";
inline constexpr char s_Splite1 = ',', s_Splite2 = ':';

inline QString DebugURL() {
  return Endpoints::Text(Endpoint::TestWebServiceHost);
}

inline QString CheckRegisterInfoUrlByParlo() {
  return Endpoints::Text(Endpoint::CasualCgiHost) + "/cgi-bin/CommonMobileCGI/KOBAPlayerLoginByOpenParlo?";
}
inline QString CheckRegisterInfoUrlByGuest() {
  return Endpoints::Text(Endpoint::CasualCgiHost) + "/cgi-bin/CommonMobileCGI/KOBAPlayerLoginByGuestID?";
}
inline QString CheckRegisterInfoUrlBySennet() {
  return Endpoints::Text(Endpoint::CasualCgiHost) + "/cgi-bin/CommonMobileCGI/KOBAPlayerLoginBySennet?";
}

// Samples of a head's address, by name and by id.
inline QString CGI_PCPlayerUrlByNick() {
  return Endpoints::Text(Endpoint::AccountHost) + "/user/getAvatar/nickname/sample";
}
inline QString CGI_PCChessPlayerUrl() {
  return Endpoints::Text(Endpoint::AccountHost) + "/user/getAvatar/uid/144";
}

}  // namespace cgi
