#pragma once

#include <QString>
#include <QVariant>

#include "engine/dispatcher.h"

namespace proto::game {
class RoomKey;
}

// The events and records of the broadcasts that came through the lobby adapter. Nothing is bound to them.
// clang-format off
enum class LiveCommandEvent {
  LiveInit, JudgeSituation, JudgeSituationRsp, SNSShareCmd, AddFavoriteChessCmd, InviteFriendRspCmd, Skip,
  RefreshBoard, ClickBoard, OnRetract, Retract, SkipRound, LiveResult, LoginFailed, ConnDisconect,
  ConnSuccessCmd, FetchLiveChessReqCmd, LiveLeaveReqCmd, NetworkPingtimeRsp, OffLineCmd, OnLineCmd,
  LiveExChangePlayersCmd, LiveDelRefBranch, ConsumeGoldReq, QeruyPCChessPlayerInfoRspCmd,
  Request2PlayerInfoCmd, NotifyMobileBetAwardEverydayCmd, OnLiveRealTimeVoiceCmd, LiveUpdateGameRule,
  EnterRoom, EnterRoomRsp, ModifyRoom, ModifyRoomRsp, ExitRoom, LiveResultReq, KickRoomRsp,
  NetworkChangeRsp, TransConnDisconect, TransConnSuccessCmd,
};
// clang-format on

struct LiveShowKey {
  int iGameID = 0, iShowID = 0, iShowType = 0;
};
struct SkipRoundResponse {
  int ErrorCode = 0, Uid = 0, RoomNo = 0;
  bool FromSource = false;
  int NextMove = 0;
};

enum class SliderType { LiveNomal, LiveTry, RecordNormal, RecordTry };
struct SliderEvent {
  SliderType Type = SliderType::LiveNomal;
  float Value = 0;
};

// A command that raises its event again under another name, with or without its data.
struct LiveRelayCommand {
  void Execute(Dispatcher& dispatcher, const QVariant& data) const {
    dispatcher.Dispatch(event, withData ? data : QVariant());
  }
  LiveCommandEvent event;
  bool withData;
};
inline constexpr LiveRelayCommand LiveEnterRoomRspCommand{LiveCommandEvent::EnterRoomRsp, true},
    LiveExChangeBlackWhiteRsp{LiveCommandEvent::LiveExChangePlayersCmd, false},
    LiveGameInitRspCommand{LiveCommandEvent::LiveInit, false},
    LiveKickRoomRspCommand{LiveCommandEvent::KickRoomRsp, true},
    LiveLoginFailedRspCommand{LiveCommandEvent::LoginFailed, false},
    LiveNetworkPingtimeRspCommand{LiveCommandEvent::NetworkPingtimeRsp, true},
    LiveRefreshBoardRspCommand{LiveCommandEvent::RefreshBoard, true};

void LiveEnterRoomCommand(const proto::game::RoomKey& recordRoom);
void LiveRoomLeaveReqCommand(const LiveShowKey& show);

// How a game that is recorded by hand has ended.
struct RecordResult {
  int stoneColor = 0;  // of the winner
  qint64 uid = 0;
  int roomno = 0;
  double points = 0;
  int endType = 0;
};
struct LiveResultCommand {
  static void OnJudgeReq(const RecordResult& result);  // only the recorder's word counts
};
