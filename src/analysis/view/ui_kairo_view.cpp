/*
 * The page shows the AI points and the tasks that earn them, and leads on to the other AI screens.
 * Reload asks for fresh data and at once draws what KairoTaskAndScoreData already holds; the
 * events registered in RegEvents draw it again. RefreshTaskPanel renews data_ and the rows
 * together, so a row's index is also the task's index in data_.taskList, which OnTaskClick relies
 * on. Claims of one task and of all share btnGetAll as their lock.
 */
#include "analysis/view/ui_kairo_view.h"

#include "analysis/kairo_mgr_command.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "hall/share/share_panel.h"
#include "live/record_chess/live_commands.h"
#include "platform/profile.h"
#include "players/profile/profile_service.h"
#include "records/photo/take_photo_command.h"
#include "state/user_info_data.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/tips/talk.h"
#include "ui/ui_manager.h"

namespace {

using namespace proto::kairo;

struct KairoTaskFixInfo {
  TaskType type;
  const char *title, *des, *iconName;
};
constexpr KairoTaskFixInfo taskInfoDict[] = {
    {TASK_LOGIN, "Kairo_Task_Login", "Kairo_Task_Login_Des", "calendar"},
    {TASK_PLAYCHESS, "Kairo_Task_Game", "Kairo_Task_Game_Des", "stones"},
    {TASK_SHARE, "Kairo_Task_Invite", "Kairo_Task_Invite_Des", "share"},
    {TASK_INVITEE, "Kairo_Task_Referrer", "Kairo_Task_Referrer_Des", "add_user"},
};
constexpr int kReviewPageOfLibrary = 10;

// Something to claim comes before progress. With 1 of 3 done and one claim open the state is
// Claim, after claiming it is Go, and at 3 of 3 with nothing left to claim it is Finished.
UIKairoView::BtnState StateOf(const ItemStatus& task) {
  if (task.canfetchtimes() >= 1) return UIKairoView::Claim;
  return task.finishtimes() != task.totaltimes() ? UIKairoView::Go : UIKairoView::Finished;
}

QVariantMap TaskRow(const ItemStatus& task) {
  const auto info = std::ranges::find(taskInfoDict, task.type(), &KairoTaskFixInfo::type);
  // A type that taskInfoDict lacks still gets a row, with empty text keys and the general icon, so
  // the rows stay in step with the task list.
  const KairoTaskFixInfo texts =
      info == std::end(taskInfoDict) ? KairoTaskFixInfo{{}, "", "", "task"} : *info;
  const UIKairoView::BtnState state = StateOf(task);
  const bool invites = task.type() == TASK_SHARE || task.type() == TASK_INVITEE;  // which only phones can
  const char* label = state == UIKairoView::Claim      ? "Kairo_Task_Get"
                      : state == UIKairoView::Finished ? "Kairo_Task_Finished"
                      : invites                        ? "Kairo_Task_G_Invite"
                                                       : "Kairo_Task_Go_Finish";
  // OnTaskClick reads "interactable" back from the row, so it decides about presses as well as
  // looks. Outside mobile platforms the two invitation tasks are listed but don't react. The
  // points stay blank when the reply carries no addedscore.
  return {
      {u"TextTitle"_s, GameText(texts.title)},
      {u"TextDes"_s, GameText(texts.des)},
      {u"ImageType"_s, QString::fromLatin1(texts.iconName)},
      {u"TextScore"_s,
       task.has_addedscore() ? GameText("Kairo_Score_Get") + QString::number(task.addedscore()) : QString()},
      {u"TextTaskCount"_s,
       QString(GameText("Kairo_Task_Count") + u"%1/%2"_s.arg(task.finishtimes()).arg(task.totaltimes()))},
      {u"BtnState"_s, int(state)},
      {u"label"_s, GameText(label)},
      {u"interactable"_s, state != UIKairoView::Finished && (!invites || AppRoot::IsMobilePlat())}};
}

ShareData Invitation(const QString& description) {
  return {UIHelper::GetNickName(UserInfoData::Inst().Self->userName, 10) + u"科翎围棋"_s, description,
          GameUrlConfigManager::Inst().ShareKaiRoInviteUrl};
}

}  // namespace

