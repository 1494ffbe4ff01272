#pragma once

#include <QProcess>
#include <QString>
#include <QStringList>

#include "engine/literals.h"
#include "service/handlers.h"

// A client in a process of its own, driven by the protocol of player.cpp. What the client refuses, or doesn't
// come to in time, ends the test with an exception that tells the line, the answer and the end of the
// client's log.
class DrivenClient {
 public:
  // The folder holds all that the client keeps; the same one again is another start on the same device.
  DrivenClient(const Service& service, const QString& folder, const QStringList& options = {})
      : DrivenClient(service.ClientConfiguration(), folder, options) {}
  DrivenClient(const QString& configuration, const QString& folder, const QStringList& options = {},
               const QStringList& environment = {});  // NAME=VALUE
  ~DrivenClient();

  // From now on an action waits that long for its control to be usable, and its view to be in front.
  void SetPatience(double seconds) { patience_ = seconds; }

  QString Ask(const QStringList& words);
  QString Do(const QStringList& words);  // the same, with patience
  QString Get(const QString& path) { return Ask({"get", path}); }
  bool Is(const QString& path, const QString& pattern) { return Ask({"is", path, pattern}) == u"true"; }
  void Press(const QString& path) { Do({"press", path}); }
  void Type(const QString& input, const QString& text) { Do({"do", input, "Type", text}); }
  void Close(const QString& view) { Do({"do", view, "Close"}); }
  // Until the value matches the pattern as a whole; what isn't there counts as empty.
  void Wait(const QString& path, const QString& pattern = u".+"_s, double seconds = 0) {
    Ask({"wait", QString::number(std::max(seconds, Longest())), path, pattern});
  }
  void WaitGone(const QString& path) { Wait(path, QString()); }

  // Presses the row of a list whose value `name` is `text`; or `what` is in it, as the template tells the
  // list.
  void PressRow(const QString& list, const QString& name, const QString& text, const QString& what = {});
  void PressFunction(const QString& view, const QString& text);  // a function button of a game screen
  void PressDoor(const QString& name);                           // of the main page: "BtnConcern"
  void PutStone(const QString& view, int x, int y);              // confirms it where that is asked for
  // A tap before the player's turn, or soon after the last, counts for nothing. False when none counts in
  // time.
  bool PutStoneUntil(const QString& view, int x, int y, const std::function<bool()>& counted);
  void AnswerTip(const QString& pattern, const QString& button = u"buttonCommit"_s);
  void Say(const QString& chat, const QString& text);  // the chat's path ends in a dot
  void AskForGame(const QString& hall = u"btn9_13Match"_s,
                  const QString& field = u"9路5分钟场"_s);                // on the main page
  void EditPlayer(const Player& player);                                  // as a moderator, from his panel
  QStringList Views() { return Ask({"views"}).split(QLatin1Char(' ')); }  // sorted by layer

  // Keeps a picture of the window in the folder that the environment names as PICTURES, if it does. The
  // layout is added to the name.
  void Look(const QString& name);

  // Signs in as an account of this device, through the dialogs that a new user sees.
  void SignIn(const QString& account);
  void Quit();
  void Kill() { process_.kill(), process_.waitForFinished(); }
  void WaitForEnd();  // until the process has ended, and with 0

  QStringList NewLogLines();                 // its warnings since the last call
  QString Describe(const QString& picture);  // what is open, for the report of a failure

 private:
  double Longest() const { return patience_ > 0 ? patience_ : 30; }
  QString LogEnd() const;

  QProcess process_;
  QString layout_, log_;
  qint64 logRead_ = 0;
  double patience_ = 0;
};

// Lets the service work meanwhile. False when it doesn't come true in time.
bool Until(const std::function<bool()>& condition, double seconds = 10);

// For what counts on the day: when midnight is near, here or in China, where the service's problems are at
// home, waits until it has passed.
void StayWithinTheDay();
