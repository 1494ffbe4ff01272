#pragma once

#include <map>
#include <set>
#include <vector>

#include "game/messages/game.pb.h"
#include "live/messages/broadcast.pb.h"
#include "service/handlers.h"

// One room that can be watched: the notices of a game, numbered from 1, and those who are sent them.
class Broadcast {
 public:
  using Notice = google::protobuf::MessageLite;
  static constexpr int kNoHead = -2, kNoGrade = 99;  // of a player who has no account

  // A notice of the game server, by its message id. Moves and the result also show in the lists.
  void Add(int type, const Notice& notice);
  // Begins again with another start and what `fill` adds; the watchers get the whole list in one message.
  void Rewrite(const proto::game::StartSetPieceNotify& start, const std::function<void()>& fill);
  void SetTitle(const std::string& title) { brief_.mutable_room_show_config()->set_title(title); }

  const proto::game::RoomKey& Key() const { return brief_.room_key(); }
  proto::broadcast::RoomBriefInfo Brief() const;
  bool IsOver() const { return brief_.state() == proto::broadcast::STATE_OVER; }
  bool IsWatched() const { return !watchers_.empty(); }
  int Stones() const { return stones_; }  // played, and not taken back

  // --- what only some rooms have ---
  std::function<std::vector<proto::game::GameCountdownNotify>()> clocks;  // right now, for who comes in
  struct Estimate {
    int blackRate = -1, blackLead = -10000;  // in 1/10000 and 1/100 point; these values mean none
  };
  std::vector<Estimate> estimates;  // by the number of stones played
  bool isListed = true;             // otherwise it is found only by its key

 private:
  friend class Broadcasts;
  Broadcast(Service& service, int roomType, const QString& title, const proto::game::RoomKey& key);
  void Begin(const proto::game::StartSetPieceNotify& start);
  void Note(int type, const Notice& notice);
  void Tell(int messageId, const Notice& message) const;
  void SendAll(qint64 uid) const;

  Service& service_;
  proto::broadcast::RoomBriefInfo brief_;
  proto::broadcast::AllOperationList operations_;
  std::set<qint64> watchers_;
  int stones_ = 0;
  bool isQuiet_ = false;
};

// The broadcast server (30017) with all its rooms. Whatever has a game to show opens a room, adds the game's
// notices and closes it:
//
//   Broadcast& room = Broadcasts::Of(service).Open(key, proto::broadcast::ROOM_TYPE_NORMAL, title, start);
//   room.Add(proto::game::GC_SET_PIECE_NOTIFY, move);
//   Broadcasts::Of(service).Close(key);
class Broadcasts {
 public:
  using RoomKey = proto::game::RoomKey;
  static constexpr int kServerId = 1, kNotFound = 110101;
  static Broadcasts& Of(Service& service);

  // `start` names the players with their colours, and the rule; values that it leaves out count as 0.
  Broadcast& Open(const RoomKey& key, int roomType, const QString& title,
                  const proto::game::StartSetPieceNotify& start);
  Broadcast* Find(const RoomKey& key);  // none once it is closed
  void Close(const RoomKey& key);
  void CloseWhenLeft(const RoomKey& key);  // some minutes after the end, but not under those who still talk

  const Broadcast* GameOf(qint64 uid) const;     // the running one
  std::vector<const Broadcast*> Listed() const;  // the most interesting first

  // What the next operation of any room suffers on its way to the watchers; for tests.
  enum class Mishap { None, Lost, Doubled, Spoilt };
  Mishap nextMishap = Mishap::None;
  void Restart();  // it no longer knows who watches

  void Serve();

 private:
  using RoomId = std::tuple<int, int, int, qint64>;
  static RoomId IdOf(const RoomKey& key);
  void SetWatching(Broadcast& room, qint64 uid, bool watching);
  template <class Request, class Response>
  void ServeWholeRoom(int messageId);
  void TellClosed(qint64 uid, const RoomKey& key);
  void OnHeartBeat(const Call& call);

  Service* service_ = nullptr;
  std::map<RoomId, std::unique_ptr<Broadcast>> rooms_;
};
