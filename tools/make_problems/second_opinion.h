#pragma once

#include "answer_tree.h"

namespace make_problems {

enum class Opinion {
  NoAnswer,  // GNU Go isn't installed, or it failed
  Doubts,
  Accepts,  // the answer once it is shown
  Finds,    // the answer by itself
};

// Shows the problem to GNU Go, which sees the whole board and so doesn't take the wall for granted. It must
// agree that white succeeds by moving first, and that black has succeeded after the first and the last move
// of the main line.
Opinion AskGnuGo(const Problem& problem);

// Whether GNU Go sees a group live by another move too, say by a cut through the wall: by another first move,
// or after `move` right ones and white's replies. Where black kills it isn't asked, since it takes a seki for
// death.
bool HasSecondAnswer(const Problem& problem, int move);

}  // namespace make_problems
