#pragma once

#include "engine/literals.h"
#include "ui/ui_manager.h"

// For what didn't work and goes by itself. Green, the colour of the other tips, would say that it did.
inline void TellFailure(const QString& text = u"网络错误，请稍后重试"_s) {
  UIManager::Inst().ShowFloatOnTip(text, FloatOnTips::BackStyle::Gray);
}
