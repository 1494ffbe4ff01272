import QtQuick
import Client.Kit
import Client.GameView

// Put it inside the GoBoard: AdviceMarksLayer { board: view.chessBoard; part: view.gamingTry.tuiJianPointPool }
Item {
  id: root
  required property ChessBoardBase board
  required property AdviceMarks part

  visible: part.visible

  Repeater {
    model: root.part
    Item {
      id: mark
      required property var row
      required property int index
      readonly property bool played: row.kind === AdviceMarks.Played
      BoardMark {
        board: root.board
        column: mark.row.column
        row: mark.row.row
        AdviceStone {
          black: mark.row.black
          recommended: !mark.played
          letter: mark.played ? "S" : mark.row.kind === AdviceMarks.Both ? "SJ" : "J"
        }
        AppPressable {
          anchors { fill: parent; margins: Theme.phone ? -Theme.step : 0 }
          hint: mark.played ? "实战" : "查看推荐的变化"
          onClicked: root.part.Press(mark.index)
        }
      }
    }
  }
}
