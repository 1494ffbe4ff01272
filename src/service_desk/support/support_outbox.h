#pragma once

#include <QObject>
#include <QString>

#include <deque>
#include <functional>

#include "engine/singleton.h"

// Sends the support chat's messages one after the other. One that may have arrived, because only its answer
// was lost, is looked for in its conversation before it is sent again. A text that fails is among the
// LostLines there.
class SupportOutbox : public QObject, public SingletonBase<SupportOutbox> {
 public:
  using Done = std::function<void(bool isSent)>;

  static QString PlaceOf(qint64 session);  // for LostLines

  void Init();
  void Send(qint64 session, const QString& content, int type, Done done);
  void OnAnswered(int result);  // FgwNetEvents::OverTime when nothing came
  void OnLookedUp(int result);  // the newest messages have come, and OnSeen has been told of each of his own
  void OnSeen(qint64 session, const QString& content);

 private:
  struct Letter {
    qint64 session = 0;
    QString content;
    int type = 0;
    Done done;
    bool isDoubtful = false;  // it may have arrived
    bool isRepeated = false, isSeen = false;
  };
  void SendFirst();
  void Settle(int result);
  std::deque<Letter> letters_;  // the first is under way
};
