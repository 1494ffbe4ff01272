import QtQuick
import Client.Kit
import Client.Login
import Client.Ui

UISennetPrivilegeView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  PopupPanel {
    view: view
    title: "启动特权"
    AppText {
      width: parent.width
      wrapMode: Text.Wrap
      lineHeight: 1.4
      text: "从 Sennet 游戏中心启动科翎围棋，头像旁会显示启动标识。"
    }
    buttons: AppButton { part: view.btnConfirm; text: "知道了"; kind: "main" }
  }
}
