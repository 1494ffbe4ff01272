/*
 * Runs the hall in which a player chooses what to play. OnShow takes the kind of hall from its
 * arguments, and InitUI then sets the header, the player's numbers and the list of rows for that
 * kind. Rows come from the configuration or, for problems, from the battle records and local
 * entries; each is stored with the action for a tap on it, under the same index. Server news and
 * changed fields redraw the hall while it is open. Tapping a field opens the matching view over
 * the hall, while the problem entries close it behind them.
 */
#include "game/view/ui_game_choice_view_base.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/common_info_url_manager.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/settings/app_data.h"
#include "foundation/tools/utility_tools.h"
#include "game/talk.h"
#include "http/core/http_request.h"
#include "http/pictures/image_loader.h"
#include "platform/profile.h"
#include "problems/library/game_ldvs_record_service.h"
#include "problems/library/lad_choice_data.h"
#include "problems/random/lad_do_one_random_service.h"
#include "problems/stages/lad_passthrough_main_page_controller.h"
#include "problems/stages/lad_passthrough_service.h"
#include "problems_versus/matching/game_ldvs_mgr_service.h"
#include "state/user_info_data.h"
#include "telemetry/qelog_svr_command.h"
#include "ui/common/ui_browser_view.h"
#include "ui/common/ui_rule_des_normal_view.h"

using Kind = PlayTypeItem::ChoiceSceneType;

namespace {

// Decides both the title and the header: these four kinds show the panel for moving up and down
// and may show the tips button.
bool IsGradeGame(Kind kind) {
  return kind == Kind::New_Board_19 || kind == Kind::New_Board_9_13 || kind == Kind::Board9_13_Grade_1 ||
         kind == Kind::Board9_13_Grade_new;
}

QString TitleOf(Kind kind) {
  if (kind == Kind::New_Board_19) return u"19路对局"_s;
  // The 19 line board has been dealt with above, so the grade kinds left are the small boards.
  if (IsGradeGame(kind)) return u"9/13路对局"_s;
  if (kind == Kind::SihuoTiScene) return u"死活题"_s;
  return kind == Kind::FlyCut ? u"九路飞刀"_s : QString();
}

// A 0 would read as "don't bother", though an opponent sits down within seconds.
QString People(int number) {
  return number > 0 ? u"%1 人"_s.arg(number) : QString();
}

}  // namespace

void UIGameChoiceViewBase::Create() {
  fields->OnPress(this, [this](int index, const QString&) {
    // Guards against an index for which no action is stored, such as a press that arrives when the
    // list has just become shorter.
    if (index < 0 || index >= static_cast<int>(taps_.size())) return;
    // Copied out of the vector, because InitGamePlayContent clears taps_ and would destroy the
    // action while it is still running.
    const Action tap = taps_[index];  // it may close the hall
    tap();
  });
  btnSecret->OnClick(this, [this] { OnBtnSecretClick(); });
  btnHelpFeiDao->OnClick(this, [this] { OnFeiDaoHelpClick(); });
  // The repeating timer is started from within the first pull, so its 20 count from there and not
  // from the creation of the view. Both timers are given the view as their owner.
  FrameLoop::Inst().After(this, 1, [this] {
    PullLADCounts();
    FrameLoop::Inst().Every(this, 20, PullLADCounts);
  });
  UIBase::Create();
}

void UIGameChoiceViewBase::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(eEventType::Update_PlayChoiceScene_List, this, &UIGameChoiceViewBase::OnFieldsChanged);
  Msgs::Inst().Reg(eEventType::NOTFIY_GAME_START, this, &UIGameChoiceViewBase::OnNotifyGameStartChocie);
  // Two bus events and one Qt signal lead to the same redraw. The lambda is there to drop the
  // arguments, which OnLADNews doesn't take.
  for (const eEventType news : {eEventType::SHOW_LAD_RECORD_INFO, eEventType::LAD_SHOW_FECTHNUM})
    Msgs::Inst().Reg(news, this, [this](const Args&) { OnLADNews(); });
  connect(&LadPassthroughService::Inst(), &LadPassthroughService::TermInfoCame, this,
          &UIGameChoiceViewBase::OnLADNews);
}

