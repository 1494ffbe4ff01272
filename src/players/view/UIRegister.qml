import QtQuick
import Client.Kit
import Client.Ui
import Client.Players

UIRegisterView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup

  AppPopupFrame {
    parent: view
    title: "创建棋手"
    implicitWidth: 440
    closable: false

    Column {
      width: parent.width
      spacing: Theme.gap

      AppHead {
        part: view.imgPlayerHead
        size: 88
        anchors.horizontalCenter: parent.horizontalCenter
      }
      Item { width: 1; height: Theme.step }
      Item {
        width: parent.width
        height: name.height
        AppInput {
          id: name
          part: view.inputName
          placeholder: "昵称"
          tail: counter.width + Theme.gap
          width: parent.width - random.width - Theme.step * 2
        }
        AppText {
          id: counter
          part: view.textInputNum
          anchors { right: name.right; rightMargin: Theme.gap; verticalCenter: name.verticalCenter }
          ink: Theme.softInk
          font.pixelSize: Theme.secondarySize
        }
        AppButton {
          id: random
          anchors.right: parent.right
          part: view.btnRandom
          icon: "refresh"
          hint: "随机昵称"
        }
      }
      AppText {
        part: view.textNameTip
        width: parent.width
        height: 18
        text: "3-10个字符，或2-5个汉字"
        ink: Theme.softInk
        font.pixelSize: Theme.secondarySize
      }
      AppText { text: "你的棋力"; ink: Theme.softInk; font.pixelSize: Theme.secondarySize }
      AppDropDown { part: view.dpLevelChoice; width: parent.width }
    }
    buttons: [
      AppButton {
        id: cancel
        part: view.btnCancel
        text: "取消"
        EscapeKey { onPressed: cancel.click() }
      },
      AppButton { part: view.btnConfirm; text: "注册"; kind: "main" }
    ]
  }
}
