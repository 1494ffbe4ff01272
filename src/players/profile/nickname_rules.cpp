/*
 * Measures a nickname in half-width units, checks it against the limits, and turns the width into
 * the count shown on screen.
 */
#include "players/profile/nickname_rules.h"

#include <cmath>

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/tools/common_tool.h"
#include "foundation/tools/utility_tools.h"

QString NicknameRules::Check(const QString& name) {
  const int width = UIHelper::TrueLength(name);
  if (width < kNarrowest || width > kWidest) return u"昵称长度在3-10字符或2-5个汉字之间"_s;
  return ToolTextHelper::CheckSpecialStr(name) ? u"名字不可用，换个试试吧"_s : QString();
}

int NicknameRules::Counted(const QString& name) {
  // Width 5 is 2.5 and counts as 2; width 7 is 3.5 and counts as 4.
  return static_cast<int>(
      std::nearbyint(UIHelper::TrueLength(name) / 2.0));  // a half goes to the even number
}

QString NicknameRules::Counter(const QString& name) {
  return u"%1/%2"_s.arg(Counted(name)).arg(kMost);
}

QString NicknameRules::StartOf(const QString& typed) {
  constexpr int kRoomForDigits = 7, kKept = 3;
  if (UIHelper::TrueLength(UtilityTools::FilterSpecial(typed)) <= kRoomForDigits) return typed;
  const QString start = typed.left(kKept);
  // Keeps the cut from leaving half of a surrogate pair.
  return start.back().isHighSurrogate() ? start.chopped(1) : start;
}
