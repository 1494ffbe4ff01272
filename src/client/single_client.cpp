/*
 * Keeps one client to a data folder, and lets a second one pass its invitation on to the first.
 * TakeFolder takes the lock and then listens on a socket; if it fails, HandOver sends a line to
 * that socket and waits for the answer that Read writes.
 */
#include "client/single_client.h"

#include <QDir>
#include <QFile>
#include <QLocalSocket>

#include <fcntl.h>

#include "engine/literals.h"
#include "engine/storage/files.h"

namespace {

constexpr int kPatience = 2000;  // ms
constexpr qint64 kLongest = 64 * 1024;

// By a short way: the address of a socket has room for some 100 bytes only.
QString SocketPath() {
  // Opened once and kept, so DataFolder() has to be set and exist before the first call.
  static const int folder =
      open(QFile::encodeName(DataFolder()).constData(), O_PATH | O_DIRECTORY | O_CLOEXEC);
  return u"/proc/self/fd/%1/client.socket"_s.arg(folder);
}

}  // namespace

bool SingleClient::TakeFolder(Receiver receiver) {
  QDir().mkpath(DataFolder());
  lock_ = std::make_unique<ProcessLock>(DataFolder() + u"/client.lock"_s);
  if (!lock_->Take(kPatience)) return false;  // the other may be about to end

  receiver_ = std::move(receiver);
  connect(&server_, &QLocalServer::newConnection, this, &SingleClient::Read);
  server_.setSocketOptions(QLocalServer::UserAccessOption);
  // Only the holder of the lock gets here, so no living client loses its socket.
  QLocalServer::removeServer(SocketPath());  // of one that was killed
  if (!server_.listen(SocketPath()))
    qWarning("No invitation can be handed to this client: %s", qPrintable(server_.errorString()));
  return true;
}

void SingleClient::KeepForRestart() {
  server_.close();
  lock_->KeepForExec();
}

void SingleClient::Read() {
  while (QLocalSocket* socket = server_.nextPendingConnection()) {
    connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
    const auto read = [this, socket] {
      // Waits for a whole line, or for 64 KB without one.
      if (!socket->canReadLine() && socket->bytesAvailable() < kLongest) return;
      const QString invitation = QString::fromUtf8(socket->readLine(kLongest)).trimmed();
      socket->write("taken\n");
      socket->disconnectFromServer();
      receiver_(invitation);
    };
    connect(socket, &QLocalSocket::readyRead, this, read);
    // What came before readyRead was connected could otherwise go unread.
    read();
  }
}

bool SingleClient::HandOver(const QString& invitation) {
  QLocalSocket socket;
  socket.connectToServer(SocketPath());
  if (!socket.waitForConnected(kPatience)) return false;
  socket.write(invitation.toUtf8() + '\n');
  return socket.waitForReadyRead(kPatience);
}
