#include "game_view/study/chess_book_player.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QQuickWindow>
#include <QRegularExpression>

#include <algorithm>

#include "board/rooms/room.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/tools/file_manager.h"
#include "platform/profile.h"
#include "ui/dialogs/folder_browser_helper.h"
#include "ui/ui_manager.h"

static constexpr int kLongStep = 5;

ChessBookPlayer::ChessBookPlayer(QObject* parent) : UIControllerBase(parent) {
  sliderPlayer->SetWholeNumbers(true);
  sliderPlayer->SetRange(1, 1);
  sliderPlayer->OnChange(this, &ChessBookPlayer::OnSliderChanged);
  const std::pair<UIButton*, int> steps[] = {
      {btnToFirst, -kLongStep}, {btnPrevious, -1}, {btnNext, 1}, {btnToLast, kLongStep}};
  for (const auto& [button, delta] : steps)
    button->OnClick(this, [this, delta = delta] { ChangeHand(delta); });
  btnDownLoad->OnClick(this, &ChessBookPlayer::OnDownloadClick);
  btnEndTry->OnClick(this, &ChessBookPlayer::ClickEndTry);
  btnSendTrend->OnClick(this, [this] {
    UIManager::Inst().ShowUI(UIType::UIRefBranch,
                             MakeArgs(QPointer<UIBase>(dynamic_cast<UIBase*>(bookPlayer))));
  });
  toggleTrend->OnChange(this, [this](bool on) {
    if (!bookPlayer) return;
    on ? bookPlayer->OnTrendJudge() : OnHideTrend();
    toggleTrend->SetIsOnSilently(chessBoard && chessBoard->TrendIsShow());  // the judgement may never come
  });
  toggleFuncBtns->OnChange(this, [this](bool on) { goFuncBtns->SetVisible(on); });
  goFuncBtns->Hide();
  ShowTryControls(false);
}

void ChessBookPlayer::InitModule(IBookPlayer* player, ChessBoardBase* board) {
  if (chessBoard) disconnect(chessBoard, nullptr, this, nullptr);
  bookPlayer = player;
  chessBoard = board;
  if (board) {
    connect(board, &ChessBoardBase::wheelTurned, this, &ChessBookPlayer::OnWheel);
    connect(board, &ChessBoardBase::trendShownChanged, this,
            [this](bool shown) { toggleTrend->SetIsOnSilently(shown); });
  }
  SetInitHands();
  btnDownLoad->SetVisible(ShowDownload());
  SetSliderValue(true);
  toggleFuncBtns->SetIsOn(false);
}

// --- The position ---

void ChessBookPlayer::SetInitHands() {
  Room* room = bookPlayer ? bookPlayer->GetCurRoom() : nullptr;
  if (!room) return;
  const SetPieceData& record = room->GetCurChessData().setPieceData();
  curMaxHand = record.GetLastRound();
  curStartHand = record.BranchFirstRound();
  curShowHand = record.GetViewRound();
}

void ChessBookPlayer::SetSliderValue(bool setCurValue) {
  const double before = GetCurValue();
  sliderPlayer->SetRange(1, std::max(1, curMaxHand));
  if (setCurValue) sliderPlayer->SetValueSilently(curShowHand);
  if (GetCurValue() != before) OnSliderChanged(GetCurValue());
}

void ChessBookPlayer::OnSliderChanged(double value) {
  ToHand(static_cast<int>(value));
  emit sliderChangeAction(static_cast<int>(value));
}

void ChessBookPlayer::ToHand(int hand) {
  hand = hand < curStartHand ? curStartHand : std::min(hand, curMaxHand);
  const int delta = hand - std::exchange(curShowHand, hand);
  Room* room = bookPlayer ? bookPlayer->GetCurRoom() : nullptr;
  if (!room) return;
  if (delta < 0) room->BackwardLocal(-delta);
  if (delta > 0) room->ForwardLocal(delta);
  OnHideTrend();
  bookPlayer->RefreshBoard(-1, delta >= 0);
  bookPlayer->DoChangeHand(curShowHand);
}

void ChessBookPlayer::ChangeHand(int delta) {
  if (!bookPlayer) return;
  toggleTrend->SetIsOn(false);
  if (bookPlayer->IsTry())
    ToHand(curShowHand + delta);
  else
    ChangeSliderValue(GetCurValue() + delta);
  if (curShowHand == curMaxHand && bookPlayer->IsActiving())
    UIManager::Inst().ShowFloatOnTip(LanguageManager::Inst().GetText("ChessPlayer_Last_Hand"),
                                     FloatOnTips::BackStyle::Green, FloatOnTips::Centre, 1);
}

void ChessBookPlayer::ChangeShowHand(int hand) {
  curShowHand = hand;
  ChangeSliderValue(hand);
}

void ChessBookPlayer::OnHideTrend() {
  toggleTrend->SetIsOnSilently(false);
  bookPlayer->HideTrend();
}

