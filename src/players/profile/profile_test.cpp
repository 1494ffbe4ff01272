/*
 * Runs the profile, nickname and head picture code against a TestServer in the same process and
 * checks the records, tips and requests that come of it. The fixture signs in as uid 5 and points
 * the two service addresses at that server. A test sets reply_ and status_, asks through Answered,
 * and then looks at UserInfoData, LastTip or server_.requests. The tests of head addresses,
 * missing games and nickname rules send nothing and compare results directly.
 */
#include <gtest/gtest.h>

#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/session.h"
#include "http/core/test_server.h"
#include "players/profile/nickname_rules.h"
#include "players/profile/player_nick_manager.h"
#include "players/profile/profile_service.h"
#include "state/user_info_data.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {

class ProfileTest : public testing::Test {
 protected:
  void SetUp() override {
    UserInfoData::Inst();
    Session::Inst().SignIn(5, {.OpenId = "o&p", .OpenKey = "k"}, "sign");
    GameUrlConfigManager& urls = GameUrlConfigManager::GetInstance();
    urls.CGI_UserInfoUrl = server_.Url("/info");
    urls.CGI_UserShowNicknameUrl = server_.Url("/names");
    // Reads status_ and reply_ when a request comes in, so a test may change them between two asks
    // without setting a new answer.
    server_.answer = [this](const TestServer::Request&) {
      return TestServer::Answer{.status = status_, .body = reply_};
    };
    QObject::connect(&UserInfoData::Inst(), &UserInfoData::OnSelfInfoUpdate, &owner_, [this] { ++updates_; });
  }
  // Runs before the fixture's members are destroyed, so server_ and owner_ still exist while the
  // services go.
  void TearDown() override { Services::DropAll(); }

  // The count is taken before asking, so requests of earlier cases don't satisfy the wait. It ends
  // once a further request has come and none is open. An `ask` that sends nothing fails here, and
  // the ASSERT leaves only this helper: the test itself goes on.
  void Answered(const std::function<void()>& ask) {
    const size_t before = server_.requests.size();
    ask();
    ASSERT_TRUE(Until([&] { return server_.requests.size() > before && server_.open == 0; }));
    Until([] { return false; }, 0.1);  // the reply is read
  }
  // Empty when there is no tip or the last one is no longer in use, so a case that expects ""
  // expects silence.
  static QString LastTip() {
    const auto& tips = UIManager::Inst().CommonTips();
    return tips.empty() || !tips.back()->IsUsing ? QString() : tips.back()->textContent->Text();
  }

  TestServer server_;
  QByteArray reply_;
  int status_ = 200, updates_ = 0;
  QObject owner_;
};

// The rows build on each other. The first fills Self with "me", which has to survive all the later
// ones; the third leaves "other" in Another, which the refused, malformed and failed replies after
// it must not touch. The first row also gives the uid as text, and it still counts as 5.
TEST_F(ProfileTest, SelfIsOnlyFilledFromItsOwnProfile) {
  const struct {
    const char* reply;
    int status, updates;
    const char *name, *another;
  } cases[] = {
      {R"({"result":0,"uid":"5","username":"me"})", 200, 1, "me", "me"},
      {R"({"result":0,"username":"nobody"})", 200, 0, "me", "nobody"},  // gameuin is 0 on both sides
      {R"({"result":0,"uid":6,"username":"other"})", 200, 0, "me", "other"},
      {R"({"result":-5,"uid":5})", 200, 0, "me", "other"},
      {R"([])", 200, 0, "me", "other"},
      {R"({"result":0,"uid":5})", 500, 0, "me", "other"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.reply);
    reply_ = c.reply;
    status_ = c.status;
    // Both ways of refreshing Self must keep the same rules. The count starts at 0 for each, so an
    // update from the one can't hide a missing one from the other.
    for (const auto ask : {&ProfileService::RequestUpdateSelfInfo, &ProfileService::UpdateSelfInfo}) {
      updates_ = 0;
      Answered([&] { (ProfileService::Inst().*ask)(); });
      EXPECT_EQ(updates_, c.updates);
      EXPECT_EQ(UserInfoData::Inst().Self->uid, 5u);
      EXPECT_EQ(UserInfoData::Inst().Self->userName, c.name);
      EXPECT_EQ(UserInfoData::Inst().Another->userName, c.another);
    }
  }
}

TEST_F(ProfileTest, AProfileThatCannotBeShownSaysWhy) {
  const struct {
    const char* reply;
    int status;
    const char* tip;
  } cases[] = {{R"({"result":-5})", 200, "该账号已注销"},
               {R"({"result":9})", 200, "此棋手详细信息缺失"},
               {"", 404, "网络不佳,请稍后再试 : -10001"},
               {"<html>", 200, ""}};
  for (const auto& c : cases) {
    // Clears the tip of the row before; otherwise the last row, which expects none, would find an
    // old text.
    UIManager::Inst().HideAllCommonTip();
    reply_ = c.reply;
    status_ = c.status;
    Answered([] { ProfileService::Inst().ShowUserInfoPanel("林 &uid=1", DstEnum::name); });
    EXPECT_EQ(LastTip(), c.tip);
  }
  // The key has to arrive as one value: the space becomes %20, & becomes %26 and = becomes %3D.
  // Unescaped, "&uid=1" would be read as a parameter of its own.
  EXPECT_EQ(server_.requests.back().target,
            "/info?srcuid=5&username=%E6%9E%97%20%26uid%3D1&isfrombrisagame=1");
}

