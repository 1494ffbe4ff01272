#pragma once

#include <QByteArray>
#include <QString>
#include <QtEndian>

#include <concepts>
#include <map>
#include <type_traits>
#include <vector>

// The bytes in which the analytics library takes its data: values follow one another without tags, integers
// with their highest byte first, texts, bytes, lists and maps behind a 32-bit length. Any other type, such as
// a floating-point number, doesn't compile.
namespace RALK {

class TBufferWriter;
class TBufferReader;

template <class T>
concept WholeNumber = std::integral<T> && !std::same_as<T, bool>;

// A record: its values, in the order of its WriteTo.
class TBufferBase {
 public:
  virtual ~TBufferBase() = default;
  virtual void WriteTo(TBufferWriter& writer) const = 0;
  virtual void ReadFrom(TBufferReader& reader) = 0;
  virtual void BeforeEncode() {}
  virtual void BeforeDecode() {}

  bool Encode(TBufferWriter* writer);
  bool Decode(TBufferReader* reader);
};

class TBufferWriter {
 public:
  template <WholeNumber T>
  void Write(T value) {
    const T swapped = qToBigEndian(value);
    stream_.append(reinterpret_cast<const char*>(&swapped), sizeof swapped);
  }
  void Write(std::same_as<bool> auto value) { Write(quint8(value)); }
  template <class T>
  requires std::is_enum_v<T>
  void Write(T value) { Write(static_cast<qint32>(value)); }
  void Write(const QByteArray& bytes) { Write(qint32(bytes.size())), stream_.append(bytes); }
  void Write(const QString& text) { Write(text.toUtf8()); }
  void Write(const TBufferBase& record) { record.WriteTo(*this); }
  template <class T>
  void Write(const std::vector<T>& list) {
    Write(qint32(list.size()));
    for (const T& item : list) Write(item);
  }
  template <class K, class V>
  void Write(const std::map<K, V>& map) {
    Write(qint32(map.size()));
    for (const auto& [key, value] : map) Write(key), Write(value);
  }

  QByteArray GetBufferData() const { return stream_; }
  void Clear() { stream_.resize(0); }  // keeps the memory

 private:
  QByteArray stream_;
};

// A read at the end leaves its target as it is, so an older, shorter record can be read. A value that is cut
// off, or a count that the remaining bytes can't hold, fails.
class TBufferReader {
 public:
  explicit TBufferReader(QByteArray buffer = {}) : buffer_(std::move(buffer)) {}
  void Reset() { *this = TBufferReader(); }
  qsizetype Position() const { return position_; }
  bool Failed() const { return failed_; }

  template <WholeNumber T>
  void Read(T& value) {
    if (Left() == 0) return;
    if (const char* bytes = Take(sizeof value)) value = qFromBigEndian<T>(bytes);
  }
  void Read(bool& value);
  template <class T>
  requires std::is_enum_v<T>
  void Read(T& value) {
    auto number = static_cast<qint32>(value);
    Read(number);
    value = static_cast<T>(number);
  }
  void Read(QByteArray& bytes);
  void Read(QString& text);  // an empty one leaves the target as it is
  void Read(TBufferBase& record) { record.Decode(this); }
  template <class T>
  void Read(std::vector<T>& list) {
    ReadList(list);
  }
  template <class K, class V>
  void Read(std::map<K, V>& map) {
    ReadMap(map);
  }

  template <class T>
  void ReadList(std::vector<T>& list) {
    if (Left() == 0) return;
    list.clear();
    for (int count = ReadCount(); count > 0 && !failed_; --count) list.push_back(Next<T>());
  }
  template <class K, class V>
  void ReadMap(std::map<K, V>& map) {  // an empty one leaves the target as it is
    int count = ReadCount();
    if (count > 0) map.clear();
    for (; count > 0 && !failed_; --count) {
      K key = Next<K>();
      map[std::move(key)] = Next<V>();
    }
  }

 private:
  template <class T>
  T Next() {
    T value{};
    Read(value);
    return value;
  }
  qsizetype Left() const { return failed_ ? 0 : buffer_.size() - position_; }
  const char* Take(qsizetype size);
  int ReadCount();

  QByteArray buffer_;
  qsizetype position_ = 0;
  bool failed_ = false;
};

}  // namespace RALK
