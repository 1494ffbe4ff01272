// New players and their invitations, against the real local service.
#include <gtest/gtest.h>

#include "chat/legacy/mail_commands.h"
#include "chat/mail/mail_data_mgr.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "game/invitations/invite_relay.h"
#include "http/core/test_server.h"
#include "net/native/nexa_message_event.h"
#include "net/native/nexa_service.h"
#include "net/transit/network_manager.h"
#include "players/legacy/relation_chain.h"
#include "players/profile/profile_service.h"
#include "players/profile/user_info_panel_svr.h"
#include "players/view/ui_invite_game_view.h"
#include "players/view/ui_invited_confirm_view.h"
#include "players/view/ui_register_view.h"
#include "players/view/ui_user_info_view.h"
#include "players/with_service/client_with_service.h"
#include "protocol/transit/messages/transit.pb.h"
#include "service/test_player.h"
#include "state/user_info_data.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

namespace {

using namespace proto::room;

// Runs the real views against the local service. How a sign-in went is read from the view that
// exists: the main page for a registered account, the registration for a new one.
class PlayersServiceTest : public ClientWithService<testing::Test> {
 protected:
  void SetUp() override {
    // A failed ASSERT in the base leaves only the base's function. The wrapper ends this one too,
    // so no views are registered on a client that didn't start.
    ASSERT_NO_FATAL_FAILURE(ClientWithService::SetUp());
    auto& ui = UIManager::Inst();
    ui.RegisterView<UIRegisterView>(UIType::UIRegister);
    ui.RegisterView<UIUserInfoView>(UIType::UIUserInfo);
    ui.RegisterView<UIInviteGameView>(UIType::UIInviteGame);
    ui.RegisterView<UIInvitedConfirmView>(UIType::UIInvitedConfirm);
    // These views only have to exist when something opens them, so the plain base is enough.
    for (const QString& type : {UIType::UIMainPage, UIType::UILogin, UIType::UIModifyName})
      ui.RegisterView<UIBase>(type);
  }

  static bool IsIn() { return UIManager::Inst().GetExistUIView(UIType::UIMainPage); }
  // Follows the lookup without a check, so it needs a session whose uid the service knows. The
  // reference lets a test see what the service changes later.
  Player& Account() { return *service_.players().Find(Session::Inst().uid); }
};

TEST_F(PlayersServiceTest, ANewPlayerRegistersAndComesIn) {
  BeginSignIn("newcomer");
  ASSERT_TRUE(Until([] { return UIManager::Inst().GetExistUIView(UIType::UIRegister); }));
  auto* view = UIManager::Inst().GetExistUIView<UIRegisterView>(UIType::UIRegister);
  // Each row has the typed name, the tip it must lead to and whether that is a warning. "ab" has 2
  // characters, one too few. An ideographic space or the traditional script doesn't make a taken
  // name free, and invisible characters are refused as sensitive. The last row is the name
  // registered below.
  const struct {
    const char *name, *tip;
    bool warning;
  } names[] = {{"ab", "昵称长度在3-10字符或2-5个汉字之间", true},
               {"a b c", "名字不可用，换个试试吧", true},
               {"听雪", "该昵称已被使用", true},
               {"听雪\u3000", "该昵称已被使用", true},  // it looks the same
               {"聽雪", "该昵称已被使用", true},        // so does this in the other script
               {"網管小明", "名称中含有敏感字符", true},
               {"听\u200b雪", "名称中含有敏感字符", true},
               {"听雪\U000e0061", "名称中含有敏感字符", true},
               {"远山 ", "用户名可用", false}};  // a phone's keyboard ends a word so
  for (const auto& c : names) {
    view->inputName->Type(c.name);
    // The check belongs to the end of the input, and its tip need not be there at once, so it is
    // awaited.
    view->inputName->EndEdit();
    EXPECT_TRUE(Until([&] { return view->textNameTip->Text() == c.tip; })) << c.name;
    EXPECT_EQ(view->togNameTip->IsOn(), c.warning);
  }
  // Entry 20 of the list means grade 19, one less, which the question below calls 2段.
  view->dpLevelChoice->Select(20);
  EXPECT_FALSE(IsIn());
  view->btnConfirm->Press();
  // Confirming first raises a question, the newest of the tips; the registration goes on from its
  // commit button.
  UICommonTipView* question = UIManager::Inst().CommonTips().back();
  EXPECT_TRUE(question->textContent->Text().startsWith("你将注册帐号：<b>远山[2段]</b>\n"));
  question->buttonCommit->Press();
  EXPECT_TRUE(Until(IsIn));
  // The space typed after the name is gone.
  EXPECT_EQ(Account().name, "远山");
  EXPECT_EQ(Account().grade, 19);
  // The service has the grade already, but the client's own record may get it later, hence another
  // wait.
  EXPECT_TRUE(Until([] { return UserInfoData::Inst().Self->grade_old == 19; }));
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIRegister));
}

