// The AI service's rules, the tasks by which points are earned, and the inviter.

#include <QDateTime>

#include "service/analysis/ai_requests.h"
#include "service/analysis/points.h"
#include "service/records/record_store.h"

namespace {

namespace kairo = proto::kairo;

struct AiTask {
  kairo::TaskType type;
  int most, points;  // times a day, and for each; invitees count once and for ever
};
// A full day brings 5 + 3 * 5 + 3 = 23 points, and invitees bring 10 * 10 = 100 in all. Queries,
// flags and claims all go through this table, so a task that isn't in it can't be claimed.
constexpr AiTask kAiTasks[] = {{kairo::TASK_LOGIN, 1, 5},
                               {kairo::TASK_PLAYCHESS, 3, 5},
                               {kairo::TASK_SHARE, 1, 3},
                               {kairo::TASK_INVITEE, 10, 10}};
// For the player who names; the inviter gets his share by claiming TASK_INVITEE.
constexpr int kPointsForNamingAnInviter = 10;
// Sent to the client as errcode: the first two when a task is claimed, the others when an inviter
// is named.
constexpr int kTaskNotDone = -1, kTaskClaimed = -2, kInviterIsSelf = -16, kInviterIsKnown = -17;

constexpr char kRoughEstimate[] =
    "胜率、目差和推荐都由级位水平的程序 GNU Go 快速估算，只是粗略的参考，职业对局中常常不准。";
// The prices are written out, so this text has to change along with AnalysisPoints::Price.
constexpr char kReviewRule[] = "复盘一局需要 5 积分（金卡会员 4，白金会员 2），以后再看不再收取。";
// The 20 here is kRecommendationsPerPurchase, and has to change with it.
constexpr char kRecommendationRule[] = "每局复盘附带 20 次推荐；用完后再申请，按一次复盘的积分再得 20 次。";

// Works for one player. Done counts what he has achieved, Status sets that against what ai_claims
// says was paid, and Claim pays the difference through AnalysisPoints and stores the new count.
class AiTasks {
 public:
  AiTasks(Service& service, qint64 uid)
      : service_(service), store_(service.store()), points_(AnalysisPoints::Of(service)), uid_(uid) {}

  kairo::ItemStatus Status(const AiTask& task) const;
  int Claim(const AiTask& task);  // the points that it brought
  void Tell(kairo::JiFenQueryResp& response);
  void Share();
  int NameInviter(qint64 inviter);

 private:
  // The day under which a claim is stored. Invitees use 0, so their claims never lapse; for the
  // other tasks a new day doesn't match the stored one, and the count starts again.
  static qint64 DayOf(const AiTask& task) {
    return task.type == kairo::TASK_INVITEE ? 0 : QDate::currentDate().toJulianDay();
  }
  qint64 Done(const AiTask& task) const;

