/*
 * Fills the result panel from LADEndResultData and runs the offer of a rematch. OnShow draws the
 * result and starts a timer whose Tick counts the offer down. Changes of the toggle go to the
 * server through SendAgreement, and the server's notices come back through ChangeContinueState,
 * which redraws caption and ranks. EndCountdown ends the offer early, when the room closes or the
 * player leaves. closedRoom_ carries a closing that came before the panel was shown over to
 * OnShow.
 */
#include "problems_versus/view/gaming_end_lad.h"

#include "engine/frame_loop.h"
#include "foundation/log.h"
#include "game/talk.h"
#include "hall/share/share_panel.h"
#include "platform/profile.h"
#include "problems_versus/battle/grinder_qustion_game_svr_command.h"
#include "problems_versus/battle/lad_end_result_data.h"
#include "problems_versus/view/battle_ranks.h"
#include "problems_versus/view/ui_gaming_lad_view.h"
#include "state/user_info_data.h"

namespace {

const QString kRematchTimer = u"rematch"_s;
constexpr int kRematchSeconds = 30;

// 0 for a matched battle.
int LevelOfBattle() {
  return LADEndResultData::Inst().GameType == LADEndResultData::Matched ? 0 : LADEndResultData::Inst().Level;
}

}  // namespace

void GamingEndLAD::Create() {
  btnGoWrong->OnClick(this, &GamingEndLAD::OpenWrongAnswers);
  togContinue->OnChange(this, &GamingEndLAD::SendAgreement);
  // A restart hides the panel; its countdown must not withdraw anything behind the new battle.
  connect(this, &UIControllerBase::shownChanged, this, [this] {
    if (IsShown()) return;
    FrameLoop::Inst().Cancel(this, kRematchTimer);
    // Silently, because a plain SetIsOn would reach SendAgreement and send a refusal for the room.
    togContinue->SetIsOnSilently(false);
    // Forgotten on hiding, so that another battle in the room with this id is not taken for closed
    // when its result is shown.
    closedRoom_ = 0;
  });
  UIControllerBase::Create();
}

void GamingEndLAD::RegEvent() {
  Msgs::Inst().Reg(eEventType::LADEndRoom_Ready, this, &GamingEndLAD::ChangeContinueState);
  Msgs::Inst().Reg(eEventType::GRINDER_QUESTION_GAMING_EXIT_ROOM, this, &GamingEndLAD::OnRoomClosed);
  Msgs::Inst().Reg(eEventType::SHARE_VIEW_GET_SHARE_URL, this, &GamingEndLAD::OnShare);
  // Nobody can play a game and another race at once.
  Msgs::Inst().Reg(eEventType::NOTFIY_GAME_START, this, [this](const Args&) {
    if (IsShown()) LeaveRoom();
  });
}

void GamingEndLAD::UnRegEvent() {
  FrameLoop::Inst().Cancel(this, kRematchTimer);
}

// Expects LADEndResultData to be filled already. The view only lends its question count, which is
// kept because DrawRanks and OnShare need it later.
void GamingEndLAD::OnShow(const UIGamingLADView& ladView) {
  const LADEndResultData& end = LADEndResultData::Inst();
  questionCount_ = ladView.questionCount;
  togContinue->SetIsOn(false);
  togContinue->SetInteractable(true);
  countDownTime = kRematchSeconds;
  originDes = u"续战"_s;
  ShowCaption();

  textAddCoin->SetVisible(end.AddCoin >= 1);
  textAddCoin->SetText(u"+%1"_s.arg(end.AddCoin));
  textMyRank->SetText(GameText("LAD_End_Rank", MakeArgs(end.MyOrder)));
  textTitle->SetText(LanguageManager::Inst().GetText(u"LAD_Level_%1"_s.arg(LevelOfBattle())));
  SetIsFirst(end.MyOrder == 1);
  DrawRanks();
  FrameLoop::Inst().Every(
      this, 1, [this] { Tick(); }, kRematchTimer, kRematchSeconds);
  // Must come last: the lines above open the offer, and a closing that arrived before the panel
  // has to stop the new timer and lock the toggle again.
  if (closedRoom_ == end.room_id) EndCountdown();
}

