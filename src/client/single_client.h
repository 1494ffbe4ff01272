#pragma once

#include <QLocalServer>

#include <functional>
#include <memory>

#include "engine/storage/process_lock.h"

// One client at a time uses a data folder: each keeps whole files of it in memory and writes them back. Who
// comes second calls the first to the front through a socket in the folder, and can hand it an invitation.
class SingleClient : public QObject {
 public:
  using Receiver = std::function<void(const QString& invitation)>;

  // False when another client has the folder. Where nothing can be written, nobody is kept out.
  bool TakeFolder(Receiver receiver);
  static bool HandOver(const QString& invitation);  // one line, or empty; false when no client took it
  void KeepForRestart();                            // the folder, for what this process becomes next

 private:
  void Read();

  std::unique_ptr<ProcessLock> lock_;
  QLocalServer server_;
  Receiver receiver_;
};
