/*
 * Runs tour scripts line by line. Each line is cut into words, its conditions are checked, its $
 * variables are filled in, and its verb is looked up in a table here or handed to the client of
 * the current actor. The service runs inside the test process, while clients are launched on
 * demand, one per account, and kept from script to script. What clients and service complain of is
 * gathered after each line and becomes a test failure unless a tolerated pattern matches. An error
 * thrown by a line ends its script, and Begin then replaces the folder, the service and the
 * clients.
 */
#include "tests/tour_runner.h"

#include <gtest/gtest.h>

#include <QDeadlineTimer>
#include <QDir>
#include <QFileInfo>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QUrlQuery>

#include <mutex>

#include "engine/storage/files.h"
#include "platform/board_reader/picture.h"
#include "platform/board_reader/tools/film.h"
#include "service/game/game_server.h"
#include "service/problems/problem_set.h"
#include "tests/problem_solver.h"

namespace {

// Run catches what is thrown here, records it with the place in the script and starts afresh.
// Outside Run, as in Except, nothing in this class catches it.
[[noreturn]] void Fail(const QString& why) {
  throw std::runtime_error(why.toStdString());
}

// The service runs in this process, and what it has to complain of comes through Qt's log.
std::mutex serviceLock;
// Guarded by serviceLock, since Qt may call the message handler from whichever thread logs.
QStringList serviceComplaints;
QtMessageHandler formerHandler = nullptr;

// Warnings and worse are kept as complaints; debug and info lines are dropped unless they contain
// "nobody answers". A fatal message goes to the former handler first, because the process won't
// live to report it later.
void HearService(QtMsgType type, const QMessageLogContext& context, const QString& text) {
  if (type == QtFatalMsg || qEnvironmentVariableIsSet("TOUR_TRACE")) formerHandler(type, context, text);
  if ((type == QtDebugMsg || type == QtInfoMsg) && !text.contains(u"nobody answers")) return;
  const std::lock_guard guard(serviceLock);
  serviceComplaints += text;
}

}  // namespace

// A newline at the end of the file gives an empty last line, which RunLine skips.
Tour::Script Tour::Script::Read(const QString& file) {
  return {QFileInfo(file).baseName(), QString::fromUtf8(ReadWholeFile(file)).split(u'\n')};
}

Tour::Tour(Options options)
    : options_(std::move(options)), self_(options_.role == u"moderator" ? u"moderator"_s : u"moon"_s) {
  // Installed before Begin, so that complaints of the starting service are heard too. The former
  // handler is kept in one global: a second living tour would store HearService there, which would
  // then call itself.
  formerHandler = qInstallMessageHandler(HearService);
  if (!options_.pictures.isEmpty()) QDir().mkpath(options_.pictures);
  Begin();
}

// Clients go before the service they talk to. The handler is given back last, so that what the
// service logs while it ends still lands in HearService.
Tour::~Tour() {
  clients_.clear();
  service_.reset();
  qInstallMessageHandler(formerHandler);
}

// The old clients and service must be gone before folder_ is replaced, since that deletes the
// folder their files lie in. References taken from service() end here as well. What was seen,
// excused, tolerated or already reported stays.
void Tour::Begin() {
  clients_.clear();
  service_.reset();
  folder_ = std::make_unique<QTemporaryDir>();
  service_ = std::make_unique<Service>(ServiceOptions{0, 0, 0, folder_->filePath(u"service"_s), 0, true});
  if (!service_->Listen()) Fail(u"the service can't listen"_s);
  // The same person makes the tour in both roles, so that the scripts meet the same names and numbers.
  Players& players = service_->players();
  // Only the openIds change places; the uids stay. The record that was moon's now answers to
  // "moderator", which is self_ in this role.
  if (options_.role == u"moderator")
    std::swap(players.FindByOpenId(u"moon"_s)->openId, players.FindByOpenId(self_)->openId);
}

// --- Scripts and lines ---

