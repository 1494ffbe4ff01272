#pragma once

#include <QObject>

#include <limits>

#include "engine/frame_loop.h"
#include "engine/singleton.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_net_events.h"
#include "state/game_svr_mgr.h"

// What the player says to somebody outside of a game: yes or no to an invitation or another game, and that he
// has changed his mind about his own. What a broken link has swallowed is said again when the link is back;
// the servers take it once. The player hears of a yes that came too late.
class Answers : public QObject, public SingletonBase<Answers> {
 public:
  static constexpr double kPatience = 30;  // seconds; no question stays open for longer

  void Init();

  template <class Request>
  void Give(int serverType, int serverId, int messageId, const Request& request) {
    const auto answer = Make(serverType, serverId, messageId, request);
    answer->isYes = request.accept();
    answer->isMoot = [isYes = answer->isYes, game = GameSvrMgr::Inst().Chess_id] {
      return isYes && game != GameSvrMgr::Inst().Chess_id;  // the game has begun
    };
    answer->end = FrameLoop::Inst().Time() + kPatience;
    Send(answer);
  }
  // Until the server has heard it, or it is moot: what began since must not be withdrawn with it.
  template <class Request>
  void Withdraw(int serverType, int serverId, int messageId, const Request& request,
                std::function<bool()> isMoot) {
    const auto answer = Make(serverType, serverId, messageId, request);
    answer->isMoot = std::move(isMoot);
    Send(answer);
  }

  static void TellTooLate();

 private:
  static constexpr double kTimeOut = 10;  // an inviter without a link has some seconds to come back
  struct Answer {
    std::function<void(const RequestContext&)> send;
    std::function<bool()> isMoot;
    bool isYes = false;
    double end = std::numeric_limits<double>::infinity();  // after which it isn't said again
  };
  using AnswerPtr = std::shared_ptr<Answer>;

  template <class Request>
  static AnswerPtr Make(int serverType, int serverId, int messageId, const Request& request) {
    const auto answer = std::make_shared<Answer>();
    answer->send = [=](const RequestContext& context) {
      ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, serverType, serverId, kTimeOut, context);
    };
    return answer;
  }
  void Send(const AnswerPtr& answer);
  void SendAgain(const AnswerPtr& answer, const FgwReply& timeOut);
};
