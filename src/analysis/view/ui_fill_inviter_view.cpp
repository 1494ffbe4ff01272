/*
 * The search button and the submit of the input both send the trimmed text to
 * KairoTaskAndScoreNetManager, which remembers the player found. The outcome comes back as an
 * event that shows either the player or the warning. Confirming sends no player from here, as the
 * manager uses the one it holds, and the view closes on the event that the inviter is set.
 */
#include "analysis/view/ui_fill_inviter_view.h"

#include "analysis/kairo_mgr_command.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "foundation/msgs.h"
#include "http/pictures/image_loader.h"

UIFillInviterView::UIFillInviterView(QQuickItem* parent) : UIBase(parent) {
  btnSearch->OnClick(this, &UIFillInviterView::OnSearchClick);
  input->OnSubmit(this, &UIFillInviterView::OnSearchClick);
  btnConfirm->OnClick(this, [this] {
    // The button waits only if a request went out, since without one no reply would come to free
    // it.
    if (KairoTaskAndScoreNetManager::Inst().ClickSure()) btnConfirm->Await(KairoMgrCommand::kTimeOut);
  });
}

void UIFillInviterView::RegEvents() {
  UIBase::RegEvents();
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(eEventType::KAIRO_TASKANDSCORE_ShowSearchSuccessResult, this, &UIFillInviterView::OnSearchSuccess);
  msgs.Reg(eEventType::KAIRO_TASKANDSCORE_ShowSearchFailResult, this, &UIFillInviterView::OnSearchFailed);
  msgs.Reg(eEventType::KAIRO_TASKANDSCORE_SetInviter, this, &UIFillInviterView::OnSetInviterSucc);
  // The reply frees the button whatever its body says; closing is left to
  // KAIRO_TASKANDSCORE_SetInviter.
  msgs.OnRegister(KairoMgrCommand::Key(proto::kairo::MTID_SC_FULLINVITERREQ), this,
                  [this](const QByteArray&) { btnConfirm->SetBusy(false); });
}

void UIFillInviterView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  KairoTaskAndScoreNetManager::Inst().ForgetFoundPlayer();  // nobody is confirmed unseen
  player->Hide();
  textWrongTip->Hide();
  input->SetText({});
  input->Focus();
}

void UIFillInviterView::OnSearchClick() {
  player->Hide();
  textWrongTip->Hide();
  KairoTaskAndScoreNetManager::Inst().ClickSearchBtn(input->Text().trimmed());
}

void UIFillInviterView::OnSearchSuccess(const Args& args) {
  textPlayerName->SetText(Arg<QString>(args, 1));
  textPlayerGrade->SetText(Arg<QString>(args, 2));
  // The arguments are read by position, so their order must match that of the sender.
  ImageLoader::GetSingleton().SetPlayerHead(Arg<int>(args, 4), Arg<QString>(args, 3), imagePlayerHead);
  player->Show();
  textWrongTip->Hide();
}

void UIFillInviterView::OnSearchFailed(const Args&) {
  player->Hide();
  textWrongTip->Show();
}
