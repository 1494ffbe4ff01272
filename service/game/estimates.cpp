#include "service/game/estimates.h"

#include <QCryptographicHash>
#include <QThread>

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

namespace {

constexpr size_t kPositionsBehind = 6;         // that steady the estimate of a single position
constexpr double kOpening = 0.085;             // of the board: 30 stones on 19 lines
constexpr double kCostly = 3;                  // points, from which on a loss is looked into
constexpr qsizetype kMostRemembered = 50'000;  // positions; the store has them all
constexpr qsizetype kMostCurves = 2'000;

int EstimateProcesses() {
  return std::clamp(QThread::idealThreadCount() - 2, 2, 6);
}

// The positions after each stone from the move `first` on.
std::vector<GoPosition> PositionsOf(const GoPosition& game, size_t first) {
  std::vector<GoPosition> positions;
  for (size_t i = first; i < game.moves.size(); ++i) {
    if (game.moves[i].IsPass()) continue;
    const auto end = game.moves.begin() + static_cast<qsizetype>(i) + 1;
    positions.push_back(
        {game.size, game.komi, {game.moves.begin(), end}, end == game.moves.end() ? game.next : end->color});
  }
  return positions;
}

// In the opening the engine can't tell small leads from an even game. `lead` is without komi.
double WithoutDoubt(double lead, const GoPosition& position) {
  constexpr double kDoubt = 8;  // points, on an empty board of 19 lines
  lead -= position.komi;
  const double points = position.size * position.size,
               filled = static_cast<double>(position.moves.size()) / points;
  const double doubt = kDoubt * points / int{BS_CELLS_MAX} * std::max(0.0, 1 - filled / kOpening);
  return std::copysign(std::max(0.0, std::abs(lead) - doubt), lead) + position.komi;
}

// The doubt about a lead depends on komi. What is said of a game without it holds for no game with it.
QString ToldKey(const BoardData& board, const GoPosition& position) {
  return board.GetCurBoardCellData() + QString::number(position.komi);
}

// The position, and before it those that steady it.
std::vector<GoPosition> WithThoseBefore(const GoPosition& position, size_t setup) {
  const size_t first = position.moves.size() - std::min(position.moves.size(), kPositionsBehind);
  std::vector<GoPosition> positions = PositionsOf(position, std::max(first, setup));
  if (positions.empty() || position.moves.back().IsPass()) positions.push_back(position);
  return positions;
}

int SignOf(StoneColor color) {
  return color == StoneColor::SC_BLACK ? 1 : -1;
}

// What the move was worth less than the engine's own.
double MostCost(const std::vector<GnuGo::Candidate>& candidates, const GoMove& played) {
  const auto found = std::ranges::find_if(candidates, [&](const GnuGo::Candidate& candidate) {
    return candidate.move.x == played.x && candidate.move.y == played.y;
  });
  return found == candidates.end() ? std::numeric_limits<double>::infinity()
                                   : std::max(candidates.front().value - found->value, 0.0);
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
  return (window[window.size() / 2] + window[(window.size() - 1) / 2]) / 2;
}

}  // namespace

// The emptier the board, the less a lead says. In the opening GNU Go's figures jump with each open fight, and
// would pass for mistakes that they aren't.
Estimate Estimate::OfLead(double lead, const GoPosition& position) {
  const double points = position.size * position.size,
               filled = static_cast<double>(position.moves.size()) / points;
  const double doubt = std::clamp(30 - 36 * filled, 5.0, 26.0) * std::sqrt(points / int{BS_CELLS_MAX}) *
                       (1 + std::max(0.0, 1 - filled / kOpening));
  return {lead, 1 / (1 + std::exp(-lead / doubt))};
}

Estimates& Estimates::Of(Service& service) {
  Estimates& estimates = service.State<Estimates>();
  if (!std::exchange(estimates.service_, &service)) {
    service.store().Define("positions (position BLOB PRIMARY KEY, lead REAL, moves BLOB) WITHOUT ROWID");
    estimates.engine_ = std::make_unique<GnuGo>(EstimateProcesses(), 0);
  }
  return estimates;
}

// --- What is asked ---

void Estimates::Judge(const GoPosition& position, size_t setup, JudgementDone done,
                      const std::vector<GoMove>& following) {
  engine_->Judge(position, [=, this](GnuGo::Judgement judgement) {
    if (judgement.IsSettled()) return done(judgement);
    if (position.moves.size() <= setup && following.empty()) {
      judgement.lead = LeadToTell(position, judgement.lead);
      return done(judgement);
    }
    std::vector<GoPosition> positions = WithThoseBefore(position, setup);
    const size_t asked = positions.size() - 1;
    for (const GoMove& move : following) positions.push_back(After(positions.back(), move));
    LookAtAll(std::move(positions), false, Haste::Now,
              [=, this](const auto&, const std::vector<double>& leads) mutable {
                judgement.lead = LeadToTell(position, leads[asked]);
                done(judgement);
              });
  });
}

