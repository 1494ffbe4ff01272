import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView
import Client.Records

UIGamingChessbookView {
  id: view
  useBgChange: true

  StudyTable {
    view: view
    info: view.playerInfo
    phoneReserve: 292
    players: RecordPlayers { info: view.playerInfo; score: view._curScoreView }
    marks: [
      AdviceMarksLayer { board: view.chessBoard; part: view.kairoFupan.tuiJianPointPool },
      AdviceMarksLayer { board: view.chessBoard; part: view.gamingTry.tuiJianPointPool }
    ]

    AppPanel {
      visible: !view.gamingTry.shown
      padding: view.phone ? Theme.step : Theme.gap
      leftPadding: view.phone ? Theme.step * 2 : Theme.gap
      Layout.fillWidth: true
      Layout.fillHeight: true
      contentItem: RecordPages { view: view }
    }
    TryPage { strip: view.gamingTry; note: "在棋盘上继续落子，或者用下面的按钮前后查看。\n试下不会改动棋谱。" }
    PlaybackBar { part: view.bookPlayer; Layout.fillWidth: true }
  }
}
