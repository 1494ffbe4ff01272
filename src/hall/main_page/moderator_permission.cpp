/*
 * Sends the permission question to the moderator server and turns its reply into an event. The two
 * halves share no state: the reply itself names the player it is about.
 */
#include "hall/main_page/moderator_permission.h"

#include "foundation/msgs.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "service_desk/messages/gm.pb.h"

using namespace proto::gm;

void ModeratorPermission::Ask(qint64 uid) {
  GmGetPermissionRequest request;
  request.set_uid(uid);
  ChannelMgr::Inst().SendFGWChannelMsg(MTID_GM_GET_PERMISSION, request, ConstCfg::GM_SVR);
}

void ModeratorPermission::OnReply(int result, int messageId, const QByteArray& body) {
  // On a failed or unreadable reply no event is fired, so listeners keep the state they had.
  if (result != 0 || messageId != MTID_GM_GET_PERMISSION) return;
  const auto reply = NetMessage::DecodeProto<GmGetPermissionResponse>(body);
  if (!reply) return;
  // The conversions fix the types inside the Args, which listeners read by position.
  Msgs::Inst().Fire(eEventType::PC_UI_SHOW_GM_ENTRANCE,
                    MakeArgs(reply->is_gm(), int(reply->role()), qint64(reply->uid())));
}
