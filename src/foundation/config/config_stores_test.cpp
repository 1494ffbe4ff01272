/*
 * Exercises the configuration stores with small hand-written documents, and in one test with those
 * that ship with the client. A fixture drops the shared services around each test and counts the
 * event that announces a complete load, so a test can tell a finished load from one that stopped
 * at a bad value. Documents reach the stores already parsed, through Document, or as text, through
 * Load. Many expectations concern faulty input: what keeps its built-in value, what stays from
 * before the failure and which sections carry on after it.
 */
#include <gtest/gtest.h>

#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "foundation/config/common_info_url_manager.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/outside_facts.h"
#include "foundation/config/prop_item_config.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/app_data.h"
#include "platform/profile.h"

class ConfigStores : public testing::Test {
 protected:
  // The drop keeps values loaded by one test from reaching the next. The listener is registered
  // after it, on services that stay for the whole test.
  ConfigStores() {
    Services::DropAll();
    Msgs::Inst().Reg(eEventType::Game_Config_Update_Finshed, &owner_, [this](const Args&) { ++loads_; });
  }
  ~ConfigStores() override { Services::DropAll(); }

  // Wraps the content in the Root element, since the stores search by paths that begin with it.
  static XmlDocument Document(const QByteArray& content) {
    XmlDocument document;
    EXPECT_TRUE(XmlDocument::Parse("<Root>" + content + "</Root>", &document));
    return document;
  }
  // Type 1 makes the store parse the text passed here, so the empty path is not used.
  static void Load(const QByteArray& content) {
    GameConfigMgr::Inst().Init({}, 1, "<Root>" + content + "</Root>");
  }

  QObject owner_;
  // Rises by one for each load that ran to its end; it stays put when a bad value ended the load.
  int loads_ = 0;
};

TEST_F(ConfigStores, AddressesFollowTheMainHost) {
  GameUrlConfigManager& urls = GameUrlConfigManager::GetInstance();
  const QString builtIn = urls.HttpWebMainUrl;
  // An empty document changes no host, so the addresses are still built on the built-in one.
  urls.Init(Document(""));
  EXPECT_EQ(urls.UpdateGender, builtIn + "/cgi/UpdateGender");
  // The new host must show in addresses the document doesn't name, while UpdateGeoInfoURL, which
  // it does name, is taken word for word. The port 'x' is no number, so the port stays 0 although
  // the ip beside it was stored.
  urls.Init(
      Document("<GameUrl><HttpWebMainUrl url='http://a'/><NewH5Url url='http://h5'/></GameUrl>"
               "<GuessServerInfo ip='1.2.3.4' port='x'/><UpdateGeoInfoURL value='geo'/>"));
  EXPECT_EQ(urls.ReportLogin, "http://a/stats/ReportLogin");
  EXPECT_EQ(urls.UpdateGeoInfoURL, "geo");
  EXPECT_TRUE(urls.FriendGamingShareURL.startsWith("http://h5/kobashare/index.html?svrid={0}"));
  EXPECT_EQ(urls.TransitServerIP, "1.2.3.4");
  EXPECT_EQ(urls.TransitServerPort, 0);
}

TEST_F(ConfigStores, MissingFlagsAreOffAndMissingValuesStay) {
  GameUrlConfigManager& urls = GameUrlConfigManager::GetInstance();
  // AutoReportSwitch is present without attributes, which leaves its value at 1. The blanks around
  // the second control's 1 must not matter. The five upload entries are built in, since the
  // document brings none.
  urls.Init(
      Document("<ControlFlag><AutoReportSwitch/></ControlFlag><PhotoRecognitionControl2 value=' 1 '/>"));
  EXPECT_EQ(urls.AutoReportSwitch, 1);
  EXPECT_FALSE(urls.isShowInvit);
  EXPECT_FALSE(urls.PhotoRecognitionControl);
  EXPECT_TRUE(urls.PhotoRecognitionControl2);
  EXPECT_EQ(urls.UploadPictureConfigList.size(), 5u);
}

