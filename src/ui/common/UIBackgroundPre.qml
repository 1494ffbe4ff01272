import QtQuick
import Client.Kit
import Client.Ui
import Client.Common

UIBackgroundPreView {
  id: view
  AppImage { part: view.imageBg; anchors.fill: parent; cover: true }
  PageHeader { view: view; title: "背景预览" }
}
