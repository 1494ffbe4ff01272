/*
 * Keeps the clocks of the two players, colours 1 and 2, at indexes 0 and 1. The Init and Syn
 * methods take over the server's numbers, and FixUpdateGameTimeTimer counts them down in between.
 * The getters give whole seconds, cut off rather than rounded. Init also sets the base values,
 * from which used time is measured and duMiaoTime is refilled.
 */
#include "state/game_time_data.h"

#include <algorithm>

#include "foundation/log.h"

static void CountDown(float* left, float seconds) {
  // Zero or negative steps change nothing, and 0.3 left minus 0.5 ends at 0.
  if (seconds > 0) *left = std::max(0.0f, *left - seconds);
}

// A server's number may be anything; ours must still fit an int after a subtraction.
static float BoundedSeconds(float seconds) {
  // Two values at opposite limits differ by 200,000,000, well within an int.
  constexpr float kMost = 1e8f;
  return std::clamp(seconds, -kMost, kMost);
}

// Base times and turn outlive the reset; uids, clocks and the rest go back to their defaults.
void GameTimeData::Reset() {
  const float juShi = juShiBase_, duMiao = duMiaoBase_;
  const int turn = thisTurnColor_;
  *this = GameTimeData();
  juShiBase_ = juShi;
  duMiaoBase_ = duMiao;
  thisTurnColor_ = turn;
}

void GameTimeData::ExChangePlayerInfo() {
  std::swap(uids_[0], uids_[1]);
  std::swap(clocks_[0], clocks_[1]);
}

void GameTimeData::InitGameTime(int color, float juShi, float duMiao, int duMiaoCount, float offline) {
  juShiBase_ = BoundedSeconds(juShi);
  duMiaoBase_ = BoundedSeconds(duMiao);
  SynGameTime(color, juShi, duMiao, duMiaoCount, offline);
}

void GameTimeData::InitGameTimeByUid(qint64 uid, float juShi, float duMiao, int duMiaoCount, float offline) {
  // An unknown uid has to stop here, since InitGameTime would still overwrite the shared base
  // values.
  if (const int color = ColorOf(uid)) InitGameTime(color, juShi, duMiao, duMiaoCount, offline);
}

void GameTimeData::InitBothGameTime(float juShi, float duMiao, int duMiaoCount, float offline) {
  for (const int color : {1, 2}) InitGameTime(color, juShi, duMiao, duMiaoCount, offline);
}

void GameTimeData::SynGameTime(int color, float juShi, float duMiao, int duMiaoCount, float offline) {
  if (PlayerTimerInfo* clock = Clock(color))
    *clock = {BoundedSeconds(juShi), BoundedSeconds(duMiao), duMiaoCount, BoundedSeconds(offline),
              clock->isOffline};
}

void GameTimeData::SynGameTimeByUid(qint64 uid, float juShi, float duMiao, int duMiaoCount, float offline) {
  SynGameTime(ColorOf(uid), juShi, duMiao, duMiaoCount, offline);
}

void GameTimeData::ResetDuMiaoTime() {
  for (PlayerTimerInfo& clock : clocks_) clock.duMiaoTime = duMiaoBase_;
}

void GameTimeData::SetCurrentPlayer(int color) {
  PlayerTimerInfo* clock = Clock(color);
  // Refills only what hasn't run out: with a base of 30, 12 left becomes 30, but 0 stays 0.
  if (clock && clock->juShi <= 0 && clock->duMiaoCount >= 1 && clock->duMiaoTime > 0)
    clock->duMiaoTime = duMiaoBase_;
}

void GameTimeData::SetGameState(RoomGameStatus state) {
  static const char* const kNames[] = {"RGS_UNKNOWN", "RGS_FREE", "RGS_READY", "RGS_PLAY", "RGS_RECOVER"};
  state_ = state;
  // Leaving play stops the countdown; entering it doesn't start one here.
  if (state != RoomGameStatus::RGS_PLAY) active_ = false;
  const size_t number = static_cast<size_t>(state);
  Log::Info("SetGameState: status: " +
            (number < std::size(kNames) ? QString(kNames[number]) : QString::number(number)));
}

int GameTimeData::SetOffline(qint64 uid, bool offline) {
  const int color = ColorOf(uid);
  if (PlayerTimerInfo* clock = Clock(color)) clock->isOffline = offline;
  return color;
}

void GameTimeData::FixUpdateGameTimeTimer(int colorToMove, float seconds) {
  // Noted even while the clocks stand.
  thisTurnColor_ = colorToMove;
  if (!active_) return;
  for (const int color : {1, 2})
    if (clocks_[color - 1].isOffline) return UpdateOfflineTimer(color, seconds);  // nobody's own time runs
  UpdateTimeTimer(colorToMove, seconds);
}

void GameTimeData::UpdateTimeTimer(int color, float seconds) {
  if (PlayerTimerInfo* clock = Clock(color))
    CountDown(clock->juShi > 0 ? &clock->juShi : &clock->duMiaoTime, seconds);
}

void GameTimeData::UpdateOfflineTimer(int color, float seconds) {
  if (PlayerTimerInfo* clock = Clock(color)) CountDown(&clock->remainOfflineTime, seconds);
}

const PlayerTimerInfo& GameTimeData::Timer(int color) const {
  // Stands in for other colours, so callers can read the result without a check.
  static const PlayerTimerInfo kNone;
  return color == 1 || color == 2 ? clocks_[color - 1] : kNone;
}

int GameTimeData::GetCurLeftTime(int color) const {
  const PlayerTimerInfo& clock = Timer(color);
  if (clock.juShi > 0) return static_cast<int>(clock.juShi);
  // Without a duMiaoCount of at least 1, duMiaoTime doesn't count as time left.
  return clock.duMiaoCount >= 1 ? static_cast<int>(std::max(0.0f, clock.duMiaoTime)) : 0;
}

int GameTimeData::GetCurOfflineTime(int color) const {
  return Timer(color).isOffline ? static_cast<int>(Timer(color).remainOfflineTime) : 0;
}

int GameTimeData::GetUseJuShi(int color) const {
  // From a base of 600 with 587.5 left, this gives 12.
  return color == 1 || color == 2 ? static_cast<int>(juShiBase_ - Timer(color).juShi) : 0;
}
