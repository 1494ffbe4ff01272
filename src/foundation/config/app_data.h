#pragma once

#include "engine/singleton.h"

#include <QObject>
#include <QUrl>

class QWebSocket;

enum class RankTypeKey { TotalServerDanRank = 3691, FriendDanRank = 36901 };

// One click report: what was clicked, its sub type and how often.
struct RsportingData {
  int SnsType = 0, SnsSubType = 0, RsportCount = 0;
};

// The state of the running client; nothing of it is kept. Log-out resets the session's part by Reset().
class AppData : public QObject, public SingletonBase<AppData> {
  Q_OBJECT
 public:
  quint32 PCUid() const;               // the signed-in player, 0 when none
  bool IsViaLocalAreaNetwork() const;  // rather than through a mobile carrier

  int GetSceneId() const;  // of the playing field for the scene type, room type and board size; 0 when none
  void SetChessGameType(int gameType, const QString& title = {});
  void Reset();

  void Init();
  // The link to the local game hall that started the client. What it says is only logged.
  bool Init(const QString& port, const QString& openId);  // false when the port is no port number
  void Connect();

  int m_GameType = 1;  // room type
  int m_ScenesType = 1;
  int m_SelectBoardSize = 19;
  int m_ShowMallView = 1;
  bool OneCe = false;
  qint64 JiPuCreateTime = 0;
  bool AIState = true;
  int RoomLockedState = 0;  // 1 while the account is locked in a room
  bool clientExe = true;
  qint16 ReconnectState = 0;
  int chessGameType = 0;
  bool isQuilloZhuanBo = false;
  bool reloginState = false, logoutState = false;
  bool isQuickEnter = false;
  bool IsGameSvrMgrIsConnect = false;
  bool isShowLADEntry = true;
  bool IsNewBroardCastUser = true;
  RankTypeKey viewKey = RankTypeKey::FriendDanRank;
  int SceneID = -1;  // the playing field chosen for matching
  bool IOSreviewInvisible = false;
  bool InGameSuccess = false;
  bool isFirstKairo = false;
  QString KaiRoTJPath = QStringLiteral("KaiRorecommend.json");
  int FriendRoomSvrID = 0, FriendRoomRoomID = 0, FriendRoomTableID = 0;
  QString FriendRoomChessID;
  quint64 FriendRoomRoundID = 0;
  bool CanJumpMainScene = false;
  int totalOnlineNumber = 0;
  int chessRoomType = 0;
  QString version;  // the application's; empty after Reset

  int GetSceneType() const { return m_ScenesType; }
  void SetSceneType(int type) { m_ScenesType = type; }
  int GetRoomType() const { return m_GameType; }
  void SetRoomType(int type) { m_GameType = type; }
  int GetBoardSize() const { return m_SelectBoardSize; }
  void SetBoardSize(int size) { m_SelectBoardSize = size; }
  bool GetQuickMate() const { return isQuickEnter; }
  void SetQuickMate(bool quick) { isQuickEnter = quick; }
  bool GetLoginClientExeState() const { return clientExe; }
  void SetLoginClientExeState(bool state) { clientExe = state; }
  bool GetOneCeState() const { return OneCe; }
  void SetOneCeState(bool state) { OneCe = state; }
  int GetTotalOnlinePlayerNumber() const { return totalOnlineNumber; }
  void SetTotalOnlinePlayerNumber(int number) { totalOnlineNumber = number; }
  int GetRoomLockedState() const { return RoomLockedState; }
  void SetRoomLockedState(int state) { RoomLockedState = state; }
  bool GetRelogin() const { return reloginState; }
  void SetRelogin(bool state) { reloginState = state; }
  bool GetLogout() const { return logoutState; }
  void SetLogout(bool state) { logoutState = state; }
  QString GetVersion() const { return version; }
  void SetVersion(const QString& text) { version = text; }
  int GetRecordChessRoomType() const { return chessRoomType; }
  int SetRecordChessRoomType(int type) { return chessRoomType = type, 0; }
  qint16 GetReconnectState() const { return ReconnectState; }
  int GetChessGameType() const { return chessGameType; }
  bool GetIsQuilloZhuanBo() const { return isQuilloZhuanBo; }
  void SetAIState(bool state) { AIState = state; }
  void SetIOSreviewInvisible(bool inReview) { IOSreviewInvisible = inReview; }

 private:
  QWebSocket* hall_ = nullptr;
  QUrl hallUrl_;
};
