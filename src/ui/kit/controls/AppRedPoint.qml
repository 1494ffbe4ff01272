import QtQuick
import Client.Kit

// Something new waits here; with a count above 0, how much.
Rectangle {
  property int count: 0
  property int most: 99
  implicitWidth: count > 0 ? Math.max(16, number.implicitWidth + 8) : 8
  implicitHeight: count > 0 ? 16 : 8
  radius: height / 2
  color: Theme.accent
  AppText {
    id: number
    anchors.centerIn: parent
    visible: parent.count > 0
    text: parent.count > parent.most ? parent.most + "+" : parent.count
    color: Theme.onFill
    font.pixelSize: 11
  }
}
