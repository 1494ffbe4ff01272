/*
 * Holds the answers of web services as plain values, with no methods and no link to the bytes they
 * came from. Numbers start at 0 and texts and lists start empty, so a field that a parser did not
 * fill looks the same as one answered with 0 or nothing. The structs own their strings and
 * vectors, so a listener may keep a copy. Field widths and signs differ between structs even under
 * the same name, so check both sides before copying a value across.
 */
#pragma once

#include <QByteArray>
#include <QString>

#include <array>
#include <cstdint>
#include <vector>

// What the relayed and direct web services answer, once read: filled by the reply parsers, handed to
// listeners as payloads. None of these travels to or from the adapter.
namespace NEXAMessage {

struct MsgCGIBuyItemByDiamond {
  int32_t reslut = 0, ret = 0;
  QString msg;
  int32_t seq = 0, goodsindex = 0, leftdiamond = 0;
  int64_t leftbean = 0;
  int32_t shopType = 0, buyTime = 0, validTime = 0, finalCount = 0, presentCount = 0;
};

// The data stays as bytes, undecoded, unlike the QString in SearchPlayerChessRsp.
struct MsgCGISearchChessBook {
  int32_t result = 0;
  QByteArray data;
};

struct MsgCGIChessPlayerInfo {
  // The uid is signed here and unsigned in the registration answers: 3000000000 there becomes
  // -1294967296 here, so convert before comparing.
  int32_t uid = 0, gender = 0, avatarid = 0;
  QString avatar_md5, nickname, globalname;
  int32_t grade = 0, suregrade = 0, country = 0, occupation = 0, won = 0, lost = 0;
  QString last_perf;
  int32_t promotion_won = 0, promotion_lost = 0, friend_won = 0, friend_lost = 0, match_won = 0,
          match_lost = 0;
  QString surename;
  int32_t mark = 0;
  QString platalbum;
  int32_t clienttype = 0, ai = 0;
};

struct MsgCGICheckRegisterInfo {
  int32_t ret = 0;
  QString resultstr;
  uint32_t uin = 0, uid = 0;
  QString name, enlishname;
  int32_t country = 0, faceid = 0, gender = 0, registertime = 0;
  uint32_t gameuin = 0;
  QString sign, openid;
};

struct MsgCGIRegisterPlayerInfo {
  int32_t ret = 0;
  QString resultstr;
  // The order is uid, uin, the reverse of MsgCGICheckRegisterInfo; initializing by position would
  // swap them unnoticed.
  uint32_t uid = 0, uin = 0;
};

struct MsgCGIRegisterName {
  int32_t ret = 0;
  QString resultstr;
  uint32_t uid = 0;
};

struct MsgCGIGetStudyProgress {
  int32_t ret = 0;
  QString msg;
  int32_t studysection = 0, studynode = 0, studystep = 0;
};
// Adds no field but is a type of its own, so code that selects by type can tell a push answer from
// a get answer.
struct MsgCGIPushStudyProgress : MsgCGIGetStudyProgress {};

struct MsgChessPlayerInfo {
  uint32_t uin = 0;
  int32_t accounttype = 0;
  QString nickname, headerurl;
};
struct MsgCGIGetChessHeaderUrl {
  int32_t cgiresult = 0;
  std::vector<MsgChessPlayerInfo> playerlist;
};

struct MsgCGISelectDan {
  int32_t result = 0, QiLi = 0, Dan = 0;
};

struct MsgCGIGivenDonner {
  int32_t result = 0;
  QString resultstr;
  int32_t LeftNum = 0;
};

struct MsgCGIRevDonner {
  int32_t result = 0;
  QString resultstr;
  int32_t LeftNum = 0, Donner = 0, SelfDonner = 0;
};

struct MsgInfo {
  int32_t MsgID = 0, MsgType = 0, MsgState = 0;
  // Uin and Time are texts here, so they need converting before they are compared with the numeric
  // fields of other structs.
  QString Sketch, SketchURL, Uin, NickName, NickNameURL, MsgContext, MsgContextURL, Time, Button, ButtonURL;
};
struct MsgCGIMsgBox {
  int32_t result = 0;
  QString resultstr;
  // Ret is kept beside result; the two codes can differ, so neither replaces the other.
  int32_t Ret = 0, LeftNum = 0;
  std::vector<MsgInfo> msginfolist;
};

struct MsgCGIRevAllDonner {
  int32_t result = 0;
  QString resultstr;
  int32_t LeftNum = 0, Donner = 0;
};

struct rankinfo {
  QString nick, picurl;
  int32_t gamenum = 0;
  // Wider than myvalue in MsgCGIBestRank, which ends at 2147483647.
  int64_t value = 0;
  int32_t rank = 0;
  QString extinfo;
  uint32_t uin = 0;
  int32_t accounttype = 0, clienttype = 0;
  int16_t vip = 0, gamecenter = 0;
};
struct MsgCGIBestRank {
  int32_t result = 0;
  QString resultstr;
  uint32_t uin = 0;
  int32_t rankid = 0, rankstart = 0, ranknum = 0, ranktotalnum = 0, myrank = 0;
  QString mynick, mypicurl;
  int32_t mygamenum = 0, myvalue = 0;
  QString myextinfo;
  int32_t previousrank = 0, previousgamenum = 0, previousvalue = 0;
  // Holds rankinfo entries, not MsgInfo. Loop over its own size, as nothing here ties it to
  // ranknum.
  std::vector<rankinfo> msginfolist;
};

struct Msg_CGI_RSO_CallGM {
  int32_t result = 0;
  QString resultstr;
  uint32_t uin = 0, time = 0, resultid = 0;
  QString errormsg;
};

struct MsgCGIGuide {
  int32_t result = 0;
  QString resultstr;
  int32_t uin = 0;
};

struct MsgCGIQueryDiamond {
  int32_t ret = 0;
  QString msg;
  int32_t first_save = 0, diamond = 0, gen_diamond = 0;
};

struct MsgPCChessPlayerInfo {
  int32_t num = 0, userid = 0, avatar = 0;
  QString avatarMd5;
};

// Asks for a player's profile again, after something changed it.
struct QueryPersonInfoStruct {
  // With 64 bits it takes any uint32_t uin without a change of sign.
  int64_t iDstUin = 0;
  QString queryKind;
};

// An invitation to a game, as friends share it.
struct MsgCGIInvite {
  int32_t version = 0, BoardSize = 0;
  uint64_t showid = 0;
  int32_t showtype = 0;
  QString nickname;
  int32_t grade = 0;
  QString typedesc;
  int32_t time = 0, readtime = 0, limit = 0, type = 0, color = 0, hand = 0, payMoney = 0;
  uint32_t dwSrcUin = 0;
  int32_t additionRule = 0;
  QByteArray dateid;
};

}  // namespace NEXAMessage

