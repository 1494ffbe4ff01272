#pragma once

#include <QLocalServer>
#include <QLockFile>

#include <functional>
#include <optional>

// One client at a time uses a data folder: each keeps whole files of it in memory and writes them back. Who
// comes second can hand an invitation to the first, through a socket in the folder.
class SingleClient : public QObject {
 public:
  using Receiver = std::function<void(const QString& invitation)>;

  // False when another client has the folder. Where nothing can be written, nobody is kept out.
  bool TakeFolder(Receiver receiver);
  static bool HandOver(const QString& invitation);  // one line; false when no client took it

 private:
  void Read();

  std::optional<QLockFile> lock_;
  QLocalServer server_;
  Receiver receiver_;
};
