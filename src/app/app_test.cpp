/*
 * Runs the global view, the log listener, the screen controller and the suspension watch together
 * with the services they use, while time is moved by hand: Wait ticks the frame loop, so hours of
 * waiting cost little. The tests stir them through messages, the adapter's dispatcher or direct
 * calls, then check tips, posts, files or states. As these are singletons, the fixture sets a
 * fresh data folder before each test and drops the services after it. Where messages or notices
 * are to be heard, GlobalView::Inst() comes first, since its Init adds the handlers.
 */
#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include "app/global_view.h"
#include "app/log_listener.h"
#include "app/screen_controller.h"
#include "app/suspension_watch.h"
#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/storage/files.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/app_data.h"
#include "http/core/test_server.h"
#include "net/native/nexa_service.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {

class AppTest : public testing::Test {
 protected:
  void SetUp() override { SetDataFolder(folder_.path()); }
  void TearDown() override {
    LogListener::UnRegisterLogCallBack();
    // The log test installs a clock that refers to a local of its body. That local is gone by now,
    // so the clock has to be taken out before the next test reads the time.
    Clock::Inst().SetNow({});
    Services::DropAll();
  }

  // The contents of the tips that came since the last call.
  static QStringList Tips() {
    QStringList contents;
    for (UICommonTipView* tip : UIManager::Inst().CommonTips())
      if (tip->IsUsing) contents.append(tip->textContent->Text());
    // Hiding what was just read is what lets the next call return newer tips alone.
    UIManager::Inst().HideAllCommonTip();
    return contents;
  }
  static void Wait(double seconds) { FrameLoop::Inst().TickSeconds(seconds); }

  QTemporaryDir folder_;
};

// The second loss at 20 s starts the 30 s afresh: 29 s later, 49 s after the first loss, nothing
// is shown, and 2 s more bring the tip. A link that returns after 10 s, or a logout, cancels the
// wait, so the 60 s that follow stay silent.
TEST_F(AppTest, OnlyAConnectionThatStaysLostIsTold) {
  GlobalView::Inst();
  const auto fire = [](eEventType event) { Msgs::Inst().Fire(event); };
  const QStringList told{"重连失败，请检查网络连接"};
  fire(eEventType::OnFGWChannelDisConnected);
  Wait(20);
  fire(eEventType::OnFGWChannelDisConnected);  // the wait begins anew
  Wait(29);
  EXPECT_EQ(Tips(), QStringList());
  Wait(2);
  EXPECT_EQ(Tips(), told);
  fire(eEventType::OnFGWChannelDisConnected);
  Wait(31);
  fire(eEventType::OnFGWChannelConnected);
  EXPECT_EQ(Tips(), QStringList()) << "the tip goes when the connection is back";

  fire(eEventType::OnFGWChannelDisConnected);
  Wait(10);
  fire(eEventType::OnFGWChannelConnected);
  Wait(60);
  fire(eEventType::OnFGWChannelDisConnected);
  Session::Inst().LogOut();
  Wait(60);
  EXPECT_EQ(Tips(), QStringList());
}

// Player 1 goes alone and 2 has to wait for the next post. The answer 1 refuses that post, so 2
// stays queued and travels again with 3. The answer 0 then empties the queue and no fourth post
// comes.
TEST_F(AppTest, ReportsArriveOnceAndNoneIsLost) {
  TestServer server;
  int result = 0;
  // result is captured by reference, so assigning it later changes the answers to the posts that
  // follow. The delay keeps a post open while the next record is added.
  server.answer = [&](const TestServer::Request&) {
    return TestServer::Answer{.body = "{\"result\":" + QByteArray::number(result) + "}", .delayMs = 50};
  };
  GameUrlConfigManager::Inst().ReportOfflineUrl = server.Url("/stats/ReportOffline");
  const auto record = [](int uid) {
    StatisticsHttp::OfflineRecord lost;
    lost.set_uid(uid);
    GlobalView::Inst().RecordOfflineEvent(lost);
  };
  const auto posted = [&](size_t post) {  // the players of the post
    Until([&] { return server.requests.size() > post; }, 1);
    Until([] { return false; }, 0.2);  // the answer, and what may come too often
    QStringList uids;
    // A post that never came and a surplus one both give an empty string, so an expected list of
    // players also proves the number of posts.
    if (server.requests.size() != post + 1) return QString();
    const Json records = Json::Parse(server.requests[post].body)["records"];
    for (const Json& record : records.Items()) uids += record["uid"].ToText();
    return uids.join(' ');
  };

  record(1);
  Wait(10);
  record(2);  // while the first is under way
  Wait(20);
  EXPECT_EQ(posted(0), "1");
  result = 1;
  Wait(10);
  EXPECT_EQ(posted(1), "2");
  result = 0;
  record(3);
  Wait(10);
  EXPECT_EQ(posted(2), "2 3");  // refused before
  Wait(10);
  EXPECT_EQ(posted(3), "");
}

