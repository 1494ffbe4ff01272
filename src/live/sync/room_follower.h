#pragma once

#include <QObject>

#include <memory>
#include <string>
#include <vector>

#include "board/rooms/live_room.h"
#include "engine/args.h"
#include "live/messages/broadcast.pb.h"

// Keeps the model of one broadcast room in step with its server. A room is a list of operations, numbered
// from 1, each of which is a notice of the game server. They are applied as they come; when one is missing,
// comes twice or can't be applied, the whole list is asked for, once, and the room is built anew from it. So
// it is after a lost link.
//
// It draws nothing: whoever shows the room hears the signals. Several may follow one room, each with a model
// of its own; the client leaves the room with the last of them.
class RoomFollower : public QObject {
  Q_OBJECT

 public:
  using Operations = std::vector<proto::broadcast::Operation>;
  using Notice = google::protobuf::MessageLite;
  static constexpr int kUnnumbered = -1991;  // of what isn't part of the list, such as the clocks right now

  // For a watcher all stones that come with the start are setup stones, and the players look as they did in
  // the list of rooms. A moderator gets the start as the game server sent it.
  enum class Reader { Watcher, Moderator };

  RoomFollower(const proto::game::RoomKey& key, Reader reader, QObject* parent);
  ~RoomFollower() override;

  const proto::game::RoomKey& Key() const { return key_; }
  const std::shared_ptr<LiveRoom>& Room() const { return room_; }
  bool IsWaiting() const { return isWaiting_; }  // for the whole list; the model may be wrong until then

  void AskForAll();  // again and again until it comes
  void ExtractAllOperationList(const Operations& list);
  void OperateFrame(int seq, int type, const std::string& bytes, bool isload);

  static GameRule GetRule(const proto::game::GameRule& rule);  // throws when a value is missing

 signals:
  void lostStep();  // the whole list is wanted, or has come unasked; the model is still as it was
  void replayed();
  // One operation has taken effect. `notice` is the message of its type.
  void applied(int type, const RoomFollower::Notice& notice, bool isload);
  void closed();

 private:
  void OnMessage(const Args& args);
  void OnOperation(const proto::broadcast::Operation& operation);
  void OnClosed(const Args&);
  void StopWaiting();
  void Take(int seq);
  void CheckSeqError(int seq);
  void Apply(int type, const std::string& bytes, bool isload);

  const proto::game::RoomKey key_;
  const Reader reader_;
  const std::shared_ptr<LiveRoom> room_;
  int lastSeq_ = 0;  // the number of the last operation taken
  bool isWaiting_ = false;
  Operations meanwhile_;  // what came while the whole list was awaited, and may be newer than that
};
