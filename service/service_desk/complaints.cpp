// Players' calls for a moderator, the log of the room that he is called to, and his judgement of its game.
#include <QDateTime>

#include <deque>
#include <ranges>

#include "engine/literals.h"
#include "service/chat/chat_rooms.h"
#include "service/core/china_time.h"
#include "service/game/game_server.h"
#include "service/service_desk/moderators.h"
#include "service/service_desk/punishments.h"
#include "service_desk/messages/gm.pb.h"

namespace gm = proto::gm;

namespace {

// What happened in the latest games, in words.
class RoomLogs {
 public:
  using Lines = std::vector<gm::LogInfo>;

  // Only the latest 200 logs are kept. A game that outlasts 200 later openings loses its log, and
  // further lines for it are dropped without notice.
  void Open(const proto::game::RoomKey& room) {
    constexpr size_t kMostRooms = 200;
    logs_.emplace_back(room, Lines());
    if (logs_.size() > kMostRooms) logs_.pop_front();
  }
  // The search runs from the newest, where running games mostly are. The creation time is compared
  // too, because one room number can serve several games. The pointer holds until that log is
  // dropped.
  Lines* Find(const proto::game::RoomKey& room) {
    for (auto& [key, lines] : logs_ | std::views::reverse)
      if (key.server_type() == room.server_type() && key.room_id() == room.room_id() &&
          key.create_time() == room.create_time())
        return &lines;
    return nullptr;
  }
  void Add(const proto::game::RoomKey& room, const QString& text, qint64 speaker = 0) {
    constexpr size_t kMostLines = 2000;
    Lines* lines = Find(room);
    // A full log keeps its beginning and ignores what follows. A room without a log is no error,
    // so callers needn't check.
    if (!lines || lines->size() >= kMostLines) return;
    gm::LogInfo& line = lines->emplace_back();
    line.set_uid(speaker);
    // Speaker 0 marks an event of the game itself; any other number marks a line of chat.
    line.set_is_chat(speaker != 0);
    line.set_log_msg((ChinaTime(QDateTime::currentSecsSinceEpoch(), u"HH:mm:ss "_s) + text).toStdString());
  }

