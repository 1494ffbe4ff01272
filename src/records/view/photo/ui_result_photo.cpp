/*
 * Shows what came of a photograph. ShowResult starts afresh with a new room, then either gives the
 * prompt for a failure or builds board, count and judgement from the reply. The first press on the
 * board asks who moves first; ChooseFirst keeps the answer in curPuthands, and StartTry puts room,
 * board and playback bar into the try together, until OnEndTry takes them back. The position lives
 * in the room, and RefreshBoard draws it from there after a change.
 */
#include "records/view/photo/ui_result_photo.h"

#include <QUrl>

#include <cmath>

#include "analysis/kairo_task_and_score_net_manager.h"
#include "board/rooms/local_room.h"
#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "game_view/judge/pos_judge_service.h"
#include "hall/share/share_panel.h"
#include "platform/profile.h"
#include "records/photo/photo_position.h"
#include "telemetry/qelog_svr_command.h"
#include "ui/ui_manager.h"

namespace {

// The sub-types under which results are reported.
enum PhotoReport { kNetworkFailed = 7, kServiceFailed = 8, kNotRecognised = 9, kRecognised = 10 };

struct PhotoFailure {
  QString prompt;
  PhotoReport report = kNotRecognised;
};

// ShowResult calls this for a success too and then uses neither part of it. Where a case gives
// just a prompt, the report stays kNotRecognised.
PhotoFailure FailureOf(RecognitionResult result) {
  using enum RecognitionResult;
  switch (result) {
    case Success:  // and yet no board
    case NoPhotoBoard:
      return {u"请对着棋盘拍照"_s};
    case RemainingNumberZero:
      return {u"今天的使用次数已经用完"_s};
    case FrequencyExceed:
      return {u"识别频率过快，请稍后重试"_s};
    case ServerOverload:
      return {u"服务器过载，请稍后重试"_s};
    case UploadPictureFailed:
    case UploadPictureTimeout:
      return {u"请检查网络信号，确认良好后重拍"_s, kNetworkFailed};
    case ServerProcessingFailed:
    case ServerProcessingTimeout:
      return {u"系统繁忙，请稍后重试"_s, kServiceFailed};
    default:
      return {u"系统繁忙，请稍后重试"_s};
  }
}

}  // namespace

// The room exists from the start, so that IsTry and GetCurRoom have one to go by before the first
// result.
UIResultPhoto::UIResultPhoto(QObject* parent) : PhotoPane(parent), _room(std::make_unique<ChessbookRoom>()) {
  closeBtn->OnClick(this, &UIResultPhoto::LeaveToMainPage);
  for (UIButton* button : {topPhotoButton, failPhotoButton}) button->OnClick(this, &UIResultPhoto::Retake);
  _shareBtn->OnClick(this, [this] { OnShareButton(); });
  trendToggle->OnChange(this, [this](bool on) { on ? OnTrendJudge() : HideTrend(); });
  kairoRuleButton->OnClick(this, &UIResultPhoto::OnHelpClick);
  kairoTuiJianBtn->OnClick(this, &UIResultPhoto::OnKairoTJClick);
  // Shows the recommendation kept in _state again, without a new request. During a try it does
  // nothing, as ShowRecommendation would end that try.
  checkChangeButton->OnClick(this, [this] {
    if (!IsTry() && _state) ShowRecommendation();
  });
  blackFirstButton->OnClick(this, [this] { ChooseFirst(StoneColor::SC_BLACK); });
  whiteFirstButton->OnClick(this, [this] { ChooseFirst(StoneColor::SC_WHITE); });
  // Closing leaves curPuthands undecided, so the question comes again with the next press on the
  // board or on the recommendation button.
  chooseFirstCloseButton->OnClick(this, [this] {
    chooseFirstPanel->Hide();
    IsClickedKaiRoTuiJian = false;
  });
  connect(_ChessBoard, &ChessBoardBase::pointerPressed, this, &UIResultPhoto::OnBoardPressed);
  connect(&advisor_, &FreeRecommendation::waitingChanged, this, &UIResultPhoto::SetIsReqing);
  for (UIText* label : {accuracyLabel, kairoCountLabel}) label->SetRich(true);
}

// Defined here, where ChessbookRoom is a complete type; the header just declares it, and
// unique_ptr couldn't delete it there.
UIResultPhoto::~UIResultPhoto() = default;

