#pragma once

#include "service_desk/support/support_outbox.h"
#include "service_desk/view/support/support_chat_panel.h"
#include "ui/ui_base.h"

// The moderators' side of the support chat: all players' conversations, one of them open.
class CallGMSceneControl : public SupportChatPanel {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIRows, sessions)                // uid, name, head, unread, open
  UI_VALUE(QString, partner, Partner, {})  // the open conversation's player; empty while none is

 public:
  using SupportChatPanel::SupportChatPanel;

 protected:
  QString Place() const override { return SupportOutbox::PlaceOf(_CurSession); }
  void Start() override;
  bool SendMessage(const QString& text) override;
  void GetHistoryChat() override;
  void GetMissedChat() override;
  void AddUnreadChat(const Messages& messages) override;
  void AddChat(const GMMessageDto& message) override;
  void AddHistoryChat(const Messages& messages) override;
  void NameSender(const GMMessageDto& message, QVariantMap& row) override;

 private:
  struct GMPlayerInfo {
    QString name;
    UIImage* head = nullptr;
  };

  const GMPlayerInfo& InfoOf(qint64 uid);  // under his uid until the profile comes, and also when it doesn't
  void ShowName(qint64 uid, const QString& name);
  void AddSession(qint64 uid);
  void GetChat(qint64 uid);
  void CheackUnreadMessageNumber(qint64 uid);
  int RowOf(qint64 uid) const { return sessions->IndexOf(QStringLiteral("uid"), QString::number(uid)); }

  std::map<qint64, GMMessageList> _SessionList;
  std::map<qint64, GMPlayerInfo> _UidPlayerInfo;
  qint64 _CurSession = 0;
};

class UICallGMSceneView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(CallGMSceneControl, chat)

 public:
  using UIBase::UIBase;
  void InitPCPageInfo() override;
};