TEST_F(PlayersServiceTest, WithoutAnAnswerTheNextSignInShowsWhetherOneIsRegistered) {
  BeginSignIn("newcomer");
  ASSERT_TRUE(Until([] { return UIManager::Inst().GetExistUIView(UIType::UIRegister); }));
  auto* view = UIManager::Inst().GetExistUIView<UIRegisterView>(UIType::UIRegister);
  // A reference into the service, through which the test changes the account behind the client's
  // back.
  Player& account = *service_.players().FindByOpenId("newcomer");
  const auto confirm = [&] {
    view->btnConfirm->Press();
    UIManager::Inst().CommonTips().back()->buttonCommit->Press();
  };
  view->inputName->Type("远山");
  view->dpLevelChoice->Select(20);
  // With a won game on the account the attempt fails at the grade, which is set before the name,
  // so registerTime stays 0.
  account.won = 1;
  confirm();
  EXPECT_TRUE(Until([&] { return view->textNameTip->Text() == "注册失败，请稍后再试"; }));
  EXPECT_EQ(account.registerTime, 0) << "under another grade than the chosen one";

  // Now the account looks as if the name had arrived and just the answer were lost: it is
  // registered, but the client isn't told.
  account.won = 0;
  account.name = "远山";
  account.registerTime = 1;
  QObject owner;
  // Uses the notice about the grade as the moment to feed the view a reply with 404. The view then
  // signs in anew, finds the account registered and reaches the main page.
  Msgs::Inst().Reg(eEventType::HALL_SCENE_UPDETE_CHANGE_GRADE_BTN_STATE, &owner, [](const Args&) {
    NEXAMessage::MsgCGIRegisterPlayerInfo silence;  // the name has just been sent
    silence.ret = 404;
    Msgs::Inst().Fire(eEventType::MsgCGIRegisterPlayerInfo, MakeArgs(silence));
  });
  confirm();
  EXPECT_TRUE(Until(IsIn));
  EXPECT_EQ(account.grade, 19);
  EXPECT_FALSE(UIManager::Inst().GetExistUIView(UIType::UIRegister));
}

TEST_F(PlayersServiceTest, GivingUpSignsOut) {
  BeginSignIn("newcomer");
  ASSERT_TRUE(Until([] { return UIManager::Inst().GetExistUIView(UIType::UIRegister); }));
  UIManager::Inst().GetExistUIView<UIRegisterView>(UIType::UIRegister)->btnCancel->Press();
  // Expected within the press itself, so there is no wait.
  EXPECT_FALSE(Session::Inst().IsSignedIn());
}

