#pragma once

#include "engine/literals.h"
#include "platform/account_sdk/native/native_libraries.h"
#include "platform/account_sdk/orbx/delivery.h"
#include "platform/account_sdk/orbx/orbx_friend_records.h"

namespace Nimbo::ORBX {

// Messages and shares to friends on the platforms.
class ORBXFriend {
 public:
  using Text = const QString&;
  inline static ResultEvent<ORBXBaseRet> FriendRetEvent;
  inline static ResultEvent<ORBXFriendRet> QuereyFriendEvent;

  static void SendMessage(const ORBXFriendReqInfo* info, Text channel) {
    OrbxBridgeAdapter().Call({"sendMessageAdapter", "SendMessage", "SendMessage infoJson=%1 channel=%2"},
                             info, channel);
  }
  static void Share(const ORBXFriendReqInfo* info, Text channel) {
    OrbxBridgeAdapter().Call({"shareAdapter", "Share", "Share infoJson=%1 channel=%2"}, info, channel);
  }
  static void AddFriend(const ORBXFriendReqInfo* info, Text channel) {
    OrbxBridgeAdapter().Call({"addFriendAdapter", "AddFriend", "AddFriend infoJson=%1 channel=%2"}, info,
                             channel);
  }
  static void QueryFriends(int page, int count, bool isInGame, Text channel, Text subChannel,
                           Text extraJson) {
    OrbxBridgeAdapter().Call(
        {"queryFriendsAdapter", "QueryFriends",
         "QueryFriends page=%1 count=%2 isInGame=%3 channel=%4 subChannel=%5 extraJson=%6"},
        page, count, isInGame, channel, subChannel, extraJson);
  }

  static void OnFriendMessage(Text json) {
    Deliver("OnFriendMessage json= ", "No callback for FriendRetEvent !", FriendRetEvent, json);
  }
  static void OnFriendQueryFriend(Text json) {
    Deliver("OnFriendQueryFriend json= ", "No callback for QuereyFriendEvent !", QuereyFriendEvent, json);
  }
};

// Any other operation of a channel, by its name.
class ORBXExtend {
 public:
  using Text = const QString&;
  inline static ResultEvent<ORBXExtendRet> ExtendRetEvent;

  static QString Invoke(Text channel, Text extendMethodName, Text paramsJson) {
    return OrbxBridgeAdapter().Ask(u""_s,
                                   {"extendInvokeAdapter", "ORBXExtend Invoke",
                                    "Extend Invoke channel=%1 extendMethodName=%2 paramsJson=%3"},
                                   channel, extendMethodName, paramsJson);
  }
  static void OnExtendRet(Text json) {
    Deliver("OnExtendRet json= ", "No callback for ExtendRetEvent !", ExtendRetEvent, json);
  }
};

// Chat groups tied to a union of players.
class ORBXGroup {
 public:
  using Text = const QString&;
  inline static ResultEvent<ORBXGroupRet> GroupRetEvent;

