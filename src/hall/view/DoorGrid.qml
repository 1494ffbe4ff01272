import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

// The doors to the features, in rows. What has no room waits behind "更多", which stays in its place when it is open.
Item {
  id: grid
  required property UIMainPageBase view
  property int columns: 3
  property real cellHeight: 84
  property bool bar: false  // at the foot of the screen: bare icons, and further rows open above the first
  readonly property int shown: view.toggleMore.isOn ? view.funcBtns.count + 1 : Math.min(view.funcBtns.count, view.cells)
  readonly property int rows: Math.ceil(shown / columns)
  implicitHeight: rows * cellHeight

  component Tile: AppPressable {
    id: tile
    property int place: 0
    property string icon: ""
    default property alias point: corner.data
    readonly property int line: Math.floor(place / grid.columns)
    x: (place % grid.columns) * width
    y: Math.round((!grid.bar ? line : line === 0 ? grid.rows - 1 : line - 1) * height)
    width: Math.floor(grid.width / grid.columns)
    height: grid.cellHeight
    focusMargin: 0
    Column {
      anchors.centerIn: parent
      spacing: grid.bar ? 0 : Math.round(ground.height / 10)
      Rectangle {
        id: ground
        anchors.horizontalCenter: parent.horizontalCenter
        width: grid.bar ? 48 : height
        height: grid.bar ? 32 : Math.min(56, 2 * Math.round(grid.cellHeight * 0.27))
        radius: Theme.panelRadius
        color: tile.pressed ? Theme.pressed : tile.hovered ? Theme.hovered : grid.bar ? Theme.panel : Theme.raised
        border { width: grid.bar ? 0 : 1; color: Theme.line }
        Behavior on color { ColorAnimation { duration: Theme.quick } }
        AppIcon {
          anchors.centerIn: parent
          name: tile.icon
          size: grid.bar ? 24 : 2 * Math.round(ground.height / 4)
          color: Theme.ink
        }
        Item { id: corner; x: ground.width - (grid.bar ? 14 : 8); y: grid.bar ? 0 : -2 }
      }
      AppText {
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(implicitWidth, tile.width - Theme.step)
        text: tile.label
        font.pixelSize: grid.bar ? Theme.noteSize : grid.cellHeight > 96 ? Theme.textSize : Theme.secondarySize
      }
    }
  }
  Repeater {
    model: grid.view.funcBtns
    Tile {
      id: door
      required property HallDoor row
      required property int index
      part: row
      icon: row.sprite
      place: grid.view.toggleMore.visible && index >= grid.view.morePlace ? index + 1 : index
      AppRedPoint { visible: door.row.redPoint; count: door.row.unread }
    }
  }
  Tile {
    part: grid.view.toggleMore
    label: grid.view.toggleMore.isOn ? "收起" : "更多"
    icon: !grid.view.toggleMore.isOn ? "more" : grid.bar ? "down" : "up"
    place: grid.view.morePlace
    onClicked: grid.view.toggleMore.Press()
    Item {
      visible: !grid.view.toggleMore.isOn  // then the doors show it themselves
      RedPointMark { part: grid.view.pointMore }
    }
  }
}
