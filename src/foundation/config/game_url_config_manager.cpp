#include "foundation/config/game_url_config_manager.h"

#include <QUrl>

#include <variant>

#include "engine/literals.h"
#include "foundation/config/common_info_url_manager.h"
#include "foundation/config/config_reader.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "platform/device.h"

namespace {

using M = GameUrlConfigManager;

constexpr char kLivePage[] =
    "/kobashare/"
    "index.html?svrid={0}&svrtype={1}&roomid={2}&createtime={3}&chessid={4}&boardsize={5}&support={6}"
    "&version={7}&title={8}&desc={9}&roomType={10}&statisticsShareType={11}&clientType={12}";
constexpr char kGamePage[] =
    "/kobashare/"
    "index.html?svrid={0}&svrtype={1}&roomid={2}&createtime={3}&chessid={4}&boardsize={5}&reserved={6}"
    "&statisticsShareType={7}&clientType={8}";
constexpr char kRecordPage[] =
    "/kobashare/index.html?&boardsize={0}&chessid={1}&title={2}&desc={3}&catelog={4}&statisticsShareType={5}"
    "&clientType={6}";
constexpr char kSharePage[] = "/kobashare/index.html?";
#define INVITE_QUERY                                                                              \
  "sessionID={0}&gametag={1}&title={2}&uin={3}&support={4}&chessid={5}&reserved={6}&gamedata={7}" \
  "&statisticsShareType={8}&clientType={9}&matchkey={10}"

struct Address {
  QString M::*field;
  Endpoint host;
  const char* path;
  const char* hostKey = nullptr;  // where a document loaded before may name another host
};

constexpr char kAccount[] = "//Root/GameUrl/NewAccountUrl";
constexpr char kNews[] = "//Root/GameUrl/NewContextUrl";
constexpr char kRecords[] = "//Root/GameUrl/NewParloGameUrl";
constexpr char kH5[] = "//Root/GameUrl/NewH5Url";
constexpr char kOldShare[] = "//Root/GameUrl/NewShareUrl";

const Address kAddresses[] = {
    {&M::PCChatServerIP, Endpoint::ChatHost, ""},
    {&M::TransitServerIP, Endpoint::TransitHost, ""},

    {&M::HttpWebMainUrl, Endpoint::WebServiceHost, ""},
    {&M::FetchCfgUrl, Endpoint::WebServiceHost, "/gray/FetchCfg"},
    {&M::FetchNewShopCfgUrl, Endpoint::WebServiceHost, "/gray/FetchNewPayCfg"},
    {&M::NewFetchShopCfgUrl, Endpoint::WebServiceHost, "/gray/FetchNewPayCfg"},
    {&M::FetchShopCfgUrl, Endpoint::WebServiceHost, "/gray/FetchPayCfg"},
    {&M::FetchGameLdvsCfgUrl, Endpoint::WebServiceHost, "/gray/FetchGameLdvsCfg"},
    {&M::FetchVersionUpdateUrl, Endpoint::WebServiceHost, "/cgi/FetchVersionUpdate"},
    {&M::FetchInfoCfgUrl, Endpoint::WebServiceHost, "/cgi/FetchNews?page=1&category=0"},
    {&M::CGI_UserShowFullNicknameUrl, Endpoint::WebServiceHost, "/cgi/FetchFullNickname"},
    {&M::CGI_UserShowNicknameUrl, Endpoint::WebServiceHost, "/cgi/FetchNickname"},
    {&M::CGI_UserInfoUrl, Endpoint::WebServiceHost, "/cgi/FetchPersonalInfo"},
    {&M::KOBACheckLoginAwardUrl, Endpoint::WebServiceHost, "/cgi/KOBACheckLoginAward"},
    {&M::ReportNewPlayerLoginRequestUrl, Endpoint::WebServiceHost, "/stats/Login"},
    {&M::ReportNewPlayerGameRequestUrl, Endpoint::WebServiceHost, "/stats/small/PlayChess"},
    {&M::ReportClickJinNangMiJiRequestUrl, Endpoint::WebServiceHost, "/stats/ReportClick"},
    {&M::AutoReportUrl, Endpoint::WebServiceHost, "/gray/ReportStat"},
    {&M::ChinaPosJudgeUrl, Endpoint::WebServiceHost, "/fcgi-bin/PosJudge/PositionalJudgement.exe"},

    {&M::CGI_QPRootUrl, Endpoint::CasualCgiHost, "/brisaapp"},
    {&M::BrisaCGI_RootUrl, Endpoint::CasualCgiHost, ""},
    {&M::PhotoRecognitionUrl, Endpoint::CasualCgiHost,
     "/eagle/cgi-bin/CommonMobileCGI/KOBA_AutoRecognitionGo"},
    {&M::PhotoRecognitionUrl_Test, Endpoint::CasualCgiHost,
     "/eagle/cgi-bin/CommonMobileCGI/KOBA_AutoRecognitionGo?zgopenid={0}&zguid={1}&zgtime={2}&zgip={3}"
     "&zgpicmd5={4}&zguin={5}"},

    {&M::FetchHallPopUpCfgUrl, Endpoint::AccountHost, "/complex/popup"},
    {&M::FetchHallPopImageUrl, Endpoint::AccountHost, "/Public/Uploads/image/"},
    {&M::StorageRuleUrl, Endpoint::AccountHost, "/complex/storagepermissionusagerules.html", kAccount},
    {&M::VoiceRuleUrl, Endpoint::AccountHost, "/complex/mikepermissionusagerules.html", kAccount},
    {&M::VideoRuleUrl, Endpoint::AccountHost, "/complex/camerapermissionusagerules.html", kAccount},
    {&M::PhotoPermissionRuleUrl, Endpoint::AccountHost, "/complex/storagepermissionusagerules/plat/ios",
     kAccount},
    {&M::CGI_PCPlayerInfoUrl, Endpoint::AccountHost, "", kAccount},

    {&M::CGI_DownPlayerChessBookUrl, Endpoint::RecordsHost, "", kRecords},
    {&M::ChessBookRichCommentUrl, Endpoint::RecordsHost, "/pc/getvoice/chessid/", kRecords},
    {&M::SendDescToH5ServerWithH5ShareURL, Endpoint::RecordsHost,
     "/sennet/urldatasave?chessid={0}&dataURL={1}", kRecords},

    {&M::WebInfoUrlFormat, Endpoint::NewsHost,
     "/news/mlist/id/{0}.html?uid={1}&t={2}&sig={3}&detail={4}&knit={5}", kNews},
    {&M::PhotoRecognitonTipsUrl, Endpoint::NewsHost, "/sz?uid={0}", kNews},
    {&M::JingCaiRankUrl, Endpoint::NewsHost, "/rank/monthsort", kNews},
    {&M::PCRankUrl, Endpoint::NewsHost, "/rank/monthsort202012", kNews},
    {&M::VideoUrl, Endpoint::NewsHost, "/video/m/category/0.html?uid={0}", kNews},
    {&M::JinNangMiJiUrl, Endpoint::NewsHost, "/vivoreriv/childrennews", kNews},
    {&M::InfoUrl, Endpoint::NewsHost, "/vivoreriv/?uid={0}"},
    {&M::ThumbURLHead, Endpoint::NewsHost, ""},
    {&M::PullWebInfoURL, Endpoint::SiblingServiceHost, "/cgi/FetchNewsVideo?page={0}&category={1}"},
    {&M::GetUnreadInfoMsgNumUrl, Endpoint::GoPortalHost, "/mobile/inforead/uid/{0}"},

    {&M::H5ShareJipuUrlShareWithFGW, Endpoint::H5Host, kSharePage, kH5},
    {&M::PublicH5GamingShareURL, Endpoint::H5Host, kGamePage, kH5},
    {&M::FriendGamingShareURL, Endpoint::H5Host, kLivePage, kH5},
    {&M::UniH5LiveShareURL, Endpoint::H5Host, kLivePage, kH5},
    {&M::ChessH5ShareURL, Endpoint::H5Host, kRecordPage, kH5},
    {&M::OldH5GamingShareURL, Endpoint::OldShareHost,
     "/index.html?srctype={0}&svrid={1}&roomid={2}&tableid={3}&gametag={4}&title={5}&uin={6}&support={7}"
     "&reserved={8}",
     kOldShare},
    {&M::InviteH5ShareURL, Endpoint::BrandPortalHost, "/public/KOBAFriendInvite.html?" INVITE_QUERY},
    {&M::NewInviteH5ShareURL, Endpoint::BrandPortalHost, "/public/KOBAFriendInvite_test.html?" INVITE_QUERY},

    {&M::AgreementUrl, Endpoint::BrandPortalHost, "/cp/a20170209notice/"},
    {&M::ActivityCenterUrl, Endpoint::BrandPortalHost, "/m/zg/app/new/index.html?"},
    {&M::ActivityCenterUrlTest, Endpoint::BrandPortalHost, "/m/zg/app/new/index_test.html"},
    {&M::ShareKaiRoInviteUrl, Endpoint::BrandPortalHost, "/m/zg/d/index.html"},
    {&M::PhotoRecognitionH5ShareUrl, Endpoint::BrandPortalHost, "/act/a20170110zg/index-photo.html"},
    {&M::PhotoRecognitionTrendUrl, Endpoint::HallHost, "/xjnseed/broadcast/positionaljudgement"},
    {&M::IOSReviewUrl, Endpoint::DownloadHost, "/jxgame/jxzg/terminal/client/switch"},
    {&M::IntimateUrl, Endpoint::GoPortalHost, "/rules/privacy-guide.html"},
    {&M::ChildIntimateUrl, Endpoint::GoPortalHost, "/rules/children-privacy.html"},
    {&M::ShareAboutUrl, Endpoint::GoPortalHost, "/rules/third-party-sharing.html"},
    {&M::ClanraUrl, Endpoint::GoPortalHost, "/forum/"},
    {&M::IntimateZgUrl, Endpoint::PrivacyRulesUrl, ""},
    {&M::BeiAnHaoUrl, Endpoint::FilingRegistryUrl, ""},
    {&M::SennetGameHub, Endpoint::ChatAppGameHubUrl, ""},
    {&M::LogOutAccountUrlFormat, Endpoint::AccountCancellationUrl,
     "?openid={0}&accesstoken={1}&uin={2}&skey={3}&webskey={4}&accounttype={5}&pf={6}&pfkey={7}&paytoken={8}"
     "&clienttype={9}&clientip={10}&gameid={11}&appid={12}&channelid={13}&systemversion={14}&acctype={15}"
     "&access_token={16}"},

    {&M::NewAvatarUrl, Endpoint::AvatarHost, ""},
    {&M::UpdateAvatarURL, Endpoint::TestWebServiceHost, "/cgi/UpdateAvatar"},
};

// The addresses that follow HttpWebMainUrl.
const std::pair<QString M::*, const char*> kMainCgi[] = {
    {&M::UpdateGeoInfoURL, "/cgi/UpdateGeoInfo"},   {&M::QueryGeoInfoURL, "/cgi/QueryGeoInfo"},
    {&M::ReportOfflineUrl, "/stats/ReportOffline"}, {&M::ReportGameBeginUrl, "/stats/ReportGameBegin"},
    {&M::ReportLogin, "/stats/ReportLogin"},        {&M::UpdateSignature, "/cgi/UpdateSignature"},
    {&M::UpdateGender, "/cgi/UpdateGender"},
};

// A number that counts as 0 when it can't be read.
int LooseNumber(const XmlElement& element, const char* attribute) {
  return element.Attribute(attribute).trimmed().toInt();
}

void ReadServer(const XmlDocument& document, const char* path, const char* name, QString* ip, int* port) {
  for (const XmlElement& element : document.FindAll(path)) {
    *ip = element.Attribute("ip");
    *port = LooseNumber(element, "port");
    Log::Info(u"%1ServerIP: %2    %1ServerPort:%3"_s.arg(QLatin1String(name), *ip).arg(*port));
  }
}

}  // namespace

