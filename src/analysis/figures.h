#pragma once

#include <QPoint>

#include <optional>

#include "board/model/set_piece_branch.h"
#include "engine/text/json.h"
#include "state/kairo_data.h"

// Turns what the AI service sends into the figures that panels and charts show.

// --- Recommendations ---

// The text of a recommendation, as it comes.
struct KairoRecommendRspInfo {
  int result = -1;
  QString serialnum, winratelist, scorelist;
  SetPieceBranchPtr refpiclist;  // the line, with the colour to move after it

  static KairoRecommendRspInfo Read(const QString& text);
};

// Its `branch` is none unless the text holds a recommendation with at least one move.
HandState ParseData(const QString& text, StoneColor color);

// --- The review of a stored game ---

// One win rate in percent and one lead for each move, as its player sees them.
void SetFupanRateData(KaiRoFuPanData& review, std::vector<float> winRates, std::vector<float> leads,
                      StoneColor color, SetPieceBranchPtr mainBranch);
void AddFuPanHand(KaiRoFuPanData& review, int position, HandState recommendation);

// After a move; 0, or no text, where the analysis has none.
using FiguresByMove = std::map<int, KairoJingjie>;
float GetCurColorWinRate(int move, StoneColor color, const FiguresByMove& figures);
float GetCurColorScore2(int move, StoneColor color, const FiguresByMove& figures);
QString GetCurColorScore2Str(int move, StoneColor color, const FiguresByMove& figures);

// The move that cost a side most; none when its rate hardly ever fell.
std::optional<Miserab> LargestDrop(const KaiRoFuPanData& review, StoneColor side);

// --- An explained game ---

std::vector<JingjieJson> ReadJingjieJson(const Json& entries);
void SetJingjieData(KaiRoJingJieData& game, std::vector<JingjieJson> entries, SetPieceBranchPtr mainBranch);

QString GetTotalWenHeStr(int count, int total);                                             // "37.5%-3/8"
std::vector<std::pair<int, int>> SetSliderFitRound(const std::vector<int>& agreeingMoves);  // their runs
float ChangeRate(const QString& text);                     // to four decimals
std::optional<QPoint> ChangeSgfVec(const QString& point);  // "Q16" is 15, 3; none for what is no point

// --- As they are shown ---

constexpr float kNoFigure = -10000;
QString PercentText(double fraction);  // "62.0"
QString NumberText(float number);      // "3.4", "-15"
