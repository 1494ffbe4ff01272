#include <gtest/gtest.h>

#include <QTemporaryDir>
#include <QtDebug>

#include <mutex>
#include <thread>

#include "engine/frame_loop.h"
#include "engine/storage/files.h"
#include "platform/account_sdk/crash/ferrix_agent.h"
#include "platform/account_sdk/method_ids.h"
#include "platform/account_sdk/orbx/orbx.h"
#include "platform/account_sdk/orbx/orbx_message_center.h"
#include "platform/account_sdk/orbx/orbx_places.h"
#include "platform/account_sdk/tarn/union_adapter_api.h"

using namespace Nimbo::ORBX;
using TARN::ORBX::DataConverter;

namespace {

QStringList lines;

class AccountSdk : public testing::Test {
 protected:
  void SetUp() override {
    lines.clear();
    qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& line) {
      static std::mutex lock;
      const std::lock_guard guard(lock);
      lines += line;
    });
    TARN::UnionAdapterAPI::Init();
  }
  void TearDown() override {
    ORBXLogin::LoginBaseRetEvent.Remove(this);
    ORBXTools::ToolsRetEvent.Remove(this);
    ORBXCrash::CrashBaseRetEvent.Remove(this);
    Services::DropAll();
    qInstallMessageHandler(nullptr);
  }
  static bool Said(const QString& text) { return lines.filter(text).size() > 0; }
};

}  // namespace

TEST_F(AccountSdk, ReadsRecordsFromTheLibrarysJson) {
  const struct {
    const char* json;
    int code;  // -1000: refused
  } cases[] = {
      {R"({"retCode":1.5})", 2},
      {R"({"retCode":2.5})", 2},
      {R"({"retCode":" 12 "})", 12},
      {R"({"retCode":true})", 1},
      {R"({})", 0},
      {R"({"retCode":"x"})", -1000},
      {R"({"retCode":null})", -1000},
      {R"({"retCode":[]})", -1000},
      {R"({"retCode":3000000000})", -1000},
      {"", -1000},
      {"null", -1000},
      {"[]", -1000},
  };
  for (const auto& c : cases) {
    int code = -1000;
    try {
      code = RecordFrom<ORBXBaseRet>(c.json).RetCode;
    } catch (const SdkFailure&) {
    }
    EXPECT_EQ(code, c.code) << c.json;
  }

  const auto friends =
      RecordFrom<ORBXFriendRet>(R"({"lists":[{"openid":"a"},{"openid":"b"},null],"retMsg":5})");
  ASSERT_EQ(friends.FriendInfoList->size(), 3u);
  EXPECT_EQ((*friends.FriendInfoList)[1]->Openid, "b");
  EXPECT_FALSE((*friends.FriendInfoList)[2]);
  EXPECT_EQ(friends.RetMsg, "5");
  EXPECT_THROW(RecordFrom<ORBXNoticeInfo>(R"({"notice_text_obj":null})"), SdkFailure);
  EXPECT_EQ(
      (*RecordFrom<ORBXLBSRelationRet>(R"({"personList":[{"openid":"c","distance":2.5}]})").PersonInfoList)[0]
          ->Openid,
      "c");

  ORBXFriendReqInfo request;
  request.Type = 10001;
  request.Title = "棋";
  request.Link = "x";
  EXPECT_EQ(request.ToString(), R"({"type":10001,"title":"\u68cb","link":"x"})");
}

