/*
 * Describes the results that the smaller services report, and the local notification that the game
 * sends, as plain records with a table of JSON keys. Filling a record walks that table and sets
 * the members whose key is present, so the initial values here are what a handler sees for a
 * missing key. Results extend ORBXBaseRet, while the parts nested in them extend JsonSerializable
 * directly. A new member needs both its declaration and a PROP entry, or it is neither read nor
 * written.
 */
#pragma once

#include "engine/literals.h"
#include "platform/account_sdk/orbx/orbx_friend_records.h"

// Results of the smaller services: tools, web view, notices, push, places and embedded views.
namespace Nimbo::ORBX {

struct ORBXToolsRet : ORBXBaseRet {
  QString Link;
  // The second argument names the direct base, as in all the records here. The quoted key has to
  // match the JSON exactly.
  SDK_RECORD(ORBXToolsRet, ORBXBaseRet, PROP(Link, "link"))
};

struct ORBXToolsFreeFlowInfo : JsonSerializable {
  // The keys follow no single style: "ip_all" stands beside "ipConnect". Making them uniform would
  // leave members at their initial values without any error.
  QString IPAll, IPConnect;
  int ISFree = 0, CCType = 0;
  SDK_RECORD(ORBXToolsFreeFlowInfo, JsonSerializable, PROP(IPAll, "ip_all"), PROP(IPConnect, "ipConnect"),
             PROP(ISFree, "is_free"), PROP(CCType, "cc_type"))
};

struct ORBXToolsFreeFlowRet : ORBXBaseRet {
  // Stays empty when the JSON has no "freeflow_info", so test it before use.
  std::optional<ORBXToolsFreeFlowInfo> FreeFlowInfo;
  SDK_RECORD(ORBXToolsFreeFlowRet, ORBXBaseRet, PROP(FreeFlowInfo, "freeflow_info"))
};

// The numbers go to the library as they are, so they must not be renumbered. They start at 1; a
// zero-initialised value is none of the three.
enum class ORBXWebViewOrientation { Auto = 1, Portrait = 2, Landscape = 3 };

struct ORBXWebViewRet : ORBXBaseRet {
  // Tells the kinds of web view message apart, since they all arrive in this one record. 0 also
  // stands for a missing "msgType".
  int MsgType = 0;
  QString MsgJsonData;
  float EmbedProgress = 0;
  QString EmbedUrl;
  SDK_RECORD(ORBXWebViewRet, ORBXBaseRet, PROP(MsgType, "msgType"), PROP(MsgJsonData, "msgJsonData"),
             PROP(EmbedProgress, "embedProgress"), PROP(EmbedUrl, "embedUrl"))
};

struct ORBXNoticePictureInfo : JsonSerializable {
  QString NoticePicUrl, NoticePicHashcode, NoticePicTitle, NoticePicSize;
  int ScreenDir = 0;
  SDK_RECORD(ORBXNoticePictureInfo, JsonSerializable, PROP(NoticePicUrl, "pic_url"),
             PROP(NoticePicHashcode, "pic_hash"), PROP(NoticePicTitle, "pic_title"),
             PROP(NoticePicSize, "pic_size"), PROP(ScreenDir, "pic_dir"))
};

struct ORBXNoticeTextInfo : JsonSerializable {
  QString NoticeTitle, NoticeContent, NoticeRedirectUrl;
  SDK_RECORD(ORBXNoticeTextInfo, JsonSerializable, PROP(NoticeTitle, "notice_title"),
             PROP(NoticeContent, "notice_content"), PROP(NoticeRedirectUrl, "notice_redirect_url"))
};

struct ORBXNoticeInfo : JsonSerializable {
  int NoticeId = 0, NoticeType = 0;
  QString NoticeGroup;
  int BeginTime = 0, EndTime = 0, UpdateTime = 0, Order = 0, ContentType = 0;
  QString Language;
  // Text, pictures and web address are separate members, and a notice may leave some out: the text
  // is then an empty optional and the picture list has no entries.
  std::optional<ORBXNoticeTextInfo> TextInfo;
  RecordList<ORBXNoticePictureInfo> PicUrlList;
  QString WebUrl, ExtraJson;
  SDK_RECORD(ORBXNoticeInfo, JsonSerializable, PROP(NoticeId, "notice_id"), PROP(NoticeType, "notice_type"),
             PROP(NoticeGroup, "notice_group"), PROP(BeginTime, "start_time"), PROP(EndTime, "end_time"),
             PROP(UpdateTime, "update_time"), PROP(Order, "order"), PROP(ContentType, "content_type"),
             PROP(Language, "language"), PROP(TextInfo, "notice_text_obj"),
             PROP(PicUrlList, "notice_pic_list"), PROP(WebUrl, "notice_web_url"),
             PROP(ExtraJson, "extra_data"))
};

struct ORBXNoticeRet : ORBXBaseRet {
  RecordList<ORBXNoticeInfo> NoticeInfoList;
  QString ReqID;
  SDK_RECORD(ORBXNoticeRet, ORBXBaseRet, PROP(NoticeInfoList, "notice_list"), PROP(ReqID, "reqID"))
};

struct ORBXPushRet : ORBXBaseRet {
  int Type = 0;
  QString Notification;
  SDK_RECORD(ORBXPushRet, ORBXBaseRet, PROP(Type, "type"), PROP(Notification, "notification"))
};

// Unlike the results around it, this record is filled by the game and sent to the SDK.
struct ORBXLocalNotification : JsonSerializable {
  inline static const QString CATEGORY_MSG = u"msg"_s;
  static constexpr int IMPORTANCE_DEFAULT = 3;

