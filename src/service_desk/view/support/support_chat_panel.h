#pragma once

#include "chat/view/input/chat_panel.h"
#include "chat/view/talks/chat_heads.h"
#include "service_desk/support/gm_message_list.h"

// What both sides of the support chat share: one conversation as bubbles, the way to older messages, and the
// input. SupportTalk draws it.
class SupportChatPanel : public ChatPanel {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIButton, btnEarlier)

 public:
  using ChatPanel::ChatPanel;
  void RegEvent() override;
  void OnBtnSendClick() override;

 protected:
  using Messages = std::vector<GMMessageDto>;  // the oldest first

  virtual bool SendMessage(const QString& text) = 0;  // false: it stays in the input
  virtual void GetHistoryChat() = 0;
  virtual void GetMissedChat() = 0;  // what was written while the link was cut
  virtual void AddUnreadChat(const Messages& messages) = 0;
  virtual void AddChat(const GMMessageDto& message) = 0;
  virtual void AddHistoryChat(const Messages& messages) = 0;
  virtual void NameSender(const GMMessageDto&, QVariantMap& /*row*/) {}

  void ShowMessage(const GMMessageDto& message) { ShowMessage(message, mLoopListView->Count()); }
  void ShowMessage(const GMMessageDto& message, int place);
  void ShowState(const GMMessageDto& message);  // of an own one that is shown
  Messages TakeNew(GMMessageList& list,
                   const Messages& messages);  // those that aren't in it, the newest first
  void ClearChat();

 private:
  void OnRowPressed(int index, const QString& what);

  ChatHeads heads_;
  std::unique_ptr<QObject> players_ = std::make_unique<QObject>();  // owns those of the rows
};
