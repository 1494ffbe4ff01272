#pragma once

#include <QHash>
#include <QObject>

#include <functional>
#include <vector>

#include "engine/singleton.h"

// The names that players are shown by. Known ones answer at once, others when the service has told them; it
// is asked once for each player and run.
class PlayerNickManager : public QObject, public SingletonBase<PlayerNickManager> {
  Q_OBJECT
 public:
  using NickCallBack = std::function<void(const QString& name)>;

  // `fallback` stands in for a name that the service doesn't know. Nothing is called when it can't be
  // reached, so show the fallback first.
  void GetPlayerNick(qint64 uid, QObject* owner, NickCallBack callback, const QString& fallback);
  // One call for each player who is answered, without saying which.
  void GetPlayerNick(const std::vector<qint64>& uids, QObject* owner, NickCallBack callback,
                     const QString& fallback);

  QHash<qint64, QString> nickNameDict;

 private:
  void TakeNames(const QString& reply, const NickCallBack& callback, const QString& fallback);
};
