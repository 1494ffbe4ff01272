#pragma once

#include <QObject>

#include "engine/dispatcher.h"
#include "engine/life_cycle.h"
#include "engine/singleton.h"
#include "engine/text/text_codec.h"
#include "foundation/session.h"
#include "net/native/nexa_message_event.h"
#include "platform/adapter/nexa_adapter.h"
#include "platform/adapter/nexa_ids.h"
#include "platform/adapter/nexa_payloads.h"
#include "platform/adapter/nexa_records.h"

// The client's only contact with the lobby/game adapter: hands it request records, pumps it once a frame and
// turns its notifications, and the replies of direct web services, into events:
//   NEXAService::Inst().dispatcher->Add(NEXAMessageEvnet::OnNEXAPunish, this, [](const QVariant& payload) {
//     const auto record = payload.value<NativeRecord>();  // or a struct of nexa_payloads.h
//     … record.Text("szShowMsg") … });
class NEXAService : public QObject, public SingletonBase<NEXAService>, public LifeCycle {
  Q_OBJECT
 public:
  // The application context's; the start-up sets it before anybody listens. Until then one of our own.
  Dispatcher* dispatcher = &ownDispatcher_;

  void CallInitNEXA();          // registers for notifications and web replies and starts the adapter
  void OnNEXAInit(int gameId);  // from here on the adapter is pumped

  // Sends a request; -1 when a text in it was too long for its field.
  int OnNEXAMessage(const NativeRecord& request) { return ::OnNEXAMessage(request); }
  int SendCommand(NEXAMessage::VantaToNEXA command);  // a request without further fields
  // A text with its closing zero byte, filled up with zeros to `size`; nothing when it doesn't fit.
  static std::optional<QByteArray> GetBytes(const QString& text, int size,
                                            TextEncoding encoding = TextEncoding::Utf8);
  static QByteArray GetBytes(const QString& text) { return text.toUtf8().append('\0'); }
  // The text from `start` up to the first zero byte, or of `length` bytes.
  static QString GetString(const QByteArray& bytes, int start);
  static QString GetString(const QByteArray& bytes, int length, int start);
  void RefreshNEXAAccessToken(const LoginInfo& login);
  void OnRefreshLoginEvent(const LoginInfo& login) { RefreshNEXAAccessToken(login); }
  void SendWebsKey();
  void ReSetNEXA();
  int LogOut(int result);  // ends the session

  void OnNEXAMessageCallBackFunc(int length, int commandId, const void* record);
  void OnWWWHTTPCallBack(int requestId,
                         const QString& reply);  // a missing or empty reply: the exchange failed

 protected:
  void Start() override;
  void Update() override;
  void OnApplicationPause(bool paused) override;

 private:
  friend class SingletonBase<NEXAService>;
  NEXAService() = default;

  Dispatcher ownDispatcher_;
  bool m_bUpateNEXA = false;  // the initialise record was sent
};
