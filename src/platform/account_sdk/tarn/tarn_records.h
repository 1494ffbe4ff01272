/*
 * Carries the outcome of sign-in, friend, tool, device, notice and push operations as plain data.
 * Apart from TARNQrCodeResult and TARNFriendResult, each struct has an SDK_RECORD table that ties
 * its fields to text keys, and TARNRecord::Lines walks that table to print them. Results build on
 * TARNBaseResult and so carry the method id and return codes; records that stand alone or nest
 * inside results build on TARNRecord. A new field needs both a declaration and a table entry, or
 * the log text leaves it out.
 */
#pragma once

#include "engine/literals.h"
#include "platform/account_sdk/tarn/tarn_base_result.h"

// The results that the unified account layer hands to the application.
namespace TARN {

struct TARNLoginResult : TARNBaseResult {
  QString OpenId, Token;
  qint64 TokenExpire = 0;
  int FirstLogin = 0;
  QString RegChannelDis, UserName;
  int Gender = 0;
  QString Birthdate, PictureUrl, Pf, PfKey;
  bool NeedRealNameAuth = false;
  int ChannelID = 0;  // the account type
  QString Channel, ChannelInfo, ConfirmCode;
  qint64 ConfirmCodeExpireTime = 0;
  QString BindList, LegalDocumentsAcceptedVersion;
  int DeleteAccountStatus = 0;
  QString Email, DeleteAccountInfo, TransferCode;
  qint64 TransferCodeExpire = 0;
  // The keys are what Lines prints and needn't match the field names: NeedRealNameAuth goes out as
  // realNameAuth. A field that holds a credential must be entered with SECRET rather than PROP, as
  // Token, PfKey, ConfirmCode and TransferCode are; those print as *** when set and as nothing
  // when empty.
  SDK_RECORD(TARNLoginResult, TARNBaseResult, PROP(OpenId, "openID"), SECRET(Token, "token"),
             PROP(TokenExpire, "tokenExpire"), PROP(FirstLogin, "firstLogin"),
             PROP(RegChannelDis, "regChannelDis"), PROP(UserName, "userName"), PROP(Gender, "gender"),
             PROP(Birthdate, "birthdate"), PROP(PictureUrl, "pictureUrl"), PROP(Pf, "pf"),
             SECRET(PfKey, "pfKey"), PROP(NeedRealNameAuth, "realNameAuth"), PROP(ChannelID, "channelID"),
             PROP(Channel, "channel"), PROP(ChannelInfo, "channelInfo"), SECRET(ConfirmCode, "confirmCode"),
             PROP(ConfirmCodeExpireTime, "confirmCodeExpireTime"), PROP(BindList, "bindList"),
             PROP(LegalDocumentsAcceptedVersion, "legalDocumentsAcceptedVersion"),
             PROP(DeleteAccountStatus, "deleteAccountStatus"), PROP(Email, "email"),
             PROP(DeleteAccountInfo, "deleteAccountInfo"), SECRET(TransferCode, "transferCode"),
             PROP(TransferCodeExpire, "transferCodeExpire"))

