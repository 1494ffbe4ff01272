#pragma once

#include <QHash>

#include <array>
#include <deque>
#include <functional>
#include <optional>
#include <vector>

#include "service/game/gnu_go.h"
#include "service/handlers.h"

// How a game stands, for black.
struct Estimate {
  double lead = 0;       // points, after komi
  double winRate = 0.5;  // 0 to 1

  double LeadOf(::StoneColor color) const { return color == ::StoneColor::SC_WHITE ? -lead : lead; }
  double RateOf(::StoneColor color) const { return color == ::StoneColor::SC_WHITE ? 1 - winRate : winRate; }
  static Estimate OfLead(double lead, const GoPosition& position);
};

struct Recommendation {
  Estimate estimate;         // of the position that was asked about
  std::vector<GoMove> line;  // empty when nothing is left to play
};

// Whatever a player is told about a position comes from here: 形势判断, curve, commentary, review and advice.
// So no two of them disagree. All go back to one look at the position (GnuGo::Glance), a rough one; where a
// game is known, the positions around steady it, and what its curve says of a position then holds for every
// other figure.
//
// It has processes of its own, so that no game waits for it, and keeps what it has found about each position
// in the store. Answers always come, and never from inside the call.
//
//   Estimates::Of(service).Curve(game, [](const std::vector<Estimate>& curve) { … });
class Estimates {
 public:
  enum class Haste { Now, Soon, Later, Idle };  // who is served first
  static constexpr int kLineMoves = 6;

  static Estimates& Of(Service& service);

  // Who owns what and leads by how much. The first `setup` stones weren't played one after another. Where the
  // game went on, its next kSteadiedBy moves bring the figure to what the curve says.
  using JudgementDone = std::function<void(const GnuGo::Judgement&)>;
  void Judge(const GoPosition& position, size_t setup, JudgementDone done,
             const std::vector<GoMove>& following = {});
  void Recommend(const GoPosition& position, std::function<void(const Recommendation&)> done,
                 Haste haste = Haste::Now);

  // One estimate after each stone of the game, but for its first `setup` ones.
  using CurveDone = std::function<void(const std::vector<Estimate>&)>;
  void Curve(const GoPosition& game, size_t setup, CurveDone done, Haste haste = Haste::Soon);
  void Curve(const GoPosition& game, CurveDone done) { Curve(game, 0, std::move(done)); }

  // The same, and with it the best moves of each position become known to the two below. That takes several
  // times as long, so plain curves go first.
  void CurveWithMoves(const GoPosition& game, size_t setup, CurveDone done);
  std::vector<GnuGo::Candidate> KnownMoves(const GoPosition& position);
  std::vector<GoMove> KnownLine(GoPosition position);

  // Black's leads in consecutive positions, without the advantage of being to move and without single jumps.
  // A position's lead hardly changes any more when so many more are known.
  static constexpr int kSteadiedBy = 7;
  static std::vector<double> Smoothed(const std::vector<double>& leads,
                                      const std::vector<::StoneColor>& toMove);
  // The same with each loss at the move that made it. `costs` tells what the move to each position can have
  // cost at most.
  static std::vector<double> Attributed(std::vector<double> leads, const std::vector<::StoneColor>& toMove,
                                        const std::vector<double>& costs);

 private:
  struct Survey {
    double lead = 0;  // black's, without komi
    std::optional<std::vector<GnuGo::Candidate>> moves = {};
  };
  struct Batch;
  struct Task {
    GoPosition position;
    bool withMoves;
    std::function<void(const Survey&)> done;
  };

  static QByteArray Key(const GoPosition& position);
  double LeadToTell(const GoPosition& position, double lead) const;
  void Tell(const GoPosition& position, double lead);
  std::vector<double> FirstTold(const std::vector<GoPosition>& positions, const std::vector<double>& leads);
  const Survey* Known(const QByteArray& key, bool withMoves);
  void Keep(const QByteArray& key, const Survey& survey);
  void Look(Task task, Haste haste);
  using LeadsDone = std::function<void(const std::vector<GoPosition>&, const std::vector<double>&)>;
  void LookAtAll(std::vector<GoPosition> positions, bool withMoves, Haste haste, LeadsDone done);
  void LookAt(const std::shared_ptr<Batch>& batch, const std::vector<size_t>& which, bool withMoves);
  void Attribute(const std::shared_ptr<Batch>& batch);
  LeadsDone Telling(CurveDone done);
  void Follow(GoPosition position, std::vector<GoMove> line, Haste haste,
              std::function<void(const std::vector<GoMove>&)> done);
  void Work();

  Service* service_ = nullptr;
  std::unique_ptr<GnuGo> engine_;
  QHash<QByteArray, Survey> known_;
  QHash<QString, double> told_;                    // black's lead without captures, by stones and komi
  QHash<QByteArray, std::vector<double>> curves_;  // black's leads, by the moves of the game
  std::array<std::deque<Task>, 4> waiting_;        // by haste
  int running_ = 0;
};
