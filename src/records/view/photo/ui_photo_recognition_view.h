#pragma once

#include "records/view/photo/ui_result_photo.h"
#include "records/view/photo/ui_show_photo.h"
#include "records/view/photo/ui_take_photo.h"
#include "ui/ui_base.h"

// Counting by photograph: a picture is taken, sent to be read, and its position shown, each in a pane of its
// own.
class UIPhotoRecognitionView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UITakePhoto, takePhotoRoot)
  UI_PART(UIShowPhoto, photoRoot)
  UI_PART(UIResultPhoto, resultRoot)

 public:
  explicit UIPhotoRecognitionView(QQuickItem* parent = nullptr);

  inline static int RemainNum = 0;  // as the service last told it

  void InitPCPageInfo() override;
  bool IsShareBtnShow() override { return resultRoot->IsShown(); }
  void Start() override { TakePhoto(); }

  void TakePhoto();
  void OnGetImagePath(const QString& imagePath, int uploadParameter);
  void OnReceiveResult(const ResultPhotoDto& dto);

 private:
  void QueryCount();
  bool OnCount(const WebRequest& request);  // whether the service told it

  int _uploadParameter = 19;
  QString _imagePath;
  WebRequestPtr query_;  // the one whose answer counts
};
