/*
 * Hands out the rooms and keeps them alive. Single rooms sit in members and the others in maps
 * keyed by book id, name or room key string, and nearly all are built on first request. Callers
 * get shared pointers, so removing a room here drops the manager's hold but doesn't destroy a room
 * that someone still uses.
 */
#include "board/rooms/room_manage.h"
#include "engine/literals.h"

#include <QDebug>

#include "board/problems/lad_room.h"
#include "foundation/tools/common_tool.h"
#include "game/messages/game.pb.h"

namespace {

template <class T>
std::shared_ptr<T> GetOrMake(std::shared_ptr<T>& room) {
  // The parameter is a reference to the stored slot, so the new room is kept there and the next
  // call finds it.
  if (!room) room = std::make_shared<T>();
  return room;
}

template <class Rooms>
void Remove(Rooms& rooms, const char* what, const QString& key) {
  qInfo().noquote() << QString::fromUtf8(what) + key;
  // An unknown key erases nothing, though the log line above is written all the same.
  rooms.erase(key);
}

}  // namespace

RoomManage::~RoomManage() {
  // The callback set in Init captures this manager and must not outlive it.
  SetPiece::shownMarks = nullptr;
}

void RoomManage::Init() {
  // The room is looked up at each call, so a reference room made after Init is found; until then
  // the result is null.
  SetPiece::shownMarks = [this]() -> int* {
    return m_refbookroom ? m_refbookroom->GetChessData().boardData().ShownMarks() : nullptr;
  };
}

std::shared_ptr<PlayRoom> RoomManage::PlayRoomInst() {
  return GetOrMake(m_playeroom);
}

bool RoomManage::IsPlayerInNormalGame() const {
  // Tests the member directly instead of calling PlayRoomInst, so that asking doesn't create a
  // room.
  return m_playeroom && m_playeroom->GetGameTime().GetGameState() >= RoomGameStatus::RGS_PLAY;
}

std::shared_ptr<ChessbookRoom> RoomManage::GetChessbookRoom(const QString& bookId) const {
  const auto room = m_dicBookRoom.find(bookId);
  // An unknown id yields a new room that isn't stored: the result is never null, but changes to it
  // are lost to later lookups.
  return room == m_dicBookRoom.end() ? std::make_shared<ChessbookRoom>() : room->second;
}

std::shared_ptr<ChessbookRoom> RoomManage::GetBookRoom(const QString& bookId, const GamePtr& game,
                                                       const ChessData* chess,
                                                       const PCChessBookPtr& chessbook) {
  std::shared_ptr<ChessbookRoom>& room = m_dicBookRoom[bookId];
  // The arguments count only when the room is first made; later calls with the same id return it
  // unchanged.
  if (!room) {
    room = std::make_shared<ChessbookRoom>();
    room->SetChessbookData(game, chess);
    room->chessbook = chessbook;
    // Without a chessbook the header stays as SetChessbookData left it.
    if (chessbook) {
      Game& header = room->Game();
      header.SetResult(static_cast<StoneColor>(chessbook->winner), chessbook->points, chessbook->reason, {});
      header.GetWhitePlayer()->set_uid(chessbook->white_uid);
      header.GetBlackPlayer()->set_uid(chessbook->black_uid);
      header.rule().SetGameType(ChangeChessBookTypeToGameType(chessbook->gameType));
      header.rule().setChineseRule(chessbook->rule == 1);
    }
  }
  qInfo().noquote() << u"加入棋谱房间："_s + bookId;
  return room;
}

void RoomManage::RemoveBookRoom(const QString& bookId) {
  Remove(m_dicBookRoom, "移除棋谱房间：", bookId);
}

GameType RoomManage::ChangeChessBookTypeToGameType(PCChessBookType type) {
  switch (type) {
    case PCChessBookType::SJJ:
      return GameType::GT_PROMOTION;
    case PCChessBookType::YYS:
      return GameType::GT_FRIENDLY;
    case PCChessBookType::ZB:
      return GameType::GT_LIVE;
    case PCChessBookType::JJ:
      return GameType::GT_EXPLAIN;
    case PCChessBookType::DS:
      return GameType::GT_TOURNAMENT;
    case PCChessBookType::BS:
      return GameType::GT_MATCH;
    case PCChessBookType::JiPu:
      return GameType::GT_RECORDCHESS;
    default:
      return GameType::GT_UNKNOWN;
  }
}

std::shared_ptr<LiveRoom> RoomManage::GetCurRecordBookRoom() {
  // This room is separate from the keyed live rooms, so RemoveLiveRoom doesn't reach it.
  return GetOrMake(m_liveroom);
}

std::shared_ptr<LiveRoom> RoomManage::GetLiveRoom(const RoomKeyPtr& roomKey) {
  // The key is dereferenced at once and must not be null. Equal key strings share one room, which
  // keeps the key object it was made with.
  std::shared_ptr<LiveRoom>& room = m_dicLiveRoom[CommonTool::GetRoomKeyString(*roomKey)];
  if (!room) GetOrMake(room)->roomKey = roomKey;
  return room;
}

std::shared_ptr<LiveRoom> RoomManage::GetLiveRoom(const proto::game::RoomKey& roomKey) {
  // Copies the key, so the room doesn't depend on the caller's object.
  return GetLiveRoom(std::make_shared<proto::game::RoomKey>(roomKey));
}

void RoomManage::RemoveLiveRoom(const proto::game::RoomKey& roomKey) {
  Remove(m_dicLiveRoom, "移除观战房间：", CommonTool::GetRoomKeyString(roomKey));
}

std::shared_ptr<RefBookRoom> RoomManage::GetRefBookRoom() {
  return GetOrMake(m_refbookroom);
}

std::shared_ptr<RefBookRoom> RoomManage::GetRefBookRoom(const QString& name) {
  return GetOrMake(m_dicRefRoom[name]);
}

std::shared_ptr<RefBookRoom> RoomManage::GetRefBookRoom(const proto::game::RoomKey& roomKey) {
  return GetRefBookRoom(CommonTool::GetRoomKeyString(roomKey));
}

void RoomManage::RemoveRefRoom(const QString& key) {
  Remove(m_dicRefRoom, "移除试下房间：", key);
}

std::shared_ptr<LADRoom> RoomManage::GetLADRoom() {
  return GetOrMake(m_ladRoom);
}

std::shared_ptr<LADRoom> RoomManage::GetNewLADRoom() {
  // Replaces the stored room: GetLADRoom returns the new one from now on, while earlier holders
  // keep the old.
  return m_ladRoom = std::make_shared<LADRoom>();
}
