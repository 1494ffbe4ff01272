/*
 * Shows what a passed stage has earned, from the server's reply handed over at opening, and on the
 * button press asks for a question of the stage to play next. The stage number that came with the
 * reply is kept until then, because the shared term data may not have moved on yet.
 */
#include "problems/view/stages/ui_lad_passthrough_rewards.h"

#include "engine/literals.h"
#include "problems/problem_texts.h"
#include "problems/stages/lad_passthrough_service.h"

UILadPassthroughRewards::UILadPassthroughRewards(QQuickItem* parent) : UIBase(parent) {
  canvasType = CanvasType::CanvasGameLogicPopup;
  btnContinue->OnClick(this, [this] {
    const LadPassthroughData& term = *LadPassthroughData::CurTerm();
    // The news of the term may still be on their way.
    const bool stale =
        term.Term == term.gameTerm && term.CurStage == passedStage_ && passedStage_ < term.TotalStage;
    // With stage 4 of 10 passed and CurStage still 4, one is added and stage 5 is asked for; if
    // CurStage is already 5, it is used as it is.
    LadPassthroughService::Inst().GetQuestion(term.Term, term.CurStage + (stale ? 1 : 0));
    Close();
  });
}

void UILadPassthroughRewards::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const auto reply = Arg<std::shared_ptr<const proto::game_ld_passthough::AnswerResponse>>(args, 0);
  if (!reply) return;
  const LadPassthroughData& term = *LadPassthroughData::CurTerm();
  passedStage_ = Arg<int>(args, 1);
  textTitle->SetText(u"第%1期  第%2关"_s.arg(term.Term).arg(passedStage_));
  textRankingList->SetText(u"当前排名："_s + (reply->has_rank()
                                                  ? ProblemTexts::Rank(reply->rank(), reply->player_count())
                                                  : u"前0%"_s));
  textCoin->SetText(u"x%1"_s.arg(reply->money()));
}
