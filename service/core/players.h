#pragma once

#include <QByteArray>
#include <QString>

#include <functional>
#include <map>

class Store;

// An account and its public profile. A new field is added to Fields() too, and is stored from then on.
struct Player {
  qint64 uid = 0;
  QString openId;  // what the player signs in with
  QString name, englishName;
  int grade = 0;  // "dan" of the profile; the scale of the client's grade table
  int country = 0, gender = 0, memberType = 0, occupation = 0;
  qint64 money = 0, diamonds = 0;
  qint64 memberUntil = 0;  // seconds since 1970
  int won = 0, lost = 0, drawn = 0;
  qint64 registerTime = 0;  // seconds since 1970; 0: registration isn't finished
  bool hideRecords = false;
  bool isAi = false, isAmateurSix = false;  // as moderators have marked him
  int avatar = 0;
  QString recent;     // results of the last rated games: "1" won, "0" lost, the oldest first
  QString signature;  // a line about themselves

  bool IsModerator() const { return openId == u"moderator"; }

  // Calls visit(column, field) for all that is stored.
  template <class Self, class Visit>
  static void Fields(Self& player, Visit visit) {
    visit("uid", player.uid);
    visit("open_id", player.openId);
    visit("name", player.name);
    visit("english_name", player.englishName);
    visit("grade", player.grade);
    visit("country", player.country);
    visit("gender", player.gender);
    visit("member_type", player.memberType);
    visit("occupation", player.occupation);
    visit("money", player.money);
    visit("diamonds", player.diamonds);
    visit("member_until", player.memberUntil);
    visit("won", player.won);
    visit("lost", player.lost);
    visit("drawn", player.drawn);
    visit("register_time", player.registerTime);
    visit("hide_records", player.hideRecords);
    visit("avatar", player.avatar);
    visit("recent", player.recent);
    visit("signature", player.signature);
    visit("is_ai", player.isAi);
    visit("is_amateur_six", player.isAmateurSix);
  }
};

// All players, read from the store at the start and seeded so that no list is empty; their items; and the
// signs of those who signed in. Of a sign only a digest is kept.
class Players {
 public:
  explicit Players(Store& store);

  Player* Find(qint64 uid);  // none when unknown
  Player* FindByName(const QString& name);
  Player* FindByOpenId(const QString& openId);
  Player& Add(Player player);       // gives it a uid when it has none
  void Save(const Player& player);  // after every change
  std::map<qint64, Player>& All() { return players_; }

  // The backpack: how many of each item, by the shop's ids.
  std::map<int, qint64> Items(qint64 uid) const;
  qint64 ItemCount(qint64 uid, int item) const;
  // Takes them away when the count is negative: false, and nothing changed, when he has too few.
  bool AddItems(qint64 uid, int item, qint64 count);

  // The token that the client shows to every server: Base64 text in the web services, its bytes on the links.
  // The player's last few stay good.
  QString NewSign(qint64 uid);
  qint64 UidOfSign(const QString& sign) const {
    return UidOfSession(QByteArray::fromBase64(sign.toLatin1()));
  }
  qint64 UidOfSession(const QByteArray& session) const;  // 0 when it isn't known, or its player is banned

  // Who keeps the punishments says who is banned now, and why; an empty text: he isn't. No sign serves him.
  std::function<QString(qint64 uid)> banOf;
  QString BanOf(qint64 uid) const { return banOf ? banOf(uid) : QString(); }
  QString BanOfSession(const QByteArray& session) const { return BanOf(OwnerOf(session)); }

 private:
  void Load();
  void Seed();
  qint64 OwnerOf(const QByteArray& session) const;

  Store& store_;
  std::map<qint64, Player> players_;
};
