#include "net/gateway/round_trips.h"

#include <algorithm>
#include <numeric>
#include <vector>

void RoundTrips::AddNewHearBeatTTL(double ms) {
  std::shift_left(samples_.begin(), samples_.end(), 1);
  samples_.back() = ms;
}

double RoundTrips::GetFgwAverage() const {
  const auto count = std::count_if(samples_.begin(), samples_.end(), [](double ms) { return ms > 0; });
  return count ? std::accumulate(samples_.begin(), samples_.end(), 0.0) / static_cast<double>(count) : 0;
}

double RoundTrips::GetFgwAverageTTL() const {
  std::vector<double> there;
  std::copy_if(samples_.begin(), samples_.end(), std::back_inserter(there), [](double ms) { return ms > 0; });
  if (there.size() < 3) return 0;
  std::sort(there.begin(), there.end());
  return std::accumulate(there.begin() + 1, there.end() - 1, 0.0) / static_cast<double>(there.size() - 2);
}

int RoundTrips::GetNetDelay() const {
  const double mean = GetFgwAverage();
  if (mean <= GoodDelayMSLimit) return 3;
  if (mean <= BadDelayMSLimit) return 2;
  return mean < OfflineDelayMSLimit ? 1 : 0;
}
