/*
 * Builds the account layer's records from those of the lower binding, and turns two kinds of
 * request back. Copied does the common part: it takes over plain properties by name and, for
 * results, translates the method id through kRuns. The overloads then add what a copy by name
 * leaves out: lists, nested records, and fields that get a fixed value here. Nothing is kept
 * between calls, and a required list that is absent ends the whole conversion with SdkFailure.
 */
#include "platform/account_sdk/tarn/data_converter.h"

#include "engine/literals.h"

namespace TARN::ORBX {
using namespace Nimbo::ORBX;

namespace {

// Runs of lower ids and the upper id that the first of each becomes.
struct Run {
  // Both first and last belong to the run.
  int first, last, upper;
};
// The runs don't overlap, so their order has no effect on the result. A new run starts where the
// upper numbers stop rising in step with the lower ones: 1011 becomes 10703 but 1012 becomes
// 10701, so each has its own entry.
constexpr Run kRuns[] = {
    {111, 121, 10101},   {123, 123, 10137},   {124, 127, 10141},   {128, 128, 10153}, {129, 129, 10146},
    {131, 134, 10147},   {136, 137, 10151},   {211, 214, 10201},   {411, 415, 10301}, {416, 416, 10308},
    {511, 521, 10401},   {611, 611, 10501},   {911, 912, 10601},   {913, 914, 10604}, {1011, 1011, 10703},
    {1012, 1012, 10701}, {1111, 1111, 11301}, {1311, 1317, 10117},
};

template <class Upper>
Upper Copied(const SdkRecord& from, std::initializer_list<std::pair<const char*, const char*>> renamed = {}) {
  Upper to;
  to.CopyFrom(from, renamed);
  // A result's id has another name and another numbering below, so it is translated rather than
  // copied. For such an Upper the caller must pass an ORBXBaseRet, since the static_cast checks
  // nothing at run time.
  if constexpr (std::is_base_of_v<TARNBaseResult, Upper>)
    to.MethodId = DataConverter::ConvertToTARN(static_cast<const ORBXBaseRet&>(from).MethodNameId);
  return to;
}

// An empty list gives an empty list, not an absent one. An absent element stays absent in its
// place, so positions match between the two lists.
template <class Upper, class Lower>
RecordList<Upper> ConvertList(const RecordList<Lower>& from) {
  if (!from) throw SdkFailure(u"the list is absent"_s);
  RecordList<Upper> to;
  to.emplace();
  for (const auto& element : *from) to->push_back(DataConverter::ConvertToTARN(element));
  return to;
}

const QString kEmpty = u""_s;

// Where the parameter of a notification's action stands below.
QString ORBXLocalNotification::*ActionField(int actionType) {
  // Both directions of the notification conversion look the field up here and so agree on it. Type
  // 4 gives Url, for example; a number outside 1 to 4 gives a null member pointer, which callers
  // must test before using it.
  switch (actionType) {
    case 1:
      return &ORBXLocalNotification::Activity;
    case 2:
      return &ORBXLocalNotification::PackageName;
    case 3:
      return &ORBXLocalNotification::Intent;
    case 4:
      return &ORBXLocalNotification::Url;
  }
  return nullptr;
}

}  // namespace

// Adds the id's distance from the start of its run to the run's upper id: 213 lies in 211 to 214,
// so it becomes 10201 + 213 - 211 = 10203. An id in a gap, such as 122, matches no run.
TARNMethodID DataConverter::ConvertToTARN(int methodNameId) {
  for (const Run& run : kRuns)
    if (methodNameId >= run.first && methodNameId <= run.last)
      return static_cast<TARNMethodID>(run.upper + methodNameId - run.first);
  return METHODID_UNDEFINE;
}

TARNBaseResult DataConverter::ConvertToTARN(const ORBXBaseRet& ret) {
  return Copied<TARNBaseResult>(ret);
}

TARNLoginResult DataConverter::ConvertToTARN(const ORBXLoginRet& ret) {
  auto result =
      Copied<TARNLoginResult>(ret, {{"RealNameAuth", "NeedRealNameAuth"}, {"ChannelId", "ChannelID"}});
  // Assigned after the copy, so these values stand whatever Copied brought over.
  result.LegalDocumentsAcceptedVersion = result.TransferCode = result.Email = result.DeleteAccountInfo =
      kEmpty;
  result.DeleteAccountStatus = -1;
  result.TransferCodeExpire = -1;
  return result;
}

TARNAccountResult DataConverter::ConvertToTARN(const ORBXAccountRet& ret) {
  // The expiry time is filled in on a copy, as ret is const, and before Copied reads it.
  ORBXAccountRet complete = ret;
  if (complete.Expiretime.isEmpty()) complete.Expiretime = u"0"_s;
  auto result = Copied<TARNAccountResult>(complete);
  result.LoginDays = -1;
  // Makes the profile present with its default values instead of absent.
  result.Profile.emplace();
  result.TosAcceptanceVersion = result.PpAcceptanceVersion = kEmpty;
  return result;
}

TARNExtendResult DataConverter::ConvertToTARN(const ORBXExtendRet& ret) {
  return Copied<TARNExtendResult>(ret);
}

TARNFriendResult DataConverter::ConvertToTARN(const ORBXFriendRet& ret) {
  auto result = Copied<TARNFriendResult>(ret);
  // The upper list holds its elements directly and can't express an absent one, so a gap throws
  // and the friends converted so far are dropped.
  if (!ret.FriendInfoList) throw SdkFailure(u"the friend list is absent"_s);
  for (const auto& person : *ret.FriendInfoList) {
    if (!person) throw SdkFailure(u"a friend is absent"_s);
    result.FriendInfoList.push_back(Copied<TARNPersonInfo>(*person));
    result.FriendInfoList.back().ExtraJson = u"{}"_s;
  }
  return result;
}

TARNNoticeRet DataConverter::ConvertToTARN(const ORBXNoticeRet& ret) {
  auto result = Copied<TARNNoticeRet>(ret);
  // The lists are nested: a notice whose picture list is absent throws from the inner ConvertList
  // and so fails the whole result.
  result.NoticeInfoList = ConvertList<TARNNoticeInfo>(ret.NoticeInfoList);
  return result;
}

TARNNoticeInfo DataConverter::ConvertToTARN(const ORBXNoticeInfo& info) {
  auto result = Copied<TARNNoticeInfo>(info);
  result.TextInfo = ConvertToTARN(info.TextInfo);
  result.PicUrlList = ConvertList<TARNNoticePictureInfo>(info.PicUrlList);
  return result;
}

TARNNoticeTextInfo DataConverter::ConvertToTARN(const ORBXNoticeTextInfo& info) {
  return Copied<TARNNoticeTextInfo>(info);
}
TARNNoticePictureInfo DataConverter::ConvertToTARN(const ORBXNoticePictureInfo& info) {
  return Copied<TARNNoticePictureInfo>(info);
}
TARNPushResult DataConverter::ConvertToTARN(const ORBXPushRet& ret) {
  return Copied<TARNPushResult>(ret);
}

TARNToolsResult DataConverter::ConvertToTARN(const ORBXToolsRet& ret) {
  auto result = Copied<TARNToolsResult>(ret);
  result.Url = kEmpty;
  return result;
}

TARNToolsFreeFlowInfo DataConverter::ConvertToTARN(const ORBXToolsFreeFlowInfo& info) {
  return Copied<TARNToolsFreeFlowInfo>(info);
}

TARNToolsFreeFlowResult DataConverter::ConvertToTARN(const ORBXToolsFreeFlowRet& ret) {
  auto result = Copied<TARNToolsFreeFlowResult>(ret);
  result.FreeFlowInfo = ConvertToTARN(ret.FreeFlowInfo);
  return result;
}

TARNWebViewRet DataConverter::ConvertToTARN(const ORBXWebViewRet& ret) {
  return Copied<TARNWebViewRet>(ret);
}

TARNFriendReqInfo DataConverter::ConvertToTARN(const ORBXFriendReqInfo& info) {
  return Copied<TARNFriendReqInfo>(info, {{"Desc", "Description"}});
}
ORBXFriendReqInfo DataConverter::ConvertToORBX(const TARNFriendReqInfo& info) {
  // The same pair as above, turned round, because the source's name comes first.
  return Copied<ORBXFriendReqInfo>(info, {{"Description", "Desc"}});
}

TARNLocalNotification DataConverter::ConvertToTARN(const ORBXLocalNotification& notification) {
  auto result = Copied<TARNLocalNotification>(notification);
  // For an unknown action type the parameter stays as Copied left it.
  if (const auto field = ActionField(notification.ActionType)) result.ActionParameter = notification.*field;
  return result;
}

ORBXLocalNotification DataConverter::ConvertToORBX(const TARNLocalNotification& notification) {
  auto result = Copied<ORBXLocalNotification>(notification);
  // All four are reset before one is set; the other way round would wipe the parameter. With
  // ActionType 2 only PackageName receives it.
  result.Activity = result.PackageName = result.Intent = result.Url = kEmpty;
  if (const auto field = ActionField(notification.ActionType)) result.*field = notification.ActionParameter;
  return result;
}

// Checks the number before the cast, so that 0, 1 or 7 becomes Auto instead of an enum value
// without a meaning here.
ORBXWebViewOrientation DataConverter::ConvertToORBX(int type) {
  return type == 2 || type == 3 ? static_cast<ORBXWebViewOrientation>(type) : ORBXWebViewOrientation::Auto;
}

}  // namespace TARN::ORBX
