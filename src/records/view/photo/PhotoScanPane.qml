import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Records

PhotoStage {
  id: root
  required property UIShowPhoto pane
  readonly property bool scanning: pane._Scanning.visible
  visible: pane.shown
  backPart: pane._CloseBtn

  square: AppImage {
    id: picture
    anchors.fill: parent
    part: root.pane._PicturePhoto
    radius: Theme.panelRadius
    Rectangle {
      id: line
      property real share
      visible: root.scanning
      y: share * (picture.height - height)
      width: picture.width
      height: 3
      color: Theme.accent
      NumberAnimation on share { running: line.visible; from: 0; to: 1; duration: 1600; loops: Animation.Infinite }
    }
  }

  AppText {
    text: root.scanning ? "正在识别…" : "就用这张照片？"
    font.pixelSize: Theme.phone ? Theme.titleSize : Theme.bigTitleSize
    font.bold: true
  }
  PhotoNote { text: root.scanning ? "正在寻找棋盘、辨认棋子，请稍候。" : "没有拍全或看不清时，请重拍。" }
  Item { Layout.fillHeight: true }
  PhotoNote { part: root.pane.remainLabel; horizontalAlignment: Text.AlignHCenter }
  RowLayout {
    spacing: Theme.gap
    AppButton {
      part: root.pane._ReTakeBtn
      text: "重拍"
      Layout.fillWidth: true
      Layout.preferredWidth: 1
      Layout.preferredHeight: Theme.mainHeight
    }
    AppButton {
      visible: root.pane._ImagePicker.visible
      part: root.pane._ShibieBtn
      text: root.pane.shibieLable.text
      kind: "main"
      Layout.fillWidth: true
      Layout.preferredWidth: 1
    }
  }
}
