#pragma once

#include <QObject>

#include <limits>
#include <vector>

#include "engine/singleton.h"
#include "game/messages/game.pb.h"

// The lines of all chats that were sent and never answered. The player is told of each at once; the chat that
// it was written for offers it again, one at a time (ChatPanel), whenever it is open.
class LostLines : public QObject, public SingletonBase<LostLines> {
  Q_OBJECT

 public:
  struct Line {
    QString place;
    QString text;      // as it was sent
    qint64 after = 0;  // the last that had been said there, where lines have numbers
  };
  static QString PlaceOf(const proto::game::RoomKey& room);
  static QString PlaceOf(qint64 partner) { return QString::number(partner); }

  void Init();
  void Keep(const Line& line, const QString& notice = {});
  QString First(const QString& place) const;  // empty: none
  bool Has(const QString& place, const QString& text) const;
  void Forget(const QString& place, const QString& text);
  void ForgetAll(const QString& place);
  // One of the player's lines stands in the chat: if it counts as lost, only its answer was.
  void OnSaid(const QString& place, const QString& text, qint64 number = std::numeric_limits<qint64>::max());

 signals:
  void Changed(const QString& place);

 private:
  std::vector<Line> lines_;  // the oldest first
};
