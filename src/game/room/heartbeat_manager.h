#pragma once

#include <vector>

#include "engine/args.h"
#include "engine/singleton_mono.h"
#include "game/messages/game.pb.h"

// Keeps the client's presence on the servers alive: the running game, watched rooms, friends, chats and the
// game-server manager, each at its own number of frames.
class HeartbeatManager final : public SingletonMono<HeartbeatManager> {
 public:
  using RoomKey = proto::game::RoomKey;
  static HeartbeatManager& Instance() { return Inst(); }

  void AddRoomKey(const RoomKey& roomKey);  // a broadcast room was entered
  void RemoveRoomKey(const RoomKey& roomKey);
  void ForgetRooms() { liveRoomKeys_.clear(); }
  const std::vector<RoomKey>& LiveRoomKeys() const { return liveRoomKeys_; }

  void OnFGWReconnectSuccess(const Args&) { HeartbeatImmediately(); }
  void HeartbeatImmediately();

 protected:
  void Create() override;
  void Update() override;

 private:
  void LiveHeartbeat();
  void UpdateGameHeartbeat();

  std::vector<RoomKey> liveRoomKeys_;
};
