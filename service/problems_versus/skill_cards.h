#pragma once

#include "problems_versus/messages/game_skill.pb.h"
#include "service/handlers.h"

// The skill cards that players own. Everybody starts with a few of each kind.
class SkillCards {
 public:
  static constexpr int kKinds = 4;  // numbered from 1, as proto::game_skill::EnSkillType
  static constexpr int kUsesPerBattle = 2;

  explicit SkillCards(Service& service) : service_(service) {}
  int Count(qint64 uid, int kind) const;
  // Tells the player too. False, and nothing changed, when he has too few.
  bool Change(qint64 uid, int kind, int change, proto::game_skill::EnAddSkillReason reason);

 private:
  Service& service_;
};
