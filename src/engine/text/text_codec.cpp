/*
 * Converts between QString and bytes and guesses the encoding of unknown bytes. The Chinese code
 * page goes through iconv in Convert(), ASCII is done by hand, and the rest is left to Qt's
 * converters. GuessEncoding() builds on LooksLikeUtf8(), which judges the form of the byte
 * sequences without decoding them.
 */
#include "engine/text/text_codec.h"

#include <QStringDecoder>
#include <QStringEncoder>

#include <iconv.h>

#include <bit>
#include <cerrno>

namespace {

// Converts as much as possible; what can't be converted is replaced by "?" and skipped by `unit` bytes.
QByteArray Convert(const char* to, const char* from, const QByteArray& bytes, int unit) {
  const iconv_t converter = iconv_open(to, from);
  if (converter == reinterpret_cast<iconv_t>(-1)) return {};
  QByteArray out;
  char* in = const_cast<char*>(bytes.constData());
  size_t left = bytes.size();
  while (left > 0) {
    char buffer[4096];
    char* end = buffer;
    size_t room = sizeof buffer;
    const size_t result = iconv(converter, &in, &left, &end, &room);
    // Appended before the result is looked at, because iconv also writes what it converted ahead
    // of an error.
    out.append(buffer, end - buffer);
    // iconv has moved `in` and `left` past what it consumed. A full buffer is no error: the next
    // round goes on with an empty one.
    if (result != static_cast<size_t>(-1) || errno == E2BIG) continue;
    out.append('?');
    // The minimum keeps the unsigned `left` from wrapping when fewer than `unit` bytes remain.
    const size_t skip = std::min<size_t>(unit, left);
    in += skip;
    left -= skip;
  }
  iconv_close(converter);
  return out;
}

QByteArray ToChinesePage(const QString& text) {
  // By whole characters, so that one outside the code page becomes a single "?".
  const std::u32string points = text.toStdU32String();
  const QByteArray bytes(reinterpret_cast<const char*>(points.data()), points.size() * sizeof(char32_t));
  // The byte order named here must match how the code points lie in memory. A unit of 4 skips one
  // whole code point.
  return Convert("EUC-CN", std::endian::native == std::endian::little ? "UTF-32LE" : "UTF-32BE", bytes, 4);
}

QByteArray ToAscii(const QString& text) {
  QByteArray out;
  for (const QChar unit : text) out.append(unit.unicode() < 0x80 ? unit.toLatin1() : '?');
  return out;
}

QStringConverter::Encoding Standard(TextEncoding encoding) {
  switch (encoding) {
    case TextEncoding::Utf16LE:
      return QStringConverter::Utf16LE;
    case TextEncoding::Utf16BE:
      return QStringConverter::Utf16BE;
    case TextEncoding::Platform:
      return QStringConverter::System;
    // Reached by Utf8 alone, as both callers handle Gb2312 and Ascii first.
    default:
      return QStringConverter::Utf8;
  }
}

}  // namespace

QByteArray EncodeText(const QString& text, TextEncoding encoding) {
  if (encoding == TextEncoding::Gb2312) return ToChinesePage(text);
  if (encoding == TextEncoding::Ascii) return ToAscii(text);
  return QStringEncoder(Standard(encoding)).encode(text);
}

QString DecodeText(const QByteArray& bytes, TextEncoding encoding) {
  if (encoding == TextEncoding::Gb2312) return QString::fromUtf8(Convert("UTF-8", "EUC-CN", bytes, 1));
  if (encoding == TextEncoding::Ascii) {
    // Latin-1 maps each byte to the unit of the same value, so bytes from 0x80 up can be found and
    // replaced one by one.
    QString text = QString::fromLatin1(bytes);
    for (QChar& unit : text)
      if (unit.unicode() >= 0x80) unit = QLatin1Char('?');
    return text;
  }
  return QStringDecoder(Standard(encoding)).decode(bytes);
}

std::optional<bool> LooksLikeUtf8(const QByteArray& bytes) {
  for (qsizetype i = 0; i < bytes.size();) {
    // The leading one bits give the sequence's length: 0xE4 is 11100100, so three bytes. None
    // means ASCII, and a single one is a follower without a start.
    const int ones = std::countl_one(static_cast<uchar>(bytes[i]));
    if (ones == 1 || ones > 6) return false;
    for (int follower = 1; follower < ones; ++follower) {
      if (i + follower >= bytes.size()) return std::nullopt;
      if ((bytes[i + follower] & 0xC0) != 0x80) return false;
    }
    // An ASCII byte has no leading ones but must still advance the loop by one.
    i += std::max(1, ones);
  }
  return true;
}

TextEncoding GuessEncoding(const QByteArray& bytes) {
  // Empty input counts as UTF-8. The mark matters when the bytes after it are malformed or cut
  // off.
  if (LooksLikeUtf8(bytes).value_or(false) || bytes.startsWith("\xEF\xBB\xBF")) return TextEncoding::Utf8;
  if (bytes.startsWith("\xFE\xFF")) return TextEncoding::Utf16BE;
  if (bytes.startsWith("\xFF\xFE")) return TextEncoding::Utf16LE;
  return TextEncoding::Platform;
}
