import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// Win rate and lead over the game: WinRateChart { chart: view.chartWinRate }
ChartFrame {
  id: root
  readonly property GamingChartWinRate curves: chart as GamingChartWinRate

  leadScale: chart.showMuCha
  tools: [
    AppToggle { part: root.curves.togBlack; text: qsTr("黑"); hint: qsTr("看黑方的曲线"); Layout.preferredWidth: Theme.touchSize },
    AppToggle { part: root.curves.togWhite; text: qsTr("白"); hint: qsTr("看白方的曲线"); Layout.preferredWidth: Theme.touchSize }
  ]
  legend: [
    ChartSymbols { text: qsTr("黑优") },
    ChartSymbols { text: qsTr("白优"); color: Theme.whiteStone },
    ChartSymbols { visible: root.chart.showMuCha; text: qsTr("目差（右轴）"); color: Theme.chartBlue; line: true }
  ]
}
