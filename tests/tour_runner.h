#pragma once

#include <QSet>
#include <QTemporaryDir>

#include <map>
#include <memory>

#include "tests/driven_client.h"

// Leads clients through the scripts of tests/tour, against a service of its own; the README there tells the
// language. What goes wrong is a failure of the running test. Only one tour can live at a time.
class Tour {
 public:
  struct Options {
    QString layout = u"desktop"_s;  // or phone
    QString role = u"player"_s;     // or moderator
    QString size, style, language;  // "960x640", "dark", "zh_TW"; empty: as a client starts on a usual screen
    QString pictures;               // a folder; empty: none are kept
    double patience = 20;           // seconds that a line may take
  };
  struct Script {
    QString name;
    QStringList lines;
    static Script Read(const QString& file);
  };

  explicit Tour(Options options);
  ~Tour();

  // From the main page back to it. After a line that failed, the service and the clients start afresh.
  void Run(const Script& script, int round = 1);
  void Except(const Script& table);  // for all scripts to come
  void ExpectAllViewsSeen();
  double Memory(const QString& kind);  // of the client that makes the tour, in MB
  void End();
  Service& service() { return *service_; }

 private:
  using Words = QStringList;
  using Verb = std::function<QString(Tour&, const Words&)>;
  static const std::map<QString, Verb>& Verbs();

  void Begin();
  void RunLine(const QString& line);
  QString Say(Words words);
  QString Expanded(QString word);
  void ComeHome();
  void CollectComplaints();

  QString AccountOf(const QString& who);
  QStringList Accounts() const;  // whose clients run
  Player& Account();
  DrivenClient& Client();
  DrivenClient& Launch(const Words& arguments = {});
  void Quit(const QString& account);

  void Wait(Words words);
  void Repeat(const Words& words);
  void See(const QString& path, const QString& name);
  void AnswerTip(const QString& pattern, const QString& button);
  void PutStone(const QString& view, int x, int y);
  void Solve(const QString& view);
  void Control(const QString& name, const Words& fields);
  void SetField(const QString& column, const QString& value);
  QString DrawnBoard(int moves);

  const Options options_;
  const QString self_;  // the account that makes the tour
  std::unique_ptr<QTemporaryDir> folder_;
  std::unique_ptr<Service> service_;
  std::map<QString, std::unique_ptr<DrivenClient>> clients_;  // by account
  QSet<QString> seen_, excused_, complaints_;
  QStringList tolerated_;  // patterns of complaints

  // Of the running script.
  QString script_, place_, actor_;
  int round_ = 1;
  bool isOthers_ = false;  // it is for the other role
  QStringList provoked_;
  std::map<QString, QString> variables_;
};
