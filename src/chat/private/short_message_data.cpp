/*
 * Holds the private conversations in memory and keeps them in step with the server's pages, which
 * may be older than what is already here. Requests go out through PrivateChatCommand; the answers
 * come back through AddPlayers, TakeNewest and AddEarlier, and single lines through AddToHistory
 * and UpadateMessageList. Message ids decide the order, and the newest id known at the time of
 * asking tells a late page from a deletion. Lists and histories have the newest first. Log-out
 * clears it all, with the saved list of deleted partners.
 */
#include "chat/private/short_message_data.h"

#include <algorithm>
#include <optional>

#include "chat/lost_lines.h"
#include "chat/private/private_chat_command.h"
#include "chat/room/head_address.h"
#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/xml_setting.h"
#include "state/user_info_data.h"

static auto IsWith(qint64 uid) {
  return [uid](const proto::privatechat::PrivateUser& user) { return user.target_info().uid() == uid; };
}

void ShortMessageData::Init() {
  // The setting reads like "0+0|7+100", which gives the one entry of uid 7 deleted at second 100.
  // An entry with a zero or an unreadable number is skipped, as the leading "0+0" is.
  for (const QString& entry : XmlSetting::Inst().deletePrivateList.split(u'|', Qt::SkipEmptyParts)) {
    const qint64 uid = entry.section(u'+', 0, 0).toLongLong(), time = entry.section(u'+', 1, 1).toLongLong();
    if (uid != 0 && time != 0) RefuseDic.emplace_back(uid, time);
  }
  connect(&Session::Inst(), &Session::LoggedOut, this, &ShortMessageData::Clear);
}

void ShortMessageData::Clear() {
  listChatInfos.clear();
  listChatInfos_New.clear();
  dicChatPlayers.clear();
  whole_.clear();
  UnReadDic.clear();
  FreeCount = CostCoin = SendedCount = TotalPrivateNum = 0;
  MyLastChat.clear();
  MyLastChatInfo.Clear();
  MakeCurrent({});
  // With no deletions there is nothing to overwrite in the settings.
  if (RefuseDic.empty()) return;
  RefuseDic.clear();
  SaveRefused();
}

// --- The current partner ---

void ShortMessageData::MakeCurrent(const TargetInfo& partner) {
  curChatid = partner.uid();
  curTalkName = QString::fromStdString(partner.nickname());
  avator_url = QString::fromStdString(partner.avator_url());
  gender = partner.gender();
}

// Null means not loaded, while an empty history is loaded and has no lines. MarkRead makes the
// same distinction.
const ShortMessageData::History* ShortMessageData::curPlayerChatlist() const {
  const auto found = dicChatPlayers.find(curChatid);
  return found == dicChatPlayers.end() ? nullptr : &found->second;
}

void ShortMessageData::ShowChatlist() {
  // The server has no history for a conversation that was opened from a profile, so it can be
  // shown at once. For another partner the newest page is asked for first.
  const auto local = std::ranges::find_if(listChatInfos_New, IsWith(curChatid));
  if (local == listChatInfos_New.end()) return GetShorMessages();
  Msgs::Inst().Send(WEventType::UpdatePrivateChat, TargetInfo(local->target_info()));
}

void ShortMessageData::GetShorMessages(int) {
  PrivateChatCommand::GetChatRequest();
}

void ShortMessageData::GetEarlierMessages() {
  // HasEarlier has made sure that there is a history with at least one line; its back is the
  // oldest one, before which the next page ends.
  if (HasEarlier()) PrivateChatCommand::GetChatRequest(curPlayerChatlist()->back().chat_id());
}

bool ShortMessageData::HasEarlier() const {
  const History* history = curPlayerChatlist();
  return history && !history->empty() && !whole_.contains(curChatid);
}

