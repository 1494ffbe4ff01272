#include "game/view/ui_game_choice_view_base.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/common_info_url_manager.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/utility_tools.h"
#include "game/game_hooks.h"
#include "game/talk.h"
#include "http/core/http_request.h"
#include "http/pictures/image_loader.h"
#include "platform/profile.h"
#include "state/user_info_data.h"
#include "ui/common/ui_browser_view.h"
#include "ui/common/ui_rule_des_normal_view.h"

using Kind = PlayTypeItem::ChoiceSceneType;

namespace {

bool IsGradeGame(Kind kind) {
  return kind == Kind::New_Board_19 || kind == Kind::New_Board_9_13 || kind == Kind::Board9_13_Grade_1 ||
         kind == Kind::Board9_13_Grade_new;
}

QString TitleOf(Kind kind) {
  if (kind == Kind::New_Board_19) return u"19路对局"_s;
  if (IsGradeGame(kind)) return u"9/13路对局"_s;
  if (kind == Kind::SihuoTiScene) return u"死活题"_s;
  return kind == Kind::FlyCut ? u"九路飞刀"_s : QString();
}

}  // namespace

// The other ways to do problems. A door shows once the view behind it is there.
struct UIGameChoiceViewBase::Door {
  const QString* view;
  const char16_t* name;
  const char* picture;
  bool yellow;
  void (*open)(UIGameChoiceViewBase* hall);
};

void UIGameChoiceViewBase::Create() {
  fields->OnPress(this, [this](int index, const QString&) {
    if (index < 0 || index >= static_cast<int>(taps_.size())) return;
    const Action tap = taps_[index];  // it may close the hall
    tap();
  });
  btnSecret->OnClick(this, [this] { OnBtnSecretClick(); });
  btnHelpFeiDao->OnClick(this, [this] { OnFeiDaoHelpClick(); });
  FrameLoop::Inst().After(this, 1, [this] {
    LadHall::Inst().pullCounts();
    FrameLoop::Inst().Every(this, 20, [] { LadHall::Inst().pullCounts(); });
  });
  UIBase::Create();
}

void UIGameChoiceViewBase::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(eEventType::Update_PlayChoiceScene_List, this, &UIGameChoiceViewBase::OnFieldsChanged);
  Msgs::Inst().Reg(eEventType::NOTFIY_GAME_START, this, &UIGameChoiceViewBase::OnNotifyGameStartChocie);
}

void UIGameChoiceViewBase::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  curChoiceType = Arg<Kind>(args, 0, curChoiceType);
  btnSecret->SetRedPoint(false);
  InitUI();
}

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
  UIText* const counters[] = {textWin2, textWin1, textLose1, textLose2};
  for (size_t i = 0; i < std::size(counters); ++i) counters[i]->SetText(QString::number(self.nCondition[i]));
  textTitle->SetText(TitleOf(curChoiceType));
  textBadge->SetText(curChoiceType == Kind::SihuoTiScene ? u"死活题"_s : u"升降级"_s);
  textGold->SetText(QString::number(self.vespMoney));
  for (UIText* text : {textAnswered, textChampion}) text->SetRich(true);
  textAnswered->SetText(LadCount(u"已答"_s, LadHall::Inst().answered(), u"题"_s));
  textChampion->SetText(LadCount(u"冠军"_s, LadHall::Inst().champion(), u"次"_s));
  SetLeftAligned(curChoiceType == Kind::SihuoTiScene);
}

// --- the fields ---

void UIGameChoiceViewBase::AddItem(const QVariantMap& row, Action tap) {
  rows_.push_back(row);
  taps_.push_back(std::move(tap));
}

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
  static const Door kDoors[] = {
      {&UIType::UIGamingLADRandom, u"做一题", "", false, [](auto* hall) { hall->OpenRandomQuestion(); }},
      {&UIType::UILadBankList, u"专项训练", "", false,
       [](auto* hall) {
         hall->CloseHall();
         UIManager::Inst().ShowUI(UIType::UILadBankList);
       }},
      {&UIType::UILadPassthroughMainPage, u"死活题闯关", "", false,
       [](auto* hall) {
         hall->CloseHall();
         LadHall::Inst().openTerm();
       }},
      {&UIType::UIInviteGame, u"好友约战", "", false,
       [](auto* hall) {
         constexpr int kProblemBattle = 3;
         hall->CloseHall();
         UIManager::Inst().ShowUI(UIType::UIInviteGame, MakeArgs(kProblemBattle));
       }},
      {&UIType::UIMyLADLib, u"我的题库", "icon_my_LAD_lib", true,
       [](auto* hall) {
         constexpr int kDone = 1;
         UIManager::Inst().ShowUI(UIType::UIMyLADLib, MakeArgs(kDone));
         hall->CloseHall();
       }},
  };
  for (const LadHall::Field& field : LadHall::Inst().fields()) SetLADMatchItem(field);
  for (const Door& door : kDoors) {
    const bool invites = door.view == &UIType::UIInviteGame;
    if (invites && (GameConfigMgr::Inst().CloseFriendInvitation() || !AppRoot::IsMobilePlat())) continue;
    if (UIManager::Inst().HasView(*door.view)) SetLADLocalItem(door);
  }
}

