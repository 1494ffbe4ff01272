/*
 * Numbers the commands and the notifications, one enum for each direction, and some codes that
 * fields carry. A command goes out inside the request given to OnNEXAMessage; a notification id
 * comes in as the commandId argument of the NexaCallBack. The two enums are separate number
 * spaces: 200 is ReqRankList going out and OnGetBeanAndDiamond coming in. Many notifications
 * repeat the number of the command they are named after, but several do not, so pair them by name
 * and don't cast one enum to the other. The position of an entry means nothing, its number is what
 * both sides must share.
 */
#pragma once

#include <cstdint>

// The numbers that the client and the lobby/game adapter agree on.
namespace NEXAMessage {

// clang-format off
// Commands of the requests, their first field.
enum class VantaToNEXA : int32_t {
  // Numbers start at 1, so a new all-zero record whose command has not been set carries none of
  // these.
  Initialize = 1, UnInitialize = 2, ReSet = 3, CtLogin = 4, AuthSuccess = 5, AuthFailed = 6,
  SetLoginInfo = 7, GameLoginBegin = 8, QuickEnterGame = 9, ReEnterGameByQuick = 10,
  UnLockToReLoginMainsvr = 11, ReqEnterInterrupt = 12, ReqLeaveInterrupt = 13, ReqEnterRoom = 14,
  QueryLockStage = 15, ReqVersion = 20, ReqGameOnlineNumber = 30, ReqRefreshNEXALoginToken = 44,
  ReqDownloadCfgIni = 50, ReqGetUpdateURL = 61, ReqEnterPrivateRoom = 80, ReqQueryDateInfo = 81,
  // From 100 to 104 the notifications use the same numbers for other events: 100 is ReqSit here
  // and NotifyUserEnter there.
  ReqInvite = 83, ReqSit = 100, ReqReady = 101, ReqLeaveRoom = 102, ReqReplay = 103, ReqStandUp = 104,
  ReqReconn = 110, CheckMobileUserInfo = 114, CheckPCUserInfo = 115, ReqSitNormRoom = 120,
  // From BeanAndDiamond to FitonItem the notification of the matching name is one higher: 199 goes
  // with OnGetBeanAndDiamond = 200, 203 with OnFetchMyItem = 204, 207 with OnFitonItem = 208.
  // Pairing by equal number would join GoodsPay = 201 to OnGetFriendRankList.
  BeanAndDiamond = 199, ReqRankList = 200, GoodsPay = 201, FetchMyItem = 203, OpenChest = 205,
  FitonItem = 207, PersonInfo = 220, Judgement = 221, AIServerInit = 230, AIPlayerMove = 231,
  // The AI numbers agree only in part: 230 and 231 match their notifications, but 232 is
  // AILeaveGame here and OnAISetGameInfo there, while AISetGameInfo is 234.
  AILeaveGame = 232, ReqAIMove = 233, AISetGameInfo = 234, QueryPlayerChess = 245, FetchPlayerChess = 246,
  QueryFavoriteChess = 247, AddFavoriteChess = 248, CancelFavoriteChess = 249, FuPanGetCurChess = 250,
  // The list is not sorted: 291 and 292 come before 252. The compiler accepts two names with one
  // value, so search the whole enum before giving a new command its number.
  FuPanDownloadCurChess = 251, CGIQueryFavoriteChessListReq = 291,
  CGICollectOrCancelFavoriteChessListReq = 292, BroadcastList = 252, BroadcastData = 253,
  // CGIDeleteRecorChess = 289 and CGIDeleteRecordChess = 1302 differ by one letter in name but are
  // separate commands; OnCGIDeleteRecorChess has the number of the first.
  LeaveBroadcast = 255, BroadcastTalk = 256, FetchShowInfo = 258, CGIDeleteRecorChess = 289,
  SearchBroadcast = 290, CGISend = 260, OnGetWebSkey = 261, CGIBuyItembyDiamond = 262, CGIMailReaded = 265,
  CGIJudgeSituation = 270, CGIQueryPCChessManual = 271, CGIDownloadPCChessManual = 272,
  // NEXAToVanta has no entries for 1301 to 1304, so a notification of equal number can't be looked
  // up for these four.
  CGIQeruyChessPlayerInfo = 273, CGIQueryPCChessFavorite = 1301, CGIDeleteRecordChess = 1302,
  CGIAddFavoritaChess = 1303, CGICancelFavoritaChess = 1304, KOBAPlayerLoginByOpenParlo = 274,
  CGIRegisterPlayerInfo = 275, CGICheckRegisterName = 276, CGICheckAutoRegisterName = 277,
  CGIGetStudyProgress = 280, CGIPsuhStudyProgress = 281, CGIGetChessHeaderUrl = 285,
  CGIGetPCPlayerHeaderUrl = 286, CGISelectDan = 287, CGIRegisterSelectDan = 288,
  // SendGameMessage = 300 has no notification of its number; NotifyGameMessage is 150. Chat has
  // two: RSP_OnChatMsgResponse = 301 and NotifyChatMessage = 151.
  PushGuideLearnProgress = 295, SendGameMessage = 300, SendChatMessage = 301, SendFeedBack = 310,
  SendSafeSDK = 330, FetchHomeBroadCast = 340, SendLogMessage = 400, QueryFreeLimit = 410,
  CgiSendBeanReq = 500, ReqQuerySendBean = 501, ReqMailNum = 600, ReqMessageInfo = 601,
  ReqMessageReaded = 602, ReqMessageChange = 603, CGIReportingData = 650, CGIGivenDonner = 690,
  CGIRevDonner = 691, CGIMsgBox = 692, CGIRevAllDonner = 693, CGIBestRank = 694, RelationRank = 700,
  FetchRelationChain = 701, GiveDonnerPara = 702, RelationRankExtInfo = 703, OnlineListExt = 711,
  FetchDateList = 712, OperateFriend = 720, FetchFriendRequest = 721, FriendOperateSwitch = 722,
  TransToClientMsg = 730, CS_NEXA_FRIENDROOM_SITDOWN = 732, QuerySingleMirror = 735, CGI_RSA_SEND = 800,
  Get_RSA_ENCODE = 801, ReqNetType = 910, REQ_OnlineTotalNumber = 920, REQ_CGI_CallGM = 1000,
  REQ_CGI_CallGMUncivilizedLanguage = 1001, REQ_CGI_ReportAD = 1002, REQ_CGI_ApiroSupport = 1100,
  NEXA_REQ_ApiroSupportSHA1 = 1101, CS_NEXA_Upload_Register_UserName = 1150, CGIRequest2PlayerInfo = 1200,
  CGIRequestBetHistory = 1201, CGIRequestMobileBetAwardFirstTime = 1202,
  CGIDownloadPCChessRichCommentManual = 1203, CS_MARLOMSG_VOICEROOMDATA = 2100,
  // The next number, 2131, is taken by kRewriteOpenId outside the enum, so a new command must not
  // use it.
  CS_Marlo_QueryDateByDateStr = 2110, CS_NEXA_RequestMainsvrInfo = 2120, CS_NEXA_REPORTMSG = 2130,
};

// Rewrites the open id that SetLoginInfo gave; the adapter knows the command without a name.
inline constexpr int32_t kRewriteOpenId = 2131;

// Ids of the notifications, which stand beside the record.
enum class NEXAToVanta : int32_t {
  // Small numbers overlap with the login commands without being related: 5 is AuthSuccess there
  // and NotifyEnterRoomSuccess here.
  RspGameLoginSuccess = 1, RspGameLoginFailed = 2, NotifyLoginInfo = 3, NotifySelfInfo = 4,
  NotifyEnterRoomSuccess = 5, NotifyEnterRoomFailed = 6, NotifyEnterRoomLocked = 7, OnSitDownResult = 8,
  NotifyNetworkChg = 9, NotifyLeaveRoom = 10, NotifyFriendRoomInfo = 14, NotifyConnDisconnect = 15,
  NotifyConnSuccess = 16, NotifyVersion = 20, NotifyGameOnlineNumber = 30, NotifyRestartLogin = 44,
  NotifyDownloadCfgIni = 50, NotifyGameUICMD = 60, NotifyGetUpdateURL = 61, NotifyPunish = 65,
  NotifyRecvSafeSDK = 66, NotifyNetworkPingtime = 70, NotifyEnterPrivateRoom = 80, NotifyQueryDateInfo = 81,
  NotifyGenerateDateInfo = 82, NotifyUserEnter = 100, NotifyUserExit = 101, NotifyUserReady = 102,
  NotifyChangeMoney = 103, NotifyStartGame = 104, NotifyEndGame = 105, NotifyReconnStatus = 106,
  NotifyKicked = 107, NotifyLogoutMainsvr = 108, NotifyOffLine = 109, NotifyRelogin = 110,
  // NoyifyCallPlayer = 111 and NotifyCallPlayer = 405 differ by one letter and are two
  // notifications; a handler for one does not see the other.
  NoyifyCallPlayer = 111, OnCheckMobileUserInfo = 114, OnCheckPCUserInfo = 115, NotifyOtherError = 140,
  NotifyGameMessage = 150, NotifyChatMessage = 151, OnGetBeanAndDiamond = 200, OnGetFriendRankList = 201,
  OnGoodsPay = 202, OnFetchMyItem = 204, OnOpenChest = 206, OnFitonItem = 208, OnPersonInfo = 220,
  OnJudgement = 221, OnAIServerInit = 230, OnAIPlayerMove = 231, OnAISetGameInfo = 232, OnClientExe = 240,
  NotifyQueryPlayerChess = 245, NotifyFetchPlayerChess = 246, NotifyQueryFavoriteChess = 247,
  NotifyAddFavoriteChess = 248, NotifyCancelFavoriteChess = 249, OnFuPanGetCurChess = 250,
  OnFuPanDownloadCurChess = 251, CGIQueryFavoriteChessListRsp = 291,
  CGICollectOrCancelFavoriteChessListRsp = 292, OnBroadcastList = 252, OnBroadcastData = 253,
  // 254, 257 and 259 have no command of the same number, whereas 253 and 256 do, so the On and
  // Notify entries for broadcasts need handlers of their own.
  NotifyBroadcastData = 254, OnLeaveBroadcast = 255, OnBroadcastTalk = 256, NotifyBroadcastTalk = 257,
  OnFetchShowInfo = 258, NotifyTransparentData = 259, OnSearchBroadcast = 290, OnGetWebSkey = 261,
  OnCGIBuyItemByDiamond = 262, OnCGIMailReaded = 265, OnCGIJudgeSituation = 270,
  OnCGIQueryPCChessManual = 271, OnCGIDownloadPCChessManual = 272, OnCGIQeruyChessPlayerInfo = 273,
  OnKOBAPlayerLoginByOpenParlo = 274, OnCGIRegisterPlayerInfo = 275, OnCGICheckRegisterName = 276,
  OnCGICheckAutoRegisterName = 277, OnCGIGetStudyProgress = 280, OnCGIPsuhStudyProgress = 281,
  OnCGIGetChessHeaderUrl = 285, OnCGIGetPCChessHeaderUrl = 286, OnCGISelectedDan = 287,
  OnCGIRegisterSelectDan = 288, OnCGIDeleteRecorChess = 289, OnCGIPushGuideLearnProgress = 295,
  RSP_OnChatMsgResponse = 301, NotifySendFeedBack = 310, OnFetchHomeBroadCast = 340, NotifyCallPlayer = 405,
  // 510 stands before 501 here; order in the list says nothing about the number.
  OnQueryFreeLimit = 410, CgiSendBeanRsp = 500, SC_Notify_Broadcast_KickOut = 510, QuerySendBeanRsp = 501,
  NotifyMailNum = 600, NotifyMessageInfo = 601, NotifyMessageReaded = 602, NotifyMessageChange = 603,
  OnCGIReportingData = 650, OnCGIGivenDonner = 690, OnCGIRevDonner = 691, OnCGIMsgBox = 692,
  OnCGIRevAllDonner = 693, OnCGIBestRank = 694, OnRelationRank = 700, OnFetchRelationChain = 701,
  OnGiveDonnerPara = 702, OnRelationRankExtInfo = 703, OnOnlineListExt = 711, OnFetchDateList = 712,
  OnOperateFriend = 720, OnFetchFriendRequest = 721, OnFriendOperateSwitch = 722, OnNotifyFriendMsg = 723,
  OnTransToClientMsg = 730, OnNotifyTransToClientMsg = 731, OnQuerySingleMirror = 735,
  OnGetRSAEncodeData = 801, OnGetGender = 802, OnReqNetType = 910, OnReqOnlineTotalNumber = 920,
  RSP_CGI_CallGMJudgeResult = 1000, RSP_CGI_CallGMUncivilizedLanguage = 1001, Rsp_CGI_ReportAD = 1002,
  RSP_CGI_ApiroSupport = 1100, NEXA_RSP_GetApiroSupportSHA1 = 1101, OnCGIRequest2PlayerInfo = 1200,
  OnCGIRequestBetHistory = 1201, OnCGIRequestMobileBetAwardFirstTime = 1202,
  OnCGIDownloadPCChessRichCommentManual = 1203, SC_MARLOMSG_VOICEROOMDATA = 2100,
  SC_MARLOMSG_NotifyVoiceRoomStatus = 2102, SC_MARLOMSG_NotifyVoiceRoomData = 2104,
  SC_Marlo_QueryDateByDateStr = 2110, SC_NEXA_OnMainsvrInfo = 2120,
};

// Single bits: 2 + 4 = 6 can stand for ST_MSG_READ together with ST_DONNER_REVED. A scoped enum
// has no | or & of its own, so combining or testing them takes a cast to int32_t.
enum class enMsgStat : int32_t { ST_MSG_UNREAD = 1, ST_MSG_READ = 2, ST_DONNER_REVED = 4 };
// A field that was left at zero, or that the record's type lacks, reads as ST_ALL.
enum class enShowType : int32_t { ST_ALL = 0, ST_TIPS = 1, ST_MSGBOX = 2, ST_RUND_AD = 3 };
// Running numbers, not bits: ST_DIAMOND | ST_BEAN would be 0 | 1 = 1, which is ST_BEAN, while both
// together have the value 2.
enum class enMessageChange : int32_t {
  ST_DIAMOND = 0, ST_BEAN = 1, ST_BEAN_DIAMOND = 2, ST_MAIL_SYSTEM = 3, ST_MAIL_FRIEND = 4
};
// How the adapter performs a relayed web service (record U2TMsgCGIReq, field httpRequestType).
enum class HttpRequestType : int32_t { POST = 0, GET = 1 };

// clang-format on
}  // namespace NEXAMessage
