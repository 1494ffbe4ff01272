/*
 * Lets the user walk through folders and settle on one path for the request that FileChooser
 * holds. OnShow copies the request and enters its folder; Enter lists what the filters allow, and
 * presses or the name field lead on to another Enter or to Answer. `open_` tells whether an answer
 * is still owed, so that each showing gives one: a path, or an empty URL when the view is hidden
 * first.
 */
#include "ui/dialogs/ui_file_dialog_view.h"

#include <QDateTime>
#include <QRegularExpression>

#include "ui/ui_manager.h"

UIFileDialogView::UIFileDialogView(QQuickItem* parent) : UIBase(parent) {
  // Enter cleans the path, so /a/b/.. becomes /a.
  btnUp->OnClick(this, [this] { Enter(folder_.path() + u"/.."_s); });
  files->OnPress(this, [this](int index) { PressFile(index); });
  inputName->OnSubmit(this, &UIFileDialogView::Commit);
  btnCommit->OnClick(this, &UIFileDialogView::Commit);
}

void UIFileDialogView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  request_ = FileChooser::Inst().Asked();
  open_ = true;
  textTitle->SetText(request_.title);
  btnCommit->SetText(request_.save ? u"保存"_s : u"打开"_s);
  inputName->SetText(request_.Name());
  Enter(request_.Folder());
}

// Hiding without a choice counts as cancelling. The flag is cleared before the answer goes out, so
// it isn't given twice.
void UIFileDialogView::OnHide() {
  UIBase::OnHide();
  if (std::exchange(open_, false)) FileChooser::Inst().Answer({});
}

void UIFileDialogView::Enter(const QString& folder) {
  static const QRegularExpression endings(uR"(\*\.\w+)"_s);
  QStringList globs;
  // The wildcards are cut out of the readable filter text: "图片文件 (*.jpg *.png)" gives *.jpg and
  // *.png.
  for (const auto& found : endings.globalMatch(request_.filters.join(u' '))) globs << found.captured();
  folder_ = QDir(QDir::cleanPath(folder));
  textFolder->SetText(folder_.path());
  btnUp->SetInteractable(!folder_.isRoot());
  // Capitals count in the names of files, not in their endings: cameras write IMG_0001.JPG.
  found_ = folder_.entryInfoList(globs, QDir::AllDirs | QDir::Files | QDir::NoDotAndDotDot,
                                 QDir::DirsFirst | QDir::Name | QDir::IgnoreCase | QDir::LocaleAware);
  // Rows are built when they are needed and index into `found_`, so the list and the rows have to
  // be renewed together.
  files->FillOnDemand(static_cast<int>(found_.size()), [this](int index, QVariantMap& row) {
    const QFileInfo& file = found_[index];
    row = {{u"name"_s, file.fileName()},
           {u"isFolder"_s, file.isDir()},
           {u"changed"_s, file.isDir() ? QString() : file.lastModified().toString(u"yyyy-MM-dd"_s)}};
  });
  files->ScrollTo(0);
  inputName->Focus();
}

void UIFileDialogView::PressFile(int index) {
  const QFileInfo file = found_.value(index);
  if (file.isDir()) {
    // A name picked for opening belongs to the folder being left. When saving, the name goes
    // along.
    if (!request_.save) inputName->SetText({});
    return Enter(file.filePath());
  }
  // The name is already in the field after the first press, so this press takes the file.
  if (!request_.save && inputName->Text() == file.fileName()) return Answer(file.filePath());
  inputName->SetText(file.fileName());
}

void UIFileDialogView::Commit() {
  QString name = inputName->Text().trimmed();
  if (name.isEmpty()) return inputName->Focus();
  if (name == u'~' || name.startsWith(u"~/"_s)) name.replace(0, 1, QDir::homePath());
  // An absolute path in the field replaces the current folder, a relative one starts from it.
  QString path = QDir::cleanPath(folder_.absoluteFilePath(name));
  if (QFileInfo(path).isDir()) {
    // The field held the folder's name, so the proposed name is put back before going in.
    inputName->SetText(request_.Name());
    return Enter(path);
  }
  const QString ending = u'.' + request_.suffix;
  // The ending is compared without case: two.SGF stays, while 黑vs白.5 becomes 黑vs白.5.sgf.
  if (request_.save && !path.endsWith(ending, Qt::CaseInsensitive)) path += ending;
  // A new file needs only its folder to exist; a file to open must exist itself.
  const bool fits = request_.save ? QFileInfo(QFileInfo(path).path()).isDir() : QFileInfo::exists(path);
  if (!fits) return UIManager::Inst().ShowFloatOnTip(request_.save ? u"没有这个文件夹"_s : u"没有这个文件"_s);
  Answer(path);
}

void UIFileDialogView::Answer(const QString& path) {
  // Cleared before Close, or OnHide would send an empty answer ahead of the real one.
  open_ = false;
  Close();
  FileChooser::Inst().Answer(QUrl::fromLocalFile(path));
}
