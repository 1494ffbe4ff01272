#pragma once

#include <QString>

#include <algorithm>

#include "foundation/language/traditional_script.h"

// Who reads Traditional Chinese searches for names and titles as his screen shows them.
inline bool HasSearchWords(const QString& text, const QString& words) {
  if (text.contains(words, Qt::CaseInsensitive)) return true;
  const bool isChinese = std::ranges::any_of(words, [](QChar c) { return c.script() == QChar::Script_Han; });
  return isChinese && ToTraditional(text).contains(words, Qt::CaseInsensitive);
}
