#pragma once

#include <QByteArray>
#include <QHash>
#include <QString>

#include <deque>
#include <map>

// An account and its public profile. Add fields as features need them.
struct Player {
  qint64 uid = 0;
  QString openId;  // what the player signs in with
  QString name, englishName;
  int grade = 0;  // "dan" of the profile; the scale of the client's grade table
  int country = 0, gender = 0, memberType = 0, occupation = 0;
  qint64 money = 0;
  int won = 0, lost = 0, drawn = 0;
  qint64 registerTime = 0;  // seconds since 1970; 0: registration isn't finished
  bool hideRecords = false;
  int avatar = 0;
  QString recent;     // results of the last rated games: "1" won, "0" lost, the oldest first
  QString signature;  // a line about themselves
};

// All players in memory, seeded so that no list is empty, and the signs of those who signed in. Of a sign
// only a digest is kept.
class Players {
 public:
  Players();

  Player* Find(qint64 uid);  // none when unknown
  Player* FindByName(const QString& name);
  Player* FindByOpenId(const QString& openId);
  Player& Add(Player player);  // gives it a uid when it has none
  std::map<qint64, Player>& All() { return players_; }

  // The token that the client shows to every server: Base64 text in the web services, its bytes on the links.
  // The player's last few stay good.
  QString NewSign(qint64 uid);
  qint64 UidOfSign(const QString& sign) const {
    return UidOfSession(QByteArray::fromBase64(sign.toLatin1()));
  }
  qint64 UidOfSession(const QByteArray& session) const;  // 0 when it isn't known

 private:
  std::map<qint64, Player> players_;
  QHash<QByteArray, qint64> sessions_;
  std::map<qint64, std::deque<QByteArray>> signsOf_;  // the oldest first
};
