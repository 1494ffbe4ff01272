import QtQuick
import Client.Kit

// Shows where the keyboard is. Fills its parent.
Rectangle {
  property bool shown: false
  anchors.fill: parent
  anchors.margins: -3
  radius: Theme.radius + 3
  color: "transparent"
  border.width: 2
  border.color: Theme.accentText
  visible: shown
}
