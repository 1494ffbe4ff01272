#pragma once

#include <QProcess>
#include <QTimer>

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "service/game/go_position.h"

// Plays and judges with GNU Go, which runs as a child process and is spoken to over GTP. Nothing here waits:
// answers come later, in the order in which they are ready, and always: without GNU Go, or when it fails,
// they come from plain_go.
class GnuGo {
 public:
  static constexpr int kStrongest = 10;

  struct Judgement {
    Owners owners;
    int open = 0;  // points that may still change hands; with none the count is exact
    bool IsSettled() const { return open == 0; }
  };

  struct Candidate {
    GoMove move;
    double value;  // in points
  };
  struct Survey {
    double lead = 0;  // black's, without komi, when the side to move wins every open fight
    std::optional<std::vector<Candidate>> moves = {};  // up to three, the best first
    bool byEngine = true;
  };

  // So many of the processes don't play: somebody looks at his screen until a judgement comes.
  explicit GnuGo(int processes = 3, int forJudgements = 1);
  ~GnuGo();  // ends the child processes
  bool IsInstalled() const { return !program_.isEmpty(); }
  // A legal move of the side to move; strength 0 (a beginner's) to kStrongest.
  void Move(const GoPosition& position, int strength, std::function<void(const GoMove&)> done);
  // Who owns what, in a game as at its end.
  void Judge(const GoPosition& position, std::function<void(const Judgement&)> done);
  // At the fastest level; the moves take three times as long as the lead alone.
  void Glance(const GoPosition& position, bool withMoves, std::function<void(const Survey&)> done);

 private:
  // Commands sent in one go. The answers come without their "= "; there are none after a failure.
  struct Job {
    QByteArray commands;
    int limitMs;
    std::function<void(const QStringList& answers)> done;
    bool isJudgement;
  };
  class Worker;
  void Run(const QStringList& commands, int limitMs, std::function<void(const QStringList&)> done,
           bool isJudgement = false);
  void Next();
  void MoveLikeABeginner(const GoPosition& position, std::function<void(const GoMove&)> done);

  QString program_;
  int forJudgements_;
  std::deque<Job> jobs_;
  std::vector<std::unique_ptr<Worker>> workers_;
};
