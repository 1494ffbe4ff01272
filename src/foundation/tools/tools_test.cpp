/*
 * Tests the tools together with the endpoints, language and timer classes around them. The fixture
 * gives each test its own temporary data folder and afterwards undoes the overrides of the
 * process-wide clock, resources and endpoints. Tests that depend on time set the clock or the zone
 * themselves, so the machine's own settings don't decide the result. The encryption test makes a
 * fresh key pair and needs no stored key.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include <openssl/evp.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

#include "engine/clock.h"
#include "engine/storage/files.h"
#include "engine/storage/persisted_keys.h"
#include "engine/storage/resources.h"
#include "foundation/endpoints.h"
#include "foundation/first_launch.h"
#include "foundation/language/language_manager.h"
#include "foundation/legacy/language_text.h"
#include "foundation/msgs.h"
#include "foundation/timers.h"
#include "foundation/tools/common_tool.h"
#include "foundation/tools/file_manager.h"
#include "foundation/tools/rsa.h"
#include "foundation/tools/utility_tools.h"
#include "game/messages/game.pb.h"
#include "platform/device.h"

namespace {

class ToolsTest : public testing::Test {
 protected:
  // The folder is switched before the reload, so that keys of an earlier test's folder aren't
  // taken up again.
  void SetUp() override {
    SetDataFolder(folder.path());
    PersistedKeys::Reload();
  }
  // These are shared by the whole process; an empty function, zone or path takes the override
  // away. Without this a fixed time or language would leak into the next test.
  void TearDown() override {
    Clock::Inst().SetNow({});
    Clock::Inst().SetZone({});
    Resources::SetOverride({});
    Endpoints::Reset();
    Services::DropAll();
  }
  // The clock wants a function that gives milliseconds. The seconds are captured by value because
  // the function outlives this call.
  void SetNow(qint64 seconds) {
    Clock::Inst().SetNow([seconds] { return seconds * 1000; });
  }
  // Deleted with its content when the fixture is destroyed, which is after TearDown.
  QTemporaryDir folder;
};

TEST_F(ToolsTest, RoomKeys) {
  EXPECT_EQ(CommonTool::GetRoomKeyString(CommonTool::GetRoomKey(31000, 5, 1234, 1700000000)),
            "_31000_5_1234_1700000000");
  EXPECT_EQ(CommonTool::GetRoomKeyString(proto::game::RoomKey()), "_0_0_0_0");
}

TEST_F(ToolsTest, UnixTimeFollowsTheZonesOffsetOfThatDay) {
  Clock::Inst().SetZone(QTimeZone("Europe/Berlin"));
  // The first two stamps are midnight UTC on a first of January and a first of July, when Berlin
  // is one and two hours ahead. A fixed offset would fail one of them.
  for (const qint64 stamp : {1704067200LL, 1719792000LL, 0LL})  // winter, summer
    EXPECT_EQ(CommonTool::DataTimeToUnix(CommonTool::UnixToDataTime(stamp)), stamp);
  EXPECT_EQ(CommonTool::UnixToDataTime(1719792000).time(), QTime(2, 0));
}

TEST_F(ToolsTest, DatesAtUtcPlus8InAnyZone) {
  Clock::Inst().SetZone(QTimeZone("America/New_York"));
  EXPECT_EQ(ToolTimeHelper::GetYMDDate(0, "-"), "1970-01-01");
  EXPECT_EQ(ToolTimeHelper::GetYMDHMTime(0), "1970/01/01 08:00");
  // 57600 s is 16:00 UTC and so midnight at UTC+8; one second earlier belongs to the day before.
  EXPECT_FALSE(ToolTimeHelper::IsSameDay(57599, 57600));
  SetNow(57600);  // midnight in China, still the day before in New York
  EXPECT_EQ(UtilityTools::GetDetailTime(57660), "今天00:01");
  EXPECT_EQ(UtilityTools::GetDetailTime(57599), "1970/01/01 ");
  // Nine o'clock read at UTC+8 is 01:00 UTC, hence 3600, although the zone is set to New York.
  EXPECT_EQ(UtilityTools::GetCreatetime(QDateTime(QDate(1970, 1, 1), QTime(9, 0))), 3600);
}

TEST_F(ToolsTest, Durations) {
  EXPECT_EQ(ToolTimeHelper::GetMSTime(3725), "62 : 5");
  EXPECT_EQ(ToolTimeHelper::GetMSTime(3725, "00"), "62 : 05");
  // 90061 is 86400 + 3600 + 60 + 1; the whole day is dropped.
  EXPECT_EQ(ToolTimeHelper::GetHMSTime(90061), "1 : 1 : 1");
  EXPECT_EQ(UtilityTools::sec_to_hms(86400 + 3661), "01:01:01");
  // The arguments are milliseconds: a difference of 1499 rounds to 1 and one of 1500 to 2, while a
  // negative one gives 0.
  EXPECT_EQ(UtilityTools::DifferTimeSeconds(1000, 2499), 1u);
  EXPECT_EQ(UtilityTools::DifferTimeSeconds(1000, 2500), 2u);
  EXPECT_EQ(UtilityTools::DifferTimeSeconds(2000, 1000), 0u);
  // Ages are cut to whole units, not rounded: 59 s is 0 minutes, and 700000 s is a little over the
  // 604800 of one week.
  const std::pair<qint64, const char*> ages[] = {
      {59, "0分钟"}, {3600, "1小时"}, {31536000, "1年"}, {700000, "1周"}};
  for (const auto& [seconds, text] : ages) EXPECT_EQ(CommonTool::FormatToYearMonthDay(seconds), text);
}

TEST_F(ToolsTest, Texts) {
  // The flag picks the sign, the size is capped at 10 with an arrow, and zero takes a plus either
  // way.
  EXPECT_EQ(CommonTool::GetTryKaiRoScore(true, 12.5f), "(+10↑目)");
  EXPECT_EQ(CommonTool::GetTryKaiRoScore(false, 12.5f), "(-10↓目)");
  EXPECT_EQ(CommonTool::GetTryKaiRoScore(false, 0), "(+0目)");
  EXPECT_EQ(CommonTool::GetTryKaiRoScore(false, 2.25f), "(-2.25目)");
  for (const char* good : {"", "棋手007", "a\"b"})
    EXPECT_FALSE(ToolTextHelper::CheckSpecialStr(good)) << good;
  for (const char* bad : {"a b", "a.b", "a，b", "a——b", "a\"\"b", "a\nb", "Ⅻ"})
    EXPECT_TRUE(ToolTextHelper::CheckSpecialStr(bad)) << bad;
  // Values go in one after the other, so the "{1}" brought in by the first is itself replaced by
  // the second: "{1}{1}", then "bb".
  EXPECT_EQ(ToolTextHelper::ReplaceStr("{0}{1}", {"{1}", "b"}), "bb");
  EXPECT_EQ(ToolTextHelper::GetRandomNick("V", 10).size(), 10);
  EXPECT_EQ(ToolTextHelper::GetRandomNick("V", 1), "V");
  EXPECT_EQ(UtilityTools::FilterSpecial("Go棋手_01!"), "Go棋手01");
  EXPECT_EQ(UtilityTools::FilterChatSpecial("[abc][微笑]["), "*abc][微笑][");
  EXPECT_EQ(UtilityTools::UrlEncode("a+"), "%61%2b");
  // An escape with fewer than four digits stays as it is.
  EXPECT_EQ(UtilityTools::Unicode2String("\\u68cb\\u68CB\\u12"), "棋棋\\u12");
  // The emoji has no place in GB2312 and turns into a question mark.
  EXPECT_EQ(UtilityTools::gb2312_utf8("黑😀a"), "黑?a");
  EXPECT_EQ(CommonTool::PrintHex("\x01\xab"), "0x01, 0xab");
  // Little-endian: 1 + 2 * 256 = 513. The next line has two bytes where four are needed and gets
  // 0.
  EXPECT_EQ(CommonTool::BytesToInt(QByteArray("\x01\x02\0\0", 4), 0), 513);
  EXPECT_EQ(CommonTool::BytesToInt("\x01\x02", 0), 0);
  // qCompress puts a four-byte length before the zlib stream; mid(4) removes it.
  EXPECT_EQ(CommonTool::GzpDecompress(qCompress(QByteArray("黑白")).mid(4)), "黑白");
  EXPECT_EQ(CommonTool::GzpDecompress("xx"), "");
  EXPECT_TRUE(ToolDataChecker::IsEmail("a.b@c-d.com"));
  EXPECT_FALSE(ToolDataChecker::IsEmail("a@b"));
}

QByteArray Der(EVP_PKEY* key, int (*write)(const EVP_PKEY*, uchar**)) {
  // Null asks OpenSSL to allocate the buffer, which then has to be released with OPENSSL_free once
  // the Base64 copy is made.
  uchar* der = nullptr;
  const int size = write(key, &der);
  const QByteArray base64 = QByteArray(reinterpret_cast<char*>(der), size).toBase64();
  OPENSSL_free(der);
  return base64;
}

TEST_F(ToolsTest, LoginFieldsAreEncryptedForTheServicesKeyOnly) {
  const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> pair(EVP_RSA_gen(2048), EVP_PKEY_free);
  // Writes one number of the key the way the XML format wants it, as big-endian bytes in Base64.
  // The BIGNUM is allocated by OpenSSL and belongs to the caller.
  const auto number = [&](const char* name) {
    BIGNUM* value = nullptr;
    EVP_PKEY_get_bn_param(pair.get(), name, &value);
    QByteArray bytes(BN_num_bytes(value), '\0');
    BN_bn2bin(value, reinterpret_cast<uchar*>(bytes.data()));
    BN_free(value);
    return bytes.toBase64();
  };
  EXPECT_EQ(UtilityTools::RSAEncrypt("open id"), "") << "without a key nothing leaves in the clear";
  Endpoints::Set(Endpoint::LoginPublicKey, "<RSAKeyValue><Modulus>" + number("n") + "</Modulus><Exponent>" +
                                               number("e") + "</Exponent></RSAKeyValue>");
  const QString block = UtilityTools::RSAEncrypt("开放 id");
  // One block of a 2048-bit key is 256 bytes, whatever the length of the text.
  EXPECT_EQ(QByteArray::fromBase64(block.toLatin1()).size(), 256);
  const RSACryptoService service(Der(pair.get(), i2d_PrivateKey), Der(pair.get(), i2d_PUBKEY));
  EXPECT_EQ(service.Decrypt(block), "开放 id");
  // PKCS#1 v1.5 leaves 256 - 11 = 245 bytes, so 246 is the shortest text that fails.
  EXPECT_EQ(UtilityTools::RSAEncrypt(QString(246, 'x')), "") << "more than a block";

  // 900 bytes in UTF-8: four blocks of up to 245 bytes, or five of up to 214 with OAEP.
  const QString text(300, u'棋');
  for (const bool oaep : {false, true}) {
    EXPECT_EQ(service.Decrypt(service.Encrypt(text, oaep), oaep), text);
    // "AAAA" decodes to three zero bytes, which shift the block boundaries away from those used in
    // encryption.
    EXPECT_EQ(service.Decrypt("AAAA" + service.Encrypt(text, oaep), oaep), "");
  }
  EXPECT_EQ(RSACryptoService("AAAA", "AAAA").Encrypt("a"), "") << "keys that are none";
}

TEST_F(ToolsTest, FilesLieBelowTheDataFolderAndDigestsFollowTheStandard) {
  const QString chess = FileManager::GetChessPath();
  EXPECT_EQ(chess, folder.path() + "/Chess/");
  EXPECT_TRUE(FileManager::IsDirectoryExists(chess));
  // The folder "new" doesn't exist yet, so this also covers making it while saving.
  EXPECT_TRUE(FileManager::SaveDataToPath("abc", chess + "new/a.txt"));
  EXPECT_EQ(FileMD5Helper::GenerateFileMD5Upper(chess + "new/a.txt"), "900150983CD24FB0D6963F7D28E17F72");
  EXPECT_EQ(FileMD5Helper::GenerateStringMD5(QString("abc"), false), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(FileMD5Helper::GenerateStringMD5(QString()), "");
  EXPECT_TRUE(FileManager::ReadData(chess + "missing").IsNull());
  // The row of ID 2 has no second cell and gives an empty name; the row of ID 3 lacks its CR LF
  // and is dropped.
  auto table = ExcelDataMgr::ExplainString("ID\tName\r\n1\tBlack\r\n2\r\n3\tWhite");
  EXPECT_EQ(table["Name"], (std::map<QString, QString>{{"1", "Black"}, {"2", ""}}));
}

TEST_F(ToolsTest, EndpointsAreReplacedByNameFromTheConfiguration) {
  ASSERT_TRUE(
      WriteFileSafely(folder.filePath("c.json"), "{\"GatewayHost\":\"10.0.0.2\",\"GatewayPort\":4001}"));
  EXPECT_TRUE(Endpoints::Load(folder.filePath("c.json")));
  EXPECT_EQ(Endpoints::Text(Endpoint::GatewayHost), "10.0.0.2");
  EXPECT_EQ(Endpoints::Number(Endpoint::GatewayPort), 4001);
  // Not named in the configuration, so it keeps its default.
  EXPECT_EQ(Endpoints::Number(Endpoint::TransitPort), 8801);
  EXPECT_FALSE(Endpoints::Load(folder.filePath("missing.json")));
}

TEST_F(ToolsTest, TextsFollowTheLanguageAndSurviveARestart) {
  ASSERT_TRUE(WriteFileSafely(
      folder.filePath("Config/LanguageData.json"),
      "{\"Go\":{\"Key\":\"Go\",\"ChineseSimplified\":\"围棋{0:00}\",\"ChineseTraditional\":\"圍棋{0}\","
      "\"English\":\"Go\"}}"));
  Resources::SetOverride(folder.path());
  EXPECT_EQ(LanguageManager::Inst().CurLanguage(), Device::SystemLanguage());
  EXPECT_TRUE(PersistedKeys::HasKey("SystemLanguage")) << "the first launch adopts the device's language";
  EXPECT_FALSE(CheckFirstLaunch());
  // "{0:00}" pads the 7 to two digits. The next line uses a text that isn't a key, which then
  // serves as the format itself.
  EXPECT_EQ(LanguageManager::Inst().GetText("Go", MakeArgs(7)), "围棋07");
  EXPECT_EQ(LanguageManager::Inst().GetText("{1} sentence", MakeArgs(7, "a")), "a sentence");
  EXPECT_EQ(LanguageManager::Inst().GetText(""), "");

  LanguageText shown;
  shown.ChangeMultiTxt("Go", MakeArgs(7));
  // An empty key leaves the shown text alone, as the next check proves.
  shown.ChangeMultiTxt("");
  EXPECT_EQ(shown.Text(), "围棋07");
  shown.ChangeMultiTxt("Go", MakeArgs(7));
  const LanguageTexture picture({{40, "simple"}, {41, "traditional"}});
  EXPECT_EQ(picture.Sprite(), "simple");
  // One message has to reach the manager, the text and the picture; the text is built again from
  // its kept key and arguments.
  Msgs::Inst().Fire(eEventType::ChangeLanguageType, MakeArgs(41));
  EXPECT_EQ(shown.Text(), "圍棋7");
  EXPECT_EQ(picture.Sprite(), "traditional");
  EXPECT_EQ(LanguageManager::Inst().GetText("Go"), "圍棋{0}");
  // Dropping the services and reloading the keys stands in for a restart, so 41 must come from
  // what was stored.
  Services::DropAll();
  PersistedKeys::Reload();
  EXPECT_EQ(LanguageManager::Inst().CurLanguage(), 41);
}

TEST_F(ToolsTest, Timers) {
  // Three steps of 0.4 leave 0.6, 0.2 and -0.2 of one second. The step that passes zero returns
  // false, and the rest isn't clamped.
  MyTimer timer(1);
  EXPECT_TRUE(timer.Ticking(0.4f));
  EXPECT_TRUE(timer.Ticking(0.4f));
  EXPECT_FALSE(timer.Ticking(0.4f));
  EXPECT_FLOAT_EQ(timer.RemainTime(), -0.2f);

  // Open before a time is recorded, shut right after, and open again at exactly 5 seconds, so the
  // limit is inclusive.
  MyTimerPlus gate(5);
  SetNow(100);
  EXPECT_TRUE(gate.IsReachMinTime());
  gate.RecordTime();
  EXPECT_FALSE(gate.IsReachMinTime());
  SetNow(105);
  EXPECT_TRUE(gate.IsReachMinTime());
}

}  // namespace
