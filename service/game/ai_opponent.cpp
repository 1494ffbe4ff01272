// The opponent of games against the program (30058). It keeps nothing: every request brings the whole game.
#include "game/messages/ai_svr.pb.h"
#include "service/game/game_server.h"

using namespace proto::ai_svr;

namespace {

constexpr int kPass = 1;

// On false, position may be left half filled. The size is checked before Replay runs, so a board
// of an invalid size is never replayed. Komi isn't read from the request.
bool ReadGame(const GetNextMoveRequest& request, GoPosition* position) {
  position->size = request.broad_size();
  position->komi = 6.5;
  position->next = static_cast<StoneColor>(request.next_color());
  for (const auto& stone : request.set_pieces()) {
    if (!ChessUtil::IsStone(static_cast<StoneColor>(stone.color()))) return false;
    position->moves.push_back({stone.x(), stone.y(), static_cast<StoneColor>(stone.color())});
  }
  BoardData board;
  return proto::game::BoardSize_IsValid(position->size) && ChessUtil::IsStone(position->next) &&
         position->moves.size() <= GoPosition::kMostMoves && position->Replay(&board);
}

// 0, 2, 4 … are the difficulties of the settings, the easiest first.
int Strength(int level) {
  // Level 0 gives 1, 1 gives 3 and 2 gives 5, as far as kStrongest allows. The inner min comes
  // before the doubling, so a huge level can't overflow; level -1 comes out as -1 and is raised to
  // 0.
  return std::clamp(std::min(level, GnuGo::kStrongest) * 2 + 1, 0, GnuGo::kStrongest);
}

}  // namespace

void AddAiOpponent(Service& service) {
  service.On<AIGameInitRequest, AIGameInitResponse>(
      ConstCfg::AI_SVR, AI_SVR_INIT, [](const Call&, const auto& request, auto& response) {
        response.set_err_code(proto::game::BoardSize_IsValid(request.board_size()) ? 0 : COMMON_ERROR);
      });
  service.On<AIGameLeaveRequest, AIGameLeaveResponse>(
      ConstCfg::AI_SVR, AI_SVR_PLAYER_LEAVE,
      [](const Call&, const auto&, auto& response) { response.set_err_code(0); });
  service.OnCall(ConstCfg::AI_SVR, AI_SVR_GET_NEXT_MOVE, [&service](const Call& call) {
    const auto request = NetMessage::DecodeProto<GetNextMoveRequest>(call.body);
    if (!request) return;
    GetNextMoveResponse response;
    // Colour and round are set before the game is checked, so that a refusal carries them too.
    response.set_color(request->next_color());
    response.set_round(request->round());
    GoPosition position;
    if (!ReadGame(*request, &position)) {
      response.set_ret(COMMON_ERROR);
      return service.Reply(call, response);
    }
    // The callback holds its own copies of call and response, since the handler's locals may be
    // gone when the move comes; mutable lets it fill in its copy.
    GameServer::Of(service).Engine().Move(position, Strength(request->ai_level()),
                                          [&service, call, response](const GoMove& move) mutable {
                                            response.set_ret(0);
                                            response.set_flag(move.IsPass() ? kPass : 0);
                                            // A pass leaves both coordinates unset, so a reader
                                            // has to look at the flag first.
                                            if (!move.IsPass())
                                              response.set_pos_x(move.x), response.set_pos_y(move.y);
                                            service.Reply(call, response);
                                          });
  });
}
