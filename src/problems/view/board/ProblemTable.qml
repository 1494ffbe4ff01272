import QtQuick
import Client.Common
import Client.GameView
import Client.Kit
import Client.Ui

// How every problem screen is laid out. In a wide window the board fills the height and a column stands beside it:
// `head`, what is put inside (it gets the room that is left), `foot`. In a tall one the head is above the board and
// the rest below. `head` and `foot` are columns, and their children take `parent.width`. While a stone waits to be
// confirmed, the panel for that stands in the place of the foot. Below both is `way`, for what leads to another problem:
// whoever presses on where he confirmed his stones must not leave this one.
Item {
  id: root
  required property UIGamingViewBase view
  property string title: ""        // on phones
  property real leastBody: 0       // the height that what is put inside needs below the board
  property real wayHeight: 0       // kept free also while nothing is there
  property alias head: headColumn.data
  property alias foot: footColumn.data
  property alias way: wayItem.data
  property alias marks: board.marks  // above the stones
  default property alias body: middle.data

  readonly property bool wide: width > height
  readonly property real rim: view.phone ? 8 : Theme.blockGap
  readonly property real gap: view.phone ? 6 : Theme.gap
  readonly property real topY: view.phone ? header.height : 16
  readonly property real bottomY: height - (view.phone ? rim : 16)
  readonly property real boardSide: wide
    ? Math.min(bottomY - topY, width - 320 - 3 * rim)
    : Math.min(width - (view.phone ? 0 : 2 * rim), bottomY - topY - headColumn.height - leastBody - Theme.mainHeight - wayRoom - 3 * gap)
  readonly property real wayRoom: wayHeight > 0 ? wayHeight + gap : 0
  readonly property real columnWidth: wide ? Math.min(420, width - boardSide - 3 * rim) : width - 2 * rim
  readonly property real columnX: wide ? board.x + boardSide + rim : rim
  anchors.fill: parent

  PageHeader {
    id: header
    view: root.view
    title: root.title
    SettingBtn {}
  }
  Column { id: headColumn; x: root.columnX; y: root.topY; width: root.columnWidth; spacing: root.gap }
  GoBoard {
    id: board
    part: root.view.chessBoard
    x: (root.width - root.boardSide - (root.wide ? root.rim + root.columnWidth : 0)) / 2
    y: root.wide ? root.topY : headColumn.y + headColumn.height + root.gap
    width: root.boardSide
    height: root.boardSide
  }
  Item {
    id: middle
    x: root.columnX
    y: (root.wide ? headColumn.y + headColumn.height : board.y + board.height) + root.gap
    width: root.columnWidth
    height: (confirm.visible ? confirm.y : footColumn.y) - y - root.gap
  }
  Column {
    id: footColumn
    visible: !confirm.visible
    x: root.columnX
    y: wayItem.y + wayItem.height - root.wayRoom - height
    width: root.columnWidth
    spacing: root.gap
  }
  Item {
    id: wayItem
    x: root.columnX
    y: (root.wide ? board.y + board.height : root.bottomY) - height
    width: root.columnWidth
    height: root.wayHeight
  }
  ConfirmPanel {
    id: confirm
    part: root.view.chessBoard.bottomConfirmGo
    x: root.columnX
    y: footColumn.y + footColumn.height - height
    width: root.columnWidth
  }
}
