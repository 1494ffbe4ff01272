/*
 * Asks GNU Go processes for moves, judgements and counts over their text protocol, without
 * blocking the caller. A question becomes one batch of commands: the position is replayed from an
 * empty board and the real questions come last. Run puts the batch in a shared queue, Next hands
 * it to an idle Worker, and the Worker collects the answers, passes them to the callback and calls
 * Next again. An empty answer list means the engine failed, ran out of time or wasn't asked; the
 * callbacks then fall back on plain_go, an earlier look or no result.
 */
#include "service/game/gnu_go.h"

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
constexpr int kMoveLimitMs = 20000, kLookLimitMs = 3000,
              kPlayOutLimitMs = 60000;  // a second is usual, and half a minute
constexpr int kQuick = 2;               // the strength that plays a finished game out
constexpr int kBeginner = 3;            // below this strength it doesn't always play its best move

QString Vertex(const GoMove& move, int size) {
  return move.IsPass() ? u"pass"_s : move.PointName(size);
}

// Text that names no point on the board reads as a pass, be it "PASS", a refusal or an empty
// string. Vertices number the lines from the bottom and y counts from the top: "D4" on 19 lines
// has y = 19 - 4 = 15.
GoMove ReadVertex(const QString& text, int size, StoneColor color) {
  const int x = static_cast<int>(GoMove::kColumns.indexOf(text.left(1).toUpper()));
  const int y = size - text.mid(1).toInt();
  const bool onBoard = text.size() <= 3 && x >= 0 && x < size && y >= 0 && y < size;
  return onBoard ? GoMove{x, y, color} : GoMove::Pass(color);
}

QString Name(StoneColor color) {
  return color == StoneColor::SC_WHITE ? u"white"_s : u"black"_s;
}

// The moves are replayed in order, passes included, so the engine works out captures and ko
// itself. Each command brings exactly one answer, which is why callers find theirs by counting
// from the end.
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

// The row stride is BS_MAX whatever the size of the board, so a point has the same bit on small
// and large boards. Words that are no vertices are skipped.
Points PointsOf(const QString& vertices, int size) {
  Points points;
  for (const QString& vertex : Words(vertices))
    if (const GoMove at = ReadVertex(vertex, size, StoneColor::SC_NONE); !at.IsPass())
      points.set(at.y * BS_MAX + at.x);
  return points;
}

// Without a stone the engine gives no proper answer about dragons, and its influence is that of the last
// board.
bool HasStones(const GoPosition& position) {
  // With no moves at all all_of is true, so an empty list counts as having no stones, as does one
  // of passes only.
  return !std::ranges::all_of(position.moves, std::mem_fn(&GoMove::IsPass));
}

// ReadView relies on this order and number, two questions or four, so both must be given the same
// position.
QStringList ViewQuestions(const GoPosition& position) {
  QStringList questions{u"initial_influence black territory_value"_s,
                        u"initial_influence white territory_value"_s};
  if (HasStones(position)) questions << u"dragon_data"_s << u"dragon_stones"_s;
  return questions;
}

// `stones` has a line for each dragon, `data` a paragraph that begins with the name of one of its stones.
std::vector<BoardView::Group> ReadDragons(const QString& data, const QString& stones, int size) {
  using enum BoardView::Life;
  // Takes a dragon's name, status and safety from its paragraph. The lazy gaps run over line ends
  // but stop at the first status and safety that follow; safety is read to the end of its line
  // because "alive in seki" has blanks.
  static const QRegularExpression kDragon(
      u"^([A-T]\\d+):$.*?^status +(\\w+)$.*?^safety +([^\\n]+)$"_s,
      QRegularExpression::MultilineOption | QRegularExpression::DotMatchesEverythingOption);
  std::vector<BoardView::Group> groups;
  // A dragon starts as alive and stays so if no paragraph names one of its stones.
  for (const QString& line : stones.split(u'\n', Qt::SkipEmptyParts))
    groups.push_back({PointsOf(line, size), Alive});
  for (auto match = kDragon.globalMatch(data); match.hasNext();) {
    const QRegularExpressionMatch dragon = match.next();
    const QString status = dragon.captured(2);
    // Paragraph and group are matched by the shared stone, so the two answers needn't list the
    // dragons in the same order.
    const Points named = PointsOf(dragon.captured(1), size);
    for (BoardView::Group& group : groups)
      if ((group.stones & named).any())
        group.life = status == u"dead"                        ? Dead
                     : status == u"critical"                  ? Critical
                     : dragon.captured(3) == u"alive in seki" ? Seki
                                                              : Alive;
  }
  return groups;
}

