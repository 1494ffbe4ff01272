/*
 * Fills in and compares the parts of a chat line that need more than an assignment: its room,
 * whether it is the player's own, and its colours.
 */
#include "chat/room/chat_info.h"

#include "chat/messages/chat.pb.h"
#include "state/user_info_data.h"

static QColor ColorOfSender(const ChatPlayerInfo& sender) {
  using Occupation = ChatPlayerInfo::OccupationType;
  using Vip = ChatPlayerInfo::VipType;
  const Occupation title = sender.occupation;
  // The first match wins: a moderator's colour hides a title, and a title hides a card. A
  // professional with a gold card is therefore pink.
  if (sender.gm_visible) return ChatInfo::COLOR_PLAYERUI_GM;
  if (title == Occupation::Professional || title == Occupation::AmateurChampion_IronCrown)
    return ChatInfo::CHATMSG_COLOR_PINK;
  if (title == Occupation::WorldChampion_GoldCrown || title == Occupation::NationalChampion_SilverCrown)
    return ChatInfo::CHATMSG_COLOR_RED;
  if (sender.VIP_type == Vip::PlatinumCard) return ChatInfo::MEMBER_COLOR_WHITE_GOLD;
  if (sender.VIP_type == Vip::GoldCard) return ChatInfo::MEMBER_COLOR_GOLD;
  return ChatInfo::DEFAULT_COLOR;
}

void ChatInfo::SetRoom(const proto::game::RoomKey& key) {
  ServerType = key.server_type();
  pcserverid = key.server_id();
  pcroomid = key.room_id();
  Create_Time = key.create_time();
}

bool ChatInfo::IsOfRoom(const proto::game::RoomKey& key) const {
  return ServerType == key.server_type() && pcserverid == key.server_id() && pcroomid == key.room_id() &&
         Create_Time == key.create_time();
}

bool ChatInfo::IsOwn() const {
  return m_chatPlayerInfo.dwUid == UserInfoData::Inst().Self->uid;
}

void ChatInfo::CalculateChatContentColor() {
  // Reads the sender's uid, title, card and moderator flag, so these have to be set before.
  msg_content_color = IsOwn() ? DEFAULT_COLOR : ColorOfSender(m_chatPlayerInfo);
}

void ChatInfo::CovertColorToHtml(const proto::chat::Color& color) {
  // The name has the form #rrggbb; 255, 128, 0 becomes FF8000.
  msg_content_colorToStr = QColor(qRgb(color.r(), color.g(), color.b())).name().mid(1).toUpper();
}
