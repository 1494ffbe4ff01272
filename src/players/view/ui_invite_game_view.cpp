/*
 * Collects the rules of a game or a problem battle, sends the invitation and then counts down
 * while the other side decides. Each list writes its choice into cur_ or the lad fields as soon as
 * an item is picked, so sending only reads those fields. For a game, Negotiation and Rule turn
 * them into messages, which are kept in the shared InviteData and sent, and the countdown starts
 * at once. The OpenWaiting message then swaps the choices for the waiting panel. A notification,
 * the end of the countdown, a confirmed cancel or the start of a race closes the form.
 */
#include "players/view/ui_invite_game_view.h"

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
#include "game/manager/game_svr_mgr_command.h"
#include "http/pictures/image_loader.h"
#include "problems_versus/matching/lad_invite_data.h"
#include "problems_versus/matching/lad_svr_command.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

using enum InviteData::FriendInvitType;

namespace {

// In this table and the three below, the position is the index of the list item. Item 2 of kRoads
// is 19, for example, so a reordering also changes what the ClickItem calls select.
constexpr int kRoads[] = {9, 13, 19};
constexpr int kMinutes[] = {1, 5, 10, 15, 20, 30, 40, 60, 90};
constexpr int kReadSeconds[] = {15, 20, 30, 40, 60};
constexpr int kReadCounts[] = {1, 3, 5, 10};
constexpr int kRated = 1, kFriendly = 2;
constexpr int kPlayerWait = 30, kPlatformWait = 300;  // seconds
constexpr int kVersusRoomMade = 3;                    // what OpenWaiting says of a battle's room
constexpr char kTimer[] = "waiting";
const QString kInviteFormGone = u"InviteFormGone"_s;

// Keeps the order of the numbers, so text i belongs to numbers[i]. The callbacks in InitDropDown
// depend on that. N is deduced from the array, so a longer table needs no other change.
template <size_t N>
QStringList Texts(const int (&numbers)[N], const QString& form) {
  QStringList texts;
  for (const int number : numbers) texts << form.arg(number);
  return texts;
}

}  // namespace

void UIInviteGameView::Create() {
  UIBase::Create();
  InitDropDown();
  btnSend->OnClick(this, &UIInviteGameView::OnSendInvite);
  // The button asks before it withdraws. The countdown and the race pass true instead and withdraw
  // without a question.
  btnCancel->OnClick(this, [this] { OnCancelInvite(false); });
  btnClose->OnClick(this, &UIInviteGameView::OnBtnClose);
}

void UIInviteGameView::RegEvents() {
  UIBase::RegEvents();
  for (const auto event :
       {eEventType::RM_INVITE_PLAYER_NOTIFY, eEventType::RM_ENTER_ROOM_NOTIFY, eEventType::RM_INVITE_DEFEAT})
    Msgs::Inst().Reg(event, this, &UIInviteGameView::ShowCancelNotfiy);
  Msgs::Inst().Reg(eEventType::OpenWaiting, this, &UIInviteGameView::OpenWaiting);
  // Who begins a race can't play whom he has invited.
  Msgs::Inst().Reg(eEventType::GRINDER_QUESTION_GAMING_INIT_MARTIX_BOARD, this,
                   [this](const Args&) { OnCancelInvite(true); });
}

// --- the choices ---

void UIInviteGameView::Offer(UIDropDown* list, const QStringList& texts, Choose choose) {
  // The callbacks run long after this function has returned, so each item holds its own copy of
  // choose and of its index.
  std::vector<UIDropDown::ItemData> items;
  for (int i = 0; i < texts.size(); ++i)
    items.push_back({.des = texts[i], .action = [this, choose, i] {
                       // The choice is stored first, because CheckDropDownEnableState works from
                       // cur_ and would otherwise judge by the previous one.
                       choose(i);
                       CheckDropDownEnableState();
                     }});
  list->SetItems(items);
}

