import QtQuick
import Client.Kit
import Client.ServiceDesk

// Draws a ChatVideoPlayer in its own size, or smaller where it would not fit `room`.
AppPressable {
  id: root
  required property ChatVideoPlayer player
  property size room: Qt.size(300, 300)
  readonly property bool known: !!player && player.size.width > 0
  readonly property real fit: known ? Math.min(1, room.width / player.size.width, room.height / player.size.height) : 1

  part: player ? player.BtnSlef : null
  width: known ? player.size.width * fit : 160
  height: known ? player.size.height * fit : 90

  AppImage { part: root.player ? root.player.image : null; anchors.fill: parent }
  AppText {
    anchors.centerIn: parent
    ink: Theme.softInk
    text: !root.player ? ""
          : root.player.NoneImg.visible ? "文件无法显示"
          : root.player.LoadImg.visible ? "正在载入 " + Math.round(100 * root.player.LoadImg.fillAmount) + "%" : ""
  }
  Rectangle {
    anchors.centerIn: parent
    visible: !!root.player && root.player.pauseImg.visible
    width: Theme.mainHeight
    height: width
    radius: width / 2
    color: Theme.tip
    AppIcon { anchors.centerIn: parent; name: "play"; color: Theme.onTip }
  }
  Rectangle {
    visible: upload.text !== ""
    anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    height: upload.height + Theme.step * 2
    color: Theme.tip
    AppText {
      id: upload
      anchors.centerIn: parent
      text: root.player ? root.player.textUpload.text : ""
      color: Theme.onTip
      font.pixelSize: Theme.noteSize
    }
  }
}
