// The server of the battle rooms (20031).
#include "service/problems_versus/battle_server.h"

#include "engine/literals.h"
#include "net/messages/error.pb.h"
#include "service/game/game_server.h"

// Open uses service_, so the server has to be fetched through here first.
BattleServer& BattleServer::Of(Service& service) {
  BattleServer& server = service.State<BattleServer>();
  server.service_ = &service;
  return server;
}

BattleRoom& BattleServer::Open(BattleRoom::Setup setup) {
  // Leaving the old room first keeps a player in one room at a time. RoomOf relies on that, as it
  // returns the first room that seats him.
  for (const qint64 uid : setup.players) {
    if (BattleRoom* last = RoomOf(uid)) last->Leave(uid);
    if (const auto game = GameServer::Of(*service_).RoomOf(uid)) game->GoElsewhere(*game->SeatOf(uid));
  }
  // The id must be set before the room is built, because its constructor copies it into the room
  // key.
  setup.id = ++lastId_;
  return rooms_.try_emplace(lastId_, *service_, std::move(setup)).first->second;
}

// Finds persons who haven't left; a house uid gives null. Don't keep the pointer across Advance,
// which erases closed rooms.
BattleRoom* BattleServer::RoomOf(qint64 uid) {
  for (auto& [id, room] : rooms_)
    if (room.Seats(uid)) return &room;
  return nullptr;
}

// Also true for a player who has done his last problem while the race goes on, and during the wait
// after GoDown; false once the race is over.
bool BattleServer::IsRacing(qint64 uid) {
  const BattleRoom* room = RoomOf(uid);
  return room && room->IsRunning();
}

// The house is counted with the persons, while rooms that wait for a rematch are not counted.
int BattleServer::People(int matchType) const {
  int people = 0;
  for (const auto& [id, room] : rooms_)
    if (room.IsRunning() && room.GetSetup().matchType == matchType) people += room.People();
  return people;
}

void BattleServer::Advance(double seconds) {
  for (auto& [id, room] : rooms_) room.Advance(seconds);
  // Erasing waits until the loop is done, so it can't upset the iteration. Rooms closed by a
  // request in between go here as well.
  std::erase_if(rooms_, [](const auto& entry) { return entry.second.IsClosed(); });
}

void BattleServer::GoDown(int seconds) {
  for (auto& [id, room] : rooms_) room.GoDown(seconds);
}

namespace {

// A request of somebody who sits in the room that it names. The handler gives the result code.
template <class Request, class Response, class Handler>
void OnSeated(Service& service, int messageId, Handler handler) {
  service.On<Request, Response>(
      ConstCfg::SVR_TYPE_GAME_LDVS, messageId,
      [&service, handler](const Call& call, const Request& request, Response& response) {
        int roomId;
        // Some requests carry the room's id directly and others inside a room key; the compiler
        // picks the branch by which field the type has.
        if constexpr (requires { request.room_id(); }) {
          roomId = request.room_id();
        } else {
          roomId = request.room_key().room_id();
        }
        // The room is looked up by the caller and then compared with the id he named. So a handler
        // gets only rooms in which he has a seat, as the methods of BattleRoom require.
        BattleRoom* room = BattleServer::Of(service).RoomOf(call.uid);
        if (!room || room->Key().room_id() != roomId)
          return response.set_result(proto::error::NEC_LDVS_NO_SUCH_ROOM);
        *response.mutable_room_key() = room->Key();
        response.set_result(handler(*room, call.uid, request, response));
      });
}

template <class Request, class Response>
void OnCard(Service& service, int messageId, int kind) {
  OnSeated<Request, Response>(
      service, messageId, [kind](BattleRoom& room, qint64 uid, const Request& request, Response& response) {
        const int result = room.PlayCard(uid, kind, request.exercise_idx().exercise_idx());
        *response.mutable_exercise_idx() = request.exercise_idx();
        // Only some card replies have a question. It is read after PlayCard, which may have
        // swapped the problem or restarted its clock.
        if constexpr (requires { response.question_info(); })
          if (result == 0) *response.mutable_question_info() = room.QuestionOf(uid);
        return result;
      });
}

// For the tour: the player gets all his problems right, and the others' time runs on to the end.
bool LetWin(BattleServer& server, qint64 uid) {
  BattleRoom* room = server.RoomOf(uid);
  if (!room) return false;
  ldvs::QuestionAnswerStatus answer;
  answer.set_answer_result(ldvs::E_ART_CORRECT);
  // Ends when Report refuses: after the last problem the seat is no longer racing, and Report
  // checks that before the index. No clock moves between the reports, so his time used stands
  // still.
  do {
    answer.set_idx(room->QuestionOf(uid).question().idx());
  } while (room->Report(uid, answer) == 0);
  while (room->State() == ldvs::E_GS_PLAYING) room->Advance(1);
  return true;
}

}  // namespace

