/*
 * Keeps the marks as rows of UIRows and, under the same index, the action of each, so that a
 * pressed row finds its action.
 */
#include "game_view/advice/advice_marks.h"

#include "engine/literals.h"

AdviceMarks::AdviceMarks(QObject* parent) : UIRows(parent) {
  OnPress(this, [this](int index) {
    const auto action = actions_.at(index);  // it may take the marks away
    action();
  });
}

bool AdviceMarks::IsPass(const SetPiece& advice) {
  return advice.x < 0 || advice.y < 0 || advice.x >= BS_MAX || advice.y >= BS_MAX;
}

void AdviceMarks::Place(const SetPiece& stone, Kind kind, std::function<void()> pressed) {
  // Leaves before either list grows, so a pass cannot shift the indexes.
  if (IsPass(stone)) return;
  actions_.push_back(std::move(pressed));
  Add({{u"column"_s, stone.x},
       {u"row"_s, stone.y},
       {u"black"_s, stone.side != StoneColor::SC_WHITE},
       {u"kind"_s, int(kind)}});
}

void AdviceMarks::RecycleAllGo() {
  Clear();
  actions_.clear();
  SetVisible(true);
}
