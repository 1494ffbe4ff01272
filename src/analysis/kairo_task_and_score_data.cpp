/*
 * Holds the points and tasks shown in the AI hub, and fires the events that announce a change.
 * KairoTaskAndScoreNetManager stores a reply here first and fires the refresh after, so listeners
 * read the new values. canGetAll is derived from the task list, and logout empties the whole
 * state.
 */
#include "analysis/kairo_task_and_score_data.h"

#include <algorithm>
#include <utility>

#include "foundation/config/game_config_mgr.h"
#include "foundation/msgs.h"
#include "foundation/session.h"

using namespace proto::kairo;

void KairoTaskAndScoreData::Init() {
  connect(&Session::Inst(), &Session::LoggedOut, this, [this] { static_cast<KairoTaskState&>(*this) = {}; });
}

bool KairoTaskAndScoreData::CheckCanGetAll() {
  return canGetAll =
             std::ranges::any_of(taskList, [](const ItemStatus& task) { return task.canfetchtimes() >= 1; });
}

void KairoTaskAndScoreData::UpdateTaskList(KairoTasks tasks) {
  const bool shares = !GameConfigMgr::Inst().IsChannelID();
  std::erase_if(tasks, [shares](const ItemStatus& task) {
    return task.type() == TASK_BET || (!shares && (task.type() == TASK_SHARE || task.type() == TASK_INVITEE));
  });
  taskList = std::move(tasks);
  CheckCanGetAll();
}

void KairoTaskAndScoreData::UpdateTaskListItem(const ItemStatus& task) {
  const auto listed = std::ranges::find(taskList, task.type(), &ItemStatus::type);
  if (listed != taskList.end()) {
    // The old entry is kept aside because its addedscore must survive the overwrite; if it had
    // none, the field stays cleared.
    const ItemStatus before = std::exchange(*listed, task);
    listed->clear_addedscore();  // the claim's sum of all times; the list has one's
    if (before.has_addedscore()) listed->set_addedscore(before.addedscore());
  }
  RefreshTaskList();
}

KairoTaskState KairoTaskAndScoreData::GetInitData() {
  CheckCanGetAll();
  return *this;
}

void KairoTaskAndScoreData::RefreshTaskList() const {
  Msgs::Inst().Fire(eEventType::KAIRO_TASKANDSCORE_RefreshTaskList);
}

void KairoTaskAndScoreData::RefreshScore() {
  // The flag is worked out again here because UpdateTaskListItem changes the list without doing
  // so.
  Msgs::Inst().Fire(eEventType::KAIRO_TASKANDSCORE_RefreshScore, MakeArgs(totalNum, CheckCanGetAll()));
}
