#pragma once

#include "chat/private/short_message_data.h"
#include "chat/view/input/chat_panel.h"
#include "chat/view/talks/chat_heads.h"

// The list of private conversations. A row is pressed with "open", "name" (its head), "menu" or "hold".
class PrivateUserNamePanel : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(ChatRows, loopView)  // uid, head, name, grade, badges, text, date, unread, current
  UI_PART(QuickMenu, QMenu)

 public:
  explicit PrivateUserNamePanel(QObject* parent);
  void RegEvent() override;

 protected:
  void Start() override;
  void OnEnable() override { RefreshUI(); }

 private:
  void RefreshUI();
  QVariantMap PrivateNameItem(const ShortMessageData::PrivateUser& user);
  void OnRowPressed(int index, const QString& what);
  void ShowChatList(qint64 uid);
  void ShowMenu(qint64 uid, bool onlyDelete);
  void AskToDelete(qint64 uid);

  ChatHeads heads_{this};
  std::map<qint64, QString> nicks_;  // fresher than those that the conversations hold
};
