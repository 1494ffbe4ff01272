/*
 * Packs requests for purchases, mail, game judgement, study progress and reports into native
 * records, and reads replies into plain records. Nothing is sent here: the methods that build a
 * request return it to their caller. Where a path needs them, account and client type come from
 * the session and the uin from the login data, apart from ReportAD, which takes them as arguments.
 * Replies are JSON read by key, except the judgement, which arrives as a native record and whose
 * winner is worked out here.
 */
#include "engine/text/text_codec.h"
#include "foundation/config/game_define.h"
#include "http/cgi/cgi_parts.h"
#include "state/player_login_data_mgr.h"

using namespace cgi;

namespace {

constexpr char kBuyByBean[] = "/cgi-bin/CommonMobileCGI/MobilePay_BuyItemByBean";
constexpr char kBuyByDiamond[] = "/cgi-bin/CommonMobileCGI/KOBAPay_BuyItemByDiamond";
constexpr char kStudy[] = "/cgi-bin/CommonMobileCGI/Mobile_BrisaZG_Study?";
constexpr char kGuide[] =
    "/cgi-bin/CommonMobileCGI/KOBA_ReportNewbie?uin={0}&accounttype={1}&clienttype={2}&gameid={3}";
constexpr char kBehaviour[] =
    "/cgi-bin/CommonMobileCGI/"
    "Common_UserBehaviorReport?uin={0}&accounttype={1}&clienttype={2}&gameid={3}&count={4}"
    "&snstype={5}&snssubtype={6}";
constexpr char kReport[] =
    "/cgi-bin/CommonMobileCGI/"
    "Mobile_ClientReportQelog?uin={0}&accounttype={1}&clienttype={2}&gameid={3}&openid={4}"
    "&accesstoken={5}&nick={6}&stamp={7}&qelogname={8}&sceneid={9}&reason1={10}&roundid={11}&beportnum={12}"
    "&zrnick0={13}&zruin0={14}&zropenid0={15}";

QString LoginUin() {
  return N(PlayerLoginDataMgr::Inst().GetLoginDataUin());
}
QString GameId() {
  return N(GameDefine::GameId);
}

NativeRecord Purchase(const char* path, const QString& goodsIndex) {
  NativeRecord record =
      Relay(VantaToNEXA::CGIBuyItembyDiamond, path, Encoding::Ascii,
            CGIMaker::GetBaseParam() + Fill("&goodsindex={0}&buycount={1}", {goodsIndex, "1"}));
  // Must follow Relay, which writes the body's real length: a body of 200 bytes still goes out
  // with nDataLen 1024.
  return record.Set("nDataLen", 1024);  // the whole buffer: the purchase service takes it with its zeros
}

// Starts without & or ?, so the callers put their cmd and the separator in front.
QString StudyParams() {
  return Fill("gameid={0}&accounttype={1}&clienttype={2}&uin={3}&webskey={4}",
              {GameId(), N(Login().AccountType), N(Login().ClientType), LoginUin(),
               PlayerLoginDataMgr::Inst().GetWebsKey()});
}

}  // namespace

NativeRecord CGIMaker::BuyItemByBeanMake() {
  return Purchase(kBuyByBean, Endpoints::Text(Endpoint::BeanGoodsIndex));
}

NativeRecord CGIMaker::BuyItemByDiamondMake(const QString& strParloProductID) {
  return Purchase(kBuyByDiamond, strParloProductID);
}

NativeRecord CGIMaker::QueryMsgMailReadMake(const QString& strSrc, int nMsgid) {
  QString path = strSrc;
  // The marks are replaced in a copy, one after another. Since they end in $, $pf$ doesn't match
  // inside $pfkey$. The values go in as given.
  path.replace("$GroupMsgID$", N(nMsgid));
  path.replace("$pf$", Login().Pf).replace("$pfkey$", Login().PfKey).replace("$paytoken$", Login().PayToken);
  return Relay(VantaToNEXA::CGIMailReaded, path);
}

NativeRecord CGIMaker::JudgeSituationMake(const QString& strSrc, const QString& strJudgeSituation) {
  return Relay(VantaToNEXA::CGIJudgeSituation, strSrc + strJudgeSituation);
}

