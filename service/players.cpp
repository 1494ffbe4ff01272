/*
 * Holds the accounts in a map ordered by uid and finds the player behind a sign. The constructor
 * fills the map through Add, which also numbers later accounts. NewSign draws random bytes, hands
 * them out as text and files their digest under the uid; UidOfSession digests what a client shows
 * and looks that up. sessions_ and signsOf_ hold the same digests, one to find a uid and the other
 * to know a player's oldest, so they have to change together.
 */
#include "service/players.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QRandomGenerator>

namespace {

constexpr size_t kSigns = 16;  // of one player

QByteArray Digest(const QByteArray& session) {
  return QCryptographicHash::hash(session, QCryptographicHash::Sha256);
}

// Goes through the players by uid and stops at the first match. The pointer stays good when others
// are added, since a std::map doesn't move its entries.
template <class Test>
Player* FindWhere(std::map<qint64, Player>& players, Test test) {
  for (auto& [uid, player] : players)
    if (test(player)) return &player;
  return nullptr;
}

}  // namespace

Players::Players() {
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
    player.registerTime = registered;
    // Taken before Add, so the size counts the players so far: 1, 4, 7 and so on up to 22.
    player.avatar = static_cast<int>(players_.size()) * 3 + 1;
    // Makes up a fixed row of results from the last 12 binary digits. With 312 won, 11610 + 304824
    // = 316434 ends in 010000010010.
    player.recent = QString::number(0x2d5a + 977 * player.won, 2).right(12);
    Add(player);
  }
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
  // The next uid follows the highest one, so the eight seeds get 10001 to 10008. A uid that is
  // given and already there has its player replaced.
  if (player.uid == 0) player.uid = players_.empty() ? kFirst : players_.rbegin()->first + 1;
  return players_[player.uid] = std::move(player);
}

QString Players::NewSign(qint64 uid) {
  QByteArray session(32, Qt::Uninitialized);
  QRandomGenerator::system()->generate(session.begin(), session.end());
  sessions_[Digest(session)] = uid;
  std::deque<QByteArray>& signs = signsOf_[uid];
  signs.push_back(Digest(session));
  // The 17th sign pushes out the first. Its digest leaves sessions_ before the deque drops it, as
  // front() is needed for that.
  if (signs.size() > kSigns) {
    sessions_.remove(signs.front());
    signs.pop_front();
  }
  return QString::fromLatin1(session.toBase64());
}

qint64 Players::UidOfSession(const QByteArray& session) const {
  // An unknown digest gives 0, which Add gives to nobody.
  return sessions_.value(Digest(session));
}
