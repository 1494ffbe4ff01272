#pragma once

#include <functional>

#include "board/model/board_types.h"
#include "board/model/rich_comment.h"

namespace proto {
class ReferencePoint;
namespace game {
class SetPiece;
}
}  // namespace proto

enum class SetPieceType : int { SPT_NORMAL = 0, SPT_BM = 1 };
enum class StoneAction : int { ST_NULL = 0, ST_SETPIECE = 1, ST_SKIPROUND = 2, ST_RETRACT = 3 };

// The side or corner of a board in which something lies.
enum class RectDirect : int {
  None = 0,
  Top = 1,
  Left = 2,
  Right = 4,
  Bottom = 8,
  TopLeft = 3,
  TopRight = 5,
  BottomLeft = 10,
  BottomRight = 12,
  Middle = 22,
};

// A mark on the board. The letters and numbers of RPT_ALPHABET and RPT_NUMBER marks are given by the board
// when it shows them.
struct ReferencePoint {
  ReferencePointType type = ReferencePointType::RPT_NONE;
  int x = 0;
  int y = 0;
  char16_t character = 0;

  ReferencePoint() = default;
  ReferencePoint(int x, int y, ReferencePointType type, char16_t character = 0)
      : type(type), x(x), y(y), character(character) {}
  void fromProto(int packed);
  bool operator==(const ReferencePoint&) const = default;
};
using ReferencePoints = Vector<ReferencePoint>;

// An explanation on a point of a problem.
struct ExplainPoint {
  ReferencePointType type = ReferencePointType::RPT_NONE;
  int x = 0;
  int y = 0;
  QString context;

  ExplainPoint() = default;
  ExplainPoint(int x, int y, const QString& context, ReferencePointType type)
      : type(type), x(x), y(y), context(context) {}
  void fromProto(int packed);
};

// One move or setup stone with its comments and marks. Lines hold moves by reference (SetPiecePtr): a comment
// added in one line is seen in every line with that move.
class SetPiece {
 public:
  static constexpr int MAX_REFERENCE_POINT_NUM_PER_TYPE = 300;

  StoneColor side = StoneColor::SC_NONE;  // SC_NONE: only marks
  int x = 0;
  int y = 0;
  SetPieceType type = SetPieceType::SPT_NORMAL;
  QString comment;
  SP_RichCommentArray spRichCommentAry;
  ReferencePoints referencePoints;

  SetPiece() = default;
  SetPiece(int x, int y, StoneColor side) : side(side), x(x), y(y) {}

  // Only the tree of a problem holds passes: there the reply to a move may be to do nothing.
  static SetPiece Pass(StoneColor side) { return {-1, -1, side}; }
  bool IsPass() const { return x == -1 && y == -1; }
  bool IsStone() const { return ChessUtil::IsStone(side) && !IsPass(); }

  void fromProto(int packed);  // an entry of a packed move list: a stone, or one more mark
  void fromProto(const proto::game::SetPiece& record);
  bool fromProto(const proto::Comment& record);  // false, nothing changed: without set_piece_type
  void fromProto(const proto::ReferencePoint& record);
  int toProto() const { return ChessUtil::GetServerSetPiece(x, y, side); }
  bool ParseRichCommentFromJsonValue(const Json& value) { return spRichCommentAry.ParseFromJsonValue(value); }

  // Moves a stone of a board of `source` lines, with its marks, to its place on one of `dest` lines that
  // keeps the given corner.
  SetPiece& TransSetpiece(RectDirect direct, int source, int dest);

  // False when there are already too many marks of the type.
  bool setReferencePoint(int x, int y, ReferencePointType type, char16_t character = 0);
  // Of the first mark at the point: 3 when it was removed, 4 when one of another type took its place, -1
  // without.
  int delReferencePoint(int x, int y, ReferencePointType type, char16_t character = 0);

  // How many marks of the last move the user has stepped to (-1: all); a new mark drops the ones beyond. The
  // registry of rooms tells where the number stands.
  inline static std::function<int*()> shownMarks;

  void CopyParts(CloneContext& copy) { copy(spRichCommentAry); }
};
using SetPiecePtr = std::shared_ptr<SetPiece>;
using SetPieces = Vector<SetPiecePtr>;
// Setup stones. A record's tree and board hold the same list.
using SetPiecesPtr = std::shared_ptr<SetPieces>;

// A move together with the variation in which it lies; 0, 0 for the line itself.
struct SetPieceEx {
  SetPiecePtr _setPiece;
  int _branchRound = 0;
  int _branchIndex = 0;
};

// One action of a game that is rebuilt after a reconnection.
struct SetPieceAction {
  StoneAction actiontype = StoneAction::ST_NULL;
  StoneColor side = StoneColor::SC_NONE;
  int seatid = 0;
  int x = 0;
  int y = 0;

  SetPieceAction() = default;
  SetPieceAction(StoneAction type, StoneColor side, int x, int y)
      : actiontype(type), side(side), x(x), y(y) {}
};

// The smallest rectangle around some points; empty at first.
class ChessRect {
 public:
  SetPiecePtr topleft;
  SetPiecePtr rightbottom;

  ChessRect() = default;
  ChessRect(const SetPiece& topleft, const SetPiece& rightbottom);
  bool empty() const { return !topleft; }
  void SetRect(const SetPiece& piece);     // grows to hold the point
  void MergeRect(const ChessRect& other);  // grows to hold the other
  // The corner of `another` to which this rectangle is nearer.
  RectDirect GetDirectInAnother(const ChessRect& another) const;
};
