#pragma once

#include <QByteArray>
#include <QString>

#include <cstdint>
#include <span>

// How every operation on game-server records ends. 0 is success; nothing here throws.
enum ErrorType : int32_t {
  PDX_NO_ERROR = 0,
  PDX_ERR_SHORT_BUF_FOR_WRITE = -1,
  PDX_ERR_SHORT_BUF_FOR_READ = -2,
  PDX_ERR_STR_LEN_TOO_BIG = -3,
  PDX_ERR_STR_LEN_TOO_SMALL = -4,
  PDX_ERR_STR_LEN_CONFLICT = -5,
  PDX_ERR_MINUS_REFER_VALUE = -6,
  PDX_ERR_REFER_SURPASS_COUNT = -7,
  PDX_ERR_ARG_IS_NULL = -8,
  PDX_ERR_CUTVER_TOO_SMALL = -9,
  PDX_ERR_CUTVER_CONFILICT = -10,
  PDX_ERR_PARSE_PDXIP_FAILED = -11,
  PDX_ERR_INVALID_PDXIP_VALUE = -12,
  PDX_ERR_INVALID_PDXTIME_VALUE = -13,
  PDX_ERR_INVALID_PDXDATE_VALUE = -14,
  PDX_ERR_INVALID_PDXDATETIME_VALUE = -15,
  PDX_ERR_FUNC_LOCALTIME_FAILED = -16,
  PDX_ERR_INVALID_HEX_STR_LEN = -17,
  PDX_ERR_INVALID_HEX_STR_FORMAT = -18,
  PDX_ERR_INVALID_BUFFER_PARAMETER = -19,
  PDX_ERR_NET_CUTVER_INVALID = -20,
  PDX_ERR_ACCESS_VILOATION_EXCEPTION = -21,
  PDX_ERR_ARGUMENT_NULL_EXCEPTION = -22,
  PDX_ERR_USE_HAVE_NOT_INIT_VARIABLE_ARRAY = -23,
  PDX_ERR_INVALID_FORMAT = -24,
  PDX_ERR_HAVE_NOT_SET_SIZEINFO = -25,
  PDX_ERR_VAR_STRING_LENGTH_CONFILICT = -26,
  PDX_ERR_VAR_ARRAY_CONFLICT = -27,
  PDX_ERR_BAD_TLV_MAGIC = -28,
  PDX_ERR_UNMATCHED_LENGTH = -29,
  PDX_ERR_UNION_SELECTE_FIELD_IS_NULL = -30,
  PDX_ERR_SUSPICIOUS_SELECTOR = -31,
  PDX_ERR_UNKNOWN_TYPE_ID = -32,
  PDX_ERR_LOST_REQUIRED_FIELD = -33,
  PDX_ERR_NULL_ARRAY = -34,
  PDX_ERR_METHOD_NOT_IMPLEMENTED = -35,
};

struct PdxError {
  static const char* getErrorString(int32_t code);
};

// The operations below exist once for each of these: writeInt8, writeUInt8, ... readDouble.
// clang-format off
#define PDX_SCALARS(OPERATION) \
  OPERATION(Int8, int8_t) \
  OPERATION(UInt8, uint8_t) \
  OPERATION(Int16, int16_t) \
  OPERATION(UInt16, uint16_t) \
  OPERATION(Int32, int32_t) \
  OPERATION(UInt32, uint32_t) \
  OPERATION(Int64, int64_t) \
  OPERATION(UInt64, uint64_t) \
  OPERATION(Float, float) \
  OPERATION(Double, double)
// clang-format on

// Writes into memory of the caller's, big-endian, and never beyond it. A write that fails leaves the
// position.
class PdxWriteBuf {
 public:
  PdxWriteBuf() = default;
  explicit PdxWriteBuf(std::span<char> space) : space_(space) {}

  int getUsedSize() const { return position_; }
  int getTotalSize() const { return int(space_.size()); }
  int getLeftSize() const { return getTotalSize() - position_; }
  std::span<const char> Written() const { return space_.first(size_t(position_)); }

  ErrorType reserve(int gap);  // room for something that is written later
#define OPERATION(Name, T)                  \
  ErrorType write##Name(T value) {          \
    return Write(value, nullptr);           \
  }                                         \
  ErrorType write##Name(T value, int pos) { \
    return Write(value, &pos);              \
  }  // there, without moving on
  PDX_SCALARS(OPERATION)
#undef OPERATION
  // Bare UTF-8 of at most maxCount bytes. The text ends at its first zero character, for the caller too.
  ErrorType writeCString(QString& text, int maxCount);
  ErrorType writeBytes(const QByteArray& bytes, int len);

 private:
  template <class T>
  ErrorType Write(T value, const int* pos);

  std::span<char> space_;
  int position_ = 0;
};

// Reads from memory of the caller's, and never beyond it. A read that fails leaves position and destination.
class PdxReadBuf {
 public:
  PdxReadBuf() = default;
  explicit PdxReadBuf(std::span<const char> data) : data_(data), length_(int(data.size())) {}
  explicit PdxReadBuf(const PdxWriteBuf& written) : PdxReadBuf(written.Written()) {}

  int getUsedSize() const { return position_; }
  int getTotalSize() const { return length_; }
  int getLeftSize() const { return length_ - position_; }
  void setTotalSize(int length);                 // narrows what can be read, or widens it again
  void disableEndian() { IsNetEndian = false; }  // from now on little-endian

  ErrorType skipForward(int step);
#define OPERATION(Name, T)                  \
  ErrorType read##Name(T& value) {          \
    return Read(value, nullptr);            \
  }                                         \
  ErrorType read##Name(T& value, int pos) { \
    return Read(value, &pos);               \
  }  // from there, without moving on
  PDX_SCALARS(OPERATION)
#undef OPERATION
  ErrorType readCString(QString& text, int count);  // zero bytes included
  ErrorType readBytes(QByteArray& bytes, int len);

 private:
  template <class T>
  ErrorType Read(T& value, const int* pos);
  ErrorType Take(int count, const char*& from);

  std::span<const char> data_;
  int length_ = 0, position_ = 0;
  bool IsNetEndian = true;
};
