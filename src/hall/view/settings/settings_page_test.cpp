/*
 * Tests the settings page and the account-linking page from the press to its effects: the stored
 * XML file, the announced event, the request sent, and the state that the control shows
 * afterwards. The gateway is a recorded one whose replies and time-outs the tests give themselves,
 * while account linking talks to a local HTTP server. A view has to be registered before it is
 * shown, and event listeners are set up before the first press.
 */
#include "foundation/endpoints.h"
#include "foundation/settings/xml_setting.h"
#include "game/test_session.h"
#include "hall/view/settings/ui_connect_account_view.h"
#include "hall/view/settings/ui_setting_view.h"
#include "hall/view/ui_main_page_base.h"
#include "http/core/test_server.h"
#include "players/messages/user_info_panel_svr.pb.h"
#include "problems/messages/game_ld_random.pb.h"
#include "problems/problems_services.h"

namespace {

class SettingsPage : public SessionTest {
 protected:
  UISettingView* Open() {
    UIManager::Inst().RegisterView<UISettingView>(UIType::UISetting);
    return UIManager::Inst().ShowUI<UISettingView>(UIType::UISetting);
  }
  // Reads the file from disk and not the settings in memory, so a change that was never saved is
  // noticed.
  QByteArray File() const { return ReadWholeFile(folder.filePath("Config/ConfigSetting.xml")); }
};

TEST_F(SettingsPage, EachControlStoresAndAnnouncesItsOption) {
  using V = UISettingView;
  // Each row gives a toggle, the piece of XML that its press must leave behind, and the event with
  // its arguments; an empty event means that nothing is announced. Rows run in order on one page:
  // hiding all chat after choosing grade 26 leaves 26 stored, though the event says 1 and -8.
  const struct {
    UIToggle* const V::*toggle;
    const char *stored, *event;
  } options[] = {
      {&V::togBGM, "<music>1<", "Music true"},
      {&V::togPiecesTimer, "<pieceCount>0<", "PiecesTimer false"},
      {&V::togFollowPiece, "<StoneSwitch>0<", "ConfirmFollowPiece 0"},
      {&V::togBoardStyle_1, "<boardStyle>1<", "SetBoardStyle true"},
      {&V::togGameConfirm19, "<putStoneConfirmPlayer19>0<", ""},
      {&V::togGameConfirm13, "<putStoneConfirmPlayer13>0<", ""},
      {&V::togGameConfirm9, "<putStoneConfirmPlayer9>1<", ""},
      {&V::togGameCoordinate, "<axisStateGame>1<", "SetAxisPlayerState true"},
      {&V::togGamePieceSound, "<soundPlayer>0<", "SetSoundPlayer false"},
      {&V::togWatchSound, "<soundWatch>0<", "SetSoundWatch false"},
      {&V::togWatchCoordinate, "<axisStateLive>1<", "SetAxisWatchState true"},
      {&V::togWatchShowGrade9Msg, "<LiveShieldGrade>26<", "SetLiveSheildType 2 26"},
      {&V::togWatchHideAllMsg, "<LiveShieldGrade>26<", "SetLiveSheildType 1 -8"},
      {&V::togLadCoordinate, "<axisStateLad>1<", "SetAxisLadState true"},
      {&V::togLadSound, "<soundLad>0<", "SetSoundLad false"},
      {&V::togLadConfirm, "<putStoneConfirmLad>0<", ""},
      {&V::togLadShowClasses, "<LadShowType>0<", "SetLadShowType false"},
      {&V::togUseJudgeInImmersion, "<UseJudgeImmerse>0<", "SetUseJudgeImmerse false"},
  };
  const QString prefix = "SETTING_ITEM_CHANGED";
  QStringList keys;
  // The first word of an event completes its key: "Music true" gives the prefix followed by Music.
  // Rows can share a key, and a key listened to twice would be heard twice.
  for (const auto& option : options) keys += prefix + QString(option.event).section(' ', 0, 0);
  keys.removeDuplicates();
  Heard heard(keys);
  UISettingView* view = Open();
  for (const auto& [toggle, stored, event] : options) {
    (view->*toggle)->Press();
    EXPECT_TRUE(File().contains(stored)) << stored;
    EXPECT_EQ(heard.Take().join(',').remove(prefix), event);
  }

  // Opened anew on all these changes, it shows them and only asks the servers.
  view->Close();
  // With the file gone, any store during the opening would write it again, so an empty file below
  // shows that displaying the options saves nothing.
  QFile::remove(folder.filePath("Config/ConfigSetting.xml"));
  gateway->sent.clear();
  view = Open();
  EXPECT_TRUE(view->togWatchHideAllMsg->IsOn() && view->togBGM->IsOn() && !view->togLadSound->IsOn());
  EXPECT_TRUE(File().isEmpty());
  EXPECT_TRUE(heard.Take().isEmpty());
  EXPECT_EQ(gateway->Ids(), (std::vector<int>{user_info_panel_svr::MTID_GET_PRIVACY_CONFIG, 105}));
}

TEST_F(SettingsPage, ARefusedChangeIsTakenBackWithoutASecondQuestion) {
  UserInfoData::Inst().Self->hide_game_record = false;
  UserInfoData::Inst().Self->occupation = 1;
  UISettingView* view = Open();
  // Choosing a direction asks before it is stored. After the no, the old toggle is on again, and
  // the empty last tip shows that switching back raised no new question.
  view->togScreenDir_1->Press();
  AnswerTip(false);
  EXPECT_TRUE(view->togScreenDir_0->IsOn());
  EXPECT_EQ(XmlSetting::Inst().m_screenDir, 0);
  EXPECT_EQ(LastTip(), "");

  // The records are shown at first, so this press tries to hide them, which an occupation above 0
  // forbids.
  view->togShowMyRecord->Press();
  EXPECT_EQ(LastTip(), "认证用户不能隐藏战绩信息");
  AnswerTip(true);
  EXPECT_TRUE(view->togShowMyRecord->IsOn());
}

TEST_F(SettingsPage, ALinkedAccountIsToldAlsoAfterItsPageWasClosed) {
  TestServer server;
  Endpoints::Set(Endpoint::AdaptorHost, server.Url(""));
  server.answer = [](const auto&) { return TestServer::Answer{.body = R"({"op_code": 0})"}; };
  UIManager::Inst().RegisterView<UIConnectAccountView>(UIType::UIConnectAccount);
  auto* view = UIManager::Inst().ShowUI<UIConnectAccountView>(UIType::UIConnectAccount, MakeArgs(true));
  view->btnUnbind->Press();
  // Closed before the reply has been handled; the result must be told all the same.
  view->Close();
  EXPECT_TRUE(Until([] { return LastTip().startsWith("已取消关联"); }));
  // The server ends with this test, so its address must not stay behind for others.
  Endpoints::Reset();
}

TEST_F(SettingsPage, TheRandomProblemKeepsItsOptionsOnASlowLink) {
  using namespace proto::game_ld_random;
  constexpr int kServer = ConstCfg::GAME_LD_RANDOM_SVR;
  StartProblemsServices();
  UISettingView* view = Open();
  view->togLadOneChance->Press();
  EXPECT_EQ(gateway->Count(GAME_LD_RANDOM_SET_CONFIG), 0) << "the level that goes with it isn't known yet";

  GameLdRandomGetConfigResponse config;
  config.set_result(0);
  config.set_max_retry(2);
  config.set_level(5);
  gateway->Reply(kServer, GAME_LD_RANDOM_GET_CONFIG, config);
  UIManager::Inst().RegisterView<UIMainPagePCView>(UIType::UIMainPage);
  UIManager::Inst().ShowUI(UIType::UIMainPage);  // asks for everything anew
  // One chance is sent along with level 5 from the reply above, since a request carries both
  // values.
  view->togLadOneChance->Press();
  const auto sent = gateway->Last<GameLdRandomSetConfigRequest>(GAME_LD_RANDOM_SET_CONFIG);
  EXPECT_EQ(sent.max_retry(), 1);
  EXPECT_EQ(sent.level(), 5);
  // This reply still says two chances, but it answers a question put before the choice and must
  // not undo it.
  gateway->Reply(kServer, GAME_LD_RANDOM_GET_CONFIG, config);
  EXPECT_TRUE(view->togLadOneChance->IsOn()) << "the server was asked before the choice";
  // Without an answer to the change, the page goes back to the last state known from the server,
  // two chances.
  gateway->TimeOut(kServer, GAME_LD_RANDOM_SET_CONFIG);
  EXPECT_TRUE(view->togLadTwoChance->IsOn()) << "the choice was lost";
}

}  // namespace
