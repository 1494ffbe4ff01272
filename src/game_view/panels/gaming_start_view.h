#pragma once

#include "board/rooms/room.h"
#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

// Flashes over the board when a game begins: which colour the player has, and who moves first.
// Drawn by StartBanner { part: view._startView }.
class GamingStartView : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIImage, backImg)  // fills once while the banner shows
  UI_PART(UIText, textType)
  UI_PART(UIText, textFirstColor)
  UI_PART(UIImage, imagePiece)

 public:
  explicit GamingStartView(QObject* parent) : UIControllerBase(parent) { SetShown(false); }

  using UIControllerBase::Init;
  void Init(const Room& room, int color, const QString& gameType);  // the user's colour: 1 black, 2 white

 protected:
  void Update() override;

 private:
  double time_ = 0;  // seconds since it appeared
};
