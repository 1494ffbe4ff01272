/*
 * Shows a past stage out of a single server reply. OnShow copies the problems, the finished
 * indices and the stage from it, and the base class gets at them through the overrides in the
 * header.
 */
#include "problems/view/stages/ui_gaming_lad_passthrough_history_view.h"

#include <algorithm>

#include "engine/literals.h"

void UIGamingLadPassthroughHistoryView::OnShow(const Args& args, bool isResume) {
  // Copied before the base class opens the page. Without a reply the former values stay.
  if (const auto reply =
          Arg<std::shared_ptr<const proto::game_ld_passthough::GetQuestionResponse>>(args, 0)) {
    questionInfoList = {reply->questions().begin(), reply->questions().end()};
    finishedList = {reply->finished().begin(), reply->finished().end()};
    stage = reply->stage();
  }
  UIStageProblemsBase::OnShow(args, isResume);
}

QString UIGamingLadPassthroughHistoryView::PageName() const {
  return u"历史-第%1关"_s.arg(stage);
}

// Takes the first finished index, counting up from 0: {3, 1} gives 1, an empty list 0.
int UIGamingLadPassthroughHistoryView::InitButtonSelectedFront() const {
  const int done = static_cast<int>(finishedList.size());
  for (int index = 0; index < done; ++index)
    if (std::ranges::count(finishedList, index) > 0) return index;
  return done;
}

void UIGamingLadPassthroughHistoryView::AnswerRight() {
  BtnLookReAnswer->Show();
  UIStageProblemsBase::AnswerRight();
}

void UIGamingLadPassthroughHistoryView::AnswerWrong() {
  BtnLookReAnswer->Show();
  UIStageProblemsBase::AnswerWrong();
}
