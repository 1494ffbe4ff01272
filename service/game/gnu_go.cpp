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
constexpr double kFirm = 0.2;           // a share that is so near to none or all, whoever moves, won't change
constexpr qsizetype kStray = 3;         // stones at most
constexpr qsizetype kGroup = 7;         // the same where the end has been played out
constexpr int kBeginner = 3;            // below this strength it doesn't always play its best move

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
  const auto touch = [&](int stone) { touching |= living[stone] == kUncertain ? 0 : living[stone] - '0'; };
  const int x = point % BS_MAX, y = point / BS_MAX;
  if (x > 0) touch(point - 1);
  if (x + 1 < size) touch(point + 1);
  if (y > 0) touch(point - BS_MAX);
  if (y + 1 < size) touch(point + BS_MAX);
  return touching == 3;
}

// What the engine says of a board.
struct View {
  std::vector<double> ifBlackMoves,
      ifWhiteMoves;  // black's share of each point; of a dead stone's twice as much
  QString dragons;
  QStringList dead, critical, strays;  // strays: few stones, neither dead nor in a seki

  static QStringList Questions(const GoPosition& position);
  static std::optional<View> Read(const GoPosition& position, const QStringList& answers);
};

// Without a stone the engine gives no proper answer about dragons, and its influence is that of the last
// board.
bool HasStones(const GoPosition& position) {
  return !std::ranges::all_of(position.moves, std::mem_fn(&GoMove::IsPass));
}

QStringList View::Questions(const GoPosition& position) {
  QStringList questions{u"initial_influence black territory_value"_s,
                        u"initial_influence white territory_value"_s};
  if (HasStones(position)) questions << u"dragon_data"_s << u"dragon_stones"_s;
  return questions;
}

// The life of each dragon, from all that the engine knows of it: "D4: alive, alive in seki".
QString LifeOfDragons(const QString& data) {
  static const QRegularExpression kDragon(u"^([A-T]\\d+:)$|^status +(.+)$|^safety +(.+)$"_s,
                                          QRegularExpression::MultilineOption);
  QString lives;
  for (auto match = kDragon.globalMatch(data); match.hasNext();) {
    const QRegularExpressionMatch word = match.next();
    lives += word.hasCaptured(1)   ? u'\n' + word.captured(1)
             : word.hasCaptured(2) ? u' ' + word.captured(2)
                                   : u", "_s + word.captured(3);
  }
  return lives;
}

// From the last answers.
std::optional<View> View::Read(const GoPosition& position, const QStringList& answers) {
  const qsizetype count = Questions(position).size();
  if (answers.size() < count) return {};
  const QStringList own = answers.last(count);
  View view;
  for (const auto& [text, shares] : {std::pair(&own[0], &view.ifBlackMoves), {&own[1], &view.ifWhiteMoves}}) {
    for (const QString& value : Words(*text))
      shares->push_back(HasStones(position) ? -value.toDouble() : 0);  // it counts for white
    if (std::ssize(*shares) != position.size * position.size) return {};
  }
  if (count == 2) return view;
  view.dragons = own[3];
  const QString lives = LifeOfDragons(own[2]);
  view.dead = StonesThatAre(u"dead"_s, lives, own[3]);
  view.critical = StonesThatAre(u"critical"_s, lives, own[3]);
  const QStringList safe = view.dead + StonesThatAre(u"alive, alive in seki"_s, lives, own[3]);
  view.strays = StonesOfDragons(own[3], [&](const QStringList& dragon) {
    return dragon.size() <= kStray && !safe.contains(dragon.value(0));
  });
  return view;
}

void Mark(Owners& owners, const QStringList& stones, int size, char mark) {
  for (const QString& stone : stones)
    if (const GoMove at = ReadVertex(stone, size, StoneColor::SC_NONE); !at.IsPass())
      owners[at.y * BS_MAX + at.x] = mark;
}

// Who would own the points if neither the dead nor the strays were there. Nobody, before both have more.
Owners WithoutStrays(const BoardData& board, const View& view) {
  Owners stones = LivingStones(board);
  Mark(stones, view.dead + view.strays, board.Size(), '0');
  return stones.contains('1') && stones.contains('2') ? WithTerritory(stones, board.Size()) : stones;
}

