/*
 * Stateless helpers that build room keys, convert times, hash and decode bytes, and format text
 * for display. Times follow two rules: the CommonTool conversions use the zone of the Clock
 * service, while the ToolTimeHelper dates use a fixed China zone. Bad input mostly yields an empty
 * string or 0 instead of an error, so callers that must tell failure from a real 0 have to check
 * beforehand.
 */
#include "foundation/tools/common_tool.h"

#include <QCryptographicHash>
#include <QFile>
#include <QNetworkInterface>
#include <QRegularExpression>
#include <QtEndian>

#include "engine/clock.h"
#include "engine/literals.h"
#include "engine/text/text_codec.h"
#include "foundation/config/outside_facts.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "game/messages/game.pb.h"
#include "net/messages/common.pb.h"

// A fixed offset of eight hours, so dates come out the same whatever zone the device is in.
static const QTimeZone& ChinaTime() {
  static const QTimeZone kZone(8 * 3600);
  return kZone;
}

// Type 1, server 2, room 3 and time 4 give "_1_2_3_4". Both message overloads end here, so the
// same room gets the same key from either protocol.
QString CommonTool::GetRoomKeyString(int serverType, int serverId, int roomId, qint64 createTime) {
  return u"_%1_%2_%3_%4"_s.arg(serverType).arg(serverId).arg(roomId).arg(createTime);
}

QString CommonTool::GetRoomKeyString(const proto::game::RoomKey& key) {
  return GetRoomKeyString(key.server_type(), key.server_id(), key.room_id(), key.create_time());
}

QString CommonTool::GetRoomKeyString(const Common::RoomKey& key) {
  return GetRoomKeyString(key.svr_type(), key.svr_id(), key.room_id(), key.create_time());
}

proto::game::RoomKey CommonTool::GetRoomKey(int serverType, int serverId, int roomId, qint64 createTime) {
  proto::game::RoomKey key;
  key.set_server_type(serverType);
  key.set_server_id(serverId);
  key.set_room_id(roomId);
  key.set_create_time(createTime);
  return key;
}

QString CommonTool::GetPCRoomString(int serverId, int roomId) {
  return u"_%1_%2"_s.arg(serverId).arg(roomId);
}

qint64 CommonTool::DataTimeToUnix(const QDateTime& local) {
  // Takes only the date and time shown and reads them in the clock's zone; a zone that the
  // argument carries is ignored.
  return QDateTime(local.date(), local.time(), Clock::Inst().Zone()).toSecsSinceEpoch();
}

qint64 CommonTool::DataTimeToUnixNow() {
  return Clock::Inst().NowSeconds();
}

QDateTime CommonTool::UnixToDataTime(qint64 seconds) {
  return QDateTime::fromSecsSinceEpoch(seconds, Clock::Inst().Zone());
}

qint64 CommonTool::GetDeltaTime(const QDateTime& pause, const QDateTime& resume) {
  const qint64 passed = std::abs(pause.msecsTo(resume)), minutes = passed / 60000;
  qInfo("%s", qUtf8Printable(Clock::Inst().Now().toString("yyyy-MM-dd HH:mm:ss")));
  // Days, hours and minutes: 90061000 ms are 1501 minutes, logged as 1, 1, 1. The result itself
  // stays in milliseconds and is never negative.
  qInfo("resume  List  %lld   %lld  %lld", minutes / 1440, minutes / 60 % 24, minutes % 60);
  return passed;
}

QString CommonTool::FormatToYearMonthDay(qint64 seconds) {
  struct Unit {
    int minutes;
    const char* name;
  };
  // Must run from large to small, since the first unit that fits wins and the rest is dropped:
  // 100000 seconds are 1666 minutes, so "1天". A year counts 365 days and a month 30. The last unit
  // takes whatever is left, so 0 gives "0分钟".
  static constexpr Unit kUnits[] = {{525600, "年"}, {43200, "月"}, {10080, "周"},
                                    {1440, "天"},   {60, "小时"},  {1, "分钟"}};
  const qint64 minutes = seconds / 60;
  for (const Unit& unit : kUnits)
    if (minutes >= unit.minutes || unit.minutes == 1)
      return QString::number(minutes / unit.minutes) + unit.name;
  return {};
}

QString CommonTool::CalculateMD5(const QByteArray& bytes) {
  return QString::fromLatin1(QCryptographicHash::hash(bytes, QCryptographicHash::Md5).toHex());
}

QString CommonTool::GetFileMd5(QIODevice* content) {
  // Hashes from the device's current position to its end, so rewind a device that was already
  // read. A failed read gives an empty string.
  QCryptographicHash hash(QCryptographicHash::Md5);
  return hash.addData(content) ? QString::fromLatin1(hash.result().toHex()) : QString();
}

