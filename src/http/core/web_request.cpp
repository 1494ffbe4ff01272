/*
 * Sends HTTP requests through a pool of Qt network managers and turns what comes back into one
 * lasting result. Send() hooks up the reply's signals: headers go to TakeHead(), blocks of the
 * body to TakeBody(), and the end to Finish(), which copies the outcome out of the reply before
 * that is deleted and then calls the completion. Time-outs, refusals and Abort() end the exchange
 * by aborting the reply, so they arrive in Finish() as well. done_ lets the outcome be recorded
 * once, and refused_ stops more of the body from being taken.
 */
#include "http/core/web_request.h"

#include <QHttpMultiPart>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QUrl>
#include <QUuid>

#include "engine/frame_loop.h"
#include "engine/gaps.h"
#include "engine/literals.h"
#include "engine/singleton.h"
#include "http/core/callbacks.h"

namespace {

// Qt opens at most six connections per host and manager and lets further requests wait, with their time-outs
// running. So a busy manager is passed over for another one.
class WebConnections : public QObject, public SingletonBase<WebConnections> {
 public:
  QNetworkReply* Send(const QByteArray& verb, QNetworkRequest request, const QByteArray& body,
                      const std::vector<WebSection>& sections) {
    // As a custom request, a POST without a content type gets none added.
    QNetworkAccessManager* manager = FreeManager();
    QNetworkReply* reply;
    if (sections.empty()) {
      reply = verb == "GET" ? manager->get(request) : manager->sendCustomRequest(request, verb, body);
    } else {
      auto* parts = MakeParts(sections);
      // Qt would put the boundary in quotes, which the photo service doesn't take.
      parts->setBoundary(QUuid::createUuid().toByteArray(QUuid::Id128));
      // Qt fills in a content type of its own when none is set, so this has to come before the
      // send.
      request.setRawHeader("Content-Type", "multipart/form-data; boundary=" + parts->boundary());
      reply = manager->sendCustomRequest(request, verb, parts);
      // The parts are read while the upload runs, so they live as long as the reply.
      parts->setParent(reply);
    }
    // FreeManager() counts the replies that are direct children of a manager, so a reply must be
    // one.
    reply->setParent(manager);
    return reply;
  }

 private:
  static constexpr int kPerManager = 6;

  QNetworkAccessManager* FreeManager() {
    // With six replies alive under the first manager, a seventh request goes to the second, which
    // is made if needed. A finished reply counts until its deferred deletion has run.
    for (auto* manager : managers_)
      if (manager->findChildren<QNetworkReply*>(Qt::FindDirectChildrenOnly).size() < kPerManager)
        return manager;
    managers_.push_back(new QNetworkAccessManager(this));
    return managers_.back();
  }

  static QHttpMultiPart* MakeParts(const std::vector<WebSection>& sections) {
    auto* parts = new QHttpMultiPart(QHttpMultiPart::FormDataType);
    // A line break would end the header line and a quote would end the value, so the former is
    // dropped and the latter escaped: a"b becomes "a%22b".
    const auto quoted = [](QString text) {
      text.remove('\r').remove('\n');
      return '"' + text.replace('"', "%22") + '"';
    };
    for (const WebSection& section : sections) {
      QHttpPart part;
      QString disposition = "form-data; name=" + quoted(section.name);
      if (!section.fileName.isEmpty()) disposition += "; filename=" + quoted(section.fileName);
      part.setHeader(QNetworkRequest::ContentDispositionHeader, disposition);
      if (!section.contentType.isEmpty())
        part.setHeader(QNetworkRequest::ContentTypeHeader, section.contentType);
      part.setBody(section.data);
      parts->append(part);
    }
    return parts;
  }

  std::vector<QNetworkAccessManager*> managers_;
};

bool IsHexDigit(char c) {
  return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f') || (c >= 'A' && c <= 'F');
}

// Writes the high half of the byte, then the low one: 0xE5 gives digits 14 and 5, so %E5 or %e5
// depending on the caller's table.
void AppendEscaped(QByteArray* out, unsigned char byte, const char* digits) {
  *out += '%';
  *out += digits[byte >> 4];
  *out += digits[byte & 15];
}

}  // namespace

WebRequestPtr WebRequest::Make(const QByteArray& verb, const QString& url, const QByteArray& body) {
  return WebRequestPtr(new WebRequest(verb, url, body));
}

WebRequestPtr WebRequest::Get(const QString& url) {
  return Make("GET", url);
}
WebRequestPtr WebRequest::Post(const QString& url, const QByteArray& body) {
  return Make("POST", url, body);
}
WebRequestPtr WebRequest::Put(const QString& url, const QByteArray& body) {
  return Make("PUT", url, body);
}