NativeRecord CGIMaker::GetStudyProgressMake() {
  // The brackets make the inner sum a QString; without them two character arrays would be added,
  // which doesn't compile.
  return Relay(VantaToNEXA::CGIGetStudyProgress, kStudy + ("cmd=1&" + StudyParams()));
}

NativeRecord CGIMaker::PushStudyProgressMake(int studysection, int studynode, int studystep) {
  // The common parameters are the value for {3}: with section 2, node 3 and step 1 the query
  // begins cmd=2&studysection=2&studynode=3&studystep=1 and goes on with gameid.
  return Relay(VantaToNEXA::CGIPsuhStudyProgress,
               kStudy + Fill("cmd=2&studysection={0}&studynode={1}&studystep={2}&{3}",
                             {N(studysection), N(studynode), N(studystep), StudyParams()}));
}

NativeRecord CGIMaker::GuideLearnMake() {
  return Relay(VantaToNEXA::PushGuideLearnProgress,
               Fill(kGuide, {LoginUin(), N(Login().AccountType), N(Login().ClientType), GameId()}));
}

// The order of the arguments isn't that of the form: count comes last here but fills {4}, before
// the two types.
NativeRecord CGIMaker::ReportingDataMake(int snsType, int snsSubType, int count) {
  return Relay(VantaToNEXA::CGIReportingData,
               Fill(kBehaviour, {LoginUin(), N(Login().AccountType), N(Login().ClientType), GameId(),
                                 N(count), N(snsType), N(snsSubType)}));
}

NativeRecord CGIMaker::ReportAD(int uin, int accounttype, int clienttype, int gameid, const QString& openid,
                                const QString& accesstoken, const QString& nick, int stamp,
                                const QString& qelogname, int sceneid, int reason1, const QString& roundid,
                                int beportnum, const QString& zrnick0, const QString& zruin0,
                                const QString& zropenid0) {
  // The sixteen values must follow the order of the places. Only openid, nick and zrnick0 are
  // escaped here. UTF-8 is needed because Typed keeps characters outside ASCII, which a nick may
  // contain.
  return Relay(VantaToNEXA::REQ_CGI_ReportAD,
               Fill(kReport, {N(uin), N(accounttype), N(clienttype), N(gameid), Typed(openid), accesstoken,
                              Typed(nick), N(stamp), qelogname, N(sceneid), N(reason1), roundid, N(beportnum),
                              Typed(zrnick0), zruin0, zropenid0}),
               Encoding::Utf8);
}

void CGIMaker::ParserQueryDiamond(const ReplyText& reply, NEXAMessage::MsgCGIQueryDiamond& r) {
  Reply("ParserQueryDiamond", reply)("ret", &r.ret)("msg", &r.msg)("first_save", &r.first_save)(
      "diamond", &r.diamond)("gen_diamond", &r.gen_diamond);
}

void CGIMaker::ParserBuyItemByDiamond(const ReplyText& reply, NEXAMessage::MsgCGIBuyItemByDiamond& r) {
  // Without a text just reslut is set, to -1; the other fields keep what they held.
  if (reply.text.isEmpty()) {
    r.reslut = -1;
    return Log::Info("ParserBuyItemByDiamond str = null");
  }
  Reply("ParserBuyItemByDiamond", reply)("result", &r.reslut)("ret", &r.ret)("msg", &r.msg)("seq", &r.seq)(
      "goodsindex", &r.goodsindex)("leftdiamond", &r.leftdiamond)("leftbean", &r.leftbean)(
      "shopType", &r.shopType)("buyTime", &r.buyTime)("validTime", &r.validTime)("finalCount", &r.finalCount)(
      "presentCount", &r.presentCount);
}

void CGIMaker::ParserCGIMailReaded(const ReplyText& reply, CGIMailReaded& r) {
  Reply("ParserCGIMailReaded", reply)("result", &r.Result)("resultstr", &r.ResultStr)("uin", &r.uin)(
      "MsgID", &r.msgID);
}