void UIInviteGameView::InitDropDown() {
  Offer(dpRoad, Texts(kRoads, u"%1路"_s), [this](int i) { cur_.road = kRoads[i]; });
  Offer(dpTime, Texts(kMinutes, u"%1分钟"_s), [this](int i) { cur_.jueshiTime = kMinutes[i]; });
  Offer(dpReadTime, Texts(kReadSeconds, u"%1秒"_s), [this](int i) { cur_.readTime = kReadSeconds[i]; });
  Offer(dpReadCount, Texts(kReadCounts, u"%1次"_s), [this](int i) { cur_.readCount = kReadCounts[i]; });
  // The flying knife fixes other rules too. Picking item 0 in four lists gives 9 roads, a friendly
  // game, colours by nigiri and no handicap.
  Offer(dpMode, {u"普通"_s, u"九路飞刀"_s}, [this](int i) {
    cur_.mode = i;
    if (i == 1)
      for (UIDropDown* list : {dpRoad, dpType, dpColor, dpRangZi}) list->ClickItem(0);
  });
  Offer(dpType, {u"友谊对局"_s, u"升降对局"_s}, [this](int i) {
    // Item 0 becomes 2 (friendly) and item 1 becomes 1 (rated), so the index can't be stored as it
    // is. A rated game also forces item 2 of the roads, which is 19, and colours by nigiri.
    cur_.type = i == 1 ? kRated : kFriendly;
    if (i != 1) return;
    dpRoad->ClickItem(2);
    dpColor->ClickItem(0);
  });
  Offer(dpColor, {u"猜先"_s, u"我方执黑"_s, u"对方执黑"_s}, [this](int i) {
    cur_.color = i;
    // With nigiri nobody knows yet who takes black, so a handicap can't be given and goes back to
    // 0.
    if (i == 0) dpRangZi->ClickItem(0);
  });
  QStringList handicaps;
  for (int stones = 0; stones <= 9; ++stones) handicaps << UIHelper::GetHandicapString(stones);
  Offer(dpRangZi, handicaps, [this](int i) { cur_.rangZi = i; });

  // These picks give the same values as the defaults of InviteInfo: 19 roads, friendly, 10
  // minutes, 3 periods of 30 seconds, nigiri, no handicap. OnShow comes through here too, so a
  // game form starts from them and not from the last choices.
  for (const auto& [list, item] : {std::pair{dpMode, 0},
                                   {dpRoad, 2},
                                   {dpType, 0},
                                   {dpTime, 2},
                                   {dpReadTime, 2},
                                   {dpReadCount, 1},
                                   {dpRangZi, 0},
                                   {dpColor, 0}})
    list->ClickItem(item);
}

void UIInviteGameView::CheckDropDownEnableState() {
  // A list is locked while another choice dictates its value. In a rated normal game only the type
  // and the time settings stay open, so one can still return to friendly. The handicap needs a
  // normal, friendly game in which the colours are fixed.
  const bool normal = cur_.mode == 0, friendly = cur_.type == kFriendly;
  dpRoad->SetInteractable(normal && friendly);
  dpType->SetInteractable(normal);
  dpColor->SetInteractable(friendly);
  dpRangZi->SetInteractable(normal && friendly && cur_.color != 0);
}

void UIInviteGameView::InitLADDropDown() {
  // The level numbers don't follow the order of the texts: the second item stands for 6, the third
  // for 3. The arrays are static because the callbacks read them after this function has ended.
  static constexpr int kLevels[] = {2, 6, 3, 4, 5}, kSeconds[] = {15, 30, 60, 120, 300};
  Offer(dpLADLevel, {u"入门题"_s, u"初级题"_s, u"级位题"_s, u"段位题"_s, u"高段位"_s},
        [this](int i) { ladLevel_ = kLevels[i]; });
  Offer(dpLADTime, {u"15秒"_s, u"30秒"_s, u"1分钟"_s, u"2分钟"_s, u"5分钟"_s},
        [this](int i) { ladTime_ = kSeconds[i]; });
  // Starts with 60 seconds and level 4.
  dpLADTime->ClickItem(2);
  dpLADLevel->ClickItem(3);
}

// --- the form ---