// Only sends the requests; nothing here waits for an answer. What comes in reaches the hall
// through OnLADNews. It is static, since the timer in Create calls it without an object.
void UIGameChoiceViewBase::PullLADCounts() {
  GameLdvsMgrCommand::Inst().GetPlayerCountRequest();
  GameLdvsRecordCommand::Inst().GetLADRecordInfoRequest();
}

void UIGameChoiceViewBase::OnLADNews() {
  // The other kinds take their rows from the configuration, so problem news has nothing to change
  // in them.
  if (curChoiceType != Kind::SihuoTiScene) return;
  SetCommonInfo();
  InitGamePlayContent();
}

void UIGameChoiceViewBase::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // Without a kind in the arguments the hall keeps the one it showed last, so it can be shown
  // again with no arguments. This has to come before InitUI, where each step reads curChoiceType.
  curChoiceType = Arg<Kind>(args, 0, curChoiceType);
  btnSecret->SetRedPoint(false);
  InitUI();
}

// Also run by the desktop layout on each refresh, so every step must bear being repeated.
// RequestSecret gets its answer later and sets just the red point, so the rest doesn't wait for
// it.
void UIGameChoiceViewBase::InitUI() {
  RequestSecret();
  ShowHeaderGroup();
  SetCommonInfo();
  InitGamePlayContent();
}

void UIGameChoiceViewBase::CloseHall() {
  UIManager::Inst().HideUI(this);
}

// --- the player's standing ---

void UIGameChoiceViewBase::ShowHeaderGroup() {
  const bool grades = IsGradeGame(curChoiceType), lad = curChoiceType == Kind::SihuoTiScene;
  const bool knives = curChoiceType == Kind::FlyCut;
  // For a kind that is none of the three the header stays as the last show left it.
  if (!grades && !lad && !knives) return;
  panelUpDown->SetVisible(grades);
  btnSecret->SetVisible(grades && UserInfoData::Inst().IsShowJinNang());
  textBadge->SetVisible(grades || lad);
  panelLad->SetVisible(lad);
  textGold->SetVisible(knives);
  btnHelpFeiDao->SetVisible(knives);
}

void UIGameChoiceViewBase::SetCommonInfo() {
  const User& self = *UserInfoData::Inst().Self;
  ImageLoader::GetSingleton().SetPlayerHead(self, imgHead);
  textNick->SetText(self.userName);
  textGrade->SetText(UIHelper::GetGradeString(self.grade_old));
  // The order has to match nCondition, which needs at least four entries: {5, 3, 4, 6} puts 5 in
  // textWin2, 3 in textWin1, 4 in textLose1 and 6 in textLose2.
  UIText* const counters[] = {textWin2, textWin1, textLose1, textLose2};
  for (size_t i = 0; i < std::size(counters); ++i) counters[i]->SetText(QString::number(self.nCondition[i]));
  textTitle->SetText(TitleOf(curChoiceType));
  textBadge->SetText(curChoiceType == Kind::SihuoTiScene ? u"死活题"_s : u"升降级"_s);
  textGold->SetText(UIHelper::FormatMoneyWithComma(self.vespMoney, false));
  // The phone's LadCount returns markup for the number, which plain text would show as it is
  // written.
  for (UIText* text : {textAnswered, textChampion}) text->SetRich(true);
  textAnswered->SetText(LadCount(u"已答"_s, LADChoiceData::Inst().mAnsweredNum, u"题"_s));
  textChampion->SetText(LadCount(u"冠军"_s, LADChoiceData::Inst().mChampionNum, u"次"_s));
  SetLeftAligned(curChoiceType == Kind::SihuoTiScene);
}

