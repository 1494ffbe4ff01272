/*
 * Filters and escapes text, turns clock readings into stamps and labels, computes digests and
 * encodings, and passes questions about the platform to Device, Ping and Endpoints. The functions
 * share no state of their own; those that need the present moment read Clock::Inst() at the call.
 * The name filters hand a test for one character to Keep, and the digests share Md5, differing in
 * what is hashed and in how the bytes are written out.
 */
#include "foundation/tools/utility_tools.h"

#include <QCryptographicHash>
#include <QRegularExpression>

#include <cmath>

#include "engine/clock.h"
#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/tools/common_tool.h"
#include "foundation/tools/rsa.h"
#include "platform/device.h"
#include "platform/ping.h"
#include "platform/profile.h"

namespace {

bool IsBetween(QChar unit, ushort first, ushort last) {
  return unit.unicode() >= first && unit.unicode() <= last;
}

// Both ends of a range count. The Chinese range stops at 0x9FA5, so ideographs in the extension
// blocks fail the test.
bool IsCjk(QChar unit) {
  return IsBetween(unit, 0x4E00, 0x9FA5) || IsBetween(unit, 0xAC00, 0xD7A3) ||
         IsBetween(unit, 0x3040, 0x309F) || IsBetween(unit, 0x30A0, 0x30FF);
}

bool IsNameUnit(QChar unit) {
  return IsCjk(unit) || IsBetween(unit, '0', '9') || IsBetween(unit, 'A', 'Z') || IsBetween(unit, 'a', 'z');
}

// Tests UTF-16 units, not whole characters. An emoji outside the basic plane arrives as two
// surrogates; IsNameUnit refuses both, so no half of it is left behind.
template <class Keeps>
QString Keep(const QString& text, Keeps keeps) {
  QString kept;
  kept.reserve(text.size());
  for (const QChar unit : text)
    if (keeps(unit)) kept += unit;
  return kept;
}

QByteArray Md5(const QByteArray& bytes) {
  return QCryptographicHash::hash(bytes, QCryptographicHash::Md5);
}

}  // namespace

QString UtilityTools::FilterSpecial(const QString& text) {
  return Keep(text, IsNameUnit);
}
// An empty text gives false, since all_of holds for an empty range.
bool UtilityTools::CheckSpecial(const QString& text) {
  return !std::all_of(text.begin(), text.end(), IsNameUnit);
}

QString UtilityTools::FilterLogSpecial(const QString& text) {
  return Keep(text,
              [](QChar unit) { return IsNameUnit(unit) || QStringView(u" !*-.:<=>?_~|").contains(unit); });
}

QString UtilityTools::FilterChatSpecial(const QString& text) {
  QString filtered = text;
  // The tests read text while the changes go to the copy. "[1][中" becomes "*1][中"; a "[" at the
  // very end stays, having nothing after it.
  for (qsizetype i = 0; i + 1 < text.size(); ++i)
    if (text[i] == u'[' && !IsCjk(text[i + 1])) filtered[i] = u'*';
  return filtered;
}

QString UtilityTools::ReplaceFormatChar(const QString& text) {
  return Keep(text, [](QChar unit) { return unit != u'<' && unit != u'>'; });
}

// The break goes after the character at index: "abcd" with 1 gives "ab\r\ncd". An index outside
// the text returns it unchanged.
QString UtilityTools::StringAppendReturn(const QString& text, int index) {
  return index < 0 || index >= text.size() ? text : QString(text).insert(index + 1, "\r\n");
}

QString UtilityTools::Unicode2String(const QString& text) {
  static const QRegularExpression kEscape("\\\\u([0-9a-fA-F]{4})");
  QString plain;
  qsizetype at = 0;
  // at marks the end of the previous escape, so the plain stretch before each match is copied
  // first and the tail after the loop. Two escapes that form a surrogate pair end up side by side
  // and make one character.
  for (auto escapes = kEscape.globalMatch(text); escapes.hasNext();) {
    const auto escape = escapes.next();
    plain += QStringView(text).sliced(at, escape.capturedStart() - at);
    plain += QChar(static_cast<ushort>(escape.captured(1).toUShort(nullptr, 16)));
    at = escape.capturedEnd();
  }
  return plain + text.mid(at);
}

