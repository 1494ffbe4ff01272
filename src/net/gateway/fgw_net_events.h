#pragma once

#include <QByteArray>

#include <functional>
#include <initializer_list>
#include <set>
#include <unordered_map>

#include "engine/singleton.h"
#include "engine/slot.h"
#include "net/gateway/request_context.h"

// One reply, notice or time-out that came from a feature server.
struct FgwReply {
  int result = 0;  // 0, or FgwNetEvents::OverTime: nothing came, and the body is empty
  int serverType = 0, messageId = 0, serverId = 0;
  QByteArray body;
  RequestContext context;  // what the request was sent with; none for notices and late replies
  bool isLate = false;     // its request has been answered by OverTime before
};

// Hands every message of the gateway to the one service that owns its server type (ConstCfg::ServerType).
// Each server type that the client speaks to is a slot, which its service fills at start-up.
class FgwNetEvents : public SingletonBase<FgwNetEvents> {
 public:
  static constexpr int OverTime = -10001;

  static constexpr int MediaServer = 30067;  // of the support chat; ConstCfg has no name for it

  using Handler =
      std::function<void(int result, int messageId, const QByteArray& body, const RequestContext& context)>;
  using ReplyHandler = std::function<void(const FgwReply& reply)>;

  void Init();
  void SetHandler(int serverType, Handler handler);
  void SetHandler(int serverType, ReplyHandler handler);

  // Who asked has been told that nothing came, and may have asked for something else since. So a late reply
  // is dropped, but for these: they tell how things stand, whoever asked, and harm nobody who looks at other
  // things.
  void WelcomeLate(int serverType, std::initializer_list<int> messageIds);

  void onReceiveFgwMessage(const FgwReply& reply);

 private:
  Slot<void(const FgwReply&)>& Route(int serverType);

  std::unordered_map<int, Slot<void(const FgwReply&)>> handlers_;
  std::set<std::pair<int, int>> welcomeLate_;  // server type and message id
};