TEST_F(AccountSdk, ConvertsResultsBetweenTheLayers) {
  const struct {
    int lower, upper;
  } ids[] = {{111, 10101}, {119, 10109}, {121, 10111}, {123, 10137},  {128, 10153},  {134, 10150},
             {416, 10308}, {521, 10411}, {914, 10605}, {1011, 10703}, {1012, 10701}, {1317, 10123},
             {1318, 0},    {1211, 0},    {122, 0},     {417, 0}};
  for (const auto& id : ids) EXPECT_EQ(DataConverter::ConvertToTARN(id.lower), id.upper) << id.lower;

  const auto login = DataConverter::ConvertToTARN(
      RecordFrom<ORBXLoginRet>(R"({"methodNameID":112,"retCode":1014,"ret":-3,"openid":"o","token":"t0ken",
                                   "channelid":2,"need_name_auth":true})"));
  EXPECT_EQ(login.MethodId, 10102);
  EXPECT_EQ(login.RetCode + login.ThirdCode, 1011);
  EXPECT_EQ(login.OpenId + login.Token, "ot0ken");
  EXPECT_EQ(login.ChannelID, 2);
  EXPECT_TRUE(login.NeedRealNameAuth);
  EXPECT_EQ(login.TransferCodeExpire, -1);
  EXPECT_TRUE(login.ToString().contains("},\n openID:o") ||
              login.ToString().contains("}\n openID:o,\n token:***,"));

  EXPECT_EQ(DataConverter::ConvertToTARN(RecordFrom<ORBXAccountRet>(R"({"expire":"123"})")).Expiretime, 123);
  EXPECT_EQ(DataConverter::ConvertToTARN(RecordFrom<ORBXAccountRet>("{}")).Expiretime, 0);
  EXPECT_THROW(DataConverter::ConvertToTARN(RecordFrom<ORBXAccountRet>(R"({"expire":"x"})")), SdkFailure);
  EXPECT_THROW(DataConverter::ConvertToTARN(ORBXFriendRet()), SdkFailure);

  TARN::TARNLocalNotification notification;
  notification.ActionType = 3;
  notification.ActionParameter = "go";
  const Json json = DataConverter::ConvertToORBX(notification).VantaJsonDict();
  EXPECT_EQ(json["intent"].ToText() + json["activity"].ToText() + json["category"].ToText(), "gomsg");
  EXPECT_TRUE(json.Has("url"));
  EXPECT_FALSE(json.Has("title"));
  EXPECT_EQ(json["importance"].ToInt(), 3);

  const QString profile = TARN::TARNAccountProfile().ToString();
  EXPECT_EQ(profile.count("isReceiveEmail:0"), 2);
  EXPECT_TRUE(profile.contains(" BirthdayYear:1970,"));
}

TEST_F(AccountSdk, HandsResultsOverOneAFrameWhateverThreadTheyComeFrom) {
  constexpr int kThreads = 4, kEach = 25;
  std::vector<int> taken;
  const auto mainThread = std::this_thread::get_id();
  ORBXLogin::LoginBaseRetEvent.Add(this, [&](const ORBXBaseRet& ret) {
    EXPECT_EQ(std::this_thread::get_id(), mainThread);
    taken.push_back(ret.RetCode);
    if (ret.RetCode == 7) throw std::runtime_error("a handler fails");
  });
  std::vector<std::thread> threads;
  for (int t = 0; t < kThreads; ++t)
    threads.emplace_back([t] {
      for (int i = 0; i < kEach; ++i)
        ORBXMessageCenter::OnORBXRet(ORBX_LOGIN_LOGOUT, QString(R"({"retCode":%1})").arg(t * 1000 + i));
    });
  for (std::thread& thread : threads) thread.join();
  ORBXMessageCenter::OnORBXRet(ORBX_LOGIN_LOGOUT, "broken");
  ORBXMessageCenter::OnORBXRet(ORBX_LOGIN_SCHEME, R"({"retCode":-5})");

  FrameLoop::Inst().Tick();
  EXPECT_EQ(taken.size(), 1u);
  FrameLoop::Inst().Tick(kThreads * kEach + 1);
  ASSERT_EQ(taken.size(), size_t(kThreads * kEach + 1));
  EXPECT_EQ(taken.back(), -5) << "what can't be read drops only itself";
  for (int t = 0; t < kThreads; ++t) {
    std::vector<int> own;
    for (const int code : taken)
      if (code / 1000 == t && code >= 0) own.push_back(code);
    EXPECT_TRUE(std::is_sorted(own.begin(), own.end()));
  }
}

