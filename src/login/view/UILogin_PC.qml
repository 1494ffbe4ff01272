import QtQuick
import Client.Kit
import Client.Login

UILoginView {
  id: view

  LoginBoard {
    id: board
    width: Math.round(parent.width * 0.56)
    height: parent.height
    spacing: Math.max(44, Math.round(height / 13))
  }
  Rectangle { anchors.left: board.right; width: 1; height: parent.height; color: Theme.line }
  LoginActions {
    view: view
    width: Math.min(320, parent.width - board.width - 4 * Theme.blockGap)
    anchors.verticalCenter: parent.verticalCenter
    x: board.width + (parent.width - board.width - width) / 2
  }
  AppButton {
    anchors { right: parent.right; bottom: parent.bottom; margins: Theme.blockGap }
    part: view.btnTwelveTip
    text: "适龄提示 12+"
    kind: "quiet"
  }
}
