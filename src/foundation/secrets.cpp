#include "foundation/secrets.h"

#include <QRegularExpression>

namespace {

// How a secret's name ends; short names count only as whole words.
const char kNames[] =
    "(token|openid0?|secretkey|open_id|openkey|skey|pfkey|password|passwd|pwd|secret|session_?key|private_?"
    "key|"
    "(?<![a-z_-])(?:sign|sig|session|ticket|authorization|cookie))";

QRegularExpression Pattern(const char* rest) {
  return QRegularExpression(
      QLatin1String(kNames) + QLatin1String(rest),
      QRegularExpression::CaseInsensitiveOption | QRegularExpression::DotMatchesEverythingOption);
}

}  // namespace

QString MaskSecrets(const QString& text) {
  // "name":"value", with as many backslashes before its quotes as the nesting gave it; or a bare value
  static const QRegularExpression kJson = Pattern(R"((\\*")(\s*:\s*)(?:\2.*?(?:(?<!\\)\2|$)|[^\s,}\]"\\]+))");
  static const QRegularExpression kEscapedJson = Pattern(R"((%22%3A(?:%20|\+)*%22)(?:(?!%22).)*)");
  static const QRegularExpression kHeader("\\b(authorization|cookie)(\\s*[:=]\\s*)[^\\r\\n]+",
                                          QRegularExpression::CaseInsensitiveOption);
  static const QRegularExpression kForm = Pattern(R"((\s*[=:]\s*)[^&\s"',;})<]+)");
  static const QRegularExpression kSignedPath(R"((/uid/\d+,\d+,)[^/\s]+)");  // uid, time, signature
  QString masked = text;
  masked.replace(kSignedPath, "\\1***");
  masked.replace(kJson, "\\1\\2\\3\\2***\\2");
  masked.replace(kEscapedJson, "\\1\\2***");
  masked.replace(kHeader, "\\1\\2***");
  masked.replace(kForm, "\\1\\2***");
  return masked;
}

bool IsSecretName(const QString& name) {
  static const QRegularExpression kWhole = Pattern("$");
  return kWhole.match(name).hasMatch();
}