void UIResultPhoto::OnEnable() {
  Msgs::Inst().Reg(eEventType::SHARE_VIEW_GET_SHARE_URL, this, &UIResultPhoto::OnShareButton);
}

void UIResultPhoto::OnDisable() {
  Msgs::Inst().UnReg(eEventType::SHARE_VIEW_GET_SHARE_URL, this, &UIResultPhoto::OnShareButton);
}

Room* UIResultPhoto::GetCurRoom() {
  return _room.get();
}

// --- The result ---

void UIResultPhoto::ShowResult(const ResultPhotoDto& dto) {
  Log::Info(u"PhotoRecognitionView OnReceiveResult: "_s + NameOf(dto.result), MT::PHOTO_RECOGNITION);
  _dto = dto;
  _uploadParameter = dto.uploadParameter;
  SetShowsPart(_uploadParameter == PhotoRecognition::kPartOfBoard);
  // The room, the first player and the recommendation belong to one photograph. They are dropped
  // before the new board is built, or a try or an advice from the last one would carry over.
  _room = std::make_unique<ChessbookRoom>();
  curPuthands = StoneColor::SC_NONE;
  _state.reset();
  advisor_.Forget();
  SetShown(true);
  pictureResult->SetPicture(QImage(dto.ImagePath));
  kairoObj->Hide();
  chooseFirstPanel->Hide();
  _shareBtn->SetVisible(_uploadParameter != BS_9 && _uploadParameter != BS_13 && !AppRoot::IsPCUI());

  // Three codes have to be 0 or Success: that of the sending, and the reply's own "result" and
  // "Recognition". So a reply that arrived well can still lead to the fail page, and FailureOf
  // then gets Success.
  _isShowFailPage = dto.result != RecognitionResult::Success || dto.jsonObjects["result"].ToInt() != 0 ||
                    dto.jsonObjects["Recognition"].ToInt() != 0;
  resultSuccess->SetVisible(!_isShowFailPage);
  topPhotoButton->SetVisible(!_isShowFailPage);
  resultFail->SetVisible(_isShowFailPage);
  const PhotoFailure failure = FailureOf(dto.result);
  _isShowFailPage ? ShowFailPage(failure.prompt) : ShowSuccessPage();
  QelogSvrCommand::ReportSnsFlowParams(QelogSvrCommand::EPORTED_SHAREORTREND,
                                       _isShowFailPage ? failure.report : kRecognised);
}

void UIResultPhoto::ShowFailPage(const QString& prompt) {
  failPromptLabel->SetText(prompt);
  // The used-up allowance is told in a tip as well as on the page.
  if (_dto.result == RecognitionResult::RemainingNumberZero) UIManager::Inst().ShowCommonTipSmall(prompt);
}

void UIResultPhoto::ShowSuccessPage() {
  const Json& reply = _dto.jsonObjects;
  currentRecognitionResult = reply["QiChuan"].ToText();
  // Taken before BuildBoard, which makes the game code of it; the recommendation request sends the
  // same number.
  PhotoQipuCreateTime = Clock::Inst().NowSeconds();
  const bool hasBoard = BuildBoard();
  _ChessBoard->SetShown(hasBoard);
  _bookPlayer->InitModule(this, _ChessBoard);
  _bookPlayer->SetShown(false);
  // A part of a board is left out although it is laid on a board of 19, since the request builds
  // its record as a whole board of that size.
  kairoTuiJianBtn->SetVisible(hasBoard && _uploadParameter == BS_19);
  RefreshKairoCount();

  ShowCount(reply["BlackGo"].ToText());
  accuracyLabel->SetText(
      u"<color=#0D4B2A>准确度 :</color>   <color=#6B7E75><size=17>%1% </size></color>"_s.arg(
          reply["Accuracy"].ToInt()));
  showStrLabel->SetText(reply["ShowStr"].ToText());
  trendToggle->SetVisible(hasBoard);
  // Put off silently first, so that a toggle left on by the last photograph starts from off and
  // the next line can ask for a judgement of the new board.
  trendToggle->SetIsOnSilently(false);
  trendToggle->SetIsOn(hasBoard && !ShowsPart());
}

