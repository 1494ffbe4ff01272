import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Problems

UILadBankListView {
  id: view
  readonly property real pageWidth: phone ? width - 2 * Theme.step : Math.min(width - 2 * Theme.blockGap,
                                                                              220 * loopView.numPerColOrRow)
  readonly property real inset: phone ? Theme.step : Theme.step * 2

  component Summary: AppText {
    rich: true
    wrapMode: Text.WrapAnywhere
    maximumLineCount: 2
    lineHeight: 1.1
    ink: Theme.softInk
    font.pixelSize: view.phone ? Theme.noteSize : Theme.secondarySize
  }

  PageHeader { id: header; view: view; title: "专项训练" }
  RowLayout {
    id: bar
    anchors { top: header.bottom; topMargin: view.phone ? 0 : Theme.gap; horizontalCenter: parent.horizontalCenter }
    width: view.pageWidth - 2 * view.inset
    height: 48
    spacing: view.phone ? Theme.gap : 32
    Summary { part: view.textQuesCount; visible: view.goSummary.visible }
    Summary { part: view.textQuesHard; visible: view.goSummary.visible; Layout.maximumWidth: bar.width / 4 }
    Summary { part: view.textQuesCata; visible: view.goSummary.visible; Layout.fillWidth: true }
    AppText { part: view.textNoFilter; text: "还没有选择题目"; ink: Theme.softInk; Layout.fillWidth: true }
    AppButton { part: view.btnFilter; selected: view.bankFilter.shown }
  }
  AppButton {
    id: earlier
    part: view.btnEarlier
    anchors { top: bar.bottom; horizontalCenter: parent.horizontalCenter }
    height: visible ? Theme.touchSize : 0
    kind: "quiet"
    icon: "up"
    text: "更前面的题目"
  }
  AppGrid {
    id: grid
    objectName: "grid"
    anchors { top: earlier.bottom; topMargin: Theme.step; bottom: parent.bottom; horizontalCenter: parent.horizontalCenter }
    width: view.pageWidth
    part: view.loopView
    cellHeight: cellWidth + (view.phone ? 22 : 26)
    delegate: ProblemCard {
      id: card
      label: row.TextInfo || ""
      marked: !!row.ImageMark
      onOpened: view.loopView.Press(index, "open")
      AppText {
        anchors.centerIn: parent
        width: Math.min(implicitWidth, parent.width)
        text: card.label
        ink: card.marked ? Theme.accentText : Theme.ink
        font.pixelSize: view.phone ? Theme.noteSize : Theme.secondarySize
      }
    }
  }
  MouseArea {  // beside the filter
    anchors { top: bar.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
    visible: view.bankFilter.shown
    hoverEnabled: true
    onWheel: wheel => wheel.accepted = true
    Rectangle { anchors.fill: parent; color: Theme.window; opacity: grid.count > 0 ? 0.85 : 1 }
  }
  BankFilterPanel {
    filter: view.bankFilter
    anchors { top: bar.bottom; topMargin: Theme.step; left: bar.left; right: bar.right }
    height: Math.min(implicitHeight, view.height - y - view.inset * 2)
  }
}