// --- the fields ---

void UIGameChoiceViewBase::AddItem(const QVariantMap& row, Action tap) {
  rows_.push_back(row);
  taps_.push_back(std::move(tap));
}

// Builds the whole list anew on each call instead of changing single rows. Clearing both vectors
// together keeps rows and actions in step, and Fill comes last, when the rows are complete.
void UIGameChoiceViewBase::InitGamePlayContent() {
  rows_.clear();
  taps_.clear();
  curChoiceType == Kind::SihuoTiScene ? AddLADItems() : AddConfiguredItems();
  fields->Fill(rows_);
}

void UIGameChoiceViewBase::AddConfiguredItems() {
  constexpr int kNotListed = 1;
  for (const auto& group : GameConfigMgr::Inst().GameChoiceConfigListByType(curChoiceType))
    for (const Info& info : group->typeInfos)
      if (info->PlayTypeStyle != kNotListed) SetNonLADItem(info);
}

void UIGameChoiceViewBase::AddLADItems() {
  const LADChoiceData& hub = LADChoiceData::Inst();
  // When off, the battle fields and the invitation go, while the entries a player uses alone stay.
  const bool races = AppData::Inst().isShowLADEntry;
  if (races)
    for (const auto& field : hub.mLADSceneList) SetLADMatchItem(field);
  // Inviting a friend takes all three: races switched on, a phone, and a configuration that hasn't
  // closed invitations.
  const bool invites = races && AppRoot::IsMobilePlat() && !GameConfigMgr::Inst().CloseFriendInvitation();
  for (const LadLocalFieldCfg& entry : hub.mLADLocalSceneList)
    if (invites || entry.type != LADChoiceType::FriendInvite) SetLADLocalItem(entry);
}

void UIGameChoiceViewBase::SetNonLADItem(const Info& info) {
  QString time = info->RuleDes;
  // In this kind the line shows the stakes in place of the rule: no Pay reads as free, and a Win
  // of 200 with a Pay of 100 gives "200", then "(门票100)" on a line below.
  if (curChoiceType == Kind::FlyCut)
    time = info->Pay.isEmpty() ? u"免费"_s : info->Win + u"\n(门票"_s + info->Pay + ')';
  // The action holds its own copy of info, so the field is still there for a tap if the
  // configuration list is replaced meanwhile. Styles 0 and 1 are yellow, and a mark appears for
  // FixtureStyle 1 alone.
  AddItem({{"title", info->TitleDes},
           {"time", time},
           {"lines", info->BoardNum},
           {"people", People(info->OnlineNum)},
           {"mark", info->FixtureStyle == 1 ? info->FixtureDes : QString()},
           {"picture", QString()},
           {"yellow", info->ItemBGStyle < 2}},
          [this, info] { ShowMatch(info); });
}

// Turns the server's record into the same PlayTypeInfo that configured fields have, so that
// ShowMatch can serve both. Just these four values are filled in; the others keep their defaults.
void UIGameChoiceViewBase::SetLADMatchItem(const proto::game_match::FieldCfg& field) {
  const auto info = std::make_shared<PlayTypeItem::PlayTypeInfo>();
  info->SceneID = field.field_id();
  info->TotalNum = field.ldvs_rule().question_num();
  info->TimePerQuestion = field.ldvs_rule().each_time_s();
  info->MaxPlayer = field.ldvs_rule().max_player_count();
  AddItem({{"title", u"死活题对战"_s},
           {"time", u"%1秒"_s.arg(info->TimePerQuestion)},
           {"people", People(LADChoiceData::Inst().GetNumBySceneid(field.field_id()))},
           {"mark", QString()},
           {"picture", QString()},
           {"yellow", false}},
          [this, info] {
            // A number missing from a protobuf record reads as 0, so an incomplete field is listed
            // but doesn't open.
            if (info->SceneID && info->TotalNum && info->TimePerQuestion && info->MaxPlayer) ShowMatch(info);
          });
}