// The positions before and those along the line steady the estimate from both sides.
void Estimates::Recommend(const GoPosition& position, std::function<void(const Recommendation&)> done,
                          Haste haste) {
  Follow(position, {}, haste, [this, position, done, haste](const std::vector<GoMove>& line) {
    std::vector<GoPosition> positions = WithThoseBefore(position, 0);
    const size_t asked = positions.size() - 1;
    for (const GoMove& move : line) positions.push_back(After(positions.back(), move));
    LookAtAll(std::move(positions), false, haste,
              [this, position, done, asked, line](const auto&, const std::vector<double>& leads) {
                const double lead = LeadToTell(position, leads[asked]);
                done({Estimate::OfLead(lead - position.komi, position), line});
              });
  });
}

void Estimates::Follow(GoPosition position, std::vector<GoMove> line, Haste haste,
                       std::function<void(const std::vector<GoMove>&)> done) {
  Look({position, true,
        [=, this](const Survey& survey) mutable {
          if (survey.moves->empty()) return done(line);
          line.push_back(survey.moves->front().move);
          std::ssize(line) == kLineMoves ? done(line)
                                         : Follow(After(position, line.back()), line, haste, done);
        }},
       haste);
}

void Estimates::Curve(const GoPosition& game, size_t setup, CurveDone done, Haste haste) {
  LookAtAll(PositionsOf(game, setup), false, haste, Telling(std::move(done)));
}

void Estimates::CurveWithMoves(const GoPosition& game, size_t setup, CurveDone done) {
  LookAtAll(PositionsOf(game, setup), true, Haste::Later, Telling(std::move(done)));
}

