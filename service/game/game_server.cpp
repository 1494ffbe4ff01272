// The game server (31000): finds the player's room, asks it, and answers.
#include "service/game/game_server.h"

#include <QDateTime>
#include <QElapsedTimer>

#include "engine/literals.h"
#include "net/messages/error.pb.h"
#include "service/game/house_player.h"
#include "service/problems_versus/battle_server.h"

using namespace proto::game;

namespace {

// The timer's interval alone. Advance gets the time really measured between two ticks, so a late
// tick makes the game clocks jump a little but not lag.
constexpr double kTickSeconds = 0.2;

// The prefix of the openId is the one mark of a house account; AddHousePlayers gives it, and
// IsHousePlayer and FindHousePlayer go by it.
bool IsHouseName(const QString& openId) {
  return openId.startsWith(u"house-");
}

}  // namespace

// The first call finds service_ still null, sets it and then adds the house players, who need it.
// Later calls find it set and return the same object, so every feature can call this in any order.
GameServer& GameServer::Of(Service& service) {
  auto& server = service.State<GameServer>();
  if (!std::exchange(server.service_, &service)) server.AddHousePlayers();
  return server;
}

void GameServer::AddHousePlayers() {
  // The openId is made from the grade, so the grades here must differ: of two seeds with the same
  // grade the second would count as present already and not be added.
  const struct {
    const char *name, *englishName;
    int grade, avatar;
  } seeds[] = {{"竹里馆", "Bamboo", 3, 3},   {"半日闲", "Idle", 8, 5},   {"石上泉", "Spring", 13, 7},
               {"棋声碎", "Clatter", 17, 2}, {"云深处", "Cloud", 20, 9}, {"一灯明", "Lamp", 24, 11}};
  for (const auto& seed : seeds) {
    Player player;
    player.openId = u"house-%1"_s.arg(seed.grade);
    player.name = QString::fromUtf8(seed.name);
    player.englishName = QString::fromUtf8(seed.englishName);
    player.grade = seed.grade;
    player.avatar = seed.avatar;
    player.money = 1000000;
    player.registerTime = QDateTime(QDate(2020, 1, 1), QTime(0, 0), Qt::UTC).toSecsSinceEpoch();
    // An account that is there already is left as it is, with its money and grade, so this can run
    // again on players that were kept.
    if (!service_->players().FindByOpenId(player.openId)) service_->players().Add(player);
  }
}

bool GameServer::IsHousePlayer(qint64 uid) const {
  const Player* player = service_->players().Find(uid);
  return player && IsHouseName(player->openId);
}

// Takes the free house player whose grade is nearest: for grade 10 that is 8 (distance 2) before
// 13 (distance 3). At equal distance, as for 15 between 13 and 17, the one met first stays, since
// only a smaller distance replaces him. Returns 0 if none is free.
qint64 GameServer::FindHousePlayer(int grade) const {
  const Player* best = nullptr;
  for (const auto& [uid, player] : service_->players().All()) {
    // A house account that is signed in through a client is passed over as well, or the engine and
    // a person would play for the same uid.
    if (!IsHouseName(player.openId) || IsPlaying(uid) || service_->IsOnline(uid)) continue;
    if (!best || std::abs(player.grade - grade) < std::abs(best->grade - grade)) best = &player;
  }
  return best ? best->uid : 0;
}

// The uid must belong to a known player who has a seat in this room, as both lookups are used
// without a check.
void GameServer::SeatHousePlayer(GameRoom& room, qint64 uid) {
  // Two grades make one step of strength, rounded down: grade 3 gives 1, grade 13 gives 6. The
  // result is cut off at the engine's strongest level.
  const int strength = std::min(service_->players().Find(uid)->grade / 2, GnuGo::kStrongest);
  room.SeatOf(uid)->house = std::make_unique<HousePlayer>(engine_, strength, housePace);
}

