/*
 * A small HTTP/1.1 server for loopback. Accept() collects the bytes of a connection in a buffer,
 * Read() cuts one complete request out of it, and Serve() checks where it comes from, finds its
 * handler and gives that a function for the answer, to be called at once or later. Until the
 * answer is given, isBusy holds back the connection's next request; afterwards Read() is queued
 * again for what is left in the buffer.
 */
#include "service/core/web_server.h"

#include <QPointer>
#include <QRegularExpression>
#include <QTcpSocket>
#include <QTimer>
#include <QUrl>
#include <QUrlQuery>

#include "engine/literals.h"

namespace {

constexpr qsizetype kMostHeader = 64 * 1024, kMostBody = 64 * 1024 * 1024;

// A name that comes twice keeps its last value: "a=1&a=2" gives 2. Read() adds a form body after
// the URL, so the body wins over the query.
void AddFields(const QString& text, QMap<QString, QString>* fields) {
  for (const auto& [name, value] : QUrlQuery(text).queryItems(QUrl::FullyDecoded))
    fields->insert(name, value);
}

// A parameter of a header, as in `form-data; name="file"`; null when it isn't there.
QString HeaderParameter(const QByteArray& header, const QString& name) {
  // The semicolon keeps "name" from matching inside "filename". Both alternatives, quoted and
  // bare, capture into group 1 because of the "(?|".
  const QRegularExpression parameter(uR"re(;\s*%1=(?|"([^"]*)"|([^;\s]*)))re"_s.arg(name));
  return parameter.match(QString::fromUtf8(header)).captured(1);
}

void AddParts(const QByteArray& boundary, WebRequest* request) {
  // The line break put in front lets the first boundary be found like the others, which follow
  // one.
  const QByteArray body = "\r\n" + request->body, delimiter = "\r\n--" + boundary;
  for (qsizetype start = body.indexOf(delimiter), end = 0; start >= 0; start = end) {
    start += delimiter.size();
    // The next delimiter ends this part and is found again as the start of the following one.
    // Behind the closing "--bb--" there is none, so the loop returns there, as it does for a part
    // that was never finished.
    end = body.indexOf(delimiter, start);
    const qsizetype blank = body.indexOf("\r\n\r\n", start);
    // A blank line beyond the end belongs to a later part, so this one has no proper head.
    if (blank < 0 || blank + 4 > end) return;
    const QByteArray head = body.mid(start, blank - start), content = body.mid(blank + 4, end - blank - 4);
    const QString field = HeaderParameter(head, u"name"_s);
    if (HeaderParameter(head, u"filename"_s).isNull())
      request->fields[field] = QString::fromUtf8(content);
    else
      request->files[field] = content;
  }
}

bool NamesLoopback(const QByteArray& url) {
  const QString host = QUrl::fromEncoded(url).host();
  return host == u"localhost" || QHostAddress(host).isLoopback();
}

// A page in a browser reaches loopback under any name that its owner points there, and may send forms to it
// from anywhere. What it only embeds comes without an origin; that may be a picture, but never a control.
bool IsFromThisMachine(const WebRequest& request) {
  const auto& headers = request.headers;
  // Programs other than browsers may leave these headers out; a header is judged only when it is
  // there.
  if (headers.contains("host") && !NamesLoopback("http://" + headers.value("host"))) return false;
  if (headers.contains("origin") && !NamesLoopback(headers.value("origin"))) return false;
  return !request.path.startsWith(u"/control/") || headers.value("sec-fetch-site") != "cross-site";
}

// The request line and the headers; false when they are none.
bool ReadHead(const QByteArray& head, WebRequest* request) {
  const QList<QByteArray> lines = head.split('\n');
  const QList<QByteArray> first = lines[0].trimmed().split(' ');
  if (first.size() != 3 || !first[2].startsWith("HTTP/1.")) return false;
  const QUrl url = QUrl::fromEncoded(first[1]);
  request->method = QString::fromLatin1(first[0]);
  request->path = url.path(QUrl::FullyDecoded);
  // The query stays encoded until it has been split, so that "a=x%26y" is one field with the value
  // "x&y" and not two.
  AddFields(url.query(QUrl::FullyEncoded), &request->fields);
  for (qsizetype i = 1; i < lines.size(); ++i) {
    const qsizetype colon = lines[i].indexOf(':');
    // Names are stored in lower case, and the lookups elsewhere rely on it. Lines without a name
    // before a colon are passed over.
    if (colon > 0)
      request->headers[lines[i].left(colon).trimmed().toLower()] = lines[i].mid(colon + 1).trimmed();
  }
  return true;
}

}  // namespace

WebReply WebReply::Page(const QString& title, const QString& text) {
  const QString page = u"<!doctype html><meta charset=utf-8><title>%1</title><h1>%1</h1><p>%2</p>"_s;
  // Both texts are filled in by one call, so a "%2" inside the title isn't taken for a
  // placeholder.
  return {page.arg(title.toHtmlEscaped(), text.toHtmlEscaped()).toUtf8(), "text/html; charset=utf-8"};
}

// Shared by the socket's signal and by answers still to come, so it can outlive the socket. The
// QPointer turns null when the socket is deleted, which is how a late answer notices.
struct WebServer::Connection {
  QPointer<QTcpSocket> socket;
  QByteArray buffer;
  bool isBusy = false;  // requests of one connection are answered one after the other
};

bool WebServer::Listen(int port) {
  // Listen() may be called again with another port after a failure; a second connection of the
  // signal would run Accept() twice.
  connect(&server_, &QTcpServer::newConnection, this, &WebServer::Accept, Qt::UniqueConnection);
  if (server_.listen(QHostAddress::LocalHost, static_cast<quint16>(port))) return true;
  qCritical("port %d: %s", port, qPrintable(server_.errorString()));
  return false;
}

void WebServer::Accept() {
  // Takes every connection that waits, since one signal may stand for several.
  while (QTcpSocket* socket = server_.nextPendingConnection()) {
    const auto connection = std::make_shared<Connection>();
    connection->socket = socket;
    connect(socket, &QTcpSocket::readyRead, this, [this, connection] {
      connection->buffer += connection->socket->readAll();
      // Bounds what piles up while a request is being answered, too, when Read() returns without
      // looking at the buffer.
      if (connection->buffer.size() > kMostHeader + kMostBody) return connection->socket->abort();
      Read(connection);
    });
    connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
  }
}

// Called when bytes arrive and after an answer, and takes at most one request. It returns without
// harm to the buffer when the request isn't complete, so the head is parsed anew when more has
// come.
void WebServer::Read(const std::shared_ptr<Connection>& connection) {
  if (connection->isBusy || !connection->socket) return;
  QByteArray& buffer = connection->buffer;
  const qsizetype end = buffer.indexOf("\r\n\r\n");
  if (end < 0) {
    if (buffer.size() > kMostHeader) connection->socket->abort();
    return;
  }
  WebRequest request;
  bool isNumber = true;
  const bool isHead = ReadHead(buffer.left(end), &request);
  const QByteArray lengthText = request.headers.value("content-length", "0");
  // Without the header the length is 0. An empty text, letters and a number too large for the type
  // all clear isNumber.
  const qlonglong length = lengthText.toLongLong(&isNumber);
  if (!isHead || !isNumber || length < 0 || length > kMostBody) {
    connection->socket->abort();
    return;
  }
  // The 4 is the blank line after the head. For a head of 100 bytes and a length of 5, 109 bytes
  // are needed.
  if (buffer.size() < end + 4 + length) return;
  request.body = buffer.mid(end + 4, length);
  // Taken out before Serve(), as the answer may come at once and looks at what is left.
  buffer.remove(0, end + 4 + length);
  const QByteArray type = request.headers.value("content-type");
  if (type.startsWith("multipart/form-data"))
    AddParts(HeaderParameter(type, u"boundary"_s).toUtf8(), &request);
  // In a form "+" is a space, but QUrlQuery leaves it alone: "a=1+2" becomes "a=1%202" and then "1
  // 2". A real plus arrives as "%2B" and isn't touched.
  if (type.startsWith("application/x-www-form-urlencoded"))
    AddFields(QString::fromLatin1(request.body).replace('+', QLatin1String("%20")), &request.fields);
  Serve(connection, request, request.headers.value("connection").toLower() != "close");
}

// Sets isBusy until the reply function has run, so a handler that never calls it stops the
// connection's later requests.
void WebServer::Serve(const std::shared_ptr<Connection>& connection, const WebRequest& request,
                      bool keepAlive) {
  connection->isBusy = true;
  const auto reply = [this, connection, keepAlive,
                      isHead = request.method == QLatin1String("HEAD")](const WebReply& answer) {
    // Nothing is sent when the client has gone or no answer is awaited.
    if (!connection->isBusy || !connection->socket) return;
    QByteArray head = "HTTP/1.1 " + QByteArray::number(answer.status) + " -\r\n";
    for (auto header = answer.headers.begin(); header != answer.headers.end(); ++header)
      head += header.key() + ": " + header.value() + "\r\n";
    head += "Content-Length: " + QByteArray::number(answer.body.size()) + "\r\n";
    head += keepAlive ? "\r\n" : "Connection: close\r\n\r\n";
    // HEAD gets the length that the body would have, but not the body.
    connection->socket->write(isHead ? head : head + answer.body);
    connection->isBusy = false;
    // Closes after what was written has gone out, and leaves any further requests in the buffer
    // unread.
    if (!keepAlive) return connection->socket->disconnectFromHost();
    // From the event loop: requests that came all at once would pile up on the stack.
    if (!connection->buffer.isEmpty())
      QMetaObject::invokeMethod(
          this, [this, connection] { Read(connection); }, Qt::QueuedConnection);
  };
  // Comes before the search for a handler, so a refused request has no effect.
  if (!IsFromThisMachine(request)) return reply(WebReply::Status(403));
  const Handler* handler = Find(request.path);
  qInfo("%s %s%s", qPrintable(request.method),
        qPrintable(request.path.section(u',', 0, 0)),  // a signature follows the comma
        handler ? "" : ": nobody answers");
  if (!handler) return reply(WebReply::Status(404));
  // Controls are answered without the delay, so the one that ends it isn't held up itself.
  if (!lateMs_ || request.path.startsWith(u"/control/")) return (*handler)(request, reply);
  (*handler)(request, [this, reply](const WebReply& answer) {
    // The answer is copied, as the handler's own is gone when the timer fires.
    QTimer::singleShot(lateMs_, Qt::PreciseTimer, this, [reply, answer] { reply(answer); });
  });
}

// Prefers the whole path, then the longest folder: "/files/a/b" tries "/files/a/" and then
// "/files/". At slash 0 the loop ends by itself; lastIndexOf() with -1 would start from the end
// again and never finish.
const WebServer::Handler* WebServer::Find(const QString& path) const {
  if (const auto exact = handlers_.find(path); exact != handlers_.end()) return &exact->second;
  // A handler of "/a/" takes "/a/b/c" too, unless "/a/b/" has one.
  for (qsizetype slash = path.lastIndexOf('/'); slash >= 0;
       slash = slash ? path.lastIndexOf('/', slash - 1) : -1)
    if (const auto found = handlers_.find(path.left(slash + 1)); found != handlers_.end())
      return &found->second;
  // Serve() turns this into a 404.
  return nullptr;
}
