#pragma once

#include <QObject>

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <tuple>

#include "chat/messages/chat.pb.h"
#include "chat/messages/chat_mgr.pb.h"
#include "chat/room/chat_info.h"
#include "engine/args.h"
#include "engine/singleton.h"

struct SentLine;

enum class ChatAnnounceType { Text, Link, Room, News };  // what a line links to; Text: nothing

// Both tell keys apart by their values; an absent field counts as 0.
struct RoomKeyComparer {
  bool operator()(const proto::game::RoomKey& a, const proto::game::RoomKey& b) const {
    return std::tuple(a.server_type(), a.server_id(), a.room_id(), a.create_time()) <
           std::tuple(b.server_type(), b.server_id(), b.room_id(), b.create_time());
  }
};
struct ChatSvrComparer {
  bool operator()(const proto::chat_mgr::ChatSvrInfo& a, const proto::chat_mgr::ChatSvrInfo& b) const {
    return std::pair(a.server_type(), a.server_id()) < std::pair(b.server_type(), b.server_id());
  }
};

// The public chat of games, live rooms and the lobby. It asks the chat manager which server holds a room,
// enters there, keeps the rooms alive, and turns what the servers push into the events of ChatItemMsg. A line
// that is sent shows when the server pushes it back.
class ChatManage : public QObject, public SingletonBase<ChatManage> {
 public:
  using RoomKey = proto::game::RoomKey;
  using ChatSvrInfo = proto::chat_mgr::ChatSvrInfo;

  inline static const QString kTopMsg = QStringLiteral("TopMsg");  // the text; the key of its room, as text
  inline static const QString kLinkClicked =
      QStringLiteral("ChatAnnounceTypeClicked");  // what GetChatMsgAT found: kind, target

  void Init();
  static RoomKey LobbyKey();

  // --- Rooms ---
  void LoginNewChat(const RoomKey& roomKey);
  void LogoutNewChat(const RoomKey& roomKey);
  // A page takes a seat while it shows a room. Several may share the room's chat: who gives up the last seat
  // logs out. A seat that is merely dropped leaves the room joined.
  using Seat = std::shared_ptr<const RoomKey>;
  Seat TakeSeat(const RoomKey& roomKey);
  void GiveUpSeat(Seat seat);
  ChatSvrInfo GetChatSvrInfoByRoomKey(const RoomKey& roomKey) const;  // server 0 for a room that isn't joined
  void Clearsvr_info(const RoomKey& roomKey);
  void RefreshSvrInfo();
  void HeartBeat();  // one to each server, however many rooms it holds
  void HeartBeatTimeOut();

  std::map<RoomKey, ChatSvrInfo, RoomKeyComparer> RoomKeySvrInfoDict;
  std::map<ChatSvrInfo, int, ChatSvrComparer> SvrInfoHeartBeatDict;  // with its sequence number

  // --- Sending ---
  void SendChatInfo(const QString& text, const RoomKey& roomKey);
  void SendTrendInfo(const proto::SetPieceBranch& branch, const RoomKey& roomKey);
  void OnLineAnswered(const SentLine& line, int result);  // FgwNetEvents::OverTime when nothing came
  void GetMuteInfo();                                     // a tip then tells why and until when

  // --- Lines ---
  static ChatInfoPtr GetSystemChatInfoByRoomKey(const RoomKey& roomKey, const QString& content);
  // What was said in the lobby since the sign-in, for a page that opens later.
  static constexpr size_t kLobbyLinesKept = 80;
  const ChatLines& LobbyLines() const { return lobbyLines_; }
  // The last lines of a finished game wait here for the page of its broadcast, which gets them once.
  void AddGameToLiveChatRecord(const RoomKey& roomKey, const ChatLines& lines);
  ChatLines GetRecordChatInfo(const RoomKey& roomKey);
  void ClearRecordChatInfo() { gameToLiveChatRecord.clear(); }

  static ChatAnnounceType GetChatMsgAT(const QString& content, QString& result);
  void OnChatMsgClick(const Args& args);

  // --- What the servers say ---
  void GetChatSvrInfoByRoomKeyRsp(const proto::chat_mgr::GetChatSvrInfoByRoomKeyResponse& reply);
  void MuteNotifly(const proto::chat_mgr::GetMuteInfoResponse& reply);
  void EnterRoomRsp(const proto::chat::EnterRoomResponse& reply);
  void LeaveRoomRsp(const proto::chat::LeaveRoomResponse& reply);
  void RoomCloseNotify(const proto::chat::RoomCloseNotify& notify);
  void HeartBeatRsp(const proto::chat::HeartBeatResponse& reply);
  void SendMessageRsp(const proto::chat::SendMessageResponse& reply);
  void MessageNotify(const proto::chat::MessageNotify& notify);
  void Announcement_notifyReq(const proto::chat::AnnouncementNotify& notify);

  static QString CalculateHonorSpriteName(const proto::chat::MessageNotify& notify);
  static ChatInfo::Type ConvertChatType(int type);
  static proto::SetPieceBranch ConvertPieceBranch(const proto::chat::SetPieceBranch& branch);

 private:
  void LookUpAgain();
  void OfferTrendAgain(const proto::SetPieceBranch& branch, const RoomKey& roomKey);  // it may be lost
  void Forget();
  void AddLobbyLine(const ChatInfoPtr& line);
  void ReceiveLobbyMessage(const proto::chat::MessageNotify& notify);
  void NotifyToChatInfo(const proto::chat::MessageNotify& notify);
  void AnnouncementNotifyToClassRoom(const ChatInfoPtr& info);

  std::set<RoomKey, RoomKeyComparer> wanted_;  // joined, or on the way into it
  std::set<RoomKey, RoomKeyComparer> inside_;  // of these
  std::map<RoomKey, std::weak_ptr<const RoomKey>, RoomKeyComparer> seats_;
  ChatLines lobbyLines_, gameToLiveChatRecord;
  std::optional<RoomKey> recordRoomkey;
};