TEST_F(AccountSdk, AnswersWhatTheLibraryWaitsForAtOnce) {
  bool converted = false;
  ORBXTools::ToolsRetEvent.Add(this, [&](const ORBXToolsRet& ret) { converted = ret.Link == "x"; });
  EXPECT_EQ(ORBXMessageCenter::OnORBXRet(912, R"({"link":"x"})"), "");
  EXPECT_TRUE(converted);

  EXPECT_EQ(ORBXMessageCenter::OnORBXRet(1011, "{}"), "");
  ORBXCrash::CrashBaseRetEvent.Add(this, [](const ORBXBaseRet& ret) { return ret.RetMsg + "!"; });
  EXPECT_EQ(ORBXMessageCenter::OnORBXRet(1012, R"({"retMsg":"more"})"), "more!");
  EXPECT_EQ(ORBXMessageCenter::OnORBXRet(1011, "broken"), "");
}

TEST_F(AccountSdk, KeepsTheLastWakeUp) {
  ORBXMessageCenter& center = ORBXMessageCenter::Inst();
  center.OnWakeLogin(R"(119@&@{"openid":"a@&@b"})");
  ASSERT_TRUE(center.GetWakeUpLoginRet());
  EXPECT_EQ(center.GetWakeUpLoginRet()->OpenId, "a@&@b");
  center.ClearWakeUpLoginRet();
  EXPECT_FALSE(center.GetWakeUpLoginRet());
  center.OnORBXMessage(QString::fromLatin1(QByteArray(R"(119@&@{"openid":"c"})").toBase64()));
  EXPECT_EQ(center.GetWakeUpLoginRet()->OpenId, "c");
  center.OnORBXMessage("bm90aGluZw==");
  EXPECT_TRUE(Said("Error Result, resultJson=nothing"));
}

TEST_F(AccountSdk, ReportsMissingEntriesAndShowsNoSecret) {
  EXPECT_EQ(ORBXPxView::CreatePxView(), -1);
  EXPECT_TRUE(Said("CreatePxView with unknown error = "));
  EXPECT_EQ(TARN::UnionAdapterAPI::GetReportService().GetInstanceID(QString("x")), "");
  ORBXLogin::LoginWithConfirmCode(1, "c0de", "{}");
  EXPECT_TRUE(Said("LoginWithConfirmCode confirmcode= *** actionType1 extraJson{}"));

  ORBXMessageCenter::OnORBXRet(
      112, R"({"token":"s3cret","extraJson":"{\"token\":\"s3cret\",\"a\":1}","pfKey":"s3cret"})");
  FrameLoop::Inst().Tick(2);
  EXPECT_TRUE(Said("***"));
  EXPECT_FALSE(Said("s3cret")) << qPrintable(lines.filter("s3cret").join('\n'));
}

TEST_F(AccountSdk, AnswersWhatItDoesNotOffer) {
  auto& accounts = TARN::UnionAdapterAPI::GetAccountService();
  QString message;
  int id = 0, code = 0;
  accounts.QueryBindInfo();  // nobody hears it
  accounts.AccountEvents.Add(this, [&](const TARN::TARNAccountResult& result) {
    id = result.MethodId, code = result.RetCode, message = result.RetMsg;
  });
  accounts.QueryCanBind(1, 2, "a", "b", "c");
  accounts.AccountEvents.Remove(this);
  EXPECT_EQ(id, 10112);
  EXPECT_EQ(code, 7);
  EXPECT_EQ(message, "IAccountService.QueryCanBind is not support");
  EXPECT_THROW(accounts.ResetPasswordWithVerifyCode("a@b", "12x", "", "", "", "", ""), SdkFailure);
  EXPECT_FALSE(Said("ResetPassword channel"));
}

TEST_F(AccountSdk, KeepsSeriousLinesAsCrashReports) {
  QTemporaryDir folder;
  SetDataFolder(folder.path());
  FerrixAgent::InitWithAppId("");
  EXPECT_FALSE(FerrixAgent::IsInitialized());
  FerrixAgent::InitWithAppId("app");
  FerrixAgent::InitWithAppId("app");
  qWarning("a warning");
  qCritical("it broke {\"token\":\"s3cret\"}");
  const QByteArray reports = ReadWholeFile(folder.path() + "/CrashReports.log");
  EXPECT_EQ(reports.count('\n'), 1);
  EXPECT_TRUE(reports.contains("5 it broke {\"token\":\"***\"}"));
  EXPECT_TRUE(Said("it broke")) << "the line still reaches the console";
}