QString UtilityTools::UrlEncode(const QString& text) {
  const QByteArray bytes = text.toUtf8();
  // toHex puts the sign between bytes only, so the first needs its own: "Az" gives "%41%7a".
  // Without the empty case, an empty text would become a lone "%".
  return bytes.isEmpty() ? QString() : "%" + QString::fromLatin1(bytes.toHex('%'));
}

QString UtilityTools::gb2312_utf8(const QString& text) {
  return DecodeText(EncodeText(text, TextEncoding::Gb2312), TextEncoding::Gb2312);
}

TextEncoding UtilityTools::GetType(const QString& file) {
  return GuessEncoding(ReadWholeFile(file));
}
bool UtilityTools::IsUTF8Bytes(const QByteArray& bytes) {
  // LooksLikeUtf8 has three answers; no value is logged and then counts as not UTF-8.
  const std::optional<bool> isUtf8 = LooksLikeUtf8(bytes);
  if (!isUtf8) Log::Error(u"非预期的byte格式"_s);  // they end inside a character
  return isUtf8.value_or(false);
}

qint64 UtilityTools::GetTimeStamp() {
  // Rounds to the nearest second, so 1600 ms gives 2 and the stamp may run up to half a second
  // ahead.
  return std::llrint(Clock::Inst().NowMs() / 1000.0);
}
qint64 UtilityTools::GetTotalSecondsLong() {
  return Clock::Inst().NowMs();
}

quint64 UtilityTools::GetTickCount() {
  constexpr qint64 kYearOneToUnix = 62135596800000;
  // offsetFromUtc is in seconds: at UTC+8 its 28800 adds 28800000 ms. The result therefore jumps
  // when the local offset changes, as with daylight saving, and is no measure of elapsed time
  // across such a change.
  return Clock::Inst().NowMs() + Clock::Inst().Now().offsetFromUtc() * 1000LL + kYearOneToUnix;
}

int UtilityTools::GetSecondCount() {
  return Clock::Inst().Now().time().second();
}

QString UtilityTools::GetHourMinute() {
  const QTime now = Clock::Inst().Now().time();
  // The numbers are not padded: five past nine gives "9:5".
  return u"%1:%2"_s.arg(now.hour()).arg(now.minute());
}

quint64 UtilityTools::DifferTimeSeconds(quint64 previousMs, quint64 nextMs) {
  // The values are unsigned, so a reversed pair would wrap to a huge number without the first
  // test. Adding 500 rounds: 1499 ms gives 1, 1500 ms gives 2.
  return nextMs < previousMs ? 0 : (nextMs - previousMs + 500) / 1000;
}

int UtilityTools::GetCreatetime(const QDateTime& chinaTime) {
  // Takes just the date and time digits and reads them at UTC+8, whatever zone the argument
  // carries: 1970-01-01 08:00 gives 0.
  const QDateTime time(chinaTime.date(), chinaTime.time(), QTimeZone(8 * 3600));
  return static_cast<int>(std::llrint(time.toMSecsSinceEpoch() / 1000.0));
}

QString UtilityTools::GetDateTime(qint64 stamp) {
  return ToolTimeHelper::GetYMDHMTime(stamp);
}

QString UtilityTools::GetDetailTime(qint64 stamp) {
  const QDateTime time = ToolTimeHelper::GetDateTime(stamp);
  const bool today = ToolTimeHelper::IsSameDay(stamp, Clock::Inst().NowSeconds());  // both at UTC+8
  return today ? "今天" + time.toString("HH:mm") : time.toString("yyyy/MM/dd ");
}

QString UtilityTools::sec_to_hms(qint64 seconds) {
  // 90061 seconds leave 3661 after the whole day, shown as "01:01:01".
  return QTime(0, 0).addSecs(static_cast<int>(seconds % 86400)).toString("HH:mm:ss");
}

