// Links a platform account to one of the older account system, which has nicknames and passwords. That system
// begins empty here: a free nickname becomes an account of it with the first password that it is linked with.
// While the link holds, the platform account signs in as the linked player, and its own is kept aside.
#include <QDateTime>
#include <QPasswordDigestor>
#include <QUuid>

#include "engine/literals.h"
#include "service/core/store.h"
#include "service/game/game_server.h"
#include "service/handlers.h"
#include "service/players/names.h"

namespace {

// These go to the client as op_code. kLinkDone has to stay 0, because LinkAccount treats any other
// value of CheckPassword as a refusal.
enum LinkResult {
  kLinkDone = 0,
  kLinkRefused = 1,
  kLinkInGame = 2,
  kAlreadyLinked = 102211,
  kWrongPassword = 102212,
  kTooManyTries = 102213,
};

// The hash, the 10,000 rounds and the length of 32 bytes are not stored with the account, so
// changing one of them would make every stored digest fail to match.
QByteArray PasswordDigest(const QString& password, const QByteArray& salt) {
  return QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, password.toUtf8(), salt, 10'000, 32);
}

qint64 AccountKeptAside(Service& service, qint64 uid) {  // 0 when the player is no linked one
  return service.store().Number("SELECT kept_aside FROM old_accounts WHERE uid = ?", {uid});
}

// The caller must have checked that the name is free and acceptable. The new row begins with no
// account kept aside and no failed tries.
Player& AddOldAccount(Service& service, const QString& name, const QString& password) {
  Player account;
  account.name = name;
  account.registerTime = QDateTime::currentSecsSinceEpoch();
  Player& added = service.players().Add(account);
  const QByteArray salt = QUuid::createUuid().toRfc4122();
  service.store().Run("INSERT INTO old_accounts VALUES (?, ?, ?, 0, 0, 0)",
                      {added.uid, salt, PasswordDigest(password, salt)});
  return added;
}

// A player without a row here, whose name was never an old account's, gets the same answer as a
// wrong password.
LinkResult CheckPassword(Store& store, qint64 uid, const QString& password) {
  constexpr int kTriesOfADay = 5;
  const qint64 today = QDate::currentDate().toJulianDay();
  const auto account = store.One("SELECT * FROM old_accounts WHERE uid = ?", {uid});
  if (!account) return kWrongPassword;
  // The count holds only for the day stored with it, so a new day begins at 0 without any cleaning
  // up. The fifth wrong password stores 5; after that even the right one is refused until the date
  // changes.
  const int tries = account->Number("tried_on") == today ? account->Int("tries") : 0;
  if (tries >= kTriesOfADay) return kTooManyTries;
  if (account->Bytes("digest") == PasswordDigest(password, account->Bytes("salt"))) return kLinkDone;
  store.Run("UPDATE old_accounts SET tries = ?, tried_on = ? WHERE uid = ?", {tries + 1, today, uid});
  return kWrongPassword;
}

// Moves the openId rather than copying it, so that it leads to one player only. The account that
// gives it away is left with an empty one, which ChangeLink takes as the sign of a change already
// made.
void HandOverSignIn(Players& players, Player& from, Player& to) {
  to.openId = std::exchange(from.openId, {});
  players.Save(from);
  players.Save(to);
}

LinkResult LinkAccount(Service& service, Player& player, const QString& name, const QString& password) {
  if (AccountKeptAside(service, player.uid)) return kAlreadyLinked;
  Player* old = service.players().FindByName(name);
  const bool isNameGood = old || CheckName(service.players(), name, 0) == NameFault::None;
  // An empty password is refused before an account could be created with it.
  if (!isNameGood || password.isEmpty()) return kWrongPassword;
  if (!old) old = &AddOldAccount(service, name, password);
  // For an account created just above, this compares the password with its own digest and passes.
  if (const LinkResult refusal = CheckPassword(service.store(), old->uid, password)) return refusal;
  // Asked only after the password, so a wrong one gets kWrongPassword even where the account is
  // already linked.
  if (AccountKeptAside(service, old->uid)) return kAlreadyLinked;
  service.store().Run("UPDATE old_accounts SET kept_aside = ? WHERE uid = ?", {player.uid, old->uid});
  HandOverSignIn(service.players(), player, *old);
  return kLinkDone;
}

LinkResult UnlinkAccount(Service& service, Player& player) {
  // Has to be read before the update below sets kept_aside to 0.
  Player* own = service.players().Find(AccountKeptAside(service, player.uid));
  if (!own) return kLinkRefused;
  service.store().Run("UPDATE old_accounts SET kept_aside = 0 WHERE uid = ?", {player.uid});
  HandOverSignIn(service.players(), player, *own);
  return kLinkDone;
}

// Whoever got no answer asks once more, under the player that he was before the change.
bool IsChanged(Service& service, const Player& before, const Player& now, const Json& request) {
  if (request["op_type"].ToInt() != 0)
    return service.store().Number("SELECT COUNT(*) FROM old_accounts WHERE uid = ?", {before.uid}) > 0 &&
           !AccountKeptAside(service, now.uid);
  return AccountKeptAside(service, now.uid) == before.uid && now.name == request["quv_account"].ToText() &&
         CheckPassword(service.store(), now.uid, request["quv_psw"].ToText()) == kLinkDone;
}

LinkResult ChangeLink(Service& service, const Json& request) {
  Player* player = service.players().Find(service.players().UidOfSign(request["session"].ToText()));
  const QString openId = request["openid"].ToText();
  if (!player || openId.isEmpty()) return kLinkRefused;
  // The session still names the player from before the change, whose openId has been handed over.
  // Only an empty openId is taken for such a repeat; another one is refused.
  if (player->openId != openId) {
    const Player* now = player->openId.isEmpty() ? service.players().FindByOpenId(openId) : nullptr;
    return now && IsChanged(service, *player, *now, request) ? kLinkDone : kLinkRefused;
  }
  // Stands before both changes, since each moves the sign-in to another player, away from the one
  // who sits in the game.
  if (GameServer::Of(service).IsPlaying(player->uid)) return kLinkInGame;
  if (request["op_type"].ToInt() != 0) return UnlinkAccount(service, *player);
  return LinkAccount(service, *player, request["quv_account"].ToText(), request["quv_psw"].ToText());
}

}  // namespace

void AddAccountLinks(Service& service) {
  // AddOldAccount inserts its values by position, so the order of the columns matters there.
  service.store().Define(
      "old_accounts (uid INTEGER PRIMARY KEY, salt BLOB, digest BLOB, kept_aside INTEGER, tries INTEGER, "
      "tried_on INTEGER)");
  service.Web(u"/AdptCgi/FetchQUVAccountInfo"_s, [&](const WebRequest& request) {
    const QString openId = request.ToJson()["openid"].ToText();
    // Accounts that gave away their sign-in have an empty openId, so an empty one must not be
    // looked up.
    const Player* player = openId.isEmpty() ? nullptr : service.players().FindByOpenId(openId);
    if (!player) return Json::MakeMap({{"op_code", int{kLinkRefused}}});
    const bool isLinked = AccountKeptAside(service, player->uid);
    return Json::MakeMap({{"op_code", 0}, {"quv_uid", QString::number(isLinked ? 0 : player->uid)}});
  });
  service.Web(u"/AdptCgi/BindQUVAccountInfo"_s, [&](const WebRequest& request) {
    return Json::MakeMap({{"op_code", int{ChangeLink(service, request.ToJson())}}});
  });
}
