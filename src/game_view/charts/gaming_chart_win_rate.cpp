#include "game_view/charts/gaming_chart_win_rate.h"

#include <algorithm>

#include "engine/literals.h"

static void MergeLiveFigures(std::map<int, double>& figures, int start, const std::vector<int>& values,
                             int none, double unit) {
  const auto take = [&](int move, int value) {
    if (value == none)
      figures.erase(move);
    else
      figures[move] = value / unit;
  };
  if (start == 1 && !values.empty()) take(0, values.front());  // the empty board
  for (int i = 0; i < std::ssize(values); ++i) take(start + i, values[i]);
}

GamingChartWinRate::GamingChartWinRate(QObject* parent) : GamingChartBase(parent) {
  auto* colors = new UIToggleGroup(this);
  for (UIToggle* toggle : {togBlack, togWhite}) colors->Add(toggle);
  togBlack->SetIsOn(true);
  for (UIToggle* toggle : {togBlack, togWhite})
    toggle->OnChange(this, [this](bool on) {
      if (on) Redraw();
    });
}

void GamingChartWinRate::OnTogChanged(bool isOn, int index) {
  if (isOn && (index == 0 || index == 1)) (index == 0 ? togWhite : togBlack)->SetIsOn(true);
}

// --- The figures ---

void GamingChartWinRate::SetChartInfo(std::shared_ptr<const KaiRoJingJieData> data, StoneColor winColor) {
  SetMuCha(data->HasMuChaData());
  ShowRecord(data->jingJieDict, winColor);
}

void GamingChartWinRate::SetChartInfo(const std::shared_ptr<const KaiRoFuPanData>& data) {
  SetMuCha(data->HasMuCha());
  ShowRecord(data->jingJieDict, data->color);
}

void GamingChartWinRate::ShowRecord(const FiguresByMove& figures, StoneColor color) {
  winRateType = WinRateType::Chessbook;
  dataDict = figures;
  (color == StoneColor::SC_WHITE ? togWhite : togBlack)->SetIsOnSilently(true);
  Redraw();
}

void GamingChartWinRate::SetLiveChartInfo(int start, const std::vector<int>& winRate,
                                          const std::vector<int>& scores, bool hasMucha) {
  if (start < 0 || start > std::numeric_limits<short>::max()) return;
  winRateType = WinRateType::Live;
  MergeLiveFigures(liveWinRateList, start, winRate, -1, 10000);
  MergeLiveFigures(liveScoreList, start, scores, -10000, 100);
  SetMuCha(hasMucha);
  Redraw();
}

void GamingChartWinRate::AddFakeWinRate(int hand) {
  if (winRateType == WinRateType::Live && liveWinRateList.try_emplace(hand, -1).second) Redraw();
}

// --- Drawing ---

double GamingChartWinRate::HeightOfLead(double lead) {
  return std::clamp(lead / 20 + 0.5, 0.0, 1.0);
}

QPointF GamingChartWinRate::GetPointPosRate(double rate, double round) const {
  return {(ShareOf(round) - 0.5) * chartSize.width(), (rate - 0.5) * chartSize.height()};
}

void GamingChartWinRate::DrawChart(ChartPicture& picture) const {
  picture.side = ShowColor();
  if (winRateType == WinRateType::Live) return DrawLive(picture);
  for (const auto& [move, figures] : dataDict) {
    picture.rate.emplace_back(ShareOf(move), GetCurColorWinRate(move, picture.side, dataDict));
    if (MuCha())
      picture.lead.emplace_back(ShareOf(move), HeightOfLead(GetCurColorScore2(move, picture.side, dataDict)));
  }
}

void GamingChartWinRate::DrawLive(ChartPicture& picture) const {
  const bool black = picture.side == StoneColor::SC_BLACK;
  double height = 0;
  for (const auto& [move, rate] : liveWinRateList) {
    if (rate >= 0 && rate <= 1) height = black ? rate : 1 - rate;
    picture.rate.emplace_back(ShareOf(move), height);
  }
  if (!MuCha()) return;
  for (const auto& [move, lead] : liveScoreList)
    picture.lead.emplace_back(ShareOf(move), HeightOfLead(black ? lead : -lead));
}

void GamingChartWinRate::SetTextDes() {
  const int move = ShownMove();
  const bool black = ShowColor() == StoneColor::SC_BLACK;
  if (winRateType == WinRateType::Chessbook) return Describe(move, ShowColor(), dataDict, true);

  QString rateText = u"--"_s, leadText;
  if (const auto rate = liveWinRateList.find(move); rate != liveWinRateList.end() && rate->second >= 0)
    rateText = PercentText(black ? rate->second : 1 - rate->second);
  if (const auto lead = liveScoreList.find(move); lead != liveScoreList.end())
    leadText = u"(%1目)"_s.arg(QString::asprintf("%+.1f", black ? lead->second : 0 - lead->second));
  Describe(move, ShowColor(), rateText, leadText);
}
