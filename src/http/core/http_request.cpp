/*
 * Turns the calls of HttpRequest into WebRequests, sends them at once and translates the finished
 * exchange into what the callback expects. The public methods tie the callback to its owner with
 * TiedTo before anything is sent, so WwwGet and SendRaw get it already guarded and must not be
 * handed a bare one. Text callbacks learn of a failure by a null QString, Args callbacks by the
 * number of arguments.
 */
#include "http/core/http_request.h"

#include "foundation/config/game_url_config_manager.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "foundation/vuz_log.h"
#include "http/core/callbacks.h"

namespace {

// Pairs are joined in the order of the members, and `space` is what a blank becomes: {"b":"x
// y&","a":1} gives "b=x+y%26&a=1" with "+" and "b=x%20y%26&a=1" with "%20". Without members the
// result is empty.
QByteArray Query(const Json& params, const QByteArray& space) {
  QByteArray query;
  for (const auto& [key, value] : params.GetMembers()) {
    if (!query.isEmpty()) query += '&';
    query += WebRequest::Escape(key, space) + '=' + WebRequest::Escape(value.ToText(), space);
  }
  return query;
}

// These show hidden records to their owner, whom their forms name without proof.
bool FetchesRecords(const QString& url) {
  // A prefix match, so it also covers a query behind the name and longer names that begin the same
  // way.
  return url.startsWith(GameUrlConfigManager::Inst().CGI_QPRootUrl +
                        "/cgi-bin/CommonMobileCGI/KOBAFetchChess");
}

}  // namespace

void HttpRequest::Request(RequestType type, const QString& url, const Json& params, QObject* owner,
                          TextCallBack callback, const QString& refer) {
  WebRequestPtr request;
  if (type == Get) {
    const QString query = QString::fromUtf8(Query(params, "+"));
    if (params.IsMap()) Log::Info("Http Request url: " + url + ". data: " + query);
    // No "?" is added for an empty query, so null params and an empty map both leave the address
    // as it came.
    request = WebRequest::Get(query.isEmpty() ? url : url + '?' + query);
  } else {
    // The JSON types send a body even for null params, the text "null", whereas an empty map is
    // sent as "{}".
    const QByteArray body = type == PostUrlencoded ? Query(params, "%20") : params.Write();
    Log::Info("Http Request url: " + url + ". data:" + QString::fromUtf8(body));
    request = WebRequest::Post(url, body);
  }
  if (type == PostUrlencoded || type == PostJson) {
    request->SetHeader("Content-Type", type == PostJson ? "application/json;charset=utf-8"
                                                        : "application/x-www-form-urlencoded;charset=utf-8");
    request->SetHeader("referer",
                       (refer.isEmpty() ? Endpoints::Text(Endpoint::BrandPortalHost) : refer).toUtf8());
  }
  if (FetchesRecords(url)) request->SetHeader("Authorization", "Bearer " + Session::Inst().sign.toLatin1());
  // The address is captured by value because the reply arrives after this method has returned,
  // when the caller's string may be gone.
  request->Send([url, callback = TiedTo(owner, std::move(callback))](const WebRequestPtr& done) {
    QString text;
    if (done->Error().isEmpty()) {
      text = done->Text();
      // Null is reserved for failure, so a successful reply with an empty body must become an
      // empty but non-null text here.
      if (text.isNull()) text = "";
      Log::Info("wwwRequest success: " + text);
      Log::Info("Http Response url: " + url + ". data:" + text);
    } else {
      Log::Error("wwwRequest url: " + done->Url() + " error:" + done->Error());
    }
    // TiedTo passes an empty function through unchanged, and calling one would throw.
    if (callback) callback(text);
  });
}

void HttpRequest::RequestJsonInfo(const QString& url, QObject* owner, CallBack callback,
                                  const WebForm& params) {
  WwwGet(url, TiedTo(owner, std::move(callback)), params, true);
}

void HttpRequest::Request(const QString& url, QObject* owner, CallBack callback, const WebForm& params) {
  Log::Info("WWW Request: " + url);
  WwwGet(url, TiedTo(owner, std::move(callback)), params, false);
}

// A receiver has to look at the number of arguments first: after RequestJsonInfo the first one is
// a Json on success but the WebRequestPtr on failure. Failures are logged even when there is no
// callback.
void HttpRequest::WwwGet(const QString& url, CallBack callback, const WebForm& params, bool isShowJson) {
  const WebRequestPtr request = params.empty() ? WebRequest::Get(url) : WebRequest::PostForm(url, params);
  if (!params.empty()) request->SetHeader("referer", Endpoints::Text(Endpoint::BrandPortalHost).toUtf8());
  request->Send([url, isShowJson, callback = std::move(callback)](const WebRequestPtr& done) {
    const bool failed = !done->Error().isEmpty();
    if (failed) VuzLog::ShowLog(done->Error() + ", url:" + url);
    if (!callback) return;
    if (failed) {
      callback(MakeArgs(done));
    } else if (isShowJson) {
      const Json reply = Json::Parse(done->Data());
      // A list such as [1] or a broken text becomes a null Json, still followed by 0, because the
      // exchange itself succeeded.
      callback(MakeArgs(reply.IsMap() ? reply : Json(), 0));
    } else {
      callback(MakeArgs(done, -1));
    }
  });
}

void HttpRequest::GetRequest(const QString& url, QObject* owner, TextCallBack callback,
                             const Headers& headers) {
  SendRaw("GetRequest", WebRequest::Get(url), TiedTo(owner, std::move(callback)), headers);
}

void HttpRequest::PostRequest(const QString& url, const QString& jsonString, QObject* owner,
                              TextCallBack callback, const Headers& headers) {
  SendRaw("PostRequest", WebRequest::Post(url, jsonString.toUtf8()), TiedTo(owner, std::move(callback)),
          headers);
}

void HttpRequest::SendRaw(const char* name, const WebRequestPtr& request, TextCallBack callback,
                          const Headers& headers) {
  // The headers have to be in place before Send, which starts the exchange.
  for (const auto& [header, value] : headers) request->SetHeader(header, value);
  request->Send([name = QString::fromUtf8(name), callback = std::move(callback)](const WebRequestPtr& done) {
    const bool failed = !done->Error().isEmpty();
    if (failed) {
      Log::Error(name + ": webRequest.error " + done->Error());
    } else {
      Log::Info(name + ":  webRequest.responseCode " + QString::number(done->ResponseCode()));
    }
    // Putting "" in front keeps an empty reply non-null, so that a null text means failure here as
    // it does in Request.
    if (callback) callback(failed ? QString() : "" + done->Text());
  });
}
