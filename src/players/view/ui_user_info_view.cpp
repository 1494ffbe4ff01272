/*
 * Shows one player's profile and carries out what can be done from it. OnShow takes the record
 * that was fetched beforehand, fills the page through SetPlayerInfo and then asks for the player's
 * state; when he is in a game, OnState asks for the room as well, and OnRoom completes the line.
 * Answers come back over the message bus, so those about state and following are matched by uid
 * with the player shown. The Show methods and the handlers share `curUser_`, and what is needed
 * from it after Close is copied beforehand.
 */
#include "players/view/ui_user_info_view.h"

#include <QClipboard>
#include <QGuiApplication>

#include "chat/private/open_private_chat.h"
#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "foundation/config/common_info_url_manager.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_define.h"
#include "foundation/display/ui_helper.h"
#include "foundation/endpoints.h"
#include "foundation/msgs.h"
#include "foundation/tools/utility_tools.h"
#include "game/invitations/invite_data.h"
#include "live/broadcast/broadcast_command.h"
#include "live/messages/broadcast_svr_mgr.pb.h"
#include "players/avatars/avatar_downloader.h"
#include "players/friends/friend_data_manager.h"
#include "players/friends/friend_svr.h"
#include "players/friends/user_info_svr.h"
#include "players/profile/player_nick_manager.h"
#include "players/profile/profile_service.h"
#include "service_desk/moderator/gm_commands.h"
#include "service_desk/moderator/gm_quick_menu.h"
#include "state/user_info_data.h"
#include "ui/common/ui_browser_view.h"
#include "ui/shell/press_guard.h"
#include "ui/tips/reply_ring.h"
#include "ui/tips/talk.h"
#include "ui/ui_manager.h"

namespace {

constexpr int kInGame = 2;          // a player's state
constexpr int kProfessional = 100;  // the first grade without promotion rules
constexpr int kHiddenMoney = 2;     // of `mark`

// Looks Self up anew at each call and returns a reference, so an assignment through it changes the
// shared record. Self must not be null.
User& Self() {
  return *UserInfoData::Inst().Self;
}

// Shows one of the pictures in a folder, or hides the part when there is no such picture.
void ShowPicture(UIPart* part, const QString& path) {
  // A missing picture also clears the sprite, so the part doesn't keep the picture of a player
  // shown before.
  const bool found = !Resources::Url(path, ResourceType::Picture).isEmpty();
  part->SetSprite(found ? path : QString());
  part->SetVisible(found);
}

// Without a finished game the rate is 50%, which also avoids a division by zero. Otherwise it is
// rounded to whole percents: 2 won and 1 lost give 66.67, shown as 67%.
QString WinRate(int won, int lost) {
  return u"%1%"_s.arg(won + lost < 1 ? 50 : qRound(100.0 * won / (won + lost)));
}

}  // namespace

// Connects the buttons once. The callbacks read `curUser_` when pressed, not when connected, so
// they act on whoever is shown at that moment.
void UIUserInfoView::Create() {
  UIBase::Create();
  ListenToPointer();
  btnConcern->OnClick(this, [this] {
    ShowRingUntilReply();
    FriendReqCommand& friends = FriendReqCommand::Inst();
    // Relations 0 and 100 count as not followed, other values as followed: 1 sends DeleteFollow,
    // 100 sends AddFollow. The label changes later, when OnFollowed gets the answer.
    const bool isFollowed = curUser_->friendtype != 0 && curUser_->friendtype != 100;
    isFollowed ? friends.DeleteFollow(curUser_->uid) : friends.AddFollow(curUser_->uid);
  });
  btnSendMsg->OnClick(this, &UIUserInfoView::OnBtnSendMsg);
  btnInviteGame->OnClick(this, &UIUserInfoView::OnBtnInviteGame);
  btnCheckBook->OnClick(this, &UIUserInfoView::OnBtnCheckBook);
  btnGradeTip->OnClick(this,
                       [this] { UIManager::Inst().ShowUI(UIType::UIUpDownGradeRule, MakeArgs(curUser_)); });
  btnAddGold->OnClick(this, [this] { OpenShop(1); });
  btnAddDiamond->OnClick(this, [this] { OpenShop(0); });
  btnGoldRecord->OnClick(this, &UIUserInfoView::OpenGoldRecord);
  btnCheckInfo->OnClick(this, &UIUserInfoView::OpenInfoQuery);
  btnSignatrue->OnClick(this, &UIUserInfoView::OnSignatureClick);
  // Needs a room. The button is made visible only by OnRoom, for a room with two players, and
  // AskState hides it when it clears `room_`.
  btnWatch->OnClick(this, [this] { BroadcastCommand::Inst().WatchRoom(room_->room_key()); });
}

