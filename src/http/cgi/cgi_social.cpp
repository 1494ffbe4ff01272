/*
 * Builds the requests and reads the replies for gifts, the message box, the best-rank list and
 * support reports. The methods that make a NativeRecord fill it from the current user and login
 * and hand it back to the caller; GetRevDonnerMake returns nothing and sends its JSON itself. A
 * support report takes two records, one that asks for the sign and one that carries the body, and
 * both start from SupportRecord. The Paser methods copy members of a reply into the message struct
 * they are given, and the two that read a list fill it only when result is 0.
 */
#include "foundation/config/game_define.h"
#include "foundation/config/game_url_config_manager.h"
#include "http/cgi/cgi_parts.h"
#include "state/user_info_data.h"

using namespace cgi;

namespace {

constexpr char kGive[] =
    "/cgi-bin/CommonMobileCGI/Common_GivenDonner?Uin={0}&RevUin={1}&NickName={2}&Sketch={3}";
// The eight placeholders are matched by position with the list in GetBestRankMake, so a parameter
// added here needs its value at the same index there.
constexpr char kBestRank[] =
    "/cgi-bin/CommonMobileCGI/Mobile_BrisaZG_Fetch_BestRank?uin={0}&accounttype={1}&clienttype={2}&gameid={3}"
    "&start={4}&num={5}&rankid={6}&needextinfo={7}";
// Used twice in apiroSupport: as the upper bound for the bytes copied and as the announced
// nDataLen, which therefore stays 2048 for a shorter body too.
constexpr int kSupportBody = 2048;

// Like the grade service's, this address stays what it is when first needed.
struct GiftService : SingletonBase<GiftService> {
  const QString url = GameUrlConfigManager::GetInstance().HttpWebMainUrl + "/cgi/MailRecvGold";
};

// The common head of both support records. The same id goes into cmdId and subcmdId, so the two
// records differ in their head by that id alone when they belong to one report.
NativeRecord SupportRecord(VantaToNEXA id, qint64 createTime) {
  NativeRecord record(NEXAMessage::ApiroSuport);
  record.Set("cmdId", qint32(id)).Set("subcmdId", qint32(id)).Set("createTime", createTime);
  return record.Set("httpRequestType", qint32(HttpRequestType::POST));
}

// Bits count from 0 at the lowest, so HasBit(128, 7) is true. `bit` must lie between 0 and 31,
// since a wider shift of a 32-bit word is undefined.
bool HasBit(qint32 word, int bit) {
  return (word >> bit) & 1;
}

}  // namespace

// The nickname is free text and is escaped before it enters the query; a "&" in it would otherwise
// start a new parameter. The other three values are numbers and need no escaping.
NativeRecord CGIMaker::GetGivenDonnerMake(quint32 RevUin) {
  const User& self = *UserInfoData::Inst().Self;
  return Relay(VantaToNEXA::CGIGivenDonner,
               Fill(kGive, {N(self.uid), N(RevUin), UrlEncode(self.nickName), N(self.avatar)}),
               Encoding::Ascii, ActivityCgiMake());
}

NativeRecord CGIMaker::GetMsgBoxMake() {
  return Relay(VantaToNEXA::CGIMsgBox, "/cgi-bin/CommonMobileCGI/Common_GetMsgBox", Encoding::Ascii,
               ActivityCgiMake());
}

NativeRecord CGIMaker::GetRevAllDonnerMake() {
  return Relay(VantaToNEXA::CGIRevAllDonner, "/cgi-bin/CommonMobileCGI/Common_RevAllDonner", Encoding::Ascii,
               ActivityCgiMake());
}

// `step` is the number of rows asked for, not an increment: start 1 and step 20 give
// "&start=1&num=20". The last argument is ignored, and needextinfo is fixed at 1.
NativeRecord CGIMaker::GetBestRankMake(int start, int step, int rankid, const QString&) {
  return Relay(
      VantaToNEXA::CGIBestRank,
      Fill(kBestRank, {N(UserInfoData::Inst().Self->uid), N(Login().AccountType), N(Login().ClientType),
                       N(GameDefine::GameId), N(start), N(step), N(rankid), "1"}));
}

