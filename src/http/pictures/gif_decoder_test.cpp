/*
 * Checks the GIF decoder against files that the test builds itself, and the format detection and
 * GifReader beside it. Gif computes its pixels by a formula, and the placement test applies the
 * same formula to the decoded screen. The other decoder tests feed codes that grow in width, a
 * file cut short and thousands of randomly altered ones.
 */
#include "http/pictures/gif_decoder.h"

#include <gtest/gtest.h>

#include <random>

#include "http/legacy/image_type.h"

namespace {

// A picture as a GIF: codes are written at full width and the table is cleared before it would grow, so any
// reader must give the indexes back.
struct Gif {
  // The image covers columns 1 to 4 and rows 1 to 8 of the screen, which leaves columns 0 and 5
  // and row 0 free.
  int width = 4, height = 8, screenWidth = 6, screenHeight = 9, left = 1, top = 1;
  bool interlaced = false, local = false;
  int transparent = -1;

  // Row 0 reads 0 1 2 3 and row 1 reads 3 0 1 2, so neighbouring rows differ.
  static int Index(int x, int row) { return (x + 3 * row) % 4; }
  static QRgb Colour(int index) { return qRgb(10 + index, 20 * index, 200 - index); }

  QByteArray Write() const {
    QByteArray out = "GIF89a";
    const auto number = [&out](int value) { out += char(value & 255), out += char(value >> 8); };
    const auto table = [&out] {
      for (int i = 0; i < 4; ++i)
        for (int part : {qRed(Colour(i)), qGreen(Colour(i)), qBlue(Colour(i))}) out += char(part);
    };
    number(screenWidth), number(screenHeight);
    // The low bits of 0x81 give the table size, 2 << 1 = 4 colours. The explicit length keeps the
    // zero bytes, at which a plain literal would end.
    out += local ? QByteArray("\0\0\0", 3) : QByteArray("\x81\0\0", 3);
    if (!local) table();
    out += QByteArray("\x21\xFE\x02hi\0", 6);  // a comment
    if (transparent >= 0) out += QByteArray("\x21\xF9\x04\x01\0\0", 6) + char(transparent) + '\0';
    out += ',';
    number(left), number(top), number(width), number(height);
    out += char((local ? 0x81 : 0) | (interlaced ? 0x40 : 0));
    if (local) table();

    std::vector<int> rows;
    // Eight interlaced rows are stored in the order 0, 4, 2, 6, 1, 3, 5, 7.
    for (auto [start, step] : std::initializer_list<std::pair<int, int>>{{0, 8}, {4, 8}, {2, 4}, {1, 2}})
      for (int row = start; interlaced && row < height; row += step) rows.push_back(row);
    for (int row = 0; !interlaced && row < height; ++row) rows.push_back(row);
    QByteArray packed;
    quint32 bits = 0;
    int count = 0, written = 0;
    const auto code = [&](int value) {
      bits |= quint32(value) << count;
      for (count += 3; count >= 8; count -= 8, bits >>= 8) packed += char(bits & 255);
    };
    for (int row : rows)
      for (int x = 0; x < width; ++x) {
        // A clear code goes before every second pixel. A third index in a row would fill table
        // entry 7, and the reader would then expect codes of 4 bits.
        if (written++ % 2 == 0) code(4);
        code(Index(x, row));
      }
    code(5);
    // The default image takes 32 indexes, 16 clears and the end code: 49 codes or 147 bits, so 18
    // full bytes and one for the last 3 bits.
    if (count > 0) packed += char(bits);
    out += char(2);
    for (qsizetype at = 0; at < packed.size(); at += 20)
      out += char(packed.mid(at, 20).size()) + packed.mid(at, 20);
    return out + QByteArray("\0;", 2);
  }
};

TEST(GifDecoder, PlacesTheImageOnItsScreen) {
  // The last case has a screen smaller than the image, so what lies outside must be cut off.
  for (const Gif& gif : {Gif{}, Gif{.interlaced = true}, Gif{.local = true, .transparent = 2},
                         Gif{.screenWidth = 3, .screenHeight = 4}}) {
    const QImage picture = GIFDecoder::Decode(gif.Write());
    ASSERT_EQ(picture.size(), QSize(gif.screenWidth, gif.screenHeight));
    for (int y = 0; y < gif.screenHeight; ++y)
      for (int x = 0; x < gif.screenWidth; ++x) {
        const int column = x - gif.left, row = y - gif.top;
        const bool inside = column >= 0 && column < gif.width && row >= 0 && row < gif.height;
        const int index = inside ? Gif::Index(column, row) : -1;
        EXPECT_EQ(picture.pixel(x, y), index < 0 || index == gif.transparent ? 0 : Gif::Colour(index))
            << x << ' ' << y;
      }
  }
}

TEST(GifDecoder, ReadsGrowingCodes) {
  // "aaaa…" of one colour, compressed the usual way: each code is the next longer run, one not yet in the
  // table.
  QByteArray gif("GIF87a\x0a\0\x01\0\x80\0\0\1\2\3\4\5\6,\0\0\0\0\x0a\0\x01\0\0\x02", 30);
  // clear(4) 1 6 7 8 end(5), with codes of 3, 3, 3, 3, 4, 4 bits: runs of 1, 2, 3 and 4 pixels
  quint32 bits = 0;
  int at = 0;
  for (auto [value, size] :
       std::initializer_list<std::pair<int, int>>{{4, 3}, {1, 3}, {6, 3}, {7, 3}, {8, 4}, {5, 4}})
    bits |= quint32(value) << at, at += size;
  // The six codes take 20 bits, which fit into one sub-block of three bytes.
  gif += char(3);
  for (int i = 0; i < 3; ++i) gif += char(bits >> (8 * i));
  gif += QByteArray("\0;", 2);
  const QImage picture = GIFDecoder::Decode(gif);
  ASSERT_EQ(picture.size(), QSize(10, 1));
  for (int x = 0; x < 10; ++x) EXPECT_EQ(picture.pixel(x, 0), qRgb(4, 5, 6)) << x;
}

TEST(GifDecoder, SurvivesWhatItIsGiven) {
  const QByteArray good = Gif{.transparent = 1}.Write();
  // The cut takes the two closing bytes and ten of the 19 data bytes. The nine that stay hold 24
  // codes, 8 of them clears, so 16 pixels or four rows.
  const QImage cut = GIFDecoder::Decode(good.left(good.size() - 12));
  ASSERT_FALSE(cut.isNull());
  EXPECT_EQ(cut.pixel(4, 8), Gif::Colour(0));  // what is missing takes colour 0
  EXPECT_TRUE(GIFDecoder::Decode({}).isNull());
  EXPECT_TRUE(GIFDecoder::Decode("GIF89a").isNull());
  EXPECT_TRUE(GIFDecoder::Decode("<html>").isNull());

  // The fixed seed gives the same bytes in each run, so a failure can be repeated.
  std::mt19937 random(7);
  for (int round = 0; round < 5000; ++round) {
    QByteArray bytes = good.left(8 + int(random() % (good.size() - 7)));
    // One to six bytes change. The positions start at 10 or wrap round to the first three, so the
    // screen size at 6 to 9 stays as it was.
    for (int n = int(random() % 6); n >= 0; --n)
      bytes[int(10 + random() % (bytes.size() - 7)) % bytes.size()] = char(random());
    // The result doesn't matter here; the decoder just has to come back from whatever it reads.
    GIFDecoder::Decode(bytes);
  }
}

TEST(ImageType, ByFirstBytes) {
  using ImageHelper::ImageType;
  // The first two cases mark the limit: seven bytes are too few, eight are enough.
  const std::pair<QByteArray, ImageType> cases[] = {
      {"GIF89a.", ImageType::Null},          {"GIF89a..", ImageType::Gif},
      {"GIF88a..", ImageType::Null},         {"BM......", ImageType::Bmp},
      {"\xff\xd8......", ImageType::Jpg},    {"\xff\xd9......", ImageType::Null},
      {"\x89PNG\r\n\x1a\n", ImageType::Png}, {"", ImageType::Null}};
  for (const auto& [bytes, type] : cases) EXPECT_EQ(ImageHelper::ImageTypeHelper::GetImageType(bytes), type);
  ImageHelper::GifReader reader;
  EXPECT_TRUE(reader.Open(Gif{}.Write()));
  EXPECT_FALSE(reader.Open(QByteArray("GIF89a..")));
  EXPECT_FALSE(reader.Open(QString("no/such/file")));
  // The two failed reads must have left the first picture in place.
  EXPECT_EQ(reader.texture().width(), 6);
}

}  // namespace