void UIUserInfoView::ListenToPointer() {
  btnHead->OnClick(this, &UIUserInfoView::OnHeadClick);
  const auto moderate = [this] {
    GMQuickMenu::ShowGMQuickMenu(vipQMenu, {.UID = QString::number(curUser_->uid)}, Pointer());
  };
  btnHead->OnRightClick(this, moderate);
  // IsGM is read here once, while the view is created, so Self has to be filled by then.
  if (Self().IsGM) btnHead->OnLongPress(this, moderate);  // a phone has no right button
  textNick->OnMenu(this, [this] { Toggle(copyNick); });
  textID->OnMenu(this, [this] { Toggle(copyID); });
  copyNick->OnClick(this, [this] { Copy(copyNick, u"Copy_Nick"_s, textNick->Text()); });
  // Copies the bare number rather than the label: for uid 42 the label reads "ID: 42", the
  // clipboard gets "42".
  copyID->OnClick(this, [this] { Copy(copyID, u"Copy_ID"_s, QString::number(curUser_->uid)); });
  textSureName->OnClick(this, [this] {
    // Taken out of the record before the view closes and the other account's profile is requested.
    const QString name = curUser_->surename;
    Close();
    ProfileService::Inst().ShowUserInfoPanel(name, DstEnum::name);
  });
  imgVip->OnMenu(this, &UIUserInfoView::ShowVipMenu);
  imgHonor->OnClick(this, [this] { Toggle(HonorTip); });
  imgGender->OnClick(this, [this] {
    if (isSelf_) UIManager::Inst().ShowUI(UIType::UIModifyGender, MakeArgs(int(curUser_->gender)));
  });
}

void UIUserInfoView::RegEvents() {
  UIBase::RegEvents();
  Msgs& bus = Msgs::Inst();
  bus.Register(WEventType::CHANGE_HEAD_IMAGE, this, &UIUserInfoView::OnChangeHead);
  bus.Register(WEventType::UPDATE_HEAD_IMAGE, this, &UIUserInfoView::OnHeadChanged);
  bus.Reg(eEventType::RM_ENTER_ROOM_NOTIFY, this, [this](const Args&) { Close(); });
  bus.Reg("MTID_SC_ADD_FRIEND", this, [this](const Args& args) { OnFollowed(args, true); });
  bus.Reg("MTID_SC_DELETE_FRIEND", this, [this](const Args& args) { OnFollowed(args, false); });
  bus.Reg("MTID_FETCH_PLAYER_STATUS", this, &UIUserInfoView::OnState);
  bus.Reg("MTID_FETCH_FOLLOW_ROOM", this, &UIUserInfoView::OnRoom);
  bus.Reg("GMALTER_VIEW_REFESH_UERINFO", this, &UIUserInfoView::RefeshRecent);
  bus.Reg(eEventType::LIVE_SVR_GET_SVR_INFO_BY_SHARE_INFO, this, [this](const Args& args) {
    const auto reply =
        Arg<std::shared_ptr<const proto::broadcast_svr_mgr::GetBroadCastSvrInfoByShareResponse>>(args, 0);
    if (reply && reply->has_result() && reply->result() == 0) Close();  // the game opens
  });
  // Self can be updated while the profile is open. Only the nickname follows here, and only on the
  // own profile; another player's name stays as ShowNames set it.
  connect(&UserInfoData::Inst(), &UserInfoData::OnSelfInfoUpdate, this, [this] {
    if (isSelf_) textNick->SetText(Self().userName);
  });
}

void UIUserInfoView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  vipQMenu->HideMenu();
  // Has to come before the calls below: SetPlayerInfo derives `isSelf_` from this record, and the
  // requests use its uid. `Another` must be set when the view opens.
  curUser_ = UserInfoData::Inst().Another;
  SetPlayerInfo();
  AskState();
  if (!isSelf_) PCGMCommand::Inst().GetPermissionRequest(curUser_->uid);  // whether he is a moderator
}

// --- what it shows ---

