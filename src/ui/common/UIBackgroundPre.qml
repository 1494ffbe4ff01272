import QtQuick
import Client.Kit
import Client.Ui
import Client.Common

UIBackgroundPreView {
  id: view
  AppImage { part: view.imageBg; anchors.fill: parent; cover: true }
  Rectangle { anchors.fill: header; color: Theme.window }
  PageHeader { id: header; view: view; title: "背景预览" }
}
