#pragma once

#include <functional>

#include "engine/singleton.h"
#include "live/messages/broadcast.pb.h"
#include "state/user.h"
#include "ui/elements/quick_menu.h"

// What players' profiles and invitations ask of features that rest on them. src/client fills it; the button
// of an action that is left out stays hidden.
struct PlayersHooks : SingletonBase<PlayersHooks> {
  // The friend server. Its answers come as the events "MTID_SC_ADD_FRIEND", "MTID_SC_DELETE_FRIEND",
  // "MTID_FETCH_PLAYER_STATUS" and "MTID_FETCH_FOLLOW_ROOM".
  std::function<void(qint64 uid, bool follow)> follow;
  std::function<void(const UserPtr& player, int state)>
      addFollowed;  // the followed player, to the follow list
  std::function<void(qint64 uid)> fetchPlayerStatus, fetchFollowRoom;

  std::function<void(const proto::broadcast::RoomBriefInfo& room)> watchGame;
  std::function<void(qint64 uid, int avatar)> changeOwnHead;
  std::function<void(int level, int secondsPerMove)> createVersusRoom;  // a battle with problems

  // For moderators
  std::function<void(qint64 uid)> askPermission;  // sets IsGM and Role of the player's record
  std::function<void(qint64 uid, int avatar)> changeHeadOf;
  std::function<void(QuickMenu* menu, const QString& uid, QPointF at)> showModeratorMenu;
};