TEST_F(ConfigStores, ABadValueKeepsWhatWasReadBeforeIt) {
  // One document serves two stores, each with its own stumbling block: CallGMFlag for the
  // addresses, 'many' for the display rules.
  const XmlDocument document = Document(
      "<InvitTime value='31'/><GameUrl><CallGMFlag value='1'/></GameUrl><HightJudgeNum num='5'/>"
      "<Log loglevel='2'/><MainBroadcastListCount bcount='many'/><MainPlayChessListCount pcount='9'/>");
  GameUrlConfigManager& urls = GameUrlConfigManager::GetInstance();
  urls.Init(document);
  EXPECT_EQ(urls.InvitTime, 31);
  EXPECT_EQ(urls.HightJudgeNum, 20) << "CallGMFlag lacks its attribute, which ends the reading";

  ShowTypeManager& display = ShowTypeManager::GetInstance();
  display.Init(document);
  // The log level comes before the unreadable 'many' and is kept; the play count of 9 comes after
  // it and never arrives, so 2 remains.
  EXPECT_EQ(display.LogLevel, 2);
  EXPECT_EQ(display.m_mainPlayChessListCount, 2);

  // The gateway is read first, then the intervals in the order of the store's table.
  // HeartBeatInterval therefore gets its 7 before 'x' ends the load, and CallGMShowResult in the
  // following section keeps its 1 instead of becoming 0.
  Load(
      "<FgwServerInfo ip='9.9.9.9' port='5'/><NetStateConfig HeartBeatInterval='7' FgwSingleLevel1='x'/>"
      "<GameSvrMGrConfig CallGMShowResult='0'/>");
  EXPECT_EQ(GameConfigMgr::Inst().FgwServerIP, "9.9.9.9");
  EXPECT_EQ(GameConfigMgr::Inst().HeartBeatInterval, 7);
  EXPECT_EQ(GameConfigMgr::Inst().CallGMShowResult, 1);
  EXPECT_EQ(loads_, 0) << "an incomplete load isn't announced";
}

TEST_F(ConfigStores, DisplayRules) {
  ShowTypeManager& display = ShowTypeManager::GetInstance();
  display.Init(Document(
      "<ShowTypeList><ShowTypeInfo showtype='1' showtypename='a' showtypenum='1'/>"
      "<ShowTypeInfo showtype='1' showtypename='b' showtypenum='2'/></ShowTypeList>"
      "<GradeRules><GradeRule boardsize='9' min='1' max='2'/><GradeRule boardsize='9' min='3' "
      "max='4'/></GradeRules>"
      "<MoreBtn><Btn Name='x' Icon='' Type='1' EventKeyStr=''/><Btn Name='x' Icon='' Type='2' "
      "EventKeyStr=''/></MoreBtn>"
      "<NetType><Type typeint='5'/></NetType><Kairofupan><showKairofupan ishow='1'/></Kairofupan>"
      "<Yiziqianjin><Tips Title='T' des='a||b'/></Yiziqianjin><Kaiguan><shortmessage isShow='00'/></Kaiguan>"
      "<PutDownSet><Set19 title='t' s='1' num='2' BaseTime='3' changnum='4' isquick='0' playernumposx='1.5'"
      " isplayernumShow='1' BoardSize='19' ButtonType='6'/></PutDownSet>"
      "<CountTime><CountdownTime19Quick value='40'/><Combat9SlowShowPos value='-7'/>"
      "<Combat9SlowLabel value='九路'/></CountTime><SceneID><Combat19SpecialBtn3 value='77'/></SceneID>"));
  // Repeated keys are settled differently by section: the first scene with type 1 is found, the
  // later grade rule for size 9 replaces the earlier, and the first button named x stays.
  EXPECT_EQ(display.FindSceneInfoById(1)->ShowTypeName, "a");
  EXPECT_EQ(display.FindGradeRuleBySize(9)->maxgrade, 4);
  EXPECT_EQ(display.ShowBtns.at("x").type, 1);
  EXPECT_EQ(display.NetType, 1) << "the repeated button ends its own section only";
  EXPECT_FALSE(display.isShowKairo);
  // Splitting at each bar keeps empty pieces, so 'a||b' gives three texts after the title.
  EXPECT_EQ(display.Yizititledes.at(0), (QStringList{"T", "a", "", "b"}));
  EXPECT_FALSE(display.ShortMessageShow);
  // Asserted rather than expected, because the following lines index the first entry.
  ASSERT_EQ(display.ShowInfos19.size(), 1u);
  // These two flags are inverted when read: isquick='0' gives true and isplayernumShow='1' gives
  // false.
  EXPECT_TRUE(display.ShowInfos19[0].isquick);
  EXPECT_FALSE(display.ShowInfos19[0].isShowPlayerNum);
  EXPECT_FLOAT_EQ(display.ShowInfos19[0].playerNumPosx, 1.5f);
  // An element name may address a field of its own, as here, or a member of a record:
  // Combat9SlowShowPos and Combat9SlowLabel both end up in Combat9Slow. Negative positions are
  // valid.
  EXPECT_EQ(display.CountdownTime19Quick, 40);
  EXPECT_EQ(display.Combat9Slow.ShowPos, -7);
  EXPECT_EQ(display.Combat9Slow.Label, "九路");
  EXPECT_EQ(display.SceneID.Combat19SpecialBtn3, 77);
}

