#pragma once

#include <QDateTime>
#include <QTimeZone>

// The service plays a server in China: all its texts give the time there, wherever it runs.
inline QString ChinaTime(qint64 seconds, const QString& format) {
  constexpr int kOffset = 8 * 3600;
  return QDateTime::fromSecsSinceEpoch(seconds, QTimeZone(kOffset)).toString(format);
}
