import QtQuick
import Client.Kit

// A row of a list that can be pressed. Its content is laid out inside the margins, and so beside the scroll bar.
AppPressable {
  id: root
  property bool selected: false
  property real margin: Theme.step * 2
  default property alias content: inside.data
  width: ListView.view ? ListView.view.width : implicitWidth
  implicitHeight: 48
  role: Accessible.ListItem
  focusMargin: 0

  Rectangle {
    anchors.fill: parent
    radius: Theme.radius
    color: root.pressed ? Theme.pressed : root.hovered || root.selected ? Theme.hovered : "transparent"
  }
  Item {
    id: inside
    anchors { fill: parent; leftMargin: root.margin
              rightMargin: root.margin + (Theme.phone || !root.ListView.view ? 0 : Theme.step) }
  }
}
