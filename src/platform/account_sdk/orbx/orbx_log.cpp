#include "platform/account_sdk/orbx/orbx_log.h"

#include <QRegularExpression>
#include <QtDebug>

#include <atomic>

#include "engine/literals.h"

namespace Nimbo::ORBX {
namespace {
std::atomic<ORBXLog::Level> least{ORBXLog::Level::Log};

QString Line(const QString& message) {
  return QLatin1String(ORBXLog::header) + ORBXLog::Mask(message);
}
}  // namespace

QString ORBXLog::Mask(const QString& text) {
  // "token":"…", with as many backslashes before the quotes as the nesting of texts gave them
  static const QRegularExpression kSecret(
      QStringLiteral(
          R"re((\\*")(token|pfKey|openid|confirm_code|password|transfer_code|id_token)\1(\s*:\s*)\1.*?(?<!\\)\1)re"),
      QRegularExpression::CaseInsensitiveOption | QRegularExpression::DotMatchesEverythingOption);
  return QString(text).replace(kSecret, uR"(\1\2\1\3\1***\1)"_s);
}

void ORBXLog::SetLevel(Level level) {
  least = level;
}

void ORBXLog::Log(const QString& message) {
  if (least <= Level::Log) qInfo().noquote() << Line(message);
}
void ORBXLog::LogWarning(const QString& message) {
  if (least <= Level::Warning) qWarning().noquote() << Line(message);
}
void ORBXLog::LogError(const QString& message) {
  if (least <= Level::Error) qCritical().noquote() << Line(message);
}

void ORBXLog::FullLog(const QString& message) {
  constexpr int kPiece = 512;
  const QString masked = Mask(message);
  for (qsizetype at = 0; at < masked.size(); at += kPiece)
    qInfo().noquote() << QLatin1String(header) + masked.mid(at, kPiece);
}

}  // namespace Nimbo::ORBX
