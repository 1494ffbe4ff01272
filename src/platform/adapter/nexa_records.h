#pragma once

#include "platform/adapter/native_record.h"

// The layouts of all records that travel between the client and the lobby/game adapter.
namespace NEXAMessage {

// clang-format off
using namespace native_layout;
#define NATIVE_RECORD(name, ...) inline constexpr NativeType name{#name, {__VA_ARGS__}}

// Parts of other records.
NATIVE_RECORD(SceneOnlineNodeEx, U32("unSceneID"), U32("unOnline"), U32("unLowLimit"), U32("unUpLimit"),
              U32("unRecommendLow"), U32("unRecommendUp"), Bytes("tszSceneName", 60));
NATIVE_RECORD(T2UMsgReloginInfo, I32("iFirstErrCode"), I32("iSecErrCode"), U8("bErrMsgCodeFormat"),
              I16("nErrMsgLen"), Bytes("szErrMsg", 1024, "nErrMsgLen"), U8("bTraceCodeFormat"),
              I16("nTraceLen"), Bytes("szTraceId", 128, "nTraceLen"), I32("iPunishEndTimestamp"),
              I32("iISysTime"));
NATIVE_RECORD(MsgGoodsBuyResult, I32("result"), I32("goodsID"));
NATIVE_RECORD(MsgGoodsBuy, I32("nID"), I32("count"), I32("menoyType"));
NATIVE_RECORD(MsgMyItem, I32("nID"), I32("count"), I32("validTime"), Bytes("flag", 8));
NATIVE_RECORD(MsgChestinf, I32("itemID"), I32("count"), I32("validTime"));
NATIVE_RECORD(MsgQueryChessIDInfo, U64("ullChessID"), I32("iChessTime"), I32("iFavoriteFlag"));
NATIVE_RECORD(MsgQueryChessPlayer, U32("dwUin"), I32("iAccount"), I32("iDan"), I32("iCountry"),
              I32("iNickLen"), Bytes("szNick", 32, "iNickLen"), I32("iPlayerColor"));
NATIVE_RECORD(MsgQueryChessTitle, U64("ullChessID"), I32("iChessType"), I32("iChessTime"),
              I32("iChessRule"), I32("iChessLine"), I32("iPlayTotalTime"), I32("iMathID"),
              I32("iPlayerNum"), Parts("astPlayer", MsgQueryChessPlayer, 2, "iPlayerNum"),
              I32("iPlayResult"), I32("iGameType"), I32("iChessDescLen"),
              Bytes("szChessDesc", 128, "iChessDescLen"), I32("iChessSgfLen"));
NATIVE_RECORD(MsgQueryFavoriteChess, U64("ullChessID"), I32("iChessTime"), I32("iFavoriteTime"),
              I32("iChessLabelLen"), Bytes("szChessLabel", 16, "iChessLabelLen"));
NATIVE_RECORD(TShowKey, I32("iGameID"), I32("iShowType"), I32("iShowID"), I32("black_winrate"),
              I32("iShowRate"), I32("SvrType"), I32("SvrID"));
NATIVE_RECORD(TShowSrc, I32("iSrcType"), I32("iSvrID"), I32("iRoomID"), I32("iTableID"), I32("GameSvrType"),
              I64("CreateTime"));
NATIVE_RECORD(TPlayerInfo, I16("nNickLen"), Bytes("szNick", 32, "nNickLen"), I16("nAlbumLen"),
              Bytes("szAlbum", 256, "nAlbumLen"), U32("dwUin"), I32("iAccountType"), I32("iClientType"),
              I32("StoneColor"), I32("Grade"), I32("AvatarID"), I32("Country"), I16("nExtInfoLen"),
              Bytes("szExtInfo", 32, "nExtInfoLen"), I32("attestation"), I32("gender"), I32("ai"),
              I32("za6"));
NATIVE_RECORD(TShowConfig, Part("stShowKey", TShowKey), Part("stShowSrc", TShowSrc), I16("nTitleLen"),
              Bytes("szTitle", 256, "nTitleLen"), I16("nPlayerNum"),
              Parts("astPlayerInfo", TPlayerInfo, 10, "nPlayerNum"), I32("iOrder"), I32("iReserve1"),
              I32("BoardSize"), I32("quick_type"), I32("iCreateTime"), I16("nExtInfoLen"),
              Bytes("szExtInfo", 32, "nExtInfoLen"));
NATIVE_RECORD(TShowInfo, Part("stShowConfig", TShowConfig), I32("iStartSeq"), I32("iCurSeq"), I32("iSvrID"),
              I32("iOnline"), I32("iStatus"), I32("iReserve1"), I32("iReserve2"), I16("nExtInfoLen"),
              Bytes("szExtInfo", 32, "nExtInfoLen"));
NATIVE_RECORD(TFetchResult, I32("iShowType"), I32("iStartIndex"), I32("iShowInfoNum"),
              Parts("astShowInfo", TShowInfo, 30, "iShowInfoNum"), I32("iShowInfoTotalNum"));
NATIVE_RECORD(TShowFragment, I16("nFragmentLen"), Bytes("szFragment", 8192, "nFragmentLen"));
NATIVE_RECORD(ZGVoiceRoomStatus, I32("iType"), I32("iCodeLen"), Bytes("szCode", 1024, "iCodeLen"));
NATIVE_RECORD(MsgUIData, I32("nMsgID"), Bytes("strTitle", 100), Bytes("strDec", 100),
              Bytes("nBirthTime", 100), I32("nButtonType"), Bytes("nButtonInfo", 100), I32("nButtonAct"),
              Bytes("strCgiURL", 200));
NATIVE_RECORD(TDonnerInfo, U32("dwUin"), I32("iValue"));
NATIVE_RECORD(TRankInfoExt, I32("iM_iRankIndex"), U32("dwM_uiUin"), I32("iM_iAccountType"),
              I32("iM_iRelationID"), I32("iM_iValue"), I16("nM_shOpenIDLen"),
              Bytes("szM_abOpenID", 40, "nM_shOpenIDLen"), Bytes("szM_abyIdent", 22), I16("nM_shNickLen"),
              Bytes("szM_abNick", 256, "nM_shNickLen"), I16("nM_shAlbumURLLen"),
              Bytes("szM_abAlbumURL", 256, "nM_shAlbumURLLen"));
NATIVE_RECORD(TFriendInfo, U32("dwUin"), I32("iAccountType"), I32("iRelationID"), I16("nOpenIDLen"),
              Bytes("szOpenID", 40, "nOpenIDLen"), I16("nNickLen"), Bytes("szNick", 64, "nNickLen"),
              I16("nAlbumUrlLen"), Bytes("szAlbumUrl", 256, "nAlbumUrlLen"), I32("iReserve"));
NATIVE_RECORD(TRankExtInfo, U32("dwUin"), I32("iAccountType"), I32("iClientType"), I16("nDataLen"),
              Bytes("szData", 128, "nDataLen"));
NATIVE_RECORD(TUsrBaseInfo_Ex, U32("dwUin"), I32("iGameID"), I32("iAccountType"), I32("iPlatID"),
              I16("nOpenIDLen"), Bytes("szOpenID", 46, "nOpenIDLen"));
NATIVE_RECORD(TDateInfo_Ex, I16("nDateIDLen"), Bytes("szDateID", 30, "nDateIDLen"), I16("nDateStrLen"),
              Bytes("szDateStr", 30, "nDateStrLen"));
NATIVE_RECORD(TDateSvrInfo_Ex, U32("dwSvrID"), U32("dwRoomID"), U32("dwExpireTime"), U32("dwSceneID"));
NATIVE_RECORD(TPlayerDataExt_Ex, U32("dwUin"), I32("iAccountType"), I32("iRelationID"),
              Bytes("szIdent", 22), I16("nNickLen"), Bytes("szNick", 232, "nNickLen"), I16("nAlbumURLLen"),
              Bytes("szAlbumURL", 254, "nAlbumURLLen"));
NATIVE_RECORD(TDateExt, Part("stDataInfo", TDateInfo_Ex), Part("stDateSvrInfo", TDateSvrInfo_Ex),
              I32("iPlayNum"), I32("iFriendNum"),
              Parts("astFriendInfo", TPlayerDataExt_Ex, 32, "iFriendNum"));
NATIVE_RECORD(DetailInfo, I32("iNameLength"), Bytes("szName", 128, "iNameLength"), I32("iIconLength"),
              Bytes("szIcon", 1024, "iIconLength"));
NATIVE_RECORD(RequestInfo, U32("dwUin"), U32("dwAccountType"), I32("iAddTime"),
              Part("stDetailInfo", DetailInfo));
NATIVE_RECORD(TSingleMirrorElementInfo, U32("dwElementFieldValue"), U8("bQueryFlag"));
NATIVE_RECORD(TSingleMirrorAllElementInfo, U32("dwUin"), U8("bElementFieldNum"),
              Parts("astSingleMirrorElement", TSingleMirrorElementInfo, 16, "bElementFieldNum"));

// Requests. Each begins with its command, a VantaToNEXA.
NATIVE_RECORD(U2TMsgCommon, I32("cmdId"));
NATIVE_RECORD(T2UMsgReadyMessage, I32("cmdId"));
NATIVE_RECORD(U2TMsgInitialize, I32("cmdId"), I32("gameId"));
NATIVE_RECORD(U2TMsgSetLoginInfo, I32("cmdId"), I8("loginType"), I16("switchUserFlag"), Bytes("appId", 32),
              I32("channelId"), U8("fromGameCenter"), Bytes("openId", 129), Bytes("accessToken", 1025),
              Bytes("pf", 129), Bytes("pfKey", 129), Bytes("parloPayToken", 256));
NATIVE_RECORD(U2TMsgCtLogin, I32("cmdId"), Bytes("uin", 20), Bytes("pwd", 20));
NATIVE_RECORD(U2TMsgRefreshNEXALoginToken, I32("cmdId"), Bytes("accessToken", 1025), Bytes("pf", 129),
              Bytes("pfKey", 129), Bytes("payToken", 256));
NATIVE_RECORD(U2TMsgDownloadCfgReq, I32("cmdId"), I32("nShuffId"), Bytes("strFileName", 129));
NATIVE_RECORD(U2TMsgGameMessage, I32("cmdId"), I32("msgBodyLen"), Bytes("messageBody", 1024, "msgBodyLen"));
NATIVE_RECORD(U2TMsgSDKLogMessage, I32("cmdId"), I32("nLogLevel"), Bytes("byLogMessage", 1024),
              Bytes("byModuleType", 256));
NATIVE_RECORD(U2TMsgCGIReq, I32("cmdId"), I32("subcmdId"), I32("nDataLen"),
              Bytes("pData", 1024, "nDataLen"), Bytes("cgi", 1024), I32("httpRequestType"));
NATIVE_RECORD(ApiroSuport, I32("cmdId"), I32("subcmdId"), I32("nDataLen"), I64("createTime"),
              Bytes("pData", 2048), Bytes("cgi", 512), I32("httpRequestType"));
NATIVE_RECORD(U2TMsgSendFeedBackReq, I32("cmdId"), I32("nFid"), Bytes("szContent", 1024),
              Bytes("szIP", 128), Bytes("szInfo", 128));
NATIVE_RECORD(U2TMsgLeaveBroadcastPara, I32("cmdId"), I32("iSvrID"), I16("nTransparentLen"),
              Bytes("szTransparent", 32, "nTransparentLen"), Part("stShowKey", TShowKey), I32("iVersion"));
NATIVE_RECORD(U2TMsgMailNum, I32("cmdId"), I32("nServerTag"), U32("nMsgStat"), I32("nShowType"));
NATIVE_RECORD(U2TMsgMessageInfo, I32("cmdId"), I32("nServerTag"), U32("nMsgStat"), I32("nShowType"),
              I32("nBeginMsgID"));
NATIVE_RECORD(U2TMsgMailChange, I32("cmdId"), I32("MessageType"));
NATIVE_RECORD(U2TMsgTransToClientMsg, I32("cmdId"), I16("nTransparentLen"),
              Bytes("szTransparent", 256, "nTransparentLen"), I32("iGameID"), I32("iClientType"),
              I32("iServiceTag"), U32("dwRecvUin"), I16("nMsgLen"), Bytes("szMsg", 20480, "nMsgLen"));
NATIVE_RECORD(U2TUploadRegisterUserName, I32("cmdId"), Bytes("registerUserName", 128));
NATIVE_RECORD(U2T_ReportMsg, I32("cmdId"), I32("state"), I32("eventType"), I32("eventID"), I32("nRetCode"),
              I32("nTransLen"), Bytes("szTransBuff", 128, "nTransLen"));

// Notifications. Their id, a NEXAToVanta, travels beside the record.
NATIVE_RECORD(T2UMsgGameLoginSuccess, I32("nParloVip"), I32("nParloVipLevel"), I32("nWebsKeyLen"),
              Bytes("szWebsKey", 128, "nWebsKeyLen"), Bytes("szVersion", 128));
NATIVE_RECORD(T2UMsgLoginNEXAFailed, I32("failedStage"));
NATIVE_RECORD(T2UMsgSetLoginInfo, U32("loginUin"), Bytes("fileSavedPath", 512));
NATIVE_RECORD(T2UMsgSelfInfo, U8("gender"), Bytes("nickName", 64), Bytes("headPicUrl", 256));
NATIVE_RECORD(T2UMsgEnterRoomSuccess, I32("nSelfStatus"));
NATIVE_RECORD(T2UMsgEnterRoomFail, U32("dwResultID"), I32("iPlayerID"), I16("nResultStrLen"),
              Bytes("szResultStr", 512, "nResultStrLen"));
NATIVE_RECORD(T2UMsgRoomLockedInfo, I32("lockStage"), U32("m_unLockedSceneId"), I16("m_shLockedSvrId"),
              I16("m_shLockedRoomId"));
NATIVE_RECORD(TCMD_ResponseSitDownHGPara, I32("dwResultID"), I16("nRoomID"), I16("nTableID"),
              I16("nSeatID"), I16("nTableSeatNum"), I16("nCurPlayerNum"), I16("nCurViewerNum"),
              I16("nTLVNum"));
NATIVE_RECORD(T2UNetworkChanged, I32("lastApn"), I32("currentApn"));
NATIVE_RECORD(T2UMsgLeaveRoom, I32("dwResultID"), I32("nReason"), Bytes("szResultStr", 512));
NATIVE_RECORD(FriendRoomInfo, I32("SvrID"), I32("RoomID"));
NATIVE_RECORD(T2UMsgGetVersion, Bytes("strVersion", 32), I32("nVersion"));
NATIVE_RECORD(T2UMsgGameOnlineNum, I32("nGameID"), I32("nSceneNum"),
              Parts("pSceneNodes", SceneOnlineNodeEx, 20, "nSceneNum"));
NATIVE_RECORD(T2UMsgDownloadCfg, I32("nResult"), I32("nShuffId"), Bytes("strFileName", 128));
NATIVE_RECORD(T2UMsgPunish, U32("dwUin"), I32("iGameID"), I32("iAccountType"), I32("iClientType"),
              I32("iShowMsgLen"), I32("iIsPunish"), Bytes("szShowMsg", 256, "iShowMsgLen"),
              I32("iReserver"));
NATIVE_RECORD(T2UMsgNetworkPingtime, I32("nNetworkStatus"), U32("unTime"));
NATIVE_RECORD(T2UMsgQueryDateInfo, I32("nErrorID"));
NATIVE_RECORD(T2UMsgUserReady, I32("playerId"));
NATIVE_RECORD(T2UMsgChangeMoney, I32("playerId"), I16("tableId"), I16("seatId"), I16("moneyChgReason"),
              I64("moneyChangeValue"), I64("moneyCurValue"));
NATIVE_RECORD(T2UMsgLogoutMainsvr, I32("nReason"));
NATIVE_RECORD(T2UMsgUserOffLine, I32("playerId"));
NATIVE_RECORD(T2UMsgUserRelogin, I32("playerId"));
NATIVE_RECORD(T2UMsgOtherError, I32("cmdId"), I32("resultID"));
NATIVE_RECORD(T2UMsgGameMessage, I32("messageLen"), Bytes("messageBody", 4096, "messageLen"));
NATIVE_RECORD(T2UMsgChatMessage, I16("nTableID"), I16("nRoomID"), I32("iSrcPlayerId"), I32("iDstPlayerId"),
              I16("nType"), I16("nTalkID"), I16("nMsgLength"), Bytes("messageBody", 1024, "nMsgLength"),
              I16("nNickLen"), Bytes("nickName", 64, "nNickLen"));
NATIVE_RECORD(T2UMsgJudgement, I32("iBoardSize"), F32("fKomi"), F32("fBlackPoints"), F32("fWhitePoints"),
              I32("iBlackCapture"), I32("iWhiteCapture"), I16("nStatusStringLen"),
              Bytes("szStatusString", 512), I16("nTransparentLen"),
              Bytes("szTransparent", 256, "nTransparentLen"));
NATIVE_RECORD(T2UMsgAIServerInit, I32("iEno"), U32("dwUin"), I32("iGameTag"), I32("iSeq"), I32("iReserve0"));
NATIVE_RECORD(T2UMsgAIPlayerMove, I32("iEno"), U32("dwUin"), I32("iGameTag"), I32("iRound"), U8("chColor"),
              U8("X"), U8("Y"), U8("chFlag"), I32("iSeq"), I32("iReserve0"), I32("iReserve1"),
              I32("iReserve2"), I32("iReserve3"));
NATIVE_RECORD(T2UMsgAISetGameInfo, I32("iEno"), U32("dwUin"), I32("iGameTag"), I32("iSeq"),
              I32("iReserve0"));
NATIVE_RECORD(T2UMsgClientExe, I32("iFirstErrCode"), I32("iSecErrCode"),
              Part("stReLoginSpecInfo", T2UMsgReloginInfo));
NATIVE_RECORD(T2URSP_ChatMsg, I32("Result"));
NATIVE_RECORD(T2UMsgNotifyCallPlayer, I16("type"), I16("notifyMsgLen"),
              Bytes("notifyMsg", 1024, "notifyMsgLen"));
NATIVE_RECORD(TCMD_RspQueryDateByDateStr, I16("nResultID"), I16("nNeedPasswd"), I32("iReqRoundNum"),
              U32("dwCreateUin"), I16("nMaxBeiNum"), I32("iPlayerNum"));
NATIVE_RECORD(T2UMsgGoodsBuyRsp, I32("result"), I32("count"),
              Parts("buyResult", MsgGoodsBuyResult, 8, "count"), I32("nMyItemCount"),
              Parts("item", MsgGoodsBuy, 256, "nMyItemCount"));
NATIVE_RECORD(T2UMsgMyItemRsp, I32("resout"), I32("count"), I32("nServerTime"),
              Parts("itemList", MsgMyItem, 256, "count"));
NATIVE_RECORD(T2UMsgOpenChestRsp, I32("result"), I32("chestID"), I32("chestItemCount"),
              Parts("chestItem", MsgChestinf, 16, "chestItemCount"), I32("myItemCount"),
              Parts("myItem", MsgMyItem, 256, "myItemCount"));
NATIVE_RECORD(T2UMsgUpdateFitonitemRsp, I32("result"), I32("nCount"), I32s("nID", 32, "nCount"));
NATIVE_RECORD(T2UMsgQueryPlayerChess, I32("iResultID"), I32("iTotalNum"), I32("iStartIndex"),
              I32("iStepNum"), I32("iChessInfoNum"),
              Parts("astChessInfo", MsgQueryChessIDInfo, 100, "iChessInfoNum"), I32("iChessTitleNum"),
              Parts("astChessTitle", MsgQueryChessTitle, 100, "iChessTitleNum"), I16("nDescLen"),
              Bytes("szDesc", 128, "nDescLen"));
NATIVE_RECORD(T2UMsgQueryFavoriteChess, I32("iResultID"), I16("nDescLen"), Bytes("szDesc", 128, "nDescLen"),
              U32("dwFetchType"), I32("iTotalNum"), I32("iStartIndex"), I32("iStepNum"),
              I32("iChessInfoNum"), Parts("astChessInfo", MsgQueryFavoriteChess, 200, "iChessInfoNum"),
              I32("iChessTitleNum"), Parts("astChessTitle", MsgQueryChessTitle, 100, "iChessTitleNum"));
NATIVE_RECORD(T2UMsgAddFavoriteChess, I32("iResultID"), I16("nDescLen"), Bytes("szDesc", 128, "nDescLen"));
NATIVE_RECORD(T2UMsgCancelFavoriteChess, I32("iResultID"), I16("nDescLen"),
              Bytes("szDesc", 128, "nDescLen"));
NATIVE_RECORD(T2UMsgBroadcastList, I16("nTransparentLen"), Bytes("szTransparent", 32, "nTransparentLen"),
              I32("iResultID"), I32("iGameID"), I32("iShowTypeNum"),
              Parts("astFetchResult", TFetchResult, 8, "iShowTypeNum"), I32("iIsSplitPkg"));
NATIVE_RECORD(T2UMsgBroadcastDataPara, I16("nTransparentLen"),
              Bytes("szTransparent", 32, "nTransparentLen"), I32("iResultID"), Part("stShowKey", TShowKey),
              I32("iStartSeq"), I32("iShowFragmentNum"),
              Parts("astShowFragment", TShowFragment, 100, "iShowFragmentNum"), I32("iIsSplitPkg"),
              I32("iLastSeq"), I32("iCurRound"), Part("showSrc", TShowSrc), I32("iNeedVoiceRoomStatus"),
              I32("iVoiceRoomStatusNum"),
              Parts("astVoiceRoomStatus", ZGVoiceRoomStatus, 16, "iVoiceRoomStatusNum"),
              Part("stStatus", ZGVoiceRoomStatus));
NATIVE_RECORD(T2UMsgNotifyBroadcastDataPara, Part("stShowKey", TShowKey), I32("iStartSeq"),
              I32("iShowFragmentNum"), Parts("astShowFragment", TShowFragment, 100, "iShowFragmentNum"));
NATIVE_RECORD(T2UMsgBroadcastTalkPara, I16("nTransparentLen"),
              Bytes("szTransparent", 32, "nTransparentLen"), I32("iResultID"), I32("iResultStrLen"),
              Bytes("szResultStr", 128, "iResultStrLen"), Part("stShowKey", TShowKey), I32("iNowTime"));
NATIVE_RECORD(T2UMsgNotifyBroadcastTalkPara, Part("stShowKey", TShowKey), Part("stPlayerInfo", TPlayerInfo),
              U32("dwDstUin"), I32("iType"), I32("iTalkID"), I16("nMsgLen"),
              Bytes("szMsg", 1024, "nMsgLen"), I32("iNowTime"));
NATIVE_RECORD(T2UMsgFetchShowInfoPara, I32("iResultID"), Part("stShowKey", TShowKey), I32("iOnline"),
              I32("iStatus"), I32("iTipsLen"), Bytes("szTips", 256, "iTipsLen"), I32("iCurRound"),
              I16("nTransparentLen"), Bytes("szTransparent", 32, "nTransparentLen"), I32("iVersion"),
              Part("stShowSrc", TShowSrc));
NATIVE_RECORD(T2UMsgNotifyTransparentData, I32("iSvrID"), Part("stShowKey", TShowKey), I32("iType"),
              I16("nTransparentDataLen"), Bytes("szTransparentData", 1024, "nTransparentDataLen"));
NATIVE_RECORD(T2UMsgRspGetString, I32("iResultID"), I32("iLength"), Bytes("szKey", 256, "iLength"));
NATIVE_RECORD(T2UMsgCGIRsp, I32("nCmd"), I32("nHttpCode"), I32("nDataLen"),
              Bytes("bData", 102400, "nDataLen"));
NATIVE_RECORD(T2UMsgSearchBroadcast, I32("iResultID"), I32("iGameID"), I32("iShowType"), I32("iSearchType"),
              I32("iKeyNum"), I32s("Key", 4, "iKeyNum"), I32("iShowInfoNum"),
              Parts("astShowInfo", TShowInfo, 30, "iShowInfoNum"), I32("iIsSplitPkg"),
              I16("nTransparentLen"), Bytes("szTransparent", 32, "nTransparentLen"));
NATIVE_RECORD(T2UMsgSendFeedBack, I32("Result"));
NATIVE_RECORD(T2UMsgHomePageBroadcastList, I32("iResultID"), I32("iGameID"), I32("iStartIndex"),
              I32("iShowInfoNum"), Parts("astShowInfo", TShowInfo, 30, "iShowInfoNum"),
              I32("iShowInfoTotalNum"), I32("iIsSplitPkg"), I16("nTransparentLen"),
              Bytes("szTransparent", 32, "nTransparentLen"));
NATIVE_RECORD(T2UNotify_Broadcast_KickOut, I32("iReason"), U32("dwUin"), I32("iTipsLen"),
              Bytes("szTips", 256, "iTipsLen"));
NATIVE_RECORD(T2UMsgMailNum, I32("nServerTag"), I32("nMsgNum"));
NATIVE_RECORD(T2UMsgMessageInfo, I32("nMsgNum"), Parts("arrMsg", MsgUIData, 100, "nMsgNum"));
NATIVE_RECORD(T2UMsgMessageChange, I32("nMessageType"));
NATIVE_RECORD(T2UMsgGiveDonnerPara, I16("nResultID"), I16("nTransparentLen"),
              Bytes("szTransparent", 256, "nTransparentLen"), U32("dwUin"), I32("iAccountType"),
              I32("iLeftNum"), I32("iMaxNum"), I32("iNodeNum"),
              Parts("astDonnerInfo", TDonnerInfo, 60, "iNodeNum"), I32("iReserver"));
NATIVE_RECORD(T2UMsgRelationRank, I16("nM_shResultID"), I16("nM_shTransparentLen"),
              Bytes("szM_ucTransparent", 256, "nM_shTransparentLen"), U32("dwM_unUin"),
              I32("iM_iAccountType"), I32("iM_iGameID"), I32("iM_iRankID"), I32("iM_iMyRank"),
              I32("iM_iAllFriendsCount"), I32("iM_iRankingStart"), I32("iM_iRankingEnd"),
              I32("iM_iNodeNum"), Parts("astM_stRankInfo", TRankInfoExt, 60, "iM_iNodeNum"),
              I32("iM_iReserver"));
NATIVE_RECORD(T2UMsgFetchRelationChain, I16("nResultID"), I16("nTransparentLen"),
              Bytes("szTransparent", 32, "nTransparentLen"), U32("dwUin"), I32("iAccountType"),
              I16("nGameID"), I16("nFriendNum"), Parts("astFriendList", TFriendInfo, 501, "nFriendNum"),
              I32("iIsSplitPkg"), I32("iReserver"), I32("iToltalFriendNum"));
NATIVE_RECORD(T2UMsgRelationRankExtInfo, I16("nResultID"), U32("dwGameID"), I64("llQueryFlag"),
              I16("nUserNum"), Parts("astRankExtInfo", TRankExtInfo, 100, "nUserNum"));
NATIVE_RECORD(T2UMsgFetchDateList, I16("nResultID"), Part("stUsrInfo", TUsrBaseInfo_Ex),
              I32("iDateListTotalNum"), I32("iDateListNum"),
              Parts("astDateList", TDateExt, 32, "iDateListNum"));
NATIVE_RECORD(T2UMsgOperateFriend, I32("iTransparentLength"),
              Bytes("szTransparentBuffer", 16, "iTransparentLength"), I32("iResultID"), I32("iOperateType"),
              U32("dwRelationId"), U32("dwAccountType"), U32("dwRequesterUin"),
              U32("dwRequesterAccountType"), U32("dwRecipientUin"), U32("dwRecipientAccountType"));
NATIVE_RECORD(T2UMsgFetchFriendRequest, I32("iTransparentLength"),
              Bytes("szTransparentBuffer", 16, "iTransparentLength"), I32("iResultID"), U32("dwRelationId"),
              U32("dwAccountType"), U32("dwUin"), I32("iRequestNum"),
              Parts("astRequestList", RequestInfo, 20, "iRequestNum"));
NATIVE_RECORD(T2UMsgFriendOperateSwitch, I32("iTransparentLength"),
              Bytes("szTransparentBuffer", 16, "iTransparentLength"), I32("iResultID"),
              I32("iOperateSwitchType"), U32("dwRelationId"), U32("dwBeAddedONOFF"));
NATIVE_RECORD(T2UMsgNotifyFriendMsg, I32("iNotifyType"), I32("iResultID"), U32("dwUin"),
              U32("dwAccountType"), I32("iNameLength"), Bytes("szName", 128, "iNameLength"),
              I32("iIconLength"), Bytes("szIcon", 1024, "iIconLength"), I32("iTimeout"), I32("iMessageLen"),
              Bytes("szMessageBuffer", 1024, "iMessageLen"));
NATIVE_RECORD(T2UMsgTransToClientMsg, I16("nResultID"), I16("nTransparentLen"),
              Bytes("szTransparent", 256, "nTransparentLen"), U32("dwRecvUin"));
NATIVE_RECORD(T2UMsgNotifyTransToClientMsg, I16("nTransparentLen"),
              Bytes("szTransparent", 256, "nTransparentLen"), U32("dwSrcUin"), I32("iGameID"),
              I32("iClientType"), I32("iServiceTag"), I16("nMsgLen"), Bytes("szMsg", 20480, "nMsgLen"));
NATIVE_RECORD(T2UMsgQuerySingleMirror, I16("nTransparentLen"),
              Bytes("szTransparent", 256, "nTransparentLen"), I32("iResultID"), U8("bElementFieldNum"),
              I32s("ElementFieldID", 16, "bElementFieldNum"), I32("iQueryUinNum"),
              Parts("astSingleMirrorAllElementInfo", TSingleMirrorAllElementInfo, 1000, "iQueryUinNum"));
NATIVE_RECORD(T2UMsgRSA, Bytes("openIDRSA", 1024), Bytes("accessTokenRSA", 1024));
NATIVE_RECORD(NEXA_RSP_COMMON_DATA, I32("nCmd"), I32("errorCode"), I32("bDataLen"),
              Bytes("bData", 1024, "bDataLen"));
NATIVE_RECORD(T2UMsgRspFetchVoiceRoomDataPara, I32("iResultID"), Part("stShowKey", TShowKey),
              I32("iCodeLen"), Bytes("szCode", 30720, "iCodeLen"), I16("nTransparentLen"),
              Bytes("szTransparent", 32, "nTransparentLen"));
NATIVE_RECORD(T2UMsgNotifyVoiceRoomStatus, Part("stShowKey", TShowKey), Part("stStatus", ZGVoiceRoomStatus));
NATIVE_RECORD(T2UMsgNotifyVoiceRoomData, Part("stShowKey", TShowKey), I32("iCodeLen"),
              Bytes("szCode", 30720, "iCodeLen"));
NATIVE_RECORD(T2UMsgPersonInfo, I32("nFlag"), I64("nBean"), Bytes("szNickName", 128),
              Bytes("szSignature", 1024), Bytes("nHeadURL", 1024), I32("nGrade"), I32("nRP"), I32("nWin"),
              I32("nLose"), F32("nWinRate"), I16("nTransparentLen"),
              Bytes("szTransparent", 128, "nTransparentLen"), I16s("nCondition", 4), I16("nRecent"),
              Bytes("szRecent", 64), U8("nGender"), U8("nSelected"), U8("nGuide"), I32("iRelationID"),
              I32("FaceID"));

#undef NATIVE_RECORD

// clang-format on
}  // namespace NEXAMessage
