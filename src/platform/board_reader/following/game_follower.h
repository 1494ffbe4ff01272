#pragma once

#include <optional>
#include <span>
#include <vector>

#include "platform/board_reader/board_reader.h"

namespace board_reader {

// Follows a game on a real board from a camera's frames, about twelve a second, and tells its moves. It waits
// out hands, lets captured stones lie until they are lifted, and finds a board again that was pushed.
class GameFollower {
 public:
  // After any of them it is done, and takes no more frames.
  enum class Failure {
    kTooSmall,
    kTooSlanted,
    kNoBoard,
    kOtherPosition,  // the board doesn't show the game so far
    kBoardLost,
    kIllegalMove,  // a new stone that is no move of the side whose turn it is
    kStonesMissing,
  };

  // What one frame brought.
  struct News {
    bool started = false;  // the board was found and shows the game so far
    std::vector<Move> moves;
    std::optional<Corners> corners;  // where the board really is, when that is not where it was said to be
    bool doubt = false;              // board and game have disagreed for a while
    std::optional<Failure> failure;
  };

  // The corners need only be roughly right; their order says which point is (0, 0). It is corrected while the
  // game holds nothing but handicap stones.
  GameFollower(const BoardReader& reader, int size, const Corners& corners, std::span<const Move> history);

  News See(const cv::Mat& frame);
  const Position& position() const { return game_; }

 private:
  struct Watch {
    Stone seen = Stone::kNone;
    int frames = 0;                 // for which it has been seen so, with nothing in the way
    int since = 0;                  // the frame in which it was first seen so
    Stone captured = Stone::kNone;  // and not lifted yet
  };

  std::optional<Survey> Look(const cv::Mat& frame, News& news);
  void Watched(const Survey& survey);
  void TryToStart(News& news);
  bool TurnToHandicap();
  std::optional<Move> NextMove() const;
  void Play(const Move& move);
  void CheckAgreement(News& news);
  // The points that have held, for `frames` frames, a stone that the game doesn't have, or lacked one that it
  // has.
  std::vector<int> Added(int frames) const;
  std::vector<int> Missing(int frames) const;

  const BoardReader& reader_;
  Corners corners_;
  std::optional<Grid> grid_;
  Position game_;
  Stone to_move_ = Stone::kBlack;
  std::vector<Watch> watches_;
  bool only_handicap_ = false;
  bool started_ = false;
  bool failed_ = false;
  int frame_ = 0;
  int blind_frames_ = 0;        // in a row without a board
  int disagreeing_frames_ = 0;  // in a row
};

}  // namespace board_reader