// The uid and the session's sign are read at the moment of the call, so the user data must be in
// place before it.
void CGIMaker::GetRevDonnerMake(int MsgID) {
  Send(HttpRequest::PostJson, VantaToNEXA::CGIRevDonner, "GetRevDonnerMake", GiftService::Inst().url,
       Json::MakeMap({{"uid", UserInfoData::Inst().Self->uid},
                      {"token", Session::Inst().sign},
                      {"msg_id", MsgID},
                      {"jx_cgi_body", ActivityJsonMake()}}),
       MT::Undefined, " respone : ");
}

// orderId and createTime both carry report.createTime, the value that SupportRecord also puts into
// the record's head, so the three agree for one report.
NativeRecord CGIMaker::apiroSupport(const ApiroSupport& report) {
  Json body = Json::MakeMap({{"buid", Endpoints::Text(Endpoint::SupportBusinessId)},
                             {"t", report.t},
                             {"r", "9876543"},
                             {"entityId", 15},
                             {"commentId", report.commentId},
                             {"parentCommentId", ""},
                             {"orderId", report.createTime},
                             {"gid", Endpoints::Text(Endpoint::SupportGameId)},
                             {"type", 1001},
                             {"author", report.author},
                             {"createTime", report.createTime},
                             {"title", report.title},
                             {"content", report.content},
                             {"GameVersion", report.GameVersion},
                             {"DeviceName", report.DeviceName},
                             {"APNTypeStr", report.APNTypeStr},
                             {"Platform", report.Platform},
                             {"uin", report.uin},
                             {"LandType", report.LandType},
                             {"SystemVersion", report.SystemVersion}});
  // The adapter adds the sign as the last member and closes the object.
  QByteArray text = body.Write();
  // Write ends the object with "}", which is cut off here, so {"a":1} becomes {"a":1, with the
  // comma below. The comma needs a member in front of it, which the fixed list above provides.
  text.chop(1);
  text += ',';
  return SupportRecord(VantaToNEXA::REQ_CGI_ApiroSupport, report.createTime)
      .Set("nDataLen", kSupportBody)
      .SetBytes("pData", text.left(kSupportBody));
}

// One slot for the whole program: it holds the report of the latest GetApiroSupportSign call, and
// the next call overwrites it.
ApiroSupport CGIMaker::ApiroSupportDataCache;

// The record made here carries just the ids and createTime. The title, content and other fields
// stay behind in the cache, which is why the report is copied before the record is returned.
NativeRecord CGIMaker::GetApiroSupportSign(const ApiroSupport& report) {
  ApiroSupportDataCache = report;
  return SupportRecord(VantaToNEXA::NEXA_REQ_ApiroSupportSHA1, report.createTime);
}

// Each pair of parentheses reads the member named by the key into the field behind the pointer,
// and its result can be called again for the next one. The keys are the service's own spelling and
// must not be tidied up.
void CGIMaker::PaserGivenDonner(const ReplyText& reply, NEXAMessage::MsgCGIGivenDonner& r) {
  Reply("PaserGivenDonner", reply)("result", &r.result)("resultstr", &r.resultstr)("LeftNum", &r.LeftNum);
}

void CGIMaker::PaserRevDonner(const ReplyText& reply, NEXAMessage::MsgCGIRevDonner& r) {
  Reply("PaserRevDonner", reply)("result", &r.result)("resultstr", &r.resultstr)("LeftNum", &r.LeftNum)(
      "Donner", &r.Donner)("SelfDonner", &r.SelfDonner);
}

void CGIMaker::PaserRevAllDonner(const ReplyText& reply, NEXAMessage::MsgCGIRevAllDonner& r) {
  Reply("PaserRevAllDonner", reply)("result", &r.result)("resultstr", &r.resultstr)("LeftNum", &r.LeftNum)(
      "Donner", &r.Donner);
}

