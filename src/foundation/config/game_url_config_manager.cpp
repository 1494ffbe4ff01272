/*
 * Fills the fields of GameUrlConfigManager in two passes. The first joins a host, from Endpoints
 * or from a document loaded before, with the paths of a table; the second walks a table of keys
 * over a downloaded document and overwrites what that document holds. Both tables name their
 * fields by member pointers, so a new address or switch is mostly a new row. The passes run in
 * this order, because the second falls back on the values already in the fields. Order counts
 * inside the key table too, as some steps rebuild fields that later rows refine.
 */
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

using Urls = GameUrlConfigManager;

// Thirteen places, {0} to {12}, filled by number. The templates look alike but give one number to
// different things: {6} is support here and reserved in kGamePage, while statisticsShareType is
// {11} here and {7} there. A caller that changes from one template to another has to reorder its
// arguments.
constexpr char kLivePage[] =
    "/kobashare/"
    "index.html?svrid={0}&svrtype={1}&roomid={2}&createtime={3}&chessid={4}&boardsize={5}&support={6}"
    "&version={7}&title={8}&desc={9}&roomType={10}&statisticsShareType={11}&clientType={12}";
constexpr char kGamePage[] =
    "/kobashare/"
    "index.html?svrid={0}&svrtype={1}&roomid={2}&createtime={3}&chessid={4}&boardsize={5}&reserved={6}"
    "&statisticsShareType={7}&clientType={8}";
// Shares no numbering with the two above: boardsize is {0} here and {5} there.
constexpr char kRecordPage[] =
    "/kobashare/index.html?&boardsize={0}&chessid={1}&title={2}&desc={3}&catelog={4}&statisticsShareType={5}"
    "&clientType={6}";
// Carries no keys of its own, since MakeH5JipuShareUrl appends them.
constexpr char kSharePage[] = "/kobashare/index.html?";
// A macro and not a constant, because only adjacent literals are joined by the compiler. Both
// invite pages in kAddresses set it right behind their paths, so their places {0} to {10} stay the
// same.
#define INVITE_QUERY                                                                              \
  "sessionID={0}&gametag={1}&title={2}&uin={3}&support={4}&chessid={5}&reserved={6}&gamedata={7}" \
  "&statisticsShareType={8}&clientType={9}&matchkey={10}"

// A row of kAddresses. The member pointer names a field without needing an object, so the table
// can be constant and Init applies it to its own instance.
struct Address {
  QString Urls::*field;
  Endpoint host;
  // Appended to the host as it stands; "" where the endpoint is already the whole value.
  const char* path;
  const char* hostKey = nullptr;  // where a document loaded before may name another host
};

// Paths into the common-info document, each naming the host for a group of pages. Rows of
// kAddresses with the same path move together: a document that holds kRecords moves all three
// RecordsHost rows at once.
constexpr char kAccount[] = "//Root/GameUrl/NewAccountUrl";
constexpr char kNews[] = "//Root/GameUrl/NewContextUrl";
constexpr char kRecords[] = "//Root/GameUrl/NewParloGameUrl";
// Used in both passes: by Init for the H5Host rows, and by H5Host when a document is read.
constexpr char kH5[] = "//Root/GameUrl/NewH5Url";
constexpr char kOldShare[] = "//Root/GameUrl/NewShareUrl";

