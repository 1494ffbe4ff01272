import QtQuick
import Client.Kit
import Client.GameView

// A stone that isn't played yet, with a letter and, when the AI recommends it, a ring. Fills its place.
Item {
  id: root
  property bool black: true
  property bool recommended: true
  property string letter: "J"

  anchors.fill: parent

  Rectangle {
    visible: root.recommended
    anchors { fill: parent; margins: -2 }
    radius: width / 2
    color: Theme.good
  }
  Item {
    anchors { fill: parent; margins: root.recommended ? 1 : 0 }
    opacity: root.recommended ? 1 : 0.65
    BoardStone { black: root.black }
  }
  AppText {
    anchors.centerIn: parent
    text: root.letter
    color: root.black ? Theme.whiteStone : Theme.blackStone
    font.pixelSize: Math.max(1, root.height * (root.letter.length > 1 ? 0.45 : 0.58))
    font.bold: true
  }
}