QString UtilityTools::MD5_32(const QString& text) {
  return QString::fromLatin1(Md5(text.toUtf8()).toHex());
}

QString UtilityTools::GetMd5Hash(const QString& text) {
  QString digits;
  // The cast matters where char is signed: byte 255 would be written as -1. Bytes are neither
  // padded nor separated, 5 and 200 giving "5200", so the length varies from 16 to 48 digits.
  for (const char byte : Md5(text.toUtf8())) digits += QString::number(static_cast<uchar>(byte));
  return digits;
}

QString UtilityTools::ToMD5(const QString& text) {
  // The Base64 form is what gets hashed, so this is not MD5_32 in upper case.
  return QString::fromLatin1(Md5(text.toUtf8().toBase64()).toHex().toUpper());
}

QString UtilityTools::MD5Encrypt(const QString& text) {
  return QString::fromUtf8(Md5(text.toUtf8()));
}

QString UtilityTools::Base64Encode(const QString& text, TextEncoding encoding) {
  return QString::fromLatin1(EncodeText(text, encoding).toBase64());
}

QString UtilityTools::GetXMLPublicKey() {
  return Endpoints::Text(Endpoint::LoginPublicKey);
}

QString UtilityTools::RSAEncrypt(const QString& text) {
  const QByteArray block = RsaEncrypt(text.toUtf8(), GetXMLPublicKey());
  if (block.isEmpty()) Log::Error("RSAEncrypt failed: no usable public key, or the text is too long");
  return QString::fromLatin1(block.toBase64());
}

int UtilityTools::GetJsonInt(const QString& msg, const QString& key) {
  const Json map = Json::Parse(msg.toUtf8());
  // Has tells a missing key apart before ToInt is asked. A stored -1 looks the same to the caller.
  return map.Has(key) ? GetJsonInt(map, key) : -1;
}

// The key comes first here but second in GetJsonInt; both are QString, so swapped arguments still
// compile.
QString UtilityTools::GetJsonString(const QString& key, const QString& msg) {
  Log::Info("PaserSigInfo msg: *** key: " + key);  // the message itself carries the signature
  return GetJsonString(Json::Parse(msg.toUtf8()), key);
}

void UtilityTools::SetScreenAutoOrientation(int screenDir) {
  // The setting counts on mobile platforms alone, where 1 is portrait, 2 landscape and 0 no
  // choice. Another number there leaves the screen as it is; elsewhere, or with 0, IsPCUI decides.
  const bool chosen = AppRoot::IsMobilePlat() && screenDir != 0;
  if (chosen && screenDir != 1 && screenDir != 2) return;
  const bool wide = chosen ? screenDir == 2 : AppRoot::IsPCUI();
  Device::Inst().SetOrientation(wide ? Device::Orientation::Landscape : Device::Orientation::Portrait);
}

QString UtilityTools::CurVersion() {
  return Device::Version();
}

QString UtilityTools::GetAppId(int accountType) {
  if (accountType == 2) return Endpoints::Text(Endpoint::ParloAppId);
  return accountType == 1 ? Endpoints::Text(Endpoint::XJAppId) : QString();
}

bool UtilityTools::PingMethod(const QString& host, int timeoutMs) {
  const auto reply = Ping(host, timeoutMs);
  if (!reply) {
    Log::Error(host + " 不在线，ping不通！");
    return false;
  }
  Log::Info(host + " 当前在线，已ping通！");
  // Four values come from the reply; the fragmentation entry is fixed text.
  Log::Info(
      u"答复的主机地址: %1 \n往返时间: %2 \n生存时间（TTL）: %3 \n是否控制数据包的分段: False \n缓冲区大小: %4 "_s
          .arg(reply->address)
          .arg(reply->roundTripMs)
          .arg(reply->timeToLive)
          .arg(reply->dataBytes));
  return true;
}

bool UtilityTools::InstallApp(const QString& apkPath) {
  Log::Info("InstallApp  ");
  return false;
}
