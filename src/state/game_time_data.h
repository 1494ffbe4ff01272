#pragma once

#include <QString>

#include <array>
#include <optional>

enum class RoomGameStatus { RGS_UNKNOWN = 0, RGS_FREE = 1, RGS_READY = 2, RGS_PLAY = 3, RGS_RECOVER = 4 };

struct PlayerTimerInfo {
  float juShi = 0;       // main time left, in seconds, as all below
  float duMiaoTime = 0;  // left of the running byo-yomi period
  int duMiaoCount = 0;   // periods left, with the running one
  float remainOfflineTime = 180;
  bool isOffline = false;
};

// A room's clocks, its play state and the last sync check. The game server's values overwrite it; in between
// GameTimerManager counts the clock of the player to move. Colours are 1 black and 2 white; another colour,
// or an unknown player, changes nothing.
class GameTimeData {
 public:
  struct CheckSyn {
    int Seq = 0, CheckSum = 0;
  };

  void Reset();  // all but the rule's full times

  qint64 BlackUid() const { return uids_[0]; }
  qint64 WhiteUid() const { return uids_[1]; }
  void SetPlayerUid(qint64 black, qint64 white) { uids_ = {black, white}; }
  void ExChangePlayerInfo();  // black and white change sides, with their clocks

  // The rule's times: also kept as the full length of main time and of a period.
  void InitGameTime(int color, float juShi, float duMiao, int duMiaoCount, float offline);
  void InitGameTimeByUid(qint64 uid, float juShi, float duMiao, int duMiaoCount, float offline);
  void InitBothGameTime(float juShi, float duMiao, int duMiaoCount, float offline);
  // What the server says is left.
  void SynGameTime(int color, float juShi, float duMiao, int duMiaoCount, float offline);
  void SynGameTimeByUid(qint64 uid, float juShi, float duMiao, int duMiaoCount, float offline);
  void ResetDuMiaoTime();
  void SetCurrentPlayer(int color);  // who moved in byo-yomi has the full period again
  void SetCurrentPlayerByUid(qint64 uid) { SetCurrentPlayer(ColorOf(uid)); }

  void SetCheckSyn(int seq, int checkSum) { check_ = {seq, checkSum}; }
  CheckSyn GetCheckSyn() const { return check_; }
  bool CheckSynIsWrong(int seq, int checkSum) const {
    return seq != check_.Seq || checkSum != check_.CheckSum;
  }

  void SetGameState(RoomGameStatus state);  // any state but RGS_PLAY stops the local countdown
  RoomGameStatus GetGameState() const { return state_; }
  void SetTimerActive(bool on) { active_ = on; }
  bool IsTimerActiver() const { return active_; }

  int SetOffLinePlayerUid(qint64 uid) { return SetOffline(uid, true); }  // the player's colour, or 0
  int SetReconnectPlayerUid(qint64 uid) { return SetOffline(uid, false); }
  bool HasPlayerOffline() const { return clocks_[0].isOffline || clocks_[1].isOffline; }

  void FixUpdateGameTimeTimer(int colorToMove, float seconds);  // one tick
  void UpdateTimeTimer(int color, float seconds);
  void UpdateOfflineTimer(int color, float seconds);

  // Whole seconds, cut.
  int GetCurLeftTime(int color) const;
  int GetCurOfflineTime(int color) const;  // 0 while the player is there
  int GetUseJuShi(int color) const;

  const PlayerTimerInfo& Timer(int color) const;  // an empty one for no colour
  float JuShiBase() const { return juShiBase_; }
  float DuMiaoBase() const { return duMiaoBase_; }
  int ThisTurnColor() const { return thisTurnColor_; }

  qint64 lastSendTimeStamp = 0;  // ms, of the last clock request

 private:
  int ColorOf(qint64 uid) const { return uid == uids_[0] ? 1 : uid == uids_[1] ? 2 : 0; }
  PlayerTimerInfo* Clock(int color) { return color == 1 || color == 2 ? &clocks_[color - 1] : nullptr; }
  int SetOffline(qint64 uid, bool offline);

  std::array<qint64, 2> uids_{};
  std::array<PlayerTimerInfo, 2> clocks_;
  CheckSyn check_;
  float juShiBase_ = 0, duMiaoBase_ = 0;
  RoomGameStatus state_ = RoomGameStatus::RGS_READY;
  bool active_ = true;
  int thisTurnColor_ = -1;
};