TEST_F(ConfigStores, PlayingFields) {
  Load(
      "<FgwGameChoiceSceneList_V3><GraySceneID><S value='1'/><S/><S value='2'/></GraySceneID>"
      "<GameChoiceSceneTypeinfos><T SceneType='200' SceneID='9'/><I SceneID='25369' TotalNum='3' Pay='5'/>"
      "<I SceneID='bad'/><I SceneID='7' "
      "OldIndex='4'/></GameChoiceSceneTypeinfos></FgwGameChoiceSceneList_V3>");
  const GameConfigMgr& config = GameConfigMgr::Inst();
  // The middle entry has no value and is skipped, not read as 0.
  EXPECT_EQ(config.GrayGameChoiceSceneList, (std::vector<int>{1, 2}));
  ASSERT_EQ(config.GameChoiceConfigListByType(200).size(), 1u);
  const auto& fields = config.GameChoiceConfigListByType(200)[0]->typeInfos;
  // Four children give two fields: the one with SceneType only sets the group's type, although it
  // carries a SceneID too, and the one with SceneID 'bad' is dropped.
  ASSERT_EQ(fields.size(), 2u) << "one unreadable field doesn't take the others along";
  // Attributes the element lacks leave the field's defaults, here -1 and 0.
  EXPECT_EQ(fields[0]->OldIndex, -1);
  EXPECT_EQ(fields[0]->TotalNum, 3);
  EXPECT_EQ(fields[0]->OverTimeCount, 0);
  EXPECT_EQ(fields[1]->OldIndex, 4);
  // A dropped field doesn't make the load incomplete, so the event still comes.
  EXPECT_EQ(loads_, 1);
}

TEST_F(ConfigStores, ChannelsAndPhrases) {
  GameConfigMgr& config = GameConfigMgr::Inst();
  OutsideFacts::Inst().channelId = [] { return u"7"_s; };
  bool inReview = false;
  // Captured by reference, so that changing the variable below changes the store's answer without
  // another load.
  OutsideFacts::Inst().versionInReview = [&] { return inReview; };
  Load(
      "<CloseFriendInvitationChannelList><channelidInfo channelid='7'/></CloseFriendInvitationChannelList>"
      "<QuickWordList><QuickWordInfo word='a'/></QuickWordList>");
  EXPECT_FALSE(config.CloseFriendInvitation());
  inReview = true;
  EXPECT_TRUE(config.CloseFriendInvitation());
  // The channel is 7 here too, but the document has no list for this question, so nothing is
  // closed.
  EXPECT_FALSE(config.CloseCountryAndShare());
  Load("<QuickWordList><QuickWordInfo word='b'/></QuickWordList>");
  EXPECT_EQ(config.GetQuickList(), QStringList{"a"}) << "as many phrases: the old ones stay";
  // Two phrases against the one held: the count differs, so the list is replaced.
  Load("<QuickWordList><QuickWordInfo word='b'/><QuickWordInfo word='c'/></QuickWordList>");
  EXPECT_EQ(config.GetQuickList(), (QStringList{"b", "c"}));
  const int loads = loads_;
  Load("<CloseCountryAndShareChannelList><channelidInfo/></CloseCountryAndShareChannelList>");
  EXPECT_EQ(loads_, loads) << "an entry without its channel is no empty channel";
  // The functions set above include one that refers to a local of this test, so they are cleared
  // before it goes out of scope.
  OutsideFacts::Inst() = {};
}