void ShortMessageData::DeletePrivateUser() {
  RemoveNew(curChatid);
  // The conversation itself stays in listChatInfos here, as just the request goes out.
  LostLines::Inst().ForgetAll(LostLines::PlaceOf(curChatid));
  proto::privatechat::DelChatRequest request;
  request.add_other_uid(curChatid);
  PrivateChatCommand::DelChatRequest(request);

  const qint64 now = Clock::Inst().NowSeconds();
  // A partner who is deleted again gets a new time instead of a second entry, so the interval
  // starts over.
  const auto known = std::ranges::find(RefuseDic, curChatid, &std::pair<qint64, qint64>::first);
  if (known == RefuseDic.end())
    RefuseDic.emplace_back(curChatid, now);
  else
    known->second = now;
  SaveRefused();
  Log::Info(MT::Chat, u"===DELETE uid:%1time:%2"_s.arg(curChatid).arg(now));
}

void ShortMessageData::SaveRefused() const {
  QString text = u"0+0"_s;
  for (const auto& [uid, time] : RefuseDic) text += u"|%1+%2"_s.arg(uid).arg(time);
  XmlSetting::Inst().SetDeletePrivateList(text);
}

void ShortMessageData::Forgive(qint64 uid) {
  if (std::erase_if(RefuseDic, [uid](const auto& entry) { return entry.first == uid; }) > 0) SaveRefused();
}

bool ShortMessageData::IsRefused(qint64 uid) {
  // Expired entries are removed on the way, and the settings are written just when that happened.
  // An entry exactly as old as the interval still holds.
  const qint64 oldest = Clock::Inst().NowSeconds() - XmlSetting::Inst().PrivateDeleteShowInterval;
  if (std::erase_if(RefuseDic, [oldest](const auto& entry) { return entry.second < oldest; }) > 0)
    SaveRefused();
  return std::ranges::any_of(RefuseDic, [uid](const auto& entry) { return entry.first == uid; });
}

// --- Conversations ---

ShortMessageData::PrivateUser* ShortMessageData::Find(qint64 uid) {
  // The pointer leads into the vector, so it must not be used after the list was sorted, replaced
  // or had an element inserted or erased.
  const auto found = std::ranges::find_if(listChatInfos, IsWith(uid));
  return found == listChatInfos.end() ? nullptr : &*found;
}

ShortMessageData::PrivateUser ShortMessageData::ChangeType(const User& player) {
  PrivateUser user;
  TargetInfo& partner = *user.mutable_target_info();
  partner.set_uid(player.uid);
  partner.set_nickname(player.userName.toStdString());
  partner.set_avatar(player.avatarid);
  partner.set_avator_url(HeadAddress(player).toStdString());
  partner.set_grade(player.grade_old);
  partner.set_vip_level(player.Viptype());
  partner.set_gender(player.gender);
  partner.set_qu6(player.qu6);
  partner.set_occupation(player.occupation);
  // Setting 0 also makes the field present. UpadateMessageList counts up only when
  // has_unread_count is true.
  user.set_unread_count(0);
  user.mutable_last_chat()->set_content(" ");
  user.mutable_last_chat()->set_time(Clock::Inst().NowSeconds());
  return user;
}

void ShortMessageData::SaveNew(const PrivateUser& user) {
  // A partner who is already listed just moves to the top. Only one who wasn't listed is noted as
  // new to the server.
  if (std::erase_if(listChatInfos, IsWith(user.target_info().uid())) == 0) {
    listChatInfos_New.push_back(user);
    SortList(listChatInfos_New);
  }
  listChatInfos.insert(listChatInfos.begin(), user);
  MakeCurrent(user.target_info());
}

