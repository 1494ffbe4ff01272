import QtQuick
import Client.Kit
import Client.Login
import Client.Ui

UIAccountChooserView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  PopupPanel {
    view: view
    titlePart: view.textTitle
    implicitWidth: 380
    Column {
      width: parent.width
      spacing: Theme.gap
      AppText {
        width: parent.width
        wrapMode: Text.Wrap
        ink: Theme.softInk
        font.pixelSize: Theme.secondarySize
        text: "账号保存在本机。输入一个新名字即可新建账号。"
      }
      AppList {
        width: parent.width
        height: Math.min(count, 4) * 48
        part: view.accounts
        delegate: AppRow {
          id: account
          required property var row
          required property int index
          onClicked: view.accounts.Press(index, "use")
          AppHead { size: 32; name: account.row.name; anchors.verticalCenter: parent.verticalCenter }
          AppText {
            anchors { verticalCenter: parent.verticalCenter; left: parent.left; leftMargin: 44; right: forget.left }
            text: account.row.name
            font.pixelSize: Theme.nameSize
          }
          AppButton {
            id: forget
            anchors { verticalCenter: parent.verticalCenter; right: parent.right }
            kind: "quiet"
            icon: "close"
            iconSize: 16
            hint: "从列表中移除"
            onClicked: view.accounts.Press(account.index, "forget")
          }
        }
      }
      AppInput { width: parent.width; part: view.inputName; placeholder: "账号名"; icon: "user" }
    }
    buttons: AppButton { part: view.btnEnter; text: "登录"; kind: "main" }
  }
}