// A positional judgement: the status of each point, the points of both sides and who leads.
struct CGIJudgeSituation {
  // The grid has 19 x 19 = 361 points whatever iBoardSize says, so indexes stay below kLines.
  static constexpr int kLines = 19;
  int32_t iBoardSize = 0;
  std::array<std::array<char, kLines>, kLines> result{};
  float fKomi = 0, fBlackPoints = 0, fWhitePoints = 0;
  int32_t iBlackCapture = 0, iWhiteCapture = 0;
  int32_t iWinner = 0;  // 0 even, 1 Black, 2 White
  // A float despite its prefix: a lead of 3.5 keeps its half point.
  float iWinnerPoint = 0;
  QString strTransparent;
};

struct CGIMailReaded {
  int32_t Result = 0;
  QString ResultStr;
  int32_t uin = 0, msgID = 0;
};

struct SearchPlayerChessRsp {
  int32_t result = 0;
  QString data;
};

// A move taken back in a recording room.
struct UnDoSetPieceResponse {
  int32_t ErrorCode = 0, Uid = 0, RoomNo = 0, Undoer = 0, Step = 0;
  bool FromSource = false;
  int32_t NextMove = 0;
};

struct DeleteRecordChessRsp {
  int32_t result = 0;
  QString chessid;
};

// Two pairs of code and text, kept apart because one code can be 0 while the other is not.
struct ReportAD {
  int32_t result = 0;
  QString resultstr;
  int32_t CgiResult = 0;
  QString CgiRetStr;
};
