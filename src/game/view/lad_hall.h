#pragma once

#include <QString>

#include <functional>
#include <optional>
#include <vector>

#include "engine/singleton.h"

// What the hall of life-and-death problems shows of the features behind it. src/client fills it with them;
// until then the hall has no fields, and doors stay away as long as their views do.
struct LadHall : SingletonBase<LadHall> {
  struct Field {  // one that players battle on
    int fieldId = 0, questionNum = 0, eachTimeS = 0, maxPlayerCount = 0, people = 0;
  };
  struct Term {  // of the stage challenge
    int term = 0, totalStage = 0, curStage = 0, passStage = 0;
    bool isEnrolled = false;
  };
  struct Question {
    qint64 eid = 0;
    int level = 0;
  };

  std::function<std::vector<Field>()> fields = [] { return std::vector<Field>(); };
  std::function<int()> answered = [] { return 0; }, champion = [] { return 0; };
  std::function<Term()> term = [] { return Term(); };
  std::function<std::optional<Question>()> randomQuestion = [] {
    return std::nullopt;
  };  // none: not fetched yet
  std::function<void()> openTerm = [] {}, fetchRandomQuestion = [] {}, pullCounts = [] {};
};
