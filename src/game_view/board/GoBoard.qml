import QtQuick
import Client.Kit
import Client.GameView

// A board with all that floats above it: GoBoard { part: view.chessBoard }. What is put inside lies above the stones;
// BoardMark places it at a point.
MovablePanel {
  id: root
  property ChessBoardBase part: null
  default property alias marks: above.data
  readonly property real cell: part ? part.cell : 0
  readonly property real grid: part ? part.grid : 0
  onPartChanged: if (part) part.place = root
  Component.onCompleted: if (part) part.place = root

  panel: ChessBoardItem {
    id: board
    part: root.part
    visible: !!root.part && root.part.shown
    AppFocusRing { shown: board.activeFocus && KitService.byKey }

    BoardMark {  // where a click would put a stone
      board: root.part
      marker: root.part ? root.part.goCurDropTip : null
      opacity: 0.65
      BoardStone { black: parent.marker && parent.marker.black }
    }
    Item {  // the preview of a stone
      visible: !!root.part && root.part.confirmLines.visible
      BoardMark {
        board: root.part
        marker: root.part ? root.part.confirmLines : null
        visible: !!root.part && root.part.linesCross.visible
        Repeater {
          model: 2
          Rectangle {
            readonly property bool down: index === 0
            width: down ? 1 : root.grid
            height: down ? root.grid : 1
            x: root.cell * (down ? 0.5 : 0.5 - parent.column)
            y: root.cell * (down ? 0.5 - parent.row : 0.5)
            color: Theme.accent
          }
        }
      }
      BoardMark {
        board: root.part
        marker: root.part ? root.part.goCurDropPiece : null
        BoardStone { black: parent.marker && parent.marker.black }
        Rectangle {
          anchors.centerIn: parent
          width: parent.width * 0.3
          height: width
          radius: width / 2
          color: Theme.accent
        }
      }
    }
    BoardMark {
      board: root.part
      marker: root.part ? root.part.goBanDrop : null
      AppIcon { anchors.fill: parent; name: "ban"; color: Theme.accent }
    }
    BoardMark {
      board: root.part
      marker: root.part ? root.part.fingerRect : null
      Rectangle {
        anchors.centerIn: parent
        width: Theme.touchSize * 1.5
        height: width
        radius: width / 2
        color: "transparent"
        border { width: 2; color: Theme.accent }
        opacity: 0.6
      }
    }
    Item { id: above; anchors.fill: parent }
    BoardMark {  // confirms beside the stone, and leaves the points next to it free for who corrects himself
      id: follow
      readonly property real away: root.cell * 1.5 + confirm.height / 2
      readonly property bool below: y + height / 2 < away + confirm.height / 2
      readonly property int side: !below || !Theme.phone ? 0 : x < board.width / 2 ? 1 : -1  // below lies the finger that dragged the stone
      board: root.part
      column: root.part ? root.part.confirmPlace.column : 0
      row: root.part ? root.part.confirmPlace.row : 0
      AppButton {
        id: confirm
        part: root.part ? root.part.btnConfirmBoard : null
        prompt: true
        kind: "main"
        icon: "check"
        width: 56
        height: 38
        x: Math.max(-follow.x, Math.min(board.width - follow.x - width,
                                        (follow.width - width) / 2 + follow.side * (root.cell * 1.5 + width / 2)))
        y: Math.max(-follow.y, (follow.height - height) / 2 + (follow.side ? 0 : follow.below ? follow.away : -follow.away))
        HoverHandler { onHoveredChanged: root.part.SetCovered(hovered) }
        Rectangle {  // points to the stone
          z: -1
          width: 12
          height: 12
          rotation: 45
          color: Theme.accent
          x: follow.side ? (follow.side > 0 ? -5 : confirm.width - 7) : follow.width / 2 - confirm.x - 6
          y: follow.side ? follow.height / 2 - confirm.y - 6 : follow.below ? -5 : confirm.height - 7
        }
      }
    }
  }
}
