/*
 * Lets a player call a moderator during a game. Create makes a toggle for each known reason,
 * OnToggleReasons remembers which one is on, and OnConfirm sends that reason with the typed words
 * and hides the view.
 */
#include "service_desk/view/moderator/ui_call_gm_in_game_view.h"

#include "engine/frame_loop.h"
#include "game/session/player_mgr.h"
#include "service_desk/moderator/gm_commands.h"
#include "state/game_svr_mgr.h"
#include "ui/ui_manager.h"

void UICallGMInGameView::Create() {
  UIBase::Create();
  // Labels are numbered from 1 and toggles from 0. The first empty label ends the loop, so a gap
  // in the numbers would hide the reasons after it.
  for (int index = 0; !GMsvrCommand::ReasonLabel(index + 1).isEmpty(); ++index) {
    auto* toggle = new UIToggle;
    toggle->SetText(GMsvrCommand::ReasonLabel(index + 1));
    group_.Add(toggle);
    toggle->SetIsOnSilently(index == curIndex);
    toggle->OnChange(this, [this, index](bool isOn) { OnToggleReasons(isOn, index); });
    togReasons->Add(toggle);
  }
  inputExtraReason->SetCharacterLimit(100);
  btnConfirm->OnClick(this, &UICallGMInGameView::OnConfirm);
}

void UICallGMInGameView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  isTooQuick = false;
}

void UICallGMInGameView::OnToggleReasons(bool isOn, int index) {
  // A toggle going off reports its index too, which must not replace the new choice.
  if (isOn) curIndex = index;
}

void UICallGMInGameView::OnConfirm() {
  if (isTooQuick) return UIManager::Inst().ShowFloatOnTip(u"操作过于频繁"_s);
  const auto self = PlayerMgr::Inst().SelfUserInfo(), opponent = PlayerMgr::Inst().OpponentUserInfo();
  if (self && opponent) {
    // Turns the index back into the label's number: the first toggle is reason 1.
    GMsvrCommand::Inst().CallWebMasterRequst(GameSvrMgr::Inst().Room_id, self->uid(), opponent->uid(),
                                             curIndex + 1, inputExtraReason->Text());
  } else {
    UIManager::Inst().ShowFloatOnTip(u"只能在对局中呼叫网管"_s);
  }
  isTooQuick = true;
  FrameLoop::Inst().After(this, 2, [this] { isTooQuick = false; });
  UIManager::Inst().HideUI(this);
}
