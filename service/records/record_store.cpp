/*
 * Keeps games as JSON in SQLite, with the fields that queries filter on copied into columns beside
 * it. Add writes both together, and reading goes back through the JSON alone. Lists share one
 * paging query that walks down the row numbers, while Find asks the professional games first,
 * which appear in no list. DefineTables has to come before any other use.
 */
#include "service/records/record_store.h"

#include <QDateTime>

#include "service/records/pro_games.h"

void RecordStore::DefineTables() {
  store_.Define(
      "records (seq INTEGER PRIMARY KEY AUTOINCREMENT, id INTEGER UNIQUE, black INTEGER, white INTEGER,"
      " recorder INTEGER, with_program INTEGER, end_time INTEGER, record BLOB)");
  store_.Define("favourite_records (uid INTEGER, id INTEGER, UNIQUE (uid, id))");
}

qint64 RecordStore::Add(GameRecord record) {
  if (record.endTime == 0) record.endTime = QDateTime::currentSecsSinceEpoch();
  if (record.id == 0) {
    // Two games added in the same millisecond get neighbouring ids, because the loop steps past
    // those already taken, professional ones included.
    record.id = QDateTime::currentMSecsSinceEpoch();
    while (Find(record.id)) ++record.id;
  }
  // REPLACE deletes the old row and inserts a new one, so a record written again gets a fresh seq
  // and moves to the front of the lists.
  store_.Run(
      "INSERT OR REPLACE INTO records (id, black, white, recorder, with_program, end_time, record) VALUES "
      "(?, ?, ?, ?, ?, ?, ?)",
      {record.id, record.black.uid, record.white.uid, record.recorder, record.withProgram, record.endTime,
       record.ToJson().Write()});
  return record.id;
}

bool RecordStore::Remove(qint64 id, qint64 recorder) {
  // A recorder of 0 marks a played game. Without the first test, a request with recorder 0 could
  // delete such games.
  if (recorder == 0 || store_.Run("DELETE FROM records WHERE id = ? AND recorder = ?", {id, recorder}) == 0)
    return false;
  store_.Run("DELETE FROM favourite_records WHERE id = ?", {id});
  return true;
}

// --- One record ---

std::optional<GameRecord> RecordStore::Find(qint64 id) const {
  if (const GameRecord* game = pro_games::Find(id)) return *game;
  const auto row = store_.One("SELECT record FROM records WHERE id = ?", {id});
  return row ? std::optional(GameRecord::FromJson(Json::Parse(row->Bytes("record")))) : std::nullopt;
}

std::optional<GameRecord> RecordStore::FindFor(qint64 viewer, qint64 id) const {
  const std::optional<GameRecord> record = Find(id);
  return record && IsVisible(*record, viewer) ? record : std::nullopt;
}

bool RecordStore::Shows(qint64 owner, qint64 viewer) const {
  const Player *player = service_.players().Find(owner), *asker = service_.players().Find(viewer);
  // An owner who is not known hides nothing, so a game against such a player stays visible.
  return owner == viewer || !player || !player->hideRecords || (asker && asker->IsModerator());
}

// A game is one of both its players: either of them can hide it, but not from the other.
bool RecordStore::IsVisible(const GameRecord& record, qint64 viewer) const {
  return record.IsOf(viewer) ||
         (record.recorder ? Shows(record.recorder, viewer)
                          : Shows(record.black.uid, viewer) && Shows(record.white.uid, viewer));
}

// --- Lists ---

RecordStore::Records RecordStore::Select(const QByteArray& condition, const QVariantList& values,
                                         const Page& page) const {
  // Pages are cut by seq, not by id, so the id of the last record seen is first turned into its
  // row number.
  qint64 before = page.after ? store_.Number("SELECT seq FROM records WHERE id = ?", {page.after})
                             : std::numeric_limits<qint64>::max();
  Records found;
  // The test runs after the rows are read, so a batch may fall short. With a count of 70 and 50
  // records passing, the next round asks for 20 more, until the page is full or no rows are left.
  while (std::ssize(found) < page.count) {
    // The condition becomes part of the SQL text, so anything variable must go through `values`,
    // which are bound first because their marks come first. The parentheses keep an OR in it from
    // escaping the bound on seq.
    const auto rows = store_.Rows(
        "SELECT seq, record FROM records WHERE (" + condition + ") AND seq < ? ORDER BY seq DESC LIMIT ?",
        values + QVariantList{before, page.count - static_cast<int>(found.size())});
    if (rows.empty()) break;
    // The mark follows the last row read, not the last one taken; otherwise rejected rows would be
    // read again.
    before = rows.back().Number("seq");
    for (const Store::Row& row : rows) {
      GameRecord record = GameRecord::FromJson(Json::Parse(row.Bytes("record")));
      if (!page.takes || page.takes(record)) found.push_back(std::move(record));
    }
  }
  return found;
}

RecordStore::Records RecordStore::PlayedBy(qint64 uid, const Page& page) const {
  return Select("recorder = 0 AND ? IN (black, white)", {uid}, page);
}

RecordStore::Records RecordStore::KeptBy(qint64 uid, const Page& page) const {
  // The first half matters for uid 0, which would otherwise match every played game.
  return Select("recorder != 0 AND recorder = ?", {uid}, page);
}

RecordStore::Records RecordStore::KeptByAnybody(const Page& page) const {
  return Select("recorder != 0", {}, page);
}

RecordStore::Records RecordStore::WithPrograms(const Page& page) const {
  return Select("with_program", {}, page);
}

int RecordStore::CountPlayed(qint64 uid, qint64 since) const {
  return static_cast<int>(store_.Number(
      "SELECT COUNT(*) FROM records WHERE recorder = 0 AND ? IN (black, white) AND end_time >= ?",
      {uid, since}));
}

// --- Favourites ---

std::vector<qint64> RecordStore::Favourites(qint64 uid) const {
  std::vector<qint64> ids;
  for (const Store::Row& row :
       store_.Rows("SELECT id FROM favourite_records WHERE uid = ? ORDER BY rowid DESC", {uid}))
    ids.push_back(row.Number("id"));
  return ids;
}

bool RecordStore::AddFavourite(qint64 uid, qint64 id) {
  // The record itself is left out of the count, so adding one of 50 favourites again still
  // succeeds, while a new one beside those 50 is refused.
  if (store_.Number("SELECT COUNT(*) FROM favourite_records WHERE uid = ? AND id != ?", {uid, id}) >=
      kMostFavourites)
    return false;
  // A favourite that is already there keeps its rowid, and with it its place in the list.
  store_.Run("INSERT OR IGNORE INTO favourite_records VALUES (?, ?)", {uid, id});
  return true;
}

void RecordStore::RemoveFavourite(qint64 uid, qint64 id) {
  store_.Run("DELETE FROM favourite_records WHERE uid = ? AND id = ?", {uid, id});
}
