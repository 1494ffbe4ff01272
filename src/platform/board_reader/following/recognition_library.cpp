/*
 * Offers board following as a few plain functions over one global state. SetBridge, SetSavedFolder
 * and ApplyChessBoardVertex store what the next StartDetect hands to a new Detection, which then
 * works on its own copies. TickImgFrame puts a picture into the Detection's single slot; its
 * thread takes the picture out, shows it to the GameFollower and turns the news into callback
 * events, with JSON texts for moves and corners. StopDetect, which StartDetect also calls before
 * anything else, ends that thread and waits for it.
 */
#include "platform/board_reader/following/recognition_library.h"

#include <QDir>
#include <algorithm>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <opencv2/imgproc.hpp>
#include <thread>

#include "engine/literals.h"
#include "engine/text/json.h"
#include "platform/board_reader/following/game_follower.h"
#include "platform/board_reader/picture.h"

namespace board_reader {
namespace {

constexpr int kFollowedLines = 19;
constexpr int kRedGreenBlueAlpha = 3;
// Keeps size_.area() * 4 in Offer within an int: 8192 × 8192 × 4 is 268435456, below 2^31.
constexpr int kLargestFrameSide = 8192;

enum Event { kFirstDetect = 0, kMoves = 1, kCorners = 2, kStartRefused = 4, kFailed = 5, kWarning = 6 };
constexpr int kCodeBadLabel = -10003, kCodeBadRequest = -10004, kCodeInternal = -30005,
              kCodeCheckBoard = -40002;

struct FailureReport {
  GameFollower::Failure failure;
  Event event;
  int code;
  const char* text;
};
// Tell looks a failure up here and uses the row without asking whether one was found, so each
// Failure that the follower can report needs its row.
constexpr FailureReport kFailureReports[] = {
    {GameFollower::Failure::kTooSmall, kStartRefused, -10001, "the board is too small"},
    {GameFollower::Failure::kTooSlanted, kStartRefused, -10002, "the board is too slanted"},
    {GameFollower::Failure::kNoBoard, kFailed, -20001, "no board is seen"},
    {GameFollower::Failure::kOtherPosition, kFailed, -20002, "the board doesn't show the record"},
    {GameFollower::Failure::kIllegalMove, kFailed, -30001, "a new stone is no legal move"},
    {GameFollower::Failure::kStonesMissing, kFailed, -30002, "stones are missing"},
    {GameFollower::Failure::kBoardLost, kFailed, -30003, "the board is no longer seen"},
};

using Callback = void (*)(int32_t, int32_t, const char*);

// An empty list is a valid history, a game without moves. A colour other than "white" counts as
// black.
std::optional<std::vector<Move>> ParseHistory(const char* text) {
  const Json list = Json::Parse(QByteArray(text));
  if (!list.IsList()) return std::nullopt;
  std::vector<Move> moves;
  for (const Json& move : list.Items()) {
    moves.push_back({move["pos"].At(0).ToInt(-1), move["pos"].At(1).ToInt(-1),
                     move["color"].ToText() == u"white" ? Stone::kWhite : Stone::kBlack});
  }
  return moves;
}

QByteArray MovesText(const std::vector<Move>& moves, const Position& position) {
  Json list = Json::MakeList(), states = Json::MakeList();
  for (const Move& move : moves) {
    list.Append(Json::MakeMap({{"color", move.stone == Stone::kWhite ? "white" : "black"},
                               {"pos", Json::MakeList({move.column, move.row})}}));
  }
  // states is indexed row first, while a move's pos is column first: the stone with pos [3, 15]
  // stands at states[15][3].
  for (int row = 0; row < position.size; ++row) {
    Json line = Json::MakeList();
    for (int column = 0; column < position.size; ++column)
      line.Append(static_cast<int>(position.at(column, row)));
    states.Append(line);
  }
  return Json::MakeMap(
             {{"ret", 0}, {"data", Json::MakeMap({{"res", 0}, {"states", states}, {"moves", list}})}})
      .Write();
}

// The inverse of the scaling in StartDetect: in a frame of 1920 × 1080 the corner (960, 270)
// becomes 0.5, 0.25.
QByteArray CornersText(const Corners& corners, cv::Size frame) {
  Json quad = Json::MakeList();
  for (const cv::Point2d& corner : corners)
    quad.Append(corner.x / frame.width).Append(corner.y / frame.height);
  return Json::MakeMap({{"quad", quad}}).Write();
}

Corners CornersFrom(const double* numbers) {
  return {{{numbers[0], numbers[1]},
           {numbers[2], numbers[3]},
           {numbers[4], numbers[5]},
           {numbers[6], numbers[7]}}};
}

// One run from start to stop, with its thread.
class Detection {
 public:
  Detection(Callback report, QString folder, cv::Size size, const Corners& corners,
            const std::vector<Move>& history)
      : report_(report),
        folder_(std::move(folder)),
        size_(size),
        follower_(BoardReader::Trained(), kFollowedLines, corners, history),
        thread_([this](const std::stop_token& stop) { Work(stop); }) {}

  void Offer(const uint8_t* data, int length) {
    if (!data || length != size_.area() * 4) return;
    const std::lock_guard lock(mutex_);
    // The Mat merely wraps the caller's memory; copyTo makes the copy that lets the caller reuse
    // it. Nothing is written through the const_cast.
    cv::Mat(size_, CV_8UC4, const_cast<uint8_t*>(data)).copyTo(waiting_);
    has_frame_ = true;
    frame_came_.notify_one();
  }

