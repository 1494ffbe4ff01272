// Professional games, played through at a human pace so that there is always something to watch. The engine
// works on a room only while somebody is in it; the commentary is worded from its estimates.
#include <QDateTime>
#include <QRandomGenerator>

#include <algorithm>
#include <cmath>

#include "engine/literals.h"
#include "game/messages/game_comments.pb.h"
#include "game/messages/game_result.pb.h"
#include "game/messages/game_takeback.pb.h"
#include "game/messages/kobachess.pb.h"
#include "service/game/estimates.h"
#include "service/live/broadcasts.h"
#include "service/live/replays.h"
#include "service/records/pro_games.h"

using namespace proto::game;

namespace {

constexpr size_t kReplayRooms = 8;  // as many as a large window shows on its main page
constexpr int kMainTime = 3600;
constexpr double kShortestThought = 5, kLongestThought = 14, kPauseAfterEnd = 60;  // seconds
constexpr qint64 kNoAccount = 1'000'000'000;  // uids above it have no profile
constexpr double kNotableLoss = 4;            // points
constexpr int kOpening = 30;                  // stones on 19 lines in which no loss is named

template <class Stone>
void DescribeStone(const GoMove& move, Stone* stone) {
  stone->set_x(move.x);
  stone->set_y(move.y);
  stone->set_color(static_cast<proto::game::StoneColor>(move.color));
}

StartSetPieceNotify StartOf(const GameRecord& game) {
  StartSetPieceNotify start;
  start.set_chess_id(static_cast<quint64>(game.id));
  proto::game::GameRule& rule = *start.mutable_rule();
  rule.set_playing_type(GameRecord::Broadcast);
  rule.set_boardsize(game.size);
  rule.set_chess_rule(game.chineseRule ? E_ChineseRule : E_JanpaneseRule);
  rule.set_handicap(game.handicap);
  rule.set_komi(game.komi);
  rule.set_jushi_time(kMainTime);
  rule.set_allow_judge_situation(true);

  for (const int color : {1, 2}) {
    const GameRecord::Side& side = color == 1 ? game.black : game.white;
    GameUserInfo* player = start.add_game_users();
    player->set_uid(kNoAccount + color);
    player->set_stone_color(color);
    player->set_nickname(side.name.toStdString());
    player->set_globalname(side.name.toStdString());
    player->set_grade(side.grade ? side.grade : Broadcast::kNoGrade);
    player->set_country(side.country);
    player->set_occupation(side.occupation);
    player->set_avatar(Broadcast::kNoHead);
  }
  for (const GoMove& move : game.setup) {
    StoneMove* stone = start.add_stone_moves();
    stone->set_flag(E_HANDICAP);
    DescribeStone(move, stone);
  }
  return start;
}

SetGameResultNotify ResultOf(const GameRecord& game) {
  SetGameResultNotify result;
  result.set_winner(game.winner);
  result.set_points(std::max(game.points, 0));
  result.set_reason(game.points > 0                     ? KOBAChess::EER_CALCULATE_END
                    : game.points == GameRecord::ByTime ? KOBAChess::EER_OPP_OVERTIME
                    : game.winner == 0                  ? KOBAChess::EER_DRAW_AGREE
                                                        : KOBAChess::EER_OPP_RESIGN);
  return result;
}

// One game from its first move to a minute after its last.
class Replay : public std::enable_shared_from_this<Replay> {
 public:
  Replay(Service& service, const GameRecord& game, int number);

  bool Shows(const GameRecord& game) const { return &game == &game_; }
  bool Advance(double seconds);  // false: it is over, and its room closed
  void PlayNext();

 private:
  void AskEngine();
  const Estimate& EstimateAfter(int stone) const { return curve_[stone - 1]; }
  void Speak();
  void Comment(int stone);
  void Say(int stone, const QString& text);
  void OfferLine(int stone, bool isBetter);