 protected:
  // Puts no comma after the nested base block, unlike the default in TARNBaseResult; the own lines
  // follow after a bare newline.
  QString BaseEnd() const override { return u"\n"_s; }
};

// The user's profile, nested in TARNAccountResult. It isn't a result itself, so it has no codes,
// and its ToString writes a fixed base line in front of the own lines.
struct TARNAccountProfile : TARNRecord {
  QString UserName, Birthday;
  int IsReceiveEmail = 0;
  QString Region, LangType, ExtraJson, Email = u""_s, Phone = u""_s, PhoneAreaCode = u""_s;
  // Starts at -1, as UsernamePassVerify does, so an unfilled value can be told from 0.
  int AccountType = -1;
  QString NickName = u""_s;
  int UsernamePassVerify = -1;
  // An unset birthday reads as 1 January 1970, the same as a real one on that day, so these three
  // fields alone don't tell whether a date was given.
  int BirthdayYear = 1970, BirthdayMonth = 1, BirthdayDay = 1;
  SDK_RECORD(TARNAccountProfile, TARNRecord, PROP(UserName, "userName"), PROP(Birthday, "birthday"),
             PROP(IsReceiveEmail, "isReceiveEmail"), PROP(Region, "region"), PROP(LangType, "langType"),
             PROP(ExtraJson, "extraJson"), PROP(Email, "email"), PROP(Phone, "phone"),
             PROP(PhoneAreaCode, "phoneAreaCode"), PROP(IsReceiveEmail, "isReceiveEmail"),
             PROP(AccountType, "accountType"), PROP(NickName, "nickName"),
             PROP(UsernamePassVerify, "usernamePassVerify"), PROP(BirthdayYear, "BirthdayYear"),
             PROP(BirthdayMonth, "BirthdayMonth"), PROP(BirthdayDay, "BirthdayDay"))
  QString ToString() const override;
};

// Flags such as IsRegister and CanBind are plain ints that start at 0, so a 0 alone doesn't tell a
// negative answer from one that was never filled in; look at RetCode too.
struct TARNAccountResult : TARNBaseResult {
  int ChannelID = 0;
  QString Channel, SeqID, Username, Uid, Token;
  qint64 Expiretime = 0;
  int IsRegister = 0, IsSetPassword = 0, IsReceiveEmail = 0, VerifyCodeExpireTime = 0;
  int CanBind = 0, LoginDays = 0, IsUserNameAvailable = 0;
  // An empty optional differs from a profile whose fields hold their defaults. Test it before
  // reading through it, since dereferencing an empty one is undefined.
  std::optional<TARNAccountProfile> Profile;
  QString TosAcceptanceVersion, PpAcceptanceVersion;
  qint64 TosAcceptanceTime = 0, PpAcceptanceTime = 0;
  SDK_RECORD(TARNAccountResult, TARNBaseResult, PROP(ChannelID, "channelID"), PROP(Channel, "channel"),
             PROP(SeqID, "seqID"), PROP(Username, "username"), PROP(Uid, "uid"), SECRET(Token, "token"),
             PROP(Expiretime, "expiretime"), PROP(IsRegister, "isRegister"),
             PROP(IsSetPassword, "isSetPassword"), PROP(IsReceiveEmail, "isReceiveEmail"),
             PROP(VerifyCodeExpireTime, "verifyCodeExpireTime"), PROP(CanBind, "canBind"),
             PROP(LoginDays, "loginDays"), PROP(IsUserNameAvailable, "isUserNameAvailable"),
             PROP(Profile, "profile"), PROP(TosAcceptanceVersion, "tosAcceptanceVersion"),
             PROP(PpAcceptanceVersion, "ppAcceptanceVersion"), PROP(TosAcceptanceTime, "tosAcceptanceTime"),
             PROP(PpAcceptanceTime, "ppAcceptanceTime"))
};

// Has no property table of its own and inherits the base's, so ChannelID, Channel and QrCodeUrl
// have to be read from the fields. ToString slices to TARNBaseResult and prints the common part
// alone.
struct TARNQrCodeResult : TARNBaseResult {
  int ChannelID = 0;
  QString Channel, QrCodeUrl;
  QString ToString() const override { return TARNBaseResult(*this).ToString(); }
};

struct TARNIDTokenResult : TARNBaseResult {
  QString IdToken;
  // An ID token is a credential, so it is entered as a secret: a set one prints as id_token:***.
  SDK_RECORD(TARNIDTokenResult, TARNBaseResult, SECRET(IdToken, "id_token"))
};

// --- Friends and extensions ---

enum TARNFriendReqType {
  // Values rise by one from here: Friend_REQ_LINK is 10001 and Friend_REQ_MINI_APP 10006. A name
  // inserted in the middle would renumber those after it, so new ones belong at the end of the
  // run.
  Friend_REQ_TEXT = 10000,
  Friend_REQ_LINK,
  Friend_REQ_IMG,
  Friend_REQ_INVITE,
  Friend_REQ_MUSIC,
  Friend_REQ_VIDEO,
  Friend_REQ_MINI_APP,
  FRIEND_REQ_PULL_UP_MINI_APP,
  Friend_REQ_ARK,
  Friend_REQ_OPEN_BUSINESS_VIEW,
  Friend_REQ_XJ_GAMELINE,
  Friend_REQ_XJ_CHANNEL_SHARE_VIDEO,
  Friend_REQ_XJ_STATE_TEXT,
  Friend_REQ_XJ_STATE_PHOTO,
  Friend_REQ_XJ_STATE_MUSIC_VIDEO,
  Friend_REQ_XJ_CHANNEL_START_LIVE,
  Friend_REQ_PARLO_COMMON_SHARE,
  Friend_REQ_XJ_NATIVE_GAME_PAGE,
  Friend_REQ_XJ_STATE_PHOTO_OPEN_MINI_APP,
  // The silent run mirrors the first seven names in the same order, each 10000 higher:
  // Friend_REQ_IMG is 10002 and Friend_REQ_IMG_SILENT 20002. The later names of the first run have
  // no silent form.
  Friend_REQ_TEXT_SILENT = 20000,
  Friend_REQ_LINK_SILENT,
  Friend_REQ_IMG_SILENT,
  Friend_REQ_INVITE_SILENT,
  Friend_REQ_MUSIC_SILENT,
  Friend_REQ_VIDEO_SILENT,
  Friend_REQ_MINI_APP_SILENT,
};

struct TARNFriendReqInfo : TARNRecord {
  int Type = 0;
  QString User, Title, Description, ImagePath, ThumbPath, MediaPath, Link, ExtraJson;
  SDK_RECORD(TARNFriendReqInfo, TARNRecord, PROP(Type, "type"), PROP(User, "user"), PROP(Title, "title"),
             PROP(Description, "description"), PROP(ImagePath, "imagePath"), PROP(ThumbPath, "thumbPath"),
             PROP(MediaPath, "mediaPath"), PROP(Link, "link"), PROP(ExtraJson, "extraJson"))
};

// One person in a TARNFriendResult. It keeps TARNRecord's ToString, so it prints as a brace pair
// around its own lines, without a base line.
struct TARNPersonInfo : TARNRecord {
  QString Openid, UserName;
  int Gender = 0;
  QString PictureUrl, Country, Province, City, Language, ExtraJson;
  SDK_RECORD(TARNPersonInfo, TARNRecord, PROP(Openid, "openid"), PROP(UserName, "userName"),
             PROP(Gender, "gender"), PROP(PictureUrl, "pictureUrl"), PROP(Country, "country"),
             PROP(Province, "province"), PROP(City, "city"), PROP(Language, "language"),
             PROP(ExtraJson, "extraJson"))
};

// Holds the friends in a plain vector that no table lists, so ToString walks it by hand and wraps
// each person in brackets. An empty list leaves just the friendInfoList heading. A field added
// here has to be written into that ToString as well.
struct TARNFriendResult : TARNBaseResult {
  std::vector<TARNPersonInfo> FriendInfoList;
  QString ToString() const override;
};

struct TARNExtendResult : TARNBaseResult {
  QString Channel, ExtendMethodName;
  SDK_RECORD(TARNExtendResult, TARNBaseResult, PROP(Channel, "channel"),
             PROP(ExtendMethodName, "extendMethodName"))