 private:
  std::deque<std::pair<proto::game::RoomKey, Lines>> logs_;
};

// The moves themselves are on the board.
QString RoomEventWords(int messageId) {
  using namespace proto::game;
  static const std::map<int, QString> words = {
      {GC_START_SET_PIECE_NOTIFY, u"对局开始"_s},        {GC_SKIP_SET_PIECE_NOTIFY, u"停一手"_s},
      {GC_UNDO_SET_PIECE_NOTIFY, u"悔棋已答复"_s},       {GC_OPPONENT_OFFLINE_NOTIFY, u"一方掉线"_s},
      {GC_OPPONENT_RECONNECT_NOTIFY, u"掉线方已回来"_s}, {GC_SET_GAME_RESULT_NOTIFY, u"对局结束"_s},
  };
  // Messages that aren't listed give an empty text, which the caller takes as nothing to log.
  const auto found = words.find(messageId);
  return found == words.end() ? QString() : found->second;
}

void KeepRoomLogs(Service& service) {
  // The callbacks below hold this reference long after the function has returned, so the logs must
  // live as long as the service. Complain and JudgeRoom write into the same ones.
  RoomLogs& logs = service.State<RoomLogs>();
  GameServer::Of(service).onOpened.push_back([&logs](GameRoom& room) {
    logs.Open(room.Key());
    // The log is opened before the line is added, so that the start of the game becomes the first
    // line under its new key. The key is read afresh at each message for the same reason.
    room.witnesses.push_back([&logs, &room](int messageId, const auto&) {
      // Starting may give the room another key, and every rematch does.
      if (messageId == proto::game::GC_START_SET_PIECE_NOTIFY && !logs.Find(room.Key()))
        logs.Open(room.Key());
      if (const QString words = RoomEventWords(messageId); !words.isEmpty())
        logs.Add(room.Key(), u"第%1手：%2"_s.arg(room.Stones()).arg(words));
    });
  });
  // This is an assignment, not an addition to a list as above: another one elsewhere would silence
  // the chat in the logs.
  ChatRooms::Of(service).onSaid = [&logs](const proto::game::RoomKey& room, const Player& speaker,
                                          const QString& line) {
    logs.Add(room, speaker.name + u'：' + line, speaker.uid);
  };
}

// Calls from games that are over keep nobody from calling again.
bool HasTooManyCalls(Service& service, qint64 uid) {
  constexpr int kMostOpen = 5;
  // A call counts as open only while its room can be found and its game is running. A key that
  // cannot be decoded counts as closed.
  const auto isOpen = [&service](const Store::Row& row) {
    const auto room = NetMessage::DecodeProto<proto::game::RoomKey>(row.Bytes("room"));
    const auto game = room ? GameServer::Of(service).RoomAt(*room) : nullptr;
    return game && game->IsRunning();
  };
  return std::ranges::count_if(service.store().Rows("SELECT room FROM complaints WHERE uid = ?", {uid}),
                               isOpen) >= kMostOpen;
}

// The order of the checks matters: a barred player is turned away first, a repeated call is
// answered as a success next, and only a new call is held against the limit. A stored call also
// leaves a line in the room's log.
void Complain(Service& service, const Player& caller, const gm::UserComplaintRequest& request,
              gm::UserComplaintResponse& response) {
  constexpr int kTooMany = 1, kMostKept = 20;
  Store& store = service.store();
  if (const auto barred = PunishmentOf(service, caller.uid, Forbidden::Calling)) {
    response.set_error_code(kNoPrivilege);
    return response.set_forbid_end_time(barred->until);
  }
  // The reason is cut before it is compared and stored, so a long one that is sent twice still
  // matches itself.
  const QString reason = QString::fromStdString(request.reason()).left(300);
  // A client's own report of an advertisement has only the room's number right, which wouldn't lead into it.
  const auto game = GameServer::Of(service).RoomOf(caller.uid);
  // When the caller sits in a room of that number, the room's own full key replaces the client's.
  // Otherwise the key is stored as it was sent.
  const proto::game::RoomKey room =
      game && game->Key().room_id() == request.room_key().room_id() ? game->Key() : request.room_key();
  const QVariantList call{caller.uid, NetMessage::EncodeProto(room), reason};
  response.set_error_code(0);
  // Made again because its answer was lost.
  if (store.One("SELECT id FROM complaints WHERE uid = ? AND room = ? AND reason = ?", call)) return;
  // Were this asked before the search for a repeat, a player with five open calls would get an
  // error for resending the fifth.
  if (HasTooManyCalls(service, caller.uid)) {
    response.set_error_code(kTooMany);
    return response.set_error_msg("您之前的呼叫还在等待网管处理，请稍候");
  }
  store.Run("INSERT INTO complaints (uid, room, reason, time) VALUES (?, ?, ?, ?)",
            call + QVariantList{QDateTime::currentSecsSinceEpoch()});
  // SQLite reads LIMIT -1 as no limit, so this skips the caller's newest 20 calls and deletes the
  // rest: the 21st pushes out the oldest.
  store.Run(
      "DELETE FROM complaints WHERE id IN (SELECT id FROM complaints WHERE uid = ? ORDER BY id DESC LIMIT -1 "
      "OFFSET ?)",
      {caller.uid, kMostKept});
  // The reason starts with a code that the log leaves out: "2对手骂人" becomes "对手骂人", and a code with
  // a minus sign takes two characters.
  service.State<RoomLogs>().Add(room,
                                caller.name + u" 呼叫网管："_s + reason.mid(reason.startsWith(u'-') ? 2 : 1));
}

int ListComplaints(Service& service, gm::GmGetComplaintListResponse& response) {
  // The inner query picks the newest 200, and the outer one turns them round so that the oldest of
  // these comes first.
  for (const Store::Row& row :
       service.store().Rows("SELECT * FROM (SELECT * FROM complaints ORDER BY id DESC "
                            "LIMIT 200) ORDER BY id")) {
    gm::Complaint& complaint = *response.add_complaints();
    complaint.set_id(row.Number("id"));
    complaint.set_uid(row.Number("uid"));
    // A caller who is no longer known keeps his complaint in the list, just without a name.
    if (const Player* player = service.players().Find(complaint.uid()))
      complaint.set_user_name(player->name.toStdString());
    NetMessage::DecodeProto(row.Bytes("room"), complaint.mutable_room_key());
    complaint.set_reason(row.Text("reason").toStdString());
    complaint.set_time(ChinaTime(row.Number("time"), u"MM-dd HH:mm:ss"_s).toStdString());
  }
  return 0;
}

int ReadRoomLog(RoomLogs& logs, const gm::GmGetRoomLogRequest& request, gm::GmGetRoomLogResponse& response) {
  *response.mutable_room_key() = request.room_key();
  const RoomLogs::Lines* lines = logs.Find(request.room_key());
  const int most = request.has_max_size() ? request.max_size() : 512;
  // With 700 lines and no size given, a start of 512 returns the last 188. A negative start counts
  // as 0, and a start past the end or a room without a log gives an empty list, still with result
  // 0.
  for (size_t i = std::max(0, request.start()); lines && i < lines->size() && response.log_list_size() < most;
       ++i)
    *response.add_log_list() = (*lines)[i];
  return 0;
}

int JudgeRoom(Service& service, const Player& moderator, const gm::JudgeGameRequest& request) {
  constexpr int kNoSuchGame = 110101;
  const auto room = GameServer::Of(service).RoomAt(request.room_key());
  const int winner = request.win_color();
  // The range has to be checked before the colour is used as an index below: 0 is a draw, 1 black,
  // 2 white.
  if (!room || !room->IsRunning() || winner < 0 || winner > 2) return kNoSuchGame;
  const QString verdict = QStringList{u"判和"_s, u"判黑胜"_s, u"判白胜"_s}[winner];
  // The verdict is logged before the room is judged, so that it stands above the line about the
  // game's end.
  service.State<RoomLogs>().Add(room->Key(), u"网管"_s + verdict);
  // The operation is logged once for each seated player who is known, so a search by either of
  // them finds it.
  for (const GameRoom::Seat& seat : room->Seats())
    if (const Player* player = service.players().Find(seat.uid))
      LogOperation(service, gm::GM_OP_JUDGE, moderator, *player, verdict);
  room->Judge(static_cast<StoneColor>(winner));
  room->Flush();
  return 0;
}

}  // namespace

