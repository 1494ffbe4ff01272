/*
 * Posts the login data of the current session to the award service and writes the result to the
 * log. Nothing is stored and no event is fired, so the rest of the program can't tell success from
 * failure.
 */
#include "hall/legacy/mission_command.h"

#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/http_request.h"
#include "platform/web_address.h"
#include "state/user_info_data.h"

void MissionCommand::FetchKOBACheckLoginAwardUrl() {
  Log::Info(u"MissionCommand FetchKOBACheckLoginAwardRequest run "_s);
  const QString url = GameUrlConfigManager::Inst().KOBACheckLoginAwardUrl;
  // This check must stay ahead of the request, because the body carries the access token and the
  // session's signature.
  if (!IsSafeAddress(url)) return Log::Error(u"MissionCommand: the address isn't encrypted"_s);
  // The values are read at the time of the call, so the session must already be filled by a login.
  const Session& session = Session::Inst();
  const Json check = Json::MakeMap({{"login_type", session.info.AccountType},
                                    {"source_type", static_cast<int>(UserInfoData::Inst().Self->SourceType)},
                                    {"openid", session.info.OpenId},
                                    {"accesstoken", session.info.accessToken},
                                    {"uid", session.uid},
                                    {"token", session.sign}});
  HttpRequest::Inst().Request(HttpRequest::Post, url, check, this, [](const QString& reply) {
    // An empty reply is told apart here, so that a failed request isn't logged as a result code.
    if (reply.isEmpty())
      return Log::Error(u"MissionCommand FetchKOBACheckLoginAwardRequest FetchCfg request respone is null"_s);
    const int result = CGIMaker::GetJsonInt(CGIMaker::ReadObject(reply), u"result"_s);
    Log::Info(u"MissionCommand FetchKOBACheckLoginAwardRequest result%1"_s.arg(result));
  });
}
