/*
 * Holds the client's configuration as public fields that other code reads directly, with methods
 * that fill them and build share links. Switches, limits and texts have their first values here,
 * while most addresses stay empty until Init() has run. After that, Init with a document may be
 * called, and may be repeated: fields it doesn't find mostly keep their values. The fields have no
 * lock, so reading them while Init writes needs care.
 */
#pragma once

#include "engine/literals.h"
#include "engine/singleton.h"
#include "engine/text/xml.h"

#include <QStringList>

#include <vector>

// An aggregate: ReadUploadPictures and the built-in list fill it by position, so new fields belong
// at the end.
struct UploadPictureConfig {
  QString type;
  int resolution = 0;  // pixels
  int maxKB = 0;
};

// The client's web addresses, two server addresses and the feature switches. Every field starts with its
// built-in value; Init replaces what the downloaded common-info document holds. Places {0}, {1} … are filled
// by the users.
class GameUrlConfigManager : public SingletonBase<GameUrlConfigManager> {
 public:
  static GameUrlConfigManager& GetInstance() { return Inst(); }

  // To be called before the version that takes a document, as that one falls back on what is set
  // here.
  void Init();  // the built-in addresses
  // Reads the keys in a fixed order. The first value that is no number ends it: what was read before stays.
  void Init(const XmlDocument& document);
  // Has to be repeated after a change of HttpWebMainUrl, and drops values that were set singly in
  // those fields.
  void InitMainCgi();  // the seven addresses below HttpWebMainUrl

  // Joins without escaping: "uin", "5", "&" gives "uin=5&". A value that may contain "&", "=" or
  // spaces has to be escaped before.
  static QString MakeUrlParam(const QString& key, const QString& value, const QString& end) {
    return key + '=' + value + end;
  }
  // Expects Init() to have set H5ShareJipuUrlShareWithFGW; before that the link would have no
  // host. The texts are passed unescaped.
  QString MakeH5JipuShareUrl(int srctype, int svrid, int roomid, int tableid, const QString& chessid,
                             const QString& gametag, const QString& title, int chatid, quint32 uin,
                             int support, qint64 createtime, const QString& desc, int roomType,
                             int statisticsShareType, int clientType) const;
  bool IsGuessEnabled() const { return false; }  // betting is closed, whatever the document says
  // Changes the field only. IsGuessEnabled doesn't read it, so its answer stays the same.
  void SetGuessEnabled(bool enabled) { isGuessEnabled = enabled; }

  // Servers
  QString PCChatServerIP, TransitServerIP;
  // 0 until Init() takes them from Endpoints.
  int PCChatServerPort = 0, TransitServerPort = 0;

  // Web services
  QString HttpWebMainUrl, FetchCfgUrl, FetchNewShopCfgUrl, NewFetchShopCfgUrl, FetchShopCfgUrl;
  QString FetchGameLdvsCfgUrl, FetchVersionUpdateUrl, FetchInfoCfgUrl, FetchHallPopUpCfgUrl,
      FetchHallPopImageUrl;
  QString CGI_UserShowFullNicknameUrl, CGI_UserShowNicknameUrl, CGI_UserInfoUrl, CGI_PCPlayerInfoUrl;
  QString CGI_QPRootUrl, BrisaCGI_RootUrl, CGI_DownPlayerChessBookUrl, ChessBookRichCommentUrl,
      ChinaPosJudgeUrl;
  QString UpdateGeoInfoURL, QueryGeoInfoURL, UpdateAvatarURL, UpdateSignature, UpdateGender, NewAvatarUrl;
  QString ReportOfflineUrl, ReportGameBeginUrl, ReportLogin, AutoReportUrl, KOBACheckLoginAwardUrl;
  QString ReportNewPlayerLoginRequestUrl, ReportNewPlayerGameRequestUrl, ReportClickJinNangMiJiRequestUrl;
  // CallGMUrl has no built-in address: it stays empty until a document names it.
  QString PhotoRecognitionUrl, PhotoRecognitionUrl_Test, IOSReviewUrl, CallGMUrl;
  // These three also come from the document alone, so a user has to expect empty text.
  QString GuessHistoryUrl, GuessRankUrl, FirstTimeGuessAwardUrl;

