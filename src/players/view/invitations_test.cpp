/*
 * Drives both sides of an invitation, the inviter's form and the invited player's question,
 * against a fake gateway and a small web server. The Clock reads now_ and frames are ticked by
 * hand, so a test decides how time passes. OpenForm() shows the form, Grant() plays the server's
 * answer to it, and Receive() plays the notice that reaches the other player. The checks then look
 * at what the gateway was sent and which pages are still there. SetUp() starts the services for
 * each test and TearDown() drops them.
 */
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/storage/files.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "game/game_services.h"
#include "http/core/test_server.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "players/players_services.h"
#include "players/view/ui_invite_game_view.h"
#include "players/view/ui_invited_confirm_view.h"
#include "state/user_info_data.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {

using namespace proto::room;
// The client sends kInvite, kCancel and kAnswer; kNotice comes from the server.
constexpr int kInvite = 100133, kCancel = 100134, kAnswer = 100144, kNotice = 100143;
constexpr qint64 kSelf = 5, kOther = 9;

class InvitationsTest : public testing::Test {
 protected:
  void SetUp() override {
    SetDataFolder(folder_.path());
    // A fixed zone makes the change of day the same on every machine, which the refusal for one
    // day depends on.
    Clock::Inst().SetZone(QTimeZone(8 * 3600));
    // now_ is read at each call, so a test moves time by assigning to it. TearDown() must take the
    // function away, as it points into this fixture.
    Clock::Inst().SetNow([this] { return now_.toMSecsSinceEpoch(); });
    UserInfoData::Inst();
    Session::Inst().SignIn(kSelf, {}, "sign");
    UserInfoData::Inst().Self->userName = "me";
    StartGameServices();
    StartPlayersServices();
    UIManager::Inst().RegisterView<UIInviteGameView>(UIType::UIInviteGame);
    UIManager::Inst().RegisterView<UIInvitedConfirmView>(UIType::UIInvitedConfirm);
    GameUrlConfigManager::GetInstance().CGI_UserInfoUrl = server_.Url();
    // status_ is read when the request comes, so a test can make the profile fail by setting it
    // before Receive().
    server_.answer = [this](const TestServer::Request&) {
      return TestServer::Answer{.status = status_,
                                .body = R"({"result":0,"uid":9,"username":"nine","dan":20})"};
    };
  }
  void TearDown() override {
    Services::DropAll();
    Clock::Inst().SetNow({});
    Clock::Inst().SetZone({});
  }

  static UIInviteGameView* OpenForm() {
    auto player = std::make_shared<User>();
    player->uid = kOther;
    player->userName = "nine";
    return UIManager::Inst().ShowUI<UIInviteGameView>(
        UIType::UIInviteGame, MakeArgs(InviteData::FriendInvitType::InnerGame, player));
  }
  static bool FormIsOpen() { return UIManager::Inst().GetExistUIView(UIType::UIInviteGame); }
  proto::game::GameRule SentRule() const { return gateway_.Last<InvitePlayerRequest>(kInvite).rule(); }
  // Only this answer tells the client the number of its invitation, without which it cannot
  // withdraw it.
  void Grant(qint64 session) {
    InvitePlayerResponse response;
    response.set_result(0);
    response.set_session_id(session);
    gateway_.Answer(ConstCfg::GAME_SVR_MGR, kInvite, response);
  }

  // The invited player's side: the notice that the server makes of the request.
  UIInvitedConfirmView* Receive(qint64 session = 42) {
    GameRuleConfirmNotify notice;
    notice.set_requester_uid(kOther);
    notice.set_session_id(session);
    notice.set_timeout_sec(30);
    notice.set_timestamp(Clock::Inst().NowSeconds());
    *notice.mutable_rule() = rule_;
    notice.mutable_negotiation_info()->set_inviter_uid(kOther);
    // Differs from the profile's name, "nine", so that a test can tell which of the two is on the
    // page.
    notice.mutable_negotiation_info()->set_inviter_name("said");
    gateway_.Reply(ConstCfg::GAME_SVR_MGR, kNotice, notice);
    // The page takes a while to come, as the inviter's profile is fetched from the web server. If
    // it stays away, as after a refusal for the day, the result is null.
    Until([] { return UIManager::Inst().GetExistUIView(UIType::UIInvitedConfirm); }, 0.5);
    return UIManager::Inst().GetExistUIView<UIInvitedConfirmView>(UIType::UIInvitedConfirm);
  }