TEST_F(ConfigStores, CrashSampling) {
  GameConfigMgr& config = GameConfigMgr::Inst();
  // With the built-in rate of 50 in 100, 1249 leaves 49 and is below the rate, while 1250 leaves
  // 50 and reaches it.
  EXPECT_FALSE(config.IsFerrixUnBanUID(1249));
  EXPECT_TRUE(config.IsFerrixUnBanUID(1250));
  Load(
      "<FerrixConfig><FerrixBanRateDenominator value='0'/><FerrixUnBanUIDList><FerrixUnBanUID banuid='3'/>"
      "</FerrixUnBanUIDList></FerrixConfig>");
  // User 3 is on the list, which decides before the rate is looked at. With a denominator of 0 the
  // id itself is compared with 50, so 49 fails and 50 passes.
  EXPECT_TRUE(config.IsFerrixUnBanUID(3));
  EXPECT_FALSE(config.IsFerrixUnBanUID(49));
  EXPECT_TRUE(config.IsFerrixUnBanUID(50));
}

TEST_F(ConfigStores, SingleAddresses) {
  CommonInfoUrlManager& info = CommonInfoUrlManager::Instance();
  // Asked before any Init, when there is no document to search.
  EXPECT_EQ(info.GetCommonInfoXmlUrl("//Root/GameUrl/NewH5Url", "built in"), "built in");
  EXPECT_FALSE(info.Init({}, std::nullopt, 1, "<broken"));
  EXPECT_TRUE(info.Init({}, Document("<GameUrl><NewH5Url/><NewH5Url url='b'/></GameUrl>")));
  // Only the first match counts: its missing address gives an empty text, neither the second
  // element's 'b' nor the built-in address.
  EXPECT_EQ(info.GetCommonInfoXmlUrl("//Root/GameUrl/NewH5Url", "built in"), "")
      << "the first has no address";
  EXPECT_EQ(info.GetCommonInfoXmlUrl("//Root/GameUrl/NewAvatarUrl", "built in"), "built in");
}

TEST_F(ConfigStores, ShareAddressKeepsItsParametersApart) {
  // The title holds characters that separate parameters. Each must arrive escaped, or the receiver
  // would cut the title at its ampersand and drop what follows the hash.
  const QString url = GameUrlConfigManager::GetInstance().MakeH5JipuShareUrl(
      1, 2, 3, 4, "5", "6", "a&b=#1 局", 7, 8, 9, 10, "100%", 11, 12, 13);
  EXPECT_TRUE(url.contains("/kobashare/index.html??svrtype=1&svrid=2&"));
  EXPECT_TRUE(url.contains("&title=a%26b%3D%231%20%E5%B1%80&chatid=7&"));
  EXPECT_TRUE(url.endsWith("&desc=100%25&roomType=11&statisticsShareType=12&clientType=13&"));
}

