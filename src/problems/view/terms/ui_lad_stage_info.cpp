/*
 * Opens a popup about one stage from the server's reply and starts that stage on a press.
 * ShowStageInfo packs the reply and two flags into the arguments, and OnShow unpacks them by
 * position, so the two must agree on the order. The term and stage are kept from the reply for the
 * button's message.
 */
#include "problems/view/terms/ui_lad_stage_info.h"

#include "engine/literals.h"
#include "game/talk.h"
#include "problems/stages/lad_passthrough_data.h"

UILADStageInfo::UILADStageInfo(QQuickItem* parent) : UIBase(parent) {
  canvasType = CanvasType::CanvasGameLogicPopup;
  _button->OnClick(this, [this] {
    Msgs::Inst().Send(EventName(LadPassthroughMsg::VC_START_GAME_FOR_STAGE, term_), term_, stage_);
    Close();
  });
}

void UILADStageInfo::ShowStageInfo(const proto::game_ld_passthough::GetStageInfoResponse& reply,
                                   bool isStartStage, bool isHistory) {
  UIManager::Inst().ShowUI(UIType::UILADStageInfo, Shared(reply) + MakeArgs(isStartStage, isHistory));
}

void UILADStageInfo::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  const auto reply = Arg<std::shared_ptr<const proto::game_ld_passthough::GetStageInfoResponse>>(args, 0);
  if (!reply) return;
  const bool isStartStage = Arg<bool>(args, 1), isHistory = Arg<bool>(args, 2), locked = reply->is_locked();
  term_ = reply->term();
  stage_ = reply->stage();
  _Title->SetText(u"第%1关"_s.arg(stage_));
  _Gold->SetText(u"金币x%1"_s.arg(reply->money()));
  // A locked stage of a past term shows this part alone; in other cases the reward appears, joined
  // by the note if it is the start stage of the running term.
  _MidLand->SetVisible(locked && isHistory);
  _FirstLand->SetVisible(!_MidLand->Visible());
  _SecondLand->SetVisible(isStartStage && !isHistory);
  _YlQimage->SetVisible(!locked && reply->has_got_reward());
  _button->SetInteractable(!locked);
  // The first match wins: an unlocked stage of a past term is offered for viewing even if it was
  // passed.
  _button->SetText(locked                ? u"尚未解锁"_s
                   : isHistory           ? u"查看关卡"_s
                   : reply->has_passed() ? u"重新闯关"_s
                                         : u"开始闯关"_s);
}
