#pragma once

#include <QString>

class Game;
struct LiveInfoStruct;
namespace proto::game {
class RoomKey;
}

// How a broadcast room is put into words: its tab, its rule, and what is shared of it.
class LiveTexts {
 public:
  LiveTexts(const Game& game, const LiveInfoStruct& room) : game_(game), room_(room) {}

  QString TabName() const;
  QString RuleLabels() const;  // a line each
  QString RuleValues(int roomId) const;
  static QString GetHandStr(int hand);

  QString ShareTitle() const;
  QString MakePCShareDesc() const;
  QString MakeLivePCShareType() const;
  QString MakeShareRoomName() const;
  // An empty title or description is made up from the room.
  QString H5shareMaker(const proto::game::RoomKey& key, const QString& title, const QString& desc) const;
  QString MakeLiveH5ShareType() const;
  QString MakeShareDesc() const;

  // A room's name may end with an explanation in angle brackets.
  static QString GetExplain(const QString& text);
  static QString GetPureRoomName(const QString& text) { return text.section(u'<', 0, 0); }

 private:
  QString Versus(bool withGrades, const QString& between, bool blackFirst = false) const;

  const Game& game_;
  const LiveInfoStruct& room_;
};
