import QtQuick
import Client.Kit
import Client.Ui

// One tab in the title bar; the one on show is one piece with the page below it.
AppPressable {
  id: root
  required property UIPageTabItem item
  readonly property bool on: item.togTab.isOn
  height: 36
  part: item.togTab
  label: item.textTitle.text
  role: Accessible.PageTab
  Accessible.checked: on
  onClicked: item.togTab.Press()
  onRightClicked: item.RightClick()
  onHoveredChanged: hovered ? item.PointerEnter() : item.PointerExit()

  Item {
    anchors.fill: parent
    clip: true
    Rectangle {
      width: parent.width
      height: parent.height + radius
      radius: Theme.radius
      color: root.on ? Theme.window : root.hovered ? Theme.hovered : "transparent"
    }
  }
  AppText {
    anchors { left: parent.left; leftMargin: 14; verticalCenter: parent.verticalCenter
              right: close.visible ? close.left : parent.right; rightMargin: 4 }
    part: root.item.textTitle
    ink: root.on ? Theme.ink : Theme.softInk
  }
  AppButton {
    id: close
    anchors { right: parent.right; rightMargin: 6; verticalCenter: parent.verticalCenter }
    part: root.item.btnClose
    width: 24
    height: 24
    iconSize: 16
    kind: "quiet"
    icon: "close"
    hint: "关闭"
    focusable: false
  }
}
