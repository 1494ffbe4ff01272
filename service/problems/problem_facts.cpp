/*
 * Sorts problems into kinds, levels and orders, and counts days by the clock of China. KindOf
 * numbers the kinds and KindName puts such a number into words, so the two must agree. Today and
 * StartOfDay shift by the same eight hours in opposite directions. Nothing is kept between calls.
 */
#include "service/problems/problem_facts.h"

#include <algorithm>

#include "engine/clock.h"
#include "service/handlers.h"

namespace problem_facts {

static constexpr qint64 kDay = 24 * 3600, kChinaAhead = 8 * 3600;

int KindOf(const Problem& problem) {
  // A problem to kill on the side gives 1 + 2 + 1 = 4.
  return 1 + 2 * (problem.goal == Problem::Goal::Kill) + (problem.place == Problem::Place::Side);
}

std::string KindName(int kind) {
  static const char* const kNames[kKinds] = {"角上做活", "边上做活", "角上杀棋", "边上杀棋"};
  return kNames[std::clamp(kind, 1, kKinds) - 1];
}

std::string LevelName(int level) {
  static const char* const kNames[] = {"入门", "10级", "5级", "2级", "1级",
                                       "1段",  "2段",  "3段", "4段", "高段"};
  return kNames[std::clamp<int>(level, 1, std::size(kNames)) - 1];
}

std::string ThumbnailUrl(const Service& service, const Problem& problem) {
  return "http://127.0.0.1:" + std::to_string(service.WebPort()) + "/problems/" + std::to_string(problem.id) +
         ".png";
}

std::vector<const Problem*> OfGrade(int grade) {
  std::vector<const Problem*> problems;
  for (const Problem& problem : ProblemSet::All())
    if (problem.grade == grade) problems.push_back(&problem);
  return problems;
}

// By a hash of our own, since stored places must mean the same with another standard library.
void Shuffle(std::vector<const Problem*>& problems, quint64 seed) {
  std::ranges::sort(problems, {}, [seed](const Problem* problem) {
    // Each mixing step can be undone, so different ids don't share a key under one seed. Without
    // ties the order doesn't hang on the sorting algorithm.
    quint64 mixed = (seed << 20) + static_cast<quint64>(problem->id);
    mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
    return mixed ^ (mixed >> 31);
  });
}

qint64 Today() {
  return (Clock::Inst().NowSeconds() + kChinaAhead) / kDay;
}

qint64 StartOfDay(qint64 day) {
  // Day 1 starts at 86400 - 28800 = 57600, and Today() turns 1 at that second.
  return day * kDay - kChinaAhead;
}

}  // namespace problem_facts
