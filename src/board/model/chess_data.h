#pragma once

#include "board/model/board_data.h"
#include "board/model/set_piece_data.h"

// The player's own stone on its way to the server: on the board, not yet in the tree.
struct PendingPutStone {
  int x = -1;
  int y = -1;
  StoneColor stone = StoneColor::SC_NONE;
  bool swap = true;  // whether the turn passes on when the move is confirmed
  int taken = 0;

  bool isPending() const { return stone != StoneColor::SC_NONE; }
  void reset() { *this = {}; }
  void set(int x, int y, StoneColor stone, bool swap, int taken) { *this = {x, y, stone, swap, taken}; }
};

// A game record with its board. After every operation here the board shows the tree's current line up to its
// view, and at the end of the line the pending stone as well. Whoever changes the line or the view on the
// tree itself calls Rebuild() afterwards.
class ChessData {
 public:
  ChessData() = default;
  ChessData(const ChessData&) = delete;
  ChessData& operator=(const ChessData&) = delete;

  SetPieceData& setPieceData() { return _setPiece; }
  const SetPieceData& setPieceData() const { return _setPiece; }
  SetPieceData& GetPieceData() { return _setPiece; }
  BoardData& boardData() { return _board; }
  const BoardData& boardData() const { return _board; }
  BoardData& GetBoardData() { return _board; }
  StoneColor currStone() const { return _setPiece.CurrStone(); }
  void setCurrStone(StoneColor color,
                    bool force);  // force: on the board too while an earlier position is shown
  bool IsLastRound() const { return _setPiece.IsLastRound(); }
  bool HasPending() const { return _pendingPutStone.isPending(); }
  const PendingPutStone& Pending() const { return _pendingPutStone; }
  void DropPending();  // takes the stone off the board
  void Rebuild();

  // A fresh record. Without setup stones pass nullptr.
  void Init(int size, int handicap, SetPiecesPtr initpiece, int komi, bool chineseRule);
  void reset(int size, int handicap, SetPiecesPtr initpiece, int komi, bool chineseRule) {
    Init(size, handicap, std::move(initpiece), komi, chineseRule);
  }
  // A record from outside: prepare it, fill the tree, then finish with the view (0: the end).
  void preFromProto(int size, int handicap, SetPiecesPtr initSetpieces, int komi, bool chineseRule);
  void preFromProto(int size, int handicap, SetPiecesPtr initSetpieces, int komi, ChessRule chessRule);
  void preFromProto(SetPiecesPtr setPieces, const ReferencePoints& refPoints, StoneColor currentStone,
                    int size, bool chineseRule);
  bool fromProto(const proto::SetPieceBranch& record) { return _setPiece.fromProto(record); }
  void postFromProto(int viewRound);

  // A move of this player alone: checked, put on the board and into the tree.
  PutStoneResult PutStone(int x, int y, StoneColor& stonePut, int& taken, bool swapStone = true,
                          bool cutTail = true, StoneColor forceColor = StoneColor::SC_NONE);
  // Only the board gets the stone of the side to move; the next rebuild takes it away again.
  PutStoneResult PutStoneNoCheckLastRound(int x, int y, StoneColor& stonePut, int& taken,
                                          StoneColor forceColor = StoneColor::SC_NONE);
  // A move that waits for the server; only at the end of the line, and one at a time.
  PutStoneResult PutStonePending(int x, int y, StoneColor& stonePut, int& taken,
                                 StoneColor stone = StoneColor::SC_NONE, bool swapStone = true);
  // A move from the server, which also confirms the pending one. cutToRound above 0: it takes the place of
  // that round and everything after it.
  PutStoneResult PutStoneRemote(int x, int y, StoneColor color, int& taken, int cutToRound = 0);
  PutStoneResult PutSequenceRemote(const Vector<int>& moves, StoneColor color, int& taken,
                                   int cutToRound = 0);
  void SkipRound();
  void SkipRoundRemote();
  void UnputStone(int n);
  void UnputStoneRemote(int n);
  void UnputStoneOnRound();
  void MergedToMainBranch(const SetPieceBranch& branch);

  bool Backward(int n, int minRound);
  bool Forward(int n, int remoteRound);
  bool GotoRound(int round, int remoteRound);
  // Replay in which every mark takes a step of its own; step 1 is the start position.
  bool TryGotoRound(int step, int remoteRound);
  bool SwitchToBranch(int round, int index, int branchtype);

  bool AddBranch(int branchRound, const SetPieceBranchPtr& branch, int branchtype, int initnum);
  bool DeleteBranch(int round, int index, int branchtype);
  bool CreateBranch(int round,
                    int branchtype);  // from the moves shown since that round; below 0: at the view

  bool AddCommentEx(const QString& comment, const SP_RichCommentPtr& richComment, SetPieceType type,
                    int round) {
    return _setPiece.UpdateCommentEx(comment, richComment, type, round);
  }
  bool GetComment(QString& comment, SetPieceType& type, std::shared_ptr<SP_RichCommentArray>& richComments,
                  int round) const {
    return _setPiece.GetComment(comment, type, richComments, round);
  }
  bool GetCurrComment(QString& comment, SetPieceType& type,
                      std::shared_ptr<SP_RichCommentArray>& richComments) const {
    return GetComment(comment, type, richComments, -1);
  }
  bool GetJieshuo() const { return _setPiece.GetJieShuo(); }
  bool ParseMainBranchRichCommentFromJsonUTF8(const QString& json) {
    return _setPiece.ParseMainBranchRichCommentFromJsonUTF8(json);
  }
  void SetReferencePoint(int x, int y, ReferencePointType type, int round);

  // Deep copies with the same start position. The target's pending stone is dropped.
  void Clone(ChessData& target) const { Clone(target, _setPiece._viewRound); }
  void Clone(ChessData& target, int viewRound) const;
  void CopyMergedTo(ChessData& target, int lastRound) const;  // the current line alone, as a main line

  void TransSize(RectDirect direct, int dest);
  void GetManualResult(int& blackPoints, int& whitePoints, int& totalKomi) const {
    _board.ManualCalculate(blackPoints, whitePoints, totalKomi);
  }

 private:
  bool RebuildIf(bool changed);
  void LayPending();
  void ShowTurn();
  PutStoneResult PutOnBoard(int x, int y, StoneColor color, int& taken);
  void CutTo(int round);
  void CopyStart(ChessData& target, CloneContext& copy) const;
  PutStoneResult Announce(int x, int y, StoneColor color, int& taken);

  SetPieceData _setPiece;
  BoardData _board;
  PendingPutStone _pendingPutStone;
};
