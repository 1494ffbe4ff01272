import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

// The doors to the features, in rows. What has no room waits behind "更多", which keeps its cell when it is open.
Item {
  id: grid
  required property UIMainPageBase view
  property int mostColumns: 3
  readonly property int columns: Math.max(1, Math.min(mostColumns, view.funcBtns.count))
  property int cellHeight: 84
  readonly property real cellWidth: width / columns
  readonly property int shown: view.toggleMore.isOn ? view.funcBtns.count + 1 : Math.min(view.funcBtns.count, view.cells)
  readonly property int foldedHeight: Math.ceil(Math.min(view.funcBtns.count, view.cells) / columns) * cellHeight
  implicitHeight: Math.ceil(shown / columns) * cellHeight

  component Tile: AppPressable {
    id: tile
    property int place: 0
    property string name: ""
    property string icon: ""
    label: name
    x: (place % grid.columns) * grid.cellWidth
    y: Math.floor(place / grid.columns) * grid.cellHeight
    width: grid.cellWidth
    height: grid.cellHeight
    focusMargin: -6
    Rectangle {
      id: ground
      width: 44
      height: 44
      radius: Theme.panelRadius
      anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: Theme.step * 2 }
      color: tile.pressed ? Theme.pressed : tile.hovered ? Theme.hovered : Theme.raised
      border.color: Theme.line
      AppIcon { anchors.centerIn: parent; name: tile.icon; size: 22; color: Theme.accentText }
    }
    AppText {
      anchors { horizontalCenter: parent.horizontalCenter; top: ground.bottom; topMargin: Theme.step + 2 }
      width: Math.min(implicitWidth, parent.width - 4)
      text: tile.name
      font.pixelSize: Theme.secondarySize
    }
  }
  Repeater {
    model: grid.view.funcBtns
    Tile {
      required property HallDoor row
      required property int index
      part: row
      name: row.text
      icon: row.sprite
      place: grid.view.toggleMore.visible && index >= grid.view.morePlace ? index + 1 : index
      AppRedPoint { visible: parent.row.redPoint; count: parent.row.unread; x: parent.width / 2 + 14; y: 4 }
    }
  }
  Tile {
    part: grid.view.toggleMore
    name: grid.view.toggleMore.isOn ? qsTr("收起") : qsTr("更多")
    icon: grid.view.toggleMore.isOn ? "up" : "more"
    place: grid.view.morePlace
    onClicked: grid.view.toggleMore.Press()
    Item {
      visible: !grid.view.toggleMore.isOn  // then the doors show it themselves
      RedPointMark { part: grid.view.pointMore; x: grid.cellWidth / 2 + 14; y: 4 }
    }
  }
  Item {  // without a size, so that every press lies outside of it
    visible: grid.view.toggleMore.isOn
    HideOnClickOutside { scrollWheel: false; onPressedOutside: grid.view.DelayCloseTogMore() }
  }
}
