/*
 * Builds the list of playing fields once, in the constructor, from two capture-go fields made in
 * code and the entries of a built-in XML resource. RuleOf turns a field into the rule of a game
 * and finishes it with CompleteRule, which also works on its own on a rule that is only partly
 * filled in. CompleteRule fills gaps and checks ranges in turns, so the order of its steps
 * matters.
 */
#include "service/game/game_fields.h"

#include <QFile>

#include "engine/literals.h"
#include "engine/text/xml.h"

using proto::game::FieldCfg;

namespace {

constexpr int kChineseKomi = 375, kJapaneseKomi = 650;  // hundredths of a stone, of a point
constexpr int kOfflineSeconds = 180;
constexpr int kFewestMoves = 10;  // a game with fewer doesn't count
constexpr int kFlyingKnifeGroup = 600;

FieldCfg Field(int id, int size, int mainTime, int period, int periods,
               proto::game::ENAdditionalRuleType extra) {
  FieldCfg field;
  field.set_field_id(id);
  field.set_board_size(size);
  field.set_jushi_sec(mainTime);
  field.set_dumiao_sec(period);
  field.set_dumiao_num(periods);
  field.set_offline_time_sec(kOfflineSeconds);
  field.set_rule(extra == proto::game::EN_ADDI_CHIZI ? proto::game::E_ChiziRule : proto::game::E_ChineseRule);
  field.set_additional_rule(extra);
  field.set_valid_round_num(kFewestMoves);
  return field;
}

}  // namespace

GameFields::GameFields() {
  // These come first, so they are there even when the resource can't be read, and a hall entry
  // with the same id can't replace them.
  fields_ = {Field(proto::game::FIELD_CHIZI_9_1_20_3, 9, 60, 20, 3, proto::game::EN_ADDI_CHIZI),
             Field(proto::game::FIELD_CHIZI_13_1_20_3, 13, 60, 20, 3, proto::game::EN_ADDI_CHIZI)};
  QFile file(u":/service/CommonInfo_wai.xml"_s);
  XmlDocument hall;
  if (!file.open(QIODevice::ReadOnly) || !XmlDocument::Parse(file.readAll(), &hall)) return;
  for (const XmlElement& group : hall.FindAll("//FgwGameChoiceSceneList_V3/GameChoiceSceneTypeinfos")) {
    const bool knives = group.Child("Type").Number("SceneType") == kFlyingKnifeGroup;
    for (const XmlElement& entry : group.Children()) {
      const auto number = [&](const char* name) { return static_cast<int>(entry.Number(name).value_or(0)); };
      const int id = number("SceneID");
      // A missing SceneID reads as 0 and is skipped. An id that comes up again keeps its first
      // entry, and with it the additional rule of that group.
      if (id == 0 || Find(id)) continue;
      FieldCfg field =
          Field(id, number("BoardNum"), number("JuShi"), number("DuMiao"), number("OverTimeCount"),
                knives ? proto::game::EN_ADDI_FLY_CUTTER : proto::game::EN_ADDI_BASIC);
      field.set_field_name(entry.Attribute("TitleDes").toStdString());
      field.set_fee_money(number("Pay"));
      field.set_capital_money(number("Win"));
      fields_.push_back(field);
    }
  }
}

// The pointer leads into fields_, which doesn't change after the constructor, so it holds as long
// as this object does.
const FieldCfg* GameFields::Find(int id) const {
  for (const FieldCfg& field : fields_)
    if (field.field_id() == id) return &field;
  return nullptr;
}

proto::game::GameRule RuleOf(const FieldCfg& field) {
  proto::game::GameRule rule;
  rule.set_boardsize(field.board_size());
  rule.set_playing_type(field.additional_rule() == proto::game::EN_ADDI_BASIC
                            ? proto::game::E_PlayingType_Dan
                            : proto::game::E_PlayingType_Leisure);
  rule.set_jushi_time(field.jushi_sec());
  rule.set_dumiao_time(field.dumiao_sec());
  rule.set_dumiao_num(field.dumiao_num());
  rule.set_chess_rule(field.rule());
  rule.set_additional_rule(field.additional_rule());
  rule.set_offline_timeout_time(field.offline_time_sec());
  rule.set_allow_retract(rule.playing_type() ==
                         proto::game::E_PlayingType_Leisure);  // rated games stand as played
  CompleteRule(&rule);
  return rule;
}

// Works in place, so a rule that is turned down may already have been changed in part.
bool CompleteRule(proto::game::GameRule* rule) {
  const auto within = [](int value, int least, int most) { return value >= least && value <= most; };
  if (!rule->has_chess_rule()) rule->set_chess_rule(proto::game::E_ChineseRule);
  if (!proto::game::BoardSize_IsValid(rule->boardsize()) || !within(rule->handicap(), 0, 9) ||
      !within(rule->chess_rule(), proto::game::E_ChineseRule, proto::game::E_ChiziRule) ||
      !within(rule->komi(), -36100, 36100) || !within(rule->jushi_time(), 0, 24 * 3600) ||
      !within(rule->dumiao_time(), 0, 3600) || !within(rule->dumiao_num(), 0, 100))
    return false;
  // Has to come before the next check: no main time with 3 periods of 0 seconds becomes 0 periods
  // and is refused, while 3 periods of 20 seconds pass.
  if (rule->dumiao_time() == 0) rule->set_dumiao_num(0);
  if (rule->jushi_time() == 0 && rule->dumiao_num() == 0) return false;  // nobody could ever move
  if (!proto::game::PlayingType_IsValid(rule->playing_type()) ||
      rule->playing_type() == proto::game::E_PlayingType_Unknown)
    rule->set_playing_type(proto::game::E_PlayingType_Leisure);
  const int fairKomi = rule->chess_rule() == proto::game::E_JanpaneseRule ? kJapaneseKomi : kChineseKomi;
  // Only a komi that was left open is filled in; an explicit 0 stays, which an unrated game may
  // have. With a handicap an open komi stays at its default.
  if (!rule->has_komi() && rule->handicap() == 0) rule->set_komi(fairKomi);
  if (rule->playing_type() == proto::game::E_PlayingType_Dan &&
      (rule->handicap() != 0 || rule->komi() != fairKomi))
    return false;  // only even games are rated
  // Writing back what was read marks a default as set, so that it is sent along.
  rule->set_komi(rule->komi());
  rule->set_handicap(rule->handicap());
  // A value out of range isn't moved to the nearest bound: 0 and 4000 both become 180.
  if (!within(rule->offline_timeout_time(), 1, 3600)) rule->set_offline_timeout_time(kOfflineSeconds);
  if (!rule->has_allow_retract()) rule->set_allow_retract(true);
  // From here on the values are fixed, whatever the rule said before.
  rule->set_allow_draw(true);
  rule->set_allow_judge_situation(true);
  rule->set_valid_round_num(kFewestMoves);
  return true;
}
