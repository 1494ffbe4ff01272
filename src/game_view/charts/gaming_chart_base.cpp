#include "game_view/charts/gaming_chart_base.h"

#include "engine/literals.h"
#include "foundation/language/language_manager.h"

GamingChartBase::GamingChartBase(QObject* parent) : UIControllerBase(parent) {
  sliderPlayer->SetWholeNumbers(true);
  sliderPlayer->SetRange(1, 1);
  sliderPlayer->OnChange(this, [this](double value) { OnSliderChanged(value); });
  connect(sliderPlayer, &UISlider::valueShown, this, &GamingChartBase::handleChanged);
  connect(sliderPlayer, &UISlider::maxValueChanged, this, &GamingChartBase::handleChanged);
  connect(this, &GamingChartBase::insetChanged, this, &GamingChartBase::handleChanged);
}

void GamingChartBase::SetBookPlayer(ChessBookPlayer* bar) {
  bookPlayer = bar;
  bar->AddSliderAction(this, [this](int hand) { OnExternalChangeHand(hand); });
}

// --- One position for chart and bar ---

void GamingChartBase::SetHandInfo(int maxHand) {
  allRound = std::max(maxHand, 1);
  SetSliderValue(allRound);
  Redraw();
}

void GamingChartBase::SetHandInfo(int maxHand, bool toMax) {
  SetHandInfo(maxHand);
  if (toMax) sliderPlayer->SetValue(allRound);
}

void GamingChartBase::SetSliderValue(int max) {
  sliderPlayer->SetRange(1, max);
  OnExternalChangeHand(bookPlayer ? static_cast<int>(bookPlayer->GetCurValue()) : max);
}

void GamingChartBase::OnSliderChanged(double value) {
  if (bookPlayer) bookPlayer->ChangeSliderValue(value);
  SetTextDes();
}

// Silently: a chart that doesn't know the newest move yet must not pull the board back.
void GamingChartBase::OnExternalChangeHand(int hand) {
  sliderPlayer->SetValueSilently(hand);
  SetTextDes();
}

double GamingChartBase::PlaceOf(double sliderValue) const {
  const double steps = sliderPlayer->MaxValue() - 1;
  return Inset() + (steps > 0 ? (sliderValue - 1) / steps * (1 - 2 * Inset()) : 0);
}

double GamingChartBase::Handle() const {
  return PlaceOf(sliderPlayer->Value());
}

// The board follows also when the handle is there already: the drops' handle stays behind while the board
// moves.
void GamingChartBase::Point(double share) {
  if (IsEmpty() || !sliderPlayer->Usable()) return;
  sliderPlayer->SetValueSilently(1 + (share - Inset()) / (1 - 2 * Inset()) * (sliderPlayer->MaxValue() - 1));
  OnSliderChanged(sliderPlayer->Value());
}

// --- What it shows ---

void GamingChartBase::SetChartInfo(std::shared_ptr<const KaiRoJingJieData> data, StoneColor) {
  jingjieData = std::move(data);
  SetMuCha(jingjieData->HasMuChaData());
  Redraw();
}

void GamingChartBase::Redraw() {
  picture_ = {};
  DrawChart(picture_);
  emit pictureChanged();
  SetTextDes();
}

bool GamingChartBase::IsEmpty() const {
  return picture_.rate.empty() && picture_.bars.empty() && picture_.stones.empty();
}

void GamingChartBase::Describe(int move, StoneColor color, const QString& rate, const QString& lead) {
  const QString key = color == StoneColor::SC_WHITE ? u"Chart_Des_2"_s : u"Chart_Des_1"_s;
  textDes->SetText(LanguageManager::Inst().GetText(key, MakeArgs(move, rate, MuCha() ? lead : QString())));
}

void GamingChartBase::Describe(int move, StoneColor color, const FiguresByMove& figures,
                               bool leadInBrackets) {
  if (!figures.contains(move)) return;
  const QString lead = GetCurColorScore2Str(move, color, figures);
  Describe(move, color, PercentText(GetCurColorWinRate(move, color, figures)),
           leadInBrackets ? u"(%1目)"_s.arg(lead) : lead);
}
