#pragma once

#include "board/rooms/local_room.h"
#include "game_view/board/chess_board_teach.h"
#include "game_view/study/gaming_narrate.h"

// What the AI would have played in place of the move on view of an explained game: up to three candidates on
// a small board that is one move behind. Drawn by RecommendPanel { panel: view.kairoRecommend }.
class GamingKairoRecommend : public UIControllerBase {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(ChessBoardKairoRecommend, _chessBoard)
  UI_PART(GamingNarrate, _narrate)
  UI_PART(UIButton, btnBoard)  // opens the chosen candidate's line
  UI_PART(UIText, textDesShowed)
  UI_PART(UIText, textDes1)
  UI_PART(UIText, textDes2)
  UI_PART(UIToggle, togMore)
  UI_PART(UIRows, recTogsInMore)   // the candidates to choose from: on
  UI_PART(UIRows, recTogsInBoard)  // those marked: column, row, black, number

 public:
  explicit GamingKairoRecommend(QObject* parent);

  void InitModule(std::shared_ptr<ChessbookRoom> room, std::shared_ptr<KaiRoJingJieData> analysis);
  void SwitchToHand(int hand);
  void OnRecTog(bool on, int index);
  int GetRealTuiJianHand() const { return curHand - 1; }

 private:
  struct JingjieBoradPos {
    QPoint pos;
    float rate = 0, score = 0;
    SetPieceBranchPtr line;
  };

  const SetPiece* MovePlayed() const;
  void SetJingjieBoardPos();
  void OnTogMore(bool on);
  void ShowCandidates(bool all);
  void SetTuiJianDes();
  void OpendBranch();

  std::shared_ptr<ChessbookRoom> curRoom;
  std::shared_ptr<KaiRoJingJieData> jingJieData;
  std::vector<JingjieBoradPos> jingjieBoradPosList;
  int curShowRecIndex = 0, curHand = 0;
};