void AddComplaints(Service& service) {
  using namespace proto::gm;
  service.store().Define(
      "complaints (id INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER, room BLOB, reason TEXT, time INTEGER)");
  KeepRoomLogs(service);
  // The game server takes those that a client makes by itself, of an advertisement in the chat.
  for (const int server : {ConstCfg::GM_SVR, ConstCfg::GAME_SVR})
    service.On<UserComplaintRequest, UserComplaintResponse>(
        server, MTID_GM_USER_COMPLAINT_REQUEST, [&](const Call& call, const auto& request, auto& response) {
          // A caller who is not known gets the response as it came, with nothing set.
          if (const Player* caller = service.players().Find(call.uid))
            Complain(service, *caller, request, response);
        });
  OnModerator<GmGetComplaintListRequest, GmGetComplaintListResponse>(
      service, MTID_GM_GET_COMPLAINT_LIST,
      [&](const Player&, const auto&, auto& response) { return ListComplaints(service, response); });
  OnModerator<GmDelComplaintRequest, GmDelComplaintResponse>(
      service, MTID_GM_DEL_COMPLAINT, [&](const Player&, const auto& request, auto&) {
        // An id that is already gone deletes nothing and still gives 0, so two moderators may
        // clear the same complaint.
        for (const qint64 id : request.id()) service.store().Run("DELETE FROM complaints WHERE id = ?", {id});
        return 0;
      });
  OnModerator<GmGetRoomLogRequest, GmGetRoomLogResponse>(
      service, MTID_GM_GET_ROOM_LOG_REQUEST, [&](const Player&, const auto& request, auto& response) {
        return ReadRoomLog(service.State<RoomLogs>(), request, response);
      });
  OnModerator<JudgeGameRequest, JudgeGameResponse>(service, MTID_GM_JUDGE_GAME,
                                                   [&](const Player& moderator, const auto& request, auto&) {
                                                     return JudgeRoom(service, moderator, request);
                                                   });
}
