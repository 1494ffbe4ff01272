import QtQuick
import Client.Kit
import Client.Ui
import Client.Problems

UIMyLADLibView {
  id: view
  readonly property real pageWidth: phone ? width - 2 * Theme.step : Math.min(width - 2 * Theme.blockGap,
                                                                              240 * loopView.numPerColOrRow)

  PageHeader { id: header; view: view; title: "我的题库" }
  AppTabs {
    id: tabs
    anchors { top: header.bottom; topMargin: view.phone ? 0 : Theme.gap; horizontalCenter: parent.horizontalCenter }
    width: view.pageWidth - 2 * Theme.step * 2
    tabs: view.toggleSwitchPage
    gap: view.width < 360 ? Theme.gap : Theme.blockGap
    AppText {
      part: view.textRemainCount
      anchors { right: parent.right; verticalCenter: parent.verticalCenter }
      ink: Theme.softInk
      font.pixelSize: Theme.secondarySize
    }
  }
  AppGrid {
    anchors { top: tabs.bottom; topMargin: Theme.step; bottom: parent.bottom; horizontalCenter: parent.horizontalCenter }
    width: view.pageWidth
    part: view.loopView
    cellHeight: cellWidth + 44
    delegate: ProblemCard {
      id: card
      label: row.info || ""
      onOpened: view.loopView.Press(index, "open")
      Column {
        anchors { left: parent.left; leftMargin: 2; right: star.left; verticalCenter: parent.verticalCenter }
        AppText { width: parent.width; text: card.label; font.pixelSize: Theme.secondarySize }
        AppText { width: parent.width; text: card.row.TextTime || ""; ink: Theme.softInk; font.pixelSize: Theme.noteSize }
      }
      AppButton {
        id: star
        anchors { right: parent.right; rightMargin: -2; verticalCenter: parent.verticalCenter }
        height: Theme.touchSize
        width: height
        kind: "quiet"
        icon: selected ? "star_full" : "star"
        selected: !!card.row.ToggleCollect
        hint: selected ? "取消收藏" : "收藏"
        onClicked: view.loopView.Press(card.index, "collect")
      }
    }
  }
}
