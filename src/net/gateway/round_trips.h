#pragma once

#include <array>
#include <vector>

// The round trips of the last five heartbeats, in milliseconds; 0 where there is none yet.
class RoundTrips {
 public:
  static constexpr int GoodDelayMSLimit = 150, BadDelayMSLimit = 1000, OfflineDelayMSLimit = 15000;

  void AddNewHearBeatTTL(double ms);
  double GetFgwAverage() const;     // of what is there; 0 when nothing is
  double GetFgwAverageTTL() const;  // without the smallest and the largest; 0 with fewer than three
  int GetNetDelay() const;          // 3 good, 2 fair, 1 bad, 0 as good as offline
  void Clear() { samples_ = {}; }

 private:
  std::vector<double> Measured() const;

  std::array<double, 5> samples_{};  // oldest first
};
