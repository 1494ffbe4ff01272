/*
 * Moves scalars, texts and byte strings between Qt values and memory that the caller owns, and
 * turns result codes into messages. Both buffers check the room before they touch a byte, then
 * move their position past what was handled. The forms with an explicit position leave it alone,
 * so that a length can be filled in once what follows it has been written. Writing is big-endian;
 * reading starts that way and can be switched to little-endian. The caller's memory has to outlive
 * the buffer, which holds a view of it and no copy.
 */
#include "game_records/pdx_codec.h"

#include <algorithm>
#include <bit>
#include <type_traits>

namespace {
// Indexed by the negated ErrorType value, so the order has to follow that enum: -27 finds entry
// 27, "array reference allocated not enough".
constexpr const char* errorTab[] = {
    "no error",
    "available free space in buffer is not enough",
    "available data in buffer is not enough",
    "string length surpass defined size",
    "string length smaller than min string length",
    "string sizeinfo inconsistent with real length",
    "reffer value can not be minus",
    "reffer value bigger than count or size",
    "pointer-type argument is NULL",
    "cut-version is smaller than base-version",
    "cut-version not covers entry refered by versionindicator",
    "inet_ntoa failed when parse pdx_ip_t",
    "value variable of pdx_ip_t is invalid",
    "value variable of pdx_time_t is invalid",
    "value variable of pdx_date_t is invalid",
    "value variable of pdx_datetime_t is invalid",
    "function 'localtime' or 'localtime_r' failed",
    "invalid hex-string length, must be an even number",
    "invalid hex-string format, each character must be a hex-digit",
    "NULL array as parameter",
    "cutVer from net-msg not in [BASEVERSION, CURRVERSION]",
    "assess voliation exception cause by ptr is null , or bad formation",
    "argument null exception cause by arguments is null",
    "variable array have not alloc memory,you must alloc memory before use",
    "invalid string format cause FORMATEXCETPION",
    "the meta have not set sizeinfo attribute ",
    "string/wstring length confilict with meta file",
    "array reference allocated not enough",
    "bad tlv encode magic",
    "unmatched length",
    "the selecte union meta is null, may be not construct",
    "invalid selector",
    "unknown type id",
    "at least 1 required field been lost",
    "null array shouldn't be packed",
    "method in abstract class 'mqb7_csharp_interface'is not implemented",
};

// The bit pattern of a scalar, as an unsigned number of its width.
template <class T>
auto BitsOf(T value) {
  // std::make_unsigned_t does not accept floating-point types, which therefore take their bits
  // through a cast of the same width.
  if constexpr (std::is_same_v<T, float>)
    return std::bit_cast<uint32_t>(value);
  else if constexpr (std::is_same_v<T, double>)
    return std::bit_cast<uint64_t>(value);
  else
    return std::make_unsigned_t<T>(value);
}
}  // namespace

const char* PdxError::getErrorString(int32_t code) {
  // The bound is tested before the code is negated, so the smallest int32_t is never negated.
  // Codes outside the table, positive ones included, get entry 0.
  return code <= 0 && code > -int32_t(std::size(errorTab)) ? errorTab[-code] : errorTab[0];
}

ErrorType PdxWriteBuf::reserve(int gap) {
  if (gap < 0 || gap > getLeftSize()) return PDX_ERR_SHORT_BUF_FOR_WRITE;
  position_ += gap;
  return PDX_NO_ERROR;
}

template <class T>
ErrorType PdxWriteBuf::Write(T value, const int* pos) {
  constexpr int width = sizeof(T);
  const int at = pos ? *pos : position_;
  if (!space_.data()) return PDX_ERR_ARG_IS_NULL;
  // The width is subtracted from the size instead of being added to the position, which could
  // overflow for a large one. An explicit position may lie anywhere in the space, even beyond what
  // has been used.
  if (at < 0 || at > getTotalSize() - width) return PDX_ERR_SHORT_BUF_FOR_WRITE;
  const uint64_t bits = BitsOf(value);
  // The highest byte goes first: for the uint16_t 0x1234 the shifts are 8 and 0, which store 0x12
  // and then 0x34.
  for (int i = 0; i < width; ++i) space_[at + i] = char(bits >> (8 * (width - 1 - i)));
  if (!pos) position_ += width;
  return PDX_NO_ERROR;
}

