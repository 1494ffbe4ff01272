/*
 * Every path ends in SendFor(), which sends the style as a message; without a view it is the
 * normal one.
 */
#include "ui/shell/background_style.h"

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "ui/kit/theme/game_setting_data.h"
#include "ui/ui_manager.h"

void BackgroundStyleSender::SendFor(const UIBase* view) {
  const bool matches = view && view->isMatchBackground;
  Msgs::Inst().Send(u"ManualSetBackground"_s,
                    matches ? GameSettingData::CurrentStyle() : BackgroundStyle::Normal);
}

void BackgroundStyleSender::SendForCurrentPage() {
  SendFor(UIManager::Inst().GetCurLogicCanvasActiveUI());
}

void BackgroundStyleSender::OnPageShown(const Args& args) {
  const auto view = Arg<QPointer<UIBase>>(args, 0);
  // The view may have gone before the message is handled.
  if (!view) return;
  // Pages on other canvases leave the style as it is.
  if (view->canvasType == CanvasType::CanvasGameLogicPage || view->canvasType == CanvasType::CanvasLogin)
    SendFor(view);
}
