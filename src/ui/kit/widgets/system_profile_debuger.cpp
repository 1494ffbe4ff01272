/*
 * Update() does the work: it counts frames into a rate about once a second and reads the memory
 * figures at every hundredth update.
 */
#include "ui/kit/widgets/system_profile_debuger.h"

#include <malloc.h>
#include <unistd.h>

#include <QFile>

#include "engine/literals.h"

static QString Megabytes(const char* name, qint64 bytes) {
  return u"%1 : %2 Mb"_s.arg(QString::fromUtf8(name)).arg(bytes >> 20);
}

void SystemProfileDebuger::Start() {
  time_.start();
  frames_ = 0;
}

void SystemProfileDebuger::Update() {
  if (++index_ == 100) {
    index_ = 0;
    ShowMemory();
  }
  ++frames_;
  // Divides by the time that really passed: 130 frames in 1.3 seconds show as 100.00.
  if (const double seconds = time_.elapsed() / 1000.0; seconds > 1) {
    fpsText->SetText(QString::number(frames_ / seconds, 'f', 2));
    Start();
  }
}

void SystemProfileDebuger::ShowMemory() {
  const struct mallinfo2 heap = mallinfo2();
  QFile pages("/proc/self/statm");
  const QList<QByteArray> counts =
      pages.open(QFile::ReadOnly) ? pages.readAll().split(' ') : QList<QByteArray>();
  // The file counts in pages. If it can't be read, the list is empty and value() gives an empty
  // text, hence 0.
  const auto bytes = [&](int i) { return counts.value(i).toLongLong() * sysconf(_SC_PAGESIZE); };
  // Blocks mapped on their own lie outside the arena, so both sums add them.
  heapSizeText->SetText(Megabytes("堆内存", heap.arena + heap.hblkhd));
  usedSizeText->SetText(Megabytes("使用大小", heap.uordblks + heap.hblkhd));
  allocatedMemoryText->SetText(Megabytes("Vanta分配", bytes(1)));
  reservedMemoryText->SetText(Megabytes("总内存", bytes(0)));
  unusedReservedMemoryText->SetText(Megabytes("未使用内存", bytes(0) - bytes(1)));
}
