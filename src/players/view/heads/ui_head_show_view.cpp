/*
 * Shows one player's head large and lets it be zoomed, saved or replaced. ShowHead() packs its
 * values into a list that OnShow() reads back by position, so the two orders must agree. Saving
 * takes the picture from editImage and writes it where a file dialog says or, on a phone, to the
 * data folder and from there to the gallery.
 */
#include "players/view/heads/ui_head_show_view.h"

#include <QBuffer>

#include <algorithm>

#include "engine/literals.h"
#include "engine/storage/files.h"
#include "foundation/log.h"
#include "platform/native_utils_wrapper.h"
#include "platform/profile.h"
#include "players/avatars/storage_permission.h"
#include "ui/dialogs/folder_browser_helper.h"
#include "ui/shell/press_guard.h"
#include "ui/ui_manager.h"

namespace {

// The picture is encoded in memory first, so a failed encoding never touches the file at `path`.
bool WritePicture(const QImage& picture, const QString& path, const char* format) {
  QBuffer bytes;
  return picture.save(&bytes, format) && WriteFileSafely(path, bytes.data());
}

void TellSaved(bool saved) {
  UIManager::Inst().ShowCommonTipSmall(saved ? u"保存成功"_s : u"该图片不支持保存"_s);
}

}  // namespace

void UIHeadShow::ShowHead(qint64 uid, const QImage& texture, int avatarid, bool isSelf, bool isGM) {
  UIManager::Inst().ShowUI(UIType::UIHeadShow, MakeArgs(isSelf, isGM, texture, uid, avatarid));
}

void UIHeadShow::RegEvents() {
  UIBase::RegEvents();
  btnChange->OnClick(this, &UIHeadShow::ChangeHead);
  editImageArea->OnRightClick(this, &UIHeadShow::SetRightQuickMenu);
  if (AppRoot::IsMobilePlat()) editImageArea->OnLongPress(this, &UIHeadShow::SetRightQuickMenu);
}

void UIHeadShow::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  btnChange->SetVisible(Arg<bool>(args, 0) || Arg<bool>(args, 1));
  editImage->SetPicture(Arg<QImage>(args, 2));
  playerUid_ = Arg<qint64>(args, 3);
  avatarid_ = Arg<int>(args, 4);
  SetNewScale(1);
}

void UIHeadShow::Wheel(double notches) {
  constexpr double kScrollSpeed = 0.1;
  // Dividing by the present scale makes each notch add a fixed 0.1: at 1.5 the result is 1.5 * (1
  // + 0.1 / 1.5) = 1.6.
  Pinch(1 + notches * kScrollSpeed / NewScale());
}

void UIHeadShow::Pinch(double factor) {
  SetNewScale(std::clamp(NewScale() * factor, 1.0, 2.0));
}

void UIHeadShow::ChangeHead() {
  // UIModifyHeadView expects the head id first and the uid second.
  UIManager::Inst().ShowUI(UIType::UIModifyHead, MakeArgs(avatarid_, playerUid_));
  Close();
}

void UIHeadShow::SetRightQuickMenu() {
  // Asking for the menu while it is open puts it away.
  if (QMenu->Visible()) return QMenu->HideMenu();
  QMenu->InitMenuItem({{u"保存"_s, [this] { Save(); }}}, mapFromScene(PressGuard::LastPlace()), {110, -50});
}

void UIHeadShow::Save() {
  constexpr int kLastDefaultHead = 9;
  // Heads 1 to 9 are the built-in ones; -1, a photograph of one's own, passes.
  if (avatarid_ >= 1 && avatarid_ <= kLastDefaultHead)
    return UIManager::Inst().ShowCommonTipSmall(u"默认图片不支持保存"_s);
  const QString name = u"%1_Avatar"_s.arg(playerUid_);
  if (AppRoot::IsMobilePlat()) return SaveToGallery(name);
  // The picture is captured by value, so the dialog's answer does not depend on this view still
  // being there.
  FolderBrowserHelper::OpenSelectsJPGFile(
      name, [picture = editImage->Picture()](const QString& path, const QString&) {
        const bool saved = WritePicture(picture, path, "JPG");
        if (saved) Log::Info(u"Image saved at "_s + path);
        TellSaved(saved);
      });
}

void UIHeadShow::SaveToGallery(const QString& name) {
  constexpr int kPixels = 500, kKilobytes = 900;
  const QString path = DataFolder() + u'/' + name + u".jpg"_s;
  // The gallery takes a path, so the file must be written before it is called. A failed write ends
  // here, before the permission is asked for.
  if (!WritePicture(editImage->Picture(), path, "PNG")) return TellSaved(false);
  WithStorage(this, u"请在手机-设置-应用/权限中打开存储权限，才能保存"_s, [path] {
    TellSaved(NativeUtilsWrapper::SaveImageToGallery(path, kPixels, kPixels, kKilobytes));
  });
}