void UIInviteGameView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  friendInvitType_ = Arg<InviteData::FriendInvitType>(args, 0);
  // Without a record the field keeps what it held, at first an empty User. It is therefore not
  // null when the lines below and the sending code dereference it.
  if (const auto player = args.size() > 1 ? Arg<UserPtr>(args, 1) : nullptr) curInvitedUser_ = player;
  const bool versus = friendInvitType_ == LADGame;
  goRules->SetVisible(!versus);
  goLADRules->SetVisible(versus);
  versus ? InitLADDropDown() : InitDropDown();
  textTitle->SetText(LanguageManager::Inst().GetText(versus ? "LAD_Title" : "Invite_Title"));
  btnSend->SetText(LanguageManager::Inst().GetText(versus ? "CommonTip_Btn_2" : "Invite_Send"));
  SetInviteState(false);
  // The player's panel needs a real uid, as an empty record has nothing to show. Invitations to
  // another platform have no known player and hide it.
  goPlayer->SetVisible(friendInvitType_ == InnerGame && curInvitedUser_->uid != 0);
  if (goPlayer->Visible()) ShowInvited();
}

void UIInviteGameView::SetInviteState(bool waiting) {
  // Exactly one of the two panels is visible. IsWaiting reads the waiting panel, so showing it
  // anywhere else would also change how the close button behaves.
  goInviteWait->SetVisible(waiting);
  goInviteSet->SetVisible(!waiting);
}

void UIInviteGameView::ShowInvited() {
  textName->SetText(curInvitedUser_->userName);
  textGrade->SetText(UIHelper::GetGradeString(curInvitedUser_->grade_old));
  ImageLoader::GetSingleton().SetPlayerHead(*curInvitedUser_, imgHead);
}

// --- sending ---

void UIInviteGameView::OnSendInvite() {
  // The ring covers the time until the service reacts. OpenWaiting takes it away.
  UIManager::Inst().ShowLoadRing(
      10, [] { UIManager::Inst().ShowCommonTipSmall(u"网络连接超时，请稍后再试。"_s); });
  switch (friendInvitType_) {
    case XJPlat:
      return SendInnerGameInvite(u"Sennet"_s);
    case ParloPlat:
      return SendInnerGameInvite(u"Parlo"_s);
    case InnerGame:
      return SendInnerGameInvite({});
    case LADGame:
      // The request takes no arguments, so the level and time must be in the shared data before it
      // is made.
      LADInviteData::Inst().curLevel = ladLevel_;
      LADInviteData::Inst().curTime = ladTime_;
      return LADSvrCommand::Inst().CreateInviteRoomRequest();
    case None:
      return;
  }
}

void UIInviteGameView::SendInnerGameInvite(const QString& platform) {
  InviteData& invitation = InviteData::Inst();
  // Both messages are built once and used twice, so the stored invitation and the request can't
  // differ.
  const auto negotiation = Negotiation();
  const auto rule = Rule();
  invitation.Begin(platform);
  // Removes fields of an earlier invitation that the two assignments below wouldn't overwrite.
  invitation.confirmNotInfo.Clear();
  *invitation.confirmNotInfo.mutable_rule() = rule;
  *invitation.confirmNotInfo.mutable_negotiation_info() = negotiation;
  GameSvrMgrCommand::Inst().MakeRuleRequest(negotiation, rule);
  // The countdown begins with the request and not with the waiting panel, so the time the service
  // takes to react counts too. An empty platform means a player in this program, who gets 30
  // seconds; others get 300.
  SetWaitingTimer(platform.isEmpty() ? kPlayerWait : kPlatformWait);
}

proto::room::ClientNegotiationInfo UIInviteGameView::Negotiation() const {
  const User &self = *UserInfoData::Inst().Self, &invited = *curInvitedUser_;
  // Chooses a name the other side can read: the user name within one country or when both count as
  // China, otherwise the English name.
  const bool sameNames = self.country == invited.country ||
                         (UIHelper::IsChina(self.country) && UIHelper::IsChina(invited.country));
  proto::room::ClientNegotiationInfo info;
  // 0 stands for an invitee who isn't known yet, as on another platform.
  info.set_invitee_uid(friendInvitType_ == InnerGame ? invited.uid : 0);
  info.set_inviter_name((sameNames ? self.userName : self.englishname).toStdString());
  info.set_inviter_uid(self.uid);
  info.set_inviter_grade(self.grade_old);
  info.set_is_inviter_support_modifyrule(false);
  return info;
}

