/*
 * Builds requests about tasks, the tree and answer cards from the current session and sends them
 * through the gateway channel. Every method ends in the three-argument SendMsgToSvr(), most by way
 * of SendMsgToTaskSvr(), which fills in the task server. Replies don't come back here, and no
 * return value tells whether a message was sent on.
 */
#include "hall/legacy/on_task_svr_command.h"

#include <utility>

#include "foundation/session.h"
#include "hall/messages/shop.pb.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "problems/messages/answer_card.pb.h"

namespace task = proto::task;

void OnTaskSvrCommand::SendMsgToSvr(int messageId, const google::protobuf::MessageLite& request,
                                    int serverType) {
  // Without a channel manager the message is dropped in silence; callers still return true or 0.
  if (ChannelMgr::HasInst()) ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, serverType);
}

void OnTaskSvrCommand::SendMsgToSvr(int messageId, int serverType) {
  // The type of this request doesn't matter, as only the message id tells the server what is
  // meant.
  SendMsgToSvr(messageId, task::GetTaskAwardByTaskIDRequest(), serverType);  // an empty message has no bytes
}

void OnTaskSvrCommand::SendMsgToTaskSvr(int messageId, const google::protobuf::MessageLite& request) {
  SendMsgToSvr(messageId, request, ConstCfg::SVR_TYPE_TASK);
}

bool OnTaskSvrCommand::OnSendTaskStatusList(qint64 taskId) {
  // 2147483647 still passes, while 2147483648 would turn into -2147483648 in the cast below and
  // name another player. True means that this check passed, not that the server heard of it.
  if (!std::in_range<qint32>(Session::Inst().uid)) return false;
  task::FetchMultTaskCurStatusRequest request;
  request.set_uid(static_cast<qint32>(Session::Inst().uid));
  request.add_tids(taskId);
  SendMsgToTaskSvr(task::MTID_FETCH_MULT_TASK_CUR_STATUS, request);
  return true;
}

bool OnTaskSvrCommand::OnAdWatchClearLoseRecord() {
  // The same bound as in OnSendTaskStatusList(), here without a cast, so the setter would narrow
  // the uid silently.
  if (!std::in_range<qint32>(Session::Inst().uid)) return false;
  task::RefuseAdWatchClearLoseRecordRequest request;
  request.set_uid(Session::Inst().uid);
  SendMsgToTaskSvr(task::MTID_REFUSE_AD_WATCH_CLEAR_LOSE_RECORD, request);
  return true;
}

// The request names no player; it holds just the task and the flag for the AI points.
void OnTaskSvrCommand::OnTaskAward() {
  task::GetTaskAwardByTaskIDRequest request;
  request.set_task_id(task::TASK_KAIRO_SCORE_DAILY_AD_WATCH_MANUAL_GET);
  request.set_is_kairo(true);
  SendMsgToTaskSvr(task::MTID_GET_TASK_AWARD_BY_TASK_ID, request);
}

int OnTaskSvrCommand::FetchAppOnlineTreeStatusRequest(task::AppOnlineTreeType treeType) {
  task::FetchAppOnlineTreeStatusRequest request;
  request.set_uid(Session::Inst().uid);
  request.set_tree_type(treeType);
  request.set_is_upgrade_desc(true);
  SendMsgToTaskSvr(task::MTID_FETCH_APP_ONLINE_TREE_STATUS, request);
  // A constant that carries no information; the same holds for the two methods that follow.
  return 0;
}

int OnTaskSvrCommand::GetAppOnlineTreeAwardRequest(task::AppOnlineTreeType treeType) {
  task::GetAppOnlineTreeAwardRequest request;
  request.set_uid(Session::Inst().uid);
  request.set_tree_type(treeType);
  SendMsgToTaskSvr(task::MTID_GET_APP_ONLINE_TREE_AWARD, request);
  return 0;
}

// The one request here that goes to the shop server, where the uid travels as player_id.
int OnTaskSvrCommand::ConsumePropSendMsgToShopSvr(int itemId) {
  proto::shop::UseAppOnlineTreeRequest request;
  request.set_player_id(Session::Inst().uid);
  request.set_item_id(itemId);
  SendMsgToSvr(proto::shop::MTID_USE_APP_ONLINE_TREE, request, ConstCfg::SVR_TYPE_SHOP);
  return 0;
}

void OnTaskSvrCommand::OnSendAnswerTaskCard() {
  // Answer cards have their own messages but are served by the task server.
  SendMsgToTaskSvr(proto::answer_card::MTID_FETCH_ALL_ANSWER_CARD,
                   proto::answer_card::FetchAllAnswerCardRequest());
}
