#pragma once

#include "engine/handler_list.h"
#include "engine/singleton_mono.h"
#include "engine/text/json.h"

// Three countdowns: the heartbeat of the transit link, the presence report of the signed-in player, and the
// report of the gateway's measured delays. The last two start with the first gateway login.
class HeartBeatService : public SingletonMono<HeartBeatService> {
  Q_OBJECT

 public:
  void StartHeartBeatService(double seconds);
  void Stop();
  // Seconds to the first report; the next ones follow the configuration.
  void StartOnlineReprotHeartBeat(double seconds);
  void StartReportLag();
  void AddReportLagData(int lag, bool timedOut);
  void AddReportLobbyLagInfoData(int lag, bool timedOut);
  void ClearLagList();

  HandlerList<> OnSendHeartBeat;
  int HeartBeatLag =
      0;  // milliseconds of the gateway's last heartbeat, 6000 after a missed one: the signal strength

 protected:
  void Create() override;
  void Start() override;
  void Update() override;

 private:
  struct Countdown {
    bool running = false;
    double left = 0;
    bool Passes(double seconds) { return running && (left -= seconds) <= 0; }
  };
  void ReportLagRequest();

  Countdown heartBeat_, presence_, lagReport_;
  double interval_ = 0;
  Json lagInfo_ = Json::MakeList(), lobbyInfo_ = Json::MakeList();
};