void Tour::Run(const Script& script, int round) {
  // The state of the last script is cleared, but its clients run on, and complaints_ stays, so
  // that the same complaint is reported once per tour.
  script_ = place_ = script.name;
  actor_ = self_;
  round_ = round;
  isOthers_ = false;
  provoked_.clear();
  variables_.clear();
  try {
    // Called for its effect: it launches and signs in the client of self_ if none is running.
    Client();
    StayWithinTheDay();
    for (int i = 0; i < script.lines.size(); ++i) {
      // Lines count from 1: the second line of "mistake" gives "mistake.tour:2: " and its text.
      // Failures are reported with this place.
      place_ = u"%1.tour:%2: %3"_s.arg(script.name).arg(i + 1).arg(script.lines[i]);
      RunLine(script.lines[i]);
      // Gathered after each line, so that a complaint is reported with the line during which it
      // came.
      CollectComplaints();
    }
    place_ = script.name + u".tour, at its end"_s;
    ComeHome();
    CollectComplaints();
  } catch (const std::runtime_error& error) {
    // Must come before Begin, which throws away the clients with their unread log lines.
    CollectComplaints();
    QString state;
    for (const auto& [account, client] : clients_) {
      const QString file =
          u"%1/failed-%2-%3-%4.png"_s.arg(options_.pictures, script_, account, options_.layout);
      state += u"%1: %2\n"_s.arg(account, client->Describe(options_.pictures.isEmpty() ? QString() : file));
    }
    ADD_FAILURE() << qUtf8Printable(place_ + u'\n' + state) << error.what();
    Begin();
  }
}

// Runs its lines without Run's reset and catch. Patterns given with "tolerate" land in provoked_,
// which each Run clears, so they are moved to tolerated_ to hold for later scripts.
void Tour::Except(const Script& table) {
  for (const QString& line : table.lines) RunLine(line);
  tolerated_ += std::exchange(provoked_, {});
}

void Tour::RunLine(const QString& line) {
  // A # starts a comment at the start of the line or after a space, and only if a space or the
  // line's end follows: "tip Ok # why" becomes "tip Ok", while "a#b" and "#7" stay.
  static const QRegularExpression comment(u"(^|\\s)#(\\s.*)?$"_s);
  Words words = QProcess::splitCommand(QString(line).remove(comment));
  // A wrong layout or a later round ends the line at once. A wrong role only marks it, because the
  // screens it sees must still be excused below.
  bool isOthers = isOthers_;
  while (!words.isEmpty() && words.first().endsWith(u':')) {
    const QString condition = words.takeFirst().chopped(1);
    if (condition == u"desktop" || condition == u"phone") {
      if (condition != options_.layout) return;
    } else if (condition == u"player" || condition == u"moderator") {
      isOthers |= condition != options_.role;
    } else if (condition != u"first") {
      Fail(u"unknown: "_s + condition);
    } else if (round_ > 1) {
      return;
    }
  }
  if (words.isEmpty()) return;
  if (isOthers) {  // the other role's tour answers for what it sees
    // The word may stand behind others, as in "@snow see UIShop.tab", which excuses "UIShop".
    if (const auto see = words.indexOf(u"see"); see >= 0)
      excused_ += words.value(see + 1).section(u'.', 0, 0);
    return;
  }
  if (qEnvironmentVariableIsSet("TOUR_TRACE")) fprintf(stderr, "%s\n", qUtf8Printable(place_));
  // Done after the splitting, so that a value with spaces stays one word. The whole line is
  // expanded before it runs, so even a command behind a false "if" needs its variables set.
  for (QString& word : words) word = Expanded(word);
  Say(words);
}

