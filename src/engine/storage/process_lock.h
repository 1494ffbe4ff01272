#pragma once

#include <QString>

// A file that one process holds at a time. The system gives it back however that process ends, so a lock that
// was left behind keeps nobody out, also where nothing can be written. It goes along when the process
// replaces itself (exec). The file's first line is the holder's process id.
class ProcessLock {
 public:
  explicit ProcessLock(const QString& path);
  ~ProcessLock();
  ProcessLock(const ProcessLock&) = delete;

  // False while another process holds it; asks again for that many milliseconds. True where there can be no
  // lock, so that nobody is kept out.
  bool Take(int patience = 0);
  void KeepForExec();

 private:
  int file_ = -1;
};
