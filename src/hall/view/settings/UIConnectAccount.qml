import QtQuick
import Client.Kit
import Client.Ui
import Client.Hall

UIConnectAccountView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    title: "关联账号"
    Column {
      width: parent.width
      Column {
        visible: view.goBind.visible
        width: parent.width
        spacing: Theme.blockGap
        AppText { part: view.textBindedTip; width: parent.width; wrapMode: Text.Wrap; lineHeight: 1.3 }
        AppButton { part: view.btnUnbind; width: parent.width; text: "取消关联" }
      }
      Column {
        visible: view.goUnbind.visible
        width: parent.width
        spacing: Theme.gap
        AppText { width: parent.width; wrapMode: Text.Wrap; ink: Theme.softInk; text: "关联之后，登录时将进入被关联的账号。现在的账号会保留，取消关联后即可继续使用。还没有人用的昵称会成为一个新账号，密码就是这里输入的密码，请记好。" }
        AppInput { part: view.inputNickName; width: parent.width; icon: "user"; placeholder: "昵称" }
        AppInput { part: view.inputPassword; width: parent.width; icon: "lock"; placeholder: "密码" }
        AppButton { part: view.btnBind; width: parent.width; kind: "main"; text: "关联" }
      }
    }
  }
}
