/*
 * Runs the banner at the start of a game: Init sets its texts and restarts the time, and Update
 * counts up until it hides the banner.
 */
#include "game_view/panels/gaming_start_view.h"

#include <algorithm>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"

void GamingStartView::Init(const Room& room, int color, const QString& gameType) {
  // With two or more handicap stones white begins, so black gets Black_Second.
  const bool isBlack = color == 1, whiteBegins = room.Game().rule().handicap() > 1;
  QString key;
  if (color == 1 || color == 2) {
    key = u"Gaming_Start_%1_%2"_s.arg(isBlack ? u"Black"_s : u"White"_s,
                                      isBlack != whiteBegins ? u"First"_s : u"Second"_s);
    imagePiece->SetSprite(isBlack ? u"Board/black"_s : u"Board/white"_s);
  }
  textFirstColor->SetText(LanguageManager::Inst().GetText(key));
  textType->SetText(gameType);
  time_ = 0;
  backImg->SetFillAmount(0);
  SetShown(true);
}

void GamingStartView::Update() {
  time_ += FrameLoop::kStep;
  backImg->SetFillAmount(std::min(1.0, time_));
  // The fill is complete at 1.0 and stays so until 1.3.
  if (time_ < 1.3) return;
  backImg->SetFillAmount(0);
  SetShown(false);
}
