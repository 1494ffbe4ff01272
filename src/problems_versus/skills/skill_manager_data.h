#pragma once

#include <QHash>
#include <QString>

#include <vector>

#include "engine/literals.h"
#include "engine/singleton.h"
#include "problems_versus/messages/game_ldvs.pb.h"
#include "problems_versus/messages/game_skill.pb.h"

struct SkillInfoDetail {
  int skill_type = 0;
  QString skill_name, skill_head_url;
  int limit = 0;
};

struct SkillState {
  int id = 0;  // the kind of card
  int canUse = 0;
};

// Cards that the player has just been given.
struct SkillAddInfo {
  int type = 0;
  proto::game_skill::EnAddSkillReason reason = proto::game_skill::EASR_Unkown;
  QString skill;  // null without a definition
  int addCount = 0;
};

// The player's skill cards, by proto::game_skill::EnSkillType. A kind that a list leaves out stays as it was.
class SkillManagerData : public SingletonBase<SkillManagerData> {
 public:
  template <class T>
  using List = google::protobuf::RepeatedPtrField<T>;
  using RoomCards = List<proto::game_ldvs::RoomSkillCard>;

  QHash<int, int> leftNumDic;
  QHash<int, bool> isCanUseDic;  // in the current room
  std::vector<SkillInfoDetail> skillInfoDetails;

  int GetLeftNum(int id) const { return leftNumDic.value(id); }
  bool GetIsCanUse(int id) const { return isCanUseDic.value(id); }
  const SkillInfoDetail* GetSkillInfo(int skillID) const;  // none when there is no such definition
  const SkillInfoDetail* GetSkillInfo(const QString& skill_name) const;

  void SetSkillCurGameState(const List<proto::game_skill::SkillDefine>& definitions);
  void SetSkillCurGameState(const RoomCards& cards);
  template <class Card>
  void SetSkillLeftState(const List<Card>& cards) {
    for (const Card& card : cards) leftNumDic[card.skill_type()] = card.skill_count();
  }
  void GetSkillGift(const proto::game_skill::SkillCardNotify& notify);
};

// Called when a card takes effect. Each gives the card's definition, if that is known.
struct SkillControl {
  static const SkillInfoDetail* PlayFengHuangNiePan() { return Play(u"凤凰涅槃"_s); }
  static const SkillInfoDetail* PlayQiShenFuTi() { return Play(u"棋神附体"_s); }
  static const SkillInfoDetail* PlayYiHuaJieMu() { return Play(u"移花接木"_s); }
  static const SkillInfoDetail* PlayDouZhuanXingYi() { return Play(u"斗转星移"_s); }

 private:
  static const SkillInfoDetail* Play(const QString& name) {
    return SkillManagerData::Inst().GetSkillInfo(name);
  }
};
