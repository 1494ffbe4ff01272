/*
 * Collects the user's choices in choice_ and asks the server for a game with them. The toggles and
 * the drop-down write to choice_ through handlers connected in Create, and OnShow sets the colour
 * anew. StartGame sends the request and sets isWaiting_, and AIServerInitRsp opens the game screen
 * if nobody has cancelled by then.
 */
#include "game_view/ai/ui_ai_setting_view.h"

#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "foundation/msgs.h"
#include "game/ai/ai_server.h"
#include "ui/tips/failure.h"
#include "ui/ui_manager.h"

namespace {

constexpr int kSizes[] = {9, 13, 19};
constexpr int kHandicaps = 10;  // even, black first, 2 to 9 stones

void Fill(QObject* owner, UIToggleGroup* group, UIAISettingView::Toggles* toggles,
          std::array<const char*, 3> texts) {
  for (size_t i = 0; i < texts.size(); ++i) {
    UIToggle* toggle = (*toggles)[i] = new UIToggle(owner);
    toggle->SetText(QString::fromUtf8(texts[i]));
    group->Add(toggle);
  }
}

template <class F>
void Hear(UIAISettingView* view, const UIAISettingView::Toggles& toggles, F choose) {
  for (int i = 0; i < static_cast<int>(toggles.size()); ++i)
    toggles[i]->OnChange(view, [choose, i](bool on) {
      if (on) choose(i);
    });
}

}  // namespace

UIAISettingView::UIAISettingView(QQuickItem* parent) : UIBase(parent) {
  Fill(this, &hards_, &togHardList, {"初级", "中级", "高级"});
  Fill(this, &roads_, &togRoadList, {"9路", "13路", "19路"});
  Fill(this, &colors_, &togColorList, {"随机", "执黑", "执白"});
}

void UIAISettingView::Create() {
  UIBase::Create();
  QStringList handicaps;
  for (int i = 0; i < kHandicaps; ++i) handicaps << UIHelper::GetHandicapString(i);
  dpCondition->SetOptions(handicaps, 0);
  dpCondition->OnChange(this, [this](int index) { choice_.handicap = index; });
  // The three toggles give the levels 0, 2 and 4.
  Hear(this, togHardList, [this](int i) { choice_.ai_level = 2 * i; });
  Hear(this, togRoadList, [this](int i) { choice_.board_size = kSizes[i]; });
  Hear(this, togColorList, [this](int i) { OnTogColorChanged(i); });
  // Comes after the handlers are connected, so that these defaults also reach choice_: level 0 and
  // 9 lines.
  togHardList[0]->SetIsOn(true);
  togRoadList[0]->SetIsOn(true);
  btnStart->OnClick(this, [this] { OnBtnStartClick(); });
}

void UIAISettingView::RegEvents() {
  UIBase::RegEvents();
  Msgs::Inst().Reg(AIGameMsgID::SC_GAME_INIT, this, &UIAISettingView::AIServerInitRsp);
}

void UIAISettingView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // Switching on a toggle that is already on brings no change, so the handler is called directly
  // to draw a new colour.
  if (togColorList[0]->IsOn())
    OnTogColorChanged(0);
  else
    togColorList[0]->SetIsOn(true);
}

// Whoever leaves the colour to chance plays an even game.
void UIAISettingView::OnTogColorChanged(int index) {
  choice_.type = index;
  if (index != 0) {
    choice_.player_color = index;
    return dpCondition->EnableDropDown();
  }
  // The reset matters as much as the lock, or a handicap chosen earlier would be sent with a
  // random colour.
  dpCondition->SetValue(0);
  dpCondition->DisableDropDown();
  choice_.player_color = Clock::Inst().Random(1, 3);
}

// --- Starting ---

// The new game takes the place of a running one.
void UIAISettingView::OnBtnStartClick() {
  UIBase* running = UIManager::Inst().GetExistUIView(UIType::UIGamingAI);
  CloseQuestion question;
  if (!running || !running->NeedTipWhenClose(question)) return StartGame();
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = question.content,
                                        .actionCommit = Guarded(this, [this] { StartGame(); })});
}

void UIAISettingView::StartGame() {
  // Set before sending, so that even an immediate answer is accepted.
  isWaiting_ = true;
  AIServer::Inst().AI_INIT(choice_);
  // Cancelling clears the flag but does not call the request back. Its answer may still come and
  // is then ignored.
  UIManager::Inst().ShowCommonTipSmall({.content = u"正在建立对局..."_s,
                                        .contentCommit = u"取消"_s,
                                        .actionCommit = Guarded(this, [this] { isWaiting_ = false; })});
}

void UIAISettingView::AIServerInitRsp(const Args& args) {
  if (!std::exchange(isWaiting_, false)) return;
  UIManager& ui = UIManager::Inst();
  // Must precede the tips below, or it would remove the error message along with the waiting tip.
  ui.HideAllCommonTip();
  const int error = Arg<int>(args, 0);
  if (error < 0) return TellFailure();
  if (error != 0) return ui.ShowCommonTipSmall({.content = u"对局建立失败,错误码：%1"_s.arg(error)});
  const AIGameInitDto game = choice_;
  ui.HideUI(this);  // deleted at the end of the tick
  ui.ShowUI(UIType::UIGamingAI, MakeArgs(game), u"AI对局"_s);
}
