#pragma once

#include <QObject>

#include "app/global_events.h"
#include "app/report_buffer.h"
#include "engine/args.h"
#include "engine/life_cycle.h"
#include "engine/singleton.h"
#include "telemetry/messages/statisticshttp.pb.h"

class NativeRecord;

// Where the player stands in a room, as the native adapter tells it.
enum class PLAYER_STATUS {
  NotLoginORBX = -2,
  LoginORBX = -1,
  E_PS_RECYCLED,
  E_PS_INIT,
  E_PS_IDLE,
  E_PS_INGAME,
  E_PS_SITDOWN,
  E_PS_READY,
  E_PS_VIEWSEAT,
  E_PS_SITDOWN_VIEW,
};

enum class PrivilegeReturnType { Hall, Rank, Friend };  // the page that a privilege page leads back to

// What concerns the whole application, whatever screen is open: the notices of the native adapter, the tip
// after a lost connection, the reminders of the time played, and the reports of lost connections and started
// games.
class GlobalView : public QObject, public SingletonBase<GlobalView>, public LifeCycle {
 public:
  void Init();

  void RecordOfflineEvent(const StatisticsHttp::OfflineRecord& record);
  void ReportGameBeginEvent(const StatisticsHttp::GameRecord& record);

  void SetPlayerStatus(PLAYER_STATUS status) { playerStatus_ = status; }
  PLAYER_STATUS GetPlayerStatus() const { return playerStatus_; }
  void SetReconnectType(int type) { reconnectType_ = type; }
  int GetReconnectType() const { return reconnectType_; }
  void SetOpenIDRSA(const QString& text) { openIdRsa_ = text; }
  QString GetOpenIDRSA() const { return openIdRsa_; }
  void SetAccessTokenRSA(const QString& text) { accessTokenRsa_ = text; }
  QString GetAccessTokenRSA() const { return accessTokenRsa_; }

  // The adapter's notices, bound in GlobalRoot.
  void OnClientExe(const NativeRecord& notice);
  void OnNEXAPunish(const NativeRecord& notice);
  void NotifyCallPlayerRsp(const NotifyCallPlayer& call);
  void OnKickout(const NativeRecord& notice);
  void OnRoomLockedRspEvent(const NativeRecord& lock);
  void OnOperateFriendRsp(const NativeRecord& reply);
  void EnterRoomFail(const NativeRecord& reply);
  void ChildGuide(const NativeRecord& leaving);
  static void OnJoinRoomViewEvent(int result);

  // Reports through the adapter.
  static void ReportingData(int snsType, int snsSubType, int count);
  static void ReportMonitor(int state, int eventType, int eventId, int retCode, const QStringList& texts);
  static void UploadLogToSvr();

  void QuickInviteReset();
  void SetBoardDateFlag(bool received) { boardDateReceived_ = received; }
  bool GetBoardDateFlag() const { return boardDateReceived_; }

  // Two hours after the main page was entered the player is told to rest, where the configuration asks for
  // it.
  void AntiAddiction1TimeKeeper();
  void AntiAddictionTip1();
  void AntiAddictionTip2();

  bool AllantiAddictionCanShow = false;
  PrivilegeReturnType CurrentPrivilegeType = PrivilegeReturnType::Hall;
  static constexpr float kQuickInviteSeconds = 5;
  float timeCount = kQuickInviteSeconds;

 protected:
  void Start() override;
  void LateUpdate() override;
  void OnApplicationPause(bool paused) override;

 private:
  friend class SingletonBase<GlobalView>;
  GlobalView();

  void LazeyInit();
  void ReadReviewSwitch(const QString& reply);
  void RemindIn(double seconds);
  void AntiAddictionTip1Show();
  void AntiAddictionTip2Show();
  void OnFGWChannelDisConnected(const Args&);
  void OnFGWChannelConnected(const Args&);
  void EnforceRelogin(const Args&);

  ReportBuffer offline_, gameBegin_;
  PLAYER_STATUS playerStatus_ = PLAYER_STATUS::LoginORBX;
  int reconnectType_ = 0;
  QString openIdRsa_, accessTokenRsa_, notifyCallPlayerMsg_;
  bool addiction1CanShow_ = false, addiction2CanShow_ = false, boardDateReceived_ = false;
};
