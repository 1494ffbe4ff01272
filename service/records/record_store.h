#pragma once

#include <functional>
#include <optional>

#include "service/handlers.h"
#include "service/records/game_record.h"

// The games that were played or kept here, and every player's favourites.
//
//   RecordStore(service).Add(record);
class RecordStore {
 public:
  using Records = std::vector<GameRecord>;
  static constexpr int kMostFavourites = 50;

  explicit RecordStore(Service& service) : service_(service), store_(service.store()) {}
  void DefineTables();

  // Gives it an id and an end when it has none, and answers the id. An id that is there is written anew.
  qint64 Add(GameRecord record);
  bool Remove(qint64 id, qint64 recorder);  // only what the player kept by hand

  std::optional<GameRecord> Find(qint64 id) const;                    // also a professional game
  std::optional<GameRecord> FindFor(qint64 viewer, qint64 id) const;  // none when it is hidden from them
  bool Shows(qint64 owner, qint64 viewer) const;  // whether a player lets the viewer see their records
  bool IsVisible(const GameRecord& record, qint64 viewer) const;

  // The newest first: up to `count` that come after the record `after` (0: from the start) and pass the test.
  struct Page {
    qint64 after = 0;
    int count = 70;
    std::function<bool(const GameRecord&)> takes = {};
  };
  Records PlayedBy(qint64 uid, const Page& page) const;
  Records KeptBy(qint64 uid, const Page& page) const;
  Records KeptByAnybody(const Page& page) const;
  Records WithPrograms(const Page& page) const;
  int CountPlayed(qint64 uid, qint64 since) const;

  std::vector<qint64> Favourites(qint64 uid) const;  // the latest first
  bool AddFavourite(qint64 uid, qint64 id);          // false when the player has too many
  void RemoveFavourite(qint64 uid, qint64 id);

 private:
  Records Select(const QByteArray& condition, const QVariantList& values, const Page& page) const;

  Service& service_;
  Store& store_;
};
