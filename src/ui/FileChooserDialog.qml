import QtQuick
import QtQuick.Dialogs
import Client.Kit

FileDialog {
  required property var request
  required property var chooser
  title: Theme.inScript(request.title)
  acceptLabel: Theme.inScript(request.save ? "保存" : "打开")
  nameFilters: Array.from(request.filters).map(filter => Theme.inScript(filter))
  fileMode: request.save ? FileDialog.SaveFile : FileDialog.OpenFile
  options: FileDialog.DontConfirmOverwrite  // qmllint disable property type
  defaultSuffix: request.suffix
  onAccepted: chooser.Answer(selectedFile)
  onRejected: chooser.Answer("")
  Component.onCompleted: {
    currentFolder = request.folder
    if (request.file.toString() !== "") selectedFile = request.file
    open()
  }
}
