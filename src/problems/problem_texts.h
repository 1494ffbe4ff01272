#pragma once

#include <QString>

#include <string>

// The few texts that several problem screens and lists write in the same way.
struct ProblemTexts {
  // "5级 角上做活 黑先"; the middle part only for players who want to be told the kind of problem.
  static QString Info(const std::string& level, const std::string& knowledge);
  static QString Level(int key);  // empty for an unknown one
  // A place among the first thousand as it is ("第12名"), a later one as a share of the players ("前24.7%").
  static QString Rank(int rank, int playerCount);
};
