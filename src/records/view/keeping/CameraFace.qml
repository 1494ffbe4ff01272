import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Records

// The camera's picture, on which the recorder drags the four corners onto those of the board.
Rectangle {
  id: root
  required property VideoEntry entry
  readonly property CameraDeviceController camera: entry.camera
  readonly property bool filming: camera.hasPicture
  color: Theme.window

  MouseArea { anchors.fill: parent; onWheel: {} }  // the board lies below
  ColumnLayout {
    anchors { fill: parent; margins: Theme.gap }
    spacing: Theme.gap
    RowLayout {
      AppButton { part: root.entry.closeBtn; icon: "close"; kind: "quiet"; hint: "退出记谱" }
      AppText { text: "框选棋盘"; font.pixelSize: Theme.nameSize; font.bold: true; Layout.fillWidth: true }
    }
    Item {
      id: area
      readonly property real zoom: root.filming ? Math.min(width / root.camera.realSize.width, height / root.camera.realSize.height) : 0
      Layout.fillWidth: true
      Layout.fillHeight: true
      AppBusy { anchors.centerIn: parent; visible: !root.filming && !root.camera.isMissing }
      AppText { anchors.centerIn: parent; visible: root.camera.isMissing; text: "没有可用的摄像头，这盘棋可以人工记谱。"; ink: Theme.softInk }
      PictureItem {
        id: picture
        anchors.centerIn: parent
        visible: root.filming
        width: root.camera.realSize.width * area.zoom
        height: root.camera.realSize.height * area.zoom
        image: root.camera.CameraPicture
        stretch: true
        Repeater {
          model: root.camera.corners.length
          Item {
            id: corner
            required property int index
            readonly property point at: root.camera.corners[index] ?? Qt.point(0, 0)
            readonly property point next: root.camera.corners[(index + 1) % 4] ?? at
            readonly property real dx: (next.x - at.x) * picture.width
            readonly property real dy: (next.y - at.y) * picture.height
            readonly property color ink: Qt.rgba(1, 235 / 255, 4 / 255, 1)  // seen on any table, in either theme
            x: at.x * picture.width
            y: at.y * picture.height
            Rectangle {
              y: -1
              width: Math.hypot(corner.dx, corner.dy)
              height: 2
              color: corner.ink
              antialiasing: true
              transformOrigin: Item.Left
              rotation: Math.atan2(corner.dy, corner.dx) * 180 / Math.PI
            }
            Rectangle {
              anchors.centerIn: parent
              width: 28
              height: 28
              radius: 14
              color: Theme.mask
              border { color: corner.ink; width: 2 }
            }
          }
        }
        MouseArea {
          anchors.fill: parent
          onPositionChanged: mouse => root.camera.Drag(mouse.x / width, mouse.y / height)
        }
      }
    }
    AppText {
      visible: root.filming
      text: "固定好设备，把四个圆点拖到棋盘的四个角上。"
      ink: Theme.softInk
      horizontalAlignment: Text.AlignHCenter
      Layout.fillWidth: true
    }
    AppButton {
      part: root.entry.ConfirmBtn
      text: root.camera.isMissing ? "人工记谱" : "开始视频记谱"
      kind: "main"
      Layout.fillWidth: true
      Layout.maximumWidth: 400
      Layout.alignment: Qt.AlignHCenter
    }
  }
}
