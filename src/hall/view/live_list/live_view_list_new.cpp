/*
 * Shows the rooms that can be watched, one tab at a time. A tab switch, a regular refresh, a
 * return to the foreground and a new gateway connection all lead to ReqListByIndex; the
 * controller's listArrived then leads to LiveListShow, which has the rows built on demand by
 * SetLiveItem. shownTab_ ties the two halves together: it names the tab whose rows are on screen,
 * and is -1 from a switch until that tab's list arrives.
 */
#include "hall/view/live_list/live_view_list_new.h"

#include <QGuiApplication>

#include <cmath>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/display/ui_helper.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"
#include "game/game_end_dto.h"
#include "http/pictures/image_loader.h"
#include "live/broadcast/live_list_controller.h"
#include "net/gateway/channel_mgr.h"
#include "ui/ui_manager.h"

LiveViewListNew::LiveViewListNew(QObject* parent)
    : UIControllerBase(parent), controller_(new LiveListController(this)) {
  // A tab's index doubles as the room type asked of the controller, so this order must agree with
  // kHome and kFollowed.
  for (const QString& tab : {u"推荐"_s, u"大赛"_s, u"对局"_s, u"关注"_s}) switcher->AddTab(tab);
  textWatchCount->Hide();
  loopView->SetLoading(true);
}

void LiveViewListNew::Start() {
  switcher->InitActions([this](int index) { SwitchLiveList(index); });
  switcher->ToToggle(LiveListController::kHome);
  btnSearch->OnClick(this, &LiveViewListNew::OnSearch);
  inputSearch->OnSubmit(this, [this](const QString&) { OnSearch(); });
  loopView->OnPress(this, [this](int index, const QString&) { controller_->OnItemClick(shownTab_, index); });
  connect(controller_, &LiveListController::listArrived, this, [this](int roomType) {
    // A list for a tab the player has since left is not shown.
    if (roomType == switcher->CurIndex()) LiveListShow();
  });
  connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
    if (state == Qt::ApplicationActive) ReqLiveList();
  });
  Msgs::Inst().Reg(eEventType::OnFGWChannelConnected, this, [this](const Args&) { ReqLiveList(); });
}

void LiveViewListNew::Update() {
  constexpr int kFramesPerRefresh = 1800;
  // 1800 frames are half a minute at 60 a second; ReqLiveList may still decline.
  if (FrameLoop::Inst().FrameCount() % kFramesPerRefresh == 0) ReqLiveList();
}

// --- Asking ---

// The rows of another tab must go at once: a press on one would enter this tab's room of that number.
void LiveViewListNew::SwitchLiveList(int index) {
  if (index != shownTab_) {
    loopView->Clear();
    loopView->SetLoading(true);
    loopView->SetEmptyText(u"列表没有加载出来，稍后会再试"_s);
    // No tab equals -1, so LiveListShow will scroll the new list to its top.
    shownTab_ = -1;
    // If no list comes in this time, the loading sign goes and the text set above remains.
    FrameLoop::Inst().After(
        this, ChannelMgr::kTimeOut, [this] { loopView->SetLoading(false); }, u"loading"_s);
  }
  // A switch asks at once, without the minimum time that ReqLiveList keeps between requests.
  ReqListByIndex(index);
}

void LiveViewListNew::ReqLiveList() {
  if (!IsActiveNow() || switcher->CurIndex() < 0 || !timer_.IsReachMinTime()) return;
  // Recorded only for a request that passes the checks, so a refused one doesn't put off the next.
  timer_.RecordTime();
  ReqListByIndex(switcher->CurIndex());
}

void LiveViewListNew::ReqListByIndex(int index) {
  controller_->RequestRoomList(index, 0, LiveListController::kRooms, index == LiveListController::kFollowed);
}

void LiveViewListNew::OnSearch() {
  const QString text = inputSearch->Text();
  UIManager::Inst().ShowUI(UIType::UISearchPage, MakeArgs(text),
                           text.isEmpty() ? u"搜索"_s : u"搜索-"_s + text);
}

void LiveViewListNew::SetWatchPeople() {
  const int people = AppData::Inst().totalOnlineNumber;
  textWatchCount->SetText(QString::number(people));
  textWatchCount->SetVisible(people > 0);
}

// --- Showing ---

