/*
 * Declares the player's support chat page and its controller, which works on the one kept
 * conversation and identifies it by the player's own uid.
 */
#pragma once

#include "service_desk/support/kept_support_chat.h"
#include "service_desk/support/support_outbox.h"
#include "service_desk/view/support/support_chat_panel.h"
#include "ui/ui_base.h"

// A player's one conversation with the moderators. It is kept on the device between runs.
class UICallGMControllerByUser : public SupportChatPanel {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIButton, btnOpenFolder)

 public:
  using SupportChatPanel::SupportChatPanel;
  void HandleFile(const QString& path);

 protected:
  QString Place() const override { return SupportOutbox::PlaceOf(session_); }
  void Start() override;
  void OnDisable() override;
  bool SendMessage(const QString& text) override;
  void GetHistoryChat() override;
  void GetMissedChat() override;
  void AddUnreadChat(const Messages& messages) override;
  // A single message goes the way of a batch of one, and so gets the same session check, duplicate
  // check, saving and read receipt.
  void AddChat(const GMMessageDto& message) override { AddUnreadChat({message}); }
  void AddHistoryChat(const Messages& messages) override;

 private:
  void FillGap();  // between what was kept and what has come since
  // The shared list itself, not a copy: changes to it need a Save() afterwards.
  static GMMessageList& Kept() { return KeptSupportChat::Inst().Messages(); }

  // Zero until Start fills it in.
  qint64 session_ = 0;
  // Set by GetHistoryChat and cleared by the next page that arrives.
  bool isPageAsked_ = false;
};

class UICallGMByUser : public UIBase {
  Q_OBJECT
  QML_NAMED_ELEMENT(UICallGMByUserView)
  UI_PART(UICallGMControllerByUser, chat)

 public:
  using UIBase::UIBase;
  void InitPCPageInfo() override;
};
