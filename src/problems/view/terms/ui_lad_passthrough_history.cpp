/*
 * Lists the past terms page by page, with the player's totals above them. Start prepares the list
 * and asks for the first page; the replies come back as messages to OnReciver, which adds the
 * terms not yet listed and rewrites the totals. The length of the list doubles as the position to
 * ask from, so rows and terms_ have to grow together.
 */
#include "problems/view/terms/ui_lad_passthrough_history.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/msgs.h"
#include "problems/problem_texts.h"
#include "problems/stages/lad_passthrough_main_page_controller.h"
#include "problems/stages/lad_passthrough_service.h"
#include "problems/waiting.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_type.h"

LadHistoryItem::LadHistoryItem(const proto::game_ld_passthough::TermInfo& info) {
  // A rank of 0 stands for a term without the player, who then gets no button to open it.
  const bool played = info.rank() != 0;
  _Term->SetText(u"第%1期"_s.arg(info.term()));
  _Record->SetText(!played                              ? u"未参与"_s
                   : info.stage() == info.total_stage() ? u"已通关"_s
                                                        : u"%1关"_s.arg(info.stage()));
  _Rank->SetText(played ? ProblemTexts::Rank(info.rank(), info.player_count()) : u"-"_s);
  _Button->SetVisible(played);
  _Button->OnClick(
      this, [info] { LadPassthroughMainPageController::LoadTermInfo(LadPassthroughData::OfPastTerm(info)); });
}

void UILadPassthroughHistory::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageLadPass);
}

void UILadPassthroughHistory::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Register(EventName(LadPassthroughMsg::SC_GET_HISTORY), this,
                        &UILadPassthroughHistory::OnReciver);
}

void UILadPassthroughHistory::Start() {
  const auto askForMore = [this] {
    constexpr int kTermsAPage = 30;
    // The count is read at each call: with 30 terms listed, the next request starts from 30.
    // Asking again before the reply has come therefore requests the same page.
    LadPassthroughService::Inst().GetHistory(_list->Count(), kTermsAPage);
  };
  _list->SetDragDataAction(800, nullptr, askForMore);
  _list->SetLoading(true);
  // The failure text is set in advance and stands until a reply replaces it, so a request that is
  // never answered needs no handling beyond the timer that ends the loading state.
  _list->SetEmptyText(u"记录暂时打不开，请稍后再试"_s);
  FrameLoop::Inst().After(this, kProblemPatience, [this] { _list->SetLoading(false); });
  askForMore();
}

void UILadPassthroughHistory::OnReciver(const proto::game_ld_passthough::GetHistoryResponse& reply) {
  for (const auto& term : reply.terms()) {
    if (std::ranges::count(terms_, term.term()) > 0) continue;  // a page asked for twice
    terms_.push_back(term.term());
    _list->Add(new LadHistoryItem(term));
  }
  _list->SetLoading(false);
  _list->SetEmptyText(u"还没有往期的闯关"_s);
  // Judged by the whole list and not by this reply, so an empty page after the last term doesn't
  // blank the totals.
  const bool listed = !_list->Empty(), ranked = listed && reply.best_rank() > 0;
  _Count->SetText(listed ? u"%1次"_s.arg(reply.play_count()) : u"-"_s);
  _Record->SetText(listed && reply.best_stage() > 0 ? u"第%1关"_s.arg(reply.best_stage()) : u"-"_s);
  _Rank->SetText(ranked ? ProblemTexts::Rank(reply.best_rank(), reply.best_rank_player_count()) : u"-"_s);
}
