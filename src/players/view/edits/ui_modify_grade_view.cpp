/*
 * Lets the player pick a grade on a wheel and spend a grade card on it. Each drag turns the
 * wheel's position into curSelect_; confirming asks once more, and only then does the backpack use
 * the card and report to OnUsed.
 */
#include "players/view/edits/ui_modify_grade_view.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "hall/shop/backpack.h"
#include "protocol/transit/messages/transit.pb.h"
#include "ui/ui_manager.h"

namespace {

// The wheel's row 0 is the hint, at -2, so there are 20 + 2 + 1 = 23 rows and a row's grade is its
// index minus 2.
constexpr int kFirstOnWheel = -2, kHighestOnWheel = 20;  // third dan

QString WheelText(int grade) {
  if (grade == kFirstOnWheel) return u"上下滑动选择段位"_s;
  if (grade == -1) return u"没学过"_s;
  if (grade == 0) return u"18级(初学者)"_s;
  return UIHelper::GetGradeString(grade);
}

}  // namespace

void UIModifyGradeView::RegEvents() {
  UIBase::RegEvents();
  btnConfirm->OnClick(this, &UIModifyGradeView::OnBtnConfirmClick);
  loopView->Init(kHighestOnWheel - kFirstOnWheel + 1,
                 [](int index, QVariantMap& row) { row[u"text"_s] = WheelText(index + kFirstOnWheel); });
}

void UIModifyGradeView::OnLoopViewEndDrag(double rows) {
  Log::Info(u"loopView.position=%1"_s.arg(rows));
  // The chosen row is rows + 1, and its grade that minus 2, hence rows - 1: an unturned wheel
  // gives -1, one turned by 19 gives 18. The clamp keeps the hint from being chosen.
  curSelect_ = std::clamp(qRound(rows) - 1, -1, kHighestOnWheel);
  Log::Info(u"当前选择的段位是%1:%2"_s.arg(curSelect_).arg(WheelText(curSelect_)));
}

void UIModifyGradeView::OnBtnConfirmClick() {
  proto::MobileUseItemRequest request;
  // "Never learned" is -1 on the wheel but is sent as grade 0; the question below names the grade
  // that is sent.
  request.set_new_grade(std::max(curSelect_, 0));
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel,
       .content = u"您所选的段位为%1\n若所选段位与您的实力不符，将给您带来不好的对局体验。"_s.arg(
           WheelText(request.new_grade())),
       .actionCommit = Guarded(this, [this, request] {
         Backpack::Inst().Use(Backpack::kGradeCard, request, btnConfirm,
                              [this](int errorCode) { OnUsed(errorCode); });
       })});
}

void UIModifyGradeView::OnUsed(int errorCode) {
  // After a failure the view stays open, so the player can try again.
  if (errorCode == 0) Close();
  UIManager::Inst().ShowCommonTipSmall(errorCode == 0 ? u"修改段位成功"_s : u"使用失败"_s);
}
