#pragma once

#include <google/protobuf/message_lite.h>

#include <QByteArray>
#include <QMap>
#include <QObject>
#include <QString>

#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>

#include "engine/literals.h"
#include "engine/text/json.h"
#include "net/codec/net_message.h"
#include "net/messages/constcfg.pb.h"
#include "service/core/players.h"
#include "service/core/store.h"

// Everything that a feature of the local service needs. A feature is a folder of service/, with functions
// like
//
//   void AddPresence(Service& service) {
//     service.On<LoginRequest, LoginResponse>(
//         ConstCfg::ONLINE_STATE_SVR, 1, [&](const Call& call, const auto& request, LoginResponse& response)
//         {
//           response.set_result(0);
//         });
//     service.Web("/cgi/UpdateGeoInfo", [](const WebRequest&) { return Json::MakeMap({{"result", 0}}); });
//   }
//
// and a line for each in features.def: FEATURE(Presence). All runs on one thread; handlers must not wait.
// What a handler or a timer of the service writes to the store is one transaction, done before its reply
// leaves.

// A request that came through the gateway.
struct Call {
  int serverType = 0, messageId = 0;
  int serverId = 0;  // 0 when the client named none
  qint64 uid = 0;    // the player signed in on this connection, never what the request claims
  int clientType = 0, accountType = 0;
  qint64 handle = 0;  // the connection
  QByteArray body;
  QByteArray number;  // the client's own for this request, which the answer brings back
};

// A logical message of the transit link.
struct TransitCall {
  qint64 uid = 0;     // the player signed in on this connection
  qint64 handle = 0;  // the connection
  int messageId = 0;
  QByteArray body;
};

struct WebCall {
  QString method, path;                  // path without the query, percent-decoded
  QMap<QString, QString> fields;         // of the query and of a form body
  QMap<QString, QByteArray> files;       // the parts of a multipart body that have a file name, by field
  QMap<QByteArray, QByteArray> headers;  // names in lower case
  QByteArray body;
  Json ToJson() const { return Json::Parse(body); }
  QString Field(const QString& name) const { return fields.value(name); }
};
using WebRequest = WebCall;  // the client has a class of this name, and tests link both

struct WebReply {
  QByteArray body;
  int status = 200;
  QMap<QByteArray, QByteArray> headers;
  WebReply(const Json& json) : WebReply(json.Write(), "application/json; charset=utf-8") {}
  WebReply(QByteArray bytes, const QByteArray& type, int code = 200)
      : body(std::move(bytes)), status(code), headers{{"Content-Type", type}} {}
  static WebReply Status(int code) { return {QByteArray(), "text/plain", code}; }
  static WebReply Page(const QString& title, const QString& text);  // plain texts
};

class Gateway;
class SignInKey;
class Transit;
class WebServer;

struct ServiceOptions {
  int gatewayPort = 3001, transitPort = 8801, webPort = 8080;  // 0: any free port, if possible the last one
  QString dataFolder;
  double houseAfter = 5;  // seconds until the house plays with someone who waits alone; 0: never
  bool controls = false;  // the addresses below /control/ exist, for tests
};

class Service : public QObject {
  Q_OBJECT

 public:
  explicit Service(ServiceOptions options);
  ~Service() override;
  bool Listen();  // false, and logged, when a port is taken; also writes the client's configuration
  int GatewayPort() const;
  int TransitPort() const;
  int WebPort() const;
  const ServiceOptions& Options() const { return options_; }
  QString DataFolder() const { return options_.dataFolder; }
  // The configuration with which a client finds this service: addresses and the sign-in's public key.
  QString ClientConfiguration() const { return options_.dataFolder + u"/endpoints.json"_s; }

  // --- requests through the gateway, by server type and message id ---
  // The usual form: the response is sent when the handler returns, under the request's id.
  template <class Request, class Response, class Handler>
  void On(int serverType, int messageId, Handler handler) {
    OnCall(serverType, messageId, [this, handler](const Call& call) {
      const auto request = NetMessage::DecodeProto<Request>(call.body);
      if (!request) return;
      Response response;
      handler(call, *request, response);
      Reply(call, response);
    });
  }
  // The free form: answers by Reply(), now, later or not at all.
  void OnCall(int serverType, int messageId, std::function<void(const Call&)> handler);
  void Reply(const Call& call, const google::protobuf::MessageLite& body,
             int messageId = 0);  // 0: the request's
  // To every connection of a player, unasked. Nothing happens when he isn't there.
  void Push(qint64 uid, int serverType, int messageId, const google::protobuf::MessageLite& body,
            int serverId = 1);
  void PushToAll(int serverType, int messageId, const google::protobuf::MessageLite& body, int serverId = 1);
  bool IsOnline(qint64 uid) const;
  void KickOut(qint64 uid, int opCode, const QString& reason);
  void CutOff(qint64 uid);  // as if his network broke; he may come back at once

  // --- logical messages of the transit link ---
  using TransitHandler = std::function<void(const TransitCall&)>;
  void OnTransit(int logicalId, TransitHandler handler);
  // Only to the link that asked: an answer doesn't name its question, and another would take it for its own.
  void ReplyTransit(const TransitCall& call, int logicalId, const google::protobuf::MessageLite& body);

  // --- web services; a path that ends in "/" takes everything below it ---
  void Web(const QString& path, std::function<WebReply(const WebRequest&)> handler);
  void WebLater(const QString& path,
                std::function<void(const WebRequest&, std::function<void(const WebReply&)> reply)> handler);
  // An address below /control/, by which tests make things happen; there only with ServiceOptions::controls.
  void Control(const QString& name, std::function<WebReply(const WebRequest&)> handler);

  // --- the rest ---
  Store& store() { return store_; }
  Players& players() { return players_; }
  const SignInKey& signInKey() const { return *key_; }       // service/core/sign_in_key.h
  void After(double seconds, std::function<void()> action);  // dropped when the service ends
  void Every(double seconds, std::function<void()> action);
  // A feature's own state, made at first use and shared by all files that name the same type.
  template <class T>
  T& State() {
    auto& state = states_[std::type_index(typeid(T))];
    if (!state) state = std::make_shared<T>();
    return *static_cast<T*>(state.get());
  }
  bool Misbehave(
      const QString& switches);  // see service/core/misbehaviour.h; false, and nothing changed, on a bad one

 signals:
  void SignedIn(qint64 uid);   // at the gateway, with a new session; a mended link brings the old one
  void SignedOff(qint64 uid);  // his last connection is gone

 private:
  void WriteClientConfiguration() const;
  void AddControls();
  template <class Handler>
  auto InTransaction(Handler handler);

  ServiceOptions options_;
  Store store_;
  Players players_;
  std::unordered_map<std::type_index, std::shared_ptr<void>> states_;
  std::unique_ptr<SignInKey> key_;
  std::unique_ptr<Gateway> gateway_;
  std::unique_ptr<Transit> transit_;
  std::unique_ptr<WebServer> web_;
};
