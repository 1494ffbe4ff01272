/*
 * Fetches player profiles from the web service, turns the JSON into User records and hands them to
 * callers, to UserInfoData or to the profile page. Queries are built by Query and sent by Get,
 * except for the own profile, which RequestUpdateSelfInfo asks for through HttpRequest. Replies
 * that are to be kept pass through TakeProfile, which writes the player's own data into the
 * existing Self record and makes Another point to the result. Answers that arrive after the
 * signed-in uid has changed are dropped. The last methods build portrait addresses and report the
 * login and location.
 */
#include "players/profile/profile_service.h"

#include <optional>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/callbacks.h"
#include "http/core/http_request.h"
#include "http/core/vanta_web_request_mgr.h"
#include "platform/device.h"
#include "players/profile/player_nick_manager.h"
#include "state/user_info_data.h"
#include "ui/kit/ui_part.h"
#include "ui/shell/awaited_page.h"
#include "ui/tips/talk.h"
#include "ui/ui_manager.h"

namespace {

constexpr int kAccountClosed = -5;
constexpr int kTopGrade = 26;  // above it nobody is promoted by results

// Pairs a JSON key with the User member it fills, so ParseUserInfo can copy the plain fields in
// two loops.
template <class T>
using Fields = std::pair<const char*, T User::*>;

// "username" stands twice because it fills both userName and nickName.
constexpr Fields<QString> kTexts[] = {
    {"username", &User::userName}, {"username", &User::nickName},   {"englishname", &User::englishname},
    {"surename", &User::surename}, {"signature", &User::signature}, {"platalbum", &User::platalbumUrl},
};
constexpr Fields<int> kNumbers[] = {
    {"dan", &User::grade_old},
    {"qili", &User::li},
    {"country", &User::country},
    {"totalwin", &User::totalwin},
    {"totallost", &User::totallost},
    {"totalequal", &User::totalequal},
    {"occupation", &User::occupation},
    {"ai", &User::ai},
    {"qu6", &User::qu6},
    {"mark", &User::mark},
    {"suregrade", &User::suregrade},
    {"clienttype", &User::mobileEchoraClienttype},
    {"avatarid", &User::avatarid},
    {"avatar_md5", &User::avatar_md5},
    {"member_type", &User::member_type},
    {"friendtype", &User::friendtype},
    {"fansnum", &User::fansnum},
    {"newbie", &User::guide},
    {"cond1", &User::condition1},
    {"cond2", &User::condition2},
    {"cond3", &User::condition3},
    {"cond4", &User::condition4},
};

// How many more for a step of one grade. One that is earned waits while two are in reach (0); then the next
// result of its kind brings it.
int ForOneGrade(const QString& results, int games, int wanted, int forTwo, QChar kind) {
  // right(games) takes the newest results, as the oldest come first. With "0111", 4 games and 3
  // wanted, the step is earned: the answer is 1 if forTwo is 0, otherwise 0. A `wanted` of 0 or
  // less never counts as earned.
  const bool isEarned = wanted > 0 && UIHelper::GetCharCount(results.right(games), kind) >= wanted;
  return isEarned ? forTwo == 0 : UIHelper::GetUpDownNum(results, games, wanted, kind);
}

// `results` holds "1" for a win and "0" for a loss, the oldest first.
void TakeResults(const QString& results, User& player) {
  player.recent.clear();
  // Turns "101" into "+-+" and leaves out other characters. The streaks below are counted on this
  // form, the grade steps on the original `results`.
  for (const QChar result : results)
    if (result == '1' || result == '0') player.recent += result == '1' ? '+' : '-';
  player.recentwin = UIHelper::GetRecentWin(player.recent);
  player.recentlose = UIHelper::GetRecentLost(player.recent);
  // Cleared before the grade is looked at, so a player above kTopGrade keeps no conditions from an
  // earlier profile.
  player.nCondition = {};
  if (player.grade_old > kTopGrade) return;
  const UIHelper::GradeConditon rule = UIHelper::GetGradeConditon(player.grade_old);
  const int upTwo = UIHelper::GetUpDownTwoGrade(results, rule.basic, rule.up1, '1');
  const int downTwo = UIHelper::GetUpDownTwoGrade(results, rule.basic, rule.down1, '0');
  // The order is up two grades, up one, down one, down two. up1 and down1 belong to the steps of
  // two grades, up2 and down2 to those of one.
  player.nCondition = {upTwo, ForOneGrade(results, rule.basic, rule.up2, upTwo, '1'),
                       ForOneGrade(results, rule.basic, rule.down2, downTwo, '0'), downTwo};
}

QString Escaped(const QString& value) {
  return QString::fromLatin1(WebRequest::Escape(value));
}

quint32 SelfUid() {
  return UserInfoData::Inst().Self->uid;
}

// The servers' configuration may have emptied the setting.
QString ProfileAddress() {
  // A reference, so the default address is written back into the setting and not only returned.
  QString& address = GameUrlConfigManager::GetInstance().CGI_UserInfoUrl;
  if (address.isEmpty()) address = Endpoints::Text(Endpoint::WebServiceHost) + u"/cgi/FetchPersonalInfo"_s;
  return address;
}

}  // namespace