  Service& service_;
  const GameRecord& game_;
  Broadcast& room_;
  size_t played_ = 0;  // moves, with the passes
  std::array<double, 2> timeLeft_{kMainTime, kMainTime};
  double thought_ = 0, wait_ = 0;
  bool isEstimating_ = false;
  std::vector<Estimate> curve_;  // after each stone, some of them still to be played
};

RoomKey ReplayKey(int number) {
  RoomKey key;
  key.set_server_type(ConstCfg::PC_BROADCAST_ADAPTOR);
  key.set_server_id(Broadcasts::kServerId);
  key.set_room_id(number);
  key.set_create_time(QDateTime::currentSecsSinceEpoch());
  return key;
}

Replay::Replay(Service& service, const GameRecord& game, int number)
    : service_(service),
      game_(game),
      room_(Broadcasts::Of(service).Open(ReplayKey(number), proto::broadcast::ROOM_TYPE_MATCH_LIVE,
                                         u"回放 · "_s + game.title, StartOf(game))) {
  room_.estimates.emplace_back();  // the empty board has none
}

bool Replay::Advance(double seconds) {
  if (room_.IsWatched()) AskEngine();
  if ((wait_ -= seconds) > 0) return true;
  if (!room_.IsOver()) return PlayNext(), true;
  Broadcasts::Of(service_).Close(RoomKey(room_.Key()));
  return false;
}

void Replay::PlayNext() {
  if (played_ == game_.moves.size()) {
    wait_ = kPauseAfterEnd;
    return room_.Add(GC_SET_GAME_RESULT_NOTIFY, ResultOf(game_));
  }
  const GoMove& move = game_.moves[played_++];
  const int color = static_cast<int>(move.color);
  double& left = timeLeft_[color == 1 ? 0 : 1];
  left = std::max(left - thought_, 0.0);
  thought_ = wait_ =
      kShortestThought + QRandomGenerator::global()->bounded(kLongestThought - kShortestThought);
  if (move.IsPass()) return room_.Add(GC_SKIP_SET_PIECE_NOTIFY, SkipSetPieceNotify());
  SetPieceNotify notify;
  DescribeStone(move, &notify);
  notify.set_uid(kNoAccount + color);
  notify.mutable_countdown()->set_uid(notify.uid());
  notify.mutable_countdown()->set_remaining_jushi_time(static_cast<int>(left));
  room_.Add(GC_SET_PIECE_NOTIFY, notify);
  Speak();
}

// A few moves at a time, so that the work ends soon after the last watcher has left. The engine sees the game
// some moves ahead: an estimate is steadied by those around it, and what was said once can't be mended.
void Replay::AskEngine() {
  constexpr int kAtOnce = 12;
  const int spokenOf = static_cast<int>(room_.estimates.size()) - 1;
  const int wanted =
      std::min(std::min(room_.Stones(), spokenOf + kAtOnce) + Estimates::kSteadiedBy, game_.Stones());
  if (isEstimating_ || wanted <= std::ssize(curve_)) return;
  isEstimating_ = true;
  const auto take = [replay = weak_from_this()](const std::vector<Estimate>& curve) {
    const auto running = replay.lock();
    if (!running) return;
    running->isEstimating_ = false;
    running->curve_ = curve;
    running->Speak();
    if (running->room_.IsWatched()) running->AskEngine();
  };
  Estimates::Of(service_).Curve(game_.PositionAfter(wanted), game_.setup.size(), take);
}

// Of each stone that is on the board, once its estimate won't change any more.
void Replay::Speak() {
  const int known = static_cast<int>(curve_.size());
  const int settled = known == game_.Stones() ? known : known - Estimates::kSteadiedBy;
  for (int stone = static_cast<int>(room_.estimates.size()); stone <= std::min(settled, room_.Stones());
       ++stone) {
    const Estimate estimate = EstimateAfter(stone);
    room_.estimates.push_back({qRound(estimate.winRate * 10000), qRound(estimate.lead * 100)});
    Comment(stone);
  }
}

void Replay::Comment(int stone) {
  const Estimate now = EstimateAfter(stone);
  const ::StoneColor mover = game_.PositionAfter(stone - 1).next;
  const ::StoneColor leader = now.lead >= 0 ? ::StoneColor::SC_BLACK : ::StoneColor::SC_WHITE;
  const bool isOpening = game_.size == BS_19 && stone <= kOpening;
  const double loss =
      stone > 1 && !isOpening ? EstimateAfter(stone - 1).LeadOf(mover) - now.LeadOf(mover) : 0;
  QString text = u"AI 估计："_s;
  if (loss >= kNotableLoss) text += u"%1棋这一手约亏%2目，"_s.arg(SideName(mover)).arg(qRound(loss));
  text += std::abs(now.lead) < 1.5
              ? u"形势十分接近"_s
              : u"%1棋领先约%2目"_s.arg(SideName(leader)).arg(qRound(std::abs(now.lead)));
  text += u"，黑棋胜率%1%。"_s.arg(qRound(now.winRate * 100));
  Say(stone, text);
  const bool isNews = stone == room_.Stones() && !room_.IsOver(), isMistake = loss >= kNotableLoss;
  if (isNews && !isOpening && (isMistake || stone % 10 == 0))
    OfferLine(isMistake ? stone - 1 : stone, isMistake);
}

void Replay::Say(int stone, const QString& text) {
  AddCommentNotify comment;
  comment.set_round(stone);
  comment.set_comment(text.toStdString());
  comment.set_set_piece_type(0);
  room_.Add(GC_ADD_COMMENT_NOTIFY, comment);
}

// How the engine would go on from here, or would have: then the watchers have to look one stone back.
void Replay::OfferLine(int stone, bool isBetter) {
  const auto add = [replay = weak_from_this(), stone, isBetter](const Recommendation& advice) {
    const auto running = replay.lock();
    if (!running || advice.line.empty() || advice.line[0].IsPass()) return;
    if (isBetter) running->Say(stone + 1, u"更好的下法见第%1手的变化图。"_s.arg(stone));
    AddRefBranchNotify notify;
    notify.set_branch_type(1);
    proto::game::SetPieceBranch& line = *notify.mutable_set_piece_branch();
    line.set_start_round(stone + 1);
    line.set_desc("AI 的下法");
    for (const GoMove& move : advice.line) {
      if (move.IsPass()) break;
      DescribeStone(move, line.add_set_piece());
      line.set_next_stone(3 - static_cast<int>(move.color));
    }
    running->room_.Add(GC_ADD_REF_BRANCH_NOTIFY, notify);
  };
  Estimates::Of(service_).Recommend(game_.PositionAfter(stone), add, Estimates::Haste::Soon);
}

struct Replays {
  std::vector<std::shared_ptr<Replay>> running;
  int lastNumber = 0;
  bool hasBegun = false;
};

// The first ones are under way already, as games are that one comes upon.
void FillRooms(Service& service, Replays& replays, bool underWay) {
  const std::vector<GameRecord>& games = pro_games::All();
  while (replays.running.size() < std::min(kReplayRooms, games.size())) {
    const GameRecord& game = games[QRandomGenerator::global()->bounded(static_cast<int>(games.size()))];
    if (std::ranges::any_of(replays.running, [&](const auto& other) { return other->Shows(game); })) continue;
    const size_t ahead = underWay ? std::min(game.moves.size(), 12 + 8 * replays.running.size()) : 0;
    const auto& replay =
        replays.running.emplace_back(std::make_shared<Replay>(service, game, ++replays.lastNumber));
    for (size_t move = 0; move < ahead; ++move) replay->PlayNext();
  }
}

}  // namespace

void BeginReplays(Service& service) {
  constexpr double kTick = 0.5;
  auto& replays = service.State<Replays>();
  if (std::exchange(replays.hasBegun, true)) return;
  FillRooms(service, replays, true);
  service.Every(kTick, [&] {
    std::erase_if(replays.running, [](const auto& replay) { return !replay->Advance(kTick); });
    FillRooms(service, replays, false);
  });
}
