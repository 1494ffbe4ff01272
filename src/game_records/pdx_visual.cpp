/*
 * Builds a text dump from composite formats and typed arguments. PdxVisualBuf::sprintf expands one
 * format and appends the result to the dump, and the helpers of PdxBufUtil put together names,
 * indices, values and separators by calling it. A single sprintf appends all of its text or none,
 * but a helper that makes several calls leaves the earlier pieces in place when a later one fails.
 */
#include "game_records/pdx_visual.h"

#include <optional>

#include "engine/literals.h"

namespace {
// One argument in the way that the text behind the colon asks for; nothing when it can't be.
std::optional<QString> Formatted(const PdxVisualBuf::Argument& value, QStringView how) {
  // Texts take no format at all; one behind the colon makes the call fail. Letters and floats, in
  // contrast, ignore whatever stands there.
  if (const auto* text = std::get_if<QString>(&value))
    return how.isEmpty() ? std::optional(*text) : std::nullopt;
  if (const auto* letter = std::get_if<QChar>(&value)) return QString(*letter);
  if (const auto* real = std::get_if<float>(&value)) return QString::number(*real, 'g', 7);
  const auto number = [&](auto convert) {
    if (const auto* byte = std::get_if<int8_t>(&value)) return convert(*byte);
    if (const auto* large = std::get_if<uint64_t>(&value)) return convert(*large);
    // By now only int64_t can be left among the alternatives, so this std::get can't throw.
    return convert(std::get<int64_t>(value));
  };
  if (how.isEmpty() || how == u"d") return number([](auto n) { return QString::number(n); });
  if (how != u"x2") return {};
  // Going through the unsigned type of the same width keeps negative numbers short: int8_t -1
  // gives "ff", while int64_t -1 gives sixteen digits. A 5 is padded to "05"; longer numbers are
  // not cut.
  return number([](auto n) {
    return QString::number(std::make_unsigned_t<decltype(n)>(n), 16).rightJustified(2, QLatin1Char('0'));
  });
}
}  // namespace

ErrorType PdxVisualBuf::sprintf(QStringView format, std::initializer_list<Argument> arguments) {
  // Collected apart from the dump, so that an invalid format leaves the dump as it was.
  QString line;
  while (!format.isEmpty()) {
    const qsizetype open = format.indexOf(u'{');
    if (open < 0) break;
    const qsizetype close = format.indexOf(u'}', open);
    // Without a closing brace this is empty, which then fails as an index, just as "{}" does.
    // There is no escape for a literal opening brace.
    const QStringView inner = close < 0 ? QStringView() : format.mid(open + 1, close - open - 1);
    const qsizetype colon = inner.indexOf(u':');
    bool isNumber = false;
    const int index = (colon < 0 ? inner : inner.first(colon)).toInt(&isNumber);
    if (!isNumber || index < 0 || index >= int(arguments.size())) return PDX_ERR_INVALID_FORMAT;
    const auto text = Formatted(arguments.begin()[index], colon < 0 ? QStringView() : inner.mid(colon + 1));
    if (!text) return PDX_ERR_INVALID_FORMAT;
    line.append(format.first(open)).append(*text);
    // Goes on behind the placeholder. For "{0}[{1:d}]: " the second round starts with "[{1:d}]: "
    // and leaves "]: " for the final append. Inserted texts are not scanned again, so braces in
    // them are harmless.
    format = format.mid(close + 1);
  }
  visualBuf.append(line).append(format);
  return PDX_NO_ERROR;
}

ErrorType PdxBufUtil::printMultiStr(PdxVisualBuf& buf, const QString& text, int times) {
  // Zero and negative counts add nothing, which makes a negative indent a way to switch
  // indentation off.
  return times < 1 ? PDX_NO_ERROR : buf.sprintf(u"{0}", {text.repeated(times)});
}

namespace {
const QString kIndent = u"    "_s;

// The format sees the value as its only argument, {0}. The separator follows only if the value
// could be printed.
ErrorType PrintValue(PdxVisualBuf& buf, QChar sep, QStringView format, const PdxVisualBuf::Argument& value) {
  if (const ErrorType error = buf.sprintf(format, {value})) return error;
  return buf.sprintf(u"{0}", {sep});
}

QString UpToZero(const QString& text) {
  return text.left(text.indexOf(QChar(0)));  // all of it when there is none
}
}  // namespace

ErrorType PdxBufUtil::printVariable(PdxVisualBuf& buf, int indent, QChar sep, const QString& name,
                                    bool withSep) {
  if (const ErrorType error = printMultiStr(buf, kIndent, indent)) return error;
  // With the separator the name stands on a line of its own, as a head; without it ": " follows
  // and the caller appends the value.
  return withSep ? buf.sprintf(u"{0}{1}", {name, sep}) : buf.sprintf(u"{0}: ", {name});
}

ErrorType PdxBufUtil::printVariable(PdxVisualBuf& buf, int indent, QChar sep, const QString& name,
                                    int64_t index, bool withSep) {
  if (const ErrorType error = printMultiStr(buf, kIndent, indent)) return error;
  return withSep ? buf.sprintf(u"{0}[{1:d}]{2}", {name, index, sep})
                 : buf.sprintf(u"{0}[{1:d}]: ", {name, index});
}

ErrorType PdxBufUtil::printVariable(PdxVisualBuf& buf, int indent, QChar sep, const QString& name,
                                    QStringView format, const Argument& value) {
  if (const ErrorType error = printVariable(buf, indent, sep, name, false)) return error;
  return PrintValue(buf, sep, format, value);
}

ErrorType PdxBufUtil::printVariable(PdxVisualBuf& buf, int indent, QChar sep, const QString& name,
                                    int64_t index, QStringView format, const Argument& value) {
  if (const ErrorType error = printVariable(buf, indent, sep, name, index, false)) return error;
  return PrintValue(buf, sep, format, value);
}

ErrorType PdxBufUtil::printArray(PdxVisualBuf& buf, int indent, QChar sep, const QString& name,
                                 int64_t count) {
  if (const ErrorType error = printMultiStr(buf, kIndent, indent)) return error;
  // The count is printed as given: name "[x]" and count 3 produce "[x][0:3]: ".
  return buf.sprintf(u"{0}[0:{1:d}]: ", {name, count});
}

ErrorType PdxBufUtil::printString(PdxVisualBuf& buf, int, QChar sep, const QString& name,
                                  const QString& text) {
  return buf.sprintf(u"{0}: {1}{2}", {name, UpToZero(text), sep});
}

ErrorType PdxBufUtil::printString(PdxVisualBuf& buf, int, QChar sep, const QString& name, int64_t index,
                                  const QString& text) {
  // One call for the whole line, so a failure leaves no half line behind. The text is cut at its
  // first zero character, since a loaded text may carry padding.
  return buf.sprintf(u"{0}[{1:d}]: {2}{3}", {name, index, UpToZero(text), sep});
}
