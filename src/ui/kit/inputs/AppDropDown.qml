import QtQuick
import QtQuick.Templates as T
import Client.Kit

// The current choice; a press opens the others. The arrow keys choose without opening.
AppPressable {
  id: root
  property string placeholder: ""
  readonly property UIDropDown list: part as UIDropDown
  label: part && part.text !== "" ? part.text : placeholder
  role: Accessible.ComboBox
  implicitWidth: 160
  implicitHeight: Theme.controlHeight
  onClicked: if (list) list.open = !list.open
  onVisibleChanged: if (list && !visible) list.open = false
  Keys.onUpPressed: if (list) list.Select(list.curIndex - 1)
  Keys.onDownPressed: if (list) list.Select(list.curIndex + 1)

  Rectangle {
    anchors.fill: parent
    radius: Theme.radius
    opacity: root.enabled ? 1 : 0.6
    color: root.pressed ? Theme.pressed : root.hovered ? Theme.hovered : Theme.raised
    border.color: choices.visible ? Theme.accentText : Theme.line
  }
  AppImage {
    id: logo
    anchors.verticalCenter: parent.verticalCenter
    x: Theme.gap
    width: 20
    height: 20
    visible: source !== ""
    source: root.part ? root.part.sprite : ""
  }
  AppText {
    anchors { verticalCenter: parent.verticalCenter; left: parent.left; right: arrow.left; rightMargin: Theme.step
              leftMargin: logo.visible ? logo.x + logo.width + Theme.step * 2 : Theme.gap }
    text: root.label
    color: root.enabled && root.part && root.part.text !== "" ? Theme.ink : Theme.softInk
  }
  AppIcon {
    id: arrow
    anchors { verticalCenter: parent.verticalCenter; right: parent.right; rightMargin: Theme.gap }
    name: "down"
    size: 16
    color: Theme.softInk
    rotation: choices.visible ? 180 : 0
    Behavior on rotation { NumberAnimation { duration: Theme.quick } }
  }

  T.Popup {
    id: choices
    // Above where there is no room below: over the button it would take the second half of a double click for a choice.
    readonly property bool above: {
      const top = visible ? root.mapToItem(null, 0, 0).y : 0
      const needed = height + Theme.step + margins
      return top + root.height + needed > root.Window.height && top > needed
    }
    y: above ? -height - Theme.step : root.height + Theme.step
    width: root.width
    height: Math.min(rows.contentHeight + 2 * padding, 320)
    padding: Theme.step
    margins: Theme.step * 2
    focus: true
    modal: true  // or the wheel would scroll what lies below it
    visible: !!root.list && root.list.open
    closePolicy: T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutside
    onClosed: if (root.list) root.list.open = false
    onOpened: {
      rows.currentIndex = root.list.curIndex
      rows.positionViewAtIndex(rows.currentIndex, ListView.Contain)
    }
    background: Rectangle { radius: Theme.radius; color: Theme.panel; border.color: Theme.line }
    ListView {
      id: rows
      anchors.fill: parent
      model: choices.visible && root.list ? root.list.items : null
      clip: true
      focus: true
      boundsBehavior: Flickable.StopAtBounds
      highlightMoveDuration: 0
      T.ScrollBar.vertical: AppScrollBar {}
      Keys.onReturnPressed: root.list.Select(currentIndex)
      Keys.onEnterPressed: root.list.Select(currentIndex)
      Keys.onSpacePressed: root.list.Select(currentIndex)
      delegate: AppRow {
        required property var row
        required property int index
        width: rows.width
        implicitHeight: Theme.phone ? 44 : 36
        focusable: false
        showFocus: false
        selected: ListView.isCurrentItem
        label: row.des
        onClicked: root.list.Select(index)
        AppText {
          anchors.verticalCenter: parent.verticalCenter
          width: parent.width
          text: row.des
          color: index === root.list.curIndex ? Theme.accentText : Theme.ink
        }
      }
    }
  }
}
