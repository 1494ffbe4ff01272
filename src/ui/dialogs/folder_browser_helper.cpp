#include "ui/dialogs/folder_browser_helper.h"

#include <QDir>
#include <QFileInfo>

#include "engine/persisted_keys.h"
#include "ui/ui_manager.h"

static const QString kLastFolder = QStringLiteral("LastChessNamePath");

void FileChooser::Choose(const Request& request, Done done) {
  if (dialog_) return dialog_(request, std::move(done));
  done_ = std::move(done);  // a new request replaces one that is still open
  const QFileInfo start(request.path.isEmpty() ? QDir::homePath() : request.path);
  const QString folder = start.isDir() ? start.filePath() : start.path();
  emit requested({{QStringLiteral("title"), request.title},
                  {QStringLiteral("filters"), request.filters},
                  {QStringLiteral("save"), request.save},
                  {QStringLiteral("suffix"), request.suffix},
                  {QStringLiteral("folder"), QUrl::fromLocalFile(folder)},
                  {QStringLiteral("file"), start.isDir() ? QUrl() : QUrl::fromLocalFile(request.path)}});
}

void FileChooser::Answer(const QUrl& file) {
  if (const Done done = std::exchange(done_, {})) done(file.toLocalFile());
}

namespace {
void AskBeforeReplacing(const QString& path, std::function<void()> save) {
  if (!QFileInfo::exists(path)) return save();
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = QStringLiteral("文件已存在，确认要替换吗？"),
                                        .cancelStyle = TipData::ButtonStyle::Highlight,
                                        .actionCommit = std::move(save)});
}

void Load(const QString& title, const QString& filter, FolderBrowserHelper::Path done) {
  FileChooser::Inst().Choose({.title = title, .filters = {filter}},
                             [done = std::move(done)](const QString& path) {
                               if (QFileInfo::exists(path)) done(path);
                             });
}
}  // namespace

void FolderBrowserHelper::OpenSelectsSGFFile(const QString& defultNamr, Path CallBackSuccess,
                                             std::function<void()> CallBackFail) {
  const QString last = PersistedKeys::GetString(kLastFolder, QDir::homePath() + u'/');
  FileChooser::Inst().Choose({.title = QStringLiteral("保存棋谱"),
                              .filters = {QStringLiteral("棋谱文件 (*.sgf)")},
                              .save = true,
                              .suffix = QStringLiteral("sgf"),
                              .path = last + defultNamr},
                             [=](const QString& path) {
                               if (path.isEmpty()) {
                                 if (CallBackFail) CallBackFail();
                                 return;
                               }
                               AskBeforeReplacing(path, [=] {
                                 PersistedKeys::SetString(kLastFolder, QFileInfo(path).path() + u'/');
                                 CallBackSuccess(path);
                               });
                             });
}

void FolderBrowserHelper::OpenSelectsJPGFile(const QString& FileName, PathAndTitle delaySave) {
  FileChooser::Inst().Choose({.title = QStringLiteral("选择路径"),
                              .filters = {QStringLiteral("图片文件 (*.jpg)")},
                              .save = true,
                              .suffix = QStringLiteral("jpg"),
                              .path = QDir::homePath() + u'/' + FileName},
                             [=](const QString& path) {
                               if (path.isEmpty()) return;
                               AskBeforeReplacing(path, [=] { delaySave(path, QFileInfo(path).fileName()); });
                             });
}

void FolderBrowserHelper::OpenFolderDialog(Path CallBackSuccess) {
  Load(QStringLiteral("选择图片"), QStringLiteral("图片文件 (*.jpg *.jpeg *.png)"),
       std::move(CallBackSuccess));
}

void FolderBrowserHelper::OpenVideoFileDialog(Path CallBackSuccess) {
  Load(QStringLiteral("选择视频"), QStringLiteral("视频和图片 (*.mp4 *.avi *.mov *.jpg *.png *.gif)"),
       std::move(CallBackSuccess));
}