bool UIResultPhoto::BuildBoard() {
  // A part of a board comes in its place on a whole one.
  const int size = ShowsPart() ? int(BS_19) : _uploadParameter;
  // No setup means that the text couldn't be read as a board of this size. The caller then hides
  // the board, the judgement and the recommendation, but still shows the reply's count and texts.
  const SetPiecesPtr setup = PhotoPosition::Setup(currentRecognitionResult, size);
  if (!setup) {
    Log::Error(u"PhotoRecognitionView parseBoard error. bordSize:%1,stoneStr.Length:%2"_s.arg(size).arg(
                   currentRecognitionResult.size()),
               MT::PHOTO_RECOGNITION);
    return false;
  }
  // Who moves first isn't known yet, so the stones are kept in both orders, and GetKaiRoStoneReq
  // picks one by curPuthands.
  setPieces_B = PhotoPosition::AsMoves(currentRecognitionResult, StoneColor::SC_BLACK);
  setPieces_W = PhotoPosition::AsMoves(currentRecognitionResult, StoneColor::SC_WHITE);

  const auto game = std::make_shared<Game>();
  game->rule().setBoardSize(size);
  game->rule().setInitPieces(setup);
  game->_gameCode = QString::number(PhotoQipuCreateTime);
  ChessData record;
  record.Init(size, 0, setup, 0, true);
  _room->SetChessbookData(game, &record);

  _ChessBoard->HideAllTrend();
  _ChessBoard->InitBoard(ModuleUsage::ChessBook, this);
  _ChessBoard->SetIsTry(false);
  _ChessBoard->SetBoardCanClick(true);
  // Comes last, as it reads the record from the room and draws it on a board that InitBoard has
  // set up.
  RefreshBoard();
  return true;
}

// As an even game under the Chinese rule.
void UIResultPhoto::ShowCount(const QString& black) {
  black_Result_text->SetText(black);
  bool isNumber = false;
  const double stones = black.toDouble(&isNumber);
  // The text is shown even if it is no number; just the lead, which has to be calculated, is left
  // empty then.
  if (!isNumber || ShowsPart()) return leadLabel->SetText({});
  const auto text = [](const char* key, double value) {
    return LanguageManager::Inst().GetText(QString::fromUtf8(key),
                                           MakeArgs(UIHelper::GetChineseKomiNoZi(value)));
  };
  const double komi = Game::GetKomi(0, ChessRule::CHINA);
  GameRule rule;
  rule.setBoardSize(_uploadParameter);
  // The rule takes komi in hundredths: 3.75 goes in as 375.
  rule.setKomi(qRound(komi * 100));
  const double lead = rule.BlackLead(stones);
  // The sign picks the sentence and the number goes in without it: a lead of -2.5 gives White's
  // sentence with 2.5.
  leadLabel->SetText(text(lead > 0 ? "CurScore_Black_Win_Zi" : "CurScore_White_Win_Zi", std::abs(lead)) +
                     u"（"_s + text("Gaming_Rule_Tiezi_2", komi) + u"）"_s);
}

void UIResultPhoto::RefreshBoard(int, bool) {
  const ChessData& record = _room->GetCurChessData();
  _ChessBoard->RefreshBoard(record.boardData().GetCells(), _room->GetBoardOpStatus()._startRound,
                            record.setPieceData().GetViewRound());
}

// --- The judgement ---

// It shows who owns what. The count stays that of the photograph, for which the end was played out.
void UIResultPhoto::OnTrendJudge() {
  // The answer comes later, when the pane may be gone or the wish out of date. Switched on, off
  // and on again, the counter goes 1, 2, 3, so the answer to wish 1 is dropped and that to wish 3
  // is drawn.
  _ChessBoard->OnTrendJudgeRequest(
      [self = QPointer(this), wish = ++judgements_](const PosJudegeRespone& judgement) {
        if (!self || self->judgements_ != wish) return;
        self->_ChessBoard->ShowJudgeTrend(judgement.ChinaResultString);
      });
}

void UIResultPhoto::HideTrend() {
  // Counting up without asking makes an answer still on its way too old, or it would draw the
  // judgement again after it was hidden.
  ++judgements_;
  _ChessBoard->HideAllTrend();
}

// --- Trying ---

bool UIResultPhoto::IsTry() {
  return _room->GetBoardOpStatus().isTrying();
}