UserPtr ProfileService::ParseUserInfo(const Json& reply, UserPtr player) {
  // Returns before anything is written, so a refused reply leaves the given record as it was.
  if (!reply.IsMap() || CGIMaker::GetJsonInt(reply, "result") != 0) return nullptr;
  if (!player) player = std::make_shared<User>();
  player->hide_game_record = CGIMaker::GetJsonString(reply, "hide_game_record") == "1";
  player->gameuin = CGIMaker::GetJsonUint(reply, "gameuin");
  player->uid = CGIMaker::GetJsonUint(reply, "uid");
  player->gender = CGIMaker::GetJsonByte(reply, "gender");
  player->vespMoney = CGIMaker::GetJsonLong(reply, "money");
  player->member_end_date = CGIMaker::GetJsonLong(reply, "member_end_date");
  for (const auto& [key, field] : kTexts) (*player).*field = CGIMaker::GetJsonString(reply, key);
  for (const auto& [key, field] : kNumbers) (*player).*field = CGIMaker::GetJsonInt(reply, key);
  // The only key that is checked for: without it both account types keep their values, while the
  // other fields are written in any case.
  if (reply.Has("accounttype"))
    player->AccountType = player->accounttype = CGIMaker::GetJsonInt(reply, "accounttype");
  TakeResults(CGIMaker::GetJsonString(reply, "danrecentroundinfo"), *player);
  return player;
}

UserPtr ProfileService::ReadUserInfo(const QString& reply) {
  return ParseUserInfo(CGIMaker::ReadObject(reply));
}

// The record that the reply is about, as UserInfoData holds it from now on.
UserPtr ProfileService::TakeProfile(const Json& reply) {
  UserInfoData& players = UserInfoData::Inst();
  // The test for 0 keeps a reply with uid 0 from being taken for the player's own while nobody is
  // signed in.
  const bool isSelf = SelfUid() != 0 && CGIMaker::GetJsonUint(reply, "uid") == SelfUid();
  // A copy, since parsing overwrites Self in place and the old name is needed for the comparison.
  const QString ownName = players.Self->userName;
  const UserPtr player = ParseUserInfo(reply, isSelf ? players.Self : nullptr);
  if (!player) return nullptr;
  // PlayerNickManager keeps the first name it learns, so without this the old one would be shown
  // for the rest of the run.
  if (players.Self->userName != ownName)
    PlayerNickManager::Inst().nickNameDict.remove(SelfUid());  // he was renamed
  // For the player's own profile Another and Self are now the same record, and a change through
  // one shows in the other.
  players.Another = player;
  if (isSelf) emit players.OnSelfInfoUpdate();
  return player;
}

QString ProfileService::Query(const QString& searchKey, DstEnum kind, bool forPanel) {
  // Indexed by the value of DstEnum, so the order must match it. opndId has no key here and is
  // kept away from the table by byAccount.
  static constexpr const char* kKeys[] = {"&dstuid=", "&dstuin=", "&username="};
  const LoginInfo& account = Session::Inst().info;
  const QString source = "?srcuid=" + QString::number(SelfUid());
  const QString login = "&openid=" + Escaped(account.OpenId) + "&openkey=" + Escaped(account.OpenKey);
  const QString fromGame = u"&isfrombrisagame=1"_s;
  const bool byAccount = kind == DstEnum::opndId;
  const QString who = byAccount ? QString() : kKeys[static_cast<int>(kind)] + Escaped(searchKey);
  // With own uid 77, a kind of value 1 and the key "12", the panel's query is
  // "?srcuid=77&dstuin=12&isfrombrisagame=1". The panel sends openid and openkey only when it
  // searches by account; the other form always adds them at the end.
  return forPanel ? source + (byAccount ? login : who) + fromGame : source + who + fromGame + login;
}

