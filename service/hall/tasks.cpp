// The tasks of a day: the coins for signing in, and the tree that is planted with the first look at it and
// bears coins some minutes later. Nobody watches adverts here, so what they would earn is never due.
#include <QDateTime>

#include "engine/literals.h"
#include "hall/messages/task.pb.h"
#include "hall/messages/task_rest.pb.h"
#include "service/core/store.h"
#include "service/handlers.h"

namespace {

namespace task = proto::task;

// The tree is ripe after ten minutes; both of its handlers below measure against this one limit.
constexpr qint64 kLoginCoins = 1000, kTreeCoins = 2000, kTreeSeconds = 600;

// A player's task of today.
class DailyTask {
 public:
  // The key's order, uid, task, day, is that of the placeholders in each statement below. The day
  // is taken from the local date when the object is made, so make one for each request: one kept
  // over midnight would go on with yesterday's row.
  DailyTask(Service& service, qint64 uid, qint64 id)
      : service_(service), uid_(uid), key_{uid, id, QDate::currentDate().toJulianDay()} {}

  // Writes as well as reads, though it is const: the first call of the day makes the row, and that
  // is what starts the clock. Later inserts are ignored because the key exists, so the first time
  // stands. Begun at second 5000 and asked at 5240, it gives 240.
  qint64 Begin() const {  // the seconds since it was first begun
    const qint64 now = QDateTime::currentSecsSinceEpoch();
    service_.store().Run("INSERT OR IGNORE INTO daily_tasks VALUES (?, ?, ?, ?, 0)",
                         key_ + QVariantList{now});
    return now - service_.store().Number(
                     "SELECT begun FROM daily_tasks WHERE uid = ? AND task = ? AND day = ?", key_);
  }
  // Pay() asks this before Begin() has made a row, so it needs Number() to give 0 where no row
  // matches.
  bool IsPaid() const {
    return service_.store().Number("SELECT paid FROM daily_tasks WHERE uid = ? AND task = ? AND day = ?",
                                   key_);
  }
  // 0, or why not.
  int Pay(qint64 coins) const {
    // Checked before anything is written, so a uid without a player leaves no row behind.
    Player* player = service_.players().Find(uid_);
    if (!player) return task::EC_TASK_PARA_UID_ERROR;
    if (IsPaid()) return task::EC_TASK_FINISH;
    // The update below needs a row. For a task that nothing has begun yet, such as the sign-in, it
    // would otherwise change nothing, and the coins could be had again.
    Begin();
    service_.store().Run("UPDATE daily_tasks SET paid = 1 WHERE uid = ? AND task = ? AND day = ?", key_);
    player->money += coins;
    service_.players().Save(*player);
    return 0;
  }

 private:
  Service& service_;
  qint64 uid_;
  QVariantList key_;
};

void AddTree(Service& service) {
  service.On<task::FetchAppOnlineTreeStatusRequest, task::FetchAppOnlineTreeStatusResponse>(
      ConstCfg::SVR_TYPE_TASK, task::MTID_FETCH_APP_ONLINE_TREE_STATUS,
      [&](const Call& call, const auto& request, task::FetchAppOnlineTreeStatusResponse& response) {
        if (request.tree_type() != task::AOTT_APP_FACAI)
          return response.set_result(task::EC_TASK_TREE_TYPE_ERROR);
        const DailyTask tree(service, call.uid, task::TASK_APP_ONLINE_DAY);
        // After 240 seconds 360 are left; after 900 the difference is -300, which the client gets
        // as 0.
        const qint64 left = std::max<qint64>(0, kTreeSeconds - tree.Begin());
        response.set_result(0);
        // Paid is asked first, for a tree that was picked has no time left either and would show
        // as ripe again.
        response.set_tree_status(tree.IsPaid() ? task::AOTS_PLANTING_END
                                 : left > 0    ? task::AOTS_ARE_PLANTING
                                               : task::AOTS_ARE_RIPE);
        response.mutable_status()->set_mature_fruit_trees_remaining_time(left);
        response.mutable_status()->set_award_money(kTreeCoins);
      });
  service.On<task::GetAppOnlineTreeAwardRequest, task::GetAppOnlineTreeAwardResponse>(
      ConstCfg::SVR_TYPE_TASK, task::MTID_GET_APP_ONLINE_TREE_AWARD,
      [&](const Call& call, const auto& request, task::GetAppOnlineTreeAwardResponse& response) {
        if (request.tree_type() != task::AOTT_APP_FACAI)
          return response.set_result(task::EC_TASK_TREE_TYPE_ERROR);
        const DailyTask tree(service, call.uid, task::TASK_APP_ONLINE_DAY);
        // Begin() also plants a tree that was never looked at, so such a request finds 0 seconds
        // and is refused. At exactly 600 it pays, the same second at which the status turns ripe.
        // A second pick gets EC_TASK_FINISH from Pay().
        response.set_result(tree.Begin() < kTreeSeconds ? task::EC_TASK_NOT_FINISH : tree.Pay(kTreeCoins));
        if (response.result() == 0) response.set_award_money(kTreeCoins);
      });
}

}  // namespace