// Each row is worked out alone, so their order is free. FetchCfgUrl, for example, becomes the
// WebServiceHost text followed by "/gray/FetchCfg". A row without a fourth value stays on the
// built-in host: InfoUrl does, though the pages around it follow kNews. The WebServiceHost rows
// take the endpoint, not the field HttpWebMainUrl, so a document that changes that field doesn't
// move them; they need a key of their own for that.
const Address kAddresses[] = {
    {&Urls::PCChatServerIP, Endpoint::ChatHost, ""},
    {&Urls::TransitServerIP, Endpoint::TransitHost, ""},

    {&Urls::HttpWebMainUrl, Endpoint::WebServiceHost, ""},
    {&Urls::FetchCfgUrl, Endpoint::WebServiceHost, "/gray/FetchCfg"},
    {&Urls::FetchNewShopCfgUrl, Endpoint::WebServiceHost, "/gray/FetchNewPayCfg"},
    {&Urls::NewFetchShopCfgUrl, Endpoint::WebServiceHost, "/gray/FetchNewPayCfg"},
    {&Urls::FetchShopCfgUrl, Endpoint::WebServiceHost, "/gray/FetchPayCfg"},
    {&Urls::FetchGameLdvsCfgUrl, Endpoint::WebServiceHost, "/gray/FetchGameLdvsCfg"},
    {&Urls::FetchVersionUpdateUrl, Endpoint::WebServiceHost, "/cgi/FetchVersionUpdate"},
    {&Urls::FetchInfoCfgUrl, Endpoint::WebServiceHost, "/cgi/FetchNews?page=1&category=0"},
    {&Urls::CGI_UserShowFullNicknameUrl, Endpoint::WebServiceHost, "/cgi/FetchFullNickname"},
    {&Urls::CGI_UserShowNicknameUrl, Endpoint::WebServiceHost, "/cgi/FetchNickname"},
    {&Urls::CGI_UserInfoUrl, Endpoint::WebServiceHost, "/cgi/FetchPersonalInfo"},
    {&Urls::KOBACheckLoginAwardUrl, Endpoint::WebServiceHost, "/cgi/KOBACheckLoginAward"},
    {&Urls::ReportNewPlayerLoginRequestUrl, Endpoint::WebServiceHost, "/stats/Login"},
    {&Urls::ReportNewPlayerGameRequestUrl, Endpoint::WebServiceHost, "/stats/small/PlayChess"},
    {&Urls::ReportClickJinNangMiJiRequestUrl, Endpoint::WebServiceHost, "/stats/ReportClick"},
    {&Urls::AutoReportUrl, Endpoint::WebServiceHost, "/gray/ReportStat"},
    {&Urls::ChinaPosJudgeUrl, Endpoint::WebServiceHost, "/fcgi-bin/PosJudge/PositionalJudgement.exe"},

    {&Urls::CGI_QPRootUrl, Endpoint::CasualCgiHost, "/brisaapp"},
    {&Urls::BrisaCGI_RootUrl, Endpoint::CasualCgiHost, ""},
    {&Urls::PhotoRecognitionUrl, Endpoint::CasualCgiHost,
     "/eagle/cgi-bin/CommonMobileCGI/KOBA_AutoRecognitionGo"},
    {&Urls::PhotoRecognitionUrl_Test, Endpoint::CasualCgiHost,
     "/eagle/cgi-bin/CommonMobileCGI/KOBA_AutoRecognitionGo?zgopenid={0}&zguid={1}&zgtime={2}&zgip={3}"
     "&zgpicmd5={4}&zguin={5}"},

    {&Urls::FetchHallPopUpCfgUrl, Endpoint::AccountHost, "/complex/popup"},
    {&Urls::FetchHallPopImageUrl, Endpoint::AccountHost, "/Public/Uploads/image/"},
    {&Urls::StorageRuleUrl, Endpoint::AccountHost, "/complex/storagepermissionusagerules.html", kAccount},
    {&Urls::VoiceRuleUrl, Endpoint::AccountHost, "/complex/mikepermissionusagerules.html", kAccount},
    {&Urls::VideoRuleUrl, Endpoint::AccountHost, "/complex/camerapermissionusagerules.html", kAccount},
    {&Urls::PhotoPermissionRuleUrl, Endpoint::AccountHost, "/complex/storagepermissionusagerules/plat/ios",
     kAccount},
    {&Urls::CGI_PCPlayerInfoUrl, Endpoint::AccountHost, "", kAccount},

    {&Urls::CGI_DownPlayerChessBookUrl, Endpoint::RecordsHost, "", kRecords},
    {&Urls::ChessBookRichCommentUrl, Endpoint::RecordsHost, "/pc/getvoice/chessid/", kRecords},
    {&Urls::SendDescToH5ServerWithH5ShareURL, Endpoint::RecordsHost,
     "/sennet/urldatasave?chessid={0}&dataURL={1}", kRecords},

    {&Urls::WebInfoUrlFormat, Endpoint::NewsHost,
     "/news/mlist/id/{0}.html?uid={1}&t={2}&sig={3}&detail={4}&knit={5}", kNews},
    {&Urls::PhotoRecognitonTipsUrl, Endpoint::NewsHost, "/sz?uid={0}", kNews},
    {&Urls::JingCaiRankUrl, Endpoint::NewsHost, "/rank/monthsort", kNews},
    {&Urls::PCRankUrl, Endpoint::NewsHost, "/rank/monthsort202012", kNews},
    {&Urls::VideoUrl, Endpoint::NewsHost, "/video/m/category/0.html?uid={0}", kNews},
    {&Urls::JinNangMiJiUrl, Endpoint::NewsHost, "/vivoreriv/childrennews", kNews},
    {&Urls::InfoUrl, Endpoint::NewsHost, "/vivoreriv/?uid={0}"},
    {&Urls::ThumbURLHead, Endpoint::NewsHost, ""},
    {&Urls::PullWebInfoURL, Endpoint::SiblingServiceHost, "/cgi/FetchNewsVideo?page={0}&category={1}"},
    {&Urls::GetUnreadInfoMsgNumUrl, Endpoint::GoPortalHost, "/mobile/inforead/uid/{0}"},

    {&Urls::H5ShareJipuUrlShareWithFGW, Endpoint::H5Host, kSharePage, kH5},
    {&Urls::PublicH5GamingShareURL, Endpoint::H5Host, kGamePage, kH5},
    {&Urls::FriendGamingShareURL, Endpoint::H5Host, kLivePage, kH5},
    {&Urls::UniH5LiveShareURL, Endpoint::H5Host, kLivePage, kH5},
    {&Urls::ChessH5ShareURL, Endpoint::H5Host, kRecordPage, kH5},
    {&Urls::OldH5GamingShareURL, Endpoint::OldShareHost,
     "/index.html?srctype={0}&svrid={1}&roomid={2}&tableid={3}&gametag={4}&title={5}&uin={6}&support={7}"
     "&reserved={8}",
     kOldShare},
    {&Urls::InviteH5ShareURL, Endpoint::BrandPortalHost, "/public/KOBAFriendInvite.html?" INVITE_QUERY},
    {&Urls::NewInviteH5ShareURL, Endpoint::BrandPortalHost,
     "/public/KOBAFriendInvite_test.html?" INVITE_QUERY},

    {&Urls::AgreementUrl, Endpoint::BrandPortalHost, "/cp/a20170209notice/"},
    {&Urls::ActivityCenterUrl, Endpoint::BrandPortalHost, "/m/zg/app/new/index.html?"},
    {&Urls::ActivityCenterUrlTest, Endpoint::BrandPortalHost, "/m/zg/app/new/index_test.html"},
    {&Urls::ShareKaiRoInviteUrl, Endpoint::BrandPortalHost, "/m/zg/d/index.html"},
    {&Urls::PhotoRecognitionH5ShareUrl, Endpoint::BrandPortalHost, "/act/a20170110zg/index-photo.html"},
    {&Urls::PhotoRecognitionTrendUrl, Endpoint::HallHost, "/xjnseed/broadcast/positionaljudgement"},
    {&Urls::IOSReviewUrl, Endpoint::DownloadHost, "/jxgame/jxzg/terminal/client/switch"},
    {&Urls::IntimateUrl, Endpoint::GoPortalHost, "/rules/privacy-guide.html"},
    {&Urls::ChildIntimateUrl, Endpoint::GoPortalHost, "/rules/children-privacy.html"},
    {&Urls::ShareAboutUrl, Endpoint::GoPortalHost, "/rules/third-party-sharing.html"},
    {&Urls::ClanraUrl, Endpoint::GoPortalHost, "/forum/"},
    {&Urls::IntimateZgUrl, Endpoint::PrivacyRulesUrl, ""},
    {&Urls::BeiAnHaoUrl, Endpoint::FilingRegistryUrl, ""},
    {&Urls::SennetGameHub, Endpoint::ChatAppGameHubUrl, ""},
    {&Urls::LogOutAccountUrlFormat, Endpoint::AccountCancellationUrl,
     "?openid={0}&accesstoken={1}&uin={2}&skey={3}&webskey={4}&accounttype={5}&pf={6}&pfkey={7}&paytoken={8}"
     "&clienttype={9}&clientip={10}&gameid={11}&appid={12}&channelid={13}&systemversion={14}&acctype={15}"
     "&access_token={16}"},

    {&Urls::NewAvatarUrl, Endpoint::AvatarHost, ""},
    {&Urls::UpdateAvatarURL, Endpoint::TestWebServiceHost, "/cgi/UpdateAvatar"},
};