void UIUserInfoView::SetPlayerInfo() {
  // Decided first, since the methods below read `isSelf_`. For the own uid the record is swapped
  // for Self, so that later changes, such as ShowGender's correction, land in the shared record
  // and not in `Another`.
  isSelf_ = curUser_->uid == Self().uid;
  if (isSelf_) curUser_ = UserInfoData::Inst().Self;
  ShowNames();
  ShowMarks();
  ShowMoney();
  // Another player's record is hidden when either side hides his own, so who hides his sees dashes
  // for other players too, even those who hide nothing. Moderators and the own profile are exempt.
  ShowRecords(!isSelf_ && !Self().IsGM && (Self().hide_game_record || curUser_->hide_game_record));
  ShowSignature();
  OfferActions();
}

void UIUserInfoView::ShowNames() {
  const User& user = *curUser_;
  textNick->SetText(user.userName);
  // The stored name shows at once and the looked-up one replaces it when the callback runs. By
  // then somebody else may be shown, so the uid captured with the request is compared with the
  // current one.
  PlayerNickManager::Inst().GetPlayerNick(
      user.uid, this,
      [this, uid = user.uid](const QString& name) {
        if (uid == curUser_->uid) textNick->SetText(name);
      },
      user.userName);
  textSureName->SetText(u"(%1)"_s.arg(user.surename));
  textSureName->SetVisible(!user.surename.isEmpty());
  textID->SetText(u"ID: %1"_s.arg(user.uid));
  ShowFans();
  // A copy button opened for the player before must not stay open for this one.
  copyNick->Hide();
  copyID->Hide();
}

void UIUserInfoView::ShowFans() {
  textFans->SetText(GameText(u"UserInfo_Fans"_s, MakeArgs(curUser_->fansnum)));
}

void UIUserInfoView::ShowMarks() {
  const User& user = *curUser_;
  head_->Init(user);
  const QString badge = user.AuthenticationSpriteName();
  ShowPicture(imgHonor, u"Badges/"_s + badge);
  // The picture path keeps the badge's spelling while the text key takes it in lower case. The tip
  // starts hidden; pressing the badge toggles it.
  HonorTip->SetText(GameText(u"RenZheng_"_s + badge.toLower()));
  HonorTip->Hide();
  const int member = user.Viptype();
  imgVip->SetVisible(member != 0);
  // Types 1 and 2 have badges of their own, and other types get the crown. For type 0 the crown is
  // set too, but the line above has hidden the part.
  imgVip->SetSprite(member == 1 ? u"Badges/vip_jin"_s : member == 2 ? u"Badges/vip_baijin"_s : u"crown"_s);
  ShowGender();
  textGrade->SetText(UIHelper::GetGradeString(user.grade_old));
  ShowPicture(imgFlag, "Flags/" + GlobalResManager::UICSM_GetCountryIconID(user.country));
  textNationRegion->SetText(UIHelper::GetCountryName(user.country));
  textNationRegion->SetVisible(!textNationRegion->Text().isEmpty());
  // Must stay after the lines that show flag and region, because it hides them again when the
  // configuration closes them. Whatever is added below the return runs only with that setting on.
  if (!GameConfigMgr::Inst().CloseCountryAndShare()) return;
  imgFlag->Hide();
  textNationRegion->Hide();
}

void UIUserInfoView::ShowGender() {
  // The correction is written into the record, so the gender dialog opened from imgGender receives
  // it as well. The champion list changes only the text: a listed uid with gender 0 shows 女 while
  // the record keeps 0.
  if (curUser_->gender > 1) curUser_->gender = 0;
  const bool female = curUser_->gender == 1 || GameConfigMgr::Inst().IsFemaleChampion(curUser_->uid);
  imgGender->SetText(female ? u"女"_s : u"男"_s);
}

void UIUserInfoView::ShowMoney() {
  // Hidden money gives an empty text, and an empty text hides the part. This looks at `mark`
  // alone, so it holds on the own profile as well.
  textGold->SetText(curUser_->mark == kHiddenMoney
                        ? QString()
                        : UIHelper::FormatMoneyWithComma(curUser_->vespMoney, false));
  textGold->SetVisible(!textGold->Text().isEmpty());
  textDiamond->SetText(QString::number(curUser_->diamond));
  // The diamond number is filled in for whoever is shown, but its group appears only on the own
  // profile.
  goDiamond->SetVisible(isSelf_);
}