  QTemporaryDir folder_;
  QDateTime now_{QDate(2024, 3, 5), QTime(12, 0), QTimeZone(8 * 3600)};
  TestServer server_;
  int status_ = 200;
  FakeGateway gateway_;
  proto::game::GameRule rule_;
};

TEST_F(InvitationsTest, TheDefaultInvitation) {
  OpenForm()->btnSend->Press();
  const auto rule = SentRule();
  EXPECT_EQ(rule.boardsize(), 19);
  EXPECT_EQ(rule.playing_type(), 2);
  EXPECT_EQ(rule.komi(), 375);
  EXPECT_EQ(rule.jushi_time(), 600);
  EXPECT_EQ(rule.dumiao_time(), 30);
  EXPECT_EQ(rule.dumiao_num(), 3);
  // -1 is also what the choice of nigiri sends: neither player is fixed as black.
  EXPECT_EQ(rule.black_uid(), -1);
  EXPECT_FALSE(rule.has_white_uid());
  EXPECT_EQ(rule.additional_rule(), 0);
  EXPECT_EQ(gateway_.Last<InvitePlayerRequest>(kInvite).invitee_uid(), kOther);
}

TEST_F(InvitationsTest, ChoicesThatDependOnEachOther) {
  UIInviteGameView& view = *OpenForm();
  // All cases run on one form, so each starts from what the last one left and their order matters:
  // "normal again" still has the 9 lines that "knife" set. In `enabled`, 0010 means that only the
  // colours can be chosen.
  const struct {
    const char* name;
    std::vector<std::pair<UIDropDown*, int>> choices;
    int road, type, handicap, komi, extra;
    qint64 black;
    const char* enabled;  // board, kind, colours, handicap
  } cases[] = {
      {"knife", {{view.dpMode, 1}}, 9, 2, 0, 375, 3, -1, "0010"},
      {"normal again", {{view.dpMode, 0}}, 9, 2, 0, 375, 0, -1, "1110"},
      {"black", {{view.dpColor, 1}, {view.dpRangZi, 4}}, 9, 2, 4, 0, 0, kSelf, "1111"},
      {"white", {{view.dpColor, 2}, {view.dpRangZi, 1}}, 9, 2, 1, 0, 0, kOther, "1111"},
      {"nigiri", {{view.dpColor, 0}}, 9, 2, 0, 375, 0, -1, "1110"},
      {"rated", {{view.dpColor, 1}, {view.dpRangZi, 2}, {view.dpType, 1}}, 19, 1, 0, 375, 0, -1, "0100"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    // The order within a case counts too. The handicap opens only when a colour is fixed, and
    // "rated" picks its kind last, to show that this undoes the colour and the handicap just
    // chosen and brings back 19 lines.
    for (const auto& [list, item] : c.choices) list->Select(item);
    view.btnSend->Press();
    const auto rule = SentRule();
    EXPECT_EQ(rule.boardsize(), c.road);
    EXPECT_EQ(rule.playing_type(), c.type);
    EXPECT_EQ(rule.handicap(), c.handicap);
    EXPECT_EQ(rule.komi(), c.komi);
    EXPECT_EQ(rule.additional_rule(), c.extra);
    EXPECT_EQ(rule.black_uid(), c.black);
    QString enabled;
    for (const UIDropDown* list : {view.dpRoad, view.dpType, view.dpColor, view.dpRangZi})
      enabled += list->Interactable() ? '1' : '0';
    EXPECT_EQ(enabled, c.enabled);
  }
}

TEST_F(InvitationsTest, AnInvitationEndsWithItsTime) {
  UIInviteGameView* view = OpenForm();
  view->btnSend->Press();
  Grant(42);
  EXPECT_TRUE(view->IsWaiting());
  // Of 30 seconds 1.1 are gone, so 28.9 are left and 29 is shown.
  FrameLoop::Inst().TickSeconds(1.1);
  EXPECT_EQ(view->textTimer->Text(), "29");
  // The clock stood still during the ticks above, so by the clock just 12 seconds have passed. On
  // resuming, the timer goes by it and shows 30 - 12 = 18, not 29 - 12 = 17.
  now_ = now_.addSecs(12);
  FrameLoop::Inst().SetApplicationPaused(true);
  FrameLoop::Inst().SetApplicationPaused(false);
  EXPECT_EQ(view->textTimer->Text(), "18");
  FrameLoop::Inst().TickSeconds(18);
  EXPECT_FALSE(FormIsOpen());
  // Running out must also withdraw the invitation at the server, not only close the form.
  EXPECT_EQ(gateway_.Last<InvitePlayerCancelRequest>(kCancel).session_id(), 42);
}

TEST_F(InvitationsTest, AnInvitationEndsWithTheStartOfARace) {
  OpenForm()->btnSend->Press();
  Grant(42);
  // The start of a race has the same two effects as the end of the time: the form closes and 42 is
  // withdrawn.
  Msgs::Inst().Fire(eEventType::GRINDER_QUESTION_GAMING_INIT_MARTIX_BOARD);
  EXPECT_FALSE(FormIsOpen());
  EXPECT_EQ(gateway_.Last<InvitePlayerCancelRequest>(kCancel).session_id(), 42);
}

// The number of the earlier invitation must not be taken for this one's.
TEST_F(InvitationsTest, WithdrawnBeforeItHasANumber) {
  OpenForm()->btnSend->Press();
  Grant(41);
  // Ends the first round with 41 as the last number the client was given.
  UIManager::Inst().HideUI(UIType::UIInviteGame);
  UIInviteGameView* view = OpenForm();
  view->btnSend->Press();
  view->btnCancel->Press();
  // The cancel button only asks; the commit button of the tip does the withdrawing.
  UIManager::Inst().CommonTips().back()->buttonCommit->Press();
  EXPECT_FALSE(FormIsOpen());
  // There is no number to withdraw yet, so the cancel has to wait for the grant.
  EXPECT_EQ(gateway_.Count(kCancel), 0);
  Grant(42);
  FrameLoop::Inst().Tick(2);
  EXPECT_EQ(gateway_.Count(kCancel), 1);
  EXPECT_EQ(gateway_.Last<InvitePlayerCancelRequest>(kCancel).session_id(), 42);

  OpenForm()->btnSend->Press();  // and the next one stands
  Grant(43);
  FrameLoop::Inst().Tick(2);
  // The waiting cancel was used up by 42, so the grant of 43 must not set off another.
  EXPECT_EQ(gateway_.Count(kCancel), 1);
  EXPECT_EQ(InviteData::Inst().InviteSession, 43);
}

TEST_F(InvitationsTest, AnAcceptanceClosesTheQuestionAboutCancelling) {
  UIInviteGameView* view = OpenForm();
  view->btnSend->Press();
  Grant(42);
  view->btnCancel->Press();
  // Kept by pointer, to see after the acceptance whether the tip is still in use.
  const UICommonTipView* question = UIManager::Inst().CommonTips().back();
  ASSERT_TRUE(question->IsUsing);
  // Entering the room means that the other player has accepted, so form and question both go and
  // nothing is withdrawn.
  Msgs::Inst().Fire(eEventType::RM_ENTER_ROOM_NOTIFY);
  EXPECT_FALSE(FormIsOpen());
  EXPECT_FALSE(question->IsUsing);
  EXPECT_EQ(gateway_.Count(kCancel), 0);
}

TEST_F(InvitationsTest, TheInvitedPlayerSeesWhatWasChosen) {
  // 3 is what the form sends for the knife game. The page must turn the rule into words: 600
  // seconds become 10 minutes, and kSelf as black becomes "you take black".
  rule_.set_additional_rule(3);
  rule_.set_boardsize(9);
  rule_.set_playing_type(2);
  rule_.set_black_uid(kSelf);
  rule_.set_handicap(3);
  rule_.set_jushi_time(600);
  rule_.set_dumiao_num(3);
  rule_.set_dumiao_time(30);
  UIInvitedConfirmView* view = Receive();
  ASSERT_TRUE(view);
  QStringList conditions;
  for (int i = 0; i < view->conditionPool->Count(); ++i)
    conditions << view->conditionPool->Value(i, "text").toString();
  EXPECT_EQ(conditions.join('|'), "9路飞刀|友谊对局|你执黑|让3子|10分钟|读秒 3 次，每次 30 秒");
  EXPECT_EQ(view->textName->Text(), "nine");

  // The withdrawal of another invitation, 41, must leave the question about 42 open.
  Msgs::Inst().Fire(eEventType::RM_INVITE_PLAYER_CANCEL_NOTIFY, MakeArgs(qint64(41)));
  EXPECT_TRUE(UIManager::Inst().GetExistUIView(UIType::UIInvitedConfirm));
  view->btnAccept->Press();
  EXPECT_TRUE(gateway_.Last<GameRuleAnswerRequest>(kAnswer).accept());
  EXPECT_EQ(gateway_.Last<GameRuleAnswerRequest>(kAnswer).session_id(), 42);
}

TEST_F(InvitationsTest, WaysToLeaveTheQuestion) {
  // Leaving by button, by silence, by closing or for a race is a refusal, and the inviter gets one
  // answer. An invitation that was withdrawn needs none.
  const struct {
    const char* name;
    std::function<void(UIInvitedConfirmView*)> leave;
    int answers;
  } cases[] = {
      {"refuse", [](auto* view) { view->btnRefuse->Press(); }, 1},
      {"silence", [](auto*) { FrameLoop::Inst().TickSeconds(30.1); }, 1},
      {"back", [](auto* view) { view->Close(); }, 1},
      {"race", [](auto*) { Msgs::Inst().Fire(eEventType::GRINDER_QUESTION_GAMING_INIT_MARTIX_BOARD); }, 1},
      {"withdrawn",
       [](auto*) { Msgs::Inst().Fire(eEventType::RM_INVITE_PLAYER_CANCEL_NOTIFY, MakeArgs(qint64(42))); }, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    // The gateway goes on counting through all cases, so each one measures from here.
    const int before = gateway_.Count(kAnswer);
    UIInvitedConfirmView* view = Receive();
    ASSERT_TRUE(view);
    c.leave(view);
    FrameLoop::Inst().Tick();
    EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIInvitedConfirm));
    EXPECT_EQ(gateway_.Count(kAnswer) - before, c.answers);
    // After "withdrawn" this reads the answer of the case before it, which was a refusal as well.
    EXPECT_FALSE(gateway_.Last<GameRuleAnswerRequest>(kAnswer).accept());
  }
}