// --- Keys, wheel and pointer ---

// The arrow keys step wherever in the screen the focus is, so they are taken before any control sees them.
void ChessBookPlayer::OnEnable() {
  qApp->installEventFilter(this);
}

void ChessBookPlayer::OnDisable() {
  qApp->removeEventFilter(this);
}

bool ChessBookPlayer::eventFilter(QObject* receiver, QEvent* event) {
  const QEvent::Type type = event->type();
  if (type != QEvent::KeyPress && type != QEvent::MouseButtonRelease && type != QEvent::TouchEnd)
    return false;
  const auto* window = qobject_cast<QQuickWindow*>(receiver);
  if (!window || !bookPlayer || !bookPlayer->IsActiving()) return false;
  if (type != QEvent::KeyPress) {
    // A moment later, so that the click still reaches a button of the pop-out.
    if (toggleFuncBtns->IsOn())
      FrameLoop::Inst().After(this, 0.1, [this] { toggleFuncBtns->SetIsOn(false); });
    return false;
  }
  const QQuickItem* focus = window->activeFocusItem();
  const bool typing = focus && focus->flags().testFlag(QQuickItem::ItemAcceptsInputMethod);
  return !typing && OnKey(static_cast<QKeyEvent*>(event)->key());
}

bool ChessBookPlayer::OnKey(int key) {
  const int delta = key == Qt::Key_Right  ? 1
                    : key == Qt::Key_Left ? -1
                    : key == Qt::Key_Down ? kLongStep
                    : key == Qt::Key_Up   ? -kLongStep
                                          : 0;
  const bool movesStone =
      chessBoard && chessBoard->confirmLines->Visible();  // one that waits to be confirmed
  if (delta == 0 || movesStone) return false;
  ChangeHand(delta);
  return true;
}

void ChessBookPlayer::OnWheel(double notches) {
  mouseScroll += notches;
  if (std::abs(mouseScroll) >= 1) ChangeHand(-static_cast<int>(std::exchange(mouseScroll, 0)));
}

// --- Trying ---

void ChessBookPlayer::ShowTryControls(bool trying) {
  sliderPlayer->SetVisible(!trying);
  toggleFuncBtns->SetVisible(!trying);
  btnDownLoad->SetVisible(!trying && ShowDownload());
  for (UIButton* button : {btnToFirst, btnToLast}) button->SetVisible(trying || AppRoot::IsPCUI());
  btnSendTrend->SetVisible(trying && bookPlayer && bookPlayer->ShowSendTrend());
  btnEndTry->SetVisible(trying);
  toggleTrend->SetIsOn(false);
}

void ChessBookPlayer::OnStartTry(int startRound) {
  ShowTryControls(true);
  curStartHand = curShowHand = startRound;
}

void ChessBookPlayer::OnEndTry() {
  ShowTryControls(false);
  curStartHand = 1;
}

void ChessBookPlayer::ClickEndTry() {
  if (bookPlayer && bookPlayer->IsTry()) bookPlayer->OnEndTry();
}

void ChessBookPlayer::ChangeTryShowHand(int hand) {
  curShowHand = hand;
  toggleTrend->SetIsOn(false);
}

// --- Saving ---

bool ChessBookPlayer::ShowDownload() const {
  return bookPlayer && bookPlayer->ShowDownLoad() && !AppRoot::IsMobilePlat();
}

QString ChessBookPlayer::DownloadName(const ChessBookDownloadInfo& info) {
  return QString(info.gameName).remove(u"苍隼转播"_s) +
         u"[%1]黑vs[%2]白%3"_s.arg(info.blackName, info.whiteName, QString::number(info.bookId));
}

// Our records give komi and result of the Chinese rules in stones. Every other program reads points, twice as
// many.
static QString InPoints(QString sgf) {
  static const QRegularExpression stones(uR"((?:KM\[|RE\[[BW]\+)\K\d+(?:\.\d+)?(?=\]))"_s);
  if (!sgf.contains(u"AP[vespra"_s) || !sgf.contains(u"RU[Chinese]"_s)) return sgf;
  for (auto found = stones.match(sgf); found.hasMatch();) {
    const QString points = QString::number(found.captured().toDouble() * 2);
    sgf.replace(found.capturedStart(), found.capturedLength(), points);
    found = stones.match(sgf, found.capturedStart() + points.size());
  }
  return sgf;
}

void ChessBookPlayer::OnDownloadClick() {
  if (!bookPlayer) return;
  const ChessBookDownloadInfo info = bookPlayer->GetDownloadInfo();
  const QString text = InPoints(QString(info.data).remove(u"\\u000D"_s).remove(u"\\u000A"_s));
  FolderBrowserHelper::OpenSelectsSGFFile(DownloadName(info), [text](const QString& path) {
    UIManager::Inst().ShowCommonTipSmall(
        FileManager::SaveDataToPath(text, path) ? u"保存成功"_s : u"保存失败，请换一个位置再试"_s);
  });
}
