import QtQuick
import Client.Kit
import Client.GameView

// The board of a lesson: LessonBoard { part: view.chessBoard }. Captured stones slide below the stone that took them.
GoBoard {
  id: root
  readonly property ChessBoardTeach lesson: part as ChessBoardTeach

  BoardMark {  // at the first point; the others are counted from it
    board: root.part
    Repeater {
      id: taken
      model: root.lesson ? root.lesson.takenStones : null
      Item {
        id: stone
        required property var row
        width: root.cell
        height: root.cell
        x: row.column * root.cell
        y: row.row * root.cell
        BoardStone { black: stone.row.black }
        SequentialAnimation {
          running: true
          NumberAnimation { target: stone; property: "scale"; to: 1.2; duration: 300 }
          PauseAnimation { duration: 100 }
          ParallelAnimation {
            NumberAnimation { target: stone; property: "x"; to: stone.row.toColumn * root.cell; duration: 1000 }
            NumberAnimation { target: stone; property: "y"; to: stone.row.toRow * root.cell; duration: 1000 }
            NumberAnimation { target: stone; property: "scale"; to: 1; duration: 1000 }
          }
        }
      }
    }
  }
  Repeater {  // the stone that took them, once more above them
    model: taken.count > 0 ? 1 : 0
    BoardMark {
      readonly property UIRows stones: root.lesson.takenStones
      board: root.part
      column: stones.Value(0, "toColumn")
      row: stones.Value(0, "toRow")
      BoardStone { black: !parent.stones.Value(0, "black") }
    }
  }
}
