import QtQuick
import Client.Kit

// A QR code with the white margin that readers need, in both styles.
Rectangle {
  id: root
  required property UIImage part
  visible: part.visible
  height: width
  radius: Theme.radius
  color: Theme.onFill
  border.color: Theme.line
  AppImage { part: root.part; anchors { fill: parent; margins: Math.round(root.width / 16) } }
}
