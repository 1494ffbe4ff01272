/*
 * Turns the AI service's texts and numbers into figures per move, in three ways. A
 * recommendation's text becomes a HandState; a stored game's lists of rates and leads become one
 * entry per move; an explained game's JSON is first read into plain entries, from which
 * SetJingjieData derives the figures, then peaks, blunders, agreement by region and runs. Figures
 * are keyed by move number from 1 while a branch is indexed from 0, so move m is `branch[m - 1]`.
 * Rates are fractions and are kept for both sides, whoever moved.
 */
#include "analysis/figures.h"

#include <algorithm>
#include <cmath>

#include "engine/literals.h"
#include "foundation/log.h"

namespace {

constexpr float kLargestLead = 10;
constexpr size_t kBlundersOfASide = 5;  // lesser ones fill the list up to so many
constexpr int kRegion = 100;            // moves

bool IsBlackSide(StoneColor color) {
  return color == StoneColor::SC_BLACK;
}

// Passes the turn on after each stone, so `currStone` ends as the colour to move after the line.
void AppendMove(SetPieceBranch& line, int x, int y, StoneColor color) {
  line.push_back(std::make_shared<SetPiece>(x, y, color));
  line.currStone = ChessUtil::GetOpponentStone(color);
}

// The arrow marks a lead at the limit or beyond: 12.3 becomes 10 with "+10↑", and exactly 10 gets
// the arrow too.
void SetLead(float lead, float& value, QString& text) {
  value = std::clamp(lead, -kLargestLead, kLargestLead);
  text = (value > 0 ? u"+"_s : QString()) + NumberText(value);
  if (value == kLargestLead) text += u'↑';
  if (value == -kLargestLead) text += u'↓';
}

// `lead` is seen from `color`; the other side gets its negative. A lead of 3.5 for white gives
// "+3.5" for white and "-3.5" for black.
void SetLeads(KairoJingjie& figures, StoneColor color, float lead) {
  SetLead(IsBlackSide(color) ? lead : -lead, figures.bScore2, figures.bsScore2);
  SetLead(IsBlackSide(color) ? -lead : lead, figures.wScore2, figures.wsScore2);
}

void SetRates(KairoJingjie& figures, StoneColor color, float own, float other) {
  figures.bRate = IsBlackSide(color) ? own : other;
  figures.wRate = IsBlackSide(color) ? other : own;
}

// Gives a shared empty entry for a move without figures, so that reading never adds one to the
// map.
const KairoJingjie& FiguresAt(int move, const FiguresByMove& figures) {
  static const KairoJingjie none;
  const auto found = figures.find(move);
  return found == figures.end() ? none : found->second;
}

// Negative when the move harmed its player. A missing entry counts as 0: if it is the move before,
// the change looks like a gain, but if it is `move` itself, like a great loss. Callers therefore
// pass only moves that are in the map.
float ChangeAt(int move, StoneColor mover, const FiguresByMove& figures) {
  return GetCurColorWinRate(move, mover, figures) - GetCurColorWinRate(move - 1, mover, figures);
}

// The line ends at a pass, and at whatever else is no point.
SetPieceBranchPtr Variation(const std::vector<QString>& path, StoneColor first) {
  auto line = std::make_shared<SetPieceBranch>();
  line->currStone = first;
  for (const QString& text : path) {
    const std::optional<QPoint> point = ChangeSgfVec(text);
    // "PASS" has no line number after its first letter, so B19, D4, PASS, E5 gives a line of two
    // stones.
    if (!point) break;
    AppendMove(*line, point->x(), point->y(), line->currStone);
  }
  return line;
}

// Fills in the candidates after a move, and answers whether the game went on with the best one.
bool ReadCandidates(const JingjieJson& entry, const SetPieceBranch& moves, KairoJingjie& figures) {
  // `round` is the number of the move just played, so the candidates belong to the opponent. The
  // caller has checked that it lies between 1 and the game's length.
  const StoneColor toMove = ChessUtil::GetOpponentStone(moves[entry.round - 1]->side);
  bool agrees = false;
  int mostVisits = 0;
  for (int k = 0; k < std::ssize(entry.data); ++k) {
    const RoundData& candidate = entry.data[k];
    const std::optional<QPoint> point = ChangeSgfVec(candidate.pos);
    const float rate = ChangeRate(candidate.win_rate);
    figures.dicRecbranch[k] = Variation(candidate.path, toMove);
    figures.dicStation[k] = {point.value_or(QPoint()), rate, ChangeRate(candidate.score2)};
    // Every candidate keeps its line and station, but only one with more visits than those before
    // becomes the best. Equal counts leave the earlier one, and a candidate without visits is
    // never chosen.
    if (candidate.move_count.toInt() <= mostVisits) continue;

    mostVisits = candidate.move_count.toInt();
    figures.bestIndex = k;
    SetRates(figures, toMove, rate, 1 - rate);
    // The lead is the first candidate's, even when a later one has more visits and gives the rate.
    // Entry 0 is already filled, as the loop starts with it.
    SetLeads(figures, toMove, figures.dicStation[0].Score);
    if (!point) continue;
    figures.KairoPos = *point;
    // Index `round` is the next move: after move 1 it is `moves[1]`, the second. After the last
    // move there is none to compare with, so the answer stays false.
    if (entry.round < moves.size()) agrees = *point == QPoint(moves[entry.round]->x, moves[entry.round]->y);
  }
  return agrees;
}

void ParseJingJieData(KaiRoJingJieData& game) {
  const SetPieceBranch& moves = *game.mainBranch;
  for (const SetPiecePtr& move : moves) ++(IsBlackSide(move->side) ? game.bRound : game.wRound);
  for (const JingjieJson& entry : game.jingJieDataList) {
    if (entry.ret_code != u"0" || entry.data.empty()) continue;
    if (entry.round < 1 || entry.round > moves.size()) {
      Log::Info(u"round =%1SetPiece==null"_s.arg(entry.round));
      continue;
    }
    KairoJingjie figures;
    figures.round = entry.round;
    // A true answer means that a next move exists, so `moves[entry.round]` is within the game.
    // What is stored is that move's number: agreement after move 4 is noted as 5.
    if (ReadCandidates(entry, moves, figures))
      (IsBlackSide(moves[entry.round]->side) ? game.bWenhe : game.wWenhe).push_back(entry.round + 1);
    game.jingJieDict[entry.round] = std::move(figures);
  }
}

void SetPeakData(KaiRoJingJieData& game) {
  constexpr float kPeak = 0.8f;
  for (const auto& [move, figures] : game.jingJieDict) {
    // The limit itself is no peak. The two rates add up to 1, so at most one side can be above it.
    if (figures.wRate > kPeak)
      game.peaksDict[move] = {true, figures.wRate};
    else if (figures.bRate > kPeak)
      game.peaksDict[move] = {false, figures.bRate};
  }
}

// Of each side all severe drops, and the largest moderate ones while there are fewer than five.
void SetMiseryData(KaiRoJingJieData& game) {
  for (const StoneColor side : {StoneColor::SC_BLACK, StoneColor::SC_WHITE}) {
    std::vector<Miserab> drops;
    size_t severe = 0;
    // The first two moves never count, and a move needs figures for the one before it, or there is
    // nothing to measure its change against.
    for (const auto& [move, figures] : game.jingJieDict) {
      if (move < 3 || !game.jingJieDict.contains(move - 1) || (*game.mainBranch)[move - 1]->side != side)
        continue;
      const float change = ChangeAt(move, side, game.jingJieDict);
      if (change < -0.1) drops.push_back({move, change, !IsBlackSide(side)});
      // A severe drop has also passed the test for moderate ones, so `severe` is never more than
      // the size of `drops`.
      if (change <= -0.3f) ++severe;
    }
    // Losses are negative, so rising order puts the largest first and all severe ones at the
    // front, where the cut can't reach them. With 2 severe and 5 moderate drops the 3 largest
    // moderate ones stay; with 6 severe and 1 moderate only the 6 do.
    std::ranges::stable_sort(drops, {}, &Miserab::Rate);
    drops.resize(std::min(drops.size(), std::max(severe, kBlundersOfASide)));
    game.MiseryList.insert(game.MiseryList.end(), drops.begin(), drops.end());
  }
  // The sides were added one after the other; this puts their moves back in the order of play.
  std::ranges::sort(game.MiseryList, {}, &Miserab::Round);
}

void SetRegionFitDes(KaiRoJingJieData& game) {
  // A game of 250 moves gives 1 to 100, 101 to 200 and 201 to 250. With exactly 200 the third
  // region is empty and its texts read "0.0%-0/0".
  for (int region = 0; region <= game.allRound / kRegion; ++region) {
    const int first = region * kRegion + 1, last = std::min(first + kRegion - 1, game.allRound);
    const auto text = [&](StoneColor side, const std::vector<int>& agreeing) {
      int played = 0;
      for (int move = first; move <= last; ++move) played += (*game.mainBranch)[move - 1]->side == side;
      const auto count =
          std::ranges::count_if(agreeing, [&](int move) { return move >= first && move <= last; });
      return GetTotalWenHeStr(static_cast<int>(count), played);
    };
    game.regionFitDes[region] = {text(StoneColor::SC_BLACK, game.bWenhe),
                                 text(StoneColor::SC_WHITE, game.wWenhe)};
  }
}

}  // namespace

