/*
 * Keeps the list of people in a room in step with the server and draws it. Init registers for the
 * room's messages and subscribes a frame later; the answer to that fetches page 1, and dragging
 * fetches more. Notifications change only memberList_ and set refreshOnTime_, which Update turns
 * into a redraw at intervals, while an accepted page is drawn at once. ShowList sorts memberList_
 * and copies it to drawn_, the list that rows and presses index. Head pictures are kept by uid
 * and, once outdated, wait in oldHeads_ until the rows have been rebuilt.
 */
#include "game_view/panels/gaming_member_list.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
#include "foundation/tools/common_tool.h"
#include "game/room/member_list_req_command.h"
#include "game/room/member_list_rsp_service.h"
#include "players/avatars/player_head.h"
#include "players/profile/profile_service.h"
#include "state/user_info_data.h"

using namespace proto::user_list_room;

namespace {

constexpr int kUncrowded = 1000;  // people; beyond, the list is redrawn less often
// RegisterEvents(false) goes through this array. A message registered there but not listed here
// would keep its handler after the room is left.
constexpr MessageID kMessages[] = {SUBSCRIBE_ROOM,         FETCH_ROOM_LIST,       ROOM_USER_COUNT_NOTIFY,
                                   USER_ENTER_ROOM_NOTIFY, USER_EXIT_ROOM_NOTIFY, USER_INFO_CHANGE_NOTIFY,
                                   USER_INFO_MULT_NOTIFY};
// Names for delayed calls; by the first one Unsubscribe can cancel a subscription still waiting.
const QString kSubscribe = u"subscribe"_s, kFetch = u"fetch"_s;

// What counts after players, user and moderators, first things first; negative: the larger first.
enum SortKey { kWeight = 1, kGrade, kWon, kLost, kName };
// Row n + 4 is row n with its leading key reversed; row 5 reverses the grade as well. The rows
// belong to sort types 1 to 8.
constexpr int kOrders[8][5] = {
    {-kWeight, -kGrade, -kWon, kLost, -kName},  {-kWon, -kWeight, -kGrade, kLost, -kName},
    {kLost, -kWeight, -kGrade, -kWon, -kName},  {kName, -kWeight, -kGrade, -kWon, kLost},
    {kWeight, kGrade, -kWon, kLost, -kName},    {kWon, -kWeight, -kGrade, kLost, -kName},
    {-kLost, -kWeight, -kGrade, -kWon, -kName}, {-kName, -kWeight, -kGrade, -kWon, kLost},
};

// Gives the ascending order as negative, zero or positive; the caller applies the direction.
// Comparing rather than subtracting avoids overflow.
int Compare(const GamingMemberList::Entry& a, const GamingMemberList::Entry& b, int key) {
  const auto order = [](int x, int y) { return x < y ? -1 : x > y; };
  switch (key) {
    case kWeight:
      return order(a.occupation(), b.occupation());
    case kGrade:
      return order(a.grade(), b.grade());
    case kWon:
      return order(a.total_won(), b.total_won());
    case kLost:
      return order(a.total_lost(), b.total_lost());
    default:
      return QString::localeAwareCompare(QString::fromStdString(a.username()),
                                         QString::fromStdString(b.username()));
  }
}

QString PictureOr(const QString& name) {
  return Resources::File(name, ResourceType::Picture).isEmpty() ? QString() : name;
}

QString BadgeOf(const GamingMemberList::Entry& entry) {
  const int weight = entry.occupation();
  // Only weights 0 and 1000 fall through to the membership badge. An entry with another weight but
  // no picture for it gets no badge at all.
  if (weight != 0 && weight != 1000) {
    const QString name = UIHelper::OrderedAuthenticationSpriteName(weight, entry.gender(), entry.grade(),
                                                                   entry.amateur_certification(), false);
    return name.isEmpty() ? name : PictureOr(u"Badges/"_s + name);
  }
  return entry.member_type() == 1   ? u"Badges/vip_jin"_s
         : entry.member_type() == 2 ? u"Badges/vip_baijin"_s
                                    : QString();
}

}  // namespace

GamingMemberList::GamingMemberList(QObject* parent) : UIControllerBase(parent) {
  const std::pair<UIButton*, int> titles[] = {
      {textTitleGrade, 1}, {textTitleWin, 2}, {textTitleLose, 3}, {textTitleName, 4}};
  for (const auto& [title, order] : titles)
    title->OnClick(this, [this, order = order] { ChooseOrder(CurSortType() == order ? order + 4 : order); });
  // curPage_ moves only when a page has arrived, so repeated drags for the next page ask for the
  // same one and skip none.
  mLoopListView->SetDragDataAction(
      500, [this] { FetchPage(1); }, [this] { FetchPage(curPage_ + 1); });
  mLoopListView->OnPress(this, [this](int index) {
    // Uses drawn_ because memberList_ may have changed since the rows were drawn, and the index
    // would then point at someone else.
    ProfileService::Inst().ShowUserInfoPanel(QString::number(drawn_[index].id()), DstEnum::uid);
  });
  SetCount(0);
}

