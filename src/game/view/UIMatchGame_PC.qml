import QtQuick
import Client.Ui
import Client.Game

UIMatchGameView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  PopupPanel {
    view: view
    title: "匹配"
    implicitWidth: 440
    MatchContent { view: view; width: parent ? parent.width : 0 }
  }
}