// With the switch off, 7300 s pass without a reminder. Once it is on, 7100 s are short of the 7200
// s, and the pause starts the count again, so the next 7100 s are silent too; 200 s more make 7300
// s and bring the tip.
TEST_F(AppTest, PlayersAreToldToRestWhereItIsAskedFor) {
  GlobalView& view = GlobalView::Inst();
  view.AntiAddiction1TimeKeeper();
  Wait(7300);
  EXPECT_EQ(Tips(), QStringList());
  view.AllantiAddictionCanShow = true;
  view.AntiAddiction1TimeKeeper();
  Wait(7100);
  AppData::Inst().InGameSuccess = true;
  FrameLoop::Inst().SetApplicationPaused(true);  // the rest counts
  FrameLoop::Inst().SetApplicationPaused(false);
  Wait(7100);
  EXPECT_EQ(Tips(), QStringList());
  Wait(200);
  EXPECT_EQ(Tips(), QStringList{"您本次在线时间已达二小时，请注意休息"});
}

TEST_F(AppTest, TheAdaptersNoticesReachThePlayer) {
  using namespace NEXAMessage;
  GlobalView::Inst();
  // The keys belong to different enums, hence the generic parameter. Tips can be read straight
  // after Dispatch because the handlers have run by the time it returns.
  const auto told = [](auto key, const NativeRecord& record) {
    NEXAService::Inst().dispatcher->Dispatch(key, QVariant::fromValue(record));
    return Tips().join('|');
  };
  const auto friendReply = [](int result, int operation) {
    return NativeRecord(T2UMsgOperateFriend).Set("iResultID", result).Set("iOperateType", operation);
  };
  EXPECT_EQ(told(GlobalCommandEvent::OperateFriendRsp, friendReply(0, 2)), "好友添加成功");
  EXPECT_EQ(told(GlobalCommandEvent::OperateFriendRsp, friendReply(42, 1)), "请勿频繁发送申请");
  // No row of the tip table joins result 0 with operation 9, so nothing is shown.
  EXPECT_EQ(told(GlobalCommandEvent::OperateFriendRsp, friendReply(0, 9)), "");
  EXPECT_EQ(told(GlobalCommandEvent::EnterRoomFail, NativeRecord(T2UMsgEnterRoomFail).Set("dwResultID", 7)),
            "错误信息7");
  EXPECT_TRUE(told(NEXAMessageEvnet::OnNEXAPunish, NativeRecord(T2UMsgPunish)).contains("账号被封停"));
  // This notice takes two steps: it is relayed to GlobalCommandEvent::Kickout, and that key leads
  // to GlobalView::OnKickout.
  EXPECT_EQ(told(NEXAToVanta::SC_Notify_Broadcast_KickOut,
                 NativeRecord(T2UNotify_Broadcast_KickOut).Set("iTipsLen", 3).SetBytes("szTips", "bye")),
            "bye");
}

TEST_F(AppTest, OnlyASleepPausesTheApplication) {
  struct Listener : LifeCycle {
    QList<bool> heard;
    void OnApplicationPause(bool paused) override { heard += paused; }
  } listener;
  listener.BeginLife();
  SuspensionWatch& watch = SuspensionWatch::Inst();
  Wait(30);
  EXPECT_TRUE(listener.heard.isEmpty());
  // The second value is only 0.001 above the first and must not count as another sleep: one pause
  // and one resume are expected from both calls.
  watch.OnSleptSeconds(1e9);
  watch.OnSleptSeconds(1e9 + 0.001);
  EXPECT_EQ(listener.heard, QList<bool>({true, false}));
  listener.EndLife();
}