// Whatever id the caller has set is overwritten. Ids count up from 1 and aren't used twice by the
// same GameServer.
std::shared_ptr<GameRoom> GameServer::Open(GameRoom::Setup setup) {
  setup.id = ++lastId_;
  const auto room = std::make_shared<GameRoom>(*service_, engine_, setup);
  rooms_[setup.id] = room;
  // The listeners run before roomOf_ changes: they find the new room in Rooms(), while RoomOf
  // still gives each player's previous one.
  for (const auto& hear : onOpened) hear(*room);
  for (const qint64 uid : setup.players) {
    // The previous room must be looked up before the next line replaces its id. It closes an open
    // rematch question there, so the former opponent doesn't wait for someone who has left.
    if (const auto old = RoomOf(uid)) old->GoElsewhere(*old->SeatOf(uid));
    roomOf_[uid] = setup.id;
  }
  return room;
}

// An id in roomOf_ can outlive its room, because Advance erases from rooms_ alone. So both steps
// may fail, and either way there is no room.
std::shared_ptr<GameRoom> GameServer::RoomOf(qint64 uid) const {
  const auto id = roomOf_.find(uid);
  if (id == roomOf_.end()) return nullptr;
  const auto room = rooms_.find(id->second);
  return room == rooms_.end() ? nullptr : room->second;
}

// The id alone isn't enough: a new GameServer counts from 1 again, so a key from before could hit
// another game. The creation time tells them apart.
std::shared_ptr<GameRoom> GameServer::RoomAt(const RoomKey& key) const {
  const auto room = rooms_.find(key.room_id());
  const bool isHere = room != rooms_.end() && key.server_type() == ConstCfg::GAME_SVR &&
                      room->second->Key().create_time() == key.create_time();
  return isHere ? room->second : nullptr;
}

// A room whose game has ended stays for a possible rematch in the state RGS_FREE; its players
// don't count as playing.
bool GameServer::IsPlaying(qint64 uid) const {
  const auto room = RoomOf(uid);
  return room && !room->IsOver() && room->State() != proto::room::RGS_FREE;
}

bool GameServer::IsBusy(qint64 uid) const {
  return IsPlaying(uid) || BattleServer::Of(*service_).IsRacing(uid);
}

void GameServer::Advance(double seconds) {
  const auto rooms = rooms_;  // a game that starts meanwhile waits
  // Walking through the copy also makes it possible to erase from rooms_ in the loop, and its
  // shared pointers keep a room alive until the loop is done with it.
  for (const auto& [id, room] : rooms) {
    room->Advance(seconds);
    if (room->IsOver()) rooms_.erase(id);
  }
}

// The rooms stay in rooms_ and keep their players; being down is a state of the room, which Serve
// asks for before it lets a request in.
void GameServer::GoDown(double seconds) {
  for (const auto& [id, room] : rooms_) {
    room->GoDown(seconds);
    room->Flush();
  }
}

namespace {

// Hears the players' requests, each in the room of its player.
class Desk {
 public:
  explicit Desk(Service& service) : service_(service), server_(GameServer::Of(service)) {}

  // Requests about the game itself, with the result alone as answer.
  template <class Request, class Response>
  void Take(int messageId, int (GameRoom::*ask)(GameRoom::Seat&, const Request&)) {
    // Binds a method of GameRoom to a message: decode, ask, send the result. A body that can't be
    // decoded gets no reply. The lambda refers to the service itself and not to the Desk, which is
    // gone when requests come in.
    Serve(messageId, [&service = service_, ask](GameRoom& room, GameRoom::Seat& seat, const Call& call) {
      const auto request = NetMessage::DecodeProto<Request>(call.body);
      if (!request) return;
      Response response;
      response.set_result((room.*ask)(seat, *request));
      service.Reply(call, response);
    });
  }
  // `serve` answers by itself. While the game server is down, only who asks whether it is back is heard.
  using Handler = std::function<void(GameRoom&, GameRoom::Seat&, const Call&)>;
  void Serve(int messageId, Handler serve) {
    // The Desk is copied into the handler, since the one in AddGameServer ends with that function.
    // The copy holds two references, so it is cheap and sees the same server.
    service_.OnCall(ConstCfg::GAME_SVR, messageId, [desk = *this, serve](const Call& call) {
      // The room is looked up anew for each call, as a player changes rooms between games. The
      // shared pointer keeps it alive until the handler is through.
      const auto room = desk.server_.RoomOf(call.uid);
      if (!room) return desk.SayNoRoom(call);
      if (room->IsDown() && call.messageId != GC_GAME_RECOVER_READY) return;
      GameRoom::Seat& seat = *room->SeatOf(call.uid);
      // The seat is brought back before the handler sees it. Flush comes last, so where the
      // handler replies at once, the reply goes out before what the room still has to send.
      room->Return(seat);
      serve(*room, seat, call);
      room->Flush();
    });
  }