// From the last answers.
std::optional<BoardView> ReadView(const GoPosition& position, const QStringList& answers) {
  const qsizetype count = ViewQuestions(position).size();
  if (answers.size() < count) return {};
  // The view's questions end the batch, so the answers to the set-up before them are left aside
  // here.
  const QStringList own = answers.last(count);
  BoardView view;
  for (const auto& [text, shares] : {std::pair(&own[0], &view.ifBlackMoves), {&own[1], &view.ifWhiteMoves}}) {
    for (const QString& value : Words(*text))
      shares->push_back(HasStones(position) ? -value.toDouble() : 0);  // it counts for white
    // A refused question arrives as an empty string and gives no values, so it ends here too. A
    // board of 9 lines needs exactly 81.
    if (std::ssize(*shares) != position.size * position.size) return {};
  }
  if (count > 2) view.groups = ReadDragons(own[2], own[3], position.size);
  return view;
}

// Every stone lives.
GnuGo::Judgement PlainJudgement(const GoPosition& position, int open) {
  // The caller chooses `open`: Glance passes BS_CELLS_MAX, Count passes 0.
  BoardData board;
  position.Replay(&board);
  const Owners owners = plain_go::Judge(board);
  return {owners, static_cast<double>(GoScore(board, owners).Lead()), open, false, false};
}

}  // namespace

