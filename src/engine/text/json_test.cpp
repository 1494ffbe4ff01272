/*
 * Feeds small JSON texts and values through parsing, conversion, editing and writing, and compares
 * the results with exact expected forms. The number table drives one value through parse, the
 * three conversions and back to text; the other tests cover member order, sharing between copies,
 * escaping and refusal.
 */
#include "engine/text/json.h"

#include <gtest/gtest.h>

#include <limits>

TEST(Json, FormsOfNumbers) {
  struct Case {
    const char* written;
    int asInt;
    qint64 asLong;
    const char* text;
  };
  // "1e3" has no "." and so counts as an integer that can't be read, giving 0, while "1.0e3" is a
  // double and gives 1000.
  const Case cases[] = {
      {"5", 5, 5, "5"},
      {"5.0", 5, 5, "5"},
      {"5.5", 0, 0, "5.5"},
      {"\"5\"", 5, 5, "5"},
      {"\" +5 \"", 5, 5, " +5 "},
      {"\"5,000\"", 0, 0, "5,000"},
      {"\"\"", 0, 0, ""},
      {"null", 0, 0, ""},
      {"true", 0, 0, "True"},
      {"[1]", 0, 0, ""},
      {"1e3", 0, 0, "0"},
      {"1.0e3", 1000, 1000, "1000"},
      {"1.0e21", 0, 0, "1E+21"},
      {"-2147483648", std::numeric_limits<int>::min(), -2147483648LL, "-2147483648"},
      {"2147483648", 0, 2147483648LL, "2147483648"},
      {"9223372036854775807", 0, std::numeric_limits<qint64>::max(), "9223372036854775807"},
      {"-9223372036854775808", 0, std::numeric_limits<qint64>::min(), "-9223372036854775808"},
      {"9223372036854775808", 0, 0, "0"},
      {"123456789012345678901234567890", 0, 0, "0"},
  };
  for (const Case& c : cases) {
    Json map;
    ASSERT_TRUE(Json::Parse(QByteArray("{\"v\":") + c.written + "}", &map)) << c.written;
    EXPECT_EQ(map["v"].ToInt(), c.asInt) << c.written;
    EXPECT_EQ(map["v"].ToLong(), c.asLong) << c.written;
    EXPECT_EQ(map["v"].ToText(), c.text) << c.written;
    EXPECT_EQ(map.Write(), QByteArray("{\"v\":") + c.written + "}") << "the written form is kept";
  }
  // -1 lies below the range of quint32 and 256 is one past the 255 of quint8, so both give the
  // fallback 0.
  EXPECT_EQ(Json(-1).ToInteger<quint32>(), 0u);
  EXPECT_EQ(Json(4294967295LL).ToInteger<quint32>(), 4294967295u);
  EXPECT_EQ(Json(256).ToInteger<quint8>(), 0);
  EXPECT_EQ(Json(0.1f).Write(), "0.1");
}

TEST(Json, MembersKeepOrderAndADuplicateReplacesInPlace) {
  QByteArray text = "{\"z\":1,\"a\":2,\"z\":3";
  // With z and a this makes 32 members. Removing "a" moves every later one forward, so finding k29
  // afterwards shows that lookups follow the new positions.
  for (int i = 0; i < 30; ++i)
    text += ",\"k" + QByteArray::number(i) + "\":" + QByteArray::number(i);  // indexed
  Json map = Json::Parse(text + "}");
  EXPECT_EQ(map.GetMembers()[0].first, "z");
  EXPECT_EQ(map["z"].ToInt(), 3);
  EXPECT_TRUE(map.Remove("a"));
  EXPECT_EQ(map["k29"].ToInt(), 29);
  EXPECT_EQ(map.Size(), 31);
}

TEST(Json, ContainersAreSharedUntilCloned) {
  const Json map = Json::Parse("{\"list\":[1,2]}");
  const Json apart = map.Clone();
  // The subscript gives a Json by value, yet its list is shared with the map, so appending to the
  // temporary changes the map, even a const one.
  map["list"].Append(3);
  EXPECT_EQ(map.Write(), "{\"list\":[1,2,3]}");
  EXPECT_EQ(apart.Write(), "{\"list\":[1,2]}");
}

TEST(Json, TextsSurviveWriting) {
  const QString text = QString::fromUtf8("a\"\\/\n\x01 棋😀") + QChar(0x7f);
  Json read;
  for (const bool ascii : {false, true}) {
    const QByteArray written = Json(text).Write(ascii);
    ASSERT_TRUE(Json::Parse(written, &read));
    EXPECT_EQ(read.ToText(), text);
    // Without ascii the Chinese character and the emoji stay as UTF-8 bytes outside 32..126, so
    // plain must be false.
    const bool plain = std::all_of(written.begin(), written.end(), [](char c) { return c >= 32 && c < 127; });
    EXPECT_EQ(plain, ascii);
  }
}

TEST(Json, RefusesWhatIsNoJson) {
  // Closed by as many brackets, this is well-formed JSON, so just the depth limit can refuse it.
  const QByteArray deep = QByteArray(100000, '[');
  for (const QByteArray& text :
       {QByteArray(), QByteArray("{"), QByteArray("{\"a\":1}x"), QByteArray("{'a':1}"),
        QByteArray("\"\xff\""), deep, deep + QByteArray(100000, ']')}) {
    // Starts as a number, so that finding null afterwards proves that Parse reset it.
    Json value = 5;
    EXPECT_FALSE(Json::Parse(text, &value)) << text.left(20).constData();
    EXPECT_TRUE(value.IsNull());
  }
}
