/*
 * Tries the request queue against a real loopback server: whether slots return after failures,
 * whether the limit of ten holds across a Reset(), how fast tasks start and which outcomes reach a
 * finish callback. Tests wait with Until() where real network traffic is needed and tick the frame
 * loop by hand where its time matters.
 */
#include "http/core/vanta_web_request_mgr.h"

#include <gtest/gtest.h>

#include "http/core/test_server.h"

namespace {

class WebQueueTest : public testing::Test {
 protected:
  void TearDown() override { Services::DropAll(); }
  void Add(const QString& url, VantaWebRequestTask::Finish finish, VantaWebRequestTask::Error error = {}) {
    VantaWebRequestMgr::Inst().AddTask(
        std::make_shared<VantaWebRequestTask>(url, DownLoadType::GET, finish, nullptr, error));
  }
  TestServer server;
};

TEST_F(WebQueueTest, FailedTasksGiveTheirSlotBack) {
  TestServer closed;
  // Taken while the server still listens, because the port is lost on close(); afterwards
  // connections to it are refused.
  const QString refused = closed.Url();
  closed.close();
  int good = 0, bad = 0;
  // Twelve failures are more than the ten slots, so the good tasks get through only if failed ones
  // give theirs back. `bad` stays 0 because no error callback is passed.
  for (int i = 0; i < 12; ++i) Add(refused, [&](const auto&) { ++bad; });
  for (int i = 0; i < 12; ++i) Add(server.Url(), [&](const auto&) { ++good; });
  EXPECT_TRUE(Until([&] { return good == 12; }));
  EXPECT_EQ(bad, 0);
  EXPECT_EQ(VantaWebRequestMgr::Inst().CurrentCount(), 0);
}

TEST_F(WebQueueTest, TenAtOnceAlsoAcrossAReset) {
  server.answer = [](const auto&) { return TestServer::Answer{.delayMs = 400}; };
  int finished = 0;
  for (int i = 0; i < 15; ++i) Add(server.Url("/old"), [&](const auto&) { ++finished; });
  ASSERT_TRUE(Until([&] { return server.open == 10; }));
  VantaWebRequestMgr::Inst().Reset();
  EXPECT_EQ(VantaWebRequestMgr::Inst().CurrentCount(), 0);
  for (int i = 0; i < 12; ++i) Add(server.Url("/new"), [&](const auto&) { ++finished; });
  // Ten old tasks were in flight and finish, five were dropped while waiting, and twelve are new:
  // 10 + 12 = 22.
  EXPECT_TRUE(Until([&] { return finished == 22; }));
  EXPECT_EQ(server.mostOpen, 10);
  EXPECT_EQ(VantaWebRequestMgr::Inst().CurrentCount(), 0);
}

TEST_F(WebQueueTest, OneStartsInAFrame) {
  int begun = 0;
  for (int i = 0; i < 3; ++i)
    VantaWebRequestMgr::Inst().AddTask(std::make_shared<VantaWebRequestTask>(
        server.Url(), DownLoadType::PUT, QString("{}"), nullptr, [&](const auto&) { ++begun; }));
  // The first task starts inside AddTask() itself, before any tick.
  EXPECT_EQ(begun, 1);
  FrameLoop::Inst().Tick();
  EXPECT_EQ(begun, 2);
}

TEST_F(WebQueueTest, WhoHearsOfWhat) {
  server.answer = [](const auto& request) {
    return TestServer::Answer{
        .status = 404, .body = request.body, .delayMs = request.target == "/slow" ? 9000 : 0};
  };
  int code = 0;
  Add(server.Url(), [&](const auto& request) { code = request->ResponseCode(); });
  EXPECT_TRUE(Until([&] { return code == 404; }));
  bool timedOut = false;
  Add(
      server.Url("/slow"), [&](const auto& request) { timedOut = request->IsNetworkError(); },
      [](auto&&...) {});
  ASSERT_TRUE(Until([&] { return server.open == 1; }));
  // The limit is 5 seconds of frame-loop time: 4.5 falls short of it, and 0.6 more makes 5.1.
  FrameLoop::Inst().TickSeconds(4.5);
  EXPECT_FALSE(timedOut);
  FrameLoop::Inst().TickSeconds(0.6);
  EXPECT_TRUE(timedOut);
}

}  // namespace