  Service& service_;
  Store& store_;
  AnalysisPoints points_;
  qint64 uid_;
};

// The raw count, not yet limited to the task's most; Status does that.
qint64 AiTasks::Done(const AiTask& task) const {
  switch (task.type) {
    case kairo::TASK_PLAYCHESS:
      // Counts from the start of the current day in the server's local time.
      return RecordStore(service_).CountPlayed(uid_, QDate::currentDate().startOfDay().toSecsSinceEpoch());
    case kairo::TASK_SHARE:
      return store_.Number("SELECT 1 FROM ai_shares WHERE uid = ? AND day = ?", {uid_, DayOf(task)});
    case kairo::TASK_INVITEE:
      // Counts the players who have named this one as their inviter.
      return store_.Number("SELECT COUNT(*) FROM ai_inviters WHERE inviter = ?", {uid_});
    default:
      return 1;  // who asks has signed in
  }
}

kairo::ItemStatus AiTasks::Status(const AiTask& task) const {
  // Limited so that extra work brings nothing: with 14 invitees, 10 count.
  const int done = static_cast<int>(std::min<qint64>(Done(task), task.most));
  const auto claimed = store_.Number("SELECT times FROM ai_claims WHERE uid = ? AND task = ? AND day = ?",
                                     {uid_, int(task.type), DayOf(task)});
  kairo::ItemStatus status;
  status.set_type(task.type);
  // Unclaimed points come first. With 2 of 3 games played and 1 claimed the task is to be drawn;
  // once both are claimed there is more to do; after the third is claimed it is finished.
  status.set_status(done > claimed     ? kairo::JIFEN_DRAW
                    : done < task.most ? kairo::JIFEN_GO
                                       : kairo::JIFEN_FINISH);
  status.set_finishtimes(done);
  status.set_totaltimes(task.most);
  status.set_addedscore(task.points);
  // Never below zero, even if fewer are counted as done than were once claimed.
  status.set_canfetchtimes(std::max(0, done - static_cast<int>(claimed)));
  return status;
}

int AiTasks::Claim(const AiTask& task) {
  const kairo::ItemStatus status = Status(task);
  const int points = status.canfetchtimes() * task.points;
  // Nothing new to claim, or points that can't be added, leaves ai_claims as it was.
  if (points == 0 || !points_.Add(uid_, points)) return 0;
  // Stores the total done, not the number just paid, since Status subtracts it from the total next
  // time. After 2 games 2 is stored, and a third game then brings 1 * 5 points.
  store_.Run("INSERT OR REPLACE INTO ai_claims VALUES (?, ?, ?, ?)",
             {uid_, int(task.type), DayOf(task), status.finishtimes()});
  return points;
}

void AiTasks::Tell(kairo::JiFenQueryResp& response) {
  const qint64 inviter = store_.Number("SELECT inviter FROM ai_inviters WHERE uid = ?", {uid_});
  response.set_uid(uid_);
  response.set_curscore(points_.Balance(uid_));
  response.set_latest_time(points_.LastChange(uid_));
  response.set_replay_times(static_cast<int>(points_.Records(uid_, AnalysisPoints::Use::Review).size()));
  // Until the first change there is no stored time, and the balance shown is just the welcome.
  response.set_isinit(response.latest_time() != 0);
  response.set_initscore(AnalysisPoints::kWelcome);
  response.set_isfilli_invitor(inviter != 0);
  response.set_invitor(inviter);
  for (const AiTask& task : kAiTasks) *response.add_items() = Status(task);
}

void AiTasks::Share() {
  // One row for a player: sharing again on the same day changes nothing, and on a later day it
  // replaces the old date.
  store_.Run("INSERT OR REPLACE INTO ai_shares VALUES (?, ?)", {uid_, QDate::currentDate().toJulianDay()});
}

int AiTasks::NameInviter(qint64 inviter) {
  if (inviter == uid_) return kInviterIsSelf;
  if (!service_.players().Find(inviter)) return kairo::USER_NOTEXIST;
  // The uid is the table's key, so the first inviter named stays and a second attempt is ignored.
  // The points below are therefore given once.
  if (!store_.Run("INSERT OR IGNORE INTO ai_inviters VALUES (?, ?)", {uid_, inviter})) return kInviterIsKnown;
  points_.Add(uid_, kPointsForNamingAnInviter);
  return 0;
}

void AddAiRules(Service& service) {
  using namespace kairo;
  OnAi<ConfigReq, ConfigResp>(service, MTID_CS_GETCONFIG,
                              [&service](const Call& call, const auto&, ConfigResp& response) {
                                AnalysisPoints points = AnalysisPoints::Of(service);
                                for (const char* line : {kRoughEstimate, kReviewRule, kRecommendationRule})
                                  response.add_explains(line);
                                response.set_score(points.Balance(call.uid));
                                // Record 0 holds the recommendations for positions outside
                                // reviewed games.
                                response.set_man_lefttimes(points.AllowanceOf(call.uid, 0).left);
                                response.set_man_usedtimes(points.AllowanceOf(call.uid, 0).used);
                              });
  OnAi<TaskConfigReq, TaskConfigResp>(
      service, MTID_CS_TASKCONFIG, [&service](const Call& call, const auto&, TaskConfigResp& response) {
        // The 100 here is kWelcome, and the 1 in the text on explanations below is
        // kExplanationPrice, both written out.
        for (const char* line :
             {"积分", "初次使用赠送 100 积分。完成任务后到澄弈页面领取。除推荐新人外，任务每天重新开始。"})
          response.add_jifen(line);
        for (const char* line : {"关于 AI", kRoughEstimate}) response.add_zige(line);
        for (const char* line :
             {"精解", "精解和解说棋谱都由这些估算自动生成，不是棋手写的。查看一份精解需要 1 积分。"})
          response.add_essence(line);
        for (const char* line : {"复盘", kReviewRule, kRecommendationRule}) response.add_replay(line);
        response.set_useredpoint(1);
        // What this player pays for another 20 recommendations, after his membership.
        response.set_exchange_rate(AnalysisPoints::Of(service).Price(call.uid));
      });
}

void AddAiUses(Service& service) {
  using namespace kairo;
  // Both requests have the same form and differ only in the use they ask about. The capture copies
  // it, since the handler runs after the loop has ended.
  for (const auto& [id, use] : {std::pair(MTID_CS_CURVERECORD, AnalysisPoints::Use::Review),
                                std::pair(MTID_CS_VIEW_ESSENCE_RECORD_REQ, AnalysisPoints::Use::Explanation)})
    OnAi<QueryCurveRecordReq, QueryCurveRecordResp>(
        service, id, [&service, use = use](const Call& call, const auto&, auto& response) {
          for (const qint64 time : AnalysisPoints::Of(service).Times(call.uid, use))
            response.add_timestamp(time);
        });
}

}  // namespace

