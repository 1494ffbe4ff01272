/*
 * Carries commands to the native adapter and its notifications back. CallInitNEXA sets the
 * callbacks before it initializes the adapter, so that no early notification is missed. Each one
 * enters by OnNEXAMessageCallBackFunc, is looked up by its id, read into a record and given to its
 * handler, which can pass it on through the dispatcher by Tell and Charge. Until OnNEXAInit sets
 * m_bUpateNEXA, neither frame updates nor pauses reach the adapter.
 */
#include "net/native/nexa_service.h"

#include <exception>
#include <unordered_map>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_define.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/vuz_log.h"
#include "game_records/game_messages.h"
#include "http/cgi/cgi_maker.h"
#include "net/native/nexa_send.h"
#include "net/native/notification.h"
#include "state/player_login_data_mgr.h"

using namespace NEXAMessage;

namespace {
// Sent by the adapter and of no use here.
constexpr int kIgnored[] = {66, 82, 100, 101, 107, 114, 115, 220, 246, 286, 410, 711, 920, 1203, 2120, 17105};

const Notification* FindNotification(int id) {
  // Built once, at the first lookup. It points into the tables, so their rows must stay in place.
  static const std::unordered_map<int, const Notification*> all = [] {
    std::unordered_map<int, const Notification*> map;
    // If two rows had the same id, the later one would win.
    for (const auto part : {SessionNotifications(), FeatureNotifications(), WebReplies()})
      for (const Notification& notification : part) map[int(notification.id)] = &notification;
    return map;
  }();
  const auto found = all.find(id);
  return found == all.end() ? nullptr : found->second;
}

QString LogLine(const QString& prefix, const Notification& notification, const NativeRecord& record) {
  // A first label that doesn't start with a blank brings its own opening, so prefix and name are
  // left out. " result is " starts with one, and so follows them.
  const bool hasOwnStart = !notification.logged.empty() && *notification.logged[0].first != ' ';
  QString line = hasOwnStart ? QString() : prefix + QString::fromLatin1(notification.name) + u' ';
  for (const auto& [label, field] : notification.logged)
    line += QString::fromUtf8(label) + QString::number(record.Int(field));
  return line;
}

void Handle(const QString& prefix, const Notification& notification, const void* data, int length) {
  const NativeType& type = notification.type ? *notification.type : NativeRecord().Type();
  const auto record = NativeRecord::Read(type, data, length);
  if (!record) return Log::Error(prefix + u"%1 bytes are too few"_s.arg(length));
  // A row without a handler is logged even when it names no fields, so that its coming leaves a
  // trace.
  if (!notification.handle || !notification.logged.empty()) Log::Info(LogLine(prefix, notification, *record));
  if (notification.handle) notification.handle(*record);
}
}  // namespace

void Tell(NEXAMessageEvnet event, const QVariant& payload) {
  NEXAService::Inst().dispatcher->Dispatch(event, payload);
}
void Tell(NEXAToVanta event, const QVariant& payload) {
  NEXAService::Inst().dispatcher->Dispatch(event, payload);
}
void Charge(NEXADuty duty, const QVariant& payload) {
  NEXAService::Inst().dispatcher->Dispatch(duty, payload);
}

Notification::Handler Raise(NEXAMessageEvnet event) {
  // The event is captured by value, as the handler stays in a table after this call has returned.
  return [event](const NativeRecord& record) { Tell(event, QVariant::fromValue(record)); };
}

void NEXAService::CallInitNEXA() {
  Log::Info(u"NEXAService CallInitNEXA"_s);
  CGIMaker::SetReplyHandler([](int id, const QString& reply) { Inst().OnWWWHTTPCallBack(id, reply); });
  // Asks for the instance at each call, since the adapter may still call when the service is gone.
  InitCallBackFunc([](int length, int id, const void* record) {
    if (HasInst()) Inst().OnNEXAMessageCallBackFunc(length, id, record);
  });
  OnNEXAInit(GameDefine::GameId);
  BeginLife();
  Log::Info(u"NEXAService CallInitNEXA end"_s);
}

void NEXAService::OnNEXAInit(int gameId) {
  OnNEXAMessage(
      NativeRecord(U2TMsgInitialize).Set("cmdId", int(VantaToNEXA::Initialize)).Set("gameId", gameId));
  m_bUpateNEXA = true;
  Log::Info(u"NEXAService OnNEXAInit end"_s);
}

