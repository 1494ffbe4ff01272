#pragma once

#include "chat/lost_lines.h"
#include "chat/private/short_message_data.h"
#include "chat/view/input/chat_panel.h"
#include "chat/view/talks/chat_heads.h"

// The conversation with the current partner. On the desktop it stands beside the list; on phones it is shown
// only while a conversation is open.
class PrivateUserChatPanel : public ChatPanel {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIText, textTitle)
  UI_PART(UIButton, btnEarlier)

 public:
  explicit PrivateUserChatPanel(QObject* parent);

  void RegEvent() override;
  void OnBtnSendClick() override;
  void Leave();  // on phones: back to the list

  ShortMessageData::TargetInfo curChatPlayer;

 protected:
  QString Place() const override { return LostLines::PlaceOf(curChatPlayer.uid()); }
  void Start() override;
  void OnEnable() override;

 private:
  void SelectFirst();
  void OpenChat(const ShortMessageData::TargetInfo& partner);
  void OnNewMessage(const Args& args);
  void RefreshList();
  std::vector<QVariantMap> Rows(int count);  // so many of the oldest that are loaded
  void ShowEarlier(qint64 partner, int count);
  void OfferEarlier();
  void Send(const QString& content);
  void OnRowPressed(int index, const QString& what);

  ChatHeads heads_{this};
};
