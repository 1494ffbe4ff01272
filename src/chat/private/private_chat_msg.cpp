/*
 * Brings the private-chat server's replies and notifications into ShortMessageData and fires the
 * events that refresh the screens. A reply comes with the PrivateRequest it answers, which tells
 * whom it concerns and what was known when it was asked. The same message can arrive as a send
 * reply and in a history page, in either order, so the handlers have to cope with one that is
 * already stored. Sent lines that were in doubt are settled in LostLines along the way.
 */
#include "chat/private/private_chat_msg.h"

#include <algorithm>

#include "chat/lost_lines.h"
#include "chat/private/private_chat_command.h"
#include "chat/private/short_message_data.h"
#include "chat/room/chat_manage.h"
#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "net/messages/error.pb.h"
#include "state/user_info_data.h"

namespace privatechat = proto::privatechat;

// Logs how a request ended, under the name of its reply.
template <class Reply>
static bool PrivateRequestWorked(const Reply& reply, const QString& more = {}) {
  const QString name = QString::fromStdString(reply.GetTypeName()).section(u'.', -1);
  if (reply.err_code() == 0)
    Log::Info(MT::Chat, name + u" END==========="_s + more);
  else
    Log::Error(MT::Chat, name + u" error, errorcode:%1"_s.arg(reply.err_code()));
  return reply.err_code() == 0;
}

template <class Reply>
static void KeepSendCounters(const Reply& reply) {
  ShortMessageData& store = ShortMessageData::Inst();
  store.FreeCount = reply.free_send_count();
  store.SendedCount = reply.send_chat_count();
  store.CostCoin = reply.vespbi_price();
}

static void TellOfOtherPartners() {
  Msgs::Inst().Fire(eEventType::Chat_LIST_REFRESH);
  Msgs::Inst().Fire(eEventType::Chat_LIST_REFRESH_Frist);
}

// Works for both directions, since the partner is taken from the message. A message of another
// conversation changes the store without this event.
static void TellIfCurrent(const privatechat::ChatInfo& chat) {
  if (ShortMessageData::PartnerOf(chat) == ShortMessageData::Inst().curChatid)
    Msgs::Inst().Fire(eEventType::Chat_ITEM_REFRESH, MakeArgs(chat));
}

static void SettleLost(const privatechat::ChatInfo& chat) {
  // Only the player's own messages can settle a lost line, and the receiver then tells which
  // conversation it was written in.
  if (chat.sender() == UserInfoData::Inst().Self->uid)
    LostLines::Inst().OnSaid(LostLines::PlaceOf(chat.receiver()), QString::fromStdString(chat.content()),
                             chat.chat_id());
}

void PrivateChatMsg::SendRsp(const privatechat::SendChatResponse& reply, const PrivateRequest& asked) {
  if (reply.err_code() != 0) {
    // Called for every error, before the kind of error is looked at. A muted player gets the mute
    // information instead of the line; otherwise an unseen line is kept with a notice that it was
    // not sent and may be tried again later.
    const bool isUnseen = LostLines::Inst().TakeUnseen(asked.line.id);
    if (reply.err_code() == proto::error::NEC_CHAT_MUTED) return ChatManage::Inst().GetMuteInfo();
    if (isUnseen) LostLines::Inst().Keep(asked.line, u"消息没有发出，请稍后重试"_s);
    return;
  }
  KeepSendCounters(reply);
  const privatechat::ChatInfo& chat = reply.chat_info();
  // Without a receiver the message cannot be filed, but the counters above are already taken.
  if (chat.receiver() == 0) return;
  // Comes before the early return for a known message, so that the line is settled even when a
  // history page was faster.
  SettleLost(chat);
  ShortMessageData& store = ShortMessageData::Inst();
  store.RemoveNew(chat.receiver());
  // try_emplace leaves an existing history untouched and only adds an empty one where there was
  // none.
  store.dicChatPlayers.try_emplace(chat.receiver());
  if (!store.AddToHistory(chat)) return;  // a late answer, and a page has brought it meanwhile
  const privatechat::PrivateUser* partner = store.Find(chat.receiver());
  // An older message must not replace a newer last one: if 120 has arrived by notification before
  // the answer for 118, the list keeps 120.
  if (partner && partner->last_chat().chat_id() < chat.chat_id()) store.UpadateMessageList(chat, true);
  TellIfCurrent(chat);
}

void PrivateChatMsg::NotifyRsp(const privatechat::ChatNotify& notify) {
  ShortMessageData& store = ShortMessageData::Inst();
  const privatechat::ChatInfo& chat = notify.chat_info();
  const privatechat::TargetInfo& sender = notify.sender_info();
  // A new partner has no earlier messages to fetch, so an empty history is complete at this point.
  // The question has to come before RemoveNew().
  if (store.IsNew(chat.sender())) store.dicChatPlayers.try_emplace(chat.sender());  // this is all of it
  store.RemoveNew(chat.sender());
  store.Forgive(chat.sender());
  store.AddToHistory(chat);
  if (privatechat::PrivateUser* known = store.Find(sender.uid())) *known->mutable_target_info() = sender;
  store.UpadateMessageList(chat, false);
  store.UpadateBtnRedPoint();
  // The message itself is already stored; without a uid there is just no partner to list or
  // rename.
  if (!sender.has_uid()) return;

  privatechat::PrivateUser user;
  *user.mutable_target_info() = sender;
  if (store.Find(sender.uid())) {
    Msgs::Inst().Fire(u"RefreshPrivateNameItem"_s, MakeArgs(user));
  } else {
    *user.mutable_last_chat() = chat;
    // Provisional, until the list requested below brings the real count.
    user.set_unread_count(0);
    store.listChatInfos.push_back(user);
    ShortMessageData::SortList(store.listChatInfos);
    // How much of a new partner's is unread only the server knows.
    PrivateChatCommand::GetChatUserRequest();
    store.GetAllNoReadNum();
    TellOfOtherPartners();
  }
  if (sender.uid() == store.curChatid) store.MakeCurrent(sender);
  TellIfCurrent(chat);
}