TEST_F(PlayersServiceTest, ProfilesAndTheirPrivacy) {
  BeginSignIn("moon");
  ASSERT_TRUE(Until(IsIn));
  UserInfoPanelSvrCommand::Inst().SetPrivacyConfigRequest(true);
  // Awaits both ends: the service's account and the client's Self, which the profile view reads to
  // decide what it hides.
  EXPECT_TRUE(Until([&] { return Account().hideRecords && UserInfoData::Inst().Self->hide_game_record; }));

  ProfileService::Inst().ShowUserInfoPanel("听雪", DstEnum::name);
  EXPECT_TRUE(Until([] { return UIManager::Inst().GetExistUIView(UIType::UIUserInfo); }));
  auto* view = UIManager::Inst().GetExistUIView<UIUserInfoView>(UIType::UIUserInfo);
  ASSERT_TRUE(view);
  EXPECT_EQ(view->textNick->Text(), "听雪");
  // Self's flag alone makes SetPlayerInfo hide the record, so dashes take the place of the number
  // before the unit.
  EXPECT_EQ(view->textTotalWin->Text(), "--胜");  // who hides the own record sees nobody's
}

TEST_F(PlayersServiceTest, AMarkThatAModeratorGaveShowsInTheProfile) {
  // Set before the sign-in, so that it comes with the player's record. The name "6" is what the
  // profile view turns into the picture Badges/6.
  service_.players().FindByOpenId("moon")->isAmateurSix = true;
  BeginSignIn("moon");
  EXPECT_TRUE(Until([] { return UserInfoData::Inst().Self->AuthenticationSpriteName() == u"6"; }));
}

TEST_F(PlayersServiceTest, WhoHasPlayedIsAskedAboutHisRecordUntilHeChooses) {
  // Registered and with games won, so the sign-in passes by the registration and raises the
  // question about the record.
  service_.players().Add({.openId = "veteran", .name = "老将", .won = 10, .registerTime = 1});
  QObject owner;
  int told = 0, asked = 0;
  Msgs::Inst().Reg(eEventType::SET_ACHIEVE_SHOW, &owner, [&](const Args&) { ++told; });
  Msgs::Inst().Reg(eEventType::SET_RECORD_SHOW, &owner, [&](const Args&) { ++asked; });
  BeginSignIn("veteran");
  ASSERT_TRUE(Until([&] { return asked == 1; }));
  // Signing in may have caused notices already; counting starts anew for the two requests below.
  told = 0;
  UserInfoPanelSvrCommand::Inst().SetPrivacyConfigRequest(false);
  UserInfoPanelSvrCommand::Inst().GetPlayerPersonalRequest(UserInfoPanelSvrCommand::MainScene);
  // Two notices mean that both requests were answered. Only then does `asked` still being 1 show
  // that the question didn't come again.
  ASSERT_TRUE(Until([&] { return told == 2; }));
  EXPECT_EQ(asked, 1);
}

// No screen takes these roads, so nothing else would notice when they break.
TEST_F(PlayersServiceTest, TheOlderRequestsForFriendsAndMailArrive) {
  constexpr int kAddFriend = 12000, kDeleteFriend = 12002;
  qint64 added = 0, deleted = 0;
  // The service runs in this process, so its handlers can write straight into the test's
  // variables.
  service_.OnTransit(kAddFriend, [&](const TransitCall& call) {
    added = NetMessage::DecodeProto<proto::AddFriendRequest>(call.body)->other_id();
  });
  service_.OnTransit(kDeleteFriend, [&](const TransitCall& call) {
    deleted = NetMessage::DecodeProto<proto::DeleteFriendRequest>(call.body)->other_id();
  });
  BeginSignIn("moon");
  ASSERT_TRUE(Until(IsIn));
  // Repeats the request until one gets through, giving each try 0.3. The id is the same every
  // time, so several arrivals do no harm. The deletion below is sent once, as the link is up by
  // then.
  EXPECT_TRUE(Until([&] {  // the transit link comes up after the main page
    RelationChainCommands::AddFriendRequest(42);
    return Until([&] { return added == 42; }, 0.3);
  }));
  RelationChainCommands::DelFriendRequest(43);
  EXPECT_TRUE(Until([&] { return deleted == 43; }));

  MailDataMgr& mail = MailDataMgr::GetInstance();
  MailCommands::MailNumCommand();
  MailCommands::MessageInfoCommand();
  // Both mail answers are needed: one brings the server's tag, the other clears the mark for
  // changed mail.
  EXPECT_TRUE(Until([&] { return mail.ServerTag() == MailDataMgr::kServerTag && !mail.GetMailChange(); }));

  QObject owner;
  bool relayed = false;
  NEXAService::Inst().dispatcher->Add(NEXAMessageEvnet::OnNEXATransToclientMsg, &owner,
                                      [&](const QVariant&) { relayed = true; });
  InviteFriendplayRequestCommand({.szMsg = "hi", .RecvUin = 42});
  EXPECT_TRUE(Until([&] { return relayed; }));
  // A text of 20481 characters, 20 × 1024 + 1, is refused by the call itself, so there is nothing
  // to await.
  EXPECT_FALSE(InviteFriendplayRequestCommand({.szMsg = QString(20481, u'x')}));
}

