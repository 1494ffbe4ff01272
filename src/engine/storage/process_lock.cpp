#include "engine/storage/process_lock.h"

#include <QDeadlineTimer>
#include <QFile>
#include <QThread>

#include <fcntl.h>
#include <unistd.h>

#include <utility>

ProcessLock::ProcessLock(const QString& path)
    : file_(open(QFile::encodeName(path).constData(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {}

ProcessLock::~ProcessLock() {
  if (file_ < 0) return;
  static_cast<void>(!ftruncate(file_, 0));
  close(file_);
}

bool ProcessLock::Take(int patience) {
  // Locks of this kind belong to the process, not to the open file: whom this process was before has left it
  // to us.
  struct flock whole = {};
  whole.l_type = F_WRLCK;
  whole.l_whence = SEEK_SET;
  for (QDeadlineTimer limit(patience); fcntl(file_, F_SETLK, &whole) != 0; QThread::msleep(20)) {
    if (errno != EACCES && errno != EAGAIN) return true;
    if (!limit.hasExpired()) continue;
    close(std::exchange(file_, -1));  // its line is the holder's
    return false;
  }
  // Over the former line, which needs no new room on the disk.
  const QByteArray line = QByteArray::number(getpid()) + '\n';
  if (pwrite(file_, line.constData(), line.size(), 0) == line.size())
    static_cast<void>(!ftruncate(file_, line.size()));
  return true;
}

void ProcessLock::KeepForExec() {
  fcntl(std::exchange(file_, -1), F_SETFD, 0);
}
