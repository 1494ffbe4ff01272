#pragma once

#include <QDir>

#include "ui/dialogs/folder_browser_helper.h"
#include "ui/kit/controls.h"
#include "ui/ui_base.h"

// The file dialog where the desktop brings none. One press opens a folder or picks a file, a second one takes
// the file. The field takes a name or a path, and the proposed name stays in it from folder to folder.
class UIFileDialogView : public UIBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTitle)
  UI_PART(UIText, textFolder)
  UI_PART(UIButton, btnUp)
  UI_PART(UIRows, files)
  UI_PART(UIInput, inputName)
  UI_PART(UIButton, btnCommit)

 public:
  explicit UIFileDialogView(QQuickItem* parent = nullptr);
  void OnShow(const Args& args = {}, bool isResume = false) override;
  void OnHide() override;

 private:
  void Enter(const QString& folder);
  void PressFile(int index);
  void Commit();
  void Answer(const QString& path);

  FileChooser::Request request_;
  QDir folder_;
  QFileInfoList found_;
  bool open_ = false;
};
