/*
 * Shows who invites and by which rules, and sends one answer for the session in the notice. OnShow
 * stores the notice and the sender, fills the rows and starts a countdown that the refuse button
 * displays. Accepting answers yes; the refuse button, the end of the countdown and the start of a
 * race all go through OnBtnRefuse. If the inviter cancels or a game begins, the form closes
 * without an answer of its own.
 */
#include "players/view/ui_invited_confirm_view.h"

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "game/manager/game_svr_mgr_command.h"
#include "http/pictures/image_loader.h"
#include "state/user_info_data.h"
#include "ui/tips/talk.h"
#include "ui/ui_manager.h"

namespace {

// Type 2 is friendly and 1 is rated. Any other value gets the third text.
QString Kind(const proto::game::GameRule& rule) {
  return GameText(rule.playing_type() == 2   ? "Gaming_Start_Friend"
                  : rule.playing_type() == 1 ? "Gaming_Start_Duan"
                                             : "Gaming_Start_Net");
}

QString Colours(const proto::game::GameRule& rule) {
  // -1 means nigiri and not a player, so it is tested before the uid is compared. Otherwise it
  // would read as the opponent having black.
  if (rule.black_uid() == -1) return GameText("Invite_Rule_Color_0");
  const bool isBlack = rule.has_black_uid() && rule.black_uid() == UserInfoData::Inst().Self->uid;
  return GameText(isBlack ? "Invite_Rule_Color_1" : "Invite_Rule_Color_2");
}

QString Handicap(const proto::game::GameRule& rule) {
  // Handicaps 0 and 1 have texts of their own. From 2 on the number is put into a common text, so
  // 4 stones pass 4.
  if (rule.has_handicap() && rule.handicap() < 2)
    return GameText(rule.handicap() == 0 ? "Gaming_Rule_Tiezi_5" : "Gaming_Rule_Tiezi_6");
  return GameText("Gaming_Rule_Tiezi_7", MakeArgs(rule.handicap()));
}

}  // namespace

void UIInvitedConfirmView::Create() {
  UIBase::Create();
  btnAccept->OnClick(this, &UIInvitedConfirmView::OnAccept);
  btnRefuse->OnClick(this, &UIInvitedConfirmView::OnBtnRefuse);
  // Here the form is already leaving, so only the answer is sent. OnBtnRefuse would close it as
  // well.
  hideAction = [this] { OnRefuse(); };
}

void UIInvitedConfirmView::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(eEventType::RM_INVITE_PLAYER_CANCEL_NOTIFY, this, &UIInvitedConfirmView::ShowCancelNotfiy);
  // A game has begun below this question, which the service has ended.
  Msgs::Inst().Reg(eEventType::RM_ENTER_ROOM_NOTIFY, this, [this](const Args&) { Close(true, false); });
  // Who begins a race can't come. The inviter needn't wait for him.
  Msgs::Inst().Reg(eEventType::GRINDER_QUESTION_GAMING_INIT_MARTIX_BOARD, this,
                   [this](const Args&) { OnBtnRefuse(); });
}

// But not by a key that was meant for what was there before.
void UIInvitedConfirmView::OnKeyEsc() {
  if (IsSettled()) btnRefuse->Press();
}

void UIInvitedConfirmView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  Surprise();
  inviteConfirmNotify_ = Arg<InviteNotice>(args, 0);
  // Empty objects replace a missing notice or record, so the methods below can read both without a
  // check.
  if (!inviteConfirmNotify_) inviteConfirmNotify_ = std::make_shared<proto::room::GameRuleConfirmNotify>();
  inviteUser_ = Arg<UserPtr>(args, 1);
  if (!inviteUser_) inviteUser_ = std::make_shared<User>();
  // The automatic refusal must be chosen anew for each invitation, so the switch doesn't carry
  // over from the last inviter.
  togAutoRefuse->SetIsOnSilently(false);
  SetInvitedPlayerInfo();
  SetConditions();
  starStamp_ = Clock::Inst().NowSeconds();
  ShowWaitTime(inviteConfirmNotify_->timeout_sec());
  FrameLoop::Inst().Every(
      this, 1, [this] { UpdateRefuseTimer(); }, u"refuse"_s);
}