// --- The room ---

bool GamingMemberList::Follows(const proto::game::RoomKey& roomKey, const Game& game) const {
  // The players are compared too, as their ids decide the sorting and the stones. A new player in
  // the same room therefore makes Init start over.
  return room_ && CommonTool::GetRoomKeyString(roomKey) == CommonTool::GetRoomKeyString(roomKey_) &&
         whiteId_ == game.GetWhitePlayer()->uid() && blackId_ == game.GetBlackPlayer()->uid();
}

void GamingMemberList::Init(const proto::game::RoomKey& roomKey, std::shared_ptr<Room> room) {
  if (!room || Follows(roomKey, room->Game())) return;
  // Must come before roomKey_ is replaced: both unsubscribing and unregistering use the key of the
  // room being left.
  LeaveRoom();
  roomKey_ = roomKey;
  room_ = std::move(room);
  whiteId_ = room_->Game().GetWhitePlayer()->uid();
  blackId_ = room_->Game().GetBlackPlayer()->uid();
  SetCurSortType(1);
  Clear();
  SetCount(0);
  // Handlers are in place before the subscription goes out, since its answer is what triggers the
  // first fetch.
  RegisterEvents(true);
  SubscribeSoon();
}

void GamingMemberList::LeaveRoom() {
  Unsubscribe();
  if (room_) RegisterEvents(false);
  room_.reset();
}

// Unlike LeaveRoom, keeps room_ and the registered handlers; only the subscription and the shown
// people go.
void GamingMemberList::OnRoomClosed() {
  Unsubscribe();
  SetCount(0);
  Clear();
}

void GamingMemberList::Destroy() {
  LeaveRoom();
  UIControllerBase::Destroy();
}

void GamingMemberList::SubscribeSoon() {
  FrameLoop::Inst().After(
      this, 1,
      [this] {
        // Looks at the state again when the frame comes, as the list may have been hidden or the
        // room left meanwhile. The flag prevents subscribing twice.
        if (!room_ || isSubscribed_ || !IsActiveNow()) return;
        MemberListReqCommand::Inst().SubMemberOnEnter(roomKey_);
        isSubscribed_ = true;
      },
      kSubscribe);
}

void GamingMemberList::Unsubscribe() {
  FrameLoop::Inst().Cancel(this, kSubscribe);
  // The exchange clears the flag while reading it, so a subscription is ended once, however many
  // of the closing paths run.
  if (std::exchange(isSubscribed_, false)) MemberListReqCommand::Inst().UnsubMemberOnExit(roomKey_);
}

void GamingMemberList::FetchPage(int page) {
  if (!room_) return;
  // Until page 1 arrives, a drag for the next page then asks for page 1 again rather than a later
  // one.
  if (page == 1) curPage_ = 0;
  MemberListReqCommand::Inst().FetchRoomMemberList(roomKey_, page, CurSortType());
}

void GamingMemberList::ChooseOrder(int order) {
  // The order is set first because FetchPage sends it along, and replies in another order are
  // dropped by OnMemberListResponse.
  SetCurSortType(order);
  FetchPage(1);
}

// --- What the server says ---

