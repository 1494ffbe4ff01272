#pragma once

#include <QDateTime>
#include <QString>

#include "engine/text/json.h"
#include "engine/text/text_codec.h"

// Character filters, time stamps, digests and codes, and what is asked of the platform.
class UtilityTools {
 public:
  // The name set: kana, Chinese characters, Hangul syllables, ASCII letters and digits.
  static QString FilterSpecial(const QString& text);     // keeps only the name set
  static bool CheckSpecial(const QString& text);         // holds something outside the name set
  static QString FilterLogSpecial(const QString& text);  // the name set, blanks and !*-.:<=>?_~|
  static QString FilterChatSpecial(
      const QString& text);  // "[" before anything but a CJK character becomes "*"
  static QString ReplaceFormatChar(const QString& text);  // without "<" and ">"
  static QString StringAppendReturn(const QString& text, int index);
  static QString Unicode2String(const QString& text);  // \uXXXX escapes become characters
  static QString UrlEncode(const QString& text);       // every UTF-8 byte as %xx, letters too
  static QString gb2312_utf8(const QString& text);     // characters outside GB 2312 become "?"
  static QString utf8_gb2312(const QString& text) { return gb2312_utf8(text); }
  static TextEncoding GetType(const QString& file);
  static bool IsUTF8Bytes(const QByteArray& bytes);

  static qint64 GetTimeStamp();  // seconds since 1970 UTC, rounded
  static qint64 GetTotalSeconds() { return GetTimeStamp(); }
  static QString GetTimeStampString() { return QString::number(GetTimeStamp()); }
  static qint64 GetTotalSecondsLong();  // milliseconds, in spite of its name
  static qint64 GetMillSecondsTimeStamp() { return GetTotalSecondsLong(); }
  static quint64 GetTickCount();  // milliseconds of the local clock since year 1
  static int GetSecondCount();
  static QString GetHourMinute();
  static quint64 DifferTimeSeconds(quint64 previousMs, quint64 nextMs);
  static int GetCreatetime(const QDateTime& chinaTime);
  static QString GetDateTime(qint64 stamp);    // at UTC+8, "yyyy/MM/dd HH:mm"
  static QString GetDetailTime(qint64 stamp);  // "今天HH:mm", or the date and a blank
  static QString sec_to_hms(qint64 seconds);   // "hh:mm:ss", without whole days

  static QString MD5_32(const QString& text);  // lower case
  static QString GetLowcaseMd5Hash(const QString& text) { return MD5_32(text); }
  static QString GetMD5Limit32(const QString& text) { return MD5_32(text); }
  static QString GetMd5Hash(const QString& text);  // each byte in decimal
  static QString ToMD5(const QString& text);       // of the Base64 text, upper case
  static QString MD5Encrypt(const QString& text);  // the raw digest read as text
  static QString Base64Encode(const QString& text, TextEncoding encoding = TextEncoding::Utf8);
  // Base64 of one RSA block for the login service; empty, with a log line, for a text above 245 bytes or
  // without the service's key (Endpoint::LoginPublicKey).
  static QString RSAEncrypt(const QString& text);
  static QString GetXMLPublicKey();

  static QString GetJsonString(const Json& map, const QString& key) { return map[key].ToText(); }
  static int GetJsonInt(const Json& map, const QString& key) { return map[key].ToInt(); }
  static int GetJsonInt(const QString& msg, const QString& key);  // -1 when the key is missing
  static QString GetJsonString(const QString& key, const QString& msg);

  static void SetScreenAutoOrientation(int screenDir);  // the player's `screenDir` setting
  static QString CurVersion();
  static QString CurChannelId() { return "50000001"; }
  static QString GetAppId(int accountType);
  static bool MacOpenUrl(const QString&) { return false; }
  static bool PingMethod(const QString& host, int timeoutMs);
  static int GetAndroidVersion() { return -1; }
  static bool InstallApp(const QString& apkPath);  // false: there is no package installer here, open the link
};
