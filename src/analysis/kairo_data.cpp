/*
 * Keeps what the client knows of the AI service between screens, and asks for tasks, queue places
 * and the tabs of explained games. A request that names a handler gets its answer later, in that
 * callback, which checks the body before it uses it. A reply that fails the check leaves the old
 * values in place. Init has to run for the player's part to be emptied at logout.
 */
#include "analysis/kairo_data.h"

#include <algorithm>

#include "analysis/kairo_mgr_command.h"
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "foundation/tools/common_tool.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

using namespace proto::kairo;

void KairoData::Init() {
  // Assigning through the base replaces only the KairoPlayerState part, so the rules, the tabs and
  // the notation state outlive a logout. A new field that belongs to the player must go into that
  // base to be cleared.
  connect(&Session::Inst(), &Session::LoggedOut, this,
          [this] { static_cast<KairoPlayerState&>(*this) = {}; });
}

QString KairoData::ShowKaiRoErrorCodeTip(int code) {
  // A code without a text of its own borrows that of -20 and adds its number, so an unlisted 7
  // ends in (7).
  const LanguageManager& texts = LanguageManager::Inst();
  const QString key = u"Kairo_TaskErrorCode_%1"_s.arg(code);
  return texts.HasText(key) ? texts.GetText(key)
                            : texts.GetText("Kairo_TaskErrorCode_-20") + u"(%1)"_s.arg(code);
}

QString KairoData::GetXiangqingTime(qint64 seconds) {
  return CommonTool::UnixToDataTime(seconds).toString(u"yyyy/MM/dd HH:mm:ss"_s);
}

int KairoData::Price() {
  const int member = UserInfoData::Inst().Self->Viptype();
  return member == UMT_GOLD ? 4 : member == UMT_WHITE_GOLD ? 2 : 5;
}

// --- Tasks ---

void KairoData::GetKairoTaskInfo() {
  auto request = KairoMgrCommand::OwnRequest<JiFenQueryReq>();
  request.set_clienttype(User::clientType());
  KairoMgrCommand::Inst().Request(MTID_CS_JIFEN_QUERY, request, MTID_SC_JIFEN_QUERY, this,
                                  &KairoData::GetTaskInfo);
}

void KairoData::GetTaskInfo(const QByteArray& body) {
  // Rows are matched to the reply's items by position, not by type, so their order must follow the
  // service's.
  const TaskItemInfo byPlace[] = {
      {u"支持棋手"_s, u"观战支持棋手"_s, u"wicon2"_s, u"wgo"_s, {}},
      {u"升降级对局"_s, u"完成升降对局"_s, u"wicon1"_s, u"wgo"_s, {}},
      {u"分享邀请新玩家"_s, u"邀请好友一起玩"_s, u"wicon3"_s, u"wy"_s, {}},
      {u"成为推荐人"_s, u"一个月内新注册用户填写你为推荐人"_s, u"wicon4"_s, u"wy"_s, {}},
      {u"每日登录"_s, u"完成等登录"_s, u"Icon_DailyMission_KaiRO"_s, u"wlingqu"_s, {}},
  };
  const auto reply = KairoSuccess<JiFenQueryResp>(body);
  if (!reply) return;
  itemStates.clear();
  // Without guessing, the first row and the first item are both skipped, which keeps the pairs
  // right. With 7 items that leaves rows 1 to 4; a shorter reply drops the rows at the end.
  const int first = GameUrlConfigManager::Inst().IsGuessEnabled() ? 0 : 1;
  for (int i = first; i < std::min<int>(reply->items_size(), std::size(byPlace)); ++i)
    itemStates.emplace_back(byPlace[i]).state = reply->items(i);
  // The order may change only after the pairing; equal types keep their places.
  std::ranges::stable_sort(itemStates, {}, [](const TaskItemInfo& task) { return task.state.type(); });
  kairoScore = reply->curscore();
  kairoNum = reply->replay_times();
  isinit = reply->isinit() == 1;
  latest_time = reply->latest_time() ? GetXiangqingTime(reply->latest_time()) : QString();
  isfilli_invitor = reply->isfilli_invitor();
  invitId = reply->invitor();
  if (!isinit)
    UIManager::Inst().ShowCommonTipSmall(u"初次使用，赠送澄弈复盘积分×%1"_s.arg(reply->initscore()));
}

