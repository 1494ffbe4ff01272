#pragma once

#include <QObject>

#include <functional>

#include "engine/args.h"
#include "engine/singleton.h"
#include "engine/text/json.h"
#include "http/core/web_request.h"

// The client's one-shot web-service calls, whose reply is a text or JSON. Every call starts its own exchange
// at once; the callback comes later, on the main thread, in the order in which the replies arrive, and not at
// all when its owner is gone by then.
//
//   HttpRequest::Inst().Request(HttpRequest::PostJson, url, Json::MakeMap({{"uid", 7}}), this,
//                               [this](const QString& reply) { ... });   // reply.isNull(): the exchange
//                               failed
class HttpRequest : public QObject, public SingletonBase<HttpRequest> {
 public:
  enum RequestType { Get, PostUrlencoded, PostJson, Post };
  using TextCallBack = std::function<void(const QString&)>;
  using CallBack = std::function<void(const Args&)>;
  using Headers = std::vector<std::pair<QByteArray, QByteArray>>;

  // Get appends the members of `params` to the address ("?a=1&b=2"; an address that has a query already comes
  // without params), PostUrlencoded sends them as a form, PostJson and Post as JSON; null params are no
  // params. Only PostUrlencoded and PostJson send a content type and the referer (empty: the maker's home
  // page).
  void Request(RequestType type, const QString& url, const Json& params, QObject* owner,
               TextCallBack callback, const QString& refer = {});

  // A form exchange; GET when there are no parameters. The callback gets {Json, 0}, the reply's object or
  // null; {WebRequestPtr} alone when the exchange failed.
  void RequestJsonInfo(const QString& url, QObject* owner, CallBack callback, const WebForm& params = {});
  // The same with the raw reply: {WebRequestPtr, -1}, or {WebRequestPtr} when the exchange failed.
  void Request(const QString& url, QObject* owner, CallBack callback, const WebForm& params = {});

  // With headers of the caller's choice.
  void GetRequest(const QString& url, QObject* owner, TextCallBack callback, const Headers& headers = {});
  void PostRequest(const QString& url, const QString& jsonString, QObject* owner, TextCallBack callback,
                   const Headers& headers = {});

 private:
  void WwwGet(const QString& url, CallBack callback, const WebForm& params, bool isShowJson);
  void SendRaw(const char* name, const WebRequestPtr& request, TextCallBack callback, const Headers& headers);
};
