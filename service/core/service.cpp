/*
 * Joins the store, the players, the sign-in key and the gateway, transit and web servers into one
 * service. Features register their handlers and timers while the constructor runs; each of these
 * is wrapped so that what it writes to the store is committed as one transaction when it returns.
 * Listen() then opens the ports and writes the file from which a client learns them, with the
 * public key. Protobuf answers are encoded here and handed to the gateway or transit server; web
 * handlers return or pass on a WebReply.
 */
#include <QFile>
#include <QTimer>
#include <QUrl>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "service/core/gateway.h"
#include "service/core/sign_in_key.h"
#include "service/core/transit.h"
#include "service/core/web_server.h"
#include "service/handlers.h"

// features.def is included twice with different meanings of FEATURE: here each entry declares its
// Add function, in the constructor it calls it. The order of the list is thus the order of
// registration.
#define FEATURE(name) void Add##name(Service& service);
#include "service/features.def"
#undef FEATURE

// Members are built in the order in which the class declares them, not the order written here.
// players_ takes the store and gateway_ and transit_ take the service itself, so the store has to
// come first.
Service::Service(ServiceOptions options)
    : options_(std::move(options)),
      store_(options_.dataFolder + u"/store.sqlite"_s),
      players_(store_),
      key_(std::make_unique<SignInKey>(options_.dataFolder)),
      gateway_(std::make_unique<Gateway>(*this)),
      transit_(std::make_unique<Transit>(*this)),
      web_(std::make_unique<WebServer>()) {
  // Holds what the controls and features write while they are added, and commits it once as the
  // constructor ends. Transactions opened inside it merely count up and down.
  const Store::Transaction seeding(store_);
  AddControls();
#define FEATURE(name) Add##name(*this);
#include "service/features.def"
#undef FEATURE
}

Service::~Service() = default;

// Sockets send from the event loop, so a reply leaves after its handler's transaction has ended.
template <class Handler>
auto Service::InTransaction(Handler handler) {
  // The generic arguments let one wrapper serve calls, transit messages, web requests and timers.
  // The transaction ends when the handler returns, so work that the handler leaves for later runs
  // outside it. A handler that only reads never begins one in the file.
  return [this, handler = std::move(handler)]<class... Arguments>(Arguments&&... arguments) {
    const Store::Transaction transaction(store_);
    handler(std::forward<Arguments>(arguments)...);
  };
}

// Any free port is first of all that of the last run: a client that is still open knows no other.
bool Service::Listen() {
  // Has to be read before WriteClientConfiguration() below replaces it.
  const Json last = Json::Parse(ReadWholeFile(ClientConfiguration()));
  const auto listen = [](auto& server, int port, int lastPort) {
    // With port 0 and a last port of 50123, 50123 is tried first and then any free one. A fixed
    // port such as 7000 is the one port tried. A URL without a port gives -1, which the check for
    // > 0 passes over.
    return (port == 0 && lastPort > 0 && server.Listen(lastPort)) || server.Listen(port);
  };
  if (!listen(*gateway_, options_.gatewayPort, last["GatewayPort"].ToInt()) ||
      !listen(*transit_, options_.transitPort, last["TransitPort"].ToInt()) ||
      !listen(*web_, options_.webPort, QUrl(last["WebServiceHost"].ToText()).port()))
    return false;
  // The real ports are known only now, as a port of 0 is chosen while listening.
  WriteClientConfiguration();
  return true;
}

int Service::GatewayPort() const {
  return gateway_->Port();
}
int Service::TransitPort() const {
  return transit_->Port();
}
int Service::WebPort() const {
  return web_->Port();
}

void Service::WriteClientConfiguration() const {
  const struct {
    const char *name, *value;
  } table[] = {
#define X(name, value) {#name, value},
#include "foundation/endpoints.def"
#undef X
  };
  const QString web = u"http://127.0.0.1:8080"_s;
  Json configuration = Json::MakeMap();
  for (const auto& [name, value] : table) {
    const QString text = QString::fromUtf8(value);
    if (text.startsWith(web))
      configuration.Set(name, QString(text).replace(web, u"http://127.0.0.1:%1"_s.arg(WebPort())));
  }
  configuration.Set("GatewayPort", GatewayPort());
  configuration.Set("TransitPort", TransitPort());
  configuration.Set("LoginPublicKey", key_->PublicXml());
  if (!WriteFileSafely(ClientConfiguration(), configuration.Write()))
    qCritical("can't write %s", qPrintable(ClientConfiguration()));
}