// --- Recommendations ---

KairoRecommendRspInfo KairoRecommendRspInfo::Read(const QString& text) {
  const Json json = Json::Parse(text.toUtf8()), moves = json["refpiclist"];
  // Text that is no JSON object gets -1, which ParseData refuses like any other result but 0.
  KairoRecommendRspInfo info{json.IsMap() ? json["result"].ToInt() : -1, json["serialnum"].ToText(),
                             json["winratelist"].ToText(), json["scorelist"].ToText(),
                             std::make_shared<SetPieceBranch>()};
  for (const Json& move : moves.Items())
    AppendMove(*info.refpiclist, move["x"].ToInt(), move["y"].ToInt(),
               move["c"].ToInt() == 1 ? StoneColor::SC_BLACK : StoneColor::SC_WHITE);
  return info;
}

HandState ParseData(const QString& text, StoneColor color) {
  Log::Info(u"HandState jsonStr="_s + text);
  HandState state;
  state.color = color;
  const auto info = KairoRecommendRspInfo::Read(text);
  // Until here only the colour is set, so a refused text leaves the branch empty, and that is how
  // callers tell.
  if (info.result != 0 || info.refpiclist->empty()) return state;
  // The rate comes in percent and is kept as a fraction: "56.5" becomes 0.565.
  state.winRate = info.winratelist.toFloat() / 100;
  state.score = info.scorelist.toFloat();
  state.branch = info.refpiclist;
  return state;
}

