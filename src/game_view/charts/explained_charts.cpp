#include "game_view/charts/explained_charts.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/language/language_manager.h"

namespace {

constexpr int kFitRegion = 100;  // moves

StoneColor WhiteIf(bool white) {
  return white ? StoneColor::SC_WHITE : StoneColor::SC_BLACK;
}

QString RunText(const std::vector<std::pair<int, int>>& runs, int move) {
  for (const auto& [first, last] : runs)
    if (first <= move && move <= last)
      return first == last ? QString::number(first) : u"%1-%2"_s.arg(first).arg(last);
  return {};
}

}  // namespace

// --- Drops ---

GamingChartDeclineMuch::GamingChartDeclineMuch(QObject* parent) : GamingChartBase(parent) {
  SetInset(0.08);
}

void GamingChartDeclineMuch::SetChartInfo(std::shared_ptr<const KaiRoJingJieData> data, StoneColor winColor) {
  sliderPlayer->SetRange(1, std::max<int>(1, data->MiseryList.size()));
  GamingChartBase::SetChartInfo(std::move(data), winColor);
  if (bookPlayer) OnExternalChangeHand(static_cast<int>(bookPlayer->GetCurValue()));
}

QPointF GamingChartDeclineMuch::GetPointPosRate(double rate, int drop) const {
  return {PlaceOf(drop + 1) * chartSize.width(), rate * chartSize.height()};
}

void GamingChartDeclineMuch::DrawChart(ChartPicture& picture) const {
  if (!jingjieData) return;
  for (const Miserab& drop : jingjieData->MiseryList) {
    const StoneColor side = WhiteIf(drop.isW);
    const QPointF at(PlaceOf(picture.stones.size() + 1.0),
                     GetCurColorWinRate(drop.Round, side, jingjieData->jingJieDict));
    picture.stones.push_back({at, side, PercentText(drop.Rate) + u'%'});
    picture.bars.push_back({at.x(), at.y(), at.y() - drop.Rate, side});
  }
}

const Miserab* GamingChartDeclineMuch::DropAt(int move) const {
  if (!jingjieData) return nullptr;
  const auto drop = std::ranges::find(jingjieData->MiseryList, move, &Miserab::Round);
  return drop == jingjieData->MiseryList.end() ? nullptr : &*drop;
}

void GamingChartDeclineMuch::OnSliderChanged(double value) {
  if (!jingjieData || jingjieData->MiseryList.empty()) return;
  move_ = jingjieData->MiseryList[static_cast<size_t>(value) - 1].Round;
  GamingChartBase::OnSliderChanged(move_ + 1);
}

void GamingChartDeclineMuch::OnExternalChangeHand(int hand) {
  move_ = hand - 1;
  if (const Miserab* drop = DropAt(move_))
    sliderPlayer->SetValueSilently(drop - jingjieData->MiseryList.data() + 1.0);
  SetTextDes();
}

void GamingChartDeclineMuch::SetTextDes() {
  if (!jingjieData || !jingjieData->jingJieDict.contains(move_)) return;
  const Miserab* drop = DropAt(move_);
  Describe(move_, drop ? WhiteIf(drop->isW) : jingjieData->mainBranch->GetCurrStone(move_),
           jingjieData->jingJieDict, !drop);
}

// --- Agreement ---

void GamingChartFitDegree::SetChartInfo(std::shared_ptr<const KaiRoJingJieData> data, StoneColor winColor) {
  textTotalFitBlack->SetText(GetTotalWenHeStr(static_cast<int>(data->bWenhe.size()), data->bRound));
  textTotalFitWhite->SetText(GetTotalWenHeStr(static_cast<int>(data->wWenhe.size()), data->wRound));
  GamingChartBase::SetChartInfo(std::move(data), winColor);
}

void GamingChartFitDegree::DrawChart(ChartPicture& picture) const {
  if (!jingjieData) return;
  for (int move = kFitRegion; move <= jingjieData->allRound; move += kFitRegion)
    picture.separators.push_back(ShareOf(move));
  for (const int move : jingjieData->bWenhe)
    picture.bars.push_back({ShareOf(move), 0.55, 0.9, StoneColor::SC_BLACK});
  for (const int move : jingjieData->wWenhe)
    picture.bars.push_back({ShareOf(move), 0.1, 0.45, StoneColor::SC_WHITE});
  picture.barWidth = ShareOf(1);
}

void GamingChartFitDegree::SetTextDes() {
  if (!jingjieData) return;
  const int move = ShownMove();
  // Move 100 is the last of the first hundred.
  const auto region = jingjieData->regionFitDes.find(std::max(move - 1, 0) / kFitRegion);
  if (region == jingjieData->regionFitDes.end()) return;
  textDes->SetText(LanguageManager::Inst().GetText(
      u"Chart_Des_3"_s, MakeArgs(move, region->second.first, region->second.second)));
  textRoundBlack->SetText(RunText(jingjieData->sliderFitRoundBlack, move));
  textRoundWhite->SetText(RunText(jingjieData->sliderFitRoundWhite, move));
}

// --- Peaks ---

QPointF GamingChartPeakMoment::GetPointXAndHeight(double rate, double round) const {
  return {ShareOf(round) * chartSize.width(), rate * chartSize.height()};
}

void GamingChartPeakMoment::DrawChart(ChartPicture& picture) const {
  if (!jingjieData) return;
  for (const auto& [move, peak] : jingjieData->peaksDict) {
    picture.bars.push_back({ShareOf(move), 0, peak.winRate, WhiteIf(peak.isWhite)});
    picture.bars.push_back({ShareOf(move), peak.winRate, 1, WhiteIf(!peak.isWhite)});
  }
  picture.barWidth = ShareOf(1);
}

void GamingChartPeakMoment::SetTextDes() {
  const int move = ShownMove();
  if (!jingjieData || !jingjieData->jingJieDict.contains(move)) return;
  if (jingjieData->peaksDict.contains(move))
    return textDes->SetText(u"第%1手 红蓝区域胜率连续大于80%"_s.arg(move));
  Describe(move, jingjieData->mainBranch->GetCurrStone(move), jingjieData->jingJieDict, false);
}