// The addresses that follow HttpWebMainUrl.
const std::pair<QString Urls::*, const char*> kMainCgi[] = {
    {&Urls::UpdateGeoInfoURL, "/cgi/UpdateGeoInfo"},   {&Urls::QueryGeoInfoURL, "/cgi/QueryGeoInfo"},
    {&Urls::ReportOfflineUrl, "/stats/ReportOffline"}, {&Urls::ReportGameBeginUrl, "/stats/ReportGameBegin"},
    {&Urls::ReportLogin, "/stats/ReportLogin"},        {&Urls::UpdateSignature, "/cgi/UpdateSignature"},
    {&Urls::UpdateGender, "/cgi/UpdateGender"},
};

// A number that counts as 0 when it can't be read.
int LooseNumber(const XmlElement& element, const char* attribute) {
  // toInt gives 0 for empty text, for letters and for a number beyond the range of int: " 30 " is
  // 30, "30s" is 0. Unlike a number read through a Key, a bad one here doesn't end the reading.
  return element.Attribute(attribute).trimmed().toInt();
}

// Writes straight into the caller's fields. Without a matching element they keep their values;
// with several, the last one wins. The name serves only as a label in the log.
void ReadServer(const XmlDocument& document, const char* path, const char* name, QString* ip, int* port) {
  for (const XmlElement& element : document.FindAll(path)) {
    *ip = element.Attribute("ip");
    *port = LooseNumber(element, "port");
    // The first arg fills %1, which occurs twice, and %2 in one pass; the port then takes the
    // lowest place left, %3.
    Log::Info(u"%1ServerIP: %2    %1ServerPort:%3"_s.arg(QLatin1String(name), *ip).arg(*port));
  }
}

}  // namespace

// One step of reading the document: an attribute and the field that it replaces, or an action. A flag holds
// when its text is "1" (IsOne) or its number is 1 (CountsOne); both are false without the element.
struct GameUrlConfigManager::Key {
  // Compares text, so "01" and "true" are false, and odd text doesn't end the reading.
  struct IsOne {
    bool Urls::*field;
  };
  // Reads a number, so 2 is false, but text that is no number ends the whole reading as it does
  // for an int field.
  struct CountsOne {
    bool Urls::*field;
  };
  using Action = void (Urls::*)(const XmlDocument&);
  using Target = std::variant<int Urls::*, qint64 Urls::*, QString Urls::*, IsOne, CountsOne, Action>;

  // The variant picks its alternative from the type of the pointer, and that alone decides how the
  // row is read. A plain pointer to a bool field doesn't fit any alternative, so a switch of that
  // type has to be wrapped in IsOne or CountsOne, which also fixes its rule.
  Key(const char* p, const char* a, Target t, const char* log = nullptr)
      : path(p), attribute(a), target(t), logAs(log) {}
  // Not explicit, so that a row can be just {&Urls::ReadServers}. Path, attribute and log label
  // stay null; the Take for actions uses none of them.
  Key(Action action) : target(action) {}

