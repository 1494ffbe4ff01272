import QtQuick
import QtQuick.Dialogs

FileDialog {
  required property var request
  required property var chooser
  title: request.title
  acceptLabel: request.save ? qsTr("保存") : qsTr("打开")
  nameFilters: request.filters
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