void AddBattleServer(Service& service) {
  using namespace proto::game_ldvs;
  using namespace proto::game_skill;
  OnSeated<EnterRoomRequest, EnterRoomResponse>(
      service, LDVS_ENTER_ROOM_REQUEST,
      [](BattleRoom& room, qint64 uid, const auto&, auto& response) { return room.Enter(uid, response); });
  OnSeated<ReportAnswerResultRequest, ReportAnswerResultResponse>(
      service, LDVS_REPORT_ANSWER_RESULT_REQUEST,
      [](BattleRoom& room, qint64 uid, const auto& request, auto& response) {
        const int result = room.Report(uid, request.answer_result());
        *response.mutable_answer_result() = request.answer_result();
        // Asked for after Report has moved the index, so it is the next problem; a refused report
        // gets none.
        if (result == 0) *response.mutable_next_question() = room.QuestionOf(uid);
        return result;
      });
  OnSeated<AgreeRestartRequest, AgreeRestartResponse>(
      service, LDVS_AGREE_RESTART_REQUEST, [](BattleRoom& room, qint64 uid, const auto& request, auto&) {
        return room.Agree(uid, request.is_agree());
      });
  OnSeated<ExitRoomRequest, ExitRoomResponse>(service, LDVS_EXIT_ROOM_REQUEST,
                                              [](BattleRoom& room, qint64 uid, const auto&, auto&) {
                                                room.Leave(uid);
                                                return 0;
                                              });
  OnCard<FengHuangNiePanRequest, FengHuangNiePanResponse>(service, LDVS_FENG_HUANG_NIE_PAN,
                                                          EST_FengHuangNiePan);
  OnCard<QiShenFuTiRequest, QiShenFuTiResponse>(service, LDVS_QI_SHEN_FU_TI, EST_QiShenFuTi);
  OnCard<YiHuaJieMuRequest, YiHuaJieMuResponse>(service, LDVS_YI_HUA_JIE_MU, EST_YiHuaJieMu);
  OnCard<DouZhuanXingYiRequest, DouZhuanXingYiResponse>(service, LDVS_DOU_ZHUAN_XING_YI, EST_DouZhuanXingYi);
  // Registered without OnSeated, so it is answered for callers without a room too.
  service.On<ldvs::HeartBeatRequest, ldvs::HeartBeatResponse>(
      ConstCfg::SVR_TYPE_GAME_LDVS, LDVS_HEART_BEAT_REQUEST,
      [](const Call&, const auto&, auto& response) { response.set_result(0); });

  BattleServer& server = BattleServer::Of(service);
  // Signing off doesn't give up a race: LoseTouch keeps the seat until the race is over.
  QObject::connect(&service, &Service::SignedOff, &service, [&server](qint64 uid) {
    if (BattleRoom* room = server.RoomOf(uid)) room->LoseTouch(uid);
  });
  // The field winner holds the uid of a player; 404 means that he sits in no room.
  service.Control(u"race"_s, [&server](const WebRequest& request) {
    return WebReply::Status(LetWin(server, request.Field(u"winner"_s).toLongLong()) ? 200 : 404);
  });
  constexpr double kBeat = 0.2;
  // The rooms are told the length of the beat rather than a measured time, so the interval and the
  // argument must stay the same value.
  service.Every(kBeat, [&server] { server.Advance(kBeat); });
}
