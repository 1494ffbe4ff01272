/*
 * Turns a photograph into the player's new head. The wheel, pinch, slider and buttons all act on
 * one HeadCrop, which is drawn again with its margin after each change; the slider holds the zoom,
 * so wheel and pinch move the slider and its handler scales the crop. Confirming draws the crop
 * once more, keeps a copy on the device and, after a pause, posts it as a form. The answer either
 * shows a tip and leaves the page open for another try, or marks the own head as changed and
 * announces it.
 */
#include "players/view/heads/ui_head_processing_view.h"

#include <QBuffer>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/tools/utility_tools.h"
#include "platform/profile.h"
#include "players/profile/profile_service.h"
#include "players/view/heads/ui_head_show_view.h"
#include "state/user_info_data.h"
#include "ui/tips/tidy_up.h"
#include "ui/ui_manager.h"

void UIHeadProcessing::RegEvents() {
  UIBase::RegEvents();
  btnConfirm->OnClick(this, &UIHeadProcessing::Upload);
  btnCancel->OnClick(this, [this] { Close(); });
  btnTurnLeft->OnClick(this, [this] { Turn(-1); });
  btnTurnRright->OnClick(this, [this] { Turn(1); });
  btnRestore->OnClick(this, &UIHeadProcessing::Restore);
  // ZoomTo() only moves the slider, and this handler brings the scale to the crop. With a smallest
  // scale of 0.5 and the slider at 1, Scale() gives 0.5 * (1 + 1) = 1.
  sliderImg->OnChange(this, [this](double) {
    crop_.SetScale(Scale());
    Redraw();
  });
}

void UIHeadProcessing::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  Log::Info(u"打开更换头像页面"_s);
  UIManager::Inst().HideUI(UIType::UIModifyHead);
  // Both values must be in place before Restore(), which hands them to the crop.
  minScale_ = Arg<double>(args, 0, 1);
  photo_ = Arg<QImage>(args, 1);
  Restore();
  SetUploading(false);
}

// --- the cut ---

void UIHeadProcessing::Wheel(double notches) {
  constexpr double kScrollSpeed = 2.36, kUnitsPerNotch = 0.02;
  // A notch adds 0.02 * 2.36 = 0.0472 to the scale at any zoom, while a pinch multiplies it.
  ZoomTo(Scale() + notches * kUnitsPerNotch * kScrollSpeed);
}

void UIHeadProcessing::Pinch(double factor) {
  ZoomTo(Scale() * factor);
}

void UIHeadProcessing::Drag(double x, double y) {
  // A drag of 0.5 is half the width of editImage, which shows kShown pixels, margins included.
  crop_.MoveBy(QPointF(x, y) * kShown);
  Redraw();
}

void UIHeadProcessing::Turn(int quarters) {
  crop_.Turn(quarters);
  Redraw();
}

void UIHeadProcessing::Restore() {
  // Set silently, or the change handler would scale and draw the old crop before it is reset.
  sliderImg->SetValueSilently(0);
  crop_.Reset(photo_, minScale_);
  Redraw();
}

// --- the upload ---

void UIHeadProcessing::SetUploading(bool uploading) {
  btnConfirm->SetInteractable(!uploading);
  btnConfirm->SetText(uploading ? u"上传中…"_s : u"确定"_s);
}

void UIHeadProcessing::Upload() {
  constexpr double kPause = 2;
  SetUploading(true);
  // Kept in a member because SuccessChangeHead() shows this very picture once the answer is there.
  captured_ = crop_.Draw();
  QBuffer png;
  captured_.save(&png, "PNG");
  const QString fileName = AppRoot::IsMobilePlat()
                               ? Clock::Inst().Now().toString(u"yyyyMMddHHmmss"_s) + u".jpg"_s
                               : u"%1_Avatar"_s.arg(UserInfoData::Inst().Self->uid);
  // A failed copy does not stop the upload, which goes on from the bytes in memory.
  if (!WriteFileSafely(DataFolder() + u'/' + fileName, png.data()))
    Log::Warning(u"the new head was not kept on this device"_s, MT::Avatar);
  // Picture and name are captured by value, since the buffer ends with this method, before Send()
  // runs.
  FrameLoop::Inst().After(this, kPause, [this, picture = png.data(), fileName] { Send(picture, fileName); });
}

void UIHeadProcessing::Send(const QByteArray& picture, const QString& fileName) {
  constexpr double kTimeOut = 30;
  const User& self = *UserInfoData::Inst().Self;
  const QString uid = QString::number(self.uid), now = UtilityTools::GetTimeStampString();
  const QString side = QString::number(HeadCrop::kSide);
  const auto field = [](const char* name, const QString& value) {
    return WebSection{QString::fromLatin1(name), value.toUtf8(), {}, {}};
  };
  // The signature covers uid, time and key in this order, and `t` repeats the time, so both must
  // use the same `now`.
  const WebRequestPtr request = WebRequest::PostMultipart(
      GameUrlConfigManager::Inst().NewAvatarUrl + u"/avatar/upload"_s,
      {field("ImageWidth", side), field("ImageHeight", side), field("FrameWidth", side),
       field("FrameHeight", side), field("Scale", u"1.0"_s),
       field("client_type", QString::number(Session::Inst().info.ClientType)),
       field("account_type", QString::number(self.accounttype)), field("uid", uid),
       field("sig", UtilityTools::MD5_32(uid + now + Endpoints::Text(Endpoint::AvatarUploadKey))),
       field("t", now), WebSection{u"UpFile"_s, picture, fileName, u"image/jpg"_s},
       field("session", UtilityTools::UrlEncode(Session::Inst().sign))});
  request->SetTimeout(kTimeOut);
  // The answer can come after the view has gone; the pointer is then null and the answer is
  // dropped.
  request->Send([view = QPointer(this)](const WebRequestPtr& done) {
    if (view) view->OnUploaded(*done);
  });
}

void UIHeadProcessing::OnUploaded(const WebRequest& request) {
  UIManager& ui = UIManager::Inst();
  // Comes before the checks, so that the confirm button works again after a failure too.
  SetUploading(false);
  if (!request.Error().isEmpty()) {
    Log::Error(u"Error: "_s + request.Error(), MT::Avatar);
    return ui.ShowCommonTipSmall(u"网络连接超时，请稍后再试。"_s);
  }
  const QByteArray& reply = request.Data();
  Log::Info(request.Text(), MT::Avatar);
  if (reply.contains("erro")) {
    const Json answer = Json::Parse(reply.mid(reply.indexOf('{')));
    if (!answer.IsMap()) return;
    // An empty refusal counts as success and falls through to the tip below.
    if (const QString refusal = answer["erro"].ToText(); !refusal.isEmpty())
      return ui.ShowCommonTipSmall(refusal);
  }
  ui.ShowCommonTipSmall(
      {.content = u"头像更换成功"_s, .actionCommit = TidyUp{Guarded(this, [this] { SuccessChangeHead(); })}});
  // -1 stands for a photograph of one's own, as UIModifyHeadView reads it. It is set before the
  // event goes out, so that listeners find it in Self.
  UserInfoData::Inst().Self->avatarid = -1;
  ProfileService::Inst().RequestUpdateSelfInfo();  // the picture's version is part of its address
  Msgs::Inst().Send(WEventType::UPDATE_HEAD_IMAGE);
}

void UIHeadProcessing::SuccessChangeHead() {
  Close();
  UIHeadShow::ShowHead(UserInfoData::Inst().Self->uid, captured_, -1, true, false);
}
