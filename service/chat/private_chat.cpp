// Private messages (20036). They wait for who is away, cost nothing, and each side deletes only its own view
// of a conversation.
#include <QDateTime>

#include <algorithm>
#include <limits>

#include "chat/messages/privatechat.pb.h"
#include "net/messages/error.pb.h"
#include "service/chat/chat_gate.h"
#include "service/core/membership.h"
#include "service/players/heads.h"

namespace {

namespace letters = proto::privatechat;

constexpr int kLettersPerPage = 50;
constexpr int kLettersKept = 1000;  // of one conversation

// The table holds a message twice, once for each side: `owner` has it in his conversation with `partner`.
letters::ChatInfo LetterOf(const Store::Row& row) {
  // The row is told from its owner's side, so the flag decides who wrote it: owner 7, partner 9
  // and sent 0 give sender 9 and receiver 7.
  const bool sent = row.Int("sent");
  letters::ChatInfo chat;
  chat.set_chat_id(row.Number("id"));
  chat.set_sender(row.Number(sent ? "owner" : "partner"));
  chat.set_receiver(row.Number(sent ? "partner" : "owner"));
  chat.set_content(row.Text("content").toStdString());
  chat.set_time(row.Number("time"));
  return chat;
}

// Taken from the player's present record and not from the letter, so an old conversation shows his
// current name and picture.
letters::TargetInfo PartnerInfo(Service& service, const Player& player) {
  letters::TargetInfo info;
  info.set_uid(player.uid);
  info.set_nickname(player.name.toStdString());
  info.set_globalname(player.englishName.toStdString());
  info.set_country(player.country);
  info.set_avatar(player.avatar);
  info.set_avator_url(HeadAddress(service, player).toStdString());
  info.set_gender(player.gender);
  info.set_grade(player.grade);
  info.set_occupation(player.occupation);
  info.set_qu6(player.isAmateurSix);
  info.set_vip_level(MembershipOf(player));
  return info;
}

// Files one side's copy; a letter needs two calls, with owner and partner exchanged. A sent copy
// starts as read, a received one as unread.
letters::ChatInfo FileLetter(Store& store, qint64 owner, qint64 partner, bool sent,
                             const std::string& content) {
  const qint64 id = store.Insert(
      "INSERT INTO private_messages (owner, partner, sent, unread, content, time) VALUES (?, ?, ?, ?, ?, ?)",
      {owner, partner, sent, !sent, QString::fromStdString(content), QDateTime::currentSecsSinceEpoch()});
  // Counted for this owner and partner alone: the 1001st copy pushes out the oldest, while the
  // other side's copies are trimmed by their own count.
  store.Run(
      "DELETE FROM private_messages WHERE id IN (SELECT id FROM private_messages WHERE owner = ? AND partner "
      "= ? "
      "ORDER BY id DESC LIMIT -1 OFFSET ?)",
      {owner, partner, kLettersKept});
  // The row is sure to be there, because the newest id is never among those trimmed. Reading it
  // back gives the answer the same id and time that later listings show.
  return LetterOf(*store.One("SELECT * FROM private_messages WHERE id = ?", {id}));
}

// Counts the sent copies still stored, so the number falls when the player deletes a conversation.
// The largest int stands for sending without limit.
template <class Response>
void TellSendCounters(Store& store, qint64 uid, Response& response) {
  response.set_send_chat_count(static_cast<int>(
      store.Number("SELECT COUNT(*) FROM private_messages WHERE owner = ? AND sent", {uid})));
  response.set_free_send_count(std::numeric_limits<int>::max());
  response.set_vespbi_price(0);
}

// A page goes on below the id that the request names; 0 begins with the newest.
template <class Request>
QVariantList PageOfLetters(const Request& request) {
  // The bound is exclusive: a client that passes the last id it got, say 40, goes on with 39 and
  // lower and sees nothing twice. Without an id the bound lies above every row. A size of 0 or
  // less becomes 1, and 200 becomes 50.
  const qint64 below =
      request.last_chat_id() > 0 ? request.last_chat_id() : std::numeric_limits<qint64>::max();
  return {below, std::clamp(request.max_count(), 1, kLettersPerPage)};
}

void SendLetter(Service& service, qint64 uid, const letters::SendChatRequest& request,
                letters::SendChatResponse& response) {
  constexpr int kMalformed = proto::error::NEC_PRIVATECHAT_INVALID_PARAM;
  const qint64 to = request.target_uid();
  const Player* sender = service.players().Find(uid);
  // Checked before anything is filed, so a refused letter leaves no copy on either side.
  if (!sender || to == uid || !service.players().Find(to)) return response.set_err_code(kMalformed);
  response.set_err_code(ChatGate::Of(service).Refusal(uid, request.content(), kMalformed));
  if (response.err_code() != 0) return;

  *response.mutable_chat_info() = FileLetter(service.store(), uid, to, true, request.content());
  // This is the id of the sender's copy; the receiver's copy gets another, so the two sides cannot
  // compare ids.
  response.set_chat_id(response.chat_info().chat_id());
  TellSendCounters(service.store(), uid, response);
  // The notification carries the receiver's copy, whose id he needs to mark it read. That copy is
  // filed whether or not he is connected, which is how the letter waits for him.
  letters::ChatNotify notify;
  *notify.mutable_chat_info() = FileLetter(service.store(), to, uid, false, request.content());
  *notify.mutable_sender_info() = PartnerInfo(service, *sender);
  service.Push(to, ConstCfg::SVR_TYPE_PRIVATECHAT, letters::MTID_SEND_CHATNOTIFY, notify);
}

void ListPartners(Service& service, qint64 uid, const letters::GetChatUserRequest& request,
                  letters::GetChatUserResponse& response) {
  response.set_err_code(0);
  // The inner query finds each partner's newest id and the sum of his unread flags; the join then
  // fetches that newest letter whole. Pages run by this id: with letters 4 and 9 from one partner,
  // he stands at 9 and is left out once the request names 9. The page's two values must follow the
  // uid, in the order of the placeholders.
  for (const Store::Row& row : service.store().Rows(
           "SELECT last.*, waiting FROM private_messages AS last JOIN (SELECT MAX(id) AS newest, SUM(unread) "
           "AS "
           "waiting FROM private_messages WHERE owner = ? GROUP BY partner) ON id = newest WHERE id < ? "
           "ORDER BY id DESC LIMIT ?",
           QVariantList{uid} + PageOfLetters(request))) {
    const Player* partner = service.players().Find(row.Number("partner"));
    // A partner without an account is left out after the limit was applied, so a page can be
    // shorter than asked for.
    if (!partner) continue;
    letters::PrivateUser& user = *response.add_user_info();
    *user.mutable_target_info() = PartnerInfo(service, *partner);
    *user.mutable_last_chat() = LetterOf(row);
    user.set_unread_count(row.Int("waiting"));
  }
}

void ListLetters(Service& service, qint64 uid, const letters::GetChatRequest& request,
                 letters::GetChatResponse& response) {
  const Player* partner = service.players().Find(request.target_uid());
  if (!partner) return response.set_err_code(proto::error::NEC_PRIVATECHAT_INVALID_PARAM);
  *response.mutable_target_info() = PartnerInfo(service, *partner);
  for (const Store::Row& row : service.store().Rows("SELECT * FROM private_messages WHERE owner = ? AND "
                                                    "partner = ? AND id < ? ORDER BY id DESC LIMIT ?",
                                                    QVariantList{uid, partner->uid} + PageOfLetters(request)))
    *response.add_chat_info() = LetterOf(row);
  // Paging past the oldest letter gives this code too, so it also marks the end of a conversation.
  response.set_err_code(response.chat_info().empty() ? proto::error::NEC_PRIVATECHAT_RESULT_EMPTY : 0);
}

void MarkLettersRead(Service& service, qint64 uid, const letters::AlreadyReadRequest& request,
                     letters::AlreadyReadResponse& response) {
  // Works on the caller's own copies, up to and including the named id. The last condition spares
  // rows that are read already.
  service.store().Run(
      "UPDATE private_messages SET unread = 0 WHERE owner = ? AND partner = ? AND id <= ? AND unread",
      {uid, qint64(request.other_uid()), qint64(request.max_chat_id())});
  response.set_err_code(0);
}

void DeleteConversations(Service& service, qint64 uid, const letters::DelChatRequest& request,
                         letters::DelChatResponse& response) {
  // The partner's copies have him as owner and stay as they are.
  for (const qint64 partner : request.other_uid())
    service.store().Run("DELETE FROM private_messages WHERE owner = ? AND partner = ?", {uid, partner});
  response.set_err_code(0);
}

void DeleteAllConversations(Service& service, qint64 uid, const letters::DelAllSelfChatRequest&,
                            letters::DelAllSelfChatResponse& response) {
  service.store().Run("DELETE FROM private_messages WHERE owner = ?", {uid});
  response.set_err_code(0);
}

void LogInToLetters(Service& service, qint64 uid, const letters::LoginChatRequest&,
                    letters::LoginChatResponse& response) {
  response.set_err_code(0);
  TellSendCounters(service.store(), uid, response);
}

void CountUnreadLetters(Service& service, qint64 uid, const letters::GetUnreadCountRequest&,
                        letters::GetUnreadCountResponse& response) {
  response.set_err_code(0);
  // Read letters are filtered out before the grouping, so a partner with nothing unread has no
  // entry instead of a zero.
  for (const Store::Row& row :
       service.store().Rows("SELECT partner, COUNT(*) AS waiting FROM private_messages WHERE owner = ? AND "
                            "unread GROUP BY partner",
                            {uid})) {
    letters::UnreadInfo& unread = *response.add_unread_list();
    unread.set_uid(row.Number("partner"));
    unread.set_unread_count(row.Int("waiting"));
  }
}

// The message types are deduced from the handler's signature, so registering needs only the id and
// the function. The uid handed on is the caller's, never one from the request, and the handlers
// rely on it to keep to his own copies.
template <class Request, class Response>
void OnLetters(Service& service, int id, void (*handler)(Service&, qint64, const Request&, Response&)) {
  service.On<Request, Response>(
      ConstCfg::SVR_TYPE_PRIVATECHAT, id,
      [&service, handler](const Call& call, const Request& request, Response& response) {
        handler(service, call.uid, request, response);
      });
}

}  // namespace

void AddPrivateChat(Service& service) {
  // AUTOINCREMENT never gives a deleted id again, so a page bound or read mark held by a client
  // cannot come to mean a newer letter. The unique key leads with owner and partner and ends with
  // the id, which is the filter and order of the listings.
  service.store().Define(
      "private_messages (id INTEGER PRIMARY KEY AUTOINCREMENT, owner INTEGER, partner INTEGER, sent INTEGER, "
      "unread INTEGER, content TEXT, time INTEGER, UNIQUE (owner, partner, id))");
  OnLetters(service, letters::MTID_SEND_PRIVATECHAT, SendLetter);
  OnLetters(service, letters::MTID_GET_CHATUSER, ListPartners);
  OnLetters(service, letters::MTID_GET_CHAT, ListLetters);
  OnLetters(service, letters::MTID_ALREADY_READ, MarkLettersRead);
  OnLetters(service, letters::MTID_DELCHAT, DeleteConversations);
  OnLetters(service, letters::MTID_LOGINCHAT, LogInToLetters);
  OnLetters(service, letters::MTID_DELALLCHAT, DeleteAllConversations);
  OnLetters(service, letters::MTID_GET_UNREAD_COUNT, CountUnreadLetters);
}
