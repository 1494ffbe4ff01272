#include "chat/lost_lines.h"

#include <algorithm>

#include "foundation/session.h"
#include "foundation/tools/common_tool.h"
#include "ui/tips/failure.h"

static auto IsLine(const QString& place, const QString& text) {
  return [&place, &text](const LostLines::Line& line) { return line.place == place && line.text == text; };
}

QString LostLines::PlaceOf(const proto::game::RoomKey& room) {
  return CommonTool::GetRoomKeyString(room);
}

void LostLines::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] { lines_.clear(); });
}

void LostLines::Keep(const Line& line, const QString& notice) {
  lines_.push_back(line);
  if (!notice.isEmpty()) TellFailure(notice);
  emit Changed(line.place);
}

QString LostLines::First(const QString& place) const {
  const auto line = std::ranges::find(lines_, place, &Line::place);
  return line == lines_.end() ? QString() : line->text;
}

bool LostLines::Has(const QString& place, const QString& text) const {
  return std::ranges::any_of(lines_, IsLine(place, text));
}

void LostLines::Forget(const QString& place, const QString& text) {
  const auto line = std::ranges::find_if(lines_, IsLine(place, text));
  if (line != lines_.end()) lines_.erase(line);
}

void LostLines::ForgetAll(const QString& place) {
  std::erase_if(lines_, [&place](const Line& line) { return line.place == place; });
}

void LostLines::OnSaid(const QString& place, const QString& text, qint64 number) {
  const auto isIt = IsLine(place, text);
  const auto line =
      std::ranges::find_if(lines_, [&](const Line& lost) { return isIt(lost) && lost.after < number; });
  if (line == lines_.end()) return;
  lines_.erase(line);
  for (Line& other : lines_)
    if (isIt(other)) other.after = number;  // what was said once stands for one line
  emit Changed(place);
}
