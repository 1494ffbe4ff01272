/*
 * Leads from taking a picture over scanning it to the result. TakePhoto hides the two later panes
 * and asks for an image path, OnGetImagePath hands that to photoRoot, and OnReceiveResult, given
 * along as the callback, fills resultRoot. Beside this runs a query for the remaining count, whose
 * answer goes to the first two panes. A retake asked for by either later pane begins again at
 * TakePhoto.
 */
#include "records/view/photo/ui_photo_recognition_view.h"

#include <functional>

#include "engine/literals.h"
#include "foundation/log.h"
#include "ui/shell/ui_pc_window_manager.h"

UIPhotoRecognitionView::UIPhotoRecognitionView(QQuickItem* parent) : UIBase(parent) {
  connect(takePhotoRoot, &UITakePhoto::countWanted, this, &UIPhotoRecognitionView::QueryCount);
  connect(photoRoot, &PhotoPane::retakeAsked, this, &UIPhotoRecognitionView::TakePhoto);
  connect(resultRoot, &PhotoPane::retakeAsked, this, &UIPhotoRecognitionView::TakePhoto);
}

void UIPhotoRecognitionView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, u"拍照数子"_s);
}

void UIPhotoRecognitionView::TakePhoto() {
  photoRoot->SetShown(false);
  resultRoot->SetShown(false);
  UpdateTabShareBtn();
  QueryCount();
  takePhotoRoot->GetTakePhotoImagePath(std::bind_front(&UIPhotoRecognitionView::OnGetImagePath, this));
}

void UIPhotoRecognitionView::OnGetImagePath(const QString& imagePath, int uploadParameter) {
  // Without a path there is nothing to scan. Dropping query_ also makes a count that is still on
  // its way go unheeded.
  if (imagePath.isEmpty()) return query_.reset();
  _imagePath = imagePath;
  _uploadParameter = uploadParameter;
  Log::Info(u"Success"_s, MT::PHOTO_RECOGNITION);
  takePhotoRoot->SetShown(false);
  photoRoot->ScanPhoto(_imagePath, _uploadParameter,
                       std::bind_front(&UIPhotoRecognitionView::OnReceiveResult, this));
}

void UIPhotoRecognitionView::OnReceiveResult(const ResultPhotoDto& dto) {
  photoRoot->SetShown(false);
  takePhotoRoot->SetShown(false);
  Log::Info(u"Success  "_s + NameOf(dto.result), MT::PHOTO_RECOGNITION);
  resultRoot->ShowResult(dto);
  UpdateTabShareBtn();
}

void UIPhotoRecognitionView::QueryCount() {
  query_ = PhotoRecognition::Query();
  query_->Send(this, [this](const WebRequestPtr& request) {
    // A newer query takes the place of query_, so the answer to an older one no longer matches and
    // is dropped.
    if (query_ == request) takePhotoRoot->OnCountAnswered(OnCount(*request));
  });
}

bool UIPhotoRecognitionView::OnCount(const WebRequest& request) {
  const std::optional<Json> reply = PhotoRecognition::ReplyOf(request);
  if (!reply)
    return Log::Info(u"PhotoRecognitionView getPhotoNum error: "_s + request.Error(), MT::PHOTO_RECOGNITION),
           false;
  Log::Info(u"PhotoRecognitionView getPhotoNum: "_s + request.Text(), MT::PHOTO_RECOGNITION);
  // A result other than 0 counts as a failure and leaves RemainNum and both labels as they were.
  if (const int result = (*reply)["result"].ToInt())
    return Log::Info(u"getPhotoNumurl result ==%1"_s.arg(result), MT::PHOTO_RECOGNITION), false;
  RemainNum = (*reply)["RemainNum"].ToInt();
  takePhotoRoot->SetRemainNum(RemainNum);
  photoRoot->SetRemainNum(RemainNum);
  return true;
}
