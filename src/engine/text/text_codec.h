#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

// Text to bytes and back. A character that the encoding can't hold becomes "?"; bytes that are no text become
// replacement characters ("?" in the Chinese code page).
enum class TextEncoding { Utf8, Utf16LE, Utf16BE, Ascii, Platform, Gb2312 };

QByteArray EncodeText(const QString& text, TextEncoding encoding);
QString DecodeText(const QByteArray& bytes, TextEncoding encoding);

// Whether the bytes are sequences of the right length and form; nothing when the last one is cut off.
std::optional<bool> LooksLikeUtf8(const QByteArray& bytes);
TextEncoding GuessEncoding(const QByteArray& bytes);  // by byte order mark or form, else Platform