 private:
  void Work(const std::stop_token& stop) {
    cv::Mat taken, frame;
    while (Take(stop, taken)) {
      try {
        cv::cvtColor(taken, frame, cv::COLOR_RGBA2RGB);
        Tell(follower_.See(frame), frame);
      } catch (const std::exception& error) {
        // An exception ends the thread's loop, whereas a failure that Tell reports doesn't: the
        // next frame is read as usual.
        return report_(kFailed, kCodeInternal, error.what());
      }
    }
  }

  bool Take(const std::stop_token& stop, cv::Mat& frame) {
    std::unique_lock lock(mutex_);
    // The wait also returns true when a stop is requested while a frame lies ready, so the second
    // check is what leaves that frame unread.
    if (!frame_came_.wait(lock, stop, [this] { return has_frame_; }) || stop.stop_requested()) return false;
    std::swap(frame, waiting_);
    has_frame_ = false;
    return true;
  }

  void Tell(const GameFollower::News& news, const cv::Mat& frame) const {
    if (news.corners) report_(kCorners, 0, CornersText(*news.corners, size_).constData());
    if (news.started) report_(kFirstDetect, 0, "the board is found");
    if (!news.moves.empty()) report_(kMoves, 0, MovesText(news.moves, follower_.position()).constData());
    if (news.doubt) report_(kWarning, kCodeCheckBoard, "the board and the record disagree");
    if (!news.failure) return;
    // Comes before the report, so that a picture that could be written is there when the callback
    // hears of the failure. The next failure overwrites it.
    if (!folder_.isEmpty()) ToImage(frame).save(folder_ + u"/last_failure.jpg"_s);
    const FailureReport& failure =
        *std::ranges::find(kFailureReports, *news.failure, &FailureReport::failure);
    report_(failure.event, failure.code, failure.text);
  }

  const Callback report_;
  const QString folder_;
  const cv::Size size_;
  GameFollower follower_;
  std::mutex mutex_;
  std::condition_variable_any frame_came_;
  cv::Mat waiting_;
  bool has_frame_ = false;
  std::jthread thread_;  // last, so that it ends before the rest goes
};

struct Library {
  Callback report = nullptr;
  QString folder;
  std::optional<Corners> corners;  // 0 to 1
  std::unique_ptr<Detection> detection;
} library;

}  // namespace

void SetBridge(Callback callback) {
  library.report = callback;
}

int32_t SetSavedFolder(const char* savedFolder) {
  const QString folder = QString::fromUtf8(savedFolder);
  library.folder = !folder.isEmpty() && QDir().mkpath(folder) ? folder : QString();
  return !library.folder.isEmpty();
}

void ApplyChessBoardVertex(const double* vertices, int32_t length) {
  if (!vertices || length != 8) return;
  // Corners may lie up to a whole frame outside the picture. NaN fails both comparisons, and a
  // refused set leaves the earlier corners in force.
  if (std::all_of(vertices, vertices + length, [](double value) { return value > -1 && value < 2; })) {
    library.corners = CornersFrom(vertices);
  }
}

void StartDetect(int32_t pixelFormat, int32_t frameWidth, int32_t frameHeight, const char**, int32_t,
                 const char* message, const char* history) {
  // Comes first, so that even a refused start ends the run before it, and no event of the old run
  // mixes with the new one's.
  StopDetect();
  if (!library.report) return;
  if (!message || !*message) return library.report(kStartRefused, kCodeBadLabel, "the game has no label");
  const auto moves = ParseHistory(history);
  const auto [shorter, longer] = std::minmax(frameWidth, frameHeight);
  if (!moves || !library.corners || pixelFormat != kRedGreenBlueAlpha || shorter <= 0 ||
      longer > kLargestFrameSide) {
    return library.report(kStartRefused, kCodeBadRequest, "history, corners or frame format can't be used");
  }
  Corners corners = *library.corners;
  for (cv::Point2d& corner : corners) corner = {corner.x * frameWidth, corner.y * frameHeight};
  library.detection = std::make_unique<Detection>(library.report, library.folder,
                                                  cv::Size(frameWidth, frameHeight), corners, *moves);
}

void TickImgFrame(const uint8_t* frameData, int32_t frameDataLength) {
  if (library.detection) library.detection->Offer(frameData, frameDataLength);
}

void StopDetect() {
  // Destroying the Detection makes its jthread request a stop and join, so this waits for a
  // picture that is being read. From inside a callback on that thread it would wait for itself.
  library.detection.reset();
}

void UnInitSDK() {
  // Ends a running detection too. Callback and corners have to be set again before another start
  // can succeed.
  library = {};
}

int32_t CalcInvPerspectiveMatrix(double targetImgWidth, double targetImgHeight, const double* imgPosArray,
                                 int32_t imgPosLen, double* outMatrixArray) {
  if (!imgPosArray || !outMatrixArray || imgPosLen != 8 || !(targetImgWidth > 0 && targetImgHeight > 0))
    return 0;
  // With two lines a side the grid's points run from 0 to 1, so its map takes the unit square to
  // the corners. The diagonal matrix first shrinks target pixels to that square: x = 200 of a
  // width of 400 becomes 0.5.
  const auto unit_square = Grid::FromCorners(2, CornersFrom(imgPosArray));
  if (!unit_square) return 0;
  const cv::Matx33d map =
      unit_square->map() * cv::Matx33d::diag({1 / targetImgWidth, 1 / targetImgHeight, 1});
  for (int i = 0; i < 9; ++i) outMatrixArray[i] = map.val[i] / map(2, 2);
  return 1;
}

}  // namespace board_reader
