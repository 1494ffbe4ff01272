#pragma once

#include <QPointF>
#include <QString>

#include <map>
#include <memory>
#include <vector>

class SetPieceBranch;
enum class StoneColor : int;
using SetPieceBranchPtr = std::shared_ptr<SetPieceBranch>;

// What the AI service says of a game, as plain records. The room of a stored record owns one of each, empty
// at first; the analysis fills them, boards and charts read them.

struct JingjieStation {  // one candidate point
  QPointF Pos;
  float Rate = 0, Score = 0;
};

// The figures of one move. Rates are fractions, leads are clamped to -10..10.
struct KairoJingjie {
  float wRate = 0, bRate = 0, wScore2 = 0, bScore2 = 0;
  QString wsScore2, bsScore2;  // the leads as shown
  int round = 0;
  QPointF KairoPos;  // the best point
  int bestIndex = 0;
  std::map<int, JingjieStation> dicStation;
  std::map<int, SetPieceBranchPtr> dicRecbranch;  // a candidate's variation
};

struct HandState {  // one recommendation
  int state = 0, waiteNum = 0;
  float winRate = 0, score = 0;
  SetPieceBranchPtr branch;
  StoneColor color{};
};

// The review of a stored game: win rate and lead after every move, and recommendations asked for.
struct KaiRoFuPanData {
  qint64 id = 0;
  int fuPanType = -1;
  int recRemainCount = 0, recUsedCount = 0;
  std::vector<int> fuPanPointList;
  std::vector<float> winRateList;  // percent
  std::vector<float> muChaList;
  std::map<int, KairoJingjie> jingJieDict;  // by move number
  std::map<int, HandState> fuPanHandDict;
  StoneColor color{};
  SetPieceBranchPtr mainBranch;

  bool HasFuPanData() const { return !winRateList.empty(); }
  bool HasMuCha() const { return muChaList.size() > 1; }
  int GetTotalCount() const { return recRemainCount + recUsedCount; }
};

struct RoundData {
  QString pos, win_rate, move_count, score2 = "-10000";
  std::vector<QString> path;
};
struct JingjieJson {  // as received
  int round = 0;
  QString ret_code;
  std::vector<RoundData> data;
};

struct Miserab {  // a blunder
  int Round = 0;
  float Rate = 0;
  bool isW = false;
};
struct PeakInfo {
  bool isWhite = false;
  float winRate = 0;
};

// An explained game: candidates for every move, and the blunders, agreements and peaks found from them.
struct KaiRoJingJieData {
  std::vector<JingjieJson> jingJieDataList;
  std::map<int, KairoJingjie> jingJieDict;
  std::map<int, PeakInfo> peaksDict;
  std::vector<Miserab> MiseryList;
  std::vector<int> bWenhe, wWenhe;
  int wRound = 0, bRound = 0, allRound = 0;
  std::map<int, std::pair<QString, QString>> regionFitDes;
  std::vector<std::pair<int, int>> sliderFitRoundWhite, sliderFitRoundBlack;
  SetPieceBranchPtr mainBranch;

  bool HasJingJieData() const { return !jingJieDataList.empty(); }
  bool HasMuChaData() const {
    return HasJingJieData() && !jingJieDataList.front().data.empty() &&
           jingJieDataList.front().data.front().score2 != u"-10000";
  }
};
