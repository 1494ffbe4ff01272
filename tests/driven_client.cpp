#include "tests/driven_client.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QFile>

#include <stdexcept>

#include "engine/literals.h"

namespace {

QString Quoted(QString word) {
  return QLatin1Char('"') + word.replace(QLatin1Char('"'), u"\"\"\""_s) + QLatin1Char('"');
}

}  // namespace

bool Until(const std::function<bool()>& condition, double seconds) {
  for (QDeadlineTimer limit(static_cast<qint64>(seconds * 1000)); !condition();) {
    if (limit.hasExpired()) return false;
    QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
  }
  return true;
}

DrivenClient::DrivenClient(const QString& configuration, const QString& folder, const QStringList& options)
    : log_(folder + u".log"_s) {
  process_.setStandardErrorFile(log_, QIODevice::Append);
  process_.start(QCoreApplication::applicationDirPath() + u"/player"_s,
                 QStringList{"--data", folder, "--service", configuration} + options);
}

DrivenClient::~DrivenClient() {
  process_.closeWriteChannel();  // it ends by itself then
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
  const bool came = Until(
      [&] {
        while (process_.canReadLine()) {
          answer = QString::fromUtf8(process_.readLine()).chopped(1);
          if (answer.startsWith(u"= ") || answer.startsWith(u"? ")) return true;
        }
        return process_.state() == QProcess::NotRunning;
      },
      60);
  if (!came || !answer.startsWith(u"= "))
    throw std::runtime_error((line + u"\n  "_s + answer + QLatin1Char('\n') + LogEnd()).toStdString());
  return answer.mid(2);
}

int DrivenClient::IndexOf(const QString& list, const QString& name, const QString& text) {
  const int count = Get(list + u".count"_s).toInt();
  for (int i = 0; i < count; ++i)
    if (Get(u"%1[%2].%3"_s.arg(list).arg(i).arg(name)) == text) return i;
  throw std::runtime_error((list + u" has no "_s + text).toStdString());
}

void DrivenClient::PressRow(const QString& list, const QString& name, const QString& text) {
  Ask({"do", list, "Press", QString::number(IndexOf(list, name, text)), QString()});
}

void DrivenClient::PressFunction(const QString& view, const QString& text) {
  const QString panel = view + u"._funcBtns"_s, buttons = panel + u".buttons"_s;
  const QString button = u"%1[%2]"_s.arg(buttons).arg(IndexOf(buttons, u"text"_s, text));
  if (Get(button + u".visible"_s) != u"true") Press(panel + u".togManage"_s);
  Press(button);
}

// The page folds its doors away whenever it fills them anew, as it does while the servers' first answers
// come.
void DrivenClient::PressDoor(const QString& name) {
  const QString doors = u"UIMainPage.funcBtns"_s;
  const auto press = [&] {
    const QString door = u"%1[%2]"_s.arg(doors).arg(IndexOf(doors, u"objectName"_s, name));
    if (Get(door + u".visible"_s) != u"true") Press(u"UIMainPage.toggleMore"_s);
    Press(door);
  };
  const auto tryOnce = [&] {
    try {
      return press(), true;
    } catch (const std::runtime_error&) {
      return false;
    }
  };
  if (!Until(tryOnce)) press();  // to tell why
}

void DrivenClient::PutStone(const QString& view, int x, int y) {
  const QString board = view + u".chessBoard"_s, panel = board + u".bottomConfirmGo"_s;
  Ask({"do", board, "Tap", QString::number(x), QString::number(y)});
  if (Get(panel + u".visible"_s) == u"true") Press(panel + u".btnConfirm"_s);
}

void DrivenClient::Look(const QString& name) {
  if (!qEnvironmentVariableIsSet("PICTURES")) return;
  Until([] { return false; }, 0.6);  // until what moves has come to rest
  Ask({"picture", qEnvironmentVariable("PICTURES") + u'/' + name + u".png"_s});
}

void DrivenClient::SignIn(const QString& account) {
  Wait(u"UILogin.btnXJLogin.visible"_s, u"true"_s);
  Press(u"UILogin.btnXJLogin"_s);
  Press(u"UIUserService.btnAgree"_s);
  Wait(u"UIAccountChooser"_s);
  Type(u"UIAccountChooser.inputName"_s, account);
  Press(u"UIAccountChooser.btnEnter"_s);
}

QString DrivenClient::LogEnd() const {
  QFile file(log_);
  if (!file.open(QIODevice::ReadOnly)) return {};
  file.seek(std::max<qint64>(0, file.size() - 1500));
  return QString::fromUtf8(file.readAll());
}
