#pragma once

#include <QString>

#include <map>
#include <vector>

#include "engine/text/json.h"
#include "service/game/go_position.h"

struct Player;

// A finished game, as the library lists it and as the client reads it.
struct GameRecord {
  enum Type { Rated = 1, Friendly = 2, Broadcast = 4, Tournament = 6, KeptByHand = 8 };
  enum Ending { ByResignation = -1, ByTime = -2, ByDisconnection = -3 };  // in place of a margin

  struct Side {
    qint64 uid = 0;  // 0: nobody's account
    QString name, englishName;
    int grade = 0, country = 0, gender = 0, occupation = 0;

    static Side Of(const Player& player);
  };

  // What the commentary says of a move, and what could have been played in its place.
  struct Remark {
    QString text;
    std::vector<GoMove> instead;
    QString insteadText;
  };

  qint64 id = 0;
  int type = Friendly;
  QString title;
  Side black, white;
  qint64 recorder = 0;       // who kept it by hand
  bool withProgram = false;  // one of the house's players took part
  qint64 endTime = 0;        // seconds since 1970; 0: unknown
  bool onlyDayKnown = false;

  int size = BS_19, handicap = 0;  // a handicap of 1 is a game without komi
  bool chineseRule = false;
  int komi = 0;                   // hundredths of a point, under the Chinese rule of a stone
  std::vector<GoMove> setup;      // with the handicap stones
  std::vector<GoMove> moves;      // with the passes
  std::map<int, Remark> remarks;  // by move number; they aren't stored
  bool commented = false;

  int winner = 0;  // 1 black, 2 white
  int points = 0;  // hundredths, or an Ending
  int reason = 0;  // of KOBAChess::ENGameEndReason

  // Passes have no number in the client, so moves are counted without them here too.
  int Stones() const;
  GoPosition PositionAfter(int stones) const;
  GoPosition Position() const { return PositionAfter(Stones()); }

  bool IsOf(qint64 uid) const {
    return uid != 0 && (uid == black.uid || uid == white.uid || uid == recorder);
  }
  bool Mentions(const QString& words) const;  // each word in its title or a name

  Json Header() const;  // as lists have it
  QString Sgf() const;
  Json ToJson() const;  // all that is stored
  static GameRecord FromJson(const Json& json);
};

// The first value of each property of an SGF text, its setup stones and its main line.
struct SgfGame {
  std::map<QString, QString> properties;
  std::vector<GoMove> setup, moves;

  static SgfGame Read(const QString& text);
  QString operator[](const char* property) const;
};
