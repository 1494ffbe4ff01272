/*
 * Binds the controls of the settings page to their stored values. Create calls the Offer methods
 * once; each sets the handlers that store or send a change, and the options that have a state also
 * add a function to showOptions_ that reads the value back into the control. SetTogsStatus runs
 * all of these, on opening, after a refused change and after a server's reply. They set controls
 * silently, so showing a value doesn't store it again. Local options go to XmlSetting and are
 * mostly announced; privacy and problem options go to the servers.
 */
#include "hall/view/settings/ui_setting_view.h"

#include "board/rooms/room_manage.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/xml_setting.h"
#include "hall/settings/account_linking.h"
#include "hall/view/platform_badge.h"
#include "login/login_event.h"
#include "platform/device.h"
#include "platform/native_utils_wrapper.h"
#include "platform/profile.h"
#include "platform/web_address.h"
#include "players/profile/user_info_panel_svr.h"
#include "problems/random/lad_do_one_random_service.h"
#include "state/user_info_data.h"
#include "ui/common/ui_browser_view.h"
#include "ui/shell/ui_page_tab_item.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/shell/ui_pc_window_view.h"
#include "ui/tips/failure.h"
#include "ui/tips/tidy_up.h"
#include "ui/ui_manager.h"

namespace {

XmlSetting& Settings() {
  return XmlSetting::Inst();
}
// The option's name goes along as part of the event, so a listener can register for one option.
// Without a value the listeners get empty arguments.
void Announce(const char* option, const Args& value = {}) {
  Msgs::Inst().Fire(eEventType::SETTING_ITEM_CHANGED, QString::fromLatin1(option), value);
}
// Without `no`, a refusal has no effect beyond closing the question.
void AskFirst(const QString& question, UIManager::Action yes, UIManager::Action no = {}) {
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = question,
                                        .actionCommit = std::move(yes),
                                        .actionCancel = std::move(no)});
}

}  // namespace

void UISettingView::Create() {
  UIBase::Create();
  for (const QString& tab : {u"通用"_s, u"对局"_s, u"观战"_s, u"死活题"_s, u"隐私"_s})
    pageSwitchs->AddTab(tab);
  Log::Info(u"xmlSetting.GetInstance()"_s);
  pageSwitchs->InitActions([](int) {});  // the template follows the tabs
  OfferSwitches();
  OfferBoardOptions();
  OfferChatFilter();
  OfferBackgrounds();
  OfferProblemOptions();
  OfferPrivacy();
  OfferLinks();
}

// The tab comes as the first argument, and without one the first tab opens. The controls are
// filled from what is known now; the servers are asked last, and their replies refresh the page
// later.
void UISettingView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const int tab = Arg<int>(args, 0);
  if (!pageSwitchs->Toggle(tab)) Log::Error(u"索引超出范围"_s);
  pageSwitchs->SetDefaultTogOn(tab);
  SetTogsStatus();
  const PlatformBadge platform = PlatformBadge::Own();
  imageLogo->SetSprite(platform.picture);
  imageLogo->SetText(platform.name);
  textAccount->SetText(UserInfoData::Inst().Self->userName);
  RefreshPermissionState();
  AskForKeptSettings();
}

// Neither call waits. The problem options arrive with the kConfig event, for which
// OfferProblemOptions registers.
void UISettingView::AskForKeptSettings() {
  UserInfoPanelSvrCommand::Inst().GetPlayerPersonalRequest(UserInfoPanelSvrCommand::Settings);
  LadDoOneRandomService::Inst().GetLdRandomConfig();
}

// Reads the stored values anew on each call, so it also takes back a choice that the player made
// but didn't confirm.
void UISettingView::SetTogsStatus() {
  for (const auto& show : showOptions_) show();
}

// --- Kinds of options ---

