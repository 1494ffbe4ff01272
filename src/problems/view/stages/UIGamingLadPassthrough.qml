import QtQuick
import Client.Kit
import Client.Problems

UIGamingLadPassthroughView {
  id: view
  StageProblems {
    view: view
    marks: AppPressable {
      anchors.fill: parent
      part: view.btnChessBoard
      visible: view.btnChessBoard.interactable
      label: "棋盘"
    }
  }
}
