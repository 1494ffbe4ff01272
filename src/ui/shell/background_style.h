#pragma once

#include "engine/args.h"

class UIBase;

// Tells the elements that follow the style which one the page on show has: that of the player's background
// when the page matches it, else the light one.
namespace BackgroundStyleSender {
void SendFor(const UIBase* view);
void SendForCurrentPage();
void OnPageShown(const Args& args);  // handler of SHOW_VNUI_PAGE
}  // namespace BackgroundStyleSender
