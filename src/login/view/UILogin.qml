import QtQuick
import Client.Kit
import Client.Login

UILoginView {
  id: view

  LoginBoard {
    id: board
    width: parent.width
    height: Math.round(Math.max(0, Math.min(parent.height * 0.42, foot.y - actions.height - actions.anchors.topMargin)))
    spacing: Math.round(width / 9.3)
  }
  LoginActions {
    id: actions
    view: view
    width: parent.width - 4 * Theme.blockGap
    x: 2 * Theme.blockGap
    anchors { top: board.bottom; topMargin: Theme.blockGap + Theme.step * 2 }
  }
  Row {
    id: foot
    anchors { bottom: parent.bottom; bottomMargin: Theme.gap; horizontalCenter: parent.horizontalCenter }
    spacing: Theme.gap
    AppButton { part: view.btnTwelveTip; text: "适龄提示 12+"; kind: "quiet" }
    AppButton { part: view.btnFeedback; text: "意见反馈"; kind: "quiet" }
  }
}