  // The type held by the target selects the overload of Take, which writes directly into the
  // store. There is no undo: when a row throws, the fields written by earlier rows keep their new
  // values.
  void Read(const XmlDocument& document, Urls* store) const {
    std::visit([&](const auto& known) { Take(document, store, known); }, target);
    // Comes after Take, so the log shows the value now in force, whether it was read or kept.
    if (logAs)
      Log::Info(QLatin1String(logAs) +
                std::visit([&](const auto& known) { return Text(store, known); }, target));
  }

  const char* path = nullptr;
  const char* attribute = nullptr;
  Target target;
  // The label of the log line, put in front of the value without a separator, so it brings its
  // own; null logs nothing.
  const char* logAs = nullptr;

 private:
  // The text of a field for the log. Being plain functions, the versions for QString and int win
  // over the template below when the pointer type matches exactly.
  static QString Text(const Urls* store, QString Urls::*field) { return store->*field; }
  static QString Text(const Urls* store, int Urls::*field) { return QString::number(store->*field); }
  template <class Other>
  static QString Text(const Urls*, Other) {
    // Targets of the other types, qint64 fields among them, would log the label alone. A row that
    // needs its value logged has to get an overload first.
    return {};
  }

  // Covers the int, qint64 and QString fields. The template could also match a pointer to a member
  // function, but for actions the plain overload below is preferred.
  template <class Value>
  void Take(const XmlDocument& document, Urls* store, Value Urls::*field) const {
    // The current value goes in as the fallback, so a field missing from the document keeps what
    // the first pass or an earlier document put there. Its type also decides whether the attribute
    // is read as a number or as text.
    store->*field = GetAttributeValue(store->*field, document, path, attribute);
  }
  void Take(const XmlDocument& document, Urls* store, IsOne flag) const {
    // Takes no account of the current value. isShowInvit starts as true, for instance, and a
    // document without its element turns it to false.
    store->*flag.field = GetAttribute(document, path, attribute).value_or(QString()) == u"1";
  }
  void Take(const XmlDocument& document, Urls* store, CountsOne flag) const {
    // The fallback is 0 and not the current value, so PhotoRecognitionControl, true at first, also
    // needs its element in each document to stay true.
    store->*flag.field = GetAttributeValue(0, document, path, attribute) == 1;
  }
  // Hands over the whole document, as an action finds its own elements and sets several fields if
  // need be. Being a nested type, Key may call the private Read methods.
  void Take(const XmlDocument& document, Urls* store, Action action) const { (store->*action)(document); }
};