// One step of reading the document: an attribute and the field that it replaces, or an action. A flag holds
// when its text is "1" (IsOne) or its number is 1 (CountsOne); both are false without the element.
struct GameUrlConfigManager::Key {
  struct IsOne {
    bool M::*field;
  };
  struct CountsOne {
    bool M::*field;
  };
  using Action = void (M::*)(const XmlDocument&);
  using Target = std::variant<int M::*, qint64 M::*, QString M::*, IsOne, CountsOne, Action>;

  Key(const char* p, const char* a, Target t, const char* log = nullptr)
      : path(p), attribute(a), target(t), logAs(log) {}
  Key(Action action) : target(action) {}

  void Read(const XmlDocument& document, M* store) const {
    std::visit([&](const auto& known) { Take(document, store, known); }, target);
    if (logAs)
      Log::Info(QLatin1String(logAs) +
                std::visit([&](const auto& known) { return Text(store, known); }, target));
  }

  const char* path = nullptr;
  const char* attribute = nullptr;
  Target target;
  const char* logAs = nullptr;

 private:
  static QString Text(const M* store, QString M::*field) { return store->*field; }
  static QString Text(const M* store, int M::*field) { return QString::number(store->*field); }
  template <class Other>
  static QString Text(const M*, Other) {
    return {};
  }

