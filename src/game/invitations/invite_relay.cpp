/*
 * Carries a message from one client to another by way of NEXA: it is packed field by field into a
 * native record for the service, and the adapter's reply goes out on a dispatcher.
 */
#include "game/invitations/invite_relay.h"

#include "foundation/config/game_define.h"
#include "net/native/nexa_service.h"

bool InviteFriendplayRequestCommand(const V2NMsgTransToClient& data) {
  // Both lengths count UTF-8 bytes, not characters: three Chinese characters make nMsgLen 9.
  const QByteArray transparent = data.szTransparent.toUtf8(), message = data.szMsg.toUtf8();
  NativeRecord request(NEXAMessage::U2TMsgTransToClientMsg);
  request.Set("cmdId", static_cast<int>(NEXAMessage::VantaToNEXA::TransToClientMsg))
      .Set("nTransparentLen", transparent.size())
      .SetBytes("szTransparent", transparent)
      .Set("iGameID", GameDefine::GameId)
      .Set("iClientType", data.iClientType)
      .Set("iServiceTag", data.iServiceTag)
      .Set("dwRecvUin", data.RecvUin)
      .Set("nMsgLen", message.size())
      .SetBytes("szMsg", message);
  if (request.IsComplete()) NEXAService::Inst().OnNEXAMessage(request);
  return request.IsComplete();
}

void InviteFriendplayRspCommand(Dispatcher& dispatcher, const QVariant& reply) {
  dispatcher.Dispatch(InviteRelayEvent::InviteFriendRsp, reply);
}