// Holds member pointers only and nothing of an instance, so one table serves all calls. It is
// built on the first one.
const std::vector<GameUrlConfigManager::Key>& GameUrlConfigManager::Keys() {
  using IsOne = Key::IsOne;
  using CountsOne = Key::CountsOne;
  // The order is part of the meaning, because a later row overwrites an earlier one. ReadMainCgi
  // has to follow HttpWebMainUrl, from which it builds, and precede the seven rows that name those
  // addresses one by one. ReadGuessOpen follows ReadGuessClosed so that an entry for this client
  // can reopen what the general switch closed. A new number row is best placed with care: a bad
  // value in it leaves all rows below unread.
  static const std::vector<Key> keys = {
      {"//Root/GameUrl/HttpWebMainUrl", "url", &Urls::HttpWebMainUrl, "GameUrlConfigMgr HttpWebMainUrl: "},
      {&Urls::ReadMainCgi},
      {"//Root/ControlFlag/RegisterViewFlag", "value", &Urls::RegisterFalg},
      {"//Root/ControlFlag/AutoReportSwitch", "value", &Urls::AutoReportSwitch},
      {"//Root/ControlFlag/AutoReportUrl", "value", &Urls::AutoReportUrl},
      {"//Root/ForceUpdateControl/ForceUpdateFlag", "value", &Urls::ForceUpdateFlag},
      {"//Root/LogFeedBackControl/AutoFeedBack", "value", &Urls::AutoFeedBack},
      {"//Root/H5ShareControl/H5ShareFlag", "value", &Urls::H5ShareFlag},
      {"//Root/H5ShareControl/H5ShareLiveFlag", "value", &Urls::H5ShareLiveFlag},
      {"//Root/H5ShareControl/H5ShareGameFlag", "value", &Urls::H5ShareGameFlag},
      {"//Root/H5ShareControl/RecordShareFlag", "value", &Urls::RecordShareFlag},
      {"//Root/H5ShareControl/H5ShareGame13luFlag", "value", &Urls::H5ShareGame13luFlag},
      {"//Root/H5ShareControl/H5ShareGame9luFlag", "value", &Urls::H5ShareGame9luFlag},
      {"//Root/H5ShareControl/H5ShareGuanQiFlag", "value", &Urls::H5ShareGuanQiFlag},
      {"//Root/H5ShareControl/H5ShareZhiBoFlag", "value", &Urls::H5ShareZhiBoFlag},
      {"//Root/H5ShareControl/H5ShareJipuUrlShareWithFGW", "value", &Urls::H5ShareJipuUrlShareWithFGW},
      {"//Root/H5ShareControl/PublicH5GamingShareURLV2", "value", &Urls::PublicH5GamingShareURL},
      {"//Root/H5ShareControl/InviteH5ShareURL", "value", &Urls::InviteH5ShareURL},
      {"//Root/H5ShareControl/NewInviteH5ShareURL", "value", &Urls::NewInviteH5ShareURL},
      {&Urls::ReadRecordShare},
      {"//Root/H5ShareControl/OldH5GamingShareURL", "value", &Urls::OldH5GamingShareURL},
      {&Urls::ReadLiveShare},
      {"//Root/H5ShareControl/SendDescToH5ServerWithH5ShareURL", "value",
       &Urls::SendDescToH5ServerWithH5ShareURL},
      {"//Root/H5ShareControl/JipuShareFlag", "value", &Urls::JipuShareFlag},
      {"//Root/JiPu/JipuDesc", "value", &Urls::JipuDesc},
      {"//Root/JiPu/LiveTipDesc", "value", &Urls::LiveTipDesc},
      {"//Root/JiPu/VideoTipDesc", "value", &Urls::VideoTipDesc},
      {"//Root/H5ShareControl/JipuSwitch", "value", &Urls::JipuSwitch},
      {"//Root/IOSVersion/NewRuleForGuestTip", "value", &Urls::NewRuleForGuestTip},
      {"//Root/IOSVersion/IsShowNewRuleForGuestTip", "value", &Urls::IsShowNewRuleForGuestTip},
      {"//Root/OffLineTimeInterval", "value", &Urls::OffLineTimeInterval},
      {"//Root/GameUrl/QPRootUrl_s", "url", &Urls::CGI_QPRootUrl},
      {"//Root/GameUrl/BrisaCGI_RootUrl", "url", &Urls::BrisaCGI_RootUrl},
      {"//Root/GameUrl/IOSReview_s", "url", &Urls::IOSReviewUrl},
      {"//Root/Personal/PersonalUrl", "value", &Urls::PersonalUrl},
      {"//Root/FlyCutRule/FlyCutRuleInfo", "value", &Urls::FlyCutRuleInfo},
      {"//Root/GameUrl/UserInfoUrl_s", "url", &Urls::CGI_UserInfoUrl},
      {"//Root/GameUrl/AgreementUrl", "url", &Urls::AgreementUrl},
      {"//Root/GameUrl/IntimateUrl", "url", &Urls::IntimateUrl},
      {"//Root/GameUrl/ChildIntimateUrl", "url", &Urls::ChildIntimateUrl},
      {"//Root/GameUrl/ShareAboutUrl", "url", &Urls::ShareAboutUrl},
      {"//Root/GameUrl/PCPlayerInfoUrl_s", "url", &Urls::CGI_PCPlayerInfoUrl},
      {"//Root/GameUrl/DownPlayerChessBookUrl_s", "url", &Urls::CGI_DownPlayerChessBookUrl},
      {"//Root/GameUrl/ChessBookRichCommentUrl_s", "url", &Urls::ChessBookRichCommentUrl},
      {"//Root/GameUrl/ChinaPosJudgeUrl_s", "url", &Urls::ChinaPosJudgeUrl},
      {"//Root/GameUrl/FetchCfgUrl", "url", &Urls::FetchCfgUrl, "GameUrlConfigMgr FetchCfgUrl: "},

      {&Urls::ReadServers},
      {"//Root/FgwTokenUpdateInterval", "value", &Urls::FgwTokenUpdateInterval},
      {"//Root/IsShowPayMoney", "value", IsOne{&Urls::isShowPayMoney}},
      {"//Root/IsShowLADFightForMac", "value", &Urls::IsShowLADFightForMac},
      {"//Root/InvitTime", "value", &Urls::InvitTime},
      {"//Root/InvitPlatTime", "value", &Urls::InvitPlatTime},
      {"//Root/InvitOutTime", "value", &Urls::InvitOutTime},
      {"//Root/NewPlayer/Grade_Low", "value", &Urls::Grade_Low},
      {"//Root/NewPlayer/Grade_ShowCorner", "value", &Urls::Grade_ShowCorner},
      {"//Root/NewPlayer/Grade_ShowJinNang", "value", &Urls::Grade_ShowJinNang, "===Grade_ShowJinNang==="},
      {"//Root/NewPlayer/NewPlayerRegisterTime", "value", &Urls::NewPlayerRegisterTime},
      {"//Root/NewPlayer/TotalGameNum_NewPlayer", "value", &Urls::TotalGameNum_NewPlayer},
      {"//Root/NewPlayer/WinRate_NewPlayer", "value", &Urls::WinRate_NewPlayer},
      {"//Root/NewPlayer/ShowStylePercent", "value", &Urls::ShowStylePercent},
      {"//Root/isShowInvit", "value", IsOne{&Urls::isShowInvit}},
      {"//Root/firstInvitTip", "value", &Urls::firstInvitTip},
      {&Urls::ReadGuessClosed},
      {"//Root/GuessSwitch/IsMacGuessEnabled", "value", IsOne{&Urls::IsMacGuessEnabled}},
      {&Urls::ReadGuessOpen},
      {"//Root/GuessHistoryUrl_s", "value", &Urls::GuessHistoryUrl},
      {"//Root/GuessRankUrl_s", "value", &Urls::GuessRankUrl},
      {"//Root/FirstTimeGuessAwardUrl_s", "value", &Urls::FirstTimeGuessAwardUrl},
      {"//Root/PhotoRecognitionControl", "value", CountsOne{&Urls::PhotoRecognitionControl}},
      {"//Root/PhotoRecognitionRedPointControl", "value", CountsOne{&Urls::PhotoRecognitionRedPointControl}},
      {"//Root/PhotoRecognitionControl2", "value", CountsOne{&Urls::PhotoRecognitionControl2}},
      {"//Root/PhotoRecognitionRedPointControl2", "value",
       CountsOne{&Urls::PhotoRecognitionRedPointControl2}},
      {"//Root/PhotoRecognitionUrl_s", "url", &Urls::PhotoRecognitionUrl},
      {"//Root/UploadPictureTimeout", "value", &Urls::UploadPictureTimeout},
      {"//Root/ServerProcessingTimeout", "value", &Urls::ServerProcessingTimeout},
      {"//Root/FrequencyExceedCountdown", "value", &Urls::FrequencyExceedCountdown},
      {"//Root/ServerOverloadCountdown", "value", &Urls::ServerOverloadCountdown},
      {"//Root/PhotoRecognitionAllTypes", "value", &Urls::PhotoRecognitionAllTypes},
      {&Urls::ReadUploadPictures},
      {"//Root/UnlimitedAccessPrompt", "value", &Urls::UnlimitedAccessPrompt},
      {"//Root/ShowScanPageCountdown", "value", &Urls::ShowScanPageCountdown},
      {"//Root/PhotoRecognitionH5ShareUrl_s", "value", &Urls::PhotoRecognitionH5ShareUrl},
      {"//Root/PhotoRecognitionTrendUrl_s", "value", &Urls::PhotoRecognitionTrendUrl},
      {"//Root/PhotoRecognitonTipsUrl_s", "value", &Urls::PhotoRecognitonTipsUrl},
      {"//Root/GameUrl/JingCaiRankUrl", "url", &Urls::JingCaiRankUrl},
      {&Urls::ReadActivityCenter},
      {"//Root/GameUrl/ShareKaiRoInviteUrl", "url", &Urls::ShareKaiRoInviteUrl},
      {"//Root/GameUrl/ClanraUrl", "url", &Urls::ClanraUrl},
      {"//Root/GameUrl/VideoUrl", "url", &Urls::VideoUrl},
      {"//Root/GameUrl/ReportNewPlayerLoginRequestUrl", "url", &Urls::ReportNewPlayerLoginRequestUrl},
      {"//Root/GameUrl/ReportNewPlayerGameRequestUrl", "url", &Urls::ReportNewPlayerGameRequestUrl},
      {"//Root/GameUrl/ReportClickJinNangMiJiRequestUrl", "url", &Urls::ReportClickJinNangMiJiRequestUrl},
      {"//Root/GameUrl/JinNangMiJiUrl", "url", &Urls::JinNangMiJiUrl},
      {"//Root/GameUrl/PCRankUrl", "url", &Urls::PCRankUrl},
      {"//Root/GameUrl/CallGMUrl", "url", &Urls::CallGMUrl},
      {"//Root/GameUrl/CallGMFlag", "vlaue", &Urls::CallGMFlag},  // spelt so in the published documents
      {"//Root/GameUrl/CallGM13luFlag", "vlaue", &Urls::CallGM13luFlag},
      {"//Root/GameUrl/CallGM9luFlag", "vlaue", &Urls::CallGM9luFlag},
      {"//Root/GameUrl/AIJudge9LuRoundLimit", "vlaue", &Urls::AIJudge9LuRoundLimit},
      {"//Root/GameUrl/AIJudge13LuRoundLimit", "vlaue", &Urls::AIJudge13LuRoundLimit},
      {"//Root/GameUrl/AIJudge19LuRoundLimit", "vlaue", &Urls::AIJudge19LuRoundLimit},
      {"//HightJudgeNum", "num", &Urls::HightJudgeNum},
      {"//ConsumeGold", "consume", &Urls::ConsumeGold},
      {"//Root/httpsOpen/httpsFlag", "https", &Urls::httpFlag},
      {"//Root/RedPacket/LobbyRedPacketBroadcastThreshold", "value", &Urls::LobbyRedPacketBroadcastThreshold},
      {"//Root/RedPacket/LobbyRedPacketThreshold", "value", &Urls::LobbyRedPacketThreshold},
      {"//Root/RedPacket/LobbyRedPacketTopFrozenTime", "value", &Urls::LobbyRedPacketTopFrozenTime},
      {"//Root/RedPacket/RoomRedPacketThreshold", "value", &Urls::RoomRedPacketThreshold},
      {"//Root/RedPacket/RoomRedPacketTopFrozenTime", "value", &Urls::RoomRedPacketTopFrozenTime},
      {"//Root/GameFlag/ShowInviteVersionNotice", "value", &Urls::ShowInviteVersionNotice},

      {&Urls::ReadGameShare},
      {"//UpdateGeoInfoURL", "value", &Urls::UpdateGeoInfoURL},
      {"//QueryGeoInfoURL", "value", &Urls::QueryGeoInfoURL},
      {"//Root/GameUrl/UpdateAvatarUrl", "value", &Urls::UpdateAvatarURL},
      {"//Root/GameUrl/ReportOfflineUrl", "value", &Urls::ReportOfflineUrl},
      {"//Root/GameUrl/ReportGameBeginUrl", "value", &Urls::ReportGameBeginUrl},
      {"//Root/GameUrl/ReportLogin", "value", &Urls::ReportLogin},
      {"//Root/GameUrl/UpdateSignature", "value", &Urls::UpdateSignature},
      {"//Root/GameUrl/UpdateGender", "value", &Urls::UpdateGender},
      {"//KOBACheckLoginAwardUrl", "value", &Urls::KOBACheckLoginAwardUrl},
      {"//FGUIWebInfoConfig", "PullWebInfoURL", &Urls::PullWebInfoURL},
      {"//FGUIWebInfoConfig", "InfoUrl", &Urls::InfoUrl},
      {"//FGUIWebInfoConfig", "GetUnreadInfoMsgNumUrl", &Urls::GetUnreadInfoMsgNumUrl},
      {"//FGUIWebInfoConfig", "ThumbURLHead", &Urls::ThumbURLHead},
      {"//Root/GameUrl/NewAvatarUrl", "url", &Urls::NewAvatarUrl},
  };
  return keys;
}

