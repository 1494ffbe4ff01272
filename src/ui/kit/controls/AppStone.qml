import QtQuick
import Client.Kit

// A stone away from the board. A ring keeps it apart from a ground of its own colour.
Item {
  id: root
  property string source: ""
  property int size: 22
  width: size
  height: size
  Rectangle {
    visible: root.source.endsWith(Theme.dark ? "black" : "white")
    anchors { fill: parent; margins: Theme.dark ? -1 : 0 }
    radius: width / 2
    color: Theme.softInk
    opacity: Theme.dark ? 1 : 0.4
  }
  PictureItem { anchors.fill: parent; source: root.source }
}