  template <class Value>
  void Take(const XmlDocument& document, M* store, Value M::*field) const {
    store->*field = GetAttributeValue(store->*field, document, path, attribute);
  }
  void Take(const XmlDocument& document, M* store, IsOne flag) const {
    store->*flag.field = GetAttribute(document, path, attribute).value_or(QString()) == u"1";
  }
  void Take(const XmlDocument& document, M* store, CountsOne flag) const {
    store->*flag.field = GetAttributeValue(0, document, path, attribute) == 1;
  }
  void Take(const XmlDocument& document, M* store, Action action) const { (store->*action)(document); }
};

const std::vector<GameUrlConfigManager::Key>& GameUrlConfigManager::Keys() {
  using IsOne = Key::IsOne;
  using CountsOne = Key::CountsOne;
  static const std::vector<Key> keys = {
      {"//Root/GameUrl/HttpWebMainUrl", "url", &M::HttpWebMainUrl, "GameUrlConfigMgr HttpWebMainUrl: "},
      {&M::ReadMainCgi},
      {"//Root/ControlFlag/RegisterViewFlag", "value", &M::RegisterFalg},
      {"//Root/ControlFlag/AutoReportSwitch", "value", &M::AutoReportSwitch},
      {"//Root/ControlFlag/AutoReportUrl", "value", &M::AutoReportUrl},
      {"//Root/ForceUpdateControl/ForceUpdateFlag", "value", &M::ForceUpdateFlag},
      {"//Root/LogFeedBackControl/AutoFeedBack", "value", &M::AutoFeedBack},
      {"//Root/H5ShareControl/H5ShareFlag", "value", &M::H5ShareFlag},
      {"//Root/H5ShareControl/H5ShareLiveFlag", "value", &M::H5ShareLiveFlag},
      {"//Root/H5ShareControl/H5ShareGameFlag", "value", &M::H5ShareGameFlag},
      {"//Root/H5ShareControl/RecordShareFlag", "value", &M::RecordShareFlag},
      {"//Root/H5ShareControl/H5ShareGame13luFlag", "value", &M::H5ShareGame13luFlag},
      {"//Root/H5ShareControl/H5ShareGame9luFlag", "value", &M::H5ShareGame9luFlag},
      {"//Root/H5ShareControl/H5ShareGuanQiFlag", "value", &M::H5ShareGuanQiFlag},
      {"//Root/H5ShareControl/H5ShareZhiBoFlag", "value", &M::H5ShareZhiBoFlag},
      {"//Root/H5ShareControl/H5ShareJipuUrlShareWithFGW", "value", &M::H5ShareJipuUrlShareWithFGW},
      {"//Root/H5ShareControl/PublicH5GamingShareURLV2", "value", &M::PublicH5GamingShareURL},
      {"//Root/H5ShareControl/InviteH5ShareURL", "value", &M::InviteH5ShareURL},
      {"//Root/H5ShareControl/NewInviteH5ShareURL", "value", &M::NewInviteH5ShareURL},
      {&M::ReadRecordShare},
      {"//Root/H5ShareControl/OldH5GamingShareURL", "value", &M::OldH5GamingShareURL},
      {&M::ReadLiveShare},
      {"//Root/H5ShareControl/SendDescToH5ServerWithH5ShareURL", "value",
       &M::SendDescToH5ServerWithH5ShareURL},
      {"//Root/H5ShareControl/JipuShareFlag", "value", &M::JipuShareFlag},
      {"//Root/JiPu/JipuDesc", "value", &M::JipuDesc},
      {"//Root/JiPu/LiveTipDesc", "value", &M::LiveTipDesc},
      {"//Root/JiPu/VideoTipDesc", "value", &M::VideoTipDesc},
      {"//Root/H5ShareControl/JipuSwitch", "value", &M::JipuSwitch},
      {"//Root/IOSVersion/NewRuleForGuestTip", "value", &M::NewRuleForGuestTip},
      {"//Root/IOSVersion/IsShowNewRuleForGuestTip", "value", &M::IsShowNewRuleForGuestTip},
      {"//Root/OffLineTimeInterval", "value", &M::OffLineTimeInterval},
      {"//Root/GameUrl/QPRootUrl_s", "url", &M::CGI_QPRootUrl},
      {"//Root/GameUrl/BrisaCGI_RootUrl", "url", &M::BrisaCGI_RootUrl},
      {"//Root/GameUrl/IOSReview_s", "url", &M::IOSReviewUrl},
      {"//Root/Personal/PersonalUrl", "value", &M::PersonalUrl},
      {"//Root/FlyCutRule/FlyCutRuleInfo", "value", &M::FlyCutRuleInfo},
      {"//Root/GameUrl/UserInfoUrl_s", "url", &M::CGI_UserInfoUrl},
      {"//Root/GameUrl/AgreementUrl", "url", &M::AgreementUrl},
      {"//Root/GameUrl/IntimateUrl", "url", &M::IntimateUrl},
      {"//Root/GameUrl/ChildIntimateUrl", "url", &M::ChildIntimateUrl},
      {"//Root/GameUrl/ShareAboutUrl", "url", &M::ShareAboutUrl},
      {"//Root/GameUrl/PCPlayerInfoUrl_s", "url", &M::CGI_PCPlayerInfoUrl},
      {"//Root/GameUrl/DownPlayerChessBookUrl_s", "url", &M::CGI_DownPlayerChessBookUrl},
      {"//Root/GameUrl/ChessBookRichCommentUrl_s", "url", &M::ChessBookRichCommentUrl},
      {"//Root/GameUrl/ChinaPosJudgeUrl_s", "url", &M::ChinaPosJudgeUrl},
      {"//Root/GameUrl/FetchCfgUrl", "url", &M::FetchCfgUrl, "GameUrlConfigMgr FetchCfgUrl: "},

      {&M::ReadServers},
      {"//Root/FgwTokenUpdateInterval", "value", &M::FgwTokenUpdateInterval},
      {"//Root/IsShowPayMoney", "value", IsOne{&M::isShowPayMoney}},
      {"//Root/IsShowLADFightForMac", "value", &M::IsShowLADFightForMac},
      {"//Root/InvitTime", "value", &M::InvitTime},
      {"//Root/InvitPlatTime", "value", &M::InvitPlatTime},
      {"//Root/InvitOutTime", "value", &M::InvitOutTime},
      {"//Root/NewPlayer/Grade_Low", "value", &M::Grade_Low},
      {"//Root/NewPlayer/Grade_ShowCorner", "value", &M::Grade_ShowCorner},
      {"//Root/NewPlayer/Grade_ShowJinNang", "value", &M::Grade_ShowJinNang, "===Grade_ShowJinNang==="},
      {"//Root/NewPlayer/NewPlayerRegisterTime", "value", &M::NewPlayerRegisterTime},
      {"//Root/NewPlayer/TotalGameNum_NewPlayer", "value", &M::TotalGameNum_NewPlayer},
      {"//Root/NewPlayer/WinRate_NewPlayer", "value", &M::WinRate_NewPlayer},
      {"//Root/NewPlayer/ShowStylePercent", "value", &M::ShowStylePercent},
      {"//Root/isShowInvit", "value", IsOne{&M::isShowInvit}},
      {"//Root/firstInvitTip", "value", &M::firstInvitTip},
      {&M::ReadGuessClosed},
      {"//Root/GuessSwitch/IsMacGuessEnabled", "value", IsOne{&M::IsMacGuessEnabled}},
      {&M::ReadGuessOpen},
      {"//Root/GuessHistoryUrl_s", "value", &M::GuessHistoryUrl},
      {"//Root/GuessRankUrl_s", "value", &M::GuessRankUrl},
      {"//Root/FirstTimeGuessAwardUrl_s", "value", &M::FirstTimeGuessAwardUrl},
      {"//Root/PhotoRecognitionControl", "value", CountsOne{&M::PhotoRecognitionControl}},
      {"//Root/PhotoRecognitionRedPointControl", "value", CountsOne{&M::PhotoRecognitionRedPointControl}},
      {"//Root/PhotoRecognitionControl2", "value", CountsOne{&M::PhotoRecognitionControl2}},
      {"//Root/PhotoRecognitionRedPointControl2", "value", CountsOne{&M::PhotoRecognitionRedPointControl2}},
      {"//Root/PhotoRecognitionUrl_s", "url", &M::PhotoRecognitionUrl},
      {"//Root/UploadPictureTimeout", "value", &M::UploadPictureTimeout},
      {"//Root/ServerProcessingTimeout", "value", &M::ServerProcessingTimeout},
      {"//Root/FrequencyExceedCountdown", "value", &M::FrequencyExceedCountdown},
      {"//Root/ServerOverloadCountdown", "value", &M::ServerOverloadCountdown},
      {"//Root/PhotoRecognitionAllTypes", "value", &M::PhotoRecognitionAllTypes},
      {&M::ReadUploadPictures},
      {"//Root/UnlimitedAccessPrompt", "value", &M::UnlimitedAccessPrompt},
      {"//Root/ShowScanPageCountdown", "value", &M::ShowScanPageCountdown},
      {"//Root/PhotoRecognitionH5ShareUrl_s", "value", &M::PhotoRecognitionH5ShareUrl},
      {"//Root/PhotoRecognitionTrendUrl_s", "value", &M::PhotoRecognitionTrendUrl},
      {"//Root/PhotoRecognitonTipsUrl_s", "value", &M::PhotoRecognitonTipsUrl},
      {"//Root/GameUrl/JingCaiRankUrl", "url", &M::JingCaiRankUrl},
      {&M::ReadActivityCenter},
      {"//Root/GameUrl/ShareKaiRoInviteUrl", "url", &M::ShareKaiRoInviteUrl},
      {"//Root/GameUrl/ClanraUrl", "url", &M::ClanraUrl},
      {"//Root/GameUrl/VideoUrl", "url", &M::VideoUrl},
      {"//Root/GameUrl/ReportNewPlayerLoginRequestUrl", "url", &M::ReportNewPlayerLoginRequestUrl},
      {"//Root/GameUrl/ReportNewPlayerGameRequestUrl", "url", &M::ReportNewPlayerGameRequestUrl},
      {"//Root/GameUrl/ReportClickJinNangMiJiRequestUrl", "url", &M::ReportClickJinNangMiJiRequestUrl},
      {"//Root/GameUrl/JinNangMiJiUrl", "url", &M::JinNangMiJiUrl},
      {"//Root/GameUrl/PCRankUrl", "url", &M::PCRankUrl},
      {"//Root/GameUrl/CallGMUrl", "url", &M::CallGMUrl},
      {"//Root/GameUrl/CallGMFlag", "vlaue", &M::CallGMFlag},  // spelt so in the published documents
      {"//Root/GameUrl/CallGM13luFlag", "vlaue", &M::CallGM13luFlag},
      {"//Root/GameUrl/CallGM9luFlag", "vlaue", &M::CallGM9luFlag},
      {"//Root/GameUrl/AIJudge9LuRoundLimit", "vlaue", &M::AIJudge9LuRoundLimit},
      {"//Root/GameUrl/AIJudge13LuRoundLimit", "vlaue", &M::AIJudge13LuRoundLimit},
      {"//Root/GameUrl/AIJudge19LuRoundLimit", "vlaue", &M::AIJudge19LuRoundLimit},
      {"//HightJudgeNum", "num", &M::HightJudgeNum},
      {"//ConsumeGold", "consume", &M::ConsumeGold},
      {"//Root/httpsOpen/httpsFlag", "https", &M::httpFlag},
      {"//Root/RedPacket/LobbyRedPacketBroadcastThreshold", "value", &M::LobbyRedPacketBroadcastThreshold},
      {"//Root/RedPacket/LobbyRedPacketThreshold", "value", &M::LobbyRedPacketThreshold},
      {"//Root/RedPacket/LobbyRedPacketTopFrozenTime", "value", &M::LobbyRedPacketTopFrozenTime},
      {"//Root/RedPacket/RoomRedPacketThreshold", "value", &M::RoomRedPacketThreshold},
      {"//Root/RedPacket/RoomRedPacketTopFrozenTime", "value", &M::RoomRedPacketTopFrozenTime},
      {"//Root/GameFlag/ShowInviteVersionNotice", "value", &M::ShowInviteVersionNotice},

      {&M::ReadGameShare},
      {"//UpdateGeoInfoURL", "value", &M::UpdateGeoInfoURL},
      {"//QueryGeoInfoURL", "value", &M::QueryGeoInfoURL},
      {"//Root/GameUrl/UpdateAvatarUrl", "value", &M::UpdateAvatarURL},
      {"//Root/GameUrl/ReportOfflineUrl", "value", &M::ReportOfflineUrl},
      {"//Root/GameUrl/ReportGameBeginUrl", "value", &M::ReportGameBeginUrl},
      {"//Root/GameUrl/ReportLogin", "value", &M::ReportLogin},
      {"//Root/GameUrl/UpdateSignature", "value", &M::UpdateSignature},
      {"//Root/GameUrl/UpdateGender", "value", &M::UpdateGender},
      {"//KOBACheckLoginAwardUrl", "value", &M::KOBACheckLoginAwardUrl},
      {"//FGUIWebInfoConfig", "PullWebInfoURL", &M::PullWebInfoURL},
      {"//FGUIWebInfoConfig", "InfoUrl", &M::InfoUrl},
      {"//FGUIWebInfoConfig", "GetUnreadInfoMsgNumUrl", &M::GetUnreadInfoMsgNumUrl},
      {"//FGUIWebInfoConfig", "ThumbURLHead", &M::ThumbURLHead},
      {"//Root/GameUrl/NewAvatarUrl", "url", &M::NewAvatarUrl},
  };
  return keys;
}

