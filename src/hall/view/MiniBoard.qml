import QtQuick
import Client.Kit

// A small board with a position to look at. Stones are named by column and row: "dd dp".
Item {
  id: board
  property int lines: 19
  property string black: ""
  property string white: ""
  readonly property real cell: width / (lines + 0.2)
  readonly property real edge: cell * 0.6
  readonly property var stars: lines === 19 ? [3, 9, 15] : lines === 13 ? [3, 6, 9] : [2, 4, 6]
  height: width
  function at(line) { return Math.round(edge + line * cell) }

  PictureItem {
    anchors.fill: parent
    source: "Board/wood"
    stretch: true
    radius: Theme.radius
  }
  Repeater {
    model: board.lines * 2
    Rectangle {
      required property int index
      readonly property bool upright: index >= board.lines
      readonly property int line: index % board.lines
      readonly property int span: board.at(board.lines - 1) - board.at(0) + 1
      x: board.at(upright ? line : 0)
      y: board.at(upright ? 0 : line)
      width: upright ? 1 : span
      height: upright ? span : 1
      color: Theme.boardLine
      opacity: board.cell < 6 ? 0.4 : 0.75
    }
  }
  Repeater {
    model: 9
    Rectangle {
      required property int index
      width: Math.max(3, Math.round(board.cell * 0.22 / 2) * 2 + 1)
      height: width
      radius: width / 2
      color: Theme.boardLine
      x: board.at(board.stars[index % 3]) - (width - 1) / 2
      y: board.at(board.stars[Math.floor(index / 3)]) - (width - 1) / 2
    }
  }
  Repeater {
    id: stones
    readonly property int blacks: board.black.split(" ").length
    model: (board.black + " " + board.white).split(" ")
    PictureItem {
      required property string modelData
      required property int index
      source: index < stones.blacks ? "Board/black" : "Board/white"
      width: board.cell * 0.98
      height: width
      x: board.at(modelData.charCodeAt(0) - 97) + 0.5 - width / 2
      y: board.at(modelData.charCodeAt(1) - 97) + 0.5 - height / 2
    }
  }
}
