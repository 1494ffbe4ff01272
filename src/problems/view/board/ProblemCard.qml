import QtQuick
import Client.Kit
import Client.Problems

// A problem in a grid: its picture, and below it what is put inside. `row` has `url` and may have `changedAt`.
Item {
  id: card
  required property var row
  required property int index
  property bool marked: false
  property alias label: face.label
  default property alias caption: foot.data
  signal opened
  width: (GridView.view as AppGrid).cellWidth
  height: (GridView.view as AppGrid).cellHeight
  onRowChanged: if (row) thumbnail.Load(row.url || "", row.changedAt || 0)

  ProblemThumbnail { id: thumbnail }
  AppPressable {
    id: face
    anchors { fill: parent; margins: Theme.phone ? Theme.step : Theme.step * 2 }
    onClicked: card.opened()
    Rectangle {
      anchors.fill: parent
      radius: Theme.radius
      color: face.pressed ? Theme.pressed : face.hovered ? Theme.hovered : Theme.panel
      border { width: card.marked ? 2 : 1; color: card.marked ? Theme.accent : Theme.line }
    }
    PictureItem {
      id: picture
      x: Theme.phone ? Theme.step : Theme.step * 2
      y: x
      width: parent.width - 2 * x
      height: width
      image: thumbnail
      AppIcon { visible: !picture.found; anchors.centerIn: parent; name: "problem"; size: 32; color: Theme.line }
    }
    Item {
      id: foot
      anchors { top: picture.bottom; bottom: parent.bottom; left: picture.left; right: picture.right }
    }
  }
}
