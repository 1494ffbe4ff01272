#include "client/single_client.h"

#include <QDir>
#include <QLocalSocket>

#include "engine/literals.h"
#include "engine/storage/files.h"

namespace {

constexpr int kPatience = 2000;  // ms
constexpr qint64 kLongest = 64 * 1024;

QString SocketPath() {
  return DataFolder() + u"/client.socket"_s;
}

}  // namespace

bool SingleClient::TakeFolder(Receiver receiver) {
  QDir().mkpath(DataFolder());
  lock_.emplace(DataFolder() + u"/client.lock"_s);
  lock_->setStaleLockTime(0);                     // however long it runs
  const bool isFree = lock_->tryLock(kPatience);  // the other may be about to end
  if (!isFree && lock_->error() == QLockFile::LockFailedError) return false;

  receiver_ = std::move(receiver);
  connect(&server_, &QLocalServer::newConnection, this, &SingleClient::Read);
  server_.setSocketOptions(QLocalServer::UserAccessOption);
  QLocalServer::removeServer(SocketPath());  // of one that was killed
  if (!server_.listen(SocketPath()))
    qWarning("No invitation can be handed to this client: %s", qPrintable(server_.errorString()));
  return true;
}

void SingleClient::Read() {
  while (QLocalSocket* socket = server_.nextPendingConnection()) {
    connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
    const auto read = [this, socket] {
      if (!socket->canReadLine() && socket->bytesAvailable() < kLongest) return;
      const QString invitation = QString::fromUtf8(socket->readLine(kLongest)).trimmed();
      socket->write("taken\n");
      socket->disconnectFromServer();
      receiver_(invitation);
    };
    connect(socket, &QLocalSocket::readyRead, this, read);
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