QString Tour::Expanded(QString word) {
  // Names hold only small letters and underscores, so in round 2 "$round.png" becomes "2.png".
  static const QRegularExpression variable(u"\\$([a-z][a-z_]*)"_s);
  for (qsizetype from = 0;;) {
    const auto match = variable.match(word, from);
    if (!match.hasMatch()) return word;
    const QString name = match.captured(1);
    // The script's own variables are tried first, so "set" can hide a built-in name such as
    // $round.
    const QString value = variables_.contains(name) ? variables_[name]
                          : name == u"me"           ? self_
                          : name == u"round"        ? QString::number(round_)
                          : name == u"folder"       ? folder_->path()
                          : name == u"data"         ? u"" TESTS_FOLDER "/data"_s
                                                    : (Fail(u"nothing is set as $"_s + name), QString());
    word.replace(match.capturedStart(), match.capturedLength(), value);
    // The search goes on behind the inserted value. A $ inside a value is thus left alone, and a
    // value that holds its own name can't loop forever.
    from = match.capturedStart() + value.size();
  }
}

QString Tour::Say(Words words) {
  if (words.isEmpty()) Fail(u"the line ends too soon"_s);
  const QString verb = words.takeFirst();
  if (verb.startsWith(u'@')) {
    // The account is found while the old actor still counts, so @mover means the mover in that
    // actor's game. The rollback restores the actor also when the command throws.
    const QScopedValueRollback other(actor_, AccountOf(verb.mid(1)));
    return Say(words);
  }
  const auto found = Verbs().find(verb);
  // The verb is put back in front, since the client gets the command as a whole.
  return found != Verbs().end() ? found->second(*this, words) : Client().Do(Words{verb} + words);
}

// The words of the language that the player doesn't know itself.
const std::map<QString, Tour::Verb>& Tour::Verbs() {
// ANSWER makes a verb whose expression is the answer of the line; ACTION runs its expression for
// the effect and answers with an empty string. A missing word reads as empty through value(), and
// as 0 where a number is wanted.
#define ANSWER(value) [](Tour& t, const Words& w) -> QString { return value; }
#define ACTION(...) ANSWER((__VA_ARGS__, QString()))
  // "set", "if" and "until" take a whole command as their last words and hand it back to Say. So
  // "set id uid" keeps the actor's uid for later lines as $id.
  static const std::map<QString, Verb> verbs = {
      {"see", ACTION(t.See(w.value(0), w.value(1)))},
      {"wait", ACTION(t.Wait(w))},
      {"gone", ACTION(t.Client().WaitGone(w.value(0)))},
      {"type", ACTION(t.Client().Type(w.value(0), w.value(1)))},
      {"door", ACTION(t.Client().PressDoor(w.value(0)))},
      {"function", ACTION(t.Client().PressFunction(w.value(0), w.value(1)))},
      {"tip", ACTION(t.AnswerTip(w.value(0), w.value(1, u"buttonCommit"_s)))},
      {"close", ACTION(t.Client().Close(w.value(0)))},
      {"esc", ACTION(t.Client().Ask({"do", "window.state", "PressEsc"}))},
      {"stone", ACTION(t.PutStone(w.value(0), w.value(1).toInt(), w.value(2).toInt()))},
      {"solve", ACTION(t.Solve(w.value(0)))},

      {"set", ACTION(t.variables_[w.value(0)] = t.Say(w.mid(1)))},
      {"if", ANSWER(t.Client().Is(w.value(0), w.value(1)) ? t.Say(w.mid(2)) : QString())},
      {"until", ACTION(t.Repeat(w))},
      {"role", ACTION(t.isOthers_ = w.value(0) != t.options_.role)},
      {"tolerate", ACTION(t.provoked_ += w.value(0))},
      {"unseen", ACTION(t.excused_ += w.value(0))},

      {"as", ACTION(t.actor_ = t.AccountOf(w.value(0)))},
      {"start", ACTION(t.Client())},
      {"launch", ACTION(t.Launch(w))},
      {"signin", ACTION(t.Client().SignIn(w.value(0, t.actor_)))},
      {"quit", ACTION(t.Quit(t.actor_))},

      {"control", ACTION(t.Control(w.value(0), w.mid(1)))},
      {"sql", ACTION(t.service_->store().Run(w.value(0).toUtf8()))},
      {"select", ANSWER(QString::number(t.service_->store().Number("SELECT " + w.value(0).toUtf8())))},
      {"uid", ANSWER(QString::number(t.Account().uid))},
      {"account", ACTION(t.SetField(w.value(0), w.value(1)))},
      {"give",
       ACTION(t.service_->players().AddItems(t.Account().uid, w.value(0).toInt(), w.value(1).toInt()))},
      {"cut", ACTION(t.service_->CutOff(t.Account().uid))},
      {"board", ANSWER(t.DrawnBoard(w.value(0).toInt()))},
  };
#undef ACTION
#undef ANSWER
  return verbs;
}

