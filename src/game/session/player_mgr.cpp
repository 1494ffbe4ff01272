/*
 * Holds the player records of the current game and finds a player by part: self, opponent, colour
 * or inviter. SetGameUserInfo replaces the whole list, so SetBlackUid has to come after it. The
 * getters search the list at each call instead of remembering a player, and so follow every change
 * of colour. The static methods need no list; they judge one record by its occupation and grade.
 */
#include "game/session/player_mgr.h"

#include <algorithm>

#include "protocol/transit/messages/transit.pb.h"
#include "state/user_info_data.h"

namespace {

// The test gets a reference, so the list must not hold null pointers.
template <class Test>
GameUserInfoPtr First(const std::vector<GameUserInfoPtr>& users, Test test) {
  const auto found =
      std::find_if(users.begin(), users.end(), [&](const GameUserInfoPtr& user) { return test(*user); });
  return found == users.end() ? nullptr : *found;
}

bool IsSelf(const proto::game::GameUserInfo& user) {
  return user.uid() == UserInfoData::Inst().Self->uid;
}

// A record without an occupation fits none of the kinds, whatever default the field would read as.
bool HasOccupation(const proto::game::GameUserInfo& user, std::initializer_list<int> kinds) {
  return user.has_occupation() && std::find(kinds.begin(), kinds.end(), user.occupation()) != kinds.end();
}

}  // namespace

// Each message is copied into a new record. Pointers handed out before stay valid but no longer
// belong to the list and miss later changes.
void PlayerMgr::SetGameUserInfo(const Records& users) {
  game_users.clear();
  for (const auto& user : users) game_users.push_back(std::make_shared<proto::game::GameUserInfo>(user));
}

void PlayerMgr::SetBlackUid(qint64 uid) {
  // Without this check an unknown uid would turn everybody white. With players 1 and 2, uid 2
  // makes 2 black and 1 white, while -1 changes nothing.
  if (!First(game_users, [uid](const auto& user) { return user.has_uid() && user.uid() == uid; })) return;
  for (const GameUserInfoPtr& user : game_users) user->set_stone_color(user->uid() == uid ? 1 : 2);
}

GameUserInfoPtr PlayerMgr::SelfUserInfo() const {
  return First(game_users, IsSelf);
}
// If the user is not in the list, this is simply its first player.
GameUserInfoPtr PlayerMgr::OpponentUserInfo() const {
  return First(game_users, [](const auto& user) { return !IsSelf(user); });
}
GameUserInfoPtr PlayerMgr::InviterUserInfo() const {
  return First(game_users, [](const auto& user) { return user.is_inviter(); });
}
// The field must be present: a player of whom nothing is said is neither inviter nor invitee.
GameUserInfoPtr PlayerMgr::InviteeUserInfo() const {
  return First(game_users, [](const auto& user) { return user.has_is_inviter() && !user.is_inviter(); });
}
GameUserInfoPtr PlayerMgr::ByColor(int color) const {
  return First(game_users, [color](const auto& user) { return user.stone_color() == color; });
}

// Without playerInfo the record holds the uid alone. Optional fields are copied only if present,
// so that has_occupation stays meaningful for the checks below.
GameUserInfoPtr PlayerMgr::TransPlayerInfoToGameUserInfo(qint64 uid, const proto::PlayerInfo* playerInfo) {
  const auto user = std::make_shared<proto::game::GameUserInfo>();
  user->set_uid(uid);
  if (!playerInfo) return user;
  user->set_nickname(playerInfo->nickname());
  user->set_globalname(playerInfo->username());
  user->set_grade(playerInfo->grade());
  user->set_country(playerInfo->country());
  if (playerInfo->has_avatar()) user->set_avatar(playerInfo->avatar());
  if (playerInfo->has_avatar_md5()) user->set_avatar_md5(playerInfo->avatar_md5());
  if (playerInfo->has_occupation()) user->set_occupation(playerInfo->occupation());
  return user;
}

bool PlayerMgr::IsProfessional(const proto::game::GameUserInfo& user) {
  return HasOccupation(user, {1, 2, 4, 5}) || IsProfessionalRealName(user);
}
// 2 and 4 are the world and the national champion by the table in GetSortOccupation.
bool PlayerMgr::IsProfessionalChampion(const proto::game::GameUserInfo& user) {
  return HasOccupation(user, {2, 4});
}
bool PlayerMgr::IsProfessionalRealName(const proto::game::GameUserInfo& user) {
  return user.grade() > 99;
}
// A D9 grade passes too if the player is a professional, for example with occupation 1.
bool PlayerMgr::IsP9(const proto::game::GameUserInfo& user) {
  return user.grade() == static_cast<int>(GradeLevel::P9) ||
         (user.grade() == static_cast<int>(GradeLevel::D9) && IsProfessional(user));
}
bool PlayerMgr::IsA9(const proto::game::GameUserInfo& user) {
  return user.grade() == static_cast<int>(GradeLevel::D9) && HasOccupation(user, {3});
}

// The occupation is an index into kWeights, because the enum is ordered differently: 1 gives
// PO_OCCUPATION, which is 3. Zero, negative numbers and anything from 6 up give PO_NORMAL.
PLAYER_SORT_OCCUPATION PlayerMgr::GetSortOccupation(const proto::game::GameUserInfo& user) {
  constexpr PLAYER_SORT_OCCUPATION kWeights[] = {PO_NORMAL,  PO_OCCUPATION,        PO_WORLD_CHAMPION,
                                                 PO_AMATEUR, PO_NATIONAL_CHAMPION, PO_AMATEUR_CHAMPION};
  const int kind = user.occupation();
  return kind > 0 && kind < static_cast<int>(std::size(kWeights)) ? kWeights[kind] : PO_NORMAL;
}
