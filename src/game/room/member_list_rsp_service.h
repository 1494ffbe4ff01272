#pragma once

#include <QByteArray>
#include <QString>

#include "engine/singleton.h"
#include "game/messages/game.pb.h"
#include "players/messages/user_list_room.pb.h"

// Hands what the member-list server says to the screen of the room concerned: as an event whose key is the
// message's name and the room.
//   Msgs::Inst().Reg(MemberListRspService::Key(proto::user_list_room::SUBSCRIBE_ROOM, roomKey), this, …);
//   the argument: std::shared_ptr<const proto::user_list_room::SubscribeRoomResponse>, and so on; the number
//   of users (int) for ROOM_USER_COUNT_NOTIFY
class MemberListRspService : public SingletonBase<MemberListRspService> {
 public:
  static QString Key(proto::user_list_room::MessageID message, const proto::game::RoomKey& roomKey);
  void Process(int result, int messageId, const QByteArray& body);
};
