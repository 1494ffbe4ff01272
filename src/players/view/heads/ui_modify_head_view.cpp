/*
 * Lets a player choose a built-in head or bring a photograph. Rows 0 to 8 only move the selection,
 * which is sent on confirming; the row after them, there only for one's own uid, starts the choice
 * of a photograph at once. The path comes back from the phone's gallery or from a dialog, and both
 * ways end in LoadPicFromFolder(), which opens the page for cutting.
 */
#include "players/view/heads/ui_modify_head_view.h"

#include <QFileInfo>

#include "engine/literals.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "platform/native_utils_wrapper.h"
#include "platform/profile.h"
#include "players/avatars/head_crop.h"
#include "players/avatars/storage_permission.h"
#include "state/user_info_data.h"
#include "ui/dialogs/folder_browser_helper.h"
#include "ui/ui_manager.h"

void UIModifyHeadView::Create() {
  UIBase::Create();
  btnConfirm->OnClick(this, &UIModifyHeadView::OnConfirm);
  poolHead->OnPress(this, [this](int index, const QString&) { OnItemClick(index); });
}

void UIModifyHeadView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // Without arguments the rows and the selection stay as they were.
  if (args.isEmpty()) return;
  std::vector<QVariantMap> heads;
  for (int id = 1; id <= kHeads; ++id) heads.push_back({{u"sprite"_s, u"DefaultAvatar/avatar_%1"_s.arg(id)}});
  if (Arg<qint64>(args, 1) == UserInfoData::Inst().Self->uid) heads.push_back({{u"sprite"_s, u""_s}});
  poolHead->Fill(heads);
  const int avatarid = Arg<int>(args, 0);
  // Ids count from 1 and rows from 0: id 3 selects row 2, -1 selects the photograph's row 9, and
  // ids above 9 select nothing.
  SetCurSelectIndex(avatarid == -1 ? kHeads : avatarid <= kHeads ? avatarid - 1 : -1);
}

void UIModifyHeadView::OnItemClick(int index) {
  if (index < kHeads) return SetCurSelectIndex(index);
  if (AppRoot::IsMobilePlat()) return SelectPicFromGallery();
  FolderBrowserHelper::OpenFolderDialog([view = QPointer(this)](const QString& path) {
    if (view) view->LoadPicFromFolder(path);
  });
}

void UIModifyHeadView::OnConfirm() {
  const int index = CurSelectIndex();
  Close();
  // The index goes out counted from 0, so head 3 is sent as 2. Row 9 sends nothing, as a
  // photograph is uploaded by its own page.
  if (index >= 0 && index < kHeads) Msgs::Inst().Send(WEventType::CHANGE_HEAD_IMAGE, index);
}

void UIModifyHeadView::SelectPicFromGallery() {
  WithStorage(this, u"请在手机-设置-应用/权限中打开存储权限，才能选择照片"_s, [this] {
    const QString chosen = u"GoShowPhoto"_s, cancelled = u"GoCancel"_s;
    // Both receivers must be registered before the gallery opens, because it reports back under
    // these names.
    NativeUtilsWrapper::RegisterReceiver(selfUIType, chosen, this,
                                         [this](const QString& path) { GoShowPhoto(path); });
    NativeUtilsWrapper::RegisterReceiver(selfUIType, cancelled, this, [this](const QString&) { GoCancel(); });
    NativeUtilsWrapper::GetPhotoPathFromGallery(selfUIType, chosen, cancelled);
  });
}

void UIModifyHeadView::GoShowPhoto(const QString& path) {
  Log::Info(u"图片路径 ： "_s + path);
  if (QFileInfo::exists(path)) LoadPicFromFolder(path);
}

void UIModifyHeadView::LoadPicFromFolder(const QString& path) {
  const auto [photo, fault] = HeadCrop::Load(path);
  Log::Info(photo.isNull() ? u"加载图片失败"_s : u"加载图片成功"_s);
  if (photo.isNull()) return UIManager::Inst().ShowCommonTipSmall(fault);
  // The fitting scale goes first and becomes the smallest zoom of the next page, which hides this
  // one as it opens.
  UIManager::Inst().ShowUI(UIType::UIHeadProcessing, MakeArgs(HeadCrop::FittingScale(photo.size()), photo));
}
