#pragma once

#include <QVector3D>

#include <array>
#include <deque>
#include <limits>
#include <memory>
#include <mutex>
#include <optional>

#include "engine/singleton_mono.h"
#include "records/camera/rurovezu_event.h"
#include "records/camera/rurovezu_platform.h"
#include "records/camera/rurovezu_records.h"

namespace RURovezuSDK {

// One report of the library on its way to the main thread.
struct RURovezuMessage {
  static constexpr int kNone = std::numeric_limits<int>::max();
  void Reset() { *this = {}; }
  bool IsEmpty() const { return EventID == kNone || ResultCode == kNone || ResultString.isEmpty(); }

  int EventID = kNone;
  int ResultCode = kNone;
  QString ResultString;
};

class IRURovezuListener {
 public:
  virtual ~IRURovezuListener() = default;
  virtual void OnFirstDetectSuccess(int code, const QString& text) = 0;
  virtual void OnReceivedValidChessBoard(int code, const QString& text) = 0;
  virtual void OnInitializeFailed(int code, const QString& text) = 0;
  virtual void OnProcessDetectWarning(int code, const QString& text) = 0;
  virtual void OnProcessDetectFailed(int code, const QString& text) = 0;
  virtual void OnProcessDetectRequestTimeout(int code, const QString& text) = 0;
  virtual void OnReceivedAdjustedQuadPos(int code, const QString& text) = 0;
};

// The way to the library that follows a game on a real board: corners, start, frames and stop go in here, and
// its reports come out of RURovezuEvent, one a tick and in their order.
class RURovezuManager final : public SingletonMono<RURovezuManager>, private IRURovezuListener {
 public:
  // The corners are 0 to 1 of the camera's picture, and are given before each start.
  void ApplyChessBoardVertex(double leftTopX, double leftTopY, double rightTopX, double rightTopY,
                             double rightBottomX, double rightBottomY, double leftBottomX,
                             double leftBottomY);
  void ApplyChessBoardVertex(const Quad& vertices);
  // `message` is the game's label, `history` comes from ToJson.
  void StartDetect(ImagePixelFormat format, int frameWidth, int frameHeight,
                   const QStringList& phoneNumberArray, const QString& message, const QString& history);
  void TickImgFrame(const uint8_t* frameData, int frameDataLength);  // dropped unless it runs
  void StopDetect();
  bool SetSavedFolder(const QString& folder) { return mRURovezuPlatform->SetSavedFolder(folder); }
  void UnInitSDK() { mRURovezuPlatform->UnInitSDK(); }
  // The rows map a pixel of the straightened board to the picture; they stay as they are when there is no
  // such map.
  void CalcInvPerspectiveMatrix(double targetImgWidth, double targetImgHeight, const Quad& targetImgPosArray,
                                std::array<QVector3D, 3>& rows);

  // The library's callback, on any thread.
  static void MessageConsumer(int32_t eventID, int32_t code, const char* message) noexcept;

 private:
  void Create() override;
  void Update() override;
  void Destroy() override;
  static std::optional<RURovezuMessage> TakeMessage();

  static RURovezuEvent& Events() { return RURovezuEvent::Inst(); }
  void OnFirstDetectSuccess(int code, const QString& text) override {
    Events().HandleFirstDetectSuccessNotify(code, text);
  }
  void OnReceivedValidChessBoard(int code, const QString& text) override {
    Events().HandleReceivedValidChessBoardNotify(code, text);
  }
  void OnInitializeFailed(int code, const QString& text) override {
    Events().HandleInitializeFailedNotify(code, text);
  }
  void OnProcessDetectWarning(int code, const QString& text) override {
    Events().HandleProcessDetectWarningNotify(code, text);
  }
  void OnProcessDetectFailed(int code, const QString& text) override {
    Events().HandleProcessDetectFailedNotify(code, text);
  }
  void OnProcessDetectRequestTimeout(int code, const QString& text) override {
    Events().HandleProcessDetectRequestTimeoutNotify(code, text);
  }
  void OnReceivedAdjustedQuadPos(int code, const QString& text) override {
    Events().HandleReceivedAdjustedQuadPosNotify(code, text);
  }

  inline static std::mutex mQueueLock;
  inline static std::deque<RURovezuMessage> mMessageQueue;

  std::unique_ptr<IRURovezu> mRURovezuPlatform = std::make_unique<RURovezuPlatformAndroid>();
  bool bInitedSDK = false;
  bool bStartedDetect = false;
};

}  // namespace RURovezuSDK