void GamingMemberList::RegisterEvents(bool on) {
  Msgs& msgs = Msgs::Inst();
  const auto key = [this](MessageID id) { return MemberListRspService::Key(id, roomKey_); };
  if (!on) {
    for (const MessageID id : kMessages) msgs.UnReg(key(id), this);
    msgs.UnReg(EventName(eEventType::OnFGWChannelConnected), this);
    return;
  }
  msgs.Reg(EventName(eEventType::OnFGWChannelConnected), this, [this](const Args&) {
    // The flag has to be cleared, or SubscribeSoon would take the list for subscribed and do
    // nothing.
    if (std::exchange(isSubscribed_, false)) SubscribeSoon();  // the subscription ended with the old link
  });
  // M is deduced from the handler's parameter. That works only with a function pointer, hence the
  // unary plus before each lambda below. Arguments that don't hold such a message are ignored.
  const auto hear = [&]<class M>(MessageID id, void (*handle)(GamingMemberList*, const M&)) {
    msgs.Reg(key(id), this, [this, handle](const Args& args) {
      if (const auto message = Arg<std::shared_ptr<const M>>(args, 0)) handle(this, *message);
    });
  };
  using List = GamingMemberList;
  hear(
      SUBSCRIBE_ROOM, +[](List* list, const SubscribeRoomResponse&) { list->FetchPage(1); });
  hear(
      FETCH_ROOM_LIST,
      +[](List* list, const FetchRoomListResponse& page) { list->OnMemberListResponse(page); });
  hear(
      USER_ENTER_ROOM_NOTIFY, +[](List* list, const UserEnterRoomNotify& notify) {
        list->Enter(notify.user_info());
        // The server's total is shown rather than the size of memberList_, which holds only the
        // pages fetched so far and later arrivals.
        list->SetCount(notify.total_user_cnt());
      });
  hear(
      USER_EXIT_ROOM_NOTIFY, +[](List* list, const UserExitRoomNotify& notify) {
        list->Exit(notify.uid());
        list->SetCount(notify.total_user_cnt());
      });
  hear(
      USER_INFO_CHANGE_NOTIFY, +[](List* list, const UserInfoChangeNotify& notify) {
        for (const Entry& entry : notify.user_info()) list->Change(entry);
        list->SetCount(notify.total_user_cnt());
      });
  hear(
      USER_INFO_MULT_NOTIFY, +[](List* list, const UserInfoChangeMultNotify& notify) {
        // Applied in the order sent, so someone who enters and then exits within one message ends
        // up absent.
        for (const MultEntryData& data : notify.mult_user_info()) {
          if (data.type() == MultEntryDataType::Enter) list->Enter(data.user_info());
          if (data.type() == MultEntryDataType::Exit) list->Exit(data.user_info().id());
          if (data.type() == MultEntryDataType::Change) list->Change(data.user_info());
        }
        list->SetCount(notify.total_user_cnt());
      });
  msgs.Reg(key(ROOM_USER_COUNT_NOTIFY), this, [this](const Args& args) {
    if (IsActiveNow()) SetCount(Arg<int>(args, 0));
  });
}

void GamingMemberList::OnMemberListResponse(const FetchRoomListResponse& page) {
  if (room_->IsRoomClosed) return Clear();
  const bool onlySelf =
      page.user_list_size() == 1 && page.user_list(0).id() == UserInfoData::Inst().Self->uid;
  if (page.total_user_cnt() > 1 && onlySelf)  // the server hasn't gathered the others yet
    return FrameLoop::Inst().After(
        this, 1, [this] { FetchPage(1); }, kFetch);
  // A page asked for before the order was changed would mix two orders, so it is dropped.
  if (!page.has_rule_type() || page.rule_type() != CurSortType()) return;
  curPage_ = page.page();
  SetCount(page.total_user_cnt());
  // Page 1 replaces the list; later pages are added to it, and Enter skips people already known.
  // Only page 1 moves the view back to the top.
  if (curPage_ == 1) memberList_.clear();
  for (const Entry& entry : page.user_list()) Enter(entry);
  ShowList(curPage_ != 1);
}

void GamingMemberList::Enter(Entry entry) {
  const auto isSame = [&entry](const Entry& known) { return known.id() == entry.id(); };
  // An entry without an id is ignored, and so is a second one with a known id: the first stays,
  // and updates come through Change.
  if (!entry.has_id() || std::any_of(memberList_.begin(), memberList_.end(), isSame)) return;
  // Converted once on entry, so sorting and BadgeOf both work with the converted value.
  entry.set_occupation(UIHelper::GetOrderAttType(entry.occupation()));
  memberList_.push_back(std::move(entry));
  refreshOnTime_ = true;
}

void GamingMemberList::Exit(qint64 uid) {
  std::erase_if(memberList_, [uid](const Entry& entry) { return entry.id() == uid; });
  DropHead(uid);
  refreshOnTime_ = true;
}

void GamingMemberList::Change(const Entry& entry) {
  const auto known = std::find_if(memberList_.begin(), memberList_.end(),
                                  [&entry](const Entry& one) { return one.id() == entry.id(); });
  if (known == memberList_.end()) return;
  // Only fields present in the message are taken over. The md5 comes after the avatar number and
  // sets it to -1, so it wins when both are sent.
  if (entry.has_avatar() && entry.avatar() != -1) known->set_avatar(entry.avatar());
  if (!entry.avatar_md5().empty()) {
    known->set_avatar_md5(entry.avatar_md5());
    known->set_avatar(-1);
  }
  if (entry.has_grade()) known->set_grade(entry.grade());
  if (entry.has_gm()) known->set_gm(entry.gm());
  if (entry.has_total_won()) known->set_total_won(entry.total_won());
  if (entry.has_total_lost()) known->set_total_lost(entry.total_lost());
  // The head was built from the old avatar; dropping it makes FillRow build a new one.
  DropHead(entry.id());
  refreshOnTime_ = true;
}

