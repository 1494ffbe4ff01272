/*
 * Tests the shared state: the signed-in player's record, values derived from a user, the game
 * state, the version number and the room clocks. The cases work on the real singletons, so the
 * fixture gives them a temporary data folder and drops the services afterwards. Time is moved by
 * an injected clock or by ticking the frame loop, without waiting.
 */
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QTemporaryDir>

#include "engine/clock.h"
#include "engine/storage/files.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "platform/profile.h"
#include "state/game_manager.h"
#include "state/game_timer_manager.h"
#include "state/player_login_data_mgr.h"
#include "state/user_info_data.h"

namespace {

class StateTest : public testing::Test {
 protected:
  void SetUp() override { SetDataFolder(folder.path()); }
  void TearDown() override {
    // Undoes the fake time and device that single tests set, so that the next one doesn't inherit
    // them.
    Clock::Inst().SetNow({});
    AppRoot::SetProfile(PlatformProfile::Desktop());
    Services::DropAll();
  }
  QTemporaryDir folder;
};

TEST_F(StateTest, SelfFollowsTheSessionAndLogOutTakesARightsAway) {
  // Fetched before SignIn, because the record takes its uid from the session's signal and would
  // miss one sent earlier.
  auto& players = UserInfoData::Inst();
  EXPECT_TRUE(players.Self->hide_game_record);
  EXPECT_EQ(players.FirstWinLevel(), 1);
  Session::Inst().SignIn(77, {.AccountType = 1}, "sign");
  EXPECT_EQ(players.Self->uid, 77u);
  players.Self->IsGM = true;
  players.Self->grade_old = 18;
  Session::Inst().LogOut();
  EXPECT_EQ(players.Self->uid, 0u);
  EXPECT_FALSE(players.Self->IsGM);
  EXPECT_EQ(players.Self->grade_old, 18);
  EXPECT_TRUE(Session::Inst().sign.isEmpty());
}

TEST_F(StateTest, AUsersDerivedValues) {
  struct Badge {
    int ai, occupation, gender, grade;
    const char* name;
  };
  for (const Badge& b :
       {Badge{1, 2, 0, 110, "4doge"}, Badge{1, 2, 0, 109, "1doge"}, Badge{1, 0, 0, 0, "3doge"},
        Badge{0, 1, 0, 0, "P1"}, Badge{0, 1, 1, 0, "p2"}, Badge{0, 2, 2, 0, ""}, Badge{0, 0, 0, 0, ""}}) {
    User user;
    user.ai = b.ai;
    user.occupation = b.occupation;
    user.gender = b.gender;
    user.grade_old = b.grade;
    EXPECT_EQ(user.AuthenticationSpriteName(), b.name);
  }
  User member;
  member.member_type = 2;
  member.member_end_date = 1000;
  // The clock counts milliseconds and the end date seconds: 1'000'000 ms is second 1000, in which
  // the membership still counts, and one second later it has ended.
  Clock::Inst().SetNow([] { return 1'000'000; });
  EXPECT_EQ(member.Viptype(), 2);
  Clock::Inst().SetNow([] { return 1'001'000; });
  EXPECT_EQ(member.Viptype(), 0);

  Session::Inst().info.AccountType = 1;
  // Account type 1 takes the second code of a row, so 10 means that the desktop profile reports
  // itself as Andorid_IPAD.
  EXPECT_EQ(User::clientType(), 10);
  AppRoot::SetProfile(PlatformProfile::Phone());
  EXPECT_EQ(User::clientType(), 3);
  Session::Inst().info.AccountType = 9;
  EXPECT_EQ(User::clientType(), 6);
}

TEST_F(StateTest, GameStateIsAnnouncedEvenWhenItStays) {
  int announced = 0;
  QObject owner;
  Msgs::Inst().Reg(eEventType::GAME_STATE_CHANGED, &owner, [&](const Args& args) {
    EXPECT_EQ(Arg<GameStateDef>(args, 0), GameStateDef::MatchGame);
    EXPECT_EQ(Arg<int>(args, 0), 16);
    ++announced;
  });
  GameManager::Inst().SetGameState(GameStateDef::MatchGame);
  GameManager::Inst().SetGameState(GameStateDef::MatchGame);
  EXPECT_EQ(announced, 2);
  EXPECT_TRUE(Overlaps(GameManager::Inst().GameState(), GameStateDef::InGame));
}

TEST_F(StateTest, TheFirstLaunchIsOncePerInstallation) {
  PersistedKeys::Reload();
  EXPECT_TRUE(GameManager::Inst().CheckFirstOpenGame());
  // Reloading the keys plays a restart, so this answer has to come from what the first launch
  // stored.
  PersistedKeys::Reload();
  EXPECT_FALSE(GameManager::Inst().CheckFirstOpenGame());
}

TEST_F(StateTest, TheVersionAsANumber) {
  QCoreApplication::setApplicationVersion("1.2.03");
  EXPECT_EQ(PlayerLoginDataMgr::Inst().GetIntVersion(), 1203);
  QCoreApplication::setApplicationVersion("1.2-beta");
  EXPECT_EQ(PlayerLoginDataMgr::Inst().GetIntVersion(), 0);
  QCoreApplication::setApplicationVersion({});
}

struct Room : ClockedRoom {
  GameTimeData clock;
  GameTimeData* ClockData() override { return &clock; }
  int ColorToMove() const override { return 1; }
};

TEST_F(StateTest, AMoveInByoyomiRefillsThePeriodOnlyWhileOneIsLeft) {
  GameTimeData clock;
  clock.SetPlayerUid(10, 20);
  clock.InitBothGameTime(0, 30, 3, 180);
  // Black has 3 seconds of the period and two periods left; the move brings back the full 30 given
  // to InitBothGameTime.
  clock.SynGameTime(1, 0, 3, 2, 180);
  clock.SetCurrentPlayerByUid(10);
  EXPECT_EQ(clock.GetCurLeftTime(1), 30);
  clock.SynGameTime(1, 0, 0, 0, 180);
  clock.SetCurrentPlayer(1);
  EXPECT_EQ(clock.GetCurLeftTime(1), 0);
  // Uid 99 holds neither colour, so its values are dropped and the period's base stays 30.
  clock.InitGameTimeByUid(99, 600, 600, 9, 9);
  EXPECT_EQ(clock.DuMiaoBase(), 30);
}

TEST_F(StateTest, WhileAPlayerIsOfflineOnlyTheirGraceRuns) {
  GameTimeData clock;
  clock.SetPlayerUid(10, 20);
  clock.InitBothGameTime(600, 30, 3, 180);
  clock.SetOffLinePlayerUid(20);
  EXPECT_EQ(clock.SetOffLinePlayerUid(10), 1);
  // Both are offline and white is to move, yet black's grace alone drops, from 180 to 179, and
  // white's main time stays whole.
  clock.FixUpdateGameTimeTimer(2, 1);
  EXPECT_EQ(clock.GetCurOfflineTime(1), 179);
  EXPECT_EQ(clock.GetCurOfflineTime(2), 180);
  EXPECT_EQ(clock.GetUseJuShi(2), 0);
  // Going back to RGS_PLAY doesn't restart the countdown; Reset does, and it keeps the base of
  // 600.
  clock.SetGameState(RoomGameStatus::RGS_READY);
  clock.SetGameState(RoomGameStatus::RGS_PLAY);
  EXPECT_FALSE(clock.IsTimerActiver());
  clock.Reset();
  EXPECT_TRUE(clock.IsTimerActiver());
  EXPECT_EQ(clock.JuShiBase(), 600);
}

TEST_F(StateTest, RoomsAreCountedOnceASecondUntilTheyEnd) {
  Room older;
  older.clock.InitBothGameTime(600, 30, 3, 180);
  GameTimerManager::Inst().AddRoom("key", &older);
  FrameLoop::Inst().TickSeconds(10);
  EXPECT_EQ(older.clock.GetUseJuShi(1), 10);
  {
    Room newer;
    newer.clock.InitBothGameTime(600, 30, 3, 180);
    GameTimerManager::Inst().AddRoom("key", &newer);
    GameTimerManager::Inst().RemoveRoom("key", &older);  // not its entry any more
    FrameLoop::Inst().TickSeconds(5);
    EXPECT_EQ(newer.clock.GetUseJuShi(1), 5);
    EXPECT_EQ(older.clock.GetUseJuShi(1), 10);
  }
  // The block has destroyed the newer room, so these ticks would reach a dead pointer if its
  // destructor had left the entry in place.
  FrameLoop::Inst().TickSeconds(2);  // the newer one took itself out
}

}  // namespace
