/*
 * Shows the players that the user follows, with their state. UIConcernView asks for the list when
 * it is shown, every minute while it is open, on a new connection and on return to the page. The
 * answer doesn't come back to the call but as the ShowFriendList message, upon which
 * ShowFirendList replaces all rows. Each row is a ConcernItem, built when the list view asks for
 * it, and it follows later state changes by itself.
 */
#include "players/view/friends/ui_concern_view.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
#include "http/pictures/image_loader.h"
#include "net/gateway/channel_mgr.h"
#include "players/friends/friend_data_manager.h"
#include "players/friends/friend_svr.h"
#include "players/profile/player_nick_manager.h"
#include "players/profile/profile_service.h"
#include "ui/shell/pc_screen_manager.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_type.h"

void ConcernItem::SetFriendItem(const proto::userinfo::UserSimpleInfo& player) {
  const auto& info = player.base_info();
  uid_ = info.uid();
  Msgs::Inst().Reg(u"UserStateChange"_s, this, &ConcernItem::OnUserStateChanged);
  // Without this, filling the same item again would add a second listener, and one click would ask
  // for the panel twice.
  btn->RemoveAllListeners();
  btn->OnClick(this,
               [this] { ProfileService::Inst().ShowUserInfoPanel(QString::number(uid_), DstEnum::uid); });

  const QString badge =
      u"Badges/"_s + UIHelper::OrderedAuthenticationSpriteName(info.occupation(), info.gender(),
                                                               player.grade(), info.qu6(), info.ai() == 1);
  // Shown only if there is a picture for this player's badge; otherwise the sprite is emptied as
  // well.
  imgHonor->SetVisible(!Resources::Url(badge, ResourceType::Picture).isEmpty());
  imgHonor->SetSprite(imgHonor->Visible() ? badge : QString());
  ImageLoader::GetSingleton().SetPlayerHead(info.avatar(), QString::fromStdString(info.avatar_url()),
                                            imgHead);
  // The name from the list stands there at once. It is also the fallback for the lookup that
  // follows, so the row is never left blank by a player without a display name.
  textName->SetText(QString::fromStdString(info.nickname()));
  PlayerNickManager::Inst().GetPlayerNick(
      uid_, this, [this](const QString& name) { textName->SetText(name); }, textName->Text());
  textGrade->SetText(UIHelper::GetGradeString(player.grade()));
  SetState(FriendDataManager::Inst().StateOf(uid_).value_or(proto::friends::UNKNOWN));
}

void ConcernItem::SetState(int state) {
  static const QString colors[] = {u"softInk"_s, u"good"_s, u"accent"_s};
  if (state < 0) return textState->SetText({});
  // A negative state shows nothing, and one above INGAME is treated as 0. The index also picks the
  // colour, so INGAME must not exceed 2 unless `colors` grows with it.
  const int index = state <= proto::friends::INGAME ? state : 0;
  textState->SetText(LanguageManager::Inst().GetText(u"User_State_%1"_s.arg(index)));
  textState->SetColor(colors[index]);
}

void ConcernItem::OnUserStateChanged(const Args& args) {
  // Every item hears of every player's change and has to pick out its own.
  if (Arg<qint64>(args, 0) == uid_) SetState(Arg<int>(args, 1));
}

void UIConcernView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageConcern);
}

void UIConcernView::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(EventName(WEventType::ShowFriendList), this, &UIConcernView::ShowFirendList);
  Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, this, [this](const Args&) { GetFriendsList(); });
}

void UIConcernView::OnShow(const Args& args, bool isResume) {
  constexpr double kRefreshSeconds = 60;
  UIBase::OnShow(args, isResume);
  FriendDataManager::Inst().IsForceReq = true;
  GetFriendsList();
  // Repeats under a name so that OnHide can cancel just this timer; a hidden list asks for nothing
  // by the clock.
  FrameLoop::Inst().Every(
      this, kRefreshSeconds, [this] { GetFriendsList(); }, u"refresh"_s);
  // The loading sign appears only if no rows are left from before. Until a list arrives the empty
  // text speaks of a failure; it becomes visible when the time-out below ends the loading, and
  // ShowFirendList replaces it with the one for a player who follows nobody.
  loopView->SetLoading(loopView->Empty());
  loopView->SetEmptyText(u"关注列表没有加载出来，请稍后再试"_s);
  FrameLoop::Inst().After(this, ChannelMgr::kTimeOut, [this] { loopView->SetLoading(false); });
}

void UIConcernView::OnHide() {
  UIBase::OnHide();
  FrameLoop::Inst().Cancel(this, u"refresh"_s);
}

void UIConcernView::RefreshPanel(const Args& args) {
  UIBase::RefreshPanel(args);
  FriendDataManager::Inst().IsForceReq = true;  // who comes back to the list wants to know who is there now
  GetFriendsList();
}

void UIConcernView::OnScreenSizeChanged(bool isInitShow) {
  UIBase::OnScreenSizeChanged(isInitShow);
  const PCScreenType type = PCScreenManager::Inst().ScreenType();
  const bool isWide = !IsPhone() && (type == PCScreenType::NORMAL || type == PCScreenType::SPECIAL);
  // Set only when the number really changes, as a resize can come many times with the same layout.
  if (const int columns = isWide ? 2 : 1; columns != loopView->NumPerColOrRow())
    loopView->ResetArrCount(columns);
}

void UIConcernView::GetFriendsList() {
  // Some of an earlier answer may have got lost, and an unchanged list would not be fetched to its end.
  if (loopView->Empty()) FriendDataManager::Inst().IsForceReq = true;
  FriendReqCommand::Inst().FetchFollowStateList(FollowStateReqType::ConcernList);
}

void UIConcernView::ShowFirendList(const Args& args) {
  // items_ is emptied first and fills up again as rows are asked for. deleteLater keeps the old
  // objects alive until control is back in the event loop, since rows on screen may still point to
  // them.
  for (ConcernItem* item : std::exchange(items_, {})) item->deleteLater();
  shown_ = FriendDataManager::Inst().FriendInfoList();
  loopView->SetLoading(false);
  loopView->SetEmptyText(u"还没有关注任何棋手\n在棋手资料里点“关注”，就能在这里找到他"_s);
  // Rows are made later, by their index in shown_, so shown_ has to hold the new list before this
  // call.
  loopView->FillOnDemand(static_cast<int>(shown_.size()),
                         [this](int index, QVariantMap& row) { SetFriendItem(index, row); });
  if (!Arg<bool>(args, 0) && !loopView->Empty()) loopView->MoveContentTo(0);
}

void UIConcernView::SetFriendItem(int index, QVariantMap& row) {
  // An index past the end of the present list leaves the row without an item.
  if (index >= std::ssize(shown_)) return;
  // The view is the parent and items_ keeps the pointer, so the item goes with the next list or,
  // at the latest, with the view.
  ConcernItem* item = items_.emplace_back(new ConcernItem(this));
  item->SetFriendItem(shown_[index]);
  row[u"item"_s] = QVariant::fromValue<QObject*>(item);
}
