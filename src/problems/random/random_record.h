#pragma once

#include <optional>
#include <vector>

#include "problems/problem_judge.h"

// The moves made so far in the current random problem. They are kept on the device, so that a problem left
// half-solved goes on where it was.
struct RandomRecord {
  qint64 eid = 0;
  std::vector<RecordSetPiece> historyPieceList;

  static std::optional<RandomRecord> Load();  // none when there is no file, or none that can be read
  void Save() const;
};
