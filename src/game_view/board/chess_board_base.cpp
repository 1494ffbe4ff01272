/*
 * Builds the picture of a Go position and tells the drawing side when it has changed. InitBoard
 * chooses the size and applies the settings, then DrawCells fills in stones, numbers and the
 * last-move mark from the game's cells. The round of each drawn stone is kept, so a changed number
 * setting can renumber the board without asking for the cells again. Arrays for points are laid
 * out with BS_MAX columns whatever the size shown, and -1 means that no stone of the game is
 * there. Geometry is worked out apart from the picture, from size, area, scale and coordinates.
 */
#include "game_view/board/chess_board_base.h"

#include "board/rooms/room.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "game_view/board/board_painter.h"
#include "platform/profile.h"

// The desktop draws nine lines smaller on a template that is larger by as much: like every other board,
// theirs fills its room.
static constexpr double kNineLinesScale = 0.7, kNineLinesTemplate = 1 / kNineLinesScale;

ChessBoardBase::ChessBoardBase(QObject* parent) : UIControllerBase(parent) {
  linesCross->Hide();
  btnConfirmBoard->Hide();
}

// --- Life and settings ---

void ChessBoardBase::Create() {
  InitUI();
  // Input is refused until this is set, by which time InitUI has connected the confirm buttons.
  boardCanClick_ = true;
  UIControllerBase::Create();
  LayOut();
}

void ChessBoardBase::InitUI() {
  InitConfirmModule();
}

namespace {
constexpr auto kSetting = eEventType::SETTING_ITEM_CHANGED;
const QStringList kCoordinateSettings = {"SetAxisWatchState", "SetAxisPlayerState", "SetAxisLadState"};
const QStringList kNumberSettings = {"SetHandleNumberPlayer", "SetHandleNumberWatch"};
const QString kStyleSetting = u"SetBoardStyle"_s;
}  // namespace

void ChessBoardBase::RegEvent() {
  auto& msgs = Msgs::Inst();
  // One handler serves all three settings, since it reads again whichever applies to the screen's
  // mode.
  for (const QString& id : kCoordinateSettings) msgs.Reg(kSetting, id, this, &ChessBoardBase::SetCoordinate);
  for (const QString& id : kNumberSettings)
    msgs.Reg(kSetting, id, this, &ChessBoardBase::OnShowHandNumSettingChange);
  msgs.Reg(kSetting, kStyleSetting, this, &ChessBoardBase::SetBoardBG);
  msgs.Register(EventName(eEventType::PCScreenScaleChanged), this, &ChessBoardBase::OnScreenSizeChanged);
}

void ChessBoardBase::OnScreenSizeChanged(bool) {
  LayOut();
}

// Coordinates take room from the lines, so the geometry is worked out anew. LayOut stays silent
// when nothing moved, hence the extra Changed. Without a view the mode is All, which falls to the
// last setting.
void ChessBoardBase::SetCoordinate(const Args&) {
  const XmlSetting& setting = XmlSetting::Inst();
  const SettingType type = boardView_ ? boardView_->UseSettingMode() : SettingType::All;
  picture_.coordinates = forceShowCoor_ || (type == SettingType::Game   ? setting.m_AxisPlayerState
                                            : type == SettingType::Live ? setting.m_AxisWatchState
                                                                        : setting.m_AxisLadState);
  LayOut();
  Changed();
}

void ChessBoardBase::SetForceShowCoor(bool force) {
  forceShowCoor_ = force;
  SetCoordinate({});
}

void ChessBoardBase::SetBoardBG(const Args& args) {
  // A settings message carries the new value as its first argument; InitBoard passes none and gets
  // the stored one.
  picture_.style = args.isEmpty() ? XmlSetting::Inst().m_ChessBoardStyle : Arg<bool>(args, 0);
  Changed();
}

