/*
 * Answers requests for display names from nickNameDict and asks the web service for the rest in
 * one request. TakeNames stores what comes back and calls the same callback for each player in the
 * reply.
 */
#include "players/profile/player_nick_manager.h"

#include "foundation/config/game_url_config_manager.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/callbacks.h"
#include "http/core/http_request.h"
#include "state/user_info_data.h"

static QString NameOr(const QString& name, const QString& fallback) {
  return name.isEmpty() ? fallback : name;
}

void PlayerNickManager::GetPlayerNick(qint64 uid, QObject* owner, NickCallBack callback,
                                      const QString& fallback) {
  GetPlayerNick(std::vector<qint64>{uid}, owner, std::move(callback), fallback);
}

void PlayerNickManager::GetPlayerNick(const std::vector<qint64>& uids, QObject* owner, NickCallBack callback,
                                      const QString& fallback) {
  const NickCallBack tied = TiedTo(owner, std::move(callback));
  Json missing = Json::MakeList();
  for (const qint64 uid : uids) {
    if (const auto known = nickNameDict.constFind(uid); known != nickNameDict.cend()) {
      // Runs before GetPlayerNick returns. A name stored as empty counts as known: it gives the
      // fallback and isn't asked for again.
      tied(NameOr(*known, fallback));
    } else {
      missing.Append(uid);
    }
  }
  if (missing.Size() == 0) return;
  const Json question = Json::MakeMap({{"srcuid", UserInfoData::Inst().Self->uid}, {"dstuidlist", missing}});
  HttpRequest::Inst().Request(
      HttpRequest::Post, GameUrlConfigManager::GetInstance().CGI_UserShowNicknameUrl, question, this,
      [this, tied, fallback](const QString& reply) { TakeNames(reply, tied, fallback); });
}

void PlayerNickManager::TakeNames(const QString& reply, const NickCallBack& callback,
                                  const QString& fallback) {
  const Json names = CGIMaker::ReadObject(reply);
  // A failed reply stores nothing, so the next request for these players asks the service again.
  if (names.IsNull() || CGIMaker::GetJsonInt(names, "result") != 0) return;
  const Json players = names["dstuserdata"];  // held while its items are walked
  for (const Json& player : players.Items()) {
    const qint64 uid = CGIMaker::GetJsonLong(player, "uid");
    const QString name = CGIMaker::GetJsonString(player, "displayname");
    // When two requests overlap, the name stored first stays, though the callback gets the one
    // from its own reply.
    if (!nickNameDict.contains(uid)) nickNameDict[uid] = name;
    callback(NameOr(name, fallback));
  }
}