void ShortMessageData::AddPlayers(const google::protobuf::RepeatedPtrField<PrivateUser>& fromServer,
                                  qint64 known) {
  // Whoever the server lists is no longer new. Removing him before the lists are joined keeps him
  // from appearing twice.
  for (const PrivateUser& user : fromServer) RemoveNew(user.target_info().uid());
  const PrivateUser* found = Find(curChatid);
  // A copy, because the assignment below invalidates the pointer.
  const auto open = found ? std::optional(*found) : std::nullopt;
  listChatInfos = listChatInfos_New;
  listChatInfos.insert(listChatInfos.end(), fromServer.begin(), fromServer.end());
  // The server lists only the latest partners. The open conversation may be an older one, or have begun
  // since.
  if (open && !Find(curChatid)) {
    // A last message above known came after the page was asked for, so the conversation goes to
    // the top unless it was deleted a moment ago. Otherwise it is kept at the end if the page is
    // full, as he may be further back. A shorter page is the whole list, and his absence means
    // that the conversation is gone.
    if (open->last_chat().chat_id() > known && !IsRefused(curChatid))
      listChatInfos.insert(listChatInfos.begin(), *open);
    else if (fromServer.size() >= PrivateChatCommand::kPage)
      listChatInfos.push_back(*open);
  }
  emit ListChanged();
}

qint64 ShortMessageData::NewestListed() const {
  // Stays 0 for an empty list and for conversations without a message, so any real id is newer.
  qint64 newest = 0;
  for (const PrivateUser& user : listChatInfos) newest = std::max(newest, qint64(user.last_chat().chat_id()));
  return newest;
}

bool ShortMessageData::IsNew(qint64 uid) const {
  return std::ranges::any_of(listChatInfos_New, IsWith(uid));
}

void ShortMessageData::RemoveNew(qint64 uid) {
  std::erase_if(listChatInfos_New, IsWith(uid));
}

void ShortMessageData::SortList(std::vector<PrivateUser>& list) {
  // Newest first; the id decides between messages of the same second, and the stable sort leaves
  // full ties as they were.
  std::stable_sort(list.begin(), list.end(), [](const PrivateUser& a, const PrivateUser& b) {
    return std::pair(a.last_chat().time(), a.last_chat().chat_id()) >
           std::pair(b.last_chat().time(), b.last_chat().chat_id());
  });
}

qint64 ShortMessageData::PartnerOf(const Message& chat) {
  return chat.sender() == UserInfoData::Inst().Self->uid ? chat.receiver() : chat.sender();
}

bool ShortMessageData::AddToHistory(const Message& chat) {
  const auto loaded = dicChatPlayers.find(PartnerOf(chat));
  if (loaded == dicChatPlayers.end()) return false;
  History& history = loaded->second;
  // Finds the first line that isn't newer. With 9, 7, 4 loaded, 8 goes in before 7, while another
  // 7 is a duplicate and is refused.
  const auto place = std::ranges::find_if(
      history, [&chat](const Message& held) { return held.chat_id() <= chat.chat_id(); });
  if (place != history.end() && place->chat_id() == chat.chat_id()) return false;
  history.insert(place, chat);
  return true;
}

// What came after the page was made stays, and so do earlier pages that it joins. An empty one says that what
// was known then has been deleted.
void ShortMessageData::TakeNewest(qint64 partner, const Page& page, qint64 known) {
  History& history = dicChatPlayers[partner];
  // A page that isn't full reaches the beginning of the conversation, and an empty one does too.
  const bool isWhole = page.size() < PrivateChatCommand::kPage;
  const qint64 newest = page.empty() ? known : page.begin()->chat_id(),
               oldest = page.empty() ? 0 : page.rbegin()->chat_id();
  const bool joins = !isWhole && std::ranges::count(history, oldest, &Message::chat_id) > 0;
  // Suppose 12, 9, 8, 5 are held and a full page 10, 9, 8 comes. It joins at 8, so 9 and 8 are
  // replaced and the result is 12, 10, 9, 8, 5. If 8 weren't held, there could be a gap, so 5
  // would go as well.
  std::erase_if(history, [&](const Message& held) {
    return held.chat_id() <= newest && (!joins || held.chat_id() >= oldest);
  });
  const auto place =
      std::ranges::find_if(history, [newest](const Message& held) { return held.chat_id() < newest; });
  history.insert(place, page.begin(), page.end());
  if (isWhole) whole_.insert(partner);
  // The older pages were dropped, so the beginning is no longer loaded. When the page joins, the
  // old end is untouched and whole_ stays right as it is.
  if (!isWhole && !joins) whole_.erase(partner);
}

