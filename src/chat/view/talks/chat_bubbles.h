#pragma once

#include <QDateTime>
#include <QVariantMap>

#include "chat/messages/privatechat.pb.h"
#include "chat/room/chat_info.h"
#include "chat/view/talks/chat_heads.h"

// The rows that ChatBubble draws:
//   own, head, gender     whose it is; the own ones stand at the right. Gender -1 shows no mark.
//   title, note, badges   the line above the bubble
//   text, media           what it says, with our own tags; or that a picture or video takes its place

// A line of the lobby.
struct LobbyChatItem {
  static QVariantMap SetItemUI(const ChatInfo& chatInfo, ChatHeads& heads);
};

// A message between two people: of the private chat, or of the chat with the moderators.
struct PrivateChatItem {
  static QVariantMap InitItemUI(const proto::privatechat::ChatInfo& chat,
                                const proto::privatechat::TargetInfo& partner, ChatHeads& heads);
  template <class GMMessageDto>
  static QVariantMap SetItemUI(const GMMessageDto& message, ChatHeads& heads) {
    return SupportBubble(message.sender_uid, message.content, message.time, message.msg_type != 0, heads);
  }

 private:
  static QVariantMap SupportBubble(qint64 sender, const QString& content, const QDateTime& time, bool isMedia,
                                   ChatHeads& heads);
};

QStringList BadgesOfPlayer(int vip, const QString& honor);  // the pictures beside a name
