// The skill server (20049).
#include "service/problems_versus/skill_cards.h"

namespace skill = proto::game_skill;

// A row appears only with a player's first change of that kind; until then he has the initial 3,
// without anything being stored.
int SkillCards::Count(qint64 uid, int kind) const {
  constexpr int kAtFirst = 3;
  const auto row =
      service_.store().One("SELECT count FROM skill_cards WHERE uid = ? AND kind = ?", {uid, kind});
  return row ? row->Int("count") : kAtFirst;
}

// Stores the new total, not the change: the first card spent writes 2. Taking one from 0 would
// give -1, so it returns before the store or the player hears of it.
bool SkillCards::Change(qint64 uid, int kind, int change, skill::EnAddSkillReason reason) {
  const int count = Count(uid, kind) + change;
  if (count < 0) return false;
  service_.store().Run("INSERT OR REPLACE INTO skill_cards VALUES (?, ?, ?)", {uid, kind, count});
  skill::SkillCardNotify notify;
  notify.set_uid(uid);
  notify.set_skill_type(kind);
  notify.set_change_skill_count(change);
  notify.set_new_skill_count(count);
  notify.set_reason(reason);
  service_.Push(uid, ConstCfg::SVR_TYPE_GAME_SKILL, skill::MTID_SKILL_CARD_NOTIFY, notify);
  return true;
}

// The primary key over player and kind is what makes the INSERT OR REPLACE in Change overwrite the
// old count instead of adding a row.
void AddSkillCards(Service& service) {
  service.store().Define("skill_cards (uid INTEGER, kind INTEGER, count INTEGER, PRIMARY KEY (uid, kind))");
  service.On<skill::FetchAllSkillCardRequest, skill::FetchAllSkillCardResponse>(
      ConstCfg::SVR_TYPE_GAME_SKILL, skill::MTID_FETCH_ALL_SKILL_CARD,
      [&service](const Call& call, const auto&, auto& response) {
        // In the order of the kinds, which begin at 1, hence the index kind - 1 below.
        constexpr const char* kNames[SkillCards::kKinds] = {"凤凰涅槃", "棋神附体", "移花接木", "斗转星移"};
        response.set_result(0);
        for (int kind = 1; kind <= SkillCards::kKinds; ++kind) {
          skill::SkillDefine* define = response.add_define();
          define->set_skill_type(kind);
          define->set_skill_name(kNames[kind - 1]);
          define->set_limit(SkillCards::kUsesPerBattle);
          skill::SkillCard* card = response.add_card();
          card->set_skill_type(kind);
          card->set_skill_count(SkillCards(service).Count(call.uid, kind));
        }
      });
}
