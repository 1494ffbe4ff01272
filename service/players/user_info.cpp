// The user-info server (30004): players' base records, and the choice of a built-in head.
#include "players/messages/userinfo.pb.h"
#include "service/players/heads.h"
#include "service/service_desk/punishments.h"

using namespace proto::userinfo;

namespace {

// The single fetch and the list both use this, so a change here reaches both. Each call looks up
// the head's version, twice for a player who wears an uploaded one, since HeadAddress needs it
// too.
UserBaseInfo BaseInfoOf(Service& service, const Player& player) {
  UserBaseInfo info;
  info.set_uid(player.uid);
  info.set_nickname(player.name.toStdString());
  info.set_globalname(player.englishName.toStdString());
  info.set_gender(player.gender);
  info.set_country(player.country);
  info.set_occupation(player.occupation);
  info.set_ai(player.isAi);
  info.set_qu6(player.isAmateurSix);
  info.set_signature(player.signature.toStdString());
  info.set_avatar(player.avatar);
  // The message wants a text, so the count of uploads is written out. It grows with each upload
  // and stays as it is when a built-in head is chosen.
  info.set_avatar_md5(std::to_string(HeadVersion(service, player.uid)));
  info.set_avatar_url(HeadAddress(service, player).toStdString());
  return info;
}

UserGameInfo GameInfoOf(const Player& player) {
  UserGameInfo info;
  info.set_uid(player.uid);
  info.set_money(player.money);
  info.set_grade(player.grade);
  info.set_total_win(player.won);
  info.set_total_lost(player.lost);
  info.set_total_draw(player.drawn);
  info.set_last_perf(player.recent.toStdString());
  return info;
}

}  // namespace

void AddUserInfo(Service& service) {
  Players& players = service.players();
  service.On<FetchUserInfoByUidRequest, FetchUserInfoByUidResponse>(
      ConstCfg::USERINFO_SVR, MTID_CS_FETCH_USERINFO_BY_UID,
      [&](const Call&, const auto& request, auto& response) {
        const Player* player = players.Find(request.uid());
        response.set_result(player ? 0 : 1);
        // Both parts stay unset for an unknown uid, so the result must be read first.
        if (!player) return;
        *response.mutable_base_info() = BaseInfoOf(service, *player);
        *response.mutable_game_info() = GameInfoOf(*player);
      });
  service.On<FetchUserBaseInfoListByUidRequest, FetchUserBaseInfoListByUidResponse>(
      ConstCfg::USERINFO_SVR, MTID_CS_FETCH_USERINFO_LIST_BY_UID,
      [&](const Call&, const auto& request, auto& response) {
        constexpr int kMostAtOnce = 100;
        response.set_idx(request.idx());
        // A list that is too long is refused as a whole, not cut: 100 uids are answered, 101 give
        // result 1 and no entries.
        response.set_result(request.uid_size() <= kMostAtOnce ? 0 : 1);
        if (response.result() != 0) return;
        // Unknown uids are passed over and a uid named twice is answered twice, so entries may not
        // line up with the request by place.
        for (const qint64 uid : request.uid())
          if (const Player* player = players.Find(uid)) {
            UserSimpleInfo* info = response.add_simple_info();
            *info->mutable_base_info() = BaseInfoOf(service, *player);
            info->set_grade(player->grade);
          }
      });
  service.On<UpdateAvatarRequest, UpdateAvatarResponse>(
      ConstCfg::USERINFO_SVR, MTID_CS_UPDATE_AVATAR_BY_UID,
      [&](const Call& call, const auto& request, auto& response) {
        constexpr int kNoPrivilege = 112101;
        Player* player = players.Find(call.uid);
        // Heads 1 to 9 can be taken. One code covers an unknown player, a number outside that
        // range and a forbidden change.
        const bool may = player && request.avatar_id() >= 1 && request.avatar_id() <= kFreeHeads &&
                         !PunishmentOf(service, call.uid, Forbidden::NewHead);
        response.set_result(may ? 0 : kNoPrivilege);
        if (!may) return;
        // This also takes off an uploaded head, as the number is no longer kUploaded. Its row in
        // heads stays, so the next upload goes on counting from that version.
        player->avatar = request.avatar_id();
        players.Save(*player);
      });
}
