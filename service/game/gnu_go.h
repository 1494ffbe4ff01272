#pragma once

#include <QProcess>
#include <QTimer>

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "service/game/board_count.h"

// Plays and judges with GNU Go, which runs as a child process and is spoken to over GTP. Nothing here waits:
// answers come later, in the order in which they are ready, and always: without GNU Go, or when it fails,
// they come from plain_go. Only a count may fail, as it ends a game.
class GnuGo {
 public:
  static constexpr int kStrongest = 10;

  using Judgement = BoardJudgement;

  struct Candidate {
    GoMove move;
    double value;  // in points
  };
  struct Survey {
    Judgement judgement;
    std::optional<std::vector<Candidate>> moves = {};  // up to three, the best first
  };

  // So many of the processes don't play: somebody looks at his screen until a judgement comes.
  explicit GnuGo(int processes = 3, int forJudgements = 1);
  ~GnuGo();  // ends the child processes
  bool IsInstalled() const { return !program_.isEmpty(); }
  // A legal move of the side to move; strength 0 (a beginner's) to kStrongest.
  void Move(const GoPosition& position, int strength, std::function<void(const GoMove&)> done);
  // How a running game stands, at a glance. A point belongs to who gets half of it or more, as the mean of
  // what happens when black moves next and when white does; the lead is the sum of these shares. So neither
  // colour is favoured. The moves take three times as long as the judgement alone.
  void Glance(const GoPosition& position, bool withMoves, std::function<void(const Survey&)> done);
  // The same; but where the borders are drawn, a more careful look tells who lives.
  void Judge(const GoPosition& position, std::function<void(const Judgement&)> done);
  // A game at its end. Stones whose life is in doubt are played out, which may take half a minute on 19
  // lines. Nothing comes when the engine dies or hangs.
  void Count(const GoPosition& position, std::function<void(const std::optional<Judgement>&)> done);

 private:
  // Commands sent in one go. The answers come without their "= "; there are none after a failure, or when the
  // time is up, which runs from when a process is free.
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
  void CountWhatIsDrawn(const GoPosition& position, bool isOver,
                        std::function<void(const std::optional<Judgement>&)> done);
  void MoveLikeABeginner(const GoPosition& position, std::function<void(const GoMove&)> done);

  QString program_;
  int forJudgements_;
  std::deque<Job> jobs_;
  std::vector<std::unique_ptr<Worker>> workers_;
};