void UIUserInfoView::ShowRecords(bool hidden) {
  const User& user = *curUser_;
  // Hiding replaces the number and keeps the unit: 12 wins read 12胜 or, hidden, --胜.
  const auto count = [hidden](UIText* text, int number, const char16_t* unit) {
    text->SetText((hidden ? u"--"_s : QString::number(number)) + QString::fromUtf16(unit));
  };
  count(textTotalWin, user.totalwin, u"胜");
  count(textTotalLose, user.totallost, u"负");
  count(textRecentWin, user.recentwin, u"胜");
  count(textRecentLose, user.recentlose, u"负");
  // The order in nCondition differs from what the part names suggest: the wins run from 2 to 1,
  // the losses from 1 to 2.
  count(textWin2, user.nCondition[0], u"胜");
  count(textWin1, user.nCondition[1], u"胜");
  count(textLose1, user.nCondition[2], u"负");
  count(textLose2, user.nCondition[3], u"负");
  textTotalWinRate->SetText(hidden ? u"--"_s : WinRate(user.totalwin, user.totallost));
  // `recent` holds one character a game, and '+' is a win: "+-+" gives 近3场 and the rows won, not
  // won, won.
  textRecent->SetText(u"近%1场（升降级）"_s.arg(hidden ? u"--"_s : QString::number(user.recent.size())));
  std::vector<QVariantMap> results;
  if (!hidden)
    for (const QChar result : user.recent) results.push_back({{"won", result == '+'}});
  // Called with hidden records too, then with an empty list, so that no results of an earlier
  // player are left to read.
  poolRecent->Fill(results);
}

// Who doesn't write one of their own is asked to; the full text of another's shows on demand.
void UIUserInfoView::ShowSignature() {
  // A moderator gets the invitation to write for another player's empty signature as well, since
  // OnSignatureClick lets him edit it. For other visitors an empty signature hides the button.
  const bool placeholder = curUser_->signature.isEmpty() && (isSelf_ || Self().IsGM);
  textShowSignatrue->Hide();
  btnSignatrue->SetText(placeholder ? u"编辑个性签名"_s : curUser_->signature);
  // The invitation is drawn at about 74% opacity to set it apart from a signature somebody wrote.
  btnSignatrue->SetOpacity(placeholder ? 188 / 255.0 : 1);
  btnSignatrue->SetVisible(!curUser_->signature.isEmpty() || placeholder);
}

void UIUserInfoView::OfferActions() {
  btnConcern->SetVisible(!isSelf_);
  btnSendMsg->SetVisible(!isSelf_);
  btnInviteGame->SetVisible(!isSelf_ && !GameConfigMgr::Inst().CloseFriendInvitation());
  btnAddGold->SetVisible(isSelf_);
  btnGoldRecord->SetVisible(isSelf_);
  btnCheckInfo->SetVisible(isSelf_);
  // Grades from 100 on have no promotion rules to explain.
  btnGradeTip->SetVisible(curUser_->grade_old < kProfessional);
  const int relation = curUser_->friendtype;
  if (relation == 0 || relation == 1 || relation == 100) ShowFollowed(relation == 1);
}

void UIUserInfoView::ShowFollowed(bool followed) {
  btnConcern->SetText(followed ? u"取消关注"_s : u"关注"_s);
  btnConcern->SetSprite(followed ? u"check"_s : u"add_user"_s);
}

// --- the player's state ---

void UIUserInfoView::AskState() {
  // Everything known about the state is cleared before asking. With -1 here, a late answer about a
  // room is ignored, because OnRoom requires the in-game state.
  playerState_ = -1;
  room_ = nullptr;
  textState->SetText({});
  btnWatch->Hide();
  FriendReqCommand::Inst().FetchSinglePlayerState(curUser_->uid);
}

void UIUserInfoView::OnState(const Args& args) {
  // The state is argument 0 and the uid argument 1; answers about other players are dropped.
  if (Arg<qint64>(args, 1) != curUser_->uid) return;
  playerState_ = Arg<int>(args, 0);
  const bool online = playerState_ == 1;
  btnWatch->Hide();
  if (playerState_ == kInGame) {
    // No text is set yet: OnRoom chooses it once the room is known. States other than 1 and 2 take
    // the text of state 0.
    FriendReqCommand::Inst().FetchFollowRoom(curUser_->uid);
  } else {
    textState->SetText(GameText(online ? u"User_State_1"_s : u"User_State_0"_s));
    textState->SetColor(online ? u"good"_s : u"softInk"_s);
  }
  Msgs::Inst().Fire("UserStateChange", MakeArgs(qint64(curUser_->uid), playerState_));
}

