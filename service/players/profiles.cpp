// The web services of players: profiles, names, heads, and the registration of new ones.
#include <QDateTime>

#include <algorithm>

#include "engine/literals.h"
#include "foundation/language/traditional_script.h"
#include "service/handlers.h"
#include "service/players/follows.h"
#include "service/players/heads.h"
#include "service/players/names.h"

namespace {

constexpr int kNoSuchPlayer = -1;
constexpr int kTakesAGrade = 130001, kTakesNone = 130000;
constexpr int kHighestChoice = 20;  // third dan

// Who reads Traditional Chinese asks for a name as his screen shows it.
Player* Named(Players& players, const QString& name) {
  if (Player* player = players.FindByName(name)) return player;
  // The slow way converts one stored name after another until one matches, so the order of All()
  // decides between two names with the same Traditional form. Find then gives a player that can be
  // changed, which the const loop variable doesn't.
  for (const auto& [uid, player] : players.All())
    if (ToTraditional(player.name) == name) return players.Find(uid);
  return nullptr;
}

Player* Asked(Players& players, const WebRequest& request) {
  // A name goes before a number, and dstuid before dstuin. Missing or unreadable digits become 0
  // in toLongLong, so the lookup is then for uid 0.
  if (const QString name = request.Field("username"); !name.isEmpty()) return Named(players, name);
  const QString uid = request.Field("dstuid");
  return players.Find((uid.isEmpty() ? request.Field("dstuin") : uid).toLongLong());
}

Json Profile(Service& service, const Player& player, qint64 asker) {
  // -1 marks a look at oneself; otherwise the bool from follows::Has becomes 1 or 0.
  const int relation = player.uid == asker ? -1 : follows::Has(service.store(), asker, player.uid);
  // avatar_md5 carries the count of uploads and not a digest, so it changes with each new picture.
  // platalbum is empty for a built-in head, and avatarid then tells which one it is.
  return Json::MakeMap({{"result", 0},
                        {"uid", player.uid},
                        {"gameuin", player.uid},
                        {"username", player.name},
                        {"englishname", player.englishName},
                        {"signature", player.signature},
                        {"dan", player.grade},
                        {"country", player.country},
                        {"gender", player.gender},
                        {"avatarid", player.avatar},
                        {"platalbum", HeadAddress(service, player)},
                        {"avatar_md5", HeadVersion(service, player.uid)},
                        {"money", player.money},
                        {"totalwin", player.won},
                        {"totallost", player.lost},
                        {"totalequal", player.drawn},
                        {"danrecentroundinfo", player.recent},
                        {"occupation", player.occupation},
                        {"ai", int(player.isAi)},
                        {"qu6", int(player.isAmateurSix)},
                        {"za6", int(player.isAmateurSix)},  // the moderators' editor reads it under this name

                        {"member_type", player.memberType},
                        {"member_end_date", player.memberUntil},
                        {"friendtype", relation},
                        {"fansnum", follows::Fans(service.store(), player.uid)},
                        {"hide_game_record", player.hideRecords ? "1" : "0"}});
}

Json Register(Players& players, const WebRequest& request) {
  Player* player = players.Find(request.Field("uid").toLongLong());
  const QString name = request.Field("name");
  // A registerTime of 0 means that the player exists but has yet to register.
  const bool isRegistered = player && player->registerTime != 0;
  const bool again = isRegistered && player->name == name;  // whoever got no answer asks once more
  // Without the matching openid nothing is changed. A registered player gets through only by
  // repeating the name he has, so this service doesn't rename him.
  if (!player || player->openId != request.Field("openid") || (isRegistered && !again))
    return Json::MakeMap({{"result", kNoSuchPlayer}, {"resultstr", "注册失败，请重新登录"}});
  const Json done = Json::MakeMap({{"result", 0}, {"resultstr", ""}, {"uin", player->uid}});
  if (again) return done;
  const Json check = NameAnswer(CheckName(players, name, 0));
  // The fields are filled in only after the name has passed, so a refusal leaves registerTime at 0
  // and he can try another name.
  if (check["result"].ToInt() != 0) return check;
  player->name = name;
  // Only the free heads can be had here: 12 becomes 9, and a missing or unreadable faceid counts
  // as 0 and becomes 1.
  player->avatar = std::clamp(request.Field("faceid").toInt(), 1, kFreeHeads);
  player->gender = request.Field("gender").toInt();
  player->registerTime = QDateTime::currentSecsSinceEpoch();
  players.Save(*player);
  return done;
}

// Only who hasn't played yet chooses a grade.
Json SelectGrade(Players& players, const Json& request) {
  const qint64 uid = request["uid"].ToLong();
  // The token must belong to the very uid that is named; otherwise player is null and both ways
  // below answer kTakesNone.
  Player* player = players.UidOfSign(request["token"].ToText()) == uid ? players.Find(uid) : nullptr;
  const bool mayChoose = player && player->won + player->lost + player->drawn == 0;
  // The client can ask first whether a choice is open. That question ends here and changes
  // nothing.
  if (request["check_supported"].ToBool())
    return Json::MakeMap({{"result", mayChoose ? kTakesAGrade : kTakesNone}});
  const int grade = request["new_dan"].ToInt(-1);
  // 0 and 20 are the outermost grades taken; 21 or -1 is refused with the same code as a player
  // who has games behind him.
  if (!mayChoose || grade < 0 || grade > kHighestChoice) return Json::MakeMap({{"result", kTakesNone}});
  player->grade = grade;
  players.Save(*player);
  return Json::MakeMap({{"result", 0}, {"left_num", 0}});
}

Json Names(Players& players, const Json& request) {
  Json names = Json::MakeList();
  const Json asked = request["dstuidlist"];
  // Unknown uids are left out, so the answer may be shorter than the question, and each entry
  // carries its uid to be matched by.
  for (const Json& uid : asked.Items())
    if (const Player* player = players.Find(uid.ToLong()))
      names.Append(Json::MakeMap({{"uid", player->uid}, {"displayname", player->name}}));
  return Json::MakeMap({{"result", 0}, {"dstuserdata", names}});
}

}  // namespace

