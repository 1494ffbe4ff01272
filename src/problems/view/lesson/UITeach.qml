import QtQuick
import QtQuick.Layouts
import Client.GameView
import Client.Kit
import Client.Ui
import Client.Problems

UITeachView {
  id: view
  readonly property bool wide: width > height
  readonly property real rim: phone ? 8 : Theme.blockGap
  readonly property real topY: phone ? header.height : 16
  readonly property real bottomY: height - (phone ? rim : 16)
  readonly property real boardSide: wide ? Math.min(bottomY - topY, width - 320 - 3 * rim)
                                         : Math.min(width - (phone ? 0 : 2 * rim), bottomY - topY - 220)
  readonly property real columnWidth: wide ? Math.min(420, width - boardSide - 3 * rim) : width - 2 * rim

  component Verdict: Rectangle {
    required property UIPart part
    property alias icon: sign.name
    anchors.centerIn: parent
    width: view.boardSide / 4
    height: width
    radius: width / 2
    opacity: part.visible ? 0.92 : 0
    scale: part.visible ? 1 : 0.6
    visible: opacity > 0
    Behavior on opacity { NumberAnimation { duration: Theme.slow } }
    Behavior on scale { NumberAnimation { duration: Theme.slow; easing.type: Easing.OutBack } }
    AppIcon { id: sign; anchors.centerIn: parent; size: parent.width * 0.6; color: Theme.onFill }
  }

  PageHeader { id: header; view: view; title: "教学" }
  LessonBoard {
    id: board
    part: view.chessBoard
    x: (view.width - view.boardSide - (view.wide ? view.rim + view.columnWidth : 0)) / 2
    y: view.topY
    width: view.boardSide
    height: view.boardSide
    Repeater {
      model: view.marks
      BoardMark {
        id: mark
        required property var model
        readonly property var what: model.row
        readonly property color ink: what.stone === 0 ? Theme.accent : what.stone === 1 ? Theme.whiteStone : Theme.blackStone
        board: view.chessBoard
        column: what.column
        row: what.row
        Rectangle {  // keeps the lines out of a mark on an empty point
          visible: mark.what.stone === 0
          anchors.centerIn: parent
          width: mark.cell * 0.62
          height: width
          radius: width / 2
          color: Theme.whiteStone
          opacity: 0.8
        }
        AppIcon { anchors.centerIn: parent; name: mark.what.sprite; size: mark.cell * 0.55; color: mark.ink }
        AppText { anchors.centerIn: parent; text: mark.what.text; ink: mark.ink; font.pixelSize: Math.max(1, mark.cell * 0.42); font.bold: true }
      }
    }
    Verdict { part: view.markRight; icon: "check"; color: Theme.good }
    Verdict { part: view.markWrong; icon: "close"; color: Theme.accent }
  }

  ColumnLayout {
    x: view.wide ? board.x + board.width + view.rim : view.rim
    y: view.wide ? board.y : board.y + board.height + view.rim
    width: view.columnWidth
    height: (view.wide ? board.y + board.height : view.bottomY) - y
    spacing: view.phone ? view.rim : Theme.gap
    AppPanel {
      Layout.fillWidth: true
      Layout.fillHeight: true
      padding: view.phone ? Theme.gap : Theme.blockGap
      contentItem: Item {
        AppPressable {
          id: teacher
          part: view.btnNPC
          label: "围棋老师"
          width: view.phone ? Theme.touchSize : 64
          height: width
          focusRadius: width / 2
          PictureItem { anchors.fill: parent; source: view.btnNPC.sprite }
        }
        Column {
          anchors { left: teacher.right; leftMargin: Theme.gap; right: parent.right; verticalCenter: teacher.verticalCenter }
          spacing: view.phone ? Theme.step : Theme.step * 2
          AppText { part: view.textStep; font.pixelSize: view.phone ? Theme.textSize : Theme.titleSize; font.bold: true }
          Rectangle {
            width: parent.width
            height: 4
            radius: 2
            color: Theme.line
            Rectangle { width: parent.width * view.progress; height: parent.height; radius: 2; color: Theme.good }
          }
        }
        AppScroll {
          id: page
          anchors { fill: parent; topMargin: teacher.height + (view.phone ? Theme.step * 2 : Theme.blockGap) }
          AppText {
            part: view.textContent
            width: page.width
            wrapMode: Text.Wrap
            lineHeight: view.phone ? 1.05 : 1.4
            font.pixelSize: view.phone ? Theme.textSize : Theme.nameSize
          }
        }
      }
    }
    RowLayout {
      Layout.fillHeight: false
      spacing: Theme.step * 2
      AppButton { part: view.btnPre; text: "上一步"; Layout.fillWidth: true; Layout.preferredWidth: 1; Layout.fillHeight: true }
      AppButton { part: view.btnRetry; text: "重来"; Layout.fillWidth: true; Layout.preferredWidth: 1; Layout.fillHeight: true }
      AppButton { part: view.btnNext; text: "下一步"; kind: "main"; Layout.fillWidth: true; Layout.preferredWidth: 1 }
    }
  }
}
