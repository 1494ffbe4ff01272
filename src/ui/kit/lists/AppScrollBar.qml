import QtQuick
import QtQuick.Templates as T
import Client.Kit

// Thin, and only there while there is something to scroll.
T.ScrollBar {
  id: root
  implicitWidth: Theme.phone ? 7 : 10
  implicitHeight: implicitWidth
  padding: 2
  minimumSize: 0.08
  visible: size < 1 && policy !== T.ScrollBar.AlwaysOff
  contentItem: Rectangle {
    radius: 3
    color: Theme.softInk
    opacity: root.pressed ? 0.7 : root.hovered ? 0.55 : 0.3
    Behavior on opacity { NumberAnimation { duration: Theme.quick } }
  }
}
