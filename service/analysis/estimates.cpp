/*
 * Estimates leads and win rates with a small pool of GNU Go processes and remembers the results in
 * memory and in the store. Requests become lists of positions: LookAtAll sends each through Look,
 * which answers from what is known or queues a task, and Work starts tasks as processes become
 * free. When the last position of a list is in, its leads are smoothed together, reduced by komi
 * and turned into win rates. Results arrive through callbacks, and a finished task is kept before
 * its callback runs, so follow-up requests can find it.
 */
#include "service/analysis/estimates.h"

#include <QCryptographicHash>
#include <QThread>

#include <algorithm>
#include <cmath>

namespace {

constexpr size_t kPositionsBehind = 6;         // that steady the estimate of a single position
constexpr qsizetype kMostRemembered = 50'000;  // positions; the store has them all

int EstimateProcesses() {
  // Leaves two threads for other work but stays between two and six processes: 4 threads give 2, 8
  // give 6, and 16 give 6 as well.
  return std::clamp(QThread::idealThreadCount() - 2, 2, 6);
}

// The positions after each stone from the move `first` on.
std::vector<GoPosition> PositionsOf(const GoPosition& game, size_t first) {
  std::vector<GoPosition> positions;
  for (size_t i = first; i < game.moves.size(); ++i) {
    // A pass gets no position of its own but stays in the moves of the later ones. Black, pass,
    // Black thus gives two positions, the second with all three moves. The side to move is that of
    // the next recorded move, and after the last one it is the game's own.
    if (game.moves[i].IsPass()) continue;
    const auto end = game.moves.begin() + static_cast<qsizetype>(i) + 1;
    positions.push_back(
        {game.size, game.komi, {game.moves.begin(), end}, end == game.moves.end() ? game.next : end->color});
  }
  return positions;
}

GoPosition After(GoPosition position, const GoMove& move) {
  position.moves.push_back(move);
  position.next = ChessUtil::GetOpponentStone(move.color);
  return position;
}

// Of the values around one; at the ends the window is cut.
double MedianAround(const std::vector<double>& values, qsizetype at, qsizetype reach) {
  std::vector<double> window(values.begin() + std::max<qsizetype>(at - reach, 0),
                             values.begin() + std::min<qsizetype>(at + reach + 1, std::ssize(values)));
  std::ranges::sort(window);
  // The two indexes are the same for an odd window and the two middle ones for an even one, whose
  // mean is taken: of 5 values index 2 twice, of 4 values indexes 2 and 1. The window must not be
  // empty.
  return (window[window.size() / 2] + window[(window.size() - 1) / 2]) / 2;
}

}  // namespace

// The emptier the board, the less a lead says. In the opening GNU Go's figures jump with each open fight, and
// would pass for mistakes that they aren't.
Estimate Estimate::OfLead(double lead, const GoPosition& position) {
  constexpr double kOpening = 0.085;  // of the board: 30 stones on 19 lines
  const double points = position.size * position.size,
               filled = static_cast<double>(position.moves.size()) / points;
  // Doubt is the lead that gives 1 / (1 + 1/e), about 73%. On a board of BS_CELLS_MAX points that
  // is half filled it is 30 - 18 = 12. On the empty board it is 26, doubled for the opening to 52,
  // so a lead of 12 gives about 56%.
  const double doubt = std::clamp(30 - 36 * filled, 5.0, 26.0) * std::sqrt(points / int{BS_CELLS_MAX}) *
                       (1 + std::max(0.0, 1 - filled / kOpening));
  return {lead, 1 / (1 + std::exp(-lead / doubt))};
}

Estimates& Estimates::Of(Service& service) {
  Estimates& estimates = service.State<Estimates>();
  // The service's own Estimates is set up on the first call, while service_ is still null; later
  // calls return it as it is.
  if (!std::exchange(estimates.service_, &service)) {
    service.store().Define("estimates (position BLOB PRIMARY KEY, lead REAL, moves BLOB) WITHOUT ROWID");
    estimates.engine_ = std::make_unique<GnuGo>(EstimateProcesses(), 0);
  }
  return estimates;
}

// --- What is asked ---

void Estimates::Judge(const GoPosition& position, std::function<void(const Estimate&)> done) {
  std::vector<GoPosition> positions =
      PositionsOf(position, position.moves.size() - std::min(position.moves.size(), kPositionsBehind));
  // PositionsOf leaves out a position that ends in a pass, and has none for an empty board. The
  // position asked about must be the last, since its estimate is read from the back of the curve.
  if (positions.empty() || position.moves.back().IsPass()) positions.push_back(position);
  LookAtAll(std::move(positions), false, Haste::Now,
            [done](const std::vector<Estimate>& curve) { done(curve.back()); });
}