// --- Who acts ---

QString Tour::AccountOf(const QString& who) {
  // Scripts may say moon in both roles and mean whoever makes the tour. "mover" and "waiter" are
  // looked up in the current actor's game; other names are taken as they are.
  if (who == u"me" || who == u"moon") return self_;
  if (who != u"mover" && who != u"waiter") return who;
  const auto room = GameServer::Of(*service_).RoomOf(Account().uid);
  if (!room) Fail(actor_ + u" is in no game"_s);
  GameRoom::Seat& seat = room->ToMove();
  return service_->players().Find((who == u"mover" ? seat : room->Other(seat)).uid)->openId;
}

// Returns a copy of the names, so that callers can Quit clients, which erases them from clients_,
// while they loop.
QStringList Tour::Accounts() const {
  QStringList accounts;
  for (const auto& [account, client] : clients_) accounts += account;
  return accounts;
}

Player& Tour::Account() {
  Player* player = service_->players().FindByOpenId(actor_);
  if (!player) Fail(u"there is no account "_s + actor_);
  return *player;
}

DrivenClient& Tour::Client() {
  if (const auto found = clients_.find(actor_); found != clients_.end()) return *found->second;
  // Must be asked before Launch, which gives this folder to the client. An account whose folder is
  // already there is not signed in again, so after "quit" it comes back with what it had stored.
  const bool isKnown = QDir(folder_->filePath(actor_)).exists();
  DrivenClient& client = Launch();
  if (!isKnown) client.SignIn(actor_);
  client.Wait(u"UIMainPage.visible"_s, u"true"_s);
  client.WaitGone(u"UILogin"_s);
  return client;
}

DrivenClient& Tour::Launch(const Words& arguments) {
  // Ends a running client of the same account first, so that its last log lines are gathered and
  // no two clients share a folder. Unlike Client(), this neither signs in nor waits for the main
  // page.
  Quit(actor_);
  // A home inside the temporary folder keeps the clients off the files of whoever runs the tests.
  QStringList environment = {u"HOME="_s + folder_->filePath(u"home"_s),
                             u"QT_LOGGING_RULES=gaps.warning=true"_s};
  if (!options_.language.isEmpty()) environment += u"LANGUAGE="_s + options_.language;
  auto& client = clients_[actor_] =
      std::make_unique<DrivenClient>(service_->ClientConfiguration(), folder_->filePath(actor_),
                                     Words{u"--layout"_s, options_.layout} + arguments, environment);
  client->SetPatience(options_.patience);
  // The screen that there is without a display is smaller than any that the desktop layout is made for.
  const QString size =
      options_.size.isEmpty() && options_.layout == u"desktop"_s ? u"1024x728"_s : options_.size;
  // "1024x728" is sent as "size 1024 728". On the phone layout an empty size sends nothing.
  if (!size.isEmpty()) client->Ask(Words{u"size"_s} + size.split(u'x'));
  if (!options_.style.isEmpty()) client->Ask({u"style"_s, options_.style});
  return *client;
}

void Tour::Quit(const QString& account) {
  const auto found = clients_.find(account);
  if (found == clients_.end()) return;
  found->second->Quit();
  // Between the two steps on purpose: the client has written its last lines, and its object is
  // still there to hand them out.
  CollectComplaints();
  clients_.erase(found);
}

// --- Words that take more than a line ---

