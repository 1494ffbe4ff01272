#include "platform/adapter/nexa_stand_in.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QLoggingCategory>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QPointer>
#include <QUuid>
#include <QtEndian>

#include <map>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/gaps.h"
#include "engine/literals.h"
#include "engine/text/json.h"
#include "platform/adapter/nexa_adapter.h"
#include "platform/adapter/nexa_records.h"

using namespace NEXAMessage;

namespace {
Q_LOGGING_CATEGORY(lcAdapter, "adapter", QtWarningMsg)

struct Notification {
  int id;
  QByteArray record;
};

struct State {
  std::mutex lock;  // for the two lists, which other threads add to
  std::vector<QByteArray> requests;
  std::vector<Notification> notifications;
  NexaCallBack callBack = nullptr;
  QString webHost;
  NexaStandIn::WebExchange exchange;
  QByteArray webKey;
};
State& Self() {
  static State& state = *new State;  // log lines may come until the very end
  return state;
}

void Exchange(const QString& address, const QByteArray& body, bool post, NexaStandIn::WebReply reply) {
  static QPointer<QNetworkAccessManager> network;
  if (!network) network = new QNetworkAccessManager(QCoreApplication::instance());
  QNetworkRequest request(QUrl::fromEncoded(address.toUtf8()));
  request.setTransferTimeout(30'000);
  request.setHeader(QNetworkRequest::ContentTypeHeader, u"application/x-www-form-urlencoded"_s);
  QNetworkReply* const answer = post ? network->post(request, body) : network->get(request);
  gaps::Await(answer, request.url().path());
  QObject::connect(answer, &QNetworkReply::finished, answer, [answer, reply = std::move(reply)] {
    answer->deleteLater();
    if (answer->error() != QNetworkReply::NoError) gaps::NoAnswer(answer->url().path());
    reply(answer->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt(), answer->readAll());
  });
}

void CallWebService(const QByteArray& address, const QByteArray& body, bool post,
                    NexaStandIn::WebReply reply) {
  const QString text = QString::fromUtf8(address);
  const QString url = text.startsWith(QLatin1String("http")) ? text : Self().webHost + text;
  (Self().exchange ? Self().exchange : Exchange)(url, body, post, std::move(reply));
}

void Relay(const NativeRecord& request) {
  const int service = int(request.Int("subcmdId"));
  const auto answer = [service](int status, const QByteArray& body) {
    NativeRecord reply(T2UMsgCGIRsp);
    const bool fits = body.size() <= T2UMsgCGIRsp.Find("bData")->elements;
    reply.Set("nCmd", service)
        .Set("nHttpCode", fits ? status : 502);  // half a reply would pass for a whole one
    if (fits) reply.Set("nDataLen", body.size()).SetBytes("bData", body);
    NexaStandIn::Notify(NEXAToVanta(service), reply);
  };
  CallWebService(request.Text("cgi").toUtf8(), request.Bytes("pData"),
                 request.Int("httpRequestType") == int(HttpRequestType::POST), answer);
}

// The client leaves the JSON text of a report open behind its last pair.
void SendSupportReport(const NativeRecord& request) {
  QByteArray body = request.Text("pData").toUtf8();
  if (body.endsWith(',')) body.chop(1);
  const QByteArray address = request.Text("cgi").toUtf8();
  CallWebService(address.isEmpty() ? "/cgi/ApiroSupport" : address, body + '}', true,
                 [](int, const QByteArray&) {});
}

void PostFeedBack(const NativeRecord& request) {
  const Json letter =
      Json::MakeMap({{"content", request.Text("szContent")}, {"info", request.Text("szInfo")}});
  CallWebService("/cgi/FeedBack", letter.Write(), true, [](int status, const QByteArray&) {
    NexaStandIn::Notify(NEXAToVanta::NotifySendFeedBack,
                        NativeRecord(T2UMsgSendFeedBack).Set("Result", status == 200 ? 0 : -1));
  });
}

void SignIn(const NativeRecord& request) {
  const QString openId = request.Text("openId");
  bool isNumber = false;
  quint32 uin = openId.toUInt(&isNumber);
  if (!isNumber)
    uin = qFromBigEndian<quint32>(QCryptographicHash::hash(openId.toUtf8(), QCryptographicHash::Md5));
  Self().webKey = QUuid::createUuid().toByteArray(QUuid::Id128);

  const QByteArray& key = Self().webKey;
  NexaStandIn::Notify(
      NEXAToVanta::RspGameLoginSuccess,
      NativeRecord(T2UMsgGameLoginSuccess).Set("nWebsKeyLen", key.size()).SetBytes("szWebsKey", key));
  NexaStandIn::Notify(NEXAToVanta::NotifyLoginInfo, NativeRecord(T2UMsgSetLoginInfo).Set("loginUin", uin));
  NexaStandIn::Notify(NEXAToVanta::NotifySelfInfo, NativeRecord(T2UMsgSelfInfo).Set("gender", 'M'));
}

void AnswerWebKey(const NativeRecord&) {
  const QByteArray& key = Self().webKey;
  NexaStandIn::Notify(NEXAToVanta::OnGetWebSkey,
                      NativeRecord(T2UMsgRspGetString).Set("iLength", key.size()).SetBytes("szKey", key));
}

// Of the game server only the state of a game that has none: type 100 and an empty body.
void AnswerGameMessage(const NativeRecord& request) {
  const QByteArray synchronise = QByteArray::fromHex("00000064");
  if (!request.Bytes("messageBody").startsWith(synchronise)) return;
  const QByteArray body = synchronise.leftJustified(84, '\0');
  NexaStandIn::Notify(
      NEXAToVanta::NotifyGameMessage,
      NativeRecord(T2UMsgGameMessage).Set("messageLen", body.size()).SetBytes("messageBody", body));
}

void AnswerMailNum(const NativeRecord& request) {
  NexaStandIn::Notify(NEXAToVanta::NotifyMailNum,
                      NativeRecord(T2UMsgMailNum).Set("nServerTag", request.Int("nServerTag")));
}

// An answer whose fields are all 0: success, nothing there.
template <NEXAToVanta kId, const NativeType& kType>
void AnswerZero(const NativeRecord&) {
  NexaStandIn::Notify(kId, NativeRecord(kType));
}

// The requests that are answered; all others are taken and nothing comes back.
struct Service {
  const NativeType& type;
  void (*answer)(const NativeRecord& request);
};
const std::map<VantaToNEXA, Service> kServices = {
    {VantaToNEXA::SetLoginInfo, {U2TMsgSetLoginInfo, SignIn}},
    {VantaToNEXA::ReqVersion, {U2TMsgCommon, AnswerZero<NEXAToVanta::NotifyVersion, T2UMsgGetVersion>}},
    {VantaToNEXA::CGISend, {U2TMsgCGIReq, Relay}},
    {VantaToNEXA::OnGetWebSkey, {U2TMsgCommon, AnswerWebKey}},
    {VantaToNEXA::SendGameMessage, {U2TMsgGameMessage, AnswerGameMessage}},
    {VantaToNEXA::SendFeedBack, {U2TMsgSendFeedBackReq, PostFeedBack}},
    {VantaToNEXA::ReqMailNum, {U2TMsgMailNum, AnswerMailNum}},
    {VantaToNEXA::ReqMessageInfo,
     {U2TMsgMessageInfo, AnswerZero<NEXAToVanta::NotifyMessageInfo, T2UMsgMessageInfo>}},
    {VantaToNEXA::TransToClientMsg,
     {U2TMsgTransToClientMsg, AnswerZero<NEXAToVanta::OnTransToClientMsg, T2UMsgTransToClientMsg>}},
    {VantaToNEXA::REQ_CGI_ApiroSupport, {ApiroSuport, SendSupportReport}},
};

VantaToNEXA CommandOf(const QByteArray& request) {
  const auto head = NativeRecord::Read(U2TMsgCommon, request.constData(), int(request.size()));
  return VantaToNEXA(head ? head->Int("cmdId") : 0);
}

void Answer(const QByteArray& request) {
  const auto service = kServices.find(CommandOf(request));
  if (service == kServices.end()) return;
  const auto& [type, answer] = service->second;
  if (const auto record = NativeRecord::Read(type, request.constData(), int(request.size()))) answer(*record);
}

void WriteLog(const QByteArray& request) {
  const auto line = NativeRecord::Read(U2TMsgSDKLogMessage, request.constData(), int(request.size()));
  if (!line) return;
  const QString text = line->Text("byModuleType") + QLatin1String(": ") + line->Text("byLogMessage");
  if (line->Int("nLogLevel") == 1)
    qCWarning(lcAdapter, "%s", qUtf8Printable(text));
  else
    qCInfo(lcAdapter, "%s", qUtf8Printable(text));
}
}  // namespace

void NexaStandIn::SetWebHost(const QString& host) {
  Self().webHost = host;
}
void NexaStandIn::SetWebExchange(WebExchange exchange) {
  Self().exchange = std::move(exchange);
}

void NexaStandIn::Notify(NEXAToVanta id, const NativeRecord& record) {
  Notify(int(id), QByteArray(record.Data().data(), qsizetype(record.Data().size())));
}

void NexaStandIn::Notify(int id, const QByteArray& record) {
  const std::lock_guard guard(Self().lock);
  Self().notifications.push_back({id, record});
}

void NexaStandIn::Reset() {
  const std::lock_guard guard(Self().lock);
  Self().requests.clear();
  Self().notifications.clear();
  Self().callBack = nullptr;
  Self().webHost.clear();
  Self().exchange = nullptr;
  Self().webKey.clear();
}

void InitCallBackFunc(NexaCallBack callBack) {
  Self().callBack = callBack;
}

int OnNEXAMessage(int length, const void* record) {
  if (!record || length < U2TMsgCommon.size) return -1;
  const QByteArray request(static_cast<const char*>(record), length);
  if (CommandOf(request) == VantaToNEXA::SendLogMessage) return WriteLog(request), 0;
  const std::lock_guard guard(Self().lock);
  Self().requests.push_back(request);
  return 0;
}

int UpdateFrame() {
  State& self = Self();
  std::vector<QByteArray> requests;
  std::vector<Notification> notifications;
  {
    const std::lock_guard guard(self.lock);
    requests.swap(self.requests);
    notifications.swap(self.notifications);
  }
  // What a handler asks for is answered with the next frame.
  for (const QByteArray& request : requests) Answer(request);
  for (const auto& [id, record] : notifications)
    if (self.callBack) self.callBack(int(record.size()), id, record.constData());
  return 0;
}

int OnPBMessage(int, int, const void*) {
  return 0;
}
