import QtQuick
import Client.Kit
import Client.Ui

UIDeviceStateView {
  id: view
  canvasType: UIBase.CanvasWindow_PC
  Rectangle {
    width: parent.width
    height: view.stripHeight
    color: view.imgBack.visible ? Theme.tabStrip : "transparent"
    DeviceStrip {
      part: view.deviceState
      anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
    }
  }
}
