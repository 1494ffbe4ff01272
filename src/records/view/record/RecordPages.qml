import QtQuick
import Client.Kit
import Client.GameView
import Client.Records

// What is said of a record, a tab for each kind: commentary, the explanation with its charts, the AI's review.
Item {
  id: root
  required property UIGamingChessbookView view
  readonly property int tab: view.toggleSwitchPage.curIndex

  // Made when it is first looked at.
  component Page: Loader {
    property bool current: false
    anchors.fill: parent
    visible: current
    active: false
    onCurrentChanged: if (current) active = true
    Component.onCompleted: if (current) active = true
  }

  AppTabs {
    id: tabs
    tabs: root.view.toggleSwitchPage
    visible: shownCount > (Theme.phone ? 1 : 0)
    spread: shownCount > 2
    width: parent.width
    height: Theme.phone ? 32 : Theme.controlHeight
  }
  Item {
    anchors { fill: parent; topMargin: tabs.visible ? tabs.height + (Theme.phone ? Theme.step : Theme.gap) : 0 }
    visible: !root.view.explaining
    Page { current: root.tab === UIGamingChessbookView.Commentary; sourceComponent: NarratePanel { narrate: root.view.narrate } }
    Page { current: root.tab === UIGamingChessbookView.Candidates; sourceComponent: RecommendPanel { panel: root.view.kairoRecommend } }
    Page { current: root.tab === UIGamingChessbookView.WinRate; sourceComponent: WinRateChart { chart: root.view.chartWinRate } }
    Page {
      current: root.tab === UIGamingChessbookView.Agreement
      sourceComponent: ChartFrame {
        id: fit
        readonly property GamingChartFitDegree figures: root.view.fitDegree
        function words(name, total, run) { return name + " " + total.text + (run.text ? "（连续 %1）".arg(run.text) : "") }
        chart: figures
        rateScale: false
        emptyText: "没有与 AI 首选相同的着手"
        legend: [
          ChartSymbols { text: fit.words("黑", fit.figures.textTotalFitBlack, fit.figures.textRoundBlack) },
          ChartSymbols { text: fit.words("白", fit.figures.textTotalFitWhite, fit.figures.textRoundWhite); color: Theme.whiteStone }
        ]
      }
    }
    Page {
      current: root.tab === UIGamingChessbookView.Drops
      sourceComponent: ChartFrame {
        chart: root.view.declineMuch
        emptyText: "没有让胜率大跌的着手"
        legend: [ChartSymbols { text: "黑方失误" }, ChartSymbols { text: "白方失误"; color: Theme.whiteStone }]
      }
    }
    Page {
      current: root.tab === UIGamingChessbookView.Peaks
      sourceComponent: ChartFrame {
        chart: root.view.peakMoment
        redAndBlue: true
        emptyText: "双方的胜率都没有超过 80%"
        legend: [ChartSymbols { text: "黑方胜率"; color: Theme.accent }, ChartSymbols { text: "白方胜率"; color: Theme.chartBlue }]
      }
    }
    Page { current: root.tab === UIGamingChessbookView.Review; sourceComponent: ReviewPanel { review: root.view.kairoFupan } }
  }
  Row {
    anchors.centerIn: parent
    visible: root.view.explaining || root.tab < 0
    spacing: Theme.step * 2
    AppBusy { visible: root.view.explaining; size: 20 }
    AppText {
      text: root.view.explaining ? "AI 正在逐手分析，可以先看棋…"
            : (root.view.chessBoard.lines < 19 ? "AI复盘只用于 19 路的对局\n" : "") + "点棋盘上的空位，就可以试下"
      ink: Theme.softInk
      horizontalAlignment: Text.AlignHCenter
    }
  }
}
