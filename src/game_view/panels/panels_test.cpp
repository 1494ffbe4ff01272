/*
 * Checks the clock panel and the member list of the game screen against messages and times fed in
 * by hand. The clock tests set the room's times, let the panel refresh, and compare its text or
 * the clip just started. The Watchers tests send pages and notices to the list and read it back in
 * two ways: Ids() takes the data, Drawn() the rows on screen, which lag behind until frames have
 * passed. State builds up within a test, so the order of its steps counts.
 */
#include "foundation/settings/xml_setting.h"
#include "game_view/screens/test_game.h"
#include "players/messages/user_list_room.pb.h"
#include "ui/kit/sounds/share_sounds.h"

using namespace proto::user_list_room;

namespace {

class Panels : public TestGame {
 protected:
  GamingTimer& Timer() { return *Screen()._timer; }
  QString Times() { return Timer().left->textTimer->Text() + " | " + Timer().right->textTimer->Text(); }
};

// --- Clocks ---

TEST_F(Panels, TheFirstMoveHasALimitOfItsOwn) {
  struct Case {
    int mainTime, left;
    bool invited;
    const char* times;
  };
  // Used time is mainTime minus left, and the first move gets 60 s at 600 and 30 s at 300: 590
  // left means 10 used, so 00 : 50, and 290 left gives 00 : 20. With 100 s used the text stops at
  // 00 : 00. An invited game shows the main time itself, its minutes running past 60: 3725 s is 62
  // : 05.
  for (const Case& c :
       {Case{600, 590, false, "00 : 50 | 10 : 00"}, Case{300, 290, false, "00 : 20 | 05 : 00"},
        Case{600, 500, false, "00 : 00 | 10 : 00"}, Case{60, 50, false, "00 : 50 | 01 : 00"},
        Case{600, 590, true, "09 : 50 | 10 : 00"}, Case{3725, 3725, true, "62 : 05 | 62 : 05"}}) {
    StartGame({.mainTime = c.mainTime});
    if (c.invited) Screen().curRoom->Game().rule().SetInviteType(InviteType::IT_MANUAL);
    Clocks(c.left, c.mainTime);
    EXPECT_EQ(Times(), c.times);
    // Counted after the first report, so a tip raised by it is already in the number and a second,
    // equal report has to add none.
    const int tips = UIManager::Inst().FloatTips()->ItemPool()->ActiveCount();
    Clocks(c.left, c.mainTime);
    EXPECT_EQ(UIManager::Inst().FloatTips()->ItemPool()->ActiveCount(), tips) << "he is urged once";
  }
  StartGame({});
  Play("ddpp");
  Clocks(605, 571);
  EXPECT_EQ(Times(), "10 : 05 | 09 : 31");
  EXPECT_EQ(Timer().left->textTickNum->Text() + Timer().left->textTickTimer->Text(), "3次30秒");
  Fire(eEventType::OnDisableGameTimer);
  Clocks(1, 1);
  EXPECT_EQ(Times(), "10 : 05 | 09 : 31") << "frozen";
}

TEST_F(Panels, SpeaksThePeriodsOnceAndTheLastSeconds) {
  StartGame({});
  Play("ddpp");
  AudioSource& voice = ShareSounds::Inst().OtherSoundEffect;
  // Gives the clip that this reading starts, or an empty string. The play count is compared
  // because Clip() alone would not tell a new sound from the one before.
  const auto heard = [&](int seconds, int periods) {
    FrameLoop::Inst().TickSeconds(3);  // whatever sounds is over
    const int before = voice.PlayCount();
    Screen().curRoom->GetGameTime().SynGameTime(1, 0, seconds, periods, 120);
    Timer().RefreshTimerUI(true);
    return voice.PlayCount() > before ? voice.Clip()->path : QString();
  };
  Screen().curRoom->GetGameTime().SetGameState(RoomGameStatus::RGS_PLAY);
  Screen().curRoom->GetGameTime().SetTimerActive(false);
  // What was spoken is remembered between readings, so their order matters: 3 periods left
  // announce the countdown once, 10 s is read but 11 is not, the last period has its own
  // announcement, and second 1 is read again in it although it was read with 2 periods left.
  EXPECT_EQ(heard(30, 5), "");
  EXPECT_EQ(heard(30, 3), "Audio/StartCountdown");
  EXPECT_EQ(heard(29, 3), "") << "once";
  EXPECT_EQ(heard(11, 3), "");
  EXPECT_EQ(heard(10, 3), "Audio/10");
  EXPECT_EQ(heard(1, 2), "Audio/1");
  EXPECT_EQ(heard(28, 1), "Audio/LastCountdown");
  EXPECT_EQ(heard(1, 1), "Audio/1");
  EXPECT_EQ(heard(1, 1), "") << "the last second of all is read once";
  Screen().curRoom->GetGameTime().SetOffLinePlayerUid(kOther);
  EXPECT_EQ(heard(5, 1), "") << "nobody is hurried while a player is away";
  EXPECT_TRUE(Timer().right->textOfflineTimer->Visible());
}

// --- Watchers ---

class Watchers : public Panels {
 protected:
  void SetUp() override {
    Panels::SetUp();
    StartGame({});
    Screen()._toggleSwitchPage->ToToggle(1);
    FrameLoop::Inst().TickSeconds(1.1);
  }
  GamingMemberList& List() { return *Screen()._memberList; }
  static void Add(google::protobuf::RepeatedPtrField<GamingMemberList::Entry>* list, int id, int grade,
                  int won) {
    auto* entry = list->Add();
    entry->set_id(id);
    entry->set_username(std::string(1, static_cast<char>('a' + id)));
    entry->set_grade(grade);
    entry->set_total_won(won);
  }
  template <class M>
  M InRoom() {
    M message;
    message.mutable_room_key()->set_svr_type(ConstCfg::GAME_SVR);
    message.mutable_room_key()->set_svr_id(0);
    message.mutable_room_key()->set_room_id(7);
    message.mutable_room_key()->set_create_time(1);
    return message;
  }
  void FromList(int id, const google::protobuf::MessageLite& message) {
    gateway->Reply(ConstCfg::SVR_TYPE_ROOM_USER_LIST_SVR, id, message);
  }
  // Grade equals id and wins are 100 - id, so the two orders run opposite ways: of 5 and 3, the
  // grade puts 5 first and the wins put 3 first, 97 against 95. The total is 9 however few ids are
  // given.
  void Page(int page, int order, const std::vector<int>& ids) {
    auto reply = InRoom<FetchRoomListResponse>();
    reply.set_result(0);
    reply.set_page(page);
    reply.set_rule_type(order);
    reply.set_total_user_cnt(9);
    for (const int id : ids) Add(reply.mutable_user_list(), id, id, 100 - id);
    FromList(FETCH_ROOM_LIST, reply);
  }
  QString Drawn() {  // the grades
    QStringList rows;
    for (int i = 0; i < List().mLoopListView->Count(); ++i)
      rows += List().mLoopListView->Value(i, "grade").toString();
    return rows.join(' ');
  }
  QString Ids() {
    QString ids;
    for (const auto& entry : List().Members()) ids += QString::number(entry.id());
    return ids;
  }
};

TEST_F(Watchers, PagesInTheChosenOrder) {
  EXPECT_EQ(gateway->Count(SUBSCRIBE_ROOM), 1);
  auto subscribed = InRoom<SubscribeRoomResponse>();
  subscribed.set_result(0);
  FromList(SUBSCRIBE_ROOM, subscribed);
  EXPECT_EQ(gateway->Last<FetchRoomListRequest>(FETCH_ROOM_LIST).page(), 1);
  Page(1, 1, {3, 1, 5, 2});
  EXPECT_EQ(Ids(), "2153") << "white, black, then the higher grade";
  // User 5 is on both pages and stays a single entry, while 4 is sorted in between 5 and 3 instead
  // of being appended.
  Page(2, 1, {5, 4});
  EXPECT_EQ(Ids(), "21543");
  List().textTitleWin->Press();
  Page(1, 1, {6, 7});
  EXPECT_EQ(Ids(), "21543") << "of the order before";
  Page(1, 2, {3, 1, 5, 2});
  EXPECT_EQ(Ids(), "2135") << "more wins first";
  List().textTitleWin->Press();
  EXPECT_EQ(List().CurSortType(), 6);
  List().textTitleName->Press();
  EXPECT_EQ(List().CurSortType(), 4);
  EXPECT_EQ(List().textTitleName->Text(), "玩家(9)");
}

TEST_F(Watchers, FollowWhoComesAndGoes) {
  Page(1, 1, {1, 2, 3});
  EXPECT_EQ(Drawn(), "16级 17级 15级");
  auto enter = InRoom<UserEnterRoomNotify>();
  *enter.mutable_user_info() = [] {
    GamingMemberList::Entry entry;
    entry.set_id(8);
    entry.set_grade(20);
    return entry;
  }();
  enter.set_total_user_cnt(10);
  FromList(USER_ENTER_ROOM_NOTIFY, enter);
  FrameLoop::Inst().TickSeconds(1);
  EXPECT_EQ(Ids(), "2183");
  EXPECT_EQ(Drawn(), "16级 17级 3段 15级");
  // Row 3 belongs to user 3, after 2, 1 and 8. The QPointer turns null if that object is
  // destroyed, which shows below that the members change at once but the rows with later frames.
  const QPointer head = List().mLoopListView->Value(3, "head").value<QObject*>();
  auto exit = InRoom<UserExitRoomNotify>();
  exit.set_uid(3);
  FromList(USER_EXIT_ROOM_NOTIFY, exit);
  auto change = InRoom<UserInfoChangeNotify>();
  Add(change.mutable_user_info(), 8, 21, 7);
  change.mutable_user_info(0)->set_avatar_md5("x");
  FromList(USER_INFO_CHANGE_NOTIFY, change);
  EXPECT_EQ(Ids(), "218");
  EXPECT_EQ(List().Members()[2].avatar(), -1);
  EXPECT_TRUE(head) << "its row is still drawn";
  FrameLoop::Inst().TickSeconds(1);
  EXPECT_EQ(Drawn(), "16级 17级 4段");

  StartGame({});  // the same room: the list goes on
  EXPECT_EQ(Ids(), "218");
  List().OnRoomClosed();
  EXPECT_EQ(Ids(), "");
  EXPECT_EQ(gateway->Count(UNSUBSCRIBE_ROOM), 1);
}

}  // namespace
