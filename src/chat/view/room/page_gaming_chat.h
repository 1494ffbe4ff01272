#pragma once

#include "chat/room/chat_manage.h"
#include "chat/view/input/chat_panel.h"
#include "chat/view/room/chat_top_msg.h"

// The screen that holds a chat page.
class IGameChat {
 public:
  virtual bool ShowQuickWord() = 0;  // whether players get the quick words there

 protected:
  ~IGameChat() = default;
};

// The chat of a game, a live room or the moderators' view of one.
//   UI_PART(PageGamingChat, _GamingChat)              ChatPage { part: view._GamingChat }
//   _GamingChat->InitParam(roomKey, this, isLive);    // joins the room
//   _GamingChat->SetShown(tab == kChat);
// The page ends with its screen, the membership only with the last page's LeaveRoom(): a finished game hands
// its room on to its broadcast.
class PageGamingChat : public ChatPanel {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(ChatTopMsg, topMsg)
  UI_PART(UIToggle, togManage)  // on: the input is folded away; only in live rooms on the desktop
  UI_PART(UIPart, parentInput)
  UI_VALUE(bool, inSight, InSight,
           true)  // from the template: on phones a shown page may lie in a closed sheet
  UI_VALUE(bool, hasNews, HasNews, false)  // somebody else wrote while it wasn't in sight

 public:
  explicit PageGamingChat(QObject* parent);

  // Another room, or the same one after LeaveRoom(), begins with an empty list.
  void InitParam(const proto::game::RoomKey& roomkeyInfo, IGameChat* view, bool isLive);
  void LeaveRoom();
  void SetRoomState(bool closed) { isRoomClosed = closed; }

  void OnReceiveChat(const Args& args);  // a ChatInfoPtr; with true also one of another room
  void CreateSelfTipInChat(const QString& text);
  const ChatLines& CurChatInfoList() const { return curchatInfoList; }  // the oldest first

  void OnBtnSendClick() override;
  void SendQuickWord(const QString& word);
  void OnBtnSendTrendClick(const proto::SetPieceBranch& setPieceBranch);

  bool IsShieldInfo() const { return _isShieldInfo; }
  void SetIsShieldInfo(bool shield);     // empties the list; while it is set only own lines are taken
  void SetLiveShield(const Args& args);  // the setting's type, and its grade

  proto::game::RoomKey roomkey;
  bool isRoomClosed = false;
  bool StopLayout = false;           // the next time it shows, a list that was scrolled up stays where it was
  UIPart* textPageToggle = nullptr;  // a live screen's chat tab: it counts the lines that the shield hides

 protected:
  QString Place() const override;
  void OnEnable() override;
  void UnRegEvent() override { UnReg(); }
  void OnFacePicked(int index) override { inputField->AppendFace(index); }

 private:
  void Reg();
  void UnReg();
  void SetTopMsg(const Args& args);
  void ShowInputClick(bool isOn);
  bool IsHiddenByLiveShield(const ChatInfo& line);
  void ClassChatItem(const ChatInfoPtr& line);
  void Speak(const ChatInfo& line) const;
  void ClearLines();
  void OnRowPressed(int index, const QString& what);

  ChatLines curchatInfoList;  // row for row what the list shows
  QStringList heard_;         // the keys of its events, while it is in a room
  ChatManage::Seat seat_;     // there
  double timeinterval = 0;    // when sending was last tried
  int liveShield = 0, liveShieldNum = 0;
  bool isLive_ = false, _isShieldInfo = false;
};