// The msg field comes from resultstr here, but from msg in PaserPushStudyProgress.
void CGIMaker::PaserGetStudyProgress(const ReplyText& reply, NEXAMessage::MsgCGIGetStudyProgress& r) {
  Reply("PaserGetStudyProgress", reply)("ret", &r.ret)("resultstr", &r.msg)("studysection", &r.studysection)(
      "studynode", &r.studynode)("studystep", &r.studystep);
}

void CGIMaker::PaserPushStudyProgress(const ReplyText& reply, NEXAMessage::MsgCGIPushStudyProgress& r) {
  Reply("PaserPushStudyProgress", reply)("ret", &r.ret)("msg", &r.msg)("studysection", &r.studysection)(
      "studynode", &r.studynode)("studystep", &r.studystep);
}

void CGIMaker::PaserGuideLearnRsp(const ReplyText& reply, NEXAMessage::MsgCGIGuide& r) {
  Reply("PaserGuideLearnRsp", reply)("result", &r.result)("resultstr", &r.resultstr)("uin", &r.uin);
}

void CGIMaker::ParseRSPCallGM(const ReplyText& reply, NEXAMessage::Msg_CGI_RSO_CallGM& r) {
  Reply("ParseRSPCallGM", reply)("result", &r.result)("resultstr", &r.resultstr)("uin", &r.uin)(
      "time", &r.time)("resultid", &r.resultid)("errormsg", &r.errormsg);
}

void CGIMaker::ReportAD(const ReplyText& text, struct ::ReportAD& r) {
  const Reply reply("ReportAD", text);
  r = {};
  // Strict doesn't touch the field on failure, so -1 is written here to keep a missing result from
  // passing for an answer.
  if (!reply.Strict("result", &r.result)) r.result = -1;
  if (r.result == 0) {
    reply("resultstr", &r.resultstr)("CgiRetStr", &r.CgiRetStr);
    // A result of 0 needs a readable CgiResult too: {"result":0} alone ends as -1. With another
    // result the texts and CgiResult stay reset.
    if (!reply.Strict("CgiResult", &r.CgiResult)) r.result = -1;
  }
  Log::Info("ReportAD.result " + QString::number(r.result));
  Log::Info(QStringLiteral("ReportAD: resultstr %1 ReportAD: CgiResult %2 ReportAD: CgiRetStr %3")
                .arg(r.resultstr, QString::number(r.CgiResult), r.CgiRetStr));
}

void CGIMaker::ParerJudgeSituation(const NativeRecord& judgement, CGIJudgeSituation& r) {
  // By bytes, not characters: the grid stays in place whatever the bytes are.
  const QByteArray points = judgement.Bytes("szStatusString");
  constexpr int lines = CGIJudgeSituation::kLines;
  // The points lie row by row: with 19 lines, byte 20 would belong to row 1, column 1, counted
  // from 0. A short text is filled up with '\0', and surplus bytes are ignored.
  for (int i = 0; i < lines * lines; ++i)
    r.result[i / lines][i % lines] = i < points.size() ? points[i] : '\0';
  r.iBoardSize = static_cast<qint32>(judgement.Int("iBoardSize"));
  r.fKomi = judgement.Float("fKomi");
  r.fBlackPoints = judgement.Float("fBlackPoints");
  r.fWhitePoints = judgement.Float("fWhitePoints");
  r.iBlackCapture = static_cast<qint32>(judgement.Int("iBlackCapture"));
  r.iWhiteCapture = static_cast<qint32>(judgement.Int("iWhiteCapture"));
  r.strTransparent = DecodeText(judgement.Bytes("szTransparent"), TextEncoding::Platform);
  Log::Info("msg.fKomi=" + QString::number(r.fKomi));

  // Captures count as points and komi goes to white. Black with 60 points and 3 captures has 63;
  // white with 50, komi 6.5 and 4 captures has 60.5; so iWinner is 1 and iWinnerPoint 2.5.
  const float black = r.fBlackPoints + static_cast<float>(r.iBlackCapture);
  const float white = r.fWhitePoints + (r.fKomi + static_cast<float>(r.iWhiteCapture));
  // Black is 1, white is 2, and 0 stands for an even score, for which the margin is 0 too.
  r.iWinner = black > white ? 1 : black < white ? 2 : 0;
  r.iWinnerPoint = r.iWinner == 0 ? 0 : std::abs(black - white);
}