void LiveViewListNew::LiveListShow() {
  const int tab = switcher->CurIndex();
  // shownTab_ must be set before FillOnDemand, as SetLiveItem finds its rooms by it. A refresh of
  // the same tab, 2 after 2, keeps the scroll position; 2 after -1 moves to the top.
  const bool stayPos = std::exchange(shownTab_, tab) == tab;
  // The old rows hold pointers to these heads. deleteLater keeps them alive until the event loop
  // runs again, after FillOnDemand has been given the new list, and emptying heads_ keeps any from
  // being deleted twice.
  for (UIImage* head : std::exchange(heads_, {})) head->deleteLater();
  loopView->SetLoading(false);
  loopView->SetEmptyText(tab == LiveListController::kFollowed ? u"你关注的棋手现在都没有在对局"_s
                                                              : u"现在没有可以观看的对局"_s);
  loopView->FillOnDemand(static_cast<int>(controller_->GetRoomlistByType(tab).size()),
                         [this](int index, QVariantMap& row) { SetLiveItem(index, row); });
  if (!stayPos && !loopView->Empty()) loopView->MoveContentTo(0);
}

QString LiveViewListNew::GetItemTitle(const proto::broadcast::RoomBriefInfo& room) {
  constexpr int kWidest = 30;
  if (!room.has_room_show_config()) return {};
  const auto& show = room.room_show_config();
  const QString name = show.title().empty()
                           ? UIHelper::GetGameType(show.game_type())
                           : UIHelper::GetNickName(QString::fromStdString(show.title()), kWidest);
  return u"%1【%2】"_s.arg(name, UIHelper::GetRoomStatus(room.state()));
}

void LiveViewListNew::SetLiveItem(int index, QVariantMap& row) {
  const BroadcastRoomList& rooms = controller_->GetRoomlistByType(shownTab_);
  // A row is built when it is asked for, by when the list may be shorter than the count given to
  // FillOnDemand.
  if (index >= std::ssize(rooms)) return;
  const proto::broadcast::RoomBriefInfo& room = rooms[index].room_info();
  const int winner = room.result().has_winner() ? room.result().winner() : -1;
  // The void test comes first, because a missing winner is -1 and would otherwise fall through to
  // WhiteWon.
  const LiveState end = IsVoidGame(winner, room.result().reason()) ? Void
                        : winner == 0                              ? Drawn
                        : winner == 1                              ? BlackWon
                                                                   : WhiteWon;
  // The rate comes in hundredths of a percent: 5650 gives 56.5 and so 56. The left side gets the
  // remaining 44, not a rounding of its own, so both add up to 100.
  const int blackRate = static_cast<int>(std::nearbyint(room.black_winrate() / 100.0));  // halves to the even
  row = {{u"title"_s, GetItemTitle(room)},
         {u"count"_s, room.ob_count()},
         {u"state"_s, static_cast<int>(room.state() == proto::broadcast::STATE_OVER ? end
                                       : room.has_black_winrate()                   ? WithWinRate
                                                                                    : Running)},
         {u"leftRate"_s, 100 - blackRate},
         {u"rightRate"_s, blackRate}};
  // This has to follow the assignment above, which replaces the whole row.
  for (const proto::broadcast::UserInfo& player : room.game_users())
    row[player.stone_color() == 2 ? u"left"_s : u"right"_s] = PlayerValues(player);
}

QVariantMap LiveViewListNew::PlayerValues(const proto::broadcast::UserInfo& player) {
  constexpr int kWidestName = 10;
  // A path without a resource becomes empty, so the row names no picture that can't be loaded.
  const auto picture = [](const QString& path) {
    return Resources::Url(path, ResourceType::Picture).isEmpty() ? QString() : path;
  };
  // The row gets only a pointer; heads_ remembers the image so that the next LiveListShow can
  // delete it.
  UIImage* head = heads_.emplace_back(new UIImage(this));
  ImageLoader::GetSingleton().SetPlayerHead(player.has_avatar() ? player.avatar() : -1,
                                            QString::fromStdString(player.head_url()), head);
  const QString name = UIHelper::GetNickOrUserName(
      player.country(), QString::fromStdString(player.global_nick()), QString::fromStdString(player.nick()));
  const QString sign = UIHelper::GetAttestationSprite(player.attestation(), player.grade(), player.ai(),
                                                      player.gender(), player.za6());
  return {{u"name"_s, UIHelper::GetNickName(name, kWidestName)},
          {u"grade"_s, UIHelper::GetGradeString(player.grade()).remove(u"--"_s)},  // dashes: he has none
          {u"head"_s, QVariant::fromValue<QObject*>(head)},
          {u"flag"_s, GameConfigMgr::Inst().CloseCountryAndShare()
                          ? QString()
                          : picture(u"Flags/national_flag_%1"_s.arg(player.country()))},
          {u"sign"_s, picture(u"Badges/"_s + sign)}};
}