QString CommonTool::GetMD5(const QString& path) {
  QFile file(path);
  if (file.open(QIODevice::ReadOnly)) return GetFileMd5(&file);
  Log::Error("GetMD5: no file " + path);
  return {};
}

QString CommonTool::Md5Sum(const QString& text) {
  return CalculateMD5(EncodeText(text, TextEncoding::Ascii)).toUpper();
}

QString CommonTool::GetTryKaiRoScore(bool now, float score) {
  // Zero is kept apart because negating it would give -0 and the text "+-0". Otherwise the sign
  // turns when now is false: 3.5 becomes "(-3.5目)".
  const float lead = score == 0 ? 0 : now ? score : -score;
  QString text = QString::number(lead, 'g', 7);
  if (lead >= 10) text = "10↑";
  if (lead <= -10) text = "-10↓";
  return "(" + QString(lead >= 0 ? "+" : "") + text + "目)";
}

double CommonTool::GetfloatFromString(const QString& text) {
  static const QRegularExpression kOther("[^0-9.]"), kNumber("^\\d*\\.?\\d*$");
  // Drops signs and letters too, so "-6.5目" gives 6.5. Two dots, as in "1.2.3", fail the check
  // below and give 0.
  const QString digits = QString(text).remove(kOther);
  return kNumber.match(digits).hasMatch() ? digits.toDouble() : 0;
}

QString CommonTool::GetChannelID() {
  return OutsideFacts::Inst().channelId();
}

QString CommonTool::GetAttestationSprite(int status, int grade, int ai, int gender, int za6) {
  return UIHelper::GetAttestationSprite(status, grade, ai, gender, za6);
}

QString CommonTool::GetIpAddress() {
  QString last;
  // The last IPv4 address listed wins, which may be the loopback one; with none the result is
  // empty.
  for (const QHostAddress& address : QNetworkInterface::allAddresses())
    if (address.protocol() == QAbstractSocket::IPv4Protocol) last = address.toString();
  return last;
}

QString CommonTool::GzpDecompress(const QByteArray& zlibStream) {
  // Qt expects four length bytes ahead of the zlib data. Data that can't be unpacked give an empty
  // string.
  return QString::fromUtf8(qUncompress(QByteArray(4, '\0') + zlibStream));  // a length of 0: not known
}

QString CommonTool::PrintHex(const QByteArray& bytes, int from, int to) {
  QStringList parts;
  // The end is exclusive and cut to the size; a negative one means up to the last byte.
  const int end = to < 0 ? static_cast<int>(bytes.size()) : std::min(to, static_cast<int>(bytes.size()));
  for (int i = std::max(0, from); i < end; ++i) parts += "0x" + QString::fromLatin1(bytes.mid(i, 1).toHex());
  return parts.join(", ");
}

template <class T>
static T ReadAt(const QByteArray& bytes, int offset) {
  // The whole value must fit: four bytes read as a qint32 at offset 1 would need five, so the
  // result is 0.
  const bool inside = offset >= 0 && offset + static_cast<qsizetype>(sizeof(T)) <= bytes.size();
  return inside ? qFromLittleEndian<T>(bytes.constData() + offset) : 0;
}

qint16 CommonTool::BytesToShort(const QByteArray& bytes, int offset) {
  return ReadAt<qint16>(bytes, offset);
}
qint32 CommonTool::BytesToInt(const QByteArray& bytes, int offset) {
  return ReadAt<qint32>(bytes, offset);
}
qint64 CommonTool::BytesToLong(const QByteArray& bytes, int offset) {
  return ReadAt<qint64>(bytes, offset);
}

void CommonTool::LogColor(const QString& message, const QColor& color) {
  const char rgba[] = {char(color.red()), char(color.green()), char(color.blue()), char(color.alpha())};
  qInfo("<color=#%s>%s</color>", QByteArray(rgba, 4).toHex().constData(), qUtf8Printable(message));
}

QString ToolTextHelper::ReplaceStr(QString text, const QStringList& values) {
  // Goes in order over the changed text, so a value that itself contains "{1}" is filled in by the
  // next round.
  for (int i = 0; i < values.size(); ++i) text.replace(u"{%1}"_s.arg(i), values[i]);
  return text;
}

QString ToolTextHelper::ReplaceStr(QString text, const QStringList& values, const QStringList& names) {
  // The message is returned in place of the text. Surplus values are ignored.
  if (values.size() < names.size()) return u"数据数量<需替换的数量，请检查"_s;
  for (int i = 0; i < names.size(); ++i) text.replace("{" + names[i] + "}", values[i]);
  return text;
}

