#pragma once

#include <QCryptographicHash>
#include <QString>

#include <optional>

#include "board/rooms/operate_array.h"
#include "game/messages/game.pb.h"

class LiveRoom;

// The recorder's own changes to the record room. After each the room's list of moves is made anew from its
// record, stored on the device and sent whole, so the three can't drift apart. False: he isn't the room's
// recorder, or there was nothing to do.
struct RecordBookCommand {
  // Takes the place of all moves after the viewed one. One that the rules refuse changes nothing.
  static bool OnDropPiece(int x, int y, StoneColor color, LiveRoom& room);
  static bool OnRetract(LiveRoom& room);  // the viewed move and all after it
  static void CutAfterView(LiveRoom& room);

  // The server's list takes the place of his own.
  static void TakeOver(LiveRoom& room, const std::vector<proto::game::SetPieceNotify>& moves);

  static bool EndsWithPass(LiveRoom& room);  // and is viewed there
  static void ListMoves(LiveRoom& room);
  static void Keep(LiveRoom& room);  // lists, stores and sends them, the last as soon as it is safe

  // The player may go on with the game on another device. So the lists that the server can have from this one
  // are remembered by their marks: while it still has one of them, what is stored here isn't older.
  template <class Moves>
  static QString MarkOf(const Moves& moves) {
    QByteArray text;
    for (const proto::game::SetPieceNotify& move : moves)
      text += QByteArray::number(move.x()) + ',' + QByteArray::number(move.y()) + ',' +
              QByteArray::number(move.color()) + ';';
    return QString::fromLatin1(QCryptographicHash::hash(text, QCryptographicHash::Md5).toHex().left(12));
  }
  static bool MayBeOurs(const QString& mark);
  static bool IsNewest(const QString& mark);   // nothing was sent after that list
  static void StartFrom(const QString& mark);  // what the server has now
  static void Confirm(const QString& mark);    // it has taken this one: those before it are gone there
  // Whether moves are stored here that were never taken, and that this list of another device's lacks.
  static bool HasUnsent(const proto::game::RoomKey& key,
                        const std::vector<proto::game::SetPieceNotify>& theirs);

  // Each account has its own list and marks on the device.
  static void LoadOwn();
  static std::optional<OperateArray> Stored(const proto::game::RoomKey& key);  // none of another room

  // Enters the room again to see what the server has; LiveNetEvents compares that.
  static void LookAgain(const proto::game::RoomKey& key);
  // The same for the stored moves, open or not, while the server may lack some. Without a link the next one
  // asks.
  static void LookForMissing();
  static void SendStored(const proto::game::RoomKey& key,
                         const QString& mark);  // to a server that has this list
};