void ChessBoardBase::OnShowHandNumSettingChange(const Args&) {
  // Before the first drawing there is no window of rounds to count in, and the zeros that rounds_
  // starts with would pass for round 0.
  if (!drawn_) return;
  const int showNum = GetShowRoundNum();
  for (int i = 0; i < BS_CELLS_MAX; ++i)
    if (rounds_[i] >= 0) SetHandNum(rounds_[i], showNum, picture_.points[i]);
  Changed();
}

// --- Laying out ---

void ChessBoardBase::InitBoard(ModuleUsage usage, IBoard* view) {
  // Both are stored first because the other overload reads them to find the room and its size.
  usage_ = usage;
  boardView_ = view;
  InitBoard();
}

void ChessBoardBase::InitBoard() {
  // Without a usage, a view or a room the board falls back to nine lines. A problem takes its size
  // from the position itself, other usages from the game's rule.
  Room* room = usage_ == ModuleUsage::None ? nullptr : CurRoom();
  if (room)
    SetBoardSize(usage_ == ModuleUsage::SiHuoTi ? room->GetCurChessData().boardData().Size()
                                                : room->Game().rule().boardSize());
  else
    SetBoardSize(BS_9);
  if (boardView_) bottomConfirmGo->others.Init(boardView_->GetInfluenceList());
  ResetInputState();
  ClearStones();
  // The order matters: the scale depends on the size set above, and SetCoordinate ends by laying
  // out with both.
  SetBoardScale();
  SetBoardBG({});
  SetCoordinate({});
}

void ChessBoardBase::SetBoardSize(int size) {
  // The upper bound keeps points within the arrays, which have BS_MAX columns; a size of 0 or 1
  // becomes 2.
  picture_.size = std::clamp(size, 2, int(BS_MAX));
}

void ChessBoardBase::SetBoardScale() {
  boardScale_ = picture_.size == BS_9 && AppRoot::IsPCUI() ? kNineLinesScale : 1;
}

void ChessBoardBase::SetArea(const QSizeF& area, double ratio) {
  area_ = area;
  ratio_ = ratio;
  LayOut();
}

void ChessBoardBase::LayOut() {
  // For nine lines on the desktop, 0.7 times 1 / 0.7 gives 1, so the board fills its area. Any
  // other scale, such as one set by a subclass, passes through unchanged. The exact comparison
  // works because boardScale_ is assigned from the same constant.
  const double templateSize = boardScale_ == kNineLinesScale ? kNineLinesTemplate : 1;
  const BoardGeometry geometry({.lines = picture_.size,
                                .area = area_,
                                .ratio = ratio_,
                                .coordinates = picture_.coordinates,
                                .scale = boardScale_ * templateSize});
  // Stopping here keeps calls that change nothing from causing new signals and repaints.
  if (geometry == geometry_) return;
  geometry_ = geometry;
  emit geometryChanged();
  Changed();
}

std::optional<PieceBox> ChessBoardBase::GetPieceBoxGo(int x, int y) const {
  if (picture_.Has(x, y)) return PieceBox{x, y, geometry_.PositionOf(x, y), geometry_.Cell()};
  Log::Error("没有找到对应的物体" + GetPosKey(x, y) + "，请查看是否棋盘尺寸不对或其他原因");
  return {};
}

std::optional<PieceBox> ChessBoardBase::GetPieceBoxGo(const QString& key) const {
  const QStringList parts = key.split(u'_');
  // "3_15" gives x 3 and y 15. A part that is missing or no number becomes -1, which is off the
  // board and ends in the logged failure.
  bool column = false, row = false;
  const int x = parts.value(0).toInt(&column), y = parts.value(1).toInt(&row);
  return GetPieceBoxGo(column ? x : -1, row ? y : -1);
}

QImage ChessBoardBase::Snapshot(int pixels) const {
  return BoardPainter::Snapshot(picture_, pixels);
}

// --- Stones ---

void ChessBoardBase::ClearStones() {
  // Round 0 is a valid round, so empty points need -1. Territory dots are not touched here.
  rounds_.fill(-1);
  for (BoardPicture::Point& point : picture_.points) point.stone = StoneColor::SC_NONE, point.number = -1;
  picture_.lastMark.reset();
  picture_.countdown.reset();
  lastRound_ = {-1, -1};
  Changed();
}

