#include "game_view/dialogs/ui_ref_branch_view.h"

#include "chat/view/room/page_gaming_chat.h"
#include "engine/literals.h"
#include "game_view/study/i_book_player.h"
#include "ui/ui_manager.h"

void UIRefBranchView::Create() {
  UIBase::Create();
  btnSend->OnClick(this, [this] { Send(); });
  btnCancel->OnClick(this, [this] { Close(); });
}

void UIRefBranchView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  player_ = Arg<QPointer<UIBase>>(args, 0);
  auto* player = dynamic_cast<IBookPlayer*>(player_.data());
  tempBranch_ = player ? player->GetRefBranch() : nullptr;
  inputDesc->SetTextSilently({});
  inputDesc->Focus();
}

void UIRefBranchView::Send() {
  auto* player = dynamic_cast<IBookPlayer*>(player_.data());
  if (inputDesc->Text().size() > characterLimiter) {
    UIManager::Inst().ShowCommonTipSmall({.content = u"您输入的字数已超限！"_s});
  } else if (player && tempBranch_ && player->GetCurGamingChat()) {
    tempBranch_->set_desc(inputDesc->Text().toStdString());
    player->GetCurGamingChat()->OnBtnSendTrendClick(*tempBranch_);
    player->OnEndTry();
  }
  Close();
}
