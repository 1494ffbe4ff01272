#pragma once

#include <QDeadlineTimer>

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

  // A press is for who stood in the row when it began; if the list had just moved then, for who stood there
  // before.
  Q_INVOKABLE void Aim(int index);
  Q_INVOKABLE int Meant(int index) const;  // the row where he is now

 protected:
  void Start() override;
  void OnEnable() override { RefreshUI(), moved_ = {}; }

 private:
  void RefreshUI();
  QVariantMap PrivateNameItem(const ShortMessageData::PrivateUser& user);
  void OnRowPressed(int index, const QString& what);
  void ShowChatList(qint64 uid);
  void ShowMenu(qint64 uid, bool onlyDelete);
  void AskToDelete(qint64 uid);

  ChatHeads heads_{this};
  std::map<qint64, QString> nicks_;  // fresher than those that the conversations hold
  QStringList before_;               // who stood in the list until it moved, from the first in sight on
  QDeadlineTimer moved_;
  QString aim_;
};
