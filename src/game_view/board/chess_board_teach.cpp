/*
 * Runs two boards whose stones are handed in from outside: one for lessons, which works out
 * captures itself, and a small one that shows a position. A dropped stone is drawn into picture_
 * first; then EatPieceCheck finds the neighbouring groups it leaves without a liberty, gives them
 * to takenStones for the slide and empties their points. Those points stay in hidden_, so a tap
 * there counts as occupied until RefreshBoardPieces lays out a new position.
 */
#include "game_view/board/chess_board_teach.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/settings/xml_setting.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/ui_manager.h"

// --- ChessBoardTeach ---

void ChessBoardTeach::RefreshBoardPieces(const SetPieces& pieces) {
  Log::Info(u"piecesList.Count=%1"_s.arg(pieces.size()));
  takenStones->Clear();
  // Without this, points captured in the previous position would still refuse a tap.
  hidden_.clear();
  ClearStones();
  for (const SetPiecePtr& piece : pieces) DrawAPiece(piece);
}

void ChessBoardTeach::DrawAPiece(const SetPiecePtr& piece) {
  if (piece) ChessBoardBase::DrawAPiece(piece->x, piece->y, piece->side);
}

void ChessBoardTeach::DropAPiece(const SetPiecePtr& piece) {
  if (!piece) return;
  // Has to come before the check, because Captured reads the stone's colour from the picture.
  DrawAPiece(piece);
  ShareSounds::Inst().PlayGamingSound(ShareSounds::SoundEffectType::LuoZi, SettingType::Game, -1);
  EatPieceCheck(*piece);
}

void ChessBoardTeach::EatPieceCheck(const SetPiece& piece) {
  Log::Info(u"检测吃子"_s);
  if (!picture_.Has(piece.x, piece.y) || !ChessUtil::IsStone(piece.side)) return;
  const std::vector<QPoint> captured = Captured(picture_, piece.x, piece.y);
  if (captured.empty()) return;
  ShareSounds::Inst().PlayGamingSound(ShareSounds::SoundEffectType::ChiZi, SettingType::Game,
                                      static_cast<int>(captured.size()));
  std::vector<QVariantMap> sliding;
  for (const QPoint& from : captured) {
    // The sliding stones are the opponent's, hence the flag is the reverse of the played side.
    sliding.push_back({{"column", from.x()},
                       {"row", from.y()},
                       {"toColumn", piece.x},
                       {"toRow", piece.y},
                       {"black", piece.side != StoneColor::SC_BLACK}});
    hidden_.push_back(from);
  }
  takenStones->Fill(sliding);
  for (const QPoint& from : captured) picture_.At(from.x(), from.y()).stone = StoneColor::SC_NONE;
  Changed();
}

// Flood-fills the opponent's group on each side of the stone. With white at (0, 0) and black at
// (1, 0), black at (0, 1) finds the group {(0, 0)}; its other neighbours are black or off the
// board, so it is captured.
std::vector<QPoint> ChessBoardTeach::Captured(const BoardPicture& board, int x, int y) {
  const StoneColor opponent = ChessUtil::GetOpponentStone(board.At(x, y).stone);
  std::vector<QPoint> captured;
  std::array<bool, BS_CELLS_MAX> seen{};
  static constexpr QPoint kAround[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
  const auto colorAt = [&board](const QPoint& p) {
    return board.Has(p.x(), p.y()) ? board.At(p.x(), p.y()).stone : StoneColor::SC_INVALID;
  };
  for (const QPoint& side : kAround) {
    std::vector<QPoint> group;
    bool liberty = false;
    const auto visit = [&](const QPoint& p) {
      const StoneColor color = colorAt(p);
      liberty |= color == StoneColor::SC_NONE;
      // The colour test shields the index: a point off the board is SC_INVALID, never the
      // opponent's, and so doesn't reach seen.
      if (color != opponent || std::exchange(seen[p.y() * BS_MAX + p.x()], true)) return;
      group.push_back(p);
    };
    visit(QPoint(x, y) + side);
    if (group.empty()) continue;  // nothing of the opponent's, or seen from another side already
    // The group grows while it is walked, so this goes by index and copies the stone: push_back
    // may move the storage.
    for (size_t i = 0; i < group.size(); ++i) {
      const QPoint stone = group[i];
      for (const QPoint& step : kAround) visit(stone + step);
    }
    if (!liberty) captured.insert(captured.end(), group.begin(), group.end());
  }
  return captured;
}

// Writes the point even if it then returns false for an occupied one, so only the result tells
// whether it may be used.
bool ChessBoardTeach::RaycastHit(QPoint* point) {
  const auto hit = CheckBoardCanClick() ? PointUnderPointer() : std::nullopt;
  if (!hit) return false;
  *point = *hit;
  Log::Info("pos=" + GetPosKey(hit->x(), hit->y()));
  if (!IsOccupied(*hit)) return true;
  UIManager::Inst().ShowCommonTipSmall({.content = LanguageManager::Inst().GetText("Teach_Tip_Exist_Piece")});
  return false;
}

bool ChessBoardTeach::IsOccupied(const QPoint& point) const {
  return picture_.At(point.x(), point.y()).stone != StoneColor::SC_NONE ||
         std::find(hidden_.begin(), hidden_.end(), point) != hidden_.end();
}

// --- ChessBoardKairoRecommend ---

void ChessBoardKairoRecommend::InitBoard() {
  ClearStones();
  LayOut();
}

void ChessBoardKairoRecommend::RefreshBoard(const BoardCells& cells, int startRound, int lastRound) {
  DrawCells(cells, startRound, lastRound, true);
}

int ChessBoardKairoRecommend::GetShowRoundNum() {
  return XmlSetting::Inst().m_WatchNumber;
}

// The point is filled in on a hit, yet the answer is true only while moves are being tried.
bool ChessBoardKairoRecommend::RaycastHit(QPoint* point) {
  const auto hit = RaycastHit() ? PointUnderPointer() : std::nullopt;
  if (hit) *point = *hit;
  return hit && IsTry();
}
