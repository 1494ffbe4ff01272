#pragma once

#include "chat/private/short_message_data.h"
#include "ui/ui_manager.h"

// Opens the chat page at the conversation with the player.
inline void OpenPrivateChat(const User& player) {
  UIManager::Inst().ShowUI(UIType::UIChatMainPage, MakeArgs(ShortMessageData::ChangeType(player)));
}
