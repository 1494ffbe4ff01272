import QtQuick
import Client.Kit
import Client.Players

AppGrid {
  id: root
  cellHeight: 76
  delegate: Item {
    id: cell
    required property var row
    readonly property ConcernItem item: row.item || null
    width: root.cellWidth
    height: root.cellHeight

    AppPressable {
      id: card
      anchors { fill: parent; margins: Theme.step }
      part: cell.item ? cell.item.btn : null
      label: name.shown
      focusMargin: 0
      Rectangle {
        anchors.fill: parent
        radius: Theme.panelRadius
        color: card.pressed ? Theme.pressed : card.hovered ? Theme.hovered : Theme.panel
        border.color: Theme.line
      }
      AppHead {
        id: head
        anchors { left: parent.left; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        part: cell.item ? cell.item.imgHead : null
        name: name.shown
      }
      Column {
        anchors { left: head.right; right: state.left; margins: Theme.gap; verticalCenter: parent.verticalCenter }
        Row {
          spacing: Theme.step * 2
          AppText {
            id: name
            part: cell.item ? cell.item.textName : null
            width: Math.min(implicitWidth, parent.parent.width - 28)
            font.pixelSize: Theme.nameSize
            font.bold: true
          }
          AppImage { part: cell.item ? cell.item.imgHonor : null; width: 20; height: 20; anchors.verticalCenter: parent.verticalCenter }
        }
        AppText { part: cell.item ? cell.item.textGrade : null; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
      }
      AppText {
        id: state
        anchors { right: parent.right; rightMargin: Theme.blockGap; verticalCenter: parent.verticalCenter }
        part: cell.item ? cell.item.textState : null
        font.pixelSize: Theme.secondarySize
      }
    }
  }
}
