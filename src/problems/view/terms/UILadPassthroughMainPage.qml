import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.Ui
import Client.Problems

UILadPassthroughMainPageView {
  id: view
  readonly property bool wide: width > height
  readonly property real rim: phone ? Theme.step * 2 : Theme.blockGap

  PageHeader { id: header; view: view; title: "死活题闯关" }
  GridLayout {
    anchors { top: header.bottom; bottom: parent.bottom; horizontalCenter: parent.horizontalCenter
              topMargin: view.phone ? 0 : view.rim; bottomMargin: view.rim }
    width: Math.min(view.wide ? 1080 : 720, parent.width - 2 * view.rim)
    columnSpacing: view.rim
    rowSpacing: view.rim

    AppPanel {
      Layout.row: 0
      Layout.column: view.wide ? 1 : 0
      Layout.fillWidth: !view.wide
      Layout.preferredWidth: 360
      Layout.preferredHeight: standing.implicitHeight + 2 * padding
      Layout.alignment: Qt.AlignTop
      padding: view.phone ? Theme.gap : Theme.blockGap
      contentItem: ColumnLayout {
        id: standing
        spacing: view.phone ? Theme.step * 2 : Theme.blockGap
        RowLayout {
          spacing: 0
          Column {
            Layout.fillWidth: true
            AppText { part: view._Term; font.pixelSize: view.phone ? Theme.titleSize : Theme.bigTitleSize; font.bold: true }
            AppText { part: view._Time; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
          }
          AppButton { part: view._RecordButton; kind: "quiet"; text: "往期记录" }
          AppButton { part: view._HelpButton; kind: "quiet"; icon: "help"; hint: "闯关说明" }
        }
        AppLine { Layout.fillWidth: true }
        Row {
          ProblemFigure { width: standing.width / 3; name: "参与人数"; part: view._PlayerCount }
          ProblemFigure { width: standing.width / 3; name: "当前关卡"; part: view._CurStage }
          ProblemFigure { width: standing.width / 3; name: "当前排名"; part: view._CurRank }
        }
      }
    }
    AppPanel {
      Layout.row: view.wide ? 0 : 1
      Layout.column: 0
      Layout.rowSpan: view.wide ? 2 : 1
      Layout.fillWidth: true
      Layout.fillHeight: true
      padding: 1
      contentItem: Item { StageMap { anchors.fill: parent; map: view.scrollView } }
    }
    AppButton {
      Layout.row: view.wide ? 1 : 2
      Layout.column: view.wide ? 1 : 0
      Layout.fillWidth: !view.wide
      Layout.preferredWidth: 360
      Layout.alignment: Qt.AlignBottom
      part: view._StartButton
      kind: "main"
    }
  }
}
