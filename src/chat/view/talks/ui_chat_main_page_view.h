#pragma once

#include "chat/view/talks/lobby_chat_panel.h"
#include "chat/view/talks/private_user_chat_panel.h"
#include "chat/view/talks/private_user_name_panel.h"
#include "ui/elements/red_point.h"
#include "ui/kit/widgets/toggle_switch_page.h"
#include "ui/ui_base.h"

// The private chat's list and conversation, which are shown together.
class PrivateChatArea : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(PrivateUserNamePanel, names)
  UI_PART(PrivateUserChatPanel, talk)

 public:
  using UIControllerBase::UIControllerBase;
};

// The page of the lobby chat and the private chat. Opened with a proto::privatechat::PrivateUser, it shows
// that conversation: see OpenPrivateChat().
class UIChatMainPageView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(ToggleSwitchPage, switchPage)
  UI_PART(LobbyChatPanel, LobbyChat)
  UI_PART(PrivateChatArea, PrivateChat)
  UI_PART(RedPoint, redPointPrivate)
  UI_PART(UIButton, btnReturn)

 public:
  enum Tab { kLobby, kPrivate };
  using UIBase::UIBase;

  void Create() override;
  void InitPCPageInfo() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void RefreshPanel(const Args& args) override;
  void OnFGWReconnectSuccess(const Args& args) override;
  void OnKeyEsc() override;

 private:
  void OnTogSwitch(int index);
  void OfferKeyboard();
  void RefreshRedPoint();
  void Return();
};