void GamingEndLAD::DrawRanks() {
  FillBattleRanks(*playerRankPool, LADEndResultData::Inst().playersList, questionCount_, true);
}

// --- the rematch ---

void GamingEndLAD::Tick() {
  // At zero an agreement still set is taken back aloud: SetIsOn, unlike the silent form, passes
  // through SendAgreement, so the server hears of it.
  if (--countDownTime <= 0) {
    togContinue->SetIsOn(false);
    togContinue->SetInteractable(false);
  }
  ShowCaption();
}

void GamingEndLAD::ShowCaption() {
  // With originDes 取消续战 and 12 seconds left this gives 取消续战(12). At zero it falls back to 续战
  // without a number, whatever originDes holds.
  textXuZhan->SetText(countDownTime > 0 ? u"%1(%2)"_s.arg(originDes).arg(countDownTime) : u"续战"_s);
}

void GamingEndLAD::SendAgreement(bool agrees) {
  ldvs::AgreeRestartRequest request;
  request.set_room_id(LADEndResultData::Inst().room_id);
  request.set_is_agree(agrees);
  GrinderQustionGameSvrCommand::Inst().ReportAgreeRestartRequest(request);
}

// Handles the notices about the other players and about oneself alike. The player's own caption
// turns only here, on word from the server, and not when the toggle is clicked.
void GamingEndLAD::ChangeContinueState(const Args& args) {
  const auto notify = Arg<std::shared_ptr<const ldvs::AgreeRestartNotify>>(args, 0);
  if (!notify) return;
  const ldvs::PlayerStatus* player = LADEndResultData::Inst().SetAgreement(notify->uid(), notify->is_agree());
  if (!player) return;
  Log::Info(u"ChangeContinueState%1 %2"_s.arg(player->uid()).arg(player->status()));
  if (player->uid() == UserInfoData::Inst().Self->uid)
    originDes = notify->is_agree() ? u"取消续战"_s : u"续战"_s;
  ShowCaption();
  DrawRanks();
}

void GamingEndLAD::OnRoomClosed(const Args& args) {
  if (Arg<int>(args, 0) != GrinderQuestionData::Inst().RoomID) return;
  closedRoom_ = Arg<int>(args, 0);  // the panel may be about to open
  EndCountdown();
  if (View()->isVisible()) InfoTip(GameText("LAD_Room_Closed"));
}

// There is nobody left to tell.
void GamingEndLAD::EndCountdown() {
  FrameLoop::Inst().Cancel(this, kRematchTimer);
  countDownTime = 0;
  togContinue->SetIsOnSilently(false);
  togContinue->SetInteractable(false);
  ShowCaption();
}

// The offer ends first and silently, so the server gets the exit request without a separate
// refusal before it.
void GamingEndLAD::LeaveRoom() {
  EndCountdown();
  GrinderQustionGameSvrCommand::Inst().ExitRoomRequest(LADEndResultData::Inst().room_id, 0);
}

// --- the ways on ---

void GamingEndLAD::OpenWrongAnswers() {
  constexpr int kWrongExercises = 2;
  // Who has agreed to a rematch keeps his place in the room while he looks at his wrong answers.
  if (!togContinue->IsOn()) LeaveRoom();
  UIManager::Inst().ShowUI(UIType::UIMyLADLib, MakeArgs(kWrongExercises));
}

void GamingEndLAD::OnShare(const Args&) {
  if (!IsActiveNow() || !AppRoot::IsMobilePlat()) return;
  const LADEndResultData& end = LADEndResultData::Inst();
  SharePanel::OpenShareLADGamingEndPanel({end.MyOrder,
                                          end.AddCoin,
                                          LevelOfBattle(),
                                          questionCount_,
                                          {end.playersList.begin(), end.playersList.end()}});
}