// The positions before and those along the line steady the estimate from both sides.
void Estimates::Recommend(const GoPosition& position, std::function<void(const Recommendation&)> done,
                          Haste haste) {
  // The line comes first because its positions take part in the smoothing. With six or more stones
  // and no passes, the asked position is at index 6 and the line's positions follow it.
  Follow(position, {}, haste, [this, position, done, haste](const std::vector<GoMove>& line) {
    std::vector<GoPosition> positions =
        PositionsOf(position, position.moves.size() - std::min(position.moves.size(), kPositionsBehind));
    if (positions.empty() || position.moves.back().IsPass()) positions.push_back(position);
    const size_t asked = positions.size() - 1;
    for (const GoMove& move : line) positions.push_back(After(positions.back(), move));
    LookAtAll(std::move(positions), false, haste, [done, asked, line](const std::vector<Estimate>& curve) {
      done({curve[asked], line});
    });
  });
}

void Estimates::Follow(GoPosition position, std::vector<GoMove> line, Haste haste,
                       std::function<void(const std::vector<GoMove>&)> done) {
  // Each answer adds the first candidate and asks about the position after it, until the line has
  // kLineMoves moves or there is no candidate. Positions along the line are looked at with their
  // moves, so KnownLine can walk the same way later.
  Look({position, true,
        [=, this](const Survey& survey) mutable {
          if (survey.moves->empty()) return done(line);
          line.push_back(survey.moves->front().move);
          std::ssize(line) == kLineMoves ? done(line)
                                         : Follow(After(position, line.back()), line, haste, done);
        }},
       haste);
}

// The first `setup` moves get no estimate, but their stones are on the board of every position.
// The curve has one entry for each later stone and none for passes.
void Estimates::Curve(const GoPosition& game, size_t setup, CurveDone done, Haste haste) {
  LookAtAll(PositionsOf(game, setup), false, haste, std::move(done));
}

void Estimates::CurveWithMoves(const GoPosition& game, size_t setup, CurveDone done) {
  LookAtAll(PositionsOf(game, setup), true, Haste::Later, std::move(done));
}

std::vector<GnuGo::Candidate> Estimates::KnownMoves(const GoPosition& position) {
  // Asks neither the engine nor a queue, so an unknown position gives an empty list. The moves are
  // copied at once because the pointer leads into known_, which a later lookup may clear.
  const Survey* survey = Known(Key(position), true);
  return survey ? *survey->moves : std::vector<GnuGo::Candidate>();
}

std::vector<GoMove> Estimates::KnownLine(GoPosition position) {
  std::vector<GoMove> line;
  while (std::ssize(line) < kLineMoves) {
    const auto moves = KnownMoves(position);
    if (moves.empty()) break;
    position = After(std::move(position), line.emplace_back(moves.front().move));
  }
  return line;
}

void Estimates::LookAtAll(std::vector<GoPosition> positions, bool withMoves, Haste haste, CurveDone done) {
  struct Batch {
    std::vector<GoPosition> positions;
    std::vector<double> leads;
    size_t open;
    CurveDone done;

    void Finish() const {
      std::vector<StoneColor> toMove;
      for (const GoPosition& position : positions) toMove.push_back(position.next);
      std::vector<Estimate> curve;
      for (const double lead : Smoothed(leads, toMove)) {
        // One estimate is added for each lead, so the size of the curve is the index of the
        // current position.
        const GoPosition& position = positions[curve.size()];
        // Komi is taken off after smoothing and isn't part of the key, so games with different
        // komi share the stored leads.
        curve.push_back(Estimate::OfLead(lead - position.komi, position));
      }
      done(curve);
    }
  };
  const size_t count = positions.size();
  // The callbacks share the batch and keep it alive. Each writes its lead at its own index, so the
  // answers may come in any order.
  const auto batch =
      std::make_shared<Batch>(std::move(positions), std::vector<double>(count), count, std::move(done));
  if (count == 0) return service_->After(0, [batch] { batch->Finish(); });
  for (size_t i = 0; i < count; ++i)
    Look({batch->positions[i], withMoves,
          [batch, i](const Survey& survey) {
            batch->leads[i] = survey.lead;
            if (--batch->open == 0) batch->Finish();
          }},
         haste);
}

