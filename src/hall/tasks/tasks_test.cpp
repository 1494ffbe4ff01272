/*
 * Checks the hall's tasks through the test gateway: when an award has the points fetched, which
 * requests go out for a large uid, and how activity replies end up on a stack.
 */
#include "engine/text/json.h"
#include "game/test_session.h"
#include "hall/hall_services.h"
#include "hall/legacy/on_task_svr_command.h"
#include "hall/main_page/hall_activity_pop_data.h"

namespace {

namespace task = proto::task;
using HallTasks = SessionTest;

TEST_F(HallTasks, AnAwardHasThePointsFetchedUnlessItWasRefused) {
  StartHallServices();
  OnTaskSvrCommand::Inst().OnTaskAward();
  ASSERT_EQ(gateway->Ids(), std::vector<int>{1024});
  EXPECT_EQ(gateway->sent[0].serverType, 20028);

  gateway->sent.clear();
  // The first reply carries no result at all and the second a refusal; neither may lead to a
  // request.
  task::GetTaskAwardByTaskIDResponse reply;
  gateway->Reply(20028, 1024, reply);
  reply.set_result(task::EC_TASK_NOT_FINISH);
  gateway->Reply(20028, 1024, reply);
  EXPECT_TRUE(gateway->sent.empty());
  reply.set_result(0);
  gateway->Reply(20028, 1024, reply);
  EXPECT_EQ(gateway->Ids(), std::vector<int>{12323});

  gateway->sent.clear();
  gateway->TimeOut(20028, 1024);
  EXPECT_EQ(gateway->Ids(), std::vector<int>{12323}) << "it may have been given all the same";
}

TEST_F(HallTasks, AUidIsNeverCutToFit) {
  // 3000000000 is above INT_MAX but fits 32 unsigned bits. The first two requests are refused
  // rather than sent with a wrong uid; the third goes out with the uid whole.
  Session::Inst().SignIn(3'000'000'000u, {}, "sign");
  OnTaskSvrCommand& tasks = OnTaskSvrCommand::Inst();
  EXPECT_FALSE(tasks.OnSendTaskStatusList(1));
  EXPECT_FALSE(tasks.OnAdWatchClearLoseRecord());
  tasks.FetchAppOnlineTreeStatusRequest(task::AOTT_APP_FACAI);
  EXPECT_EQ(gateway->Ids(), std::vector<int>{1020});
  EXPECT_EQ(gateway->Last<task::FetchAppOnlineTreeStatusRequest>(1020).uid(), 3'000'000'000);
}

TEST_F(HallTasks, TheLastActivityThatCanBeReadLiesOnTop) {
  const std::pair<const char*, const char*> replies[] = {
      {R"({"result":0,"info":[{"title":"A","count":"3"},{"title":"B","count":4},{"title":null}]})",
       ":0 B:4 A:3"},
      {R"({"info":[{"title":"A"},7,{"title":"C"}]})", "A:0"},
      {R"({"result":2,"info":[{"title":"A"}]})", ""},
      {R"({"result":0})", ""},
      {"<html>", ""},
  };
  HallActivityPopData& activities = HallActivityPopData::Inst();
  // Entries are listed from the top down, so the last one read comes first. In the second reply
  // the 7 is no object and ends the reading, which keeps C out, and A's missing count becomes 0.
  for (const auto& [reply, expected] : replies) {
    activities.Init();
    activities.GetData(MakeArgs(Json::Parse(reply)));
    QStringList stack;
    for (auto top = activities.PickFromStack(); top; top = activities.PopFromStack())
      stack += top->title + ':' + QString::number(top->count);
    EXPECT_EQ(stack.join(' '), expected) << reply;
    // This holds even when the reply left nothing on the stack.
    EXPECT_TRUE(activities.IsShow);
  }
}

}  // namespace
