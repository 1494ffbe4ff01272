#pragma once

#include <QString>

#include <initializer_list>
#include <variant>

#include "game_records/pdx_codec.h"

// A dump of records as text. Formats are composite ones: {0} is the first argument, {1:d} the second in
// decimal, {0:x2} in hexadecimal with at least two digits, {0:g} a float with up to seven.
class PdxVisualBuf {
 public:
  using Argument = std::variant<int64_t, uint64_t, int8_t, float, QChar, QString>;

  ErrorType sprintf(QStringView format, std::initializer_list<Argument> arguments);
  const QString& getVisualBuf() const { return visualBuf; }

 private:
  QString visualBuf;
};

// Lines of a dump: four spaces for each level, the name, the value, the separator.
struct PdxBufUtil {
  using Argument = PdxVisualBuf::Argument;
  static ErrorType printMultiStr(PdxVisualBuf& buf, const QString& text, int times);
  // The head of a nested record, or of an element of an array of records.
  static ErrorType printVariable(PdxVisualBuf& buf, int indent, QChar sep, const QString& name, bool withSep);
  static ErrorType printVariable(PdxVisualBuf& buf, int indent, QChar sep, const QString& name, int64_t index,
                                 bool withSep);
  static ErrorType printVariable(PdxVisualBuf& buf, int indent, QChar sep, const QString& name,
                                 QStringView format, const Argument& value);
  static ErrorType printVariable(PdxVisualBuf& buf, int indent, QChar sep, const QString& name, int64_t index,
                                 QStringView format, const Argument& value);
  // The head of an array of numbers; the caller adds the elements and the separator.
  static ErrorType printArray(PdxVisualBuf& buf, int indent, QChar sep, const QString& name, int64_t count);
  static ErrorType printString(PdxVisualBuf& buf, int indent, QChar sep, const QString& name,
                               const QString& text);
  static ErrorType printString(PdxVisualBuf& buf, int indent, QChar sep, const QString& name, int64_t index,
                               const QString& text);
};