void UISettingView::OfferChoices(const std::vector<Choice>& choices, Stored stored, Choose choose) {
  // The group allows one choice at a time. A switch changes two toggles, one off and one on, and
  // only the one going on may store its value.
  auto* group = new UIToggleGroup(this);
  for (const Choice& choice : choices) {
    group->Add(choice.toggle);
    choice.toggle->OnChange(this, [choose, choice](bool isOn) {
      if (isOn) choose(choice.value);
    });
  }
  // Captured by value, because the callers pass temporary lists that are gone when this runs.
  showOptions_.push_back([=] {
    const auto chosen = std::ranges::find(choices, stored(), &Choice::value);
    // A stored value that fits no choice leaves all toggles off, instead of showing a choice that
    // was never made.
    chosen == choices.end() ? group->SetAllTogglesOff(false) : chosen->toggle->SetIsOnSilently(true);
  });
}

void UISettingView::OfferList(UIDropDown* list, const std::vector<SettingDropDownData>& entries,
                              Stored stored, Choose choose) {
  QStringList texts;
  for (const SettingDropDownData& entry : entries) texts += entry.des;
  list->SetOptions(texts);
  // The index in the list is turned into the entry's key: in the list of hands below, index 3
  // stores 10.
  list->OnChange(this, [=](int index) { choose(entries[index].key); });
  showOptions_.push_back([=] {
    const auto chosen = std::ranges::find(entries, stored(), &SettingDropDownData::key);
    // An unknown key shows the first entry; the stored value stays as it is.
    list->SetValueSilently(chosen == entries.end() ? 0 : static_cast<int>(chosen - entries.begin()));
  });
}

// --- The options ---

void UISettingView::OfferSwitches() {
  using S = XmlSetting;
  // Each row ties a toggle to the field that it shows, the setter that stores it and the event to
  // announce. Rows without an event are only stored. A new plain switch needs just a row here.
  const struct {
    UIToggle* toggle;
    bool S::*field;
    void (S::*store)(bool on, bool save);
    const char* event = nullptr;
  } switches[] = {
      {togBGM, &S::m_bMusic, &S::SetMusic, "Music"},
      {togPiecesTimer, &S::m_bPieceCount, &S::SetPieceCount, "PiecesTimer"},
      {togGameConfirm19, &S::m_PutStoneConfirmPlayer, &S::SetPutStoneConfirmPlayer},
      {togGameConfirm13, &S::m_PutStoneConfirmPlayer13, &S::SetPutStoneConfirmPlayer13},
      {togGameConfirm9, &S::m_PutStoneConfirmPlayer9, &S::SetPutStoneConfirmPlayer9},
      {togGameCoordinate, &S::m_AxisPlayerState, &S::SetAxisPlayerState, "SetAxisPlayerState"},
      {togGamePieceSound, &S::m_bSoundPlayer, &S::SetSoundPlayer, "SetSoundPlayer"},
      {togUseJudgeInImmersion, &S::m_UseJudgeAtImmerse, &S::SetUseJudgeImmerse, "SetUseJudgeImmerse"},
      {togWatchSound, &S::m_bSoundWatch, &S::SetSoundWatch, "SetSoundWatch"},
      {togWatchCoordinate, &S::m_AxisWatchState, &S::SetAxisWatchState, "SetAxisWatchState"},
      {togLadCoordinate, &S::m_AxisLadState, &S::SetAxisLadState, "SetAxisLadState"},
      {togLadSound, &S::m_bSoundLad, &S::SetSoundLad, "SetSoundLad"},
      {togLadConfirm, &S::m_PutStoneConfirmLad, &S::SetPutStoneConfirmLad},
      {togLadShowClasses, &S::m_LadShowType, &S::SetLadShowType, "SetLadShowType"},
  };
  for (const auto& option : switches) {
    // The row is copied into both lambdas, since the table is local to this method.
    showOptions_.push_back([option] { option.toggle->SetIsOnSilently(Settings().*option.field); });
    option.toggle->OnChange(this, [option](bool isOn) {
      (Settings().*option.store)(isOn, true);
      if (option.event) Announce(option.event, MakeArgs(isOn));
    });
  }
}

