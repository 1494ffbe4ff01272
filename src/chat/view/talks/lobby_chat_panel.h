#pragma once

#include <map>
#include <optional>

#include "chat/room/chat_info.h"
#include "chat/view/input/chat_panel.h"
#include "chat/view/room/chat_top_msg.h"
#include "chat/view/talks/chat_heads.h"

// The chat that everybody who is signed in shares. It shows the lines that came since the sign-in.
class LobbyChatPanel : public ChatPanel {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(ChatTopMsg, topMsg)
  UI_PART(UIButton, ButtonUnRead)  // lines came while the reader was further up

 public:
  explicit LobbyChatPanel(QObject* parent);

  void RegEvent() override;
  void OnBtnSendClick() override { SendChat(); }
  void SendChat() { OnWordInput(inputField->Text()); }
  void OnWordInput(const QString& input);
  void ClassChatItem(const Args& args);  // a ChatInfoPtr
  void UpdateRowToLatest();
  QString UnReadNum() const;

 protected:
  QString Place() const override;
  void Start() override;
  void OnEnable() override { UpdateRowToLatest(); }
  void OnApplicationPause(bool paused) override;

 private:
  struct Avatar {
    int id;
    QString url;
  };

  void LoginChat();
  void SendMessagetoSrv(const QString& text);
  void SetTopMsg(const Args& args);
  static QVariantMap SetLobbyNotice(const ChatInfo& line);
  void DoneOldAvatar(ChatPlayerInfo& sender);
  void OnRowPressed(int index, const QString& what);

  ChatLines curLobbyChatList;                              // row for row what the list shows
  std::map<qint64, std::optional<Avatar>> userAvatarDict;  // none while it is asked for
  ChatHeads heads_{this};
  int _unReadNum = 0;
};
