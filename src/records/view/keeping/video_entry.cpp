/*
 * Runs recording by camera, from marking the board's corners to putting the recognised stones into
 * the record. A start checks the game, the picture and the shown position, then gives the library
 * the corners, the moves so far and the frame size. Its events come back to the handlers, and
 * reported stones wait in setPieceQueue until FixedUpdate plays them one at a time. The shared
 * currentOperateState tells late events and the camera check whether detection is still wanted.
 * Open has to come first, since the other steps reach the room through gamingRecordBookView.
 */
#include "records/view/keeping/video_entry.h"

#include "board/rooms/live_room.h"
#include "foundation/log.h"
#include "live/record_chess/record_book_command.h"
#include "live/record_chess/video_notation_info_manager.h"
#include "platform/profile.h"
#include "records/camera/rurovezu_manager.h"
#include "records/keeping/recording_rules.h"
#include "records/view/keeping/ui_gaming_record_book_view.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/ui_manager.h"

using RURovezuSDK::RURovezuEvent;
using RURovezuSDK::RURovezuManager;

VideoEntry::VideoEntry(QObject* parent) : UIControllerBase(parent) {
  SetShown(false);
  VideoPanel->Hide();
  ConfirmBtn->OnClick(this, &VideoEntry::ConfirmVideoRect);
  closeBtn->OnClick(this, &VideoEntry::closeThispanel);
  StartDetctBtn->OnClick(this, &VideoEntry::OnStartDetectBtnClicked);
  StopDetectBtn->OnClick(this, &VideoEntry::OnStopDetectBtnClicked);
  btnShowChange->OnClick(this, &VideoEntry::OnClickCamImage);
}

void VideoEntry::Open(UIGamingRecordBookView* screen) {
  // The exchange returns the earlier screen. If there was one, only the pointer is replaced,
  // because adding the handlers again would make each event run twice. After Shut it is null, and
  // everything is set up anew.
  if (std::exchange(gamingRecordBookView, screen)) return;
  RURovezuEvent& events = RURovezuEvent::Inst();
  const std::pair<RURovezuEvent::Event*, void (VideoEntry::*)(int, const QString&)> handlers[] = {
      {&events.FirstDetectSuccessEvent, &VideoEntry::OnFirstDetectSuccess},
      {&events.ReceivedValidChessBoardEvent, &VideoEntry::OnReceivedValidChessBoard},
      {&events.ReceivedAdjustedQuadPosEvent, &VideoEntry::OnReceivedAdjustedQuadPos},
      {&events.InitializeFailedEvent, &VideoEntry::OnInitializeFailed},
      {&events.ProcessDetectFailedEvent, &VideoEntry::OnProcessDetectFailed},
      {&events.ProcessDetectWarningEvent, &VideoEntry::OnProcessDetectWarning},
      {&events.ProcessDetectRequestTimeoutEvent, &VideoEntry::OnProcessDetectRequestTimeout},
  };
  // Registered under this object, which lets Shut take them all off with one RemoveAll.
  for (const auto& [event, handler] : handlers) event->Add(this, {}, std::bind_front(handler, this));
  VideoNotationInfoManager::Inst().currentOperateState = VideoNotationState::Prepare;
  SetShown(true);
  SetBtnStartAndPause(true);
  camera->Open();
  ReturnSelectPanel();
  OnChooseQuadBtnClicked();
}

void VideoEntry::Shut() {
  // Makes a second Shut, or one without Open, harmless to OnStopDetectBtnClicked, which uses the
  // pointer unchecked.
  if (!gamingRecordBookView) return;
  // Has to run while the screen is still set, because it writes a message to it and resets its
  // recording flag.
  OnStopDetectBtnClicked();
  RURovezuEvent::Inst().RemoveAll(this);
  camera->SetPaused(true);
  camera->SetStatus(QuadChooseStatus::NotStarted);
  // Stones left over from this game must not be played into the next one that is opened.
  setPieceQueue.clear();
  gamingRecordBookView = nullptr;
  SetShown(false);
}

// --- The buttons ---

void VideoEntry::OnChooseQuadBtnClicked() {
  camera->SetStatus(camera->IsChoosing() ? QuadChooseStatus::Complete : QuadChooseStatus::Choosing);
}

void VideoEntry::ConfirmVideoRect() {
  camera->SetStatus(QuadChooseStatus::Complete);
  VideoPanel->Hide();
  if (!camera->IsMissing()) OnStartDetectBtnClicked();  // without one he goes on by hand
}

void VideoEntry::OnClickCamImage() {
  // Stopping first sets the status to Complete, and from there the toggle in
  // OnChooseQuadBtnClicked goes to Choosing.
  OnStopDetectBtnClicked();
  ReturnSelectPanel();
  OnChooseQuadBtnClicked();
}

void VideoEntry::closeThispanel() {
  VideoNotationInfoManager::Inst().VideoFlag = false;
  UIManager::Inst().HideUI(View());
}

// The argument is true while detection is at rest: the start button is then shown and the stop
// button hidden.
void VideoEntry::SetBtnStartAndPause(bool pause) {
  StartDetctBtn->SetVisible(pause);
  StopDetectBtn->SetVisible(!pause);
}