void GameUrlConfigManager::Init() {
  const CommonInfoUrlManager& loaded = CommonInfoUrlManager::Instance();
  for (const Address& address : kAddresses) {
    const QString builtIn = Endpoints::Text(address.host);
    const QString host = address.hostKey ? loaded.GetCommonInfoXmlUrl(address.hostKey, builtIn) : builtIn;
    this->*address.field = host + QLatin1String(address.path);
  }
  PCChatServerPort = Endpoints::Number(Endpoint::ChatPort);
  TransitServerPort = Endpoints::Number(Endpoint::TransitPort);
  InitMainCgi();
  const QString testHost = Endpoints::Text(Endpoint::TestWebServiceHost);
  UpdateGeoInfoURL = testHost + "/cgi/UpdateGeoInfo";
  QueryGeoInfoURL = testHost + "/cgi/QueryGeoInfo";
  FlyCutRuleInfoList.clear();
  for (int i = 1; i <= 8; ++i) FlyCutRuleInfoList += u"FeiDao_Help_%1"_s.arg(i);
}

void GameUrlConfigManager::Init(const XmlDocument& document) {
  try {
    for (const Key& key : Keys()) key.Read(document, this);
  } catch (const ConfigError& error) {
    Log::Error("GameUrlConfigManager::exception: " + error.text);
  }
  Log::SetAutoFeedBack(AutoFeedBack);
}

