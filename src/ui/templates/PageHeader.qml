import QtQuick
import Client.Kit
import Client.Ui

// The head of a page on phones: back, title, and what the page puts at its right. In the tabbed layout, where the
// tab says it all, it takes no room.
Item {
  id: root
  required property UIBase view
  property string title: ""
  property string note: ""  // a small line below the title
  property bool canGoBack: true
  default property alias content: right.data
  width: parent ? parent.width : 0
  height: view.phone ? 48 : 0
  visible: view.phone

  AppButton {
    visible: root.canGoBack
    anchors { left: parent.left; leftMargin: Theme.step; verticalCenter: parent.verticalCenter }
    kind: "quiet"
    icon: "back"
    hint: "返回"
    onClicked: root.view.Close()
  }
  AppText {
    id: heading
    x: ((right.x < parent.width / 2 + 100 ? right.x + 48 : parent.width) - width) / 2  // many buttons push it aside
    anchors.verticalCenter: parent.verticalCenter
    anchors.verticalCenterOffset: root.note !== "" ? -Theme.step * 2 : 0
    width: Math.min(implicitWidth, right.x - 48)
    text: root.view.mobileName !== "" ? root.view.mobileName : root.title
    font.pixelSize: Theme.nameSize
    font.bold: true
  }
  AppText {
    anchors { top: heading.bottom; topMargin: -2 }
    x: heading.x + (heading.width - width) / 2
    width: Math.min(implicitWidth, right.x - 48)
    text: root.note
    ink: Theme.softInk
    font.pixelSize: Theme.noteSize
  }
  Row {
    id: right
    anchors { right: parent.right; rightMargin: Theme.step * 2; verticalCenter: parent.verticalCenter }
  }
}
