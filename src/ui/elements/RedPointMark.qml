import QtQuick
import Client.Kit
import Client.Ui

// Draws a RedPoint, with its count when it has one.
Rectangle {
  id: root
  required property RedPoint part
  readonly property bool counted: part.text !== ""
  visible: part.visible
  implicitWidth: counted ? Math.max(16, number.implicitWidth + 8) : 8
  implicitHeight: counted ? 16 : 8
  radius: height / 2
  color: Theme.accent
  AppText {
    id: number
    anchors.centerIn: parent
    text: root.part.text
    color: Theme.onFill
    font.pixelSize: Theme.noteSize - 1
  }
}
