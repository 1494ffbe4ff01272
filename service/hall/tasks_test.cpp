/*
 * Plays one player's days against a whole service that runs on free ports with a temporary folder.
 * The claims go through the gateway like a client's, while waiting and the change of day are
 * imitated by shifting the rows in the store. The steps build on each other: each expected sum
 * includes what was paid before.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "hall/messages/task.pb.h"
#include "hall/messages/task_rest.pb.h"
#include "service/core/store.h"
#include "service/test_player.h"

namespace {

namespace task = proto::task;

TEST(Tasks, EachPaysOnceADayAndTheTreeOnlyWhenItIsRipe) {
  const QTemporaryDir folder;
  Service service({0, 0, 0, folder.path()});
  ASSERT_TRUE(service.Listen());
  // A reference, not a copy: the sums below are seen only because payments change this very
  // object.
  const Player& account = service.players().Add({});
  TestPlayer player(service, account.uid);
  ASSERT_TRUE(player.Connect());

  const auto claimLogin = [&] {
    task::GetTaskAwardByTaskIDRequest request;
    request.set_task_id(task::TASK_DAILY_FIRST_LOGIN);
    return player
        .Ask<task::GetTaskAwardByTaskIDResponse>(ConstCfg::SVR_TYPE_TASK,
                                                 task::MTID_GET_TASK_AWARD_BY_TASK_ID, request)
        .result();
  };
  const auto pick = [&] {
    task::GetAppOnlineTreeAwardRequest request;
    request.set_tree_type(task::AOTT_APP_FACAI);
    return player
        .Ask<task::GetAppOnlineTreeAwardResponse>(ConstCfg::SVR_TYPE_TASK,
                                                  task::MTID_GET_APP_ONLINE_TREE_AWARD, request)
        .result();
  };
  const auto tree = [&] {
    task::FetchAppOnlineTreeStatusRequest request;
    request.set_tree_type(task::AOTT_APP_FACAI);
    return player
        .Ask<task::FetchAppOnlineTreeStatusResponse>(ConstCfg::SVR_TYPE_TASK,
                                                     task::MTID_FETCH_APP_ONLINE_TREE_STATUS, request)
        .tree_status();
  };

  EXPECT_EQ(claimLogin(), 0);
  EXPECT_EQ(claimLogin(), task::EC_TASK_FINISH);
  // This first look plants the tree, so the pick after it comes too early.
  EXPECT_EQ(tree(), task::AOTS_ARE_PLANTING);
  EXPECT_EQ(pick(), task::EC_TASK_NOT_FINISH);
  EXPECT_EQ(account.money, 1000);

  // An hour back is well past the 600 seconds for ripeness.
  service.store().Run("UPDATE daily_tasks SET begun = begun - 3600");
  EXPECT_EQ(tree(), task::AOTS_ARE_RIPE);
  EXPECT_EQ(pick(), 0);
  EXPECT_EQ(pick(), task::EC_TASK_FINISH);
  EXPECT_EQ(tree(), task::AOTS_PLANTING_END);
  EXPECT_EQ(account.money, 3000);

  // Today's key now matches no row, so the sign-in pays again: 3000 + 1000.
  service.store().Run("UPDATE daily_tasks SET day = day - 1");
  EXPECT_EQ(claimLogin(), 0);
  EXPECT_EQ(account.money, 4000);
}

}  // namespace
