#pragma once

#include <QMetaType>
#include <QString>

// The keys of the global context, and what travels with them. A view raises a …ViewEvent, which is passed on
// as the …CommandEvent that a command is bound to.
// clang-format off
enum class GlobalCommandEvent {
  OperateFriendReq, OperateFriendRsp, NotifyFriendMsgRsp, OnlineFriendsReq, NotifyTransToClientMsg,
  FetchLiveChessReq, JoinRoomViewEvent, FetchIntoSingleRoomReq, FetchIntoSingleRoomRsp, MsgTransToClientReq,
  RoomLockedRsp, UnLockToReLoginMainsvrReqCmd, FetchPlayerChessReqCmd, GetChessHeaderUrlReqCmd,
  NotifyCallPlayerRsp, FetchPCPlayerInfoReqCmd, EnterRoomFail, QueryFreeLimitReqCmd, QueryFreeLimitRspCmd,
  UploadLogToSvr, UploadLogToSvrCmd, LeaveRoomRsp, ReportingReqCmd, CheckUserInfoReq, CheckUserInfoRsp, Kickout,
  LeaveGameRoomCmd, OnLoadRecordSceneCmd, ReportMsgCmg, GlobalPlatformCmd,
};
enum class GlobalViewEvent {
  OperateFriendReq, OnlineFriendsReq, FetchLiveChessReq, FetchIntoSingleRoomReq, EchoraInvite,
  MsgTransToClientReq, UnLockToReLoginMainsvrReq, FetchPlayerChessReqViewEvent, FetchPCPlayerInfoReqViewEvent,
  QueryFreeLimitReqViewEvent, ReportingReq, IOSReviewInfo, LeaveGameRoomReq, ReportMsg, LoginPlatformCmdReq,
};
enum class RegisterCommandEvent {
  CheckRegisterNameReq, CheckAutoRegisterNameReq, RegisterPlayerInfoReq, CheckRegisterNameRsp,
  CheckAutoRegisterNameRsp, RegisterPlayerInfoRsq,
};
enum class RegisterViewEvent { CheckRegisterName, CheckAutoRegisterName, RegisterPlayerInfoViewEvent };
// clang-format on
// Of the keys of the hall and of the game, those that cross the global context.
enum class HallCommandEvent { MailNumReq = 6, VersioncCanUpdateRsp = 47 };
enum class GameCommandEvent { RoomLockedRsp = 57 };

struct NotifyCallPlayer {
  qint16 type = 0;
  QString notifyMsg;
};

struct ReportMsgReq {
  int nState = 0, nEventType = 0, nEventId = 0, nRetCode = 0;
  QString strMsg;
};

struct PCPersonReq {
  qint64 uin = 0;
  QString name;
  int ClientType = 0;
};