void ChessBoardBase::RefreshBoard(const BoardCells& cells, int startRound, int lastRound) {
  DrawCells(cells, startRound, lastRound, false);
  HideTimer();
  // The ghost may stand where the new position has a stone.
  HideDropTip();
}

// markFirstRound: the small display board marks whatever stone has the last round, a setup stone too.
void ChessBoardBase::DrawCells(const BoardCells& cells, int startRound, int lastRound, bool markFirstRound) {
  ClearStones();
  drawn_ = true;
  curStartRound_ = startRound;
  curEndRound_ = lastRound;
  const int showNum = GetShowRoundNum();
  for (int y = 0; y < picture_.size; ++y) {
    for (int x = 0; x < picture_.size; ++x) {
      const BoardCell& cell = cells[y][x];
      // lastRound is exclusive: with 10, the stones of rounds 0 to 9 are drawn and round 9 gets
      // the mark.
      if (cell.round >= lastRound || !ShowAPiece(x, y, cell.stone)) continue;
      rounds_[y * BS_MAX + x] = cell.round;
      // This has to follow ShowAPiece, which resets the point's number.
      SetHandNum(cell.round, showNum, picture_.At(x, y));
      // Round 0 gets no mark unless markFirstRound asks for it, so a board with nothing but setup
      // stones shows none.
      if (cell.round != lastRound - 1 || (cell.round < 1 && !markFirstRound)) continue;
      lastRound_ = {x, y};
      if (markFirstRound || (boardView_ && boardView_->ShowLastHandMark())) SetLastRoundMark();
    }
  }
  Changed();
}

bool ChessBoardBase::ShowAPiece(int x, int y, StoneColor color) {
  // An empty point is normal while drawing a position and passes silently; only a bad place or
  // colour is logged.
  if (color == StoneColor::SC_NONE && picture_.Has(x, y)) return false;
  if (picture_.Has(x, y) && ChessUtil::IsStone(color)) return DrawAPiece(x, y, color);
  Log::Error(u"ShowPiece  parameter is error, x : %1 y: %2 color: %3"_s.arg(x).arg(y).arg(int(color)));
  return false;
}

bool ChessBoardBase::DrawAPiece(int x, int y, StoneColor color) {
  if (!picture_.Has(x, y)) return false;
  // Anything but black is drawn white, so a caller has to sort out empty points first.
  picture_.At(x, y).stone = color == StoneColor::SC_BLACK ? color : StoneColor::SC_WHITE;
  picture_.At(x, y).number = BoardPicture::kNoNumber;
  Changed();
  return true;
}

bool ChessBoardBase::DropAPiece(int x, int y, StoneColor color, bool) {
  HideAllTrend();
  // An occupied point keeps its stone. The new one gets no entry in rounds_, so it carries no
  // number until the next RefreshBoard.
  if (!picture_.Has(x, y) || picture_.At(x, y).stone != StoneColor::SC_NONE) return false;
  // Remembered so that the ghost stone doesn't come back on this point right after the move.
  lastDrop_ = {x, y};
  return DrawAPiece(x, y, color);
}

void ChessBoardBase::ResetBoard() {
  // Stones, numbers and the last-move mark stay; only the judgement and the countdown go.
  HideAllTrend();
  HideTimer();
}

// --- Numbers and the last-move mark ---

int ChessBoardBase::GetShowRoundNum() {
  if (!boardView_) return 0;
  const XmlSetting& setting = XmlSetting::Inst();
  return boardView_->UseSettingMode() == SettingType::Live ? setting.m_WatchNumber : setting.m_PlayerNumber;
}

