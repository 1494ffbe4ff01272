#include "http/pictures/gif_decoder.h"

#include <array>
#include <functional>

namespace {

constexpr qint64 kMaxPixels = 8 * 1024 * 1024;
constexpr int kTableSize = 4096;  // codes have 12 bits at most

class Bytes {
 public:
  explicit Bytes(const QByteArray& data) : data_(data) {}
  int Next() { return at_ < data_.size() ? static_cast<quint8>(data_[at_++]) : -1; }  // -1: past the end
  int NextShort() {
    const int low = Next(), high = Next();
    return high < 0 ? -1 : low | high << 8;
  }
  void Skip(int count) { at_ = std::min<qint64>(at_ + count, data_.size()); }
  void SkipBlocks() {
    for (int size = Next(); size > 0; size = Next()) Skip(size);
  }

 private:
  const QByteArray& data_;
  qint64 at_ = 0;
};

// 0 marks a transparent entry, and the entries that a short table doesn't have.
using ColourTable = std::array<QRgb, 256>;

bool ReadTable(Bytes* in, int size, ColourTable* table) {
  table->fill(0);
  for (int i = 0; i < size; ++i) {
    const int red = in->Next(), green = in->Next(), blue = in->Next();
    if (blue < 0) return false;
    (*table)[i] = qRgb(red, green, blue);
  }
  return true;
}

// The codes of the image data: bits from the lowest up, across sub-blocks.
class Codes {
 public:
  explicit Codes(Bytes* in) : in_(in) {}
  int Next(int size) {  // -1: no more data
    while (bits_ < size) {
      if (left_ == 0) left_ = std::max(0, in_->Next());
      const int byte = left_ > 0 ? in_->Next() : -1;
      if (byte < 0) {
        left_ = -1;
        return -1;
      }
      --left_;
      store_ |= static_cast<quint32>(byte) << bits_;
      bits_ += 8;
    }
    const int code = store_ & ((1u << size) - 1);
    store_ >>= size;
    bits_ -= size;
    return code;
  }
  void SkipRest() {
    if (left_ < 0) return;  // the terminator, or the end of the file, has been read
    in_->Skip(left_);
    in_->SkipBlocks();
  }

 private:
  Bytes* in_;
  int left_ = 0, bits_ = 0;
  quint32 store_ = 0;
};

// Hands out colour indexes one by one; stops at the end code, at a code that can't be, and at the end of the
// data.
void Unpack(Bytes* in, const std::function<bool(quint8)>& put) {
  Codes codes(in);
  const int dataSize = in->Next();
  if (dataSize < 1 || dataSize > 8) {
    codes.SkipRest();
    return;
  }
  const int clear = 1 << dataSize, end = clear + 1;
  std::array<quint16, kTableSize> prefix{};
  std::array<quint8, kTableSize> suffix{}, stack{};
  for (int i = 0; i < clear; ++i) suffix[i] = static_cast<quint8>(i);
  int size = dataSize + 1, available = clear + 2, last = -1;
  quint8 first = 0;
  bool more = true;
  while (more) {
    int code = codes.Next(size);
    if (code < 0 || code == end || code > available || (last < 0 && code > end)) break;
    if (code == clear) {
      size = dataSize + 1;
      available = clear + 2;
      last = -1;
      continue;
    }
    const int current = code;
    int top = 0;
    if (code == available) {  // a string that ends with its own first colour
      stack[top++] = first;
      code = last;
    }
    for (; code > end; code = prefix[code]) stack[top++] = suffix[code];
    first = suffix[code];
    more = put(first);
    while (more && top > 0) more = put(stack[--top]);
    if (last >= 0 && available < kTableSize) {
      prefix[available] = static_cast<quint16>(last);
      suffix[available] = first;
      ++available;
      if (available == 1 << size && available < kTableSize) ++size;
    }
    last = current;
  }
  codes.SkipRest();
}

// The screen line of every image row: in order, or in the four passes of an interlaced image.
std::vector<int> RowOrder(int height, bool interlaced) {
  std::vector<int> rows;
  rows.reserve(height);
  const std::array<std::pair<int, int>, 4> passes{{{0, 8}, {4, 8}, {2, 4}, {1, 2}}};
  if (!interlaced) {
    for (int row = 0; row < height; ++row) rows.push_back(row);
    return rows;
  }
  for (const auto& [start, step] : passes)
    for (int row = start; row < height; row += step) rows.push_back(row);
  return rows;
}

QImage ReadImage(Bytes* in, int screenWidth, int screenHeight, const ColourTable* global, int transparent) {
  const int left = in->NextShort(), top = in->NextShort(), width = in->NextShort(), height = in->NextShort();
  const int packed = in->Next();
  if (packed < 0 || qint64(width) * height > kMaxPixels) return {};
  ColourTable colours{};
  if (packed & 0x80) {
    if (!ReadTable(in, 2 << (packed & 7), &colours)) return {};
  } else if (global) {
    colours = *global;
  } else {
    return {};
  }
  if (transparent >= 0) colours[transparent] = 0;

  QImage picture(screenWidth, screenHeight, QImage::Format_ARGB32);
  if (picture.isNull()) return {};
  picture.fill(Qt::transparent);
  const std::vector<int> rows = RowOrder(height, packed & 0x40);
  int column = 0;
  size_t row = 0;
  const auto put = [&](quint8 index) {
    if (row >= rows.size() || width == 0) return false;
    const int x = left + column, y = top + rows[row];
    if (x < screenWidth && y < screenHeight) reinterpret_cast<QRgb*>(picture.scanLine(y))[x] = colours[index];
    if (++column == width) {
      column = 0;
      ++row;
    }
    return row < rows.size();
  };
  Unpack(in, put);
  while (put(0)) {
  }
  return picture;
}

}  // namespace

QImage GIFDecoder::Decode(const QByteArray& data) {
  if (!data.startsWith("GIF")) return {};
  Bytes in(data);
  in.Skip(6);
  const int width = in.NextShort(), height = in.NextShort(), packed = in.Next();
  in.Skip(2);  // background index and pixel aspect: the picture's background is transparent
  if (packed < 0 || width <= 0 || height <= 0 || qint64(width) * height > kMaxPixels) return {};
  ColourTable global;
  const bool hasGlobal = packed & 0x80;
  if (hasGlobal && !ReadTable(&in, 2 << (packed & 7), &global)) return {};

  int transparent = -1;
  for (;;) {
    switch (in.Next()) {
      case 0x2C:
        return ReadImage(&in, width, height, hasGlobal ? &global : nullptr, transparent);
      case 0x21:
        if (in.Next() == 0xF9) {  // graphic control
          in.Next();
          const bool used = in.Next() & 1;
          in.NextShort();
          const int index = in.Next();
          transparent = used ? index : -1;
        }
        in.SkipBlocks();
        break;
      case 0x00:
        break;
      default:
        return {};  // the trailer, the end of the data, or no GIF after all
    }
  }
}