void UISettingView::OfferBoardOptions() {
  // Stored as 0 or 3. Any value other than 3 is shown as beside the stone, so one of the two
  // toggles is on whatever the file holds.
  constexpr int kBesideStone = 0, kAtBottom = 3;
  OfferChoices(
      {{togFollowPiece, kBesideStone}, {togScreenbottom, kAtBottom}},
      [] { return Settings().m_putStoneSwitch == kAtBottom ? kAtBottom : kBesideStone; },
      [](int place) {
        // Stored first and announced second, so a listener that reads the settings already finds
        // the new value.
        Settings().SetPutStoneSwitch(place), Announce("ConfirmFollowPiece", MakeArgs(place));
      });
  OfferChoices(
      {{togBoardStyle_0, 0}, {togBoardStyle_1, 1}}, [] { return Settings().m_ChessBoardStyle; },
      [](bool style) { Settings().SetBoardStyle(style), Announce("SetBoardStyle", MakeArgs(style)); });
  OfferChoices(
      {{togScreenDir_0, 0}, {togScreenDir_1, 1}, {togScreenDir_2, 2}}, [] { return Settings().m_screenDir; },
      [this](int direction) { TogScreenDir(direction); });

  // The key is the number of last moves to show, and 10000 serves as the entry for all of them.
  // Both lists below share these entries but store separate numbers.
  const std::vector<SettingDropDownData> hands = {
      {0, u"不显示"_s},    {1, u"最后1手"_s},   {5, u"最后5手"_s},     {10, u"最后10手"_s},
      {20, u"最后20手"_s}, {30, u"最后30手"_s}, {10000, u"显示全部"_s}};
  OfferList(
      tmpDpGameHand, hands, [] { return Settings().m_PlayerNumber; },
      [](int count) { Settings().SetPlayerNumber(count), Announce("SetHandleNumberPlayer"); });
  // Announced without the number, unlike the options above: listeners have to read it from the
  // settings.
  OfferList(
      tmpDpWatchHand, hands, [] { return Settings().m_WatchNumber; },
      [](int count) { Settings().SetWatchNumber(count), Announce("SetHandleNumberWatch"); });
}

void UISettingView::TogScreenDir(int direction) {
  // The direction is stored only after a yes. The restart follows 0.3 seconds later and belongs to
  // the UI manager, so it doesn't depend on this page staying open.
  const auto restart = [direction] {
    Settings().SetScreenDir(direction);
    FrameLoop::Inst().After(&UIManager::Inst(), 0.3, AppRoot::RestartApp);
  };
  // On a no the toggles are set back from the stored direction. That happens silently, so the
  // question isn't asked again.
  AskFirst(UIPCWindowView::QuestionOfLeaving(LanguageManager::Inst().GetText("Setting_ScreenDir_Tip")),
           restart, Guarded(this, [this] { SetTogsStatus(); }));
}

// A choice is a state of the filter, or the grade from which it lets lines through.
void UISettingView::OfferChatFilter() {
  // States and grades share one range of choices, which works because the states end at 2 and the
  // grades lie above. Choosing 21 stores state 2 and grade 21 and announces 2, 21. Choosing to
  // hide all stores state 1, leaves the grade alone and announces 1, -8.
  constexpr int kShowAll = 0, kHideAll = 1, kByGrade = 2, kUngraded = -8, kFourDan = 21, kNineDan = 26;
  OfferChoices(
      {{togWatchShowAllMsg, kShowAll},
       {togWatchHideAllMsg, kHideAll},
       {togWatchShowGrade4Msg, kFourDan},
       {togWatchShowGrade9Msg, kNineDan}},
      [] {
        // The way back: in state 2 the grade picks the toggle, otherwise the state itself does.
        return Settings().m_LiveShieldState == kByGrade ? Settings().m_LiveShieldGrade
                                                        : Settings().m_LiveShieldState;
      },
      [](int choice) {
        const bool isGrade = choice > kByGrade;
        Settings().SetLiveSheildType(isGrade ? kByGrade : choice);
        // The grade is stored before the announcement, so both values are up to date when
        // listeners are called.
        if (isGrade) Settings().SetLiveSheildGrade(choice);
        Announce("SetLiveSheildType",
                 MakeArgs(Settings().m_LiveShieldState, isGrade ? choice : int{kUngraded}));
      });
}

