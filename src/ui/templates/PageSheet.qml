import QtQuick
import Client.Kit
import Client.Ui

// A page that is one sheet of paper: in the middle of its tab, and on phones the whole screen, below a PageHeader
// when it has a title.
AppPanel {
  id: root
  required property UIBase view
  property string title: ""
  default property alias content: inside.data
  readonly property int margin: view.phone ? Theme.step * 2 : Theme.blockGap
  parent: view
  anchors.horizontalCenter: parent.horizontalCenter
  y: view.phone ? 0 : Theme.blockGap
  width: view.phone ? view.width : Math.min(1000, view.width - 2 * Theme.blockGap)
  height: view.height - 2 * y
  radius: view.phone ? 0 : Theme.panelRadius
  frame: view.phone ? Theme.panel : Theme.line
  padding: 0

  contentItem: Item {
    PageHeader {
      id: header
      view: root.view
      title: root.title
      visible: root.view.phone && root.title !== ""
      }
    AppLine { visible: header.visible; width: parent.width; anchors.bottom: header.bottom }
    Item {
      id: inside
      anchors { fill: parent; margins: root.margin
                topMargin: header.visible ? header.height : root.view.phone ? 0 : Theme.step * 2 }
    }
  }
}
