#include "service/game/gnu_go.h"

#include <QElapsedTimer>
#include <QRandomGenerator>
#include <QRegularExpression>
#include <QStandardPaths>

#ifdef Q_OS_LINUX
#include <signal.h>
#include <sys/prctl.h>
#endif

#include "engine/literals.h"

namespace {

constexpr size_t kMostJobs = 200;  // who asks when more are waiting is answered as if there were no engine
constexpr int kMoveLimitMs = 20000, kJudgeLimitMs = 4500;  // a second is usual
constexpr int kQuick = 2;                                  // the strength that plays a finished game out
constexpr int kBeginner = 3;  // below this strength it doesn't always play its best move

QString Vertex(const GoMove& move, int size) {
  return move.IsPass() ? u"pass"_s : move.PointName(size);
}

GoMove ReadVertex(const QString& text, int size, StoneColor color) {
  const int x = static_cast<int>(GoMove::kColumns.indexOf(text.left(1).toUpper()));
  const int y = size - text.mid(1).toInt();
  const bool onBoard = text.size() <= 3 && x >= 0 && x < size && y >= 0 && y < size;
  return onBoard ? GoMove{x, y, color} : GoMove::Pass(color);
}

QString Name(StoneColor color) {
  return color == StoneColor::SC_WHITE ? u"white"_s : u"black"_s;
}

QStringList SetUp(const GoPosition& position) {
  QStringList commands{u"boardsize %1"_s.arg(position.size), u"clear_board"_s,
                       u"komi %1"_s.arg(position.komi)};
  for (const GoMove& move : position.moves)
    commands << u"play %1 %2"_s.arg(Name(move.color), Vertex(move, position.size));
  return commands;
}

QStringList Words(const QString& text) {
  static const QRegularExpression kBlank(u"\\s+"_s);
  return text.split(kBlank, Qt::SkipEmptyParts);
}

// The stones of all dragons of which that is true.
template <class Is>
QStringList StonesOfDragons(const QString& dragons, Is is) {
  QStringList stones;
  for (const QString& line : dragons.split(u'\n', Qt::SkipEmptyParts))
    if (const QStringList dragon = Words(line); is(dragon)) stones += dragon;
  return stones;
}

QStringList StonesThatAre(const QString& state, const QString& states, const QString& dragons) {
  return StonesOfDragons(dragons, [&](const QStringList& dragon) {
    return std::ranges::any_of(dragon, [&](const QString& stone) {
      return ('\n' + states).contains('\n' + stone + u": "_s + state);
    });
  });
}

// Playing the end out, the engine now and then gives up a stone of a dragon that lives. Its owner wouldn't.
QStringList WithoutThoseOfLivingDragons(const QStringList& dead, const QString& dragons) {
  return StonesOfDragons(dragons, [&](const QStringList& dragon) {
    return std::ranges::all_of(dragon, [&](const QString& stone) { return dead.contains(stone); });
  });
}

// Two stones don't own a whole board: while one colour is alone on it, it needs enough of them for a wall.
bool MayOwn(const Owners& living, int size) {
  const auto black = living.count('1'), white = living.count('2');
  return (black > 0 && white > 0) || black + white >= size;
}

// A point that living stones of both colours touch is nobody's, whoever would win it.
bool IsBetween(const Owners& living, int point, int size) {
  int touching = 0;
  const int x = point % BS_MAX, y = point / BS_MAX;
  if (x > 0) touching |= living[point - 1] - '0';
  if (x + 1 < size) touching |= living[point + 1] - '0';
  if (y > 0) touching |= living[point - BS_MAX] - '0';
  if (y + 1 < size) touching |= living[point + BS_MAX] - '0';
  return touching == 3;
}

// Once it is known who is dead, it follows who owns what. The engine's influence, which is weak far from any
// stone, is only asked about regions that both colours border: ±3 is territory there, 0 neutral, and what
// lies between is still open. Black is below zero.
GnuGo::Judgement Divide(const BoardData& board, const QStringList& dead, const QStringList& influence) {
  constexpr int kTerritory = 3;
  const int size = board.Size();
  const Owners stones = LivingStones(board);
  Owners living = stones;
  for (const QString& stone : dead)
    if (const GoMove at = ReadVertex(stone, size, StoneColor::SC_NONE); !at.IsPass())
      living[at.y * BS_MAX + at.x] = '0';
  GnuGo::Judgement judgement{MayOwn(living, size) ? WithTerritory(living, size) : living};
  for (int i = 0; i < influence.size(); ++i) {
    const int value = influence[i].toInt(), point = i / size * BS_MAX + i % size;
    if (judgement.owners[point] != '0') continue;
    if (stones[point] != '0') {
      judgement.owners[point] = stones[point] == '1' ? '2' : '1';
    } else if (std::abs(value) >= kTerritory) {
      if (!IsBetween(living, point, size)) judgement.owners[point] = value < 0 ? '1' : '2';
    } else if (value != 0) {
      ++judgement.open;
    }
  }
  return judgement;
}

}  // namespace