  // Pages
  QString AgreementUrl, IntimateUrl, IntimateZgUrl, ChildIntimateUrl, ShareAboutUrl, BeiAnHaoUrl;
  QString StorageRuleUrl, VoiceRuleUrl, VideoRuleUrl, PhotoPermissionRuleUrl;
  QString LogOutAccountUrlFormat;  // carries the login's tokens once filled: never log it
  QString WebInfoUrlFormat, PullWebInfoURL, InfoUrl, GetUnreadInfoMsgNumUrl, ThumbURLHead;
  QString JingCaiRankUrl, PCRankUrl, VideoUrl, JinNangMiJiUrl, ClanraUrl, ShareKaiRoInviteUrl, SennetGameHub;
  QString ActivityCenterUrl, ActivityCenterUrlTest;
  // Only replaced when the document has an ActivityCenterUrl element, which carries it as an
  // attribute.
  QString HuoDongDeadLine = u"2018-8-30 13:54:48"_s;
  QString PhotoRecognitionH5ShareUrl, PhotoRecognitionTrendUrl, PhotoRecognitonTipsUrl;

  // Share pages
  QString H5ShareJipuUrlShareWithFGW, PublicH5GamingShareURL, FriendGamingShareURL, ChessH5ShareURL;
  QString UniH5LiveShareURL, OldH5GamingShareURL, InviteH5ShareURL, NewInviteH5ShareURL;
  QString SendDescToH5ServerWithH5ShareURL;
  QString H5ShareGameTitle = u"科翎围棋"_s;

  // Switches, intervals and limits
  int RegisterFalg = 0;
  int AutoReportSwitch = 1;
  int ForceUpdateFlag = 0;
  int AutoFeedBack = 0;  // not 0: every log line passes the level filter
  int H5ShareFlag = 0, H5ShareLiveFlag = 0, H5ShareGameFlag = 0, RecordShareFlag = 0;
  int H5ShareGame13luFlag = 0, H5ShareGame9luFlag = 0, H5ShareGuanQiFlag = 0, H5ShareZhiBoFlag = 0;
  int JipuShareFlag = 1, JipuSwitch = 1;
  int IsShowNewRuleForGuestTip = 1;
  int OffLineTimeInterval = 180;
  int FgwTokenUpdateInterval = 1800;
  // Reading a document sets the second to false if its element is missing.
  bool isShowRedPackt = false, isShowPayMoney = false;
  int IsShowLADFightForMac = 0, isShowLADBtnInHall = 1, IsShowAdv = 0;
  int InvitTime = 30, InvitPlatTime = 300, InvitOutTime = 5;
  int Grade_Low = 8, Grade_ShowCorner = 8, Grade_ShowJinNang = -1;
  qint64 NewPlayerRegisterTime = 120960000;
  int TotalGameNum_NewPlayer = 20, WinRate_NewPlayer = 25, ShowStylePercent = 50;
  // True only until a document is read: one without this element turns it off, unlike the int
  // switches, which keep their value.
  bool isShowInvit = true;
  // ReadGuessClosed and ReadGuessOpen set the first, in that order; the second turns false when a
  // document lacks it.
  bool isGuessEnabled = false, IsMacGuessEnabled = true;
  // Room ids, replaced as a whole with each document and empty if it lists none.
  std::vector<int> IsRoomGuessingOpenList;
  // These four start as true but become false with a document that doesn't set them to 1.
  bool PhotoRecognitionControl = true, PhotoRecognitionRedPointControl = true;
  bool PhotoRecognitionControl2 = true, PhotoRecognitionRedPointControl2 = true;
  int UploadPictureTimeout = 10, ServerProcessingTimeout = 15;
  int FrequencyExceedCountdown = 0, ServerOverloadCountdown = 0, ShowScanPageCountdown = 3;
  // Stays in place as long as a document has no Config entries; a single entry there replaces all
  // five.
  std::vector<UploadPictureConfig> UploadPictureConfigList{{u"9路数子"_s, 600, 50},
                                                           {u"13路数子"_s, 860, 100},
                                                           {u"19路数子"_s, 1280, 200},
                                                           {u"局部题目"_s, 600, 50},
                                                           {u"全局题目"_s, 600, 50}};
  int ShowHuoDongNo = 1, ShowHuoDongRedPoint = 0;
  // The document holds these three, and the limits below, under an attribute spelt "vlaue".
  // Correcting the spelling in the key table would leave them at these values.
  int CallGMFlag = 0, CallGM13luFlag = 0, CallGM9luFlag = 0;
  int AIJudge9LuRoundLimit = 20, AIJudge13LuRoundLimit = 40, AIJudge19LuRoundLimit = 90;
  int HightJudgeNum = 20, ConsumeGold = 1;
  // Read from the attribute "https" of the element httpsFlag, despite the field's name.
  int httpFlag = 0;
  qint64 LobbyRedPacketBroadcastThreshold = 10000000, LobbyRedPacketThreshold = 10000000;
  int LobbyRedPacketTopFrozenTime = 15;
  qint64 RoomRedPacketThreshold = 10000000;
  int RoomRedPacketTopFrozenTime = 15;
  int ShowInviteVersionNotice = 1;