// The value of entry.type is the index into both arrays. A new LADChoiceType needs an entry in
// each, at the place of its value, or the lookup reads past the end.
void UIGameChoiceViewBase::SetLADLocalItem(const LadLocalFieldCfg& entry) {
  static const char* const kIcons[] = {"star", "book", "problem", "trophy", "handshake"};  // by LADChoiceType
  static const QString kAbout[] = {u"看错题和收藏"_s, u"按难度和分类选题"_s, u"随机出一道题"_s,
                                   u"一关五道题"_s, u"开个房间比一场"_s};
  const QVariantMap row{{"title", entry.name},
                        {"time", kAbout[static_cast<int>(entry.type)]},
                        {"people", QString()},
                        {"mark", QString()},
                        {"picture", QString::fromLatin1(kIcons[static_cast<int>(entry.type)])},
                        {"yellow", entry.bgColorType == 1}};
  AddItem(entry.type == LADChoiceType::Passthrough ? TermRow(row) : row,
          [this, entry] { OpenLADEntry(entry); });
}

// Works on a copy and replaces its texts with the state of the term. Term 3 at stage 5 of 20 gives
// "第3期" and "第5/20关"; a player who isn't enrolled gets stage 0, whatever CurStage says. With all
// stages passed the general description stays, next to "已通关".
QVariantMap UIGameChoiceViewBase::TermRow(const QVariantMap& row) {
  const LadPassthroughData& term = *LadPassthroughData::CurTerm();
  QVariantMap result = row;
  if (term.Term == 0) return result;  // not heard of yet
  if (!term.IsAllPassed()) result["time"] = u"第%1期"_s.arg(term.Term);
  result["people"] = term.IsAllPassed()
                         ? u"已通关"_s
                         : u"第%1/%2关"_s.arg(term.IsEnRoll ? term.CurStage : 0).arg(term.TotalStage);
  return result;
}

// The hall closes last, and stays while the random problem isn't ready.
void UIGameChoiceViewBase::OpenLADEntry(const LadLocalFieldCfg& entry) {
  constexpr int kProblemBattle = 3;
  // Random returns because OpenRandomQuestion closes the hall itself, and does so only if it has a
  // question. The other cases must break, not return, to reach CloseHall.
  switch (entry.type) {
    case LADChoiceType::Random:
      return OpenRandomQuestion();
    case LADChoiceType::Bank:
      UIManager::Inst().ShowUI(UIType::UILadBankList);
      break;
    case LADChoiceType::Passthrough:
      LadPassthroughMainPageController::LoadTermInfo(LadPassthroughData::CurTerm());
      break;
    case LADChoiceType::FriendInvite:
      UIManager::Inst().ShowUI(UIType::UIInviteGame, MakeArgs(kProblemBattle));
      break;
    case LADChoiceType::MyLibrary:
      UIManager::Inst().ShowUI(UIType::UIMyLADLib, MakeArgs(int(proto::game_ldvs_record::TYPE_DID_EXERCISE)));
      break;
  }
  CloseHall();
}

// Leaves the hall open, so a player who cancels the matching is back in it. The kind is read at
// the tap, not when the row was made.
void UIGameChoiceViewBase::ShowMatch(const Info& info) {
  UIManager::Inst().ShowUI(UIType::UIMatchGame, MakeArgs(info, curChoiceType));
}

void UIGameChoiceViewBase::OpenRandomQuestion() {
  LadDoOneRandomService& random = LadDoOneRandomService::Inst();
  // Asks for a question but opens nothing when it comes; the player has to tap again, as the toast
  // says.
  if (!random.QuestionReady()) {
    Toast(u"题目尚未准备好，请稍后再试"_s);
    return random.GetCurrrentQuestion();
  }
  QelogSvrCommand::ReportSnsFlowParams(QelogSvrCommand::EPORTED_LADRANDOM, 1,
                                       QString::number(random.CurQuestion.eid()),
                                       QString::number(random.CurQuestion.level()));
  UIManager::Inst().ShowUI(UIType::UIGamingLADRandom);
  CloseHall();
}

