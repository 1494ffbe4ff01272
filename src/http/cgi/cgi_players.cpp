/*
 * Builds requests about players (name check, registration, grade, profile, avatar) and turns
 * replies into records. Requests go out through Send, whose reply reaches the shared handler under
 * an id, with a callback of their own, or as a relayed record. The Paser methods are separate
 * steps that take a reply text and fill a record. The two grade requests share AskGradeService,
 * which also writes to the signed-in player's data and fires an event. The head address methods
 * make no request and choose a picture address from a face number.
 */
#include "foundation/config/game_define.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/msgs.h"
#include "http/cgi/cgi_parts.h"
#include "http/core/callbacks.h"
#include "platform/adapter/nexa_adapter.h"
#include "state/user_info_data.h"

using namespace cgi;

namespace {

constexpr char kCheckName[] = "/cgi-bin/CommonMobileCGI/KOBACheckUserName?name={0}&englishname={1}";
constexpr char kRegister[] =
    "/cgi-bin/CommonMobileCGI/"
    "KOBAUpdateBaseInfoByRegister?openid={0}&accesstoken={1}&accounttype={2}&clienttype={3}"
    "&name={4}&faceid={5}&uid={6}&uin={7}&gender={8}";
constexpr int kDesktopAccount = 32;

// The grade service's address stays what it is when first needed, also when the configuration changes later.
struct GradeService : SingletonBase<GradeService> {
  const QString url = GameUrlConfigManager::GetInstance().HttpWebMainUrl + "/cgi/RegisterSelectDan";
};

// Both RegisterPlayerInfo overloads get their address here. The values must stand in the order of
// the places in kRegister. Gender isn't a parameter: it is read from the signed-in player's data,
// and whatever isn't 'F' is sent as 0.
QString RegisterAddress(const QString& openid, const QString& accessToken, const QString& accounttype,
                        int clienttype, const QString& name, int faceid, quint32 uid, quint32 gameuin) {
  const bool female = UserInfoData::Inst().Self->NEXAGender == 'F';
  return Endpoints::Text(Endpoint::CasualCgiHost) +
         Fill(kRegister, {Typed(openid), Typed(accessToken), Typed(accounttype), N(clienttype), Typed(name),
                          N(faceid), N(uid), N(gameuin), female ? "1" : "0"});
}

// Asks the grade service; `judge` says by the reply whether the player may (still) change the grade. The
// event tells whether the service agreed.
void AskGradeService(const Json& params, std::function<bool(const Json&)> judge) {
  Json body = Json::MakeMap({{"uid", N(UserInfoData::Inst().Self->uid)}, {"token", Session::Inst().sign}});
  for (const auto& [key, value] : params.GetMembers()) body.Set(key, value);
  HttpRequest::Inst().Request(
      HttpRequest::PostJson, GradeService::Inst().url, body, nullptr,
      [judge = std::move(judge), asker = UserInfoData::Inst().Self->uid](const QString& text) {
        if (asker != UserInfoData::Inst().Self->uid) return;  // someone else has signed in meanwhile
        const Json reply = CGIMaker::ReadObject(text);
        // Set before the event fires, so that listeners find the new value. Flag and event can
        // differ: for ModifySelfDuan, result 0 with left_num 0 gives a false flag and an event
        // with true.
        UserInfoData::Inst().Self->CanModifyGrade = judge(reply);
        // The key must be there as well as be 0, so that an empty reply doesn't count as
        // agreement.
        const bool agreed = reply.Has("result") && CGIMaker::GetJsonInt(reply, "result") == 0;
        Msgs::Inst().Fire(eEventType::HALL_SCENE_UPDETE_CHANGE_GRADE_BTN_STATE, MakeArgs(agreed));
      });
}

// An int that only counts when the reply holds more than an empty text for it.
void ReadFilled(const Json& map, const char* key, qint32* field, qint32 fallback = 0) {
  *field = CGIMaker::GetJsonString(map, key).isEmpty() ? fallback : CGIMaker::GetJsonInt(map, key);
}

// "1101" of the desktop service is "++-+" here.
QString ResultSigns(const QString& digits) {
  QString signs;
  // Other characters are dropped, so "1,0" gives "+-".
  for (const QChar c : digits)
    if (c == '0' || c == '1') signs += c == '1' ? '+' : '-';
  return signs;
}

QString CustomHead(const QString& id, const QString& key) {
  return ShowTypeManager::GetInstance().PCCustomHeaderUrl.replace("{0}", id + '/' + key);
}
// The number takes at least two digits: face 7 is written 07, face 12 stays 12.
QString BuiltInHead(int face) {
  return ShowTypeManager::GetInstance().PCDefaultHeaderUrl.replace(
      "{0}", QString("%1").arg(face, 2, 10, QChar('0')));
}

}  // namespace