ErrorType PdxWriteBuf::writeCString(QString& text, int maxCount) {
  if (!space_.data()) return PDX_ERR_ARG_IS_NULL;
  // Shortens the caller's string, and that stays so even if one of the checks below fails.
  if (const qsizetype zero = text.indexOf(QChar(0)); zero >= 0) text.truncate(zero);
  const QByteArray bytes = text.toUtf8();
  // Sizes are counted in UTF-8 bytes, not characters. A text that breaks both limits is reported
  // as a lack of room.
  if (bytes.size() > getLeftSize()) return PDX_ERR_SHORT_BUF_FOR_WRITE;
  if (bytes.size() > maxCount) return PDX_ERR_STR_LEN_CONFLICT;
  return writeBytes(bytes, int(bytes.size()));
}

ErrorType PdxWriteBuf::writeBytes(const QByteArray& bytes, int len) {
  if (!space_.data()) return PDX_ERR_ARG_IS_NULL;
  if (len < 0 || len > getLeftSize()) return PDX_ERR_SHORT_BUF_FOR_WRITE;
  if (len > bytes.size()) return PDX_ERR_VAR_ARRAY_CONFLICT;
  std::copy_n(bytes.begin(), len, space_.begin() + position_);
  position_ += len;
  return PDX_NO_ERROR;
}

void PdxReadBuf::setTotalSize(int length) {
  // The lower limit is the position, so that the size left can't become negative; the upper one is
  // the memory originally given, so that an earlier narrowing can be undone.
  length_ = std::clamp(length, position_, int(data_.size()));
}

ErrorType PdxReadBuf::skipForward(int step) {
  if (step < 0 || step > getLeftSize()) return PDX_ERR_SHORT_BUF_FOR_READ;
  position_ += step;
  return PDX_NO_ERROR;
}

template <class T>
ErrorType PdxReadBuf::Read(T& value, const int* pos) {
  constexpr int width = sizeof(T);
  const int at = pos ? *pos : position_;
  if (!data_.data()) return PDX_ERR_ARG_IS_NULL;
  if (at < 0 || at > length_ - width) return PDX_ERR_SHORT_BUF_FOR_READ;
  uint64_t bits = 0;
  // The cast to uint8_t comes first because a plain char may be signed, and a byte such as 0xC8
  // would otherwise set all the higher bits as well.
  for (int i = 0; i < width; ++i)
    bits |= uint64_t(uint8_t(data_[at + i])) << (8 * (IsNetEndian ? width - 1 - i : i));
  // The bits are narrowed to the width of T, as std::bit_cast demands equal sizes. The byte 0xFF
  // thus becomes -1 for int8_t and 255 for uint8_t.
  value = std::bit_cast<T>(decltype(BitsOf(value))(bits));
  if (!pos) position_ += width;
  return PDX_NO_ERROR;
}

ErrorType PdxReadBuf::Take(int count, const char*& from) {
  if (!data_.data()) return PDX_ERR_ARG_IS_NULL;
  // Negative counts stop here, which matters to the callers: the Qt functions they use would take
  // a negative length as "up to the first zero".
  if (count < 0 || count > getLeftSize()) return PDX_ERR_SHORT_BUF_FOR_READ;
  from = data_.data() + position_;
  position_ += count;
  return PDX_NO_ERROR;
}

ErrorType PdxReadBuf::readCString(QString& text, int count) {
  const char* from = nullptr;
  const ErrorType error = Take(count, from);
  if (!error) text = QString::fromUtf8(from, count);
  return error;
}

ErrorType PdxReadBuf::readBytes(QByteArray& bytes, int len) {
  const char* from = nullptr;
  const ErrorType error = Take(len, from);
  if (!error) bytes = QByteArray(from, len);
  return error;
}

// The only users of the templates are the operations that the header spells out.
#define OPERATION(Name, T)                                 \
  template ErrorType PdxWriteBuf::Write<T>(T, const int*); \
  template ErrorType PdxReadBuf::Read<T>(T&, const int*);
// One list feeds the header's operations and these instantiations, so a type added to PDX_SCALARS
// gets both. BitsOf must be able to handle it.
PDX_SCALARS(OPERATION)
#undef OPERATION