// Keeps one engine process and gives it one job at a time. The process starts with the first job
// and is reused until it ends or is killed.
class GnuGo::Worker {
 public:
  Worker(const QString& program, std::function<void()> idle) : program_(program), idle_(std::move(idle)) {
    limit_.setSingleShot(true);
    // The kill leads to the finished signal, which ends the job with an empty list.
    QObject::connect(&limit_, &QTimer::timeout, [this] { process_.kill(); });
    QObject::connect(&process_, &QProcess::readyReadStandardOutput, [this] { Read(); });
    // After a crash or a kill the next job starts a new process.
    QObject::connect(&process_, &QProcess::errorOccurred, [this](QProcess::ProcessError error) {
      // A process that never started sends no finished signal, so the job must be ended here.
      // After other errors that end the process, finished does it.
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
    // Disconnected first, or the kill would call Finish, and through it the callbacks, in the
    // middle of destruction.
    process_.disconnect();
    process_.kill();
    process_.waitForFinished();
  }

  // The callback doubles as the busy flag, so a job must bring one that isn't null.
  bool IsBusy() const {
    return done_ != nullptr;
  }
  // Only for an idle worker: the callback and the answers of a job under way would be overwritten.
  void Start(Job job) {
    done_ = std::move(job.done);
    // Run ends every command with a line break, so the breaks tell how many answers will come.
    awaited_ = job.commands.count('\n');
    answers_.clear();
    if (process_.state() == QProcess::NotRunning)
      process_.start(program_, {u"--mode"_s, u"gtp"_s, u"--quiet"_s});
    process_.write(job.commands);
    // One limit covers the whole batch, and the start of the process if it wasn't running.
    limit_.start(job.limitMs);
  }

 private:
  // Output comes in pieces of any length. An answer ends with an empty line, so the job is
  // complete once there are as many of these as commands.
  void Read() {
    answers_ += process_.readAllStandardOutput();
    if (!IsBusy() || answers_.count("\n\n") < awaited_) return;
    QStringList answers = QString::fromLatin1(answers_).split(u"\n\n"_s);
    // The text ends with a separator, so the split leaves one piece too many: "= \n\n= D4\n\n"
    // gives "= ", "= D4" and an empty one.
    answers.removeLast();
    // A failed command, which starts with "?", becomes an empty string instead of being dropped,
    // so the answers keep the places of their commands.
    for (QString& answer : answers) answer = answer.startsWith(u'=') ? answer.mid(1).trimmed() : QString();
    Finish(answers);
  }
  void Finish(const QStringList& answers) {
    limit_.stop();
    // done_ is emptied before the call, so the callback may queue a job that this same worker
    // takes at once, and a second Finish for the same job does nothing.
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

// The first `forJudgements` workers take nothing but judgements, so long thinking about moves
// can't hold up every process.
GnuGo::GnuGo(int processes, int forJudgements) : forJudgements_(forJudgements) {
  const QString name = u"gnugo"_s;
  program_ = QStandardPaths::findExecutable(name);
  // Debian keeps games outside the usual search path.
  if (program_.isEmpty()) program_ = QStandardPaths::findExecutable(name, {u"/usr/games"_s});
  if (program_.isEmpty()) {
    qWarning("GNU Go isn't installed: opponents play any legal move, and every stone counts as alive");
    return;
  }
  // No process runs yet; each worker starts its own with its first job.
  for (int i = 0; i < processes; ++i)
    workers_.push_back(std::make_unique<Worker>(program_, [this] { Next(); }));
}

// Defined here because destroying the unique_ptrs needs the complete Worker.
GnuGo::~GnuGo() = default;

void GnuGo::Run(const QStringList& commands, int limitMs, std::function<void(const QStringList&)> done,
                bool isJudgement) {
  // Only waiting jobs count towards the limit, as Next takes a job out of the queue when it
  // starts. The refusal goes through the event loop, so the caller has returned before its
  // callback runs.
  if (!IsInstalled() || jobs_.size() >= kMostJobs) {
    QTimer::singleShot(0, [done = std::move(done)] { done({}); });
    return;
  }
  jobs_.push_back({commands.join(u'\n').toLatin1() + '\n', limitMs, std::move(done), isJudgement});
  Next();
}

// Must run whenever a job is added or a worker falls idle, or jobs would wait beside idle
// processes. With three workers and forJudgements_ = 1, worker 0 takes only judgements, while 1
// and 2 take the oldest job of either kind.
void GnuGo::Next() {
  for (size_t i = 0; i < workers_.size(); ++i) {
    if (workers_[i]->IsBusy()) continue;
    const bool onlyJudges = static_cast<int>(i) < forJudgements_;
    const auto next =
        std::ranges::find_if(jobs_, [onlyJudges](const Job& job) { return job.isJudgement || !onlyJudges; });
    // Goes on instead of stopping: a worker kept for judgements may find nothing where a later one
    // still finds a move to think about.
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
    // No answers means that the engine failed, so plain_go moves. An engine that answers but names
    // no playable point leads to a pass below.
    if (answers.isEmpty()) return done(plain_go::Move(board));
    const QStringList words = Words(answers.last());  // vertex, value, vertex, value …
    std::vector<GoMove> moves;
    // Steps over the values in pairs. Moves our rules forbid, such as a ko the engine sees
    // differently, don't use up one of the four places.
    for (int i = 0; i + 1 < words.size() && moves.size() < 4; i += 2) {
      const GoMove move = ReadVertex(words[i], position.size, position.next);
      if (board.CanMoveAt(move.x, move.y)) moves.push_back(move);
    }
    if (moves.empty()) return done(GoMove::Pass(position.next));
    // Each candidate is equally likely: with four of them the first is played one time in four.
    done(moves[QRandomGenerator::global()->bounded(static_cast<quint32>(moves.size()))]);
  });
}

void GnuGo::Move(const GoPosition& position, int strength, std::function<void(const GoMove&)> done) {
  if (strength < kBeginner && IsInstalled()) return MoveLikeABeginner(position, std::move(done));
  // The new seed for each move keeps the engine from repeating itself in the same position.
  // Strengths above kStrongest are cut down to it.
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
  // The second komi replaces the one from SetUp, so it has to come after it.
  QStringList commands = QStringList{u"level 0"_s} + SetUp(position) + QStringList{u"komi 0"_s};
  // Asked before the view's questions, because ReadView takes its answers from the end.
  if (withMoves) commands << u"top_moves_"_s + Name(position.next);
  commands += ViewQuestions(position);
  const auto read = [position, withMoves, done = std::move(done)](const QStringList& answers) {
    BoardData board;
    position.Replay(&board);
    const auto view = ReadView(position, answers);
    Survey survey{view ? BoardCount(board, *view).Divide() : PlainJudgement(position, BS_CELLS_MAX)};
    // `moves` stays unset when none were asked for, which differs from a list that was asked for
    // and is empty.
    if (!withMoves) return done(survey);
    survey.moves.emplace();
    if (!view) {
      if (const GoMove move = plain_go::Move(board); !move.IsPass()) survey.moves->push_back({move, 0});
      return done(survey);
    }
    // The answer just before the view's: the fifth from the end with stones on the board, the
    // third without.
    const QStringList words = Words(answers[answers.size() - ViewQuestions(position).size() - 1]);
    for (int i = 0; i + 1 < words.size() && survey.moves->size() < kCandidates; i += 2) {
      const GoMove move = ReadVertex(words[i], position.size, position.next);
      if (board.CanMoveAt(move.x, move.y)) survey.moves->push_back({move, words[i + 1].toDouble()});
    }
    done(survey);
  };
  Run(commands, kMoveLimitMs, read, true);
}

// Takes a second, slower look only if the glance finds the position drawn. If that look fails, the
// glance stands.
void GnuGo::Judge(const GoPosition& position, std::function<void(const Judgement&)> done) {
  Glance(position, false, [this, position, done = std::move(done)](const Survey& survey) {
    if (!survey.judgement.isDrawn) return done(survey.judgement);
    CountWhatIsDrawn(position, false,
                     [done, glance = survey.judgement](const std::optional<Judgement>& count) {
                       done(count.value_or(glance));
                     });
  });
}

// Gives nothing if an installed engine fails, so the caller can tell that from a count. Without an
// engine every stone counts as alive.
void GnuGo::Count(const GoPosition& position, std::function<void(const std::optional<Judgement>&)> done) {
  CountWhatIsDrawn(
      position, true,
      [position, isInstalled = IsInstalled(), done = std::move(done)](const std::optional<Judgement>& count) {
        done(isInstalled ? count : PlainJudgement(position, 0));
      });
}

// Looks at the strongest level first and then, where needed, queues a second job that plays the
// position out. `isOver` decides how long that may take and whether the look may stand in when it
// fails.
void GnuGo::CountWhatIsDrawn(const GoPosition& position, bool isOver,
                             std::function<void(const std::optional<Judgement>&)> done) {
  const auto ask = [position](int level, const QStringList& questions) {
    return QStringList{u"level %1"_s.arg(level)} + SetUp(position) + questions;
  };
  const auto read = [this, position, isOver, ask, done = std::move(done)](const QStringList& answers) {
    const auto view = ReadView(position, answers);
    if (!view) return done({});
    BoardData board;
    position.Replay(&board);
    BoardCount count(board, *view);
    count.GiveUpStrays();
    const Judgement judgement = count.Divide();
    // Playing the end out tells who lives: quickly, as players who have passed saw no fight there either.
    // Small boards take a second or two. On 19 lines it is kept for where the look leaves a doubt, and before
    // the borders are drawn it would take minutes. Without the cache and with one seed a board is counted the
    // same whatever the engine was asked before.
    const bool isLarge = position.size == BS_19;
    if (isLarge && (!count.HasDoubts() || !judgement.isDrawn)) return done(judgement);
    // `before` comes after the position is set up and before the questions. The dead and seki
    // lists must stay the last two, in this order, for the reading below.
    const auto playOut = [&](const QStringList& before) {
      // The engine remembers how the last board ended, whoever began there, until it is asked with another
      // seed.
      return QStringList{u"boardsize 5"_s, u"clear_board"_s, u"final_score 1"_s} + ask(kQuick, before) +
             QStringList{u"clear_cache"_s, u"set_random_seed 1"_s, u"komi 0"_s, u"final_status_list dead"_s,
                         u"final_status_list seki"_s};
    };
    // Who moves first can save a stray or kill a seki, which neither player has done. So a small board is
    // played out for both.
    const bool isTwice = isOver && !isLarge;
    // White's pass lets Black begin in the first half, Black's pass lets White begin in the
    // second.
    Run(
        isTwice ? playOut({u"play white pass"_s}) + playOut({u"play black pass"_s}) : playOut({}),
        isOver ? kPlayOutLimitMs : kLookLimitMs,
        [count, isOver, isTwice, size = position.size, done](const QStringList& answers) mutable {
          // A finished game gets no count rather than one from the look alone; for a game under
          // way the look is good enough.
          if (answers.isEmpty()) return done(isOver ? std::nullopt : std::optional(count.Divide()));
          const auto read = [&](qsizetype end) {
            return BoardEnd{PointsOf(answers[end - 2], size), PointsOf(answers[end - 1], size)};
          };
          // Both halves have the same number of commands. After 40 moves each has 53, so of 106
          // answers the first lists are at 51 and 52, the second at 104 and 105. Played out once,
          // Settle gets the same end twice.
          const qsizetype all = answers.size();
          count.Settle(read(all), read(isTwice ? all / 2 : all));
          done(count.Divide());
        },
        true);
  };
  Run(ask(kStrongest, ViewQuestions(position)), kMoveLimitMs, read, true);
}
