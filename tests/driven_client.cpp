/*
 * Drives a client program in a child process through its standard streams: a line of quoted words
 * goes in, and one line that begins with "= " or "? " comes back. The helpers that touch the
 * screen end up in Ask, the pressing and typing ones through Do, which may put a waiting time in
 * front. Until runs this process's event loop while it waits, so that a service living here can
 * answer the client meanwhile. Questions go one at a time, since answers are matched to them by
 * order alone. Warnings go to a log file, read onwards from a remembered offset.
 */
#include "tests/driven_client.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QDeadlineTimer>
#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>
#include <QTimeZone>

#include <stdexcept>

#include "engine/literals.h"

namespace {

// Three quotes are how QProcess::splitCommand spells a literal one, and the outer pair keeps
// spaces inside the word: say "hi" becomes "say """hi"""".
QString Quoted(QString word) {
  return QLatin1Char('"') + word.replace(QLatin1Char('"'), u"\"\"\""_s) + QLatin1Char('"');
}

}  // namespace

// The condition is asked before the deadline, so it is tested at least once, and coming true in
// the last round still counts. It may call Until itself, as in PutStoneUntil.
bool Until(const std::function<bool()>& condition, double seconds) {
  for (QDeadlineTimer limit(static_cast<qint64>(seconds * 1000)); !condition();) {
    if (limit.hasExpired()) return false;
    QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
  }
  return true;
}

void StayWithinTheDay() {
  constexpr int kNear = 120, kChinaAhead = 8 * 3600;  // seconds
  for (const QTimeZone& zone : {QTimeZone::systemTimeZone(), QTimeZone(kChinaAhead)}) {
    const auto isNear = [&zone] {
      const QDateTime now = QDateTime::currentDateTime().toTimeZone(zone);
      // At 23:58:30, 120 seconds more give 00:00:30 of the next day, so that is near; from
      // 00:00:00 on it isn't.
      return now.addSecs(kNear).date() != now.date();
    };
    Until([&] { return !isNear(); }, kNear + 1);
  }
}

// logRead_ is computed from log_, so log_ must stay declared before it. Starting at the present
// size keeps the lines of an earlier start out of NewLogLines.
DrivenClient::DrivenClient(const QString& configuration, const QString& folder, const QStringList& options,
                           const QStringList& environment)
    : layout_(options.contains(u"phone") ? u"phone"_s : u"desktop"_s),
      log_(folder + u".log"_s),
      logRead_(QFileInfo(log_).size()) {
  QProcessEnvironment variables = QProcessEnvironment::systemEnvironment();
  for (const QString& entry : environment)
    variables.insert(entry.section(u'=', 0, 0), entry.section(u'=', 1));
  process_.setProcessEnvironment(variables);
  process_.setStandardErrorFile(log_, QIODevice::Append);
  process_.start(QCoreApplication::applicationDirPath() + u"/player"_s,
                 QStringList{"--data", folder, "--service", configuration} + options);
}

DrivenClient::~DrivenClient() {
  process_.closeWriteChannel();  // it ends by itself then
  // After Quit the process is gone already: the wait returns false at once, and kill has nothing
  // to do.
  if (!process_.waitForFinished(5000)) process_.kill(), process_.waitForFinished();
}

void DrivenClient::Quit() {
  Ask({"quit"});
  WaitForEnd();
}

void DrivenClient::WaitForEnd() {
  const bool ended = Until([this] { return process_.state() == QProcess::NotRunning; }, 30);
  if (!ended || process_.exitStatus() != QProcess::NormalExit || process_.exitCode() != 0)
    throw std::runtime_error("the client didn't end well\n" + LogEnd().toStdString());
}

QString DrivenClient::Ask(const QStringList& words) {
  QStringList quoted;
  for (const QString& word : words) quoted.append(Quoted(word));
  const QString line = quoted.join(QLatin1Char(' '));
  process_.write(line.toUtf8() + '\n');
  QString answer;
  // The client gets 120 seconds beyond its own limit, so that its refusal, with the reason, comes
  // before this deadline. A client that has ended stops the wait too; the prefix is therefore
  // checked again below.
  const bool came = Until(
      [&] {
        while (process_.canReadLine()) {
          answer = QString::fromUtf8(process_.readLine()).chopped(1);
          if (answer.startsWith(u"= ") || answer.startsWith(u"? ")) return true;
        }
        return process_.state() == QProcess::NotRunning;
      },
      Longest() + 120);
  if (!came || !answer.startsWith(u"= "))
    throw std::runtime_error((line + u"\n  "_s + answer + QLatin1Char('\n') + LogEnd()).toStdString());
  return answer.mid(2);
}

QString DrivenClient::Do(const QStringList& words) {
  const bool waits = patience_ > 0 && QStringList{"press", "do", "row"}.contains(words.first());
  // With a patience of 30, "press x" goes out as "soon 30 press x".
  return Ask(waits ? QStringList{"soon", QString::number(patience_)} + words : words);
}

