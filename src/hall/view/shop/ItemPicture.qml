import QtQuick
import Client.Kit

// An item on its tile: a head fills it, an icon or a badge stands in its middle.
Rectangle {
  id: root
  property string source: ""
  property UIImage image: null
  readonly property bool head: source.startsWith("DefaultAvatar/")
  width: 56
  height: width
  radius: Theme.panelRadius
  color: Theme.raised
  border.color: Theme.line
  PictureItem {
    anchors { fill: parent; margins: root.head ? 0 : Math.round(root.width * 0.22) }
    source: root.source
    image: root.image
    radius: root.head ? root.radius : 0
    tint: root.source === "coin" ? Theme.warningText : Theme.softInk
  }
}
