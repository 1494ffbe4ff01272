#pragma once

#include <QColor>
#include <QDateTime>
#include <QString>

#include <optional>

class QIODevice;
namespace proto::game {
class RoomKey;
}
namespace Common {
class RoomKey;
}

// Small conversions that every layer needs: room keys, unix time, digests.
class CommonTool {
 public:
  // "_server type_server id_room id_creation time": how rooms, clocks and chat channels are found.
  static QString GetRoomKeyString(const proto::game::RoomKey& key);
  static QString GetRoomKeyString(const Common::RoomKey& key);
  static QString GetRoomKeyString(int serverType, int serverId, int roomId, qint64 createTime);
  static proto::game::RoomKey GetRoomKey(int serverType, int serverId, int roomId, qint64 createTime);
  static QString GetPCRoomString(int serverId, int roomId);

  // Between a wall-clock time of the device's zone and seconds since 1970 UTC.
  static qint64 DataTimeToUnix(const QDateTime& local);
  static qint64 DataTimeToUnixNow();
  static QDateTime UnixToDataTime(qint64 seconds);
  static qint64 GetDeltaTime(const QDateTime& pause, const QDateTime& resume);  // ms, never negative
  static QString FormatToYearMonthDay(qint64 seconds);                          // a rough age: "3天"

  static QString CalculateMD5(const QByteArray& bytes);  // lower case, as the next
  static QString GetMD5(const QString& path);            // empty when the file can't be read
  static QString GetFileMd5(const QString& text) { return CalculateMD5(text.toUtf8()); }
  static QString GetFileMd5(QIODevice* content);  // from where it stands to its end
  static QString Md5Sum(const QString& text);     // of the ASCII bytes, upper case

  static QString GetTryKaiRoScore(bool now, float score);  // the lead behind a recommendation: "(+2.5目)"
  static double GetfloatFromString(const QString& text);   // its digits and points read as one number, else 0
  static QString GetChannelID();                           // of the installation
  static QString GetAttestationSprite(int status, int grade, int ai, int gender, int za6);
  static QString rsaEncryptBase64(const QString&) { return {}; }  // never; see UtilityTools::RSAEncrypt
  static QString GetIpAddress();                                  // the last IPv4 address of the machine
  static QString GzpDecompress(const QByteArray& zlibStream);     // empty when it can't be inflated
  static QString PrintHex(const QByteArray& bytes, int from = 0, int to = -1);  // "0x01, 0xab"

  // Little-endian integers at an offset; 0 when the bytes end before.
  static qint16 BytesToShort(const QByteArray& bytes, int offset);
  static qint32 BytesToInt(const QByteArray& bytes, int offset);
  static qint64 BytesToLong(const QByteArray& bytes, int offset);

  static void LogColor(const QString& message, const QColor& color);
  static void LogGreen(const QString& message) { LogColor(message, QColor(0, 255, 0)); }
  static void LogBlue(const QString& message) { LogColor(message, QColor(0, 0, 255)); }

  template <class T>
  static T Value(const std::optional<T>& value) {
    return value.value_or(T());
  }
};

enum class RichTextType { Size, Color, Bold, Italics };

class ToolTextHelper {
 public:
  static QString ReplaceStr(QString text, const QStringList& values);  // "{0}", "{1}" …, one after the other
  static QString ReplaceStr(QString text, const QStringList& values, const QStringList& names);  // "{name}"
  static QString GetRichText(RichTextType type, const QString& text, const QString& arg);
  static QString GetRichText(RichTextType type, const QString& text);  // the kinds that need no value
  static QString ToHex(const QByteArray& bytes);                       // two lower-case digits a byte
  static bool CheckSpecialStr(const QString& name);  // holds something that a name may not hold
  static QString GetRandomNick(const QString& prefix, int maxWidth);  // random digits fill up the width
  static int GetMaxInt(int digits);
};

// Durations, and dates at UTC+8 whatever the device's zone.
class ToolTimeHelper {
 public:
  static QString GetHMSTime(qint64 seconds);                          // "1 : 2 : 3", without whole days
  static QString GetMSTime(int seconds, const QString& format = {});  // "62 : 5", with format "00" "62 : 05"
  static QString GetYMDHMTime(qint64 stamp);                          // "yyyy/MM/dd HH:mm"
  static QString GetYMDDate(qint64 stamp, const QString& split);
  static QDateTime GetDateTime(qint64 stamp);
  static bool IsSameDay(qint64 left, qint64 right);
};
