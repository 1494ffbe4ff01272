/*
 * Runs the camera feed and hands each frame on: to the large picture while corners are being
 * chosen, to the straightened thumbnail and to the recognition library. The corners live in
 * QuadInfoManager, which is shared, so this class only mirrors them into its UI values through
 * SetCircle. Opening the camera or a failure of the feed decides whether it counts as missing, and
 * the next frame clears that state again.
 */
#include "records/view/keeping/camera_device_controller.h"

#include <QPainter>

#include "engine/literals.h"
#include "foundation/log.h"
#include "records/camera/rurovezu_manager.h"

CameraDeviceController::CameraDeviceController(QObject* parent) : QObject(parent) {
  connect(&feed_, &CameraFeed::frameArrived, this, &CameraDeviceController::OnFrame);
  connect(&feed_, &CameraFeed::failed, this, &CameraDeviceController::LoseCamera);
}

void CameraDeviceController::Open() {
  Start();
  // Four x, y pairs as parts of the picture, clockwise from the top left, 5% inside the edges.
  // Only Open sets them; Start alone keeps the corners already chosen.
  QuadInfoManager::Inst().InitOverWriteQuadInfo({0.05, 0.05, 0.95, 0.05, 0.95, 0.95, 0.05, 0.95});
}

void CameraDeviceController::Start() {
  constexpr int kFramesPerSecond = 12, kSide = QuadInfoManager::kSpace;
  isOpen_ = feed_.Open({kSide, kSide}, kFramesPerSecond);
  SetIsMissing(!isOpen_);
}

void CameraDeviceController::SetPaused(bool paused) {
  // A feed that failed to open is neither stopped nor played.
  if (!isOpen_) return;
  paused ? feed_.Stop() : feed_.Play();
}

void CameraDeviceController::LoseCamera() {
  SetIsMissing(true);
  SetHasPicture(false);
}

void CameraDeviceController::SetStatus(QuadChooseStatus status) {
  QuadInfoManager::Inst().SetRectChooseStatus(status);
  SetCircle();
}

void CameraDeviceController::SetCircle() {
  const QuadInfoManager& quad = QuadInfoManager::Inst();
  SetIsChoosing(quad.GetRectChooseStatus() == QuadChooseStatus::Choosing);
  // The corners stay visible after the choice is complete, but can be dragged only while choosing.
  const bool isDrawn = IsChoosing() || quad.GetRectChooseStatus() == QuadChooseStatus::PostComplete;
  SetCorners(isDrawn ? QVariantList{quad.Corner(0), quad.Corner(1), quad.Corner(2), quad.Corner(3)}
                     : QVariantList());
}

void CameraDeviceController::Drag(double x, double y) {
  if (!IsChoosing()) return;
  // A drag may leave the picture; clamping keeps the corner on it, so 1.2 becomes 1.0.
  QuadInfoManager::Inst().UpdateQuadVertex(std::clamp(x, 0.0, 1.0), std::clamp(y, 0.0, 1.0));
  SetCircle();
}

void CameraDeviceController::OnFrame() {
  const QImage& frame = feed_.Frame();
  // Compared before RealSize is updated, so the size is logged only when it changes.
  if (frame.size() != RealSize())
    Log::Info(u"mWebCamTexture.width=%1 mWebCamTexture.height=%2"_s.arg(frame.width()).arg(frame.height()));
  SetRealSize(frame.size());
  SetIsMissing(false);
  SetHasPicture(true);
  if (IsChoosing()) CameraPicture->SetPicture(frame);  // otherwise nobody sees it
  PreviewTexture->SetPicture(Straightened(frame));
  RURovezuSDK::RURovezuManager::Inst().TickImgFrame(frame.constBits(), static_cast<int>(frame.sizeInBytes()));
}

// Painted here, not by a shader, which the software renderer lacks; it is only a thumbnail.
QImage CameraDeviceController::Straightened(const QImage& frame) {
  constexpr int kSide = 160;
  constexpr double kSpace = QuadInfoManager::kSpace;
  auto& rows = mInvPespectiveMat;
  QuadInfoManager::Inst().GetInvPespectiveMatrix(kSide, kSide, rows);
  // QTransform multiplies row vectors, so the matrix goes in transposed: x' = rows[0].x * x +
  // rows[0].y * y + rows[0].z, before the perspective division.
  const QTransform toPicture(rows[0].x(), rows[1].x(), rows[2].x(), rows[0].y(), rows[1].y(), rows[2].y(),
                             rows[0].z(), rows[1].z(), rows[2].z());
  QImage board(kSide, kSide, QImage::Format_RGB32);
  board.fill(Qt::black);
  QPainter painter(&board);
  painter.setRenderHint(QPainter::SmoothPixmapTransform);
  // The matrix leads from the thumbnail to the picture, but the painter needs the way from the
  // picture to the thumbnail.
  painter.setTransform(toPicture.inverted());
  // The frame is stretched to the kSpace square whatever its real size, because the matrix is
  // asked for in that space.
  painter.drawImage(QRectF(0, 0, kSpace, kSpace), frame);
  painter.end();
  return board;
}
