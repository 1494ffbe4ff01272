/*
 * Checks how JSON of uneven quality is read as numbers, strings, containers and bytes. A table of
 * odd inputs goes through the scalar getters twice, once under the locale in force and once under
 * a German one, and both runs must meet the same expectations. The other tests cover a list
 * changed through its getter, Base64 text, and bytes written as an object with index keys.
 */
#include "http/core/json_getters.h"

#include <gtest/gtest.h>

#include <QLocale>

#include <clocale>

namespace {

void CheckScalars() {
  // An integer getter gives 0 for a number that isn't whole or doesn't fit, and neither truncates
  // nor wraps: 5.5 is 0 as an int, and 4294967295 survives in asLong and asUint but is 0 in asInt
  // and asByte.
  struct Case {
    const char* text;
    int asInt;
    qint64 asLong;
    quint32 asUint;
    int asByte;
    float asFloat;
    const char* asString;
  } cases[] = {
      {R"({"v":5})", 5, 5, 5, 5, 5, "5"},
      {R"({"v":" 5 "})", 5, 5, 5, 5, 5, " 5 "},
      {R"({"v":5.0})", 5, 5, 5, 5, 5, "5"},
      {R"({"v":5.5})", 0, 0, 0, 0, 5.5, "5.5"},
      {R"({"v":"7.5"})", 0, 0, 0, 0, 7.5, "7.5"},
      {R"({"v":1e3})", 0, 0, 0, 0, 0, "0"},
      {R"({"v":-1})", -1, -1, 0, 0, -1, "-1"},
      {R"({"v":4294967295})", 0, 4294967295, 4294967295u, 0, 4294967296.f, "4294967295"},
      {R"({"v":9007199254740993})", 0, 9007199254740993, 0, 0, 9007199254740992.f, "9007199254740993"},
      {R"({"v":true})", 0, 0, 0, 0, 0, "True"},
      {R"({"v":null})", 0, 0, 0, 0, 0, ""},
      {R"({"v":1,"v":2})", 2, 2, 2, 2, 2, "2"},
      {"{}", 0, 0, 0, 0, 0, ""},
      {"[1]", 0, 0, 0, 0, 0, ""},
      {"<html>", 0, 0, 0, 0, 0, ""},
  };
  using G = JsonGetters;
  for (const Case& c : cases) {
    SCOPED_TRACE(c.text);
    const Json map = G::ReadObject(QByteArray(c.text));
    EXPECT_EQ(G::GetJsonInt(map, "v"), c.asInt);
    EXPECT_EQ(G::GetJsonLong(map, "v"), c.asLong);
    EXPECT_EQ(G::GetJsonUint(map, "v"), c.asUint);
    EXPECT_EQ(G::GetJsonByte(map, "v"), c.asByte);
    EXPECT_EQ(G::GetJsonFloat(map, "v"), c.asFloat);
    EXPECT_EQ(G::GetJsonString(map, "v"), c.asString);
  }
}

TEST(JsonGetters, OddValuesGiveDefaults) {
  CheckScalars();
}

TEST(JsonGetters, TheDevicesNumberFormatDoesNotMatter) {
  const QLocale old;
  // The result points to storage that the next setlocale() may overwrite, hence the copy.
  const std::string oldC = setlocale(LC_NUMERIC, nullptr);
  QLocale::setDefault(QLocale(QLocale::German));
  setlocale(LC_NUMERIC, "de_DE.UTF-8");
  CheckScalars();
  QLocale::setDefault(old);
  setlocale(LC_NUMERIC, oldC.c_str());
}

TEST(JsonGetters, ContainersAreShared) {
  Json map = JsonGetters::ReadObject(QByteArray(R"({"list":[1,2],"map":{"a":1}})"));
  // The getter hands out the list that the map holds, so the size seen through the map goes from 2
  // to 3.
  JsonGetters::GetJsonList(map, "list").Append(3);
  EXPECT_EQ(map["list"].Size(), 3);
  EXPECT_TRUE(JsonGetters::GetJsonList(map, "map").IsList());
  EXPECT_TRUE(JsonGetters::GetJsonDictionary(map, "list").IsMap());
  EXPECT_EQ(JsonGetters::GetJsonDictionary(map, "map").Size(), 1);
  EXPECT_EQ(JsonGetters::GetJsonList(Json(), "x").Size(), 0);
}

TEST(JsonGetters, Bytes) {
  const Json map = Json::MakeMap({{"good", "5byg\n5LiJ"}, {"bad", "5b*g"}, {"number", 12}});
  EXPECT_EQ(JsonGetters::GetJsonBase64String(map, "good"), QString("张三"));
  EXPECT_EQ(JsonGetters::GetJsonBase64String(map, "none"), QString(""));
  // Broken Base64 and a number give no value, while a missing key gives an empty string.
  EXPECT_FALSE(JsonGetters::GetJsonBase64String(map, "bad"));
  EXPECT_FALSE(JsonGetters::GetJsonBase64String(map, "number"));

  const QString text = JsonGetters::GetObjectByBytes(QByteArray("\x01\xff", 2));
  EXPECT_EQ(text, R"({"0":"1","1":"255"})");
  // The result is padded with zeros to 30 bytes, here 2 + 28.
  EXPECT_EQ(JsonGetters::GetJsonBytes(text, 2), QByteArray("\x01\xff", 2) + QByteArray(28, '\0'));
  EXPECT_EQ(JsonGetters::GetJsonBytes("", 5), QByteArray(30, '\0'));
  for (const auto& [odd, count] :
       std::initializer_list<std::pair<QString, int>>{{text, 3}, {text, 31}, {R"({"0":256})", 1}, {"[1]", 1}})
    EXPECT_FALSE(JsonGetters::GetJsonBytes(odd, count)) << odd.toStdString();
}

}  // namespace
