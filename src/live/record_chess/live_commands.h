#pragma once

#include <QString>

#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "live/messages/record_chess.pb.h"
#include "ui/shell/awaited_page.h"

// The settings of a room in which a real game is recorded.
struct StartRecordMessage {
  QString GameName, BlackPlayerName, WhitePlayerName;
  int GameRule = 0;       // 0 Chinese, 1 Japanese
  int GameCondition = 0;  // the handicap
  bool IsLive = false, IsVideo = false;
  QString warningNumber;
  int liveDelay = 0;  // moves that watchers are behind
};

// The requests to the record-chess server. LiveNetEvents takes the answers.
class LiveCommands : public SingletonBase<LiveCommands> {
 public:
  using RoomKey = proto::game::RoomKey;
  static int Komi(bool chineseRule, int handicap);  // in hundredths

  void CreateLiveRoomEx(qint64 uid, const StartRecordMessage& room);
  void ModifyRoomInfo(qint64 uid, const StartRecordMessage& room, const RoomKey& key);
  void GetRoomList(qint64 uid);
  void EnterRoom(qint64 uid, const RoomKey& key);
  static constexpr int kEntering = 2;  // the record room's connect status until that is answered
  // To see what the server has. The mark of the last list that was sent comes back: see RecordBookCommand.
  void EnterAgain(qint64 uid, const RoomKey& key, const QString& mark);
  // The mark comes back when the server has taken them.
  void UpdateChess(qint64 uid, const RoomKey& key, const std::vector<proto::game::SetPieceNotify>& moves,
                   const QString& mark);
  void SetLiveResult(qint64 uid, const RoomKey& key, int winner, int points, int endType);

  // The link broke, and another device may have gone on with the game: its moves would be lost if the list
  // were sent before the server's has been seen.
  bool mustLook = false;

  std::optional<AwaitedPage> awaited;  // what a press asked for last: the list of rooms, or a new one
};
