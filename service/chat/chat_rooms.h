#pragma once

#include <deque>
#include <map>
#include <set>
#include <tuple>

#include "chat/messages/chat.pb.h"
#include "service/handlers.h"

// The public chats (30021, 30022): of the lobby, whose key is all zeros, and of any game or live room. A room
// exists while somebody is in it; its lines are passed on and not kept.
class ChatRooms {
 public:
  using RoomKey = proto::game::RoomKey;
  static ChatRooms& Of(Service& service) { return service.State<ChatRooms>(); }
  void Attach(Service& service);

  // To those in the room; with the lobby's key, or none, to everybody. The text of AT_TOP stays pinned for
  // who comes later, until an empty one takes it down.
  void Announce(const RoomKey& room, proto::chat::AnnouncementType type, const QString& text);
  void Announce(const proto::chat::AnnouncementNotify& notify);
  void Close(const RoomKey& room);
  std::set<qint64> Members(const RoomKey& room) const;

  std::function<void(const RoomKey& room, const Player& speaker, const QString& line)> onSaid;

 private:
  using RoomId = std::tuple<int, int, int, qint64>;
  struct Room {
    std::set<qint64> members;
    std::string topMessage;
    int variations = 0;  // they are numbered as they come
  };

  static RoomId IdOf(const RoomKey& key);
  static RoomKey KeyOf(const RoomId& id);
  void AddManager();
  void AddServer();
  void Enter(qint64 uid, const RoomId& id);
  void Leave(qint64 uid, RoomId id);
  void SendAway(qint64 uid, RoomId id);
  int Say(qint64 uid, const proto::chat::SendMessageRequest& request);

  Service* service_ = nullptr;
  std::map<RoomId, Room> rooms_;
  std::map<qint64, std::deque<RoomId>> roomsOf_;  // the oldest first
};
