/*
 * Catches the records that Log sends and checks their layout, the level rules and the masking of
 * secrets. The fixture's sink appends each record to one byte array, which the tests read at fixed
 * offsets and clear between cases.
 */
#include "foundation/log.h"

#include <gtest/gtest.h>

#include <cstring>

#include "foundation/secrets.h"

namespace {

class LogTest : public testing::Test {
 protected:
  void SetUp() override {
    // The sink captures the fixture, so TearDown() has to take it away before the fixture is gone.
    Log::SetSink([this](int length, const char* record) {
      EXPECT_EQ(length, 1288);
      records += QByteArray(record, length);
      return 0;
    });
  }
  void TearDown() override {
    Log::SetSink({});
    // Level and feedback are global and would carry over into the next test.
    Log::SetLevel(0);
    Log::SetAutoFeedBack(0);
  }
  int Number(int at) const {
    int number;
    std::memcpy(&number, records.constData() + at, sizeof number);
    return number;
  }
  // The text follows two numbers of four bytes each.
  QByteArray Text() const { return records.mid(8, 1024); }
  QByteArray records;
};

TEST_F(LogTest, ARecordHoldsCommandLevelTextAndModule) {
  // The brackets, the comma and the line break are filtered out, which leaves abc.
  Log::Info("(a,b\nc)");
  EXPECT_EQ(Number(0), 400);
  EXPECT_EQ(Number(4), 2);
  EXPECT_EQ(Text(), QByteArray("abc") + QByteArray(1021, '\0'));
  // The module starts at 8 + 1024 = 1032; five letters leave 251 of its 256 bytes zero.
  EXPECT_EQ(records.mid(1032), QByteArray("Vanta") + QByteArray(251, '\0'));

  records.clear();
  // Both are longer than their fields, which are then filled to the last byte.
  Log::NEXALog(1, QString(300, 'm'), QString(2000, 't'));
  EXPECT_EQ(Text(), QByteArray(1024, 't'));
  EXPECT_EQ(records.mid(1032), QByteArray(256, 'm'));
}

TEST_F(LogTest, LevelAndFeedbackDecideWhatPasses) {
  struct Case {
    int level, feedback, lines;  // of Debug, Info, Error and a debug line without module
  };
  // Level 2 drops the Debug line and keeps Info and Error; level 6 drops all three, unless
  // feedback is on. The line without a module never counts.
  for (const Case& c : {Case{0, 0, 3}, Case{2, 0, 2}, Case{6, 0, 0}, Case{6, 1, 3}}) {
    records.clear();
    Log::SetLevel(c.level);
    Log::SetAutoFeedBack(c.feedback);
    Log::Debug("a", MT::Login);
    Log::Info("b");
    Log::Error("c");
    Log::Debug("d");
    EXPECT_EQ(records.size(), c.lines * 1288) << c.level << " " << c.feedback;
  }
}

TEST_F(LogTest, NoSecretReachesALine) {
  const char* const secrets[] = {
      "GET http://h/cgi?uid=5&token=S3cr+/Et==&encode=1",
      "{\"result\":0,\"sign\":\"S3crEt\",\"uid\":5}",
      "{\"body\":\"{\\\"openkey\\\":\\\"S3cr\\\\\\\\\\\"Et\\\",\\\"uid\\\":5}\"}",
      "http://h/x?extra=%7B%22token%22%3A%22S3crEt%22%7D",
      "accessToken: S3crEt",
      "Authorization: Bearer S3crEt S3crEt",
      "szWebsKey=S3crEt",
      "http://h/vivoreriv/?uid=5&secretkey=S3crEt&zropenid0=S3crEt",
      "http://h/mobile/moneybook/uid/7,1700000000,S3crEt/p/1",
      "{\"session\" : \"S3crEt",  // cut off
      "{\"session\":12345S3crEt,\"uid\":5}",
      "LAUNCH openid=S3crEt,port=9",
  };
  for (const char* line : secrets) {
    const QString masked = MaskSecrets(line);
    // Both ends are looked for, since some of the secrets have signs or escapes in the middle,
    // where masking could stop too early.
    EXPECT_FALSE(masked.contains("S3cr") || masked.contains("Et")) << qPrintable(masked);
    records.clear();
    Log::Info(line);
    EXPECT_FALSE(records.contains("S3cr")) << records.mid(8, 100).constData();
    records.clear();
    Log::RLog(MT::Login, line);
    EXPECT_FALSE(records.contains("S3cr"));
  }
  records.clear();
  // The closing quote lies beyond the part that is masked, so the secret has to be recognised
  // without it.
  Log::Info("{\"sign\":\"S3crEt" + QString(20'000'000, 'x') + "\"}");  // longer than what is looked at
  EXPECT_TRUE(records.contains("sign") && !records.contains("S3cr"));
  // Names that merely resemble those of secrets must leave the line untouched.
  for (const char* harmless :
       {"{\"signature\":\"hello\",\"design\":\"x\"}", "session_id=7", "uid=5&encode=1"})
    EXPECT_EQ(MaskSecrets(harmless), harmless);
  EXPECT_EQ(MaskSecrets("{\"sign\":\"a\",\"uid\":5}"), "{\"sign\":\"***\",\"uid\":5}");
}

}  // namespace
