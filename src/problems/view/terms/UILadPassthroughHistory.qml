import QtQuick
import Client.Kit
import Client.Ui
import Client.Problems

UILadPassthroughHistoryView {
  id: view
  readonly property real rim: phone ? Theme.step * 2 : Theme.blockGap

  PageHeader { id: header; view: view; title: "闯关记录" }
  AppPanel {
    id: best
    anchors { top: header.bottom; topMargin: view.phone ? 0 : view.rim; horizontalCenter: parent.horizontalCenter }
    width: Math.min(720, parent.width - 2 * view.rim)
    padding: view.phone ? Theme.gap : Theme.blockGap
    Row {
      ProblemFigure { width: best.availableWidth / 3; name: "参与次数"; part: view._Count }
      ProblemFigure { width: best.availableWidth / 3; name: "最好成绩"; part: view._Record }
      ProblemFigure { width: best.availableWidth / 3; name: "最高排名"; part: view._Rank }
    }
  }
  AppPanel {
    anchors { top: best.bottom; bottom: parent.bottom; left: best.left; right: best.right
              topMargin: view.rim; bottomMargin: view.rim }
    topPadding: 0
    contentItem: AppList {
      part: view._list
      delegate: Item {
        id: term
        required property var row
        width: (ListView.view as AppList).rowWidth
        height: 56
        AppText { part: term.row._Term; x: Theme.step; anchors.verticalCenter: parent.verticalCenter; font.bold: true }
        AppText { part: term.row._Record; x: term.width * 0.28; anchors.verticalCenter: parent.verticalCenter }
        AppText { part: term.row._Rank; x: term.width * 0.53; anchors.verticalCenter: parent.verticalCenter; ink: Theme.softInk }
        AppButton { part: term.row._Button; text: "查看"; anchors { right: parent.right; verticalCenter: parent.verticalCenter } }
        AppLine { width: parent.width; anchors.bottom: parent.bottom }
      }
    }
  }
}
