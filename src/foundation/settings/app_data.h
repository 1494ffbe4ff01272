#pragma once

#include "engine/literals.h"
#include "engine/singleton.h"

#include <QObject>
#include <QUrl>

class QWebSocket;

enum class RankTypeKey { TotalServerDanRank = 3691, FriendDanRank = 36901 };

// One click report: what was clicked, its sub type and how often.
struct RsportingData {
  int SnsType = 0, SnsSubType = 0, RsportCount = 0;
};

// The part of the client's state that ends with the session: log-out puts every value back.
struct SessionState {
  int m_GameType = 1;  // room type
  int m_ScenesType = 1;
  int m_SelectBoardSize = 19;
  int m_ShowMallView = 1;
  bool AIState = true;
  int RoomLockedState = 0;  // 1 while the account is locked in a room
  bool clientExe = true;
  qint16 ReconnectState = 0;
  int chessGameType = 0;
  bool isQuilloZhuanBo = false;
  bool reloginState = false;
  bool IsNewBroardCastUser = true;
  int m_BWtype = 2;  // 1 until the first log-out
  RankTypeKey viewKey = RankTypeKey::FriendDanRank;
  int SceneID = -1;  // the playing field chosen for matching
  bool InGameSuccess = false;

  // Kept for completeness: nothing else in this client names these.
  bool OneCe = false;
  bool ShowRegisterView = false, UseRegisterName = false;
  int RealNameFlag = 0;
  float PlayerToAITimer = 0;
  bool PlayerToAITimerState = false, AITimerState = false;
  int RoomLockedMatchingAni = 0;
  bool UserSitDownState = false;
  int recent = 0;
  bool isBigscreen = false;
  bool isQuickEnter = false;
  bool telecast = true, m_marquee = true;
  int m_MainOrPullRank = 1;
  bool InviteInRoom = false;
  bool NeedQueryLock = true;
};

// The state of the running client; nothing of it is kept.
class AppData : public QObject, public SingletonBase<AppData>, public SessionState {
  Q_OBJECT
 public:
  quint32 PCUid() const;               // the signed-in player, 0 when none
  bool IsViaLocalAreaNetwork() const;  // rather than through a mobile carrier

  int GetSceneId() const;  // of the playing field for the scene type, room type and board size; 0 when none
  void SetChessGameType(int gameType, const QString& title = {});
  void Reset() { static_cast<SessionState&>(*this) = {}; }

  void Init();
  // The link to the local game hall that started the client. What it says is only logged.
  bool Init(const QString& port, const QString& openId);  // false when the port is no port number
  void Connect();

  QString version;  // the application's
  bool logoutState = false;
  qint64 JiPuCreateTime = 0;
  bool isShowLADEntry = true;
  bool IOSreviewInvisible = false;
  bool isFirstKairo = false;
  QString KaiRoTJPath = u"KaiRorecommend.json"_s;
  int FriendRoomSvrID = 0, FriendRoomRoomID = 0, FriendRoomTableID = 0;
  QString FriendRoomChessID;
  quint64 FriendRoomRoundID = 0;
  int testFlag = 0;
  int totalOnlineNumber = 0;

  void SetSceneType(int type) { m_ScenesType = type; }
  void SetBoardSize(int size) { m_SelectBoardSize = size; }
  void SetTotalOnlinePlayerNumber(int number) { totalOnlineNumber = number; }
  bool GetRelogin() const { return reloginState; }
  void SetRelogin(bool state) { reloginState = state; }
  void SetLogout(bool state) { logoutState = state; }
  QString GetVersion() const { return version; }
  void SetVersion(const QString& text) { version = text; }
  void SetAIState(bool state) { AIState = state; }
  void SetIOSreviewInvisible(bool inReview) { IOSreviewInvisible = inReview; }

  // Kept for completeness: nothing else in this client names these.
  bool IsUsingPCServer = true;
  QString environment = u"release"_s;
  quint8 RegisterGender = 0;
  bool LoginState = true, isOnceLogin = false;
  bool AIFirst = false;
  bool IsVespTong = false, IsNewPlayType = true;
  bool IsGameSvrMgrIsConnect = false, IsNewShopSvrConnected = false;
  bool FirstLoadingIsNewBroardCastUser = false;
  bool isClickPlayerMore = false;
  int FindChessType = 0, RushChooseNum = 0;
  bool IsSilenced = false, IsFupan = false, IsTrendOpen = false;
  bool _CanJumpScene = true, CanJumpMainScene = false;
  int _Chess_Recoder_Result = 0;
  QString _NimboRoomName;
  int _IsRefBoardDurSendMsg = 0;
  bool _IsNewPutStoneMsg = false, BoardNeedRefresh = false;
  int CombatType = 0, EnterNovice = 0;
  bool isSearchBack = false, showGradeChangeTip = false, resume = false, BuildFinished = false;
  int chessRoomType = 0;
  QString snsName, versionXML;

  int GetSceneType() const { return m_ScenesType; }
  int GetRoomType() const { return m_GameType; }
  void SetRoomType(int type) { m_GameType = type; }
  int GetBoardSize() const { return m_SelectBoardSize; }
  bool GetQuickMate() const { return isQuickEnter; }
  void SetQuickMate(bool quick) { isQuickEnter = quick; }
  bool GetLoginClientExeState() const { return clientExe; }
  void SetLoginClientExeState(bool state) { clientExe = state; }
  bool GetOneCeState() const { return OneCe; }
  void SetOneCeState(bool state) { OneCe = state; }
  int GetTotalOnlinePlayerNumber() const { return totalOnlineNumber; }
  int GetRoomLockedState() const { return RoomLockedState; }
  void SetRoomLockedState(int state) { RoomLockedState = state; }
  bool GetLogout() const { return logoutState; }
  QString GetVersionXML() const { return versionXML; }
  void SetVersionXML(const QString& text) { versionXML = text; }
  QString GetSnsName() const { return snsName; }
  void SetSnsName(const QString& name) { snsName = name; }
  bool GetShowGradeChangeTip() const { return showGradeChangeTip; }
  void SetShowGradeChangeTip(bool show) { showGradeChangeTip = show; }
  bool GetShowRegisterView() const { return ShowRegisterView; }
  void SetShowRegisterView(bool show) { ShowRegisterView = show; }
  bool GetApplicatonResume() const { return resume; }
  void SetApplicatonResume(bool state) { resume = state; }
  bool IsBuildFinished() const { return BuildFinished; }
  void IsBuildFinished(bool finished) { BuildFinished = finished; }
  int GetRecordChessRoomType() const { return chessRoomType; }
  int SetRecordChessRoomType(int type) { return chessRoomType = type, 0; }
  qint16 GetReconnectState() const { return ReconnectState; }
  int GetChessGameType() const { return chessGameType; }
  bool GetIsQuilloZhuanBo() const { return isQuilloZhuanBo; }

 private:
  QWebSocket* hall_ = nullptr;
  QUrl hallUrl_;
};