// The client invites and is invited; the other player speaks the bare protocol.
TEST_F(PlayersServiceTest, InvitationsReachTheOtherEnd) {
  constexpr int kServer = ConstCfg::GAME_SVR_MGR;
  BeginSignIn("moon");
  ASSERT_TRUE(Until(IsIn));
  // The other end takes the uid of the account "snow" and talks to the same service.
  TestPlayer other(service_, service_.players().FindByOpenId("snow")->uid);
  ASSERT_TRUE(other.Connect());
  const auto hears = [&](int messageId) { return Until([&] { return other.Has(kServer, messageId); }, 3); };

  auto player = std::make_shared<User>();
  // The uid is enough to invite somebody; the rest of the record keeps its defaults.
  player->uid = static_cast<quint32>(other.uid);
  auto& ui = UIManager::Inst();
  auto* form = ui.ShowUI<UIInviteGameView>(UIType::UIInviteGame,
                                           MakeArgs(InviteData::FriendInvitType::InnerGame, player));
  form->btnSend->Press();
  ASSERT_TRUE(hears(GC_GAME_RULE_CONFIRM_NOTIFY));
  // Kept for later: the refusal must name this session, and the invitation in the other direction
  // reuses the rule.
  const auto notice = other.Next<GameRuleConfirmNotify>(kServer, GC_GAME_RULE_CONFIRM_NOTIFY);
  // The form is sent untouched, so 600 is the value it starts with.
  EXPECT_EQ(notice.rule().jushi_time(), 600);
  EXPECT_TRUE(Until([&] { return form->IsWaiting(); }));
  GameRuleAnswerRequest refusal;
  refusal.set_accept(false);
  refusal.set_session_id(notice.session_id());
  other.Send(kServer, GC_GAME_RULE_ANSWER_REQUEST, refusal);
  // The refusal closes the form, so `form` must not be used from here on.
  EXPECT_TRUE(Until([&] { return !ui.GetExistUIView(UIType::UIInviteGame); }));

  InvitePlayerRequest invitation;
  // Now the roles change: the client's player is the invitee and the other end the inviter.
  invitation.set_invitee_uid(Session::Inst().uid);
  *invitation.mutable_rule() = notice.rule();
  invitation.mutable_negotiation_info()->set_inviter_uid(other.uid);
  other.Send(kServer, RM_INVITE_PLAYER_REQUEST, invitation);
  ASSERT_TRUE(Until([&] { return ui.GetExistUIView(UIType::UIInvitedConfirm); }));
  auto* question = ui.GetExistUIView<UIInvitedConfirmView>(UIType::UIInvitedConfirm);
  // The invitation carries just the inviter's uid; the view has to find the name for it.
  EXPECT_EQ(question->textName->Text(), "听雪");
  question->btnAccept->Press();
  ASSERT_TRUE(hears(RM_INVITE_PLAYER_NOTIFY));
  // Result 0 tells the inviter that the invitation was accepted; the notice about the room
  // follows.
  EXPECT_EQ(other.Next<InvitePlayerNotify>(kServer, RM_INVITE_PLAYER_NOTIFY).result(), 0);
  EXPECT_TRUE(hears(RM_ENTER_ROOM_NOTIFY));
}

}  // namespace