// --- The review of a stored game ---

void SetFupanRateData(KaiRoFuPanData& review, std::vector<float> winRates, std::vector<float> leads,
                      StoneColor color, SetPieceBranchPtr mainBranch) {
  review.winRateList = std::move(winRates);
  review.muChaList = std::move(leads);
  review.color = color;
  review.mainBranch = std::move(mainBranch);
  // Cleared before the lengths are compared, so that a mismatch leaves no figures at all instead
  // of those of an earlier game.
  review.jingJieDict.clear();
  const SetPieceBranch& moves = *review.mainBranch;
  if (std::ssize(review.winRateList) != moves.size()) return Log::Error(u"winrates.Count != branch.size()"_s);

  // Leads may be missing: the rates are then filled in all the same, and only the leads stay
  // unset.
  const bool hasLeads = review.muChaList.size() == review.winRateList.size();
  for (int i = 0; i < moves.size(); ++i) {
    KairoJingjie& figures = review.jingJieDict[i + 1];
    figures.round = i + 1;
    // Each rate belongs to the player of that move. 45 for white's second move gives white 0.45
    // and black 0.55, so the rates of neighbouring moves can be compared for one side.
    SetRates(figures, moves[i]->side, review.winRateList[i] / 100, (100 - review.winRateList[i]) / 100);
    if (hasLeads) SetLeads(figures, moves[i]->side, review.muChaList[i]);
  }
  Log::Info(u"复盘胜率数据设置完成，jingJieDict.Count=%1"_s.arg(review.jingJieDict.size()));
  if (!hasLeads) Log::Error(u"muChaList.Count != winRateList.Count"_s);
}

void AddFuPanHand(KaiRoFuPanData& review, int position, HandState recommendation) {
  // Logged first, since the next line moves the recommendation away. A second one for the same
  // position replaces the first.
  Log::Info(u"添加复盘Hand_%1:%2"_s.arg(position).arg(recommendation.winRate));
  review.fuPanHandDict[position] = std::move(recommendation);
}

float GetCurColorWinRate(int move, StoneColor color, const FiguresByMove& figures) {
  return IsBlackSide(color) ? FiguresAt(move, figures).bRate : FiguresAt(move, figures).wRate;
}

float GetCurColorScore2(int move, StoneColor color, const FiguresByMove& figures) {
  return IsBlackSide(color) ? FiguresAt(move, figures).bScore2 : FiguresAt(move, figures).wScore2;
}

QString GetCurColorScore2Str(int move, StoneColor color, const FiguresByMove& figures) {
  return IsBlackSide(color) ? FiguresAt(move, figures).bsScore2 : FiguresAt(move, figures).wsScore2;
}

