import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// Win rate and lead over the game: WinRateChart { chart: view.chartWinRate }
ChartFrame {
  id: root
  readonly property GamingChartWinRate curves: chart as GamingChartWinRate

  leadScale: chart.showMuCha
  hidesMove: low  // the page's title has it
  tools: [
    AppToggle { part: root.curves.togBlack; text: "黑"; hint: "看黑方的曲线"; Layout.preferredWidth: Theme.touchSize },
    AppToggle { part: root.curves.togWhite; text: "白"; hint: "看白方的曲线"; Layout.preferredWidth: Theme.touchSize }
  ]
  legend: [
    ChartSymbols { text: "黑优" },
    ChartSymbols { text: "白优"; color: Theme.whiteStone },
    ChartSymbols { visible: root.chart.showMuCha; text: "目差（右轴）"; color: Theme.chartBlue; line: true }
  ]
}
