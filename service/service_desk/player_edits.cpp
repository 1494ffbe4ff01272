// What moderators change about a player. Each edit is logged, and told to him.
#include "analysis/messages/kairo.pb.h"
#include "chat/messages/system_notice.pb.h"
#include "engine/literals.h"
#include "players/messages/userinfo.pb.h"
#include "service/analysis/points.h"
#include "service/chat/notices.h"
#include "service/players/names.h"
#include "service/service_desk/moderators.h"
#include "service_desk/messages/gm.pb.h"

namespace {

// Lets moderators change a player's profile, money, points, avatar or signature. Each request
// passes through AddPlayerEdit, which finds the player, runs one edit function on a copy and, when
// that gives result 0, logs the words, saves the copy and sends the player a toast. The edit
// functions may therefore change the copy before they check it. Points are the exception: they lie
// in AnalysisPoints, not in the copy, so they must be checked before they change.
constexpr int kOutOfRange = 1;

struct EditOutcome {
  int result = 0;
  QString words;  // of what was changed
};

// The edit works on a copy, which is kept only when it succeeds.
template <class Request, class Response>
void AddPlayerEdit(Service& service, int messageId, EditOutcome (*edit)(Service&, Player&, const Request&)) {
  OnModerator<Request, Response>(
      service, messageId, [&service, edit](const Player& moderator, const Request& request, Response&) {
        Player* player = service.players().Find(request.uid());
        if (!player) return kNotAPlayer;
        Player changed = *player;
        const EditOutcome outcome = edit(service, changed, request);
        if (outcome.result != 0) return outcome.result;
        // Logged before the copy replaces *player, so after a renaming the entry still carries the
        // old name, and the new one stands in the words.
        LogOperation(service, proto::gm::GM_OP_NONE, moderator, *player, outcome.words);
        service.players().Save(*player = changed);
        PushDialog(service, player->uid, {u"网管"_s + outcome.words, PushedDialog::kToast});
        return 0;
      });
}

EditOutcome EditProfile(Service& service, Player& player,
                        const proto::userinfo::ModifyUserInfoByUidRequest& request) {
  constexpr int kNameTaken = 104109, kNameReserved = 104111;
  const auto& base = request.base_info();
  const auto& game = request.game_info();
  if (base.has_nickname()) {
    player.name = QString::fromStdString(base.nickname());
    // The copy already has the new name here. Any fault but Taken is reported as kNameReserved.
    const NameFault fault = CheckName(service.players(), player.name, player.uid);
    if (fault != NameFault::None) return {fault == NameFault::Taken ? kNameTaken : kNameReserved};
  }
  if (base.has_gender()) player.gender = base.gender() != 0;
  if (base.has_ai()) player.isAi = base.ai() != 0;
  if (base.has_qu6()) player.isAmateurSix = base.qu6() != 0;
  if (base.has_occupation()) player.occupation = std::clamp(base.occupation(), 0, 5);
  if (game.has_grade()) {
    const int grade = game.grade();
    // Two ranges are valid, so 36 or 99 is refused, and with it the whole edit, a new name
    // included.
    if (!(grade >= -7 && grade <= 35) && !(grade >= 100 && grade <= 117)) return {kOutOfRange};
    if (grade != player.grade)
      player.recent.clear();  // those of the old one would change it at the next game
    player.grade = grade;
  }
  // Comes after the grade, so that results sent along with a new grade outlive the clearing above.
  // At most 28 are taken; "+-+" becomes "101".
  if (game.has_last_perf()) {
    player.recent.clear();
    for (const char result : game.last_perf().substr(0, 28)) player.recent += result == '+' ? u'1' : u'0';
  }
  return {0, base.has_nickname() ? u"将昵称改为"_s + player.name : u"修改了个人资料"_s};
}

EditOutcome EditMoney(Service& service, Player& player,
                      const proto::system_notice::SysPresentMoneyMsgRequest& request) {
  constexpr qint64 kMostMoney = 1'000'000'000'000;
  // Both limits are compared without forming the sum, which could overflow. With 300 coins, -300
  // is accepted and leaves 0, while -301 is refused.
  if (request.money_amount() < -player.money || request.money_amount() > kMostMoney - player.money)
    return {kOutOfRange};
  player.money += request.money_amount();
  // The notice goes out before the copy is saved. That works because nothing after it can refuse
  // the edit.
  if (request.has_content())
    PostNotice(service, player.uid, proto::system_notice::GOLD_ARRIVAL,
               QString::fromStdString(request.content()).left(200));
  return {0, u"将金币改为%1"_s.arg(player.money)};
}

EditOutcome EditPoints(Service& service, Player& player,
                       const proto::kairo::UpdateKairoScoreRequest& request) {
  constexpr qint64 kMostPoints = 1'000'000'000;
  AnalysisPoints points = AnalysisPoints::Of(service);
  const qint64 change = request.change_score();
  // Add makes the change itself, so it must stay last, behind both limits. At a balance of
  // 999,999,990, a change of 11 is refused before Add is called.
  if (change < -kMostPoints || change > kMostPoints - points.Balance(player.uid) ||
      !points.Add(player.uid, change))
    return {kOutOfRange};
  return {0, u"将积分改为%1"_s.arg(points.Balance(player.uid))};
}

EditOutcome EditHead(Service&, Player& player, const proto::gm::GmModifyAvatarRequest& request) {
  constexpr int kBuiltInHeads = 49;
  player.avatar = request.avatar_id();
  return {player.avatar < 1 || player.avatar > kBuiltInHeads ? kOutOfRange : 0, u"更换了头像"_s};
}

EditOutcome EditSignature(Service&, Player& player, const proto::gm::GmModifySignRequest& request) {
  constexpr int kLongestSignature = 40;
  player.signature = QString::fromStdString(request.sign());
  // The size is in UTF-16 units, so an emoji outside the basic plane takes two of the 40.
  return {player.signature.size() > kLongestSignature ? kOutOfRange : 0, u"修改了签名"_s};
}

}  // namespace

void AddPlayerEdits(Service& service) {
  using namespace proto;
  AddPlayerEdit<userinfo::ModifyUserInfoByUidRequest, userinfo::ModifyUserInfoByUidResponse>(
      service, gm::MTID_GM_MODIFY_USER_INFO, EditProfile);
  AddPlayerEdit<system_notice::SysPresentMoneyMsgRequest, system_notice::SysPresentMoneyMsgResponse>(
      service, gm::MTID_GM_ADD_MONEY, EditMoney);
  AddPlayerEdit<kairo::UpdateKairoScoreRequest, kairo::UpdateKairoScoreResponse>(
      service, gm::MTID_GM_ADD_KAIRO_SCORE, EditPoints);
  AddPlayerEdit<gm::GmModifyAvatarRequest, gm::GmModifyAvatarResponse>(service, gm::MTID_GM_MODIFY_AVATAR,
                                                                       EditHead);
  AddPlayerEdit<gm::GmModifySignRequest, gm::GmModifySignResponse>(service, gm::MTID_GM_MODIFY_SIGN,
                                                                   EditSignature);
}
