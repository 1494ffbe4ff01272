#pragma once

#include <QColor>
#include <QString>

#include "chat/room/chat_info.h"

// The colours and badges of chat lines, and how what others wrote becomes a text with our own tags.
struct ChatControl {
  static constexpr QColor COLOR_PLAYERUI_GM = ChatInfo::COLOR_PLAYERUI_GM,
                          MEMBER_COLOR_NONE = ChatInfo::MEMBER_COLOR_NONE,
                          MEMBER_COLOR_GOLD = ChatInfo::MEMBER_COLOR_GOLD,
                          MEMBER_COLOR_WHITE_GOLD = ChatInfo::MEMBER_COLOR_WHITE_GOLD,
                          CHATMSG_COLOR_RED = ChatInfo::CHATMSG_COLOR_RED,
                          CHATMSG_COLOR_PINK = ChatInfo::CHATMSG_COLOR_PINK,
                          CHATMSG_COLOR_ORANGE{0xff, 0x61, 0x00}, CHATMSG_COLOR_CAISHENYE{0xff, 0x00, 0x84},
                          CHATMSG_COLOR_GUANERYE{0xda, 0x02, 0x02};
  static constexpr QColor kLinkColor{0x31, 0x33, 0x9f};
  static constexpr int kOwnLine = -1;  // in place of a membership
  static constexpr quint32 RGB(quint8 r, quint8 g, quint8 b) { return ChatInfo::RGB(r, g, b); }

  static QString SetVIPSprites(int Vip_Type);
  static QColor SetChatNameOrGradeColor(int Vip_Type);
  static QString Badge(const QString& name);  // its picture; empty when there is none

  // A player's words: without angle brackets, the shortcuts of faces as their pictures.
  static QString WordsWithFaces(const QString& content);
  // A server's words: without the tags of a link; of the others only colours count.
  static QString NoticeText(const QString& content);
  static QString AsTyped(QString text);  // nothing in it is a tag

  static bool HasLink(const QString& content);
  static void OpenLink(const QString& content);
};