// Sets the addresses, the two ports and the rule keys, but not the switches and limits, which get
// their first values from the class. Called after a document was read, it would put built-in
// addresses back over the ones read from it, while the switches stayed as the document left them.
void GameUrlConfigManager::Init() {
  const CommonInfoUrlManager& loaded = CommonInfoUrlManager::Instance();
  for (const Address& address : kAddresses) {
    const QString builtIn = Endpoints::Text(address.host);
    // Only rows with a hostKey ask the document loaded before; the built-in host goes along for
    // the case that it names none.
    const QString host = address.hostKey ? loaded.GetCommonInfoXmlUrl(address.hostKey, builtIn) : builtIn;
    // Plain joining with no slash added or removed: the paths bring their leading "/", so a host
    // must not end in one.
    this->*address.field = host + QLatin1String(address.path);
  }
  PCChatServerPort = Endpoints::Number(Endpoint::ChatPort);
  TransitServerPort = Endpoints::Number(Endpoint::TransitPort);
  // Needs HttpWebMainUrl, which the loop above has just set.
  InitMainCgi();
  // InitMainCgi has already written the next two fields, so the test host has to come after it to
  // stay. Reading a document runs InitMainCgi again and moves both back below HttpWebMainUrl,
  // unless the document names them itself.
  const QString testHost = Endpoints::Text(Endpoint::TestWebServiceHost);
  UpdateGeoInfoURL = testHost + "/cgi/UpdateGeoInfo";
  QueryGeoInfoURL = testHost + "/cgi/QueryGeoInfo";
  // Emptied first, so that a second Init doesn't double the list. It then holds the eight keys
  // FeiDao_Help_1 to FeiDao_Help_8.
  FlyCutRuleInfoList.clear();
  for (int i = 1; i <= 8; ++i) FlyCutRuleInfoList += u"FeiDao_Help_%1"_s.arg(i);
}