UIKairoView::UIKairoView(QQuickItem* parent) : UIBase(parent) {
  // ShowKairoScore writes size, colour and bold tags into this text, which need rich text to take
  // effect.
  textTotalScore->SetRich(true);
  itemPool->OnPress(this, [this](int index) { OnTaskClick(index); });
  btnHelp->OnClick(this, [] { KairoTaskAndScoreNetManager::Inst().ShowKairoRuleDes(); });
  btnGetAll->OnClick(this, [this] {
    btnGetAll->Await(KairoMgrCommand::kTimeOut);
    KairoTaskAndScoreNetManager::Inst().OneKeyTakeAllScoreReq();
  });
  btnDetail->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UIKairoScoreDetail); });
  // Passes on whether an inviter is already set, and that inviter's uid.
  btnFillInviter->OnClick(this, [this] {
    UIManager::Inst().ShowUI(UIType::UIFillInviter, MakeArgs(data_.isfilli_invitor == 1, data_.invitorUid));
  });
  btnJingjie->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UIKairoJingJieList); });
  btnFupan->OnClick(this,
                    [] { UIManager::Inst().ShowUI(UIType::UIChessBook, MakeArgs(kReviewPageOfLibrary)); });
  btnPaizhao->OnClick(this, [] { TakePhotoCommand::Inst().EnterPaiZhaoShuZi(); });
  btnChaizhao->OnClick(this, [] { LiveCommands::Inst().GetRoomList(KairoMgrCommand::OwnUid()); });
}

void UIKairoView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageKaiRo);
}

void UIKairoView::RegEvents() {
  UIBase::RegEvents();
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(eEventType::KAIRO_TASKANDSCORE_RefreshTaskList, this, &UIKairoView::RefreshTaskPanel);
  msgs.Reg(eEventType::KAIRO_TASKANDSCORE_SetInviter, this, &UIKairoView::RefreshTaskPanel);
  msgs.Reg(eEventType::KAIRO_TASKANDSCORE_RefreshScore, this, &UIKairoView::RefreshScore);
  // Both replies free the button, because a claim of a single task from OnTaskClick locks it too.
  for (const auto reply : {MTID_SC_FETCHSCORE, MTID_CS_FETCHSALLSCORE_RESP})
    msgs.OnRegister(KairoMgrCommand::Key(reply), this,
                    [this](const QByteArray&) { btnGetAll->SetBusy(false); });
}

void UIKairoView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  btnFillInviter->SetVisible(!GameConfigMgr::Inst().IsChannelID());
  Reload();
}

void UIKairoView::RefreshPanel(const Args& args) {
  UIBase::RefreshPanel(args);
  Reload();
}

// The request is answered later, so the panel is first drawn from the data at hand instead of
// staying blank until then.
void UIKairoView::Reload() {
  KairoTaskAndScoreNetManager::Inst().GetKairoTaskInfo();
  RefreshTaskPanel();
}

// --- Points and tasks ---

void UIKairoView::RefreshTaskPanel(const Args&) {
  data_ = KairoTaskAndScoreData::Inst().GetInitData();
  std::vector<QVariantMap> rows;
  for (const ItemStatus& task : data_.taskList) rows.push_back(TaskRow(task));
  itemPool->Fill(rows);
  btnGetAll->SetInteractable(data_.canGetAll);
  ShowKairoScore(data_.totalNum);
  SetInviteInfo();
}

// The number is kept besides being shown, because RefreshScore works out the gain from it.
void UIKairoView::ShowKairoScore(int points) {
  numTotalScore = points;
  textTotalScore->SetText(GameText("Kairo_Scorei_Total") +
                          u"<size=34><color=#CD5B1A><b>%1</b></color></size>"_s.arg(points));
}

