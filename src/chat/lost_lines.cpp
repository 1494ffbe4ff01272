/*
 * Keeps the lines a player wrote until they are known to have arrived. Send puts a line under way,
 * and TakeUnseen ends that once its answer has come or is lost; Keep stores a line to be offered
 * again and emits Changed. OnSaid covers the other path, where the line itself turns up in the
 * chat. Logging out empties both lists.
 */
#include "chat/lost_lines.h"

#include <algorithm>
#include <utility>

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
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] {
    underWay_.clear();
    lines_.clear();
  });
}

int LostLines::Send(Line line) {
  static int last = 0;
  line.id = ++last;
  underWay_.push_back(std::move(line));
  return last;
}

bool LostLines::TakeUnseen(int id) {
  return std::erase_if(underWay_, [id](const Line& line) { return line.id == id; }) > 0;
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

std::optional<LostLines::Line> LostLines::Take(const QString& place, const QString& text) {
  const auto found = std::ranges::find_if(lines_, IsLine(place, text));
  if (found == lines_.end()) return {};
  // Copied before the erase, which makes the iterator invalid.
  const Line line = *found;
  lines_.erase(found);
  return line;
}

void LostLines::ForgetAll(const QString& place) {
  for (std::vector<Line>* lines : {&underWay_, &lines_})
    std::erase_if(*lines, [&place](const Line& line) { return line.place == place; });
}

// A line matches only what was said after it: with after at 5, number 5 is too old and 8 fits. Two
// equal lines need two messages, since 8 takes the first and raises the other's after to 8, so
// that hearing 8 again takes nothing. A line marked kNeverSent is never taken, as no number is
// greater.
void LostLines::OnSaid(const QString& place, const QString& text, qint64 number) {
  const auto isIt = IsLine(place, text);
  const auto take = [&](std::vector<Line>& lines) {
    const auto line =
        std::ranges::find_if(lines, [&](const Line& sent) { return isIt(sent) && sent.after < number; });
    if (line == lines.end()) return false;
    lines.erase(line);
    return true;
  };
  const bool wasUnderWay = take(underWay_), wasLost = !wasUnderWay && take(lines_);
  if (number != kNeverSent)  // what was said once stands for one line
    for (std::vector<Line>* lines : {&underWay_, &lines_})
      for (Line& other : *lines)
        if (isIt(other)) other.after = std::max(other.after, number);
  if (wasLost) emit Changed(place);
}
