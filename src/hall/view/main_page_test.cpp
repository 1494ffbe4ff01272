#include "foundation/config/game_config_mgr.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/endpoints.h"
#include "game/test_session.h"
#include "hall/hall_services.h"
#include "hall/main_page/main_page_msg.h"
#include "hall/messages/task.pb.h"
#include "hall/view/ui_main_page_base.h"
#include "platform/profile.h"
#include "players/messages/user_info_panel_svr.pb.h"
#include "players/profile/profile_service.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/service_desk_services.h"

namespace {

using Scene = PlayTypeItem::ChoiceSceneType;

struct Choice : UIBase {  // stands for any view, and keeps what it was opened with
  // Static, because the UI manager makes the views and a test holds no pointer to them. It keeps
  // the arguments of the latest opening only.
  inline static Args last;
  void OnShow(const Args& args, bool) override { last = args; }
};

class MainPage : public SessionTest {
 protected:
  void SetUp() override {
    // Set before the session starts, so that no request made during the start can go to a real
    // host.
    Endpoints::Set(Endpoint::WebServiceHost, "http://127.0.0.1:9");  // nobody answers there
    SessionTest::SetUp();
    StartServiceDeskServices();
    StartHallServices();
    auto& ui = UIManager::Inst();
    ui.RegisterView<UIMainPagePCView>(UIType::UIMainPage);
    for (const QString& type :
         {UIType::UIGameChoice, UIType::UIAISetting, UIType::UIShop, UIType::UIChatMainPage, UIType::UIKairo,
          UIType::UISetting, UIType::UIGMPanel})
      ui.RegisterView<Choice>(type);
    Configure({"BtnSetting", "BtnChat", "BtnKairo", "BtnExchange"});
  }
  // Replaces the whole table. The order of the names is the order of the doors, and only BtnGM is
  // marked as being for moderators.
  void Configure(const QStringList& names) {
    auto& buttons = ShowTypeManager::Inst().mainPageFuctBtnDict;
    buttons.clear();
    for (const QString& name : names) {
      MainPageFuncButton button;
      button.buttonName = name;
      button.platPad = button.platPhone = true;
      button.isGMOnly = name == "BtnGM";
      buttons.emplace_back(name, button);
    }
  }
  // Twenty cells are more than the doors of any test here, so nothing folds unless a test sets a
  // smaller number.
  UIMainPagePCView* Open(int cells = 20) {
    auto* page = UIManager::Inst().ShowUI<UIMainPagePCView>(UIType::UIMainPage);
    page->SetCells(cells);
    return page;
  }
  // Folded or forbidden doors stay in the container and are merely invisible, so they are skipped
  // rather than counted.
  static QStringList Doors(const UIMainPageBase& page) {
    QStringList names;
    for (int i = 0; i < page.funcBtns->Count(); ++i)
      if (auto* door = page.funcBtns->Object<HallDoor>(i); door->Visible()) names += door->objectName();
    return names;
  }
  static void SetRedPoint(const QString& door, bool visible, int count) {
    Msgs::Inst().Send(MainPageMsg::REFRESH_BUTTON_RED_POINT, door, visible, count);
  }
};

TEST_F(MainPage, DoorsStandInTheOrderOfTheFileAndFoldWhenTheyDontFit) {
  auto* page = Open();
  const QStringList all{"BtnSetting", "BtnChat", "BtnKairo", "BtnExchange"};
  EXPECT_EQ(Doors(*page), all);
  EXPECT_FALSE(page->toggleMore->Visible());
  page->SetCells(4);
  EXPECT_FALSE(page->toggleMore->Visible()) << "all four fit";

  // Four doors in three cells: the toggle takes the last cell, which leaves two doors in sight and
  // puts the toggle at place 2.
  page->SetCells(3);
  EXPECT_EQ(Doors(*page), all.mid(0, 2));
  EXPECT_TRUE(page->toggleMore->Visible());
  EXPECT_EQ(page->MorePlace(), 2);
  SetRedPoint("BtnSetting", true, 7);  // in sight: not in the sum
  SetRedPoint("BtnKairo", true, 2);
  SetRedPoint("BtnExchange", true, 3);
  // The folded doors carry 2 and 3; the 7 of BtnSetting, which is in sight, stays out.
  EXPECT_EQ(page->pointMore->Text(), "5");
  SetRedPoint("BtnKairo", false, 0);
  // A point that is visible but has the count 0 adds nothing, so the sum falls to 0 and the point
  // on the toggle goes.
  SetRedPoint("BtnExchange", true, 0);
  EXPECT_FALSE(page->pointMore->Visible());

  page->toggleMore->Press();
  EXPECT_EQ(Doors(*page), all);
  Msgs::Inst().Fire(MainPageMsg::REFRESH_BUTTON_STATE);
  // Gives a refill that waits for later frames the time to happen before the doors are read again.
  FrameLoop::Inst().TickSeconds(0.3);
  EXPECT_EQ(Doors(*page), all) << "a refill must not take a door from under the finger";
  // Pressing a door that was unfolded folds the rest again.
  page->FindFuncBtn("BtnKairo")->Press();
  EXPECT_EQ(Doors(*page), all.mid(0, 2));
  page->toggleMore->Press();
  // The folding is delayed, but by less than the 0.3 seconds that pass here.
  page->DelayCloseTogMore();
  FrameLoop::Inst().TickSeconds(0.3);
  EXPECT_EQ(Doors(*page), all.mid(0, 2));
  // The boundary case: with no cells there is no door either.
  page->SetCells(0);
  EXPECT_EQ(Doors(*page), QStringList());
}

// A red point's number belongs to the door's name and must outlive the rebuilding: BtnChat moves
// from second of four to second of two and still shows 4. BtnNew has nothing behind it, so a press
// only gives a tip.
TEST_F(MainPage, ANewFileOfDoorsKeepsTheirNumbers) {
  auto* page = Open();
  SetRedPoint("BtnChat", true, 4);
  Configure({"BtnNew", "BtnChat"});
  Msgs::Inst().Fire(MainPageMsg::REFRESH_BUTTON_STATE);
  EXPECT_EQ(Doors(*page), QStringList({"BtnNew", "BtnChat"}));
  EXPECT_EQ(page->FindFuncBtn("BtnChat")->Unread(), 4);
  page->FindFuncBtn("BtnNew")->Press();
  EXPECT_EQ(LastTip(), "功能正在开发中……");
}

TEST_F(MainPage, ModeratorsGetTheirDoorAndKeepIt) {
  Configure({"BtnGM", "BtnChat"});
  auto* page = Open();
  // The permission is asked for by the first frame after the opening, not necessarily within it.
  FrameLoop::Inst().Tick();
  EXPECT_EQ(gateway->Last<proto::gm::GmGetPermissionRequest>(109).uid(), kMe);
  EXPECT_EQ(Doors(*page), QStringList("BtnChat"));
  // The uid is optional, so that a reply can also name nobody. Only a reply that names the own
  // account may open the door.
  const auto answer = [&](std::optional<int> uid) {
    proto::gm::GmGetPermissionResponse reply;
    reply.set_result(0);
    reply.set_is_gm(true);
    reply.set_role(1);
    if (uid) reply.set_uid(*uid);
    gateway->Reply(ConstCfg::GM_SVR, 109, reply);
  };
  answer({});
  answer(kOther);
  EXPECT_EQ(Doors(*page), QStringList("BtnChat")) << "that was about somebody else";
  answer(kMe);
  EXPECT_EQ(Doors(*page), QStringList({"BtnGM", "BtnChat"}));

  // Fresh data about the own account carries no permission. Parsing it and refilling the doors
  // must not take away the one already granted.
  ProfileService::ParseUserInfo(Json::MakeMap({{"result", 0}, {"uid", kMe}, {"username", "林"}}),
                                UserInfoData::Inst().Self);
  emit UserInfoData::Inst().OnSelfInfoUpdate();
  Msgs::Inst().Fire(MainPageMsg::REFRESH_BUTTON_STATE);
  EXPECT_EQ(page->textPlayerName->Text(), "林");
  EXPECT_EQ(Doors(*page), QStringList({"BtnGM", "BtnChat"}));
}

TEST_F(MainPage, OpensTheFieldsThatSuitThePlayer) {
  auto* page = Open();
  // The same 9 and 13 button leads to three fields, by grade: 18, 10 and 5 each get another scene.
  // The scene is the first argument of the view that opens.
  const struct {
    UIButton* button;
    int grade;
    Scene scene;
  } cases[] = {{page->btnMatch, 10, Scene::New_Board_19},
               {page->btnFeiDao, 10, Scene::FlyCut},
               {page->btn9_13Match, 18, Scene::Board9_13_Grade_1},
               {page->btn9_13Match, 10, Scene::New_Board_9_13},
               {page->btn9_13Match, 5, Scene::Board9_13_Grade_new}};
  for (const auto& c : cases) {
    UserInfoData::Inst().Self->grade_old = c.grade;
    c.button->Press();
    EXPECT_EQ(Arg<Scene>(Choice::last, 0), c.scene) << c.grade;
  }
}

TEST_F(MainPage, CountsThePeopleOfAllFields) {
  auto* page = Open();
  auto group = std::make_shared<PlayTypeItem::SceneTypeInfos>();
  group->roadType = Scene::New_Board_19;
  // Two entries of one field are summed, 3 + 1200 = 1203. The 9 and 13 fields have no group in the
  // list and so show 0.
  for (const int people : {3, 1200}) {
    group->Add(std::make_shared<PlayTypeItem::PlayTypeInfo>());
    group->typeInfos.back()->OnlineNum = people;
  }
  GameConfigMgr::Inst().GameChoiceConfigList = {group};
  Msgs::Inst().Fire(eEventType::NEW_HALL_ALL_FIELD_INFO_NETWORK_RSP);
  EXPECT_EQ(page->textMatchCount->Text(), "1203");
  EXPECT_EQ(page->text9_13MatchCount->Text(), "0");
  const int asked = gateway->Count(100145);
  // Just over a minute, so the repeated request falls due once and not twice.
  FrameLoop::Inst().TickSeconds(60.1);
  EXPECT_EQ(gateway->Count(100145), asked + 1);
}

TEST_F(MainPage, RecordsStayHiddenOnlyAfterThreeTimesNo) {
  Open();
  gateway->sent.clear();  // the private chat's server has a message 1003 too
  // Reads the latest request at each call, so it has to be called after the answer that sends one.
  const auto hidden = [&] {
    return gateway->Last<user_info_panel_svr::SetPrivacyConfigRequest>(1003).hide_game_record();
  };
  gateway->sent.clear();  // other servers know the same id
  Msgs::Inst().Fire(eEventType::SET_RECORD_SHOW);
  // Each no leads to the next question, and nothing is sent until the third. In the second round
  // below, a yes to the second question ends it at once and sends that the records stay visible.
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(gateway->Count(1003), 0);
    AnswerTip(false);
  }
  EXPECT_EQ(gateway->Count(1003), 1);
  EXPECT_TRUE(hidden());
  Msgs::Inst().Fire(eEventType::SET_RECORD_SHOW);
  AnswerTip(false);
  AnswerTip(true);
  EXPECT_FALSE(hidden());
}

TEST_F(MainPage, WouldTellTheFirstAwardsOfTheDayIfTheServerSentThem) {
  Open();
  proto::task::TaskCurInfo task;
  auto* gold = task.mutable_sub_award()->add_award();
  gold->set_type(proto::task::TASK_AWARD_MONEY);
  gold->set_count(500);
  // This award has no count, which protobuf reads as 0, and the text names only the 500 gold.
  task.mutable_sub_award()->add_award()->set_type(proto::task::TASK_AWARD_STONE);
  Msgs::Inst().Fire(eEventType::PC_FIRST_LOGIN_AWARD, Shared(task));
  EXPECT_EQ(LastTip(), "今日首次登录，获得 500金币 ");
}

TEST_F(MainPage, ClosingItAsksWhetherToQuit) {
  auto* page = Open();
  CloseQuestion question;
  EXPECT_TRUE(page->NeedTipWhenClose(question));
  EXPECT_EQ(question.content, "是否退出应用？");
  // Opens another page over this one, after which the main page no longer asks about quitting.
  page->btnAI->Press();
  EXPECT_FALSE(page->NeedTipWhenClose(question)) << "another page is in front: this is a log-out";
}

}  // namespace
