/*
 * Exchanges points, tasks, rules and the inviter with the AI service and fills the shared data
 * objects. Requests to the service register their reply handler in the same call; the handler
 * checks the body, stores what it brings, and where screens depend on it fires an event. Some
 * requests share a reply id, and each handler registered for an id hears all its replies, so a
 * handler may be given the answer to another's question. An inviter is looked up over HTTP
 * instead, and the player found is held here until ClickSure sends the uid.
 */
#include "analysis/kairo_task_and_score_net_manager.h"

#include <algorithm>

#include "analysis/kairo_mgr_command.h"
#include "analysis/kairo_task_and_score_data.h"
#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "http/core/http_request.h"
#include "players/profile/profile_service.h"
#include "state/user_info_data.h"
#include "ui/common/ui_rule_des_normal_view.h"
#include "ui/tips/failure.h"
#include "ui/tips/message_box.h"

using namespace proto::kairo;

namespace {

using Manager = KairoTaskAndScoreNetManager;
// Serves only the text of the tip after naming an inviter; the real total is asked for again.
constexpr int kInviterPoints = 10;

template <class M>
M RequestOfThisClient() {
  auto request = KairoMgrCommand::OwnRequest<M>();
  request.set_clienttype(User::clientType());
  return request;
}

template <class M>
M RequestWithTicket() {
  auto request = KairoMgrCommand::OwnRequest<M>();
  request.set_ciphertext(KairoMgrCommand::Ticket());
  return request;
}

// None when it failed, which the player is then told.
template <class M>
std::optional<M> ClaimReply(const QByteArray& body) {
  const auto reply = KairoReply<M>(body);
  if (!reply || reply->errcode() == 0) return reply;
  UIManager::Inst().ShowCommonTipSmall(KairoData::ShowKaiRoErrorCodeTip(reply->errcode()));
  return {};
}

// The total is kept in two places, in KairoData and in the hub's data; setting both in one step
// lets them agree after a claim or a query.
void SetPoints(int points) {
  KairoData::Inst().kairoScore = KairoTaskAndScoreData::Inst().totalNum = points;
}

QStringList Lines(const google::protobuf::RepeatedPtrField<std::string>& texts) {
  QStringList lines;
  for (const std::string& text : texts) lines += QString::fromStdString(text);
  return lines;
}

// A day stamp of the settings counts tenths of a microsecond from the year 1.
bool IsDayOfToday(const QString& ticks) {
  // One day is 864,000,000,000 such units, so a stamp of twice that gives 3 January of the year 1.
  // Text that isn't a number counts as 0, the first day of that year.
  const QDate day = QDate(1, 1, 1).addDays(ticks.toLongLong() / 864'000'000'000),
              today = Clock::Inst().Now().date();
  return day.month() == today.month() && day.day() == today.day();
}

}  // namespace

void KairoTaskAndScoreNetManager::Init() {
  // Points and tasks are cleared by their own classes; the player found by a search is held here,
  // and must not pass to the next account.
  connect(&Session::Inst(), &Session::LoggedOut, this, &Manager::ForgetFoundPlayer);
}

void KairoTaskAndScoreNetManager::UnRegister() {
  if (!Msgs::HasInst()) return;
  // Each reply id that this class registers for has to be in this list, so a new Request needs its
  // reply id added here.
  for (const KairoMessageID id :
       {MTID_SC_JIFEN_QUERY, MTID_SC_GETCONFIG, MTID_SC_TASKCONFIG, MTID_SC_CHECK_KAIRO_REDPOINTS,
        MTID_SC_FETCHSCORE, MTID_SC_CURVERECORD, MTID_SC_VIEW_ESSENCE_RECORD_RESP,
        MTID_CS_FETCHSALLSCORE_RESP, MTID_SC_GOSHAREREQ, MTID_SC_FULLINVITERREQ})
    KairoMgrCommand::StopHearing(id, this);
}

// --- Points and tasks ---

void KairoTaskAndScoreNetManager::GetKairoTaskInfo() {
  KairoMgrCommand::Inst().Request(MTID_CS_JIFEN_QUERY, RequestOfThisClient<JiFenQueryReq>(),
                                  MTID_SC_JIFEN_QUERY, this, &Manager::GetTaskInfo);
}

// A moderator's question about somebody else is answered under the same id.
static std::optional<JiFenQueryResp> OwnPoints(const QByteArray& body) {
  const auto reply = KairoSuccess<JiFenQueryResp>(body);
  // A reply without a uid passes as the player's own; one with a uid passes only if it matches.
  return reply && (!reply->has_uid() || reply->uid() == KairoMgrCommand::OwnUid()) ? reply : std::nullopt;
}

void KairoTaskAndScoreNetManager::GetTaskInfo(const QByteArray& body) {
  const auto reply = OwnPoints(body);
  if (!reply) return;
  auto& data = KairoTaskAndScoreData::Inst();
  data.UpdateTaskList({reply->items().begin(), reply->items().end()});
  data.isInit = reply->isinit() == 1;
  data.initscore = reply->initscore();
  // An absent score leaves the old total alone, where reading the field anyway would write 0.
  if (reply->has_curscore()) SetPoints(reply->curscore());
  data.latest_time = reply->latest_time() ? KairoData::GetXiangqingTime(reply->latest_time()) : QString();
  data.isfilli_invitor = reply->isfilli_invitor();
  if (data.isfilli_invitor == 1) data.invitorUid = reply->invitor();
  // Fired last, so that listeners find the list, the score and the inviter already stored.
  data.RefreshTaskList();
}

void KairoTaskAndScoreNetManager::KaiRoJiFenQueryReq() {
  // Request and reply id are those of GetKairoTaskInfo, so once both handlers are registered, each
  // answer runs both. They store the same score, so their order doesn't matter.
  KairoMgrCommand::Inst().Request(MTID_CS_JIFEN_QUERY, RequestOfThisClient<JiFenQueryReq>(),
                                  MTID_SC_JIFEN_QUERY, this, &Manager::KaiRoJiFenQueryRsp);
}

void KairoTaskAndScoreNetManager::KaiRoJiFenQueryRsp(const QByteArray& body) {
  if (const auto reply = OwnPoints(body); reply && reply->has_curscore()) SetPoints(reply->curscore());
}

// --- Rules ---

void KairoTaskAndScoreNetManager::GetKairoConfig() {
  KairoMgrCommand& command = KairoMgrCommand::Inst();
  command.Request(MTID_CS_GETCONFIG, KairoMgrCommand::OwnRequest<ConfigReq>(), MTID_SC_GETCONFIG, this,
                  &Manager::Resp);
  command.Request(MTID_CS_TASKCONFIG, RequestWithTicket<TaskConfigReq>(), MTID_SC_TASKCONFIG, this,
                  &Manager::OnKairoRuleRsp);
  getKairoPoint();
}

void KairoTaskAndScoreNetManager::Resp(const QByteArray& body) {
  const auto reply = KairoSuccess<ConfigResp>(body);
  if (!reply) return;
  KairoData& data = KairoData::Inst();
  data.recommend_freq = reply->recommend_freq();
  data.kairoExplain = {Lines(reply->explains())};
  data.kairoScore = reply->score();
  // These are the starting counts of the allowance; FreeRecommendation::TakeAllowance updates them
  // from later answers.
  data.NotationUseNum = reply->man_usedtimes();
  data.NotationRemainNum = reply->man_lefttimes();
}

void KairoTaskAndScoreNetManager::OnKairoRuleRsp(const QByteArray& body) {
  const auto reply = KairoReply<TaskConfigResp>(body);
  if (!reply) return;
  if (reply->errcode() != 0) return Log::Error(u"OnKairoRuleRsp errcode=%1"_s.arg(reply->errcode()));
  KairoData& data = KairoData::Inst();
  // GetKairoRuleDes prints the sections in this order and takes the first line of each as its
  // heading.
  data.taskExplain = {Lines(reply->jifen()), Lines(reply->zige()), Lines(reply->essence()),
                      Lines(reply->replay())};
  data.isShowRedPoint = reply->useredpoint() == 1;
  data.exchange_rate = reply->exchange_rate();
}

void KairoTaskAndScoreNetManager::getKairoPoint() {
  KairoMgrCommand::Inst().Request(MTID_CS_CHECK_KAIRO_REDPOINTS, RequestWithTicket<CheckRedpointsReq>(),
                                  MTID_SC_CHECK_KAIRO_REDPOINTS, this, &Manager::RedPoint);
}

void KairoTaskAndScoreNetManager::RedPoint(const QByteArray& body) {
  const auto reply = KairoSuccess<CheckRedpointsResp>(body);
  if (!reply) return;
  const XmlSetting& setting = XmlSetting::Inst();
  Log::Info(u"isFetchScore=%1 isShowRedPoint=%2 jingjieToday=%3 kairoToday=%4"_s.arg(reply->isfetchscore())
                .arg(KairoData::Inst().isShowRedPoint)
                .arg(IsDayOfToday(setting.JingjieRedPointTime))
                .arg(IsDayOfToday(setting.KairoRedPointTime)));
}

QStringList KairoTaskAndScoreNetManager::GetKairoRuleDes() const {
  QStringList lines;
  // A heading is known by its place in the section, tested after the filter: if a first line is
  // left out, the second isn't made bold in its stead.
  for (const QStringList& section : KairoData::Inst().taskExplain)
    for (int i = 0; i < section.size(); ++i)
      if (!section[i].contains(u"支持棋手"))
        lines += i == 0 ? u"<b>------%1</b>"_s.arg(section[i]) : section[i];
  return lines;
}

void KairoTaskAndScoreNetManager::ShowKairoRuleDes() const {
  UIRuleDesNormalView::ShowUI(GetKairoRuleDes(), false, LanguageManager::Inst().GetText("Kairo_Score_Intro"));
}

// --- Claims ---

void KairoTaskAndScoreNetManager::GetScoreByType(int taskType) {
  auto request = RequestOfThisClient<FetchScoreReq>();
  request.set_type(taskType);
  KairoMgrCommand::Inst().Request(MTID_CS_FETCHSCORE, request, MTID_SC_FETCHSCORE, this, &Manager::GetScore);
}

void KairoTaskAndScoreNetManager::GetScore(const QByteArray& body) {
  const auto reply = ClaimReply<FetchScoreResp>(body);
  if (!reply || reply->item().addedscore() < 1) return;
  auto& data = KairoTaskAndScoreData::Inst();
  // The list is updated before RefreshScore, which reads it to see whether anything is left to
  // claim. The gain is added to the known total, so 100 and a claim of 5 make 105.
  data.UpdateTaskListItem(reply->item());
  SetPoints(data.totalNum + reply->item().addedscore());
  data.RefreshScore();
  data.RefreshTaskList();
}

void KairoTaskAndScoreNetManager::OneKeyTakeAllScoreReq() {
  KairoMgrCommand::Inst().Request(MTID_CS_FETCHSALLSCORE_REQ, RequestOfThisClient<JiFenQueryReq>(),
                                  MTID_CS_FETCHSALLSCORE_RESP, this, &Manager::OneKeyTakeAllScoreRsp);
}

void KairoTaskAndScoreNetManager::OneKeyTakeAllScoreRsp(const QByteArray& body) {
  const auto reply = ClaimReply<JiFenQueryResp>(body);
  if (!reply) return;
  auto& data = KairoTaskAndScoreData::Inst();
  // Here the service's own total is taken instead of adding up the gains.
  if (reply->has_curscore()) SetPoints(reply->curscore());
  data.UpdateTaskList({reply->items().begin(), reply->items().end()});
  data.RefreshScore();
  data.RefreshTaskList();
}

void KairoTaskAndScoreNetManager::Get() {
  auto request = RequestOfThisClient<FetchScoreReq>();
  // The chosen task must be in info before this is called, since its type decides what is claimed.
  request.set_type(info.state.type());
  KairoMgrCommand::Inst().Request(MTID_CS_FETCHSCORE, request, MTID_SC_FETCHSCORE, this, &Manager::GetScore1);
}

void KairoTaskAndScoreNetManager::GetScore1(const QByteArray& body) {
  // Removed before any return, so that no outcome leaves the handler behind. Left in place, it
  // would also open message boxes for claims made by GetScoreByType, whose replies have the same
  // id.
  Msgs::Inst().UnRegister(KairoMgrCommand::Key(MTID_SC_FETCHSCORE), this, &Manager::GetScore1);
  const auto reply = KairoReply<FetchScoreResp>(body);
  if (!reply) return;
  if (reply->errcode() != 0) return MessageBox::ShowBox(KairoData::ShowKaiRoErrorCodeTip(reply->errcode()));
  KaiRoJiFenQueryReq();
  // The reference is to info.state, which now holds the answered item, so the event and the box
  // use the new values.
  const ItemStatus& task = info.state = reply->item();
  Msgs::Inst().Send(WEventType::KairoAddScore, task.addedscore());
  MessageBox::ShowBox(task.type() == TASK_INVITEE
                          ? u"你的好友%1填写你为邀请人"_s.arg(QString::fromStdString(task.friendname()))
                          : u"恭喜获得澄弈积分x%1"_s.arg(task.addedscore()));
}

void KairoTaskAndScoreNetManager::GoShare() {
  auto request = KairoMgrCommand::OwnRequest<GoShareReq>();
  request.set_type(TASK_SHARE);
  KairoMgrCommand::Inst().Request(MTID_CS_GOSHAREREQ, request, MTID_SC_GOSHAREREQ, this, &Manager::ShareBack);
}

void KairoTaskAndScoreNetManager::ShareBack(const QByteArray&) {
  // The body isn't read: the list is loaded again whether the share was accepted or refused.
  GetKairoTaskInfo();
}

// --- Uses ---

void KairoTaskAndScoreNetManager::ClickTypeXiangqing() {
  // Cleared before the two requests go out, so that flags left by an earlier click don't count
  // towards this one.
  isFuPanRsp = isJingjieRsp = false;
  auto request = KairoMgrCommand::OwnRequest<QueryCurveRecordReq>();
  request.set_type(REPLAY_WINRATE);
  KairoMgrCommand& command = KairoMgrCommand::Inst();
  command.Request(MTID_CS_CURVERECORD, request, MTID_SC_CURVERECORD, this,
                  &Manager::OnKaiRoFuPanUseRecordRsp);
  command.Request(MTID_CS_VIEW_ESSENCE_RECORD_REQ, request, MTID_SC_VIEW_ESSENCE_RECORD_RESP, this,
                  &Manager::OnKaiRoJingJieUseRecordRsp);
}

void KairoTaskAndScoreNetManager::OnKaiRoFuPanUseRecordRsp(const QByteArray& body) {
  TakeUseRecords(body, KaiRoRecordItem::Review, isFuPanRsp);
}

void KairoTaskAndScoreNetManager::OnKaiRoJingJieUseRecordRsp(const QByteArray& body) {
  TakeUseRecords(body, KaiRoRecordItem::Explained, isJingjieRsp);
}

void KairoTaskAndScoreNetManager::TakeUseRecords(const QByteArray& body, int kind, bool& arrived) {
  const auto reply = KairoSuccess<QueryCurveRecordResp>(body);
  if (!reply) return;
  KairoUseTimes& uses = KairoTaskAndScoreData::Inst().useDetailDic;
  uses[kind] = {reply->timestamp().begin(), reply->timestamp().end()};
  // This is one of the two flags tested on the next line, so it has to be set first. Whichever
  // reply comes second fires the event; if either fails, none is fired.
  arrived = true;
  if (isFuPanRsp && isJingjieRsp) Msgs::Inst().Fire(eEventType::KAIRO_SCORE_DETAIL, MakeArgs(uses));
}

void KairoTaskAndScoreNetManager::OnHandleKaiRoUseRecordsRsp(int kind, const QueryCurveRecordResp& reply) {
  auto& records = KairoData::Inst().KaiRoUseRocords;
  records[kind].clear();
  for (const qint64 time : reply.timestamp()) records[kind].push_back({kind, time});
  // Rebuilt from both kinds each time; a kind that hasn't come yet counts as empty. The reference
  // stays valid although the next line may insert a key, because std::map doesn't move its
  // entries.
  std::vector<KaiRoRecordItem>& all = records[0] = records[KaiRoRecordItem::Explained];
  std::ranges::copy(records[KaiRoRecordItem::Review], std::back_inserter(all));
  // Explained at 10 and 30 with Review at 20 become 30, 20, 10; at equal times Explained stays
  // ahead.
  std::ranges::stable_sort(all, std::greater(), &KaiRoRecordItem::timeStamp);
}

// --- The inviter ---

bool KairoTaskAndScoreNetManager::GetIsId(const QString& text) {
  // Only ASCII digits count; an empty text passes too, because all_of is true of an empty range.
  return std::ranges::all_of(text, [](QChar unit) { return unit >= u'0' && unit <= u'9'; });
}

void KairoTaskAndScoreNetManager::ClickSearchBtn(const QString& text) {
  ForgetFoundPlayer();
  // The answer is used only if searches_ still has the value it had when the request went out. A
  // text of digits alone is sought as a uid, so 12345 isn't looked up as a name.
  HttpRequest::Inst().RequestJsonInfo(GameUrlConfigManager::Inst().CGI_UserInfoUrl, this,
                                      [this, search = searches_](const Args& args) {
                                        if (search == searches_) SearchPlayer(args);
                                      },
                                      {{u"srcuid"_s, QString::number(KairoMgrCommand::OwnUid())},
                                       {GetIsId(text) ? u"dstuid"_s : u"username"_s, text}});
}

void KairoTaskAndScoreNetManager::SearchPlayer(const Args& args) {
  constexpr int kHeadAtAddress = -1;  // in place of a built-in head's number
  // A missing argument and a reply that isn't a map both end in TellFailure, apart from a search
  // that found nobody, which has its own event.
  const Json player = HasArg<Json>(args, 0) ? Arg<Json>(args, 0) : Json();
  if (!player.IsMap()) return TellFailure();
  // A uid of 0 stands for nobody found, and ClickSure refuses to send it.
  invitedUid = player["result"].ToInt() == 0 ? player["uid"].ToLong() : 0;
  invitedName = player["username"].ToText();
  invitedGrad = UIHelper::GetGradeString(player["dan"].ToInt());
  if (invitedUid == 0) return Msgs::Inst().Fire(eEventType::KAIRO_TASKANDSCORE_ShowSearchFailResult);
  const QString head =
      ProfileService::GetHeadUrl(player["faceid"].ToInt(), invitedUid, player["platalbum"].ToText());
  Msgs::Inst().Fire(
      eEventType::KAIRO_TASKANDSCORE_ShowSearchSuccessResult,
      MakeArgs(invitedUid, invitedName, invitedGrad, head, player["avatarid"].ToInt(kHeadAtAddress)));
}

// True means that the request was sent, not that the inviter was accepted; FillInviter learns that
// later.
bool KairoTaskAndScoreNetManager::ClickSure() {
  if (invitedUid == 0 || invitedUid == KairoMgrCommand::OwnUid()) {
    UIManager::Inst().ShowCommonTipSmall(invitedUid == 0
                                             ? u"请先查询邀请人信息"_s
                                             : LanguageManager::Inst().GetText("Kairo_TaskErrorCode_-16"));
    return false;
  }
  auto request = KairoMgrCommand::OwnRequest<FullInviterReq>();
  request.set_nickname(UserInfoData::Inst().Self->userName.toStdString());
  request.set_inviteduid(invitedUid);
  KairoMgrCommand::Inst().Request(MTID_CS_FULLINVITERREQ, request, MTID_SC_FULLINVITERREQ, this,
                                  &Manager::FillInviter);
  return true;
}

void KairoTaskAndScoreNetManager::FillInviter(const QByteArray& body) {
  const auto reply = KairoReply<FullInviterResp>(body);
  if (!reply) return;
  const LanguageManager& texts = LanguageManager::Inst();
  if (reply->errcode() != 0)
    return UIManager::Inst().ShowCommonTipSmall(texts.GetText("Kairo_Inviter_Submit_Wrong") +
                                                QString::number(reply->errcode()));
  // Both fields are set before the event so that its listeners can read them; the query at the end
  // then brings the service's own state of tasks and points.
  auto& data = KairoTaskAndScoreData::Inst();
  data.isfilli_invitor = 1;
  data.invitorUid = invitedUid;
  Msgs::Inst().Fire(eEventType::KAIRO_TASKANDSCORE_SetInviter);
  UIManager::Inst().ShowCommonTipSmall(
      texts.GetText(u"Kairo_Inviter_Fill_Succ"_s, MakeArgs(invitedName, invitedGrad, kInviterPoints)));
  GetKairoTaskInfo();
}
