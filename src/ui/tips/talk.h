#pragma once

#include "engine/args.h"
#include "foundation/language/language_manager.h"
#include "ui/ui_manager.h"

// How services and screens speak to the player: a text that goes by itself, one that he confirms, and the
// words of the text table.

inline void Toast(const QString& text) {
  UIManager::Inst().ShowFloatOnTip(text);
}
inline void InfoTip(const QString& text, std::function<void()> confirmed = {}) {
  UIManager::Inst().ShowCommonTipSmall({.content = text, .actionCommit = std::move(confirmed)});
}
inline QString GameText(const QString& key, const Args& args = {}) {
  return LanguageManager::Inst().GetText(key, args);
}
