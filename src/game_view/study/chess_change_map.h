#pragma once

#include <QMetaType>

#include "analysis/figures.h"
#include "board/model/set_piece_branch.h"

namespace proto::game {
class RoomKey;
}

// A variation that a screen is asked to open in try mode; the one argument of OPENREFBOOK and
// LIVE_VIEW_CHAT_OPENREFBOOK: Arg<ChangeMapInfo>(args, 0).
struct ChangeMapInfo {
  enum Type { Comment = 1, Chat = 2, AiLine = 3, CommentWithFigures = 4 };

  SetPieceBranchPtr branch;  // its _branchRound and _branchIndex say where it starts
  int branchNum = 0;
  int branchType = Comment;
  float KaiRorate = kNoFigure;  // a fraction
  float KaiRoscore = kNoFigure;

  bool HasMoves() const { return branch && !branch->empty(); }
  bool HasFigures() const { return branchType == AiLine || branchType == CommentWithFigures; }
  StoneColor FirstSide() const { return HasMoves() ? (*branch)[0]->side : StoneColor::SC_NONE; }
};
Q_DECLARE_METATYPE(ChangeMapInfo)

// A link to a variation: Open() asks the screen of its room or record to show it.
class ChessChangeMap {
 public:
  void InitInfo(SetPieceBranchPtr branch, const proto::game::RoomKey& room, int num, int type, float rate,
                float score);
  void InitInfo(SetPieceBranchPtr branch, qint64 bookId, int num, int type, float rate, float score);
  void InitInfo(const proto::SetPieceBranch& branch, const proto::game::RoomKey& room, int num, int type);
  void Open() const;

  // A line of the AI, played into the try record from that round on.
  static void OpenAiLine(qint64 bookId, const SetPieceBranchPtr& line, int round, float rate, float score);

  ChangeMapInfo mapInfo;

 private:
  QString event_;
};
