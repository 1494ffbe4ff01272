/*
 * Pins down the byte format of the analytics buffers and follows an upload from refusal to the
 * single notice its observer gets, ticking the frame loop to run the polling.
 */
#include <gtest/gtest.h>

#include "engine/frame_loop.h"
#include "telemetry/legacy/ledra.h"
#include "telemetry/legacy/ledra_stand_in.h"

namespace {

using namespace RALK;

template <class T>
QByteArray Hex(const T& value) {
  TBufferWriter writer;
  writer.Write(value);
  return writer.GetBufferData().toHex();
}

const std::map<QString, QString> kOnePair = {{"k", "v"}};

TEST(AnalyticsBuffer, BytesOfEachKind) {
  EXPECT_EQ(Hex(qint16(-2)), "fffe");
  EXPECT_EQ(Hex(true), "01");
  EXPECT_EQ(Hex(QString("abc")), "00000003616263");
  EXPECT_EQ(Hex(CustomInfo(kOnePair)), "00000001000000016b0000000176");
  UserInfo user, read;
  user.NickName = "月", user.AccountType = 1, user.Gender = UserGender::Female, user.Age = 30, user.Level = 5;
  // In order: an empty UserID, three UTF-8 bytes of NickName after their length, an empty Region,
  // then four bytes each for 1, 2, 30 and 5.
  EXPECT_EQ(Hex(user), "0000000000000003e69c880000000000000001000000020000001e00000005");
  TBufferReader reader(QByteArray::fromHex(Hex(user)));
  EXPECT_TRUE(read.Decode(&reader));
  EXPECT_EQ(Hex(read), Hex(user));
}

TEST(AnalyticsBuffer, CutAndAbsurdBytesFail) {
  // No bytes at all, a count of 0 and one of ffffffff pass as no pairs; half a count, or a huge
  // count with one byte behind it, fails.
  const std::pair<const char*, bool> cases[] = {
      {"", true}, {"00000000", true}, {"ffffffff", true}, {"0000", false}, {"7fffffff00", false}};
  for (const auto& [hex, isGood] : cases) {
    CustomInfo info(kOnePair);
    TBufferReader reader(QByteArray::fromHex(hex));
    EXPECT_EQ(info.Decode(&reader), isGood) << hex;
    EXPECT_EQ(info.KVInfo.size(), 1u) << hex;
  }
}

TEST(Analytics, AnUploadIsToldOnceAndThePollingEnds) {
  struct Observer : ILedraObserver {
    void OnFileNotify(int, const QString&, const QString&, int result) override { results.push_back(result); }
    std::vector<int> results;
  };
  const auto observer = std::make_shared<Observer>();
  Ledra& ledra = Ledra::Instance();
  // Source 0 is turned away before the observer is registered, so it hears nothing of this call.
  EXPECT_EQ(ledra.UploadBinaryByZOBS(0, "e", "f", "bytes", observer), -1);
  EXPECT_EQ(ledra.UploadBinaryByZOBS(1, "e", "f", "bytes", observer), -1);  // refused: not started
  ASSERT_TRUE(ledra.Initialize("app", "", true));
  EXPECT_EQ(ledra.UploadBinaryByZOBS(1, "e", "f", "bytes", observer), 0);
  FrameLoop::Inst().TickSeconds(2);
  // The poll has already told the observer and removed the entry, so a second notice finds nobody.
  EXPECT_EQ(LedraOberverManager::Inst().NotifyUploadResult(1, "e", "f", 0), -1);
  EXPECT_EQ(observer->results, (std::vector<int>{LedraStandIn::kNotStarted, 0}));
  FrameLoop::Inst().TickSeconds(61);
  EXPECT_FALSE(LedraOberverManager::Inst().IsRunning());

  CustomInfo empty;
  // No data is refused, while an empty map still encodes its count and is sent.
  EXPECT_EQ(ledra.RealTimeReportEvent(1, "e", nullptr, false), -1);
  EXPECT_EQ(ledra.RealTimeReportEvent(1, "e", &empty, false), 0);
  EXPECT_EQ(LedraStandIn::Inst().records.back().data.toHex(), "00000000");
  Services::DropAll();
}

}  // namespace