TEST_F(ProfileTest, AReplyAfterSigningOutIsDropped) {
  reply_ = R"({"result":0,"uid":5,"username":"me"})";
  Answered([] {
    ProfileService::Inst().ShowUserInfoPanel("5", DstEnum::uid);
    ProfileService::Inst().RequestUpdateSelfInfo();
    // Signs out in the same turn as the two asks, before the event loop can deliver a reply. The
    // reply is a good one about uid 5, so only the sign-out keeps it from filling Self.
    Session::Inst().LogOut();
  });
  EXPECT_EQ(updates_, 0);
  EXPECT_TRUE(UserInfoData::Inst().Self->userName.isEmpty());
}

// Each mark in the results gives one sign, and an x gives none. At grade 25 the empty history
// needs 15 wins to rise and 13 losses to fall; "110x10" holds three wins and two losses, which
// leaves 12 and 11.
TEST_F(ProfileTest, GamesThatAreMissingToTheNextGrade) {
  const struct {
    int grade;
    const char *results, *signs;
    std::array<int, 4> missing;  // two up, one up, one down, two down
  } cases[] = {
      {0, "", "", {8, 6, 0, 0}},
      {0, "000", "---", {0, 6, 0, 0}},
      {0, "0011110000", "--++++----", {0, 2, 0, 0}},
      {0, "111111", "++++++", {2, 0, 0, 0}},  // the step of one grade is earned, and waits
      {0, "1111110000", "++++++----", {0, 1, 0, 0}},
      {25, "110x10", "++-+-", {0, 12, 11, 0}},
      {25, "", "", {0, 15, 13, 17}},
      {26, "", "", {0, 0, 13, 17}},
      {27, "", "", {0, 0, 0, 0}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.grade << " " << c.results);
    const UserPtr user = ProfileService::ParseUserInfo(
        Json::MakeMap({{"result", 0}, {"dan", c.grade}, {"danrecentroundinfo", c.results}}));
    EXPECT_EQ(user->recent, c.signs);
    EXPECT_EQ(user->nCondition, c.missing);
    // The reply doesn't mention the setting, so this checks that a record shows its games by
    // default.
    EXPECT_FALSE(user->hide_game_record);
  }
}

// Face 105 gives the custom address, with uid and face together in the one placeholder. Face 0
// takes the platform's address if there is one, else the default picture; default faces are
// written with two digits, so 1 becomes 01.
TEST_F(ProfileTest, HeadAddresses) {
  ShowTypeManager::GetInstance().PCCustomHeaderUrl = "c/{0}";
  ShowTypeManager::GetInstance().PCDefaultHeaderUrl = "d/{0}";
  EXPECT_EQ(ProfileService::GetHeadUrl(105, 123, "p"), "c/123/105");
  EXPECT_EQ(ProfileService::GetHeadUrl(0, 123, "p"), "p");
  EXPECT_EQ(ProfileService::GetHeadUrl(1, 123, "p"), "d/01");
  EXPECT_EQ(ProfileService::GetHeadUrl(0, 123, ""), "d/00");
}

TEST_F(ProfileTest, NamesAreAskedForOnce) {
  reply_ = R"({"result":0,"dstuserdata":[{"uid":8,"displayname":""},{"uid":9,"displayname":"nine"}]})";
  QStringList names;
  const auto ask = [&](const std::vector<qint64>& uids) {
    PlayerNickManager::Inst().GetPlayerNick(
        uids, &owner_, [&](const QString& name) { names << name; }, "fallback");
  };
  PlayerNickManager::Inst().nickNameDict[7] = "seven";
  Answered([&] { ask({8, 7, 9}); });
  // The known name comes first although 7 was asked for second, since it needs no reply. Player 8
  // has an empty display name and gets the fallback.
  EXPECT_EQ(names, (QStringList{"seven", "fallback", "nine"}));
  EXPECT_EQ(server_.requests.back().body, R"({"srcuid":5,"dstuidlist":[8,9]})");
  // Not wrapped in Answered: both names must be given before the call returns. That makes 3 + 2 =
  // 5 names with still one request, so the empty name of 8 is remembered as well.
  ask({8, 9});
  EXPECT_EQ(names.size(), 5);
  EXPECT_EQ(server_.requests.size(), 1u);
}

// The counter is half the width, where a Chinese character is 2 wide, and a half goes to the even
// number: "abc" is 1.5 and shows 2, "abcde" is 2.5 and also shows 2, eleven letters are 5.5 and
// show 6.
TEST(NicknameRules, LengthAndCharacters) {
  const struct {
    const char* name;
    bool good;
    const char* counter;
  } cases[] = {{"ab", false, "1/5"},    {"abc", true, "2/5"},           {"围棋之道", true, "4/5"},
               {"abcde", true, "2/5"},  {"一二三四五六", false, "6/5"}, {"abcdefghijk", false, "6/5"},
               {"a b c", false, "2/5"}, {"a_bc", false, "2/5"}};
  for (const auto& c : cases) {
    EXPECT_EQ(NicknameRules::Check(c.name).isEmpty(), c.good) << c.name;
    EXPECT_EQ(NicknameRules::Counter(c.name), c.counter) << c.name;
  }
  EXPECT_EQ(NicknameRules::StartOf("abcdefgh"), "abc");
  EXPECT_EQ(NicknameRules::StartOf("围棋ab"), "围棋ab");
}

}  // namespace
