/*
 * Builds request texts, sends or packs them, and reads JSON replies. Relay packs a request into a
 * native record and returns it to the caller, while Send makes the HTTP request itself and passes
 * the reply text on under the request's id. That text goes to one shared handler, which
 * SetReplyHandler replaces. Reply takes values out of such a text by key.
 */
#include "http/cgi/cgi_parts.h"

#include "engine/text/text_codec.h"
#include "foundation/config/game_define.h"

namespace cgi {

namespace {
CGIMaker::ReplyHandler& Handler() {
  static CGIMaker::ReplyHandler handler;
  return handler;
}
}  // namespace

QString Fill(const char* form, std::initializer_list<QString> values) {
  const QString text = QString::fromUtf8(form);
  QString filled;
  for (qsizetype at = 0;;) {
    const qsizetype open = text.indexOf('{', at), close = text.indexOf('}', open);
    if (open < 0 || close < 0) return filled + text.mid(at);
    // A place beyond the values is dropped: with x as the single value, "a={0}&b={1}" gives a=x&b=
    // here.
    const size_t place = text.mid(open + 1, close - open - 1).toUInt();
    filled += text.mid(at, open - at);
    if (place < values.size()) filled += values.begin()[place];
    at = close + 1;
  }
}

QString Typed(const QString& text) {
  QString escaped;
  for (const QChar c : text) {
    // A space becomes %20 and & becomes %26, while = and letters outside ASCII stay as they are.
    if (c < u' ' || c == u' ' || c == u'\x7f' || QStringView(u"&#%+").contains(c)) {
      escaped += QString::asprintf("%%%02x", c.unicode());
    } else {
      escaped += c;
    }
  }
  return escaped;
}

QString AppId() {
  return Login().AccountType == 2 ? GameDefine::ParloAppId() : GameDefine::XJAppId();
}

NativeRecord Relay(VantaToNEXA id, const QString& path, Encoding encoding, const QString& body,
                   HttpRequestType type) {
  const TextEncoding bytes = encoding == Encoding::Ascii ? TextEncoding::Ascii : TextEncoding::Utf8;
  const QByteArray data = EncodeText(body, bytes);
  Log::Info("relayed request " + N(qint32(id)) + ": " + path + (body.isEmpty() ? "" : " data: " + body));
  NativeRecord record(NEXAMessage::U2TMsgCGIReq);
  record.Set("cmdId", qint32(VantaToNEXA::CGISend)).Set("subcmdId", qint32(id));
  record.Set("nDataLen", data.size()).SetBytes("pData", data).SetBytes("cgi", EncodeText(path, bytes));
  return record.Set("httpRequestType", qint32(type));
}

void Send(HttpRequest::RequestType type, VantaToNEXA id, const char* name, const QString& url,
          const Json& params, MT module, const char* replyLabel) {
  const QString title = QString::fromUtf8(name);
  Log::Info(title + " host: " + url, module);
  // The callback keeps replyLabel as a bare pointer, so it must outlive the request, as a string
  // literal does; name is copied into title.
  HttpRequest::Inst().Request(type, url, params, nullptr,
                              [id, title, module, replyLabel](const QString& reply) {
                                Log::Info(title + replyLabel + reply, module);
                                // Looked up when the reply arrives, so a handler set after the
                                // request still gets it; with none set the reply is only logged.
                                if (Handler()) Handler()(qint32(id), reply);
                              });
}

Reply::Reply(const char* name, const ReplyText& reply, const char* label)
    : map_(CGIMaker::ReadObject(reply.text)) {
  Log::Info(QString::fromUtf8(name) + label + reply.text);
}

namespace {
template <class T>
bool ReadStrictly(const Json& value, T* field) {
  // Reading twice tells a real 0 from a missing value: a stored 0 gives 0 and 0, no value gives 0
  // and 1.
  const T low = value.ToInteger<T>(0),
          high = value.ToInteger<T>(1);  // they differ when the fallback was taken
  if (low != high) return false;
  *field = low;
  return true;
}
}  // namespace

bool Reply::Strict(const char* key, qint32* field) const {
  return ReadStrictly(map_[key], field);
}
bool Reply::Strict(const char* key, quint32* field) const {
  return ReadStrictly(map_[key], field);
}

}  // namespace cgi

void CGIMaker::SetReplyHandler(ReplyHandler handler) {
  cgi::Handler() = std::move(handler);
}