void GameUrlConfigManager::InitMainCgi() {
  for (const auto& [field, path] : kMainCgi) this->*field = HttpWebMainUrl + QLatin1String(path);
}

void GameUrlConfigManager::ReadMainCgi(const XmlDocument&) {
  InitMainCgi();
}

void GameUrlConfigManager::ReadRecordShare(const XmlDocument& document) {
  ChessH5ShareURL = H5Host(document) + kRecordPage;
}

void GameUrlConfigManager::ReadLiveShare(const XmlDocument& document) {
  UniH5LiveShareURL = H5Host(document) + kLivePage;
}

void GameUrlConfigManager::ReadGameShare(const XmlDocument& document) {
  H5ShareJipuUrlShareWithFGW = H5Host(document) + kSharePage;
  PublicH5GamingShareURL = H5Host(document) + kGamePage;
  FriendGamingShareURL = H5Host(document) + kLivePage;
}

QString GameUrlConfigManager::H5Host(const XmlDocument& document) {
  return GetAttributeValue(Endpoints::Text(Endpoint::H5Host), document, kH5, "url");
}

void GameUrlConfigManager::ReadServers(const XmlDocument& document) {
  ReadServer(document, "//Root/PCChatServerInfo", "PCChat", &PCChatServerIP, &PCChatServerPort);
  ReadServer(document, "//Root/GuessServerInfo", "Transit", &TransitServerIP, &TransitServerPort);
  isShowRedPackt = false;
}