  int Type = 0, ActionType = 0, IconType = 0, Lights = 0, Ring = 0, Vibrate = 0, StyleId = 0;
  qint64 BuilderId = 0;
  // Date, Hour and Min are texts, so an hour given as "08" keeps its leading zero.
  QString Content, CustomContent, Activity, PackageDownloadUrl, PackageName, IconRes, Date, Hour, Intent, Min,
      Title, Url, RingRaw, SmallIcon;
  // These two are the only members that do not start empty or at 0, which is why RecordFrom has a
  // version of its own for this type.
  QString Category = CATEGORY_MSG;
  int Importance = IMPORTANCE_DEFAULT;
  SDK_RECORD(ORBXLocalNotification, JsonSerializable, PROP(Type, "type"), PROP(ActionType, "actionType"),
             PROP(IconType, "iconType"), PROP(Lights, "lights"), PROP(Ring, "ring"), PROP(Vibrate, "vibrate"),
             PROP(StyleId, "styleID"), PROP(BuilderId, "builderID"), PROP(Content, "content"),
             PROP(CustomContent, "customContent"), PROP(Activity, "activity"),
             PROP(PackageDownloadUrl, "packageDownloadUrl"), PROP(PackageName, "packageName"),
             PROP(IconRes, "iconRes"), PROP(Date, "date"), PROP(Hour, "hour"), PROP(Intent, "intent"),
             PROP(Min, "min"), PROP(Title, "title"), PROP(Url, "url"), PROP(RingRaw, "ringRaw"),
             PROP(SmallIcon, "smallIcon"), PROP(Category, "category"), PROP(Importance, "importance"))
};

struct ORBXLBSLocationRet : ORBXBaseRet {
  // Missing coordinates read as 0 and 0, which is also a real point on the equator, so the pair
  // alone does not prove that a position was found.
  double Longitude = 0, Latitude = 0;
  SDK_RECORD(ORBXLBSLocationRet, ORBXBaseRet, PROP(Longitude, "longitude"), PROP(Latitude, "latitude"))
};

// Adds distance, friendship and time to the common person record, whose own keys are read from the
// same JSON object.
struct ORBXLBSPersonInfo : ORBXPersonInfo {
  double Distance = 0;
  int IsFriend = 0;
  qint64 TimeStamp = 0;
  SDK_RECORD(ORBXLBSPersonInfo, ORBXPersonInfo, PROP(Distance, "distance"), PROP(IsFriend, "isFriend"),
             PROP(TimeStamp, "timestamp"))
};

struct ORBXLBSRelationRet : ORBXBaseRet {
  // A text despite its name, so it has to be compared with a string, not tested like a bool.
  QString IsLost;
  RecordList<ORBXLBSPersonInfo> PersonInfoList;
  SDK_RECORD(ORBXLBSRelationRet, ORBXBaseRet, PROP(IsLost, "is_lost"), PROP(PersonInfoList, "personList"))
};

struct ORBXLBSIPInfoRet : ORBXBaseRet {
  QString Country;
  int CountryCode = 0;
  QString Province;
  int ProvinceCode = 0;
  QString City;
  int CityCode = 0;
  qint64 TimeStamp = 0;
  bool IsByHeader = false;
  SDK_RECORD(ORBXLBSIPInfoRet, ORBXBaseRet, PROP(Country, "country"), PROP(CountryCode, "country_no"),
             PROP(Province, "province"), PROP(ProvinceCode, "province_no"), PROP(City, "city"),
             PROP(CityCode, "city_no"), PROP(TimeStamp, "timestamp"),
             PROP(IsByHeader, "is_query_by_request_header"))
};

struct ORBXPxViewRet : ORBXBaseRet {
  int ViewId = 0;
  QString PageMessage;
  SDK_RECORD(ORBXPxViewRet, ORBXBaseRet, PROP(ViewId, "viewId"), PROP(PageMessage, "pageMessage"))
};

}  // namespace Nimbo::ORBX

// Only a notification made here starts with the usual category and importance.
template <>
inline Nimbo::ORBX::ORBXLocalNotification RecordFrom(const QString& text) {
  // Fill leaves a member alone when its key is missing, so the defaults would pass for received
  // values. With both cleared first, {"title":"a"} gives an empty category and importance 0
  // instead of "msg" and 3. The clearing must come before Fill, or it would wipe what the JSON did
  // contain.
  Nimbo::ORBX::ORBXLocalNotification record;
  record.Category = {};
  record.Importance = 0;
  record.Fill(text);
  return record;
}