 protected:
  QString BaseEnd() const override { return u"\n"_s; }
};

// --- Tools and device ---

struct TARNToolsResult : TARNBaseResult {
  QString Link, Url;
  SDK_RECORD(TARNToolsResult, TARNBaseResult, PROP(Link, "link"), PROP(Url, "url"))
};

struct TARNToolsFreeFlowInfo : TARNRecord {
  QString IPAll, IPConnect;
  int ISFree = 0, CCType = 0;
  SDK_RECORD(TARNToolsFreeFlowInfo, TARNRecord, PROP(IPAll, "IPAll"), PROP(IPConnect, "IPConnect"),
             PROP(ISFree, "ISFree"), PROP(CCType, "CCType"))
};

struct TARNToolsFreeFlowResult : TARNBaseResult {
  // Being optional, a missing info can be told from one whose ISFree is 0; test it before use.
  std::optional<TARNToolsFreeFlowInfo> FreeFlowInfo;
  SDK_RECORD(TARNToolsFreeFlowResult, TARNBaseResult, PROP(FreeFlowInfo, "FreeFlowInfo"))
};

struct TARNDNSResult : TARNBaseResult {
  QString V4, V6, Host;
  SDK_RECORD(TARNDNSResult, TARNBaseResult, PROP(V4, "V4"), PROP(V6, "V6"), PROP(Host, "Host"))
};

struct TARNDetectNetworkResult : TARNBaseResult {
  double Internet_router_time = 0, Local_router_time = 0;
  int Internet_delay = 0;
  SDK_RECORD(TARNDetectNetworkResult, TARNBaseResult, PROP(Internet_router_time, "Internet_router_time"),
             PROP(Local_router_time, "Local_router_time"), PROP(Internet_delay, "Internet_delay"))
};

struct TARNCutoutRect : TARNRecord {
  int Top = 0, Bottom = 0, Left = 0, Right = 0;
  SDK_RECORD(TARNCutoutRect, TARNRecord, PROP(Top, "Top"), PROP(Bottom, "Bottom"), PROP(Left, "Left"),
             PROP(Right, "Right"))
};

struct TARNCutoutInfo : TARNBaseResult {
  bool HasCutout = false, IsCutoutHidden = false;
  int ScreenHeight = 0, ScreenWidth = 0, StatusBarHeight = 0;
  // The entries of a RecordList are optional themselves, as the initialisers of the notice lists
  // show, so each one needs its own test before its fields are read.
  RecordList<TARNCutoutRect> CutoutRects;
  std::optional<TARNCutoutRect> SafeArea;
  SDK_RECORD(TARNCutoutInfo, TARNBaseResult, PROP(HasCutout, "HasCutout"),
             PROP(IsCutoutHidden, "IsCutoutHidden"), PROP(ScreenHeight, "ScreenHeight"),
             PROP(ScreenWidth, "ScreenWidth"), PROP(StatusBarHeight, "StatusBarHeight"),
             PROP(CutoutRects, "CutoutRects"), PROP(SafeArea, "SafeArea"))
};

struct TARNDeviceLevelResult : TARNBaseResult {
  int DeviceLevel = 0;
  SDK_RECORD(TARNDeviceLevelResult, TARNBaseResult, PROP(DeviceLevel, "DeviceLevel"))
};

struct TARNWebViewRet : TARNBaseResult {
  int MsgType = 0;
  QString MsgJsonData;
  float EmbedProgress = 0;
  QString EmbedUrl;
  SDK_RECORD(TARNWebViewRet, TARNBaseResult, PROP(MsgType, "msgType"), PROP(MsgJsonData, "msgJsonData"),
             PROP(EmbedProgress, "embedProgress"), PROP(EmbedUrl, "embedUrl"))
};

// --- Notices and push ---

struct TARNNoticePictureInfo : TARNRecord {
  QString NoticePicUrl, NoticePicHashcode, NoticePicTitle, NoticePicSize;
  int ScreenDir = 0;
  QString NoticePicRedirectUrl = u""_s, ExtraData = u""_s;
  SDK_RECORD(TARNNoticePictureInfo, TARNRecord, PROP(NoticePicUrl, "NoticePicUrl"),
             PROP(NoticePicHashcode, "NoticePicHashcode"), PROP(NoticePicTitle, "NoticePicTitle"),
             PROP(NoticePicSize, "NoticePicSize"), PROP(ScreenDir, "ScreenDir"),
             PROP(NoticePicRedirectUrl, "NoticePicRedirectUrl"), PROP(ExtraData, "ExtraData"))
};

struct TARNNoticeTextInfo : TARNRecord {
  int ContentId = 0;
  QString AppContentId = u""_s, NoticeTitle, NoticeContent, NoticeRedirectUrl, Language = u""_s;
  int UpdateTime = 0;
  QString ExtraData = u""_s;
  // Starts explicitly as an empty list. Its entries are optional, so a walk has to allow for empty
  // ones.
  RecordList<TARNNoticePictureInfo> PictureList = std::vector<std::optional<TARNNoticePictureInfo>>();
  SDK_RECORD(TARNNoticeTextInfo, TARNRecord, PROP(ContentId, "ContentId"), PROP(AppContentId, "AppContentId"),
             PROP(NoticeTitle, "NoticeTitle"), PROP(NoticeContent, "NoticeContent"),
             PROP(NoticeRedirectUrl, "NoticeRedirectUrl"), PROP(Language, "Language"),
             PROP(UpdateTime, "UpdateTime"), PROP(ExtraData, "ExtraData"), PROP(PictureList, "PictureList"))
};

// One notice in a tree of values: TARNNoticeRet lists notices, a notice lists texts, and a text
// lists pictures. Only the outermost struct carries return codes.
struct TARNNoticeInfo : TARNRecord {
  int NoticeId = 0, NoticeType = 0;
  QString NoticeGroup, AppId = u""_s, AppNoticeId = u""_s;
  int Status = 0, BeginTime = 0, EndTime = 0, UpdateTime = 0;
  QString AreaList = u""_s;
  int Order = 0, ContentType = 0;
  QString Language;
  // Text can stand here and in ContentList, and pictures in PicUrlList and inside a text. Nothing
  // in the struct keeps these in step, so a reader has to choose which to follow.
  std::optional<TARNNoticeTextInfo> TextInfo;
  RecordList<TARNNoticePictureInfo> PicUrlList;
  RecordList<TARNNoticeTextInfo> ContentList = std::vector<std::optional<TARNNoticeTextInfo>>();
  QString WebUrl, ExtraJson;
  SDK_RECORD(TARNNoticeInfo, TARNRecord, PROP(NoticeId, "NoticeId"), PROP(NoticeType, "NoticeType"),
             PROP(NoticeGroup, "NoticeGroup"), PROP(AppId, "AppId"), PROP(AppNoticeId, "AppNoticeId"),
             PROP(Status, "Status"), PROP(BeginTime, "BeginTime"), PROP(EndTime, "EndTime"),
             PROP(UpdateTime, "UpdateTime"), PROP(AreaList, "AreaList"), PROP(Order, "Order"),
             PROP(ContentType, "ContentType"), PROP(Language, "Language"), PROP(TextInfo, "TextInfo"),
             PROP(PicUrlList, "PicUrlList"), PROP(ContentList, "ContentList"), PROP(WebUrl, "WebUrl"),
             PROP(ExtraJson, "ExtraJson"))
};

struct TARNNoticeRet : TARNBaseResult {
  RecordList<TARNNoticeInfo> NoticeInfoList;
  QString ReqID;
  SDK_RECORD(TARNNoticeRet, TARNBaseResult, PROP(NoticeInfoList, "NoticeInfoList"), PROP(ReqID, "ReqID"))
};

struct TARNPushResult : TARNBaseResult {
  int Type = 0;
  QString Notification;
  SDK_RECORD(TARNPushResult, TARNBaseResult, PROP(Type, "Type"), PROP(Notification, "Notification"))
};

struct TARNLocalNotification : TARNRecord {
  // Defaults for Category and Importance below: a record left untouched holds "msg" and 3.
  inline static const QString CATEGORY_MSG = u"msg"_s;
  static constexpr int IMPORTANCE_DEFAULT = 3;

