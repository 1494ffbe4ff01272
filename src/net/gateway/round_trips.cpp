/*
 * Grades the connection by a sliding window of five round trips. Each reading filters and sorts a
 * copy, so the window itself stays in order of arrival.
 */
#include "net/gateway/round_trips.h"

#include <algorithm>
#include <numeric>

static double Mean(const double* from, const double* to) {
  return from < to ? std::accumulate(from, to, 0.0) / static_cast<double>(to - from) : 0;
}

void RoundTrips::AddNewHearBeatTTL(double ms) {
  std::shift_left(samples_.begin(), samples_.end(), 1);
  samples_.back() = ms;
}

double RoundTrips::GetFgwAverage() const {
  const std::vector<double> there = Measured();
  return Mean(there.data(), there.data() + there.size());
}

double RoundTrips::GetFgwAverageTTL() const {
  const std::vector<double> there = Measured();
  // Sorted, so skipping both ends drops the smallest and the largest: 50, 60, 100, 200, 300 gives
  // 120.
  return there.size() < 3 ? 0 : Mean(there.data() + 1, there.data() + there.size() - 1);
}

// In ascending order. A clock that was set back gives a round trip below 0, which says nothing.
std::vector<double> RoundTrips::Measured() const {
  std::vector<double> there;
  std::copy_if(samples_.begin(), samples_.end(), std::back_inserter(there), [](double ms) { return ms > 0; });
  std::sort(there.begin(), there.end());
  return there;
}

int RoundTrips::GetNetDelay() const {
  const double mean = GetFgwAverage();
  // An empty window has the mean 0 and so grades 3, until a heartbeat says otherwise.
  if (mean <= GoodDelayMSLimit) return 3;
  if (mean <= BadDelayMSLimit) return 2;
  return mean < OfflineDelayMSLimit ? 1 : 0;
}
