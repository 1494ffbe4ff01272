/*
 * Turns camera frames into the moves of a game. Each frame is first matched to the board's grid,
 * searching again if the board isn't where it was; then every point's watch is brought up to date,
 * and only what has stayed the same for some frames is compared with the game. Until board and
 * game agree once, nothing is recorded. After that, differences become moves as long as the rules
 * and the turn allow it, and those that remain are counted until they raise a doubt and finally a
 * failure, which ends the following for good.
 */
#include "platform/board_reader/following/game_follower.h"

#include <algorithm>
#include <cstdlib>
#include <opencv2/imgproc.hpp>
#include <ranges>

namespace board_reader {
namespace {

// In frames.
constexpr int kSteadyFrames = 3;
// At twelve frames a second this is a search every half second, three seconds of patience at the
// start and before a doubt, and fifteen seconds during the game.
constexpr int kSearchEvery = 6;
constexpr int kPatienceAtStart = 36;
constexpr int kPatienceBeforeDoubt = 36;
constexpr int kPatienceInGame = 180;

// For 19 lines the longest side must reach 7 * 18 = 126 pixels. Size is asked first, so corners
// that all coincide count as too small. Sides of 50 and 300 are too slanted, as 300 is more than 3
// * 50.
std::optional<GameFollower::Failure> FaultOfView(const Corners& corners, int size) {
  constexpr double kSmallestCell = 7, kMostForeshortening = 3;
  std::vector<double> sides;
  for (int i = 0; i < 4; ++i) sides.push_back(cv::norm(corners[(i + 1) % 4] - corners[i]));
  const auto [shortest, longest] = std::ranges::minmax(sides);
  if (longest < kSmallestCell * (size - 1)) return GameFollower::Failure::kTooSmall;
  if (longest > kMostForeshortening * shortest) return GameFollower::Failure::kTooSlanted;
  return std::nullopt;
}

// Shift and edge have tighter limits here than in BoardReader::Examine. The surround isn't asked,
// because Glance surveys no margin around the board.
bool IsInPlace(const Survey& survey) {
  return survey.MeanShift() < 0.1 && survey.Inside() > 0.8 && survey.WeakestEdge() > 0.4;
}

}  // namespace

// The reader is kept by reference and must outlive the follower. Without a history Black is to
// move.
GameFollower::GameFollower(const BoardReader& reader, int size, const Corners& corners,
                           std::span<const Move> history)
    : reader_(reader), corners_(corners), game_(size), watches_(size * size) {
  for (const Move& move : history) {
    // What is off the board is a pass.
    game_.Play(move);
    to_move_ = Opponent(move.stone);
  }
  // A single black stone is taken for an ordinary first move, not for a handicap.
  only_handicap_ = history.size() > 1 &&
                   std::ranges::all_of(history, [](const Move& move) { return move.stone == Stone::kBlack; });
}

GameFollower::News GameFollower::See(const cv::Mat& frame) {
  News news;
  if (failed_) return news;
  ++frame_;
  // Asked only while there is no grid, when the corners are still just what the caller said.
  if (!grid_) news.failure = FaultOfView(corners_, game_.size);
  if (const auto survey = news.failure ? std::nullopt : Look(frame, news)) {
    blind_frames_ = 0;
    Watched(*survey);
    if (started_) {
      // Play passes the turn and puts the stone into the game, so the next call can find the
      // reply, and the loop ends when nothing fits. CheckAgreement must come afterwards, or it
      // would count stones that these moves explain.
      while (const auto move = NextMove()) {
        Play(*move);
        news.moves.push_back(*move);
      }
      CheckAgreement(news);
    } else {
      TryToStart(news);
    }
  } else if (++blind_frames_ > (started_ ? kPatienceInGame : kPatienceAtStart)) {
    news.failure = started_ ? Failure::kBoardLost : Failure::kNoBoard;
  }
  failed_ = news.failure.has_value();
  return news;
}

std::optional<Survey> GameFollower::Look(const cv::Mat& frame, News& news) {
  if (grid_) {
    if (Survey survey = reader_.Glance(frame, *grid_); IsInPlace(survey)) return survey;
  }
  // Searching is dear, and a board that someone leans over stays hidden for many frames.
  if (blind_frames_ % kSearchEvery != 0) return std::nullopt;
  const auto told = Grid::FromCorners(game_.size, corners_);
  std::optional<Grid> found;
  // The last known grid is the better start if there is one. The much slower Find runs only when
  // Settle fails or has nothing to start from.
  if (grid_ || told) found = reader_.Settle(frame, grid_ ? *grid_ : *told);
  if (!found) found = reader_.Find(frame, game_.size);
  if (!found) return std::nullopt;
  // Find numbers the points as the picture lies; turning the grid keeps (0, 0) at the corner that
  // the game uses.
  grid_ = found->TurnedLike(corners_);
  // A smaller drift changes the grid but isn't reported, and the corners stay as they were.
  if (!told || CornerDistance(*grid_, *told) > 0.2) news.corners = corners_ = grid_->corners();
  return reader_.Glance(frame, *grid_);
}

void GameFollower::Watched(const Survey& survey) {
  const int size = game_.size;
  // A stone between fingers isn't played yet, so the points around a hand count as hidden too.
  cv::Mat_<uchar> hidden(size, size);
  for (int i = 0; i < size * size; ++i) hidden(i) = survey.at(i % size, i / size).covered > 0.5;
  // A single covered point isn't taken for a hand. Otherwise the kernel reaches two points to each
  // side: a covered point at (4, 4) hides columns and rows 2 to 6.
  if (cv::countNonZero(hidden) > 1) cv::dilate(hidden, hidden, cv::Mat::ones(5, 5, CV_8U));
  for (int i = 0; i < size * size; ++i) {
    const PointReading& reading = survey.at(i % size, i / size);
    Watch& watch = watches_[i];
    if (hidden(i) || !reading.in_sight || reading.certainty() < 0.7) {
      // Only the count is lost. If the same stone shows again, its first sighting still stands,
      // and NextMove orders the moves by that.
      watch.frames = 0;
      continue;
    }
    if (reading.stone() != watch.seen) watch = {reading.stone(), 0, frame_, watch.captured};
    // The captured colour is forgotten once the point has shown something else for three frames.
    // From then on a stone of that colour there is a new one.
    if (++watch.frames >= kSteadyFrames && watch.seen != watch.captured) watch.captured = Stone::kNone;
  }
}

std::vector<int> GameFollower::Added(int frames) const {
  std::vector<int> points;
  for (size_t i = 0; i < watches_.size(); ++i) {
    const Watch& watch = watches_[i];
    if (watch.frames < frames || watch.seen == Stone::kNone) continue;
    // A stone of the wrong colour on an occupied point counts here and not in Missing, which wants
    // the point to look empty.
    if (watch.seen != game_.stones[i] && watch.seen != watch.captured) points.push_back(i);
  }
  return points;
}

std::vector<int> GameFollower::Missing(int frames) const {
  std::vector<int> points;
  for (size_t i = 0; i < watches_.size(); ++i) {
    const Watch& watch = watches_[i];
    if (watch.frames >= frames && watch.seen == Stone::kNone && game_.stones[i] != Stone::kNone)
      points.push_back(i);
  }
  return points;
}

void GameFollower::TryToStart(News& news) {
  const auto clear = std::ranges::count_if(watches_, [](const Watch& watch) { return watch.frames > 0; });
  // A single frame is enough for the comparison, but more than nine tenths of the points must be
  // clear: 73 of 81, or 325 of 361.
  const bool agrees = Added(1).empty() && Missing(1).empty(), is_clear = clear > 0.9 * watches_.size();
  news.started = started_ = agrees && is_clear;
  if (!agrees && is_clear && only_handicap_ && TurnToHandicap()) {
    // The game starts with a later frame, compared under the new numbering.
    news.corners = corners_;
    return;
  }
  disagreeing_frames_ = agrees ? 0 : disagreeing_frames_ + 1;
  if (disagreeing_frames_ > kPatienceAtStart) news.failure = Failure::kOtherPosition;
}

// Numbers the points from another corner, if the stones lie as in the game then.
bool GameFollower::TurnToHandicap() {
  const int size = game_.size;
  std::vector<Watch> turned = watches_;
  for (int turns = 1; turns < 4; ++turns) {
    const std::vector<Watch> before = turned;
    // A quarter turn: (column, row) takes what was at (size - 1 - row, column). On 9 lines (4, 1)
    // takes the watch of (7, 4). The copy is needed because the points are overwritten as they are
    // read.
    for (int i = 0; i < size * size; ++i) turned[i] = before[i % size * size + size - 1 - i / size];
    const auto differs = [&](int i) { return turned[i].frames > 0 && turned[i].seen != game_.stones[i]; };
    if (std::ranges::any_of(std::views::iota(0, size * size), differs)) continue;
    // Corners, grid and watches must turn together, or the next survey would be held against
    // watches with another numbering.
    std::ranges::rotate(corners_, corners_.begin() + turns);
    grid_ = grid_->TurnedLike(corners_);
    watches_ = turned;
    return true;
  }
  return false;
}

std::optional<Move> GameFollower::NextMove() const {
  const int size = game_.size;
  // Quick players may have made several moves by the time the hands are gone; then the colours must take
  // turns.
  const std::vector<int> added = Added(kSteadyFrames);
  std::vector<int> own;
  std::ranges::copy_if(added, std::back_inserter(own),
                       [&](int point) { return watches_[point].seen == to_move_; });
  // With Black to move, two black stones and a white one may pass, as 2 is not more than 1 + 1.
  // Two black stones alone are refused.
  if (own.size() > added.size() - own.size() + 1) return std::nullopt;
  std::ranges::stable_sort(own, {}, [&](int point) { return watches_[point].since; });
  for (int point : own) {
    const Move move{point % size, point / size, to_move_};
    // If a stone of the same colour has vanished from a neighbouring point, the new one was pushed
    // there and not played.
    const auto slid_from = [&](int gone) {
      return game_.stones[gone] == to_move_ && std::abs(gone % size - move.column) <= 1 &&
             std::abs(gone / size - move.row) <= 1;
    };
    // With the reply on the board already, what is missing may have been captured by it.
    if (added.size() == 1 && std::ranges::any_of(Missing(1), slid_from)) continue;
    // Tried on a copy, so the game changes only in Play. A point where the move is illegal is
    // passed over.
    if (Position(game_).Play(move)) return move;
  }
  return std::nullopt;
}

void GameFollower::Play(const Move& move) {
  const Position before = game_;
  game_.Play(move);
  to_move_ = Opponent(move.stone);
  // Remembers the colour of each stone that the move took off, so Added ignores it while it still
  // lies on the board.
  for (size_t i = 0; i < watches_.size(); ++i) {
    if (game_.stones[i] == Stone::kNone && before.stones[i] != Stone::kNone)
      watches_[i].captured = before.stones[i];
  }
}

void GameFollower::CheckAgreement(News& news) {
  const bool missing = !Missing(kSteadyFrames).empty();
  disagreeing_frames_ = missing || !Added(kSteadyFrames).empty() ? disagreeing_frames_ + 1 : 0;
  // The comparison is for equality so that the doubt is told once in a run of disagreement, not
  // with every frame after it.
  news.doubt = disagreeing_frames_ == kPatienceBeforeDoubt;
  if (disagreeing_frames_ > kPatienceInGame)
    news.failure = missing ? Failure::kStonesMissing : Failure::kIllegalMove;
}

}  // namespace board_reader
