// Who is a moderator, what moderators forbid and allow again, and the log of it.
#include "service/service_desk/punishments.h"

#include <QDateTime>

#include "chat/messages/chat.pb.h"
#include "engine/literals.h"
#include "service/chat/chat_gate.h"
#include "service/chat/chat_rooms.h"
#include "service/core/china_time.h"
#include "service/service_desk/moderators.h"
#include "service_desk/messages/gm.pb.h"

namespace gm = proto::gm;

namespace {

// Lets moderators forbid a player something for a time, lift it again, announce it in a chat room
// and search the log. Forbid and Allow change the punishments table, which has one row for each
// player and kind, and write to the operations table through LogOperation. PunishmentOf reads a
// punishment back and passes over those whose time is over, so expired rows needn't be deleted.
// AddPunishments defines both tables, which has to happen before they are used, and hooks the
// lookups into sign-in and chat through banOf and muteOf.
QString ForbiddenWord(Forbidden what) {
  switch (what) {
    case Forbidden::Chat:
      return u"禁言"_s;
    case Forbidden::SignIn:
      return u"封号"_s;
    case Forbidden::NewHead:
      return u"禁止修改头像"_s;
    case Forbidden::NewSignature:
      return u"禁止修改签名"_s;
    case Forbidden::Calling:
      return u"禁止呼叫"_s;
  }
  return {};
}

// In seconds. Ten years of 365 days are 315,360,000, which still fits the int that Forbid takes.
constexpr qint64 kHour = 3600, kDay = 24 * kHour, kForEver = 10 * 365 * kDay;

// Names the largest unit that fits and drops the rest: 90,000 seconds become 1 day, and 5,400
// become 1 hour.
QString PunishmentWords(Forbidden what, qint64 seconds) {
  const QString word = ForbiddenWord(what);
  return seconds >= kForEver ? u"永久"_s + word
         : seconds >= kDay   ? word + u"%1天"_s.arg(seconds / kDay)
         : seconds >= kHour  ? word + u"%1小时"_s.arg(seconds / kHour)
                             : word + u"%1分钟"_s.arg(seconds / 60);
}

// Empty when no ban is in force, so banOf gives an empty string for a player who may sign in.
QString BanWords(Service& service, qint64 uid) {
  const auto ban = PunishmentOf(service, uid, Forbidden::SignIn);
  if (!ban) return {};
  // What counts is the time left, not the length once given. A ban of eleven years reads as
  // permanent during its first year and shows its end date after that.
  const bool isForEver = ban->until - QDateTime::currentSecsSinceEpoch() >= kForEver;
  return u"您已被网管%1，原因：%2"_s.arg(
      isForEver ? u"永久封号"_s : u"封号至"_s + ChinaTime(ban->until, u"yyyy-MM-dd HH:mm"_s), ban->reason);
}

int Forbid(Service& service, const Player& moderator, qint64 uid, Forbidden what, int seconds,
           const std::string& why) {
  const Player* player = service.players().Find(uid);
  // A time of zero or less would store a punishment that is already over, yet log it and, for
  // SignIn, throw the player out.
  if (!player || seconds <= 0) return kNotAPlayer;
  if (player->IsModerator()) return kNoPrivilege;  // nobody would be left to lift it
  const QString reason = QString::fromStdString(why).left(500), words = PunishmentWords(what, seconds);
  // A shorter one doesn't end a longer one.
  service.store().Run(
      "INSERT INTO punishments VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE "
      "SET until = excluded.until, reason = excluded.reason WHERE excluded.until > until",
      {uid, static_cast<int>(what), QDateTime::currentSecsSinceEpoch() + seconds, reason});
  // The log tells what the moderator asked for, so it gets an entry even when an older, longer
  // punishment stayed in place above.
  LogOperation(service, static_cast<int>(what), moderator, *player, words, reason);
  if (what == Forbidden::SignIn) {
    // BanWords looks the ban up again, so it has to come after the INSERT. It gives the end and
    // reason in force, which may be those of a longer, earlier ban.
    service.KickOut(uid, ConstCfg::EC_ACCOUNT_PLAYER_LOGIN_FORBID, BanWords(service, uid));
    service.CutOff(uid);
  }
  return 0;
}

// Lifting what wasn't forbidden is no error: nothing is deleted, but it is still logged and gives
// 0. The op is passed in because a lifting has a log number of its own, while Forbid logs the
// number of the kind.
int Allow(Service& service, const Player& moderator, qint64 uid, Forbidden what, gm::GmOpType op) {
  const Player* player = service.players().Find(uid);
  if (!player) return kNotAPlayer;
  service.store().Run("DELETE FROM punishments WHERE uid = ? AND kind = ?", {uid, static_cast<int>(what)});
  LogOperation(service, op, moderator, *player, u"解除"_s + ForbiddenWord(what));
  return 0;
}

// Three of the five have messages of one shape.
template <class Give, class Given, class Lift, class Lifted>
void AddSimplePunishment(Service& service, int giveId, Forbidden what, gm::GmOpType liftOp) {
  OnModerator<Give, Given>(
      service, giveId, [&service, what](const Player& moderator, const Give& request, Given&) {
        return Forbid(service, moderator, request.uid(), what, request.duration(), request.reason());
      });
  // Relies on the lifting message having the id right after the forbidding one. A pair numbered
  // otherwise can't be added with this template.
  OnModerator<Lift, Lifted>(service, giveId + 1,
                            [&service, what, liftOp](const Player& moderator, const Lift& request, Lifted&) {
                              return Allow(service, moderator, request.uid(), what, liftOp);
                            });
}

// Only tells the room. It stores no punishment and logs nothing, as that is done by the requests
// that end in Forbid.
int TellRooms(Service& service, const Player& moderator, const gm::PunishNotifyRequest& request) {
  const Player* player = service.players().Find(request.notify().punish_uid());
  if (!player || player->IsModerator()) return kNotAPlayer;
  // Any type but GPT_JINYAN is announced as a ban from signing in.
  const Forbidden what =
      request.notify().punish_type() == gm::GPT_JINYAN ? Forbidden::Chat : Forbidden::SignIn;
  ChatRooms::Of(service).Announce(
      request.room_key(), proto::chat::AT_WARNING,
      u"%1 已被网管%2"_s.arg(player->name, PunishmentWords(what, request.notify().punish_time_s())));
  return 0;
}

int FindOperations(Store& store, const gm::GmGetOpLogRequest& request, gm::GmGetOpLogResponse& response) {
  const int first = std::max(0, request.start());
  int total = 0;
  // The query narrows by time and by either uid, and the loop then by kind and page. The table has
  // no id column, so SQLite's rowid serves as the entry's id and puts the newest first.
  for (const Store::Row& row : store.Rows("SELECT rowid AS id, * FROM operations WHERE (gm_uid = ? OR "
                                          "player_uid = ?) AND time BETWEEN ? AND ? ORDER BY rowid DESC",
                                          {qint64(request.gm_uid()), qint64(request.player_uid()),
                                           qint64(request.start_time()), qint64(request.end_time())})) {
    // An empty list of kinds lets all of them through.
    if (!request.op().empty() && std::ranges::count(request.op(), row.Int("op")) == 0) continue;
    // total has to go up for each match, also for those outside the page, as it is sent as the
    // total count. With start 2 and count 3, the first two matches are skipped, the next three
    // added and the rest only counted.
    if (total++ < first || response.logs_size() >= request.count()) continue;
    gm::GmOpLog& log = *response.add_logs();
    log.set_id(row.Number("id"));
    log.set_op(row.Int("op"));
    log.set_gm_uid(row.Number("gm_uid"));
    log.set_gm_name(row.Text("gm_name").toStdString());
    log.set_player_uid(row.Number("player_uid"));
    log.set_player_name(row.Text("player_name").toStdString());
    log.set_desc(row.Text("what").toStdString());
    log.set_reason(row.Text("reason").toStdString());
    log.set_time(row.Number("time"));
  }
  response.set_total_count(total);
  return 0;
}

}  // namespace