proto::game::GameRule UIInviteGameView::Rule() const {
  constexpr int kKomi = 375;  // hundredths of a stone
  constexpr qint64 kNigiri = -1;
  const qint64 self = UserInfoData::Inst().Self->uid, invited = curInvitedUser_->uid;
  proto::game::GameRule rule;
  rule.set_chess_rule(1);
  rule.set_boardsize(cur_.road);
  rule.set_playing_type(cur_.type);
  rule.set_handicap(cur_.rangZi);
  // Komi belongs to an even game only. Handicap 0 gives 375, any handicap from 1 to 9 gives 0.
  rule.set_komi(cur_.rangZi == 0 ? kKomi : 0);
  // The form counts in minutes, the rule in seconds: 10 becomes 600.
  rule.set_jushi_time(cur_.jueshiTime * 60);
  rule.set_dumiao_time(cur_.readTime);
  rule.set_dumiao_num(cur_.readCount);
  rule.set_additional_rule(cur_.mode == 1 ? proto::game::EN_ADDI_FLY_CUTTER : 0);
  // Colour 0 sends -1 for black and leaves white unset. Colour 1 makes the inviter black and the
  // invited player white, colour 2 the reverse.
  rule.set_black_uid(cur_.color == 0 ? kNigiri : cur_.color == 1 ? self : invited);
  if (cur_.color != 0) rule.set_white_uid(cur_.color == 1 ? invited : self);
  return rule;
}

// --- waiting ---

void UIInviteGameView::SetWaitingTimer(int seconds) {
  // The start and the full length are kept beside the running count, so that the remaining time
  // can be worked out again after a pause.
  starStamp_ = Clock::Inst().NowSeconds();
  maxWaitTime_ = seconds;
  ShowWaitTime(seconds);
  FrameLoop::Inst().Every(
      this, 1, [this] { UpdateWaitingTimer(); }, kTimer);
}

void UIInviteGameView::ShowWaitTime(int seconds) {
  curWaitTime_ = seconds;
  textTimer->SetText(QString::number(seconds));
}

void UIInviteGameView::UpdateWaitingTimer() {
  ShowWaitTime(curWaitTime_ - 1);
  // Started at 30, the thirtieth tick shows 0 and withdraws the invitation without asking.
  if (curWaitTime_ < 1) OnCancelInvite(true);
}

void UIInviteGameView::OnApplicationPause(bool paused) {
  UIBase::OnApplicationPause(paused);
  // Ticks can be missed while the application is paused, so the clock decides. A wait of 30 begun
  // at second 100 shows 10 on return at second 120. If the time is already over, the next tick
  // withdraws. A length of 0 means that no wait was ever started.
  if (!paused && maxWaitTime_ > 0)
    ShowWaitTime(maxWaitTime_ - static_cast<int>(Clock::Inst().NowSeconds() - starStamp_));
}

void UIInviteGameView::OpenWaiting(const Args& args) {
  UIManager::Inst().HideLoadRing();
  // A battle has its own room to wait in, so this form leaves instead of showing its panel.
  if (Arg<int>(args, 0) == kVersusRoomMade) return Close(true, false);
  SetInviteState(true);
}

void UIInviteGameView::ShowCancelNotfiy(const Args&) {
  Close(true, false);
}

void UIInviteGameView::OnCancelInvite(bool isOvertime) {
  // Shared by both ways of cancelling, so the invitation is withdrawn before the form closes in
  // either case.
  const auto cancel = [this] {
    InviteData::Inst().Withdraw();
    Close(true, false);
  };
  if (isOvertime) return cancel();
  // Nothing is withdrawn until the question is confirmed, and the countdown goes on behind it.
  // OnDisable fires the closeEvent given here.
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = LanguageManager::Inst().GetText("Invite_Cancel_Tip"),
                                        .actionCommit = Guarded(this, cancel),
                                        .closeEvent = kInviteFormGone});
}

// The question about cancelling must not stay over the game that has begun meanwhile.
void UIInviteGameView::OnDisable() {
  UIBase::OnDisable();
  Msgs::Inst().Fire(kInviteFormGone);
}

void UIInviteGameView::OnBtnClose() {
  // Once an invitation is out, closing the form means cancelling it and needs the same question.
  IsWaiting() ? OnCancelInvite(false) : Close(true, false);
}