// Expects the other Init to have run, since fields missing from the document keep their current
// values and would otherwise be empty addresses.
void GameUrlConfigManager::Init(const XmlDocument& document) {
  try {
    // Rows write as they go. If OffLineTimeInterval were "abc", for example, the new H5ShareFlag
    // above it would stay, while InvitTime below it would keep its old value and ReadGameShare
    // wouldn't run.
    for (const Key& key : Keys()) key.Read(document, this);
  } catch (const ConfigError& error) {
    // The error ends here and isn't passed on, so a caller can't tell a partial reading from a
    // full one except by the log.
    Log::Error("GameUrlConfigManager::exception: " + error.text);
  }
  // Outside the try block, so it also runs after a failed reading, with the new AutoFeedBack if
  // its row was reached and the former one if not.
  Log::SetAutoFeedBack(AutoFeedBack);
}

void GameUrlConfigManager::InitMainCgi() {
  // Replaces all seven fields whatever they held. It has to be called again whenever
  // HttpWebMainUrl changes, because they hold joined copies and don't follow by themselves.
  for (const auto& [field, path] : kMainCgi) this->*field = HttpWebMainUrl + QLatin1String(path);
}

// The document goes unused; the parameter is there to fit the signature of an action. The new
// HttpWebMainUrl was stored by the row before.
void GameUrlConfigManager::ReadMainCgi(const XmlDocument&) {
  InitMainCgi();
}

// The document supplies only the host here. The path and its places come from kRecordPage, so what
// callers fill in can't shift with a document.
void GameUrlConfigManager::ReadRecordShare(const XmlDocument& document) {
  ChessH5ShareURL = H5Host(document) + kRecordPage;
}

// Like ReadRecordShare, with the template that FriendGamingShareURL uses as well.
void GameUrlConfigManager::ReadLiveShare(const XmlDocument& document) {
  UniH5LiveShareURL = H5Host(document) + kLivePage;
}

// Runs near the end of the table, after the H5ShareControl rows for the first two of these fields.
// The values built here are therefore the ones that remain after a full reading.
void GameUrlConfigManager::ReadGameShare(const XmlDocument& document) {
  H5ShareJipuUrlShareWithFGW = H5Host(document) + kSharePage;
  PublicH5GamingShareURL = H5Host(document) + kGamePage;
  FriendGamingShareURL = H5Host(document) + kLivePage;
}

// Falls back on the built-in host, not on the one that Init may have taken from a document loaded
// before. A document without kH5 thus brings the share pages back to the built-in host.
QString GameUrlConfigManager::H5Host(const XmlDocument& document) {
  return GetAttributeValue(Endpoints::Text(Endpoint::H5Host), document, kH5, "url");
}

