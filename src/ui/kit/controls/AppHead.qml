import QtQuick
import Client.Kit

// A player's head: the picture of a UIImage (or `source`), or the first letter of the name while there is none.
Item {
  id: root
  property UIImage part: null
  property string source: ""
  property string name: ""
  property int size: 48
  property int stone: 0  // 1 black, 2 white: the colour that the player has in the game
  implicitWidth: size
  implicitHeight: size
  width: size
  height: size
  visible: !part || part.visible
  Accessible.role: Accessible.Graphic
  Accessible.name: name

  Rectangle {
    anchors.fill: parent
    radius: width / 2
    color: Theme.dark ? Qt.lighter(Theme.line, 1.25) : Theme.line  // also on a row below the pointer
    AppText {
      anchors.centerIn: parent
      visible: !picture.found
      text: Array.from(root.name)[0] || ""
      font.pixelSize: Math.round(root.size * 0.42)
    }
  }
  PictureItem {
    id: picture
    anchors.fill: parent
    source: root.part && root.part.sprite !== "" ? root.part.sprite : root.source
    image: root.part
    cover: true
    round: true
  }
  AppStone {
    visible: root.stone > 0
    source: root.stone === 1 ? "Board/black" : root.stone === 2 ? "Board/white" : ""
    size: Math.round(root.size * 0.4)
    x: root.width - width + 3
    y: root.height - height + 3
  }
}