void CGIMaker::CheckRegisterName(const QString& name, const QString& nickName, quint32, QObject* owner,
                                 std::function<void(const QString&)> done) {
  const QString url =
      Endpoints::Text(Endpoint::CasualCgiHost) + Fill(kCheckName, {Typed(name), Typed(nickName)});
  Log::Info("CheckAutoRegisterNameUrl url: " + url + " name: " + name + " nickName: " + nickName);
  HttpRequest::Inst().Request(HttpRequest::Post, url, {}, owner, std::move(done));
}

void CGIMaker::RegisterPlayerInfo(const QString& openid, const QString& accessToken,
                                  const QString& accounttype, int clicenttype, const QString& name,
                                  int faceid, quint32 uid, quint32 gameuin) {
  Send(HttpRequest::Post, VantaToNEXA::CGIRegisterPlayerInfo, "RegisterPlayerInfo",
       RegisterAddress(openid, accessToken, accounttype, clicenttype, name, faceid, uid, gameuin));
}

void CGIMaker::RegisterPlayerInfo(const RegisterPlayerInfoStruct& info, QObject* owner,
                                  std::function<void(const NEXAMessage::MsgCGIRegisterPlayerInfo&)> done) {
  // The struct's uin fills the uid place of the address and its gameuin the uin place.
  const QString url = RegisterAddress(info.openid, info.accessToken, info.accounttype, info.clicenttype,
                                      info.name, info.faceid, info.uin, info.gameuin);
  HttpRequest::Inst().Request(HttpRequest::Post, url, {}, owner,
                              [done = std::move(done)](const QString& reply) {
                                NEXAMessage::MsgCGIRegisterPlayerInfo record;
                                PaserRegisterPlayerInfo(reply, record);
                                // Must come after the parsing, which writes ret whether or not the
                                // reply has a result.
                                if (!ReadObject(reply).Has("result"))
                                  record.ret = -1;  // no answer is no success
                                if (done) done(record);
                              });
}

// The chain assigns each named field even when its key is missing, so earlier contents of these
// fields don't survive.
void CGIMaker::PaserRegisterPlayerInfo(const ReplyText& reply, NEXAMessage::MsgCGIRegisterPlayerInfo& r) {
  Reply("PaserRegisterPlayerInfo", reply)("result", &r.ret)("resultstr", &r.resultstr)("uin", &r.uin);
}

void CGIMaker::PaserCheckRegisterInfo(const ReplyText& reply, NEXAMessage::MsgCGICheckRegisterInfo& r) {
  Reply("PaserCheckRegisterInfo", reply)("result", &r.ret)("resultstr", &r.resultstr)("uin", &r.uin)(
      "uid", &r.uid)("name", &r.name)("englishname", &r.enlishname)("country", &r.country)(
      "faceid", &r.faceid)("gender", &r.gender)("registertime", &r.registertime)("gameuin", &r.gameuin)(
      "sign", &r.sign)("openid", &r.openid);
}

// The reply's uin is stored in the record's uid.
void CGIMaker::PaserRegisterName(const ReplyText& reply, NEXAMessage::MsgCGIRegisterName& r) {
  Reply("PaserRegisterName", reply, " respone: ")("result", &r.ret)("resultstr", &r.resultstr)("uin", &r.uid);
}

void CGIMaker::PaserSelectDan(const ReplyText& reply, NEXAMessage::MsgCGISelectDan& r) {
  Reply("PaserSelectDan", reply)("result", &r.result)("QiLi", &r.QiLi)("Dan", &r.Dan);
}

void CGIMaker::CheckCanModifySelfDuan() {
  AskGradeService(Json::MakeMap({{"check_supported", true}}), [](const Json& reply) {
    const int result = GetJsonInt(reply, "result");
    Log::Info("CheckCanModifySelfDan result: " + N(result));
    return result == NEC_SELECT_DAN_SUPPORTED;
  });
}

