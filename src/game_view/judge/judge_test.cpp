/*
 * Feeds replies of the judgement services and of the game server through the readers into a score
 * view, and compares the texts it then shows. The two table tests run a reply through
 * PosJudgeService's static readers first, so no request is sent; the game server's message goes to
 * the view directly. Only the nickname test talks to a server, a local one.
 */
#include <gtest/gtest.h>

#include "engine/singleton.h"
#include "foundation/config/game_url_config_manager.h"
#include "game/messages/game_judgement.pb.h"
#include "game_view/judge/gaming_cur_score_view.h"
#include "game_view/judge/pos_judge_service.h"
#include "http/core/test_server.h"
#include "players/profile/player_nick_manager.h"

namespace {

class Judgement : public testing::Test {
 protected:
  void TearDown() override { Services::DropAll(); }
  // Joins the six texts in one fixed order, black before white, so a row of a table can state them
  // as one string. A view that was given no figures yields just the five bars.
  std::string Figures() const {
    return QStringList{score.textBlackScore->Text(), score.textWhiteScore->Text(), score.textBlackEat->Text(),
                       score.textWhiteEat->Text(),   score.textSummary->Text(),    score.textRule->Text()}
        .join(u'|')
        .toStdString();
  }
  GamingCurScoreView score;
};

TEST_F(Judgement, ByTerritory) {
  struct Case {
    const char* judged;
    const char* figures;  // empty: no judgement
  };
  // In the first row "60.5" is cut to 60, so black leads by 60 - 6.5 - 52 = 1.5. A komi of 375 is
  // read as 7.5 points, while 750 gives the same by plain division. An even result is shown as a
  // black lead of 0.
  const Case cases[] = {
      {R"({"fKomi":650,"BlackPoints":"60.5","WhitePoints":"52","BlackCapture":3,"WhiteCapture":1,"BoardSize":19})",
       "60目|52目|提子 3|提子 1|黑领先 1.5 目|黑贴6.5目"},
      {R"({"fKomi":375,"BlackPoints":"60","WhitePoints":"60"})",
       "60目|60目|提子 0|提子 0|白领先 7.5 目|黑贴7.5目"},
      {R"({"fKomi":750,"BlackPoints":"67","WhitePoints":"60"})",
       "67目|60目|提子 0|提子 0|白领先 0.5 目|黑贴7.5目"},
      {R"({"fKomi":0,"BlackPoints":"6","WhitePoints":"6"})", "6目|6目|提子 0|提子 0|黑领先 0 目|黑贴0目"},
      {R"({"fKomi":650,"BlackPoints":"many","WhitePoints":"52"})", ""},
      {R"(7)", ""},
  };
  for (const Case& c : cases) {
    const Json judged = Json::Parse(QByteArray(c.judged));
    for (const Json& form : {judged, Json(QString::fromUtf8(c.judged))}) {  // as an object, or as its text
      const auto rsp = PosJudgeService::ReadJudgement(Json::MakeMap({{"pos_judge_rsp", form}}));
      EXPECT_EQ(rsp.has_value(), *c.figures != 0) << c.judged;
      if (!rsp) continue;
      score.SetScoreInfo(*rsp);
      EXPECT_EQ(Figures(), c.figures);
    }
  }
  EXPECT_FALSE(PosJudgeService::ReadJudgement(Json::MakeMap()));
}

TEST_F(Judgement, ByArea) {
  struct Case {
    const char* reply;
    int handicap;
    const char* figures;
  };
  // With a rule and no handicap, 185 of 361 points give 185 - 180.5 - 3.75 = 3/4. Handicap 3 costs
  // black 1.5: 180 - 180.5 - 1.5 = -2. The row without chess_rule counts both sides directly: 40 -
  // 45 - 6.5 = -11.5.
  const Case cases[] = {
      {R"({"ret":0,"chess_rule":"1","board_size":"19","komi":"7.5","black_points":"185","black_capture":"4"})",
       0, "185子|176子|提子 4|提子 0|黑领先 3/4 子|黑贴3又3/4子"},
      {R"({"ret":0,"chess_rule":"1","board_size":"19","komi":"0","black_points":"180"})", 3,
       "180子|181子|提子 0|提子 0|白领先 2 子|黑贴1又1/2子"},
      {R"({"ret":0,"chess_rule":"1","board_size":"19","komi":"7.5","black_points":"181"})", 1,
       "181子|180子|提子 0|提子 0|黑领先 1/2 子|黑贴0子"},
      {R"({"ret":0,"komi":6.5,"black_points":40,"white_points":45})", 0,
       "40子|45子|提子 0|提子 0|白领先 11又1/2 子|黑贴6又1/2子"},
      {R"({"ret":5,"chess_rule":"1"})", 0, ""},
  };
  for (const Case& c : cases) {
    const auto rsp = PosJudgeService::ReadChinaJudgement(Json::Parse(QByteArray(c.reply)), c.handicap);
    EXPECT_EQ(rsp.has_value(), *c.figures != 0) << c.reply;
    if (!rsp) continue;
    score.SetScoreInfoChinaRule(*rsp);
    EXPECT_EQ(Figures(), c.figures);
  }
}

TEST_F(Judgement, FromTheGameServer) {
  proto::game::CalculateHttpResponse rsp;
  rsp.set_black_points("50");
  rsp.set_white_points("48");
  rsp.set_komi("6.5");
  rsp.set_black_capture(3);
  score.SetScoreInfo(rsp);
  // The view must stay untouched until both captures are set.
  EXPECT_EQ(Figures(), "|||||") << "white's captures are missing";
  rsp.set_white_capture(2);
  score.SetScoreInfo(rsp);
  // Captures are added to the points here: 50 + 3 against 48 + 2, and 53 - 50 - 6.5 = -3.5.
  EXPECT_EQ(Figures(), "53目|50目|提子 3|提子 2|白领先 3.5 目|黑贴6.5目");
}

TEST_F(Judgement, ALateNameDoesNotReachTheNextGame) {
  TestServer server;
  server.answer = [](const TestServer::Request&) {
    return TestServer::Answer{.body = R"({"result":0,"dstuserdata":[{"uid":1,"displayname":"晚"}]})"};
  };
  GameUrlConfigManager::GetInstance().CGI_UserShowNicknameUrl = server.Url("/names");
  PlayerNickManager& names = PlayerNickManager::Inst();
  names.nickNameDict[2] = "林";
  score.InitModule({.wUid = 1, .bUid = 2, .wName = "白", .bName = "黑", .getName = true});
  EXPECT_EQ(score.textWhiteName->Text(), "白");
  EXPECT_EQ(score.textBlackName->Text(), "林");
  score.InitModule({.wUid = 3, .bUid = 4, .wName = "甲", .bName = "乙", .getName = false});
  // Waits until the answer for uid 1 has arrived; checked earlier, the name below would prove
  // nothing.
  ASSERT_TRUE(Until([&] { return names.nickNameDict.contains(1); }));
  EXPECT_EQ(score.textWhiteName->Text(), "甲");
}

}  // namespace