std::vector<GnuGo::Candidate> Estimates::KnownMoves(const GoPosition& position) {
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

Estimates::LeadsDone Estimates::Telling(CurveDone done) {
  return [this, done = std::move(done)](const std::vector<GoPosition>& positions,
                                        const std::vector<double>& leads) {
    const std::vector<double> told = FirstTold(positions, leads);
    std::vector<Estimate> curve;
    for (const GoPosition& position : positions) {
      const double lead = WithoutDoubt(told[curve.size()], position);
      Tell(position, lead);
      curve.push_back(Estimate::OfLead(lead - position.komi, position));
    }
    done(curve);
  };
}

// The more moves are known, the more exactly a loss is laid on its move. A game that was reviewed keeps its
// figures all the same when it is explained later.
std::vector<double> Estimates::FirstTold(const std::vector<GoPosition>& positions,
                                         const std::vector<double>& leads) {
  // What was only guessed without the engine isn't kept.
  if (positions.empty() || !std::ranges::all_of(positions, [this](const GoPosition& position) {
        return Known(Key(position), false) != nullptr;
      }))
    return leads;
  const GoPosition& game = positions.back();
  QByteArray key = QByteArray::number(game.size) + ' ' + QByteArray::number(positions.size());
  for (const GoMove& move : game.moves)
    key += ' ' + QByteArray::number(move.x) + ',' + QByteArray::number(move.y) + ',' +
           QByteArray::number(static_cast<int>(move.color));
  if (curves_.size() >= kMostCurves) curves_.clear();
  const auto found = curves_.constFind(key);
  return found != curves_.constEnd() ? *found : *curves_.insert(key, leads);
}

struct Estimates::Batch {
  std::vector<GoPosition> positions;
  Haste haste;
  LeadsDone done;
  std::vector<double> leads, costs;  // costs: what the move to a position can have cost at most
  std::vector<bool> hasMoves;
  size_t open = 0;
};

void Estimates::LookAtAll(std::vector<GoPosition> positions, bool withMoves, Haste haste, LeadsDone done) {
  const size_t count = positions.size();
  const auto batch = std::make_shared<Batch>(Batch{std::move(positions), haste, std::move(done)});
  batch->leads.resize(count);
  batch->costs.resize(count, std::numeric_limits<double>::infinity());
  batch->hasMoves.resize(count);
  if (count == 0) return service_->After(0, [batch] { batch->done({}, {}); });
  std::vector<size_t> all(count);
  std::iota(all.begin(), all.end(), 0);
  LookAt(batch, all, withMoves);
}

void Estimates::LookAt(const std::shared_ptr<Batch>& batch, const std::vector<size_t>& which,
                       bool withMoves) {
  batch->open = which.size();
  for (const size_t i : which)
    Look({batch->positions[i], withMoves,
          [this, batch, i](const Survey& survey) {
            batch->leads[i] = survey.lead;
            if (survey.moves) {
              batch->hasMoves[i] = true;
              if (i + 1 < batch->positions.size())
                batch->costs[i + 1] = MostCost(*survey.moves, batch->positions[i + 1].moves.back());
            }
            if (--batch->open == 0) Attribute(batch);
          }},
         batch->haste);
}

// Before a move counts as a mistake, the engine tells what it would have played.
void Estimates::Attribute(const std::shared_ptr<Batch>& batch) {
  std::vector<StoneColor> toMove;
  for (const GoPosition& position : batch->positions) toMove.push_back(position.next);
  const std::vector<double> leads = Attributed(Smoothed(batch->leads, toMove), toMove, batch->costs);
  std::vector<size_t> doubtful;
  for (size_t i = 0; i + 1 < leads.size(); ++i)
    if (!batch->hasMoves[i] && std::abs(leads[i + 1] - leads[i]) >= kCostly) doubtful.push_back(i);
  doubtful.empty() ? batch->done(batch->positions, leads) : LookAt(batch, doubtful, true);
}

// A look doesn't know who moves next, so each stone lifts the figure of its player. Half the usual swing of a
// move nearby is given to the other, whose turn it is. A median then removes what holds for a move or two
// only.
std::vector<double> Estimates::Smoothed(const std::vector<double>& leads,
                                        const std::vector<StoneColor>& toMove) {
  const qsizetype count = std::ssize(leads);
  if (count < 2) return leads;
  const auto sign = [&](qsizetype i) { return SignOf(toMove[i]); };
  std::vector<double> swings, level, smoothed;
  for (qsizetype i = 1; i < count; ++i) swings.push_back(sign(i) * (leads[i] - leads[i - 1]));
  for (qsizetype i = 0; i < count; ++i)
    level.push_back(leads[i] - sign(i) * MedianAround(swings, std::min(i, count - 2), 4) / 2);
  for (qsizetype i = 0; i < count; ++i)
    smoothed.push_back(MedianAround(level, i, std::min({qsizetype(2), i, count - 1 - i})));
  return smoothed;
}

// Nobody's standing gets better by his own move, or worse by the engine's choice: what shows only then was so
// before.
std::vector<double> Estimates::Attributed(std::vector<double> leads, const std::vector<StoneColor>& toMove,
                                          const std::vector<double>& costs) {
  for (size_t i = leads.size(); i-- > 1;) {
    const int mover = -SignOf(toMove[i]);
    const double cost = std::clamp(mover * (leads[i - 1] - leads[i]), 0.0, costs[i]);
    leads[i - 1] = leads[i] + mover * cost;
  }
  return leads;
}

// --- One position ---

// What a curve has said already, or this estimate in the same words.
double Estimates::LeadToTell(const GoPosition& position, double lead) const {
  BoardData board;
  position.Replay(&board);
  const auto told = told_.find(ToldKey(board, position));
  return told == told_.end() ? WithoutDoubt(lead, position) : *told + board.blackTaken() - board.whiteTaken();
}

void Estimates::Tell(const GoPosition& position, double lead) {
  BoardData board;
  position.Replay(&board);
  if (told_.size() >= kMostRemembered) told_.clear();
  told_[ToldKey(board, position)] = lead - board.blackTaken() + board.whiteTaken();
}

QByteArray Estimates::Key(const GoPosition& position) {
  BoardData board;
  position.Replay(&board);
  const QByteArray state =
      QByteArray::number(position.size) + ' ' + QByteArray::number(static_cast<int>(position.next)) + ' ' +
      QByteArray::number(board.blackTaken() - board.whiteTaken()) + ' ' +
      QByteArray::number(board.koY() * BS_MAX + board.koX()) + ' ' + board.GetCurBoardCellData().toLatin1();
  return QCryptographicHash::hash(state, QCryptographicHash::Sha1);
}

const Estimates::Survey* Estimates::Known(const QByteArray& key, bool withMoves) {
  auto found = known_.find(key);
  if (found == known_.end()) {
    const auto row = service_->store().One("SELECT lead, moves FROM positions WHERE position = ?", {key});
    if (!row) return nullptr;
    Survey survey{(*row)["lead"].toDouble()};
    const Json moves = Json::Parse(row->Bytes("moves"));
    if (moves.IsList()) survey.moves.emplace();
    for (const Json& move : moves.Items())
      survey.moves->push_back(
          {{move.At(0).ToInt(), move.At(1).ToInt(), static_cast<StoneColor>(move.At(2).ToInt())},
           move.At(3).ToDouble()});
    if (known_.size() >= kMostRemembered) known_.clear();
    found = known_.insert(key, survey);
  }
  return withMoves && !found->moves ? nullptr : &*found;
}

void Estimates::Keep(const QByteArray& key, const Survey& survey) {
  if (Known(key, survey.moves.has_value())) return;
  Json moves = survey.moves ? Json::MakeList() : Json();
  for (const auto& [move, value] : survey.moves.value_or(std::vector<GnuGo::Candidate>()))
    moves.Append(Json::MakeList({move.x, move.y, static_cast<int>(move.color), value}));
  service_->store().Run("INSERT OR REPLACE INTO positions VALUES (?, ?, ?)",
                        {key, survey.lead, moves.Write()});
  known_.remove(key);
}

void Estimates::Look(Task task, Haste haste) {
  // What is known needn't wait for a free process.
  if (const Survey* survey = Known(Key(task.position), task.withMoves))
    return service_->After(0, [done = std::move(task.done), survey = *survey] { done(survey); });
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
      engine_->Glance(task.position, task.withMoves,
                      [this, key, done = task.done](const GnuGo::Survey& found) {
                        const Survey survey{found.judgement.lead, found.moves};
                        --running_;
                        if (found.judgement.byEngine) Keep(key, survey);
                        done(survey);
                        Work();
                      });
    }
  }
}
