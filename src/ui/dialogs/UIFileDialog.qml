import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui

UIFileDialogView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    titlePart: view.textTitle
    implicitWidth: 640
    implicitHeight: 600
    ColumnLayout {
      anchors.fill: parent
      spacing: Theme.step * 2
      RowLayout {
        spacing: Theme.step * 2
        AppButton { part: view.btnUp; icon: "up"; hint: "上一级文件夹" }
        AppText { part: view.textFolder; elide: Text.ElideLeft; Layout.fillWidth: true }
      }
      AppList {
        part: view.files
        emptyText: "这里没有合适的文件"
        Layout.fillWidth: true
        Layout.fillHeight: true
        delegate: AppRow {
          id: file
          required property var row
          required property int index
          implicitHeight: 40
          label: row.name
          selected: !row.isFolder && row.name === view.inputName.text
          onClicked: view.files.Press(index)
          RowLayout {
            anchors.fill: parent
            spacing: Theme.step * 2
            AppIcon { name: file.row.isFolder ? "folder" : "record"; color: Theme.softInk }
            AppText { text: file.row.name; elide: Text.ElideMiddle; Layout.fillWidth: true }
            AppText { text: file.row.changed; ink: Theme.softInk }
          }
        }
      }
      AppInput {
        id: name
        part: view.inputName
        placeholder: "文件名或路径"
        Layout.fillWidth: true
        Connections {
          target: view.inputName
          function onFocusRequested() { name.editor.selectAll() }  // typing replaces what is proposed
        }
      }
    }
    buttons: [
      AppButton { text: "取消"; onClicked: view.Close() },
      AppButton { part: view.btnCommit; kind: "main" }
    ]
  }
}