QString ToolTextHelper::GetRichText(RichTextType type, const QString& text) {
  // Size and colour tags need an argument, so without one the result is empty, not the plain text.
  return type == RichTextType::Size || type == RichTextType::Color ? QString() : GetRichText(type, text, {});
}

QString ToolTextHelper::GetRichText(RichTextType type, const QString& text, const QString& arg) {
  switch (type) {
    case RichTextType::Size:
      return "<size=" + arg + ">" + text + "</size>";
    case RichTextType::Color:
      return "<color=" + arg + ">" + text + "</color>";
    case RichTextType::Bold:
      return "<b>" + text + "</b>";
    case RichTextType::Italics:
      return "<i>" + text + "</i>";
  }
  return {};
}

QString ToolTextHelper::ToHex(const QByteArray& bytes) {
  return QString::fromLatin1(bytes.toHex());
}

bool ToolTextHelper::CheckSpecialStr(const QString& name) {
  static const QString kSigns =
      u"-_'<>%,.;&/|?[](){} +=#$!~ˉˇ¨‘’々‖∶〃〔〕《》「」『』〖〗【】ⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩⅪⅫ①②③④⑤⑥⑦⑧⑨⑩≈≡≠≤≥≮≯±÷∫∮∝∞∪√≌"
      "☆△⊙◇◆→↓◤┳▼※♀□，。、？：；”“）（*￥@！\n\r"_s;
  // Refused only when doubled: a"b passes, a""b doesn't.
  static const QString kPairs[] = {"\"\"", "——", "……"};
  return std::any_of(name.begin(), name.end(), [](QChar unit) { return kSigns.contains(unit); }) ||
         std::any_of(std::begin(kPairs), std::end(kPairs),
                     [&](const QString& pair) { return name.contains(pair); });
}

QString ToolTextHelper::GetRandomNick(const QString& prefix, int maxWidth) {
  // With a prefix 4 wide and a limit of 10, six digits are left: the range then starts at 100000,
  // so the number has no fewer than six digits.
  const int digits = std::min(9, maxWidth - UIHelper::TrueLength(prefix));  // what an int holds
  if (digits <= 0) {
    qInfo("昵称长度必须大于前缀长度");
    return prefix;
  }
  const int above = GetMaxInt(digits);
  const QString nick = prefix + QString::number(Clock::Inst().Random((above + 1) / 10, above));
  qInfo("获取到昵称%s", qUtf8Printable(nick));
  return nick;
}

int ToolTextHelper::GetMaxInt(int digits) {
  int nines = 0;
  // 3 gives 999, and 0 or less gives 0. The cap at nine digits keeps the int, and the caller's
  // above + 1, from overflowing.
  for (int i = 0; i < std::min(digits, 9); ++i) nines = nines * 10 + 9;
  qInfo("最大的数是%d", nines);
  return nines;
}

QString ToolTimeHelper::GetHMSTime(qint64 seconds) {
  // Whole days are dropped: 90061 seconds give "1 : 1 : 1".
  return u"%1 : %2 : %3"_s.arg(seconds / 3600 % 24).arg(seconds / 60 % 60).arg(seconds % 60);
}

QString ToolTimeHelper::GetMSTime(int seconds, const QString& format) {
  const int width = static_cast<int>(format.size());  // a format is a row of zeros
  // Only the length of the format counts: 3725 seconds with "00" give "62 : 05". Minutes start
  // again at 0 after a day.
  return u"%1 : %2"_s.arg(seconds / 60 % 1440, width, 10, QLatin1Char('0'))
      .arg(seconds % 60, width, 10, QLatin1Char('0'));
}

QDateTime ToolTimeHelper::GetDateTime(qint64 stamp) {
  return QDateTime::fromSecsSinceEpoch(stamp, ChinaTime());
}
QString ToolTimeHelper::GetYMDHMTime(qint64 stamp) {
  return GetDateTime(stamp).toString("yyyy/MM/dd HH:mm");
}

QString ToolTimeHelper::GetYMDDate(qint64 stamp, const QString& split) {
  // The separator is put in after formatting, so letters in it aren't taken for date fields.
  return GetDateTime(stamp).toString("yyyy-MM-dd").replace('-', split);
}

bool ToolTimeHelper::IsSameDay(qint64 left, qint64 right) {
  // The day changes at midnight in China, 16:00 UTC, so stamps 57599 and 57600 fall on different
  // days.
  return GetDateTime(left).date() == GetDateTime(right).date();
}