void PrivateChatMsg::GetChatUserListRsp(const privatechat::GetChatUserResponse& reply,
                                        const PrivateRequest& asked) {
  // `asked.newest` is the newest entry known when the list was requested, which lets the store
  // tell later arrivals from what the reply should cover.
  if (PrivateRequestWorked(reply)) ShortMessageData::Inst().AddPlayers(reply.user_info(), asked.newest);
}

void PrivateChatMsg::GetChatOneRsp(const privatechat::GetChatResponse& reply, const PrivateRequest& asked) {
  // The code for an empty result is let through and handled as a page without messages. Other
  // errors are logged and end here.
  if (reply.err_code() != proto::error::NEC_PRIVATECHAT_RESULT_EMPTY && !PrivateRequestWorked(reply)) return;
  // The reply's own target comes first, and the partner asked for fills in when it is missing.
  // With neither, the page belongs nowhere.
  const qint64 partner = reply.target_info().has_uid() ? reply.target_info().uid() : asked.partner;
  if (partner == 0) return;
  ShortMessageData& store = ShortMessageData::Inst();
  // An answer after its time comes with an empty request, whose `below` of 0 would pass for the
  // newest page. IsEarlier() therefore judges by the messages.
  const bool isLate = asked.partner == 0;  // then only the messages tell where they belong
  if (asked.below != 0 || (isLate && store.IsEarlier(partner, reply.chat_info())))
    return store.AddEarlier(partner, reply.chat_info());
  store.TakeNewest(partner, reply.chat_info(), asked.newest);
  std::for_each(reply.chat_info().rbegin(), reply.chat_info().rend(), SettleLost);  // the oldest first
  if (!reply.has_target_info() || partner != store.curChatid) return;               // not shown, so not read
  privatechat::TargetInfo shown = reply.target_info();
  shown.set_gender(store.gender);
  Msgs::Inst().Send(WEventType::UpdatePrivateChat, shown);
  // Text in the line means that LookForLine() fetched the page, not a player opening the
  // conversation.
  if (asked.line.text.isEmpty()) store.MarkRead(partner);  // else nobody has opened it
}

void PrivateChatMsg::AlreadyReadRsp(const privatechat::AlreadyReadResponse& reply) {
  if (!PrivateRequestWorked(reply)) return;
  Msgs::Inst().Fire(eEventType::PRIVATE_LIST_READNUM_REFRESH);
  ShortMessageData::Inst().UpadateBtnRedPoint();
}

void PrivateChatMsg::DelChatRsp(const privatechat::DelChatResponse& reply, const PrivateRequest& asked) {
  if (!PrivateRequestWorked(reply)) return;
  ShortMessageData& store = ShortMessageData::Inst();
  // Only the request tells whose conversation was deleted. The partner leaves the list, the
  // history and the unread counts before the red point is updated, so that it no longer counts
  // them.
  const qint64 partner = asked.partner;
  std::erase_if(store.listChatInfos,
                [partner](const auto& user) { return user.target_info().uid() == partner; });
  store.dicChatPlayers.erase(partner);
  store.UnReadDic.erase(partner);
  store.UpadateBtnRedPoint();
  TellOfOtherPartners();
}

void PrivateChatMsg::LoginChatRsp(const privatechat::LoginChatResponse& reply) {
  const QString counters =
      u"free_send_count:%1send_chat_count:%2vespbi_price:%3"_s.arg(reply.free_send_count())
          .arg(reply.send_chat_count())
          .arg(reply.vespbi_price());
  if (!PrivateRequestWorked(reply, counters)) return;
  // All three must be present, or the missing ones would overwrite known counters with default
  // values.
  if (reply.has_free_send_count() && reply.has_send_chat_count() && reply.has_vespbi_price())
    KeepSendCounters(reply);
}

void PrivateChatMsg::DelAllSelfChatRsp(const privatechat::DelAllSelfChatResponse& reply) {
  // The outcome is only logged; the store is not changed here.
  PrivateRequestWorked(reply);
}

void PrivateChatMsg::GetUnreadCountRsp(const privatechat::GetUnreadCountResponse& reply) {
  if (!PrivateRequestWorked(reply)) return;
  ShortMessageData& store = ShortMessageData::Inst();
  // The reply replaces the counts as a whole, so a partner it does not mention has no entry
  // afterwards.
  store.UnReadDic.clear();
  int total = 0;
  for (const privatechat::UnreadInfo& unread : reply.unread_list()) {
    store.UnReadDic.emplace(unread.uid(), unread.unread_count());
    // Refused partners keep their entry but stay out of the total. Each count is limited before it
    // is added: -5, 20000 and 3 give 0 + 9999 + 3 = 10002.
    if (!store.IsRefused(unread.uid())) total += std::clamp(unread.unread_count(), 0, 9999);
  }
  store.SetTotalPrivateNum(total);
}