void AddTasks(Service& service) {
  // Begin() inserts without naming columns, so their order here must match its values. The primary
  // key is what makes its repeated insert an ignored one.
  service.store().Define(
      "daily_tasks (uid INTEGER, task INTEGER, day INTEGER, begun INTEGER, paid INTEGER, PRIMARY KEY (uid, "
      "task, day))");
  AddTree(service);
  service.On<task::RefuseAdWatchClearLoseRecordRequest, task::RefuseAdWatchClearLoseRecordResponse>(
      ConstCfg::SVR_TYPE_TASK, task::MTID_REFUSE_AD_WATCH_CLEAR_LOSE_RECORD,
      [&](const Call& call, const auto&, auto& response) {
        // Paying 0 coins only marks the task as done for today; a second refusal on the same day
        // is answered with EC_TASK_FINISH.
        response.set_result(
            DailyTask(service, call.uid, task::TASK_REFUSE_AD_WATCH_CLEAR_LOSE_RECORD).Pay(0));
      });
  // Uses the same row as the sign-in award by task id below, so whichever comes first pays and the
  // other is told that it is finished.
  service.Web(u"/cgi/KOBACheckLoginAward"_s, [&](const WebRequest& request) {
    const qint64 uid = service.players().UidOfSign(request.ToJson()["token"].ToText());
    return Json::MakeMap(
        {{"result", DailyTask(service, uid, task::TASK_DAILY_FIRST_LOGIN).Pay(kLoginCoins)}});
  });
  service.On<task::FetchMultTaskCurStatusRequest, task::FetchMultTaskCurStatusResponse>(
      ConstCfg::SVR_TYPE_TASK, task::MTID_FETCH_MULT_TASK_CUR_STATUS,
      [&](const Call& call, const auto& request, task::FetchMultTaskCurStatusResponse& response) {
        response.set_result(0);
        for (const qint64 id : request.tids()) {
          task::TaskCurInfo& info = *response.add_task_info();
          info.set_tid(id);
          // IsPaid() only reads, so asking for the state of a task, the tree included, doesn't
          // begin it.
          info.set_task_status(DailyTask(service, call.uid, id).IsPaid() ? task::TASK_STATUS_FINISHED
                                                                         : task::TASK_STATUS_UNDONE);
        }
      });
  service.On<task::GetTaskAwardByTaskIDRequest, task::GetTaskAwardByTaskIDResponse>(
      ConstCfg::SVR_TYPE_TASK, task::MTID_GET_TASK_AWARD_BY_TASK_ID,
      [&](const Call& call, const auto& request, task::GetTaskAwardByTaskIDResponse& response) {
        // Only the sign-in can be claimed by id. The tree is refused here even when ripe, as its
        // own message checks the time.
        const bool isLogin = request.task_id() == task::TASK_DAILY_FIRST_LOGIN;
        response.set_result(isLogin ? DailyTask(service, call.uid, request.task_id()).Pay(kLoginCoins)
                                    : task::EC_TASK_NOT_FINISH);
      });
}