void GameUrlConfigManager::ReadGuessClosed(const XmlDocument& document) {
  const auto closed = GetAttribute(document, "//Root/GuessSwitch/IsGuessingAllClosed", "value");
  if (closed == u"1"_s) isGuessEnabled = false;
}

void GameUrlConfigManager::ReadGuessOpen(const XmlDocument& document) {
  for (const XmlElement& element : document.FindAll("//Root/GuessSwitch/IsGuessingOpen")) {
    const QString version = element.Attribute("version"), clientType = element.Attribute("ClientType");
    Log::Info("GuessSwitch IsGuessingOpen version: " + version + ", clientType:" + clientType);
    if (QString::localeAwareCompare(Device::Version(), version) >= 0 &&
        clientType == QString::number(Session::Inst().info.ClientType))
      isGuessEnabled = true;
  }
  IsRoomGuessingOpenList.clear();
  for (const XmlElement& element : document.FindAll("//Root/GuessSwitch/IsRoomGuessingOpen")) {
    Log::Info("GuessSwitch IsRoomGuessingOpen roomid: " + element.Attribute("roomid"));
    IsRoomGuessingOpenList.push_back(LooseNumber(element, "roomid"));
  }
}

void GameUrlConfigManager::ReadUploadPictures(const XmlDocument& document) {
  const auto elements = document.FindAll("//Root/UploadPictureConfigs/Config");
  if (elements.empty()) return;
  UploadPictureConfigList.clear();
  for (const XmlElement& element : elements) {
    const UploadPictureConfig config{element.Attribute("type"), LooseNumber(element, "resolution"),
                                     LooseNumber(element, "maxKB")};
    UploadPictureConfigList.push_back(config);
    Log::Info(u"UploadPictureConfig type:%1, resolution:%2, maxKB:%3"_s.arg(config.type)
                  .arg(config.resolution)
                  .arg(config.maxKB));
  }
}

