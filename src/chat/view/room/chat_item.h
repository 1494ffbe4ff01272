#pragma once

#include <QColor>
#include <QVariantMap>

#include "chat/room/chat_info.h"

// One line of a room's chat as the row that ItemChat draws:
//   name, nameColor, vip      who wrote it; empty for lines of the system
//   mark, tone                the label of a line of the system, and its colour
//   text, color, linked       what it says, with our own tags
//   trend                     the label of the button that opens a shared variation
class ChatItem {
 public:
  static constexpr QColor defaultContentColor{0x18, 0x18, 0x18}, infoContentColor{0x5c, 0x82, 0x71};

  static QVariantMap SetChatItemUI(ChatInfo& chatInfo);  // what is filtered out stays out of the line

 private:
  static void SetUserInfo(const ChatInfo& line, QVariantMap& row);
  static void SetTrendUI(ChatInfo& line, QVariantMap& row);
  static void SetMark(const QString& label, const QString& tone, QVariantMap& row);
  static void ClickedChatInfo(const QString& text, QVariantMap& row);
};
