#pragma once

#include "http/core/web_request.h"
#include "players/avatars/head_crop.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// Cuts the player's own head out of a photograph and uploads it. Arguments: the scale at which the photograph
// just covers the frame, and the photograph.
class UIHeadProcessing : public UIBase {
  Q_OBJECT
  QML_NAMED_ELEMENT(UIHeadProcessingView)
  UI_PART(UIImage, editImage)
  UI_PART(UISlider, sliderImg)
  UI_PART(UIButton, btnTurnLeft)
  UI_PART(UIButton, btnTurnRright)
  UI_PART(UIButton, btnRestore)
  UI_PART(UIButton, btnConfirm)
  UI_PART(UIButton, btnCancel)
  Q_PROPERTY(double frameShare READ FrameShare CONSTANT)  // of editImage's width

 public:
  using UIBase::UIBase;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

  Q_INVOKABLE void Wheel(double notches);
  Q_INVOKABLE void Pinch(double factor);
  Q_INVOKABLE void Drag(double x, double y);  // in widths of editImage
  static double FrameShare() { return double(HeadCrop::kSide) / kShown; }

 private:
  static constexpr int kMargin = 50, kShown = HeadCrop::kSide + 2 * kMargin;

  double Scale() const { return minScale_ * (1 + sliderImg->Value()); }
  void ZoomTo(double scale) { sliderImg->SetValue(scale / minScale_ - 1); }
  void Turn(int quarters);
  void Restore();
  void Redraw() { editImage->SetPicture(crop_.Draw(kMargin)); }
  void SetUploading(bool uploading);
  void Upload();
  void Send(const QByteArray& picture, const QString& fileName);
  void OnUploaded(const WebRequest& request);
  void SuccessChangeHead();

  HeadCrop crop_;
  QImage photo_, captured_;
  double minScale_ = 1;
};
