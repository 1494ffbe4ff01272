/*
 * Tests the matching view and the hall of fields against the fake gateway, then draws both in the
 * desktop and phone layouts. A test opens a view, answers as the server or lets frame loop time
 * pass, and checks the requests counted, the texts shown and which views are still there. Much of
 * the input sits in singletons such as GameConfigMgr and LADChoiceData, which have to be filled
 * before the hall opens, since it builds its rows then. The drawn tests need the whole UI root and
 * so have a fixture of their own.
 */
#include <QtQml/QQmlExtensionPlugin>

#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/settings/app_data.h"
#include "game/game_hooks.h"
#include "game/messages/room.pb.h"
#include "game/session/game_result_data.h"
#include "game/test_session.h"
#include "game/view/ui_game_choice_view_base.h"
#include "game/view/ui_match_game_view.h"
#include "platform/profile.h"
#include "problems/library/lad_choice_data.h"
#include "problems/random/lad_do_one_random_service.h"
#include "problems/stages/lad_passthrough_data.h"
#include "problems_versus/messages/game_match.pb.h"
#include "ui/ui_root.h"

// A static QML plugin is linked in only when something refers to it; without these lines the QML
// modules wouldn't be found at run time.
Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)
Q_IMPORT_QML_PLUGIN(Client_GamePlugin)