// What is still under way when the player signs out is nobody's any more.
void ProfileService::Get(const QString& query, QObject* owner, RawCallBack callback) {
  // The uid is captured when the question is asked and compared when the answer comes.
  const auto answer = [uid = SelfUid(),
                       tied = TiedTo(owner, std::move(callback))](const WebRequestPtr& request) {
    if (uid != SelfUid()) return;
    const bool failed = !request->Error().isEmpty();
    // Callers get either kNoAnswer with an empty text or 0 with the reply's text; a refusal by the
    // service still arrives as 0 and has to be read from the JSON.
    tied(failed ? kNoAnswer : 0, failed ? QString() : request->Text());
  };
  VantaWebRequestMgr::Inst().AddTask(std::make_shared<VantaWebRequestTask>(
      ProfileAddress() + query, DownLoadType::GET, answer, nullptr, [](auto&&...) {}));
}

void ProfileService::GetUserInfo(const QString& searchKey, DstEnum kind, QObject* owner,
                                 RawCallBack callback) {
  Get(Query(searchKey, kind, false), owner, std::move(callback));
}

void ProfileService::GetUserInfo(const QString& searchKey, DstEnum kind, QObject* owner,
                                 UserCallBack callback) {
  // The code is ignored and the callback runs only for a profile that could be parsed, so this
  // caller hears nothing of a failure.
  Get(Query(searchKey, kind, false), owner, [callback = std::move(callback)](int, const QString& reply) {
    if (const UserPtr player = ReadUserInfo(reply)) callback(player);
  });
}

UserPtr ProfileService::GetUserInfoAvatar(const QString& searchKey, DstEnum kind) {
  GetUserInfo(searchKey, kind, this, [](const UserPtr& player) { UserInfoData::Inst().Another = player; });
  // Returns the record held at this moment; the profile asked for replaces Another when its answer
  // is handled.
  return UserInfoData::Inst().Another;
}

void ProfileService::ShowUserInfoPanel(const QString& searchKey, DstEnum kind, UserCallBack callback) {
  // Each request takes the next number. If a second one raises panelsAsked_ from 4 to 5, the
  // answer to number 4 no longer matches and is dropped. Whether PersonsAct is open is noted now,
  // because the answer comes after that scope has ended.
  Get(Query(searchKey, kind, true), this,
      [this, callback = std::move(callback), isAsked = PersonsAct::IsOpen(), number = ++panelsAsked_,
       page = AwaitedPage()](int code, const QString& reply) {
        // Somebody else has been asked for since, or a game has begun.
        if (number != panelsAsked_ || !page.MayOpen()) return;
        // Declared outside the `if`, so that the scope lasts until ShowUserInfo has returned.
        std::optional<PersonsAct> act;
        if (isAsked) act.emplace();  // the profile takes the keyboard
        ShowUserInfo(code, reply, callback);
      });
}

void ProfileService::ShowUserInfo(int code, const QString& text, const UserCallBack& callback) {
  if (code != 0) return InfoTip(u"网络不佳,请稍后再试 : %1"_s.arg(code));
  const Json reply = CGIMaker::ReadObject(text);
  if (reply.IsNull()) return;
  // Has to come before ShowUI, so that UserInfoData already holds this player when the page opens.
  const UserPtr player = TakeProfile(reply);
  if (!player) {
    const bool closed = CGIMaker::GetJsonInt(reply, "result") == kAccountClosed;
    return InfoTip(closed ? u"该账号已注销"_s : u"此棋手详细信息缺失"_s);
  }
  UIManager::Inst().ShowUI(UIType::UIUserInfo);
  if (callback) callback(player);
}

void ProfileService::RequestUpdateSelfInfo() {
  if (SelfUid() == 0) return;  // a page that comes to light while its player is signed out
  const QString uid = QString::number(SelfUid());
  // Remembers who asked, so that a reply arriving after another player has signed in is not
  // written into his record.
  HttpRequest::Inst().RequestJsonInfo(ProfileAddress(), this,
                                      [this, asked = SelfUid()](const Args& args) {
                                        if (asked == SelfUid()) GetPersonInfo(args);
                                      },
                                      {{"srcuid", uid}, {"dstuid", uid}});
}

