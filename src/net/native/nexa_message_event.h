#pragma once

#include <cstdint>

// What the bridge to the lobby/game adapter tells the features. Listen on the application context's
// dispatcher; a few are fired on Msgs as well, under their names.
// clang-format off
enum class NEXAMessageEvnet : int32_t {
  OnNEXALoginSuccess = 1, OnNEXALoginFailed = 2, OnNEXAGetSelfInfo = 3, OnNEXAUserEnter = 4,
  OnNEXAUserExit = 5, OnNEXAUserReady = 6, OnNEXAStartGame = 7, OnNEXAEndGame = 8, OnNEXAGameMessage = 9,
  OnNEXABeanAndDiamond = 10, OnNEXABeanNumberChg = 11, OnNEXARecvFriendList = 12,
  OnNEXARecvFriendQuerySendBeanList = 13, OnNEXARoomSuccess = 14, OnNEXARoomSitFailed = 15,
  OnNEXARoomLocked = 16, OnNEXANetworkChg = 17, OnNEXAMainsvrReconnect = 18, OnNEXALogoutMainsvr = 19,
  OnNEXAUserOffline = 20, OnNEXAUserRelogin = 21, OnNEXAFetchMyItem = 22, OnNEXAGoodsBuy = 23,
  OnNEXAOpenChest = 24, OnNEXAFitonItem = 25, OnNEXABeanLack = 26, OnNEXASitFailed = 27,
  OnNEXAGameOnlineNumber = 30, OnNEXACallPlayer = 31, OnNEXALeaveRoom = 32, OnNEXAMailNum = 50,
  OnNEXAMessageInfo = 51, OnNEXAMessageChange = 52, OnNEXAMessageReaded = 53, OnNEXAMessageChangeReq = 54,
  OnNEXAIGetStudyProgress = 55, OnNEXAIPushStudyProgress = 56, OnNEXAFriendMailReaded = 57,
  OnGameVersionUpdate = 60, OnGetUpdateURL = 61, OnNEXAPunish = 65, OnNEXAConnDisconect = 70,
  OnNEXAConnSuccess = 71, OnNEXAEnterPrivateRoom = 80, OnNEXAQueryDateInfo = 81,
  OnNEXAGenerateDateInfo = 82, OnNEXABuyDiamond = 100, OnNEXACheckUserInfo = 114,
  OnNEXACGIQueryDiamond = 120, OnNEXACGIBuyItemByDiamond = 121, OnNEXACGIJudgeSituation = 130,
  OnNEXAAIServerInit = 135, OnNEXAAIPlayerMove = 136, OnNEXAAISetGameInfo = 137,
  OnNEXAGameMakecurlRule = 149, OnNEXAGameMakeRule = 150, OnNEXAOverTime = 151, OnNEXASynGameStatus = 152,
  OnNEXAForceSynGameStatus = 153, OnGameSvrNotifyAIJudge = 154, OnNEXAGameErrorCode = 160,
  GetBeanAndDiamond = 200, GetPersonInfo = 210, OnNEXAGetPersonInfo = 211, OnNEXAPlyaerUserExit = 212,
  DownloadCfgIni = 220, OnNEXADownLoadCfg = 221, OnNEXAQueryPlayerChess = 245, OnNEXAFetchPlayerChess = 246,
  OnNEXAQueryFavoriteChess = 247, OnNEXAAddFavoriteChess = 248, OnNEXACancelFavoriteChess = 249,
  OnNEXAFuPanGetCurChess = 250, OnFuPanDownloadCurChess = 251, OnNEXACGIQueryPCChessManual = 271,
  OnNEXaCGIDownloadPCChessManual = 272, OnNEXACGIQeruyChessPlayerInfo = 273,
  OnNEXACGIQueryPCChessFavorite = 274, OnCGIRegisterPlayerInfo = 275, OnCGICheckRegisterName = 276,
  OnCGICheckAutoRegisterName = 277, OnNEXACGICollectOrCancelFavoriteChessRsp = 284,
  OnNEXACGIGetChessHeaderUrl = 285, OnNEXACGIGetPCChessHeaderUrl = 286, OnNEXACGISelectedDan = 287,
  OnNEXACGIGetFavoriteChessListRsp = 288, OnNEXACGIRecordChess = 289, OnNEXABroadcastList = 290,
  OnNEXABroadcastData = 291, OnNEXANotifyBroadcastData = 292, OnNEXABroadcastTalkData = 293,
  OnNEXANotifyBroadcastTalkData = 294, OnNEXAOnFetchShowInfo = 295, OnNEXAWatchChessSearchData = 296,
  OnNEXARankList = 297, OnloginLoadingInfo = 300, OnGetLoginInfoSuccess = 301, OnChatMsgResponse = 305,
  OnNEXSendFeedBack = 310, OnNEXAGetVersion = 320, OnNEXAHomePageBroadcastList = 340,
  OnExceptionAccount = 400, OnNotifyCallPlayer = 405, OnQueryFreeLimit = 410, OnNEXAChatFace = 500,
  OnGameOnlineNumberReq = 501, OnGameOnlineNumberRsp = 502, OnReqOnlineTotalNumber = 503,
  OnNEXANetworkPingtime = 550, OnClientExe = 560, OnNEXACGIGivenDonner = 690, OnNEXACGIRevDonner = 691,
  OnNEXACGIMsgBox = 692, OnNEXACGIRevAllDonner = 693, OnNEXAFetchRelationChain = 701,
  OnNEXAGiveDonnerPara = 702, OnNEXARelationRankExtInfo = 703, OnNEXAOnlineListExt = 711,
  OnNEXAFetchDateList = 712, OnNEXAOperateFriend = 720, OnNEXAFetchFriendRequest = 721,
  OnNEXAFriendOperateSwitch = 722, OnNEXANotifyFriendMsg = 723, OnNEXATransToclientMsg = 730,
  OnNEXANotifyTransToClientMsg = 731, OnNEXAQuerySingleMirror = 735, OnReqNetType = 910,
  RSP_CGI_CallGMJudgeResult = 1000, RSP_CGI_CallGMUncivilizedLanguage = 1001, OnNEXAQuicklyGame = 1002,
  OnCGIRequest2PlayerInfo = 1003, OnLiveRealTimeVoiceEvent = 1004, OnGameRoomVoiceRoomID = 1005,
  RSP_CGI_ReportAD = 1006, LoginORBXResult = 100001,
};
// clang-format on

// What falls to features when a notification comes, before the event above tells everybody else. Each has one
// listener.
enum class NEXADuty : int32_t {
  SelfInfo,          // NativeRecord, a T2UMsgSelfInfo: the player's gender and head picture
  PlayerStatus,      // int, a PLAYER_STATUS: the player's status in the room
  TraceLoginFailed,  // QString, the code's text: a step of the login's quality trace went wrong
  CountOffline,      // int: the disconnections that the next quality report tells
  ReportOffline,     // nothing: that report is due
  MailNum,           // NativeRecord, a T2UMsgMailNum of the mail service
  AddMail,           // NativeRecord, a T2UMsgMessageInfo; ends a pending change
  MailChanged,       // int, an enMessageChange; a change is pending
  MailRead,          // nothing: one unread mail less
  EncryptedTokens,   // QStringList: open id and access token, encrypted
};
