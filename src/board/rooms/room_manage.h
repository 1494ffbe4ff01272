#pragma once

#include <map>

#include "board/rooms/live_room.h"
#include "board/rooms/local_room.h"
#include "board/rooms/play_room.h"
#include "engine/singleton.h"

class LADRoom;

// The rooms of the process. Single ones: the user's own game, the game being recorded, the current try-play
// room and the current problem. Others are kept under a record's id, a room key or a name. Whoever shows a
// room keeps the pointer, so a room removed here lives on with its screen.
class RoomManage : public SingletonBase<RoomManage> {
 public:
  ~RoomManage();
  void Init();

  std::shared_ptr<PlayRoom> PlayRoomInst();
  void RemovePlayRoomInst() { m_playeroom.reset(); }
  bool IsPlayerInNormalGame() const;

  std::shared_ptr<ChessbookRoom> GetChessbookRoom(const QString& bookId) const;  // a new one when unknown
  std::shared_ptr<ChessbookRoom> GetBookRoom(const QString& bookId, const GamePtr& game,
                                             const ChessData* chess, const PCChessBookPtr& chessbook);
  bool HasBookRoom(const QString& bookId) const { return m_dicBookRoom.contains(bookId); }
  void RemoveBookRoom(const QString& bookId);
  static GameType ChangeChessBookTypeToGameType(PCChessBookType type);

  std::shared_ptr<LiveRoom> GetCurRecordBookRoom();
  void RemoveCurRecordBookRoom() { m_liveroom.reset(); }
  // What a broadcast sent when it was entered, for the page that opens next. Nothing is ever played in this
  // room: who watches finds the game in RoomFollower::Room().
  std::shared_ptr<LiveRoom> GetLiveRoom(const RoomKeyPtr& roomKey);
  std::shared_ptr<LiveRoom> GetLiveRoom(const proto::game::RoomKey& roomKey);
  void RemoveLiveRoom(const proto::game::RoomKey& roomKey);

  std::shared_ptr<RefBookRoom> GetRefBookRoom();
  void SetCurrentActiveChessbookRoom(std::shared_ptr<RefBookRoom> room) { m_refbookroom = std::move(room); }
  std::shared_ptr<RefBookRoom> GetRefBookRoom(const QString& name);
  std::shared_ptr<RefBookRoom> GetRefBookRoom(const proto::game::RoomKey& roomKey);
  void RemoveRefRoom(const QString& key);

  std::shared_ptr<LADRoom> GetLADRoom();
  std::shared_ptr<LADRoom> GetNewLADRoom();

 private:
  std::shared_ptr<PlayRoom> m_playeroom;
  std::shared_ptr<LiveRoom> m_liveroom;
  std::shared_ptr<RefBookRoom> m_refbookroom;
  std::shared_ptr<LADRoom> m_ladRoom;
  std::map<QString, std::shared_ptr<ChessbookRoom>> m_dicBookRoom;
  std::map<QString, std::shared_ptr<LiveRoom>> m_dicLiveRoom;
  std::map<QString, std::shared_ptr<RefBookRoom>> m_dicRefRoom;
};
