/*
 * Keeps who is in which chat room and passes lines and announcements on to them. Attach stores the
 * service and registers the requests, so it has to run before anything else here pushes a message.
 * Enter and Leave keep two views in step: the members of a room, and the rooms of a player in the
 * order he entered them. Say checks a line with ChatGate, rebuilds it from what the server knows
 * and sends it to the members. The room whose key is all zeros stands for everybody.
 */
#include "service/chat/chat_rooms.h"

#include <algorithm>

#include "chat/messages/chat_mgr.pb.h"
#include "net/messages/error.pb.h"
#include "service/chat/chat_gate.h"
#include "service/core/membership.h"
#include "service/players/heads.h"

namespace {

// GET_CHAT_SVR_INFO_BY_ROOM_KEY names this one server for every room.
constexpr int kChatServerId = 1;
constexpr size_t kMostChatRooms = 50;  // of one player: a game's screen never says that it has left
constexpr size_t kMostVariationBytes = 16000;

// Of what a client says about its player, nothing is believed.
void DescribeSender(Service& service, const Player& player, proto::chat::ChatInfo* line) {
  line->set_sender_uid(player.uid);
  line->set_local_name(player.name.toStdString());
  line->set_foreign_name(player.englishName.toStdString());
  line->set_country(player.country);
  line->set_user_grade(player.grade);
  line->set_vip_level(MembershipOf(player));
  line->set_occupation(player.occupation);
  line->set_ai_certification(player.isAi);
  line->set_amateur_certification(player.isAmateurSix);
  line->set_gender(player.gender);
  line->set_avatar(player.avatar);
  line->set_avatar_url(HeadAddress(service, player).toStdString());
  line->set_is_gm_visible(player.IsModerator());
}

}  // namespace

// The four fields make up the identity of a room and the key of the maps; KeyOf turns it back into
// a message.
ChatRooms::RoomId ChatRooms::IdOf(const RoomKey& key) {
  return {key.server_type(), key.server_id(), key.room_id(), key.create_time()};
}

ChatRooms::RoomKey ChatRooms::KeyOf(const RoomId& id) {
  RoomKey key;
  key.set_server_type(std::get<0>(id));
  key.set_server_id(std::get<1>(id));
  key.set_room_id(std::get<2>(id));
  key.set_create_time(std::get<3>(id));
  return key;
}

// Returns a copy, which lets Close go through it while SendAway removes members from the room
// itself.
std::set<qint64> ChatRooms::Members(const RoomKey& room) const {
  const auto found = rooms_.find(IdOf(room));
  return found == rooms_.end() ? std::set<qint64>() : found->second.members;
}

// --- Coming and going ---

void ChatRooms::Enter(qint64 uid, const RoomId& id) {
  // The index creates the room at its first visitor. Entering again changes nothing, so a room
  // stands only once in a player's list, and the room of everybody doesn't count towards the
  // limit.
  if (!rooms_[id].members.insert(uid).second || id == RoomId()) return;
  std::deque<RoomId>& own = roomsOf_[uid];
  own.push_back(id);
  // The 51st room pushes out the one entered longest ago, never the new one.
  if (own.size() > kMostChatRooms) SendAway(uid, own.front());
}

void ChatRooms::Leave(qint64 uid, RoomId id) {
  const auto room = rooms_.find(id);
  if (room == rooms_.end()) return;
  room->second.members.erase(uid);
  std::erase(roomsOf_[uid], id);
  // An empty room is forgotten unless it has a top message, which is kept for those who enter
  // later.
  if (room->second.members.empty() && room->second.topMessage.empty()) rooms_.erase(room);
}

// The id is taken by value: Enter passes the front of the very list from which Leave erases it.
void ChatRooms::SendAway(qint64 uid, RoomId id) {
  proto::chat::RoomCloseNotify notify;
  *notify.mutable_room_key() = KeyOf(id);
  service_->Push(uid, ConstCfg::CHAT_SVR, proto::chat::ROOM_CLOSE, notify);
  Leave(uid, id);
}