QString VideoEntry::AfterPassText() {
  return u"停一手后需要人工再落一子后才能重新开始视频记谱。"_s;
}

// Works as a row of gates that may be entered more than once. Without a picture the attempt is put
// off and CheckAwaitedCamera calls again; after a cut it runs again from the top. The notation
// type only changes once all gates are passed, so an attempt that ends early leaves recording by
// hand in force.
void VideoEntry::OnStartDetectBtnClicked() {
  UIManager& ui = UIManager::Inst();
  if (gamingRecordBookView->RefusesWhenJudged()) return;
  if (!camera->HasPicture()) return AwaitCamera();
  if (gamingRecordBookView->IsTry()) gamingRecordBookView->OnEndTry();
  // The record goes on from the position that is shown, which is the one on the real board.
  LiveRoom& room = *gamingRecordBookView->curLiveRoom;
  // If move 50 of 80 is shown, going on from there loses moves 51 to 80, so the recorder has to
  // agree first.
  if (!room.GetChessData().IsLastRound())
    return gamingRecordBookView->AskToCut(Guarded(this, [this] {
      // He may answer after Shut, when there is no screen left. Otherwise the cut makes the shown
      // move the last one, and the second run gets past this gate.
      if (!gamingRecordBookView) return;
      RecordBookCommand::CutAfterView(*gamingRecordBookView->curLiveRoom);
      OnStartDetectBtnClicked();
    }));
  // The library takes whose turn it is from the last stone.
  if (RecordBookCommand::EndsWithPass(room)) return gamingRecordBookView->Tell(AfterPassText());
  VideoNotationInfoManager::Inst().currentoNotationType = NotationType::VideoNotation;
  // OnFirstDetectSuccess and Fail take the ring down. If neither comes in time, the recorder is
  // told through the message list.
  ui.ShowLoadRing(10, Guarded(this, [this] {
                    if (gamingRecordBookView) gamingRecordBookView->Tell(u"连接记谱服务超时，请稍后重试"_s);
                  }));
  camera->SetStatus(QuadChooseStatus::PostComplete);
  // The corners are converted to the library's coordinates, which depend on the kind of device,
  // and must be applied before detection starts.
  RURovezuManager::Inst().ApplyChessBoardVertex(
      recording::ToLibrary(QuadInfoManager::Inst().GetCurrentRectInfo(), AppRoot::IsMobilePlat()));
  SendDetectMessage();
}

// One that was taken away may be back, and needs a moment for its first picture.
void VideoEntry::AwaitCamera() {
  if (camera->IsMissing()) camera->Start();
  // From now on FixedUpdate does nothing but call CheckAwaitedCamera, until that clears the flag
  // or detection is stopped.
  isCameraAwaited = true;
  UIManager::Inst().ShowLoadRing(15);
}

void VideoEntry::CheckAwaitedCamera() {
  // A camera that is present but has no picture yet keeps the wait going. A picture leads to the
  // start, a missing camera to a tip.
  if (!camera->HasPicture() && !camera->IsMissing()) return;
  isCameraAwaited = false;
  UIManager::Inst().HideLoadRing();
  camera->HasPicture() ? OnStartDetectBtnClicked() : UIManager::Inst().ShowFloatOnTip(u"没有可用的摄像头"_s);
}

// Also used to start again in the middle of a game, so it sends the main line so far, from which
// the library continues. The frame size is remembered for CheckCamera to compare with.
void VideoEntry::SendDetectMessage() {
  VideoNotationInfoManager& video = VideoNotationInfoManager::Inst();
  video.currentOperateState = VideoNotationState::Detecting;
  LiveRoom& room = *gamingRecordBookView->curLiveRoom;
  const auto history = recording::History(video.RangNum, *room.GetChessData().setPieceData()._mainBranch,
                                          AppRoot::IsMobilePlat());
  detectedSize = camera->RealSize();
  RURovezuManager::Inst().StartDetect(RURovezuSDK::ImagePixelFormat::RBGA, detectedSize.width(),
                                      detectedSize.height(), {video.phoneNumber},
                                      gamingRecordBookView->Versus(u" VS "_s), RURovezuSDK::ToJson(history));
}

// The pause button, and also the common way out for Shut, Fail, a new choice of corners and the
// end of the game. With the state at DetectBreak, a success that arrives late is ignored and
// CheckCamera does nothing.
void VideoEntry::OnStopDetectBtnClicked() {
  gamingRecordBookView->Tell(u"视频记谱已暂停，进入人工记谱状态。"_s);
  isCameraAwaited = false;
  VideoNotationInfoManager& video = VideoNotationInfoManager::Inst();
  video.currentOperateState = VideoNotationState::DetectBreak;
  video.currentoNotationType = NotationType::ManaulNotation;
  camera->SetStatus(QuadChooseStatus::Complete);
  gamingRecordBookView->IsVideoRecording = false;
  SetBtnStartAndPause(true);
  RURovezuManager::Inst().StopDetect();
}

