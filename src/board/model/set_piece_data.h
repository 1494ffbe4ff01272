#pragma once

#include "board/model/set_piece_branch.h"

// The kinds of variations of a game record. Everything that isn't a comment variation is kept with the chat
// ones.
enum BranchType : int { BRANCH_COMMENT = 1, BRANCH_CHAT = 2 };

// The move tree of a game: setup stones, main line, one level of comment and chat variations keyed by round,
// the line shown and the view on it. Rounds are move numbers of the game; the view round is that of the next
// move to show. A record whose board follows the tree is ChessData; change the line or the view through that.
class SetPieceData : public CloneObject<SetPieceData> {
 public:
  SetPiecesPtr _initBranch = std::make_shared<SetPieces>();
  SetPieceBranchPtr _mainBranch = std::make_shared<SetPieceBranch>();
  SetPieceBranches _branches;
  SetPieceBranches _chatbranches;
  hash_map<int, int> _chatbranchnum;
  int _branchtype = 0;
  int _branchRound = 0;  // 0: the main line
  int _branchIndex = 0;
  int _viewRound = 0;
  int _handicap = 0;

  void CopyParts(CloneContext& copy);

  // Round 0 is the main line. Pointers stay valid until the line is removed.
  SetPieceBranch* GetBranch(int round, int index, int branchtype);
  const SetPieceBranch* GetBranch(int round, int index, int branchtype) const;
  SetPieceBranch* GetCurrBranch() { return GetBranch(_branchRound, _branchIndex, _branchtype); }
  const SetPieceBranch* GetCurrBranch() const { return GetBranch(_branchRound, _branchIndex, _branchtype); }
  StoneColor CurrStone() const;  // black without a current line
  void SetCurrStone(StoneColor color);
  void SwapStone();
  int GetBranchRound() const { return _branchRound; }
  int GetBranchIndex() const { return _branchIndex; }
  int GetViewRound() const { return _viewRound; }
  int GetLastViewRound() const { return _viewRound - 1; }
  int BranchFirstRound() const { return std::max(_branchRound, 1); }
  int BranchLastRound(const SetPieceBranch& branch) const { return BranchFirstRound() + branch.size(); }
  int GetLastRound() const;  // the view round at the end of the current line
  bool IsLastRound() const;
  SetPiecePtr GetSetPiece(int round) const;  // of the current line only
  SetPiecePtr GetLastPiece() const;
  void GetMainBranchSequence(SetPieceBranchPtr& branch) const { branch = _mainBranch; }
  int GetMainBranchRoundNum() const { return _mainBranch->size(); }
  int GetMainBranchBlackRoundNum() const;
  void PutStone(int x, int y);  // appends in the colour to move, which stays

  // They take moves off the end of the current line.
  bool Revert(int n);
  int RevertToStone(StoneColor revertStone);
  int RevertOneRound();     // one move, or pass, of each side
  int RevertToViewRound();  // everything after the view
  int RevertToRound(int round);

  // A view round of 0 is the end of the line.
  bool SwitchToBranch(int round, int index, int viewRound, int branchtype);
  bool SwitchToMainBranch(int viewRound) { return SwitchToBranch(0, 0, viewRound, BRANCH_COMMENT); }
  bool Forward(int n, int remoteRound);
  bool Backward(int n, int minRound);
  bool GotoRound(int round, int remoteRound);
  int GetBranchNum(int round, int branchtype) const;

  bool AddBranch(int round, const SetPieceBranchPtr& branch, bool switchTo, int branchtype, int initnum);
  SetPieceBranch* CreateBranch(int round, int& index, int branchtype);
  bool DeleteBranch(int round, int index, int branchtype);
  bool DeleteCurrBranch() { return DeleteBranch(_branchRound, _branchIndex, _branchtype); }

  // Round -1 is the last one shown.
  bool UpdateCommentEx(const QString& comment, const SP_RichCommentPtr& richComment, SetPieceType type,
                       int round);
  bool GetComment(QString& comment, SetPieceType& type, std::shared_ptr<SP_RichCommentArray>& richComments,
                  int round) const;
  bool GetJieShuo() const;  // whether the record carries commentary
  bool SetReferencePoint(int x, int y, ReferencePointType referencePoint, int round);
  const ReferencePoints* GetReferencePoints(int round) const;

  void Init(int handicap);
  void Init(int handicap, SetPiecesPtr initbranch);
  void preFromProto(int handicap) { Init(handicap); }
  void preFromProto(int handicap, StoneColor currentStone);
  bool postFromProto(int viewRound) { return SwitchToMainBranch(viewRound); }
  bool fromProto(
      const proto::SetPieceBranch& record);  // false: no start_round or next_stone, or no such round
  void TransSize(RectDirect direct, int source, int dest);
  bool ParseMainBranchRichCommentFromJsonUTF8(const QString& json);
  bool ParseMainBranchRichCommentFromJsonValue(const Json& value, SetPieceBranch& mainBranch);

  // Deep copies; setup stones and handicap go along.
  using CloneObject::Clone;
  void Clone(SetPieceData& target) const { Clone(target, _viewRound); }
  void Clone(SetPieceData& target, int viewRound) const;
  void Clone(SetPieceData& target, int viewRound, CloneContext& copy) const;
  // The current line as one sequence that shares the moves; the answer is the view round at its end.
  int CopyMergedToBranch(SetPieceBranch& target, int lastRound) const;
  void CopyMergedTo(SetPieceData& target, int lastRound) const;
  void CopyMergedTo(SetPieceData& target, int lastRound, CloneContext& copy) const;
  void GetSetPieceSequence(SetPieceBranch& target) const { CopyMergedToBranch(target, _viewRound); }
  void TryGetSetPieceSequence(SetPieceBranch& target) const { CopyMergedToBranch(target, _viewRound); }

 private:
  SetPieceBranches& Variations(int branchtype) {
    return branchtype == BRANCH_COMMENT ? _branches : _chatbranches;
  }
  const SetPieceBranches& Variations(int branchtype) const {
    return branchtype == BRANCH_COMMENT ? _branches : _chatbranches;
  }
  SetPieceBranchArray& VariationsAt(int round, int branchtype);
  void EraseLast(SetPieceBranch& line);
  void KeepViewOnLine();
  int Shown(int round) const { return round == -1 ? GetLastViewRound() : round; }
};
