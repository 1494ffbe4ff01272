/*
 * Turns a solved position into a problem with a tree of answers, and writes that tree as SGF text.
 * PoseProblem gives a fresh TreeBuilder the solver; Build takes a position only when black has to
 * move and one move works. BlackMoves and Replies then call each other down the tree, while Refute
 * closes the failing moves. They share a table of line lengths, a node count and a flag that stays
 * cleared once it is cleared and makes the whole problem fall away. The first answer at each step
 * is the main line, an order that MainLine leans on.
 */
#include "answer_tree.h"

#include <algorithm>
#include <map>

namespace make_problems {

namespace {

using Move = Solver::Move;
using Position = Solver::Position;

constexpr int kMaxNodes = 300;  // of a tree
constexpr size_t kMaxReplies = 3;

class TreeBuilder {
 public:
  TreeBuilder(const Solver& solver, Side black) : solver_(solver), black_(black), white_(Other(black)) {}

  bool Build(Problem& problem) {
    // If black reaches his goal even with white to move, there is nothing to find; with two
    // working first moves the answer would not be unique.
    if (Wins(Solver::kStart, white_) || RightMoves(Solver::kStart).size() != 1) return false;
    problem.length = Length(Solver::kStart, kMaxLength);
    problem.answers = BlackMoves(Solver::kStart, kMaxLength);
    problem.choices = static_cast<int>(problem.answers.size());
    Position at = Solver::kStart;
    Side side = black_;
    for (const Point point : problem.MainLine()) {
      const auto moves = solver_.Moves(at, side);
      // The search can't miss: each point of the main line came from the solver's moves at this
      // same position and for this side, so the result is used without a check.
      const Move& move = *std::ranges::find(moves, point, [&](const Move& m) { return solver_.PointOf(m); });
      problem.sacrifice |= side == black_ && move.selfAtari;
      at = move.to;
      side = Other(side);
    }
    return clean_;
  }

 private:
  Fate Goal() const { return black_ == Side::Attacker ? Fate::Dead : Fate::Alive; }
  bool Wins(Position at, Side toMove) const { return solver_.FateOf(at, toMove) == Goal(); }

  std::vector<Move> Legal(Position at, Side side) const {
    std::vector<Move> moves;
    for (const Move& move : solver_.Moves(at, side))
      if (!move.retakesKo) moves.push_back(move);
    return moves;
  }

  std::vector<Move> RightMoves(Position at) const {
    std::vector<Move> moves = Legal(at, black_);
    // A move is right when black has his goal although white moves next. A ko is not enough, since
    // the goal is plain Dead or Alive.
    std::erase_if(moves, [&](const Move& move) { return !Wins(move.to, white_); });
    return moves;
  }

  // White's threats that leave black something to find: he has one or two answers, and picking up a stone
  // that was thrown at him is not among them.
  std::vector<Move> Tests(Position at) const {
    std::vector<Move> tests;
    for (const Move& reply : Legal(at, white_)) {
      // Black passes here. If he still succeeds with white to move again, the reply threatened
      // nothing and he needs no answer to it.
      if (Wins(solver_.AfterPass(reply.to), white_)) continue;
      const std::vector<Move> right = RightMoves(reply.to);
      const bool gift = reply.selfAtari && std::ranges::any_of(right, [](Move m) { return m.captures; });
      if (!gift && !right.empty() && right.size() <= 2) tests.push_back(reply);
    }
    return tests;
  }

  // How many moves black has to find from here, when he takes the shortest way and white the longest.
  int Length(Position at, int left) {
    // The budget is spent, but a test still waits for an answer. With left = 1 that gives 1 + 1 =
    // 2, and left + 1 is the mark of a line that isn't settled in time.
    if (left == 0) return 1;
    // The budget belongs in the key, because a line that is cut off can have another length under
    // another budget.
    if (const auto known = lengths_.find({at, left}); known != lengths_.end()) return known->second;
    int shortest = left + 1;
    for (const Move& move : RightMoves(at)) shortest = std::min(shortest, 1 + LengthAfter(move, left));
    return lengths_[{at, left}] = shortest;
  }

  int LengthAfter(const Move& move, int left) {
    // Without a test the line is over, so 0 stays and the move itself makes a length of 1.
    int longest = 0;
    for (const Move& reply : Tests(move.to)) longest = std::max(longest, Length(reply.to, left - 1));
    return longest;
  }

  std::vector<Answer> BlackMoves(Position at, int left) {
    std::vector<Answer> answers;
    // Every right move is followed, not just the shortest, so a single alternative that runs out
    // of budget spoils the problem. The flag is never set again, and the calls still to come
    // return at once.
    clean_ &= left > 0 && nodes_ < kMaxNodes;
    if (!clean_) return answers;
    std::vector<Move> right = RightMoves(at);
    // The quickest success goes first and so becomes the main line; ties keep the solver's order.
    std::ranges::stable_sort(right, {}, [&](const Move& move) { return LengthAfter(move, left); });
    for (const Move& move : right) {
      Answer& answer = answers.emplace_back(Note(move));
      answer.next = Replies(move, left);
      if (answer.next.empty()) answer.end = Answer::End::Right;
    }
    // Failing moves go behind the right ones, so that the front stays the main line. There is a
    // right move to compare with: Build demands one at the start, and Tests lets through only
    // replies that leave one or two.
    for (const Move& move : Legal(at, black_))
      if (!Wins(move.to, white_)) answers.push_back(Refute(move, right.front()));
    return answers;
  }