// --- Drawing ---

void GamingMemberList::Update() {
  // In frames: at 60 a second a changed list is redrawn about once a second, a crowded one every
  // five.
  const int interval = memberList_.size() <= kUncrowded ? 60 : 300;
  if (!refreshOnTime_ || FrameLoop::Inst().FrameCount() % interval != 0) return;
  if (room_ && room_->IsRoomClosed) return Clear();
  ShowList(true);
}

void GamingMemberList::DropHead(qint64 uid) {
  // Not deleted yet, because the rows on display still point to it; ShowList does that.
  if (UIImage* head = heads_.take(uid)) oldHeads_.append(head);
}

void GamingMemberList::SetCount(int count) {
  SetCurMemberCount(count);
  textTitleName->SetText(LanguageManager::Inst().GetText("LAD_Rank_Name") + u"(%1)"_s.arg(count));
}

void GamingMemberList::Clear() {
  memberList_.clear();
  curPage_ = 0;
  // Every head is retired, and the ShowList call below deletes them after the rows are gone.
  oldHeads_ += std::exchange(heads_, {}).values();
  ShowList(false);
}

void GamingMemberList::ShowList(bool keepPlace) {
  refreshOnTime_ = false;
  Sort(&memberList_, CurSortType(), whiteId_, blackId_);
  drawn_ = memberList_;
  mLoopListView->Init(
      static_cast<int>(drawn_.size()), [this](int index, QVariantMap& row) { FillRow(index, row); },
      keepPlace);
  // Only after Init has replaced the rows that used these heads.
  for (UIImage* head : std::exchange(oldHeads_, {})) head->deleteLater();
}

void GamingMemberList::Sort(std::vector<Entry>* members, int order, qint64 whiteId, qint64 blackId) {
  const qint64 self = UserInfoData::Inst().Self->uid;
  // White comes first, then black, the user, moderators and the rest. A user who plays counts as a
  // player.
  const auto rank = [=](const Entry& entry) {
    return entry.id() == whiteId   ? 0
           : entry.id() == blackId ? 1
           : entry.id() == self    ? 2
           : entry.gm()            ? 3
                                   : 4;
  };
  // An order outside 1 to 8 is pulled to the nearest valid row, so 0 sorts like 1.
  const auto& keys = kOrders[std::clamp(order, 1, 8) - 1];
  std::stable_sort(members->begin(), members->end(), [&](const Entry& a, const Entry& b) {
    if (rank(a) != rank(b)) return rank(a) < rank(b);
    // The first key that differs decides. With -kGrade, grades 5 and 3 compare as 1, and found > 0
    // puts the 5 first. People equal in all keys keep their earlier order, as the sort is stable.
    for (const int key : keys)
      if (const int found = Compare(a, b, std::abs(key))) return key > 0 ? found < 0 : found > 0;
    return false;
  });
}

void GamingMemberList::FillRow(int index, QVariantMap& row) {
  const Entry& entry = drawn_[index];
  // A reference into the map, so the head made below is stored by the assignment itself and reused
  // at the next redraw.
  UIImage*& head = heads_[entry.id()];
  if (!head) {
    head = new UIImage(this);
    const QString own = u"%1/%2"_s.arg(entry.id()).arg(QString::fromStdString(entry.avatar_md5()));
    (new PlayerHead(head))
        ->Init(entry.avatar(), QString(ShowTypeManager::GetInstance().PCCustomHeaderUrl).replace("{0}", own));
  }
  // Here stone is 1 for black and 2 for white, the reverse of their order in Sort. Badge and flag
  // are empty when there is none to show.
  row = {{"head", QVariant::fromValue<QObject*>(head)},
         {"name", UIHelper::GetNickOrUserName(entry.country(), QString::fromStdString(entry.username()),
                                              QString::fromStdString(entry.nickname()))},
         {"grade", UIHelper::GetGradeString(entry.grade())},
         {"win", QString::number(entry.total_won())},
         {"lose", QString::number(entry.total_lost())},
         {"badge", BadgeOf(entry)},
         {"flag", entry.country() == 0 || GameConfigMgr::Inst().CloseCountryAndShare()
                      ? QString()
                      : PictureOr(u"Flags/national_flag_%1"_s.arg(entry.country()))},
         {"stone", entry.id() == blackId_   ? 1
                   : entry.id() == whiteId_ ? 2
                                            : 0}};
}
