/*
 * Turns requests for a file into callbacks. The helpers build a Request with title, filters and
 * proposed path, and FileChooser passes it to an installed dialog, to the window by the
 * `requested` signal, or to UIFileDialog once Browse has been called. The result returns through
 * Answer, which hands the path to the waiting callback; an empty path means cancelled. Saves then
 * pass AskBeforeReplacing, while loads go on only with a file that exists.
 */
#include "ui/dialogs/folder_browser_helper.h"

#include <QDebug>
#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>

#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "ui/ui_manager.h"

static const QString kLastFolder = u"LastChessNamePath"_s;

// The result ends with a slash because Request splits folder and name at the last one. The
// standard location may not exist on disk, in which case the home folder serves.
static QString FolderFor(QStandardPaths::StandardLocation kind) {
  const QString folder = QStandardPaths::writableLocation(kind);
  return (QFileInfo(folder).isDir() ? folder : QDir::homePath()) + u'/';
}

// Where the desktop has no dialog Qt tells developers what to do about it.
struct WithoutAdvice {
  WithoutAdvice() {
    // A message handler is a plain function pointer, so the lambda can't capture anything and the
    // former handler has to be static. Other messages are passed on to it.
    former =
        qInstallMessageHandler([](QtMsgType type, const QMessageLogContext& context, const QString& text) {
          if (!text.contains(u"No native FileDialog"_s)) former(type, context, text);
        });
  }
  ~WithoutAdvice() { qInstallMessageHandler(former); }
  static inline QtMessageHandler former = nullptr;
};

void FileChooser::Choose(const Request& request, Done done) {
  if (dialog_) return dialog_(request, std::move(done));
  done_ = std::move(done);  // a new request replaces one that is still open
  asked_ = request;
  // A request without a path begins where a file was last opened. On the first one `opened_` is
  // empty as well, so the folder check below fails and the pictures folder is used.
  if (asked_.path.isEmpty()) asked_.path = opened_;
  // Only the folder is exchanged when it is missing: /gone/x.jpg keeps the name x.jpg.
  if (!QFileInfo(asked_.Folder()).isDir())
    asked_.path = FolderFor(QStandardPaths::PicturesLocation) + asked_.Name();
  // Once Browse has been called the signal is skipped, and later requests go straight to
  // UIFileDialog.
  if (isBare_) return Browse();
  // Lives to the end of the function, so it covers whatever the signal below runs directly.
  const WithoutAdvice quiet;
  emit requested({{u"title"_s, asked_.title},
                  {u"filters"_s, asked_.filters},
                  {u"save"_s, asked_.save},
                  {u"suffix"_s, asked_.suffix},
                  {u"folder"_s, QUrl::fromLocalFile(asked_.Folder())},
                  {u"file"_s, asked_.Name().isEmpty() ? QUrl() : QUrl::fromLocalFile(asked_.path)}});
}

void FileChooser::Browse() {
  isBare_ = true;
  UIManager::Inst().ShowUI(u"UIFileDialog"_s);
}

void FileChooser::Answer(const QUrl& file) {
  // Some dialogs give a typed name as a bare path.
  const QString path = file.scheme().isEmpty() ? file.path() : file.toLocalFile();
  // Only opening moves the starting folder. Saves and cancelled dialogs leave it as it was.
  if (!asked_.save && !path.isEmpty()) opened_ = QFileInfo(path).path() + u'/';
  // The callback is taken out before it runs, so it can make a new request without losing it, and
  // a second answer finds nothing to call.
  if (const Done done = std::exchange(done_, {})) done(path);
}

namespace {
// A free path is saved at once. Otherwise `save` moves into the tip and runs only if the user
// commits.
void AskBeforeReplacing(const QString& path, const QString& question, std::function<void()> save) {
  if (!QFileInfo::exists(path)) return save();
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = question,
                                        .cancelStyle = TipData::ButtonStyle::Highlight,
                                        .actionCommit = std::move(save)});
}

// The name that is offered is made of players' names, which must not lead to another folder.
QString WithoutFolders(QString name) {
  return name.replace(u'/', u'_').replace(u'\\', u'_');
}

// Cancelling is silent: an empty path doesn't exist, so `done` isn't called, just as for a path
// with no file behind it.
void Load(const QString& title, const QString& filter, FolderBrowserHelper::Path done) {
  FileChooser::Inst().Choose({.title = title, .filters = {filter}},
                             [done = std::move(done)](const QString& path) {
                               if (!path.isEmpty()) qInfo().noquote() << "Selected File: " + path;
                               if (QFileInfo::exists(path)) done(path);
                             });
}
}  // namespace

// The lambdas copy the callbacks, since the answer can come long after this function has returned.
// CallBackFail hears only of a cancelled file dialog, not of a declined replacement.
void FolderBrowserHelper::OpenSelectsSGFFile(const QString& defultNamr, Path CallBackSuccess,
                                             std::function<void()> CallBackFail) {
  const QString last = PersistedKeys::GetString(kLastFolder, FolderFor(QStandardPaths::DocumentsLocation));
  FileChooser::Inst().Choose({.title = u"保存棋谱"_s,
                              .filters = {u"棋谱文件 (*.sgf)"_s},
                              .save = true,
                              .suffix = u"sgf"_s,
                              .path = last + WithoutFolders(defultNamr)},
                             [=](const QString& path) {
                               if (path.isEmpty()) {
                                 if (CallBackFail) CallBackFail();
                                 return;
                               }
                               AskBeforeReplacing(path, u"棋谱文件已存在，确认要替换吗？"_s, [=] {
                                 // Stored only once the save is settled, so a declined replacement
                                 // doesn't move the folder. The slash at the end lets the next
                                 // proposal simply append its name.
                                 PersistedKeys::SetString(kLastFolder, QFileInfo(path).path() + u'/');
                                 CallBackSuccess(path);
                               });
                             });
}

// Begins in the pictures folder on each call and remembers nothing. The title handed over is the
// final file name with its ending, such as "old.jpg".
void FolderBrowserHelper::OpenSelectsJPGFile(const QString& FileName, PathAndTitle delaySave) {
  FileChooser::Inst().Choose({.title = u"选择路径"_s,
                              .filters = {u"图片文件 (*.jpg)"_s},
                              .save = true,
                              .suffix = u"jpg"_s,
                              .path = FolderFor(QStandardPaths::PicturesLocation) + WithoutFolders(FileName)},
                             [=](const QString& path) {
                               if (path.isEmpty()) return;
                               AskBeforeReplacing(path, u"文件已存在，确认要替换吗？"_s,
                                                  [=] { delaySave(path, QFileInfo(path).fileName()); });
                             });
}

void FolderBrowserHelper::OpenFolderDialog(Path CallBackSuccess) {
  Load(u"选择图片"_s, u"图片文件 (*.jpg *.jpeg *.png)"_s, std::move(CallBackSuccess));
}

void FolderBrowserHelper::OpenVideoFileDialog(Path CallBackSuccess) {
  Load(u"选择视频"_s, u"视频和图片 (*.mp4 *.avi *.mov *.jpg *.png *.gif)"_s, std::move(CallBackSuccess));
}
