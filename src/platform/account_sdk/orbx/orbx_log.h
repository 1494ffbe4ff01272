#pragma once

#include <QString>

namespace Nimbo::ORBX {

// The account SDK's log: lines on the console. Tokens, keys and codes in a JSON text or record are masked.
class ORBXLog {
 public:
  enum class Level { None, Log, Warning, Error };
  static constexpr char header[] = "ORBX : ";

  static void SetLevel(Level level);
  static void Log(const QString& message);
  static void LogWarning(const QString& message);
  static void LogError(const QString& message);
  static void FullLog(const QString& message);  // whatever the level, in pieces

  static QString Mask(const QString& text);
};

}  // namespace Nimbo::ORBX