// The document calls the second server GuessServerInfo, while the fields and the log call it
// Transit. Each server keeps its address and port if its element is missing.
void GameUrlConfigManager::ReadServers(const XmlDocument& document) {
  ReadServer(document, "//Root/PCChatServerInfo", "PCChat", &PCChatServerIP, &PCChatServerPort);
  ReadServer(document, "//Root/GuessServerInfo", "Transit", &TransitServerIP, &TransitServerPort);
  // Not taken from the document: a reading that gets this far resets the switch whatever it was.
  isShowRedPackt = false;
}

// Can only switch off. A missing element or another value leaves isGuessEnabled alone instead of
// switching it on.
void GameUrlConfigManager::ReadGuessClosed(const XmlDocument& document) {
  const auto closed = GetAttribute(document, "//Root/GuessSwitch/IsGuessingAllClosed", "value");
  // An empty optional never equals a string, so no separate test for a missing attribute is
  // needed.
  if (closed == u"1"_s) isGuessEnabled = false;
}

// Sets the switch for this client and the list of rooms. It depends on the device's version and
// the session's ClientType at this moment; a later change of either has no effect until a document
// is read again.
void GameUrlConfigManager::ReadGuessOpen(const XmlDocument& document) {
  for (const XmlElement& element : document.FindAll("//Root/GuessSwitch/IsGuessingOpen")) {
    const QString version = element.Attribute("version"), clientType = element.Attribute("ClientType");
    Log::Info("GuessSwitch IsGuessingOpen version: " + version + ", clientType:" + clientType);
    // Both conditions have to hold in the same entry: its version sorts no higher than the
    // device's, and its client type is the session's. One such entry is enough, and entries that
    // don't match never switch off again.
    if (QString::localeAwareCompare(Device::Version(), version) >= 0 &&
        clientType == QString::number(Session::Inst().info.ClientType))
      isGuessEnabled = true;
  }
  // Emptied even when the document has no entry, so rooms of an earlier document don't linger. The
  // upload list below behaves differently.
  IsRoomGuessingOpenList.clear();
  for (const XmlElement& element : document.FindAll("//Root/GuessSwitch/IsRoomGuessingOpen")) {
    Log::Info("GuessSwitch IsRoomGuessingOpen roomid: " + element.Attribute("roomid"));
    // Keeps duplicates and the order of the document; an id that can't be read enters the list as
    // 0.
    IsRoomGuessingOpenList.push_back(LooseNumber(element, "roomid"));
  }
}

// Takes the list as a whole: entries are not merged with the present ones by type.
void GameUrlConfigManager::ReadUploadPictures(const XmlDocument& document) {
  const auto elements = document.FindAll("//Root/UploadPictureConfigs/Config");
  // Has to come before clear, or a document without entries would wipe the built-in list.
  if (elements.empty()) return;
  UploadPictureConfigList.clear();
  for (const XmlElement& element : elements) {
    // Filled by position, so the values have to follow the order of the struct's fields: type,
    // resolution, maxKB. A size that can't be read becomes 0 and the entry is still added.
    const UploadPictureConfig config{element.Attribute("type"), LooseNumber(element, "resolution"),
                                     LooseNumber(element, "maxKB")};
    UploadPictureConfigList.push_back(config);
    Log::Info(u"UploadPictureConfig type:%1, resolution:%2, maxKB:%3"_s.arg(config.type)
                  .arg(config.resolution)
                  .arg(config.maxKB));
  }
}

// All of this sits on one element, so its four fields change together. Without the element they
// keep their values; with several, the last one counts.
void GameUrlConfigManager::ReadActivityCenter(const XmlDocument& document) {
  for (const XmlElement& element : document.FindAll("//Root/GameUrl/ActivityCenterUrl")) {
    ActivityCenterUrl = element.Attribute("url");
    Log::Info("ActivityCenterUrl: " + ActivityCenterUrl);
    Put(element.Attribute("ShowHuoDongNo"), &ShowHuoDongNo);
    Put(element.Attribute("ShowHuoDongRedPoint"), &ShowHuoDongRedPoint);
    // Stays text as delivered; nothing here checks that it is a date.
    HuoDongDeadLine = element.Attribute("HuoDongDeadLine");
  }
}

// The share page reads a "?" in front of the first key and "&" after every pair, the last one too.
QString GameUrlConfigManager::MakeH5JipuShareUrl(int srctype, int svrid, int roomid, int tableid,
                                                 const QString& chessid, const QString& gametag,
                                                 const QString& title, int chatid, quint32 uin, int support,
                                                 qint64 createtime, const QString& desc, int roomType,
                                                 int statisticsShareType, int clientType) const {
  // An array and not a map, so the link keeps this order. The parameter srctype goes out under the
  // key svrtype.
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
  // Values are escaped with nothing spared, so a title "a&b" becomes "a%26b" and can't start a new
  // pair. Callers pass plain text: "%20" would turn into "%2520". The keys are fixed ASCII words
  // and need no escaping.
  for (const auto& [key, value] : pairs)
    url +=
        MakeUrlParam(QString::fromLatin1(key), QString::fromLatin1(QUrl::toPercentEncoding(value)), u"&"_s);
  return url;
}
