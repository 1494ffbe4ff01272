#include "net/codec/adler_checksum.h"

#include <zlib.h>

#include <QFile>

bool AdlerChecksum::MakeForBuff(QByteArrayView bytes, quint32 start) {
  value_ = bytes.isEmpty() ? 0
                           : adler32_z(start, reinterpret_cast<const Bytef*>(bytes.data()),
                                       static_cast<size_t>(bytes.size()));
  return !bytes.isEmpty();
}

bool AdlerChecksum::MakeForFile(const QString& path) {
  value_ = 0;
  QFile file(path);
  if (!file.open(QIODevice::ReadOnly) || file.size() == 0) return false;
  quint32 sum = AdlerStart;
  while (!file.atEnd()) {
    if (!MakeForBuff(file.read(AdlerBuff), sum)) return false;
    sum = value_;
  }
  return true;
}
