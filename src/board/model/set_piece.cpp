/*
 * Fills moves, marks and comments from their wire forms, edits the marks of a move and measures
 * the rectangle around points. Packed integers are split by ChessUtil into column, line and a
 * value, and in a move list that value decides between a stone and one more mark.
 * GetDirectInAnother names a corner in the form that TransSetpiece takes to carry a stone to a
 * board of another size.
 */
#include "board/model/set_piece.h"

#include "game/messages/game_players.pb.h"
#include "protocol/transit/messages/transit.pb.h"

void ReferencePoint::fromProto(int packed) {
  ChessUtil::ParseRefPoint(packed, x, y, type);
}
void ExplainPoint::fromProto(int packed) {
  ChessUtil::ParseRefPoint(packed, x, y, type);
}

void SetPiece::fromProto(int packed) {
  using enum ReferencePointType;
  // In a move list the marks follow the two colours, with arrow and cross in exchanged places.
  static constexpr ReferencePointType kMarks[] = {RPT_ALPHABET, RPT_NUMBER, RPT_TRIANGLE, RPT_SQUARE,
                                                  RPT_CIRCLE,   RPT_ARROW,  RPT_X};
  int column, line, value;
  ChessUtil::ParseXYInt(packed, column, line, value);
  if (value <= 2) {
    x = column;
    y = line;
    side = static_cast<StoneColor>(value);
    return;
  }
  // Values from 3 up index the table: 8 gives 5, the arrow, and 9 gives 6, the cross. A value past
  // the table still adds a mark, of type RPT_NONE.
  const size_t mark = value - 3;
  referencePoints.push_back({column, line, mark < std::size(kMarks) ? kMarks[mark] : RPT_NONE});
}

void SetPiece::fromProto(const proto::game::SetPiece& record) {
  x = record.x();
  y = record.y();
  side = static_cast<StoneColor>(record.color());
}

bool SetPiece::fromProto(const proto::Comment& record) {
  if (!record.has_set_piece_type()) return false;
  type = static_cast<SetPieceType>(record.set_piece_type());
  comment = QString::fromStdString(record.comment());
  spRichCommentAry.FromProto(record);
  return true;
}

void SetPiece::fromProto(const proto::ReferencePoint& record) {
  referencePoints.clear();
  for (const int packed : record.ref_point()) {
    ReferencePoint mark;
    mark.fromProto(packed);
    referencePoints.push_back(mark);
  }
}

// Only the sides away from the kept corner shift: from 13 to 19 lines, TopRight adds 6 to x and
// leaves y. A pass must stay at -1, -1, or IsPass would no longer know it.
SetPiece& SetPiece::TransSetpiece(RectDirect direct, int source, int dest) {
  const bool right = direct == RectDirect::TopRight || direct == RectDirect::BottomRight;
  const bool bottom = direct == RectDirect::BottomLeft || direct == RectDirect::BottomRight;
  const int dx = right ? dest - source : 0, dy = bottom ? dest - source : 0;
  if (!IsPass()) {
    x += dx;
    y += dy;
  }
  for (ReferencePoint& mark : referencePoints) {
    mark.x += dx;
    mark.y += dy;
  }
  return *this;
}

bool SetPiece::setReferencePoint(int atX, int atY, ReferencePointType kind, char16_t) {
  // The trim comes before the count below, so marks dropped here don't use up the limit. With 5
  // marks and 2 shown, the last 3 go; -1 then shows all again.
  if (int* shown = shownMarks ? shownMarks() : nullptr) {
    if (*shown >= 0 && *shown < referencePoints.size()) referencePoints = referencePoints.range(0, *shown);
    *shown = -1;
  }
  const auto same = std::count_if(
      referencePoints.begin(), referencePoints.end(),
      [&](const ReferencePoint& mark) { return mark.type == kind && (mark.x != atX || mark.y != atY); });
  if (same >= MAX_REFERENCE_POINT_NUM_PER_TYPE) return false;
  referencePoints.push_back({atX, atY, kind});
  return true;
}

// The replacement goes to the end of the list, so a changed mark also becomes the newest one.
int SetPiece::delReferencePoint(int atX, int atY, ReferencePointType kind, char16_t character) {
  for (int i = 0; i < referencePoints.size(); ++i) {
    const ReferencePoint mark = referencePoints[i];
    if (mark.x != atX || mark.y != atY) continue;
    referencePoints.erase(i);
    if (mark.type == kind) return 3;
    referencePoints.push_back({atX, atY, kind, character});
    return 4;
  }
  return -1;
}

ChessRect::ChessRect(const SetPiece& topleft, const SetPiece& rightbottom)
    : topleft(std::make_shared<SetPiece>(topleft)), rightbottom(std::make_shared<SetPiece>(rightbottom)) {}

void ChessRect::SetRect(const SetPiece& piece) {
  if (empty()) {
    topleft = std::make_shared<SetPiece>(piece.x, piece.y, piece.side);
    // The corners need separate objects: with a shared one, growing one corner would move the
    // other.
    rightbottom = std::make_shared<SetPiece>(*topleft);
    return;
  }
  topleft->x = std::min(topleft->x, piece.x);
  topleft->y = std::min(topleft->y, piece.y);
  rightbottom->x = std::max(rightbottom->x, piece.x);
  rightbottom->y = std::max(rightbottom->y, piece.y);
}

void ChessRect::MergeRect(const ChessRect& other) {
  if (other.empty()) return;
  SetRect(*other.topleft);
  SetRect(*other.rightbottom);
}

// Compares the gaps on opposite sides. Columns 2 to 5 within 0 to 18 leave 2 and 13, so Left;
// equal gaps give Right or Bottom. The corner values are sums of two sides, as in Left 2 + Bottom
// 8 = BottomLeft 10.
RectDirect ChessRect::GetDirectInAnother(const ChessRect& another) const {
  if (empty() || another.empty()) return RectDirect::None;
  const bool left = topleft->x - another.topleft->x < another.rightbottom->x - rightbottom->x;
  const bool top = topleft->y - another.topleft->y < another.rightbottom->y - rightbottom->y;
  const auto sum = (left ? RectDirect::Left : RectDirect::Right);
  return static_cast<RectDirect>(static_cast<int>(sum) +
                                 static_cast<int>(top ? RectDirect::Top : RectDirect::Bottom));
}
