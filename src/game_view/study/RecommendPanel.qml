import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// The AI's candidates for the move on view: RecommendPanel { panel: view.kairoRecommend }
Item {
  id: root
  required property GamingKairoRecommend panel
  readonly property bool low: height < 220

  GoBoard {
    id: board
    part: root.panel._chessBoard
    width: Math.min(root.height, root.width * 0.52, root.width - 200)  // the figures keep to a line each
    height: width
    Repeater {
      model: root.panel.recTogsInBoard
      Item {
        id: candidate
        required property var row
        BoardMark {
          board: root.panel._chessBoard
          column: candidate.row.column
          row: candidate.row.row
          scale: 1.3
          AdviceStone { black: candidate.row.black; letter: candidate.row.number }
        }
      }
    }
    AppPressable { anchors.fill: parent; part: root.panel.btnBoard; hint: root.panel.textDesShowed.text }
  }
  ColumnLayout {
    anchors { left: board.right; leftMargin: Theme.gap; right: parent.right }
    spacing: root.low ? 0 : Theme.step * 2
    AppText {
      text: root.panel.textDes1.text || "这一手没有推荐"
      wrapMode: Text.Wrap
      font.pixelSize: Theme.secondarySize
      Layout.fillWidth: true
    }
    AppText {
      part: root.panel.textDes2
      visible: part.text !== ""
      ink: Theme.goodText
      wrapMode: Text.Wrap
      font.pixelSize: Theme.secondarySize
      Layout.fillWidth: true
    }
    Flow {
      spacing: Theme.step
      Layout.fillWidth: true
      Layout.topMargin: Theme.step
      AppToggle { part: root.panel.togMore; text: "更多" }
      Repeater {
        model: root.panel.recTogsInMore
        AppButton {
          required property var row
          required property int index
          width: Theme.touchSize
          height: Theme.phone ? Theme.touchSize : 36
          text: index + 1
          selected: row.on
          onClicked: root.panel.recTogsInMore.Press(index)
        }
      }
    }
    AppText {
      visible: !root.low && root.panel.btnBoard.interactable
      text: "点小棋盘看变化"
      ink: Theme.softInk
      font.pixelSize: Theme.noteSize
    }
  }
  NarratePanel {
    narrate: root.panel._narrate
    visible: height > 40
    emptyText: "精解由级位水平的程序自动生成，仅供参考"
    anchors { top: board.bottom; topMargin: Theme.gap; bottom: parent.bottom; left: parent.left; right: parent.right }
  }
}
