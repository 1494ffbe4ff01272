/*
 * Stores the moves of the current random problem as JSON in the config folder and reads them back.
 * Load checks each part and gives either the whole record or none.
 */
#include "problems/random/random_record.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/tools/file_manager.h"

static const QString kRandomRecordFile = u"LadRandomCurQuestion.json"_s;

std::optional<RandomRecord> RandomRecord::Load() {
  const QString path = FileManager::GetConfigPath() + kRandomRecordFile;
  // A missing file becomes an empty value, which fails the check for an id below like a damaged
  // one.
  const Json stored = FileManager::IsFileExists(path) ? FileManager::ReadData(path) : Json();
  const Json moves = stored["historyPieceList"];
  if (!stored["eid"].IsInt() || !moves.IsList()) return {};
  RandomRecord record{stored["eid"].ToLong(), {}};
  for (const Json& item : moves.Items()) {
    // A missing coordinate reads as -1 and so counts as off the board. One bad move rejects the
    // record, since the moves after it build on that position.
    const RecordSetPiece move{item["x"].ToInt(-1), item["y"].ToInt(-1), StoneColor(item["color"].ToInt())};
    const bool onBoard = move.x >= 0 && move.y >= 0 && move.x < BS_MAX && move.y < BS_MAX;
    if (!onBoard || !ChessUtil::IsStone(move.color)) return {};
    record.historyPieceList.push_back(move);
  }
  return record;
}

void RandomRecord::Save() const {
  Json moves = Json::MakeList();
  for (const RecordSetPiece& move : historyPieceList)
    moves.Append(Json::MakeMap({{"x", move.x}, {"y", move.y}, {"color", static_cast<int>(move.color)}}));
  const Json record = Json::MakeMap({{"eid", eid}, {"historyPieceList", moves}});
  if (!FileManager::Save(FileManager::GetConfigPath(), kRandomRecordFile, record))
    Log::Error(kRandomRecordFile + u" can't be written"_s);
}