// --- tips and help ---

void UIGameChoiceViewBase::OnBtnSecretClick() {
  const QString uid = QString::number(UserInfoData::Inst().Self->uid);
  // Taken once, because the same time goes into both the signature and the address; two readings
  // could differ and the signature would no longer match.
  const QString now = UtilityTools::GetTimeStampString();
  const QString sign = UtilityTools::MD5_32(uid + now + Endpoints::Text(Endpoint::NewsSalt));
  ReportClickJinNangMiJiRequest();
  UIBrowserView::OpenURL(
      GameUrlConfigManager::Inst().JinNangMiJiUrl +
      u"?uid=%1&t=%2&knit=%3&systemversion=%4"_s.arg(uid, now, sign, UtilityTools::CurVersion()));
  btnSecret->SetRedPoint(false);
}

// The reply matters to the log alone: 0 is written as information, another result as an error, and
// an empty reply not at all. The tips open without waiting for it.
void UIGameChoiceViewBase::ReportClickJinNangMiJiRequest() {
  const User& self = *UserInfoData::Inst().Self;
  const Json click = Json::MakeMap({{"uid", qint64(self.uid)}, {"grade", self.grade_old}, {"type", 1}});
  HttpRequest::Inst().Request(HttpRequest::PostJson,
                              GameUrlConfigManager::Inst().ReportClickJinNangMiJiRequestUrl, click, this,
                              [](const QString& reply) {
                                if (reply.isEmpty()) return;
                                const int result = Json::Parse(reply.toUtf8())["result"].ToInt();
                                const QString line = u"ReportClickJinNangMiJiResponse Result%1"_s.arg(result);
                                result == 0 ? Log::Info(line) : Log::Error(line);
                              });
}

// Whether there are tips that the player hasn't read.
void UIGameChoiceViewBase::RequestSecret() {
  const QString host = CommonInfoUrlManager::Inst().GetCommonInfoXmlUrl("//Root/GameUrl/NewContextUrl",
                                                                        Endpoints::Text(Endpoint::NewsHost));
  const QString url = host + u"/mobile/childinforead/uid/%1"_s.arg(UserInfoData::Inst().Self->uid);
  HttpRequest::Inst().Request(HttpRequest::Get, url, {}, this, [this](const QString& reply) {
    bool isNumber = false;
    const int unread = reply.toInt(&isNumber);
    // A number sets the point, on for 1 or more and off for 0. A null reply turns it off, since
    // toInt gives 0 for it. Other text, an empty but not null reply included, leaves the point as
    // it was.
    if (reply.isNull() || isNumber) btnSecret->SetRedPoint(unread > 0);
  });
}

void UIGameChoiceViewBase::OnFeiDaoHelpClick() {
  UIRuleDesNormalView::ShowUI(GameUrlConfigManager::Inst().FlyCutRuleInfoList, true,
                              GameText("FeiDao_Help_Title"), 22);
}

// --- the layouts ---

QString UIGameChoiceView_Mobile::LadCount(const QString& name, int count, const QString& unit) const {
  // Gives "已答：<b>12</b> 题" for a count of 12; SetCommonInfo has made the texts rich for this.
  return u"%1：<b>%2</b> %3"_s.arg(name).arg(count).arg(unit);
}

// Plain text with no space before the unit, as in "冠军：3次".
QString UIGameChoiceView_PC::LadCount(const QString& name, int count, const QString& unit) const {
  return u"%1：%2%3"_s.arg(name).arg(count).arg(unit);
}

// Takes no kind from the arguments: the hall is drawn again for the one that OnShow set, with a
// new request for the red point.
void UIGameChoiceView_PC::RefreshPanel(const Args& args) {
  UIBase::RefreshPanel(args);
  InitUI();
}
