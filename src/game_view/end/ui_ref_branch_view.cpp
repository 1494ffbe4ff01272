/*
 * Takes a description for a variation and hands both to the view that opened the dialog. OnShow
 * fetches the player and its branch, and Send writes the text into that branch before the player
 * gets it and leaves its try.
 */
#include "game_view/end/ui_ref_branch_view.h"

#include "engine/literals.h"
#include "ui/ui_manager.h"

void UIRefBranchView::Create() {
  UIBase::Create();
  btnSend->OnClick(this, [this] { Send(); });
  btnCancel->OnClick(this, [this] { Close(); });
}

void UIRefBranchView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // Weakly held: a player destroyed in the meantime reads as null, and Send then hands nothing
  // over.
  player_ = Arg<QPointer<UIBase>>(args, 0);
  auto* player = dynamic_cast<IRefBranchPlayer*>(player_.data());
  tempBranch_ = player ? player->GetRefBranch() : nullptr;
  inputDesc->SetTextSilently({});
}

void UIRefBranchView::Send() {
  auto* player = dynamic_cast<IRefBranchPlayer*>(player_.data());
  if (inputDesc->Text().size() > characterLimiter) {
    UIManager::Inst().ShowCommonTipSmall({.content = u"您输入的字数已超限！"_s});
  } else if (player && tempBranch_) {
    tempBranch_->set_desc(inputDesc->Text().toStdString());
    player->OnBtnSendTrendClick(*tempBranch_);
    player->OnEndTry();
  }
  Close();
}