// Defines the points tables as well as its own, and these have to exist before any handler here or
// in AddReviews runs.
void AddAnalysisTasks(Service& service) {
  using namespace kairo;
  AnalysisPoints::Of(service).DefineTables();
  // The day isn't part of the key: each task keeps one row for a player, overwritten by the next
  // claim.
  service.store().Define(
      "ai_claims (uid INTEGER, task INTEGER, day INTEGER, times INTEGER, PRIMARY KEY (uid, task))");
  service.store().Define("ai_shares (uid INTEGER PRIMARY KEY, day INTEGER)");
  service.store().Define("ai_inviters (uid INTEGER PRIMARY KEY, inviter INTEGER)");
  AddAiRules(service);
  AddAiUses(service);

  // Only a moderator learns of another player's points.
  OnAi<JiFenQueryReq, JiFenQueryResp>(
      service, MTID_CS_JIFEN_QUERY, [&service](const Call& call, const auto& request, auto& response) {
        const Player* caller = service.players().Find(call.uid);
        // Anyone else who names another player gets his own points, without an error, as does a
        // request with uid 0.
        AiTasks(service, caller && caller->IsModerator() && request.uid() ? request.uid() : call.uid)
            .Tell(response);
      });
  OnAi<CheckRedpointsReq, CheckRedpointsResp>(
      service, MTID_CS_CHECK_KAIRO_REDPOINTS, [&service](const Call& call, const auto&, auto& response) {
        const auto any = [&](TaskStatus status) {
          return std::ranges::any_of(kAiTasks, [&](const AiTask& task) {
            return AiTasks(service, call.uid).Status(task).status() == status;
          });
        };
        // Both flags can be set at once, when one task is still to be done and another waits to be
        // claimed.
        response.set_istask(any(JIFEN_GO));
        response.set_isfetchscore(any(JIFEN_DRAW));
        response.set_isexchange(0);
      });
  OnAi<FetchScoreReq, FetchScoreResp>(
      service, MTID_CS_FETCHSCORE, [&service](const Call& call, const auto& request, auto& response) {
        const auto task = std::ranges::find(kAiTasks, request.type(), &AiTask::type);
        if (task == std::end(kAiTasks)) return response.set_errcode(kTaskNotDone);
        AiTasks tasks(service, call.uid);
        // Claimed first, so that the item shows the state after the payment. Its added score is
        // then replaced by what was really paid, not the points for a single time.
        const int points = tasks.Claim(*task);
        *response.mutable_item() = tasks.Status(*task);
        response.mutable_item()->set_addedscore(points);
        // No points with something done means that it was claimed before; with nothing done, the
        // task is still open.
        if (points == 0)
          response.set_errcode(response.item().finishtimes() > 0 ? kTaskClaimed : kTaskNotDone);
      });
  OnAi<JiFenQueryReq, JiFenQueryResp>(service, MTID_CS_FETCHSALLSCORE_REQ,
                                      [&service](const Call& call, const auto&, auto& response) {
                                        AiTasks tasks(service, call.uid);
                                        // All are claimed before Tell, so that the balance it
                                        // reports includes them.
                                        for (const AiTask& task : kAiTasks) tasks.Claim(task);
                                        tasks.Tell(response);
                                      });
  OnAi<GoShareReq, GoShareResp>(
      service, MTID_CS_GOSHAREREQ,
      [&service](const Call& call, const auto&, auto&) { AiTasks(service, call.uid).Share(); });
  OnAi<FullInviterReq, FullInviterResp>(
      service, MTID_CS_FULLINVITERREQ, [&service](const Call& call, const auto& request, auto& response) {
        response.set_errcode(AiTasks(service, call.uid).NameInviter(request.inviteduid()));
      });
}
