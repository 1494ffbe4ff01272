/*
 * Keeps the players, their items and their signs. Players are loaded into players_ once and found
 * there, so a changed Player must go through Save to outlast the process; items and signs are read
 * from and written to the store directly. Player::Fields names each column with its field, and the
 * table, Load and Save all follow it. NewSign hands out a session as text, and UidOfSession leads
 * from its bytes back to the player.
 */
#include "service/core/players.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QRandomGenerator>

#include "engine/literals.h"
#include "service/core/store.h"

namespace {

// With a 17th sign the player's oldest one stops working.
constexpr int kSigns = 16;  // of one player

QByteArray Digest(const QByteArray& session) {
  return QCryptographicHash::hash(session, QCryptographicHash::Sha256);
}

// Searches in the order of uid, so among several matches the lowest uid wins.
template <class Test>
Player* FindWhere(std::map<qint64, Player>& players, Test test) {
  for (auto& [uid, player] : players)
    if (test(player)) return &player;
  return nullptr;
}

}  // namespace

Players::Players(Store& store) : store_(store) {
  // Keeps the setup together: tables, columns and the first players belong to one transaction.
  const Store::Transaction transaction(store_);
  store_.Define("players (uid INTEGER PRIMARY KEY)");
  const Player blank;
  // The blank player serves only to list the columns.
  Player::Fields(blank, [this](const char* column, const auto&) { store_.DefineColumn("players", column); });
  store_.Define("items (uid INTEGER, item INTEGER, count INTEGER, PRIMARY KEY (uid, item))");
  store_.Define("signs (digest BLOB UNIQUE, uid INTEGER)");
  Load();
  // Has to follow Load, since only an empty table gets the first players.
  if (players_.empty()) Seed();
}

void Players::Load() {
  for (const Store::Row& row : store_.Rows("SELECT * FROM players")) {
    Player& player = players_[row.Number("uid")];
    // T is the field's own type, so the value from the store is converted to it.
    Player::Fields(player, [&row]<class T>(const char* column, T& field) { field = row[column].value<T>(); });
  }
}

void Players::Save(const Player& player) {
  QByteArrayList columns;
  QVariantList values;
  Player::Fields(player, [&](const char* column, const auto& field) {
    columns += column;
    values += field;
  });
  // One placeholder per column: three columns give (?, ?, ?). Values are in the same order, as
  // both lists are filled by the same pass.
  store_.Run("REPLACE INTO players (" + columns.join(", ") + ") VALUES (?" +
                 QByteArray(", ?").repeated(columns.size() - 1) + ")",
             values);
}

void Players::Seed() {
  const qint64 registered = QDateTime(QDate(2020, 1, 1), QTime(0, 0), Qt::UTC).toSecsSinceEpoch();
  const struct {
    const char *openId, *name, *englishName;
    int grade, gender;
    int won, lost;
  } seeds[] = {
      {"black", "黑白之间", "Between", 24, 1, 312, 287}, {"white", "流水不争", "Stream", 23, 0, 201, 195},
      {"moon", "山间明月", "Moon", 26, 0, 540, 402},     {"tengen", "天元一子", "Tengen", 22, 1, 98, 104},
      {"pine", "松下问棋", "Pine", 20, 1, 66, 71},       {"snow", "听雪", "Snow", 19, 0, 45, 41},
      {"corner", "金角银边", "Corner", 18, 1, 150, 163}, {"lantern", "灯花落", "Lantern", 27, 0, 811, 640},
  };
  for (const auto& seed : seeds) {
    Player player;
    player.openId = QString::fromUtf8(seed.openId);
    player.name = QString::fromUtf8(seed.name);
    player.englishName = QString::fromUtf8(seed.englishName);
    player.grade = seed.grade;
    player.gender = seed.gender;
    player.won = seed.won;
    player.lost = seed.lost;
    player.money = 50000;
    player.diamonds = 600;
    player.registerTime = registered;
    // players_ grows with each Add, so on an empty table the avatars are 1, 4, 7 and so on up to
    // 22.
    player.avatar = static_cast<int>(players_.size()) * 3 + 1;
    // The last 12 binary digits: 312 games won give 11610 + 304824 = 316434, which ends in
    // 010000010010.
    player.recent = QString::number(0x2d5a + 977 * player.won, 2).right(12);
    Add(player);
  }
  Add({.openId = u"moderator"_s,
       .name = u"值班网管"_s,
       .englishName = u"Moderator"_s,
       .grade = 18,
       .money = 50000,
       .diamonds = 600,
       .registerTime = registered,
       .avatar = 2});
}

Player* Players::Find(qint64 uid) {
  const auto found = players_.find(uid);
  return found == players_.end() ? nullptr : &found->second;
}

Player* Players::FindByName(const QString& name) {
  return FindWhere(players_, [&](const Player& player) { return player.name == name; });
}

Player* Players::FindByOpenId(const QString& openId) {
  return FindWhere(players_, [&](const Player& player) { return player.openId == openId; });
}

Player& Players::Add(Player player) {
  constexpr qint64 kFirst = 10001;
  // A uid of 0 asks for the next free one: 10001 at first, then one above the highest.
  if (player.uid == 0) player.uid = players_.empty() ? kFirst : players_.rbegin()->first + 1;
  // Saved before the move, which may leave the player's strings empty.
  Save(player);
  return players_[player.uid] = std::move(player);
}

std::map<int, qint64> Players::Items(qint64 uid) const {
  std::map<int, qint64> items;
  for (const Store::Row& row :
       store_.Rows("SELECT item, count FROM items WHERE uid = ? AND count > 0", {uid}))
    items[row.Int("item")] = row.Number("count");
  return items;
}

qint64 Players::ItemCount(qint64 uid, int item) const {
  return store_.Number("SELECT count FROM items WHERE uid = ? AND item = ?", {uid, item});
}

// A negative count takes items away. With 5 in hand, -7 is refused and changes nothing, while -5
// leaves a row with 0, which Items skips.
bool Players::AddItems(qint64 uid, int item, qint64 count) {
  const qint64 left = ItemCount(uid, item) + count;
  if (left < 0) return false;
  store_.Run("REPLACE INTO items VALUES (?, ?, ?)", {uid, item, left});
  return true;
}

QString Players::NewSign(qint64 uid) {
  QByteArray session(32, Qt::Uninitialized);
  QRandomGenerator::system()->generate(session.begin(), session.end());
  // The table holds just the digest, so the sign itself can't be read back from the store later.
  store_.Run("INSERT INTO signs VALUES (?, ?)", {Digest(session), uid});
  // Skips the player's 16 newest rows and deletes the rest; in SQLite, LIMIT -1 means no limit and
  // is needed to give an OFFSET.
  store_.Run(
      "DELETE FROM signs WHERE rowid IN (SELECT rowid FROM signs WHERE uid = ? ORDER BY rowid DESC LIMIT -1 "
      "OFFSET ?)",
      {uid, kSigns});
  return QString::fromLatin1(session.toBase64());
}

qint64 Players::OwnerOf(const QByteArray& session) const {
  return store_.Number("SELECT uid FROM signs WHERE digest = ?", {Digest(session)});
}

// A banned player gets 0, like an unknown session; the reason has to be asked for separately.
qint64 Players::UidOfSession(const QByteArray& session) const {
  const qint64 uid = OwnerOf(session);
  return BanOf(uid).isEmpty() ? uid : 0;
}
