#pragma once

#include <functional>
#include <vector>

#include "service/game/estimates.h"
#include "service/records/game_record.h"

// Words and variations for a game, made from the estimates of its positions.
class Commentary {
 public:
  explicit Commentary(Service& service) : service_(service) {}

  // The professional games that the library offers with commentary, under ids of their own and still without
  // it.
  static const std::vector<GameRecord>& Games();
  static const GameRecord* Find(qint64 id);
  void Prepare();  // begins with them while nobody else asks for an estimate

  void Write(const GameRecord& record, std::function<void(const GameRecord&)> done,
             Estimates::Haste haste = Estimates::Haste::Soon);

  // What could have been played in place of the moves by which their players' win rates fell most, by move
  // number.
  using Alternatives = std::map<int, Recommendation>;
  void FindAlternatives(const GameRecord& record, const std::vector<Estimate>& curve, size_t most,
                        Estimates::Haste haste, std::function<void(const Alternatives&)> done);

 private:
  Service& service_;
};
