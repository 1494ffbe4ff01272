#pragma once

#include <initializer_list>

#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/http_request.h"
#include "platform/adapter/nexa_ids.h"
#include "platform/adapter/nexa_records.h"

// What the entries of the catalogue are made of.
namespace cgi {

using NEXAMessage::HttpRequestType;
using NEXAMessage::VantaToNEXA;

// The form with {0}, {1} … replaced by the values; what a value holds is never taken for a place.
QString Fill(const char* form, std::initializer_list<QString> values);
inline QString N(qint64 number) {
  return QString::number(number);
}
// A typed text within a query: what would end or change the query is escaped, all else stays as typed.
QString Typed(const QString& text);
QString AppId();  // of the signed-in account's platform
inline const LoginInfo& Login() {
  return Session::Inst().info;
}

enum class Encoding { Ascii, Utf8 };
// A relayed request: nDataLen is the length of the body.
NativeRecord Relay(VantaToNEXA id, const QString& path, Encoding encoding = Encoding::Ascii,
                   const QString& body = {}, HttpRequestType type = HttpRequestType::POST);

// A request of our own, whose reply goes to the reply handler under `id`.
void Send(HttpRequest::RequestType type, VantaToNEXA id, const char* name, const QString& url,
          const Json& params = {}, MT module = MT::Undefined, const char* replyLabel = " ret: ");

// Reads a reply's members into a record: Reply("PaserX", text)("result", &r.result)("msg", &r.msg).
class Reply {
 public:
  Reply(const char* name, const ReplyText& reply, const char* label = " strData: ");  // both for the log
  explicit Reply(const Json& map) : map_(map) {}

  const Reply& operator()(const char* key, qint32* field) const {
    return *field = CGIMaker::GetJsonInt(map_, key), *this;
  }
  const Reply& operator()(const char* key, quint32* field) const {
    return *field = CGIMaker::GetJsonUint(map_, key), *this;
  }
  const Reply& operator()(const char* key, int64_t* field) const {
    return *field = CGIMaker::GetJsonLong(map_, key), *this;
  }
  const Reply& operator()(const char* key, QString* field) const {
    return *field = CGIMaker::GetJsonString(map_, key), *this;
  }
  // A key that must be there: false, and the field unchanged, when it isn't or holds something else.
  bool Strict(const char* key, qint32* field) const;
  bool Strict(const char* key, quint32* field) const;

  const Json& Map() const { return map_; }

 private:
  Json map_;
};

}  // namespace cgi