void ProfileService::GetPersonInfo(const Args& args) {
  constexpr double kPause = 5;
  const Json reply = HasArg<Json>(args, 0) ? Arg<Json>(args, 0) : Json();
  // Only a reply that is no JSON object is asked for again, after 5 seconds; a refusal with a
  // result is just logged. The retry starts at RequestUpdateSelfInfo, which ends the chain once
  // the player is signed out.
  if (!reply.IsMap())  // without a profile he would stand there as a beginner without a coin
    FrameLoop::Inst().After(
        this, kPause, [this] { RequestUpdateSelfInfo(); }, u"profile"_s);
  if (!TakeProfile(reply)) {
    const int result = reply.IsMap() ? CGIMaker::GetJsonInt(reply, "result") : -1;
    return Log::Error(
        MT::PersonInfo,
        u"GetPersonInfo error. jsonobj:%1, result:%2"_s.arg(QString::fromUtf8(reply.Write())).arg(result));
  }
  // Fired after TakeProfile, so listeners find the new amount of money in Self.
  Msgs::Inst().Fire(eEventType::USER_GOLD_DIAMOND_UPDATE);
}

void ProfileService::UpdateSelfInfo() {
  const QString account = QString::number(UserInfoData::Inst().Self->gameuin);
  // Asks by gameuin where RequestUpdateSelfInfo asks by uid, and doesn't try again after a
  // failure.
  Get(Query(account, DstEnum::uin, false), this, [](int code, const QString& text) {
    const Json reply = CGIMaker::ReadObject(text);
    if (code == 0 && TakeProfile(reply)) return;
    const int result = CGIMaker::GetJsonInt(reply, "result");
    if (result == kAccountClosed) return InfoTip(u"该账号已注销"_s);
    // A failed transfer is logged with its own code; when the transfer worked, the service's
    // result is logged instead.
    Log::Error(MT::PersonInfo, u"UpdateSelfInfo error: %1"_s.arg(code ? code : result));
  });
}

QString ProfileService::GetHeadUrl(int faceId, qint64 uid, const QString& platformUrl) {
  const ShowTypeManager& addresses = ShowTypeManager::GetInstance();
  // Faces above 100 have an address made of player and face: uid 77 with face 123 fills in
  // "77/123".
  if (faceId > 100)
    return QString(addresses.PCCustomHeaderUrl).replace("{0}", u"%1/%2"_s.arg(uid).arg(faceId));
  if (faceId < 1 && !platformUrl.isEmpty()) return platformUrl;
  // The number is padded to two digits, so face 7 gives "07". Face 0 without a platform address
  // ends here too, as "00".
  return QString(addresses.PCDefaultHeaderUrl).replace("{0}", u"%1"_s.arg(faceId, 2, 10, QChar('0')));
}

void ProfileService::RepeortGradeWithDevice() {
  const User& self = *UserInfoData::Inst().Self;
  const QString ip = Device::IpAddress();
  const Json report = Json::MakeMap({{"uid", static_cast<qint64>(self.uid)},
                                     {"session", Session::Inst().sign},
                                     {"client_type", User::clientType()},
                                     {"account_type", self.accounttype},
                                     {"grade", self.grade_old},
                                     {"device_id", Device::UniqueId()},
                                     {"mac_address", Device::MacAddress()},
                                     {"ip", ip.isEmpty() ? Json() : Json(ip)}});
  HttpRequest::Inst().Request(HttpRequest::PostJson, GameUrlConfigManager::GetInstance().ReportLogin, report,
                              this, [](const QString& reply) {
                                if (reply.isEmpty()) return;
                                const int result =
                                    CGIMaker::GetJsonInt(CGIMaker::ReadObject(reply), "result");
                                Log::Info(MT::PersonInfo, u"ReportLogin result: %1"_s.arg(result));
                              });
}

void ProfileService::UpdateSelfIPRequest() {
  // The empty callback means that the answer is not looked at.
  HttpRequest::Inst().Request(HttpRequest::PostJson, GameUrlConfigManager::GetInstance().UpdateGeoInfoURL,
                              Json::MakeMap({{"uid", SelfUid()}, {"session", Session::Inst().sign}}), this,
                              {});
}
