/*
 * Turns an invitation record into text for a link and back. On the way out, Text writes the
 * version and the JSON, and Address or Encoded escapes it. On the way in, ExtraOf cuts the still
 * escaped data out of a link and wraps it like a wake-up's data, and PaserInviteCgi undoes the
 * escaping and has ReadRecord check it. The session number travels as a list of byte values under
 * "dateid", and a record whose list has the wrong form is refused whole.
 */
#include "game/invitations/invite_link.h"

#include <QRegularExpression>
#include <QUrl>
#include <QtEndian>

#include "engine/literals.h"
#include "engine/text/json.h"
#include "foundation/log.h"
#include "http/core/web_request.h"

namespace InviteLink {
namespace {

constexpr int kDateIdSize = sizeof(qint64);

// Only the dateid decides whether the text is an invitation. The other fields are read as they
// come, so callers must not rely on their ranges.
std::optional<Record> ReadRecord(const QString& text) {
  const Json json = Json::Parse(TrimGameData(text).toUtf8());
  const Json bytes = json["dateid"];
  // A battle has no session, and only half the room for one.
  const bool isShort = json["version"].ToInt() == kBattleVersion && bytes.Size() == kDateIdSize / 2;
  if (!bytes.IsList() || (bytes.Size() != kDateIdSize && !isShort)) return std::nullopt;
  Record record;
  for (const Json& byte : bytes.Items()) {
    // The fallback of -1 makes an entry that is no number fail the range check below.
    const int value = byte.ToInt(-1);
    if (value < 0 || value > 255) return std::nullopt;
    record.dateid += static_cast<char>(value);
  }
  record.version = json["version"].ToInt();
  record.BoardSize = json["BoardSize"].ToInt();
  record.showid = json["showid"].ToInteger<quint64>();
  record.showtype = json["showtype"].ToInt();
  record.nickname = json["nickname"].ToText();
  record.grade = json["grade"].ToInt();
  record.typedesc = json["typedesc"].ToText();
  record.time = json["time"].ToInteger<qint16>();  // minutes, which must still fit as seconds
  record.readtime = json["readtime"].ToInt();
  record.limit = json["limit"].ToInt();
  record.type = json["type"].ToInt();
  record.color = json["color"].ToInt();
  record.hand = json["hand"].ToInt();
  record.payMoney = json["payMoney"].ToInt();
  record.dwSrcUin = json["dwSrcUin"].ToInteger<quint32>();
  record.additionRule = json["additionRule"].ToInt();
  return record;
}

}  // namespace

// Lowest byte first: 12345 is 48 * 256 + 57, so the bytes are 57, 48 and six zeros.
QByteArray DateId(qint64 session) {
  QByteArray bytes(kDateIdSize, 0);
  qToLittleEndian(session, bytes.data());
  return bytes;
}

// A battle's short dateid of four bytes gives 0, the same as no session.
qint64 SessionOf(const Record& record) {
  return record.dateid.size() == kDateIdSize ? qFromLittleEndian<qint64>(record.dateid.constData()) : 0;
}

QString Text(const Record& record) {
  Json bytes = Json::MakeList();
  // Without the cast, a byte such as 200 would be written as -56 where char is signed, and
  // ReadRecord would refuse the record.
  for (const char byte : record.dateid) bytes.Append(static_cast<quint8>(byte));
  const Json json = Json::MakeMap({{"version", record.version},
                                   {"BoardSize", record.BoardSize},
                                   {"showid", record.showid},
                                   {"showtype", record.showtype},
                                   {"nickname", record.nickname},
                                   {"grade", record.grade},
                                   {"typedesc", record.typedesc.isNull() ? Json() : Json(record.typedesc)},
                                   {"time", record.time},
                                   {"readtime", record.readtime},
                                   {"limit", record.limit},
                                   {"type", record.type},
                                   {"color", record.color},
                                   {"hand", record.hand},
                                   {"payMoney", record.payMoney},
                                   {"dwSrcUin", record.dwSrcUin},
                                   {"additionRule", record.additionRule},
                                   {"dateid", bytes}});
  return QString::number(record.version) + u':' + QString::fromUtf8(json.Write());
}

QString Encoded(const QString& text) {
  return QString::fromLatin1(WebRequest::Escape(text, "+"));
}

// Each value replaces every occurrence of its placeholder. Braces inside a value become %7B and
// %7D, so a name that contains "{7}" isn't taken for a placeholder in a later round.
QString Address(const QString& form, const QStringList& values) {
  QString address = form;
  for (int i = 0; i < values.size(); ++i)  // an escaped value holds no braces
    address.replace(u"{%1}"_s.arg(i), QString::fromLatin1(QUrl::toPercentEncoding(values[i], ":,")));
  return address;
}

// From "2000:{...}" the first five characters go. Without a brace, indexOf gives -1, which is
// raised to 0, and the text stays whole.
QString TrimGameData(const QString& text) {
  return text.mid(std::max<qsizetype>(text.indexOf(u'{'), 0));
}

std::optional<Record> PaserInviteCgi(const QString& extraJson) {
  QString data = Json::Parse(extraJson.toUtf8())["game_data"].ToText();
  Log::Info(u"game_data: "_s + data);
  // Full decoding is tried first. It can spoil the JSON, for instance when %0A inside a name turns
  // into a bare line break; then the original data gets a second try below, with only the signs of
  // JSON restored.
  if (auto record = ReadRecord(QUrl::fromPercentEncoding(data.toUtf8()))) return record;
  // Some messengers escape only the signs of JSON, and leave a name's own percent signs as they are.
  if (!data.contains(u'[') || !data.contains(u']'))
    for (const char sign : QByteArray("\"{}:,[]"))
      data.replace(QString::fromLatin1(QByteArray(1, sign).toPercentEncoding()), QString(QLatin1Char(sign)));
  return ReadRecord(data);
}

QString ExtraOf(const QString& link) {
  // The value ends at the next "&", "#" or white space, so text around a pasted link does no harm.
  // It stays escaped here, because PaserInviteCgi does the decoding.
  static const QRegularExpression gameData(u"[?&]gamedata=([^&#\\s]+)"_s);
  const QString data = gameData.match(link).captured(1);
  return data.isEmpty() ? QString() : QString::fromUtf8(Json::MakeMap({{"game_data", data}}).Write());
}

}  // namespace InviteLink
