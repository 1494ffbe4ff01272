import QtQuick
import Client.Kit

// Something new waits here; with a count above 0, how much.
Rectangle {
  property int count: 0
  property int most: 99
  property alias text: number.text
  implicitWidth: text !== "" ? Math.max(16, number.implicitWidth + 8) : 8
  implicitHeight: text !== "" ? 16 : 8
  radius: height / 2
  color: Theme.accent
  AppText {
    id: number
    anchors.centerIn: parent
    text: parent.count <= 0 ? "" : parent.count > parent.most ? parent.most + "+" : parent.count
    color: Theme.onFill
    font.pixelSize: Theme.noteSize - 1
  }
}
