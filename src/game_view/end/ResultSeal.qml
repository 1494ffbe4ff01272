import QtQuick
import Client.Kit

// Won, lost or drawn, as a stamp.
Rectangle {
  id: root
  required property UIPart win
  required property UIPart lose
  required property UIPart draw
  readonly property bool won: win.visible
  visible: won || lose.visible || draw.visible
  implicitWidth: 72
  implicitHeight: 72
  radius: width / 2
  color: won ? Theme.good : "transparent"
  border { width: 2; color: won ? Theme.good : Theme.softInk }
  AppText {
    anchors.centerIn: parent
    text: root.won ? qsTr("胜") : root.lose.visible ? qsTr("负") : qsTr("和")
    color: root.won ? Theme.onFill : Theme.softInk
    font.pixelSize: root.width * 0.45
    font.bold: true
  }
}