void CGIMaker::ModifySelfDuan(int new_dan) {
  AskGradeService(Json::MakeMap({{"check_supported", false}, {"new_dan", new_dan}}), [](const Json& reply) {
    const int result = GetJsonInt(reply, "result");
    Log::Info("ModifySelfDan result: " + N(result) + " RegisterSelectDanUrlStr: " + GradeService::Inst().url);
    // The player may change again only if this change went through and at least one is left:
    // result 0 with left_num 1 gives true, with left_num 0 false.
    return result == 0 && GetJsonInt(reply, "left_num") >= 1;
  });
}

void CGIMaker::WWWFetchPCPlayerInfo(qint64 uid, const QString& name, int ClientType) {
  QString url;
  // Type 32 goes to the account host, by uid if there is one and else by name: uid 77 asks for
  // /user/getinfo/uid/77 whatever the name is. Other types ask by uid alone.
  if (ClientType != kDesktopAccount) {
    url = GameUrlConfigManager::GetInstance().CGI_QPRootUrl +
          "/cgi-bin/CommonMobileCGI/KOBAFetchBaseInfo?uid=" + N(uid) + "&accounttype=2&clienttype=64";
  } else if (uid != 0) {
    url = Endpoints::Text(Endpoint::AccountHost) + "/user/getinfo/uid/" + N(uid);
  } else if (!name.isEmpty()) {
    url = Endpoints::Text(Endpoint::AccountHost) + "/user/getinfo/nickname/" + UrlEncode(name);
  }
  Send(HttpRequest::Get, VantaToNEXA::CGIQeruyChessPlayerInfo, "WWWFetchPCPlayerInfo", url);
}

void CGIMaker::PaserChessPlayerInfo(const ReplyText& text, NEXAMessage::MsgCGIChessPlayerInfo& r) {
  if (text.text.isEmpty()) return Log::Info("PaserChessPlayerInfo is null");
  const Reply reply("PaserChessPlayerInfo", text, " strdata=");
  reply("uid", &r.uid)("gender", &r.gender)("avatarid", &r.avatarid)("avatar_md5", &r.avatar_md5)(
      "nickname", &r.nickname)("globalname", &r.globalname)("grade", &r.grade)("suregrade", &r.suregrade)(
      "country", &r.country)("occupation", &r.occupation)("won", &r.won)("lost", &r.lost)(
      "last_perf", &r.last_perf)("promotion_won", &r.promotion_won)("promotion_lost", &r.promotion_lost)(
      "surename", &r.surename)("platalbum", &r.platalbum)("clienttype", &r.clienttype)("ai", &r.ai);
  ReadFilled(reply.Map(), "mark", &r.mark, -1);
  ReadFilled(reply.Map(), "friendly_won", &r.friend_won);
  ReadFilled(reply.Map(), "friendly_lost", &r.friend_lost);
  ReadFilled(reply.Map(), "match_won", &r.match_won);
  ReadFilled(reply.Map(), "match_lost", &r.match_lost);
  // With client type 0 the record is complete here. Otherwise the second pass writes over
  // nickname, globalname, grade, won and lost, even where the new key is missing.
  if (r.clienttype == 0) return;

  // The desktop service has names of its own.
  QString recent;
  reply("username", &r.nickname)("englishname", &r.globalname)("dan", &r.grade)("totalwin", &r.won)(
      "totallost", &r.lost)("danrecentroundinfo", &recent);
  // Copied only after the second pass, when won and lost hold totalwin and totallost; done sooner,
  // the promotion figures would get the first pass's values.
  r.promotion_won = r.won;
  r.promotion_lost = r.lost;
  r.last_perf = ResultSigns(recent);
}

NativeRecord CGIMaker::GetChessHeaderUrlMake(quint32 selfuin, quint32 uin1, int account1, quint32 uin2,
                                             int account2) {
  const QString path = Fill(
      "/cgi-bin/CommonMobileCGI/Mobile_Brisa_FetchNickUrl?uin={0}&accounttype={1}"
      "&clienttype={2}&gameid={3}&cmd=3",
      {N(selfuin), N(Login().AccountType), N(Login().ClientType), N(GameDefine::GameId)});
  // The body is joined by hand and must not go through Fill, which would take the braces of the
  // JSON for places. Just numbers are inserted, so nothing needs escaping.
  const QString body = R"(postdata={"uinlist":[{"uin":)" + N(uin1) + R"(,"account":)" + N(account1) +
                       R"(}, {"uin":)" + N(uin2) + R"(,"account":)" + N(account2) + "}]}";
  Log::Info("GetChessHeaderUrlMake host: " + path);
  Log::Info("GetChessHeaderUrlMake post: " + body);
  return Relay(VantaToNEXA::CGIGetChessHeaderUrl, path, Encoding::Utf8, body);
}

