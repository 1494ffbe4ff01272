#pragma once

#include <QString>

#include <map>
#include <optional>

#include "engine/singleton.h"
#include "live/messages/broadcast_svr_mgr.pb.h"

// What the lists know of a broadcast room.
struct LiveInfoStruct {
  static constexpr int kTournament = 1, kOnline = 2, kByPlayer = 4, kWithoutGrades = 8;  // IShowType

  bool IsHasGuide() const { return IShowType == kTournament; }  // with commentary and win rates
  bool IsGMLivingRoom() const { return IShowType == kTournament || IShowType == kByPlayer; }

  int BoardSize = 19;
  QString RoomName, RoomID;
  int RoomPeopleNum = 0;
  int PCSrvID = 0, PCRoomID = -1;
  int SvrType = 0, SvrID = 0;
  int IGameID = 369, IShowID = 0, IShowType = 0;
  // Of the player listed last: his client, colour, grade, head and country.
  int IClientType = 0, IReserver1 = 0, IReserver2 = 0, IReserver3 = 0, IReserver4 = 0;
  qint64 CreateTime = 0;
  QString ChessID;  // comes with the game's start
  bool is_betting_room = false;
  int Status = 0;  // a proto::broadcast::RoomState
  std::optional<proto::broadcast::UserInfo> blackPlayer, whitePlayer;
};

// One for every room that was looked at.
class LiveInfoMgr : public SingletonBase<LiveInfoMgr> {
 public:
  LiveInfoStruct& GetLiveInfo(const QString& strName) { return m_dicLiveInfo[strName]; }
  LiveInfoStruct& GetLiveInfo(const proto::game::RoomKey& roomKey);

  // False, and nothing changed, when the summary doesn't say on which server its room is.
  static bool SetLiveInfo(LiveInfoStruct& liveinfo, const proto::broadcast::RoomBriefInfo& info);
  static bool SetLiveInfo(LiveInfoStruct& liveinfo,
                          const proto::broadcast_svr_mgr::SortedRoomBriefInfo& entry) {
    return SetLiveInfo(liveinfo, entry.room_info());
  }

 private:
  std::map<QString, LiveInfoStruct> m_dicLiveInfo;
};

// "The current room" of the older protocols, which knew only one. Rooms of the broadcast servers don't set
// it.
struct LiveInfo {
  inline static int PCRoomID = -1, Game_type = 0, SvrType = 0, _PCSrvID = 0;
  static int PCSrvID();
  static bool UndoTakesTwoMoves() { return Game_type == 6 && SvrType == 20010; }
};