void UISettingView::OfferBackgrounds() {
  const QString folder = u"Texture/GameBackgroundSmall/"_s;
  const QHash<QString, QString> titles = {
      {u"bg_2"_s, u"宣纸"_s}, {u"bg_ertong"_s, u"童趣"_s}, {u"bg_zhengshi"_s, u"深色"_s}};
  // A choice's value is its index in `names`, so both lists must grow together. The setting itself
  // keeps the name, and so doesn't depend on the order of the files.
  QStringList names;
  std::vector<Choice> choices;
  for (const QString& path : Resources::List(folder, ResourceType::Picture)) {
    const QString name = path.section(u'/', -1);
    auto* item = new BackgroundItem;
    // A picture without a title of its own is shown under its file name, so new pictures in the
    // folder appear without a change here.
    item->tog->SetText(titles.value(name, name));
    item->preview->SetSprite(folder + name);
    // A click on the picture only opens the preview; the toggle makes the choice.
    item->preview->OnClick(this, [this, name] { ShowBackground(name); });
    bgItems->Add(item);
    choices.push_back({item->tog, static_cast<int>(names.size())});
    names += name;
  }
  // A stored name that isn't in the folder gives the index -1, which matches no choice, and no
  // background is marked.
  OfferChoices(
      choices, [names] { return static_cast<int>(names.indexOf(Settings().m_CurrentBackground)); },
      [names](int index) { Settings().SetBackground(names[index]); });
}

// The preview is a page, and so lies below every popup: the settings step aside until it is closed, and come
// back over the page that they were opened on.
void UISettingView::ShowBackground(const QString& name) {
  const UIPCWindowManager* window = UIManager::Inst().UiWindowManager();
  // Held weakly, because the page may be closed while the preview is open. Without a window
  // manager it stays empty and no page is brought back.
  const std::weak_ptr<UIPCPage> below = window ? window->CurrentPage() : nullptr;
  UIBase* preview = UIManager::Inst().ShowUI(UIType::UIBackgroundPre, MakeArgs(name));
  // If the preview can't be opened, the settings simply stay where they are.
  if (!preview) return;
  // The settings page is about to close, so this captures no `this`, only the preview and the page
  // below.
  preview->hideAction = [preview, below] {
    const UIPCPagePtr page = below.lock();
    // The old tab is chosen again only when the preview is the running page. If the player has
    // gone to another tab meanwhile, that one stays in front; the settings return in either case.
    const bool isInFront = preview->pcPage && preview->pcPage->Status == PageStatus::Run;
    if (page && page->tabItem && isInFront) page->tabItem->togTab->SetIsOn(true);
    UIManager::Inst().ShowUI(UIType::UISetting);
  };
  // Closed last, once the preview exists and knows how to come back.
  Close();
}

void UISettingView::OfferProblemOptions() {
  const auto problems = []() -> auto& {
    return LadDoOneRandomService::Inst();
  };
  // A request carries both tries and level, so each control sends its new value with the other one
  // as currently known.
  OfferChoices(
      {{togLadOneChance, 1}, {togLadTwoChance, 2}}, [=] { return problems().MaxRetryCount; },
      [=](int tries) { problems().SetLdRandomConfig(tries, problems().LevelHard); });
  OfferList(
      tmpDoOneHard, GameSettingData::LadDoOneHardList(), [=] { return problems().LevelHard; },
      [=](int level) { problems().SetLdRandomConfig(problems().MaxRetryCount, level); });
  // Tries of 0 mean that no configuration has arrived. Until then the three controls are blocked,
  // which keeps a half-known pair from being sent.
  showOptions_.push_back([=, this] {  // one is sent with the other, so both must be known
    for (UIPart* control : std::initializer_list<UIPart*>{togLadOneChance, togLadTwoChance, tmpDoOneHard})
      control->SetInteractable(problems().MaxRetryCount > 0);
  });
  // Runs when a configuration is reported, so the controls get unblocked and show its values while
  // the page is open.
  Msgs::Inst().Reg(LadDoOneRandomService::kConfig, this, [this](const Args&) { SetTogsStatus(); });
}

