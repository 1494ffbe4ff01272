#pragma once

#include <memory>
#include <optional>

#include "analysis/free_recommendation.h"
#include "analysis/notation_hand_state.h"
#include "game_view/board/chess_board_base.h"
#include "game_view/study/chess_book_player.h"
#include "records/photo/photo_recognition.h"
#include "records/view/photo/photo_pane.h"

class ChessbookRoom;

// The photo screen's third pane: the position that was read, with its count, try moves and the AI's
// recommendations; or the photograph with what went wrong.
class UIResultPhoto : public PhotoPane, public IBoard, public IBookPlayer {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  UI_PART(UIPart, resultSuccess)
  UI_PART(ChessBoardBase, _ChessBoard)
  UI_PART(ChessBookPlayer, _bookPlayer)
  UI_PART(UIPart, blackResult)
  UI_PART(UIText, black_Result_text)
  UI_PART(UIText, leadLabel)  // empty for a part of a board
  UI_PART(UIText, accuracyLabel)
  UI_PART(UIText, showStrLabel)
  UI_PART(UIToggle, trendToggle)
  UI_PART(UIButton, topPhotoButton)
  UI_PART(UIButton, _shareBtn)
  UI_PART(UIButton, closeBtn)

  UI_PART(UIPart, resultFail)
  UI_PART(UIImage, pictureResult)
  UI_PART(UIText, failPromptLabel)
  UI_PART(UIButton, failPhotoButton)

  UI_PART(UIButton, kairoTuiJianBtn)
  UI_PART(UIText, kairoCountLabel)
  UI_PART(UIButton, kairoRuleButton)
  UI_PART(UIPart, kairoObj)
  UI_PART(UIText, kairoLabel)
  UI_PART(UIButton, checkChangeButton)
  UI_PART(UIPart, chooseFirstPanel)
  UI_PART(UIButton, chooseFirstCloseButton)
  UI_PART(UIButton, blackFirstButton)
  UI_PART(UIButton, whiteFirstButton)
  UI_VALUE(bool, isReqing, IsReqing, false)    // a recommendation is on its way
  UI_VALUE(bool, showsPart, ShowsPart, false)  // of a board, not a whole one

 public:
  explicit UIResultPhoto(QObject* parent);
  ~UIResultPhoto() override;

  void ShowResult(const ResultPhotoDto& dto);

  // For the board and the playback bar.
  Room* GetCurRoom() override;
  bool IsActiving() override { return true; }
  bool NowCanDropPiece() override { return _ChessBoard->IsTry(); }
  bool CanPutStone(int row, int col) override;
  void DoDropPiece(int x, int y, StoneColor color) override;
  void OnTrendJudge(const QString&, int, StoneColor, const QString&, int, int) override {}
  void OnTrendJudge() override;
  void HideTrend() override;
  bool ShowLastHandMark() override { return false; }
  SettingType UseSettingMode() override { return SettingType::All; }
  bool ShowConfirmDrop() override { return false; }
  std::vector<UIPart*> GetInfluenceList() override { return {}; }
  void OnEndTry() override;
  bool IsTry() override;
  void RefreshBoard(int viewRound = -1, bool canPlaySound = false) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void ShowFailPage(const QString& prompt);
  void ShowSuccessPage();
  bool BuildBoard();
  void ShowCount(const QString& black);
  void OnBoardPressed();
  void ChooseFirst(StoneColor color);
  void StartTry();
  void ShowTriedMoves();
  void Retake();
  void OnShareButton(const Args& args = {});
  void OnHelpClick();

  // In ui_result_photo_recommend.cpp.
  void OnKairoTJClick();
  void GetKaiRoStoneReq();
  void GetKaiRoStoneRsp(const QString& asked, const FreeRecommendation::Reply& reply);
  void ShowRecommendation();
  QString RecommendationText() const;
  void RefreshKairoCount();

  ResultPhotoDto _dto;
  int _uploadParameter = 19;
  bool _isShowFailPage = false;
  QString currentRecognitionResult;
  qint64 PhotoQipuCreateTime = 0;  // by which the AI service knows the position
  std::unique_ptr<ChessbookRoom> _room;
  int judgements_ = 0;  // only the answer to the last wish is drawn

  StoneColor curPuthands = StoneColor::SC_NONE;  // who moves first, once the player has said it
  bool IsClickedKaiRoTuiJian = false;            // that question was asked for a recommendation
  SetPieces setPieces_B, setPieces_W;            // the stones as moves, with black or with white to go on
  FreeRecommendation advisor_;
  std::optional<NotationState> _state;
  int askedRound_ = 1;
};
