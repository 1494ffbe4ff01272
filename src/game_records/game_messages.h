/*
 * Describes game messages as constant tables instead of structs: a record lists its fields with
 * type, name and bound, and a union maps a type number to the record that forms the body. Requests
 * and notifies each have an envelope of type number, iEno and body, with a union of their own
 * behind it. Small records such as CheckSyn, GORULE and PLAYERGAMETIME are built into many bodies,
 * so a change to one reaches every message that holds it. Tables refer to one another by name or
 * address, which is why parts come first, then bodies, then the union, then the envelope. The
 * enums at the end name values for the fields and are not tied to the tables.
 */
#pragma once

#include "game_records/record.h"

// The messages that client and game server exchange inside the adapter's game messages: envelopes, their
// bodies and what those are made of. A new one is one more table here.
namespace BrisaGameSo {

// clang-format off
#define GAME_RECORD(name, ...) \
  inline constexpr RecordType name{#name, RecordType::Construct::Nothing, {__VA_ARGS__}}
// Differs from GAME_RECORD only in the Construct value. The records below that give a field a
// starting value, such as I32("iResultID", 1), are all declared with this one or they would be
// marked Construct::Nothing. In both macros #name makes the text name from the identifier, so the
// two cannot drift apart.
#define GAME_RECORD_WITH_DEFAULTS(name, ...) \
  inline constexpr RecordType name{#name, RecordType::Construct::SetsDefaults, {__VA_ARGS__}}

// Bounds of arrays and byte strings.
enum : int32_t {
  // Upper limits, not actual sizes: a variable array or string in the tables stands directly after
  // the field with its current count or length. Most of those fields are I16, so a bound above
  // 32767 could not be expressed by them; the largest here is 20480. Names that look alike differ
  // in value: MAX_URL_LEN is 4096, MAX_URL_LENGTH 1024 and SVR_MAX_URL_LEN 128.
  MAX_BOARDSIZE_NUM = 3, MAX_BASIC_SECOND_RULES_NUM = 16, MAX_BYOYOMI_SECOND_RULES_NUM = 8,
  MAX_ALLOW_OVER_TIMES_RUELS_NUM = 8, MAX_NICK_LEN = 32, MAX_ALBUM_LEN = 256, MAX_PLAYER_EXTINFO_LEN = 256,
  MAX_KOBASO_WEBSKEY_LEN = 256, MAX_JUDGE_RESULT_LEN = 512, MAX_URL_LEN = 4096, MAX_DOMAINNAME_LEN = 64,
  MAX_CGI_PATH_LEN = 256, MAX_CGI_QUERY_PARA_LEN = 1024, MAX_CGI_POST_PARA_LEN = 10240,
  MAX_COOKIE_LEN = 10240,
  MAX_RESPONSE_CONTENT_LEN = 20480, ZG_MAX_TLV_NUM = 8, MAX_BOARD_BUFF_SIZE = 1024, ZG_PLAYER_NUM = 2,
  MAX_INFLUENCESEQ_BUFF_SIZE = 4096, MAX_MORE_PLAYER_INFO_BUFF_SIZE = 512, MAX_MORE_RULE_INFO_BUFF_SIZE = 128,
  MAX_URL_LENGTH = 1024, MAX_ACCESS_URL_COUNT = 16, SVR_MAX_URL_LEN = 128,
};

// Keys for nType in a TSOTLVUNIT. USOTLVValue below has cases for 1 and for 8 to 11.
enum TLV_TYPE : int32_t {
  EM_TLV_DEFAULT_KEY = 1, EM_TLV_PLAYING_KEY = 2, EM_TLV_CAPTURE_KEY = 3, EM_TLV_KO_KEY = 4,
  EM_TLV_ALLCHESS_KEY = 5, EM_TLV_RULE_KEY = 6, EM_TLV_CHESSSTATUS_KEY = 7, EM_TLV_GAME_START_TIME = 8,
  EM_TLV_GAME_ROUNDID = 9, EM_TLV_ADMIN_JUDGE = 10, EM_TLV_GAME_INFO = 11,
};

// Values of the type-length-value units that close most records, and the unit itself.
GAME_RECORD(TDefaultInfo, I16("nDefault"));
// The Dump::Hex mark belongs to this field alone; the szRoundID fields of the other records are
// declared without it.
GAME_RECORD(TRoundID, Shown(Dump::Hex, FixedBytes("szRoundID", 64)));
GAME_RECORD(TGameInfo, I8("chChessStatus"), U64("ullChessID"), FixedBytes("szRoundID", 64));
// A case with a record address has that record as its value; iGameStartTime and iAdminJudge name
// no record and are plain values.
inline constexpr UnionType USOTLVValue{"USOTLVValue", {
    {EM_TLV_DEFAULT_KEY, "stDefaultInfo", &TDefaultInfo},
    {EM_TLV_GAME_START_TIME, "iGameStartTime"},
    {EM_TLV_GAME_ROUNDID, "stRoundID", &TRoundID},
    {EM_TLV_ADMIN_JUDGE, "iAdminJudge"},
    {EM_TLV_GAME_INFO, "stGameInfo", &TGameInfo},
}};
// Written out because neither macro can pass the last argument, true, which follows the field
// list.
inline constexpr RecordType TSOTLVUNIT{"TSOTLVUNIT", RecordType::Construct::SetsDefaults,
                                       {I16("nType"), I16("nLen"), Body("stValue", USOTLVValue)}, true};
// Two fields in one macro: the number of units and room for up to 8 of them. It is the last entry
// wherever it is used, so optional data comes after the fixed fields of a record.
#define TLV_TAIL I16("nTLVNum"), Parts("astTLVInfo", TSOTLVUNIT, ZG_MAX_TLV_NUM)

// Parts of the bodies.
GAME_RECORD(CheckSyn, I16("nSynStatus"), I32("iSynSeqID"), I32("iCheckSum"));
// Three texts, each with its own length in front: at most 32 for the nick, 256 for the album and
// 256 for the extra information.
GAME_RECORD(TBroadcastPlayerInfo, I16("nNickLen"), Chars("szNick", MAX_NICK_LEN), I16("nAlbumLen"),
            Chars("szAlbum", MAX_ALBUM_LEN), U32("dwUin"), I32("iAccountType"), I32("iClientType"),
            I32("iReserve1"), I32("iReserve2"), I32("iReserve3"), I32("iReserve4"), I16("nExtInfoLen"),
            Chars("szExtInfo", MAX_PLAYER_EXTINFO_LEN));
// The closing buffer is declared as raw bytes, so this table says nothing about its inner layout;
// nMorePlayerInfoLen tells how much of the 512 is used.
GAME_RECORD(GOPlayerInfo, I32("iQiLi"), I16("nDan"), I64("llMoney"), I16("nLeftTakeBackTimes"),
            I16("nLeftDrawTimes"), I16("nIsOffLine"), I32("iLetfOffLineTime"), I16("nMorePlayerInfoLen"),
            Bytes("szMorePlayerInfoBuffer", MAX_MORE_PLAYER_INFO_BUFF_SIZE));
// Pairs each change with the resulting value, for iQiLi, money and dan. Money takes 64 bits in
// both.
GAME_RECORD(TPlayerWinLoseData, I32("iDeltaQiLi"), I32("iCurQiLi"), I64("llDeltaMoney"), I64("llCurMoney"),
            I16("nDeltaDan"), I16("nCurDan"));
GAME_RECORD(GoMorePlayerInfo, I16("nGoChessStatus"));
// Part of one request and four notifies, so a field added here changes all five. As in
// GOPlayerInfo, the extra buffer is raw bytes behind its length.
GAME_RECORD(GORULE, F32("fKomi"), I16("nBasicSecond"), I16("nByoyomiSecond"), I16("nHandicapNum"),
            I16("nAllowOverTimes"), I16("nAllowTakeBack"), I16("nAllowDraw"),
            I16("nAllowPositionalJudgement"), I16("nBoardSize"), I16("nRule"), I32("iAllowOffLineTime"),
            I16("nMoreRuleInfoLen"), Bytes("szMoreRuleInfoBuffer", MAX_MORE_RULE_INFO_BUFF_SIZE));
// Four lists of choices, each a count followed by its array, with room for 3, 16, 8 and 8 entries.
GAME_RECORD(MakeRulesOptions, I32("iBoardSizeNum"), I32s("BoardSize", MAX_BOARDSIZE_NUM),
            I32("iBasicSecondRulesNum"), I32s("BasicSecondRules", MAX_BASIC_SECOND_RULES_NUM),
            I32("iByoyomiSecondRulesNum"), I32s("ByoyomiSecondRules", MAX_BYOYOMI_SECOND_RULES_NUM),
            I32("iAllowOverTimesRulesNum"), I32s("AllowOverTimesRules", MAX_ALLOW_OVER_TIMES_RUELS_NUM));
// Has a TLV tail although it is only a part, so messages that contain it carry nested tails.
// TCMD_NOTIFY_SYNGAMESTATUS, with two of these, can hold 8 + 8 units inside them and 8 more in its
// own tail, 24 in all.
GAME_RECORD(PLAYERGAMETIME, I32("iSeatID"), I32("iBasicSecondLeft"), I16("nByoyomiLeft"), I16("nOverTimes"),
            TLV_TAIL);
GAME_RECORD(PosInfoForMsg, U8("X"), U8("Y"));
GAME_RECORD(StoneInfoForMsg, U8("bColor"), Part("stPos", PosInfoForMsg));
GAME_RECORD(TStoneBuffInfo, I16("nBuffLen"), Chars("szBuff", MAX_BOARD_BUFF_SIZE));
// The state of a whole game for synchronisation. iPlayerNum says how many of the two player
// entries are used, and nInfluenceBoardSeqLen how many of the 4096 bytes.
GAME_RECORD(GOChessStatus, I32("iPlayerNum"), Parts("astPlayerInfo", GOPlayerInfo, ZG_PLAYER_NUM),
            I32("iBlackSeatID"), I32("iWhosTurn"), I32("iPlayType"), I16("nRoundNum"), I16("nCurSeqID"),
            I16("nNeedRebuildGame"), I16("nStartSeqID"), I16("nEndSeqID"), I16("nInfluenceBoardSeqLen"),
            Bytes("szInfluenceBoardSeq", MAX_INFLUENCESEQ_BUFF_SIZE));

// Requests.
enum ZG_MSG_REQUEST_TYPE : int32_t {
  // These numbers go into iType of ReqMsgTV and select the body. Notifies count separately: 3 is a
  // takeback here but CMD_NOTIFY_MAKERULE there, so a number means nothing without its direction.
  // A new request needs a number, a record and a case in UZGReqMsgTVValue.
  CMD_REQUEST_DEFAULT = 0, CMD_REQUEST_MAKECURRULE = 1, CMD_REQUEST_PLAYING = 2, CMD_REQUEST_TAKEBACK = 3,
  CMD_REQUEST_DRAW = 4, CMD_REQUEST_SKIPONEROUND = 5, CMD_REQUEST_RESIGN = 6,
  CMD_REQUEST_POSITIONALJUDGEMENT = 7, CMD_REQUEST_COUNTING = 8, CMD_REQUEST_ADMIN_JUDGE = 9,
  CMD_REQUEST_BROADCAST = 10, CMD_REQUEST_BASEINFO = 11, CMD_REQUEST_AI_JUDGE = 12,
  CMD_REQUEST_GAME_INFO = 13, CMD_REQUEST_SYNGAMESTATUS = 100,
};
// Stands under number 0 in both unions, for requests and for notifies.
GAME_RECORD(TCMD_DEFAULT, I8("chDefaultValue"), TLV_TAIL);
GAME_RECORD(TCMD_REQUEST_MAKECURRULE, Part("stCheckSyn", CheckSyn), I16("nMsgType"), Part("stRule", GORULE),
            I32("iBlackSeatID"), TLV_TAIL);
GAME_RECORD(TCMD_REQUEST_PLAYING, Part("stCheckSyn", CheckSyn), Part("stStone", StoneInfoForMsg), TLV_TAIL);
// One record serves for asking and answering; nMsgType tells which, with the values of
// TAKEBACK_TYPE. The draw request below works the same way with DRAW_TYPE.
GAME_RECORD(TCMD_REQUEST_TAKEBACK, Part("stCheckSyn", CheckSyn), I16("nMsgType"), TLV_TAIL);
GAME_RECORD(TCMD_REQUEST_DRAW, Part("stCheckSyn", CheckSyn), I16("nMsgType"), TLV_TAIL);
GAME_RECORD(TCMD_REQUEST_SKIPONEROUND, Part("stCheckSyn", CheckSyn), TLV_TAIL);
GAME_RECORD(TCMD_REQUEST_RESIGN, Part("stCheckSyn", CheckSyn), TLV_TAIL);
GAME_RECORD(TCMD_REQUEST_POSITIONALJUDGEMENT, Part("stCheckSyn", CheckSyn), TLV_TAIL);
// Two levels of type: nMsgType for the kind of counting and nMsgSubType for the step within it, so
// 1 with 2 is E_CALCULATING_NOG_REQ_TYPE being agreed to.
GAME_RECORD(TCMD_REQUEST_COUNTING, Part("stCheckSyn", CheckSyn), I16("nMsgType"), I16("nMsgSubType"),
            TLV_TAIL);
// Has no CheckSyn; the round is named by its 64-byte ID instead, as in the broadcast and game
// information requests.
GAME_RECORD(TCMD_REQUEST_ADMIN_JUDGE, I16("nWinner"), F32("fPoint"), FixedBytes("szRoundID", 64), TLV_TAIL);
GAME_RECORD(TCMD_REQUEST_BROADCAST, FixedBytes("szRoundID", 64), TLV_TAIL);
// The key is marked Dump::Hidden; keep the wrapper when changing this field, so that the key stays
// out of dumps.
GAME_RECORD(TCMD_REQUEST_BASEINFO, I32("iWebSkeyLen"),
            Shown(Dump::Hidden, Chars("szWebSkey", MAX_KOBASO_WEBSKEY_LEN)), TLV_TAIL);
GAME_RECORD(TCMD_REQUEST_AI_JUDGE, Part("stCheckSyn", CheckSyn), TLV_TAIL);
GAME_RECORD(TCMD_REQUEST_GAME_INFO, FixedBytes("szRoundID", 64), TLV_TAIL);
// Number 100 in both directions: the notify with the same number carries the times, the rule and
// the status.
GAME_RECORD(TCMD_REQUEST_SYNGAMESTATUS, Part("stCheckSyn", CheckSyn), I32("iSynType"), TLV_TAIL);
// Every request number above has its case here. The addresses require the records to be declared
// earlier, and a record left out of this table cannot be reached through the envelope.
inline constexpr UnionType UZGReqMsgTVValue{"UZGReqMsgTVValue", {
    {CMD_REQUEST_DEFAULT, "stREQUEST_DEFAULT", &TCMD_DEFAULT},
    {CMD_REQUEST_MAKECURRULE, "stREQUEST_MAKECURRULE", &TCMD_REQUEST_MAKECURRULE},
    {CMD_REQUEST_PLAYING, "stREQUEST_PLAYING", &TCMD_REQUEST_PLAYING},
    {CMD_REQUEST_TAKEBACK, "stREQUEST_TAKEBACK", &TCMD_REQUEST_TAKEBACK},
    {CMD_REQUEST_DRAW, "stREQUEST_DRAW", &TCMD_REQUEST_DRAW},
    {CMD_REQUEST_SKIPONEROUND, "stREQUEST_SKIPONEROUND", &TCMD_REQUEST_SKIPONEROUND},
    {CMD_REQUEST_RESIGN, "stREQUEST_RESIGN", &TCMD_REQUEST_RESIGN},
    {CMD_REQUEST_POSITIONALJUDGEMENT, "stREQUEST_POSITIONALJUDGEMENT", &TCMD_REQUEST_POSITIONALJUDGEMENT},
    {CMD_REQUEST_COUNTING, "stREQUEST_COUNTING", &TCMD_REQUEST_COUNTING},
    {CMD_REQUEST_ADMIN_JUDGE, "stREQUEST_ADMIN_JUDGE", &TCMD_REQUEST_ADMIN_JUDGE},
    {CMD_REQUEST_BROADCAST, "stREQUEST_BROADCAST", &TCMD_REQUEST_BROADCAST},
    {CMD_REQUEST_BASEINFO, "stREQUEST_BASEINFO", &TCMD_REQUEST_BASEINFO},
    {CMD_REQUEST_AI_JUDGE, "stREQUEST_AI_JUDGE", &TCMD_REQUEST_AI_JUDGE},
    {CMD_REQUEST_GAME_INFO, "stREQUEST_GAME_INFO", &TCMD_REQUEST_GAME_INFO},
    {CMD_REQUEST_SYNGAMESTATUS, "stREQUEST_SYNGAMESTATUS", &TCMD_REQUEST_SYNGAMESTATUS},
}};
// The envelope of a request. With iType 3, for example, the body is stREQUEST_TAKEBACK, laid out
// as TCMD_REQUEST_TAKEBACK.
GAME_RECORD_WITH_DEFAULTS(ReqMsgTV, I32("iType"), I32("iEno"), Body("stValue", UZGReqMsgTVValue));

// Notifies.
enum ZG_MSG_NOTIFY_TYPE : int32_t {
  // The same scheme for the other direction, with numbers for iType of SoNotifyMsgTV. They run
  // from 0 to 18 and go on at 99, so the next free one in the first run is 19.
  CMD_NOTIFY_DEFAULT = 0, CMD_NOTIFY_GAME_START = 1, CMD_NOTIFY_USER_READY = 2, CMD_NOTIFY_MAKERULE = 3,
  CMD_NOTIFY_PLAYING = 4, CMD_NOTIFY_TAKEBACK = 5, CMD_NOTIFY_DRAW = 6, CMD_NOTIFY_SKIPONEROUND = 7,
  CMD_NOTIFY_RESIGN = 8, CMD_NOTIFY_POSITIONALJUDGEMENT = 9, CMD_NOTIFY_COUNTING = 10,
  CMD_NOTIFY_OVERTIME = 11, CMD_NOTIFY_SETTLEMENT = 12, CMD_NOTIFY_MAKECURRULE = 13,
  CMD_NOTIFY_ECHORA_VOICE_INFO = 14, CMD_NOTIFY_BROADCAST_INFO = 15, CMD_NOTIFY_FRIEND_RULE = 16,
  CMD_NOTIFY_AI_JUDGE = 17, CMD_NOTIFY_GAME_INFO = 18, CMD_NOTIFY_FROCECLIENTSYNGAMESTATUS = 99,
  CMD_NOTIFY_SYNGAMESTATUS = 100, CMD_NOTIFY_SYNSITGAMEINFO = 101,
};
GAME_RECORD(TCMD_NOTIFY_FROCECLIENTSYNGAMESTATUS, Part("stCheckSyn", CheckSyn), TLV_TAIL);
// The largest picture of a game: clocks, rule and board status in one message. iGameTimeNum tells
// how many of the two clock entries are used.
GAME_RECORD(TCMD_NOTIFY_SYNGAMESTATUS, Part("stCheckSyn", CheckSyn), I32("iSynType"), I32("iGameTimeNum"),
            Parts("astGameTime", PLAYERGAMETIME, ZG_PLAYER_NUM), Part("stRule", GORULE),
            Part("stStatus", GOChessStatus), TLV_TAIL);
GAME_RECORD(TCMD_NOTIFY_SYNSITGAMEINFO, I32("iGameStatus"), I32("iSitTime"), I16("nInviteType"), TLV_TAIL);
GAME_RECORD(TCMD_NOTIFY_GAME_START, Part("stCheckSyn", CheckSyn), TLV_TAIL);
GAME_RECORD(TCMD_NOTIFY_USER_READY, Part("stCheckSyn", CheckSyn), I32("iSeatID"), TLV_TAIL);
GAME_RECORD(TCMD_NOTIFY_MAKERULE, Part("stCheckSyn", CheckSyn), I32("iSeatID"), Part("stRule", GORULE),
            I32("iBlackSeatID"), I32("iWhosTurn"), I32("iPlayType"), TLV_TAIL);
// iResultID starts at 1 because 0 is E_SUCC: a record that nobody has filled in does not read as a
// successful move. stKoStone is an ordinary part and belongs to the layout whatever bHasKo says,
// so look at bHasKo before using it.
GAME_RECORD_WITH_DEFAULTS(TCMD_NOTIFY_PLAYING, Part("stCheckSyn", CheckSyn), I32("iResultID", 1),
                          I32("iSeatID"), I16("nRoundNum"), Part("stStone", StoneInfoForMsg),
                          Part("stCapStoneBuff", TStoneBuffInfo), U8("bHasKo"),
                          Part("stKoStone", StoneInfoForMsg), Part("stGameTime", PLAYERGAMETIME), TLV_TAIL);
// Names both seats, the one that asked and the one that answers, so the same record can report the
// request and the reply. The draw notify has the same shape without the round number.
GAME_RECORD(TCMD_NOTIFY_TAKEBACK, Part("stCheckSyn", CheckSyn), I16("nMsgType"), I32("iResultID"),
            I32("iReqPlayerSeatID"), I32("iRspSeatID"), I32("iCurRoundNum"), I32("iWaitTimeOut"), TLV_TAIL);
GAME_RECORD(TCMD_NOTIFY_DRAW, Part("stCheckSyn", CheckSyn), I16("nMsgType"), I32("iResultID"),
            I32("iReqPlayerSeatID"), I32("iRspSeatID"), I32("iWaitTimeOut"), TLV_TAIL);
GAME_RECORD(TCMD_NOTIFY_SKIPONEROUND, Part("stCheckSyn", CheckSyn), I32("iResultID"), I32("iSeatID"),
            TLV_TAIL);
GAME_RECORD(TCMD_NOTIFY_RESIGN, Part("stCheckSyn", CheckSyn), I32("iSeatID"), TLV_TAIL);
GAME_RECORD(TCMD_NOTIFY_POSITIONALJUDGEMENT, Part("stCheckSyn", CheckSyn), TLV_TAIL);
// Reports the steps of counting as well as its outcome, with nMsgType and nMsgSubType telling them
// apart. iResultID starts at 1, as in TCMD_NOTIFY_PLAYING.
GAME_RECORD_WITH_DEFAULTS(TCMD_NOTIFY_COUNTING, Part("stCheckSyn", CheckSyn), I32("iResultID", 1),
                          I16("nMsgType"), I16("nMsgSubType"), I32("iSeatID"), I32("iWaitTimeOut"),
                          I16("nOpenFroceCountingRoundNum"), F32("fBlackPoints"), F32("fWhitePoints"),
                          F32("fKomi"), I16("nBlackCaptureNum"), I16("nWhiteCaptureNum"), TLV_TAIL);
GAME_RECORD(TCMD_NOTIFY_OVERTIME, Part("stCheckSyn", CheckSyn), Part("stGameTime", PLAYERGAMETIME),
            I16("nRoundNum"), TLV_TAIL);
// FixedParts has no count in front: there are two entries of player data, one per player.
// nWinReason is 16 bits wide while RESULT_REASON is a 32-bit enum; its values, up to 12, fit.
GAME_RECORD(TCMD_NOTIFY_SETTLEMENT, Part("stCheckSyn", CheckSyn), I16("nWinColor"), I32("iWinSeatID"),
            I16("nWinReason"), F32("fWinCount"),
            FixedParts("astPlayerData", TPlayerWinLoseData, ZG_PLAYER_NUM), TLV_TAIL);
// The starting value -1 keeps a seat, a timeout or a remaining count that was never set apart from
// a real 0. For LeftTimes it applies to both entries.
GAME_RECORD_WITH_DEFAULTS(TCMD_NOTIFY_MAKECURRULE, Part("stCheckSyn", CheckSyn), I32("iReqSeatID", -1),
                          I32("iAckSeatID"), Part("stRule", GORULE), I32("iBlackSeatID"), I32("iPlayType"),
                          I32("iTimeOut", -1), FixedI32s("LeftTimes", ZG_PLAYER_NUM, -1),
                          Part("stOptions", MakeRulesOptions), TLV_TAIL);
// Carries the points and captures as numbers and, in addition, up to 512 raw bytes of result
// behind their length.
GAME_RECORD(TCMD_NOTIFY_AI_JUDGE, Part("stCheckSyn", CheckSyn), I32("iResultID"), I32("iSeatID"),
            I32("iWaitTimeOut"), F32("fBlackPoints"), F32("fWhitePoints"), F32("fKomi"),
            I16("nBlackCaptureNum"), I16("nWhiteCaptureNum"), I16("nJudgeResultLen"),
            Bytes("szJudgeResult", MAX_JUDGE_RESULT_LEN), TLV_TAIL);
// After the result come the same three fields as in TGameInfo, which carries them as a TLV value.
GAME_RECORD(TCMD_NOTIFY_GAME_INFO, I32("iResultID"), I8("chChessStatus"), U64("ullChessID"),
            FixedBytes("szRoundID", 64), TLV_TAIL);
// The arguments of Texts are the length of one text and then the number of texts: up to 16
// addresses of at most 128 each, with nAccess_ip_count telling how many are used.
GAME_RECORD(TCMD_NOTIFY_ECHORA_VOICE_INFO, U64("ullRoomid"), U32("dwMember_id"), U64("ullRoom_key"),
            U64("ullExtra_data"), I16("nAccess_ip_count"),
            Texts("aszAccess_ip_list", SVR_MAX_URL_LEN, MAX_ACCESS_URL_COUNT), TLV_TAIL);
// Two player entries without a count, each with its own text lengths inside.
GAME_RECORD(TCMD_NOTIFY_BROADCAST_INFO, I32("iShowType"), I32("iShowID"), I32("iCreateTime"),
            U64("ullChessID"), FixedParts("astPlayerInfo", TBroadcastPlayerInfo, ZG_PLAYER_NUM), TLV_TAIL);
GAME_RECORD(TCMD_NOTIFY_FRIEND_RULE, Part("stCheckSyn", CheckSyn), Part("stRule", GORULE),
            I32("iBlackSeatID"), I32("iPlayType"), I32("iGuidanceCost"), F32("fHanlingCost"),
            I32("iWhosTurn"), I32("iReserve"), TLV_TAIL);
// The counterpart of UZGReqMsgTVValue, again with a case for every number of its enum. A new
// notify has to be added to both.
inline constexpr UnionType UZGMsgTVValue{"UZGMsgTVValue", {
    {CMD_NOTIFY_DEFAULT, "stNOTIFY_DEFAULT", &TCMD_DEFAULT},
    {CMD_NOTIFY_GAME_START, "stNOTIFY_GAME_START", &TCMD_NOTIFY_GAME_START},
    {CMD_NOTIFY_USER_READY, "stNOTIFY_USER_READY", &TCMD_NOTIFY_USER_READY},
    {CMD_NOTIFY_MAKERULE, "stNOTIFY_MAKERULE", &TCMD_NOTIFY_MAKERULE},
    {CMD_NOTIFY_PLAYING, "stNOTIFY_PLAYING", &TCMD_NOTIFY_PLAYING},
    {CMD_NOTIFY_TAKEBACK, "stNOTIFY_TAKEBACK", &TCMD_NOTIFY_TAKEBACK},
    {CMD_NOTIFY_DRAW, "stNOTIFY_DRAW", &TCMD_NOTIFY_DRAW},
    {CMD_NOTIFY_SKIPONEROUND, "stNOTIFY_SKIPONEROUND", &TCMD_NOTIFY_SKIPONEROUND},
    {CMD_NOTIFY_RESIGN, "stNOTIFY_RESIGN", &TCMD_NOTIFY_RESIGN},
    {CMD_NOTIFY_POSITIONALJUDGEMENT, "stNOTIFY_POSITIONALJUDGEMENT", &TCMD_NOTIFY_POSITIONALJUDGEMENT},
    {CMD_NOTIFY_COUNTING, "stNOTIFY_COUNTING", &TCMD_NOTIFY_COUNTING},
    {CMD_NOTIFY_OVERTIME, "stNOTIFY_OVERTIME", &TCMD_NOTIFY_OVERTIME},
    {CMD_NOTIFY_SETTLEMENT, "stNOTIFY_SETTLEMENT", &TCMD_NOTIFY_SETTLEMENT},
    {CMD_NOTIFY_MAKECURRULE, "stNOTIFY_MAKECURRULE", &TCMD_NOTIFY_MAKECURRULE},
    {CMD_NOTIFY_ECHORA_VOICE_INFO, "stNOTIFY_ECHORA_VOICE_INFO", &TCMD_NOTIFY_ECHORA_VOICE_INFO},
    {CMD_NOTIFY_BROADCAST_INFO, "stNOTIFY_BROADCAST_INFO", &TCMD_NOTIFY_BROADCAST_INFO},
    {CMD_NOTIFY_FRIEND_RULE, "stNOTIFY_FRIEND_RULE", &TCMD_NOTIFY_FRIEND_RULE},
    {CMD_NOTIFY_AI_JUDGE, "stNOTIFY_AI_JUDGE", &TCMD_NOTIFY_AI_JUDGE},
    {CMD_NOTIFY_GAME_INFO, "stNOTIFY_GAME_INFO", &TCMD_NOTIFY_GAME_INFO},
    {CMD_NOTIFY_FROCECLIENTSYNGAMESTATUS, "stNOTIFY_FROCECLIENTSYNGAMESTATUS",
     &TCMD_NOTIFY_FROCECLIENTSYNGAMESTATUS},
    {CMD_NOTIFY_SYNGAMESTATUS, "stNOTIFY_SYNGAMESTATUS", &TCMD_NOTIFY_SYNGAMESTATUS},
    {CMD_NOTIFY_SYNSITGAMEINFO, "stNOTIFY_SYNSITGAMEINFO", &TCMD_NOTIFY_SYNSITGAMEINFO},
}};
// Same shape as ReqMsgTV, but its body comes from the notify union; reading one with the other's
// table would select wrong records.
GAME_RECORD_WITH_DEFAULTS(SoNotifyMsgTV, I32("iType"), I32("iEno"), Body("stValue", UZGMsgTVValue));

// Web exchanges that the game server performs for a player; a response may come in several packages.
GAME_RECORD(CHttpRequestMsgPara, U32("dwUin"), I8("chIsNoNeedRsp"), I8("chIsHTTPS"), I16("nDomainNameLen"),
            Chars("szDomainName", MAX_DOMAINNAME_LEN), I16("nCGIPathNameLen"),
            Chars("szCGIPathName", MAX_CGI_PATH_LEN), I16("nCGIQueryParaLen"),
            Chars("szCGIQueryPara", MAX_CGI_QUERY_PARA_LEN), I16("nCGIPostParaLen"),
            Chars("szCGIPostPara", MAX_CGI_POST_PARA_LEN), I16("nCookieLen"),
            Chars("szCookie", MAX_COOKIE_LEN));
// Takes one URL of up to 4096 where CHttpRequestMsgPara has domain, path and query in separate
// fields. The fields for POST data and cookies are the same.
GAME_RECORD(CSimpleHttpRequestMsgPara, U32("dwUin"), I8("chIsNoNeedRsp"), I8("chIsHTTPS"), I16("nURLLen"),
            Chars("szURL", MAX_URL_LEN), I16("nCGIPostParaLen"),
            Chars("szCGIPostPara", MAX_CGI_POST_PARA_LEN), I16("nCookieLen"),
            Chars("szCookie", MAX_COOKIE_LEN));
// One package holds at most 20480 of the content, so 50000 would need three: two full ones and one
// with 9040. nTotalPkgNum starts at 1, which makes an answer in a single package the normal case.
GAME_RECORD_WITH_DEFAULTS(CHttpResponseMsgPara, U32("dwUin"), I16("nResultID"), I16("nResponseContentLen"),
                          Chars("szResponseContent", MAX_RESPONSE_CONTENT_LEN), I16("nTotalPkgNum", 1),
                          I16("nCurPkgNo"));
// Field for field the same as CHttpResponseMsgPara, so a change to the package fields concerns
// both.
GAME_RECORD_WITH_DEFAULTS(CSimpleHttpResponseMsgPara, U32("dwUin"), I16("nResultID"),
                          I16("nResponseContentLen"), Chars("szResponseContent", MAX_RESPONSE_CONTENT_LEN),
                          I16("nTotalPkgNum", 1), I16("nCurPkgNo"));

#undef TLV_TAIL
#undef GAME_RECORD_WITH_DEFAULTS
#undef GAME_RECORD

// What the fields hold. Nothing checks them on the way.
enum GAME_STATUS : int32_t {
  GS_NOSTART = 0, GS_MAKERULE = 1, GS_PLAYING = 2, GS_NEGOTIATION = 3, GS_COUNTING = 4, GS_SETTLEMENT = 5,
  GS_INVITING = 6,
};
// 16 bits wide like the nMsgType fields that hold these values. They start at 1, so a zero field
// is none of them.
enum TAKEBACK_TYPE : int16_t {
  E_TAKEBACK_TYPE_REQ = 1, E_TAKEBACK_TYPE_AGREE = 2, E_TAKEBACK_TYPE_DISAGREE = 3,
};
enum DRAW_TYPE : int16_t { E_DRAW_TYPE_REQ = 1, E_DRAW_TYPE_AGREE = 2, E_DRAW_TYPE_DISAGREE = 3 };
enum CALCULATING_TYPE : int16_t {
  E_CALCULATING_NOG_REQ_TYPE = 1, E_CALCULATE_NOG_RESULT_TYPE = 2, E_CALCULATE_FORCE_TYPE = 3,
};
enum CALCULATING_SUBTYPE : int16_t {
  E_CALCULATING_SUBTYPE_REQ = 1, E_CALCULATING_SUBTYPE_AGREE = 2, E_CALCULATING_SUBTYPE_DISAGREEE = 3,
};
// Shares its numbers with CALCULATING_SUBTYPE, but 1 means a notification here and a request
// there.
enum CALCULATING_NOTIFY : int16_t {
  E_CALCULATENOGRET_SUBTYPE_NOTIFY = 1, E_CALCULATENOGRET_SUBTYPE_AGREE = 2,
  E_CALCULATENOGRET_SUBTYPE_DISAGREEE = 3,
};
enum CALCULATEFORCE_NOTIFY : int16_t { E_CALCULATEFORCE_SUBTYPE_NOTIFY = 1 };
enum EN_GO_CHESS_STATUS : int16_t { EN_GCS_STATUS_INIT = 1, EN_GCS_STATUS_OPEN = 2, EN_GCS_STATUS_CLOSE = 3 };
// There is no 9: the numbers go from 8 to 10. Since they travel in messages, do not renumber to
// close the gap.
enum RESULT_REASON : int32_t {
  E_CALCULATE_END = 1, E_WIN_OPP_OVERTIME = 2, E_WIN_OPP_RESGIN = 3, E_DRAW_OPP_AGREE = 4,
  E_SYS_CALCULATE_ERR = 5, E_FORCE_CALCULATE = 6, E_OPP_OFFLINE_TIMEOUT = 7,
  E_INVALIDGAME_ROUNDNUM_TOO_SMALL = 8, E_ESCAPE_ROUNDNUM_TOO_SMALL = 10, E_SKIP_FORCE_CALCULATE = 11,
  E_AI_JUDGE = 12,
};
// Zero is success and the errors are negative, but 1001 and 1002 are positive, so a test for
// nonzero catches those two as well. The 1 that some iResultID fields start with is none of these
// codes. -1015 is not assigned.
enum ERROR_CODE : int32_t {
  E_SUCC = 0, E_RET_CONTINUSOUS_SKIP_INTO_SETTLEMENT = 1001, E_RET_REPLAY_MISS_MSG = 1002,
  SO_ERROR_ID_UNPACK_ERROR = -1001, ERR_OUTOF_BOARD = -1002, ERR_BOARDPOS_IS_UNAVAILABLE = -1003,
  ERR_COLOR_IS_INVAILDE = -1004, ERR_THE_POS_HAS_STONE = -1005, ERR_ISNOT_YOU_TURN = -1006,
  ERR_THE_POS_IS_A_KO = -1007, ERR_THE_MOVE_IS_SUICIDE = -1008, ERR_ROUND_NUM_IS_TOO_SMALL = -1009,
  ERR_TAKEBACK_TIME_IS_OVERLIMIT = -1010, ERR_CONTINUSOUS_TAKEBACK_FORBIDDEN = -1011,
  ERR_SECTION_STATUS_IS_WRONG = -1012, ERR_REQDRAW_TIME_IS_OVERLIMIT = -1013,
  ERR_WAIT_DRAWRSP_TIMEOUT = -1014, ERR_WAIT_TAKEBACKRSP_TIMEOUT = -1016, ERR_YOU_HAVE_NO_RIGHT = -1017,
  ERR_WAIT_OPP_RSP_TIMEOUT = -1018, ERR_CUR_ROUNDNUM_CANNOT_FORCE_CAL = -1019,
  ERR_REQ_CAL_IS_TOO_QUICK = -1020, ERR_SKIPONEROUND_TIME_IS_OVERLIMIT = -1021, ERR_OPP_ISOFFLINE = -1022,
  ERR_SYSTEM_UNKOWN_ERROR = -9999,
};

// clang-format on
}  // namespace BrisaGameSo
