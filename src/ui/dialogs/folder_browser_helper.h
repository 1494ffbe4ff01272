#pragma once

#include <QObject>
#include <QUrl>
#include <QVariantMap>

#include <functional>

#include "engine/singleton.h"

// Shows one file dialog at a time: the desktop's own, or UIFileDialog where there is none.
class FileChooser : public QObject, public SingletonBase<FileChooser> {
  Q_OBJECT

 public:
  struct Request {
    QString title;
    QStringList filters;  // "图片文件 (*.jpg *.png)"
    bool save = false;
    QString suffix = {};  // of a saved file without one
    QString path = {};    // the file to propose; only a folder to begin in when it ends with /

    QString Folder() const { return path.left(path.lastIndexOf(u'/') + 1); }
    QString Name() const { return path.mid(path.lastIndexOf(u'/') + 1); }
  };
  using Done = std::function<void(const QString& path)>;  // empty: cancelled
  using Dialog = std::function<void(const Request& request, Done done)>;

  void Choose(const Request& request, Done done);
  void SetDialog(Dialog dialog) { dialog_ = std::move(dialog); }  // in place of the window's, for tests

  const Request& Asked() const { return asked_; }
  Q_INVOKABLE void Browse();  // the desktop has no dialog
  Q_INVOKABLE void Answer(const QUrl& file);

 signals:
  void requested(const QVariantMap& request);

 private:
  Dialog dialog_;
  Request asked_;
  Done done_;
  QString opened_;  // the folder of the file opened last
  bool isBare_ = false;
};

// The files that the client asks for. Answers come by callback; a write over an existing file is asked first.
class FolderBrowserHelper {
 public:
  using Path = std::function<void(const QString& path)>;
  using PathAndTitle = std::function<void(const QString& path, const QString& title)>;

  static void OpenSelectsSGFFile(const QString& defultNamr, Path CallBackSuccess,
                                 std::function<void()> CallBackFail = {});          // where to save a record
  static void OpenSelectsJPGFile(const QString& FileName, PathAndTitle delaySave);  // where to save a picture
  static void OpenFolderDialog(Path CallBackSuccess);                               // a picture to load
  static void OpenVideoFileDialog(Path CallBackSuccess);  // a video or picture to load
};