// A punishment is over in the very second of its until, as the comparison is strict.
std::optional<Punishment> PunishmentOf(Service& service, qint64 uid, Forbidden what) {
  const auto row =
      service.store().One("SELECT until, reason FROM punishments WHERE uid = ? AND kind = ? AND until > ?",
                          {uid, static_cast<int>(what), QDateTime::currentSecsSinceEpoch()});
  return row ? std::optional(Punishment{row->Number("until"), row->Text("reason")}) : std::nullopt;
}

// The names are stored beside the uids, so an old entry shows what both were called at the time.
// The values go in by position and must keep the order of the columns in AddPunishments.
void LogOperation(Service& service, int op, const Player& moderator, const Player& player,
                  const QString& what, const QString& reason) {
  service.store().Run("INSERT INTO operations VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
                      {op, moderator.uid, moderator.name, player.uid, player.name, what, reason,
                       QDateTime::currentSecsSinceEpoch()});
}

void AddPunishments(Service& service) {
  using namespace proto::gm;
  // Forbid's ON CONFLICT depends on this primary key. Without it, a repeated punishment could not
  // extend the row that is there.
  service.store().Define(
      "punishments (uid INTEGER, kind INTEGER, until INTEGER, reason TEXT, PRIMARY KEY (uid, kind))");
  service.store().Define(
      "operations (op INTEGER, gm_uid INTEGER, gm_name TEXT, player_uid INTEGER, player_name TEXT, what "
      "TEXT, reason TEXT, time INTEGER)");
  // The web sign-in takes him, as it has no words for it. The gateway tells him why he gets no further.
  service.players().banOf = [&service](qint64 uid) { return BanWords(service, uid); };
  // The table is asked at each call, so a mute that was lifted or has run out needs no resetting
  // in the gate.
  ChatGate::Of(service).muteOf = [&service](qint64 uid) -> std::optional<ChatGate::Mute> {
    const auto mute = PunishmentOf(service, uid, Forbidden::Chat);
    return mute ? std::optional(ChatGate::Mute{mute->until, mute->reason}) : std::nullopt;
  };

  // Added with On rather than OnModerator, as ordinary players have to get an answer too, with
  // ROLE_PLAYER. A request without a uid asks about the caller.
  service.On<GmGetPermissionRequest, GmGetPermissionResponse>(
      ConstCfg::GM_SVR, MTID_GM_GET_PERMISSION, [&](const Call& call, const auto& request, auto& response) {
        const qint64 uid = request.uid() ? request.uid() : call.uid;  // who moderates is no secret
        const Player* player = service.players().Find(uid);
        response.set_result(0);
        response.set_is_gm(player && player->IsModerator());
        response.set_role(response.is_gm() ? ROLE_OM : ROLE_PLAYER);
        response.set_uid(uid);
      });
  // Chat and sign-in have request fields with names of their own, so they can't go through
  // AddSimplePunishment.
  OnModerator<GmPunishJinYanRequest, GmPunishJinYanResponse>(
      service, MTID_GM_JINYAN, [&](const Player& moderator, const auto& request, auto&) {
        return Forbid(service, moderator, request.pn_uid(), Forbidden::Chat, request.pn_time_sec(),
                      request.reason());
      });
  OnModerator<GmPunishRelieveJinYanRequest, GmPunishRelieveJinYanResponse>(
      service, MTID_GM_RELIEVE_JINYAN, [&](const Player& moderator, const auto& request, auto&) {
        return Allow(service, moderator, request.pn_uid(), Forbidden::Chat, GM_OP_UNMUTE);
      });
  OnModerator<GmForbidLoginRequest, GmForbidLoginResponse>(
      service, MTID_GM_FORBID_LOGIN, [&](const Player& moderator, const auto& request, auto&) {
        return Forbid(service, moderator, request.forbid_uid(), Forbidden::SignIn, request.forbid_time_s(),
                      request.reason());
      });
  OnModerator<GmUnforbidLoginRequest, GmUnforbidLoginResponse>(
      service, MTID_GM_UNFORBID_LOGIN, [&](const Player& moderator, const auto& request, auto&) {
        return Allow(service, moderator, request.unforbid_uid(), Forbidden::SignIn, GM_OP_UNBAN);
      });
  AddSimplePunishment<GmForbidModifySignatureRequest, GmForbidModifySignatureResponse,
                      GmUnForbidModifySignatureRequest, GmUnForbidModifySignatureResponse>(
      service, MTID_GM_FORBID_MODIFY_SIGNATURE, Forbidden::NewSignature, GM_OP_UNFORBID_SIGNATURE);
  AddSimplePunishment<GmForbidModifyAvatarRequest, GmForbidModifyAvatarResponse,
                      GmUnForbidModifyAvatarRequest, GmUnForbidModifyAvatarResponse>(
      service, MTID_GM_FORBID_MODIFY_AVATAR, Forbidden::NewHead, GM_OP_UNFORBID_AVATAR);
  AddSimplePunishment<GmForbidCallGmRequest, GmForbidCallGmResponse, GmUnForbidCallGmRequest,
                      GmUnForbidCallGmResponse>(service, MTID_GM_FORBID_CALL_GM, Forbidden::Calling,
                                                GM_OP_UNFORBID_CALL_GM);
  OnModerator<PunishNotifyRequest, PunishNotifyResponse>(
      service, MTID_GM_PUNISH_NOTIFY_REQUEST, [&](const Player& moderator, const auto& request, auto&) {
        return TellRooms(service, moderator, request);
      });
  // The caller isn't part of the search, so a moderator can also look up what the others did.
  OnModerator<GmGetOpLogRequest, GmGetOpLogResponse>(
      service, MTID_GM_GET_OP_LOG, [&](const Player&, const auto& request, auto& response) {
        return FindOperations(service.store(), request, response);
      });
}