void KairoData::GoShare() {
  auto request = KairoMgrCommand::OwnRequest<GoShareReq>();
  request.set_type(TASK_SHARE);
  KairoMgrCommand::Inst().Request(MTID_CS_GOSHAREREQ, request, MTID_SC_GOSHAREREQ, this,
                                  &KairoData::ShareBack);
}

void KairoData::ShareBack(const QByteArray& body) {
  const auto reply = KairoReply<GoShareResp>(body);
  if (reply && reply->errcode() != 0) Log::Error(u"ShareBack errcode=%1"_s.arg(reply->errcode()));
}

// --- The queue of recommendations ---

void KairoData::SetWaiteNum(int hand) {
  QueuePosReq request;
  request.set_qipu_id(qipuId);
  request.set_hand(hand);
  KairoMgrCommand::Inst().Request(MTID_CS_RECOMMENDPOS, request, MTID_SC_RECOMMENDPOS, this,
                                  &KairoData::QueenPosCallback);
}

void KairoData::QueenPosCallback(const QByteArray& body) {
  const auto reply = KairoSuccess<QueuePosResp>(body);
  if (!reply) return Log::Info(u"QueenPosCallback: no place in the queue"_s);
  // The map counts hands one lower than the service: a reply for hand 31 is kept under 30. An
  // entry that exists keeps its state, and only its place in the queue changes.
  const auto [entry, isNew] = handState.try_emplace({reply->qipu_id(), reply->hand() - 1});
  if (isNew) entry->second.state = 1;
  entry->second.waiteNum = reply->pos();
}

int KairoData::GetQueenPos(qint64 chessId, int handNum) const {
  const auto entry = handState.find({chessId, handNum});
  // The stored place counts from 0 and the returned one from 1, so 3 gives 4; an unknown position
  // gives 1 as well.
  return entry == handState.end() ? 1 : entry->second.waiteNum + 1;
}

// --- Explained games ---

void KairoData::EssenceCategoryReq() {
  auto request = KairoMgrCommand::OwnRequest<EssenceCategory_Req>();
  request.set_type(UserInfoData::Inst().Self->ClientType);
  KairoMgrCommand::Inst().Request(MTID_CS_ESSENCE_CATEGORY_REQ, request, MTID_SC_ESSENCE_CATEGORY_RESP, this,
                                  &KairoData::EssenceCategoryResp);
}

void KairoData::EssenceCategoryResp(const QByteArray& body) {
  const auto reply = KairoReply<EssenceCategory_Resp>(body);
  if (!reply) return;
  Log::Info(u"EssenceCategoryResp errcode=%1"_s.arg(reply->errcode()));
  if (reply->errcode() != 0) return;
  // Tabs past the fourth are ignored, and a shorter reply leaves the remaining entries as they
  // were.
  for (int i = 0; i < std::min<int>(reply->fixedshow_size(), DicTabCatalogBtns.size()); ++i) {
    const FixedShow& tab = reply->fixedshow(i);
    DicTabCatalogBtns[i] = {static_cast<uint>(i), QString::fromStdString(tab.name()), tab.type(), tab.id()};
  }
}

void KairoData::KaiRoJingJieSearchQipuReq(qint64 chessId, int searchType, int page) {
  auto request = KairoMgrCommand::OwnRequest<EssenceSearchQipuReq>();
  // The id travels as search text. No handler is registered here, so whoever wants the result must
  // listen for the reply id already.
  request.set_keywords(std::to_string(chessId));
  request.set_page(page);
  request.set_type(UserInfoData::Inst().Self->ClientType);
  request.mutable_strategy()->set_searchtype(searchType);
  KairoMgrCommand::Inst().Request(MTID_CS_ESSENCE_SEARCHREQ, request);
}
