#pragma once

#include <QByteArrayView>
#include <QString>

#include "engine/literals.h"

// The Adler-32 that ends every frame.
class AdlerChecksum {
 public:
  static constexpr quint32 AdlerStart = 1;
  static constexpr int AdlerBuff = 1024;  // files are read in blocks of this size

  // Continues from `start`. Without bytes, or without a readable file, the value is 0 and the answer false.
  bool MakeForBuff(QByteArrayView bytes, quint32 start = AdlerStart);
  bool MakeForFile(const QString& path);

  quint32 ChecksumValue() const { return value_; }
  QString ToString() const { return value_ ? QString::number(value_) : u"Unknown"_s; }
  bool operator==(const AdlerChecksum&) const = default;

 private:
  quint32 value_ = 0;
};