void Tour::Wait(Words words) {
  bool hasSeconds = false;
  // The leading number is optional: "wait 30 UIShop.visible true" passes 30 seconds, "wait
  // UIShop.visible" passes 0 and accepts any text that isn't empty.
  const double seconds = words.value(0).toDouble(&hasSeconds);
  if (hasSeconds) words.removeFirst();
  Client().Wait(words.value(0), words.value(1, u".+"_s), seconds);
}

void Tour::Repeat(const Words& words) {
  const auto isDone = [&] { return Client().Is(words.value(0), words.value(1)); };
  // The condition is checked first, so the command may never run. After each command it gets a
  // second to come true before the command is said again. The limit is checked between commands
  // and doesn't cut one short.
  for (QDeadlineTimer limit(static_cast<qint64>(options_.patience * 1000)); !isDone();) {
    if (limit.hasExpired()) Fail(u"still "_s + Client().Get(words.value(0)));
    Say(words.mid(2));
    if (Until(isDone, 1)) return;
  }
}

void Tour::See(const QString& path, const QString& name) {
  const QString view = path.section(u'.', 0, 0);
  Client().Wait(view + u".visible"_s, u"true"_s);
  // Takes the type the client reports rather than the name in the script, since ExpectAllViewsSeen
  // compares with the client's own list.
  seen_ += Client().Get(view + u".selfUIType"_s);
  Words picture = {u"picture"_s};  // also without a file: what is drawn may complain
  if (!options_.pictures.isEmpty()) {
    // Empty parts are filtered out: script "shop" with view "UIShop" on a dark phone gives
    // "shop-UIShop-phone-dark.png".
    const Words parts = {script_,          view, name, options_.layout, options_.size, options_.style,
                         options_.language};
    picture += u"%1/%2.png"_s.arg(options_.pictures, parts.filter(QRegularExpression(u"."_s)).join(u'-'));
  }
  Client().Ask(picture);
  Client().Ask({u"proofread"_s});
}

void Tour::AnswerTip(const QString& pattern, const QString& button) {
  // The text must match before the button is pressed, so that an unexpected tip isn't confirmed by
  // mistake.
  Client().Wait(u"tip.textContent.text"_s, pattern);
  Client().Ask({u"proofread"_s});
  Client().Press(u"tip."_s + button);
}

// A tap counts for nothing before the player's turn, or soon after the last one; so it is repeated.
void Tour::PutStone(const QString& view, int x, int y) {
  // In a game the proof of the move is the room's sequence number growing in the service. On other
  // boards, or without a room, it is the changed character at the point, in a text with BS_MAX
  // characters a row.
  const auto room = view == u"UIGamingNormal" ? GameServer::Of(*service_).RoomOf(Account().uid) : nullptr;
  const QString board = view + u".chessBoard.stones"_s, before = Client().Get(board);
  const int sequence = room ? room->Sequence() : 0;
  const auto isThere = [&] {
    return room ? room->Sequence() > sequence
                : Client().Get(board).mid(y * BS_MAX + x, 1) != before.mid(y * BS_MAX + x, 1);
  };
  if (!Client().PutStoneUntil(view, x, y, isThere)) Fail(u"the board doesn't take the stone"_s);
}

void Tour::Solve(const QString& view) {
  // Neither "0" nor an empty text matches, so this holds until a problem is loaded. Its number
  // must be in the ProblemSet, as the result of Find is used unchecked.
  Client().Wait(view + u".eid"_s, u"[1-9]\\d*"_s);
  SolveProblem(Client(), view,
               TestAnswerTree::Of(ProblemSet::Find(Client().Get(view + u".eid"_s).toLongLong())->sgf));
}

void Tour::Control(const QString& name, const Words& fields) {
  QUrl url(u"http://127.0.0.1:%1/control/%2"_s.arg(service_->WebPort()).arg(name));
  QUrlQuery query;
  // Cut at the first "=" only: "switches=drop=5" becomes the key "switches" with the value
  // "drop=5".
  for (const QString& field : fields) query.addQueryItem(field.section(u'=', 0, 0), field.section(u'=', 1));
  url.setQuery(query);
  QNetworkAccessManager network;
  const QNetworkReply* reply = network.get(QNetworkRequest(url));
  // The request needs this thread's events to get on, so a plain blocking wait would never see it
  // finish. If time runs out there is no status, and the check below fails.
  Until([reply] { return reply->isFinished(); }, options_.patience);
  if (reply->attribute(QNetworkRequest::HttpStatusCodeAttribute) != 200) Fail(reply->errorString());
}

