/*
 * Carries commands and camera frames to the recognition library and brings its messages back.
 * Commands go straight to mRURovezuPlatform. Messages come in through MessageConsumer, wait in a
 * queue under mQueueLock, and are handed to the listener operations by Update. Frames pass only
 * after Create and while a detection is started.
 */
#include "records/camera/rurovezu_manager.h"

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/log.h"

namespace RURovezuSDK {

void RURovezuManager::Create() {
  // Set before the first call to the library, so that a message sent during that call already has
  // a receiver.
  RURovezuNativeAndroid::SetBridge(&MessageConsumer);
  const bool done = SetSavedFolder(DataFolder() + u"/Log369"_s);
  Log::Info(u"InitRURovezuManager SetSavedFolder bSucc %1"_s.arg(done ? u"True" : u"False"));
  bInitedSDK = true;
}

void RURovezuManager::Destroy() {
  // Comes before the lock, which MessageConsumer needs too. Whatever arrives during the shutdown
  // is cleared with the rest.
  UnInitSDK();
  const std::lock_guard lock(mQueueLock);
  mMessageQueue.clear();
}

// --- To the library ---

void RURovezuManager::ApplyChessBoardVertex(double leftTopX, double leftTopY, double rightTopX,
                                            double rightTopY, double rightBottomX, double rightBottomY,
                                            double leftBottomX, double leftBottomY) {
  // Clockwise from the left top corner, x before y: rightTopY becomes element 3.
  ApplyChessBoardVertex(
      {leftTopX, leftTopY, rightTopX, rightTopY, rightBottomX, rightBottomY, leftBottomX, leftBottomY});
}

void RURovezuManager::ApplyChessBoardVertex(const Quad& vertices) {
  // The size counts numbers, not corners: 8 for a quad.
  mRURovezuPlatform->ApplyChessBoardVertex(vertices.data(), vertices.size());
}

void RURovezuManager::StartDetect(ImagePixelFormat format, int frameWidth, int frameHeight,
                                  const QStringList& phoneNumberArray, const QString& message,
                                  const QString& history) {
  mRURovezuPlatform->StartDetect(static_cast<int>(format), frameWidth, frameHeight, phoneNumberArray, message,
                                 history);
  // Set only now, so TickImgFrame lets no frame through before the library has been told its
  // format and size.
  bStartedDetect = true;
}

void RURovezuManager::TickImgFrame(const uint8_t* frameData, int frameDataLength) {
  // Other frames are dropped without a word, so the camera may run before the detection starts and
  // after it stops.
  if (bInitedSDK && bStartedDetect) mRURovezuPlatform->TickImgFrame(frameData, frameDataLength);
}

void RURovezuManager::StopDetect() {
  mRURovezuPlatform->StopDetect();
  bStartedDetect = false;
}

void RURovezuManager::CalcInvPerspectiveMatrix(double targetImgWidth, double targetImgHeight,
                                               const Quad& targetImgPosArray,
                                               std::array<QVector3D, 3>& rows) {
  // Filled row by row. If the library can't compute it, rows stays as the caller passed it.
  double matrix[9] = {};
  if (!mRURovezuPlatform->CalcInvPerspectiveMatrix(targetImgWidth, targetImgHeight, targetImgPosArray.data(),
                                                   targetImgPosArray.size(), matrix))
    return;
  // Row 1 takes elements 3, 4 and 5. QVector3D holds floats, so the doubles lose precision here.
  for (int row = 0; row < 3; ++row)
    rows[row] = QVector3D(matrix[3 * row], matrix[3 * row + 1], matrix[3 * row + 2]);
}

// --- From the library ---

void RURovezuManager::MessageConsumer(int32_t eventID, int32_t code, const char* message) noexcept {
  // Makes a copy of the text, so the queue doesn't depend on the library's memory. A null message
  // becomes an empty text.
  const QString text = QString::fromUtf8(message);
  const QString line = u"EventID:%1 Code:%2 Message:"_s.arg(eventID).arg(code) + text;
  Log::Info(u"MessageConsumer receive : "_s + line);
  // Messages without text are logged and never queued, whatever their code.
  if (text.isEmpty()) return Log::Error(u"Message IsNullOrEmpty, "_s + line);
  // Held just for the insertion; the logging above is done without it.
  const std::lock_guard lock(mQueueLock);
  mMessageQueue.push_back({eventID, code, text});
}

// Takes the oldest message, or gives nullopt at once when none waits.
std::optional<RURovezuMessage> RURovezuManager::TakeMessage() {
  const std::lock_guard lock(mQueueLock);
  if (mMessageQueue.empty()) return std::nullopt;
  const RURovezuMessage message = std::move(mMessageQueue.front());
  mMessageQueue.pop_front();
  // The count is what remains: with three waiting, the first call logs 2.
  Log::Info(u"mMessageQueue.Count=%1,eventID=%2,resultCode=%3,resultString="_s.arg(mMessageQueue.size())
                .arg(message.EventID)
                .arg(message.ResultCode) +
            message.ResultString);
  return message;
}

// Handles at most one message a call, so three that wait need three calls.
void RURovezuManager::Update() {
  using enum RURovezuEventDefine;
  using Listener = IRURovezuListener;
  // Ties each event number to its operation. A number without an entry is logged below and
  // otherwise ignored.
  static constexpr std::pair<RURovezuEventDefine, void (Listener::*)(int, const QString&)> kOperations[] = {
      {FirstDetectSuccess, &Listener::OnFirstDetectSuccess},
      {ReceivedValidChessBoard, &Listener::OnReceivedValidChessBoard},
      {ReceivedAdjustedQuadPos, &Listener::OnReceivedAdjustedQuadPos},
      {InitializeFailed, &Listener::OnInitializeFailed},
      {ProcessDetectFailed, &Listener::OnProcessDetectFailed},
      {ProcessDetectWarning, &Listener::OnProcessDetectWarning},
      {ProcessDetectRequestTimeout, &Listener::OnProcessDetectRequestTimeout},
  };
  // The lock is free again once this returns, so a slow operation doesn't hold up the library, and
  // one that leads to a new message doesn't block itself.
  const std::optional<RURovezuMessage> message = TakeMessage();
  if (!message || message->IsEmpty()) return;
  Log::Info(u"(RURovezuEventDefine)eventID=%1"_s.arg(message->EventID));
  for (const auto& [event, operation] : kOperations)
    if (static_cast<int>(event) == message->EventID)
      (this->*operation)(message->ResultCode, message->ResultString);
}

}  // namespace RURovezuSDK