  // Texts
  QString JipuDesc = u"请及时记谱并判胜负，超过8小时将被判和"_s;
  QString LiveTipDesc = u"点击直播列表中的对局即可进入观看。\n观看时可以试下，也可以在聊天区与棋友交流。"_s;
  QString VideoTipDesc =
      u"1. 请将手机固定在棋盘正上方或斜上方。\n2. 请保证棋盘四角都在画面之内。\n3. "
      "请保持光线均匀，避免棋盘反光。\n"
      "4. 落子后请及时把手移开棋盘。\n5. 录制过程中请勿移动手机或棋盘。"_s;
  QString NewRuleForGuestTip =
      u"根据相关规定，游客账号的游戏时长受到限制。请使用实名账号登录，以获得完整的游戏体验。"_s;
  // Starts as a sentence to show and not as an address, in spite of its name.
  QString PersonalUrl = u"您可以在个人中心查询和管理您的个人信息。"_s;
  QString FlyCutRuleInfo =
      u"1. 飞刀对局使用九路棋盘。\n2. 双方在开局时各获得若干把飞刀。\n3. 使用一把飞刀可以连续落下两子。\n"
      "4. 使用飞刀的两子不能直接提掉对方棋子。\n5. 每把飞刀只能使用一次。\n6. 飞刀用完后按普通规则对弈。\n"
      "7. 终局按中国规则数子判定胜负。"_s;
  QString firstInvitTip, UnlimitedAccessPrompt;
  // The same five names as the types in UploadPictureConfigList, in another order. The two are
  // read separately, so a document may change one without the other.
  QString PhotoRecognitionAllTypes = u"19路数子,局部题目,全局题目,9路数子,13路数子"_s;
  QStringList FlyCutRuleInfoList;  // text keys

 private:
  // Defined in the source file, so a new key doesn't make the users of this header compile again.
  struct Key;
  static const std::vector<Key>& Keys();

  static QString H5Host(const XmlDocument& document);
  // The methods from here on are steps of the key table. They share one signature so that a row
  // can point to them, and they rely on their place in that table.
  void ReadMainCgi(const XmlDocument& document);
  void ReadRecordShare(const XmlDocument& document);
  void ReadLiveShare(const XmlDocument& document);
  void ReadGameShare(const XmlDocument& document);
  void ReadServers(const XmlDocument& document);
  void ReadGuessClosed(const XmlDocument& document);
  void ReadGuessOpen(const XmlDocument& document);
  void ReadUploadPictures(const XmlDocument& document);
  void ReadActivityCenter(const XmlDocument& document);
};
