#pragma once

#include <QObject>

#include "engine/singleton.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_net_events.h"
#include "net/gateway/reply_table.h"

// The player's yes or no to an open question. One that a broken link has swallowed is given again when the
// link is back; the servers take it once. The player hears of a yes that came too late.
class Answers : public QObject, public SingletonBase<Answers> {
 public:
  void Init();

  template <class Reply, class Request>
  void Give(int serverType, int serverId, int messageId, const Request& request) {
    const auto answer = std::make_shared<Answer>();
    answer->isYes = request.accept();
    answer->send = [=](const std::shared_ptr<void>& context) {
      ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, serverType, serverId, kTimeOut, context);
    };
    answer->isTaken = [](const QByteArray& body) {
      const auto reply = NetMessage::DecodeProto<Reply>(body);
      return reply && Succeeded(*reply);
    };
    Send(answer);
  }

  // Hears each reply of the servers that ask. False for a time-out after which the answer is given again.
  bool IsFinal(const FgwReply& reply);

 private:
  static constexpr double kTimeOut = 10;  // an inviter without a link has some seconds to come back
  struct Answer {
    bool isYes = false;
    std::function<void(const std::shared_ptr<void>&)> send;
    std::function<bool(const QByteArray&)> isTaken;
    double givenAt = 0;
    bool isRepeated = false;
  };
  using AnswerPtr = std::shared_ptr<Answer>;

  void Send(const AnswerPtr& answer);
  void SendAgain(const AnswerPtr& answer, const FgwReply& timeOut);
};