void CGIMaker::PaserMsgBox(const ReplyText& text, NEXAMessage::MsgCGIMsgBox& r) {
  const Reply reply("PaserMsgBox", text);
  reply("result", &r.result)("resultstr", &r.resultstr)("Ret", &r.Ret)("LeftNum", &r.LeftNum);
  // Emptied before the result is looked at, so that a refusal doesn't leave the messages of an
  // earlier reply in r.
  r.msginfolist.clear();
  if (r.result != 0) return;
  const Json items = GetJsonList(reply.Map(), "MsgInfo");  // the reply itself is gone after this line
  for (const Json& item : items.Items()) {
    NEXAMessage::MsgInfo m;
    Reply{item}("MsgID", &m.MsgID)("MsgType", &m.MsgType)("MsgState", &m.MsgState)("Sketch", &m.Sketch)(
        "SketchURL", &m.SketchURL)("Uin", &m.Uin)("NickName", &m.NickName)("NickNameURL", &m.NickNameURL)(
        "MsgContext", &m.MsgContext)("MsgContextURL", &m.MsgContextURL)("Time", &m.Time)("Button", &m.Button)(
        "ButtonURL", &m.ButtonURL);
    // The name arrives URL-encoded. When UrlDecode gives no value the raw text is kept, so a name
    // that can't be decoded is still there.
    m.NickName = UrlDecode(m.NickName).value_or(m.NickName);
    r.msginfolist.push_back(m);
  }
}

void CGIMaker::PaserBestRank(const ReplyText& text, NEXAMessage::MsgCGIBestRank& r) {
  const Reply reply("PaserBestRank", text);
  // A reply that is no map leaves r wholly untouched, its list included. A non-zero result, by
  // contrast, still fills the plain fields and empties the list.
  if (!reply.Map().IsMap()) return;
  int64_t myvalue = 0;
  reply("result", &r.result)("resultstr", &r.resultstr)("uin", &r.uin)("rankid", &r.rankid)(
      "rankstart", &r.rankstart)("ranknum", &r.ranknum)("ranktotalnum", &r.ranktotalnum)("myrank", &r.myrank)(
      "mynick", &r.mynick)("mypicurl", &r.mypicurl)("mygamenum", &r.mygamenum)("myvalue", &myvalue)(
      "myextinfo", &r.myextinfo)("previousrank", &r.previousrank)("previousgamenum", &r.previousgamenum)(
      "previousvalue", &r.previousvalue);
  // Read with 64 bits and then narrowed: the low 32 bits are kept, so 4294967301 would become 5.
  r.myvalue = static_cast<qint32>(myvalue);
  r.msginfolist.clear();
  if (r.result != 0) return;
  const Json items = GetJsonList(reply.Map(), "rankinfo");  // the reply itself is gone after this line
  for (const Json& item : items.Items()) {
    NEXAMessage::rankinfo rank;
    qint32 privilege = 0;
    Reply{item}("nick", &rank.nick)("picurl", &rank.picurl)("value", &rank.value)("rank", &rank.rank)(
        "uin", &rank.uin)("accounttype", &rank.accounttype)("clienttype", &rank.clienttype)("privilege",
                                                                                            &privilege);
    const bool platform = rank.accounttype == 1 || rank.accounttype == 2;
    // Account type 1 turns "p/abc" into "p/abc/96". Type 2 gets no slash of its own, so its
    // address has to end with one: "p/abc/" becomes "p/abc/100". Other types keep the address as
    // it came.
    if (platform) rank.picurl += rank.accounttype == 1 ? "/96" : "100";
    // Bit 9 outranks bit 7: a privilege of 640 (512 + 128) gives 2, 128 gives 1, and a word with
    // neither bit gives 0.
    rank.vip = HasBit(privilege, 9) ? 2 : HasBit(privilege, 7) ? 1 : 0;
    // With bit 21 set the field repeats the account type, so it is 1 or 2; for other account types
    // the bit is ignored and the field is 0.
    rank.gamecenter = platform && HasBit(privilege, 21) ? static_cast<qint16>(rank.accounttype) : 0;
    r.msginfolist.push_back(rank);
  }
}