void ChessBoardBase::SetHandNum(int round, int showNum, BoardPicture::Point& piece) {
  // In try mode and in problems the numbers count from the start round. Rounds for which the rule
  // gives no number are drawn without one.
  const HandNumbers numbers = {.fromStart = isTry_ || usage_ == ModuleUsage::SiHuoTi,
                               .startRound = curStartRound_,
                               .endRound = curEndRound_,
                               .showNum = showNum};
  piece.number = numbers.Of(round).value_or(BoardPicture::kNoNumber);
}

void ChessBoardBase::SetLastRoundMark() {
  // After ClearStones lastRound_ is (-1, -1), which has no place to mark.
  if (!picture_.Has(lastRound_.x(), lastRound_.y())) return;
  picture_.lastMark = lastRound_;
  Changed();
}

void ChessBoardBase::HideLastRoundMark() {
  picture_.lastMark.reset();
  Changed();
}

// --- The countdown on the last stone ---

void ChessBoardBase::SetLastTenTimerCount(int remainTime, float remainJuShi, int remainDuMiaoCount) {
  if (!XmlSetting::Inst().m_bPieceCount || usage_ == ModuleUsage::SiHuoTi) return HideTimer();
  const int x = lastRound_.x(), y = lastRound_.y();
  const bool hasStone = picture_.Has(x, y) && picture_.At(x, y).stone != StoneColor::SC_NONE;
  // Seconds show only from 10 down, with no main time left and at least one period remaining: (7,
  // 0, 3) shows 7, while (12, 0, 3) and (7, 30, 3) show nothing.
  if (!hasStone || remainTime > 10 || remainJuShi > 0 || remainDuMiaoCount < 1) return HideTimer();
  // The same second needs no repaint. The place can't be out of date, because lastRound_ changes
  // only in a redraw, which also clears the countdown.
  if (picture_.countdown == remainTime) return;
  picture_.countdown = remainTime;
  picture_.countdownAt = lastRound_;
  Changed();
}

void ChessBoardBase::HideTimer() {
  if (!picture_.countdown) return;
  picture_.countdown.reset();
  Changed();
}

// --- Territory ---

void ChessBoardBase::ShowJudgeTrend(const QString& trend) {
  Log::Info(trend);
  BeginTrend();
  SetJudgeTrend(trend);
}

void ChessBoardBase::BeginTrend() {
  // Dots of an earlier judgement would otherwise mix with the new one.
  for (BoardPicture::Point& point : picture_.points) point.trend = StoneColor::SC_NONE;
  SetTrendShown(true);
}

void ChessBoardBase::SetJudgeTrend(const QString& judge) {
  // Index 20 is point (1, 1) on any size, as rows are 19 long. On a smaller board the characters
  // beyond its edge are dropped by ShowTrendPoint, and a short string leaves the remaining points
  // without a dot.
  for (int i = 0; i < std::min<int>(judge.size(), BS_CELLS_MAX); ++i) {
    const int x = i % BS_MAX, y = i / BS_MAX;
    if (judge[i] == u'1')
      ShowTrendPoint(x, y, StoneColor::SC_BLACK);
    else if (judge[i] == u'2')
      ShowTrendPoint(x, y, StoneColor::SC_WHITE);
  }
  Changed();
}

void ChessBoardBase::ShowTrendPoint(int x, int y, StoneColor color) {
  if (!picture_.Has(x, y)) return;
  // A dot that arrives while the judgement is hidden starts a new one; ShowAllTrend, by contrast,
  // brings the old dots back.
  if (!picture_.trendShown) BeginTrend();
  picture_.At(x, y).trend = color == StoneColor::SC_BLACK ? color : StoneColor::SC_WHITE;
  Changed();
}

void ChessBoardBase::HideAllTrend() {
  SetTrendShown(false);
}
void ChessBoardBase::ShowAllTrend() {
  SetTrendShown(true);
}

void ChessBoardBase::SetTrendShown(bool shown) {
  // Listeners hear only of real changes, so showing or hiding twice sends a single signal.
  if (std::exchange(picture_.trendShown, shown) == shown) return;
  Changed();
  emit trendShownChanged(shown);
}