namespace {

using Kind = PlayTypeItem::ChoiceSceneType;
constexpr int kMatch = 100130, kCancel = 100139;

std::shared_ptr<PlayTypeItem::PlayTypeInfo> Field(int id) {
  auto field = std::make_shared<PlayTypeItem::PlayTypeInfo>();
  field->SceneID = id;
  field->JuShi = 600;
  field->DuMiao = 30;
  field->OverTimeCount = 3;
  return field;
}

class Screens : public SessionTest {
 protected:
  void SetUp() override {
    SessionTest::SetUp();
    UIManager::Inst().RegisterView<UIMatchGameView>(UIType::UIMatchGame);
    UIManager::Inst().RegisterView<UIGameChoiceView_PC>(UIType::UIGameChoice);
  }
  // Forgets the requests recorded so far, so the counts in a test start from its latest Open. The
  // view pointer isn't cleared when the view closes; ask IsOpen before using it again.
  void Open(int field, Kind kind = Kind::New_Board_19) {
    gateway->sent.clear();
    view = UIManager::Inst().ShowUI<UIMatchGameView>(UIType::UIMatchGame, MakeArgs(Field(field), kind));
  }
  bool IsOpen() const { return UIManager::Inst().GetExistUIView(UIType::UIMatchGame); }
  UIMatchGameView* view = nullptr;
};

// Each field takes one of three ways: 105 and 77, which is in the list set here, send the match
// request and become the SceneId; 201 asks for a problem battle instead; 108 asks nobody, so
// SceneId keeps the -1 that Reset left.
TEST_F(Screens, MatchingAsksOnlyForOpenFields) {
  GameConfigMgr::Inst().GrayGameChoiceSceneList = {77};
  for (const int field : {105, 77, 201, 108}) {
    GameResultData::Inst().Reset();
    Open(field);
    const bool asks = field == 105 || field == 77;
    EXPECT_EQ(gateway->Count(kMatch), asks ? 1 : 0);
    EXPECT_EQ(GameResultData::Inst().SceneId, asks ? field : -1);
    EXPECT_EQ(gateway->Count(proto::game_match::GMS_START_AUTO_MATCH_REQUEST), field == 201 ? 1 : 0);
    EXPECT_TRUE(view->textInfo_1->Text().contains("10 ")) << "the field's own texts, matched or not";
    FrameLoop::Inst().Tick();
    // One tick after opening, the countdown stands at 59.
    EXPECT_TRUE(view->textMatchingTip->Text().contains("<b>59</b>"));
    view->btnCancel->Press();
    EXPECT_FALSE(IsOpen());
    // Cancelling sends both stop requests whatever the field is, even for 108, where nothing was
    // asked.
    EXPECT_EQ(gateway->Count(kCancel), 1);
    EXPECT_EQ(gateway->Count(proto::game_match::GMS_STOP_AUTO_MATCH_REQUEST), 1);
    FrameLoop::Inst().Tick();
  }
}

// Walks through three ways back. A reconnect after which the manager knows of no game repeats the
// match request, making it two; the answer 108002 makes the view ask for the game lock; and a
// ready message with no start after it makes the view fetch the game itself, which closes the view
// once that game turns out to be in play.
TEST_F(Screens, MatchingFindsItsWayAfterALoss) {
  Open(105);
  Fire(eEventType::OnFGWChannelConnected);
  Fire(eEventType::OnQueryGameSvrMgrLock, MakeArgs(1));  // the manager is back, and knows of no game
  EXPECT_EQ(gateway->Count(kMatch), 2);

  proto::room::AutoInviteResponse alreadyPlaying;
  alreadyPlaying.set_result(108002);
  gateway->Reply(ConstCfg::GAME_SVR_MGR, kMatch, alreadyPlaying);
  EXPECT_EQ(gateway->Count(proto::room::RM_QUERY_GAME_LOCK_REQUEST), 1);

  Open(105);
  proto::game::GameSvrRoomMsgResponse ready;
  ready.set_result(0);
  FromGame(proto::game::GC_READY_REQUEST, ready);
  FrameLoop::Inst().TickSeconds(6);  // and no start
  EXPECT_EQ(gateway->Count(proto::game::GC_FETCH_GAME_ENV_REQUEST), 1);
  proto::game::FetchGameEnvResponse game;
  game.set_result(0);
  game.set_game_state(proto::room::RGS_PLAY);
  game.mutable_game_rule()->set_boardsize(9);
  game.mutable_game_rule()->set_black_uid(kMe);
  for (const int uid : {kMe, kOther}) {
    proto::game::GameUserInfo* player = game.add_game_users();
    player->set_uid(uid);
    // The uids 1 and 2 serve as stone colours too, which gives the players two different ones.
    player->set_stone_color(uid);
  }
  FromGame(proto::game::GC_FETCH_GAME_ENV_REQUEST, game);
  EXPECT_FALSE(IsOpen()) << "also before the first move";
}

// The first 61 seconds end in a tip and one cancel. A yes sends the second match request, and the
// next 61 seconds bring the second cancel and leave a tip open again. The game that starts then
// must take away both the view and that tip, with a third cancel.
TEST_F(Screens, TimeIsUp) {
  Open(105);
  FrameLoop::Inst().TickSeconds(61);
  EXPECT_EQ(LastTip(), "匹配超时，是否要重新匹配？");
  EXPECT_EQ(gateway->Count(kCancel), 1);
  AnswerTip(true);
  EXPECT_EQ(gateway->Count(kMatch), 2);
  FrameLoop::Inst().TickSeconds(61);
  EXPECT_EQ(gateway->Count(kCancel), 2);
  Msgs::Inst().Fire(eEventType::NOTFIY_GAME_START);
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(LastTip(), "") << "a yes now would look for another game";
  EXPECT_EQ(gateway->Count(kCancel), 3);
}

TEST_F(Screens, TheManagersAnswer) {
  Open(105);
  proto::room::AutoInviteResponse reply;
  reply.set_result(0);
  reply.set_playing_type(proto::game::E_PlayingType_Leisure);
  gateway->Reply(ConstCfg::GAME_SVR_MGR, kMatch, reply);
  EXPECT_EQ(view->textDes->Text(), "友谊赛");
  // Only the result changes here; the playing type set above is still in the message. A refusal
  // closes the view that the 0 had left open.
  reply.set_result(108098);
  gateway->Reply(ConstCfg::GAME_SVR_MGR, kMatch, reply);
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(LastTip(), "金币数量不足(胜负金币 + 门票)");
}

class Hall : public Screens {
 protected:
  UIGameChoiceView_PC* OpenHall(Kind kind) {
    return UIManager::Inst().ShowUI<UIGameChoiceView_PC>(UIType::UIGameChoice, MakeArgs(kind));
  }
};

// Field 110 drops out, so row 0 is 111 and row 1 is 112. 111 has no Pay and reads as free; 112
// shows its win of 200 above its ticket of 100. The style 2 of 111 is the first that isn't yellow.
TEST_F(Hall, ListsTheConfiguredFieldsAndMatchesOnThem) {
  auto group = std::make_shared<PlayTypeItem::SceneTypeInfos>();
  group->roadType = Kind::FlyCut;
  for (const int field : {110, 111, 112}) group->Add(Field(field));
  group->typeInfos[0]->PlayTypeStyle = 1;  // not listed
  group->typeInfos[1]->ItemBGStyle = 2;
  group->typeInfos[2]->Pay = "100";
  group->typeInfos[2]->Win = "200";
  GameConfigMgr::Inst().GameChoiceConfigList = {group};
  UIGameChoiceView_PC* hall = OpenHall(Kind::FlyCut);
  ASSERT_EQ(hall->fields->Count(), 2);
  EXPECT_EQ(hall->fields->Value(0, "time"), "免费");
  EXPECT_EQ(hall->fields->Value(0, "yellow"), false);
  EXPECT_EQ(hall->fields->Value(1, "time"), "200\n(门票100)");
  EXPECT_TRUE(hall->textGold->Visible() && !hall->panelUpDown->Visible());

  // The group is shared by pointer, so a number changed after the hall opened is there when the
  // rows are built again.
  group->typeInfos[2]->UpdateOnlineNum(8);
  Msgs::Inst().Fire(eEventType::Update_PlayChoiceScene_List);
  EXPECT_EQ(hall->fields->Value(1, "people"), "8 人");
  // A field opens the matching view over the hall and leaves the hall there; the start of a game
  // closes both.
  hall->fields->Press(1);
  EXPECT_TRUE(IsOpen());
  Msgs::Inst().Fire(eEventType::NOTFIY_GAME_START);
  EXPECT_FALSE(IsOpen());
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIGameChoice));
}