void DrivenClient::PressRow(const QString& list, const QString& name, const QString& text,
                            const QString& what) {
  // Escaping keeps punctuation in the text from acting as a pattern, and the single arg call
  // leaves a "%1" inside it alone.
  Do({"row", u"%1[%2=%3]"_s.arg(list, name, QRegularExpression::escape(text)), what});
}

void DrivenClient::PressFunction(const QString& view, const QString& text) {
  const QString panel = view + u"._funcBtns"_s, button = u"%1.buttons[text=%2]"_s.arg(panel, text);
  Wait(button);
  if (Get(button + u".visible"_s) != u"true") Press(panel + u".togManage"_s);
  Press(button);
}

void DrivenClient::PressDoor(const QString& name) {
  const QString door = u"UIMainPage.funcBtns[objectName=%1]"_s.arg(name);
  Wait(door);
  if (Get(door + u".visible"_s) != u"true") Press(u"UIMainPage.toggleMore"_s);
  Press(door);
}

void DrivenClient::PutStone(const QString& view, int x, int y) {
  const QString board = view + u".chessBoard"_s, panel = board + u".bottomConfirmGo"_s;
  Do({"do", board, "Tap", QString::number(x), QString::number(y)});
  if (Get(panel + u".visible"_s) == u"true") Press(panel + u".btnConfirm"_s);
}

bool DrivenClient::PutStoneUntil(const QString& view, int x, int y, const std::function<bool()>& counted) {
  // Each round taps first and then gives the tap 0.3 seconds to count, so the condition must
  // compare with a state taken before the call.
  return Until([&] { return PutStone(view, x, y), Until(counted, 0.3); }, Longest());
}

void DrivenClient::AnswerTip(const QString& pattern, const QString& button) {
  Wait(u"tip.textContent.text"_s, pattern);
  Press(u"tip."_s + button);
}

void DrivenClient::Say(const QString& chat, const QString& text) {
  Type(chat + u"inputField"_s, text);
  Press(chat + u"btnSend"_s);
}

void DrivenClient::AskForGame(const QString& hall, const QString& field) {
  Press(u"UIMainPage."_s + hall);
  PressRow(u"UIGameChoice.fields"_s, u"title"_s, field);
}

void DrivenClient::EditPlayer(const Player& player) {
  Press(u"UIGMPanel.pages.toggles[3]"_s);
  Type(u"UIGMPanel.searched.UIDInput"_s, QString::number(player.uid));
  Press(u"UIGMPanel.searched.SearchBtn"_s);
  Wait(u"UIUserInfo.textNick.text"_s, player.name);
  Do({"do", "UIUserInfo.btnHead", "PressRight"});
  Look(u"menu"_s);
  PressRow(u"UIUserInfo.vipQMenu.items"_s, u"name"_s, u"修改玩家信息"_s);
  // Returns only when the form shows the player's money, so that a caller doesn't type into one
  // that isn't filled yet.
  Wait(u"UIGMAlterPlayerInfo._Input_Gold.text"_s, QString::number(player.money));
}

void DrivenClient::Look(const QString& name) {
  if (!qEnvironmentVariableIsSet("PICTURES")) return;
  Until([] { return false; }, 0.6);  // until what moves has come to rest
  Ask({"picture", u"%1/%2-%3.png"_s.arg(qEnvironmentVariable("PICTURES"), name, layout_)});
}

void DrivenClient::SignIn(const QString& account) {
  Wait(u"UILogin.btnXJLogin.visible"_s, u"true"_s);
  Press(u"UILogin.btnXJLogin"_s);
  Press(u"UIUserService.btnAgree"_s);
  Wait(u"UIAccountChooser"_s);
  Type(u"UIAccountChooser.inputName"_s, account);
  Press(u"UIAccountChooser.btnEnter"_s);
}

QStringList DrivenClient::NewLogLines() {
  QFile file(log_);
  if (!file.open(QIODevice::ReadOnly) || !file.seek(logRead_)) return {};
  QByteArray text = file.readAll();
  // "one\ntw" gives "one" and moves the offset by 4 bytes; the unfinished line is left for the
  // next call. Without a line end the index is -1, and nothing is taken.
  text.truncate(text.lastIndexOf('\n') + 1);
  logRead_ += text.size();
  return QString::fromUtf8(text).split(u'\n', Qt::SkipEmptyParts);
}

QString DrivenClient::Describe(const QString& picture) {
  try {
    if (!picture.isEmpty()) Ask({"picture", picture});
    return u"in sight %1; open %2; tip \"%3\""_s.arg(Get(u"window.shown"_s), Ask({"views"}),
                                                     Get(u"tip.textContent.text"_s));
  } catch (const std::runtime_error&) {
    // A refused question lands here too, so that reporting one failure doesn't throw another.
    return u"gone"_s;
  }
}

QString DrivenClient::LogEnd() const {
  QFile file(log_);
  if (!file.open(QIODevice::ReadOnly)) return {};
  file.seek(std::max<qint64>(0, file.size() - 1500));
  return QString::fromUtf8(file.readAll());
}
