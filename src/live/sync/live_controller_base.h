#pragma once

#include "game/board_redresh_data_dto.h"
#include "live/sync/room_brocast_seq_mgr.h"
#include "live/sync/room_follower.h"
#include "ui/ui_controller_base.h"

namespace proto::game {
class SetGameResultNotify;
class StartSetPieceNotify;
}  // namespace proto::game

struct LiveResult {
  int Winner = 0;  // 1 black, 2 white, 0 a draw
  QString des;
  bool IsTip = false;
};

// Follows a broadcast room for a view that hears of it by the CV_ events of live_events.h. Init takes the
// shared room key.
class LiveControllerBase : public UIControllerBase {
  Q_OBJECT

 public:
  using UIControllerBase::UIControllerBase;

  void Init(const Args& args) override;
  void UnRegEvent() override;
  virtual void RegEventsOnInitAfter();
  virtual void StartSetPiece(const proto::game::StartSetPieceNotify& notify);

  RoomFollower* Follower() const { return follower_.get(); }  // none before Init
  std::shared_ptr<LiveRoom> GetLiveRoom() const { return follower_ ? follower_->Room() : nullptr; }
  RoomBrocastSeq& GetRoomBrocastSeq() const { return RoomBrocastSeqMgr::Inst().GetRoomBrocastSeq(_roomKey); }
  void ResetRoomBrocastSeq() { GetRoomBrocastSeq().Init(); }
  void RefreshBoard();
  void SetLiveResult(const proto::game::SetGameResultNotify& notify);
  QString GetResultDes(const QString& winner, int points, int reason) const;

  proto::game::RoomKey _roomKey;
  bool IsEnd = false;

 protected:
  void LateUpdate() override;

 private:
  void OnApplied(int type, const RoomFollower::Notice& notice, bool isload);
  void Tell(const char* event, const Args& args = {}) const;

  std::unique_ptr<RoomFollower> follower_;
};

class UILiveViewControl final : public LiveControllerBase {
 public:
  using LiveControllerBase::LiveControllerBase;
};