void UIGameChoiceViewBase::SetNonLADItem(const Info& info) {
  QString time = info->RuleDes;
  if (curChoiceType == Kind::FlyCut)
    time = info->Pay.isEmpty() ? u"免费"_s : info->Win + u"\n(门票"_s + info->Pay + ')';
  AddItem({{"title", info->TitleDes},
           {"time", time},
           {"people", QString::number(info->OnlineNum)},
           {"mark", info->FixtureStyle == 1 ? info->FixtureDes : QString()},
           {"picture", QString()},
           {"yellow", info->ItemBGStyle < 2}},
          [this, info] { ShowMatch(info); });
}

void UIGameChoiceViewBase::SetLADMatchItem(const LadHall::Field& field) {
  const auto info = std::make_shared<PlayTypeItem::PlayTypeInfo>();
  info->SceneID = field.fieldId;
  info->TotalNum = field.questionNum;
  info->TimePerQuestion = field.eachTimeS;
  info->MaxPlayer = field.maxPlayerCount;
  AddItem({{"title", u"死活题对战"_s},
           {"time", u"%1秒"_s.arg(field.eachTimeS)},
           {"people", QString::number(field.people)},
           {"mark", QString()},
           {"picture", QString()},
           {"yellow", false}},
          [this, info] {
            if (info->SceneID && info->TotalNum && info->TimePerQuestion && info->MaxPlayer) ShowMatch(info);
          });
}

void UIGameChoiceViewBase::SetLADLocalItem(const Door& door) {
  QVariantMap row{{"title", QString::fromUtf16(door.name)},
                  {"time", QString()},
                  {"people", QString()},
                  {"mark", QString()},
                  {"picture", QString::fromLatin1(door.picture)},
                  {"yellow", door.yellow}};
  if (door.view == &UIType::UILadPassthroughMainPage) row = TermRow(row);
  AddItem(row, [this, open = door.open] { open(this); });
}

QVariantMap UIGameChoiceViewBase::TermRow(const QVariantMap& row) {
  const LadHall::Term term = LadHall::Inst().term();
  QVariantMap result = row;
  result["note"] = true;  // the second line is no number of people
  if (term.passStage == term.totalStage) {
    result["people"] = u"已通关"_s;
    return result;
  }
  result["time"] = u"第%1期"_s.arg(term.term);
  result["people"] = u"第%1/%2关"_s.arg(term.isEnrolled ? term.curStage : 0).arg(term.totalStage);
  return result;
}

void UIGameChoiceViewBase::ShowMatch(const Info& info) {
  UIManager::Inst().ShowUI(UIType::UIMatchGame, MakeArgs(info, curChoiceType));
}

void UIGameChoiceViewBase::OpenRandomQuestion() {
  constexpr int kRandomProblemClick = 124;
  const auto question = LadHall::Inst().randomQuestion();
  if (!question) {
    Toast(u"题目尚未准备好，请稍后再试"_s);
    return LadHall::Inst().fetchRandomQuestion();
  }
  GameHooks::Inst().reportSnsFlow(kRandomProblemClick, 1, QString::number(question->eid),
                                  QString::number(question->level));
  CloseHall();
  UIManager::Inst().ShowUI(UIType::UIGamingLADRandom);
}

// --- tips and help ---

void UIGameChoiceViewBase::OnBtnSecretClick() {
  const QString uid = QString::number(UserInfoData::Inst().Self->uid);
  const QString now = UtilityTools::GetTimeStampString();
  const QString sign = UtilityTools::MD5_32(uid + now + Endpoints::Text(Endpoint::NewsSalt));
  ReportClickJinNangMiJiRequest();
  UIBrowserView::OpenURL(
      GameUrlConfigManager::Inst().JinNangMiJiUrl +
      u"?uid=%1&t=%2&knit=%3&systemversion=%4"_s.arg(uid, now, sign, UtilityTools::CurVersion()));
  btnSecret->SetRedPoint(false);
}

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
    if (reply.isNull() || isNumber) btnSecret->SetRedPoint(unread > 0);
  });
}

void UIGameChoiceViewBase::OnFeiDaoHelpClick() {
  UIRuleDesNormalView::ShowUI(GameUrlConfigManager::Inst().FlyCutRuleInfoList, true,
                              GameText("FeiDao_Help_Title"), 22);
}

// --- the layouts ---

QString UIGameChoiceView_Mobile::LadCount(const QString& name, int count, const QString& unit) const {
  return u"%1：<b>%2</b> %3"_s.arg(name).arg(count).arg(unit);
}

QString UIGameChoiceView_PC::LadCount(const QString& name, int count, const QString& unit) const {
  return u"%1：%2%3"_s.arg(name).arg(count).arg(unit);
}

void UIGameChoiceView_PC::RefreshPanel(const Args& args) {
  UIBase::RefreshPanel(args);
  InitUI();
}
