/*
 * Keeps the client's state in one object, looks up the scene id that belongs to it and holds the
 * link to the local hall. The plain Init ties the reset of the session part to log-out. The Init
 * with a port prepares address and socket, and Connect opens them.
 */
#include "foundation/settings/app_data.h"

#include <QUrl>
#include <QWebSocket>

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "platform/device.h"

void AppData::Init() {
  version = Device::Version();
  // Set here because the default is 2, which Reset brings back at log-out.
  m_BWtype = 1;
  connect(&Session::Inst(), &Session::LoggedOut, this, &AppData::Reset);
}

quint32 AppData::PCUid() const {
  return Session::Inst().uid;
}

bool AppData::IsViaLocalAreaNetwork() const {
  return Device::Reachability() == 2;
}

// The defaults, scene type 1, room type 1 and size 19, pick kScenes[0][0][1], which is 1369. Size
// 19 comes second in both tables, so their order must agree.
int AppData::GetSceneId() const {
  static constexpr int kBoardSizes[] = {13, 19, 9};
  static constexpr int kScenes[2][2][3] = {
      // by scene type, room type and board size
      {{3369, 1369, 4369}, {10369, 20369, 12369}},
      {{6369, 5369, 7369}, {9369, 8369, 11369}},
  };
  if (m_ScenesType < 1 || m_ScenesType > 2 || m_GameType < 1 || m_GameType > 2) return 0;
  for (int i = 0; i < 3; ++i)
    if (kBoardSizes[i] == m_SelectBoardSize) return kScenes[m_ScenesType - 1][m_GameType - 1][i];
  return 0;
}

void AppData::SetChessGameType(int gameType, const QString& title) {
  chessGameType = gameType;
  isQuilloZhuanBo = title == u"苍隼转播"_s;
  Log::Info(u"gameType%1"_s.arg(gameType));
}

bool AppData::Init(const QString& port, const QString& openId) {
  bool valid = false;
  // "70000" fails here because it doesn't fit 16 bits. A refused port leaves an earlier address
  // and socket as they were.
  const ushort number = port.trimmed().toUShort(&valid);
  if (!valid || number == 0) return false;
  QUrl url(u"ws://127.0.0.1/"_s);
  url.setPort(number);
  // DecodedMode takes a percent sign in the id as a plain character.
  url.setPath("/websocket/" + openId, QUrl::DecodedMode);
  hallUrl_ = url;
  Log::RLog(MT::Login, u"Url=ws://127.0.0.1:%1/websocket/***"_s.arg(number));

  // Deleting the former socket also ends its connections, so repeated calls leave one link.
  delete hall_;
  hall_ = new QWebSocket(QString(), QWebSocketProtocol::VersionLatest, this);
  const auto log = [](const QString& text) { Log::RLog(MT::Login, text); };
  connect(hall_, &QWebSocket::connected, this, [log] { log(u"连接建立成功"_s); });
  connect(hall_, &QWebSocket::disconnected, this,
          [this, log] { log(u"连接关闭："_s + hall_->closeReason()); });
  connect(hall_, &QWebSocket::textMessageReceived, this,
          [log](const QString& message) { log(u"收到大厅消息："_s + message); });
  connect(hall_, QOverload<QAbstractSocket::SocketError>::of(&QWebSocket::error), this,
          [this, log] { log(hall_->errorString()); });
  return true;
}

void AppData::Connect() {
  // Does nothing until Init has accepted a port.
  if (hall_) hall_->open(hallUrl_);
}