// GNU Go gives every open fight to the side to move, so its figures zigzag. Half the usual swing of a move
// nearby is taken from that side. A median then removes what holds for a move or two only, and leaves a
// lasting change at the move that made it.
std::vector<double> Estimates::Smoothed(const std::vector<double>& leads,
                                        const std::vector<StoneColor>& toMove) {
  const qsizetype count = std::ssize(leads);
  if (count < 2) return leads;
  const auto sign = [&](qsizetype i) { return toMove[i] == StoneColor::SC_BLACK ? 1 : -1; };
  std::vector<double> swings, level, smoothed;
  // What the move before gained in the eyes of the side now to move. Leads of -6, 6, -6 with
  // White, Black and White to move give swings of 12 and 12, and the next step makes all three
  // levels 0.
  for (qsizetype i = 1; i < count; ++i) swings.push_back(sign(i) * (leads[i] - leads[i - 1]));
  for (qsizetype i = 0; i < count; ++i)
    level.push_back(leads[i] - sign(i) * MedianAround(swings, std::min(i, count - 2), 4) / 2);
  // The reach shrinks to nothing at both ends, so the first and the last level stand as they are.
  // Both medians together look seven leads ahead at most: a value with seven known after it no
  // longer changes.
  for (qsizetype i = 0; i < count; ++i)
    smoothed.push_back(MedianAround(level, i, std::min({qsizetype(2), i, count - 1 - i})));
  return smoothed;
}

// --- One position ---

QByteArray Estimates::Key(const GoPosition& position) {
  BoardData board;
  position.Replay(&board);
  // Made from the board, not from the moves, so different orders that lead to the same position
  // share an entry. Prisoners count because they change the lead, and the ko point because it
  // changes what may be played.
  const QByteArray state =
      QByteArray::number(position.size) + ' ' + QByteArray::number(static_cast<int>(position.next)) + ' ' +
      QByteArray::number(board.blackTaken() - board.whiteTaken()) + ' ' +
      QByteArray::number(board.koY() * BS_MAX + board.koX()) + ' ' + board.GetCurBoardCellData().toLatin1();
  return QCryptographicHash::hash(state, QCryptographicHash::Sha1);
}

const GnuGo::Survey* Estimates::Known(const QByteArray& key, bool withMoves) {
  auto found = known_.find(key);
  if (found == known_.end()) {
    const auto row = service_->store().One("SELECT lead, moves FROM estimates WHERE position = ?", {key});
    if (!row) return nullptr;
    Survey survey{(*row)["lead"].toDouble()};
    const Json moves = Json::Parse(row->Bytes("moves"));
    // A stored list, even an empty one, means that moves were asked for. Anything else means that
    // only the lead is known, and then a request with moves gets null.
    if (moves.IsList()) survey.moves.emplace();
    for (const Json& move : moves.Items())
      survey.moves->push_back(
          {{move.At(0).ToInt(), move.At(1).ToInt(), static_cast<StoneColor>(move.At(2).ToInt())},
           move.At(3).ToDouble()});
    // Cleared before the insertion, so that the entry about to be returned survives.
    if (known_.size() >= kMostRemembered) known_.clear();
    found = known_.insert(key, survey);
  }
  return withMoves && !found->moves ? nullptr : &*found;
}

void Estimates::Keep(const QByteArray& key, const Survey& survey) {
  // A result that adds nothing is dropped, so a lone lead doesn't replace one stored with moves.
  // One with moves does replace a lone lead.
  if (!survey.byEngine || Known(key, survey.moves.has_value())) return;
  Json moves = survey.moves ? Json::MakeList() : Json();
  for (const auto& [move, value] : survey.moves.value_or(std::vector<GnuGo::Candidate>()))
    moves.Append(Json::MakeList({move.x, move.y, static_cast<int>(move.color), value}));
  service_->store().Run("INSERT OR REPLACE INTO estimates VALUES (?, ?, ?)",
                        {key, survey.lead, moves.Write()});
  // The lookup above may have loaded the old row, which would hide the moves just stored.
  known_.remove(key);
}

void Estimates::Look(Task task, Haste haste) {
  // What is known needn't wait for a free process.
  if (const Survey* survey = Known(Key(task.position), task.withMoves))
    return service_->After(0, [done = std::move(task.done), survey = *survey] { done(survey); });
  // The value of haste is the index of the queue, and Work empties the queues in index order, so
  // the order of the enum's values is the order of priority.
  waiting_[static_cast<size_t>(haste)].push_back(std::move(task));
  Work();
}

void Estimates::Work() {
  for (std::deque<Task>& queue : waiting_) {
    while (!queue.empty() && running_ < EstimateProcesses()) {
      const Task task = std::move(queue.front());
      queue.pop_front();
      const QByteArray key = Key(task.position);
      if (const Survey* survey = Known(key, task.withMoves)) {  // somebody else has asked meanwhile
        service_->After(0, [done = task.done, survey = *survey] { done(survey); });
        continue;
      }
      ++running_;
      engine_->Glance(task.position, task.withMoves, [this, key, done = task.done](const Survey& survey) {
        // The process is counted as free first, or Work would not fill its place. Keep comes
        // before done, so that requests made in done find the result.
        --running_;
        Keep(key, survey);
        done(survey);
        Work();
      });
    }
  }
}
