import QtQuick
import Client.Kit

// One entry of a chart's legend: a spot of colour, or a short line, and what it stands for.
Row {
  id: root
  property color color: Theme.blackStone
  property bool line: false
  property string text: ""

  spacing: Theme.step

  Rectangle {
    anchors.verticalCenter: parent.verticalCenter
    width: root.line ? 14 : 10
    height: root.line ? 2 : 10
    radius: height / 2
    color: root.color
    border { width: root.line ? 0 : 1; color: Theme.softInk }
  }
  AppText { text: root.text; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
}