void AddProfiles(Service& service) {
  // The handlers keep references to service and its players, so service must outlive them.
  Players& players = service.players();
  service.Web("/cgi/FetchPersonalInfo", [&](const WebRequest& request) {
    const Player* player = Asked(players, request);
    return player ? Profile(service, *player, request.Field("srcuid").toLongLong())
                  : Json::MakeMap({{"result", kNoSuchPlayer}});
  });
  service.Web("/cgi/FetchNickname",
              [&](const WebRequest& request) { return Names(players, request.ToJson()); });
  service.Web("/cgi/RegisterSelectDan",
              [&](const WebRequest& request) { return SelectGrade(players, request.ToJson()); });
  service.Web("/cgi-bin/CommonMobileCGI/KOBAUpdateBaseInfoByRegister",
              [&](const WebRequest& request) { return Register(players, request); });
  service.Web("/mobile/moneybook/uid/", [&](const WebRequest& request) {  // uid,time,signature
    // The last part of the path, such as 7,1700,ab, is cut at its first comma, which leaves 7.
    const Player* player = players.Find(request.path.section('/', -1).section(',', 0, 0).toLongLong());
    return player ? WebReply::Page("金币记录", u"当前金币：%1"_s.arg(player->money)) : WebReply::Status(404);
  });
  service.Web("/public/KOBAFriendInvite_test.html", [](const WebRequest& request) {
    return WebReply::Page(request.Field("title"), "要接受邀请，请带上本页的地址启动客户端：./run '地址'");
  });
  service.Web("/soft/readme.html", [](const WebRequest&) {
    return WebReply::Page("个人信息说明", "本地服务只在这台电脑上保存昵称、棋力和对局数。");
  });
  for (const char* report : {"/cgi/UpdateGeoInfo", "/stats/ReportLogin"})
    service.Web(QString::fromLatin1(report), [](const WebRequest&) {
      // The reports are acknowledged and their contents aren't read.
      return Json::MakeMap({{"result", 0}});
    });
}
