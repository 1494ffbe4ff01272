/*
 * Runs the share panel in two modes, which OnShow chooses by the content's type. A link is laid
 * out at once by ShowLink. A battle result takes a detour: ladEnd is filled, pictureWanted is
 * emitted, and TakePicture receives the drawn image, writes it to a file and shows it in place of
 * the layout. Share and SaveToAlbum then work from that file, whose path stays in picturePath
 * until OnHide deletes it.
 */
#include "hall/view/share/ui_share_view.h"

#include <QBuffer>
#include <QFile>
#include <QQuickWindow>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/display/ui_helper.h"
#include "hall/share/qr_code_tool.h"
#include "http/pictures/image_loader.h"
#include "platform/native_utils_wrapper.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

void UIShareView::Create() {
  UIBase::Create();
  // The flag says where the share goes: true to a message, false to the platform's zone.
  share2Parlo->OnClick(this, [this] { Share(u"Parlo"_s, true); });
  share2ParloZone->OnClick(this, [this] { Share(u"Parlo"_s, false); });
  share2XJ->OnClick(this, [this] { Share(u"Sennet"_s, true); });
  share2XJZone->OnClick(this, [this] { Share(u"Sennet"_s, false); });
  saveAlbum->OnClick(this, &UIShareView::SaveToAlbum);
}

void UIShareView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // Shown without arguments, the view keeps the content it had.
  if (args.isEmpty()) return;
  content_ = Arg<Content>(args, 0);
  const bool isResult = content_.type == ShareType::LADGamingEnd;
  saveAlbum->SetVisible(isResult);
  imgLADEnd->SetVisible(isResult);
  ladEnd->SetShown(isResult);
  if (!isResult) return ShowLink();
  // The result card carries its own code, so the board and code of the link mode give way.
  endChessBoard->Hide();
  imgQRCode->Hide();
  ladEnd->Fill(content_.battle, content_.shareData.url);
  FrameLoop::Inst().After(this, 0.1, [this] { Q_EMIT pictureWanted(); });  // once it has been laid out
}

void UIShareView::OnHide() {
  UIBase::OnHide();
  // The path is emptied along with the file, so MayUsePicture cannot pass on a deleted picture and
  // a second hide has nothing to remove.
  if (!picturePath.isEmpty()) QFile::remove(std::exchange(picturePath, {}));
}

void UIShareView::ShowLink() {
  textTitle->SetText(content_.shareData.title);
  textDesc->SetText(content_.shareData.desc);
  endChessBoard->SetPicture(content_.board);
  endChessBoard->SetVisible(!content_.board.isNull());
  imgQRCode->SetPicture(QRCodeTool::NormalEncodeQRCode(content_.shareData.url, {280, 280}));
  // The board has precedence over the code. Without a board the code appears, unless the encoder
  // returned a null picture.
  imgQRCode->SetVisible(!endChessBoard->Visible() && !imgQRCode->Picture().isNull());
  if (!endChessBoard->Visible()) return;
  const User& self = *UserInfoData::Inst().Self;
  ImageLoader::Inst().SetPlayerHead(self, imgHeadChess);
  textNameChess->SetText(self.userName);
  textGradeChess->SetText(UIHelper::GetGradeString(self.grade_old));
}

// The platforms take the file by its ending, and read what it holds.
void UIShareView::TakePicture(const QImage& screen) {
  const QString path = DataFolder() + Clock::Inst().Now().toString(u"/yyyyMMddHHmmss"_s) + u".jpg"_s;
  QBuffer png;
  // The path is set only when both encoding and writing worked; MayUsePicture takes an empty path
  // as failure. The picture is shown in either case.
  if (screen.save(&png, "PNG") && WriteFileSafely(path, png.data())) picturePath = path;
  imgLADEnd->SetPicture(screen);
  ladEnd->SetShown(false);
}

void UIShareView::Share(const QString& platform, bool isToMsg) {
  ShareService& service = ShareService::Inst();
  const Content content = content_;  // the platform's answer closes the panel
  if (content.type == ShareType::LADGamingEnd) {
    // The path is handed over as a copy, because closing the panel empties picturePath.
    if (MayUsePicture(u"分享"_s)) service.SendToIMG(QString(picturePath), platform, isToMsg);
  } else if (isToMsg) {
    service.SendToMessage(content.shareData, platform, content.shareEvent);
  } else {
    service.SendToZone(content.shareData, platform, content.shareEvent);
  }
}

// Checks the permission first and the picture second, and shows a tip for whichever is lacking.
// `purpose` is the verb that begins the tips, 分享 or 保存.
bool UIShareView::MayUsePicture(const QString& purpose) {
  UIManager& ui = UIManager::Inst();
  const auto isAllowed = [] { return NativeUtilsWrapper::CheckExternalStoragePremission() == 0; };
  if (!isAllowed()) {
    ui.ShowFloatOnTip(purpose + u"图片功能需要申请存储权限"_s, FloatOnTips::BackStyle::BlackHalfTrans);
    NativeUtilsWrapper::GetExternalStoragePremission();
  }
  // The permission is read afresh, as the request just made may have changed it. The comma shows
  // the tip and then returns false.
  if (!isAllowed()) return ui.ShowCommonTipSmall(u"请在手机-设置-应用/权限中打开存储权限，才能保存"_s), false;
  if (picturePath.isEmpty()) return ui.ShowCommonTipSmall(purpose + u"失败，图片没能生成"_s), false;
  return true;
}

void UIShareView::SaveToAlbum() {
  constexpr int kMaxKB = 200;
  if (!MayUsePicture(u"保存"_s)) return;
  // This is the size of the picture itself, not of the control that shows it.
  const QSize size = imgLADEnd->Picture().size();
  const bool saved = NativeUtilsWrapper::SaveImageToGallery(picturePath, size.width(), size.height(), kMaxKB);
  // The first line tells the outcome and the second the path, on failure too.
  UIManager::Inst().ShowCommonTipSmall((saved ? u"保存成功\n"_s : u"保存失败，无法写入\n"_s) +
                                       NativeUtilsWrapper::GalleryPath(picturePath));
}
