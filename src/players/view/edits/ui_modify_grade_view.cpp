#include "players/view/edits/ui_modify_grade_view.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "players/profile/profile_service.h"
#include "players/view/edits/item_use.h"
#include "ui/ui_manager.h"

namespace {

constexpr int kWheelRows = 27, kFirstOnWheel = -2, kHighestOnWheel = 20;  // third dan

QString WheelText(int grade) {
  if (grade == kFirstOnWheel) return u"上下滑动选择段位"_s;
  if (grade == -1) return u"没学过"_s;
  if (grade == 0) return u"18级(初学者)"_s;
  return grade <= kHighestOnWheel ? UIHelper::GetGradeString(grade) : QString();
}

}  // namespace

void UIModifyGradeView::RegEvents() {
  UIBase::RegEvents();
  btnConfirm->OnClick(this, &UIModifyGradeView::OnBtnConfirmClick);
  loopView->Init(kWheelRows,
                 [](int index, QVariantMap& row) { row[u"text"_s] = WheelText(index + kFirstOnWheel); });
}

void UIModifyGradeView::OnLoopViewEndDrag(double rows) {
  Log::Info(u"loopView.position=%1"_s.arg(rows));
  const int top = std::clamp(qRound(rows), 0, kHighestOnWheel + 1);
  loopView->MoveContentTo(top);
  curSelect_ = top - 1;
  Log::Info(u"当前选择的段位是%1:%2"_s.arg(curSelect_).arg(WheelText(curSelect_)));
}

void UIModifyGradeView::OnBtnConfirmClick() {
  constexpr int kGradeItem = 2;
  proto::MobileUseItemRequest request;
  request.set_new_grade(std::max(curSelect_, 0));
  UIManager::Inst().ShowCommonTipSmall(
      {.type = TipData::TipType::CommitCancel,
       .content = u"您所选的段位为%1\n若所选段位与您的实力不符，将给您带来不好的对局体验。"_s.arg(
           WheelText(request.new_grade())),
       .actionCommit = Guarded(
           this, [this, request] { UseItem(kGradeItem, request, this, &UIModifyGradeView::OnUsed); })});
}

void UIModifyGradeView::OnUsed(const QByteArray& body) {
  const auto reply = TransitNetEvents::upPack<proto::UseItemResponse>(body);
  if (!reply || reply->error_code() != 0) return;
  Close();
  ProfileService::Inst().RequestUpdateSelfInfo();
  UIManager::Inst().ShowCommonTipSmall(u"修改段位成功"_s);
  Msgs::Inst().Fire(EventName(WEventType::ReqAllBuyItems));
}
