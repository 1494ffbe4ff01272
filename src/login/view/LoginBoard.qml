import QtQuick
import Client.Kit

// A corner of a board in the middle of a game, as the picture of the login page. It shows as many points as fit.
Item {
  id: root
  property real spacing: 52
  property real margin: Math.round(spacing * 0.8)  // a thin line between two pixels may not be drawn
  clip: true

  AppImage { anchors.fill: parent; fallback: "Board/wood"; cover: true }

  readonly property int columns: Math.ceil((width - margin) / spacing) + 1
  readonly property int rows: Math.ceil((height - margin) / spacing) + 1
  Repeater {
    model: root.columns
    Rectangle {
      required property int index
      x: root.margin + index * root.spacing
      y: root.margin
      width: index === 0 ? 2 : 1
      height: root.height
      color: Theme.boardLine
    }
  }
  Repeater {
    model: root.rows
    Rectangle {
      required property int index
      x: root.margin
      y: root.margin + index * root.spacing
      width: root.width
      height: index === 0 ? 2 : 1
      color: Theme.boardLine
    }
  }
  Repeater {  // star points
    model: [[3, 3], [9, 3], [3, 9], [9, 9]]
    Rectangle {
      required property var modelData
      width: 7
      height: 7
      radius: 3.5
      x: root.margin + modelData[0] * root.spacing - 3
      y: root.margin + modelData[1] * root.spacing - 3
      color: Theme.boardLine
    }
  }
  Repeater {
    model: [[3, 3, "Board/black"], [2, 5, "Board/white"], [5, 2, "Board/black"], [2, 2, "Board/white"],
            [3, 2, "Board/black"], [2, 3, "Board/white"], [3, 5, "Board/black"], [2, 7, "Board/white"],
            [8, 3, "Board/black"], [9, 8, "Board/white"], [5, 9, "Board/white"], [10, 5, "Board/black"],
            [3, 10, "Board/white"]]
    AppImage {
      required property var modelData
      fallback: modelData[2]
      width: Math.round(root.spacing * 0.96)
      height: width
      x: Math.round(root.margin + modelData[0] * root.spacing - width / 2)
      y: Math.round(root.margin + modelData[1] * root.spacing - height / 2)
    }
  }
}
