#pragma once

#include <stdexcept>

#include "service/problems/test_answer_tree.h"
#include "tests/driven_client.h"

// Gives the problem's reply to the move, once it is on the board; none when the move ends the line.
inline const TestAnswerTree* PlayInProblem(DrivenClient& client, const QString& view,
                                           const TestAnswerTree& move) {
  const auto stones = [&] { return client.Get(view + u".chessBoard.stones"_s); };
  const QString before = stones();
  if (!client.PutStoneUntil(view, move.point.x(), move.point.y(), [&] { return stones() != before; }))
    throw std::runtime_error("the board doesn't take the stone");
  const TestAnswerTree* reply = nullptr;
  const auto hasReplied = [&] {
    const QString now = stones();
    for (const TestAnswerTree& next : move.next)
      if (now.mid(next.point.y() * 19 + next.point.x(), 1) == u"2") reply = &next;
    return reply || move.next.empty();
  };
  if (!Until(hasReplied, 60)) throw std::runtime_error("the problem doesn't reply");
  return reply;
}

inline void SolveProblem(DrivenClient& client, const QString& view, const TestAnswerTree& from) {
  for (const TestAnswerTree* at = &from; at && !at->next.empty();)
    at = PlayInProblem(client, view, *std::ranges::find_if(at->next, &TestAnswerTree::Wins));
}
