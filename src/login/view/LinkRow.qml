import QtQuick
import Client.Kit

// A document to read, as a row.
AppPressable {
  id: root
  property string text: ""
  label: text
  implicitHeight: Theme.controlHeight
  Rectangle {
    anchors.fill: parent
    radius: Theme.radius
    color: root.pressed ? Theme.pressed : root.hovered ? Theme.hovered : Theme.raised
  }
  AppText {
    anchors { verticalCenter: parent.verticalCenter; left: parent.left; leftMargin: Theme.gap }
    text: root.text
  }
  AppIcon {
    anchors { verticalCenter: parent.verticalCenter; right: parent.right; rightMargin: Theme.gap }
    name: "forward"
    size: 16
    color: Theme.softInk
  }
}