WebRequestPtr WebRequest::PostForm(const QString& url, const WebForm& form) {
  WebRequestPtr request = Make("POST", url, FormBody(form));
  request->SetHeader("Content-Type", "application/x-www-form-urlencoded");
  return request;
}

WebRequestPtr WebRequest::PostMultipart(const QString& url, std::vector<WebSection> sections) {
  WebRequestPtr request = Make("POST", url);
  // Send() goes by whether sections_ is empty: without sections this is sent as a plain POST with
  // an empty body.
  request->sections_ = std::move(sections);
  return request;
}

WebRequest::~WebRequest() = default;

void WebRequest::SetHeader(const QByteArray& name, const QByteArray& value) {
  // Setting a header again replaces its value, whatever the case of the name, and keeps the first
  // spelling and position.
  for (auto& [known, text] : headers_) {
    if (known.compare(name, Qt::CaseInsensitive) != 0) continue;
    text = value;
    return;
  }
  headers_.emplace_back(name, value);
}

void WebRequest::Send(Done done) {
  // A second Send() does nothing, and its callback is dropped. done_ is asked too because reply_
  // turns null once the reply is deleted.
  if (reply_ || done_) return;
  callback_ = std::move(done);
  const QUrl url = QUrl::fromEncoded(WireUrl(url_), QUrl::StrictMode);
  const bool web = url.scheme() == "http" || url.scheme() == "https";
  // An address that is no web address fails like a host that isn't there, from the event loop.
  QNetworkRequest request(web ? url : QUrl());
  for (const auto& [name, value] : headers_) request.setRawHeader(name, value);
  request.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
  if (request.hasRawHeader("Authorization"))  // the player's sign is for the server that was asked only
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::SameOriginRedirectPolicy);
  QNetworkReply* reply = WebConnections::Inst().Send(verb_, request, body_, sections_);
  reply_ = reply;
  gaps::Await(reply, url.path());
  // This shared pointer keeps the request alive while it runs. The other handlers can capture a
  // bare `this`, since their connections end with the same reply.
  QObject::connect(reply, &QNetworkReply::finished, reply, [self = shared_from_this()] { self->Finish(); });
  if (head_) QObject::connect(reply, &QNetworkReply::metaDataChanged, reply, [this] { TakeHead(); });
  QObject::connect(reply, &QNetworkReply::readyRead, reply, [this] {
    WatchForSilence();
    TakeBody();
  });
  // Qt also reports progress with a total of 0 or -1, for no body or an unknown size; that counts
  // as activity but isn't passed on.
  QObject::connect(reply, &QNetworkReply::uploadProgress, reply, [this](qint64 sent, qint64 total) {
    WatchForSilence();
    if (progress_ && total > 0) progress_(sent, total);
  });
  WatchForSilence();
  // Unlike the silence timer, this one isn't renewed by traffic, so it limits even a steady
  // transfer.
  if (timeout_ > 0) FrameLoop::Inst().After(reply, timeout_, [this] { GiveUp(); });
}

void WebRequest::Send(QObject* owner, Done done) {
  // Ties the progress callback as it is now, so SetUploadProgress() has to come first. The sink
  // and the head callback are not tied to the owner.
  progress_ = TiedTo(owner, std::move(progress_));
  Send(TiedTo(owner, std::move(done)));
}

void WebRequest::WatchForSilence() {
  FrameLoop::Inst().After(
      reply_, silence_, [this] { GiveUp(); }, "silence");
}

void WebRequest::GiveUp() {
  // Reported here because Abort() sets refused_, which keeps Finish() from reporting the same
  // exchange again.
  if (reply_ && !done_) gaps::NoAnswer(reply_->url().path());
  Abort();
}

void WebRequest::Abort() {
  refused_ = true;  // whoever takes the body may be gone after this
  // abort() emits finished() at once, so Finish() and the completion can run before this returns.
  if (reply_ && !done_ && reply_->error() == QNetworkReply::NoError) reply_->abort();
}

QByteArray WebRequest::ResponseHeader(const QByteArray& name) const {
  // The reply is deleted after Finish(), so from then on the copied headers are searched.
  if (!done_ && reply_) return reply_->rawHeader(name);
  for (const auto& [known, value] : answerHeaders_)
    if (known.compare(name, Qt::CaseInsensitive) == 0) return value;
  return {};
}

void WebRequest::TakeHead() {
  if (!reply_ || done_ || refused_ || headTaken_) return;
  status_ = reply_->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
  // headTaken_ stays unset here, so after a 302 the final 200 is still shown to head_. A status of
  // 0, with no HTTP answer yet, also leaves here.
  if (status_ < 200 || (status_ >= 300 && status_ < 400)) return;  // a redirect: the real answer follows
  headTaken_ = true;
  if (head_ && !head_(*this)) Refuse();
}

