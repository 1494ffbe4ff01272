import QtQuick
import Client.Kit
import Client.Login
import Client.Ui

UIStartPrivilegeView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  PopupPanel {
    view: view
    title: "启动特权"
    titlePart: view.textTitle
    Column {
      width: parent.width
      spacing: Theme.gap
      AppText {
        width: parent.width
        part: view.textParlo
        wrapMode: Text.Wrap
        lineHeight: 1.4
        text: "请从 Parlo 游戏中心启动科翎围棋。"
      }
      AppText {
        width: parent.width
        part: view.textGold
        wrapMode: Text.Wrap
        lineHeight: 1.4
        text: "启动后，头像旁会显示启动标识。"
      }
    }
    buttons: AppButton { part: view.btnConfirm; text: "知道了"; kind: "main" }
  }
}