// The answer names no player: it is about the one shown when he is in the room, or when there is no room.
void UIUserInfoView::OnRoom(const Args& args) {
  if (playerState_ != kInGame) return;
  room_ = Arg<std::shared_ptr<const proto::broadcast::RoomBriefInfo>>(args, 0);
  // Entries 0 and 1 are read below as black and white, so a room with fewer than two players
  // doesn't count. The player then shows as online, and the watch button stays hidden.
  const bool inRoom = room_ && room_->game_users_size() >= 2;
  textState->SetText(GameText(inRoom ? u"User_State_2"_s : u"User_State_1"_s));
  textState->SetColor(inRoom ? u"accent"_s : u"good"_s);
  btnWatch->SetVisible(inRoom);
  if (!inRoom) return;
  const auto& black = room_->game_users(0);
  const auto& white = room_->game_users(1);
  const auto name = [](const auto& player) {
    return QString::fromStdString(player.nick()) + ' ' + UIHelper::GetGradeString(player.grade());
  };
  const qint64 self = Self().uid;
  btnWatch->SetText(name(black) + u" VS "_s + name(white));
  // Who plays in this game himself sees the two names but can't press the button to watch.
  btnWatch->SetInteractable(black.uid() != self && white.uid() != self);
}

void UIUserInfoView::OnFollowed(const Args& args, bool followed) {
  if (Arg<qint64>(args, 0) != curUser_->uid) return;
  // exchange returns the former relation, so the fans move only on a change: from 0 to followed
  // adds one, while a repeated answer finds 1 already there and adds nothing.
  if (std::exchange(curUser_->friendtype, followed) != followed) curUser_->fansnum += followed ? 1 : -1;
  ShowFollowed(followed);
  ShowFans();
  // The state passed on is the last one heard, -1 when no answer has come yet.
  if (followed) FriendDataManager::Inst().AddFriend(curUser_->uid, playerState_);
}

void UIUserInfoView::RefeshRecent(const Args& args) {
  curUser_->recent = Arg<QString>(args, 0);
  // Redraws the whole page, which also decides anew whether the records may be seen.
  SetPlayerInfo();
}

// --- what can be done ---

QPointF UIUserInfoView::Pointer() const {
  // PressGuard keeps the last press in scene coordinates, while the menus are placed in those of
  // this view.
  return mapFromScene(PressGuard::LastPlace());
}

void UIUserInfoView::Copy(UIButton* button, const QString& key, const QString& text) {
  QGuiApplication::clipboard()->setText(text);
  UIManager::Inst().ShowFloatOnTip(GameText(key, MakeArgs(text)));
  button->Hide();
}

void UIUserInfoView::OnHeadClick() {
  UIManager::Inst().ShowLoadRing(5);
  AvatarDownloader::Inst().OnAvatarClick(
      {isSelf_, Self().IsGM, curUser_->avatarid, static_cast<qint64>(curUser_->uid), curUser_->avatar_md5});
}

void UIUserInfoView::OnSignatureClick() {
  if (isSelf_ || Self().IsGM) {
    UIManager::Inst().ShowUI(UIType::UISignatrue, MakeArgs(curUser_->signature, qint64(curUser_->uid)));
    return;
  }
  constexpr int kOneLine = 20;
  QString text = curUser_->signature;
  // A text over 20 characters is broken in the middle, not after the 20th: 30 characters become
  // two lines of 15.
  if (text.size() > kOneLine) text.insert(text.size() / 2, '\n');
  textShowSignatrue->SetText(text);
  Toggle(textShowSignatrue);
}

void UIUserInfoView::OnBtnSendMsg() {
  if (isSelf_) return;
  // Holding the pointer keeps the record alive after Close, whatever `curUser_` refers to by then.
  const UserPtr player = curUser_;
  Close();
  OpenPrivateChat(*player);
}

void UIUserInfoView::OnBtnInviteGame() {
  if (curUser_->IsGM) return InfoTip(u"不能主动邀请网管帐号对弈"_s);
  UIManager::Inst().ShowUI(UIType::UIInviteGame, MakeArgs(InviteData::FriendInvitType::InnerGame, curUser_));
}

