#pragma once

#include <optional>

#include "board/rooms/play_room.h"
#include "game/messages/game.pb.h"

// Turns what the server says about a game into the play room. A message is checked as a whole first: one that
// can't be played leaves the room as it was.
class GameService {
 public:
  using Moves = google::protobuf::RepeatedPtrField<proto::game::StoneMove>;

  static bool NotifyStartGame(const proto::game::StartSetPieceNotify& notify);
  static bool GameRecoonect(const proto::game::FetchGameEnvResponse& env);
  // The moves and passes in order; none when one of them lies off the board.
  static std::optional<Vector<SetPieceAction>> MakeSetpiece(const Moves& moves, int boardSize);

  static bool IsMove(int x, int y, int color, int boardSize);  // whether it lies on the board
  static void SynGameTime(int color,
                          const proto::game::GameCountdownNotify& countdown);  // all four values or none
  static void SynGameTimeOf(qint64 uid, const proto::game::GameCountdownNotify& countdown);  // unknown: white
};
