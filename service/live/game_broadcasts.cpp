// Every game between players is broadcast, and stays to be looked at for a while after its end.
#include "game/messages/game_result.pb.h"
#include "service/game/game_server.h"
#include "service/live/broadcasts.h"

namespace {

class GameWitness {
 public:
  GameWitness(Service& service, GameRoom& game) : service_(service), game_(game) {}

  void operator()(int type, const google::protobuf::MessageLite& notice) {
    using namespace proto::game;
    if (type == GC_START_SET_PIECE_NOTIFY) return Open(static_cast<const StartSetPieceNotify&>(notice));
    Broadcast* room = Broadcasts::Of(service_).Find(key_);
    if (!room) return;
    switch (type) {
      case GC_SET_PIECE_NOTIFY:
      case GC_SKIP_SET_PIECE_NOTIFY:
        wasPass_.push_back(type == GC_SKIP_SET_PIECE_NOTIFY);
        [[fallthrough]];
      case GC_GAME_COUNTDOWN_NOTIFY:
      case GC_GAME_PAUSE_NOTIFY:
      case GC_GAME_RESUME_NOTIFY:
      case GC_OPPONENT_OFFLINE_NOTIFY:
      case GC_OPPONENT_RECONNECT_NOTIFY:
        return room->Add(type, notice);
      case GC_UNDO_SET_PIECE_NOTIFY:
        return TakeBack(*room, static_cast<const UndoSetPieceNotify&>(notice).undoer());
      case GC_SET_GAME_RESULT_NOTIFY:
        return End(*room, static_cast<const SetGameResultNotify&>(notice));
    }
  }

 private:
  void Open(const proto::game::StartSetPieceNotify& start) {
    key_ = game_.Key();  // a rematch has a new one
    wasPass_.clear();
    Broadcast& room = Broadcasts::Of(service_).Open(key_, proto::broadcast::ROOM_TYPE_NORMAL, {}, start);
    room.clocks = [game = game_.weak_from_this()] {
      std::vector<proto::game::GameCountdownNotify> clocks;
      if (const auto running = game.lock())
        for (const GameRoom::Seat& seat : running->Seats()) clocks.push_back(running->Countdown(seat));
      return clocks;
    };
  }

  // The players take back a turn of each side. For watchers an undo removes one stone, passes or not, and
  // gives the turn to its owner.
  void TakeBack(Broadcast& room, qint64 asker) {
    if (wasPass_.size() < 2) return;
    const bool ownWasPass = wasPass_.end()[-2], othersWasPass = wasPass_.back();
    wasPass_.resize(wasPass_.size() - 2);
    proto::game::UndoSetPieceConfirmNotify undo;
    undo.set_uid(asker);
    for (const bool wasPass : {othersWasPass, ownWasPass})
      if (!wasPass) room.Add(proto::game::GC_UNDO_SET_PIECE_NOTIFY, undo);
    if (ownWasPass && !othersWasPass)
      room.Add(proto::game::GC_SKIP_SET_PIECE_NOTIFY, proto::game::SkipSetPieceNotify());
  }

  void End(Broadcast& room, const proto::game::SetGameResultNotify& result) {
    for (const auto& clock : room.clocks())
      room.Add(proto::game::GC_GAME_COUNTDOWN_NOTIFY, clock);  // as they stopped
    proto::game::SetGameResultNotify shown;  // what the game brought the players is their own business
    shown.set_winner(result.winner());
    shown.set_points(result.points());
    shown.set_reason(result.reason());
    shown.set_desc(result.desc());
    room.Add(proto::game::GC_SET_GAME_RESULT_NOTIFY, shown);
    Broadcasts::Of(service_).CloseWhenLeft(key_);
  }

  Service& service_;
  GameRoom& game_;
  proto::game::RoomKey key_;
  std::vector<bool> wasPass_;  // of every turn
};

}  // namespace

void AddGameBroadcasts(Service& service) {
  GameServer::Of(service).onOpened.push_back(
      [&service](GameRoom& game) { game.witnesses.push_back(GameWitness(service, game)); });
}