  static void CreateGroup(Text unionID, Text unionName, Text roleName, Text zoneID, Text roleID,
                          Text extraJson) {
    OrbxBridgeAdapter().Call(
        {"createGroupAdapter", "CreateGroup",
         "CreateGroup  unionID=%1 unionName=%2 roleName=%3 zoneID=%4 roleID=%5 extraJson=%6"},
        unionID, unionName, roleName, zoneID, roleID, extraJson);
  }
  static void BindGroup(Text unionID, Text zoneID, Text roleID, Text groupID, Text groupName,
                        Text extraJson) {
    OrbxBridgeAdapter().Call(
        {"bindGroupAdapter", "BindGroup",
         "BindGroup  unionID=%1 zoneID=%2 roleID=%3 groupID=%4 groupName=%5 extraJson=%6"},
        unionID, zoneID, roleID, groupID, groupName, extraJson);
  }
  static void UnbindGroup(Text unionID, Text unionName, Text zoneID, Text roleID, Text extraJson) {
    OrbxBridgeAdapter().Call({"unbindGroupAdapter", "UnbindGroup",
                              "UnbindGroup  unionID=%1 unionName=%2 zoneID=%3 roleID=%4 extraJson=%5"},
                             unionID, unionName, zoneID, roleID, extraJson);
  }
  static void RemindToBindGroup(Text unionID, Text zoneID, Text roleID, Text roleName, Text leaderOpenID,
                                Text leaderRoleID, Text extraJson) {
    OrbxBridgeAdapter().Call({"remindToBindGroupAdapter", "RemindToBindGroup",
                              "RemindToBindGroup  unionID=%1 zoneID=%2 roleID=%3 roleName=%4 leaderOpenID=%5 "
                              "leaderRoleID=%6 extraJson=%7"},
                             unionID, zoneID, roleID, roleName, leaderOpenID, leaderRoleID, extraJson);
  }
  static void GetGroupList() {
    OrbxBridgeAdapter().Call({"getGroupListAdapter", "GetGroupList", "GetGroupList"});
  }
  static void GetGroupState(Text unionID, Text zoneID, Text extraJson) {
    OrbxBridgeAdapter().Call(
        {"getGroupStateAdapter", "GetGroupState", "GetGroupState  unionID=%1 zoneID=%2 extraJson=%3"},
        unionID, zoneID, extraJson);
  }
  static void GetGroupRelation(Text targetID, Text extraJson) {
    OrbxBridgeAdapter().Call(
        {"getGroupRelationAdapter", "GetGroupRelation", "GetGroupRelation  targetID=%1 extraJson=%2"},
        targetID, extraJson);
  }
  static void JoinGroup(Text unionID, Text zoneID, Text roleID, Text groupID, Text extraJson) {
    OrbxBridgeAdapter().Call({"joinGroupAdapter", "JoinGroup",
                              "JoinGroup  unionID=%1 zoneID=%2 roleID=%3 groupID=%4 extraJson=%5"},
                             unionID, zoneID, roleID, groupID, extraJson);
  }
  static void SendGroupMessage(const ORBXGroupMessage* groupMessage, Text unionID) {
    OrbxBridgeAdapter().Call(
        {"sendGroupMessageAdapter", "SendGroupMessage", "SendGroupMessage  groupMessageJson=%1 unionID=%2"},
        groupMessage, unionID);
  }

  static void OnGroupRet(Text json) {
    Deliver("OnGroupRet json= ", "No callback for GroupRet !", GroupRetEvent, json);
  }
};

// The platform's game centre.
class ORBXGame {
 public:
  using Text = const QString&;
  inline static ResultEvent<ORBXBaseRet> GameBaseRetEvent;

  static void Setup(Text channel, Text extraJson) {
    OrbxBridgeAdapter().Call({"setupAdapter", "Setup", "Setup channel=%1 extra=%2"}, channel, extraJson);
  }
  static void ShowAchievement(Text channel, Text extraJson) {
    OrbxBridgeAdapter().Call(
        {"showAchievementAdapter", "ShowAchievement", "ShowAchievement channel=%1 extra=%2"}, channel,
        extraJson);
  }
  static void ShowLeaderBoard(Text board, Text channel, Text extraJson) {
    OrbxBridgeAdapter().Call(
        {"showLeaderBoardAdapter", "ShowLeaderBoard", "ShowLeaderBoard board=%1 extraJson=%3"}, board,
        channel, extraJson);
  }
  static void SetScore(Text board, int score, Text channel, Text extraJson) {
    OrbxBridgeAdapter().Call(
        {"setScoreAdapter", "SetScore", "SetScore board=%1 score=%2 channel=%3 extraJson=%4"}, board, score,
        channel, extraJson);
  }
  static void UnlockAchievement(Text achieve, double count, Text channel, Text extraJson) {
    OrbxBridgeAdapter().Call({"unlockAchievementAdapter", "UnlockAchievement",
                              "UnlockAchievement board=%1 score=%2 channel=%3 extraJson=%4"},
                             achieve, count, channel, extraJson);
  }

  static void OnGameRet(Text json) {
    Deliver("OnGameRet  json= ", "No callback for GameBaseRetEvent !", GameBaseRetEvent, json);
  }
};

}  // namespace Nimbo::ORBX