void Tour::SetField(const QString& column, const QString& value) {
  bool isKnown = false;
  // Fields hands over each column with its own type, so the text is converted to that type: "500"
  // becomes the number 500 in a numeric column.
  Player::Fields(Account(), [&]<class T>(const char* name, T& field) {
    if (column == QLatin1String(name)) isKnown = true, field = QVariant(value).value<T>();
  });
  if (!isKnown) Fail(u"an account has no "_s + column);
  service_->players().Save(Account());
}

QString Tour::DrawnBoard(int moves) {
  const QString file = folder_->filePath(u"board-%1.jpg"_s.arg(moves));
  // Each number of moves is drawn once per folder; after Begin the folder is new and the picture
  // is drawn again.
  if (QFile::exists(file)) return file;
  board_reader::Scene scene;
  scene.look = 7;
  scene.cell = 40;
  scene.position = board_reader::Position(19);
  for (const board_reader::Move& move : board_reader::FightingGame(moves, 1)) scene.position.Play(move);
  board_reader::ToImage(Paint(scene).picture).save(file);
  return file;
}

// --- What is checked ---

void Tour::ComeHome() {
  service_->Misbehave({});
  Control(u"house"_s, {u"after=0"_s});
  // Every running client is checked, as the next script goes on with the same ones. "0?" accepts a
  // zero as well as an empty text, and nothing may be left awaited.
  for (const auto& [account, client] : clients_) {
    client->Wait(u"window.shown"_s, u"UIMainPage(_PC)?"_s);
    client->Wait(u"UIPCWindow.itemPool.activeCount"_s, u"0?"_s);
    client->Wait(u"window.awaited"_s, QString(), 60);
  }
}

// Reports each new line once and goes on, since ADD_FAILURE doesn't throw. Patterns match anywhere
// in a line. A tolerated line isn't remembered, so it is reported if it comes again once its
// pattern no longer holds.
void Tour::CollectComplaints() {
  const auto hear = [this](const QString& who, const QStringList& lines) {
    for (const QString& line : lines) {
      const auto isMeant = [&](const QString& pattern) { return line.contains(QRegularExpression(pattern)); };
      if (complaints_.contains(line) || std::ranges::any_of(tolerated_ + provoked_, isMeant)) continue;
      complaints_ += line;
      ADD_FAILURE() << qUtf8Printable(u"%1\n%2 complains: %3"_s.arg(place_, who, line));
    }
  };
  for (const auto& [account, client] : clients_) hear(account, client->NewLogLines());
  const std::lock_guard guard(serviceLock);
  hear(u"the service"_s, std::exchange(serviceComplaints, {}));
}

void Tour::ExpectAllViewsSeen() {
  actor_ = self_;
  QStringList unseen;
  for (const QString& view : Client().Ask({u"templates"_s}).split(u' '))
    if (!seen_.contains(view) && !excused_.contains(QString(view).remove(u"_PC"_s))) unseen += view;
  if (!unseen.isEmpty()) ADD_FAILURE() << "no script sees " << qUtf8Printable(unseen.join(u' '));
}

double Tour::Memory(const QString& kind) {
  actor_ = self_;
  for (const QString& account : Accounts())  // so that each round meets them as the first did
    if (account != self_) Quit(account);
  // The condition never holds, so this is a pause of two seconds.
  Until([] { return false; }, 2);  // it tidies up a moment after the last screen has closed
  return Client().Ask({u"memory"_s, kind}).toDouble();
}

void Tour::End() {
  place_ = u"at the end of the tour"_s;
  // Through Quit, because the destructor drops the clients without gathering their last log lines.
  for (const QString& account : Accounts()) Quit(account);
}
