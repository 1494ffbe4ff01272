#pragma once

#include <QVector3D>

#include "records/camera/camera_feed.h"
#include "records/keeping/quad_info_manager.h"
#include "ui/kit/controls.h"

// The camera that follows a real board: its picture, the board's corners on it, the board straightened, and
// the frames for the library. CameraFace draws it.
class CameraDeviceController : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its panel")
  UI_PART(UIImage, CameraPicture)
  UI_PART(UIImage, PreviewTexture)
  UI_VALUE(QSize, realSize, RealSize, {})  // of the frames; empty before the first
  UI_VALUE(bool, hasPicture, HasPicture, false)
  UI_VALUE(bool, isMissing, IsMissing, false)  // there is no camera, or it delivers nothing
  UI_VALUE(QVariantList, corners, Corners,
           {})  // around the board, as parts of the picture; none while not drawn
  UI_VALUE(bool, isChoosing, IsChoosing, false)  // they can be dragged

 public:
  explicit CameraDeviceController(QObject* parent);
  void Open();
  void Start();  // also anew: a camera that was taken away comes back as another one
  void SetPaused(bool paused);
  void SetStatus(QuadChooseStatus status);
  void SetCircle();  // after the corners have changed
  Q_INVOKABLE void Drag(double x, double y);

 private:
  void LoseCamera();
  void OnFrame();
  QImage Straightened(const QImage& frame);

  CameraFeed feed_;
  std::array<QVector3D, 3> mInvPespectiveMat;
  bool isOpen_ = false;
};