// All four values must be above zero, as a tap on a battle field with one of them missing does
// nothing.
void AddBattleField() {
  proto::game_match::FieldCfg& field = LADChoiceData::Inst().mLADSceneList.emplace_back();
  field.set_field_id(201);
  field.mutable_ldvs_rule()->set_question_num(9);
  field.mutable_ldvs_rule()->set_each_time_s(30);
  field.mutable_ldvs_rule()->set_max_player_count(4);
}

// Six rows are two battle records and four of the five local entries. The local ones therefore
// begin at index 2 with the random problem, and the stage challenge is at 4. With isShowLADEntry
// off the two records go and the four stay.
TEST_F(Hall, ShowsTheBattleFieldsAndTheOtherWaysToDoProblems) {
  AddBattleField();
  LADChoiceData::Inst().mLADSceneList.emplace_back();
  LadPassthroughData& term = *LadPassthroughData::CurTerm();
  term.Term = 3, term.TotalStage = 20, term.CurStage = 5, term.IsEnRoll = true;
  UIManager::Inst().RegisterView<UIBase>(UIType::UIGamingLADRandom);
  UIGameChoiceView_PC* hall = OpenHall(Kind::SihuoTiScene);
  ASSERT_EQ(hall->fields->Count(), 6) << "friends are invited on phones only";
  EXPECT_EQ(hall->fields->Value(4, "time"), "第3期");
  EXPECT_EQ(hall->fields->Value(4, "people"), "第5/20关");
  hall->fields->Press(1);  // a record without its values
  EXPECT_FALSE(IsOpen());

  gateway->sent.clear();
  hall->fields->Press(2);
  EXPECT_EQ(gateway->Count(proto::game_ld_random::GAME_LD_RANDOM_OPEN), 1);
  EXPECT_TRUE(UIManager::Inst().GetExistUIView(UIType::UIGameChoice));
  // Stands in for the server's answer: the first tap found no question, asked for one and kept the
  // hall open; now the same tap opens the problem and closes the hall.
  LadDoOneRandomService::Inst().CurQuestion.set_eid(5);
  hall->fields->Press(2);
  EXPECT_TRUE(UIManager::Inst().GetExistUIView(UIType::UIGamingLADRandom));
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIGameChoice));

  AppData::Inst().isShowLADEntry = false;
  EXPECT_EQ(OpenHall(Kind::SihuoTiScene)->fields->Count(), 4) << "the server has no races today";
}

// Both screens drawn in both layouts; with PICTURES set they are kept there to be looked at.
class Drawn : public SessionTest, public testing::WithParamInterface<bool> {
 protected:
  // The profile decides the layout, so it is set before anything is started. It is shared by the
  // whole run, which is why TearDown puts the desktop one back at the end.
  void SetUp() override {
    AppRoot::SetProfile(GetParam() ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    SessionTest::SetUp();
    GameUrlConfigManager::Inst().Grade_ShowJinNang = 30;
    GameConfigMgr::Inst().Init({}, 1, ReadWholeFile(":/Config/CommonInfo_wai.xml"));
    User& self = *UserInfoData::Inst().Self;
    self.userName = "林间一石";
    self.grade_old = 20;
    self.nCondition = {5, 3, 4, 6};
    self.vespMoney = 12480;
    UiRoot::Show();
  }
  void TearDown() override {
    UiRoot::Close();
    SessionTest::TearDown();
    AppRoot::SetProfile(PlatformProfile::Desktop());
  }
  // Draws even when PICTURES isn't set, so that a picture that can't be made fails the test
  // anyway. A few ticks come first to let the view settle. The layout ends the name, as in
  // match_phone.png, so the two runs don't overwrite each other.
  static void Save(const QString& name) {
    FrameLoop::Inst().Tick(3);
    const QString to = qEnvironmentVariable("PICTURES");
    const QImage picture = UiRoot::Picture();
    EXPECT_FALSE(picture.isNull());
    if (!to.isEmpty()) picture.save(to + '/' + name + (GetParam() ? "_phone.png" : "_desktop.png"));
  }
};
INSTANTIATE_TEST_SUITE_P(Layouts, Drawn, testing::Bool());

// Outside the test because a message handler is a plain function pointer, and a lambda that
// captures can't become one.
QStringList warnings;

TEST_P(Drawn, WithoutAWarning) {
  warnings.clear();
  // Keeps warnings and worse that mention qml. It doesn't pass anything on to the old handler, so
  // other messages are dropped until that one is back.
  const auto old = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext&, const QString& text) {
    if (type != QtInfoMsg && type != QtDebugMsg && text.contains("qml")) warnings += text;
  });
  AddBattleField();
  for (const Kind kind : {Kind::New_Board_19, Kind::New_Board_9_13, Kind::SihuoTiScene, Kind::FlyCut}) {
    UIManager::Inst().ShowUI(UIType::UIGameChoice, MakeArgs(kind));
    Save("hall" + QString::number(static_cast<int>(kind)));
  }
  UIManager::Inst().ShowUI(UIType::UIMatchGame, MakeArgs(Field(105), Kind::New_Board_19));
  Save("match");
  qInstallMessageHandler(old);
  EXPECT_TRUE(warnings.isEmpty()) << warnings.join('\n').toStdString();
}

}  // namespace
