#pragma once

#include <google/protobuf/message_lite.h>

#include <functional>
#include <map>
#include <memory>

#include "engine/singleton_mono.h"
#include "net/gateway/channel_types.h"
#include "net/gateway/request_context.h"

class FGWChannel;

// Owns the gateway channel and is the only door through which features send to the feature servers.
//
//   ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::GAME_SVR, roomKey.server_id());
//
// Each request gets one answer in the server type's handler in FgwNetEvents: the reply, or the result
// FgwNetEvents::OverTime when its time is up, or at once when the link that carried it is given up. Only a
// log-out drops requests in silence, as does sending while nobody is signed in. A reply that comes after that
// answer is nobody's: see FgwNetEvents::WelcomeLate.
class ChannelMgr : public SingletonMono<ChannelMgr> {
  Q_OBJECT

 public:
  static constexpr int kAnyServer = -1;
  static constexpr double kTimeOut = 6;

  // `context` comes back with the answer. An answer names its request by the counter in the header. Where a
  // server leaves that out, it is matched to the oldest open request of the same id and server type.
  void SendFGWChannelMsg(int messageId, const google::protobuf::MessageLite& body, int serverType,
                         int serverId = kAnyServer, double timeOut = kTimeOut,
                         RequestContext context = nullptr);
  void SendFGWChannelMsg(int messageId, int serverType, int serverId = kAnyServer,
                         double timeOut = kTimeOut);  // without a body
  void CleanSendMsgList();                            // answers all open requests as timed out
  void Forget(int messageId, int serverType);         // a notice has come in place of the answer

  void Connect(ChannelType type);  // at the end of the login; does nothing while there is a channel
  void Reset();                    // at logout
  void DelayConnect();             // only tells the log: an attempt follows every loss at once
  void DisConnecteChannel(ChannelType type);

  bool FGWChannelIsConnected() const;                     // signed in at the gateway, right now
  bool FGWIsOnline() const;                               // its link is up, signed in or not
  ChannelStatus GetChannelState(ChannelType type) const;  // as last reported; Idel before the first report
  int GetNetDelay(ChannelType type) const;                // 3 good, 2 fair, 1 bad, 0 as good as offline
  static int GetNetTypeWorkType();                        // 0 no network, 1 a mobile carrier's, 2 any other
  FGWChannel* getChannel(ChannelType type) const {
    return type == ChannelType::FGW ? fgwChannel_.get() : nullptr;
  }

  bool IsTokenApproachExpire() const;
  void checkTokenExpire();  // renews it when it is old
  void setCurSecondToTokenCountDownOriginSeconds();
  void UpdateBrisaHTTPSvrToken();
  void UpdateFGWChannelToken();

  // Takes the requests in place of the link, which then counts as connected; see fake_gateway.h.
  std::function<void(int messageId, const google::protobuf::MessageLite& body, int serverType, int serverId,
                     double timeOut, RequestContext context)>
      sendInstead;

 signals:
  void OnlineStateChanged(ChannelType type, ChannelStatus status);  // every report, also repeated ones

 protected:
  void Create() override { setCurSecondToTokenCountDownOriginSeconds(); }
  void FixedUpdate() override;
  void OnApplicationPause(bool paused) override;

 private:
  void InitChannel(ChannelType type, const QString& tag);
  void OnChannelStatusChanged(ChannelType type, ChannelStatus status);
  void distributeChannelState(ChannelType type, ChannelStatus status);
  void channelSatusControlPolicy(ChannelType type, ChannelStatus status);
  void OnTokenReply(quint32 uid, const QByteArray& reply);

  std::map<ChannelType, ChannelStatus> stateRecord_;
  std::shared_ptr<FGWChannel> fgwChannel_;
  int fgwOfflineCount_ = 0;
  qint64 tokenOrigin_ = 0;
};