void ChatRooms::Close(const RoomKey& room) {
  for (const qint64 uid : Members(room)) SendAway(uid, IdOf(room));
  // Needed after all have left too, since Leave keeps a room that has a top message.
  rooms_.erase(IdOf(room));
}

// --- Lines ---

int ChatRooms::Say(qint64 uid, const proto::chat::SendMessageRequest& request) {
  using namespace proto::chat;
  const auto room = rooms_.find(IdOf(request.room_key()));
  const Player* sender = service_->players().Find(uid);
  // Only members can speak in a room, and a room that doesn't exist gets the same answer as one
  // the sender isn't in.
  if (!sender || room == rooms_.end() || !room->second.members.contains(uid))
    return proto::error::NEC_CHAT_ROOM_NOT_FOUND;
  const auto& sent = request.chat_info();
  // A variation without stones, or one that is too large, isn't refused here but treated as plain
  // text, and its content is then checked like any other line.
  const bool isVariation = sent.chat_type() == TYPE_REF_BRANCH &&
                           !sent.set_piece_branch().set_piece().empty() &&
                           sent.set_piece_branch().ByteSizeLong() <= kMostVariationBytes;
  // The added space keeps a variation without a description from being refused as empty.
  const std::string words = isVariation ? sent.set_piece_branch().desc() + ' ' : sent.content();
  if (const int refusal = ChatGate::Of(*service_).Refusal(uid, words, proto::error::NEC_CHAT_NO_PRIVILEGE))
    return refusal;

  MessageNotify notify;
  *notify.mutable_room_key() = KeyOf(room->first);
  auto* line = notify.mutable_chat_info();
  DescribeSender(*service_, *sender, line);
  // Besides the text or the variation, only the client type is taken from what was sent. Any other
  // chat type goes out as plain text.
  line->set_client_type(sent.client_type());
  line->set_chat_type(isVariation ? TYPE_REF_BRANCH : TYPE_TEXT);
  if (isVariation) {
    *line->mutable_set_piece_branch() = sent.set_piece_branch();
    // Variations are numbered within the room, in the order in which they are said.
    line->set_branch_num(++room->second.variations);
  } else {
    line->set_content(sent.content());
  }
  // The sender is a member too, so he gets his own line back in this way.
  for (const qint64 member : room->second.members)
    service_->Push(member, ConstCfg::CHAT_SVR, MESSAGE_NOTIFY, notify);
  // Called only after the line has gone out, and not for variations.
  if (onSaid && !isVariation) onSaid(notify.room_key(), *sender, QString::fromStdString(words));
  return 0;
}

void ChatRooms::Announce(const RoomKey& room, proto::chat::AnnouncementType type, const QString& text) {
  proto::chat::AnnouncementNotify notify;
  *notify.mutable_room_key() = room;
  notify.set_type(type);
  notify.set_content(text.toStdString());
  Announce(notify);
}

void ChatRooms::Announce(const proto::chat::AnnouncementNotify& notify) {
  const RoomId id = IdOf(notify.room_key());
  // Kept even if nobody is in the room yet, since the index creates it; ENTER_ROOM then hands it
  // to those who come. An empty text clears it.
  if (notify.type() == proto::chat::AT_TOP) rooms_[id].topMessage = notify.content();
  // Goes to all players, not just to those who have entered the room of everybody.
  if (id == RoomId())
    return service_->PushToAll(ConstCfg::CHAT_SVR, proto::chat::ANNOUNCEMENT_NOTIFY, notify);
  for (const qint64 uid : Members(notify.room_key()))
    service_->Push(uid, ConstCfg::CHAT_SVR, proto::chat::ANNOUNCEMENT_NOTIFY, notify);
}

// --- Requests ---

