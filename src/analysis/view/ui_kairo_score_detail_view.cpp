/*
 * Opening the view puts up a loading ring and asks for the times of use, which arrive later with
 * the event KAIRO_SCORE_DETAIL. The handler takes down the ring, merges the times of both kinds
 * into one list and fills the rows. If the ring runs out first, the empty list says that the
 * request timed out.
 */
#include "analysis/view/ui_kairo_score_detail_view.h"

#include <algorithm>

#include "analysis/kairo_task_and_score_data.h"
#include "analysis/kairo_task_and_score_net_manager.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/msgs.h"
#include "ui/ui_manager.h"

void UIKairoScoreDetailView::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(eEventType::KAIRO_SCORE_DETAIL, this, &UIKairoScoreDetailView::OnReqDetailSucc);
}

void UIKairoScoreDetailView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // A list that never came must not pass for an empty one.
  UIManager::Inst().ShowLoadRing(
      5, Guarded(this, [this] { loopView->SetEmptyText(u"请求超时，请稍后重试"_s); }));
  // Asked for only once the ring is up, so that the handler can't hide it before it is shown.
  KairoTaskAndScoreNetManager::Inst().ClickTypeXiangqing();
}

void UIKairoScoreDetailView::OnReqDetailSucc(const Args& args) {
  UIManager::Inst().HideLoadRing();
  std::vector<KaiRoRecordItem> uses;
  for (const auto& [type, times] : Arg<KairoUseTimes>(args, 0))
    for (const qint64 time : times) uses.push_back({type, time});
  // Times 100 and 300 of one kind and 200 of the other come out as 300, 200, 100; equal times keep
  // the order in which they were collected.
  std::ranges::stable_sort(uses, std::greater(), &KaiRoRecordItem::timeStamp);
  std::vector<QVariantMap> rows;
  for (const KaiRoRecordItem& use : uses) {
    const QString what = LanguageManager::Inst().GetText(
        use.kaiRoType == KaiRoRecordItem::Explained ? "Kairo_Jingjie" : "Kairo_Fupan");
    rows.push_back({{u"text"_s, u"%1×1   %2"_s.arg(what, KairoData::GetXiangqingTime(use.timeStamp))}});
  }
  // Set on each answer, because an earlier timeout may have left its own text there.
  loopView->SetEmptyText(u"还没有用过复盘和精解"_s);
  loopView->Fill(rows);
}
