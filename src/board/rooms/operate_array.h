#pragma once

#include "board/model/board_types.h"
#include "board/model/vector.h"

class QString;
namespace proto::game {
class RoomKey;
class SetPieceNotify;
}  // namespace proto::game

enum class EMOperateType : int { OT_SETPIECE = 1, OT_UNDO = 2, OT_SKIPROUND = 3 };

// One action of a recorder who enters a real game.
struct SetOperate {
  EMOperateType type{};
  int branchround = 0;
  int set_piece = 0;  // the packed move

  SetOperate() = default;
  SetOperate(EMOperateType type, int round, int x, int y, StoneColor color)
      : type(type), branchround(round), set_piece(ChessUtil::GetServerSetPiece(x, y, color)) {}
  bool operator==(const SetOperate&) const = default;
};

// The recorder's actions with their running number. It is stored as text between two visits to the room.
class OperateArray : public Vector<SetOperate> {
 public:
  void PutOperate(const SetOperate& operate);
  void PopOperate();  // the number goes down even when the list is empty
  void Reset();
  void SetLocalSeq(int seq) { localseq = seq; }
  int GetLocalSeq() const { return localseq; }
  OperateArray GetDifArray(int seq) const;  // the actions after that number
  std::vector<proto::game::SetPieceNotify> GetSetPieceNotifyList() const;

  QString ToJsonString(int64_t uid, const proto::game::RoomKey& roomKey) const;
  bool FromJson(const QString& json, int64_t& uid,
                proto::game::RoomKey& roomKey);  // false, and empty: not readable

 private:
  int localseq = 0;
};
