#pragma once

#include <memory>
#include <optional>

#include "engine/args.h"
#include "engine/singleton_mono.h"
#include "net/messages/fgw.pb.h"
#include "net/transit/net_connection.h"

// Owns the transit link, which carries the old lobby's traffic: keeps it up from login to logout, and
// registers and signs in anew after every connect. The login starts both links here.
class NetworkManager : public SingletonMono<NetworkManager> {
  Q_OBJECT

 public:
  void StartConnectFgwServer();
  void StartConnectTransitServer();
  void ExitTransitServer(bool willReconnect);  // true: the server refused the sign-in, try again later
  void RemakeTransitLink();                    // an answer is overdue, so the link may be dead
  // The old chat server's link is kept up in the same way; nothing is said on it, and nothing heard.
  void StartConnectPCChatServer();
  void ExitPCChatServer(bool willReconnect);
  void CloseAllConnection();  // both come back by themselves
  // These two only tell the log.
  static void OnConnectionDisconnected(const NetConnection& link, const QString& failure = {});
  static void OnSocketStatusChanged(const Args& args);                 // a ConnectStatus
  void Reset();                                                        // at logout
  NetConnection* TransitConnection() const { return transit_.get(); }  // none while nobody is signed in

  // The gateway's answer to the last login, for reports that name the server.
  const std::optional<FGW::LoginResponse>& FgwloginSucessRsp() const { return fgwLogin_; }
  bool IsFGWServerConnected() const { return isFgwConnected_; }
  void OnFgwLogin(const FGW::LoginResponse& response);

  void SetFGWHeartBeatInterval(double seconds);  // of the transit and chat links, in spite of its name
  void OnTransitLogin();                         // the server accepted the sign-in

 protected:
  void Create() override;
  void Update() override;
  void OnApplicationPause(bool paused) override;
  void OnDisable() override;

 private:
  static constexpr double kFirstPause = 1, kLongestPause = 60;  // seconds between attempts

  void On_Game_Config_Update_Finshed(const Args&);
  std::shared_ptr<NetConnection> NewLink(const QString& tag);
  void TransitReconnect();

  std::shared_ptr<NetConnection> transit_, chat_;
  bool greetWhenConnected_ = false;
  bool isBackground_ = false;
  double pause_ = kFirstPause, nextAttempt_ = 0;
  std::optional<FGW::LoginResponse> fgwLogin_;
  bool isFgwConnected_ = false;
};
