#pragma once

#include "engine/literals.h"
#include "net/gateway/fgw_net_events.h"

// Events of Msgs about the room in which a real game is recorded.
struct RecordChessMsg {
  inline static const QString RECORD_CHESS_CREATE_ROOM =
      u"RECORD_CHESS_CREATE_ROOM"_s;  // the shared reply, if one came
  inline static const QString RECORD_CHESS_MODIFY_INFO = u"RECORD_CHESS_MODIFY_INFO"_s;  // the error code
  inline static const QString RECORD_CHESS_GET_ROOM = u"RECORD_CHESS_GET_ROOM"_s;        // the shared reply
  inline static const QString MTID_SC_SET_LIVE_RESULT = u"MTID_SC_SET_LIVE_RESULT"_s;  // a LiveResultResponse
  // Another device went on with the game while this one stored moves without a link: what the server has, a
  // shared EnterRecordChessRoomResponse. One of the two lists has to be chosen.
  inline static const QString RECORD_CHESS_TWO_LISTS = u"RECORD_CHESS_TWO_LISTS"_s;
  // A PutStone after a move, 1 after a retraction.
  inline static const QString MTID_CS_LIVE_REFRESH_BOARD = u"MTID_CS_LIVE_REFRESH_BOARD"_s;
};

struct LiveResultResponse {
  int ErrorCode = 0;
  quint32 Uid = 0;
  int RoomNo = 0, Winner = 0, Points = 0;
};

// The replies of the record-chess server. Entering a room rebuilds the record room and opens its screen.
struct LiveNetEvents {
  static void Init();
  static void Process(const FgwReply& reply);
  static bool IsInLivingView() { return false; }  // a recorded game never opens the watchers' screen
};
