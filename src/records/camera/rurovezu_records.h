#pragma once

#include <QString>

#include <array>
#include <optional>
#include <vector>

// What the client and the board-recognition library tell each other.
namespace RURovezuSDK {

// RBGA is red, green, blue, alpha, whatever its name says.
enum class ImagePixelFormat : int { Unknown = 0, YUV_NV21 = 1, BGRA = 2, RBGA = 3, MAXNUM = 4 };

enum class RURovezuEventDefine : int {
  FirstDetectSuccess = 0,
  ReceivedValidChessBoard = 1,  // the text is a RURovezuMoveEntity
  ReceivedAdjustedQuadPos = 2,  // the text is a RURovezuQuadEntity
  InitializeFailed = 4,
  ProcessDetectFailed = 5,
  ProcessDetectWarning = 6,
  ProcessDetectRequestTimeout = 7,
};

struct RURovezuMove {
  QString color;             // "black" or "white"
  std::array<int, 2> pos{};  // the library's column and row, from the left-top corner that it was given
};

// The history for StartDetect.
QString ToJson(const std::vector<RURovezuMove>& moves);

struct RURovezuMoveData {
  int res = 0;
  std::vector<std::vector<int>> states;
  std::vector<RURovezuMove> moves;
};

struct RURovezuMoveEntity {
  // None for a text that is no object, or has a move without its two numbers.
  static std::optional<RURovezuMoveEntity> FromJson(const QString& text);

  int ret = 0;
  RURovezuMoveData data;
};

// x and y of the left-top, right-top, right-bottom and left-bottom corner.
using Quad = std::array<double, 8>;

struct RURovezuQuadEntity {
  static std::optional<RURovezuQuadEntity> FromJson(const QString& text);  // none without eight numbers

  Quad quad{};  // 0 to 1 of the camera's picture
};

}  // namespace RURovezuSDK