std::optional<Miserab> LargestDrop(const KaiRoFuPanData& review, StoneColor side) {
  constexpr float kTrifle = -0.01f;
  // Starting from the trifle means only a loss of more than one percentage point is taken, and
  // Round stays 0 if there is none. Of equal losses the earliest is kept.
  Miserab largest{0, kTrifle, !IsBlackSide(side)};
  for (const auto& [move, figures] : review.jingJieDict) {
    if (move < 2 || (*review.mainBranch)[move - 1]->side != side) continue;
    if (const float change = ChangeAt(move, side, review.jingJieDict); change < largest.Rate)
      largest.Round = move, largest.Rate = change;
  }
  return largest.Round > 0 ? std::optional(largest) : std::nullopt;
}

// --- An explained game ---

std::vector<JingjieJson> ReadJingjieJson(const Json& entries) {
  // Copies the entries without judging them; failed ones and those outside the game are left out
  // later, by ParseJingJieData.
  std::vector<JingjieJson> list;
  for (const Json& entry : entries.Items()) {
    const Json candidates = entry["map"]["data"];
    list.push_back({entry["round"].ToInt(), entry["map"]["ret_code"].ToText(), {}});
    for (const Json& candidate : candidates.Items()) {
      RoundData& data = list.back().data.emplace_back();
      data.pos = candidate["pos"].ToText();
      data.win_rate = candidate["win_rate"].ToText();
      data.move_count = candidate["move_count"].ToText();
      if (candidate.Has(u"score2"_s)) data.score2 = candidate["score2"].ToText();
      const Json path = candidate["path"];
      for (const Json& point : path.Items()) data.path.push_back(point.ToText());
    }
  }
  return list;
}

void SetJingjieData(KaiRoJingJieData& game, std::vector<JingjieJson> entries, SetPieceBranchPtr mainBranch) {
  // The steps below count up and append, so anything left from an earlier game would be added to.
  game = {};
  game.jingJieDataList = std::move(entries);
  game.mainBranch = std::move(mainBranch);
  game.allRound = game.mainBranch->size();
  Log::Info(u"总手数=%1"_s.arg(game.allRound));
  // Must come first: it fills the figures by move and the lists of agreeing moves, from which all
  // later steps work.
  ParseJingJieData(game);
  SetPeakData(game);
  SetMiseryData(game);
  SetRegionFitDes(game);
  game.sliderFitRoundWhite = SetSliderFitRound(game.wWenhe);
  game.sliderFitRoundBlack = SetSliderFitRound(game.bWenhe);
}

QString GetTotalWenHeStr(int count, int total) {
  return u"%1%-%2/%3"_s.arg(PercentText(total > 0 ? double(count) / total : 0)).arg(count).arg(total);
}

// Expects rising move numbers. A side plays every second move, so a gap of 2 continues a run and a
// larger one ends it. For 1, 5, 7, 11, 13 the runs are 1 to 1, 5 to 7 and 11 to 13. A single move
// after the last large gap gives no run: 3, 5, 7, 11 yields only 3 to 7.
std::vector<std::pair<int, int>> SetSliderFitRound(const std::vector<int>& agreeingMoves) {
  std::vector<std::pair<int, int>> runs;
  for (size_t i = 1, start = 0; i < agreeingMoves.size(); ++i) {
    const int gap = agreeingMoves[i] - agreeingMoves[i - 1];
    if (gap > 2) runs.emplace_back(agreeingMoves[std::exchange(start, i)], agreeingMoves[i - 1]);
    if (gap == 2 && i + 1 == agreeingMoves.size()) runs.emplace_back(agreeingMoves[start], agreeingMoves[i]);
  }
  return runs;
}

// Text that is no number gives 0.
float ChangeRate(const QString& text) {
  return static_cast<float>(std::nearbyint(text.toDouble() * 1e4) / 1e4);
}

std::optional<QPoint> ChangeSgfVec(const QString& point) {
  const int line = point.mid(1).toInt();
  if (line < 1 || line > BS_19) return {};
  const auto column = QStringView(u"ABCDEFGHJKLMNOPQRST").indexOf(point[0]);
  if (column >= 0) return QPoint(static_cast<int>(column), BS_19 - line);
  Log::Error(u"sgf not key cx="_s + point[0]);
  return {};
}

// --- As they are shown ---

QString PercentText(double fraction) {
  return QString::number(fraction * 100, 'f', 1);
}

QString NumberText(float number) {
  // The other side's lead of 0 arrives as minus zero, which would be shown as "-0".
  return QString::number(number == 0 ? 0.0 : number, 'g', 6);
}