// The borders are drawn when hardly a point is left for both.
bool AreBordersDrawn(const Owners& owners, int size) {
  int shared = 0;
  for (int i = 0; i < size * size; ++i) shared += owners[i / size * BS_MAX + i % size] == '0';
  return shared <= size;
}

// So few stones have no two eyes. Inside of what the opponent has walled off they are dead, though the engine
// sees room to live: their owner has passed.
void GiveUpStrays(const BoardData& board, View& view) {
  const Owners stones = LivingStones(board), owners = WithoutStrays(board, view);
  for (const QString& stray : std::as_const(view.strays)) {
    const GoMove at = ReadVertex(stray, board.Size(), StoneColor::SC_NONE);
    const char owner = OwnerAt(owners, at.x, at.y);
    if (owner == '0') continue;
    view.critical.removeAll(stray);
    if (owner != OwnerAt(stones, at.x, at.y)) view.dead << stray;
  }
}

// Nobody has taken the last stone of an open ko, though playing the end out the engine does. It stays, unless
// the stones that it belongs to are dead.
void KeepLastOfKos(const BoardData& board, View& view) {
  const int size = board.Size();
  for (const QString& stone : QStringList(view.dead)) {
    const GoMove last = ReadVertex(stone, size, StoneColor::SC_NONE);
    const StoneColor color = board.GetCell(last.x, last.y).stone;
    Owners living = LivingStones(board);
    Mark(living, view.dead, size, '0');
    Mark(living, {stone}, size, static_cast<char>('0' + static_cast<int>(color)));
    for (const auto& [x, y] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
      const GoMove taker{last.x + x, last.y + y};
      BoardData after = board;
      int taken;
      after.SetCurrStone(ChessUtil::GetOpponentStone(color));
      const auto takesOne = [&](const GoMove& move) {
        after.SetKo(-1, -1);
        return after.PutStone(move.x, move.y, taken) == PutStoneResult::PUTSTONE_SUCCESS && taken == 1;
      };
      if (!takesOne(taker)) continue;
      after.SetCurrStone(color);
      if (takesOne(last) &&
          OwnerAt(WithTerritory(living, size), taker.x, taker.y) == OwnerAt(living, last.x, last.y))
        view.dead.removeAll(stone);
    }
  }
}

// What playing a board out has shown.
struct End {
  QStringList dead, seki;
};

// Of two ends it is the one in which fewer stones die. But a small group that needs another move to live is a
// stray.
void Settle(const BoardData& board, View& view, End end, End other) {
  if (other.dead.size() <= end.dead.size()) std::swap(end, other);
  view.dead = end.dead;
  view.critical.clear();
  // Records on 19 lines often end before a ko that is already decided.
  if (board.Size() < BS_19) KeepLastOfKos(board, view);
  view.strays += StonesOfDragons(view.dragons, [&](const QStringList& dragon) {
    return dragon.size() <= kGroup && other.dead.contains(dragon[0]) && !end.dead.contains(dragon[0]);
  });
  view.strays.removeIf([&](const QString& stone) { return end.seki.contains(stone); });
  GiveUpStrays(board, view);
}

// What living stones of one colour enclose is theirs, however large it is. Elsewhere the engine's influence
// decides, which is weak far from any stone.
GnuGo::Judgement Divide(const BoardData& board, const View& view) {
  const int size = board.Size();
  const Owners stones = LivingStones(board);
  Owners living = stones;
  Mark(living, view.dead, size, '0');
  Mark(living, view.critical, size, kUncertain);
  const Owners enclosed = MayOwn(living, size) ? WithTerritory(living, size) : living;
  GnuGo::Judgement judgement{stones, static_cast<double>(board.blackTaken() - board.whiteTaken())};
  judgement.isDrawn = AreBordersDrawn(WithoutStrays(board, view), size);
  for (int i = 0; i < size * size; ++i) {
    const int point = i / size * BS_MAX + i % size;
    const bool isStone = stones[point] != '0';
    if (isStone && living[point] == stones[point]) continue;
    double share = (view.ifBlackMoves[i] + view.ifWhiteMoves[i]) / 2;
    if (living[point] == kUncertain) {
      ++judgement.open;
    } else if (isStone) {
      share = stones[point] == '1' ? -2 : 2;
    } else if (enclosed[point] != '0') {
      share = enclosed[point] == '1' ? 1 : -1;
    } else if (IsBetween(living, point, size)) {
      share = 0;
    } else {
      const double part = std::abs(share), swing = std::abs(view.ifBlackMoves[i] - view.ifWhiteMoves[i]);
      judgement.open += swing > kFirm || std::min(part, 1 - part) > kFirm;
    }
    judgement.lead += share;
    if (living[point] == '0' && std::abs(share) >= 0.5) judgement.owners[point] = share > 0 ? '1' : '2';
  }
  return judgement;
}