 private:
  void SayNoRoom(const Call& call) const {
    GameRoomOpErrorCode error;
    error.set_error_code(proto::error::NEC_ROOM_NOT_EXIST);
    // The error goes out as GS_OP_ERROR, not as the answer type of the request, so it carries the
    // id of the message that failed.
    error.set_message_id(static_cast<quint32>(call.messageId));
    error.set_server_type(ConstCfg::GAME_SVR);
    error.set_server_id(GameServer::kServerId);
    service_.Reply(call, error, GS_OP_ERROR);
  }

  Service& service_;
  GameServer& server_;
};

// Both message types are named in each line because the response can't be deduced from the method,
// whose result is a plain int.
void AddMoves(Desk& desk) {
  desk.Take<RecoverReadyRequest, GameSvrRoomMsgResponse>(GC_READY_REQUEST, &GameRoom::Ready);
  desk.Take<SetPieceRequest, SetPieceResponse>(GC_SET_PIECE_REQUEST, &GameRoom::Move);
  desk.Take<SkipSetPieceRequest, SkipSetPieceResponse>(GC_SKIP_SET_PIECE_REQUEST, &GameRoom::Pass);
  desk.Take<UndoSetPieceRequest, UndoSetPieceResponse>(GC_UNDO_SET_PIECE_REQ_REQUEST, &GameRoom::AskTakeBack);
  desk.Take<UndoSetPieceAnswerRequest, UndoSetPieceAnswerResponse>(GC_UNDO_SET_PIECE_ANSWER_REQUEST,
                                                                   &GameRoom::AnswerTakeBack);
}

void AddNegotiations(Desk& desk, Service& service) {
  desk.Take<CalculateRequest, CalculateResponse>(GC_CALCULATE_REQUEST, &GameRoom::AskCount);
  desk.Take<CalculateAnswerRequest, CalculateAnswerResponse>(GC_CALCULATE_ANSWER_REQUEST,
                                                             &GameRoom::AnswerCount);
  desk.Take<DrawRequest, DrawResponse>(GC_DRAW_REQUEST, &GameRoom::AskDraw);
  desk.Take<DrawAnswerRequest, DrawAnswerResponse>(GC_DRAW_ANSWER_REQUEST, &GameRoom::AnswerDraw);
  desk.Take<GiveUpRequest, GiveUpResponse>(GC_GIVE_UP_REQUEST, &GameRoom::Resign);
  desk.Take<JudgmentFormsRequest, JudgmentFormsResponse>(GC_JUDGMENT_FORMS_REQUEST, &GameRoom::AskTerritory);
  desk.Take<ContinueGameRequest, ContinueGameResponse>(GC_CONTINUE_GAME_REQUEST, &GameRoom::AskRematch);
  desk.Take<ContinueGameAnswerRequest, ContinueGameAnswerResponse>(GC_CONTINUE_GAME_ANSWER_REQUEST,
                                                                   &GameRoom::AnswerRematch);
  desk.Take<ContinueGameCancelRequest, ContinueGameCancelResponse>(GC_CONTINUE_GAME_CANCEL,
                                                                   &GameRoom::CancelRematch);
  // The verdict may come long after this handler has returned, so Take, which replies at once,
  // doesn't fit. The call is copied into the callback to address the reply later.
  desk.Serve(GC_AI_JUDGE_REQUEST, [&service](GameRoom& room, GameRoom::Seat& seat, const Call& call) {
    room.AskVerdict(seat, [&service, call](int result) {
      AiJudgeResponse response;
      response.set_result(result);
      service.Reply(call, response);
    });
  });
}

void AddState(Desk& desk, Service& service) {
  desk.Serve(GC_HEART_BEAT_REQUEST, [&service](GameRoom& room, GameRoom::Seat&, const Call& call) {
    proto::game::HeartBeatResponse response;
    if (const auto request = NetMessage::DecodeProto<proto::game::HeartBeatRequest>(call.body))
      response.set_client_time_us(request->client_time_us());
    // Milliseconds brought to microseconds: the unit is what the field wants, the precision stays
    // at a millisecond.
    response.set_server_time_us(QDateTime::currentMSecsSinceEpoch() * 1000);
    response.mutable_check_syn()->set_syn_seq_id(room.Sequence());
    *response.mutable_room_key() = room.Key();
    service.Reply(call, response);
  });
  desk.Serve(GC_FETCH_GAME_COUNTDOWN_REQUEST, [&service](GameRoom& room, GameRoom::Seat&, const Call& call) {
    FetchGameCountdownResponse response;
    response.set_result(0);
    for (const GameRoom::Seat& seat : room.Seats()) *response.add_countdowns() = room.Countdown(seat);
    service.Reply(call, response);
  });
  desk.Serve(GC_FETCH_GAME_ENV_REQUEST, [&service](GameRoom& room, GameRoom::Seat&, const Call& call) {
    service.Reply(call, room.Environment());
  });
  desk.Serve(GC_RECONNECT_GAME_REQUEST, [&service](GameRoom& room, GameRoom::Seat&, const Call& call) {
    ReconnectGameResponse response;
    response.set_result(0);
    *response.mutable_game_env() = room.Environment();
    service.Reply(call, response);
  });
  // The one request that Serve lets through while the room is down.
  desk.Serve(GC_GAME_RECOVER_READY, [&service](GameRoom& room, GameRoom::Seat& seat, const Call& call) {
    RecoverReadyResponse response;
    response.set_result(room.ComeBack(seat));
    // The client gets a point in time, not a duration. Fractions are dropped: with 7.9 seconds
    // left it is now plus 7.
    if (response.result() == 0)
      response.set_recover_time_s(QDateTime::currentSecsSinceEpoch() +
                                  static_cast<qint64>(room.RecoveryLeft()));
    service.Reply(call, response);
  });
}

}  // namespace

