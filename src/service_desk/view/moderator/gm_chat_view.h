#pragma once

#include "chat/room/chat_info.h"
#include "chat/view/input/chat_panel.h"
#include "game/messages/game.pb.h"

// A moderator's chat panel for one room. It knows the room only through two events of GMChatUICtrlMsgID: it
// lists what comes with AddChatInfo, and fires SendChatInfo for what is typed. GMChatPanel draws it.
class GMChatView : public ChatPanel {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIText, _chatText)  // the newest line

 public:
  static constexpr int maxChatNum = 512;

  using ChatPanel::ChatPanel;
  void ViewInit(const proto::game::RoomKey& roomKey);
  void AddChatUIInfo(const Args& args);
  void SendChatInfo();
  void OnBtnSendClick() override { SendChatInfo(); }

 private:
  void Send(const QString& line);

  QString room_;  // its key's text; empty before ViewInit
  ChatLines _chatInfoDic;
};
