#pragma once

#include <QString>

// The phases of the client's life whose steps are traced, and the steps. A step's number has a meaning only
// together with its phase.
struct QualityReportEnum {
  enum class QualityyEventType { None = -1, Basics = 1, Login, Room, Authorize, Matching, Opening };
  enum EventId {
    Crash = 1,
    LoginEventStar = 1,
    LoginNEXALoginStar,
    LoginNEXALoginEnd,
    LoginGetTokenStar,
    LoginGetTokenEnd,
    LoginFGWStar,
    LoginFGWEnd,
    LoginMainSceneStar,
    LoginMainSceneEnd,
    LoginEventEnd = 100,
    RoomEventStar = 1,
    RoomLoginGameManageStar,
    RoomLoginGameManageEnd,
    RoomMatchingStar,
    RoomMatchingEnd,
    RoomLoginGameService,
    RoomGameRoom,
    RoomEventEnd = 100,
    AuthorizeEventStar = 1,
    AuthorizePlatformAuthorizeStar,
    AuthorizePlatformAuthorizeEnd,
    AuthorizeEventEnd = 100,
    MatchEventStar = 1,
    MatchLoginGameManageStar,
    MatchLoginGameManageEnd,
    MatchStar,
    MatchEnd,
    MatchEventEnd = 100,
    OpeneEventStar = 1,
    OpeneLoginGameService,
    OpeneGameRoom,
    OpeneEventEnd = 100,
  };

  static QString Description(QualityyEventType phase, int eventId);  // empty for a step that isn't known
};
