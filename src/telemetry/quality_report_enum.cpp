/*
 * Holds the default text of each known step, which a report carries when the caller gives none of
 * its own.
 */
#include "telemetry/quality_report_enum.h"

// Both phase and number have to match, because the numbers start again in each phase: 1 is "登陆开始"
// in Login but "进房事件开始" in Room.
QString QualityReportEnum::Description(QualityyEventType phase, int eventId) {
  using enum QualityyEventType;
  // The texts are plain UTF-8 bytes so that the table can be constexpr; a QString is made only for
  // the entry that is found. A new step needs a row here, or its report has an empty eventInfo
  // unless the caller passes one.
  static constexpr struct {
    QualityyEventType phase;
    EventId event;
    const char* text;
  } kTexts[] = {
      {Basics, Crash, "游戏掉线"},
      {Login, LoginEventStar, "登陆开始"},
      {Login, LoginNEXALoginStar, "授权开始"},
      {Login, LoginNEXALoginEnd, "授权结束"},
      {Login, LoginGetTokenStar, "获取token开始"},
      {Login, LoginGetTokenEnd, "获取token结束"},
      {Login, LoginFGWStar, "登陆接入服FGW开始"},
      {Login, LoginFGWEnd, "登陆接入服FGW结束"},
      {Login, LoginMainSceneStar, "跳转到主场景开始"},
      {Login, LoginMainSceneEnd, "跳转到主场景结束"},
      {Login, LoginEventEnd, "登录结束"},
      {Room, RoomEventStar, "进房事件开始"},
      {Room, RoomLoginGameManageStar, "登陆游戏管理服开始"},
      {Room, RoomLoginGameManageEnd, "登陆游戏管理服结束"},
      {Room, RoomMatchingStar, "匹配开始"},
      {Room, RoomMatchingEnd, "匹配结束"},
      {Room, RoomLoginGameService, "登录游戏服"},
      {Room, RoomGameRoom, "进入游戏服房间"},
      {Room, RoomEventEnd, "进房事件结束"},
      {Authorize, AuthorizeEventStar, "授权事件开始"},
      {Authorize, AuthorizePlatformAuthorizeStar, "平台授权开始"},
      {Authorize, AuthorizePlatformAuthorizeEnd, "平台授权结束"},
      {Authorize, AuthorizeEventEnd, "授权事件结束"},
      {Matching, MatchEventStar, "匹配事件开始"},
      {Matching, MatchLoginGameManageStar, "登陆游戏管理服开始"},
      {Matching, MatchLoginGameManageEnd, "登陆游戏管理服结束"},
      {Matching, MatchStar, "匹配开始"},
      {Matching, MatchEnd, "匹配结束"},
      {Matching, MatchEventEnd, "匹配事件结束"},
      {Opening, OpeneEventStar, "开局事件开始"},
      {Opening, OpeneLoginGameService, "登录游戏服"},
      {Opening, OpeneGameRoom, "进入游戏服房间"},
      {Opening, OpeneEventEnd, "开局事件结束"},
  };
  for (const auto& entry : kTexts)
    if (entry.phase == phase && entry.event == eventId) return QString::fromUtf8(entry.text);
  // Reached for a number without a row, such as 5 in Opening.
  return {};
}
