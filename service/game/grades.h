#pragma once

#include <QString>

// Where a player stands on the ladder of the amateur grades.
struct Standing {
  int grade = 0;
  QString recent;  // the rated games at this grade: "1" won, "0" lost, the oldest first

  // After one more rated game, by the table from which the client works out its counters. A step of one grade
  // that is earned waits while one of two is still within reach. Only a win leads up, and only a loss down. A
  // new grade begins with no games.
  Standing After(bool won) const;
  bool operator==(const Standing&) const = default;
};