void UIKairoView::RefreshScore(const Args& args) {
  const int points = Arg<int>(args, 0);
  // The event carries the new total, not the gain: 120 after 100 congratulates on 20. The message
  // must therefore come before ShowKairoScore overwrites numTotalScore.
  UIManager::Inst().ShowCommonTipSmall(
      LanguageManager::Inst().GetText(u"Kairo_Congrat_Get_Score"_s, MakeArgs(points - numTotalScore)));
  ShowKairoScore(points);
}

// An inviter can be filled in once; after that the button is disabled and serves as a label with
// the inviter's name.
void UIKairoView::SetInviteInfo() {
  const bool filled = data_.isfilli_invitor == 1;
  btnFillInviter->SetInteractable(!filled);
  if (!filled) return btnFillInviter->SetText(GameText("Kairo_Fill_Inviter"));
  // Stores the new uid and compares the one before it, so that the profile is fetched once per
  // inviter and not on every refresh of the panel. The button keeps its earlier text until the
  // profile arrives.
  if (std::exchange(namedInviter_, data_.invitorUid) == data_.invitorUid) return;
  ProfileService::Inst().GetUserInfo(
      QString::number(namedInviter_), DstEnum::uid, this, [this](int, const QString& reply) {
        const QString name = Json::Parse(reply.toUtf8())["username"].ToText();
        btnFillInviter->SetText(LanguageManager::Inst().GetText(u"Kairo_Inviter_Name"_s, MakeArgs(name)));
      });
}

void UIKairoView::OnTaskClick(int index) {
  // The flag set by TaskRow stops presses on finished tasks, and on invitation tasks where sharing
  // isn't offered.
  if (!itemPool->Value(index, u"interactable"_s).toBool()) return;
  const ItemStatus task = data_.taskList[index];
  if (StateOf(task) != Claim) return DoGoTO(task.type());
  // While a claim is waiting for its reply, a press on another claimable task is dropped. Tasks in
  // the state Go have already left above, so they work meanwhile.
  if (btnGetAll->Busy()) return;
  btnGetAll->Await(KairoMgrCommand::kTimeOut);
  KairoTaskAndScoreNetManager::Inst().GetScoreByType(task.type());
}

// Other types, TASK_LOGIN among them, lead nowhere, and a press on them does nothing.
void UIKairoView::DoGoTO(int taskType) {
  if (taskType == TASK_PLAYCHESS) UIManager::Inst().ShowUI(UIType::UIMainPage);
  if (taskType == TASK_SHARE) OnInviteClick();
  if (taskType == TASK_INVITEE) OnReferrerClick();
}

void UIKairoView::OnInviteClick() {
  constexpr int kCancelled = 2;
  const User& self = *UserInfoData::Inst().Self;
  SharePanel::OpenShareNormalPanel(
      Invitation(u"%1[%2 ]邀请你来玩！"_s.arg(self.userName, UIHelper::GetGradeString(self.grade_old))),
      [](int result) {
        // Only result 0 is reported with GoShare. A cancelled share just gets a tip, and any other
        // result goes to the log without a word to the player.
        if (result == 0) return KairoTaskAndScoreNetManager::Inst().GoShare();
        if (result == kCancelled) return UIManager::Inst().ShowCommonTipSmall(u"用户已取消澄弈分享"_s);
        Log::Error(u"分享失败 ret:%1 "_s.arg(result));
      });
}

// Unlike OnInviteClick this passes no handler for the result, so GoShare isn't called from here.
// The text includes the user's own uid, which the invited friend needs to name them as inviter.
void UIKairoView::OnReferrerClick() {
  const User& self = *UserInfoData::Inst().Self;
  SharePanel::OpenShareNormalPanel(Invitation(u"%1[%2](ID:%3）推荐你来玩！填写邀请人获得澄弈积分。"_s.arg(
      self.userName, UIHelper::GetGradeString(self.grade_old), QString::number(self.uid))));
}
