/*
 * Builds the requests to the chat manager and the chat servers and hands them to the gateway
 * channel, all with the same time-out. Requests about a room start from RequestAbout, which fills
 * in the room key. Texts and variations both start from OwnLine and leave through SendLine, which
 * registers them with LostLines first. Requests to the manager go to server id 0, while those to a
 * chat server take the id from the ChatSvrInfo passed in, so the caller has to know the room's
 * server beforehand.
 */
#include "chat/room/new_game_chat_commands.h"

#include "chat/lost_lines.h"
#include "chat/room/head_address.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "protocol/transit/messages/transit.pb.h"
#include "state/user_info_data.h"

// Fits any request with a room_key field. The key is copied in, so the request doesn't depend on
// the caller's key afterwards.
template <class Request>
static Request RequestAbout(const proto::game::RoomKey& room) {
  Request request;
  *request.mutable_room_key() = room;
  return request;
}

static void LogRoomRequest(const QString& name, const proto::game::RoomKey& room) {
  Log::Info(MT::Chat, name + u": server_type:%1    server_id:%2   room_id:%3     create_time:%4"_s
                                 .arg(room.server_type())
                                 .arg(room.server_id())
                                 .arg(room.room_id())
                                 .arg(room.create_time()));
}

// Fills what a text and a variation have in common: the room and the details of the sender. Self
// is dereferenced unchecked, so it has to be set before a line is sent.
static proto::chat::SendMessageRequest OwnLine(const proto::game::RoomKey& room, int chatType) {
  const User& self = *UserInfoData::Inst().Self;
  auto request = RequestAbout<proto::chat::SendMessageRequest>(room);
  proto::chat::ChatInfo& chat = *request.mutable_chat_info();
  chat.set_sender_uid(self.uid);
  chat.set_client_type(User::clientType());
  chat.set_country(self.country);
  chat.set_local_name((self.nickName.isEmpty() ? self.userName : self.nickName).toStdString());
  chat.set_foreign_name(self.englishname.toStdString());
  chat.set_user_grade(self.grade_old);
  chat.set_chat_type(chatType);
  chat.set_occupation(self.occupation);
  chat.set_ai_certification(self.ai);
  chat.set_amateur_certification(self.qu6);
  chat.set_vip_level(self.member_type);
  return request;
}

// Only SendLine passes a context; for the other requests it stays null.
void NewGameChatCommands::SendNewFgwMessage(int msgId, const google::protobuf::MessageLite& request,
                                            int svrType, int svrId, RequestContext context) {
  ChannelMgr::Inst().SendFGWChannelMsg(msgId, request, svrType, svrId, ChannelMgr::kTimeOut,
                                       std::move(context));
}

void NewGameChatCommands::GetChatSvrInfoByRoomKeyReq(const RoomKey& roomKey) {
  LogRoomRequest(u"GetChatSvrInfoByRoomKeyReq"_s, roomKey);
  SendNewFgwMessage(proto::chat_mgr::GET_CHAT_SVR_INFO_BY_ROOM_KEY,
                    RequestAbout<proto::chat_mgr::GetChatSvrInfoByRoomKeyRequest>(roomKey),
                    ConstCfg::CHAT_SVR_MGR, 0);
}

void NewGameChatCommands::GetMuteInfoReq() {
  SendNewFgwMessage(proto::chat_mgr::GET_MUTE_INFO, proto::chat_mgr::GetMuteInfoRequest(),
                    ConstCfg::CHAT_SVR_MGR, 0);
}

void NewGameChatCommands::EnterRoomReq(const RoomKey& roomKey, const ChatSvrInfo& svrInfo) {
  LogRoomRequest(u"EnterRoomReq"_s, roomKey);
  SendNewFgwMessage(proto::chat::ENTER_ROOM, RequestAbout<proto::chat::EnterRoomRequest>(roomKey),
                    ConstCfg::CHAT_SVR, svrInfo.server_id());
}

void NewGameChatCommands::LeaveRoomReq(const RoomKey& roomKey, const ChatSvrInfo& svrInfo) {
  SendNewFgwMessage(proto::chat::LEAVE_ROOM, RequestAbout<proto::chat::LeaveRoomRequest>(roomKey),
                    ConstCfg::CHAT_SVR, svrInfo.server_id());
}

// Carries a sequence number but no room key, which is why one beat can serve a server with several
// rooms.
void NewGameChatCommands::HeartBeatReq(int localSeq, const ChatSvrInfo& svrInfo) {
  proto::chat::HeartBeatRequest request;
  request.set_local_seq(localSeq);
  SendNewFgwMessage(proto::chat::HEART_BEAT, request, ConstCfg::CHAT_SVR, svrInfo.server_id());
}

void NewGameChatCommands::SendLine(const proto::chat::SendMessageRequest& request, const ChatSvrInfo& svrInfo,
                                   SentLine line) {
  // The id has to be stored before the line is moved into the context, since the context is what
  // carries it along with the request. For a variation the text registered here is empty.
  line.id = LostLines::Inst().Send({LostLines::PlaceOf(line.room), line.text});
  SendNewFgwMessage(proto::chat::SEND_MESSAGE, request, ConstCfg::CHAT_SVR, svrInfo.server_id(),
                    std::make_shared<SentLine>(std::move(line)));
}

void NewGameChatCommands::SendMessageReq(const QString& content, const RoomKey& roomKey,
                                         const ChatSvrInfo& svrInfo, int chatType, bool isRepeated) {
  constexpr int kUploaded = -1, kLastPlainHead = 15;
  const User& self = *UserInfoData::Inst().Self;
  auto request = OwnLine(roomKey, chatType);
  proto::chat::ChatInfo& chat = *request.mutable_chat_info();
  chat.set_content(content.toStdString());
  chat.set_gender(self.gender);
  chat.set_avatar(self.avatarid);
  // Only some heads need an address: with avatarid -1 or 16 it is sent, with 0 or 15 the number
  // alone goes out.
  if (self.avatarid == kUploaded || self.avatarid > kLastPlainHead)
    chat.set_avatar_url(HeadAddress(self).toStdString());
  SendLine(request, svrInfo, {.room = roomKey, .text = content, .isRepeated = isRepeated});
}

void NewGameChatCommands::SendRefBanchReq(const proto::SetPieceBranch& branch, const RoomKey& roomKey,
                                          const ChatSvrInfo& svrInfo, int chatType, bool isRepeated) {
  auto request = OwnLine(roomKey, chatType);
  *request.mutable_chat_info()->mutable_set_piece_branch() = GetSetPieceBranch(branch);
  // The variation is copied into shared ownership, so it outlives the caller's branch while the
  // request is under way.
  SendLine(request, svrInfo,
           {.room = roomKey,
            .variation = std::make_shared<proto::SetPieceBranch>(branch),
            .isRepeated = isRepeated});
}

// The two messages have the same fields under the same numbers.
proto::chat::SetPieceBranch NewGameChatCommands::GetSetPieceBranch(const proto::SetPieceBranch& branch) {
  proto::chat::SetPieceBranch copy;
  // Copies by way of the wire format, which matches fields by number and not by name. A field
  // added to one message therefore needs the same number and type in the other. The Partial calls
  // also accept a branch whose required fields aren't all set.
  copy.ParsePartialFromString(branch.SerializePartialAsString());
  return copy;
}
