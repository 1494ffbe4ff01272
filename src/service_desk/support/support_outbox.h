#pragma once

#include <QObject>
#include <QString>

#include <deque>
#include <functional>

#include "engine/singleton.h"

// Sends the support chat's messages one after the other, because an answer doesn't say which it is about. A
// text that fails is among the LostLines of its conversation.
class SupportOutbox : public QObject, public SingletonBase<SupportOutbox> {
 public:
  using Done = std::function<void(bool isSent)>;

  static QString PlaceOf(qint64 session);  // for LostLines

  void Init();
  void Send(qint64 session, const QString& content, int type, Done done);
  void OnAnswered(int result);  // FgwNetEvents::OverTime when nothing came

 private:
  struct Letter {
    qint64 session = 0;
    QString content;
    int type = 0;
    Done done;
  };
  void SendFirst();
  std::deque<Letter> letters_;  // the first is under way
};
