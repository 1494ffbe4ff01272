import QtQuick
import Client.Kit

// Won, lost or drawn, as a stamp. A win is pressed onto the page, and a ring spreads from it.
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
  Rectangle {
    id: ring
    anchors.fill: parent
    radius: width / 2
    color: "transparent"
    border { width: 2; color: Theme.good }
    opacity: 0
  }
  Timer {  // the parts are all shown until the view has said how the game went
    interval: 0
    running: root.won && root.visible
    onTriggered: stamping.restart()
  }
  SequentialAnimation {
    id: stamping
    NumberAnimation { target: root; property: "scale"; from: 1.6; to: 1; duration: Theme.slow; easing.type: Easing.InQuad }
    ParallelAnimation {
      NumberAnimation { target: ring; property: "scale"; from: 1; to: 1.7; duration: 3 * Theme.slow; easing.type: Easing.OutQuad }
      NumberAnimation { target: ring; property: "opacity"; from: 0.8; to: 0; duration: 3 * Theme.slow }
    }
  }
  AppText {
    anchors.centerIn: parent
    text: root.won ? "胜" : root.lose.visible ? "负" : "和"
    color: root.won ? Theme.onFill : Theme.softInk
    font.pixelSize: root.width * 0.45
    font.bold: true
  }
}
