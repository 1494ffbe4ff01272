import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui

// The frame of the pages that list records: the phone's header, and a column that doesn't grow too wide.
Item {
  id: root
  required property UIBase view
  required property QuickMenu menu
  property alias title: header.title
  default property alias content: column.data

  anchors.fill: parent

  Rectangle { anchors.fill: parent; color: Theme.window }
  PageHeader { id: header; view: root.view }
  ColumnLayout {
    id: column
    anchors { top: header.bottom; topMargin: Theme.phone ? 0 : Theme.blockGap; bottom: parent.bottom; horizontalCenter: parent.horizontalCenter }
    width: Math.min(1240, root.width - (Theme.phone ? 2 * Theme.step : 2 * Theme.blockGap))
    spacing: Theme.step * 2
  }
  QuickMenuPanel { part: root.menu }
}
