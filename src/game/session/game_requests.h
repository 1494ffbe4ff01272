#pragma once

#include <QObject>

#include <initializer_list>
#include <memory>
#include <vector>

#include "engine/singleton.h"
#include "net/gateway/fgw_net_events.h"

namespace google::protobuf {
class MessageLite;
}

// What the player has done in the running game, until its server has shown what became of it. After silence
// nobody knows that: the game is fetched first, and what it still lacks is sent again. An answer that comes
// when the matter is settled is kept from the screens.
class GameRequests : public QObject, public SingletonBase<GameRequests> {
 public:
  enum class Kind {
    Deed,      // a stone, a pass, a resignation: stands as long as the board does
    Question,  // to the opponent, who has a while to answer
    Yes,       // to his question
    No,
  };
  void Init();

  template <class Message>
  void Send(int messageId, const Message& message, Kind kind) {
    std::shared_ptr<const google::protobuf::MessageLite> copy = std::make_shared<Message>(message);
    Send(messageId, copy, kind);
  }
  bool IsOpen(int messageId) const;
  void Settle(std::initializer_list<int> messageIds);  // a notice has told what became of them
  void SettleAll() { open_.clear(); }
  void SendLostAgain();  // the game has just been fetched

 private:
  struct Request {
    int messageId;
    std::shared_ptr<const google::protobuf::MessageLite> message;
    Kind kind;
    quint64 game;
    int seq;  // of the board
    double sentAt;
    bool isLost = false, isRepeated = false;
  };
  using RequestPtr = std::shared_ptr<Request>;

  void Send(int messageId, std::shared_ptr<const google::protobuf::MessageLite> message, Kind kind);
  void Send(const RequestPtr& request);
  bool Hear(const RequestPtr& request, const FgwReply& reply);
  static bool FitsGame(const Request& request);
  bool IsOutdated(const RequestPtr& request) const;

  std::vector<RequestPtr> open_;
};