TEST_F(InvitationsTest, RefusedForTodayMeansThisDayOnly) {
  UIInvitedConfirmView* view = Receive();
  ASSERT_TRUE(view);
  view->togAutoRefuse->Press();
  view->btnRefuse->Press();
  FrameLoop::Inst().Tick();
  // The loop moves now_, so the day of the refusal is kept apart.
  const QDateTime today = now_;
  // One o'clock on the same day, then the next day, then the same date a year on, which shows that
  // the year counts too.
  for (const QDateTime& later : {today.addSecs(3600), today.addDays(1), today.addYears(1)}) {
    SCOPED_TRACE(later.toString().toStdString());
    now_ = later;
    const int before = gateway_.Count(kAnswer);
    view = Receive(77);
    const bool sameDay = later.date() == today.date();
    EXPECT_EQ(!view, sameDay);
    // On the same day the refusal goes out by itself and no page comes. Later the page opens and
    // nothing is sent until it is left.
    EXPECT_EQ(gateway_.Count(kAnswer) - before, sameDay ? 1 : 0);
    // Receive() looks for an open page, so one left over from this round would be taken for the
    // next one's.
    UIManager::Inst().HideUI(UIType::UIInvitedConfirm);
    FrameLoop::Inst().Tick();
  }
}

TEST_F(InvitationsTest, AnInviterWithoutAProfileStillGetsAnAnswer) {
  // With no profile to be had, the page must fall back on the name in the notice.
  status_ = 500;
  UIInvitedConfirmView* view = Receive();
  ASSERT_TRUE(view);
  EXPECT_EQ(view->textName->Text(), "said");
}

}  // namespace
