/*
 * Asks the skill server for the player's cards and takes in its answers. A full list replaces the
 * definitions and updates the counts in SkillManagerData. A notice of new cards stores the new
 * count at once but tells the player only three seconds later, by a dialog on the page of a
 * finished race or by a toast elsewhere. The gift takes its name from the definitions, so without
 * them it goes out unnamed.
 */
#include "problems_versus/skills/game_skill_service.h"

#include "engine/frame_loop.h"
#include "foundation/log.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "problems_versus/battle/grinder_question_data.h"
#include "problems_versus/skills/skill_manager_data.h"
#include "state/user_info_data.h"
#include "ui/tips/talk.h"

namespace {

namespace game_skill = proto::game_skill;

void OnAllCards(const game_skill::FetchAllSkillCardResponse& reply) {
  SkillManagerData::Inst().SetSkillCurGameState(reply.define());
  SkillManagerData::Inst().SetSkillLeftState(reply.card());
}

// A dialog belongs to the race's page alone: who has gone on may be in the middle of a game.
void TellOf(const SkillAddInfo& gift) {
  const UIBase* race = UIManager::Inst().GetExistUIView(UIType::UIGamingLAD);
  if (race && race->IsActiveNow() && GrinderQuestionData::Inst().GamingIsEnd) {
    UIManager::Inst().ShowUI(UIType::UILADGetSkill, MakeArgs(gift));
  } else if (game_skill::EnSkillType_IsValid(gift.type)) {
    // The toast builds its text key from the enum's name, so a kind that the enum does not know is
    // passed over in silence.
    const QString name = QString::fromStdString(game_skill::EnSkillType_Name(gift.type));
    Toast(u"获得技能卡：%1*%2"_s.arg(GameText(u"Skill_"_s + name)).arg(gift.addCount));
  }
}

void OnCardsChanged(const game_skill::SkillCardNotify& notify) {
  // A notice that gives nothing is only logged, and the stored count stays.
  if (notify.change_skill_count() < 1) return Log::Info(u"CanUseCount%1"_s.arg(notify.new_skill_count()));
  SkillManagerData& cards = SkillManagerData::Inst();
  const SkillInfoDetail* definition = cards.GetSkillInfo(notify.skill_type());
  // The reason comes as a plain number from the server; one outside the enum becomes 0.
  const bool knownReason = game_skill::EnAddSkillReason_IsValid(notify.reason());
  const SkillAddInfo gift{notify.skill_type(),
                          game_skill::EnAddSkillReason(knownReason ? notify.reason() : 0),
                          definition ? definition->skill_name : QString(), notify.change_skill_count()};
  // The count is stored now and only the telling waits. The gift is copied into the callback, as
  // the notice is gone by then, and TellOf judges the page as it is after the delay.
  cards.GetSkillGift(notify);
  // A card is won with a battle, whose result is shown first.
  FrameLoop::Inst().After(&GameSkillService::Inst(), 3, [gift] { TellOf(gift); });
}

}  // namespace

void GameSkillCommand::FetchAllSkillCardRequest() {
  game_skill::FetchAllSkillCardRequest request;
  request.set_uid(UserInfoData::Inst().Self->uid);
  ChannelMgr::Inst().SendFGWChannelMsg(game_skill::MTID_FETCH_ALL_SKILL_CARD, request,
                                       ConstCfg::SVR_TYPE_GAME_SKILL, GrinderQuestionData::Inst().SvrID);
}

int GameSkillService::Process(int result, int msgID, const QByteArray& body) {
  static const ReplyTable kReplies = [] {
    ReplyTable table;
    table.On(game_skill::MTID_FETCH_ALL_SKILL_CARD, OnAllCards);
    table.On(game_skill::MTID_SKILL_CARD_NOTIFY, OnCardsChanged);
    return table;
  }();
  // An id that the enum does not know gives an empty name here, not an error.
  Log::Info(QString::fromStdString(game_skill::EnSkillMsgID_Name(msgID)) + u" result: %1"_s.arg(result));
  kReplies.Handle(result, msgID, body);
  return 0;
}