void UIResultPhoto::OnBoardPressed() {
  if (IsTry() || chooseFirstPanel->Visible()) return;
  if (curPuthands == StoneColor::SC_NONE) {
    // Tells ChooseFirst that the answer is to start a try, not to ask for a recommendation.
    IsClickedKaiRoTuiJian = false;
    return chooseFirstPanel->Show();
  }
  kairoObj->Hide();
  StartTry();
}

void UIResultPhoto::ChooseFirst(StoneColor color) {
  chooseFirstPanel->Hide();
  curPuthands = color;
  // Set before either way on, since both go on from the room's record.
  _room->GetCurChessData().setCurrStone(color, true);
  IsClickedKaiRoTuiJian ? GetKaiRoStoneReq() : StartTry();
}

void UIResultPhoto::StartTry() {
  // Read before the room enters the try, then given to the room and the playback bar alike, so
  // that both count from the same round.
  const int startRound = _room->GetBoardOpStatus()._startRound;
  // Switched off before it is hidden, so that a judgement of the old position doesn't stay on the
  // board while stones are added.
  trendToggle->SetIsOn(false);
  trendToggle->Hide();
  checkChangeButton->Hide();
  _ChessBoard->SetIsTry(true);
  // From what the board shows, which after a recommendation has the moves that were tried before it.
  _room->StartTry(TryType::None, _room->GetChessData().setPieceData().GetViewRound(), 0);
  _room->StartTryRound(startRound);
  _bookPlayer->SetShown(true);
  _bookPlayer->InitModule(this, _ChessBoard);
  _bookPlayer->OnStartTry(startRound);
  ShowTriedMoves();
}

void UIResultPhoto::ShowTriedMoves() {
  const int round = _room->GetCurChessData().setPieceData().GetViewRound();
  // The bar's end and its place are both set to the record's round, so it stands at the last tried
  // move.
  _bookPlayer->ChangeTryMaxHand(round);
  _bookPlayer->ChangeTryShowHand(round);
  RefreshBoard();
}

bool UIResultPhoto::CanPutStone(int row, int col) {
  // The board's interface names the row first, the room the column.
  return _room->CanPutStone(col, row);
}

void UIResultPhoto::DoDropPiece(int x, int y, StoneColor color) {
  int taken = 0;
  // Not through the room: there a refused stone ends a plain try, and an explicit one numbers the setup too.
  if (_room->GetCurChessData().PutStone(x, y, color, taken) == PutStoneResult::PUTSTONE_SUCCESS)
    return ShowTriedMoves();
  // A refused stone leaves the record as it was; the board is drawn again and the try goes on.
  RefreshBoard();
}

void UIResultPhoto::OnEndTry() {
  _ChessBoard->SetIsTry(false);
  _room->EndTry();
  _room->StartTryRound(1);
  // A judgement may have been asked for during the try; it belongs to stones that are now gone.
  HideTrend();
  _ChessBoard->HideAllTipUI();
  _bookPlayer->OnEndTry();
  _bookPlayer->SetShown(false);
  RefreshBoard();
  trendToggle->Show();
  trendToggle->SetIsOn(false);
  checkChangeButton->Show();
  // A recommendation outlasts the try, so its panel, hidden by a press on the board, comes back if
  // there is one.
  kairoObj->SetVisible(_state.has_value());
}

// --- The other buttons ---

void UIResultPhoto::Retake() {
  // OnEndTry hides the judgement too, so on both ways an answer still awaited is made void before
  // the view moves on.
  IsTry() ? OnEndTry() : HideTrend();
  advisor_.Forget();
  emit retakeAsked();
}

void UIResultPhoto::OnShareButton(const Args&) {
  if (_isShowFailPage) return UIManager::Inst().ShowCommonTipSmall(u"没有识别，请重新拍摄"_s);
  // The position is percent-encoded, as characters such as & or + in it would otherwise change the
  // query's meaning.
  const QString link =
      u"%1?type=1&chess=%2"_s.arg(GameUrlConfigManager::Inst().PhotoRecognitionH5ShareUrl,
                                  QString::fromLatin1(QUrl::toPercentEncoding(currentRecognitionResult)));
  SharePanel::OpenShareChessBookPanel(u"科翎围棋-拍照数子"_s,
                                      u"围棋黑科技来袭！来自好友的拍照数子棋局分享。"_s, link);
}

void UIResultPhoto::OnHelpClick() {
  KairoTaskAndScoreNetManager::Inst().ShowKairoRuleDes();
}
