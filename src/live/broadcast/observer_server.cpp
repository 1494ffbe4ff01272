/*
 * Sends the watcher-counting server word of entering, leaving and staying in a room, and logs its
 * answers. The three room messages differ in type and number alone, so they share TellObservers,
 * which fills in the room key. Answers arrive in ObserverSvrProcess, which changes no state here.
 */
#include "live/broadcast/observer_server.h"

#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "live/messages/ob_member.pb.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"

namespace observers = proto::ob_member;

// Works for any request type that has a room key field.
template <class Request>
static void TellObservers(int msgID, const proto::game::RoomKey& roomKey) {
  Request request;
  *request.mutable_room_key() = roomKey;
  ChannelMgr::Inst().SendFGWChannelMsg(msgID, request, ConstCfg::OB_MEMBER_SVR);
}

void ObserverServerCommand::UserEnterRoomRequest(const proto::game::RoomKey& roomKey) {
  TellObservers<observers::UserEnterRoomRequest>(observers::USER_ENTER_ROOM, roomKey);
}

void ObserverServerCommand::UserLeaveRoomRequest(const proto::game::RoomKey& roomKey) {
  TellObservers<observers::UserLeaveRoomRequest>(observers::USER_LEAVE_ROOM, roomKey);
}

void ObserverServerCommand::USER_ROOM_HEARTBEAT(const proto::game::RoomKey& roomKey) {
  TellObservers<observers::UserRoomHeartbeatRequest>(observers::USER_ROOM_HEARTBEAT, roomKey);
}

// The heartbeat type merely serves as an empty message here: no room key is set, whatever the
// number.
void ObserverServerCommand::SendMsgToGameSvrMgr(int msgID) {
  ChannelMgr::Inst().SendFGWChannelMsg(msgID, observers::UserRoomHeartbeatRequest(), ConstCfg::OB_MEMBER_SVR);
}

void ObserverServerService::ObserverSvrProcess(int result, int msgID, const QByteArray& bytes) {
  static const std::map<int, QString> answers = {
      {observers::USER_ENTER_ROOM, u"USER_ENTER_ROOM"_s},
      {observers::USER_LEAVE_ROOM, u"UserLeaveRoomResponse"_s},
      {observers::USER_ROOM_HEARTBEAT, u"UserRoomHeartbeatResponse"_s}};
  // The name is empty for a number the enum doesn't have, hence the number in each log line.
  const QString name = QString::fromStdString(observers::OBMemberSvrMessageID_Name(msgID));
  Log::Info(
      MT::Live,
      u"ObserverServerService ObserverSvrProcess msgID: %1 proto: %2 result : %3"_s.arg(msgID).arg(name).arg(
          result));
  // Failures return first, so a failed message is logged as such even when its number is not among
  // the answers.
  if (result != 0)
    return Log::Error(
        MT::Live,
        u"OBMemberSvrMessageID msgID: %1 type: %2 can't reach . error: %3"_s.arg(msgID).arg(name).arg(
            result));
  // Also guards answers.at below, which would throw for an unlisted number.
  if (!answers.contains(msgID)) return gaps::NoHandler(u"message %1"_s.arg(msgID));
  // The three have one form.
  if (!NetMessage::DecodeProto<observers::UserRoomHeartbeatResponse>(bytes))
    Log::Error(MT::Live, answers.at(msgID) + u" rsp is null"_s);
}