  int Type = 0, ActionType = 0, IconType = 0, Lights = 0, Ring = 0, Vibrate = 0, StyleId = 0;
  qint64 BuilderId = 0;
  QString Content, CustomContent;
  QString ActionParameter;  // of the kind that ActionType says: activity, package, intent or address
  // Date, Hour and Min are strings beside the numeric FireTime; the struct neither parses them nor
  // checks one against the other.
  QString PackageDownloadUrl, IconRes, Date, Hour, Min, Title, RingRaw, SmallIcon;
  qint64 FireTime = 0;
  QString TickerText, Category = CATEGORY_MSG;
  int Importance = IMPORTANCE_DEFAULT;
  SDK_RECORD(TARNLocalNotification, TARNRecord, PROP(Type, "Type"), PROP(ActionType, "ActionType"),
             PROP(IconType, "IconType"), PROP(Lights, "Lights"), PROP(Ring, "Ring"), PROP(Vibrate, "Vibrate"),
             PROP(StyleId, "StyleId"), PROP(BuilderId, "BuilderId"), PROP(Content, "Content"),
             PROP(CustomContent, "CustomContent"), PROP(ActionParameter, "ActionParameter"),
             PROP(PackageDownloadUrl, "PackageDownloadUrl"), PROP(IconRes, "IconRes"), PROP(Date, "Date"),
             PROP(Hour, "Hour"), PROP(Min, "Min"), PROP(Title, "Title"), PROP(RingRaw, "RingRaw"),
             PROP(SmallIcon, "SmallIcon"), PROP(FireTime, "FireTime"), PROP(TickerText, "TickerText"),
             PROP(Category, "Category"), PROP(Importance, "Importance"))
};

}  // namespace TARN
