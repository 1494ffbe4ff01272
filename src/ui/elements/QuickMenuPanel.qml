import QtQuick
import Client.Kit
import Client.Ui

// Draws a QuickMenu inside its own bounds; a press beside the menu closes it, as Escape does.
Item {
  id: root
  required property QuickMenu part
  anchors.fill: parent
  visible: part.visible
  z: 100

  MouseArea {
    anchors.fill: parent
    acceptedButtons: Qt.AllButtons
    onPressed: root.part.HideMenu()
  }
  EscapeKey { onPressed: root.part.HideMenu() }
  AppPanel {
    id: menu
    readonly property point place: root.part.KeepInside(root.part.centre, Qt.size(width, height),
                                                        Qt.size(root.width, root.height))
    x: place.x - width / 2
    y: place.y - height / 2
    padding: Theme.step
    contentItem: Column {
      Repeater {
        id: entries
        model: root.part.items
        AppRow {
          id: entry
          required property var row
          required property int index
          width: 168
          implicitHeight: Theme.touchSize
          onClicked: root.part.items.Press(index)
          AppText {
            anchors.verticalCenter: parent.verticalCenter
            width: parent.width
            text: entry.row.name
          }
        }
      }
    }
  }
}
