/*
 * Holds the sums, turns and texts for recording a real game by camera. ToLibrary and FromLibrary
 * are a pair for corners and for points, and on a phone both kinds must make the same quarter
 * turn. History uses the point version, so its stones are already in the library's coordinates.
 * The two text functions put the library's error codes into words for the recorder.
 */
#include "records/keeping/recording_rules.h"

#include <algorithm>
#include <map>

#include "engine/literals.h"

namespace recording {

constexpr int kLastLine = BS_19 - 1;

// 180.5 is half of the 361 points. Dividing by 2.0 keeps the half stone: a handicap of 3 costs
// 1.5, not 1.
double CalChineseNum(double blackStones, int handicap) {
  return blackStones - 180.5 - (handicap == 0 ? 3.75 : handicap == 1 ? 0 : handicap / 2.0);
}

// Two doubles are one corner, so the list moves up by one: the picture's right-top corner comes
// first and its left-top one last. FromLibrary brings the last corner back to the front.
RURovezuSDK::Quad ToLibrary(RURovezuSDK::Quad corners, bool onPhone) {
  if (onPhone) std::ranges::rotate(corners, corners.begin() + 2);
  return corners;
}

RURovezuSDK::Quad FromLibrary(RURovezuSDK::Quad corners, bool onPhone) {
  if (onPhone) std::ranges::rotate(corners, corners.end() - 2);
  return corners;
}

// The picture's right-top point 18, 0 becomes 0, 0, in step with the corners above. 3, 15 becomes
// 15, 15, and FromLibrary turns that back into 3, 15.
QPoint ToLibrary(QPoint point, bool onPhone) {
  return onPhone ? QPoint(point.y(), kLastLine - point.x()) : point;
}

QPoint FromLibrary(QPoint point, bool onPhone) {
  return onPhone ? QPoint(kLastLine - point.y(), point.x()) : point;
}

std::vector<RURovezuSDK::RURovezuMove> History(int handicap, const SetPieces& moves, bool onPhone) {
  constexpr QPoint kHandicapPoints[] = {{3, 15}, {15, 3}, {3, 3}, {15, 15}, {3, 9}, {15, 9}, {9, 3}, {9, 15}};
  std::vector<RURovezuSDK::RURovezuMove> history;
  const auto add = [&](QPoint point, bool isBlack) {
    point = ToLibrary(point, onPhone);
    history.push_back({isBlack ? u"black"_s : u"white"_s, {point.x(), point.y()}});
  };
  // A handicap of 0 or 1 lays no stones. The upper limit also keeps the loop within the eight
  // points of the table.
  if (handicap >= 2 && handicap <= 9) {
    const bool hasCentre = handicap >= 5 && handicap % 2 == 1;
    // `hasCentre` counts as 1: 7 takes six points and the centre, 8 takes all eight, and 3 simply
    // takes the first three.
    for (int i = 0; i < handicap - hasCentre; ++i) add(kHandicapPoints[i], true);
    if (hasCentre) add({9, 9}, true);
  }
  for (const SetPiecePtr& move : moves) add({move->x, move->y}, move->side == StoneColor::SC_BLACK);
  return history;
}

// The text for an unknown code ends in a colon because both callers then put the number after it.
static QString TextOfCode(const std::map<int, QString>& texts, int code) {
  return texts.contains(code) ? texts.at(code) : u"视频记谱出错:"_s;
}

QString InitializeFailureText(int code) {
  static const std::map<int, QString> texts = {
      {-10001, u"初始化失败，棋盘太小:"_s},     {-10002, u"初始化失败，棋盘太斜:"_s},
      {-10003, u"初始化失败，无效的房间名:"_s}, {-10004, u"初始化失败，内部请求异常:"_s},
      {-10005, u"初始化失败，尚未开始:"_s},
  };
  return TextOfCode(texts, code) + QString::number(code);
}

QString DetectFailureText(int code) {
  static const QString paused =
      u"视频记谱遇到严重问题或棋局已结束，无法继续记谱，已自动暂停记谱，请人工处理。"_s;
  static const std::map<int, QString> texts = {
      {-20001, u"棋盘信息识别失败，请检查棋盘是否框选完整。"_s},
      {-20002, u"棋谱和棋盘不一致，无法开始视频记谱，请人工操作将棋谱和棋盘保持一致。"_s},
      {-20003, u"棋盘太小。"_s},
      {-20004, u"棋盘太斜。"_s},
      {-20005, u"初次连接请求异常。"_s},
      {-20006, u"后台异常。"_s},
      {-20007, u"初次连接未开始。"_s},
      {-30001, paused + u"无效落子。"_s},
      {-30002, paused + u"棋盘状态错误。"_s},
      {-30003, paused},
      {-30004, paused + u"请求超时。"_s},
      {-30005, paused + u"服务器异常。"_s},
      {-30006, paused + u"服务器未连接。"_s},
      {-40001, u"无效落子。"_s},
      {-40002, u"需要检查原始数据。"_s},
      {-40003, u"请求超时。"_s},
      {-40004, u"内部请求错误。"_s},
      {-40005, u"尚未开始。"_s},
      {-50001, u"未检测出变化。"_s},
      {-50002, u"服务器异常。"_s},
      {-50003, u"后台异常。"_s},
      {-50004, u"尚未开始。"_s},
  };
  // Known codes have whole sentences here, so the number is added only to the fallback text.
  // InitializeFailureText adds it to every text.
  return TextOfCode(texts, code) + (texts.contains(code) ? QString() : QString::number(code));
}

}  // namespace recording