void WebRequest::TakeBody() {
  // Makes sure that head_ has judged the answer before any of its body is taken; it may have
  // refused, which the next line checks.
  TakeHead();
  if (!reply_ || done_ || refused_) return;
  const QByteArray block = reply_->isOpen() ? reply_->readAll() : QByteArray();
  if (!sink_) {
    data_ += block;
    // Checked after the block is added, so data_ can pass the limit by one block; Finish() then
    // empties it. A sink gets no such limit.
    if (data_.size() > mostBytes_) Refuse();
  } else if (!block.isEmpty() && !sink_(block)) {
    Refuse();
  }
}

// Ends the exchange from the event loop: within its own signals a reply doesn't expect it.
void WebRequest::Refuse() {
  // Set right away, so that blocks arriving before the queued abort are ignored.
  refused_ = true;
  QMetaObject::invokeMethod(
      reply_, [this] { Abort(); }, Qt::QueuedConnection);
}

void WebRequest::Finish() {
  if (done_) return;
  // Fetches what is still unread, as the last bytes may come without a readyRead of their own.
  TakeBody();
  if (done_) return;  // ended by who took the body
  done_ = true;
  const auto code = reply_->error();
  for (const auto& header : reply_->rawHeaderPairs())
    answerHeaders_.emplace_back(header.first, header.second);
  status_ = reply_->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
  if (code != QNetworkReply::NoError) {
    if (!refused_) gaps::NoAnswer(u"%1 (%2)"_s.arg(reply_->url().path()).arg(status_));
    error_ = reply_->errorString();
    if (error_.isEmpty()) error_ = "Error " + QString::number(code);
    // A complete 404 is no network failure: its status is at least 400 and Qt's code for it, 203,
    // lies above ContentAccessDenied, 201. A 404 cut off by a closed connection has code 2 and is
    // one, as is a 200 that breaks off.
    networkError_ = status_ < 400 || code < QNetworkReply::ContentAccessDenied;
  } else if (refused_) {  // it had all arrived before it could be broken off
    error_ = "The answer was refused";
    networkError_ = true;
  }
  if (data_.size() > mostBytes_) {
    data_.clear();
    error_ = "The answer is too long";
    networkError_ = true;
  }
  if (reply_->url() != reply_->request().url()) url_ = reply_->url().toString(QUrl::FullyEncoded);
  reply_->deleteLater();
  // Moved out of the member first, so that what the callback holds is released after the call,
  // even if that is this request itself.
  const Done callback = std::exchange(callback_, nullptr);
  const auto self = shared_from_this();
  if (callback) callback(self);
}

QByteArray WebRequest::WireUrl(const QString& url) {
  const QByteArray text = url.toUtf8();
  QByteArray wire;
  for (int i = 0; i < text.size(); ++i) {
    const unsigned char c = text[i];
    // A percent sign stays if two hex digits follow: "%20" is kept, while "100%" becomes "100%25"
    // and "%zz" becomes "%25zz".
    const bool brokenEscape =
        c == '%' && !(i + 2 < text.size() && IsHexDigit(text[i + 1]) && IsHexDigit(text[i + 2]));
    if (c <= 32 || c > 126 || brokenEscape || strchr("\"<>\\^`{|}", c)) {
      AppendEscaped(&wire, c, "0123456789ABCDEF");
    } else {
      wire += static_cast<char>(c);
    }
  }
  return wire;
}

// Takes raw text, not text that is already escaped: "a b&c" becomes "a%20b%26c", but "%20" becomes
// "%2520". `space` is inserted as it stands.
QByteArray WebRequest::Escape(const QString& text, const QByteArray& space) {
  QByteArray out;
  for (const unsigned char c : text.toUtf8()) {
    if (c == ' ') {
      out += space;
    } else if (c < 32 || c > 126 || strchr("@&;:<>=?\"'/\\!#%+$,{}|^[]`", c)) {
      AppendEscaped(&out, c, "0123456789abcdef");
    } else {
      out += static_cast<char>(c);
    }
  }
  return out;
}

// Names and values have their own & and = escaped, so the separators stay unambiguous: a=1 and
// b="x y" give "a=1&b=x%20y". An empty form gives an empty body.
QByteArray WebRequest::FormBody(const WebForm& form) {
  QByteArray body;
  for (const auto& [name, value] : form) {
    if (!body.isEmpty()) body += '&';
    body += Escape(name) + '=' + Escape(value);
  }
  return body;
}
