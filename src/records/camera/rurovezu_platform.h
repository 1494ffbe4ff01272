/*
 * Puts the board-recognition library behind one interface, so that its user can hold an IRURovezu
 * without knowing the platform. One implementation forwards each call, the other does nothing and
 * reports success where a result is wanted. Corners, frames and the matrix cross as raw pointers,
 * texts as Qt strings that the implementation converts.
 */
#pragma once

#include <QString>
#include <QStringList>

#include <cstdint>

#include "platform/board_reader/following/recognition_library.h"

namespace RURovezuSDK {

// The library's entry points, with what each of them means.
namespace RURovezuNativeAndroid = board_reader;
using NativeCallVanta = void (*)(int32_t eventID, int32_t code, const char* message);

// The board-recognition library as a platform offers it.
class IRURovezu {
 public:
  // Virtual because RURovezuManager owns the implementation through a unique_ptr to this interface
  // and deletes it that way.
  virtual ~IRURovezu() = default;
  virtual bool SetSavedFolder(const QString& folder) = 0;
  virtual void ApplyChessBoardVertex(const double* vertices, int length) = 0;
  // `format` is a plain int here, while the manager's own StartDetect takes an ImagePixelFormat.
  virtual void StartDetect(int format, int frameWidth, int frameHeight, const QStringList& phoneNumberArray,
                           const QString& message, const QString& history) = 0;
  // The length counts bytes, not pixels: 64 by 48 pixels of four bytes each make 12288.
  virtual void TickImgFrame(const uint8_t* frameData, int frameDataLength) = 0;
  virtual void StopDetect() = 0;
  virtual void UnInitSDK() = 0;
  // The result is written into the caller's `outMatrixArray`. Its size isn't passed along, so the
  // caller must provide room for the whole matrix.
  virtual bool CalcInvPerspectiveMatrix(double targetImgWidth, double targetImgHeight,
                                        const double* imgPosArray, int imgPosLen, double* outMatrixArray) = 0;
};

// Hands everything to the library.
class RURovezuPlatformAndroid final : public IRURovezu {
 public:
  bool SetSavedFolder(const QString& folder) override;
  void ApplyChessBoardVertex(const double* vertices, int length) override;
  void StartDetect(int format, int frameWidth, int frameHeight, const QStringList& phoneNumberArray,
                   const QString& message, const QString& history) override;
  void TickImgFrame(const uint8_t* frameData, int frameDataLength) override;
  void StopDetect() override;
  void UnInitSDK() override;
  bool CalcInvPerspectiveMatrix(double targetImgWidth, double targetImgHeight, const double* imgPosArray,
                                int imgPosLen, double* outMatrixArray) override;
};

// For a platform without the library: nothing is ever recognised.
class RURovezuPlatformWin : public IRURovezu {
 public:
  bool SetSavedFolder(const QString& folder) override;
  void ApplyChessBoardVertex(const double*, int) override {}
  void StartDetect(int, int, int, const QStringList&, const QString&, const QString&) override {}
  void TickImgFrame(const uint8_t*, int) override {}
  void StopDetect() override {}
  void UnInitSDK() override;
  bool CalcInvPerspectiveMatrix(double, double, const double*, int, double*) override { return true; }
};

}  // namespace RURovezuSDK
