#pragma once

#include <QColor>
#include <QDateTime>
#include <QString>

#include <memory>
#include <vector>

#include "engine/clock.h"

namespace proto {
class SetPieceBranch;
namespace chat {
class Color;
}
namespace game {
class RoomKey;
}
}  // namespace proto

// Who wrote a chat line.
struct ChatPlayerInfo {
  enum class OccupationType {
    None,
    Professional,
    WorldChampion_GoldCrown,
    AmateurStrongman,
    NationalChampion_SilverCrown,
    AmateurChampion_IronCrown
  };
  enum class VipType { None, GoldCard, PlatinumCard };
  static constexpr qint64 kSystem = -1;

  qint64 dwUid = 0;  // kSystem: a system line or an announcement; 0: a tip that only this client shows
  QString szNick, userName;
  qint16 nAlbumLen = 0;
  QString szAlbum;
  int iAccountType = 0, iClientType = 0, iReserve1 = 0, grade = 0, iReserve3 = 0;
  int country = 86;
  bool gm_visible = false;  // written as a moderator
  OccupationType occupation = OccupationType::None;
  VipType VIP_type = VipType::None;
  int isAI = 0, isQu6 = 0, gender = 0;
  QString spHonor;  // the name of a badge
  int avatarid = 0;
  QString avatar_url;
};

// One line of any chat. Lines are shared: the manager and every page that lists one hold the same record.
struct ChatInfo {
  enum class Type {
    Unknown = -1,  // lobby lines and local tips
    Word = 1,
    Voice = 3,
    RefBranch = 4,  // a shared variation
    GuideRefBranch = 10,
    GuideWord,
    GuideVoice,
    GuideSQUserWord,
    GuideSQUserVoice,
    GuideGameResult,
    Prompt,
    Reming,  // a system line
    AnnounceAndWarning,
    ImportantAndError,
    GMViewSystemLog,
    AT_Top,  // not listed: it replaces the banner
    AT_Broadcast,
  };
  enum class PunishBroadcastType { NoBroadcast, RoomBroadcast, AllBroadcast };
  enum class PunishType { JinYan = 1, TiChu };

  static constexpr QColor COLOR_PLAYERUI_GM{0xbd, 0x61, 0x00}, MEMBER_COLOR_NONE{0, 0, 0},
      MEMBER_COLOR_GOLD{0x27, 0x7d, 0x39}, MEMBER_COLOR_WHITE_GOLD{0xa0, 0x00, 0xa0},
      CHATMSG_COLOR_RED{0xff, 0x00, 0x00}, CHATMSG_COLOR_PINK{0xff, 0x00, 0xff},
      DEFAULT_COLOR{0x3a, 0x50, 0x45};
  static constexpr quint32 RGB(quint8 r, quint8 g, quint8 b) { return 0xff000000u | b << 16 | g << 8 | r; }

  Type iType = Type::Unknown;
  PunishBroadcastType punishBroadcastType = PunishBroadcastType::RoomBroadcast;
  int iTalkID = 0;
  int ServerType = 0, pcserverid = 0, pcroomid = 0;  // with Create_Time its room; all 0: none
  qint64 Create_Time = 0;
  QString msg_content;  // faces as their shortcuts
  QColor msg_content_color = DEFAULT_COLOR;
  QString msg_content_colorToStr;
  QDateTime receiveTime = Clock::Inst().Now();
  bool is_permanent = false;
  int voice_seconds = 0, branch_type = 0, branch_num = 0;
  std::shared_ptr<proto::SetPieceBranch> set_piece_branch;
  int iNowTime = 0;
  ChatPlayerInfo m_chatPlayerInfo;

  void SetRoom(const proto::game::RoomKey& key);
  bool IsOfRoom(const proto::game::RoomKey& key) const;
  bool HasRoom() const { return pcroomid != 0 || pcserverid != 0; }
  bool IsOwn() const;  // written by the signed-in player

  void CalculateChatContentColor();
  void CovertColorToHtml(const proto::chat::Color& color);
};
using ChatInfoPtr = std::shared_ptr<ChatInfo>;
using ChatLines = std::vector<ChatInfoPtr>;

// The events of lines on Msgs. Both carry a ChatInfoPtr; a second argument true shows the line in
// every room.
struct ChatItemMsg {
  inline static const QString ADD_LOBBY_CHAT_to_List = QStringLiteral("ADD_LOBBY_CHAT_to_List");
  inline static const QString ADD_CHAT_to_List = QStringLiteral("ADD_CHAT_to_List");
};