// Without a record, what the invitation itself says of its sender.
void UIInvitedConfirmView::SetInvitedPlayerInfo() {
  const auto& said = inviteConfirmNotify_->negotiation_info();
  // The name is stored in the record and not just displayed, because ShowCancelNotfiy uses it
  // again.
  if (inviteUser_->uid == 0) {
    inviteUser_->userName = QString::fromStdString(said.inviter_name());
    inviteUser_->grade_old = said.inviter_grade();
  }
  textName->SetText(inviteUser_->userName);
  textGrade->SetText(UIHelper::GetGradeString(inviteUser_->grade_old));
  ImageLoader::GetSingleton().SetPlayerHead(*inviteUser_, imgHead);
}

void UIInvitedConfirmView::SetConditions() {
  const proto::game::GameRule& rule = inviteConfirmNotify_->rule();
  const bool flyingKnife = rule.additional_rule() == proto::game::EN_ADDI_FLY_CUTTER;
  // Whole minutes only: 600 seconds give 10, 90 give 1. Without a main time the number is left
  // out.
  const QString minutes = rule.has_jushi_time() ? QString::number(rule.jushi_time() / 60) : QString();
  std::vector<QVariantMap> rows;
  for (const QString& text :
       {GameText(flyingKnife ? "Invite_Rule_Road_Feidao" : "Invite_Rule_Road", MakeArgs(rule.boardsize())),
        Kind(rule), Colours(rule), Handicap(rule), minutes + GameText("Gaming_Rule_Minute"),
        GameText("Invite_Rule_Read", MakeArgs(rule.dumiao_num(), rule.dumiao_time()))})
    rows.push_back({{"text", text}});
  conditionPool->Fill(rows);
}

void UIInvitedConfirmView::ShowWaitTime(int seconds) {
  // Stops at 0, so the button never shows a negative time.
  curWaitTime_ = std::max(seconds, 0);
  btnRefuse->SetText(GameText("Invited_Refuse") + u" (%1s)"_s.arg(curWaitTime_));
}

void UIInvitedConfirmView::UpdateRefuseTimer() {
  ShowWaitTime(curWaitTime_ - 1);
  // Silence counts as a refusal. It takes the same path as the button, so the switch for automatic
  // refusal is saved here too.
  if (curWaitTime_ < 1) OnBtnRefuse();
}

void UIInvitedConfirmView::OnApplicationPause(bool paused) {
  UIBase::OnApplicationPause(paused);
  // Works from the clock, as ticks may be missed during a pause: a limit of 30 with 12 seconds
  // gone leaves 18. The pointer is tested because a pause can come before the first OnShow has set
  // it.
  if (!paused && inviteConfirmNotify_)
    ShowWaitTime(std::max(inviteConfirmNotify_->timeout_sec(), 0) -
                 static_cast<int>(Clock::Inst().NowSeconds() - starStamp_));
}

void UIInvitedConfirmView::OnAccept() {
  // Accepting leaves the switch for automatic refusal unsaved, whatever its position.
  GameSvrMgrCommand::Inst().GameRuleAnswerRequest(true, inviteConfirmNotify_->session_id());
  Close(true, false);
}

void UIInvitedConfirmView::OnBtnRefuse() {
  OnRefuse();
  Close(true, false);
}

void UIInvitedConfirmView::OnRefuse() {
  const QString inviter = QString::number(inviteConfirmNotify_->negotiation_info().inviter_uid());
  // Saved under the inviter's uid in either position, so a refusal with the switch off is recorded
  // as well.
  XmlSetting::GetInstance().SaveRefuseInvite(inviter, togAutoRefuse->IsOn());
  GameSvrMgrCommand::Inst().GameRuleAnswerRequest(false, inviteConfirmNotify_->session_id());
}

void UIInvitedConfirmView::ShowCancelNotfiy(const Args& args) {
  const auto session = Arg<qint64>(args, 0);
  // A cancellation may concern another invitation. 0 is excluded because an empty notice also has
  // session 0 and would match.
  if (session == 0 || session != inviteConfirmNotify_->session_id()) return;
  UIManager::Inst().ShowCommonTipSmall(
      {.content = u"来自%1的约战已取消"_s.arg(inviteUser_->userName), .timer = 10});
  Close(true, false);
}
