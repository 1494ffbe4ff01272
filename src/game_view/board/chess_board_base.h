#pragma once

#include <functional>
#include <memory>

#include "board/model/board_data.h"
#include "engine/literals.h"
#include "game_view/board/board_geometry.h"
#include "game_view/board/board_marker.h"
#include "game_view/board/board_picture.h"
#include "game_view/board/i_board.h"
#include "game_view/frame/movable_panel.h"
#include "ui/ui_controller_base.h"

struct PosJudegeRespone;

// The place of a point on the drawn board, for panels that put marks there.
struct PieceBox {
  int x, y;
  QPointF position;  // the centre, in the units of the board's item
  double size;
};

// The Go board of every game, broadcast, record, problem and lesson: it shows a position and takes the
// player's moves. It never changes the game. The owning screen calls InitBoard when it shows something new
// and RefreshBoard after every change; the board asks the screen through IBoard and hands each move over.
//
// It is a panel of its screen, drawn by GoBoard { part: view.chessBoard }.
class ChessBoardBase : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  Q_PROPERTY(double cell READ PieceSize NOTIFY geometryChanged)
  Q_PROPERTY(QPointF origin READ Origin NOTIFY geometryChanged)
  Q_PROPERTY(double grid READ GridSize NOTIFY geometryChanged)
  Q_PROPERTY(int lines READ BoardLines NOTIFY geometryChanged)
  UI_PART(BoardMarker, goCurDropTip)    // where a click would put a stone
  UI_PART(BoardMarker, confirmLines)    // the preview of a stone, with its cross of lines
  UI_PART(BoardMarker, goCurDropPiece)  // the ghost stone in it
  UI_PART(UIPart, linesCross)
  UI_PART(BoardMarker, fingerRect)
  UI_PART(BoardMarker, goBanDrop)     // no stone may be put here
  UI_PART(UIButton, btnConfirmBoard)  // the confirm button that follows the stone
  UI_PART(BoardMarker, confirmPlace)  // and its place
  UI_PART(BottomConfirm, bottomConfirmGo)
  Q_PROPERTY(MovablePanel* place MEMBER place)

 public:
  enum class MoveDir { Left, Right, Up, Down };
  Q_ENUM(MoveDir)

  explicit ChessBoardBase(QObject* parent = nullptr);

  // --- What screens call ---
  virtual void InitBoard(ModuleUsage usage, IBoard* view);
  virtual void InitBoard();
  // Shows the stones placed before lastRound; the rest of the window decides the numbers and marks.
  virtual void RefreshBoard(const BoardCells& cells, int startRound, int lastRound);
  bool DropAPiece(int x, int y, StoneColor color, bool showAnim = false);  // before the game knows it
  bool ShowAPiece(int x, int y, StoneColor color);
  void ResetBoard();

  bool BoardCanClick() const { return boardCanClick_; }
  void SetBoardCanClick(bool can) { boardCanClick_ = can; }  // cleared while a request waits
  bool IsTry() const { return isTry_; }
  void SetIsTry(bool on);  // numbers count from the start round; also drops a half-made move
  ModuleUsage Usage() const { return usage_; }
  int BoardLines() const { return picture_.size; }
  IBoard* BoardView() const { return boardView_; }

  void SetLastRoundMark();  // in the colour that suits the stone
  void HideLastRoundMark();
  virtual int GetShowRoundNum();

  // Territory: 361 characters, 19 a row whatever the board's size; '1' black, '2' white.
  void ShowJudgeTrend(const QString& trend);
  // Whether the board is as it was when it was given away to be judged. If not, the player is told.
  bool IsStill(const QString& stones);
  void SetJudgeTrend(const QString& judge);
  void ShowTrendPoint(int x, int y, StoneColor color);
  void HideAllTrend();
  void ShowAllTrend();
  bool TrendIsShow() const { return picture_.trendShown; }

  // Asks for a judgement, or hides the one that is shown. Without a callback the screen is asked (IBoard),
  // with one the judgement service.
  void OnTrendJudgeRequest();
  void OnTrendJudgeRequest(std::function<void(const PosJudegeRespone&)> responeCallBack);

  // The byo-yomi seconds on the last stone; all zero hides them.
  void SetLastTenTimerCount(int remainTime, float remainJuShi, int remainDuMiaoCount);
  void HideTimer();

  void SetForceShowCoor(bool force);  // coordinates whatever the settings say
  void SetUseConfirmModule(bool use) { useConfirmModule_ = use; }

  // --- Places ---
  static QString GetPosKey(int x, int y) { return u"%1_%2"_s.arg(x).arg(y); }
  std::optional<PieceBox> GetPieceBoxGo(int x, int y) const;  // none, and a log line, off the board
  std::optional<PieceBox> GetPieceBoxGo(const QString& key) const;
  const BoardGeometry& Geometry() const { return geometry_; }
  double PieceSize() const { return geometry_.Cell(); }
  QPointF Origin() const { return geometry_.PositionOf(0, 0); }
  double GridSize() const { return geometry_.GridSize(); }
  const BoardPicture& Picture() const { return picture_; }
  QImage Snapshot(int pixels) const;  // for sharing

  // --- Input ---
  // Whether the pointer is over a point that input is taken from; with `point`, also which one, and whether
  // the colour to move may play there (any point in try mode).
  bool RaycastHit();
  virtual bool RaycastHit(QPoint* point);
  virtual bool MobileRaycastHit(QPoint* point);
  bool CheckBoardCanClick() const;
  bool CanPlayNow() const;  // and the screen lets the player move
  bool NeedConfirmDrop() const;
  void DropTipMoveKeyDown(MoveDir dir);
  void BtnConfirmClick();
  void RefreshDropTipCoolDown();
  void HideDropTip() { goCurDropTip->Hide(); }
  void HideLine() { confirmLines->Hide(); }
  void HideFinger() { fingerRect->Hide(); }
  void ShowBanMark(const QPoint& point) { goBanDrop->ShowAt(point.x(), point.y()); }
  void HideBanDrop() { goBanDrop->Hide(); }
  void HideConfirmModule();
  void HideAllTipUI();
  bool IsInBoardRegion() const { return isInBoardRegion_; }
  bool NoOtherSheild() const { return noOtherSheild_; }
  Q_INVOKABLE void SetCovered(bool covered);  // a control above the board has the pointer

  // What the pointer does; positions in the units of the board's item. Tap() is a person's tap on a point.
  void PointerDown(const QPointF& position);
  void PointerMove(const QPointF& position);
  void PointerUp(const QPointF& position);
  void PointerUpElsewhere();  // neither here nor on the panel that confirms: drops a stone that waits for it
  void PointerLeave();
  bool IsDouble(const QPointF& position) const;  // a press there would be the second half of a double click
  Q_INVOKABLE void Tap(int x, int y);

  // --- What the board's template tells ---
  QPointer<MovablePanel> place;  // where the board is drawn
  void SetArea(const QSizeF& area, double ratio);

 signals:
  void pictureChanged();
  void geometryChanged();
  void pointerPressed();             // before the board acts on it
  void wheelTurned(double notches);  // up is positive
  void trendShownChanged(bool shown);

 protected:
  void Create() override;
  void Update() override;
  void OnDisable() override;
  void RegEvent() override;
  virtual void InitUI();
  virtual void SetBoardScale();
  virtual void OnScreenSizeChanged(bool initShow);

  bool DrawAPiece(int x, int y, StoneColor color);
  void ClearStones();
  void ResetInputState();
  void LayOut();  // the geometry for what is shown now
  void Changed() { emit pictureChanged(); }
  void DrawCells(const BoardCells& cells, int startRound, int lastRound, bool markFirstRound);
  std::optional<QPoint> PointUnderPointer(int extraRows = 0) const;
  Room* CurRoom() const { return boardView_ ? boardView_->GetCurRoom() : nullptr; }
  void SetBoardSize(int size);

  BoardPicture picture_;
  double boardScale_ = 1;

 private:
  enum class Edge { None, Down, Up };

  void SetTrendShown(bool shown);
  void BeginTrend();     // shown, without a dot yet
  bool WithdrawTrend();  // whether there was a judgement to hide
  void SetCoordinate(const Args& args);
  void SetBoardBG(const Args& args);
  void OnShowHandNumSettingChange(const Args& args);
  void SetHandNum(int round, int showNum, BoardPicture::Point& piece);

  void CheckDrop();
  void CheckMobile();
  void CheckDesktop();
  void Act(Edge edge, const QPointF& position);
  void DropPieceMover(int x, int y, bool needShowFinger);
  void ShowMobileDropTip(int x, int y, StoneColor color, bool needShowFinger);
  void ShowConfirmModule(int x, int y, bool showFollowBtn);
  void RealDropPiece(int x, int y, StoneColor color);
  void Refuse(const QPoint& point);  // shows for a moment that no stone may be put there
  void RefreshDropTipState();
  void ShowCubeDropTip(const QPoint& point, StoneColor color);
  void InitConfirmModule();
  bool CanPutStone(int x, int y) const { return boardView_->CanPutStone(y, x); }
  StoneColor ColorToMove() const;

  ModuleUsage usage_ = ModuleUsage::None;
  IBoard* boardView_ = nullptr;
  BoardGeometry geometry_;
  QSizeF area_ = {720, 720};
  double ratio_ = 1;
  std::array<int, BS_CELLS_MAX> rounds_{};  // the move that placed each stone of the game; -1 elsewhere
  int curStartRound_ = 1, curEndRound_ = 0;
  bool drawn_ = false;
  QPoint lastRound_{-1, -1};
  bool isTry_ = false, boardCanClick_ = false, forceShowCoor_ = false, useConfirmModule_ = true;

  QPointF pointer_;
  bool pointerInside_ = false, pointerDown_ = false;
  Edge edge_ = Edge::None;
  QPoint target_;  // the point previewed or waiting for confirmation
  QPointF pressedAt_;
  QPoint pressedPoint_;
  QPoint lastDrop_{-1, -1};
  double downPointTime_ = -1000;
  QPointF playedAt_;  // where the pointer was for the last stone
  double playedTime_ = -1000;
  bool clickFromBoard_ = false, isInBoardRegion_ = false, noOtherSheild_ = true;
};