void ChatRooms::AddManager() {
  using namespace proto::chat_mgr;
  service_->On<GetChatSvrInfoByRoomKeyRequest, GetChatSvrInfoByRoomKeyResponse>(
      ConstCfg::CHAT_SVR_MGR, GET_CHAT_SVR_INFO_BY_ROOM_KEY,
      [](const Call&, const auto& request, auto& response) {
        response.set_result(0);
        *response.mutable_room_key() = KeyOf(IdOf(request.room_key()));
        response.mutable_svr_info()->set_server_type(ConstCfg::CHAT_SVR);
        response.mutable_svr_info()->set_server_id(kChatServerId);
      });
  service_->On<GetCountPlayerByRoomKeyRequest, GetCountPlayerByRoomKeyResponse>(
      ConstCfg::CHAT_SVR_MGR, GET_COUNT_PLAYER_BY_ROOM_KEY,
      [this](const Call&, const auto& request, auto& response) {
        const auto isOnline = [this](const auto& entry) { return service_->IsOnline(entry.first); };
        // For the room of everybody the players online are counted, for any other room its
        // members.
        const auto people = IdOf(request.room_key()) == RoomId()
                                ? std::ranges::count_if(service_->players().All(), isOnline)
                                : std::ssize(Members(request.room_key()));
        response.set_result(0);
        *response.mutable_room_key() = request.room_key();
        response.set_count_player(static_cast<int>(people));
      });
  service_->On<GetMuteInfoRequest, GetMuteInfoResponse>(
      ConstCfg::CHAT_SVR_MGR, GET_MUTE_INFO, [this](const Call& call, const auto&, auto& response) {
        const auto mute = ChatGate::Of(*service_).MuteOf(call.uid);
        // Without a mute the answer stays empty, with an end time of 0.
        if (!mute) return;
        response.set_reason(mute->reason.toStdString());
        response.set_end_timestamp(mute->until);
      });
}

void ChatRooms::AddServer() {
  using namespace proto::chat;
  service_->On<EnterRoomRequest, EnterRoomResponse>(
      ConstCfg::CHAT_SVR, ENTER_ROOM, [this](const Call& call, const auto& request, auto& response) {
        Enter(call.uid, IdOf(request.room_key()));
        response.set_result(0);
        *response.mutable_room_key() = request.room_key();
        // Read after Enter, which has made sure that the room exists.
        response.set_top_msg(rooms_[IdOf(request.room_key())].topMessage);
      });
  service_->On<LeaveRoomRequest, LeaveRoomResponse>(
      ConstCfg::CHAT_SVR, LEAVE_ROOM, [this](const Call& call, const auto& request, auto& response) {
        Leave(call.uid, IdOf(request.room_key()));
        response.set_result(0);
        *response.mutable_room_key() = request.room_key();
      });
  service_->On<HeartBeatRequest, HeartBeatResponse>(ConstCfg::CHAT_SVR, HEART_BEAT,
                                                    [](const Call&, const auto& request, auto& response) {
                                                      response.set_result(0);
                                                      response.set_local_seq(request.local_seq());
                                                    });
  service_->On<SendMessageRequest, SendMessageResponse>(
      ConstCfg::CHAT_SVR, SEND_MESSAGE, [this](const Call& call, const auto& request, auto& response) {
        // The answer carries only the code; the line itself comes with MESSAGE_NOTIFY.
        response.set_result(Say(call.uid, request));
        *response.mutable_room_key() = request.room_key();
      });
}

void ChatRooms::Attach(Service& service) {
  // Set first, because the two calls below register their handlers through it.
  service_ = &service;
  AddManager();
  AddServer();
  QObject::connect(&service, &Service::SignedOff, &service, [this](qint64 uid) {
    // Left by itself, because Enter doesn't put the room of everybody into the player's list.
    Leave(uid, RoomId());
    // Goes through a copy, as Leave erases from the list while the loop runs.
    for (const RoomId& id : std::deque(roomsOf_[uid])) Leave(uid, id);
    roomsOf_.erase(uid);
  });
}

void AddChatRooms(Service& service) {
  ChatRooms::Of(service).Attach(service);
  service.Control("announce", [&](const WebRequest& request) {  // to everybody: type, text
    proto::chat::AnnouncementType type;
    if (!AnnouncementType_Parse(request.Field("type").toStdString(), &type)) return WebReply::Status(400);
    // The empty key is the room of everybody, so this reaches all players; a type of AT_TOP also
    // stays as that room's top message.
    ChatRooms::Of(service).Announce({}, type, request.Field("text"));
    return WebReply::Status(200);
  });
}
