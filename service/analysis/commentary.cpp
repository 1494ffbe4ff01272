/*
 * Turns the estimates of a game into remarks in its record. Write gets the curve of win rates,
 * FindAlternatives picks the moves with the largest drops and asks for a better line at each, and
 * AddRemarks puts both into words. The steps run through callbacks that hold their own copies of
 * the record, so the caller's record may be gone by the time they finish; the service must still
 * be there. A few professional games are offered under shifted ids, and Prepare works out their
 * estimates ahead of time.
 */
#include "service/analysis/commentary.h"

#include <algorithm>

#include "engine/literals.h"
#include "service/records/pro_games.h"

namespace {

constexpr qint64 kCommentedIds = 1'000'000;  // above those of the same games without commentary
constexpr size_t kCommentedGameCount = 6, kCommentedMoves = 6;

// Kept with the service, since Commentary objects are short-lived copies and couldn't remember
// that the preparation has begun.
struct CommentaryState {
  bool prepared = false;
};

QString RateWords(const Estimate& estimate, StoneColor color) {
  return u"%1%"_s.arg(estimate.RateOf(color) * 100, 0, 'f', 1);
}

void AddRemarks(GameRecord& record, const std::vector<Estimate>& curve,
                const Commentary::Alternatives& alternatives) {
  QStringList numbers;
  // The curve counts from 0 and moves from 1: for move 10, curve[8] is the estimate before it and
  // curve[9] the one after. Moves come in ascending order, which the remarks rely on. If 9 and 10
  // both turn the game, 9 sets its text first and 10 then appends to it.
  for (const auto& [move, advice] : alternatives) {
    const StoneColor mover = record.PositionAfter(move - 1).next;
    numbers += QString::number(move);
    record.remarks[move - 1].text += u"下一手是一处转折，程序另有想法。"_s;
    GameRecord::Remark& remark = record.remarks[move];
    remark.text = u"这一手之后，%1方的胜率从 %2 降到 %3。"_s.arg(
        SideName(mover), RateWords(curve[move - 2], mover), RateWords(curve[move - 1], mover));
    // The client looks for the figures of the colour that moves after the line.
    remark.instead.assign(advice.line.begin(),
                          advice.line.end() - (advice.line.size() > 1 ? advice.line.size() % 2 : 0));
    // The figures are the mover's, which fits a line cut to an even length: of five moves four
    // stay, and the mover is next again. A line of one move stays whole.
    remark.insteadText = u"%1 %2 | %3目"_s.arg(SideName(mover), RateWords(advice.estimate, mover),
                                               QString::asprintf("%+.1f", advice.estimate.LeadOf(mover)));
  }
  QString summary = u"解说由级位水平的程序 GNU Go 的估算自动生成，仅供参考。"_s;
  if (!numbers.isEmpty()) summary += u"它认为的转折在第 %1 手。"_s.arg(numbers.join(u'、'));
  for (const int move : {1, record.Stones()}) record.remarks[move].text += summary;
}

}  // namespace

// Short games that were resigned: they have a turning point, and are soon worked out.
const std::vector<GameRecord>& Commentary::Games() {
  // Built once and unchanged afterwards, so the pointers that Find returns stay valid.
  static const std::vector<GameRecord> games = [] {
    std::vector<GameRecord> chosen;
    for (const GameRecord& game : pro_games::All()) {
      if (chosen.size() == kCommentedGameCount || game.points != GameRecord::ByResignation ||
          game.Stones() > 130)
        continue;
      GameRecord& copy = chosen.emplace_back(game);
      copy.id += kCommentedIds;
      copy.title += u"（程序解说）"_s;
      copy.commented = true;
    }
    return chosen;
  }();
  return games;
}

const GameRecord* Commentary::Find(qint64 id) {
  // With the offset of 1'000'000, id 1'000'007 stands for professional game 7. It is found only if
  // that game is also among the chosen ones.
  if (id < kCommentedIds || !pro_games::Find(id - kCommentedIds)) return nullptr;
  const auto found = std::ranges::find(Games(), id, &GameRecord::id);
  return found == Games().end() ? nullptr : &*found;
}

void Commentary::Prepare() {
  if (std::exchange(service_.State<CommentaryState>().prepared, true)) return;
  // The texts are thrown away. What counts is that the estimates get stored, so that a later Write
  // for the same game needs little or no engine time.
  for (const GameRecord& game : Games())
    Write(
        game, [](const GameRecord&) {}, Estimates::Haste::Idle);
}

void Commentary::Write(const GameRecord& record, std::function<void(const GameRecord&)> done,
                       Estimates::Haste haste) {
  Estimates::Of(service_).Curve(
      record.Position(), record.setup.size(),
      [self = *this, record, done, haste](const std::vector<Estimate>& curve) mutable {
        self.FindAlternatives(record, curve, kCommentedMoves, haste,
                              [record = record, curve, done](const Alternatives& alternatives) mutable {
                                AddRemarks(record, curve, alternatives);
                                done(record);
                              });
      },
      haste);
}

void Commentary::FindAlternatives(const GameRecord& record, const std::vector<Estimate>& curve, size_t most,
                                  Estimates::Haste haste, std::function<void(const Alternatives&)> done) {
  std::vector<std::pair<double, int>> drops;  // and their moves
  // Starts at 3, so the first two stones are never named as mistakes. A mover whose rate goes from
  // 0.60 to 0.45 gives a change of -0.15.
  for (int move = 3; move <= std::ssize(curve); ++move) {
    const StoneColor mover = record.PositionAfter(move - 1).next;
    const double change = curve[move - 1].RateOf(mover) - curve[move - 2].RateOf(mover);
    if (change < 0) drops.emplace_back(change, move);
  }
  // Ascending order puts the deepest drops first, and the earlier move first among equal ones.
  std::ranges::sort(drops);
  drops.resize(std::min(drops.size(), most));
  if (drops.empty()) return done({});

  // Shared by all the callbacks, which may come in any order. The moves are distinct keys, so the
  // map reaches `count` entries exactly when the last answer is in.
  const auto found = std::make_shared<Alternatives>();
  for (const auto& [change, move] : drops)
    Estimates::Of(service_).Recommend(
        record.PositionAfter(move - 1),
        [found, done, move = move, count = drops.size()](const Recommendation& advice) {
          (*found)[move] = advice;
          if (found->size() == count) done(*found);
        },
        haste);
}
