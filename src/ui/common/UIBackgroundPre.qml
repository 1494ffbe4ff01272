import QtQuick
import Client.Kit
import Client.Ui
import Client.Common

UIBackgroundPreView {
  id: view
  AppImage { part: view.imageBg; anchors.fill: parent; cover: true }
  Rectangle { anchors.fill: header; color: Theme.window }
  PageHeader { id: header; view: view; title: "背景预览" }
  AppButton {
    part: view.btnUse
    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Theme.blockGap }
    kind: "main"
    text: "使用这个背景"
  }
}