// --- Privacy ---

void UISettingView::OfferPrivacy() {
  // The stored flag says hidden while the toggle says shown, hence the negation.
  showOptions_.push_back(
      [this] { togShowMyRecord->SetIsOnSilently(!UserInfoData::Inst().Self->hide_game_record); });
  togShowMyRecord->OnChange(this, &UISettingView::OnTogMyRecordChanged);
  // Reads the flag again when this event reports a change, so the toggle agrees with the own
  // account's data.
  Msgs::Inst().Reg(eEventType::SET_ACHIEVE_SHOW, this, [this](const Args&) { SetTogsStatus(); });
  // Both buttons make the same call, whichever permission is meant.
  for (UIButton* permission : {btnLimitCamera, btnLimitStorage})
    permission->OnClick(this, [] { AndroidHelper::Call(AndroidHelper::RecordShowDialogSetting); });
  textCheckCamRule->OnClick(this, [] { PowerRuleClick(2); });
  textCheckStorageRule->OnClick(this, [] { PowerRuleClick(0); });
}

// Showing the records is sent at once. Hiding them is refused to some players and needs a
// confirmation from the others, and until that yes nothing is sent.
void UISettingView::OnTogMyRecordChanged(bool isOn) {
  constexpr int kNineDan = 26;
  const auto hide = [](bool hidden) { UserInfoPanelSvrCommand::Inst().SetPrivacyConfigRequest(hidden); };
  if (isOn) return hide(false);
  // Turning the toggle on again leads to the branch above, which asks nothing, so a refusal can't
  // start a second question. Guarded, as the page may be gone when the tip is answered.
  const auto switchBack = Guarded(this, [this] { togShowMyRecord->SetIsOn(true); });
  const User& self = *UserInfoData::Inst().Self;
  // Grade 26 itself may still hide its records, 27 may not. An occupation or `qu6` above 0 forbids
  // it at any grade.
  if (self.occupation > 0 || self.qu6 > 0 || self.grade_old > kNineDan)
    return UIManager::Inst().ShowCommonTipSmall(
        {.content = u"认证用户不能隐藏战绩信息"_s, .actionCommit = TidyUp{switchBack}});
  AskFirst(
      u"取消展示战绩信息将无法查看他人战绩信息"_s, [hide] { hide(true); }, switchBack);
}

// A check of 0 means that the permission is granted; any other result leaves the button pressable.
void UISettingView::RefreshPermissionState() {
  const auto show = [](UIButton* button, int check) {
    button->SetText(check == 0 ? u"已授权"_s : u"未授权"_s);
    button->SetInteractable(check != 0);  // there is nothing left to ask for
  };
  show(btnLimitCamera, NativeUtilsWrapper::CheckCameraPremission());
  show(btnLimitStorage, NativeUtilsWrapper::CheckExternalStoragePremission());
}

void UISettingView::OnApplicationPause(bool paused) {
  if (paused) RefreshPermissionState();
}

// The type is the place in this list: 0 is storage, 1 voice, 2 video and 3 photos. The camera's
// rule above uses 2. QStringList::value gives an empty string for a place outside the list instead
// of failing.
void UISettingView::PowerRuleClick(int type) {
  const GameUrlConfigManager& urls = GameUrlConfigManager::Inst();
  UIBrowserView::OpenURL(
      QStringList{urls.StorageRuleUrl, urls.VoiceRuleUrl, urls.VideoRuleUrl, urls.PhotoPermissionRuleUrl}
          .value(type));
}

// --- Other pages, and the account ---