// Every stone lives.
GnuGo::Judgement PlainJudgement(const GoPosition& position, int open) {
  BoardData board;
  position.Replay(&board);
  const Owners owners = plain_go::Judge(board);
  return {owners, static_cast<double>(GoScore(board, owners).Lead()), open};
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
  commands += View::Questions(position);
  const auto read = [position, withMoves, done = std::move(done)](const QStringList& answers) {
    BoardData board;
    position.Replay(&board);
    const auto view = View::Read(position, answers);
    Survey survey{view ? Divide(board, *view) : PlainJudgement(position, BS_CELLS_MAX)};
    survey.byEngine = view.has_value();
    if (!withMoves) return done(survey);
    survey.moves.emplace();
    if (!view) {
      if (const GoMove move = plain_go::Move(board); !move.IsPass()) survey.moves->push_back({move, 0});
      return done(survey);
    }
    const QStringList words = Words(answers[answers.size() - View::Questions(position).size() - 1]);
    for (int i = 0; i + 1 < words.size() && survey.moves->size() < kCandidates; i += 2) {
      const GoMove move = ReadVertex(words[i], position.size, position.next);
      if (board.CanMoveAt(move.x, move.y)) survey.moves->push_back({move, words[i + 1].toDouble()});
    }
    done(survey);
  };
  Run(commands, kMoveLimitMs, read, true);
}

void GnuGo::Judge(const GoPosition& position, std::function<void(const Judgement&)> done) {
  Glance(position, false, [this, position, done = std::move(done)](const Survey& survey) {
    if (!survey.judgement.isDrawn) return done(survey.judgement);
    CountWhatIsDrawn(position, false,
                     [done, glance = survey.judgement](const std::optional<Judgement>& count) {
                       done(count.value_or(glance));
                     });
  });
}

void GnuGo::Count(const GoPosition& position, std::function<void(const Judgement&)> done) {
  CountWhatIsDrawn(
      position, true,
      [position, isCertain = !IsInstalled(), done = std::move(done)](const std::optional<Judgement>& count) {
        done(count ? *count : PlainJudgement(position, isCertain ? 0 : BS_CELLS_MAX));
      });
}

void GnuGo::CountWhatIsDrawn(const GoPosition& position, bool isOver,
                             std::function<void(const std::optional<Judgement>&)> done) {
  const auto ask = [position](int level, const QStringList& questions) {
    return QStringList{u"level %1"_s.arg(level)} + SetUp(position) + questions;
  };
  const auto read = [this, position, isOver, ask, done = std::move(done)](const QStringList& answers) {
    auto view = View::Read(position, answers);
    if (!view) return done({});
    BoardData board;
    position.Replay(&board);
    GiveUpStrays(board, *view);
    const Judgement judgement = Divide(board, *view);
    // Playing the end out tells who lives: quickly, as players who have passed saw no fight there either.
    // Small boards take a second or two. On 19 lines it is kept for where the look leaves a doubt, and before
    // the borders are drawn it would take minutes. Without the cache and with one seed a board is counted the
    // same whatever the engine was asked before.
    const bool isLarge = position.size == BS_19;
    if (isLarge && (view->critical.isEmpty() || !judgement.isDrawn)) return done(judgement);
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
    Run(
        isTwice ? playOut({u"play white pass"_s}) + playOut({u"play black pass"_s}) : playOut({}),
        isOver ? kPlayOutLimitMs : kLookLimitMs,
        [board, view = *view, isTwice, done](const QStringList& answers) mutable {
          if (!answers.isEmpty()) {
            const auto read = [&](qsizetype end) {
              return End{WithoutThoseOfLivingDragons(Words(answers[end - 2]), view.dragons),
                         Words(answers[end - 1])};
            };
            const qsizetype all = answers.size();
            Settle(board, view, read(all), read(isTwice ? all / 2 : all));
          }
          done(Divide(board, view));
        },
        true);
  };
  Run(ask(kStrongest, View::Questions(position)), kMoveLimitMs, read, true);
}