int NEXAService::SendCommand(VantaToNEXA command) {
  return OnNEXAMessage(NativeRecord(U2TMsgCommon).Set("cmdId", int(command)));
}

void NEXAService::ReSetNEXA() {
  VuzLog::ShowLog(u"ReSet"_s);
  SendCommand(VantaToNEXA::ReSet);
}

// The closing zero is added before encoding and counts towards the size: "abc" in UTF-8 takes 4
// bytes, so it fits 4 but not 3. A text that is too long gives nothing instead of being cut; a
// shorter one is filled up with zeros.
std::optional<QByteArray> NEXAService::GetBytes(const QString& text, int size, TextEncoding encoding) {
  const QByteArray bytes = EncodeText(text + QChar(0), encoding);
  if (bytes.size() > size) return {};
  return bytes.leftJustified(size, '\0');
}

// The zero is looked for from the very beginning, and start, in bytes, is applied after the cut:
// "abcd", a zero and "xy" with start 1 give "bcd". Without a zero all bytes count.
QString NEXAService::GetString(const QByteArray& bytes, int start) {
  const qsizetype end = bytes.indexOf('\0');
  return QString::fromUtf8(bytes.left(end < 0 ? bytes.size() : end).mid(start));
}

// Looks for no zero: the caller gives the length, in bytes and not in characters. It may reach
// past the end, where mid() stops.
QString NEXAService::GetString(const QByteArray& bytes, int length, int start) {
  return QString::fromUtf8(bytes.mid(start, length));
}

void NEXAService::RefreshNEXAAccessToken(const LoginInfo& login) {
  OnNEXAMessage(NativeRecord(U2TMsgRefreshNEXALoginToken)
                    .Set("cmdId", int(VantaToNEXA::ReqRefreshNEXALoginToken))
                    .SetText("accessToken", login.accessToken)
                    .SetText("pf", login.Pf)
                    .SetText("pfKey", login.PfKey)
                    .SetText("payToken", login.PayToken));
}

void NEXAService::SendWebsKey() {
  const QByteArray key = PlayerLoginDataMgr::Inst().webskeyByte;
  Record request(BrisaGameSo::ReqMsgTV);
  // Must name the same command as the body selected below, because SendGameMessage finds the body
  // again by iType.
  request.Int("iType") = BrisaGameSo::CMD_REQUEST_BASEINFO;
  Record& body = *request.Union("stValue").select(BrisaGameSo::CMD_REQUEST_BASEINFO);
  body.Int("iWebSkeyLen") = key.size();
  body.Bytes("szWebSkey") = key;
  NEXASend::SendGameMessage(request);
  Log::Info(u"TCMD_REQUEST_BASEINFO! webskeyLengh： %1"_s.arg(key.size()));
}

// Announces the logout on Msgs and sends the adapter no command; the answer is 1 in every case.
int NEXAService::LogOut(int) {
  Msgs::Inst().Fire(u"GAME_LOGOUT"_s);
  return 1;
}

void NEXAService::Start() {
  // Only tells, at each interval, that the report is due; making it falls to the duty's listener.
  FrameLoop::Inst().Every(this, GameUrlConfigManager::Inst().OffLineTimeInterval,
                          [] { Charge(NEXADuty::ReportOffline); });
}

void NEXAService::Update() {
  if (m_bUpateNEXA) UpdateFrame();
}

void NEXAService::OnApplicationPause(bool paused) {
  Log::Info(u"NEXAService OnApplicationPause "_s + (paused ? u"True"_s : u"False"_s));
  if (m_bUpateNEXA) SendCommand(paused ? VantaToNEXA::ReqEnterInterrupt : VantaToNEXA::ReqLeaveInterrupt);
}

// The adapter calls this through a C interface, which no exception may cross.
void NEXAService::OnNEXAMessageCallBackFunc(int length, int commandId, const void* record) {
  const QString prefix = u"OnNEXAMsgCallBack::CmdID: %1 "_s.arg(commandId);
  try {
    // The tables are asked first, so a row would win over an entry in kIgnored. That list only
    // keeps its ids out of the log, where other ids without a row show up.
    if (const Notification* notification = FindNotification(commandId))
      Handle(prefix, *notification, record, length);
    else if (std::ranges::find(kIgnored, commandId) == std::end(kIgnored))
      Log::Info(prefix + u"UNHANDLED CMDID "_s);
  } catch (const std::exception& error) {
    Log::Error(prefix + QString::fromUtf8(error.what()));
  } catch (...) {
    Log::Error(prefix + u"failed"_s);
  }
}