void GameUrlConfigManager::ReadActivityCenter(const XmlDocument& document) {
  for (const XmlElement& element : document.FindAll("//Root/GameUrl/ActivityCenterUrl")) {
    ActivityCenterUrl = element.Attribute("url");
    Log::Info("ActivityCenterUrl: " + ActivityCenterUrl);
    Put(element.Attribute("ShowHuoDongNo"), &ShowHuoDongNo);
    Put(element.Attribute("ShowHuoDongRedPoint"), &ShowHuoDongRedPoint);
    HuoDongDeadLine = element.Attribute("HuoDongDeadLine");
  }
}

// The share page reads a "?" in front of the first key and "&" after every pair, the last one too.
QString GameUrlConfigManager::MakeH5JipuShareUrl(int srctype, int svrid, int roomid, int tableid,
                                                 const QString& chessid, const QString& gametag,
                                                 const QString& title, int chatid, quint32 uin, int support,
                                                 qint64 createtime, const QString& desc, int roomType,
                                                 int statisticsShareType, int clientType) const {
  const std::pair<const char*, QString> pairs[] = {
      {"svrtype", QString::number(srctype)},
      {"svrid", QString::number(svrid)},
      {"roomid", QString::number(roomid)},
      {"tableid", QString::number(tableid)},
      {"chessid", chessid},
      {"gametag", gametag},
      {"title", title},
      {"chatid", QString::number(chatid)},
      {"uin", QString::number(uin)},
      {"support", QString::number(support)},
      {"createtime", QString::number(createtime)},
      {"desc", desc},
      {"roomType", QString::number(roomType)},
      {"statisticsShareType", QString::number(statisticsShareType)},
      {"clientType", QString::number(clientType)},
  };
  QString url =
      QString::fromLatin1(QUrl::toPercentEncoding(H5ShareJipuUrlShareWithFGW, ";/?:@&=+$,#[]!'()*%")) + '?';
  for (const auto& [key, value] : pairs)
    url +=
        MakeUrlParam(QString::fromLatin1(key), QString::fromLatin1(QUrl::toPercentEncoding(value)), u"&"_s);
  return url;
}
