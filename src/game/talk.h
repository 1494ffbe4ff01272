#pragma once

#include "engine/args.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
#include "game/messages/game.pb.h"
#include "ui/tips/ui_dialog_timer.h"
#include "ui/ui_manager.h"

// How the session speaks: to the player by toasts, tips and questions, to the screens by events.

inline void Toast(const QString& text) {
  UIManager::Inst().ShowFloatOnTip(text);
}
inline QString GameText(const char* key, const Args& args = {}) {
  return LanguageManager::Inst().GetText(QString::fromLatin1(key), args);
}
inline void InfoTip(const QString& text, std::function<void()> confirmed = {}) {
  UIManager::Inst().ShowCommonTipSmall({.content = text, .actionCommit = std::move(confirmed)});
}

inline void Fire(eEventType event, const Args& args = {}) {
  Msgs::Inst().Fire(event, args);
}
// Under the name of a message of the game server.
inline void Fire(proto::game::GoGameMessageID message, const Args& args = {}) {
  Msgs::Inst().Fire(QString::fromStdString(proto::game::GoGameMessageID_Name(message)), args);
}
template <class M>
Args Shared(const M& message) {
  return MakeArgs(std::shared_ptr<const M>(std::make_shared<M>(message)));
}
