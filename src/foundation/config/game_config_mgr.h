#pragma once

#include "engine/literals.h"
#include "engine/singleton.h"
#include "engine/text/xml.h"
#include "foundation/config/play_type_item.h"

#include <QStringList>

#include <vector>

// The gateway's address, the timing of heartbeats, time-outs and matching, the playing fields and the lists
// that depend on the installation's channel. A complete load fires Game_Config_Update_Finshed.
class GameConfigMgr : public SingletonBase<GameConfigMgr> {
 public:
  void Init();  // the built-in addresses
  // Reads the file (type 0) or the built-in copy (type 1). A value that can't be read ends it, with the
  // values before it kept and no event.
  void Init(const QString& pathText, int type, const QByteArray& localConfig = {});
  void Reset();  // forgets the playing fields

  std::vector<std::shared_ptr<PlayTypeItem::SceneTypeInfos>> GameChoiceConfigListByType(int type) const;
  std::vector<std::shared_ptr<PlayTypeItem::SceneTypeInfos>> GameChoiceConfigListByType(
      PlayTypeItem::ChoiceSceneType type) const {
    return GameChoiceConfigListByType(static_cast<int>(type));
  }
  const QStringList& GetQuickList() const { return QuickWordList; }
  bool IsFemaleChampion(qint64 uid) const;
  bool CloseCountryAndShare() const;  // flags and sharing are off for this channel
  bool CloseFriendInvitation() const;
  bool UseLowFPSChannel() const;
  bool IsChannelID() const;
  bool IsQuilloEnvironment() const { return _ServryType != u"koba"; }
  bool IsGrayBlitVersion() const { return _isGrayBlitVersion; }
  bool IsFerrixUnBanUID(quint32 uid) const;  // whether this user's crashes are reported

  QString FgwServerIP, FgwServerStr, BackupFgwServerIP;
  int FgwServerPort = 0, BackupFgwServerPort = 443;
  bool UseBackupServerIP = false;
  int FgwTokenUpdateInterval = 1800;
  QString H5ShareUrl, H5ShareGameUrl;
  QString H5ShareGameTitle = u"科翎围棋"_s;
  int ForceUpdateFlag = 0;

  // Seconds, but for the counts and the signal levels (milliseconds)
  int HeartBeatInterval = 2;
  int PacageOutOfTimeInterval = 5;
  int AutoRetryReconnectMaxLimit = 4;
  int AutoReconnectRetryCount = 2, AutoReconnectRetryInterval = 2;
  int ManualReconnectRetryCount = 4, ManualReconnectRetryInterval = 3;
  int OnlinerReportInterval = 60, ReportLagInterval = 300;
  int GameSvrHeartBeatOutOfTime = 4, FgwChannelHeartBeatOutOfTime = 4;
  int FgwSingleLevel1 = 100, FgwSingleLevel2 = 300, FgwSingleLevel3 = 1000, FgwSingleLevel4 = 4000;

  int NewFGWGameSvrMgrConnectTime = 10;
  int NewFGWMatchingWaitingTime = 30;
  int AlwaysMatchingInNewFGW = 1;
  int LADMatchingWaitingTime = 30, LADStartGameLimitTime = 300, LADContinueLimitTime = 30;
  int GameSvrHeartBeatGapFrame = 60;
  int CallGMShowResult = 1;

  std::vector<int> GrayGameChoiceSceneList;  // fields on which the match screen may match
  std::vector<std::shared_ptr<PlayTypeItem::SceneTypeInfos>> GameChoiceConfigList;

  int WebInfoListPageCount = 1, AutoRefreshTimer = 10, DisableRefreshTimer = 120,
      AutoPullInfoDataTimer = 3600;
  int AutoPullVersionControlConfigInteral = 1800;
  QString _ServryType;

  QStringList CloseCountryAndShareChannelList, CloseFriendInvitationChannelList, UseLowFPSChannelList;
  QStringList ChannelIDList, QuickWordList;
  std::vector<qint64> femaleWorldChampionList;

  int _FerrixBanRate = 50, _FerrixBanRateDenominator = 100;
  bool _isGrayBlitVersion = false;
  std::vector<quint32> FerrixUnBanUIDList;

 private:
  struct NumberKey;
  void Read(const XmlDocument& document);
  void ReadGateway(const XmlDocument& document);
  void ReadNumbers(const XmlDocument& document, const char* path, const std::vector<NumberKey>& keys);
  void ReadGrayScenes(const XmlDocument& document);
  void ReadPlayingFields(const XmlDocument& document);
  void ReadLists(const XmlDocument& document);
  void ReadCrashSampling(const XmlDocument& document);
};
