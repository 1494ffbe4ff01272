import QtQuick
import Client.Kit
import Client.Ui

// Clock, connection and battery.
Row {
  id: root
  required property DeviceState part
  visible: part.visible
  spacing: Theme.step * 2
  AppText {
    anchors.verticalCenter: parent.verticalCenter
    part: root.part.textTime
    font.pixelSize: Theme.noteSize
  }
  Row {
    anchors.verticalCenter: parent.verticalCenter
    height: 12
    spacing: 2
    Repeater {
      model: 4
      Rectangle {
        required property int index
        anchors.bottom: parent.bottom
        width: 3
        height: 3 + 3 * index
        radius: 1
        color: index < root.part.bars ? Theme.ink : Theme.line
      }
    }
  }
  Rectangle {
    anchors.verticalCenter: parent.verticalCenter
    width: 24
    height: 12
    radius: 3
    color: "transparent"
    border.color: Theme.ink
    Rectangle {
      x: 2
      y: 2
      width: (parent.width - 4) * root.part.imagePower.fillAmount
      height: parent.height - 4
      radius: 1
      color: root.part.imagePower.fillAmount > 0.2 ? Theme.ink : Theme.accent
    }
  }
}