// The documents that ship with the client.
TEST_F(ConfigStores, BuiltInDocumentsMakeAPlayableHall) {
  Resources::SetOverride(RESOURCE_FOLDER);
  const QByteArray text = Resources::ReadText("Config/CommonInfo_wai");
  // Without the shipped text nothing below has a meaning, so the test stops here.
  ASSERT_FALSE(text.isEmpty());
  XmlDocument document;
  ASSERT_TRUE(XmlDocument::Parse(text, &document));
  GameUrlConfigManager::GetInstance().Init(document);
  EXPECT_EQ(GameUrlConfigManager::GetInstance().ShowInviteVersionNotice, 1);
  ShowTypeManager::GetInstance().Init(document);
  GameConfigMgr::Inst().Init({}, 1, text);
  // One event shows that no value in the shipped document ended the load.
  EXPECT_EQ(loads_, 1);
  EXPECT_FALSE(GameConfigMgr::Inst().IsQuilloEnvironment());
  const auto& matchable = GameConfigMgr::Inst().GrayGameChoiceSceneList;
  // Maps what defines a game to the first scene seen with it. Kind 600 is kept apart by the
  // leading bool; the other kinds share one space.
  std::map<std::tuple<bool, int, int, int, int, QString>, int> games;
  for (const int kind : {200, 300, 400, 450, 600}) {
    const auto groups = GameConfigMgr::Inst().GameChoiceConfigListByType(kind);
    ASSERT_EQ(groups.size(), 1u) << kind;
    EXPECT_GT(groups[0]->Count(), 1) << kind;
    for (const auto& field : groups[0]->typeInfos) {
      // Exactly one entry: a scene missing from the list fails, and so does one listed twice.
      EXPECT_EQ(std::count(matchable.begin(), matchable.end(), field->SceneID), 1) << field->SceneID;
      EXPECT_TRUE(field->BoardNum == 9 || field->BoardNum == 13 || field->BoardNum == 19) << field->SceneID;
      EXPECT_GT(field->JuShi, 0) << field->SceneID;
      const auto game = std::tuple(kind == 600, field->BoardNum, field->JuShi, field->DuMiao,
                                   field->OverTimeCount, field->Pay);
      // try_emplace keeps the scene already stored, so a second field with the same settings
      // passes only if it names the same scene. Otherwise players wanting equal games would queue
      // in different places.
      EXPECT_EQ(games.try_emplace(game, field->SceneID).first->second, field->SceneID)
          << "who wait for the same game never meet";
    }
  }

  ShowTypeManager& display = ShowTypeManager::GetInstance();
  display.InitMainFuncBtnDict();
  ASSERT_FALSE(display.mainPageFuctBtnDict.empty());
  EXPECT_EQ(display.mainPageFuctBtnDict.front().first, "BtnChessBook") << "in the file's order";
  EXPECT_TRUE(display.FindFuncButton("BtnSetting")->CanBtnShow());
  EXPECT_FALSE(display.FindFuncButton("BtnGM")->CanBtnShow());

  // The first call fills the items from the shipped set; the same set again, at the end of the
  // test, must be refused because its ids are taken.
  EXPECT_TRUE(Deserializer::Deserialize(SerializableSet::Load()));
  EXPECT_EQ(PropItemConfig::Get(1)->ItemName, "改名卡");
  EXPECT_EQ(PropItemConfig::Get(99999), nullptr);
  EXPECT_FALSE(Deserializer::Deserialize(SerializableSet::Load())) << "an id is defined once";
}

TEST_F(ConfigStores, ClientState) {
  AppData& state = AppData::Inst();
  const struct {
    // Pairs of room type and board size with the scene they select; 0 is the answer for a size or
    // room type without a scene.
    int roomType, size, scene;
  } kScenes[] = {{1, 19, 1369}, {1, 9, 4369}, {2, 19, 20369}, {1, 15, 0}, {3, 19, 0}};
  for (const auto& [roomType, size, scene] : kScenes) {
    state.SetRoomType(roomType);
    state.SetBoardSize(size);
    EXPECT_EQ(state.GetSceneId(), scene);
  }
  // Values unlike the expected defaults are set before signing out, to show which are put back and
  // which outlast the session.
  state.totalOnlineNumber = 5;
  state.AIState = false;
  state.SetVersion("1.2.3");
  Session::Inst().LogOut();
  EXPECT_TRUE(state.AIState);
  EXPECT_EQ(state.GetBoardSize(), 19);
  EXPECT_EQ(state.totalOnlineNumber, 5);
  EXPECT_EQ(state.GetVersion(), "1.2.3") << "the next sign-in's requests name it too";
  // Trailing letters, a number above 65535, an empty text and zero are all refused as ports.
  for (const char* port : {"80a", "70000", "", "0"}) EXPECT_FALSE(state.Init(port, "id")) << port;
  EXPECT_TRUE(state.Init("8123", "id"));
}
