/*
 * Switches between the lobby chat and the private chat, and decides which of them is offered the
 * keyboard. Opened with a partner, OnShow puts him in the store, tells the list and the
 * conversation, and turns to the private tab; without one it starts in the lobby. On phones it
 * also leads back from a conversation to the list.
 */
#include "chat/view/talks/ui_chat_main_page_view.h"

#include "chat/private/private_chat_command.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_manager.h"
#include "ui/ui_type.h"

void UIChatMainPageView::Create() {
  PrivateChat->SetShown(false);
  UIBase::Create();
  switchPage->AddTab(u"大厅"_s);
  switchPage->AddTab(u"私聊"_s);
  switchPage->InitActions([this](int index) { OnTogSwitch(index); });
  btnReturn->OnClick(this, &UIChatMainPageView::Return);
  // The list handles its own presses; here only opening a conversation moves the keyboard, not the
  // profile or the menu.
  PrivateChat->names->loopView->OnPress(this, [this](int, const QString& what) {
    if (what == u"open") OfferKeyboard();
  });
  Msgs::Inst().Reg(EventName(WEventType::UpdateAllNoRead), this, [this](const Args&) { RefreshRedPoint(); });
}

void UIChatMainPageView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageChat);
}

void UIChatMainPageView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  PrivateChatCommand::GetChatUserRequest();
  RefreshRedPoint();
  if (!HasArg<ShortMessageData::PrivateUser>(args, 0)) return switchPage->SetDefaultTogOn(kLobby);

  const auto user = Arg<ShortMessageData::PrivateUser>(args, 0);
  ShortMessageData& store = ShortMessageData::Inst();
  // Before the two messages below, whose listeners read the store.
  store.SaveNew(user);
  Msgs::Inst().Fire(eEventType::Chat_LIST_REFRESH);
  Msgs::Inst().Send(WEventType::UpdatePrivateChat, user.target_info());
  switchPage->SetDefaultTogOn(kPrivate);
  OfferKeyboard();
  store.GetShorMessages();  // the list holds only the latest partners, so even a new one may have a history
}

void UIChatMainPageView::OnTogSwitch(int index) {
  LobbyChat->SetShown(index == kLobby);
  PrivateChat->SetShown(index == kPrivate);
  OfferKeyboard();
}

void UIChatMainPageView::RefreshPanel(const Args& args) {
  UIBase::RefreshPanel(args);
  OfferKeyboard();
}

// On the next tick, because a page that has just been shown takes the focus for itself.
void UIChatMainPageView::OfferKeyboard() {
  FrameLoop::Inst().NextTick(this, [this] {
    // By then another page may have come on top.
    if (UIManager::Inst().GetCurrentActiveUI() != this) return;
    if (LobbyChat->IsShown())
      LobbyChat->OfferKeyboard();
    else if (PrivateChat->talk->curChatPlayer.has_uid())
      PrivateChat->talk->OfferKeyboard();
  });
}

void UIChatMainPageView::OnFGWReconnectSuccess(const Args&) {
  // Lines may have been missed while the link was down; without a visible conversation nothing is
  // loaded.
  if (PrivateChat->talk->IsActiveNow() && PrivateChat->talk->curChatPlayer.has_uid())
    ShortMessageData::Inst().GetShorMessages();
}

void UIChatMainPageView::RefreshRedPoint() {
  const int unread = ShortMessageData::Inst().TotalPrivateNum;
  redPointPrivate->SetRedPoint(unread > 0, unread);
}

void UIChatMainPageView::OnKeyEsc() {
  if (IsPhone()) Return();
}

void UIChatMainPageView::Return() {
  // The first step back on phones ends the conversation and the next closes the page; elsewhere it
  // closes at once.
  if (IsPhone() && PrivateChat->talk->IsActiveNow()) return PrivateChat->talk->Leave();
  Close();
}
