#pragma once

#include "platform/account_sdk/orbx/orbx_base_ret.h"

namespace Nimbo::ORBX {

struct ORBXFriendReqInfo : JsonSerializable {
  int Type = 0;  // a TARN::TARNFriendReqType
  QString User, Title, Desc, ImagePath, ThumbPath, MediaPath, Link, ExtraJson;
  SDK_RECORD(ORBXFriendReqInfo, JsonSerializable, PROP(Type, "type"), PROP(User, "user"),
             PROP(Title, "title"), PROP(Desc, "desc"), PROP(ImagePath, "imagePath"),
             PROP(ThumbPath, "thumbPath"), PROP(MediaPath, "mediaPath"), PROP(Link, "link"),
             PROP(ExtraJson, "extraJson"))
};

struct ORBXPersonInfo : JsonSerializable {
  QString Openid, UserName;
  int Gender = 0;
  QString PictureUrl, Country, Province, City, Language;
  SDK_RECORD(ORBXPersonInfo, JsonSerializable, PROP(Openid, "openid"), PROP(UserName, "user_name"),
             PROP(Gender, "gender"), PROP(PictureUrl, "picture_url"), PROP(Country, "country"),
             PROP(Province, "province"), PROP(City, "city"), PROP(Language, "language"))
};

struct ORBXFriendRet : ORBXBaseRet {
  RecordList<ORBXPersonInfo> FriendInfoList;
  SDK_RECORD(ORBXFriendRet, ORBXBaseRet, PROP(FriendInfoList, "lists"))
};

struct ORBXExtendRet : ORBXBaseRet {
  QString Channel, ExtendMethodName;
  SDK_RECORD(ORBXExtendRet, ORBXBaseRet, PROP(Channel, "channel"),
             PROP(ExtendMethodName, "extend_method_name"))
};

struct ORBXGroupInfo : JsonSerializable {
  QString GroupId, GroupName, ExtraJson;
  SDK_RECORD(ORBXGroupInfo, JsonSerializable, PROP(GroupId, "gc"), PROP(GroupName, "group_name"),
             PROP(ExtraJson, "extraJson"))
};

struct ORBXGroupMessage : JsonSerializable {
  int Type = 0, ActionReport = 0;
  QString Title, Desc, Link, ExtraJson;
  SDK_RECORD(ORBXGroupMessage, JsonSerializable, PROP(Type, "type"), PROP(ActionReport, "actionReport"),
             PROP(Title, "title"), PROP(Desc, "desc"), PROP(Link, "link"), PROP(ExtraJson, "extraJson"))
};

struct ORBXGroupRet : ORBXBaseRet {
  int Status = 0;
  QString GroupId, GroupName, GroupOpenID;
  RecordList<ORBXGroupInfo> GroupInfo;
  SDK_RECORD(ORBXGroupRet, ORBXBaseRet, PROP(Status, "status"), PROP(GroupId, "groupID"),
             PROP(GroupName, "groupName"), PROP(GroupOpenID, "groupOpenID"), PROP(GroupInfo, "group_list"))
};

}  // namespace Nimbo::ORBX