void UIUserInfoView::OnBtnCheckBook() {
  constexpr int kPlayedHere = 1;  // the page of the own records
  const UserPtr player = curUser_;
  const bool own = isSelf_;
  Close();
  if (own)
    UIManager::Inst().ShowUI(UIType::UIChessBook, MakeArgs(kPlayedHere));
  else
    UIManager::Inst().ShowUI(UIType::UIChessBookOther, MakeArgs(player), {}, QString::number(player->uid));
}

// Create passes 1 from the gold button and 0 from the diamond button.
void UIUserInfoView::OpenShop(int page) {
  Close();
  UIManager::Inst().ShowUI(UIType::UIShop, MakeArgs(page));
}

void UIUserInfoView::OpenGoldRecord() {
  const QString host = CommonInfoUrlManager::Instance().GetCommonInfoXmlUrl(
      "//Root/GameUrl/NewGoldRecordUrl", Endpoints::Text(Endpoint::HallHost));
  const QString uid = QString::number(Self().uid), now = UtilityTools::GetTimeStampString();
  // The time is taken once, because it goes both into the hash and into the address, and the two
  // must agree. With uid 42 and time text 1000 the hash covers "421000" followed by the key, and
  // the address ends in 42,1000 and the hash.
  const QString signature = UtilityTools::MD5_32(uid + now + Endpoints::Text(Endpoint::GoldRecordKey));
  UIBrowserView::OpenURL(host + u"/mobile/moneybook/uid/%1,%2,%3"_s.arg(uid, now, signature));
}

void UIUserInfoView::OpenInfoQuery() {
  UIManager::Inst().ShowCommonTipSmall(
      {.title = u"个人信息查询"_s,
       .content = u"若您需要查询个人资料内未展示的应用信息，请使用手机Parlo或讯札搜索【科翎客服"
                  "】小程序，如需了解科翎围棋采集个人信息情况，请点击按钮查看"_s,
       .contentCommit = u"查看"_s,
       .showBtnClose = true,
       .commitStyle = TipData::ButtonStyle::SuperHighlight,
       .actionCommit = [] {
         UIBrowserView::OpenURL(Endpoints::Text(Endpoint::NewsHost) + "/soft/readme.html");
       }});
}

void UIUserInfoView::ShowVipMenu() {
  // A second press closes the open menu instead of building it again.
  if (vipQMenu->Visible()) return vipQMenu->HideMenu();
  std::vector<QuickMenu::QuickMenuItem> items;
  // Only the own profile offers the end date. It is captured while the menu is built, so the item
  // doesn't depend on `curUser_` later.
  if (isSelf_)
    items.push_back({GameText(u"VIP_Date"_s),
                     [end = curUser_->VipEndTime()] { InfoTip(GameText(u"VIP_Date_To"_s, MakeArgs(end))); }});
  items.push_back({GameText(u"VIP_Intro"_s), [] { UIManager::Inst().ShowUI(UIType::UIVIPDescribeView); }});
  vipQMenu->InitMenuItem(items, Pointer());
}

// --- heads ---

void UIUserInfoView::OnChangeHead(int index) {
  const qint64 uid = curUser_->uid;
  // The index counts from 0 and avatar ids from 1: index 0 becomes avatar 1.
  const int avatar = index + 1;
  if (isSelf_) {
    Self().avatarid = avatar;
    return UserInfoSvrCommand::Inst().UpdateAvatarRequest(uid, avatar);
  }
  // Another player's head changes only after the question is confirmed. The uid and the avatar are
  // captured by value, since the view may show somebody else by then.
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel,
       .content = u"是否要修改该用户的头像"_s,
       .actionCommit = [uid, avatar] { PCGMCommand::Inst().GMModifyAvatar(uid, avatar); }});
}

void UIUserInfoView::OnHeadChanged() {
  const QString uid = QString::number(curUser_->uid);
  ProfileService::Inst().GetUserInfo(uid, DstEnum::uid, this, [this](const UserPtr& player) {
    // The profile arrives later; it is dropped when another player is shown meanwhile.
    if (player->uid != curUser_->uid) return;
    // The fetched record replaces the old one below, so what it doesn't bring has to be carried
    // over first. A new field of this kind needs a line here too.
    player->IsGM = curUser_->IsGM;  // no part of a profile
    player->diamond = curUser_->diamond;
    curUser_ = player;
    head_->Init(*player);
    ShowGender();
    ShowSignature();
  });
}
