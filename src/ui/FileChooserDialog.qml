import QtQuick
import Qt.labs.platform as Desktop
import Client.Kit

// The desktop's own file dialog. Not every desktop has one.
Desktop.FileDialog {
  required property var request
  required property var chooser
  title: Theme.inScript(request.title)
  acceptLabel: Theme.inScript(request.save ? "保存" : "打开")
  rejectLabel: "取消"
  // It tells capitals from small letters, and cameras write IMG_0001.JPG.
  nameFilters: Array.from(request.filters).map(
    filter => Theme.inScript(filter).replace(/\*\.\w+/g, ending => ending + " " + ending.toUpperCase()))
  fileMode: request.save ? Desktop.FileDialog.SaveFile : Desktop.FileDialog.OpenFile
  options: Desktop.FileDialog.DontConfirmOverwrite
  defaultSuffix: request.suffix
  onAccepted: chooser.Answer(file)
  onRejected: chooser.Answer("")
  Component.onCompleted: {
    folder = request.folder
    if (request.file.toString() !== "") currentFile = request.file
    open()
    if (!visible) chooser.Browse()
  }
}
