#pragma once

#include <vector>

#include "board/rooms/room.h"
#include "game_view/study/chess_change_map.h"
#include "ui/kit/controls.h"
#include "ui/ui_controller_base.h"

// The commentary of the move on view, and links to the variations that begin with the next one.
// Drawn by NarratePanel { narrate: view.narrate }.
class GamingNarrate : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIText, textHand)
  UI_PART(UIText, textContent)
  UI_PART(UIRows, TextCommentPool)  // text, badge, uid (0: nobody's profile opens)
  UI_PART(UIRows, varPool)          // TextVar, TextDes, KairoWinRate

 public:
  explicit GamingNarrate(QObject* parent);

  void InitModule(std::shared_ptr<Room> room);
  void SwitchToHand(int hand);  // the number of the last move on the board
  void RefreshNarrate(int round);
  bool HasVarGraph(int hand) const;

  // Win rate and lead of a colour in a description such as "黑 65.3% | +2.5目"; kNoFigure for what it lacks.
  static std::pair<float, float> ReadFigures(QString description, StoneColor color);

 private:
  void ShowComments(int hand);
  void ShowVariations(int hand);

  std::shared_ptr<Room> curRoom;
  std::vector<ChessChangeMap> links_;  // of varPool's rows
};
