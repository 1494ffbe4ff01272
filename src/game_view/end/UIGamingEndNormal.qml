import QtQuick
import Client.Kit
import Client.Ui
import Client.GameView

UIGamingEndNormalView {
  id: view
  readonly property bool wide: width > height
  readonly property real rim: view.phone ? 0 : Theme.blockGap
  PageHeader {
    id: header
    view: view
    title: "对战结果"
    AppButton { part: view.btnShare; icon: "share"; kind: "quiet"; hint: "分享" }
  }
  GoBoard {
    id: board
    part: view.endChessBoard
    x: view.rim
    y: header.height + (view.phone ? 0 : 16)
    width: view.wide ? Math.min(view.height - 2 * y, view.width - 340 - 3 * view.rim) : view.width - 2 * view.rim
    height: width
  }
  EndPanel {
    part: view.result
    x: view.wide ? board.x + board.width + view.rim : Math.max(view.rim, 8)
    y: view.wide ? board.y : board.y + board.height + 8
    width: view.width - x - Math.max(view.rim, 8)
    height: view.wide ? Math.min(implicitHeight, board.height) : view.height - y - 8
  }
}