class GnuGo::Worker {
 public:
  Worker(const QString& program, std::function<void()> idle) : program_(program), idle_(std::move(idle)) {
    limit_.setSingleShot(true);
    QObject::connect(&limit_, &QTimer::timeout, [this] { process_.kill(); });
    QObject::connect(&process_, &QProcess::readyReadStandardOutput, [this] { Read(); });
    // After a crash or a kill the next job starts a new process.
    QObject::connect(&process_, &QProcess::errorOccurred, [this](QProcess::ProcessError error) {
      if (error == QProcess::FailedToStart) Finish({});
    });
    QObject::connect(&process_, &QProcess::finished, [this] { Finish({}); });
#ifdef Q_OS_LINUX
    // It must not outlive a service that is killed while it thinks.
    process_.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
#endif
    process_.setStandardErrorFile(QProcess::nullDevice());
  }
  ~Worker() {
    process_.disconnect();
    process_.kill();
    process_.waitForFinished();
  }

  bool IsBusy() const {
    return done_ != nullptr;
  }
  void Start(Job job) {
    done_ = std::move(job.done);
    awaited_ = job.commands.count('\n');
    answers_.clear();
    if (process_.state() == QProcess::NotRunning)
      process_.start(program_, {u"--mode"_s, u"gtp"_s, u"--quiet"_s});
    process_.write(job.commands);
    limit_.start(job.limitMs);
  }

 private:
  void Read() {
    answers_ += process_.readAllStandardOutput();
    if (!IsBusy() || answers_.count("\n\n") < awaited_) return;
    QStringList answers = QString::fromLatin1(answers_).split(u"\n\n"_s);
    answers.removeLast();
    for (QString& answer : answers) answer = answer.startsWith(u'=') ? answer.mid(1).trimmed() : QString();
    Finish(answers);
  }
  void Finish(const QStringList& answers) {
    limit_.stop();
    if (const auto done = std::exchange(done_, nullptr)) {
      done(answers);
      idle_();
    }
  }

  QString program_;
  std::function<void()> idle_;
  std::function<void(const QStringList&)> done_;
  QProcess process_;
  QTimer limit_;
  QByteArray answers_;
  qsizetype awaited_ = 0;
};

GnuGo::GnuGo(int processes, int forJudgements) : forJudgements_(forJudgements) {
  const QString name = u"gnugo"_s;
  program_ = QStandardPaths::findExecutable(name);
  // Debian keeps games outside the usual search path.
  if (program_.isEmpty()) program_ = QStandardPaths::findExecutable(name, {u"/usr/games"_s});
  if (program_.isEmpty()) {
    qWarning("GNU Go isn't installed: opponents play any legal move, and every stone counts as alive");
    return;
  }
  for (int i = 0; i < processes; ++i)
    workers_.push_back(std::make_unique<Worker>(program_, [this] { Next(); }));
}

GnuGo::~GnuGo() = default;

void GnuGo::Run(const QStringList& commands, int limitMs, std::function<void(const QStringList&)> done,
                bool isJudgement) {
  if (!IsInstalled() || jobs_.size() >= kMostJobs) {
    QTimer::singleShot(0, [done = std::move(done)] { done({}); });
    return;
  }
  jobs_.push_back({commands.join(u'\n').toLatin1() + '\n', limitMs, std::move(done), isJudgement});
  Next();
}

void GnuGo::Next() {
  for (size_t i = 0; i < workers_.size(); ++i) {
    if (workers_[i]->IsBusy()) continue;
    const bool onlyJudges = static_cast<int>(i) < forJudgements_;
    const auto next =
        std::ranges::find_if(jobs_, [onlyJudges](const Job& job) { return job.isJudgement || !onlyJudges; });
    if (next == jobs_.end()) continue;
    Job job = std::move(*next);
    jobs_.erase(next);
    workers_[i]->Start(std::move(job));
  }
}

// One of the moves that come into question, seldom the best.
void GnuGo::MoveLikeABeginner(const GoPosition& position, std::function<void(const GoMove&)> done) {
  const QStringList commands = SetUp(position) << u"top_moves_"_s + Name(position.next);
  Run(commands, kMoveLimitMs, [position, done = std::move(done)](const QStringList& answers) {
    BoardData board;
    if (!position.Replay(&board)) return done(GoMove::Pass(position.next));
    if (answers.isEmpty()) return done(plain_go::Move(board));
    const QStringList words = Words(answers.last());  // vertex, value, vertex, value …
    std::vector<GoMove> moves;
    for (int i = 0; i + 1 < words.size() && moves.size() < 4; i += 2) {
      const GoMove move = ReadVertex(words[i], position.size, position.next);
      if (board.CanMoveAt(move.x, move.y)) moves.push_back(move);
    }
    if (moves.empty()) return done(GoMove::Pass(position.next));
    done(moves[QRandomGenerator::global()->bounded(static_cast<quint32>(moves.size()))]);
  });
}

