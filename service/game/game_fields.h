#pragma once

#include <vector>

#include "game/messages/game_rule.pb.h"

// The playing fields on which players are matched: those of the client's built-in hall, and the two for
// capture-go, which no hall lists.
class GameFields {
 public:
  GameFields();
  const proto::game::FieldCfg* Find(int id) const;  // none when unknown
  const std::vector<proto::game::FieldCfg>& All() const { return fields_; }

 private:
  std::vector<proto::game::FieldCfg> fields_;
};

proto::game::GameRule RuleOf(const proto::game::FieldCfg& field);

// The rule of an invitation with everything in it that the inviter left open. False when no game can be
// played by it.
bool CompleteRule(proto::game::GameRule* rule);