void UISettingView::OfferLinks() {
  using Urls = GameUrlConfigManager;
  // Pairs each button with a member of the URL configuration, not with its text: the address is
  // read at the click, so one loaded after this page was built is still used.
  const std::pair<UIButton*, QString Urls::*> pages[] = {{btnUserAgreement, &Urls::AgreementUrl},
                                                         {btnPrivate, &Urls::IntimateZgUrl},
                                                         {btnChildPrivate, &Urls::ChildIntimateUrl},
                                                         {btnBeiAnHao, &Urls::BeiAnHaoUrl},
                                                         {btnThirdPartyShare, &Urls::ShareAboutUrl}};
  for (const auto& page : pages)
    page.first->OnClick(this, [page] { UIBrowserView::OpenURL(Urls::Inst().*page.second); });
  btnAbout->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UIAbout); });
  btnHelp->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UIHelp); });
  btnFeedback->OnClick(this, [] { UIManager::Inst().ShowUI(UIType::UIFeedback); });
  btnChangeAccount->OnClick(this, &UISettingView::OnBtnChangeAccountClick);
  btnCancelAccount->OnClick(this, &UISettingView::OnBtnCancelAccountClick);
  btnConnectAccount->OnClick(this, &UISettingView::OnBtnConnectClick);
}

// A running game has to be left first, and asks its own question.
void UISettingView::OnBtnChangeAccountClick() {
  // Outside a game one confirmation is enough, and the log-out event does the rest.
  if (!RoomManage::Inst().IsPlayerInNormalGame())
    return AskFirst(UIPCWindowView::QuestionOfLeaving(u"确定退出当前账号吗？"_s),
                    [] { Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT); });
  // During a game no log-out is fired here. The settings close, an existing game view is brought
  // up, and hiding it starts the game's own way of leaving.
  Close();
  UIManager& ui = UIManager::Inst();
  if (ui.GetExistUIView(UIType::UIGamingNormal))
    ui.ShowUI(UIType::UIGamingNormal, {}, {}, UIManager::kSubId, true);
  ui.HideUI(UIType::UIGamingNormal);
}

// Only asks; the work is done in OnCancelAccountConfirm after a yes.
void UISettingView::OnBtnCancelAccountClick() {
  AskFirst(UIPCWindowView::QuestionOfLeaving(
               u"游戏账号注销功能需要您退出当前账号，点击确认后将退出游戏并前往注销页面。您确定要退出吗？"_s),
           OnCancelAccountConfirm);
}

// The address needs the session, and the log-out closes every view: so the page opens last.
void UISettingView::OnCancelAccountConfirm() {
  // Fetched before the log-out, as it can't be built afterwards.
  const QString url = AccountLinking::CancellationPage();
  // Only the part before the question mark is logged, which keeps the session's values in the
  // query out of the log.
  Log::Info(MT::Login, u"OnLogoutAccountBtnClick encode jumpUrl: "_s + url.section(u'?', 0, 0));
  AccountLinking::SignOutForGood();
  if (!IsSafeAddress(url)) return UIManager::Inst().ShowCommonTipSmall(u"注销页面的地址没有加密，无法打开"_s);
  // On a mobile platform the page opens in the app's own browser view, elsewhere in the system's
  // browser, which may fail to start and is then reported.
  if (AppRoot::IsMobilePlat()) return UIBrowserView::OpenURL(url);
  if (!Device::OpenInBrowser(url))
    UIManager::Inst().ShowCommonTipSmall(u"网页无法打开，请检查系统的默认浏览器"_s);
}

void UISettingView::OnBtnConnectClick() {
  // Three outcomes: true and false both open the page, which gets the value and picks its half by
  // it, while no value means that the question failed. The cast to void gives both branches of the
  // conditional the same type.
  AccountLinking::FetchInfo(this, [](std::optional<bool> isLinked) {
    isLinked ? void(UIManager::Inst().ShowUI(UIType::UIConnectAccount, MakeArgs(*isLinked))) : TellFailure();
  });
}