void GnuGo::Move(const GoPosition& position, int strength, std::function<void(const GoMove&)> done) {
  if (strength < kBeginner && IsInstalled()) return MoveLikeABeginner(position, std::move(done));
  const QStringList commands =
      QStringList{u"level %1"_s.arg(std::min(strength, kStrongest)),
                  u"set_random_seed %1"_s.arg(QRandomGenerator::global()->bounded(1 << 20))} +
      SetUp(position) + QStringList{u"genmove "_s + Name(position.next)};
  Run(commands, kMoveLimitMs, [position, done = std::move(done)](const QStringList& answers) {
    BoardData board;
    if (!position.Replay(&board)) return done(GoMove::Pass(position.next));
    if (answers.isEmpty()) return done(plain_go::Move(board));
    const GoMove move = ReadVertex(answers.last(), position.size, position.next);
    // A pass lifts the ko for GNU Go, not for us.
    done(move.IsPass() || board.CanMoveAt(move.x, move.y) ? move : plain_go::Move(board));
  });
}

void GnuGo::Glance(const GoPosition& position, bool withMoves, std::function<void(const Survey&)> done) {
  constexpr size_t kCandidates = 3;
  QStringList commands = QStringList{u"level 0"_s} + SetUp(position) + QStringList{u"komi 0"_s};
  if (withMoves) commands << u"top_moves_"_s + Name(position.next);
  commands << u"estimate_score"_s;
  Run(commands, kMoveLimitMs, [position, withMoves, done = std::move(done)](const QStringList& answers) {
    static const QRegularExpression kBounds(uR"(upper bound: (\S+), lower: (\S+)\))"_s);  // of white's lead
    BoardData board;
    position.Replay(&board);
    const auto bounds = kBounds.match(answers.isEmpty() ? QString() : answers.last());
    Survey survey{-bounds.captured(position.next == StoneColor::SC_WHITE ? 1 : 2).toDouble()};
    if (withMoves) survey.moves.emplace();
    if (!bounds.hasMatch()) {
      const GoScore score(board, plain_go::Judge(board));
      survey.lead = score.black.territory - score.white.territory;
      survey.byEngine = false;
      if (const GoMove move = plain_go::Move(board); withMoves && !move.IsPass())
        survey.moves->push_back({move, 0});
      return done(survey);
    }
    const QStringList words = withMoves ? Words(answers[answers.size() - 2]) : QStringList();
    for (int i = 0; i + 1 < words.size() && survey.moves->size() < kCandidates; i += 2) {
      const GoMove move = ReadVertex(words[i], position.size, position.next);
      if (board.CanMoveAt(move.x, move.y)) survey.moves->push_back({move, words[i + 1].toDouble()});
    }
    done(survey);
  });
}

void GnuGo::Judge(const GoPosition& position, std::function<void(const Judgement&)> done) {
  // Nobody owns anything yet, which takes the engine seconds to find out.
  if (BoardData board; position.moves.size() < 2 && position.Replay(&board)) {
    QTimer::singleShot(0, [done = std::move(done), owners = LivingStones(board)] {
      done({owners, BS_CELLS_MAX});
    });
    return;
  }
  QElapsedTimer asked;
  asked.start();
  const auto ask = [setUp = SetUp(position)](int level, const QStringList& questions) {
    return QStringList{u"level %1"_s.arg(level)} + setUp + questions;
  };
  const auto read = [this, position, asked, ask, hasEngine = IsInstalled(),
                     done = std::move(done)](const QStringList& answers) {
    BoardData board;
    position.Replay(&board);
    const QStringList influence = answers.size() < 3 ? QStringList() : Words(answers[answers.size() - 3]);
    if (influence.size() != position.size * position.size)
      return done({plain_go::Judge(board), hasEngine ? BS_CELLS_MAX : 0});
    const QString states = answers[answers.size() - 2], dragons = answers.last();
    const QStringList critical = StonesThatAre(u"critical"_s, states, dragons);
    Judgement atAGlance = Divide(board, StonesThatAre(u"dead"_s, states, dragons), influence);
    const bool isDrawn = atAGlance.open <= position.size / 3;
    atAGlance.open += 2 * static_cast<int>(critical.size());  // and what they surround
    if (critical.isEmpty() || !isDrawn) return done(atAGlance);
    // Once the borders are drawn, playing the end out tells who lives: quickly, as players who have passed
    // saw no fight there either. Before, that would take minutes.
    Run(
        ask(kQuick, {u"final_status_list dead"_s}),
        std::max(1, kJudgeLimitMs - static_cast<int>(asked.elapsed())),
        [board, influence, atAGlance, dragons, done](const QStringList& end) {
          if (end.isEmpty()) return done(atAGlance);
          done(Divide(board, WithoutThoseOfLivingDragons(Words(end.last()), dragons), influence));
        },
        true);
  };
  Run(ask(kStrongest,
          {u"initial_influence white influence_regions"_s, u"dragon_status"_s, u"dragon_stones"_s}),
      kJudgeLimitMs, read, true);
}