qint64 ShortMessageData::NewestOf(qint64 partner) const {
  const auto loaded = dicChatPlayers.find(partner);
  return loaded == dicChatPlayers.end() || loaded->second.empty() ? 0 : loaded->second.front().chat_id();
}

bool ShortMessageData::IsEarlier(qint64 partner, const Page& page) const {
  return !page.empty() && page.begin()->chat_id() < NewestOf(partner);
}

void ShortMessageData::AddEarlier(qint64 partner, const Page& page) {
  History& history = dicChatPlayers[partner];
  // A page has to begin below the oldest loaded line, or lines would be doubled or out of order.
  // An empty page passes: it adds nothing, but marks the beginning as reached and still reports a
  // count of 0.
  if (!page.empty() && (history.empty() || page.begin()->chat_id() >= history.back().chat_id()))
    return;  // it was asked for twice
  history.insert(history.end(), page.begin(), page.end());
  if (page.size() < PrivateChatCommand::kPage) whole_.insert(partner);
  emit EarlierCame(partner, page.size());
}

void ShortMessageData::UpadateMessageList(const Message& chat, bool alreadyRead) {
  const qint64 partner = PartnerOf(chat);
  PrivateUser* user = Find(partner);
  if (!user) return;
  *user->mutable_last_chat() = chat;
  if (alreadyRead)
    user->set_unread_count(0);
  else if (user->has_unread_count())
    user->set_unread_count(user->unread_count() + 1);
  // Must be read before the sort, which moves the elements that user points into.
  UnReadDic[partner] = user->unread_count();
  SortList(listChatInfos);
  emit ListChanged();
}

// --- What is unread ---

void ShortMessageData::GetAllNoReadNum() {
  PrivateChatCommand::GetUnreadCountRequest();
}

void ShortMessageData::MarkRead(qint64 uid) {
  const auto loaded = dicChatPlayers.find(uid);
  if (loaded == dicChatPlayers.end()) return;
  proto::privatechat::AlreadyReadRequest request;
  request.set_other_uid(uid);
  if (!loaded->second.empty()) {
    request.set_max_chat_id(loaded->second.front().chat_id());
    // Also resets the count and the last message in the list. The line after this block does the
    // count for an empty history.
    UpadateMessageList(loaded->second.front(), true);
  }
  if (PrivateUser* user = Find(uid)) user->set_unread_count(0);
  // Comes after UpadateMessageList, which has just written an entry of 0 for him.
  UnReadDic.erase(uid);
  PrivateChatCommand::AlreadyReadRequest(request);
  UpadateBtnRedPoint();
}

void ShortMessageData::UpadateBtnRedPoint() {
  int total = 0;
  // The limit holds for one partner, not for the sum: 12000 and 3 unread give 10002.
  for (const PrivateUser& user : listChatInfos) total += std::clamp(user.unread_count(), 0, 9999);
  SetTotalPrivateNum(total);
}

void ShortMessageData::SetTotalPrivateNum(int total) {
  TotalPrivateNum = total;
  Msgs::Inst().Send(u"REFRESH_BUTTON_RED_POINT"_s, u"BtnChat"_s, total > 0, total);
  Msgs::Inst().Fire(EventName(WEventType::UpdateAllNoRead));
}

int ShortMessageData::UnreadPartners() const {
  // Counts partners, not messages: with 3 unread from one and 0 from another the result is 1.
  return static_cast<int>(
      std::ranges::count_if(UnReadDic, [](const auto& entry) { return entry.second > 0; }));
}