// --- What the library reports ---

void VideoEntry::OnFirstDetectSuccess(int, const QString&) {
  UIManager::Inst().HideLoadRing();
  if (VideoNotationInfoManager::Inst().currentOperateState != VideoNotationState::Detecting)
    return;  // stopped since
  gamingRecordBookView->Tell(u"“视频记谱”已开始，棋谱会根据视频自动更新，请保持手机和棋盘位置固定。"_s);
  SetBtnStartAndPause(false);
  gamingRecordBookView->IsVideoRecording = true;
}

// Only queues the stones. A report may hold several, and they are added in its order; text that
// can't be parsed is logged and dropped as a whole.
void VideoEntry::OnReceivedValidChessBoard(int, const QString& text) {
  const auto entity = RURovezuSDK::RURovezuMoveEntity::FromJson(text);
  if (!entity) return Log::Error(u"PARSE PIECE ERROR"_s + text);
  setPieceQueue.insert(setPieceQueue.end(), entity->data.moves.begin(), entity->data.moves.end());
}

void VideoEntry::FixedUpdate() {
  if (!gamingRecordBookView) return;
  if (isCameraAwaited) return CheckAwaitedCamera();
  LiveRoom& room = *gamingRecordBookView->curLiveRoom;
  if (!room.Game().IsInGame()) {
    if (gamingRecordBookView->IsVideoRecording) OnStopDetectBtnClicked();
    return;
  }
  // The camera is only checked once the queue is empty, so stones already recognised are in the
  // record before a failure is shown or the history is sent again.
  if (setPieceQueue.empty()) return CheckCamera();
  // Copied, because pop_front destroys the element.
  const RURovezuSDK::RURovezuMove move = setPieceQueue.front();
  setPieceQueue.pop_front();
  GoToLastMove();
  const QPoint point = recording::FromLibrary(QPoint{move.pos[0], move.pos[1]}, AppRoot::IsMobilePlat());
  // Anything but the exact text "white" counts as black.
  const StoneColor color = move.color == u"white" ? StoneColor::SC_WHITE : StoneColor::SC_BLACK;
  if (!RecordBookCommand::OnDropPiece(point.x(), point.y(), color, room))
    Log::Error(u"OPERATE SETVIDEOPIECE FAILS"_s);
}

// The camera goes on from there, whatever the recorder is looking at.
void VideoEntry::GoToLastMove() {
  if (gamingRecordBookView->IsTry()) gamingRecordBookView->OnEndTry();
  ChessData& record = gamingRecordBookView->curLiveRoom->GetChessData();
  record.GotoRound(record.setPieceData().GetLastRound(), -1);
}

void VideoEntry::CheckCamera() {
  if (VideoNotationInfoManager::Inst().currentOperateState != VideoNotationState::Detecting) return;
  if (!camera->HasPicture()) return Fail(u"摄像头没有画面，视频记谱已暂停。请检查摄像头，或者人工记谱。"_s);
  // If frames of 1280x720 become 720x1280, the library still expects the old size, so detection is
  // started again with the new one.
  if (camera->RealSize() == detectedSize) return;
  GoToLastMove();  // the device was turned
  SendDetectMessage();
}

void VideoEntry::OnReceivedAdjustedQuadPos(int, const QString& text) {
  const auto entity = RURovezuSDK::RURovezuQuadEntity::FromJson(text);
  if (!entity) return Log::Error(u"the corrected corners can't be read"_s);
  QuadInfoManager::Inst().ForceOverWriteQuadInfo(
      recording::FromLibrary(entity->quad, AppRoot::IsMobilePlat()));
  camera->SetCircle();
  // Goes back as it came, being in the library's coordinates already; only the stored copy above
  // is converted.
  RURovezuManager::Inst().ApplyChessBoardVertex(entity->quad);
}

void VideoEntry::OnProcessDetectWarning(int code, const QString&) {
  Log::Info(u"OnProcessDetectWarning %1"_s.arg(code));
}

// Only a notice: the state stays as it is, and detection isn't stopped.
void VideoEntry::OnProcessDetectRequestTimeout(int, const QString&) {
  UIManager::Inst().ShowFloatOnTip(u"网络波动，正在尝试重新连接……"_s);
}

void VideoEntry::OnInitializeFailed(int code, const QString&) {
  Fail(recording::InitializeFailureText(code));
}

void VideoEntry::OnProcessDetectFailed(int code, const QString& text) {
  Log::Warn(MT::Live, u"VIDEO RECORD FAILED %1 %2"_s.arg(code).arg(text));
  Fail(recording::DetectFailureText(code));
}

// The recorder may sit at the board, away from the screen: the sound plays also when sounds are off.
void VideoEntry::Fail(const QString& why) {
  UIManager& ui = UIManager::Inst();
  // Must come before the new tip, which would otherwise be hidden along with the old ones.
  ui.HideAllCommonTip();
  ui.HideLoadRing();
  ui.ShowCommonTipSmall(why);
  ShareSounds::Inst().PlaySound(u"Audio/JipuError"_s, true);
  OnStopDetectBtnClicked();
}
