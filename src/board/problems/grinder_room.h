#pragma once

#include "board/problems/lad_room.h"
#include "board/rooms/local_room.h"

// One question of the question library: the room in which it is solved, and one to try moves in freely from
// the problem's position. Points come from the screen as row and column.
class GrinderRoom {
 public:
  std::shared_ptr<LADRoom> ladRoom = std::make_shared<LADRoom>();
  std::shared_ptr<RefBookRoom> refRoom = std::make_shared<RefBookRoom>();
  bool IsTry = false;
  bool IsSeeAnswer = false;

  GrinderRoom() = default;
  explicit GrinderRoom(const QString& questionInfo) { InitWithSGFString(questionInfo); }
  bool InitWithSGFString(const QString& sgfInfo);  // false: not everything could be read

  std::shared_ptr<Room> GetCurRoom() const;
  int BoardSize() const { return ladRoom->GetChessData().boardData().Size(); }
  StoneColor GetCurStoneColor() const { return Board().GetCurrStone(); }
  Room::SliceInfo GetCurHandBoardSliceInfo() const;

  void SeeAnswer();
  void EndSeeAnswer();
  void StartTry();
  void StartTryInSeeAnswerStatusByHand(int round);  // goes on from the moves of the answer that are shown
  void StopTry() { IsTry = false; }
  bool Forward(int hand);
  bool Backward(int hand);

  bool IsExistStoneInThePos(int row,
                            int col) const;  // whether a stone may be put there, in spite of its name
  PutStoneResult PutStone(int row, int col, StoneColor color, int& correct);
  void MoveNextStep(int& correct);  // the problem's reply
  QString GetCurComment() const { return ladRoom->GetCurrentComment(); }
  bool IsLastRound() const { return !IsTry && ladRoom->IsLastRound(); }
  bool IsThisHandIsSameWithRightBranch(int row, int col, StoneColor color) const;

 private:
  const BoardData& Board() const { return GetCurRoom()->GetChessData().boardData(); }
};
