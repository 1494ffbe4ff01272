#pragma once

#include "game_records/record.h"
#include "platform/adapter/native_record.h"

// The state of the game that a request to the game server acts on.
struct TagCheckSyn {
  qint16 status = 0;
  qint32 sequenceId = 0, checksum = 0;
};

class NEXASend {
 public:
  // Packs a ReqMsgTV, with the check in those bodies that carry one, and sends it. One that can't be packed
  // stays.
  static void SendGameMessage(Record& request, const TagCheckSyn& check = {});
  static void SendMessage(const NativeRecord& record);
};
