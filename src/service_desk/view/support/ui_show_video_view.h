#pragma once

#include "engine/literals.h"
#include "foundation/log.h"
#include "service_desk/support/video_help.h"
#include "service_desk/view/support/chat_video_player.h"
#include "ui/ui_base.h"

// One picture or video over the whole window, until it is pressed. Its argument is the file's path.
class UIShowVideoView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(ChatVideoPlayer, player)

 public:
  using UIBase::UIBase;
  void OnShow(const Args& args = {}, bool isResume = false) override {
    UIBase::OnShow(args, isResume);
    if (args.isEmpty()) return;
    player->BtnSlef->RemoveAllListeners();
    player->BtnSlef->OnClick(this, [this] { Close(); });
    player->largest = 1600;
    player->Show(Arg<QString>(args, 0));
    player->SetPlaying();
    if (VideoHelp::ClassFile(player->Path()) == kVideoMedia)
      Log::Error(MT::Chat, u"OnVideoPrepared-------------------source: "_s + player->Path());
  }
};
