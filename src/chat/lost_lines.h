#pragma once

#include <QObject>

#include <limits>
#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "game/messages/game.pb.h"

// What the player wrote and nobody got: the lines of all chats that were sent and never answered, and those
// that he had begun when he turned to another chat. The chat that a line was written for offers it again, one
// at a time (ChatPanel), whenever it is open.
class LostLines : public QObject, public SingletonBase<LostLines> {
  Q_OBJECT

 public:
  static constexpr qint64 kNeverSent = std::numeric_limits<qint64>::max();
  struct Line {
    QString place;
    QString text;      // as it was sent
    qint64 after = 0;  // the last that had been said there, where lines have numbers; or kNeverSent
    int id = 0;
  };
  static QString PlaceOf(const proto::game::RoomKey& room);
  static QString PlaceOf(qint64 partner) { return QString::number(partner); }

  void Init();
  // A line leaves. Once its answer has come or is lost, TakeUnseen forgets it, and tells whether it hasn't
  // been seen in its chat either.
  int Send(Line line);  // gives its id
  bool TakeUnseen(int id);

  void Keep(const Line& line, const QString& notice = {});
  QString First(const QString& place) const;  // empty: none
  bool Has(const QString& place, const QString& text) const;
  std::optional<Line> Take(const QString& place, const QString& text);  // it is forgotten then
  void ForgetAll(const QString& place);
  // One of the player's lines stands in the chat: one that is under way, or one of which only the answer was
  // lost.
  void OnSaid(const QString& place, const QString& text, qint64 number = kNeverSent);

 signals:
  void Changed(const QString& place);
  void Refused(const QString& place);  // a line of somebody who is muted, which isn't kept

 private:
  std::vector<Line> underWay_, lines_;  // the oldest first
};
