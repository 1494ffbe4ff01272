#pragma once

namespace proto {
class UndoSetPieceResponse;
}

// What the adapter tells about the room in which a game is being recorded.
struct NEXALiveProcess {
  // Takes the move back there; with `dispatch` the listeners of MTID_SC_UNDO_SET_PIECE_OTHER get an
  // UnDoSetPieceResponse.
  static void OnUndoSetPieceResponse(const proto::UndoSetPieceResponse& reply, bool dispatch);
};