void AddGameServer(Service& service) {
  GameServer& server = GameServer::Of(service);
  Desk desk(service);
  AddMoves(desk);
  AddNegotiations(desk, service);
  AddState(desk, service);

  // No request is being served here, so nobody else would flush the room after Leave.
  QObject::connect(&service, &Service::SignedOff, &service, [&server](qint64 uid) {
    if (const auto room = server.RoomOf(uid)) {
      room->Leave(*room->SeatOf(uid));
      room->Flush();
    }
  });
  // A client that was started anew, or on another device, doesn't show what the last one was asked.
  QObject::connect(&service, &Service::SignedIn, &service, [&server](qint64 uid) {
    if (const auto room = server.RoomOf(uid)) room->SeatOf(uid)->missedQuestion = true;
  });
  // For tests: restart=SECONDS takes all games down for that long, advance=SECONDS hurries their clocks,
  // knives=now has each knife that is left fly with its player's next stone.
  service.Control(u"games"_s, [&server](const WebRequest& request) {
    // Text that isn't a number counts as 0 and does nothing, like a negative value. The limit of a
    // day keeps the loop below to 86400 steps.
    const auto seconds = [&](const char* field) {
      return std::min(request.Field(QLatin1String(field)).toDouble(), 24 * 3600.0);
    };
    if (seconds("restart") > 0) server.GoDown(seconds("restart"));
    // Goes in steps of a second at most, so that what is due in between happens in its order:
    // advance=2.5 makes steps of 1, 1 and 0.5.
    for (double left = seconds("advance"); left > 0; --left) server.Advance(std::min(left, 1.0));
    if (request.Field(u"knives"_s) == u"now")
      for (const auto& [id, room] : server.Rooms())
        for (GameRoom::Seat& seat : room->Seats()) seat.knifeAt = std::min(seat.knifeAt, 1);
    return Json::MakeMap({{"result", 0}});
  });
  // Moved along by the timer's own copy: restart gives the milliseconds since the last tick and
  // begins the next measurement at once, so no time is lost between ticks.
  QElapsedTimer clock;
  clock.start();
  service.Every(kTickSeconds, [&server, clock]() mutable { server.Advance(clock.restart() / 1000.0); });
}
