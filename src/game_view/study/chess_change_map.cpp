#include "game_view/study/chess_change_map.h"

#include "foundation/msgs.h"
#include "foundation/tools/common_tool.h"

void ChessChangeMap::InitInfo(SetPieceBranchPtr branch, const proto::game::RoomKey& room, int num, int type,
                              float rate, float score) {
  mapInfo = {std::move(branch), num, type, rate, score};
  event_ = EventName(eEventType::LIVE_VIEW_CHAT_OPENREFBOOK) + CommonTool::GetRoomKeyString(room);
}

void ChessChangeMap::InitInfo(SetPieceBranchPtr branch, qint64 bookId, int num, int type, float rate,
                              float score) {
  mapInfo = {std::move(branch), num, type, rate, score};
  event_ = EventName(eEventType::OPENREFBOOK) + QString::number(bookId);
}

void ChessChangeMap::InitInfo(const proto::SetPieceBranch& branch, const proto::game::RoomKey& room, int num,
                              int type) {
  auto moves = std::make_shared<SetPieceBranch>();
  moves->fromProto(branch);
  InitInfo(std::move(moves), room, num, type, kNoFigure, kNoFigure);
}

void ChessChangeMap::Open() const {
  if (mapInfo.HasMoves()) Msgs::Inst().Fire(QString(event_), MakeArgs(mapInfo));
}

void ChessChangeMap::OpenAiLine(qint64 bookId, const SetPieceBranchPtr& line, int round, float rate,
                                float score) {
  if (!line) return;
  line->_branchRound = round;
  ChessChangeMap link;
  link.InitInfo(line, bookId, 0, ChangeMapInfo::AiLine, rate, score);
  link.Open();
}