  // The client picks among the replies by chance, so a feeble one would give the problem away.
  std::vector<Answer> Replies(const Move& move, int left) {
    std::vector<Move> tests = Tests(move.to);
    const int longest = LengthAfter(move, left);
    // Only the replies that hold out longest stay. At least one does if there were any, so an
    // empty result means that black is done.
    std::erase_if(tests, [&](const Move& reply) { return Length(reply.to, left - 1) < longest; });
    // Replies with a single right answer come before those with two, so the cut to kMaxReplies
    // drops the easier ones.
    std::ranges::stable_sort(tests, {}, [&](const Move& reply) { return RightMoves(reply.to).size(); });
    if (tests.size() > kMaxReplies) tests.resize(kMaxReplies);
    std::vector<Answer> replies;
    for (const Move& reply : tests) {
      replies.push_back(Note(reply));
      replies.back().next = BlackMoves(reply.to, left - 1);
    }
    return replies;
  }

  Answer Refute(const Move& wrong, const Move& right) {
    Answer answer = Note(wrong);
    const Fate fate = solver_.FateOf(wrong.to, white_);
    if (fate == Fate::Ko && black_ == Side::Attacker) clean_ &= CanWinKo(wrong.to);
    std::vector<Move> replies = Legal(wrong.to, white_);
    // White must keep what the wrong move gave him: a reply that lets the fate change would refute
    // nothing.
    std::erase_if(replies, [&](const Move& reply) { return solver_.FateOf(reply.to, black_) != fate; });
    // The plainest one: it leaves black the fewest threats, and takes the point that he missed if it can.
    const auto doubts = [&](const Move& reply) {
      const auto threats = std::ranges::count_if(Legal(reply.to, black_), [&](const Move& move) {
        return solver_.FateOf(solver_.AfterPass(move.to), black_) != fate;
      });
      // The lowest sum wins. With no capture or self-atari, a reply on the missed point that
      // leaves one threat costs 2, and one elsewhere that leaves none costs 3, so the missed point
      // is taken.
      return 2 * threats + 3 * (reply.point != right.point) + 2 * reply.selfAtari - reply.captures;
    };
    if (!replies.empty()) answer.next.push_back(Note(std::ranges::min(replies, {}, doubts)));
    // The mark belongs on the last move of the line, which is black's own if white has no reply to
    // show.
    if (fate == Fate::Ko) (replies.empty() ? answer : answer.next.front()).end = Answer::End::Ko;
    return answer;
  }

  // A ko that the defender can't end with two moves in a row, like the bent four in the corner, is death to
  // many players; calling the move that leads to it wrong would be unfair.
  bool CanWinKo(Position at) const {
    // Takes the solver's moves unfiltered, ko retakes included, where Legal would drop them.
    return std::ranges::any_of(solver_.Moves(at, white_), [&](const Move& move) {
      return solver_.FateOf(solver_.AfterPass(move.to), white_) == Fate::Alive;
    });
  }

  Answer Note(const Move& move) {
    ++nodes_;
    return {solver_.PointOf(move), Answer::End::None, {}};
  }

  const Solver& solver_;
  const Side black_, white_;
  std::map<std::pair<Position, int>, int> lengths_;
  int nodes_ = 0;
  bool clean_ = true;
};

std::string Value(Point point) {
  // Column first, then row, as letters from a: the point {2, 1} becomes [cb].
  return {'[', static_cast<char>('a' + point.x), static_cast<char>('a' + point.y), ']'};
}

std::string Lines(const Problem& problem, const std::vector<Answer>& answers, bool black) {
  std::string text;
  for (const Answer& answer : answers) {
    std::string line = (black ? ";B" : ";W") + Value(problem.OnBoard(answer.point));
    if (answer.end != Answer::End::None) line += answer.end == Answer::End::Right ? "C[正解]" : "C[打劫]";
    line += Lines(problem, answer.next, !black);
    // A lone move runs on in the same sequence; several become variations, each in its own
    // parentheses with all that follows it.
    text += answers.size() > 1 ? '(' + line + ')' : line;
  }
  return text;
}

}  // namespace

std::vector<Point> Problem::MainLine() const {
  std::vector<Point> line;
  for (const auto* moves = &answers; !moves->empty(); moves = &moves->front().next)
    line.push_back(moves->front().point);
  return line;
}

Point Problem::OnBoard(Point point) const {
  // Bit 1 mirrors the columns and bit 2 the rows. With turn = 2, {2, 1} becomes {2, 11} on the
  // board of 13.
  if (turn & 1) point.x = Diagram::kSize - 1 - point.x;
  if (turn & 2) point.y = Diagram::kSize - 1 - point.y;
  return point;
}

std::string Problem::ToSgf() const {
  std::string attackers, defenders;
  for (const Cell cell : {kWall, kAttacker, kDefender})
    for (const Point stone : diagram.All(cell))
      (cell == kDefender ? defenders : attackers) += Value(OnBoard(stone));
  // The player always has the black stones, so the attackers are black in a kill and white
  // otherwise. Wall stones count as attackers here.
  const bool kill = black == Side::Attacker;
  return "(;SZ[" + std::to_string(Diagram::kSize) + "]SE[B]AB" + (kill ? attackers : defenders) + "AW" +
         (kill ? defenders : attackers) + (kill ? "C[黑先杀白]" : "C[黑先做活]") +
         Lines(*this, answers, true) + ')';
}

std::optional<Problem> PoseProblem(const Diagram& diagram, const Solver& solver, Side black) {
  Problem problem{diagram, black, {}};
  if (!TreeBuilder(solver, black).Build(problem)) return {};
  return problem;
}

}  // namespace make_problems