// The second opening at 14:37 falls in the same hour as the first and goes on in the 14-07 file; a
// day later a new file is named after 14:37.
TEST_F(AppTest, LogFilesFollowTheHours) {
  QDateTime now(QDate(2026, 3, 5), QTime(14, 7));
  Clock::Inst().SetNow([&] { return now.toMSecsSinceEpoch(); });
  const QDir folder(folder_.path() + "/LogFiles");
  folder.mkpath(".");
  WriteFileSafely(folder.filePath("notes.txt"), "mine");
  for (int i = 0; i < 60; ++i)
    WriteFileSafely(folder.filePath(QString("2025-01-01-00-%1.log").arg(i, 2, 10, QChar('0'))), "old\n");

  LogListener::RegisterLogCallBack();
  // Registering twice must not double the lines: the first file is expected to hold two, one for
  // each message.
  LogListener::RegisterLogCallBack();
  qInfo("one");
  LogListener::Close();  // as by another start
  now = now.addSecs(30 * 60);
  qWarning("two, token=abc");
  now = now.addDays(1);
  qInfo("three");

  const QStringList files = folder.entryList({"2026*"}, QDir::Files, QDir::Name);
  EXPECT_EQ(files, QStringList({"2026-03-05-14-07.log", "2026-03-06-14-37.log"}));
  const QByteArray first = ReadWholeFile(folder.filePath(files.value(0)));
  EXPECT_EQ(first.count('\n'), 2);
  EXPECT_TRUE(
      first.startsWith("2026/3/5 14:07:00 Log : condition: one\n2026/3/5 14:37:00 Warning : condition: two"));
  EXPECT_FALSE(first.contains("abc"));
  EXPECT_TRUE(LogListener::GetLastestLogFilesContent(1).endsWith("three\n"));
  EXPECT_EQ(folder.entryList({"2025*"}, QDir::Files).size(), LogListener::MAX_LOGFILE_COUNT - 1);
  EXPECT_TRUE(folder.exists("notes.txt"));
}

TEST_F(AppTest, WhatNobodyCatchesIsTheLastLineOfTheLog) {
  LogListener::RegisterLogCallBack();
  // The std::function hides the throw from the compiler. Leaving the noexcept lambda, the
  // exception ends in std::terminate.
  const std::function<void()> fail = [] { throw std::runtime_error("no room left"); };
  // The death happens in a child process, so the parent learns of the last line from the log on
  // disk.
  EXPECT_DEATH([&]() noexcept { fail(); }(), "");
  EXPECT_TRUE(LogListener::GetLastestLogFilesContent(1).endsWith(
      "Exception : UnhandledExceptionEventArgs: no room left\n"));
}

// Upright, 2140 / 1080 is about 1.98 and still plain Portrait, while 2160 / 1080 is exactly 2 and
// gives Portrait_18_9. The last step has a wide window but an upright device, so it stays a
// portrait.
TEST_F(AppTest, DisplaysAreToldApart) {
  constexpr auto kUpright = Device::Orientation::Portrait, kLying = Device::Orientation::Landscape;
  ScreenController& screen = ScreenController::Inst();
  const struct {
    QSize window;
    Device::Orientation orientation;
    SceneDisplayState state;
  } steps[] = {
      {{1080, 2140}, kUpright, SceneDisplayState::Portrait},
      {{1080, 2160}, kUpright, SceneDisplayState::Portrait_18_9},
      {{2160, 1080}, kLying, SceneDisplayState::Landscap_3_4},
      {{1000, 1000}, kLying, SceneDisplayState::Landscap_3_4},
      {{1080, 2160}, kUpright, SceneDisplayState::Portrait_18_9},
      {{2160, 1080}, kUpright, SceneDisplayState::Portrait},  // only a turn makes it a landscape
  };
  for (const auto& step : steps) {
    screen.Check(step.window, step.orientation);
    EXPECT_EQ(screen.CurAppSceneMode, step.state) << step.window.width() << " x " << step.window.height();
  }
}

}  // namespace
