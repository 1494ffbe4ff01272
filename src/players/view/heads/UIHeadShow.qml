import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIHeadShowView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "头像"
    implicitWidth: 420
    buttons: AppButton { part: view.btnChange; text: "更换头像"; kind: "main" }

    Column {
      width: parent.width
      spacing: Theme.gap
      AppPressable {
        part: view.editImageArea
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width, view.height - 200)  // all of it, as the wheel zooms here
        height: width
        sound: false
        clip: true
        Rectangle { anchors.fill: parent; color: Theme.raised }
        AppImage { part: view.editImage; anchors.fill: parent; fallback: "Avatar/mrtx"; scale: view.newScale }
        ZoomGestures { onWheeled: notches => view.Wheel(notches); onPinched: factor => view.Pinch(factor) }
      }
      AppText {
        anchors.horizontalCenter: parent.horizontalCenter
        text: view.phone ? "双指缩放，长按保存" : "滚轮缩放，右键保存"
        ink: Theme.softInk
        font.pixelSize: Theme.noteSize
      }
    }
  }
  QuickMenuPanel { part: view.QMenu }
}
