import QtQuick
import Client.Kit
import Client.Ui
import Client.ServiceDesk

UIShowVideoView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  AppPressable { anchors.fill: parent; part: view.player.BtnSlef; focusable: false; sound: false }
  EscapeKey { onPressed: view.Close() }
  MediaScreen {
    anchors.centerIn: parent
    player: view.player
    room: Qt.size(view.width - 2 * Theme.gap, view.height - 2 * Theme.gap)
  }
  AppButton {
    anchors { right: parent.right; top: parent.top; margins: Theme.gap; topMargin: 48 }
    icon: "close"
    hint: "关闭"
    onClicked: view.Close()
  }
}
