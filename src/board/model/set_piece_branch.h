#pragma once

#include "board/model/hash_map.h"
#include "board/model/set_piece.h"

namespace proto {
class AddRefBranchResponse;
class SetPieceBranch;
namespace game {
class SetPieceBranch;
}
}  // namespace proto

class SetPieceBranch;
using SetPieceBranchPtr = std::shared_ptr<SetPieceBranch>;

// The variations at one round, in the order in which they were added.
class SetPieceBranchArray : public Vector<SetPieceBranchPtr> {};
using SetPieceBranchArrayPtr = std::shared_ptr<SetPieceBranchArray>;
using SetPieceBranches = hash_map<int, SetPieceBranchArrayPtr>;

// One step of the way through a tree: the variation at that round and index of the line reached so far.
struct BranchInfo {
  int _branchRound = 0;
  int _branchIndex = 0;
  bool operator==(const BranchInfo&) const = default;
};
using BranchInfos = Vector<BranchInfo>;

class BranchPath : public CloneObject<BranchPath> {
 public:
  BranchInfos info;
  bool correct = false;
};

// A move of a tree laid out for drawing: x is its column, y its row.
struct PieceInfo : CloneObject<PieceInfo> {
  SetPiecePtr setpiece = std::make_shared<SetPiece>();
  std::shared_ptr<BranchInfos> vecBranchInfo = std::make_shared<BranchInfos>();
  int _viewround = 0;

  PieceInfo() = default;
  PieceInfo(SetPiecePtr piece, std::shared_ptr<BranchInfos> path, int viewround)
      : setpiece(std::move(piece)), vecBranchInfo(std::move(path)), _viewround(viewround) {}
  void CopyParts(CloneContext& copy) {
    copy(setpiece);
    copy(vecBranchInfo);
  }
};

// A line of play: its moves (index 0 is round 1) with the variations that leave it, the selected one of them,
// and the view. A variation keyed R takes the place of round R and everything after it; R = length + 1 goes
// on after the last move. The view round is the round of the next move to show.
class SetPieceBranch : public SetPieces {
 public:
  SetPieceBranches _branches;
  StoneColor currStone = StoneColor::SC_NONE;  // to move after the last move
  QString desc;
  bool _correctpath = false;
  int _branchRound =
      0;  // the selected variation; 0, 0: the line itself. One read from the wire holds its start here
  int _branchIndex = 0;
  int _viewRound = 1;
  inline static int currentLine = 0;  // the row that GetAllSetPiece has reached

  std::shared_ptr<SetPieceBranch> Clone() const { return DeepCopy(*this); }
  void CopyParts(CloneContext& copy);
  void Reset();
  void ResetAll();  // with all variations

  const SetPiecePtr& GetSetPiece(int index) const { return (*this)[index]; }
  // Of the move at the index, or of the next one where there are only marks; to move when that is the length.
  StoneColor GetCurrStone(int index) const;
  // Round 0 is the line itself. These give none for what doesn't exist.
  SetPieceBranch* GetBranch(int round, int index);
  const SetPieceBranch* GetBranch(int round, int index) const;
  SetPieceBranch* GetCurrBranch() { return GetBranch(_branchRound, _branchIndex); }
  const SetPieceBranch* GetCurrBranch() const { return GetBranch(_branchRound, _branchIndex); }
  SetPieceBranch* GetCurrBranchEx();  // follows the selections down to the last one
  SetPiecePtr GetSetPieceEx(int round);
  // The moves that may come next on the current line; empty at the end of the tree.
  Vector<SetPieceEx> GetNextSetPiece();
  int BranchFirstRound() const { return std::max(_branchRound, 1); }
  int BranchLastRound() const { return BranchFirstRound() + size(); }
  int BranchLastRound(const SetPieceBranch& branch) const { return BranchFirstRound() + branch.size(); }
  bool IsLastRound() const { return _viewRound == BranchLastRound(); }
  int GetViewRound() const { return _viewRound; }
  int GetLastViewRound() const { return _viewRound - 1; }
  SetPieces GetFullBranch() const;  // the current line up to the view
  SetPieceBranchPtr GetRange(int start, int count) const;
  const ReferencePoints* GetReferencePoints(int index) const;  // -1: of the next move
  ChessRect GetRect() const;
  bool CorrectAnswer() const;

  void PutStone(int x, int y, StoneColor color);
  void EraseLast();  // its colour is then to move
  void SwapStone() { currStone = ChessUtil::GetOpponentStone(currStone); }
  StoneColor SetColorByCurBranchLashViewRound();
  void AddComment(const QString& text);             // to the last move
  void AddComment(const QString& text, int index);  // to any but the last
  void DeleteAllReferencePoints();

  SetPieceBranch* CreateBranch(int round, int& index);
  bool AddBranch(int round, const SetPieceBranchPtr& branch, bool switchTo, int initnum = 0);
  bool DeleteBranch(int round, int index);
  void DeleteBranchEx(BranchInfos& path);  // leaves only the last step in the path

  // A view round of 0 is the end of the line.
  bool SwitchToBranch(int round, int index, int viewRound);
  bool SwitchToMainBranch(int viewRound) { return SwitchToBranch(0, 0, viewRound); }
  bool SwitchToMultiBranch(int round, int index, int viewRound);  // unchecked
  void SwitchToBranchEx(BranchInfos& path);                       // empties the path
  bool Forward(int n, int remoteRound);
  bool Backward(int n, int minRound);
  bool GotoRound(int round, int remoteRound);

  bool GetCorrectPath(BranchInfos& path, int& viewround) const;
  std::vector<BranchPath> GetAllPath(BranchPath path) const;
  void GetAllSetPiece(Vector<PieceInfo>& pieces, const std::shared_ptr<BranchInfos>& path) const;

  // Without next_stone the record is refused: false, and nothing changes.
  bool fromProto(const proto::SetPieceBranch& record);
  bool fromProto(const proto::game::SetPieceBranch& record);
  bool fromProto(const proto::AddRefBranchResponse& record);
  void TransSize(RectDirect direct, int source, int dest);

 private:
  SetPieceBranchArray& VariationsAt(int round);
};

// How every line of the model moves its view. The view lies in first..last, and each call tells whether it
// changed.
namespace line_view {
int Clamped(int viewRound, int first, int last);  // 0 and below: last
bool Forward(int& view, int last, int n, int remoteRound);
bool Backward(int& view, int first, int n, int minRound);
bool GotoRound(int& view, int first, int last, int round, int remoteRound);
}  // namespace line_view
