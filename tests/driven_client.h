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
  DrivenClient(const QString& configuration, const QString& folder, const QStringList& options = {});
  ~DrivenClient();

  QString Ask(const QStringList& words);
  QString Get(const QString& path) { return Ask({"get", path}); }
  void Press(const QString& path) { Ask({"press", path}); }
  void Type(const QString& input, const QString& text) { Ask({"do", input, "Type", text}); }
  // Until the value matches the pattern as a whole; what isn't there counts as empty.
  void Wait(const QString& path, const QString& pattern = u".+"_s, double seconds = 15) {
    Ask({"wait", QString::number(seconds), path, pattern});
  }
  void WaitGone(const QString& path) { Wait(path, QString()); }

  // Presses the row of a list whose value `name` is `text`.
  void PressRow(const QString& list, const QString& name, const QString& text);
  void PressFunction(const QString& view, const QString& text);  // a function button of a game screen
  void PressDoor(const QString& name);                           // of the main page: "BtnConcern"
  void PutStone(const QString& view, int x, int y);              // confirms it where that is asked for
  QStringList Views() { return Ask({"views"}).split(QLatin1Char(' ')); }  // sorted by layer

  // Keeps a picture of the window in the folder that the environment names as PICTURES, if it does.
  void Look(const QString& name);

  // Signs in as an account of this device, through the dialogs that a new user sees.
  void SignIn(const QString& account);
  void Quit();
  void Kill() { process_.kill(), process_.waitForFinished(); }
  void WaitForEnd();  // until the process has ended, and with 0

 private:
  int IndexOf(const QString& list, const QString& name, const QString& text);
  QString LogEnd() const;

  QProcess process_;
  QString log_;
};

// Lets the service work meanwhile. False when it doesn't come true in time.
bool Until(const std::function<bool()>& condition, double seconds = 10);