// The list is all or nothing: an entry without a usable uin or account empties it and sets
// cgiresult to -1. A CgiResult other than 0 is kept as it came, and the list stays empty.
void CGIMaker::PaserGetChessHeaderUrl(const ReplyText& text, NEXAMessage::MsgCGIGetChessHeaderUrl& record) {
  const Reply reply("PaserGetChessHeaderUrl", text);
  record.cgiresult = -1;
  record.playerlist.clear();
  if (!reply.Strict("CgiResult", &record.cgiresult) || record.cgiresult != 0) return;
  const Json items = GetJsonList(reply.Map(), "uinlist");  // the reply itself is gone after this line
  Log::Info(" info.count" + N(items.Size()));
  for (const Json& item : items.Items()) {
    NEXAMessage::MsgChessPlayerInfo player;
    const Reply entry(item);
    if (!entry.Strict("uin", &player.uin) || !entry.Strict("account", &player.accounttype)) {
      record.cgiresult = -1;
      record.playerlist.clear();
      return;
    }
    entry("nick", &player.nickname);
    // The size is part of the address, in the way of each platform.
    if (player.accounttype == 1) player.headerurl = GetJsonString(item, "headurl") + "/96";
    // No slash is added here: a headurl of "h/" becomes "h/100", while type 1 above turns "h" into
    // "h/96". Other types leave headerurl as the new record has it.
    if (player.accounttype == 2) player.headerurl = GetJsonString(item, "headurl") + "100";
    Log::Info(Fill(" info.uin{0} info.accounttype{1} info.nickname{2} info.headerurl{3}",
                   {N(player.uin), N(player.accounttype), player.nickname, player.headerurl}));
    record.playerlist.push_back(player);
  }
}

void CGIMaker::GetPCChessHeaderUrlMake(qint64 id) {
  const QString url =
      GameUrlConfigManager::GetInstance().CGI_PCPlayerInfoUrl + "/user/getAvatar/uid/" + N(id);
  Log::Info("CGI_ChessPlayerUrl host" + url);
  Log::Info("CGI_ChessPlayerUrl post");
  // The record is handed on at once, whereas GetChessHeaderUrlMake returns its record to the
  // caller. The path holds the full address here, and the empty body makes nDataLen 0.
  OnNEXAMessage(Relay(VantaToNEXA::CGIGetPCPlayerHeaderUrl, url, Encoding::Utf8, {}, HttpRequestType::GET));
}

QString CGIMaker::PaserGetPCChessHeaderUrl(const QByteArray& reply,
                                           NEXAMessage::MsgPCChessPlayerInfo& record) {
  const QString text = QString::fromUtf8(UIHelper::FliterInvalidString(reply));
  const QStringList parts = text.split('^');
  record = {};
  record.num = -1;
  // A text such as "1^77^-3^ab" gives num 1, userid 77, avatar -3 and avatarMd5 ab; parts after
  // the fourth are ignored. With fewer than four, num stays -1 and the other fields stay reset.
  if (parts.size() < 4) {
    Log::Info("PaserGetPCChessHeaderUrl str == null");
    return text;
  }
  record.num = parts[0].toInt();
  record.userid = parts[1].toInt();
  record.avatar = parts[2].toInt();
  record.avatarMd5 = parts[3];
  return text;
}

// Face 101 of id 5 leads to the custom picture 5/101. A given url counts only for faces up to 1;
// face 7 uses the built-in 07 even if a url is passed.
QString CGIMaker::GetHeadUrl(int faceid, qint64 id, const QString& url) {
  if (faceid > 100) return CustomHead(N(id), N(faceid));
  return faceid <= 1 && !url.isEmpty() ? url : BuiltInHead(faceid);
}

// A negative avatar means a custom picture, found by id and avatarMd5; 0 and above are built-in
// numbers.
QString CGIMaker::AvatarTransfer(int avatar, const QString& id, const QString& avatarMd5) {
  return avatar < 0 ? CustomHead(id, avatarMd5) : BuiltInHead(avatar);
}

// The limit here is 10000, not the 100 of GetHeadUrl: face 500 is built-in here and custom there,
// so the two can't be swapped.
QString CGIMaker::AvatarTransfer(quint32 id, int faceid) {
  return faceid > 10000 ? CustomHead(N(id), N(faceid)) : BuiltInHead(faceid);
}
