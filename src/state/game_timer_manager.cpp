/*
 * Keeps plain pointers to rooms by key, drops a room when it is destroyed, and once a second
 * passes one second to the clock of a room that has one.
 */
#include "state/game_timer_manager.h"

ClockedRoom::~ClockedRoom() {
  // A room may outlive the manager, so its destructor asks first whether there still is one.
  if (GameTimerManager::HasInst()) GameTimerManager::Inst().Forget(this);
}

void GameTimerManager::AddRoom(const QString& key, ClockedRoom* room) {
  if (room) rooms_[key] = room;
}

void GameTimerManager::RemoveRoom(const QString& key, const ClockedRoom* room) {
  const auto found = rooms_.find(key);
  if (found != rooms_.end() && (!room || found->second == room)) rooms_.erase(found);
}

void GameTimerManager::Forget(const ClockedRoom* room) {
  std::erase_if(rooms_, [room](const auto& entry) { return entry.second == room; });
}

void GameTimerManager::Update() {
  if (FrameLoop::Inst().FrameCount() % FrameLoop::kTicksPerSecond != 0) return;
  for (const auto& [key, room] : rooms_)
    if (GameTimeData* clock = room->ClockData()) clock->FixUpdateGameTimeTimer(room->ColorToMove(), 1.0f);
}
