#pragma once

#include <google/protobuf/repeated_ptr_field.h>

#include "board/rooms/game.h"
#include "engine/singleton.h"

namespace proto {
class PlayerInfo;
}

// Where an occupation stands among the others.
enum PLAYER_SORT_OCCUPATION {
  PO_NORMAL,
  PO_WORLD_CHAMPION,
  PO_NATIONAL_CHAMPION,
  PO_OCCUPATION,
  PO_AMATEUR_CHAMPION,
  PO_AMATEUR,
};

// The players of the current game as the server last described them. The records are shared with the play
// room.
class PlayerMgr : public SingletonBase<PlayerMgr> {
 public:
  using Records = google::protobuf::RepeatedPtrField<proto::game::GameUserInfo>;
  std::vector<GameUserInfoPtr> game_users;
  std::vector<qint64> InviteRefuseUids;

  void SetGameUserInfo(const Records& users);
  // Gives that player black and the other white. Colours stay when `uid` is nobody here, as in games whose
  // colours are still open.
  void SetBlackUid(qint64 uid);

  // The first player that fits; none is null.
  GameUserInfoPtr SelfUserInfo() const;
  GameUserInfoPtr OpponentUserInfo() const;
  GameUserInfoPtr BlackUserInfo() const { return ByColor(1); }
  GameUserInfoPtr WhiteUserInfo() const { return ByColor(2); }
  GameUserInfoPtr InviterUserInfo() const;
  GameUserInfoPtr InviteeUserInfo() const;
  GameUserInfoPtr ByColor(int color) const;

  static GameUserInfoPtr TransPlayerInfoToGameUserInfo(qint64 uid, const proto::PlayerInfo* playerInfo);
  static bool IsProfessional(const proto::game::GameUserInfo& user);
  static bool IsProfessionalChampion(const proto::game::GameUserInfo& user);
  static bool IsProfessionalRealName(const proto::game::GameUserInfo& user);
  static bool IsP9(const proto::game::GameUserInfo& user);
  static bool IsA9(const proto::game::GameUserInfo& user);
  static PLAYER_SORT_OCCUPATION GetSortOccupation(const proto::game::GameUserInfo& user);
};