void Service::AddControls() {
  Control(u"misbehave"_s, [this](const WebRequest& request) {
    return WebReply::Status(Misbehave(request.Field(u"switches"_s)) ? 200 : 400);
  });
  Control(u"house"_s, [this](const WebRequest& request) {
    // A text that is no number counts as 0.
    options_.houseAfter = request.Field(u"after"_s).toDouble();
    return WebReply::Status(200);
  });
  Control(u"kick"_s, [this](const WebRequest& request) {
    KickOut(request.Field(u"uid"_s).toLongLong(), request.Field(u"op_code"_s).toInt(),
            request.Field(u"reason"_s));
    return WebReply::Status(200);
  });
}

// Reads the switches before it touches a server, so a text that can't be read changes nothing. The
// web server takes just the delay from them.
bool Service::Misbehave(const QString& switches) {
  const auto how = Misbehaviour::Read(switches);
  if (!how) return false;
  gateway_->Misbehave(*how);
  transit_->Misbehave(*how);
  web_->AnswerLate(how->lateMs);
  return true;
}

void Service::OnCall(int serverType, int messageId, std::function<void(const Call&)> handler) {
  gateway_->SetHandler(serverType, messageId, InTransaction(std::move(handler)));
}

void Service::Reply(const Call& call, const google::protobuf::MessageLite& body, int messageId) {
  // A messageId of 0 stands for the id of the call itself.
  gateway_->Reply(call, messageId ? messageId : call.messageId, NetMessage::EncodeProto(body));
}

void Service::Push(qint64 uid, int serverType, int messageId, const google::protobuf::MessageLite& body,
                   int serverId) {
  // To the gateway a uid of 0 means everyone, as PushToAll() uses it. Without this check a push to
  // no player would reach them all.
  if (uid) gateway_->Push(uid, serverType, messageId, serverId, NetMessage::EncodeProto(body));
}

void Service::PushToAll(int serverType, int messageId, const google::protobuf::MessageLite& body,
                        int serverId) {
  gateway_->Push(0, serverType, messageId, serverId, NetMessage::EncodeProto(body));
}

bool Service::IsOnline(qint64 uid) const {
  return gateway_->IsOnline(uid);
}

void Service::KickOut(qint64 uid, int opCode, const QString& reason) {
  gateway_->KickOut(uid, opCode, reason);
}

void Service::CutOff(qint64 uid) {
  gateway_->CutOff(uid);
}

void Service::OnTransit(int logicalId, TransitHandler handler) {
  transit_->SetHandler(logicalId, InTransaction(std::move(handler)));
}

void Service::ReplyTransit(const TransitCall& call, int logicalId,
                           const google::protobuf::MessageLite& body) {
  transit_->Reply(call, logicalId, NetMessage::EncodeProto(body));
}

void Service::Web(const QString& path, std::function<WebReply(const WebRequest&)> handler) {
  // Answers within the handler's own run. The wrapping in a transaction is left to WebLater(), so
  // it happens once.
  WebLater(path, [handler = std::move(handler)](const WebRequest& request, const auto& reply) {
    reply(handler(request));
  });
}

void Service::WebLater(const QString& path,
                       std::function<void(const WebRequest&, std::function<void(const WebReply&)>)> handler) {
  // The handler may keep the reply function and call it later; by then its transaction is over.
  web_->SetHandler(path, InTransaction(std::move(handler)));
}

void Service::Control(const QString& name, std::function<WebReply(const WebRequest&)> handler) {
  // Without the option nothing is registered under /control/, whichever feature asks for it.
  if (options_.controls) Web(u"/control/"_s + name, std::move(handler));
}

void Service::After(double seconds, std::function<void()> action) {
  // Fractions of a millisecond are cut off: 0.0015 s waits 1 ms. With this as its context, the
  // action doesn't run once the service is gone.
  QTimer::singleShot(static_cast<int>(seconds * 1000), this,
                     [run = InTransaction(std::move(action))] { run(); });
}

// The first run comes after one full interval. The timer belongs to the service and ends with it,
// and each run has a transaction of its own.
void Service::Every(double seconds, std::function<void()> action) {
  auto* timer = new QTimer(this);
  connect(timer, &QTimer::timeout, this, [run = InTransaction(std::move(action))] { run(); });
  timer->start(static_cast<int>(seconds * 1000));
}
