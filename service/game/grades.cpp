#include "service/game/grades.h"

#include <algorithm>

#include "foundation/display/ui_helper.h"

namespace {

constexpr int kHighestAmateur = 26, kKeptResults = 20;

// How many grades the results of one kind are worth. Two are only to be had within the first `games`; a
// requirement of 0 can't be met.
int GradeSteps(const QString& recent, QChar result, int games, int forOne, int forTwo) {
  const auto count = recent.right(games).count(result), left = games - recent.size();
  if (forTwo > 0 && left >= 0) {
    if (count >= forTwo) return 2;
    if (count + left >= forTwo) return 0;
  }
  return forOne > 0 && count >= forOne ? 1 : 0;
}

}  // namespace

Standing Standing::After(bool won) const {
  const QString results = recent + (won ? u'1' : u'0');
  if (grade > kHighestAmateur) return {grade, results.right(kKeptResults)};
  const UIHelper::GradeConditon rule = UIHelper::GetGradeConditon(grade);
  const int steps = GradeSteps(results, u'1', rule.basic, rule.up2, rule.up1) -
                    GradeSteps(results, u'0', rule.basic, rule.down2, rule.down1);
  // What a game too few had kept waiting comes with the next result of its own kind.
  if (steps == 0 || (steps > 0) != won) return {grade, results.right(kKeptResults)};
  return {std::clamp(grade + steps, 0, kHighestAmateur), {}};
}
