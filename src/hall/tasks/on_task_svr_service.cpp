/*
 * Takes the task server's messages by their id. A result other than 0 is logged and the body left
 * undecoded; otherwise OnTaskSvrServiceProcess hands the body to the handler for that id, which
 * decodes it. The one effect beyond logging is to fetch the points again, after a successful award
 * and after an award request that ended with an error.
 */
#include "hall/tasks/on_task_svr_service.h"

#include "analysis/kairo_task_and_score_net_manager.h"
#include "engine/gaps.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "hall/messages/task.pb.h"
#include "net/gateway/reply_table.h"

namespace task = proto::task;

namespace {

void OnTreeStatus(const QByteArray& body) {
  const auto reply = NetMessage::DecodeProto<task::FetchAppOnlineTreeStatusResponse>(body);
  if (!reply) return Log::Error(u"MTID_FETCH_APP_ONLINE_TREE_STATUS rsp is null"_s);
  if (reply->has_result())
    Log::Error(u" MTID_FETCH_APP_ONLINE_TREE_STATUS, errorcode:%1"_s.arg(reply->result()));
}

void OnTreeAward(const QByteArray& body) {
  if (!NetMessage::DecodeProto<task::GetAppOnlineTreeAwardResponse>(body))
    Log::Error(u"MTID_GET_APP_ONLINE_TREE_AWARD  rsp is null"_s);
}

void OnTreeNotice(const QByteArray& body) {
  const auto notice = NetMessage::DecodeProto<task::AppOnlineTreeStatusNotify>(body);
  if (!notice) return Log::Error(u" MTID_APP_ONLINE_TREE_STATUS_NOTIFY    rsp is null"_s);
  Log::RLog(MT::GOLDFARM, u"MTID_APP_ONLINE_TREE_STATUS_NOTIFY AppOnlineTreeStatusNotify, result: %1"_s.arg(
                              notice->result()));
}

void OnAwardTaken(const QByteArray& body) {
  const auto reply = NetMessage::DecodeProto<task::GetTaskAwardByTaskIDResponse>(body);
  // Both tests are needed: a body that can't be decoded gives no reply, and one that decodes but
  // has no result, or a refusal, is no success. In neither case have the points changed.
  if (reply && Succeeded(*reply)) KairoTaskAndScoreNetManager::Inst().GetKairoTaskInfo();
}

void LogTaskTimeOut(int result, int messageId) {
  // The name function of protobuf gives an empty string for an id outside the enum, so the number
  // is logged in its place.
  const QString name = task::TASK_MSG_ID_IsValid(messageId)
                           ? QString::fromStdString(task::TASK_MSG_ID_Name(messageId))
                           : QString::number(messageId);
  Log::Error(u"OnTaskSvrService msgID: %1 proto: %2 result: %3"_s.arg(messageId).arg(name).arg(result));
  // The tree messages are taken as one run of ids, both ends included, and get a second line in
  // the log.
  if (messageId >= task::MTID_FETCH_APP_ONLINE_TREE_STATUS &&
      messageId <= task::MTID_APP_ONLINE_TREE_STATUS_NOTIFY)
    Log::Error(
        u"GoldFarmService msgID: %1 type: %2 can't reach . error: %3"_s.arg(messageId).arg(name).arg(result));
}

}  // namespace

void OnTaskSvrService::OnTaskSvrServiceProcess(int result, int messageId, const QByteArray& body) {
  // Every failure returns from this block, so the handlers below only see messages that arrived
  // with result 0.
  if (result != 0) {
    LogTaskTimeOut(result, messageId);
    if (messageId == task::MTID_GET_TASK_AWARD_BY_TASK_ID)  // it may have been given all the same
      KairoTaskAndScoreNetManager::Inst().GetKairoTaskInfo();
    return;
  }
  Log::Info(u"OnTaskSvrService  msgID: %1 result: 0"_s.arg(messageId));
  switch (messageId) {
    case task::MTID_FETCH_APP_ONLINE_TREE_STATUS:
      return OnTreeStatus(body);
    case task::MTID_GET_APP_ONLINE_TREE_AWARD:
      return OnTreeAward(body);
    case task::MTID_APP_ONLINE_TREE_STATUS_NOTIFY:
      return OnTreeNotice(body);
    case task::MTID_GET_TASK_AWARD_BY_TASK_ID:
      return OnAwardTaken(body);
    default:
      gaps::NoHandler(u"message %1"_s.arg(messageId));
  }
}
